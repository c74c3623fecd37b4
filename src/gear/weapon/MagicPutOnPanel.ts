import { facade } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { ask } from '../../app/messages.ts';
import { oneAtATime } from '../../app/oneAtATime.ts';
import { tell } from '../../app/tell.ts';
import { registerClass } from '../../engine/classes.ts';
import { Ev } from '../../engine/events.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { HeroMainView_AttrItem } from '../../ui/heroes/cells.ts';
import { attributesOf } from '../companion/ladder.ts';
import { activationCosts, skillsOf, weaponKinds, type WeaponSkill } from './growth.ts';
import type { MagicalVO } from './MagicalVO.ts';

const ROW = 166;
const SHIFT = 27;

interface WeaponRow {
  vo: MagicalVO;
  /** Whom the chooser serves. */
  curHeroUuid: string;
  hasActivate: boolean;
  index: number;
  updateView: () => void;
  /** Does something else than wearing the weapon. */
  operationCB?: ((row: WeaponRow) => void) | undefined;
  /** Nothing hides the panel. */
  updateSkillPanel: (index: number, skill: WeaponSkill | undefined) => void;
}

/** A weapon that a hero may wear. Choosers of saved teams use it as well, with an operation of their own. */
class MagicPutOnPanelItem extends skinned('MagicPutOnPanelItem', ItemRenderer)<WeaponRow> {
  protected override childrenCreated(): void {
    super.childrenCreated();
    this.btn_ope.onTap(oneAtATime(() => this.#operate()));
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

  get #isWorn(): boolean {
    return this.data.vo.heroUuid === this.data.curHeroUuid;
  }

  protected override dataChanged(): void {
    const { vo, hasActivate } = this.data;
    const { config, level, heroUuid } = vo;
    if (!config) return;
    this.lb_name.text = config.name;
    const [[, code] = []] = activationCosts(config);
    this.item.updateData({ code });
    this.item.blb_num.text = String(level);
    const attributes = attributesOf(vo.attr);
    this.gp_attr.removeAll();
    for (const type of [1, 2, 3, 4].filter(id => attributes[id]).slice(0, 2))
      this.gp_attr.add(new HeroMainView_AttrItem({ type, num: attributes[type]! }));
    [this.skillItem_1, this.skillItem_2].forEach((item, index) => {
      const { code: skill, isOpen = false } = this.#skills[index] ?? {};
      item.updateItem({ code: skill, unlock: isOpen });
    });
    const bearer = GameMVC.heroPy.allHeroByUuid.get(heroUuid)?.config?.name;
    this.lb_bearer.text = bearer ? `（${bearer}已佩戴）` : '';
    this.btn_ope.skinName = this.#isWorn ? 'SecondarySmallButtonSkin' : 'PrimarySmallButtonSkin';
    this.btn_ope.label = this.#isWorn ? '卸下' : '佩戴';
    this.btn_ope.enabled = hasActivate;
  }

  #describe(skill: WeaponSkill | undefined): void {
    this.data?.updateSkillPanel(this.data.index, skill);
  }

  #operate(): Promise<void> | void {
    const { vo, operationCB, hasActivate } = this.data;
    if (operationCB) return operationCB(this.data);
    if (!hasActivate) return tell('神兵未激活');
    if (!vo.heroUuid || this.#isWorn) return this.#wear();
    facade().showSubView('CommonMediator', 'TIPS_DIALOG', {
      commonTips: '该神器已佩戴于其它英雄，请确认是否继续佩戴？',
      clickCB: ({ type }: { type: number }) => type === 1 && void this.#wear(),
    });
  }

  async #wear(): Promise<void> {
    const { vo, curHeroUuid: heroUuid, updateView } = this.data;
    const message = this.#isWorn ? 'PutMagicalDown' : 'PutMagicalOn';
    const reply = await ask('magical', message, { uuid: vo.uuid, heroUuid });
    if (!reply) return;
    GameMVC.magicalArtifactPy.updateMagicalDict(reply.magicalList);
    updateView();
    for (const view of ['MAIN', 'HERO_QUICK_TRAIN']) facade().updateView('HeroMediator', view);
  }
}
registerClass('MagicPutOnPanelItem', MagicPutOnPanelItem);

interface Params {
  heroUuid: string;
  operationCB?: WeaponRow['operationCB'];
}

/** Lets the player choose which weapon a hero wears. */
export class MagicPutOnPanel extends skinned('MagicPutOnPanel', BasePanel) {
  constructor(private readonly params: Params) {
    super();
  }

  protected override childrenCreated(): void {
    super.childrenCreated();
    this.frame.title = '神器佩戴';
    this.frame.onCloseCB = () => this.hide();
    this.skill_panel.visible = this.skill_panel.touchEnabled = this.skill_panel.touchChildren = false;
    this.list_weapons.itemRenderer = MagicPutOnPanelItem;
    this.updateView();
  }

  override updateView(): void {
    super.updateView();
    const { heroUuid: curHeroUuid, operationCB } = this.params;
    const owned = weaponKinds().flatMap(({ code }) => GameMVC.magicalArtifactPy.getInfoByCode(code) ?? []);
    this.lb_empty.visible = !owned.length;
    this.list_weapons.dataProvider = owned.map((vo, index): WeaponRow => ({
      vo,
      curHeroUuid,
      hasActivate: true,
      index,
      operationCB,
      updateView: () => this.stage && this.updateView(),
      updateSkillPanel: (row, skill) => this.#describe(row, skill),
    }));
  }

  #describe(index: number, skill: WeaponSkill | undefined): void {
    this.skill_panel.visible = Boolean(skill?.code);
    if (!skill?.code) return;
    this.skill_panel.updateItem({ code: skill.code, tips: skill.isOpen ? '' : skill.tips });
    this.skill_panel.y = ROW * index - this.list_weapons.scrollY - SHIFT;
  }
}
registerClass('MagicPutOnPanel', MagicPutOnPanel);
