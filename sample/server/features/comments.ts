import { neighbours } from '../neighbours.ts';
import { now } from '../days.ts';

type Query = Record<string, string | undefined>;

interface Entry {
  player_id: number;
  name: string;
  head: string;
  content: string;
  /** Who likes it. */
  likes: Set<string>;
  strTime: number;
}

const ofHeroes = [
  '前期带队的首选，升到六星就起飞了',
  '配上光环，伤害高得离谱',
  '立绘太好看了，必须养！',
  '求问大家都带什么装备？',
  '站位很重要，多换几个位置试试',
  '抽了三十次终于到手，值了',
  '竞技场里十支队伍，八支都带着这位',
  '有没有一起组队远征的？缺个输出',
  '觉醒之后技能质变，强烈推荐',
  '新手别急着分解，后面用得上',
  '人物介绍写得真好',
  '速度再快一点就完美了',
];

const ofWeapons = [
  '神器一出手，局面直接不一样',
  '残片攒了一个月，激活那一刻手都在抖',
  '建议先升到十级，进阶之后提升很大',
  '给前排戴还是给输出戴？在线等',
  '大招的特效太帅了，我能看一天',
  '星陨铁永远不够用',
  '和光环搭配起来特别强',
  '进阶的材料记得留着，别乱花',
  '为了它我把永恒之塔爬到了顶',
  '放在主城里看看也值了',
  '共鸣加成别忘了领',
  '这个描述写得真好',
];

/** Codes of weapons begin here; heroes are told apart by their families. */
const WEAPONS = 120_000_000;

/** What is said and liked, by the thing that it is about. */
const pages = new Map<string, { comments: Map<string, Entry>; likes: Set<string> }>();

function pageOf(code = ''): { comments: Map<string, Entry>; likes: Set<string> } {
  let page = pages.get(code);
  if (page) return page;
  const isWeapon = Number(code) > WEAPONS;
  const opinions = isWeapon ? ofWeapons : ofHeroes;
  const seed = (Number(code) || 1) % WEAPONS;
  const comments = opinions.slice(0, 5 + (seed % 8)).map((_, index): [string, Entry] => {
    const { playerId = 0, name = '', avatar = '' } = neighbours[(seed * 7 + index * 3) % neighbours.length]!;
    const likes = new Set(Array.from({ length: (seed * 5 + index * 11) % 40 }, (__, fan) => `fan${fan}`));
    return [
      `${code}-${index}`,
      {
        player_id: playerId,
        name,
        head: avatar,
        content: opinions[(seed + index) % opinions.length]!,
        likes,
        strTime: now() - (index + 1) * 9000,
      },
    ];
  });
  page = {
    comments: new Map(comments),
    likes: new Set(Array.from({ length: 80 + seed }, (_, i) => `fan${i}`)),
  };
  pages.set(code, page);
  return page;
}

const dayOf = (seconds: number) =>
  new Date((seconds + 8 * 3600) * 1000).toISOString().slice(5, 16).replace('T', ' ');

export const comments: Record<string, (world: unknown, query: Query) => unknown> = {
  get_HeroStatus(_world, { code, player_id = '' }) {
    const { likes } = pageOf(code);
    return { num: likes.size, status: likes.has(player_id) ? 1 : 0 };
  },
  set_HerothumbsUp(_world, { code, player_id = '' }) {
    pageOf(code).likes.add(player_id);
    return { msg: 'success' };
  },
  get_PlayerTup_hero: (_world, { code, player_id = '' }) =>
    Object.fromEntries(
      [...pageOf(code).comments].map(([id, { likes, strTime, ...entry }]) => [
        id,
        {
          ...entry,
          num: likes.size,
          tup_player: likes.has(player_id) ? player_id : '',
          createTime: dayOf(strTime),
          strTime,
          area: 1,
        },
      ]),
    ),
  /** A comment has no id of its own in this request. */
  set_PlayerTup_hero(_world, { code, player_id, content, tup_player = '' }) {
    const liked = [...pageOf(code).comments.values()].find(
      entry => entry.content === content && String(entry.player_id) === player_id,
    );
    liked?.likes.add(tup_player);
    return { msg: 'success' };
  },
};
