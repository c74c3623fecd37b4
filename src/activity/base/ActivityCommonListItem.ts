import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { readTriples } from '../../data/cells.ts';
import { REWARD_STATUS as S, type RewardStatus } from '../../data/display/screens.ts';
import type { Json, Triple } from '../../data/tables.ts';
import type { DisplayObject } from '../../engine/display/DisplayObject.ts';
import { Group } from '../../engine/display/Group.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import type { List } from '../../engine/ui/List.ts';
import { showGoal } from '../../ui/bars/bars.ts';
import { BaseItemFactory } from '../../ui/items/BaseItem.ts';
import { updateBtn } from './rewardButton.ts';

/** One offer of an activity, and what the player can do with it now. */
export interface ActivityRow {
  id: number;
  title: string;
  tips?: string;
  /** How far the player has come, and how far it is. */
  goal?: readonly [progress: number, need: number] | undefined;
  status: RewardStatus;
  rewards: Json<Triple[]> | undefined;
  /** Instead of what the status says. */
  btnText?: string;
  /** In percent of the full price. */
  discount?: number | undefined;
  /** Without an action a tap tells why there is none. */
  btnFunc?: (() => void) | undefined;
}

const refusals: Partial<Record<RewardStatus, string>> = {
  [S.UNAVAILABLE]: '未满足条件',
  [S.UNAVAILABLE_BUY]: '未满足条件',
  [S.RECEIVED]: '已领取',
  [S.HASBUY]: '已购买',
};

/** What a tap on an offer's button does. */
export function act({ status, btnFunc }: Pick<ActivityRow, 'status' | 'btnFunc'>): void {
  if (btnFunc) btnFunc();
  else if (refusals[status]) tell(refusals[status]);
}

export const byStatus = (a: ActivityRow, b: ActivityRow): number => a.status - b.status || a.id - b.id;

export const CELL = 74;

/** A reward with a fourth element stands out. */
export function rewardCell(reward: readonly number[], size = CELL): Group {
  const cell = new Group();
  cell.width = cell.height = size;
  const item = cell.add(BaseItemFactory.create({ reward }));
  item.scaleX = item.scaleY = size / 100;
  if (reward[3]) UIActionManager.addEffect(cell, 'common_jiban', { scaleX: size / 100, scaleY: size / 100 });
  return cell;
}

/** What was taken steps back. */
const FADED = 0.55;

/** The row of all lists. */
export class ActivityCommonListItem<Row extends ActivityRow = ActivityRow> extends skinned(
  'ActivityCommonListItemSkin',
  ItemRenderer,
)<Row> {
  /** With the same parts, for a few rows. */
  static readonly largeSkin: string | undefined = 'FewOffersItemSkin';

  static thingsIn({ rewards }: ActivityRow): number {
    return readTriples(rewards).length;
  }

  protected override childrenCreated(): void {
    this.btn_operate.onTap(() => act(this.data));
  }

  protected override dataChanged(): void {
    const { title, tips = '', goal, status, btnText, discount = 100 } = this.data;
    this.state = status === S.AVAILABLE ? 'due' : '';
    this.lb_title.text = title;
    this.lb_tips.text = tips;
    this.gp_discount.isPresent = discount > 0 && discount < 100;
    this.lb_discount.text = `${discount / 10}折`;
    updateBtn(this.btn_operate, status, btnText);
    const isDone = status === S.RECEIVED || status === S.HASBUY;
    showGoal(this.pb_goal, isDone ? undefined : goal);
    this.lb_title.alpha = this.lb_tips.alpha = this.gp_rewards.alpha = isDone ? FADED : 1;
    this.gp_rewards.removeAll();
    for (const part of this.content()) this.gp_rewards.add(part);
    if (status === S.AVAILABLE) UIActionManager.addEffect(this.gp_glow, 'common_lingquanniu');
    else UIActionManager.hideEffect(this.gp_glow);
  }

  /** Large rows say how high their things are. */
  protected get cellSize(): number {
    return this.gp_rewards.explicitHeight ?? CELL;
  }

  /** What is offered, from left to right. */
  protected content(): DisplayObject[] {
    return readTriples(this.data.rewards).map(reward => rewardCell(reward, this.cellSize));
  }
}

/** As many rows, with as many things each, find their place in larger ones. */
const FEW = { rows: 4, things: 3 };

/** Shows offers, in large rows if there are only a few. */
export function showOffers(list: List<ActivityRow>, rows: readonly ActivityRow[]): void {
  const { largeSkin, thingsIn } = list.itemRenderer as typeof ActivityCommonListItem;
  const areFew = () => rows.length <= FEW.rows && rows.every(row => thingsIn(row) <= FEW.things);
  list.itemSkin = largeSkin && areFew() ? largeSkin : undefined;
  list.dataProvider = rows;
}
