import { GameMVC } from '../../app/GameMVC.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { readTriples } from '../../data/cells.ts';
import { CommonIconStyle } from '../../data/display/screens.ts';
import type { Json, Triple } from '../../data/tables.ts';
import { classByName } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Label } from '../../engine/text/Label.ts';
import { colors } from '../../data/display/colors.ts';
import { BaseItemFactory } from '../../ui/items/BaseItem.ts';
import { showRewards } from '../../ui/items/rewards.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { ActivityCommonView } from '../base/screens.ts';

type Row = [
  id: number,
  rewards: Json<Triple[]>,
  a: unknown,
  b: unknown,
  c: unknown,
  /** One that can be wished for. */
  isWish: unknown,
  /** From 1: where the others hang. */
  branch: number,
];

type WishActivity = ActivityVO<
  [
    rows: Row[],
    one: Json<Triple[]>,
    ten: Json<Triple[]>,
    unused: unknown,
    mostLuck: number,
    rules: [plain: string, marked: string][],
  ],
  { wishId?: number; wishGrade?: number }
>;

const OPERATION = { setWish: 1, wish: 2 } as const;

/** Where the prizes hang on the tree. */
const branches = [
  [60, 96],
  [196, 40],
  [376, 40],
  [512, 96],
  [24, 224],
  [548, 224],
  [60, 352],
  [512, 352],
  [164, 168],
  [408, 168],
] as const;

const rewardOf = (row: Row | undefined): Triple | undefined => readTriples(row?.[1])[0];

/** The wish tree: the player names a wish; every try brings something, and the wish nearer. */
export class Activity162 extends skinned('Activity162', ActivityCommonView<WishActivity>) {
  protected override childrenCreated(): void {
    this.btn_help.onTap(() => GameMVC.activityMed.showHelpDialog(this.info?.content[5] ?? []));
    this.gp_chose.onTap(() => this.#askWish());
    this.btn_1.onTap(() => this.#wish(1));
    this.btn_10.onTap(() => this.#wish(10));
    UIActionManager.addEffect(this.gp_tree, 'common_xysbeijing');
    UIActionManager.fadeBlink(this.img_jiahao, true, false, 1000);
  }

  override draw({ content, data }: WishActivity): void {
    const [rows, one, ten, , most] = content;
    const { wishId, wishGrade = 0 } = data;
    const look = { style: CommonIconStyle.RIGHT, needBg: true };
    const wish = rewardOf(rows.find(([id]) => id === wishId));
    this.lb_chose.text = wish ? '当前心愿' : '选择心愿';
    this.img_jiahao.visible = !wish;
    showRewards(this.gp_wish, wish ? [wish] : []);
    this.cost_1.updateItem({ cost: readTriples(one)[0]!, ...look });
    this.cost_10.updateItem({ cost: readTriples(ten)[0]!, ...look });
    this.pb_lucky.maximum = most;
    this.pb_lucky.value = wishGrade;
    this.lb_lucky.text = wishGrade >= most ? '幸运值已满，下一次必得心愿' : '幸运值';
    this.lb_lucky.textColor = wishGrade >= most ? colors.success : colors.textSecond;
    this.updateActivityTime(this.bm_time, '');
    this.#hang(rows);
  }

  #hang(rows: readonly Row[]): void {
    this.gp_rewards.removeAll();
    for (const row of rows) {
      const place = row[5] ? undefined : branches[row[6] - 1];
      if (!place) continue;
      const item = this.gp_rewards.add(BaseItemFactory.create({ reward: rewardOf(row)! }));
      const [x, y] = place;
      Object.assign(item, { x, y, scaleX: 0.8, scaleY: 0.8 });
      const name = this.gp_rewards.add(new Label());
      const look = { size: 20, bold: true, textColor: colors.onInk, stroke: 3, strokeColor: colors.ink950 };
      Object.assign(name, { ...look, text: item.config?.name, x: x - 20, y: y + 84, width: 120, fit: true, textAlign: 'center' }); // prettier-ignore
    }
  }

  #askWish(): void {
    const { code, info } = this;
    if (!info?.data) return;
    const { wishId } = info.data;
    const wishes = info.content[0].filter(row => row[5]);
    const obj = new (classByName('CommonChosePanel'))({
      title: '请选择你的心愿物品',
      getInfos: () =>
        new Map(
          wishes.map(row => {
            const [type, thing, num] = rewardOf(row)!;
            return [String(row[0]), { type, code: thing, num }];
          }),
        ),
      selectUuids: wishId ? [String(wishId)] : [],
      singleChoose: true,
      isOnlyCode: true,
      sortFunc: (a: { uuid: string }, b: { uuid: string }) => Number(a.uuid) - Number(b.uuid),
    });
    const choose = (chosen?: readonly string[]) =>
      void this.getReward({ code, id: OPERATION.setWish, num: Number(chosen?.[0] ?? 0) });
    PopUpManager.addPopUp({ obj, closeCB: choose as never });
  }

  #wish(num: 1 | 10): void {
    if (this.info?.data?.wishId) void this.getReward({ code: this.code, id: OPERATION.wish, num });
    else tell('请先选择心愿物品');
  }
}
