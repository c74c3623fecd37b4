import { facade } from '../../app/AppFacade.ts';
import type { EffectDisplay } from '../../app/effects.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { GameRootLayer } from '../../app/GameRootLayer.ts';
import { ResourceUtils } from '../../app/ResourceUtils.ts';
import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { readTriples } from '../../data/cells.ts';
import { MODEL_ACTION_NAME } from '../../data/display/animations.ts';
import { EActivityType } from '../../data/enums/EActivityType.ts';
import { RankingType } from '../../data/enums/ranking.ts';
import type { Json, Triple } from '../../data/tables.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { showRewards } from '../../ui/items/rewards.ts';
import { followAmounts } from '../../ui/money/amounts.ts';
import { rankTabs } from '../../ui/ranks/bands.ts';
import { RankConfig, TAB_VIEW } from '../../ui/ranks/definitions.ts';
import { goalList, type Goal } from '../../ui/ranks/goals.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { ActivityCommonView } from '../base/screens.ts';
import { canPay } from '../base/costs.ts';
import { holds, type Ids } from '../rows.ts';
import { recordOf, showRules, titleImage } from '../base/byCode.ts';

const CODE = EActivityType.EatingZongZi;

/** What one zongzi costs, what may be in it, and how far the boat goes for it. */
type Kind = [
  id: number,
  cost: Json<Triple[]>,
  pool: [unused: unknown, rewards: Json<Triple[]>][],
  unused: unknown,
  metres: number,
];

export type ZongziActivity = ActivityVO<
  [goals: [at: number, rewards: Json<Triple[]>][], kinds: Kind[]],
  { /** Points. */ integral?: number; targeted: Ids }
>;

function goalsOf({ content, data }: ZongziActivity): Goal[] {
  const { integral: progress = 0 } = data;
  return content[0].map(([at, rewards]) => ({
    code: at,
    desc: `粽子积分达到${at}分`,
    order: at,
    progress,
    rewards,
    isReached: progress >= at,
    isTaken: holds(data.targeted, at),
  }));
}

const RANK = 'NewZoneZongZiGradeRank';
const ACHIEVEMENTS = 'ACTIVITY_EATINGZONGZI';
RankConfig[RANK] = rankTabs(RankingType.RankingTypeActivityNewZoneZongZiGradeRank, '粽子积分');
RankConfig[ACHIEVEMENTS] = {
  type: TAB_VIEW.REWARD,
  mainTitle: '成就',
  configs: [
    goalList(
      () => {
        const activity = recordOf<ZongziActivity>(CODE);
        return activity?.data ? goalsOf(activity) : [];
      },
      id => GameMVC.activityPy.GetCommonReward(CODE, id),
    ),
  ],
};

const isDue = ({ isReached, isTaken }: Goal): boolean => isReached && !isTaken;

export const hasEaten = (activity: ZongziActivity): boolean =>
  activity.content[1].some(([, cost]) => canPay(cost)) || goalsOf(activity).some(isDue);

const itemOf = ([, cost]: Kind) => GameMVC.backpackPy.getInfoByCode(readTriples(cost)[0]?.[1] ?? 0);

/** A plate with one kind of zongzi. */
class ActivityEatingZongZiItem extends skinned('ActivityEatingZongZiItem', Component) {
  #look = () => {};
  #eat = () => {};

  protected override childrenCreated(): void {
    this.img_icon.onTap(() => this.#look());
    this.btn_eat.onTap(() => this.#eat());
  }

  update(kind: Kind, look: () => void, eat: () => void): void {
    const [id] = kind;
    const { info, haveNum } = itemOf(kind);
    this.img_bg.source = `newactivity_img_tbk${id === 1 ? '' : id}_png`;
    this.img_icon.source = ResourceUtils.png(info?.icon);
    this.bm_num.text = haveNum;
    this.#look = look;
    this.#eat = eat;
  }
}

const places = [[40, -120], [250, -50], [470, -120]] as const; // prettier-ignore
const MEAL = 1400;

/** Every zongzi that is eaten drives the dragon boat on. */
export class ActivityEatingZongZi extends skinned(
  'ActivityEatingZongZi',
  ActivityCommonView<ZongziActivity>,
) {
  readonly ActivityEatingZongZiItemList = places.map(([x, y]) =>
    Object.assign(new ActivityEatingZongZiItem(), { x, y }),
  );
  #eater: EffectDisplay | undefined;

  protected override childrenCreated(): void {
    followAmounts(this, () => this.redraw());
    for (const item of this.ActivityEatingZongZiItemList) this.gp_zongzi.add(item);
    this.#showDetail(undefined);
    UIActionManager.addEffect(this.gp_effect, 'chizongzi', { offectY: 150 }, eater => {
      this.#eater = eater;
      eater.animation.play(MODEL_ACTION_NAME.DJ, 0);
    });
    this.btn_help.onTap(() => showRules(this.code));
    this.btn_rank.onTap(() => facade().showSubView('RankMediator', 'COMMON', { module: RANK }));
    this.btn_achieve.onTap(() => facade().showSubView('RankMediator', 'COMMON', { module: ACHIEVEMENTS }));
    this.gp_coverAll.onTap(() => this.#showDetail(undefined));
  }

  override updateView(params?: object): void {
    super.updateView(params);
    this.img_title.source = titleImage(this.code);
    this.updateActivityTime(this.bm_time);
  }

  override draw(activity: ZongziActivity): void {
    const [, kinds] = activity.content;
    for (const [index, item] of this.ActivityEatingZongZiItemList.entries()) {
      const kind = kinds[index];
      item.visible = Boolean(kind);
      if (kind) item.update(kind, () => this.#showDetail(kind), () => this.#askAmount(kind)); // prettier-ignore
    }
    this.img_notice.visible = goalsOf(activity).some(isDue);
  }

  #showDetail(kind: Kind | undefined): void {
    this.gp_detail.visible = this.gp_coverAll.visible = Boolean(kind);
    if (!kind) return;
    const { info } = itemOf(kind);
    this.lb_name.text = info?.name;
    this.lb_desc.text = info?.desc;
    showRewards(this.gp_rewards, kind[2].flatMap(([, rewards]) => readTriples(rewards).slice(0, 1)), 0.8); // prettier-ignore
  }

  #askAmount(kind: Kind): void {
    const [, cost] = kind;
    if (!canPay(cost)) return tell('粽子不足');
    const { info, haveNum } = itemOf(kind);
    facade().showSubView('ShopyMediator', 'SHOP_BUY_NUM', {
      shopConfig: {
        name: info?.name,
        cost,
        countFun: (num: number) => ({ unit: 1, total: num }),
      },
      maxCount: haveNum,
      costTip: '享用消耗',
      btnLabel: '享用',
      limitTip: '享用次数',
      doneCB: ({ num }: { num?: number }) => this.#eat(kind, num || 1),
    });
  }

  /** The boat moves when the meal is over. */
  #eat([id, , , , metres]: Kind, num: number): void {
    const release = GameRootLayer.gameLayer.blockTouches(this);
    this.#eater?.animation.play('chi', 1);
    this.delay(MEAL, async () => {
      release();
      this.#eater?.animation.play(MODEL_ACTION_NAME.DJ, 0);
      if (await GameMVC.activityPy.DoCommonOperation(this.code, num, id)) tell(`龙舟前进了${metres * num}米`);
    });
  }
}
