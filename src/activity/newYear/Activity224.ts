import { GameMVC } from '../../app/GameMVC.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { BTN_ICON_NOTICE_POS } from '../../data/display/screens.ts';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ActivityCommonFull, type ActivityParams } from '../base/screens.ts';
import { recordOf } from '../base/byCode.ts';
import { askPopularity } from './popularity.ts';
import type { WorshipActivity } from './worship.ts';

/** What stands in the square, and where it leads. */
const places = {
  gp_221: A.DailySignIn,
  gp_222: A.BreakEggs,
  gp_223: A.NewYear2020Rank,
  gp_226: A.NewYear2020Recharge,
  gp_227: A.NewYear2020ItemGift,
  btn_collect: A.NewYear2020ItemGift1,
} as const;

/** Where a red dot lies on it, as a share of its size. */
const dots = [
  ['gp_221', 0.8, 0.2],
  ['gp_223', 0.66, 0.44],
  ['gp_227', 0.86, 0.12],
  ['btn_collect', BTN_ICON_NOTICE_POS.percentX, BTN_ICON_NOTICE_POS.percentY],
] as const;

const effects = [
  ['gp_main', 'common_activity_yuandanjie_01', 1],
  ['gp_221', 'common_activity_yuandanjie_03', 0],
  ['gp_222', 'common_activity_yuandanjie_04', 0],
  ['gp_226', 'common_activity_yuandanjie_02', 0],
  ['gp_227', 'common_activity_yuandanjie_05', 0],
] as const;

/** The square on new year's night: the most popular players on their podium, and the stalls around it. */
export class Activity224 extends skinned('Activity224Skin', ActivityCommonFull) {
  protected override childrenCreated(): void {
    this.btn_return.onTap(() => this.hide());
    this.btn_help.onTap(() => {
      const activity = recordOf<WorshipActivity>(A.NewYear2020Rank);
      if (activity?.data) GameMVC.activityMed.showHelpDialog(activity.content[4]);
    });
    for (const [part, code] of Object.entries(places))
      this[part as keyof typeof places].onTap(() => GameMVC.activityMed.showIfOpen(code));
    for (const [part, percentX, percentY] of dots)
      NoticeManager.addNoticeListener(NT.ALL_ACTIVITY[places[part]], this[part].childAt(0), this, {
        percentX,
        percentY,
      });
    for (const [part, name, childIndex] of effects)
      UIActionManager.addEffect(this[part], name, { childIndex });
    this.#places.forEach(({ idol }, index) => idol.light(index + 1));
  }

  override async updateView(params?: ActivityParams): Promise<void> {
    super.updateView(params);
    const { ranks = [] } = (await askPopularity()) ?? {};
    if (!this.stage || !ranks.length) return;
    this.#places.forEach(({ idol, group, label }, index) => {
      const row = ranks[index];
      // The third looks to the others.
      idol.show(row, index === 2 ? 3 : 1);
      group.visible = Boolean(row);
      label.text = row?.playerBaseInfo?.name;
    });
  }

  get #places() {
    return [
      { idol: this.idol1, group: this.gp_name1, label: this.lb_name1 },
      { idol: this.idol2, group: this.gp_name2, label: this.lb_name2 },
      { idol: this.idol3, group: this.gp_name3, label: this.lb_name3 },
    ];
  }
}
