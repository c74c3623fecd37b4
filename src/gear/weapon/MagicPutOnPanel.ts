import { facade } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { confirm } from '../../app/confirm.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { ask } from '../../app/messages.ts';
import { registerClass } from '../../engine/classes.ts';
import { Ev } from '../../engine/events.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { HeroMainView_AttrItem } from '../../ui/heroes/cells.ts';
import { attributesOf, chiefAttributes } from '../companion/ladder.ts';
import { activationCosts, skillsOf, weaponKinds, type WeaponSkill } from './growth.ts';
import type { MagicalVO } from './MagicalVO.ts';

const ROW = 166;
const SHIFT = 27;

interface WeaponRow {
  vo: MagicalVO;
  /** Who wears it; empty: nobody. */
  heroUuid: string;
  /** Whom the chooser serves. */
  curHeroUuid: string;
  index: number;
  operationCB: (row: WeaponRow) => Promise<void> | void;
  /** Nothing hides the panel. */
  updateSkillPanel: (index: number, skill: WeaponSkill | undefined) => void;
}

/** A weapon that a hero may wear. */
export class MagicPutOnPanelItem extends skinned('MagicPutOnPanelItem', ItemRenderer)<WeaponRow> {
  protected override childrenCreated(): void {
    this.btn_ope.onTap(() => this.data.operationCB(this.data));
    [this.skillItem_1, this.skillItem_2].forEach((item, index) => {
      item.touchChildren = false;
      item.on(Ev.TOUCH_BEGIN, () => this.#describe(this.#skills[index]));
      for (const type of [Ev.TOUCH_END, Ev.TOUCH_RELEASE_OUTSIDE, Ev.TOUCH_CANCEL, Ev.REMOVED])
        item.on(type, () => this.#describe(undefined));
    });
  }

  /** The first one is told on the screen of the weapons. */
  get #skills(): WeaponSkill[] {
    const { vo } = this.data;
    return vo.config ? skillsOf(vo.config, vo).slice(1) : [];
  }

  protected override dataChanged(): void {
    const { vo, heroUuid, curHeroUuid } = this.data;
    const { config, level } = vo;
    if (!config) return;
    this.lb_name.text = config.name;
    const [[, code] = []] = activationCosts(config);
    this.item.updateData({ code });
    this.item.blb_num.text = String(level);
    this.gp_attr.removeAll();
    for (const attribute of chiefAttributes(attributesOf(vo.attr)))
      this.gp_attr.add(new HeroMainView_AttrItem(attribute));
    [this.skillItem_1, this.skillItem_2].forEach((item, index) => {
      const { code: skill, isOpen = false } = this.#skills[index] ?? {};
      item.updateItem({ code: skill, unlock: isOpen });
    });
    const bearer = GameMVC.heroPy.allHeroByUuid.get(heroUuid)?.config?.name;
    this.lb_bearer.text = bearer ? `（${bearer}已佩戴）` : '';
    const isWorn = heroUuid === curHeroUuid;
    this.btn_ope.skinName = isWorn ? 'SecondarySmallButtonSkin' : 'PrimarySmallButtonSkin';
    this.btn_ope.label = isWorn ? '卸下' : '佩戴';
  }

  #describe(skill: WeaponSkill | undefined): void {
    this.data?.updateSkillPanel(this.data.index, skill);
  }
}
registerClass('MagicPutOnPanelItem', MagicPutOnPanelItem);

/** Lets the player choose which weapon a hero wears. */
export class MagicPutOnPanel extends skinned('MagicPutOnPanel', BasePanel) {
  constructor(protected readonly params: { heroUuid: string }) {
    super();
  }

  /** One of the player's heroes. */
  protected get heroUuid(): string {
    return this.params.heroUuid;
  }

  /** A hero may have gone with the weapon still in hand. */
  protected bearerOf({ heroUuid }: MagicalVO): string {
    return GameMVC.heroPy.allHeroByUuid.has(heroUuid) ? heroUuid : '';
  }

  protected async wear({ uuid }: MagicalVO, isOn: boolean): Promise<void> {
    const message = isOn ? 'PutMagicalOn' : 'PutMagicalDown';
    const reply = await ask('magical', message, { uuid, heroUuid: this.heroUuid });
    if (!reply) return;
    GameMVC.magicalArtifactPy.updateMagicalDict(reply.magicalList);
    for (const view of ['MAIN', 'HERO_QUICK_TRAIN'] as const) facade().updateView('HeroMediator', view);
  }

  protected override childrenCreated(): void {
    this.skill_panel.visible = this.skill_panel.touchChildren = false;
    this.updateView();
  }

  override updateView(): void {
    super.updateView();
    const owned = weaponKinds().flatMap(({ code }) => GameMVC.magicalArtifactPy.getInfoByCode(code) ?? []);
    this.lb_empty.visible = !owned.length;
    this.list_weapons.show(
      MagicPutOnPanelItem,
      owned.map((vo, index): WeaponRow => ({
        vo,
        heroUuid: this.bearerOf(vo),
        curHeroUuid: this.heroUuid,
        index,
        operationCB: row => this.#operate(row),
        updateSkillPanel: (row, skill) => this.#describe(row, skill),
      })),
    );
  }

  #operate({ vo, heroUuid, curHeroUuid }: WeaponRow): Promise<void> | void {
    const isOn = heroUuid !== curHeroUuid;
    const change = async () => {
      await this.wear(vo, isOn);
      if (this.stage) this.updateView();
    };
    if (!heroUuid || !isOn) return change();
    confirm('该神器已佩戴于其它英雄，请确认是否继续佩戴？', change);
  }

  #describe(index: number, skill: WeaponSkill | undefined): void {
    this.skill_panel.visible = Boolean(skill?.code);
    if (!skill?.code) return;
    this.skill_panel.updateItem({ code: skill.code, tips: skill.isOpen ? '' : skill.tips });
    this.skill_panel.y = ROW * index - this.list_weapons.scrollY - SHIFT;
  }
}
registerClass('MagicPutOnPanel', MagicPutOnPanel);

/** The same within a saved team; the hero is named by its copy there. */
export class MutilTeamMagicPutOnPanel extends MagicPutOnPanel {
  constructor(protected override readonly params: { heroUuid: string; teamId: number }) {
    super(params);
  }

  protected override get heroUuid(): string {
    return GameMVC.heroMutiTeamPy.getHeroOriginalUuid(this.params.heroUuid);
  }

  protected override bearerOf({ uuid }: MagicalVO): string {
    return GameMVC.heroMutiTeamPy.getMagicHeroUuid(this.params.teamId, uuid);
  }

  protected override async wear({ uuid }: MagicalVO, isOn: boolean): Promise<void> {
    await GameMVC.heroMutiTeamPy.changeHeroMagical(this.params.teamId, this.heroUuid, isOn ? uuid : '');
  }
}
registerClass('MutilTeamMagicPutOnPanel', MutilTeamMagicPutOnPanel);
