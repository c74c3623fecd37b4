import { RoleSkillUnlockType } from '../../src/data/enums/role.ts';
import { byCell, json, range, type Tables } from './table.ts';

const { And, Or } = RoleSkillUnlockType;
const BOOK = 30_000_706;
export const TOP_TALENT = 5;

/** Row and column, name, picture, attribute; then the places whose talents lead there. */
type Talent = readonly [
  row: number,
  column: number,
  name: string,
  icon: number,
  attribute: number,
  from?: readonly (readonly [row: number, column: number])[],
  mode?: 0 | 1,
];

const trees: readonly (readonly [name: string, icon: number, talents: readonly Talent[]])[] = [
  [
    '勇武',
    12,
    [
      [1, 2, '战意', 1, 1],
      [2, 1, '破阵', 8, 11, [[1, 2]]],
      [2, 2, '猛攻', 12, 1, [[1, 2]]],
      [2, 3, '燃魂', 9, 16, [[1, 2]]],
      [3, 1, '穿心', 5, 12, [[2, 1]]],
      [3, 2, '连斩', 6, 1, [[2, 2]]],
      [3, 3, '烈焰', 2, 16, [[2, 3]]],
      [4, 1, '必杀', 8, 11, [[3, 1]]],
      [
        4,
        2,
        '无双',
        12,
        1,
        [
          [3, 1],
          [3, 2],
        ],
        And,
      ],
      [4, 3, '燎原', 9, 16, [[3, 3]]],
    ],
  ],
  [
    '坚毅',
    7,
    [
      [1, 2, '体魄', 4, 2],
      [2, 1, '磐石', 7, 3, [[1, 2]]],
      [2, 3, '活力', 11, 2, [[1, 2]]],
      [3, 1, '铁壁', 10, 17, [[2, 1]]],
      [3, 3, '复苏', 4, 2, [[2, 3]]],
      [4, 1, '不动', 13, 19, [[3, 1]]],
      [
        4,
        2,
        '守护者',
        3,
        17,
        [
          [3, 1],
          [3, 3],
        ],
        Or,
      ],
      [4, 3, '长青', 11, 2, [[3, 3]]],
    ],
  ],
  [
    '灵巧',
    6,
    [
      [1, 2, '轻身', 6, 4],
      ...range(1, 4, (column): Talent => [
        2,
        column,
        ['疾风', '鹰眼', '闪避', '机敏'][column - 1]!,
        [6, 8, 3, 5][column - 1]!,
        [4, 14, 15, 21][column - 1]!,
        [[1, 2]],
      ]),
      ...range(1, 4, (column): Talent => [
        3,
        column,
        ['追风', '洞察', '幻影', '先机'][column - 1]!,
        [6, 8, 3, 5][column - 1]!,
        [4, 14, 15, 33][column - 1]!,
        [[2, column]],
      ]),
    ],
  ],
];

const codeOf = (tree: number, row: number, column: number) => tree * 100 + row * 10 + column;

const talents = trees.flatMap(([, , list], index) => list.map(talent => ({ tree: index + 1, talent })));

export const talentTables: Tables = {
  t_role_skill_tree: byCell(
    'id',
    trees.map(([name, icon], index) => ({
      id: index + 1,
      name,
      pic: `skill_icon_${icon}`,
      treeType: (index + 1) as 1 | 2 | 3,
      condition: json(index ? [[index, 8]] : []),
    })),
  ),
  t_role_skill: byCell(
    'code',
    talents.map(({ tree, talent: [row, column, name, icon, attribute] }) => ({
      code: codeOf(tree, row, column),
      treeId: tree,
      name,
      iconName: `skill_icon_${icon}`,
      pos: json([row, column]),
      attr: json([[attribute, 0]]),
      desc: '全体英雄',
    })),
  ),
  t_role_skill_upgrade_costs: Object.fromEntries(
    talents.flatMap(({ tree, talent: [row, column, , , attribute, from, mode = And] }) =>
      range(1, TOP_TALENT, level => {
        const code = codeOf(tree, row, column);
        return [
          code * 10 + level,
          {
            code,
            level,
            costs: json([[3, BOOK, row + level - 1]]),
            attr: json([[attribute, level * 5 * row]]),
            condition: from ? json([mode, from.map(([r, c]) => [codeOf(tree, r, c), 2])]) : '',
          },
        ];
      }),
    ),
  ),
};
