import { byCell, json, numbered, range, type Tables } from './table.ts';

/** Name, race, profession, quality of the tier; numbers as in the names of the pictures. */
const heroes = [
  ['洛岚', 1, 1, 1, '守卫灯塔的剑士，剑光所至，黑夜退散。'],
  ['赤炎', 1, 1, 3, '脾气像火一样烈，斧头比脾气更烈。'],
  ['青禾', 3, 5, 5, '来自麦浪尽头的枪手，从不迷路。'],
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

export const firstStar = 5;
export const lastStar = 13;

export const heroCode = (hero: number, star = firstStar): number => 40_000_000 + hero * 1000 + star;

const pictureNumber = (hero: number) => String(hero).padStart(3, '0');

const allForms = heroes.flatMap(([name, race, profession, tier, desc], index) =>
  range(firstStar, lastStar, star => {
    const hero = index + 1;
    return {
      code: heroCode(hero, star),
      name,
      desc,
      race,
      profession,
      tier,
      subType: hero,
      initStar: star,
      color: Math.min(7, star - 1),
      maxLevel: 100 + (star - firstStar) * 20,
      avatar: `head_${pictureNumber(hero)}_${star < 7 ? 1 : star < 10 ? 2 : 3}`,
      icon: `head_${pictureNumber(hero)}_1`,
      model: `hero_${pictureNumber(hero)}_0${star < 10 ? 1 : 2}`,
      voice: '',
      normalSkill: 1001,
      actSkill: 1100 + ((hero - 1) % 6),
      posSkill1: 1201,
      posSkill2: 1202,
      posSkill3: 1203,
      talentScore: json(range(1, 6, axis => 45 + ((hero * 17 + axis * 23 + star) % 55))),
      baseAttr: json([
        [1, 100_000 * (1200 + hero * 31 + star * 160)],
        [2, 100_000 * (9800 + hero * 210 + star * 1400)],
        [3, 100_000 * (700 + hero * 13 + star * 90)],
        [4, 100_000 * (160 + ((hero * 7) % 60))],
      ]),
    };
  }),
);

const skills = [
  ['重击', '对前排敌人造成120%攻击的伤害', 'skill_icon_1', 1],
  ['烈焰风暴', '对全体敌人造成90%攻击的伤害，并使其灼烧两回合', 'skill_icon_2', 1],
  ['守护誓言', '为全体队友附加可吸收伤害的护盾，持续两回合', 'skill_icon_3', 1],
  ['治愈之光', '为生命最低的三名队友恢复生命', 'skill_icon_4', 1],
  ['寒冰箭雨', '对后排敌人造成160%攻击的伤害，有概率冰冻目标', 'skill_icon_5', 1],
  ['雷霆万钧', '对随机四名敌人造成180%攻击的伤害', 'skill_icon_6', 1],
] as const;

const passives = [
  ['坚韧', '受到的伤害降低10%', 'skill_icon_3'],
  ['锐利', '暴击率提高15%，暴击时恢复少量怒气', 'skill_icon_1'],
  ['余烬', '每次出手后提高自身5%的攻击，最多叠加五层', 'skill_icon_2'],
] as const;

export const heroTables: Tables = {
  t_hero: byCell('code', allForms),
  t_hero_model_offset: Object.fromEntries(
    range(1, 20, hero => [`hero_${pictureNumber(hero)}_01`, { scale: 0.62, x: 0, y: 0 }]),
  ),
  t_creep: Object.fromEntries(range(1, 20, creep => [creep, { id: creep, heroId: heroCode(creep) }])),
  t_skill_base: {
    1001: {
      name: '普通攻击',
      desc: '对单个敌人造成100%攻击的伤害',
      level: 1,
      skillType: 1,
      iconName: 'skill_icon_1',
      action: 'gongji',
    },
    ...Object.fromEntries(
      skills.map(([name, desc, iconName, skillType], i) => [
        1100 + i,
        { name, desc, level: 1, skillType, iconName, action: 'gongji' },
      ]),
    ),
    ...Object.fromEntries(
      passives.map(([name, desc, iconName], i) => [
        1201 + i,
        { name, desc, level: 1, skillType: 2, iconName },
      ]),
    ),
  },
  t_hero_defend: numbered(range(1, 20, subType => ({ subType, level: 1, skills: json([1201, 1202]) }))),
  t_pet: byCell('code', [
    {
      code: 100_000_001,
      name: '团团',
      avatar: 'pet_1',
      model: 'pet_1',
      subType: 1,
      color: 4,
      desc: '圆滚滚的伙伴',
      skillUnlock: '[]',
    },
    {
      code: 100_000_002,
      name: '焰尾',
      avatar: 'pet_2',
      model: 'pet_2',
      subType: 2,
      color: 5,
      desc: '尾巴上有一簇小火苗',
      skillUnlock: '[]',
    },
    {
      code: 100_000_003,
      name: '角角',
      avatar: 'pet_3',
      model: 'pet_3',
      subType: 3,
      color: 6,
      desc: '脾气很好，角很硬',
      skillUnlock: '[]',
    },
  ]),
  t_magical: byCell('code', [
    { code: 120_000_001, name: '晨曦之翼', model: 'shenqi_1', color: 5, initAttr: json([[1, 10_000_000]]) },
    { code: 120_000_002, name: '潮汐权杖', model: 'shenqi_2', color: 6, initAttr: json([[2, 90_000_000]]) },
    { code: 120_000_003, name: '海王戟', model: 'shenqi_3', color: 7, initAttr: json([[3, 8_000_000]]) },
  ]),
  t_hero_equip: byCell(
    'code',
    ['武器', '头盔', '铠甲', '战靴'].flatMap((kind, type) =>
      range(1, 7, color => ({
        code: 80_000_000 + (type + 1) * 100 + color,
        name: `${['朴素', '精良', '蔚蓝', '暗紫', '炽橙', '绯红', '鎏金'][color - 1]}${kind}`,
        type: type + 1,
        color,
        icon: ['equip_wuqi', 'equip_toukui', 'equip_kaijia', 'equip_xiezi'][type]!,
        desc: '值得信赖的装备',
        starLevel: 0,
        suitType: color,
        professionSuit: 0,
        baseAttr: json([[type === 0 ? 1 : 2, 100_000 * color * 60]]),
      })),
    ),
  ),
  t_hero_artifact: byCell(
    'code',
    range(1, 3, kind => ({
      code: 90_000_000 + kind,
      name: ['辉光圣杯', '先知水晶', '荆棘光环'][kind - 1],
      type: 1,
      subType: kind,
      sectionLevel: 0,
      color: 3 + kind,
      icon: `shengwu_${kind}`,
      desc: '古老的圣物',
    })),
  ),
  t_treasure: {
    0: {
      code: 110_000_001,
      name: '星辉吊坠',
      type: 1,
      level: 0,
      color: 5,
      icon: 'baowu_1',
      putOnLevel: 60,
      skillAttr: '[]',
      desc: '随佩戴者一同成长',
    },
  },
  t_hero_derma: byCell('code', [
    {
      code: 140_000_001,
      name: '洛岚·夜宴',
      avatar: 'head_001_3',
      model: 'hero_001_02',
      heroCode: heroCode(1),
    },
  ]),
};
