import type { Row } from '../../src/data/tables.ts';
import type { blows } from '../art/sounds/effects.ts';
import { skinModels } from './gear.ts';
import { companionSkills, plainSkill } from './companions.ts';
import { byCell, json, numbered, range, type Tables } from './table.ts';

/** Name, race, profession, quality of the tier; numbers as in the names of the pictures. */
const heroes = [
  ['洛岚', 1, 1, 1, '守卫灯塔的剑士，剑光所至，黑夜退散。'],
  ['赤炎', 1, 1, 3, '脾气像火一样烈，斧头比脾气更烈。'],
  ['青禾', 3, 5, 5, '来自麦浪尽头的长枪手，从不迷路。'],
  ['磐石', 1, 1, 3, '守了三十年城门的老兵，没有退后过一步。'],
  ['幽萝', 5, 2, 1, '兜帽下藏着一整片星空。'],
  ['霜汀', 3, 5, 1, '她的箭比冬天来得更早。'],
  ['墨笙', 1, 2, 3, '读过王城里的每一本书，除了菜谱。'],
  ['铁冠王', 1, 1, 1, '放下王冠拿起剑的国王。'],
  ['月纱', 6, 3, 1, '月光是她的绷带。'],
  ['沙伊', 1, 5, 3, '沙海的女儿，长枪指向绿洲。'],
  ['灼影', 5, 1, 3, '从裂隙中走来，身后是燃烧的脚印。'],
  ['骨语', 4, 2, 3, '他和亡者聊天，偶尔也聊天气。'],
  ['巨颚', 2, 1, 5, '部落里最会唱歌的战士。'],
  ['翠铃', 3, 3, 3, '铃声响起时，伤口会开花。'],
  ['白夜', 6, 1, 1, '为黎明执剑的人。'],
  ['苇舟', 1, 5, 5, '沿着河流长大的少年。'],
  ['紫罗', 5, 2, 3, '她的咒语有紫藤花的香气。'],
  ['寒冢', 4, 1, 3, '守墓人，也守着一个约定。'],
  ['石牙', 2, 5, 5, '一支长矛，半座山头。'],
  ['金砂', 1, 3, 3, '在沙暴中点灯的祭司。'],
] as const;

export const heroNames = heroes.map(([name]) => name);

const stars = { first: 3, last: 15 };

/** A kind of hero has a row for each number of stars. */
export const heroCode = (hero: number, star = 5): number => 40_000_000 + hero * 1000 + star;

/** Active skill and passive ones by profession. */
const skillSets: Record<number, readonly number[]> = {
  1: [1103, 1201, 1204, 1207, 1202],
  2: [1102, 1203, 1205, 1208, 1202],
  3: [1104, 1206, 1201, 1209, 1203],
  5: [1105, 1202, 1205, 1204, 1208],
};

const pictureNumber = (hero: number) => String(hero).padStart(3, '0');

/** The picture of a hero's face, in one of three looks. */
export const headOf = (hero: number, look = 1): string => `head_${pictureNumber(hero)}_${look}`;

/** Life of the first level. */
const lifeOf = (hero: number, star: number) => 1250 + hero * 21 + star * 190;

const allForms = heroes.flatMap(([name, race, profession, tier, desc], index) =>
  range(stars.first, stars.last, star => {
    const hero = index + 1;
    const [actSkill, ...passive] = skillSets[profession]!;
    // Better skills come with the eighth and the twelfth star.
    const rank = star < 8 ? 0 : star < 12 ? 10 : 20;
    const encode = (base: number) => Math.round(base) * 1_000_000;
    return {
      code: heroCode(hero, star),
      name,
      desc,
      race,
      profession,
      subProfession: 0,
      tier,
      subType: hero,
      initStar: star,
      nextVestageCode: star < 9 ? heroCode(hero, star + 1) : 0,
      color: Math.min(7, star - 1),
      maxLevel: star < 5 ? 40 + (star - 3) * 20 : 100 + (star - 5) * 20,
      isStar: 1,
      isShow: star === 5 ? 1 : 0,
      avatar: headOf(hero, star < 7 ? 1 : star < 10 ? 2 : 3),
      icon: headOf(hero),
      model: `hero_${pictureNumber(hero)}_0${star < 10 ? 1 : 2}`,
      voice: '',
      normalSkill: profession === 1 ? 1001 : 1002,
      actSkill: actSkill! + rank,
      posSkill1: passive[0]!,
      posSkill2: passive[1]!,
      posSkill3: passive[2]!,
      posSkill4: tier === 1 ? passive[3]! : 0,
      skillUnlock: json([0, 0, 0, 1, 2, 4]),
      ...Object.fromEntries(range(1, 5, talent => [`talent${talent}`, 1300 + talent])),
      talentScore: json(range(1, 6, axis => 45 + ((hero * 17 + axis * 23 + star) % 55))),
      baseAttr: json([
        [1, encode(140 + hero * 3 + star * 24)],
        [2, encode(lifeOf(hero, star))],
        [3, encode(80 + hero + star * 12)],
        [4, encode(60 + ((hero * 7) % 40))],
      ]),
      upAttr: json([
        [1, encode(9 + star * 2)],
        [2, encode(70 + star * 16)],
        [3, encode(4 + star)],
        [4, encode(1)],
      ]),
    };
  }),
);

/** Name, effect with its strength in percent, picture, look. */
const skills = [
  ['烈焰风暴', (power: number) => `对全体敌人造成${power - 30}%攻击的伤害，并使其灼烧两回合`, 2, 'huoyu'],
  ['守护誓言', (power: number) => `为全体队友附加护盾，吸收${power}%攻击的伤害，持续两回合`, 3, 'hudun'],
  ['治愈之光', (power: number) => `为生命最低的三名队友恢复${power}%攻击的生命`, 4, 'zhiyu'],
  ['寒冰箭雨', (power: number) => `对后排敌人造成${power + 30}%攻击的伤害，有概率冰冻目标`, 5, 'bingjian'],
] as const;

const passives = [
  ['坚韧', '受到的伤害降低10%', 7],
  ['锐利', '暴击率提高15%，暴击时恢复少量怒气', 8],
  ['余烬', '每次出手后提高自身5%的攻击，最多叠加五层', 9],
  ['铁壁', '生命低于一半时，防御提高30%', 10],
  ['追猎', '对生命低于一半的敌人额外造成20%的伤害', 5],
  ['祝福', '回合开始时为一名队友恢复少量生命', 11],
  ['反击', '受到普通攻击时有30%概率还手', 12],
  ['奔雷', '技能有20%概率再次释放', 6],
  ['庇护', '为身后的队友分担15%的伤害', 13],
] as const;

const talents = ['勇武', '迅捷', '坚毅', '洞察', '神启'];

const skill = (
  name: string,
  desc: string,
  picture: number,
  skillType: number,
  more: Partial<Row<'t_skill_base'>> = {},
): Row<'t_skill_base'> => ({
  name,
  desc,
  level: 1,
  skillType,
  iconName: `skill_icon_${picture}`,
  ...plainSkill,
  ...more,
});

/** How a skill is seen and heard. */
const shown = (look: keyof typeof blows) => ({
  action: 'gongji',
  modelId: `common_skill_${look}`,
  sound: json([`skill_${look}_mp3`]),
});

/** What a star costs: copies of the hero, others of its race or of any, and stones. */
function starCosts(hero: number, race: number, star: number) {
  const copy = (of: number, num: number) => json([1, [[4, heroCode(hero, of), num]]]);
  const others = (ofRace: number, of: number, num: number) => json([2, [ofRace, of, 0, num]]);
  const slots =
    star < 5
      ? [copy(star, 1), others(0, 3, 2)]
      : star < 9
        ? [copy(5, 1), others(race, 5, 1)]
        : [copy(5, 2), others(race, 5, 1), others(0, 6, 1)];
  return {
    oneSlotCosts: slots[0] ?? '',
    twoSlotCosts: slots[1] ?? '',
    threeSlotCosts: slots[2] ?? '',
    fourSlotCosts: '',
    fiveSlotCosts: json([
      0,
      [
        [3, 30_000_002, 2 * (star - 2)],
        [1, 2, 1000 * star],
      ],
    ]),
  };
}

const fixed = (value: number) => Math.round(value) * 1_000_000;
const BONDS = 4;
const PRACTICE_STEPS = 6;
const practiceIcons = ['gongji', 'shengming', 'fangyu', 'gongji', 'shengming', 'sudu'];
const practiceAttributes = [1, 2, 3, 1, 2, 4];
/** Attack, life, defence or speed, each worth about the same. */
const attribute = (id: number, worth: number): [number, number] => [
  id,
  fixed(worth * [0, 1, 8, 0.5, 0.1][id]!),
];
const families = heroes.map(([, race, profession], index) => ({ subType: index + 1, race, profession }));
/** Who is bound to a hero: the next of the list. */
const friendsOf = (hero: number, bond: number) =>
  range(1, bond < 3 ? 1 : 2, step => heroCode(((hero + bond * 2 + step * 3) % heroes.length) + 1));

/** The pictures' numbers do not follow the races' own. */
const haloOf = (race: unknown): string => `halo_0${[0, 1, 2, 3, 4, 6, 5][Number(race)]}`;

const raceHalos = [1, 2, 3, 4, 5, 6].flatMap(race =>
  [2, 3].map(count => ({ type: 1, subType: race, value: race, count, img: haloOf(race) })),
);
const professionHalos = [1, 2, 3, 5].map((profession, index) => ({
  type: 2,
  subType: 7 + index,
  value: profession,
  count: 2,
  img: `halo_1${index + 1}`,
}));

/** In auto-chess halos ask for races and schools, and say themselves what they do. */
const chessHalos = [
  ...[
    ['人族', 1],
    ['兽族', 2],
    ['精灵族', 3],
    ['不死族', 4],
    ['魔族', 5],
    ['神族', 6],
  ].map(([name, value], index) => ({ name, value, type: 1, subType: 13 + index, img: haloOf(value) })),
  ...[
    ['防战', 101],
    ['狂战', 102],
    ['元素', 201],
    ['魔导', 202],
    ['巫师', 203],
    ['祭司', 301],
    ['术士', 302],
    ['猎魔', 501],
    ['夜行者', 502],
  ].map(([name, value], index) => ({
    name,
    value,
    type: 2,
    subType: 19 + index,
    img: `halo_1${(index % 4) + 1}`,
  })),
].flatMap(({ value, ...halo }) =>
  [2, 4].map(count => ({
    ...halo,
    haloType: 2,
    ...Object.fromEntries(range(1, 6, slot => [`slot${slot}`, slot <= count ? value : ''])),
    haloSkillDesc: `${halo.name}英雄的攻击提高${count * 8}%，生命提高${count * 6}%`,
  })),
);

const shownAttributes = [
  ['攻击', '决定造成的伤害'],
  ['生命', '生命耗尽时倒下'],
  ['防御', '降低受到的伤害'],
  ['速度', '速度高的先行动'],
  ['暴击率', '造成暴击的概率', 11],
  ['暴击伤害率', '暴击时额外造成的伤害', 12],
  ['抗暴率', '降低被暴击的概率', 13],
  ['命中率', '提高攻击命中的概率', 14],
  ['闪避率', '躲开攻击的概率', 15],
  ['增伤', '提高造成的一切伤害', 16],
  ['免伤', '降低受到的一切伤害', 17],
  ['格挡率', '挡下部分伤害的概率', 19],
  ['免控率', '免受控制的概率', 21],
  ['控制率', '控制敌人的概率', 33],
] as const;

/** Joins whoever recharges for the first time. */
const supporter = 41_050_009;
/** Helps out on the guild's farm. */
const farmer = 41_050_050;
/** The gatehouse that got up: only bosses look like this. */
const giant = 41_050_021;
/** Row of the creeps: the giant, and the three heroes that look as if they could stop a city. */
export const bosses = [21, 11, 12, 13] as const;

/** Height, distance from a target, and the hand that shoots. */
const inBattle = { headOY: 480, attkOX: 130, shejiOX: 50, shejiOY: -120 };

export const heroTables: Tables = {
  t_hero: byCell('code', [
    ...allForms,
    { ...allForms.find(({ code }) => code === heroCode(8, 9))!, code: supporter },
    { ...allForms.find(({ code }) => code === heroCode(3))!, code: farmer, isShow: 0 },
    {
      ...allForms.find(({ code }) => code === heroCode(4))!,
      code: giant,
      name: '石门巨人',
      desc: '守了三百年城门，有一天，城门自己站了起来。',
      avatar: 'head_021_1',
      icon: 'head_021_1',
      model: 'hero_021_01',
      isShow: 0,
    },
  ]),
  t_hero_model_offset: {
    ...Object.fromEntries(
      [
        ...range(1, 20, hero => [1, 2].map(form => `hero_${pictureNumber(hero)}_0${form}`)).flat(),
        ...skinModels,
      ].map(model => [model, { scale: 0.62, x: 0, y: 0, ...inBattle }]),
    ),
    // So that there is room above the head for its name and life.
    hero_021_01: { scale: 0.53, x: 0, y: 0, ...inBattle },
  },
  t_creep: Object.fromEntries(
    range(1, 21, creep => [creep, { id: creep, heroId: creep === bosses[0] ? giant : heroCode(creep) }]),
  ),
  t_skill_base: {
    1001: skill('普通攻击', '对单个敌人造成100%攻击的伤害', 1, 1, shown('huikan')),
    1002: skill('远程攻击', '对单个敌人造成100%攻击的伤害', 1, 1, shown('gong')),
    ...companionSkills,
    ...Object.fromEntries(
      skills.flatMap(([name, desc, picture, look], i) =>
        [0, 1, 2].map(rank => [
          1102 + i + rank * 10,
          skill(name, desc(120 + rank * 25), picture, 1, { level: rank + 1, ...shown(look) }),
        ]),
      ),
    ),
    ...Object.fromEntries(
      passives.map(([name, desc, picture], i) => [1201 + i, skill(name, desc, picture, 2)]),
    ),
    ...Object.fromEntries(
      talents.map((name, i) => [
        1301 + i,
        skill(`天赋·${name}`, `英雄到达${10 + i}星后觉醒的天赋，全部属性提高${3 + i}%`, i + 1, 2),
      ]),
    ),
  },
  t_hero_defend: numbered(
    families.flatMap(({ subType, profession }) =>
      ['魂星', '天星', '命星', '灵星'].map((name, i) => {
        const [actSkill, ...passive] = skillSets[profession]!;
        return {
          subType,
          level: i + 1,
          name,
          maxLevel: 320 + i * 20,
          attr: json([attribute(1, 80 * (i + 1)), attribute(2, 80 * (i + 1)), [16, 20 * (i + 1)]]),
          skills: json([actSkill! + 20, ...passive.slice(0, 3), ...(i > 1 ? [1209] : [])]),
          oneSlotCosts: json([1, [[4, heroCode(subType), 1]]]),
          twoSlotCosts: json([3, [5, 6, 1]]),
          threeSlotCosts: '',
          fourSlotCosts: '',
          fiveSlotCosts: json([0, [[3, 30_000_002, 50 * (i + 1)]]]),
        };
      }),
    ),
  ),
  t_hero_upgrade_costs: Object.fromEntries(
    range(1, 400, level => [
      level,
      {
        level,
        costs: json([
          [3, 30_000_001, 2 + Math.floor(level / 2) + Math.floor((level / 12) ** 3)],
          [1, 2, 40 + level * 25 + Math.floor((level / 5) ** 3) * 20],
        ]),
      },
    ]),
  ),
  t_hero_section: Object.fromEntries(
    [10, 20, 40, 60, 80, 100, 120, 140, 160, 180, 200, 220, 240, 260, 280, 300].map((level, i) => [
      i + 1,
      {
        id: i + 1,
        level,
        attr: json([attribute(1, 40 * (i + 1)), attribute(2, 45 * (i + 1)), attribute(3, 30 * (i + 1))]),
        costs: json([
          [3, 30_000_002, 5 * (i + 1)],
          [1, 2, 1500 * (i + 1)],
        ]),
      },
    ]),
  ),
  t_hero_upstar_costs: Object.fromEntries(
    families.flatMap(({ subType, race }) =>
      range(stars.first, stars.last - 1, star => [
        heroCode(subType, star),
        {
          code: heroCode(subType, star),
          level: star < 6 ? 1 : (star - 5) * 5,
          nextCode: heroCode(subType, star + 1),
          upSkill: 1,
          // Attack and defence gain about as much.
          attrShow: Math.round((lifeOf(subType, star + 1) / lifeOf(subType, star) - 1) * 100),
          upAttr: '[]',
          ...starCosts(subType, race, star),
        },
      ]),
    ),
  ),
  t_hero_rollback: Object.fromEntries(
    range(11, stars.last, star => [star, { costs: json([[3, 30_000_022, 1]]) }]),
  ),
  t_hero_resonate: numbered(
    families.flatMap(({ subType }) =>
      range(0, 3, level =>
        range(1, BONDS, bond => ({
          subType,
          level,
          order: level * BONDS + bond,
          attrAdd1: json([attribute(bond, 30 * (level + 1))]),
          heroId: json(friendsOf(subType, bond)),
        })),
      ).flat(),
    ),
  ),
  t_hero_resonate_level: numbered(
    families.flatMap(({ subType }) =>
      range(1, 3, level => ({
        subType,
        level,
        starLevel: 9 + level,
        selfNum: 1,
        costs: json([[3, 30_000_002, 10 * level]]),
      })),
    ),
  ),
  t_hero_practice: numbered(
    families.flatMap(({ subType }) =>
      range(0, 2, level =>
        range(1, PRACTICE_STEPS, step => ({
          subType,
          level,
          order: level * PRACTICE_STEPS + step,
          starLevel: 10 + level,
          icon: `xiulian_${practiceIcons[step - 1]}`,
          attr: json([attribute(practiceAttributes[step - 1]!, 25 * (level + 1))]),
          costs: json([[3, 30_000_002, 5 * (level + 1)]]),
        })),
      ).flat(),
    ),
  ),
  t_hero_artifact_resonate: numbered(
    families.flatMap(({ subType }) =>
      range(4, 7, color => ({
        subType,
        color,
        attr: json([attribute(1, 30 * (color - 3)), attribute(2, 30 * (color - 3))]),
      })),
    ),
  ),
  t_hero_halo: numbered([
    ...[...raceHalos, ...professionHalos].map(({ type, subType, value, count, img }) => ({
      haloType: 1,
      type,
      subType,
      img,
      ...Object.fromEntries(range(1, 6, slot => [`slot${slot}`, slot <= count ? value : ''])),
      attr: json([
        [1, 20 * count],
        [2, 25 * count],
      ]),
    })),
    ...chessHalos,
  ]) as never,
  t_attribute_desc: Object.fromEntries(
    shownAttributes.map(([shortDesc, desc, type = 0], index) => [
      type || index + 1,
      { type: type || index + 1, isShow: 1, priority: index, shortDesc, desc },
    ]),
  ),
  /** What is told of a hero that waits behind an event of the map. */
  t_guide_hero_show: {
    [heroCode(8)]: {
      desc1: '放下王冠的那一夜，他带走了整座王城的剑。',
      desc2: '小心：他每次倒下都会再站起来一次。',
    },
    [heroCode(11)]: { desc1: '裂隙里走出来的影子，脚印至今还在燃烧。', desc2: '小心：他最先攻击后排。' },
  },
};
