import { Config } from '../../data/Config.ts';
import { readCell, readTriples } from '../../data/cells.ts';
import type { Triple } from '../../data/tables.ts';
import type { ManorEntityInfo } from '../../data/vo/maps.ts';
import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { calSurplusGoods, calSurplusTime } from './yields.ts';

/** Percent more for the guild that owns a mine, for one that is alone there, and of a rich mine. */
export const bonusesOf = ({ id }: ManorEntityInfo): number[] =>
  readCell(Config.manor()[id]?.improveRatio).map(thousandths => thousandths / 10);

/** What a team takes out of a mine in five seconds. */
export const outputOf = (mine: ManorEntityInfo): Triple[] => {
  const [, , rich = 0] = bonusesOf(mine);
  return readTriples(Config.manor()[mine.id]?.oneDayRewards).map(([type, code, num = 1]) => [
    type,
    code,
    // Not 1.1 times as much: for 50 that is a little more than 55.
    mine.isSpecial ? Math.ceil((num * (1000 + 10 * rich)) / 1000) : num,
  ]);
};

/** Of a mine that was touched, never 100. */
function shareLeft(mine: ManorEntityInfo, most: number): string {
  const share = most ? (100 * calSurplusGoods(mine)) / most : 0;
  return share >= 99 && calSurplusTime(mine) < most ? '99%' : `${Math.ceil(share)}%`;
}

/** How full a mine is, and whose. */
export class MineSummary extends skinned('MineSummarySkin', Component) {
  constructor() {
    super();
    this.createParts();
    this.touchChildren = false;
  }

  show(mine: ManorEntityInfo): void {
    const { num = 0, model, maxCollectTime = 0 } = Config.manor()[mine.id] ?? {};
    this.img_mine.source = `${model}_png`;
    this.lb_num.text = `${mine.num}/${num}`;
    Object.assign(this.pb_output, { maximum: maxCollectTime, value: calSurplusGoods(mine) });
    this.pb_output.labelFunction = () => shareLeft(mine, maxCollectTime);
    this.lb_guild.text = mine.guildName ? `S${mine.guildServerId}.${mine.guildName}` : '无';
    this.img_rich.visible = mine.isSpecial;
  }
}
registerClass('MineSummary', MineSummary);
