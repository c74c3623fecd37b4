import { facade, notify } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { CN } from '../../app/CN.ts';
import { confirm } from '../../app/confirm.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { ResourceUtils } from '../../app/ResourceUtils.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { Utils } from '../../app/Utils.ts';
import { getAttrName, getAttrValue } from '../../data/attributes.ts';
import { readCell, readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { CommonIconStyle } from '../../data/display/screens.ts';
import { EPropertyType } from '../../data/enums/economy.ts';
import { HeroProfessionType as Profession } from '../../data/enums/hero.ts';
import type { Row } from '../../data/tables.ts';
import { resources } from '../../engine/resources.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { CommonIconWithNum } from '../../ui/money/costs.ts';

export const GUILD_SKILL_PACK = 'group_guild_skill';

type Skill = Row<'t_guild_skill'>;

const professions = [
  { type: Profession.Warrior, title: '战士', tab: 'zhanshi', emblem: 1 },
  { type: Profession.Enchanter, title: '法师', tab: 'fashi', emblem: 2 },
  { type: Profession.Pastor, title: '牧师', tab: 'mushi', emblem: 5 },
  { type: Profession.Hunter, title: '游侠', tab: 'youxia', emblem: 3 },
] as const;

const SLOTS = 8;
/** The profession's emblem stands amid its skills. */
const MIDDLE = 4;
const CHIP = 190;

const rowOf = (profession: number, slot: number, level: number): Skill | undefined =>
  Config.guildSkillConfig()[profession * 100_000 + (slot + 1) * 1000 + level];

/** The level that another skill of the profession still has to reach first. */
function missingLevel(profession: number, row: Skill | undefined): number | undefined {
  const [needed] = readCell(row?.condition);
  if (!needed) return undefined;
  const [type, level] = needed;
  return GameMVC.guildSkillPy.GetProSkillInfo(profession, type) < level ? level : undefined;
}

class GuildSkillSlot extends skinned('GuildSkillSlotSkin', Component) {
  constructor() {
    super();
    this.createParts();
    this.touchChildren = false;
  }

  update(profession: number, slot: number): void {
    const { guildSkillPy } = GameMVC;
    const first = rowOf(profession, slot, 1);
    const type = first?.type ?? 0;
    const level = guildSkillPy.GetProSkillInfo(profession, type);
    const isNew = Boolean(first) && !level;
    const isClosed = isNew && missingLevel(profession, first) !== undefined;
    this.img_icon.source = ResourceUtils.png(first?.icon);
    this.lb_level.text = `${level}/${guildSkillPy.getMaxLevelOfType(type)}`;
    this.img_learn.visible = isNew && !isClosed;
    UIActionManager.setAbsGrey(this.gp_icon, isClosed);
  }
}

/** What a level adds to one attribute, and what the next one would. */
class GuildSkillSayItem extends skinned('GuildSkillSayItem', Component) {
  constructor(text: string, next: string | undefined) {
    super();
    this.createParts();
    this.lb_now.text = text;
    this.lb_next.text = next;
    this.img_arrow.isPresent = this.lb_next.isPresent = next !== undefined;
  }
}

/** The tech centre: what a member learns here helps all heroes of a profession. */
export class GuildSkillMainView extends skinned('GuildSkillSkin', BasePanel) {
  #profession: (typeof professions)[number] = professions[0];
  #select = 0;
  readonly #slots = Array.from({ length: SLOTS }, () => new GuildSkillSlot());

  protected override childrenCreated(): void {
    this.frame.onCloseCB = () => {
      // A letter may have led here.
      notify(CN.MAIL_CLOSE_MAIN);
      this.hide();
    };
    this.tabs.dataProvider = professions.map(({ title, tab }) => ({
      label: title,
      up: `_btn_yq_m_json.common_yeqian_${tab}_0`,
      down: `_btn_yq_m_json.common_yeqian_${tab}_1`,
    }));
    this.tabs.onItemTap((_tab, index) => {
      if (professions[index] === this.#profession) return;
      Utils.SoundManager.playSound('sound_beibaohuanye_mp3');
      this.#profession = professions[index]!;
      this.updateView();
    });
    this.#slots.forEach((slot, index) => {
      this.gp_slots.add(slot, index < MIDDLE ? index : index + 1);
      slot.onTap(() => {
        this.#select = index;
        this.#showSkill();
      });
    });
    this.btn_upgrade.onTap(() => this.#learn());
    this.btn_reset.onTap(() => this.#askToReset());
  }

  override updateView(): void {
    super.updateView();
    const { type, title, emblem } = this.#profession;
    this.frame.title = title;
    this.img_profession.source = `_guild_skill_m_json.gonghui_img_jineng${emblem}`;
    this.#slots.forEach((slot, index) => slot.update(type, index));
    const { EPropertyTypeDevote, EPropertyTypeGold } = EPropertyType;
    this.resourceBar.updateBar({
      costs: [EPropertyTypeDevote, EPropertyTypeGold],
      width: CHIP,
      needAdd: true,
    });
    this.#showSkill();
  }

  override perClose(): void {
    super.perClose();
    facade().updateView('GuildMediator', 'MAIN_MAP');
  }

  override onDestroy(): void {
    resources.destroyGroup(GUILD_SKILL_PACK);
  }

  /** Type and level of the chosen skill. */
  get #chosen(): { type: number; level: number } {
    const profession = this.#profession.type;
    const type = rowOf(profession, this.#select, 1)?.type ?? 0;
    return { type, level: GameMVC.guildSkillPy.GetProSkillInfo(profession, type) };
  }

  #showSkill(): void {
    const { type: profession, title } = this.#profession;
    const { level } = this.#chosen;
    const held = rowOf(profession, this.#select, level || 1);
    const next = rowOf(profession, this.#select, level + 1);
    // A level that the table has left out shows the next one.
    const row = held ?? next;
    this.#slots.forEach((slot, index) => (slot.state = index === this.#select ? 'selected' : ''));
    if (!row) return;
    this.lb_name.text = level ? row.name : row.name.replace(/.$/, '0');
    const nextValues = new Map(readCell(held && next?.attrAdd));
    this.gp_lines.removeAll();
    for (const [attribute, value] of readCell(row.attrAdd)) {
      const now = level ? getAttrValue(value) : 0;
      const nextValue = nextValues.get(attribute);
      const more = nextValue === undefined ? undefined : `+${getAttrValue(nextValue)}`;
      this.gp_lines.add(new GuildSkillSayItem(`${title}${getAttrName(attribute)} +${now}`, more));
    }
    const missing = held && missingLevel(profession, held);
    this.lb_condition.text = missing === undefined ? '' : `需要上一个技能达到${missing}级`;
    this.btn_upgrade.visible = Boolean(held && next);
    this.lb_full.visible = !this.btn_upgrade.visible;
    this.gp_costs.removeAll();
    for (const cost of readTriples((next ?? row).costs))
      this.gp_costs.add(new CommonIconWithNum({ cost, style: CommonIconStyle.RIGHT, needBg: true }));
  }

  async #learn(): Promise<void> {
    const isLearned = await GameMVC.guildSkillPy.LearnGuildSkill(this.#profession.type, this.#chosen.type);
    if (!isLearned || !this.stage) return;
    const { DragonBoneTools } = Utils;
    void DragonBoneTools.playOnce({ effectName: 'common_ty_dj', parent: this, y: this.height / 4 });
    void DragonBoneTools.playOnce({ effectName: 'common_kejizhongxin', parent: this.gp_effect });
  }

  #askToReset(): void {
    const { guildSkillPy } = GameMVC;
    const rows = Object.keys(Config.guild_skill_reset()).length;
    const row = Config.guild_skill_reset()[Math.max(1, Math.min(rows, guildSkillPy.restNum + 1))];
    const question = readTriples(row?.costs).length
      ? {
          cost: row!.costs,
          costTips: '钻石重置当前职业\n的公会科技,并返回之前消耗的公会\n币和金币。',
          cb: true,
          source: 'guild_skill_time',
        }
      : {
          commonTips:
            '重置当前职业的公会科技将花费一\n定数额钻石,并返回之前消耗的公会\n币和金币，第一次重置免费。',
        };
    const { type: profession } = this.#profession;
    confirm(question, () => guildSkillPy.ResetGuildSkill(profession));
  }
}
