/*
 * Lays out the talents of one tree as rows of nodes, joined by lines. For each talent, updateData
 * finds its place, takes its state from talentState, lets litLines decide which lines are lit and
 * #connect draw them, then adds the node. Everything is built anew on each update; the nodes are
 * also kept apart from the bars, so that their marks can be cleared.
 */
import { GameMVC } from '../../app/GameMVC.ts';
import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { RoleSkillUnlockType } from '../../data/enums/role.ts';
import type { Row } from '../../data/tables.ts';
import { registerClass } from '../../engine/classes.ts';
import { Group } from '../../engine/display/Group.ts';
import { Image } from '../../engine/ui/Image.ts';
import { colors } from '../../data/display/colors.ts';
import { FashionSkillItem, talentState } from './TalentNode.ts';

/** By type of tree, the columns that its rows have. On top there is one talent, whatever its column. */
const LAYOUTS = {
  1: { columns: 3, rows: [[2], [1, 2, 3], [1, 2, 3], [1, 2, 3]] },
  2: { columns: 3, rows: [[2], [1, 3], [1, 3], [1, 2, 3]] },
  3: { columns: 4, rows: [[2.5], [1, 2, 3, 4], [1, 2, 3, 4]] },
} as const satisfies Record<number, { columns: number; rows: readonly (readonly number[])[] }>;

const WIDTH = 672;
/**
 * From the top of one row to the top of the next. Less the height of a node, 68 remain for the
 * lines.
 */
const PITCH = 196;
const NODE = { width: 96, height: 128 };
const LINE = 6;

/** Whether each of the lines that lead to a talent is lit. */
function litLines(talent: Row<'t_role_skill'>, isOpen: boolean, count: number): boolean[] {
  if (count < 2) return [isOpen];
  const { fashionPy } = GameMVC;
  const [first] = Config.roleSkillUpByCode(talent.code);
  const [mode, talents = []] = readCell(first?.condition);
  // Lines and pairs are matched by index, so the pairs must follow the columns of the row above.
  // In Or mode with [1,2] and [2,1], talent 1 at level 2 and talent 2 unlearned light only the
  // first line.
  return Array.from({ length: count }, (_, index) => {
    if (!talents.length) return true;
    const [code, level] = talents[index] ?? [0, 1];
    return mode === RoleSkillUnlockType.Or && fashionPy.talentLevel(code) >= level;
  });
}

/** The talents of a tree, each below those that lead to it. */
export class TalentTree extends Group {
  #nodes: FashionSkillItem[] = [];

  updateData({ id, treeType }: Row<'t_role_skill_tree'>): void {
    this.removeAll();
    this.#nodes = [];
    const { columns, rows }: { columns: number; rows: readonly (readonly number[])[] } = LAYOUTS[treeType];
    this.height = (rows.length - 1) * PITCH + NODE.height;
    // Three columns have their centres at 112, 336 and 560; column 2.5 of four is at 336 too, the
    // middle.
    const centre = (column: number) => (WIDTH * (column - 0.5)) / columns;
    for (const talent of Config.roleSkillById(id)) {
      const [row, column] = readCell(talent.pos);
      const place = row === 1 ? rows[0]![0]! : column;
      // Talents outside the layout are left out, such as one at row 9.
      if (!rows[row - 1]?.includes(place)) continue;
      const above = rows[row - 2] ?? [];
      // A talent straight above is the only one to lead here; otherwise the whole row above does.
      // In type 2, column 2 of row 4 gets lines from columns 1 and 3.
      const from = above.includes(place) ? [place] : above;
      const state = talentState(talent);
      // The top row has nothing above it, yet litLines still returns one entry; the check on
      // from[index] keeps it from being drawn.
      litLines(talent, state.isOpen, from.length).forEach(
        (isLit, index) => from[index] && this.#connect(centre(from[index]), centre(place), row, isLit),
      );
      const node = this.add(new FashionSkillItem());
      Object.assign(node, { x: centre(place) - NODE.width / 2, y: (row - 1) * PITCH });
      node.updateData(state);
      this.#nodes.push(node);
    }
  }

  cleanSkillChoose(): void {
    for (const node of this.#nodes) node.cleanSkillChoose();
  }

  /** Down, across and down again; lit lines cover the others. */
  #connect(fromX: number, toX: number, row: number, isLit: boolean): void {
    // For row 2 the lines run from 128, the foot of the node above, to 196, the head of this one,
    // and cross at 159.
    const bottom = (row - 1) * PITCH;
    const top = bottom - PITCH + NODE.height;
    const middle = (top + bottom - LINE) / 2;
    // Half a line further out, so that the corners are filled.
    const left = Math.min(fromX, toX) - LINE / 2;
    for (const [x, y, width, height] of [
      [fromX - LINE / 2, top, LINE, middle - top],
      [left, middle, Math.abs(toX - fromX) + LINE, LINE],
      [toX - LINE / 2, middle, LINE, bottom - middle],
    ]) {
      const bar = Object.assign(new Image('kit_json.white'), { x, y, width, height });
      bar.tint = isLit ? colors.amber : colors.line;
      this.add(bar, isLit ? undefined : 0);
    }
  }
}
registerClass('TalentTree', TalentTree);
