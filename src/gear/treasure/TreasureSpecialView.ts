import { facade } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { Config } from '../../data/Config.ts';
import { VIEW_SOURCE } from '../../data/display/screens.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import type { HeroVO } from '../../data/vo/gear.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { toneOnPaper } from '../../data/display/colors.ts';
import { ONLY_BUTTON } from '../detail/HeroThingMainView.ts';
import { styled } from '../texts.ts';

/** Each hero has a treasure of its own, which must be awakened first. */
export class TreasureSpecialView extends skinned('HeroThingMainViewSkin', BasePanel)<{ hero: HeroVO }> {
  #hero: HeroVO | undefined;

  protected override childrenCreated(): void {
    this.btn_replace.onTap(() => this.#activate());
    this.frame.title = '宝物激活';
    for (const part of [
      this.gp_bars,
      this.gp_attr,
      this.lb_quenchce,
      this.commonSourceJumpLabel,
      this.btn_putOff,
      this.btn_upgrade,
      this.btn_compound,
      this.btn_lock,
    ])
      part.isPresent = false;
    Object.assign(this.btn_replace, { ...ONLY_BUTTON, label: '激活' });
  }

  override updateView({ hero = this.#hero }: { hero?: HeroVO | undefined } = {}): void {
    super.updateView();
    this.#hero = hero;
    const row = Object.values(Config.getHeroTreasureConfig()).findLast(({ level }) => !level);
    if (!row) return;
    const type = EEntityType.EEntityTypeTreasure;
    this.bi_left.updateData({ type, code: row.code, isNum: true });
    this.lb_name.text = row.name;
    this.lb_name.textColor = toneOnPaper(row.color);
    this.lb_desc.textFlow = [styled('介绍\n', 'heading'), styled(`   ${row.desc || '暂无介绍'}`)];
  }

  async #activate(): Promise<void> {
    const hero = this.#hero;
    if (!hero) return;
    const { heroThingPy } = GameMVC;
    if (!(await heroThingPy.TreasurePutOn(undefined, hero.uuid)) || !this.stage) return;
    this.hide();
    const [vo] = heroThingPy.getHeroTreasuresByUuid(hero.uuid);
    if (!vo) return;
    facade().showSubView('HeroThingMediator', 'MAIN', {
      entityType: EEntityType.EEntityTypeTreasure,
      vo,
      hero,
      source: VIEW_SOURCE.HERO,
    });
  }
}
