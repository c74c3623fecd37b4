import { facade } from '../../app/AppFacade.ts';
import { BaseFull } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { ResourceUtils } from '../../app/ResourceUtils.ts';
import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { Utils } from '../../app/Utils.ts';
import { readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { SWITCH } from '../../data/enums/SWITCH.ts';
import { classByName } from '../../engine/classes.ts';
import { resources } from '../../engine/resources.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Tween } from '../../engine/tween.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { avatarOf } from '../../ui/heroes/cells.ts';
import { followAmounts } from '../../ui/money/amounts.ts';
import '../companion/CompanionSheet.ts';
import '../companion/CompanionStage.ts';
import { attributesOf, capOf, nextStep } from '../companion/ladder.ts';
import { activationCosts, ladderOf, skillsOf, weaponKinds, type WeaponKind } from './growth.ts';
import type { MagicalVO } from './MagicalVO.ts';

export const WEAPON_PACK = 'group_magical_artifact';

const SCENERY = 5;
/** What sections take. */
const OIL = '[[3,30000005,10]]';

interface Entry {
  kind: WeaponKind;
  weapon: MagicalVO | undefined;
  chose: boolean;
  canActivate: boolean;
  notice: boolean;
}

class MagicalItem extends skinned('MagicalItem', ItemRenderer)<Entry> {
  static readonly itemWidth = 116;

  protected override dataChanged(): void {
    const { kind, weapon, chose, canActivate, notice } = this.data;
    const isWaiting = !weapon && !canActivate;
    const plate = weapon ? 'diyipeidai' : canActivate ? 'dikejihuo' : 'diweijihuo';
    this.img_bg.source = `shenbing_img_${plate}_png`;
    this.img_icon.source = ResourceUtils.png(kind.model);
    UIActionManager.setAbsGrey(this.img_icon, isWaiting);
    this.lb_name.text = kind.name;
    this.lb_tips.text = isWaiting ? '未激活' : weapon?.pos === 1 ? '已佩戴' : '';
    this.img_notice.visible = notice;
    this.gp_root.scaleX = this.gp_root.scaleY = chose ? 1 : 0.85;
  }
}

/** All magical weapons: how strong each is, and which one the main team carries. */
export class MagicalArtifactView extends skinned('MagicalArtifactViewSkin', BaseFull) {
  readonly #kinds = weaponKinds();
  #index = 0;
  #isListed = false;

  protected override childrenCreated(): void {
    followAmounts(this, () => this.updateView());
    this.stand.scenery = SCENERY;
    this.stand.gp_figure.add(this.img_weapon);
    this.#burn();
    const { y } = this.img_weapon;
    Tween.get(this.img_weapon, { loop: true })
      .to({ y: y + 15 }, 600)
      .to({ y }, 1000);
    this.sheet.carrying = [
      ['佩戴', '_btn_lb_m_json.common_icon_peidai'],
      ['卸下', '_btn_lb_m_json.common_icon_xiexia'],
    ];
    this.list_weapons.addItemTapEvent(({ itemIndex }) => this.#choose(itemIndex));
    this.btn_resonate.onTap(() => this.#openResonance());
    this.btn_comment.visible = !Utils.SDKMgr.getPerformConfig(SWITCH.HIDE_PINGLUN);
    this.btn_comment.onTap(() =>
      facade().showSubView('MagicalArtifactMediator', 'MAGIC_COMMENT', { info: { code: this.#kind.code } }),
    );
    this.sheet.btn_upgrade.onTap(() => this.#upgrade());
    this.sheet.btn_putOn.onTap(() => this.#carry());
    this.sheet.btn_activate.onTap(() => this.#activate());
  }

  override updateView(): void {
    super.updateView();
    NoticeManager.updateNotice(NT.MAGICAL);
    this.#drawList();
    if (this.#isListed) this.#drawKind();
    else {
      this.#isListed = true;
      // The list answers as to a tap.
      const carried = this.#kinds.findIndex(({ code }) => this.#weaponOf(code)?.pos === 1);
      this.list_weapons.changeTo({ itemIndex: carried });
    }
    const costs = readTriples(ladderOf(this.#kind).levels[1]?.costs);
    this.cu_resBar.updateBar({ costs: costs.map(([type, code]) => [type, code]), width: 156, gap: 12 });
    this.cu_oil.updateBar({ costs: OIL, width: 156 });
  }

  /** A weapon makes the player stronger. */
  override onDestroy(): void {
    super.onDestroy();
    resources.destroyGroup(WEAPON_PACK);
    void GameMVC.playerPy.GetPlayerInfo();
  }

  get #kind(): WeaponKind {
    return this.#kinds[this.#index]!;
  }

  get #weapon(): MagicalVO | undefined {
    return this.#weaponOf(this.#kind.code);
  }

  #weaponOf(code: number): MagicalVO | undefined {
    return GameMVC.magicalArtifactPy.getInfoByCode(code);
  }

  #burn(): void {
    const { playOnce } = Utils.DragonBoneTools;
    const play = (params: object) =>
      void playOnce.call(Utils.DragonBoneTools, {
        effectName: 'common_shenqihuoyan',
        parent: this.stand.gp_behind,
        x: 0,
        y: 0,
        loop: true,
        ...params,
      });
    play({ effectName: 'common_shenqizs', scaleX: 0.9, scaleY: 0.9 });
    for (const x of [-190, 190]) play({ x });
  }

  #choose(index: number): void {
    this.#index = index;
    this.#drawList();
    this.#drawKind();
  }

  #drawList(): void {
    const { localNotice } = GameMVC.magicalArtifactPy;
    const entries = this.#kinds.map((kind, index): Entry => ({
      kind,
      weapon: this.#weaponOf(kind.code),
      chose: index === this.#index,
      canActivate: GameMVC.magicalArtifactPy.canActivate(kind),
      notice: localNotice[index] ?? false,
    }));
    this.list_weapons.show(MagicalItem, entries);
  }

  #drawKind(): void {
    const kind = this.#kind;
    const weapon = this.#weapon;
    const ladder = ladderOf(kind);
    const canActivate = GameMVC.magicalArtifactPy.canActivate(kind);
    this.img_weapon.source = ResourceUtils.png(kind.model);
    UIActionManager.setAbsGrey(this.img_weapon, !weapon);
    this.stand.gp_behind.visible = Boolean(weapon);
    this.stand.describe(kind.name, weapon?.fightCap);
    this.#drawBearer(weapon);
    this.sheet.show({
      icon: { type: EEntityType.EEntityTypeMagical, code: kind.code },
      desc: kind.desc,
      level: weapon?.level ?? 0,
      cap: capOf(ladder, weapon?.sectionLevel ?? 0),
      attributes: attributesOf(weapon ? weapon.attr : String(kind.initAttr)),
      skills: skillsOf(kind, weapon),
      isOwned: Boolean(weapon),
      isCarried: weapon?.pos === 1,
      step: weapon && nextStep(ladder, weapon),
      way: canActivate ? '' : kind.wayDesc,
    });
    this.sheet.btn_activate.enabled = canActivate;
  }

  #drawBearer(weapon: MagicalVO | undefined): void {
    const hero = GameMVC.heroPy.allHeroByUuid.get(weapon?.heroUuid ?? '');
    this.gp_bearer.visible = Boolean(hero);
    if (hero)
      this.bearer.updateData({
        uuid: hero.uuid,
        type: EEntityType.EEntityTypeHero,
        avatar: avatarOf(hero),
        isNotShowStar: true,
      });
  }

  // ---- What the buttons do

  async #upgrade(): Promise<void> {
    const weapon = this.#weapon;
    const step = weapon && nextStep(ladderOf(this.#kind), weapon);
    if (!weapon) return tell('未拥有');
    if (step?.isAdvance)
      return facade().showSubView('MagicalArtifactMediator', 'UP_SECTION_PANEL', { data: weapon });
    await GameMVC.magicalArtifactPy.MagicalUpGrade({ uuid: weapon.uuid, num: 1 });
  }

  async #carry(): Promise<void> {
    const { magicalArtifactPy } = GameMVC;
    const weapon = this.#weapon;
    if (!weapon) return tell('未拥有');
    if (weapon.pos === 1) await magicalArtifactPy.MagicalPutDown(weapon);
    else await magicalArtifactPy.MagicalPutOn(weapon);
  }

  async #activate(): Promise<void> {
    const { magicalArtifactPy } = GameMVC;
    const kind = this.#kind;
    if (!magicalArtifactPy.canActivate(kind)) {
      const [cost] = activationCosts(kind);
      if (!cost) return;
      const [type, code] = cost;
      const obj = new (classByName('BaseItemDetailView'))({ type, code, showAccessNow: true });
      return PopUpManager.addPopUp({ obj });
    }
    await magicalArtifactPy.MagicalActivate(kind.code);
    if (this.stage && this.#weaponOf(kind.code)) void this.stand.play('common_ty_jihuo');
  }

  #openResonance(): void {
    const weapons = [...GameMVC.magicalArtifactPy.allMagicalArtifactByUuid.values()];
    facade().showSubView('HeroMediator', 'COMMON_LEVEL_MASTER', {
      title: '神器共鸣',
      config: Config.magicalMasterConfig(),
      totalLevel: weapons.reduce((sum, { level }) => sum + level, 0),
    });
  }
}
