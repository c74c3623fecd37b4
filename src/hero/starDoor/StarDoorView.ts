import { facade, notify } from '../../app/AppFacade.ts';
import { BaseFull } from '../../app/BaseFull.ts';
import { CN } from '../../app/CN.ts';
import type { EffectDisplay } from '../../app/effects.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { HeroRaceConfig } from '../../data/display/heroes.ts';
import { BTN_ICON_NOTICE_POS, CommonIconStyle } from '../../data/display/screens.ts';
import { GashaponType, HeroRaceType } from '../../data/enums/hero.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { ShopType } from '../../data/enums/shop.ts';
import { Group } from '../../engine/display/Group.ts';
import type { TouchInfo } from '../../engine/display/Stage.ts';
import { Ev } from '../../engine/events.ts';
import { resources } from '../../engine/resources.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Tween } from '../../engine/tween.ts';
import { showHelp } from '../../ui/dialogs/HelpDialog.ts';
import { showRanking } from '../../ui/ranks/definitions.ts';
import '../summon/achievements.ts';
import { canSummon, entryOf, freeTimesOf } from '../summon/pools.ts';
import { summonAndReveal } from '../summon/summon.ts';

export const STAR_DOOR_PACK = 'group_star_door';

const { Human, Orc, Elf, Athanasy, Demon, Eldar } = HeroRaceType;

/** Each door leads to heroes of one race, the last one to two. */
const doors = [
  { effect: 'common_shikongzhimen_lan', races: [Human] },
  { effect: 'common_shikongzhimen_hong', races: [Orc] },
  { effect: 'common_shikongzhimen_lv', races: [Elf] },
  { effect: 'common_shikongzhimen_zi', races: [Athanasy] },
  { effect: 'common_shikongzhimen_ga', races: [Demon, Eldar] },
] as const;

/** The carousel's places from the front one on, from the middle of the screen. */
const places = [
  { x: -8, y: 670, scale: 1.6, depth: 3 },
  { x: -235, y: 505, scale: 1, depth: 2 },
  { x: -94, y: 376, scale: 0.7, depth: 0 },
  { x: 106, y: 376, scale: 0.7, depth: 0 },
  { x: 220, y: 505, scale: 1, depth: 1 },
] as const;

interface Door {
  group: Group;
  /** Index in `places`. */
  place: number;
  portal?: EffectDisplay;
}

const COUNTS = [1, 10] as const;
const TURN = 500;
const SWIPE = 100;
const CHIP = 156;

/** The server counts the doors from 1. */
const summonOf = (door: number, times: 1 | 10) => ({ type: GashaponType.Race, subType: door + 1, times });

/** Summons heroes of a chosen race: the door in front. */
export class StarDoorView extends skinned('StarDoorSkin', BaseFull) {
  readonly #doors: Door[] = doors.map((_door, place) => ({ group: new Group(), place }));
  #canTurn = true;
  /** Where the finger came down; it turns the carousel once. */
  #touchX: number | undefined;

  protected override childrenCreated(): void {
    this.#doors.forEach((door, index) => this.#build(door, doors[index]!.effect));
    this.#order();
    this.btn_page_next.onTap(() => this.ScrollToMove(-1));
    this.btn_page_last.onTap(() => this.ScrollToMove(0));
    this.on(Ev.TOUCH_BEGIN, ({ stageX }: TouchInfo) => (this.#touchX = stageX));
    this.on(Ev.TOUCH_MOVE, ({ stageX }: TouchInfo) => this.#swipe(stageX));
    for (const times of COUNTS) this[`btn_gacha_${times}_race`].onTap(() => this.#summon(times));
    this.btn_shop.onTap(() => notify(CN.SHOP_OPEN_BY_TYPE, { shopType: ShopType.ShopTypeRaceGashapon }));
    this.btn_replace.onTap(() => facade().showSubView('HeroMediator', 'HERO_REPLACEMENT'));
    this.btn_reward.onTap(showRanking('GACHA_RACE_ACHIEVMENT'));
    this.btn_help.onTap(showHelp(MODULE.StarDoor));
    NoticeManager.addNoticeListenerAtParent(NT.GASHA_RACE_TIMES, this.btn_reward, this, BTN_ICON_NOTICE_POS);
    this.repeat(1000, () => this.updateTimes());
  }

  override updateView(): void {
    super.updateView();
    for (const times of COUNTS) {
      const [cost] = readTriples(entryOf(summonOf(this.#front, times))?.itemCosts);
      const look = { style: CommonIconStyle.RIGHT, needBg: true };
      if (cost) this[`icon_resource_${times}_race`].updateItem({ cost, code: cost[1], ...look });
    }
    this.updateTimes();
    this.updateResourceBar();
  }

  /** The server may give free summons at any time. */
  updateTimes(): void {
    const free = freeTimesOf(GashaponType.Race);
    this.btn_gacha_1_race.label = free > 0 ? `免费${free}次` : '召唤';
  }

  /** What the summons cost, and what a replacement does. */
  updateResourceBar(): void {
    const contract = readTriples(entryOf(summonOf(0, 1))?.itemCosts);
    const shard = readTriples(Object.values(Config.heroReplacementConfig())[0]?.costs).slice(0, 1);
    const costs = [...contract, ...shard].map(([type, code]): [number, number] => [type, code]);
    this.cu_resBar.updateBar({ costs, width: CHIP, gap: 12, needAdd: true });
  }

  /** −1 brings the door on the left to the front, 0 the one on the right. */
  ScrollToMove(direction: -1 | 0): void {
    if (!this.#canTurn) return;
    this.#canTurn = false;
    this.delay(TURN, () => (this.#canTurn = true));
    const step = direction === -1 ? places.length - 1 : 1;
    for (const door of this.#doors) {
      door.place = (door.place + step) % places.length;
      const { x, y, scale } = places[door.place]!;
      Tween.get(door.group).to({ x, y, scaleX: scale, scaleY: scale }, TURN);
    }
    this.#order();
  }

  /** Before the result of a race summon. */
  async playEffect(done: () => void): Promise<void> {
    const { gp_effect: parent, img_effectBg } = this;
    const play = (effectName: string) =>
      Utils.DragonBoneTools.playOnce({ effectName, parent, scaleX: 2, scaleY: 2 });
    img_effectBg.visible = false;
    parent.visible = true;
    await Utils.DragonBoneTools.preload('common_chouka_02');
    await play('common_shikong_01');
    img_effectBg.visible = true;
    await play('common_chouka_02');
    done();
    parent.visible = false;
  }

  override onDestroy(): void {
    resources.destroyGroup(STAR_DOOR_PACK);
  }

  /** The door names its price in contracts and asks nothing, even where money can step in. */
  #summon(times: 1 | 10): void {
    const request = summonOf(this.#front, times);
    if (canSummon(request)) void summonAndReveal(request);
    else tell('您的时空契约不足');
  }

  get #front(): number {
    return this.#doors.findIndex(({ place }) => !place);
  }

  #build(door: Door, effectName: string): void {
    const { group } = door;
    const { x, y, scale } = places[door.place]!;
    Object.assign(group, { x, y, scaleX: scale, scaleY: scale });
    this.gp_chooseRace.add(group);
    Utils.DragonBoneTools.create(effectName, portal => {
      if (!this.stage) return portal.dispose();
      door.portal = group.add(portal);
      this.#order();
    });
  }

  /** The nearest covers the others; only the one in front is open. */
  #order(): void {
    this.gp_chooseRace.sort((a, b) => this.#depthOf(a) - this.#depthOf(b));
    for (const { portal, place } of this.#doors)
      if (place) portal?.animation.stop();
      else portal?.animation.play(undefined, 0);
    this.lb_race.text = doors[this.#front]!.races.map(race => HeroRaceConfig[race]!.name).join(' · ');
  }

  #depthOf = (group: unknown): number =>
    places[this.#doors.find(door => door.group === group)?.place ?? 0]!.depth;

  #swipe(stageX: number): void {
    const way = stageX - (this.#touchX ?? stageX);
    if (Math.abs(way) <= SWIPE) return;
    this.#touchX = undefined;
    this.ScrollToMove(way > 0 ? -1 : 0);
  }
}
