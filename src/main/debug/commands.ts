import { tell } from '../../app/tell.ts';
import { facade, notify } from '../../app/AppFacade.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { GameRootLayer } from '../../app/GameRootLayer.ts';
import { layers } from '../../app/layers.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { ask } from '../../app/messages.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { ComponentUtils, TouchUtils } from '../../app/touch.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { EExpType, EPropertyType } from '../../data/enums/economy.ts';
import { GuideConditionSubType } from '../../data/enums/guide.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { classByName } from '../../engine/classes.ts';
import type { DisplayObject } from '../../engine/display/DisplayObject.ts';
import { parseJson } from '../../engine/json.ts';
import { Tween } from '../../engine/tween.ts';
import type { Requests } from '../../gen/messages.ts';
import { GameMgr } from '../../net/GameMgr.ts';
import { StoryView } from '../guide/stories.ts';

/** A name; a text field says so, and may start with a text. */
type Input = string | readonly [name: string, kind: 'string', start?: string];

export interface Command {
  title: string;
  inputs?: readonly Input[];
  /** Leaves the fields as they are. */
  keeps?: boolean;
  run(values: any, panel: { close(): void }): unknown;
}

type Test = keyof Requests['test'] & string;

/** A refusal is told where all replies to testers arrive. */
const request = (message: Test, body: object = {}): Promise<any> =>
  ask('test', message, body, { noErrTips: true });

/** Sends one message; its fields are the inputs. */
const send = (title: string, message: Test, ...inputs: Input[]): Command => ({
  title,
  inputs,
  run: values => request(message, values),
});
/** The same for a single number that the message calls `num`. */
const sendNum = (title: string, message: Test, input = 'num'): Command => ({
  title,
  inputs: [input],
  run: values => request(message, { num: values[input] }),
});
const own = (message: Test, ...inputs: Input[]): Command => send(message, message, ...inputs);
const closing =
  (run: (values: any) => unknown): Command['run'] =>
  (values, panel) => {
    panel.close();
    return run(values);
  };

const TAP_LOG = 'GUIDE_COMP_GET';
const KING = 41_000_001;

/** Everything that a strong player has, by the number that is typed. */
const packs: Record<string, () => void> = {
  1: () => {
    for (const [code, { type }] of Object.entries(Config.getHeroArtifactConfig()))
      void request('addHeroArtifact', { code: Number(code), num: type === 2 ? 100_000 : 1 });
  },
  2: () => {
    for (const code of Object.keys(Config.getHeroEquipConfig()))
      void request('addHeroEquip', { code: Number(code), num: 1 });
  },
  3: () => {
    for (const code of Object.keys(Config.getHeroTreasureConfig()))
      void request('addTreasure', { code: Number(code), num: 1 });
    for (const code of [9, 10, 11, 12]) void request('addItem', { code: 30_000_000 + code, num: 100 });
  },
  9: () => {
    void request('addHeroNew', { code: KING, num: 1 });
    for (const code of [1, 2, 3, 4, 5])
      void request('addItem', { code: 30_000_000 + code, num: 100_000_000 });
    for (const code of [1, 2]) void request('addMoney', { code, num: 100_000_000 });
  },
};

async function placeKing(): Promise<void> {
  const reply = await request('addHeroNew', { code: KING, num: 1 });
  const uuid = reply?.clientReward?.heros?.[0]?.uuid;
  const free = [1, 2, 3, 4, 5, 6].find(slot => !GameMVC.heroPy.heroAt(slot));
  if (uuid && free) await GameMVC.heroPy.HeroPutOn({ uuid, pos: free });
}

async function fillTeam(): Promise<void> {
  const { heroPy } = GameMVC;
  const slots = [1, 2, 3, 4, 5];
  const placed = new Set([...slots, 6].map(slot => heroPy.heroAt(slot)?.uuid));
  const free = [...heroPy.allHeroByUuid.keys()].filter(uuid => !placed.has(uuid)).slice(0, 5);
  for (const pos of slots.filter(slot => !heroPy.heroAt(slot))) {
    const uuid = free.pop();
    if (uuid) await heroPy.HeroPutOn({ uuid, pos });
  }
}

function switchTapLog(): void {
  if (TouchUtils.hasGlobalTouch(TAP_LOG)) return TouchUtils.removeGlobalTouch(TAP_LOG);
  TouchUtils.addGlobalTouch(({ target }) => {
    console.log('当前点击target：', target, GameMVC.guidePy.checkComponentName(target as DisplayObject));
  }, TAP_LOG);
}

/** What developers and testers can do to the game and to their own player. */
export const PLUG_CONFIG: readonly Command[] = [
  { title: '关闭外挂界面', run: (_values, panel) => panel.close() },
  send('【测试】手动进入天梯赛', 'EnterHighLadder'),
  send('【测试】天梯赛加机器人', 'PeakWarAddRobot'),
  { title: '【测试入口】矿战', run: () => MainJumpConfig.jumpTo(MODULE.Manor) },
  { title: '显示服务器时间', run: () => notify(CN.MAIN_DEBUG_INFO_UPDATE, { serverTime: true }) },
  send('风暴战场添加机器人外挂', 'AddStormWarRobot'),
  {
    title: '上报性能信息',
    run: closing(() => {
      for (const target of Tween.targets())
        if ('stage' in target && !target.stage) Tween.removeTweens(target);
      Utils.DragonBoneTools.dbStatus();
    }),
  },
  {
    title: '_d',
    inputs: [['name', 'string']],
    run: ({ name }) => tell(ComponentUtils.getComponentByName(name) ? 'Done.' : '无效控件名'),
  },
  { title: '战斗测试', run: closing(() => MainJumpConfig.jumpTo('FIGHT_TEST', false, { type: 1 })) },
  { title: '打开战斗跳过', run: () => (GameMVC.fightPy.forceCanSkip = true) },
  {
    title: '【快捷操作】一堆经验',
    run: () => Object.values(EExpType).forEach(code => request('addExp', { code, num: 999_999_999 })),
  },
  {
    title: '【快捷操作】一堆钱',
    run: () => Object.values(EPropertyType).forEach(code => request('addMoney', { code, num: 999_999_999 })),
  },
  {
    title: '【快捷操作】\n1:全套神器\n2:全套装备\n3:全套宝物+宝石\n9:王+一堆培养材料+经验',
    inputs: [['type', 'string']],
    run: ({ type }) => Object.hasOwn(packs, type) && packs[type]!(),
  },
  { title: '【快捷操作】直接上王', run: placeKing },
  {
    title: '【快捷操作】全套N星英雄',
    inputs: ['N'],
    run: ({ N }) =>
      Object.values(Config.allHeroConfig())
        .filter(({ initStar }) => initStar === N)
        .forEach(({ code }: any) => request('addHeroNew', { code, num: 1 })),
  },
  send('【快捷操作】一键英雄999', 'UpHeroMax'),
  send('【快捷操作】冒险进入下一层', 'EnterNextLayer'),
  send('【快捷操作】冒险进入上一层', 'EnterPreLayer'),
  send('【快捷操作】完成冒险主线任务', 'RiskTaskUnlock'),
  {
    title: '提取当前窗口条件配置',
    run: closing(() =>
      console.log(
        JSON.stringify([GuideConditionSubType.VIEW_STACK, [GameRootLayer.gameLayer.getViewStackJsonStr()]]),
      ),
    ),
  },
  own('addExp', 'code', 'num'),
  own('addMoney', 'code', 'num'),
  own('addItem', 'code', 'num'),
  own('AddVestageItem', 'code', 'num'),
  {
    title: '测试跳转',
    inputs: ['jumpModule'],
    run: closing(({ jumpModule }) => MainJumpConfig.jumpTo(jumpModule)),
  },
  send('封印BOOS完成任务', 'AutoAccountTaskPro'),
  own('AddAttr', 'pos', ['attrs', 'string']),
  own('UpdateZoneBossPro', 'type', 'value'),
  own('ZoneBossAutoNextRound'),
  own('SetVipLevel', 'level'),
  own('SendSystemMail', ['key', 'string', '1'], ['propertys', 'string', '[]'], ['attachs', 'string', '[]']),
  own('addHeroNew', 'code', 'num'),
  own('addHeroEquip', 'code', 'num'),
  own('addHeroArtifact', 'code', 'num'),
  own('AddRiskMap', 'code', 'num'),
  own('riskUnlock'),
  {
    title: '协议测试',
    keeps: true,
    inputs: [
      ['pb1Str', 'string'],
      ['pb2Str', 'string'],
      ['jsonParams', 'string', '{}'],
    ],
    run: ({ pb1Str, pb2Str, jsonParams }) => ask(pb1Str, pb2Str, parseJson(jsonParams)),
  },
  {
    title: '铁匠铺',
    inputs: ['num'],
    run: async ({ num }) => {
      const reply: any = await ask('smithy', 'SmithyForgeIron', { num });
      if (reply) GameMVC.backpackPy.handleClientReward(reply.rewardPreview);
    },
  },
  {
    title: '特效测试',
    inputs: [
      ['fileName', 'string'],
      ['actionName', 'string'],
    ],
    run: closing(({ fileName: effectName, actionName }) =>
      Utils.DragonBoneTools.playOnce({ effectName, actionName, parent: layers.maskLayer }),
    ),
  },
  {
    title: '开场动画测试',
    run: closing(() => PopUpManager.addPopUp({ obj: new (classByName('StartAnimation'))(), effectType: 0 })),
  },
  { title: '自走棋战斗测试', run: closing(() => MainJumpConfig.jumpTo('FIGHT_TEST', false, { type: 2 })) },
  {
    title: '对话框测试',
    inputs: ['storyId', 'questionId'],
    run: ({ storyId, questionId }) => {
      const story = new StoryView({ storyId, questionId, cb: () => {} });
      PopUpManager.addPopUp({ obj: story, effectType: story.popActionType() });
    },
  },
  { title: '新手.获取控件名', run: switchTapLog },
  sendNum('部落争霸增加积分', 'AddTribeBattleIntegral', 'grade'),
  {
    title: '自走棋战斗恢复正常速度',
    run: () => (GameMVC.zzqPy.debug_slowFight = true),
  },
  sendNum('自走棋加钱', 'AddWchessMoney'),
  send('自走棋加英雄', 'AddWchessHero', 'code', 'num'),
  sendNum('自走棋增加段位积分', 'AddWchessGrade', 'grade'),
  send('自走棋成就奖杯', 'DoneWchessAchieve', 'code', 'tp', 'key'),
  sendNum('矿战增加行动力', 'AddManorWalkNum'),
  send('矿战刷新矿', 'RefreshManor'),
  send('矿战增加机器人', 'AddManorRobot', 'guildId', 'num'),
  { title: '【测试】部落争霸开启', run: async () => (await request('OpenTribeBattle')) && tell('已开启') },
  { title: '【测试】部落争霸关闭', run: async () => (await request('CloseTribeBattle')) && tell('已关闭') },
  sendNum('公会副本挑战次数', 'AddGuildTranscriptChallengeNum'),
  {
    title: '遗迹探险指定步数',
    inputs: ['stepNum'],
    run: async ({ stepNum }) => {
      const reply = await ask('challenge', 'ThrowDice', { stepNum });
      if (reply) facade().updateView('HeroChallengeMediator', 'MAIN', reply);
    },
  },
  {
    title: '设置排行榜数据拉取延迟',
    inputs: ['sec'],
    run: ({ sec }) => Object.assign(GameMVC.rankPy, { REFRESH_INTERVAL: sec }),
  },
  send('【快捷操作】英雄挑战模式切换', 'HeroChallengeNextModel'),
  sendNum('【快捷操作】英雄挑战跳关', 'HeroChallengeJump', 'level'),
  sendNum('【快捷操作】组队副本跳关', 'SetTeamExpeditionNum', 'level'),
  sendNum('【快捷操作】爬塔跳关', 'setChampionNum', 'level'),
  send('【快捷操作】勇士令状切章节', 'DoneAllNewBraveBookTasks'),
  {
    title: '【快捷操作】触发魔神',
    run: async () => (await request('TriggerDemon')) && GameMVC.guajiPy.demons.GetDemonList(),
  },
  send('【快捷操作】成就加进度', 'HandleUpdateProgress', 'taskSubType', 'taskKey'),
  send('【快捷操作】自走棋提前结束', 'FinishWchess'),
  send('【组队竞技】time', 'TeamArenaChangeDt'),
  send('【组队竞技】生成队伍', 'EnrollTeamArena'),
  send('【组队竞技】拉人', 'TeamArenaRandomMember'),
  {
    title: '模块解锁',
    inputs: ['moduleId'],
    run: ({ moduleId }) => {
      Utils.UnlockMgr.forceChangeUnlockInfo(moduleId, true);
      return request('UnlockModule', { moduleId });
    },
  },
  {
    title: '深渊巢穴开启地图配置模式',
    inputs: ['mapID'],
    run: ({ mapID }) => notify(CN.DEEP_NEST_SETPOSBYWAIGUA, { mapId: Number(mapID) }),
  },
  {
    title: '微信分享测试',
    inputs: ['type'],
    run: ({ type }) => GameMVC.activityMed.showViewByCode(43, { type }),
  },
  { title: '模拟超时', run: () => ask('risk', 'LayerInfoP' as never) },
  sendNum('【快捷操作】钻石乐透加次数', 'AddDiamondLotteryCount'),
  { title: '显示开服天数', run: () => tell(`${Utils.TimerManager.getServerOpenDays()}天`) },
  { title: '空阵位上阵英雄', run: fillTeam },
  {
    title: '模拟报错',
    run: () => {
      throw new Error('模拟报错');
    },
  },
  { title: '重启游戏', run: () => GameMgr.restart() },
  send('清空英雄', 'ClearHeroBag'),
];
