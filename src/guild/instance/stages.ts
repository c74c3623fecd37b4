import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import type { Row } from '../../data/tables.ts';

type Stage = Row<'t_guild_transcript'>;
type Creep = [id: number, bossMark: number];

export const PAGE = 9;

export const pageOf = (id: number): number => Math.floor((id - 1) / PAGE);

/** The stages of each page. Those that belong to another mode keep their places, but aren't shown. */
export function stagePages(): number[][] {
  const stages = Object.values(Config.getGuildtranscriptConfig()).sort((a, b) => a.id - b.id);
  return Array.from({ length: Math.ceil(stages.length / PAGE) }, (_, page) =>
    stages
      .slice(page * PAGE, (page + 1) * PAGE)
      .filter(({ zoneBossUnlock }) => zoneBossUnlock === 0)
      .map(({ id }) => id),
  );
}

export const creepsOf = (stage: Stage | undefined): Creep[] =>
  (['creep1', 'creep2', 'creep3', 'creep4', 'creep5', 'creep6'] as const)
    .map(cell => readCell(stage?.[cell]))
    .filter(({ length }) => length);

/** The row of the hero as whom the stage's boss is shown. */
export function bossOf(stage: Stage | undefined) {
  const creeps = creepsOf(stage);
  const [id] = creeps.findLast(([, bossMark]) => bossMark > 0) ?? creeps[0] ?? [];
  return id ? Config.creepConfig(id) : undefined;
}

/** A boss that is nearly dead does not tell how nearly. */
export function lifeText(life: number, most: number): string {
  const percent = most ? (life / most) * 100 : 0;
  return `${percent && percent < 10 ? '??' : Number(percent.toFixed(2))}%`;
}
