import { EPropType } from '../../src/data/enums/economy.ts';
import { EActivityType } from '../../src/data/enums/EActivityType.ts';
import { MODULE } from '../../src/data/enums/MODULE.ts';
import type { Row } from '../../src/data/tables.ts';
import { equipCode, relicCode } from './gear.ts';
import { farmItems } from './farm.ts';
import { headOf, heroCode, heroNames } from './heroes.ts';
import { spirits } from './spirits.ts';
import { byCell, json, numbered, range, type Tables } from './table.ts';

/** What is looked at, and no more. */
const plain = { race: 0, effect: '', effectEx: '', showInPropWarehouse: 1 };

interface Item extends Row<'t_item'> {
  id: number;
  desc: string;
  useType: number;
  isSellable?: number;
  sellRewards?: string;
}

const P = EPropType;
const item = (
  id: number,
  name: string,
  icon: string,
  color: number,
  desc: string,
  more: Partial<Item> = {},
): Item => ({
  id: 30_000_000 + id,
  name,
  icon,
  color,
  desc,
  type: P.EPropTypeGemeral,
  useType: 0,
  ...plain,
  ...more,
});

const box = (...contents: (readonly [number, number, number])[]) => ({ useType: 1, effect: json(contents) });

const money: readonly (readonly [name: string, icon: string, color: number, desc: string])[] = [
  ['钻石', 'money_zuanshi', 5, '稀有的通用货币，几乎什么都能买到'],
  ['金币', 'money_jinbi', 4, '最常用的货币，升级和打造都离不开它'],
  ['竞技币', 'money_jingji', 4, '在竞技场中获得，可在竞技商店使用'],
  ['公会贡献', 'money_gonghui', 4, '为公会出力的证明，可在公会商店使用'],
  ['首领荣誉', 'money_jingji', 4, '挑战首领获得'],
  ['排位荣誉', 'money_jingji', 5, '在排位赛中获得'],
  ['排位积分', 'money_jingji', 3, '排位赛的积分'],
  ['远征币', 'money_yuanzheng', 4, '在远征中获得，可在远征商店使用'],
  ['积分', 'money_jingji', 3, '可在积分商店使用'],
  ['组队币', 'money_zudui', 4, '在组队副本中获得'],
  ['友情点', 'money_youqing', 3, '好友之间互相赠送，可用来召唤英雄'],
  ['魂晶', 'money_fenjie', 4, '分解英雄获得，可在分解商店使用'],
  ['时空碎片', 'money_fenjie', 5, '来自时空之门'],
  ['星币', 'money_jinbi', 4, '活动货币'],
  ['矿石币', 'money_gonghui', 4, '在矿战中获得'],
  ['部落币', 'money_gonghui', 4, '部落争霸中获得'],
  ['巅峰币', 'money_jingji', 5, '在巅峰竞技中获得'],
  ['银币', 'money_nongchang', 3, '公会农场的货币'],
  ['新春币', 'money_meili', 4, '新春活动的货币'],
];

const experience = ['角色经验', 'VIP经验', '公会经验', '勇士令经验', '令状等级', '狂欢经验'];

export const itemTables: Tables = {
  t_property_color: numbered([
    ...money.map(([name, icon, color, desc], index) => ({
      type: 1,
      code: index + 1,
      name,
      icon,
      color,
      desc,
      shortDesc: desc,
    })),
    ...experience.map((name, index) => ({
      type: 2,
      code: index + 1,
      name,
      icon: 'money_jingyan',
      color: 3,
      desc: `增加${name}`,
      shortDesc: name,
    })),
  ]),
  t_item: byCell('id', [
    item(1, '经验水晶', 'item_yaoshui_1', 3, '英雄升级的材料，融在瓶中的水晶，喝下去就能感到力量涌动'),
    item(2, '升阶石', 'item_jinjieshi', 4, '英雄升阶的材料，蕴含着古老的意志'),
    item(3, '升星石', 'item_shengxingshi', 5, '英雄升星的材料，摸起来还有余温'),
    item(4, '精炼药剂', 'item_yaoshui_2', 4, '装备附魔的材料'),
    item(5, '淬炼石', 'item_cuilianshi', 4, '装备淬炼的材料'),
    item(6, '普通召唤券', 'item_zhaohuanquan', 3, '可在英雄召唤处进行一次普通召唤', {
      useType: 4,
      effectEx: String(MODULE.HeroGaCha),
    }),
    item(7, '高级召唤券', 'item_zhaohuanquan_2', 5, '可在英雄召唤处进行一次高级召唤', {
      useType: 4,
      effectEx: String(MODULE.HeroGaCha),
    }),
    item(8, '改名卡', 'item_gaimingka', 4, '换个名字，换个心情'),
    item(9, '攻击宝石', 'item_baoshi_01', 4, '镶嵌在宝物上，提升攻击', { type: P.EPropTypeGem }),
    item(10, '生命宝石', 'item_baoshi_02', 4, '镶嵌在宝物上，提升生命', { type: P.EPropTypeGem }),
    item(11, '暴击宝石', 'item_baoshi_03', 4, '镶嵌在宝物上，提升暴击', { type: P.EPropTypeGem }),
    item(12, '格挡宝石', 'item_baoshi_04', 4, '镶嵌在宝物上，提升格挡', { type: P.EPropTypeGem }),
    item(13, '矿石袋', 'item_kuangshi', 2, '满满一袋金矿石，打开后换成金币', {
      type: P.EPropTypeFixedBox,
      ...box([1, 2, 20_000]),
    }),
    item(14, '冒险补给箱', 'item_baoxiang_1', 4, '打开获得冒险所需的补给', {
      type: P.EPropTypeFixedBox,
      ...box([1, 2, 50_000], [3, 30_000_001, 200], [1, 1, 20]),
    }),
    item(15, '精致宝箱', 'item_baoxiang_2', 5, '随机开出一件珍宝', {
      type: P.EPropTypeRandomBox,
      ...box([3, 30_000_002, 50], [3, 30_000_003, 20], [9, relicCode(2, 5), 1]),
    }),
    item(16, '自选宝箱', 'item_baoxiang_3', 6, '打开后可自选一份奖励', {
      type: P.EPropTypeSelectBox,
      ...box([3, 30_000_003, 30], [3, 30_000_007, 5], [1, 1, 300], [8, equipCode(1, 6), 1]),
    }),
    item(17, '历练书', 'item_zhaohuanquan', 4, '阅读后获得角色经验', {
      type: P.EPropTypeFixedBox,
      ...box([2, 1, 500]),
    }),
    item(18, '旧铁块', 'item_tiekuang', 1, '看起来没什么用，也许能卖几个金币', {
      isSellable: 1,
      sellRewards: json([[1, 2, 100]]),
    }),
    item(90, '风暴积分', 'money_jingji', 4, '在风暴战场中获胜后获得，决定名次', {
      type: P.EPropTypeStormWarScore,
    }),
    item(19, '棋手头像', 'item_xiangqi', 5, '获得后可在头像中更换', {
      type: P.EPropTypeAvatar,
      effectEx: '1',
    }),
    item(20, '灯火头像框', 'touxiangkuang_02', 5, '获得后可在头像框中更换', {
      type: P.EPropTypeFrame,
      effectEx: '1',
    }),
    item(21, '体力餐', 'item_tili', 3, '热气腾腾，吃饱了再上路，还能长些见识', {
      type: P.EPropTypeFixedBox,
      ...box([2, 1, 100]),
    }),
    item(22, '英雄重生石', 'item_shengxingshi', 6, '在英雄祭坛使用，令11星及以上的英雄重生'),
    item(23, '时空契约', 'item_zhaohuanquan_2', 6, '可在时空之门召唤指定种族的英雄', {
      useType: 4,
      effectEx: String(MODULE.StarDoor),
    }),
    item(24, '命运之骰', 'item_shaizi', 4, '在遗迹中投掷，走到哪里由它说了算'),
    ...spirits.map((name, index) =>
      item(31 + index, name, 'item_yinghun', 3 + ((index + 1) % 4), '铭刻着往事的英魂', {
        type: P.EPropTypeHeroSpirit,
        race: index + 1,
      }),
    ),
    item(46, '英魂精华', 'item_yinghun', 4, '分解英魂获得'),
    item(61, '圣物洗练石', 'item_xilianshi', 4, '唤醒圣物中沉睡的属性'),
    item(62, '重铸石', 'item_chongzhushi', 5, '将圣物洗炼出的属性全部重来'),
    item(63, '华服券', 'item_huafuquan', 6, '裁缝铺的预约，可为英雄换上新装'),
    item(27, '精铁锭', 'item_tiekuang', 3, '铁匠铺打造装备的材料'),
    item(711, '宠物口粮', 'item_tiangao', 3, '宠物升级的材料，香得路人也会停下脚步'),
    item(712, '驯兽铃', 'item_xunshouling', 4, '宠物进阶的材料，铃声能传三里'),
    item(713, '灵犀草', 'item_lingxicao', 4, '宠物技能升级的材料'),
    item(714, '兽蛋', 'item_shoudan', 5, '抱在怀里暖一暖，就能听见里面的动静'),
    item(721, '星陨铁', 'item_xingyuntie', 4, '神器升级的材料，落地时还是滚烫的'),
    ...['晨曦', '潮汐', '海神'].map((name, index) =>
      item(722 + index, `${name}残片`, `shenqi_${index + 1}`, 5 + index, '集齐后可唤醒沉睡的神器'),
    ),
    item(701, '荣誉徽记', 'item_huiji', 4, '王城颁发的徽记，用来激活称号'),
    item(702, '驭兽缰绳', 'item_jiangsheng', 4, '结识新坐骑、提升坐骑星级的材料'),
    item(703, '上等草料', 'item_caoliao', 3, '坐骑升级的材料，闻起来像夏天'),
    item(704, '流光锦缎', 'item_jinduan', 4, '缝制新时装的材料'),
    item(705, '金丝线', 'item_sixian', 3, '时装升级的材料'),
    item(706, '天赋之书', 'item_tianfushu', 4, '学习和提升主角天赋的材料'),
    item(802, '许愿币', 'item_xuyuanbi', 5, '投进转盘，或者挂上许愿树'),
    item(811, '砸蛋锤', 'item_chuizi', 4, '轻轻一敲，惊喜就会跳出来'),
    item(803, '勇士钥匙', 'item_yaoshi', 5, '打开勇士宝藏的钥匙'),
    item(804, '红窗花', 'item_jianzhi', 4, '巧手剪成的窗花，用来装扮新房'),
    ...(
      [
        ['小银鲫', 'item_yu_1', 2, '湖里最常见的住客，煮汤很鲜'],
        ['翠尾鲈', 'item_yu_2', 3, '尾巴像一片新叶'],
        ['月光鳟', 'item_yu_3', 4, '只在月亮出来以后咬钩'],
        ['红锦鲤', 'item_yu_4', 5, '传说见到它的人一整天都有好运'],
        ['灯笼鮟鱇', 'item_yu_5', 6, '湖底的那盏灯，原来是它'],
      ] as const
    ).map(([name, icon, color, desc], index) => item(1071 + index, name, icon, color, desc)),
    ...(
      [
        ['蚯蚓', 'item_yuer_1', 2, '朴实的鱼饵'],
        ['香酥饵', 'item_yuer_2', 4, '闻起来人也想尝一口'],
        ['星光饵', 'item_yuer_3', 6, '稀有的鱼儿抵挡不住它的光'],
        ['竹鱼篓', 'item_yulou', 2, '能装十条鱼'],
        ['藤鱼篓', 'item_yulou', 4, '能装二十条鱼，盖子也更牢'],
        ['金丝鱼篓', 'item_yulou', 6, '能装三十条鱼，谁也别想伸手'],
        ['竹鱼竿', 'item_yugan', 2, '跟着守灯人多年的鱼竿'],
        ['白蜡鱼竿', 'item_yugan', 4, '轻巧有力，上鱼更快'],
        ['黄金鱼竿', 'item_yugan', 6, '一甩竿，鱼儿自己排队'],
      ] as const
    ).map(([name, icon, color, desc], index) => item(1081 + index, name, icon, color, desc)),
    item(1022, '鞭炮', 'item_bianpao', 4, '新春里最响亮的祝福，年兽听了就跑'),
    item(1056, '船桨', 'item_chuanjiang', 4, '多划一桨，龙舟就快一程'),
    item(1057, '蜜枣粽', 'item_zongzi_1', 3, '甜甜的蜜枣藏在糯米里，吃完浑身是劲'),
    item(1058, '豆沙粽', 'item_zongzi_2', 4, '细细的豆沙裹着桂花香，一口接一口'),
    item(1059, '鲜肉粽', 'item_zongzi_3', 5, '咸香的肉汁浸透每一粒米，力气大增'),
    item(801, '祈愿灯', 'item_qiyuandeng', 5, '点亮它，把愿望说给全城听'),
    ...farmItems.map(row => ({ ...plain, ...row })),
    ...heroNames.map((name, index) =>
      item(101 + index, `${name}碎片`, headOf(index + 1), 5, `集齐30个可合成${name}`, {
        type: P.EPropTypeChip,
        useType: 2,
        effectEx: 30,
        effect: json([[4, heroCode(index + 1), 1]]),
      }),
    ),
  ]),
  t_public_buy_cost: numbered(
    [
      MODULE.Champion,
      MODULE.GuildBoss,
      MODULE.GuildTranscript,
      MODULE.DailyFortress,
      MODULE.Arena,
      MODULE.ServerBoss,
      MODULE.WorldKing,
      MODULE.PeakWarFreedomChallenge,
      MODULE.PeakWarFreedomRefresh,
      MODULE.PeakWarHighLadderChallenge,
      MODULE.AbyssLair,
      MODULE.TribeBattleChallenge,
      MODULE.TribeBattleRevenge,
      MODULE.Activity + EActivityType.ZoneFishing,
      MODULE.ShopMystical,
      MODULE.ShopDecompose,
      MODULE.ShopHeroSpirit,
      MODULE.ShopTypeDoubleTwelve,
      MODULE.TouchGoldHand,
      MODULE.RiskQuickBattle,
    ].flatMap(type =>
      range(1, 10, num => ({
        type,
        num,
        costs: json([type === MODULE.ShopDecompose ? [1, 12, 10 * num] : [1, 1, 20 * num]]),
      })),
    ),
  ),
};
