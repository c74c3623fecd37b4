import { beforeEach, expect, test, vi } from 'vitest';
import '../../gen/widgets.ts';
import { CN } from '../../app/CN.ts';
import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { startShell } from '../../app/testing.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import type { EventVO } from '../../data/vo/maps.ts';
import { resources } from '../../engine/resources.ts';
import { layers } from '../../app/layers.ts';
import { advance, settle, tap } from '../../engine/testing.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import { TileMap } from '../../map/engine/TileMap.ts';
import { TeamExpeJiJieCenterPanel } from './panels.ts';
import { numbersOf, titleOf } from './sections.ts';
import { TeamExpePy } from './TeamExpePy.ts';
import { TeamExpeView } from './TeamExpeView.ts';
import { stopsOf } from './TeamGate.ts';

loadGenerated();

const [ME, ANNA, BO, CARL] = [1, 2, 3, 4];
const names = ['', 'Me', 'Anna', 'Bo', 'Carl'];

let store: TeamExpePy;
let told: string[];
const replies: Record<string, (body: any) => object | undefined> = {};

const teamOf = (leader: number, ...members: number[]) => ({
  id: 9,
  leader,
  members: [leader, ...members].map(playerId => ({ baseInfo: { playerId, name: names[playerId] } })),
});
const info = (sectionId: number, team?: object, limit = 99) =>
  ({ sectionId, helpTime: 1, targeted: [], ...(team && { teamInfo: { team, sectionId: limit } }) }) as never;

beforeEach(() => {
  vi.restoreAllMocks();
  startShell();
  const section = (id: number) => ({
    id,
    chapterId: Math.ceil(id / 5),
    name: `${id}`,
    type: 1,
    sectionLocation: `[${id % 5},0]`,
  });
  const chapter = (id: number, unlockLv: number) => ({ id, name: `C${id}`, unlockLv, theme: 1, w: 5, h: 1 });
  Object.assign(Config.pack, {
    t_team_expedition: Object.fromEntries(Array.from({ length: 11 }, (_, at) => [at + 1, section(at + 1)])),
    t_team_chapter: { 1: chapter(1, 1), 2: chapter(2, 1), 3: chapter(3, 30) },
    t_team_rewards: {},
    t_const: { MaxTeamExpeditionHelpRewardTime: { constValue: '5' } },
  });
  told = [];
  vi.spyOn(Utils.MsgUtils, 'addMidMsg').mockImplementation((text: any) => void told.push(text));
  vi.spyOn(Utils.UnlockMgr, 'checkPass').mockReturnValue({ allow: true } as never);
  vi.spyOn(Utils.Socket, 'send').mockImplementation((async (_package: string, name: string, body: object) =>
    replies[name]?.(body)) as never);
  GameMVC.loginPy = { loginGameVO: {}, isSelf: (id: number) => id === ME } as never;
  GameMVC.playerPy = { playerInfoVO: { level: 10 } } as never;
  GameMVC.fightPy = { isInFight: false, queueExceExitCB() {} } as never;
  GameMVC.friendPy = { clearInviteHistory() {} } as never;
  store = GameMVC.teamExpePy = new TeamExpePy();
});

test.each([
  [
    'comers are named',
    teamOf(ME),
    teamOf(ME, ANNA, BO),
    ['Anna', 'Bo'].map(name => `${name} 加入了你的"组队副本"队伍`),
  ],
  ['a new leader hears only that', teamOf(ANNA, ME), teamOf(ME, ANNA, CARL), ['你已经成为"组队副本"队长']],
  [
    'whoever has no team any more was sent away',
    teamOf(ANNA, ME),
    undefined,
    ['你已经被踢出"组队副本"队伍了'],
  ],
  ['members needn’t know who else comes', teamOf(ANNA, ME), teamOf(ANNA, ME, BO), []],
  ['who was in no team knows why there is one', undefined, teamOf(ME), []],
])('news of the team: %s', (_name, before, after, expected) => {
  store.updateInfo(info(3, before));
  store.updateInfo(info(3, after), true);
  expect(told).toEqual(expected);
});

test('who leaves is not told that they were sent away', async () => {
  store.updateInfo(info(3, teamOf(ME, BO)));
  replies['QuitTeam'] = () => ({});
  await store.Quit();
  store.updateInfo(info(3), true);
  expect([told, store.isInTeam()]).toEqual([['你已退出了队伍'], false]);
});

test('applications light the dot of the leader whom they were sent to, and of nobody else', async () => {
  const isLit = () => NoticeManager.isNoticeShow(NT.TEAM_EXPE_APPLY_BTN);
  store.updateInfo(info(3, teamOf(ME, BO)));
  store.addApplyRecord({ member: { baseInfo: { playerId: ANNA } } });
  expect(isLit()).toBe(true);
  store.updateInfo(info(3, teamOf(BO, ME)), true);
  expect(isLit()).toBe(false);
  replies['CreateTeam'] = () => ({ team: { team: teamOf(ME) } });
  await store.Create('');
  expect([store.amILeader(), isLit()]).toEqual([true, false]);
});

test('the hall names the section of each team, and who taps twice asks it once', async () => {
  const apply = vi.fn(() => ({}));
  Object.assign(replies, {
    ApplyTeam: apply,
    GetTeamList: () => ({ teams: [{ team: teamOf(ANNA), sectionId: 3 }] }),
  });
  const hall = new TeamExpeJiJieCenterPanel();
  layers.panelLayer.add(hall);
  advance(100);
  await settle();
  advance(100);
  const { btn_oppr, lb_time } = hall.list_teams.cellAt(0) as any;
  expect([lb_time.visible, lb_time.text]).toEqual([true, titleOf(3)]);
  tap(btn_oppr);
  tap(btn_oppr);
  await settle();
  expect([apply.mock.calls.length, btn_oppr.visible]).toEqual([1, false]);
});

test('applications of players whom the server would not let in are dropped', async () => {
  replies['GetApplyRecord'] = () => ({
    records: [ANNA, BO, CARL].map(playerId => ({ member: { baseInfo: { playerId } }, dt: playerId })),
  });
  replies['GetInviteFriendIds'] = ({ playerIds }) => ({
    playerIds: playerIds.filter((id: number) => id !== BO).reverse(),
  });
  // They came before the player led the team.
  store.updateInfo(info(3, teamOf(ME)));
  await settle();
  expect(store.applyRecords.map(({ dt }) => dt)).toEqual([CARL, ANNA]);
});

test.each([
  ['the last of a chapter leads to the next', 5, 1, true],
  ['others don’t', 4, 1, false],
  ['a lost battle doesn’t', 5, 0, false],
  ['a chapter with one section isn’t worth the way', 10, 1, false],
])('after a battle: %s', (_name, sectionId, winC, isOpened) => {
  const heard: string[] = [];
  vi.spyOn(facade(), 'sendNotification').mockImplementation((name: string, body: any) => {
    heard.push(name);
    body?.doneCB?.({ winC });
  });
  store.Challenge(sectionId);
  expect(heard.includes(CN.TEAMEXPE_OPEN_GATE)).toBe(isOpened);
  expect(heard).toContain(CN.TEAMEXPE_UPDATE_MAP);
});

test('the land shows what is cleared and the next section, grey beyond the team’s aim', async () => {
  const shown: EventVO[][] = [];
  vi.spyOn(TileMap.prototype, 'updateLayerEvent').mockImplementation(events => void shown.push([...events]));
  vi.spyOn(resources, 'load').mockImplementation(() => {});
  const place = { x: 0, y: 0, z: 0, amILeader: true, isDirty: false, team: { members: [] } };
  GameMVC.mainPy = { GetCoordinateInfo: async () => {}, getMyCoordinateInfo: () => place } as never;
  replies['GetTeamExpeditionInfo'] = () => ({ info: info(7, teamOf(ME), 6) });
  const view = new TeamExpeView();
  layers.mainLayer.add(view);
  advance(100);
  await settle();
  expect(view.curChapterId).toBe(2);
  const look = () =>
    shown
      .at(-1)!
      .map(({ config, hudongAction: { showSign, needGray } }) => [
        config.id,
        showSign.includes('ytg'),
        needGray,
      ]);
  expect(look()).toEqual([
    [6, true, false],
    [7, true, true],
    [8, false, true],
  ]);
  // Some servers keep the aim of a team that was left.
  store.updateInfo({ sectionId: 7, challengeList: [], targeted: [], teamInfo: { sectionId: 6 } });
  view.updateMap();
  expect(look().map(([, , needGray]) => needGray)).toEqual([false, false, false]);
});

test('chapters open one after another; the first closed one says why', () => {
  const at = (cleared: number) => {
    store.updateInfo(info(cleared));
    return stopsOf(0, 1)
      .slice(0, 4)
      .map(({ name, isOpen, reason }) => `${name}${isOpen ? '+' : '-'}${reason ?? ''}`);
  };
  expect(at(3)).toEqual(['C1+', 'C2-(通过前一章解锁)', '-', '-']);
  expect(at(10)).toEqual(['C1+', 'C2+', 'C3-(30级后解锁)', '-']);
  GameMVC.playerPy.playerInfoVO.level = 30;
  expect(at(10)).toEqual(['C1+', 'C2+', 'C3+', '-']);
  expect(at(15)).toEqual(['C1+', 'C2+', 'C3+', '-(当前章节未开放)']);
});

test('invitations count five sections a chapter', () => {
  expect([1, 5, 8, 10].map(numbersOf)).toEqual([
    [1, 1],
    [1, 5],
    [2, 3],
    [2, 5],
  ]);
});
