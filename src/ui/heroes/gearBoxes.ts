import { showIn } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { lockLabel, type UnlockResult } from '../../app/UnlockMgr.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { VIEW_SOURCE } from '../../data/display/screens.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { HeroArtifactType, HeroEquipType } from '../../data/enums/hero.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { UnlockType } from '../../data/enums/unlock.ts';
import type { HeroThingVO, HeroVO } from '../../data/vo/gear.ts';
import { Ev } from '../../engine/events.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Tween } from '../../engine/tween.ts';
import { Component } from '../../engine/ui/Component.ts';
import { BaseItem } from '../items/BaseItem.ts';
import { chooseForTeam } from './teamGear.ts';

type Thing = HeroThingVO<any>;

export interface BoxParams {
  hero: HeroVO;
  /** What the hero wears there. */
  vo?: Thing | undefined;
  source?: number;
  teamId?: number | undefined;
}

const BLINK = 1000;

const openGear = showIn('HeroThingMediator');

/** A place for one thing that a hero wears. */
export abstract class HeroThingBox extends skinned('HeroMainView_HeroThingItem', Component) {
  type: number | undefined;
  abstract readonly entityType: number;
  readonly #item = new BaseItem();
  #tap: (() => void) | undefined;

  constructor() {
    super();
    this.createParts();
    this.img_add.on(Ev.REMOVED, () => Tween.removeTweens(this.img_add));
    this.gp_item.add(this.#item);
    this.touchChildren = false;
    this.onTap(() => this.#tap?.());
    Tween.get(this.img_add, { loop: true }).to({ alpha: 0 }, BLINK).to({ alpha: 1 }, BLINK);
  }

  protected abstract get owned(): Iterable<Thing>;
  protected abstract get placeholder(): string;
  /** Whether the place is open, and what it waits for. */
  protected abstract get lock(): Omit<UnlockResult, 'id'>;

  protected get lockText(): string {
    return lockLabel(this.lock);
  }

  protected get lockTips(): string | undefined {
    const { condition, ext } = this.lock;
    return condition === UnlockType.Level ? '队伍等级不足' : ext?.tips;
  }

  /** What a tap on the empty place does. */
  protected abstract choose(params: BoxParams): void;

  protected isWearable(thing: Thing): boolean {
    return thing.type === this.type;
  }

  update(params: BoxParams): void {
    const { hero, vo, source = VIEW_SOURCE.HERO, teamId } = params;
    const { entityType } = this;
    const isOpen = this.lock.allow;
    const isFree = !vo && isOpen;
    this.gp_item.visible = Boolean(vo);
    this.img_place.visible = !vo;
    this.img_place.source = isOpen ? this.placeholder : 'common_img_suo_png';
    this.img_place.verticalCenter = isOpen ? 0 : -10;
    this.lb_lock.text = vo || isOpen ? '' : this.lockText;
    this.img_add.visible = isFree && [...this.owned].some(thing => !thing.heroUuid && this.isWearable(thing));
    if (vo) {
      this.#item.updateData({ uuid: vo.uuid, code: vo.code, type: entityType, vo });
      this.#tap = () => openGear('MAIN', { entityType, vo, hero, source, teamId });
    } else if (isOpen) this.#tap = () => this.choose(params);
    else this.#tap = () => tell(this.lockTips);
  }

  protected pick({ hero }: BoxParams): void {
    const { entityType, type } = this;
    openGear('SELECT', { entityType, heroUuid: hero.uuid, type });
  }
}

const placeholders: Record<number, string> = {
  [HeroEquipType.Weapon]: 'baowu_img_wuqi_png',
  [HeroEquipType.Armour]: 'baowu_img_kuijia_png',
  [HeroEquipType.Shoe]: 'baowu_img_xiezi_png',
  [HeroEquipType.Ornament]: 'baowu_img_xianglian_png',
};

export class HeroEquipBox extends HeroThingBox {
  override readonly entityType = EEntityType.EEntityTypeHeroEquip;

  constructor(type: number) {
    super();
    this.type = type;
  }

  protected override get owned(): Iterable<Thing> {
    return GameMVC.heroThingPy.AllEquipInfo.values();
  }

  protected override get placeholder(): string {
    return placeholders[this.type!]!;
  }

  protected override get lock() {
    const requestLevel = Config.getHeroEquipUnlockLevel(this.type!);
    const allow = GameMVC.playerPy.playerInfoVO.level >= requestLevel;
    return { allow, condition: UnlockType.Level, ext: { requestLevel } };
  }

  protected override choose(params: BoxParams): void {
    const { source = VIEW_SOURCE.HERO, teamId = 0, hero } = params;
    const { heroMutiTeamPy: teams } = GameMVC;
    if (source === VIEW_SOURCE.MUTI_TEAM_PUTON)
      return chooseForTeam({
        title: '请选择装备',
        entityType: this.entityType,
        owned: [...this.owned].filter(thing => this.isWearable(thing)),
        copies: teams.getHeroEquips(teamId),
        done: uuid => void teams.changeEquip(teamId, hero.uuid, '', uuid),
      });
    this.pick(params);
  }
}

export class HeroArtifactBox extends HeroThingBox {
  override readonly entityType = EEntityType.EEntityTypeHeroArtifact;
  protected override readonly placeholder = 'baowu_img_fuwen_png';

  protected override get owned(): Iterable<Thing> {
    return GameMVC.heroThingPy.AllArtiInfo.values();
  }

  protected override get lock() {
    return Utils.UnlockMgr.checkPass(MODULE.HeroArtifact, false);
  }

  protected override isWearable({ config }: Thing): boolean {
    return config?.type === HeroArtifactType.Normal;
  }

  protected override choose(params: BoxParams): void {
    const { source, teamId = 0, hero } = params;
    const { heroMutiTeamPy: teams } = GameMVC;
    if (source === VIEW_SOURCE.MUTI_TEAM_PUTON)
      return chooseForTeam({
        title: '请选择圣物',
        entityType: this.entityType,
        owned: [...this.owned].filter(thing => this.isWearable(thing)),
        copies: teams.getHeroArtifact(teamId),
        done: uuid => void teams.changeArtifact(teamId, hero.uuid, uuid),
      });
    this.pick(params);
  }
}

export class HeroTreasureBox extends HeroThingBox {
  override readonly entityType = EEntityType.EEntityTypeTreasure;
  protected override readonly placeholder = '';

  protected override get owned(): Iterable<Thing> {
    return GameMVC.heroThingPy.AllTreasureInfo.values();
  }

  protected override get lock() {
    return Utils.UnlockMgr.checkPass(MODULE.Treasure, false);
  }

  protected override get lockText(): string {
    const { needOpen, requestLevel, tips = '' } = this.lock.ext ?? {};
    const waitsForDay = needOpen !== undefined && Utils.TimerManager.getServerOpenDays() <= needOpen;
    if (waitsForDay) return `开服${needOpen + 1}天解锁`;
    return requestLevel ? `${requestLevel}级解锁` : tips;
  }

  protected override get lockTips(): string {
    return this.lockText;
  }

  protected override isWearable(): boolean {
    return true;
  }

  override update(params: BoxParams): void {
    super.update(params);
    this.img_activate.visible = !params.vo && this.lock.allow;
  }

  protected override choose({ hero, source }: BoxParams): void {
    if (source === VIEW_SOURCE.MUTI_TEAM_PUTON) tell('未激活');
    else openGear('SPECIAL_TREASURE', { hero });
  }
}
