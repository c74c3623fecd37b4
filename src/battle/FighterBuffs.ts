/*
 * Keeps the buffs that lie on one fighter and shows them as icons, effects, tints or a changed
 * figure. add looks up how a buff looks, plays its one-time reactions and then either raises the
 * count of a held buff or shows a new one; remove counts down and clears up at zero. Both go
 * through #apply when a buff begins or ends, which renews the grey tint and lets the bearer choose
 * its action again when freezing starts or stops. Effects load asynchronously, so #attach checks
 * on arrival whether the buff is still there.
 */
import { notify } from '../app/AppFacade.ts';
import { CN } from '../app/CN.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { UIActionManager } from '../app/UIActionManager.ts';
import { Utils } from '../app/Utils.ts';
import { Config } from '../data/Config.ts';
import type { DisplayObject } from '../engine/display/DisplayObject.ts';
import type { Group } from '../engine/display/Group.ts';
import { parseJson } from '../engine/json.ts';
import { skinned } from '../engine/skin/skinned.ts';
import { Component } from '../engine/ui/Component.ts';
import { Image } from '../engine/ui/Image.ts';
import type { battleDef } from '../gen/messages.ts';
import { speed } from './field.ts';
import { showFenShen } from './FightTools.ts';
import { load } from './skills/effects.ts';
import type { FightObject } from './skills/FightObject.ts';

/** Another figure for as long as a buff lasts. */
export interface ModelChange {
  model?: string;
  /** Added to the name of the own model. */
  modelExt?: string;
  /** Plays while the figures change. */
  preEff?: string;
  isGhost?: boolean;
}

interface BuffEffect {
  src: readonly string[];
  /** 2: at the feet; else above the head. */
  posType?: number;
  offset?: readonly [dx: number, dy: number];
  z?: number;
}

/** How a buff looks: a row of `g_skill.buff`. */
interface BuffDisplay extends Partial<Omit<BuffEffect, 'src'>> {
  /** Looks by the number of the skin of whoever has given the buff. */
  hasDerma?: boolean;
  dermaConfigs?: readonly BuffDisplay[];
  popValue?: boolean;
  popValueAndBreak?: boolean;
  fixedScaleX?: number;
  campScale?: boolean;
  pz?: number;
  buffStatus?: number;
  fixedIcon?: boolean;
  noIcon?: boolean;
  effs?: readonly BuffEffect[];
  modelRep?: ModelChange;
  hideInfo?: boolean;
  fenShen?: boolean;
  fenShenTimeScale?: number;
  /** Takes the figure of the fighter that the buff names. */
  fuchouzhihun?: { preEff?: string };
  notInsert?: boolean;
  playTimes?: number;
  buffSubEff?: BuffEffect;
}

/** One kind of buff on a fighter. */
interface HeldBuff {
  /**
   * Rises with each further add of the same type; at 0 the buff ends, and effects still loading
   * are dropped.
   */
  count: number;
  look: BuffDisplay;
  /** What shows it. */
  objects: DisplayObject[];
  icon?: FightBuffIcon;
  /** The figure that it has given. */
  change?: ModelChange;
}

/** What buffs need of their bearer. */
export interface Bearer extends FightObject {
  readonly gp_model: Group;
  readonly gp_buff: Group;
  readonly gp_info: Group;
  readonly stature: number;
  /** Number of the skin; 0: none. */
  readonly skin: number;
  popSth(value: number): void;
  shouji(): void;
  changeModel(change: ModelChange): void;
  revertModel(change: ModelChange): void;
}

/**
 * Bits of buffStatus, so one buff can carry both: 3 freezes and greys.
 */
const [FROZEN, GREY] = [1, 2];
const AT_FEET = 2;
const ABOVE_HEAD = 20;
const ICON = 52;
/** Who avenges another one and wears a skin. */
const AVENGER_SKIN = 'hero_skin_091_01_tz';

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

/** What lies on a fighter, with icons and effects. */
export class FighterBuffs {
  readonly #held = new Map<number, HeldBuff>();
  #wasFrozen = false;

  constructor(private readonly bearer: Bearer) {}

  get isFrozen(): boolean {
    return this.#has(FROZEN);
  }

  add({ type = 0, value = 0 }: battleDef.Buff): void {
    const row = Config.buffResConfig()[type];
    if (!row) return;
    const { bearer } = this;
    // The same value serves as a fighter's id here and as an amount for popSth below, so giver can
    // be missing.
    const giver = GameMVC.fightMed.getFightModelById(value);
    const looks = (Config.skillConfig() as { buff?: Record<number, BuffDisplay | undefined> }).buff;
    const general = looks?.[row.type] ?? {};
    // A missing giver counts as skin 0. If that place of dermaConfigs is empty, the general look
    // is used.
    const variant = general.hasDerma && general.dermaConfigs?.[giver?.skin ?? 0];
    // hasDerma is set again because #show reads it from the chosen look to leave the bearer's own
    // skin out.
    const look = variant ? { ...variant, hasDerma: true } : general;
    if (look.popValue) {
      bearer.popSth(value);
      if (value < 0) bearer.shouji();
      if (look.popValueAndBreak) return;
    }
    if (look.pz) notify(CN.FIGHT_PZ, { pz: look.pz });
    if (look.hideInfo) bearer.gp_info.visible = false;
    const attacker = GameMVC.fightMed.getFightModelById(GameMVC.fightPy.fight?.round?.seqAttack[0]?.entityId);
    if (look.fenShen && attacker) void showFenShen(attacker, bearer, look.fenShenTimeScale);

    const held = look.notInsert ? undefined : this.#held.get(type);
    // A second buff of the same type shows as 2 on the icon, if there is one, and adds no objects.
    // The reactions above have already run again.
    if (held) return this.#count(held, 1);
    const buff: HeldBuff = { count: 1, look, objects: [] };
    // A notInsert buff is shown without being held: remove can't find it and its buffStatus has no
    // effect.
    if (!look.notInsert) this.#held.set(type, buff);
    this.#show(buff, row, look.fuchouzhihun && giver ? figureOf(giver, look.fuchouzhihun) : look.modelRep);
    this.#apply();
  }

  remove(type: number): void {
    const buff = this.#held.get(type);
    if (!buff) return;
    // Counting down comes first, since #attach reads the count after loading to see whether the
    // buff has ended.
    this.#count(buff, -1);
    if (buff.count > 0) return;
    this.#held.delete(type);
    const { look, objects, icon, change } = buff;
    for (const object of [...objects, ...(icon ? [icon] : [])]) object.removeSelf();
    // The bearer gets back the very object it got in changeModel, not a copy.
    if (change) this.bearer.revertModel(change);
    if (look.hideInfo) this.bearer.gp_info.visible = true;
    if (look.buffSubEff) void this.#playOnce(look.buffSubEff);
    this.#apply();
  }

  #has(status: number): boolean {
    return [...this.#held.values()].some(({ look }) => (look.buffStatus ?? 0) & status);
  }

  tint(): void {
    UIActionManager.setAbsGrey(this.bearer.gp_model, this.#has(GREY));
  }

  /** A frozen fighter stands still, whoever else has a say; other buffs leave its action alone. */
  #apply(): void {
    this.tint();
    // With two freezing buffs, taking off one changes nothing here; the action is chosen anew when
    // the last goes.
    if (this.isFrozen === this.#wasFrozen) return;
    this.#wasFrozen = this.isFrozen;
    this.bearer.playAction();
  }

  #count(buff: HeldBuff, change: number): void {
    buff.count += change;
    if (buff.icon) buff.icon.count = buff.count;
  }

  #show(
    buff: HeldBuff,
    row: { icon: string; modelId: string; dermaModelId?: string },
    change: ModelChange | undefined,
  ): void {
    const { bearer } = this;
    const { look } = buff;
    const { noIcon, fixedIcon, effs, posType } = look;
    const skin = look.hasDerma ? 0 : bearer.skin;
    // Skins count from 1 and the list from 0: skin 2 reads entry 1. A short list or an empty entry
    // falls back to modelId.
    const model = (skin && parseJson<string[]>(row.dermaModelId)?.[skin - 1]) || row.modelId;
    // noIcon also suppresses effects and a change of figure.
    if (noIcon) return;
    // The first match wins: a fixed icon beats effects, these beat a new figure, then comes the
    // row's model, and the small icon is last.
    if (fixedIcon) {
      const place = { x: -ICON / 2, y: this.#heightOf(posType) - ICON, width: ICON, height: ICON };
      buff.objects.push(bearer.gp_model.add(Object.assign(new Image(row.icon), place)));
    } else if (Array.isArray(effs)) for (const effect of effs) void this.#attach(buff, effect);
    else if (change) bearer.changeModel((buff.change = change));
    else if (model) void this.#attach(buff, { src: [model], ...(posType !== undefined && { posType }) });
    else if (row.icon) buff.icon = bearer.gp_buff.add(new FightBuffIcon(row.icon));
  }

  /**
   * Upwards is negative: a stature of 150 gives -170, and a fixed icon of 52 starts at -222.
   */
  #heightOf = (posType: number | undefined): number =>
    posType === AT_FEET ? 0 : -this.bearer.stature - ABOVE_HEAD;

  /**
   * On the side below 0, campScale mirrors the effect and fixedScaleX is ignored.
   */
  #scaleOf({ campScale, fixedScaleX = 1 }: BuffDisplay): number {
    return campScale && this.bearer.side < 0 ? -1 : fixedScaleX;
  }

  async #attach(buff: HeldBuff, { src, posType, offset: [dx, dy] = [0, 0], z }: BuffEffect): Promise<void> {
    const { bearer } = this;
    const { look } = buff;
    const effect = await load(src[0]);
    if (!effect) return;
    // It may have gone while its effect was loading.
    if (!bearer.stage || (!look.notInsert && buff.count <= 0)) return effect.dispose();
    const place = { x: dx, y: this.#heightOf(posType) + dy, scaleX: this.#scaleOf(look) };
    buff.objects.push(bearer.gp_model.add(Object.assign(effect, place), z));
    effect.animation.timeScale = speed();
    effect.animation.play(undefined, look.playTimes);
  }

  #playOnce({ src, posType, z }: BuffEffect): Promise<void> {
    return Utils.DragonBoneTools.playOnce({
      effectName: src[0]!,
      parent: this.bearer.gp_model,
      x: 0,
      y: this.#heightOf(posType),
      ...(z !== undefined && { z }),
    });
  }
}

function figureOf(
  { skin, modelName }: Pick<Bearer, 'skin' | 'modelName'>,
  { preEff }: { preEff?: string },
): ModelChange {
  // A giver with a skin lends the avenger's figure; one without lends its own as a ghost.
  const figure = skin ? { model: AVENGER_SKIN } : { model: modelName, isGhost: true };
  return { ...figure, ...(preEff && { preEff }) };
}
