import { GameMVC } from '../app/GameMVC.ts';
import { MainJumpConfig } from '../app/MainJumpConfig.ts';
import { tell } from '../app/tell.ts';
import { readCell } from '../data/cells.ts';
import type { Collectible, Triple } from '../data/tables.ts';
import { registerClass } from '../engine/classes.ts';
import { readRecord } from '../engine/json.ts';
import { skinned } from '../engine/skin/skinned.ts';
import { Component } from '../engine/ui/Component.ts';
import { HeroMainView_AttrItem } from '../ui/heroes/cells.ts';
import { PlayerHead } from '../ui/heads/heads.ts';
import { describeWhilePressed } from '../ui/models/pressedSkill.ts';
import type { CollectibleVO } from './CollectibleVO.ts';
import { fillMaterials, isHeld } from './materials.ts';

const HEAD = 0.7;

/** A costume or a mount on its way to the next level; for one that is not owned yet, to its activation. */
export interface Growth {
  row: Collectible;
  owned: CollectibleVO | undefined;
  /** The highest level. */
  top: number;
  /** Nothing at the top. */
  costs: readonly Triple[];
  /** The player's level that it takes. */
  needLevel?: number | undefined;
  skills: readonly number[][];
}

/** The server's reply, or nothing. */
type Request<Id> = (id: Id) => Promise<unknown>;

/** What the sheet's buttons ask for. */
interface Deeds {
  putOn: Request<string>;
  putDown: Request<string>;
  raise: Request<string>;
  activate: Request<number>;
  /** What the buttons are called, and what is said afterwards. */
  wearing: readonly [putOn: string, done: string];
  resting: readonly [putDown: string, done: string];
}

/** Level, attributes and skills of a costume or a mount, and the way to more. */
export class GrowthSheet extends skinned('GrowthSheetSkin', Component) {
  deeds!: Deeds;
  /** An effect to play on the figure. */
  onGrown: (effectName: string) => void = () => {};
  onJump: (key: string | number) => void = key => void MainJumpConfig.jumpTo(key);
  #growth: Growth | undefined;
  #isEnough = false;
  readonly #head = new PlayerHead();

  constructor() {
    super();
    this.createParts();
    Object.assign(this.#head, { scaleX: HEAD, scaleY: HEAD, touchEnabled: false });
    this.gp_head.add(this.#head);
    this.#skillItems.forEach((item, slot) =>
      describeWhilePressed(item, this.skill_panel, () => this.#aboutSkill(slot)),
    );
    this.btn_putOn.onTap(() => this.#wear(true));
    this.btn_putDown.onTap(() => this.#wear(false));
    this.btn_grow.onTap(() => this.#grow());
    this.btn_jump.onTap(() => {
      const key = this.#growth?.row.jumpcode;
      if (key) this.onJump(key);
      else tell('暂无获取途径');
    });
  }

  /** How many skills there can be. */
  set slots(count: number) {
    this.#skillItems.forEach((item, slot) => (item.isPresent = slot < count));
  }

  get #skillItems() {
    return [this.skillItem_0, this.skillItem_1, this.skillItem_2, this.skillItem_3, this.skillItem_4];
  }

  show(growth: Growth): void {
    this.#growth = growth;
    const { row, owned, top, costs, needLevel = 0, skills } = growth;
    const level = owned?.level ?? 0;
    const isTop = level >= top;
    this.#head.updateData({ vo: { avatar: row.avatar } });
    this.lb_desc.text = row.desc;
    this.lb_level.text = `${level}/${top}`;
    [this.btn_putOn.label] = this.deeds.wearing;
    [this.btn_putDown.label] = this.deeds.resting;
    this.btn_putOn.visible = owned?.pos === 0;
    this.btn_putDown.visible = owned?.pos === 1;
    this.gp_attr.removeAll();
    const attributes = owned ? Object.entries(readRecord<number>(owned.attr)) : readCell(row.attr);
    for (const [type, num] of attributes)
      this.gp_attr.add(new HeroMainView_AttrItem({ type: Number(type), num }));
    this.#skillItems.forEach((item, slot) =>
      item.updateItem({ code: skills[slot]?.[2], unlock: level >= this.#opensAt(slot) }),
    );

    // Free is affordable; at the top the button is hidden.
    this.#isEnough = costs.every(isHeld) && GameMVC.playerPy.playerInfoVO.level >= needLevel;
    this.lb_max.visible = isTop;
    this.btn_grow.visible = !isTop;
    this.btn_grow.label = owned ? '升级' : '激活';
    this.btn_grow.waits = !this.#isEnough;
    fillMaterials(this.gp_costs, isTop ? [] : costs);
    this.gp_costs.visible = Boolean(owned) || this.#isEnough;
    this.lb_way.visible = !isTop && !this.gp_costs.visible;
    this.lb_way.text = row.wayDesc || '暂无获取途径';
  }

  #opensAt(slot: number): number {
    return readCell(this.#growth?.row.skillUnlock)[slot] ?? 0;
  }

  #aboutSkill(slot: number) {
    const { owned, skills = [] } = this.#growth ?? {};
    const opensAt = this.#opensAt(slot);
    return { code: skills[slot]?.[2], tips: (owned?.level ?? 0) < opensAt ? `${opensAt}级解锁` : undefined };
  }

  async #wear(on: boolean): Promise<void> {
    const uuid = this.#growth?.owned?.uuid;
    if (!uuid) return;
    const { putOn, putDown, wearing, resting } = this.deeds;
    const [, done] = on ? wearing : resting;
    if (await (on ? putOn : putDown)(uuid)) tell(done);
  }

  async #grow(): Promise<void> {
    if (!this.#growth) return;
    const { row, owned, needLevel = 0 } = this.#growth;
    if (this.#isEnough) {
      const { raise, activate } = this.deeds;
      if (await (owned ? raise(owned.uuid) : activate(row.code)))
        this.onGrown(owned ? 'common_ty_dj' : 'common_ty_jihuo');
    } else if (!owned) tell('道具不足,无法激活');
    else if (GameMVC.playerPy.playerInfoVO.level >= needLevel) tell('道具不足,无法升级');
    else tell('角色等级不足,无法升级');
  }
}
registerClass('GrowthSheet', GrowthSheet);
