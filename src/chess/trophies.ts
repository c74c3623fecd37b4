import { facade } from '../app/AppFacade.ts';
import { BasePanel } from '../app/BaseFull.ts';
import { UIActionManager } from '../app/UIActionManager.ts';
import { readCell } from '../data/cells.ts';
import { Config } from '../data/Config.ts';
import { skinned } from '../engine/skin/skinned.ts';
import { Component } from '../engine/ui/Component.ts';
import type { wchess } from '../gen/messages.ts';

const CUP = 'zzq_img_jiangbei01';
const ROW = 5;
/** So many are shown in full size. */
const FEW = 3;

type Progress = wchess.WchessAchieveTask;

export const cupOf = (code: number | undefined): string =>
  `${Config.chessAchieveTask()[code ?? 0]?.img || CUP}_png`;

const goalOf = (code: number | undefined): number =>
  readCell<number[]>(Config.chessAchieveTask()[code ?? 0]?.target)[0] ?? 1;

/** Won ones first, then those that are nearest to their goal. */
export function sortTrophies(entries: readonly Progress[]): Progress[] {
  const rank = ({ code, key = 0, isTarget }: Progress) => (isTarget ? 2 : key / goalOf(code));
  return [...entries].sort((a, b) => rank(b) - rank(a));
}

/** A trophy with the way to it. */
export class ZzqAchievementCup extends skinned('ZzqAchievementCupSkin', Component) {
  constructor(entry: Progress, isNew = false, isSmall = false) {
    super();
    if (isSmall) this.skinName = 'ZzqSmallCupSkin';
    this.createParts();
    const { code, key = 0, isTarget } = entry;
    const goal = goalOf(code);
    this.img_jiangbei.source = cupOf(code);
    UIActionManager.setAbsGrey(this.img_jiangbei, !isTarget);
    this.lb_name.text = Config.chessAchieveTask()[code ?? 0]?.name;
    this.pb.visible = goal > 1;
    this.pb.maximum = goal;
    this.pb.value = key;
    if (!isNew)
      this.onTap(() => facade().showSubView('ZzqMediator', 'ACHIEVEMENTREWARDSHOW', { info: entry }));
  }
}

/** What a trophy is for, and since when it is there. */
export class ZzqAchievementRewardShow extends skinned('ZzqAchievementRewardShowSkin', BasePanel)<{
  info: Progress;
}> {
  override updateView({ info }: { info?: Progress } = {}): void {
    super.updateView();
    const row = Config.chessAchieveTask()[info?.code ?? 0];
    if (!info || !row) return;
    const { code, key = 0, isTarget, isTargetDt = 0 } = info;
    const goal = goalOf(code);
    this.frame.title = row.name;
    this.img_jiangbei.source = cupOf(code);
    UIActionManager.setAbsGrey(this.img_jiangbei, !isTarget);
    this.lb_num.text = row.desc;
    this.lb_numP.text = `成就经验 x${row.expRewards}`;
    this.pb.isPresent = goal > 1;
    this.pb.maximum = goal;
    this.pb.value = key;
    const date = new Date(isTargetDt * 1000);
    this.lb_getTime.text = isTarget
      ? `${date.getFullYear()}.${date.getMonth() + 1}.${date.getDate()} 获得`
      : '尚未获得';
  }
}

/** Trophies that have just been won; they may come over any screen. */
export class ZzqAchievementGet extends skinned('ZzqAchievementGetSkin', BasePanel)<{
  info: wchess.WchessTaskP;
}> {
  override updateView({ info }: { info?: wchess.WchessTaskP } = {}): void {
    super.updateView();
    const won = (info?.allTask ?? []).filter(({ isTarget }) => isTarget);
    for (const [index, row] of [this.gp_reward0, this.gp_reward1].entries()) {
      row.removeAll();
      const part = index ? won.slice(ROW) : won.slice(0, ROW);
      row.isPresent = part.length > 0;
      for (const entry of part) row.add(new ZzqAchievementCup(entry, true, won.length > FEW));
    }
  }
}
