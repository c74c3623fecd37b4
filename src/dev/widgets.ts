import { showing } from '../app/AppFacade.ts';
import { PopUpManager } from '../app/PopUpManager.ts';
import type { DisplayObject } from '../engine/display/DisplayObject.ts';
import { Group } from '../engine/display/Group.ts';
import { HorizontalLayout, TileLayout, type Layout } from '../engine/display/layout.ts';
import { Button } from '../engine/ui/Button.ts';
import { RadarChart, RoundProgressBar } from '../ui/bars/bars.ts';
import { colors } from '../data/display/colors.ts';
import { HelpDialog } from '../ui/dialogs/HelpDialog.ts';
import { Nothing } from '../ui/frames/frames.ts';
import { PlayerHead } from '../ui/heads/heads.ts';
import { Scenery } from '../ui/heroes/Scenery.ts';
import { BaseItem } from '../ui/items/BaseItem.ts';
import { HeroDynamicModel } from '../ui/models/HeroDynamicModel.ts';
import { RoleDynamicModel } from '../ui/models/RoleDynamicModel.ts';
import { CommonFightCapItem, CommonVipItem } from '../ui/money/costs.ts';
import { CommonResourceBar } from '../ui/money/ResourceBar.ts';

function row(
  objects: readonly DisplayObject[],
  layout: Layout = new HorizontalLayout({ gap: 16, verticalAlign: 'middle' }),
): Group {
  const group = new Group();
  group.layout = layout;
  for (const object of objects) group.add(object);
  return group;
}

function made<T extends { updateData(data: D): void }, D>(Widget: new () => T, data: D): T {
  const widget = new Widget();
  widget.updateData(data);
  return widget;
}

const items = [18, 13, 1, 2, 3, 16, 9, 12, 14, 15, 7, 8];

const reward = (id: number, num: number) => [3, 30_000_000 + id, num];

const rules = `每日五点重置挑战次数，用完后可以<font color=${colors.danger}>购买</font>。`;

/** Dialogs that all features share. */
const dialogs: Record<string, () => void> = {
  确认: showing('CommonMediator', 'TIPS_DIALOG', {
    commonTips: '是否前往战力排行？',
    cb: true,
    source: 'gallery',
  }),
  花费: showing('CommonMediator', 'TIPS_DIALOG', { cost: [[1, 1, 200]] }),
  奖励: showing('CommonMediator', 'REWARD_PANEL', {
    rewards: items.slice(0, 8).map(id => reward(id, id)),
    closeTimer: true,
  }),
  说明: () => PopUpManager.addPopUp({ obj: new HelpDialog({ text: rules }) }),
};

const dialogButton = ([label, open]: [string, () => void]) =>
  Object.assign(new Button(), { skinName: 'SecondarySmallButtonSkin', label, width: 120 }).onTap(open);

/** Components that know the game's tables and stores, with the sample world's. */
export const widgets: Record<string, () => DisplayObject> = {
  物品: () =>
    row(
      items.map((id, index) => made(BaseItem, { code: 30_000_000 + id, num: 10 ** (index % 6) })),
      new TileLayout({ columns: 6, horizontalGap: 12, verticalGap: 12 }),
    ),
  头像: () => row([1, 2, 3].map(level => made(PlayerHead, { fixedHead: `head_00${level}_1` }))),
  货币: () =>
    new CommonResourceBar({
      costs: [
        [1, 1],
        [1, 2],
        [1, 4],
      ],
      needAdd: true,
    }),
  '战力、贵族': () => row([new CommonFightCapItem(3_865_200), new CommonVipItem(8)]),
  空列表: () =>
    row(['goods', 'people', 'mail'].map(state => Object.assign(new Nothing(), { state, text: '空' }))),
  风景: () =>
    row([1, 2, 3, 4, 5, 6].map(race => Object.assign(new Scenery(), { race, width: 104, height: 104 }))),
  圆形进度与雷达: () => {
    const chart = new RadarChart();
    chart.initView({ name: ['攻', '防', '血', '速', '控', '疗'], max: [100, 100, 100, 100, 100, 100] });
    chart.updateCurs([80, 60, 90, 40, 70, 55]);
    return row([Object.assign(new RoundProgressBar(), { value: 70 }), chart]);
  },
  弹窗: () => row(Object.entries(dialogs).map(dialogButton)),
  英雄: () => new HeroDynamicModel({ model: 'hero_009_01' }),
  角色: () => new RoleDynamicModel({ horseModel: 'zuoqi_01', magicalModel: 'shenqi_2' }),
};
