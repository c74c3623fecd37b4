import { ResourceUtils } from '../../app/ResourceUtils.ts';
import { Config } from '../../data/Config.ts';
import type { Row } from '../../data/tables.ts';
import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { Image } from '../../engine/ui/Image.ts';

/** Modes whose scores lead through tiers. */
export const RANK_TYPE = { WORLD_KING: 1, ZZQ: 2 } as const;
export type RankType = (typeof RANK_TYPE)[keyof typeof RANK_TYPE];

/** Pictures of the tiers' names. */
const RANK_IMAGE: Record<string, string> = {
  青铜: 'paiweisai_txt_qingtong',
  白银: 'paiweisai_txt_baiyin',
  黄金: 'paiweisai_txt_huangjin',
  铂金: 'paiweisai_txt_bojin',
  钻石: 'paiweisai_txt_zuanshi',
  星耀: 'paiweisai_txt_xingyao',
  王者: 'paiweisai_txt_wangzhe',
};

type TierRow = Row<'t_chess_star_level'>;

interface Tier {
  row: TierRow;
  /** None above the last. */
  next: TierRow | undefined;
  /** How many stars this step of the tier has. */
  slots: number;
}

/** The tier of a score; none below the first. */
export function tierOf(type: RankType, grade: number): Tier | undefined {
  const table = type === RANK_TYPE.ZZQ ? Config.chessStarLevel() : Config.worldKingLevelConfig();
  const rows = Object.values(table) as TierRow[];
  const index = rows.findIndex(({ requestGrade }) => requestGrade > grade);
  const at = (index < 0 ? rows.length : index) - 1;
  const row = rows[at];
  if (!row) return undefined;
  let last = at;
  while ((rows[last + 1]?.stars ?? 0) > rows[last]!.stars) last++;
  return { row, next: rows[at + 1], slots: rows[last]!.stars || 3 };
}

export const tierWord = (row: TierRow | undefined): string =>
  Object.keys(RANK_IMAGE).find(word => row?.name.includes(word)) ?? '青铜';

/** A tier on one line: icon, name, step. */
export class TierLine extends skinned('TierLineSkin', Component) {
  constructor() {
    super();
    this.createParts();
  }

  update(type: RankType, grade: number | undefined): void {
    const row = grade === undefined ? undefined : tierOf(type, grade)?.row;
    this.visible = Boolean(row);
    if (!row) return;
    this.img_rank_0.source = ResourceUtils.png(row.icon);
    this.img_rank_1.source = ResourceUtils.png(RANK_IMAGE[tierWord(row)]);
    this.lb_rank.text = `${tierWord(row)}${['', ' I', ' II', ' III'][row.num] ?? row.num}`;
    this.img_rank_2.isPresent = row.num > 0 && this.state !== 'paper';
    this.img_rank_2.source = row.num > 0 ? `paiweisai_img_${row.num}_png` : undefined;
  }
}
registerClass('TierLine', TierLine);

interface RankData {
  type: RankType;
  grade: number;
  /** Small, in the row of a leaderboard. */
  fromRank?: boolean;
}

/** A tier with its stars and the way to the next. */
export class WorldKingBadge extends skinned('WorldKingBadgeSkin', Component) {
  constructor(data?: RankData) {
    super();
    this.createParts();
    if (data) this.updateBadge(data);
  }

  updateBadge({ type, grade, fromRank }: RankData, noStar = false): void {
    const tier = tierOf(type, grade);
    this.visible = Boolean(tier);
    if (!tier) return;
    const { row, next, slots } = tier;
    this.img_icon.source = ResourceUtils.png(row.icon);
    this.tier.update(type, grade);
    this.tier.img_rank_0.isPresent = false;
    this.tier.scaleX = this.tier.scaleY = fromRank ? 2.5 : 1.4;
    this.gp_stars.removeAll();
    if (!noStar)
      for (let star = 1; star <= slots; star++)
        this.gp_stars.add(new Image(`paiweisai_icon_xing${star <= row.stars ? 1 : 2}_png`));
    this.pb_score.labelFunction = () => `积分:${grade}/${(next ?? row).requestGrade}`;
    this.pb_score.maximum = next ? next.requestGrade - row.requestGrade : 1;
    this.pb_score.value = next ? grade - row.requestGrade : 1;
    this.pb_score.visible = !fromRank;
  }
}
registerClass('WorldKingBadge', WorldKingBadge);
