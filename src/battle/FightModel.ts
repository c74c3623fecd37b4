import type { EffectDisplay } from '../app/effects.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { Utils } from '../app/Utils.ts';
import { Config } from '../data/Config.ts';
import { MODEL_ACTION_NAME } from '../data/display/animations.ts';
import { HeroRaceConfig } from '../data/display/heroes.ts';
import { BattleEntityType } from '../data/enums/battle.ts';
import { clock } from '../engine/clock.ts';
import { ColorMatrixFilter } from '../engine/display/filters.ts';
import { Ev } from '../engine/events.ts';
import { parseJson } from '../engine/json.ts';
import { resources } from '../engine/resources.ts';
import { skinned } from '../engine/skin/skinned.ts';
import { Tween } from '../engine/tween.ts';
import { Component } from '../engine/ui/Component.ts';
import type { battleDef } from '../gen/messages.ts';
import { field, GROUND, speed, type Point } from './field.ts';
import { FIGHT_CONST, FIGHT_POS } from './FIGHT_CONST.ts';
import { FighterBuffs, type Bearer, type ModelChange } from './FighterBuffs.ts';
import { FightPopTips } from './FightPopTips.ts';
import { FightTools, ghost } from './FightTools.ts';
import { displayOf } from './skills/display.ts';
import { load } from './skills/effects.ts';
import { Place, type FightObject } from './skills/FightObject.ts';
import { Hits } from './skills/Hits.ts';

const FALLBACK = 'hero_020_01';
/** Of the drawn model. */
const SCALE = 0.42;
const GROWN = 1.1;
const red = new ColorMatrixFilter([1, 0, 0, 0, 200, 0, 1, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 1, 0]);
const { ACT_FACE_2_FACE_FLY_T: FLIGHT } = FIGHT_CONST;
const FLY_BACK_DELAY = 600;
const FULL_ANGER = 'common_skill_nengliangtiaoman';

const dermaOf = ({ dermaCode }: battleDef.SBattleEntity): { model?: string; index?: number } | undefined =>
  dermaCode ? Config.getHeroDermaConfig(dermaCode) : undefined;

export const modelOf = (entity: battleDef.SBattleEntity): string =>
  dermaOf(entity)?.model || GameMVC.fightPy.getConfigByFightEntity(entity).model || FALLBACK;

const lossOf = (changes: readonly { value?: number }[]): number =>
  changes.reduce((sum, { value = 0 }) => sum + Math.max(0, -value), 0);

/** Where the members of a side stand; the last digit of their ids is the slot. */
export function homeOf(entityId: number, camp: number): Point {
  const layout = FIGHT_POS[GameMVC.fightPy.positionTypes[camp] ?? 0]!;
  const [dx, dy] = layout[camp === 2 ? 2 : 1][entityId % 10] ?? [0, 0];
  const { width, height } = field.gp_battle;
  return { x: width / 2 + dx, y: height * GROUND + dy };
}

/** A hero, creep or pet on the field. Its own place is between its feet. */
export class FightModel extends skinned('FightModelSkin', Component) implements Bearer {
  readonly isFightMagical = false;
  readonly side: 1 | -1;
  readonly home: Point;
  readonly modelScale = SCALE * GROWN;
  isComboing = false;
  #figure: EffectDisplay | undefined;
  /** The last one is shown. */
  readonly #models: string[];
  readonly #hits = new Hits();
  readonly #buffs = new FighterBuffs(this);
  /** Numbers of one attack stand above each other. */
  #numbers = 0;
  #redness: number | undefined;
  #fullAnger: EffectDisplay | undefined;

  constructor(
    readonly entity: battleDef.SBattleEntity,
    readonly camp: number,
  ) {
    super();
    this.createParts();
    this.side = camp === 2 ? -1 : 1;
    this.home = homeOf(entity.entityId ?? 0, camp);
    this.#models = [modelOf(entity)];
    const { BossScale = 1 } = FIGHT_POS[GameMVC.fightPy.positionTypes[camp] ?? 0]!;
    const scale = entity.type === BattleEntityType.Boss ? BossScale : GROWN;
    Object.assign(this, this.home, { scaleX: scale, scaleY: scale, alpha: 0 });

    const { race } = GameMVC.fightPy.getConfigByFightEntity(entity);
    this.img_race.source = HeroRaceConfig[race]?.raceIcon;
    this.lb_level.text = String(entity.level || '');
    this.pb_life.slideDuration = this.pb_anger.slideDuration = FIGHT_CONST.MODEL_APPEAR_FINAL;
    this.pb_life.maximum = entity.lifeMax ?? 0;
    this.pb_anger.maximum = entity.angerMax ?? 0;
    this.updateEntity(entity);
  }

  /** Resolves when it stands on the field, with or without a figure. */
  async appear(): Promise<void> {
    await this.#build();
    if (!this.stage) return;
    void load(FULL_ANGER).then(glow => this.#showFullAnger(glow));
    const ms = FIGHT_CONST.MODEL_APPEAR_FINAL / speed();
    await new Promise<void>(resolve => {
      Tween.get(this as Component)
        .to({ alpha: 1 }, ms, 'circOut')
        .call(resolve);
      this.once(Ev.REMOVED, () => resolve());
    });
  }

  // ---- Figure

  get modelName(): string {
    return this.#models.at(-1)!;
  }

  get skin(): number {
    return dermaOf(this.entity)?.index ?? 0;
  }

  changeModel({ model, modelExt, preEff, isGhost }: ModelChange): void {
    this.#models.push(model ?? `${this.#models[0]}${modelExt ?? ''}`);
    if (preEff)
      void Utils.DragonBoneTools.playOnce({
        effectName: preEff,
        parent: this.gp_model,
        x: 0,
        y: -this.stature / 2,
      });
    void this.#build(isGhost);
  }

  revertModel({ model, modelExt }: ModelChange): void {
    const name = model ?? `${this.#models[0]}${modelExt ?? ''}`;
    const index = this.#models.lastIndexOf(name);
    if (this.#models.length > 1) this.#models.splice(index > 0 ? index : -1, 1);
    void this.#build();
  }

  async #build(isGhost = false): Promise<void> {
    const name = this.modelName;
    const figure = await load(name);
    // Another one may be wanted by now; without one the old stays.
    if (!this.stage || name !== this.modelName) return figure?.dispose();
    this.gp_info.x = this.side * (this.#offsets.headOX ?? 0) * SCALE;
    this.gp_info.y = -this.stature;
    if (figure) {
      this.#figure?.dispose();
      this.#figure = figure;
      Object.assign(figure, { scaleX: SCALE * this.side, scaleY: SCALE });
      if (isGhost) figure.filters = [ghost];
      this.gp_model.add(figure, 0);
      figure.animation.on(Ev.COMPLETE, () => this.playAction());
    }
    this.updataSpeed();
    this.playAction();
  }

  /** Where its head and hands are, and what its blows need. */
  get #offsets(): Record<string, number | undefined> {
    return Config.heroModelOffsetConfig(this.modelName) ?? {};
  }

  get stature(): number {
    return (this.#offsets.headOY || FIGHT_CONST.DEFAULT_HEAD_OY) * SCALE;
  }

  get reach(): number {
    return this.#offsets.attkOX ?? 0;
  }

  get allAttkDelay(): number {
    return this.#offsets.allAttkDelay ?? 0;
  }

  get flyBackDelay(): number {
    return this.#offsets.flyBackDelay || FLY_BACK_DELAY;
  }

  place(type: number = Place.BODY): Point {
    const { x, y } = this;
    if (type === Place.FEET) return { x, y };
    if (type === Place.HEAD) return { x, y: y - this.stature };
    if (type === Place.HAND) {
      const { shejiOX = 0, shejiOY = 0 } = this.#offsets;
      return { x: x + this.side * shejiOX, y: y + shejiOY };
    }
    return { x, y: y - this.stature / 2 };
  }

  playAction(name: string = MODEL_ACTION_NAME.DJ, times = 0, frame = 0): void {
    if (this.#buffs.isFrozen) this.#figure?.animation.stop();
    else this.#figure?.animation.gotoAndPlayByFrame(name, frame, times);
  }

  updataSpeed(factor = 1): void {
    if (this.#figure) this.#figure.animation.timeScale = speed() * factor;
  }

  setZOrder(inFront: boolean): void {
    if (!this.parent) return;
    if (inFront) this.parent.setIndex(this, -1);
    else field.resortZOrder();
  }

  /** After the last attack of a combo. */
  goHome(): void {
    const { x, y } = this.home;
    if (this.isComboing || (this.x === x && this.y === y) || Tween.isRunning(this)) return;
    Tween.get(this as Component)
      .to({ x, y }, FLIGHT / 2 / speed())
      .call(() => this.setZOrder(false));
  }

  // ---- Attacks

  async releaseSkill(
    skillId: number,
    targets: readonly FightObject[],
    landed: () => void,
    hits?: ReadonlyMap<FightObject, number>,
  ): Promise<void> {
    const skill = displayOf(skillId, this.skin);
    if (!skill) console.warn(`该技能${skillId}没有配置模型`);
    const sounds = parseJson<string[]>(Config.skillBaseConfig()[skillId]?.sound);
    const sound = sounds?.[this.skin] ?? sounds?.[0];
    if (sound && resources.has(sound))
      resources.load(sound, () => this.stage && Utils.SoundManager.playSound(sound));
    const plain = { noGJ: true, attackFrameDelay: 1000 };
    await FightTools.handleSkill(this, targets, skill ?? plain, landed, hits);
  }

  pushCurOnAttackFrame(result: battleDef.SBattleRes): void {
    this.#hits.push(result);
  }

  onAttackFrame(hit?: number, count?: number): void {
    for (const result of this.#hits.take(hit, count)) this.handleSeqBattleRes(result);
  }

  /** At the end of a round buffs take or give life without being added. */
  handleSeqBattleRes(result: battleDef.SBattleRes, isRoundEnd = false): void {
    const { value = 0, status = 0, buffAdd, buffRemove } = result;
    const ticks = isRoundEnd ? buffAdd : [];
    // What has no look works unseen.
    const seen = ticks.filter(({ type = 0 }) => Config.buffResConfig()[type]);
    this.popSth(value, status);
    for (const { value: change = 0 } of seen) this.popSth(change);
    if (lossOf([result, ...seen])) this.shouji();
    if (!isRoundEnd) for (const buff of buffAdd) this.#buffs.add(buff);
    for (const type of buffRemove) this.#buffs.remove(type);
    this.updateEntity(result, lossOf([result, ...ticks]));
  }

  popSth(value: number, status = 0): void {
    if (!this.parent || !(value || status)) return;
    const { x, y } = this.place();
    field.gp_battle_up.add(
      new FightPopTips({
        side: this.side,
        value,
        status,
        x,
        y: y - 30 * this.#numbers++,
        stature: this.stature,
      }),
    );
  }

  /** A life of 0 may be left out: what was lost tells it. Gains don't count, they can't lead there. */
  updateEntity({ life, anger }: { life?: number; anger?: number }, loss = 0): void {
    const left = life ?? (this.entity.life ?? 0) - loss;
    this.entity.life = this.pb_life.value = Math.max(0, left);
    if (anger !== undefined) this.entity.anger = this.pb_anger.value = anger;
    this.#showFullAnger();
  }

  #showFullAnger(glow = this.#fullAnger): void {
    if (!glow) return;
    if (!this.stage) return glow.dispose();
    if (glow !== this.#fullAnger) {
      this.#fullAnger = this.gp_info.add(Object.assign(glow, { x: 7, y: -12 }));
      glow.animation.play(undefined, 0);
    }
    glow.visible = this.pb_anger.maximum > 0 && this.pb_anger.value >= this.pb_anger.maximum;
  }

  shouji(): void {
    clock.nextFrame(() => this.playAction(MODEL_ACTION_NAME.SJ, 1));
    this.gp_model.filters = [red];
    clock.clearTimeout(this.#redness);
    this.#redness = clock.setTimeout(() => {
      this.gp_model.filters = [];
      this.#buffs.tint();
    }, 150);
  }

  /** After each attack: those without life fade away. */
  handleDead(): void {
    this.#numbers = 0;
    this.#hits.clear();
    if (!this.stage || (this.entity.life ?? 0) > 0) return;
    Tween.get(this as Component)
      .to({ alpha: 0 }, 250 / speed())
      .call(() => this.removeSelf());
  }
}
