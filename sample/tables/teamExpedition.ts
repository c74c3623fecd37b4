import { heroCode } from './heroes.ts';
import { cellsWith } from './layers.ts';
import { creepCells, lineUp } from './lineUps.ts';
import { json, numbered, range, type Tables } from './table.ts';

// As the layers of the exploration map; numbers are the sections of a chapter.

const valley = [
  '    PPPPgPP    ',
  '   PPggg5ggPP  ',
  '  PPggggpggggP ',
  '  Pgg4pppggRgP ',
  ' PPggpggggggRP ',
  ' PgggpggTTgggP ',
  ' PggfpppppggfP ',
  'PPggggggg3ggPP ',
  'PgRRgggggpggP  ',
  'PgRRg2ppppggP  ',
  'PPgggpggggffP  ',
  ' PPggpgggTTPP  ',
  '  Pgfpp1gggP   ',
  '  PPgggpggPP   ',
  '    PPg@gPP    ',
];

const shore = [
  '   ssssss      ',
  '  ssgggggsss   ',
  ' ssg1ppggggss  ',
  ' sggggpggfggs  ',
  's@pppppgggggss ',
  'ssgggggTTgggss ',
  ' sgggkkTTggggs ',
  ' sg2kkkkgg3ggs ',
  ' sgpkkkkggpggs ',
  'ssgpppppppgggs ',
  'sgggRRggpggTTs ',
  'sggfRRggpggTTs ',
  'ssggggg4pppgss ',
  ' ssggffggg5gs  ',
  '  sssssssssss  ',
];

const keep = [
  '  RRRRRRRRRRR  ',
  ' RRggkkkkkggRR ',
  ' RgggkkkkkgggR ',
  ' Rggggk5kggggR ',
  ' RggTggpggTggR ',
  ' RgggggpgggggR ',
  ' RR4ppppppp3RR ',
  '  RgggppggggR  ',
  '  RgfggpgfggR  ',
  '  R2ppppppp1R  ',
  '  RggggpggggR  ',
  '   RggTpTggR   ',
  '   RRggpggRR   ',
  '    RRg@gRR    ',
  '      RRR      ',
];

/** By the name of their file. */
export const expeditionLands = { yuanzheng1: valley, yuanzheng2: shore, yuanzheng3: keep };
type Land = keyof typeof expeditionLands;

const chapters: readonly (readonly [
  name: string,
  land: Land,
  theme: number,
  level: number,
  sections: readonly string[],
])[] = [
  ['灯塔山谷', 'yuanzheng1', 1, 5, ['山口哨站', '倒木小径', '旧磨坊', '猎人营地', '谷底石门']],
  ['赤沙海湾', 'yuanzheng2', 4, 5, ['沉船滩', '旧盐田', '海盗仓库', '潮汐洞', '灯船甲板']],
  ['幽影要塞', 'yuanzheng3', 5, 6, ['断裂外墙', '兵器库', '无声钟楼', '地牢', '王座厅']],
  ['霜雪隘口', 'yuanzheng1', 3, 10, ['冰桥', '雪狼林', '驿站废墟', '冻湖', '风之垭口']],
  ['萤火水泽', 'yuanzheng2', 2, 15, ['浮木栈道', '蘑菇屋', '苇荡', '沼心祭坛', '巨蛙王座']],
  ['烈日古城', 'yuanzheng3', 4, 20, ['沙门', '市集残垣', '蛇井', '方尖碑', '太阳神殿']],
];
const SECTIONS = 5;

/** Of the team that guards a section. */
export const sectionPower = (section: number): number => Math.round(2200 * 1.22 ** (section - 1));
const placeOf = (land: Land, mark: string) => {
  const [{ x, y } = { x: 0, y: 0 }] = cellsWith(expeditionLands[land], mark);
  return json([x, y]);
};

export const MaxTeamExpeditionHelpRewardTime = 5;

export const teamExpeditionTables: Tables = {
  t_team_chapter: numbered(
    chapters.map(([name, land, theme, unlockLv]) => ({
      name,
      tiled: `maoxian_ditu_${land}_json`,
      theme: String(theme),
      w: expeditionLands[land][0]!.length,
      h: expeditionLands[land].length,
      initLocation: placeOf(land, '@'),
      unlockLv,
    })),
  ),
  t_team_expedition: numbered(
    chapters.flatMap(([, land, , , sections], chapter) =>
      sections.map((name, index) => {
        const section = chapter * SECTIONS + index + 1;
        const isBoss = index === SECTIONS - 1;
        const [leader = heroCode(1)] = lineUp(sectionPower(section), section);
        return {
          chapterId: chapter + 1,
          name,
          type: isBoss ? 2 : 1,
          sectionLocation: placeOf(land, String(index + 1)),
          rewards: json([
            [1, 10, 20 + 4 * section],
            [1, 2, 2000 * section],
            [3, 30_000_002, 1 + section],
          ]),
          model: `hero_${String(Math.floor(leader / 1000) % 1000).padStart(3, '0')}_01`,
          scaleX: isBoss ? 140 : 100,
          scaleY: isBoss ? 140 : 100,
          ...creepCells(sectionPower(section), section),
        };
      }),
    ),
  ),
  t_team_rewards: Object.fromEntries(
    range(1, 12, step => Math.ceil(step * 2.5)).map(id => [
      id,
      {
        id,
        rewards: json([
          [1, 1, 20 + 10 * id],
          [3, 30_000_001, 10 * id],
        ]),
      },
    ]),
  ),
};
