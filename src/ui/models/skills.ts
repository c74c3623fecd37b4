import { GameMVC } from '../../app/GameMVC.ts';
import { ResourceUtils } from '../../app/ResourceUtils.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import type { HeroVO } from '../../data/vo/gear.ts';
import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';

const ACTIVE = 1;
const PASSIVE = 2;
const GLOW = 'common_kejihuo';

interface SkillData {
  code?: number | undefined;
  notNeedLevel?: boolean;
  /** False: grey. */
  unlock?: boolean;
  light?: boolean;
}

/** A skill's icon, or an empty place for one. */
export class SkillItem extends skinned('SkillItemSkin', Component) {
  constructor(data?: SkillData) {
    super();
    this.createParts();
    if (data) this.updateItem(data);
  }

  updateItem({ code, notNeedLevel, unlock = true, light }: SkillData): void {
    this.gp_item.visible = Boolean(code);
    this.gp_non.visible = !code;
    const row = Config.skillBaseConfig()[code ?? 0];
    this.img_icon.source = ResourceUtils.png(row?.iconName);
    this.gp_level.visible = Boolean(row?.level) && !notNeedLevel;
    this.lb_level.text = String(row?.level ?? '');
    UIActionManager.setAbsGrey(this.gp_item, !unlock);
    if (light && code)
      UIActionManager.addEffect(this.gp_effect, GLOW, {}, glow => glow.animation.play(GLOW, 0));
    else UIActionManager.removeEffect(this.gp_effect);
  }

  reset(): void {
    this.gp_item.visible = true;
    this.gp_non.visible = this.gp_level.visible = false;
    this.img_icon.source = 'skill_icon_kong_png';
  }
}
registerClass('SkillItem', SkillItem);

interface StealParams {
  /** The hero at the head of the line-up. */
  firstOne: number;
  heroCode: number;
  /** Defence level that both share; 0: none. */
  isDefend: number;
  moriDefend: number;
}

/** Which passive skills a hero takes over from the first one of the line-up. */
function stolenSkills({ firstOne, heroCode, isDefend, moriDefend }: StealParams): number[] {
  const heroes = Config.allHeroConfig();
  const first = heroes[firstOne];
  const hero = heroes[heroCode];
  let codes: number[];
  if (isDefend > 0 && moriDefend >= 3) {
    codes = readCell(Config.heroDefendConfig(first?.subType ?? 0)[isDefend - 1]?.skills);
  } else {
    const stars = hero?.initStar ?? 0;
    // A hero of fewer stars gets what the first one had at that height.
    const source =
      stars >= (first?.initStar ?? 0)
        ? first
        : (Config.heroConfigBySubType(first?.subType ?? 0)
            .filter(row => row.initStar === stars)
            .at(-1) ?? hero);
    codes = [source?.posSkill1, source?.posSkill2, source?.posSkill3].filter((code): code is number =>
      Boolean(code),
    );
  }
  return codes.filter(code => Config.skillBaseConfig()[code]?.skillType === PASSIVE);
}

/** The skills that are taken over, below the description of an active one. */
export class SkillStealComponent extends skinned('SkillStealSkin', Component) {
  constructor(params: StealParams) {
    super();
    this.createParts();
    this.update(params);
  }

  update(params: StealParams): void {
    const codes = stolenSkills(params);
    const groups = [
      [this.gp_skill1, this.skill_item1, this.lb_name1, this.lb_desc1],
      [this.gp_skill2, this.skill_item2, this.lb_name2, this.lb_desc2],
    ] as const;
    groups.forEach(([group, item, name, desc], index) => {
      const code = codes[index];
      const row = Config.skillBaseConfig()[code ?? 0];
      group.isPresent = Boolean(row);
      if (!row) return;
      item.updateItem({ code });
      name.text = row.name;
      desc.text = row.desc;
    });
    this.baseitem1.updateData({ type: EEntityType.EEntityTypeHero, code: params.firstOne });
    this.lb_noSkill.visible = !codes.length;
  }
}
registerClass('SkillStealComponent', SkillStealComponent);

/** The first hero of the team in which this one stands. */
function firstOf(hero: HeroVO): HeroVO | undefined {
  const { heroPy } = GameMVC;
  if (heroPy.allHeroByUuid.has(hero.uuid)) return heroPy.heroAt(1);
  return GameMVC.heroMutiTeamPy?.battleFormationList
    .find(({ heroList }) => heroList.some(({ uuid }) => uuid === hero.uuid))
    ?.heroList.find(({ pos }) => pos === 1);
}

/** What a skill does. */
export class SkillDetailsPanel extends skinned('SkillDetailsPanelSkin', Component) {
  #stolen: SkillStealComponent | undefined;

  constructor() {
    super();
    this.createParts();
  }

  updateItem({ code, tips, heroVo }: { code: number; tips?: string; heroVo?: HeroVO }): void {
    const row = Config.skillBaseConfig()[code];
    this.skill_item.updateItem({ code });
    this.lb_name.text = row?.name;
    this.lb_tips.text = tips ? `(${tips})` : '';
    this.lb_desc.text = row?.desc;
    const first = heroVo && row?.skillType === ACTIVE ? firstOf(heroVo) : undefined;
    this.#stolen?.removeSelf();
    if (!heroVo || !first) return;
    const levels = [heroVo.defendLevel, first.defendLevel];
    const isDefend = levels.every(level => level > 0) ? Math.min(...levels) : 0;
    this.#stolen = this.gp_root.add(
      new SkillStealComponent({
        firstOne: first.code,
        heroCode: heroVo.code,
        isDefend,
        moriDefend: heroVo.defendLevel,
      }),
    );
  }
}
registerClass('SkillDetailsPanel', SkillDetailsPanel);
