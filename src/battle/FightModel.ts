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
import { skinned } from '../engine/skin/skinned.ts';
import { Tween } from '../engine/tween.ts';
import { Component } from '../engine/ui/Component.ts';
import type { battleDef } from '../gen/messages.ts';
import { FIGHT_CONST, FIGHT_POS } from './FIGHT_CONST.ts';
import { FightPopTips } from './FightPopTips.ts';
import { FightTools, Place, speed, type Point, type SkillDisplay } from './FightTools.ts';

const FALLBACK = 'hero_020_01';
const FALLBACK_SKILL = 'common_skill_zhanzhengnuhou';
/** Of the drawn model. */
const SCALE = 0.42;
const red = new ColorMatrixFilter([1, 0, 0, 0, 200, 0, 1, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 1, 0]);
const { ACT_FACE_2_FACE_FLY_T: FLIGHT } = FIGHT_CONST;
/** Before it goes back from its target. */
const FLY_BACK_DELAY = 600;

/** Bits of a buff's `buffStatus`. */
const FROZEN = 1;

/** One kind of buff on a fighter. */
interface HeldBuff {
  count: number;
  status: number;
  icon: FightBuffIcon | undefined;
  /** Shown on the body. */
  effect?: EffectDisplay;
}

class FightBuffIcon extends skinned('FightBuffIconSkin', Component) {
  constructor(icon: string) {
    super();
    this.createParts();
    this.img_icon.source = `_fight_m_json.${icon}`;
  }

  set count(count: number) {
    this.lb_count.text = count > 1 ? String(count) : '';
  }
}

export const modelOf = (entity: battleDef.SBattleEntity): string =>
  (entity.dermaCode && Config.getHeroDermaConfig(entity.dermaCode)?.model) ||
  GameMVC.fightPy.getConfigByFightEntity(entity).model ||
  FALLBACK;

/** What a skill shows; nothing for one without a look of its own. */
export function displayOf(skillId: number | undefined): SkillDisplay | undefined {
  const model = Config.skillBaseConfig()[skillId ?? 0]?.modelId;
  const looks = Config.skillConfig() as Record<string, SkillDisplay | undefined>;
  return model ? (looks[model] ?? looks[FALLBACK_SKILL]) : undefined;
}

/** A hero, creep or pet on the field. Its own place is between its feet. */
export class FightModel extends skinned('FightModelSkin', Component) {
  /** 1 for attackers, who stand on the left; -1 for defenders. */
  readonly side: 1 | -1;
  readonly home: Point;
  #figure: EffectDisplay | undefined;
  /** Results of the present attack that have not hit yet. */
  #pending: battleDef.SBattleRes[] = [];
  /** Numbers of one attack stand above each other. */
  #numbers = 0;
  readonly #buffs = new Map<number, HeldBuff>();

  constructor(
    readonly entity: battleDef.SBattleEntity,
    readonly camp: number,
  ) {
    super();
    this.createParts();
    this.touchEnabled = this.touchChildren = false;
    this.side = camp === 2 ? -1 : 1;
    const layout = FIGHT_POS[GameMVC.fightPy.positionTypes[camp] ?? 0]!;
    const [dx, dy] = layout[camp === 2 ? 2 : 1][(entity.entityId ?? 0) % 10] ?? [0, 0];
    const { width, height } = FightTools.gp_battle;
    this.home = { x: width / 2 + dx, y: (height * 4) / 5 + dy };
    const isBoss = entity.type === BattleEntityType.Boss;
    const scale = isBoss ? (layout.BossScale ?? 1) : 1.1;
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
    const name = modelOf(this.entity);
    const figure = await new Promise<EffectDisplay | undefined>(resolve =>
      Utils.DragonBoneTools.create(name, resolve, undefined, {}, () => resolve(undefined)),
    );
    if (!this.stage) return figure?.dispose();
    this.gp_info.y = -this.#stature;
    this.#figure = figure;
    if (figure) {
      Object.assign(figure, { scaleX: SCALE * this.side, scaleY: SCALE });
      this.gp_model.add(figure);
      figure.animation.on(Ev.COMPLETE, () => this.playAction());
    }
    this.updataSpeed();
    this.playAction();
    const ms = FIGHT_CONST.MODEL_APPEAR_FINAL / speed();
    await new Promise<void>(resolve => {
      Tween.get(this as Component)
        .to({ alpha: 1 }, ms, 'circOut')
        .call(resolve);
      this.once(Ev.REMOVED, () => resolve());
    });
  }

  /** Where its head and hands are, and what its blows need. */
  get #offsets(): Record<string, number | undefined> {
    return Config.heroModelOffsetConfig(modelOf(this.entity)) ?? {};
  }

  get #stature(): number {
    return (this.#offsets.headOY || FIGHT_CONST.DEFAULT_HEAD_OY) * SCALE;
  }

  get reach(): number {
    return this.#offsets.attkOX ?? 0;
  }

  /** Before the effects of its skills. */
  get allAttkDelay(): number {
    return this.#offsets.allAttkDelay ?? 0;
  }

  place(type: number = Place.BODY): Point {
    const { x, y } = this;
    if (type === Place.FEET) return { x, y };
    if (type === Place.HEAD) return { x, y: y - this.#stature };
    if (type === Place.HAND) {
      const { shejiOX = 0, shejiOY = 0 } = this.#offsets;
      return { x: x + this.side * shejiOX, y: y + shejiOY };
    }
    return { x, y: y - this.#stature / 2 };
  }

  playAction(name: string = MODEL_ACTION_NAME.DJ, times = 0): void {
    if (this.#isFrozen) this.#figure?.animation.stop();
    else this.#figure?.animation.play(name, times);
  }

  get #isFrozen(): boolean {
    return [...this.#buffs.values()].some(({ status }) => status & FROZEN);
  }

  updataSpeed(): void {
    if (this.#figure) this.#figure.animation.timeScale = speed();
  }

  strikeAt({ x, y }: Point, wait: number): void {
    const toFront = () => this.parent && FightTools.gp_battle.setIndex(this, -1);
    Tween.get(this as Component)
      .call(toFront)
      .to({ x, y }, FLIGHT / speed())
      .call(() => this.playAction(MODEL_ACTION_NAME.GJ, 1))
      .wait(((this.#offsets.flyBackDelay || FLY_BACK_DELAY) + wait) / speed())
      .to(this.home, FLIGHT / 2 / speed())
      .call(FightTools.resortZOrder);
  }

  pushCurOnAttackFrame(result: battleDef.SBattleRes): void {
    this.#pending.push(result);
  }

  onAttackFrame(): void {
    for (const result of this.#pending.splice(0)) this.handleSeqBattleRes(result);
  }

  /** At the end of a round buffs take or give life without being added. */
  handleSeqBattleRes(result: battleDef.SBattleRes, isRoundEnd = false): void {
    const { value = 0, status = 0, buffAdd, buffRemove } = result;
    const ticks = isRoundEnd ? buffAdd.map(buff => buff.value ?? 0) : [];
    this.popSth(value, status);
    for (const tick of ticks) this.popSth(tick);
    if ([value, ...ticks].some(change => change < 0)) this.shouji();
    if (!isRoundEnd) for (const { type = 0 } of buffAdd) this.#addBuff(type);
    for (const type of buffRemove) this.#removeBuff(type);
    this.updateEntity(result);
  }

  popSth(value: number, status = 0): void {
    if (!this.parent || !(value || status)) return;
    const { x, y } = this.place();
    FightTools.gp_battle_up.add(
      new FightPopTips({
        side: this.side,
        value,
        status,
        x,
        y: y - 30 * this.#numbers++,
        stature: this.#stature,
      }),
    );
  }

  updateEntity({ life, anger }: { life?: number | undefined; anger?: number | undefined }): void {
    if (life !== undefined) this.entity.life = this.pb_life.value = Math.max(0, life);
    if (anger !== undefined) this.entity.anger = this.pb_anger.value = anger;
  }

  shouji(): void {
    clock.nextFrame(() => this.playAction(MODEL_ACTION_NAME.SJ, 1));
    this.gp_model.filters = [red];
    clock.setTimeout(() => (this.gp_model.filters = []), 150);
  }

  async releaseSkill(skillId: number, targets: readonly FightModel[], landed: () => void): Promise<void> {
    const skill = displayOf(skillId);
    if (!skill) console.warn(`该技能${skillId}没有配置模型`);
    const [sound] = JSON.parse(Config.skillBaseConfig()[skillId]?.sound || '[]') as string[];
    if (sound) Utils.SoundManager.playSound(sound);
    await FightTools.handleSkill(this, targets, skill ?? { noGJ: true, attackFrameDelay: 1000 }, landed);
  }

  /** After each attack: those without life fade away. */
  handleDead(): void {
    this.#numbers = 0;
    this.#pending = [];
    if (!this.stage || (this.entity.life ?? 0) > 0) return;
    Tween.get(this as Component)
      .to({ alpha: 0 }, 250 / speed())
      .call(() => this.removeSelf());
  }

  #addBuff(type: number): void {
    const row = Config.buffResConfig()[type];
    if (!row) return;
    const held = this.#buffs.get(type);
    if (held) return this.#count(held, 1);
    const looks = (Config.skillConfig() as { buff?: Record<number, { buffStatus?: number }> }).buff;
    const buff: HeldBuff = {
      count: 1,
      status: looks?.[row.type]?.buffStatus ?? 0,
      icon: row.icon ? this.gp_buff.add(new FightBuffIcon(row.icon)) : undefined,
    };
    this.#buffs.set(type, buff);
    if (buff.status) this.playAction();
    if (!row.modelId) return;
    Utils.DragonBoneTools.create(row.modelId, effect => {
      // It may have gone while its effect was loading.
      if (this.#buffs.get(type) !== buff || !this.stage) return effect.dispose();
      buff.effect = this.gp_model.add(Object.assign(effect, { y: -this.#stature / 2 }));
      effect.animation.play(undefined, 0);
    });
  }

  #removeBuff(type: number): void {
    const held = this.#buffs.get(type);
    if (!held) return;
    this.#count(held, -1);
    if (held.count > 0) return;
    held.icon?.removeSelf();
    held.effect?.dispose();
    this.#buffs.delete(type);
    if (held.status) this.playAction();
  }

  #count(buff: HeldBuff, change: number): void {
    buff.count += change;
    if (buff.icon) buff.icon.count = buff.count;
  }
}
