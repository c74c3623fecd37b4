import { MovieClipTools } from '../../app/effects.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { tell } from '../../app/tell.ts';
import { Config } from '../../data/Config.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { ActivityCommonView } from '../base/screens.ts';

type HeroShowActivity = ActivityVO<[background: string, jump: number | string, hero: number, clip: string]>;

const fields = ['actSkill', 'posSkill1', 'posSkill2', 'posSkill3', 'normalSkill'] as const;

class ShownSkill extends skinned('ShownSkillSkin', ItemRenderer)<number> {
  protected override dataChanged(): void {
    this.skillItem.updateItem({ code: this.data, notNeedLevel: true });
  }
}

/** A new hero, and what they can do. */
export class ActivityNewHeroShow extends skinned(
  'ActivityNewHeroShow',
  ActivityCommonView<HeroShowActivity>,
) {
  protected override childrenCreated(): void {
    this.list_skills.onItemTap((skill: number) => this.#tell(skill));
    this.btn_go.onTap(() => this.info && MainJumpConfig.jumpTo(this.info.content[1]));
  }

  override draw({ content: [background, , code, clip] }: HeroShowActivity): void {
    this.img_bg.source = `${background}_png`;
    this.updateActivityTime(this.bm_time, '结束倒计时:');
    const hero = Config.allHeroConfig()[code];
    if (!hero) return tell('找不到英雄配置');
    this.heroModel.update({ code, isStatic: true });
    if (clip && !this.gp_effect.numChildren) void this.#play(clip);
    this.lb_name.text = hero.name;
    const skills = fields.flatMap(field => Number(hero[field]) || []);
    this.list_skills.show(ShownSkill, skills);
    this.list_skills.selectedIndex = 0;
    if (skills[0]) this.#tell(skills[0]);
  }

  /** The hero in action takes the place of the one who stands there. */
  async #play(effectName: string): Promise<void> {
    const clip = await MovieClipTools.create(effectName);
    if (!clip || !this.stage) return;
    this.heroModel.visible = false;
    this.gp_effect.add(clip);
    const { width, height } = this.gp_effect;
    const [scaleX, scaleY] = [width / clip.width, height / clip.height];
    Object.assign(clip, { x: width / 2, y: height / 2, scaleX, scaleY });
    clip.animation.play(effectName, 0);
  }

  #tell(skill: number): void {
    const { name, desc } = (Config.skillBaseConfig()[skill] ?? {}) as { name?: string; desc?: string };
    this.lb_skillName.text = name;
    this.lb_skillDesc.text = desc;
  }
}
