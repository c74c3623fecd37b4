import { asking } from '../../app/asking.ts';
import { BaseFull } from '../../app/BaseFull.ts';
import { confirm } from '../../app/confirm.ts';
import type { EffectDisplay } from '../../app/effects.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { GameRootLayer } from '../../app/GameRootLayer.ts';
import { MathUtils } from '../../app/numbers.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { BASEITEM_SOURCE } from '../../data/display/screens.ts';
import { VestagePointStatus } from '../../data/enums/dungeon.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import type { DungeonPointVO } from '../../data/vo/maps.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Tween } from '../../engine/tween.ts';
import { Component } from '../../engine/ui/Component.ts';
import { Image } from '../../engine/ui/Image.ts';
import { showHelp } from '../../ui/dialogs/HelpDialog.ts';
import { BaseItemFactory } from '../../ui/items/BaseItem.ts';
import { DungeonLegend } from './DungeonLegend.ts';
import { BELT, GOLD, type DungeonHeroVO } from './DungeonPy.ts';
import { canEnter, kindOf, openEvent, show } from './events.ts';
import { flyBuff } from './flights.ts';
import { layOut, pathOf, type Place } from './sheet.ts';

const { UnPassed, Passed, Just, Fail, Success } = VestagePointStatus;
const PLACES = 6;
/** Relics that are always shown; more of them would cover the map. */
const STRIP = 10;
const [WALKED, NEW] = ['shzyj_img_luxian1_png', 'shzyj_img_luxian2_png'];
const PULSE = 1000;
/** Signs that can't be reached yet lie in the paper. */
const FADED = 0.65;
const FOLLOW = 300;

/** Something on the map. */
class DungeonEventPoint extends skinned('DungeonPointSkin', Component) {
  constructor(private readonly vo: DungeonPointVO) {
    super();
    this.createParts();
    this.img_icon.source = kindOf(vo)?.icon;
    this.onTap(async () => {
      const { id, status } = vo;
      if (!canEnter(vo)) return;
      const isInside = status === Just || status === Fail;
      if (isInside || (await GameMVC.dungeonPy.EnterPoint(id))) openEvent(vo);
    });
  }

  update(): void {
    const { status } = this.vo;
    const isOpen = canEnter(this.vo);
    this.img_done.visible = status === Passed || status === Success;
    const isFar = status === UnPassed && !isOpen;
    UIActionManager.setAbsGrey(this.img_icon, isFar);
    this.img_icon.alpha = isFar ? FADED : 1;
    Tween.removeTweens(this.gp_icon);
    Object.assign(this.gp_icon, { scaleX: 1, scaleY: 1 });
    if (isOpen)
      Tween.get(this.gp_icon, { loop: true })
        .to({ scaleX: 1.2, scaleY: 1.2 }, PULSE)
        .to({ scaleX: 1, scaleY: 1 }, PULSE);
  }
}

/** A hero who fights, with what is left of life and anger. */
class DungeonHeroItem extends skinned('DungeonHeroItemSkin', Component) {
  constructor(hero: DungeonHeroVO | undefined) {
    super();
    this.createParts();
    this.img_add.visible = !hero;
    this.pb_life.visible = this.pb_anger.visible = Boolean(hero);
    if (!hero) return;
    const { uuid, life, maxLife, anger, maxAnger } = hero;
    const item = BaseItemFactory.create({ uuid, type: EEntityType.EEntityTypeVestageHero });
    this.gp_item.add(Object.assign(item, { touchEnabled: false }));
    Object.assign(this.pb_life, { maximum: maxLife || 1, value: life });
    Object.assign(this.pb_anger, { maximum: maxAnger || 1, value: anger });
    UIActionManager.setAbsGrey(item, life <= 0);
  }
}

interface Way {
  from: DungeonPointVO;
  to: DungeonPointVO;
  dots: Image[];
}

/** The sheet on which a run goes from the bottom to the top. */
export class DungeonMapView extends skinned('DungeonMapSkin', BaseFull) {
  #map = '';
  #places = new Map<number, Place>();
  #points: DungeonEventPoint[] = [];
  #ways: Way[] = [];
  #hasEnded = false;
  /** A chapter's name or a relic is shown; the next relic waits. */
  #isShowing = false;
  #isStripOpen = false;

  protected override childrenCreated(): void {
    this.btn_back.onTap(() => this.leave());
    this.btn_help.onTap(showHelp(MODULE.Vestage));
    this.btn_legend.onTap(() => PopUpManager.addPopUp({ obj: new DungeonLegend() }));
    this.btn_reset.onTap(() => this.#askToReset());
    this.btn_buffs.onTap(() => {
      this.#isStripOpen = !this.#isStripOpen;
      this.#showThings();
    });
    this.btn_team.onTap(() => show('CHOOSE', { isInit: false }));
    this.gp_heroes.onTap(() => show('CHOOSE', { isInit: false }));
  }

  override updateView(): void {
    super.updateView();
    const { mapInfo, itemInfo, baseInfo, isNewChapter } = GameMVC.dungeonPy;
    const map = `${mapInfo.uuid}/${mapInfo.code}`;
    if (map !== this.#map) {
      this.#map = map;
      this.#build();
      // Before the answer there is no name to tell.
      if (isNewChapter && mapInfo.code) this.#announce();
    }
    for (const point of this.#points) point.update();
    for (const { from, to, dots } of this.#ways) {
      const source = from.status === UnPassed || to.status === UnPassed ? NEW : WALKED;
      for (const dot of dots) dot.source = source;
    }
    this.lb_name.text = Config.vestageMapConfig()[mapInfo.code]?.name;
    this.lb_gold.text = itemInfo.get(GOLD) ?? 0;
    this.#showThings();
    this.#follow();
    void this.#welcomeRelics();
    if (!baseInfo.records || this.#hasEnded) return;
    this.#hasEnded = true;
    show('RESULT', { clickDarkClose: false });
  }

  #build(): void {
    const { mapInfo } = GameMVC.dungeonPy;
    const { places, height } = layOut(mapInfo);
    this.#places = places;
    this.gp_ways.removeAll();
    this.gp_points.removeAll();
    this.img_paper.height = Math.max(height, this.scl.height);
    this.#ways = mapInfo.edges.flatMap(({ from = 0, to = 0 }): Way[] => {
      const [a, b] = [mapInfo.points.get(from), mapInfo.points.get(to)];
      // What shows no sign has no ways either.
      if (!a || !b || !kindOf(a) || !kindOf(b)) return [];
      const dots = pathOf(places.get(from)!, places.get(to)!).map(place =>
        this.gp_ways.add(Object.assign(new Image(NEW), { ...place, anchorX: 10, anchorY: 10 })),
      );
      return [{ from: a, to: b, dots }];
    });
    this.#points = [...mapInfo.points.values()]
      .filter(kindOf)
      .map(vo => this.gp_points.add(Object.assign(new DungeonEventPoint(vo), places.get(vo.id))));
    this.gp_sheet.scrollY = height;
  }

  /** Heroes, potions and relics. */
  #showThings(): void {
    const { buffInfo, newBuffs, heroDict, potions } = GameMVC.dungeonPy;
    const type = EEntityType.EEntityTypeVestageItem;
    const heroes = [...heroDict.values()];
    this.gp_heroes.removeAll();
    for (let pos = 1; pos <= PLACES; pos++)
      this.gp_heroes.add(new DungeonHeroItem(heroes.find(hero => hero.pos === pos)));
    this.gp_potions.removeAll();
    for (const code of potions.slice(0, BELT)) {
      const item = BaseItemFactory.create({ type, code, source: BASEITEM_SOURCE.BACKPACK });
      this.gp_potions.add(Object.assign(item, { scaleX: 0.8, scaleY: 0.8 }));
    }
    const relics = buffInfo.filter(buff => !newBuffs.includes(buff));
    this.btn_buffs.isPresent = relics.length > STRIP;
    this.btn_buffs.label = this.#isStripOpen ? '收起' : `全部 ${relics.length}`;
    this.gp_buffs.removeAll();
    for (const { code = 0, count = 0 } of relics.slice(0, this.#isStripOpen ? relics.length : STRIP))
      this.gp_buffs.add(
        Object.assign(BaseItemFactory.create({ type, code, num: count }), { scaleX: 0.62, scaleY: 0.62 }),
      );
  }

  /** One after the other. */
  async #welcomeRelics(): Promise<void> {
    const { newBuffs } = GameMVC.dungeonPy;
    if (this.#isShowing) return;
    this.#isShowing = true;
    while (newBuffs[0] && this.stage) {
      await flyBuff(newBuffs[0]);
      newBuffs.shift();
      this.#showThings();
    }
    this.#isShowing = false;
  }

  /** The name of a chapter, and the way through it from the end to the beginning. */
  #announce(): void {
    const { code } = GameMVC.dungeonPy.mapInfo;
    GameMVC.dungeonPy.isNewChapter = false;
    this.lb_chapter.text = `第${MathUtils.formatNumToCharacter(code)}章`;
    this.lb_title.text = Config.vestageMapConfig()[code]?.name;
    Tween.get(this.gp_intro).to({ alpha: 1 }, 300).wait(1500).to({ alpha: 0 }, 300);
    this.#isShowing = true;
    const release = GameRootLayer.gameLayer.blockTouches(this);
    this.gp_sheet.scrollY = 0;
    Tween.get(this.gp_sheet)
      .wait(1800)
      .to({ scrollY: this.#lowest }, 2000, 'sineInOut')
      .call(() => {
        release();
        this.#isShowing = false;
        void this.#welcomeRelics();
      });
  }

  get #lowest(): number {
    return Math.max(0, this.img_paper.height - this.scl.height);
  }

  // ---- What events do to the heroes and the purse

  /** Plays on everybody who stands, or on one. */
  async playOnHeroes(effectName: string, only?: number): Promise<void> {
    const places = [...GameMVC.dungeonPy.heroDict.values()]
      .filter(({ life }) => life > 0)
      .map(({ pos }) => pos);
    await Promise.all(
      places
        .filter(pos => pos && pos === (only ?? pos))
        .map(pos => {
          const { x, width } = this.gp_heroes.childAt(pos - 1)!;
          const at = { x: x + width / 2, y: width / 2 };
          return Utils.DragonBoneTools.playOnce({ effectName, parent: this.gp_effects, ...at });
        }),
    );
  }

  async playGold(): Promise<void> {
    Tween.get(this.lb_gold).set({ scaleX: 2, scaleY: 2 }).to({ scaleX: 1, scaleY: 1 }, 1000);
    await Utils.DragonBoneTools.playOnce({ effectName: 'common_jinbi', parent: this });
  }

  /** A thief comes in, looks around, and runs off with some gold. */
  async playThief(): Promise<void> {
    const thief = await new Promise<EffectDisplay | undefined>(done =>
      Utils.DragonBoneTools.create('toujinbi_01', done, undefined, {}, () => done(undefined)),
    );
    if (!thief || !this.stage) return;
    this.add(Object.assign(thief, { x: -100, y: this.height / 2, scaleX: 0.6, scaleY: 0.6 }));
    GameRootLayer.gameLayer.blockTouches(thief);
    const act = (name: string) => () => thief.animation.play(name);
    await new Promise<void>(done =>
      Tween.get(thief)
        .call(act('jinlai'))
        .to({ x: this.width / 2 }, 500)
        .call(act('daiji'))
        .wait(1250)
        .call(act('taopao'))
        .to({ x: this.width + 100 }, 300)
        .call(done),
    );
    thief.removeSelf();
  }

  /** The camera only goes on. */
  #follow(): void {
    const place = this.#places.get(GameMVC.dungeonPy.mapInfo.curPointId ?? 0);
    const wanted = Math.max(0, Math.min(this.#lowest, (place?.y ?? Infinity) - this.scl.height / 2));
    this.gp_sheet.scrollY = Math.min(this.gp_sheet.scrollY, this.#lowest);
    if (wanted < this.gp_sheet.scrollY) Tween.get(this.gp_sheet).to({ scrollY: wanted }, FOLLOW);
  }

  #askToReset(): void {
    confirm(
      {
        commonTips: [
          { text: '确定进行重置本次幻境挑战吗？' },
          { text: '\n（进行重置时，将把本次挑战所获得的遗物、金币、药，以及英雄全部重置。）' },
        ],
        source: 'dungeon_restart',
        cb: true,
      },
      asking(
        () => GameMVC.dungeonPy.Restart(true),
        () => GameMVC.dungeonMed.goTo('MAIN'),
      ),
    );
  }
}
