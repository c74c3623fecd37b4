import { showIn } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { layers } from '../../app/layers.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { Utils } from '../../app/Utils.ts';
import { readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { ENTITY_2_NAME, VIEW_SOURCE } from '../../data/display/screens.ts';
import { EColorType, EEntityType } from '../../data/enums/economy.ts';
import { HeroArtifactType, HeroEquipMasterType } from '../../data/enums/hero.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import type { Triple } from '../../data/tables.ts';
import type { HeroArtifactVO, HeroVO } from '../../data/vo/gear.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { chooseForTeam } from '../../ui/heroes/teamGear.ts';
import { toneOnPaper } from '../../data/display/colors.ts';
import { equipRow, type Piece } from '../piece.ts';
import { styled } from '../texts.ts';
import { HeroThingArtifactUpSection } from './HeroThingArtifactUpSection.ts';
import { HeroThingAttr1, SPENDING } from './HeroThingAttr1.ts';
import type { HeroThingAttrBase } from './HeroThingAttrBase.ts';
import { HeroThingSuit } from './HeroThingSuit.ts';
import { HeroThingBaoshi, HeroThingGongMing } from './treasureBlocks.ts';

const E = EEntityType;

export interface ThingParams {
  entityType: number;
  vo: Piece;
  /** Who wears it, or is to wear it. */
  hero?: HeroVO | undefined;
  source: number;
  /** Runs when it is put on, or something else is to be. */
  doneCB?: () => void;
  teamId?: number;
}

/** The one thing to do stands in the middle. */
export const ONLY_BUTTON = { skinName: 'PrimaryButtonSkin', right: undefined, horizontalCenter: 0 };
const FULL_SET = 4;
const show = showIn('HeroThingMediator');
const CHIP = 190;

/** A saved team wears copies; what can rise is the player's own relic behind them. */
const ownRelic = (vo: HeroArtifactVO): HeroArtifactVO =>
  GameMVC.heroThingPy.AllArtiInfo.get(vo.originalUuid ?? '') ?? vo;

/** How equipment gets better: the request, and what plays for a step and for a new master level. */
const improvements = {
  [HeroEquipMasterType.Upgrade]: {
    request: 'HeroEquipUpgrade',
    effect: 'common_ty_qh',
    master: 'common_qhdssj',
  },
  [HeroEquipMasterType.Enchant]: {
    request: 'HeroEquipEnchant',
    effect: 'common_ty_fm',
    master: 'common_fmdssj',
  },
  [HeroEquipMasterType.Quenchce]: {
    request: 'HeroEquipQuenchce',
    effect: 'common_ty_cuilianchenggong',
    master: 'common_cldssj',
  },
} as const;

/** One piece of equipment, relic or treasure, and what can be done with it from where it was opened. */
export class HeroThingMainView extends skinned('HeroThingMainViewSkin', BasePanel)<ThingParams> {
  static readonly VIEW_SOURCE = VIEW_SOURCE;
  #params: ThingParams | undefined;
  #blocks: HeroThingAttrBase[] = [];

  protected override childrenCreated(): void {
    this.btn_putOff.onTap(() => this.#takeOff());
    this.btn_replace.onTap(() => this.#replace());
    this.btn_upgrade.onTap(() => this.#leave(vo => show('TREASURE_PEIYANG', { vo })));
    this.btn_compound.onTap(() => this.#leave(vo => show('ARTIFACT_PEIYANG3', { vo: ownRelic(vo) })));
    this.btn_lock.onTap(() => this.#switchLock());
    this.commonSourceJumpLabel.onFollow = () => {
      this.hide();
      // What it was opened from is in the way too.
      PopUpManager.onDarkClick();
    };
  }

  /** Without a piece it draws the same one anew. */
  override updateView(given?: Partial<ThingParams>): void {
    super.updateView();
    const params = given?.vo ? (given as ThingParams) : this.#params;
    if (!params) return;
    const isOther = params !== this.#params;
    this.#params = params;
    const { entityType, vo, source } = params;
    vo.entityType = entityType;
    this.bi_left.updateData({ vo, code: vo.code, type: entityType, isNum: true });
    const row = this.bi_left.config;
    this.frame.title = `${ENTITY_2_NAME[entityType]}详情`;
    this.lb_name.text = row?.name;
    this.lb_name.textColor = toneOnPaper(row?.color);
    this.lb_quenchce.text = vo.quenchceLevel ? `淬炼${vo.quenchceLevel}级` : '';
    this.lb_quenchce.isPresent = Boolean(vo.quenchceLevel);
    this.lb_desc.textFlow = [styled('介绍\n', 'heading'), styled(`   ${row?.desc || '暂无介绍'}`)];
    this.#showActions(row);
    if (isOther) {
      this.gp_attr.removeAll();
      this.#blocks = this.#makeBlocks(row);
      for (const block of this.#blocks) this.gp_attr.add(block);
    }
    for (const block of this.#blocks) block.update(vo, source);
    this.#showHoldings();
  }

  #makeBlocks(row: Record<string, any> | undefined): HeroThingAttrBase[] {
    const { entityType, hero, source } = this.#params!;
    if (entityType === E.EEntityTypeTreasure) return [new HeroThingBaoshi(), new HeroThingGongMing()];
    if (entityType === E.EEntityTypeHeroEquip) {
      const { Upgrade, Enchant, Quenchce } = HeroEquipMasterType;
      const steps = new HeroThingAttr1({
        cb2: costs => void this.#improve(Upgrade, costs),
        cb3: costs => void this.#improve(Enchant, costs),
        cb4: costs => void this.#improve(Quenchce, costs),
      });
      return [steps, new HeroThingSuit({ hero })];
    }
    const steps = new HeroThingAttr1({
      cb2: () => this.#leave(vo => show('ARTIFACT_PEIYANG', { vo, mode: 1 })),
      cb3: () => this.#leave(vo => show('ARTIFACT_PEIYANG2', { vo })),
      cb4: () => {},
    });
    if (source === VIEW_SOURCE.HANDBOOK || !row?.sectionMax) return [steps];
    const unlock = Utils.UnlockMgr.checkPass(MODULE.HeroArtifactUpStar, false);
    return [steps, new HeroThingArtifactUpSection({ closeFunc: () => this.hide(), unlock })];
  }

  #showActions(row: Record<string, any> | undefined): void {
    const { entityType, vo, source } = this.#params!;
    const { HANDBOOK, BACKPACK, MASTER, PUTON, MUTI_TEAM } = VIEW_SOURCE;
    const isTreasure = entityType === E.EEntityTypeTreasure;
    const isRelic = entityType === E.EEntityTypeHeroArtifact;
    const isShown = source === HANDBOOK || source === BACKPACK;
    const canGrow = Boolean(vo.uuid) && source !== MUTI_TEAM;
    this.gp_btns.isPresent = isTreasure ? canGrow : !isShown && source !== MASTER;
    this.btn_putOff.visible = !isTreasure && source !== PUTON;
    this.btn_replace.visible = !isTreasure;
    this.btn_upgrade.visible = isTreasure;
    if (source === PUTON) Object.assign(this.btn_replace, { ...ONLY_BUTTON, label: '穿戴' });
    if (isShown) this.commonSourceJumpLabel.setNeedCode([entityType, vo.code]);
    else this.commonSourceJumpLabel.isPresent = false;
    const canRise =
      isRelic &&
      Boolean(Config.heroArtifactCompound()[vo.code]) &&
      Utils.UnlockMgr.isUnlocked(MODULE.HeroArtifactUpQuality);
    this.btn_compound.visible = canRise && !isShown && source !== PUTON;
    const canLock = isRelic && Boolean(vo.uuid) && row?.color >= EColorType.EColorTypeOrange;
    this.btn_lock.visible = canLock && source !== HANDBOOK && source !== MUTI_TEAM;
    this.btn_lock.icon = vo.isLocked ? 'common_btn_suoguan_png' : 'common_btn_suokai_png';
  }

  /** What the player has of the things that the next steps cost. */
  #showHoldings(): void {
    const { vo, source } = this.#params!;
    const isSpending = SPENDING.has(source);
    const next = (rowAt: typeof Config.getHeroEquipUpgradeConfig, level = 0) =>
      rowAt(vo.code, level + 1) ?? rowAt(vo.code, level);
    const strengthen = readTriples(next(Config.getHeroEquipUpgradeConfig, vo.level)?.costs);
    const enchant = readTriples(next(Config.getHeroEquipEnchantConfig, vo.attachLevel)?.costs);
    const costs = strengthen.length ? [...strengthen, ...enchant.slice(0, 1)] : enchant;
    const canQuench =
      Boolean(equipRow(vo)?.professionSuit) && Utils.UnlockMgr.isUnlocked(MODULE.HeroEquipQuenchce);
    const quench = canQuench ? readTriples(Config.getHeroEquipQuenchceConfig(vo.code, 1)?.costs) : [];
    this.cu_resBar.isPresent = isSpending && costs.length > 0;
    this.cu_resBar2.isPresent = isSpending && quench.length > 0;
    const pairs = (list: readonly Triple[]) => list.map(([type, code]) => [type, code]);
    if (costs.length) this.cu_resBar.updateBar({ costs: pairs(costs), width: CHIP, needAdd: true });
    if (quench.length) this.cu_resBar2.updateBar({ costs: pairs(quench), width: CHIP });
  }

  // ---- Actions

  #leave(open: (vo: any) => void): void {
    const { vo } = this.#params!;
    this.hide();
    open(vo);
  }

  #takeOff(): void {
    const { entityType, vo, hero, source, teamId = 0 } = this.#params!;
    const { heroThingPy, heroMutiTeamPy } = GameMVC;
    const [uuid, heroUuid] = [vo.uuid ?? '', hero?.uuid ?? ''];
    this.hide();
    if (source === VIEW_SOURCE.MUTI_TEAM) {
      if (entityType === E.EEntityTypeHeroArtifact) void heroMutiTeamPy.changeArtifact(teamId, heroUuid, '');
      else void heroMutiTeamPy.changeEquip(teamId, heroUuid, uuid, '');
    } else if (entityType === E.EEntityTypeHeroArtifact) void heroThingPy.HeroArtifactPutDown(uuid, heroUuid);
    else void heroThingPy.HeroEquipPutDown(uuid, heroUuid);
  }

  #replace(): void {
    const { entityType, vo, hero, source, doneCB } = this.#params!;
    this.hide();
    if (source === VIEW_SOURCE.MUTI_TEAM) return this.#replaceInTeam();
    doneCB?.();
    if (source === VIEW_SOURCE.PUTON) return void this.#putOn();
    if (hero) show('SELECT', { entityType, heroUuid: hero.uuid, type: vo.type });
  }

  async #putOn(): Promise<void> {
    const { entityType, vo, hero } = this.#params!;
    const { heroThingPy } = GameMVC;
    const [uuid, heroUuid] = [vo.uuid ?? '', hero?.uuid ?? ''];
    if (entityType === E.EEntityTypeHeroArtifact) return heroThingPy.HeroArtifactPutOn(uuid, heroUuid);
    if (!(await heroThingPy.HeroEquipPutOn(uuid, heroUuid, vo.type ?? 0))) return;
    const worn = heroThingPy.getHeroEquips(heroUuid);
    const isGolden = worn.every(({ config }) => (config?.color ?? 0) >= EColorType.EColorTypeLegend);
    if (worn.length < FULL_SET || !isGolden) return;
    void Utils.DragonBoneTools.playOnce({
      effectName: 'common_zbdsjh',
      parent: layers.mainLayer,
      horizontalCenter: 0,
      verticalCenter: -100,
    });
  }

  /** Whoever of the player's heroes has the other one on: a saved team wears copies. */
  #replaceInTeam(): void {
    const { entityType, vo, hero, teamId = 0 } = this.#params!;
    const { heroThingPy, heroMutiTeamPy } = GameMVC;
    const heroUuid = hero?.uuid ?? '';
    if (entityType === E.EEntityTypeHeroArtifact)
      chooseForTeam({
        title: '请选择圣物',
        entityType,
        owned: [...heroThingPy.AllArtiInfo.values()].filter(
          ({ config }) => config?.type === HeroArtifactType.Normal,
        ),
        copies: heroMutiTeamPy.getHeroArtifact(teamId),
        done: uuid => void heroMutiTeamPy.changeArtifact(teamId, heroUuid, uuid),
      });
    else
      chooseForTeam({
        title: '请选择装备',
        entityType,
        owned: [...heroThingPy.AllEquipInfo.values()].filter(({ type }) => type === vo.type),
        copies: heroMutiTeamPy.getHeroEquips(teamId),
        done: uuid => void heroMutiTeamPy.changeEquip(teamId, heroUuid, vo.uuid ?? '', uuid),
      });
  }

  #switchLock(): Promise<void> {
    const { entityType, vo } = this.#params!;
    return GameMVC.backpackPy.switchLock({
      lock: !vo.isLocked,
      type: entityType,
      uuid: vo.uuid ?? '',
      cb: () => this.stage && this.updateView(),
    });
  }

  async #improve(type: HeroEquipMasterType, costs: readonly Triple[]): Promise<void> {
    const { vo, hero } = this.#params!;
    const { backpackPy, heroThingPy } = GameMVC;
    if (!backpackPy.checkEnough(costs, true)) return;
    const { request, effect, master } = improvements[type];
    const masterLevel = () => (hero ? heroThingPy.getMasterLevel(hero.uuid, type) : 0);
    const before = masterLevel();
    const reply = await heroThingPy[request](vo.uuid ?? '', 1);
    if (!reply || !this.stage) return;
    const isMaster = masterLevel() > before;
    void Utils.DragonBoneTools.playOnce({
      effectName: isMaster ? master : effect,
      parent: this.gp_effect,
      horizontalCenter: 0,
      verticalCenter: isMaster ? -400 : 0,
    });
    const own = heroThingPy.AllEquipInfo.get(reply.newHeroEquip?.uuid ?? '');
    if (own) this.#params!.vo = own;
    this.updateView();
  }
}
