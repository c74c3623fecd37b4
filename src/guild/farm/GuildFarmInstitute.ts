import { BasePanel } from '../../app/BaseFull.ts';
import { confirm } from '../../app/confirm.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { ResourceUtils } from '../../app/ResourceUtils.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { EPropertyType } from '../../data/enums/economy.ts';
import { TopFarmBuild } from '../../data/enums/guild.ts';
import type { Row } from '../../data/tables.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { colors } from '../../data/display/colors.ts';
import { followAmounts } from '../../ui/money/amounts.ts';
import { levelOf } from './buildings.ts';
import { canPay, showCost } from './costs.ts';

type SkillLevel = Row<'t_topFarm_research_skill'>;

interface Skill {
  type: number;
  /** 0: not learned. */
  level: number;
  levels: readonly SkillLevel[];
  onLearned: () => void;
}

const tabs = ['普通属性', '特殊属性', '科技研发'];

/** A skill that the guild can learn. */
class GuildFarmInstituteItem extends skinned('GuildFarmInstituteItemSkin', ItemRenderer)<Skill> {
  protected override childrenCreated(): void {
    this.btn_learn.onTap(() => this.#learn());
  }

  protected override dataChanged(): void {
    const { level, levels } = this.data;
    const row = this.#held;
    const next = this.#next;
    const [first = '', ...more] = row.desc.split('$');
    this.img_icon.source = ResourceUtils.png(row.icon);
    this.lb_name.text = row.name;
    this.lb_level.text = this.#isOpen ? `${level}/${levels.length}` : `研究所${next?.condition}级解锁`;
    this.lb_level.textColor = this.#isOpen ? colors.textSecond : colors.danger;
    this.lb_desc.textFlow = [
      { text: first },
      ...(level ? more : []).map(text => ({ text, style: { textColor: colors.success } })),
    ];
    this.lb_full.visible = !next;
    this.gp_cost.visible = Boolean(next);
    showCost(readTriples(next?.costs)[0], this.img_cost, this.lb_cost);
    this.btn_learn.visible = Boolean(next) && GameMVC.guildPy.isManager;
    this.btn_learn.waits = !this.#canPay || !this.#isOpen;
  }

  get #held(): SkillLevel {
    const { level, levels } = this.data;
    return levels[Math.max(0, level - 1)]!;
  }

  /** What would be learned next; nothing at the highest level. */
  get #next(): SkillLevel | undefined {
    return this.data.levels[this.data.level];
  }

  get #isOpen(): boolean {
    return (this.#next?.condition ?? 0) <= levelOf(TopFarmBuild.Research);
  }

  get #canPay(): boolean {
    return canPay(readTriples(this.#next?.costs)[0]);
  }

  async #learn(): Promise<void> {
    const { type, onLearned } = this.data;
    if (!this.#canPay) return tell('道具不足');
    if (!this.#isOpen) return tell('研究所等级不足');
    if (await GameMVC.guildFarmPy.LearnResearchSkill(type)) onLearned();
  }
}

/** The research centre, where the leaders of the guild choose what all members learn. */
export class GuildFarmInstitute extends skinned('GuildFarmInstituteSkin', BasePanel) {
  #tab = 1;

  protected override childrenCreated(): void {
    followAmounts(this, () => this.#showSkills());
    this.tabs.dataProvider = tabs.map(label => ({ label }));
    this.tabs.onItemTap((_tab, index) => {
      if (this.#tab === index + 1) return;
      Utils.SoundManager.playSound('sound_beibaohuanye_mp3');
      this.#tab = index + 1;
      this.list_skills.scrollY = 0;
      this.#showSkills();
    });
    this.btn_reset.onTap(() => this.#askToReset());
  }

  override updateView(): void {
    super.updateView();
    this.building.updateView({ type: TopFarmBuild.Research });
    this.btn_reset.visible = GameMVC.guildPy.isManager;
    this.#showSkills();
    this.resourceBar.updateBar([EPropertyType.EPropertyTypeTopFarmMoney]);
  }

  get #skills(): Skill[] {
    const { skills } = GameMVC.guildFarmPy;
    return Config.farm_skillConfigByTab(this.#tab).map(({ type }) => ({
      type,
      level: skills[type] ?? 0,
      levels: Config.farm_skillConfigByType(type),
      onLearned: () => this.#celebrate(),
    }));
  }

  #showSkills(): void {
    this.list_skills.show(GuildFarmInstituteItem, this.#skills);
  }

  #celebrate(): void {
    if (!this.stage) return;
    void Utils.DragonBoneTools.playUniqueEffect({ effectName: 'common_ty_dj', parent: this.gp_effect });
  }

  #askToReset(): void {
    const { resetNum } = GameMVC.guildFarmPy.skillInfo;
    if (!this.#skills.some(({ level }) => level)) return tell('当前页签未学习任何技能');
    const count = resetNum || 1;
    const question =
      count === 1
        ? { commonTips: '确定要重置当前页签的技能吗，第一次重置免费' }
        : {
            cost: readTriples(Config.farm_skillResetConfigByNum(count)?.costs),
            costTips: '，重置当前页签的技能吗',
            cb: true,
            source: 'GUILD_FARM_RESET',
          };
    confirm(question, () => this.#reset());
  }

  async #reset(): Promise<void> {
    if (await GameMVC.guildFarmPy.ResetResearchSkill(this.#tab)) tell('重置成功');
  }
}
