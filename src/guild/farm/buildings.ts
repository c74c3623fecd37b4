import { GameMVC } from '../../app/GameMVC.ts';
import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { TopFarmBuild } from '../../data/enums/guild.ts';
import type { TextRun } from '../../engine/text/lines.ts';
import { colors } from '../../data/display/colors.ts';

type Level = Record<string, any>;

interface Building {
  readonly name: string;
  readonly picture: string;
  /** Its rows by level. */
  readonly levels: () => Record<number, Level | undefined>;
  /** Columns that its description tells, in this order. */
  readonly values: readonly string[];
}

const { Farm, Market, Research, Collect } = TopFarmBuild;

export const buildings: Readonly<Record<TopFarmBuild, Building>> = {
  [Farm]: {
    name: '农场',
    picture: 'mhnc_img_jianzhu3_png',
    levels: Config.farm_farmConfig,
    values: ['land'],
  },
  [Market]: {
    name: '市场',
    picture: 'mhnc_img_jianzhu4_png',
    levels: Config.farm_marketConfig,
    values: ['upPercent'],
  },
  [Research]: {
    name: '研究中心',
    picture: 'mhnc_img_jianzhu5_png',
    levels: Config.farm_ResearchConfig,
    values: ['skillLevel'],
  },
  [Collect]: {
    name: '采集中心',
    picture: 'mhnc_img_jianzhu1_png',
    levels: Config.farm_collectConfig,
    values: ['maxStar', 'num'],
  },
};

export const levelOf = (type: TopFarmBuild): number => GameMVC.guildFarmPy.getBuildLevel(type) || 1;

const THOUSANDTHS = 'upPercent';
const show = (key: string, value: number): string => (key === THOUSANDTHS ? `${value / 10}%` : String(value));

/** What a level gives: "%s" in a line stands for a value, a line with "%a" for what the next level adds to it. */
export function effectOf(type: TopFarmBuild): TextRun[] {
  const { levels, values } = buildings[type];
  const level = levelOf(type);
  const row = levels()[level] ?? {};
  const next = levels()[level + 1] ?? row;
  const [shown, compared] = [values.values(), values.values()];
  return readCell(Config.farm_buildingConfig()[type]?.desc).map(([text = '']) => {
    if (text.includes('%s')) {
      const key = shown.next().value ?? '';
      return { text: text.replace('%s', show(key, row[key] ?? 0)) };
    }
    if (!text.includes('%a')) return { text: `${text}\n` };
    const key = compared.next().value ?? '';
    const more = (next[key] ?? 0) - (row[key] ?? 0);
    return { text: `${more > 0 ? ` +${show(key, more)}` : ''}\n`, style: { textColor: colors.success } };
  });
}
