import { facade } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { Utils } from '../../app/Utils.ts';
import { getAttrName, getAttrValue } from '../../data/attributes.ts';
import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { VIEW_SOURCE } from '../../data/display/screens.ts';
import { EColorType, EEntityType } from '../../data/enums/economy.ts';
import { HeroEquipMasterType } from '../../data/enums/hero.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import type { Row } from '../../data/tables.ts';
import type { HeroEquipVO } from '../../data/vo/gear.ts';
import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import type { TextRun } from '../../engine/text/Label.ts';
import { Component } from '../../engine/ui/Component.ts';
import { styled } from '../texts.ts';
import { isOneSuit, MASTERS, SLOTS, weakestLevel } from './masters.ts';

const { Quenchce } = HeroEquipMasterType;
/** Attributes from here on raise those of the equipment. */
const OF_EQUIPMENT = 2000;

interface EquipData {
  piece: HeroEquipVO | undefined;
  type: HeroEquipMasterType;
  /** The level that all pieces have reached. */
  weakest: number;
  heroUuid: string;
}

/** One worn piece on its way to the next tier. */
class HeroThingMasterEquipItem extends skinned('HeroThingMasterEquipItem', Component) {
  constructor({ piece, type, weakest, heroUuid }: EquipData) {
    super();
    this.createParts();
    this.gp_piece.visible = Boolean(piece);
    this.lb_empty.visible = !piece;
    if (!piece) return;
    const rows = Config.getHeroEquipMasterConfig(type);
    const target = (rows.find(({ level }) => level > weakest) ?? rows.at(-1))?.level ?? 0;
    const level = piece[MASTERS[type].field];
    this.item.updateData({ vo: piece, code: piece.code, type: piece.entityType, isNum: true });
    this.item.addTapEvent(() => this.#open(piece, heroUuid));
    this.lb_name.text = piece.config?.name;
    this.pb_level.maximum = target;
    this.pb_level.value = Math.min(level, target);
    this.pb_level.labelFunction = () => `${level}/${target}`;
  }

  #open(vo: HeroEquipVO, heroUuid: string): true {
    facade().showSubView('HeroThingMediator', 'MAIN', {
      entityType: EEntityType.EEntityTypeHeroEquip,
      vo,
      hero: GameMVC.heroPy.allHeroByUuid.get(heroUuid),
      source: VIEW_SOURCE.MASTER,
    });
    return true;
  }
}

interface Tier {
  type: HeroEquipMasterType;
  level: number;
  row: Row<'t_hero_equip_master'> | undefined;
  skill: number | undefined;
  /** The one that is reached; else the next. */
  isCurrent: boolean;
  isTop: boolean;
}

/** What a tier brings. */
class HeroThingMasterAttrItem extends skinned('HeroThingMasterAttrItem', Component) {
  constructor({ type, level, row, skill, isCurrent, isTop }: Tier) {
    super();
    this.createParts();
    // Above the last there is nothing to stand beside it.
    if (isTop) this.width = 576;
    const { name } = MASTERS[type];
    const style = isCurrent ? 'plain' : 'inactive';
    const title = styled(`${name}大师${level}级${isCurrent && isTop ? '(已满级)' : ''}`, 'heading');
    this.lb_title.textFlow = isCurrent
      ? [title]
      : [title, { text: `\n(全身装备${name}至${row?.level}级)`, style: { size: 20 } }];
    this.lb_attr.textFlow = this.#attributes(row, style, isCurrent && isTop && level > 0);
    this.gp_skill.isPresent = Boolean(skill);
    this.item.updateItem({ code: skill });
    this.lb_skill.textFlow = [styled(Config.skillBaseConfig()[skill ?? 0]?.desc ?? '', style)];
  }

  #attributes(row: Tier['row'], style: 'plain' | 'inactive', isFull: boolean): TextRun[] {
    const lines = readCell(row?.attr).map(
      ([id, value]) => `${id > OF_EQUIPMENT ? '装备' : ''}${getAttrName(id)}+${getAttrValue(value)}`,
    );
    return [styled(lines.join('\n') || (isFull ? '满属性' : '无属性'), style)];
  }
}

/** What four good pieces bring when all of them have reached a level. */
export class HeroThingMasterView extends skinned('HeroThingMasterView', BasePanel)<{ heroUuid?: string }> {
  #heroUuid = '';
  #types: HeroEquipMasterType[] = [];

  protected override childrenCreated(): void {
    this.tabbar_top.onItemTap(() => this.updateView());
  }

  /** Without a hero it draws the same one anew. */
  override updateView({ heroUuid = this.#heroUuid }: { heroUuid?: string } = {}): void {
    super.updateView();
    this.#heroUuid = heroUuid;
    const pieces = GameMVC.heroThingPy.getHeroEquips(heroUuid).sort((a, b) => a.type! - b.type!);
    if (!this.#types.length) this.#fillTabs(pieces);
    const type = this.#types[this.tabbar_top.selectedIndex] ?? HeroEquipMasterType.Upgrade;
    const { name } = MASTERS[type];
    const weakest = weakestLevel(pieces, type);
    this.lb_masterName.text = `${name}大师`;
    this.lb_processName.text = `${name}进度`;
    this.lb_quickName.text = `点击装备可直接进行${name}`;
    this.gp_equips.removeAll();
    for (let slot = 0; slot < SLOTS; slot++)
      this.gp_equips.add(new HeroThingMasterEquipItem({ piece: pieces[slot], type, weakest, heroUuid }));
    this.#showTiers(pieces, type, weakest);
  }

  #fillTabs(pieces: readonly HeroEquipVO[]): void {
    const canQuench =
      Utils.UnlockMgr.isUnlocked(MODULE.HeroEquipQuenchce) &&
      pieces.some(({ config }) => config?.professionSuit);
    this.#types = Object.values(HeroEquipMasterType).filter(type => type !== Quenchce || canQuench);
    this.tabbar_top.dataProvider = this.#types.map(type => `${MASTERS[type].name}大师`);
    this.tabbar_top.selectedIndex = 0;
  }

  #showTiers(pieces: readonly HeroEquipVO[], type: HeroEquipMasterType, weakest: number): void {
    const rows = Config.getHeroEquipMasterConfig(type);
    const current = rows.findLast(({ level }) => level <= weakest);
    const next = rows.find(({ level }) => level > weakest);
    const level = current?.showLevel ?? 0;
    const isTop = !rows.some(({ showLevel }) => showLevel === level + 1);
    const suit = this.#suitOf(pieces);
    const isSuit = isOneSuit(pieces);
    const skillAt = (master: number) =>
      type === Quenchce && isSuit ? suit.talent.find(([, wanted]) => wanted === master)?.[0] : undefined;
    const tier = { type, isTop };
    this.gp_attrs.removeAll();
    this.gp_attrs.add(
      new HeroThingMasterAttrItem({ ...tier, level, row: current, skill: skillAt(level), isCurrent: true }),
    );
    if (!isTop)
      this.gp_attrs.add(
        new HeroThingMasterAttrItem({
          ...tier,
          level: level + 1,
          row: next,
          skill: skillAt(level + 1),
          isCurrent: false,
        }),
      );
    const golden = pieces.filter(({ config }) => (config?.color ?? 0) >= EColorType.EColorTypeLegend);
    this.lb_conditionName.text =
      type === Quenchce ? '穿戴4件职业套装后可激活技能' : '仅限穿戴4件橙色及以上装备';
    this.lb_conditionName.isPresent =
      golden.length < SLOTS || (type === Quenchce && !(isSuit && suit.isOfHero));
  }

  /** The suit that counts: the one of the hero's profession, if a piece of it is worn. */
  #suitOf(pieces: readonly HeroEquipVO[]): {
    isOfHero: boolean;
    talent: [skill: number, master: number][];
  } {
    const profession = GameMVC.heroPy.allHeroByUuid.get(this.#heroUuid)?.config?.profession;
    const own = pieces.find(({ config }) => config?.professionSuit === profession);
    const piece = own ?? pieces.findLast(({ config }) => config?.professionSuit);
    const rows = piece ? Config.getHeroEquipSuitConfig(piece.config?.suitType ?? 0) : [];
    return { isOfHero: Boolean(own), talent: readCell(rows.find(({ num }) => num === SLOTS)?.talent) };
  }
}
registerClass('HeroThingMasterView', HeroThingMasterView);
