import { beforeEach, expect, test, vi } from 'vitest';
import { facade } from '../../app/AppFacade.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { ComponentUtils } from '../../app/touch.ts';
import { viewStack } from '../../app/viewStack.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { TeamArenaStatus as S } from '../../data/enums/pvp.ts';
import { clock } from '../../engine/clock.ts';
import { settle, tap, texts } from '../../engine/testing.ts';
import type { CommonRankPanel } from '../../ui/ranks/panels.ts';
import { playGame } from '../../../sample/playGame.ts';

beforeEach(() => void vi.restoreAllMocks());

test('where teams would meet stands that there are none, and the groups of a new day come however late it is told', async () => {
  const game = await playGame();
  vi.spyOn(GameMVC.battleZoneArenaPy, 'getTeamArenaStatus').mockReturnValue(S.Adjust);
  const shown = async () => texts(await game.open('BattleZoneArenaMediator', 'MAIN'));
  expect(await shown()).toContain('本轮还没有分组');
  // From a Monday to the first day of the brackets.
  clock.sleep(8 * 86_400_000);
  await settle(1000);
  expect(await shown()).toContain('押注');
  facade().sendNotification(CN.GENERAL_PASS_DAY);
  await settle(1000);
  expect(await shown()).toContain('押注');
});

test('the brackets follow each news; that there are none is said once', async () => {
  let groups: object[] = [];
  const game = await playGame(undefined, body => ('groups' in body ? { groups } : body));
  vi.spyOn(GameMVC.battleZoneArenaPy, 'getTeamArenaStatus').mockReturnValue(S.Adjust);
  const view = await game.open('BattleZoneArenaMediator', 'MAIN');
  const hear = async () => {
    await settle(5000);
    await GameMVC.battleZoneArenaPy.GetBattleZoneArenaInfo();
    await settle();
  };
  await hear();
  expect(game.toasts()).toEqual([]);
  groups = [{ teams: [{ team: { id: 1, name: '晚风', members: [] } }] }];
  await hear();
  expect(texts(view)).toContain('晚风');
});

test.each([
  ['the matching day', S.MatchBattle, '晚风 击败 北桥'],
  ['the brackets', S.Battle, '胜'],
])(
  'who watches the battles of %s begin sees the results as soon as there are any',
  async (_day, phase, news) => {
    const teams = ['晚风', '北桥', '雨天', '灯塔'].map((name, index) => ({
      id: index + 1,
      name,
      members: [],
    }));
    const [challengerTeam, team] = teams;
    const record = { challengerTeamId: 1, teamId: 2, result: 1, challengerTeam, team };
    let isReady = false;
    const game = await playGame(undefined, body =>
      'groups' in body
        ? { groups: [{ teams: teams.map(one => ({ team: one, rank: isReady ? one.id : 5 })) }] }
        : 'total' in body && isReady
          ? { records: [record], total: 1 }
          : 'ranks' in body && !isReady
            ? { ranks: [] }
            : body,
    );
    vi.spyOn(GameMVC.battleZoneArenaPy, 'getTeamArenaStatus').mockReturnValue(phase);
    clock.sleep(8 * 3_600_000);
    const view = await game.open('BattleZoneArenaMediator', 'MAIN');
    expect(texts(view)).not.toContain(news);
    isReady = true;
    await settle(12_000);
    expect(texts(view)).toContain(news);
    expect(texts(view)).not.toContain('暂无排名');
    game.sent.length = 0;
    await settle(30_000);
    expect(game.sent.filter(([name]) => name.startsWith('teamArena'))).toEqual([]);
  },
);

test.each([
  ['who is in no team stands by name', {}, ['未上榜', '旅人', '0']],
  ['a team stands by its heads', { selfRank: { rank: 7, key: 12, team: { members: [] } } }, ['7', '12']],
])('below the ranking %s', async (_who, told, shown) => {
  const game = await playGame(undefined, body => ('ranks' in body ? { ranks: [], ...told } : body));
  await game.open('RankMediator', 'COMMON', { module: 'TEAM_ARENA_RANK' });
  expect(texts(GameMVC.rankMed.getSubView<CommonRankPanel>(3)!.gp_selfRank)).toEqual(shown);
});

test('after lost connections one reminder to enrol is there, not one for each', async () => {
  const game = await playGame(player => (player.level = 60));
  const enrolment = { status: S.Enroll, remainingTime: 3600, isOpen: true };
  vi.spyOn(GameMVC.battleZoneArenaPy, 'getOpenInfo').mockReturnValue(enrolment as never);
  vi.spyOn(GameMVC.battleZoneArenaPy, 'isEnrolled').mockReturnValue(false);
  for (let times = 0; times < 2; times++) {
    await game.disconnect();
    await settle(3000);
  }
  const isReminder = (name: string) => name === 'BattleZoneEnrollSkin';
  expect(viewStack.current().panelLayer.filter(isReminder)).toHaveLength(1);
  // It ends with the enrolment, also if the phone slept meanwhile.
  clock.sleep(3_600_000);
  await settle(1000);
  expect(viewStack.current().panelLayer.filter(isReminder)).toEqual([]);
});

test('teams of the arena are found by ids of any length, those of the expedition by what 32 bits hold', async () => {
  const game = await playGame();
  const { battleZoneArenaPy, teamExpePy } = GameMVC;
  for (const store of [battleZoneArenaPy, teamExpePy])
    for (const text of ['4294967295', '4294967296', '99999999999999999999']) await store.Search(text);
  expect(game.sent).toEqual([
    ['teamArena.SearchTeam', { id: 4_294_967_295 }],
    ['teamArena.SearchTeam', { id: 4_294_967_296 }],
    ['teamExpedition.SearchTeam', { id: 4_294_967_295 }],
  ]);
});

test('friends invited into a team that was left are free for the next one, also if the answer was lost', async () => {
  const game = await playGame(player => (player.level = 60));
  const { battleZoneArenaPy, friendPy } = GameMVC;
  await battleZoneArenaPy.Create('守夜人');
  friendPy.addInviteHistory(MODULE.TeamArena, 7);
  await battleZoneArenaPy.GetBattleZoneArenaInfo();
  expect(friendPy.getInviteHistory(MODULE.TeamArena)).toEqual([7]);
  game.holdReplies();
  void battleZoneArenaPy.Quit();
  await game.disconnect();
  await settle(3000);
  expect(battleZoneArenaPy.isInTeam()).toBe(false);
  expect(friendPy.getInviteHistory(MODULE.TeamArena)).toEqual([]);
});

test('the call to enrol ends with the enrolment, also for who stays in the city', async () => {
  await playGame(player => (player.level = 60));
  const { battleZoneArenaPy } = GameMVC;
  vi.spyOn(battleZoneArenaPy, 'isEnrolled').mockReturnValue(false);
  const status = vi.spyOn(battleZoneArenaPy, 'getTeamArenaStatus');
  const isCalled = async (phase: S) => {
    status.mockReturnValue(phase);
    await settle(16_000);
    return NoticeManager.isNoticeShow(NT.TEAM_ARENA_ENROLL);
  };
  expect([await isCalled(S.Enroll), await isCalled(S.Wait)]).toEqual([true, false]);
});

test('the panel of a new team, or the hall after one was left, does not follow the player elsewhere', async () => {
  const game = await playGame(player => (player.level = 60));
  vi.spyOn(GameMVC.battleZoneArenaPy, 'getTeamArenaStatus').mockReturnValue(S.Enroll);
  vi.spyOn(GameMVC.battleZoneArenaPy, 'isEnrolled').mockReturnValue(true);
  const { battleZoneArenaPy } = GameMVC;
  if (battleZoneArenaPy.isInTeam()) await battleZoneArenaPy.Quit();
  const openAfter = async (ask: () => void, stays: boolean) => {
    const answer = game.holdReplies();
    ask();
    if (!stays) MainJumpConfig.jumpTo('GUAJI');
    await answer();
    await settle(1000);
    const shown = viewStack.current().panelLayer.filter(name => name.startsWith('CommonJiJie'));
    await game.clear();
    MainJumpConfig.jumpTo('CITY');
    await settle(1000);
    return shown;
  };
  for (const stays of [true, false]) {
    const hall = await game.open('BattleZoneArenaMediator', 'JIJIE_CENTER');
    hall.showCreatePanel();
    await settle(600);
    const create = () => tap(ComponentUtils.getComponentByName('CommonJiJieTeamCreatePanelSkin#btn_create')!);
    expect(await openAfter(create, stays)).toEqual(stays ? ['CommonJiJieMyTeamPanelSkin'] : []);
    const own = await game.open('BattleZoneArenaMediator', 'JIJIE_MY_TEAM');
    expect(await openAfter(() => tap(own.btn_disband), stays)).toEqual(
      stays ? ['CommonJiJieCenterPanelSkin'] : [],
    );
  }
});
