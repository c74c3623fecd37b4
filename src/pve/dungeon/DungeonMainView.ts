import { BaseFull } from '../../app/BaseFull.ts';
import type { EffectDisplay } from '../../app/effects.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { ComponentUtils } from '../../app/touch.ts';
import { Utils } from '../../app/Utils.ts';
import { VestageProcessType } from '../../data/enums/dungeon.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { Ev } from '../../engine/events.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Tween } from '../../engine/tween.ts';
import { showHelp } from '../../ui/dialogs/HelpDialog.ts';
import { show } from './events.ts';
import { flyBuff } from './flights.ts';

const { GetStartedBuff, EnterMap } = VestageProcessType;

const LORE = `传说远古时期大陆上一片混乱，
正邪之间的斗争绵延整个大陆，
一位人族老者曾留下一份手札。
记录着大陆那黑暗时代的一切`;
/** Milliseconds for each letter, and after the last one. */
const [LETTER, PAUSE] = [100, 700];

/** The die floats up and down: how far, and how long each way takes. */
const [FLOAT, SWAY] = [28, 1000];

/** The keeper of the ruins, his table, and the book on it. */
const [ELDER, TABLE, BOOK] = ['zhujiemian_lt_01', 'zhujiemian_lt_03', 'zhujiemian_lt_02'] as const;
const IDLE = 'daiji';
/** How near the open book comes, and how long that takes. */
const [ZOOM, APPROACH] = [3.5, 1000];

/** The gate of the ruins: heroes are chosen, a die falls, and a story begins. */
export class DungeonMainView extends skinned('DungeonMainSkin', BaseFull) {
  #letters = 0;
  readonly #things = new Map<string, EffectDisplay>();

  protected override childrenCreated(): void {
    this.btn_back.onTap(() => this.leave());
    this.btn_help.onTap(showHelp(MODULE.Vestage));
    for (const button of [this.btn_start, this.img_dice]) button.onTap(() => this.#start());
    const { y } = this.img_dice;
    Tween.get(this.img_dice, { loop: true })
      .to({ y: y + FLOAT }, SWAY, 'sineInOut')
      .to({ y }, SWAY, 'sineInOut');
    this.onTap(() => {
      if (this.#letters) this.#letters = Math.max(this.#letters, LORE.length);
    });
    this.repeat(LETTER, () => this.#write());
    for (const [name, parent] of [
      [ELDER, this.gp_elder],
      [TABLE, this.gp_table],
      [BOOK, this.gp_book],
    ] as const) {
      const show = (thing: EffectDisplay) => {
        this.#things.set(name, parent.add(thing));
        thing.animation.play(IDLE, 0);
      };
      Utils.DragonBoneTools.create(name, show, undefined, { parent });
    }
  }

  override updateView(): void {
    super.updateView();
    const { challengeTimes, processStatus } = GameMVC.dungeonPy.baseInfo;
    const isRolling = processStatus === GetStartedBuff;
    this.lb_times.text = challengeTimes;
    this.gp_start.visible = processStatus !== EnterMap;
    this.gp_times.visible = !isRolling;
    this.img_dice.visible = isRolling;
    this.lb_hint.text = isRolling ? '掷出命运之骰，获得第一份祝福' : '选择最多六位英雄，走进遗迹的迷雾';
    this.btn_start.label = isRolling ? '掷骰' : '进入幻境';
  }

  async #start(): Promise<void> {
    const { commonMed, dungeonPy } = GameMVC;
    const { challengeTimes, processStatus } = dungeonPy.baseInfo;
    if (processStatus !== GetStartedBuff) {
      if (challengeTimes > 0) show('CHOOSE', { isInit: true, clickDarkClose: false });
      else tell('挑战次数不足');
      return;
    }
    const face = await dungeonPy.GetStartedBuff();
    if (face && this.stage) commonMed.commonRollDice(face, () => void this.#begin());
  }

  /** After the first relic the book opens, and the story is written letter by letter; a tap writes the rest. */
  async #begin(): Promise<void> {
    const { dungeonPy } = GameMVC;
    for (const relic of dungeonPy.newBuffs.splice(0)) await flyBuff(relic);
    // Its map may be drawn only when a run begins; the story is long enough for the answer.
    void dungeonPy.GetVestageMapInfo();
    const elder = this.#things.get(ELDER)?.animation;
    elder?.once(Ev.COMPLETE, () => elder.play(IDLE, 0));
    elder?.play('shifa', 1);
    this.#things.get(BOOK)?.animation.play('dakai', 1);
    const { gp_scene, gp_book } = this;
    const here = { x: this.width / 2, y: this.height / 2 };
    const middle = ComponentUtils.getPosInView(this, here, gp_scene.parent);
    const [x, y] = [middle.x - ZOOM * gp_book.x, middle.y - ZOOM * gp_book.y];
    Tween.get(gp_scene)
      .to({ scaleX: ZOOM, scaleY: ZOOM, x, y }, APPROACH, 'sineInOut')
      .call(() => (this.#letters = 1));
  }

  #write(): void {
    if (!this.#letters) return;
    this.lb_lore.text = LORE.slice(0, this.#letters);
    this.#letters++;
    if (this.#letters === LORE.length + PAUSE / LETTER) GameMVC.dungeonMed.goTo('MAP');
  }
}
