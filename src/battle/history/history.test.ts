import { beforeEach, expect, test, vi } from 'vitest';
import '../../gen/widgets.ts';
import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { startShell } from '../../app/testing.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { advance, settle, tap, texts } from '../../engine/testing.ts';
import type { gameDef } from '../../gen/messages.ts';
import { colors } from '../../data/display/colors.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import { FightMediator } from '../FightMediator.ts';
import { FightPy } from '../FightPy.ts';
import { FightRecordPreviewPanel } from './FightRecordPreviewPanel.ts';

const { SV } = FightMediator;
const WIN = 1;
const LOSE = 2;
let med: FightMediator;
let reply: object | undefined;

beforeEach(() => {
  vi.restoreAllMocks();
  loadGenerated();
  startShell();
  facade().removeMediator(FightMediator.N);
  facade().registerMediator((med = new FightMediator()));
  GameMVC.fightPy = new FightPy();
  Object.assign(Config.pack, { t_hero: {}, t_const: {}, t_magical_upgrade_costs: {} });
  vi.spyOn(Utils.Socket, 'send').mockImplementation(async () => reply);
});

async function open<T>(view: number, params: object): Promise<T> {
  med.showSubView(view, params);
  advance(700);
  await settle();
  return med.getSubView(view) as T;
}

test('battles are listed newest first, with the rank that each has led to', async () => {
  const record = (battleDt: number, pKey: number, rKey: number) => ({
    battleUuid: `${battleDt}`,
    battleDt,
    pKey,
    rKey,
  });
  reply = { arenaRecords: [record(10, 5, 5), record(30, 0, 9), record(20, 4, 6), record(40, 4, 2)] };
  const request = { pb1: 'arena', pb2: 'GetArenaRecord', key: 'arenaRecords' };
  const panel = await open<any>(SV.RECORD, request);
  const cells = [0, 1, 2, 3].map(index => panel.list_records.cellAt(index));
  expect(cells.map(({ lb_change }) => [lb_change.text, lb_change.textColor])).toEqual([
    ['2', colors.success],
    ['9', colors.success],
    ['6', colors.danger],
    ['不变', colors.textSecond],
  ]);
  reply = undefined;
  tap(cells[0].btn_record);
  expect(Utils.Socket.send).toHaveBeenLastCalledWith(
    'battle',
    'BattlePlayBack',
    { uuids: ['40'] },
    undefined,
  );
});

const member = (playerId: number) => ({ baseInfo: { playerId, name: `p${playerId}` } });
const match = (battleUuid: string, result: number, challengerId: number, beChallengerId: number) => ({
  battleUuid,
  result,
  challengerId,
  beChallengerId,
  cHeroList: [],
  bHeroList: [],
});

test('each match of two teams is seen again with the score that it led to', () => {
  const record = {
    challengerTeam: { members: [member(1), member(2)] },
    team: { members: [member(3), member(4)] },
    battleUuids: [],
    memberRecords: [match('a', LOSE, 1, 3), match('', WIN, 2, 3), match('b', WIN, 2, 4)],
  } as gameDef.TeamBattleRecord;
  GameMVC.loginPy = { isSelf: (id: number) => id === 3 } as never;
  const panel = new FightRecordPreviewPanel({ record });
  PopUpManager.addPopUp({ obj: panel });
  advance(700);
  expect(texts(panel)).toEqual(expect.arrayContaining(['第一场', '第二场', 'p1', 'p3', 'p2', 'p4']));
  expect(texts(panel)).not.toContain('第三场');
  tap((panel.gp_items.children[1] as any).btn_playback);
  expect(GameMVC.fightPy.playbackResult).toMatchObject({ winC: 1, loseC: 1, result: WIN });
  // The player's own team was challenged: its fighter lost.
  expect(GameMVC.fightPy.fight?.reqFightParams).toMatchObject({ ownId: 4 });
});

test('a team without members has nothing to show', () => {
  const toast = vi.spyOn(Utils.MsgUtils, 'addMidMsg');
  const panel = new FightRecordPreviewPanel({ record: { team: {}, memberRecords: [] } as never });
  PopUpManager.addPopUp({ obj: panel });
  advance(1500);
  expect([toast.mock.calls, panel.stage]).toEqual([[['暂无数据']], undefined]);
});

test('all bars have one scale; the magical weapon comes last', async () => {
  Object.assign(Config.pack, { t_magical_upgrade_costs: { 1: { code: 7, costs: '[[3,30000001,5]]' } } });
  const team = (camp: number, more = {}) => ({
    camp,
    entities: [
      { entityId: camp * 100 + 12, code: 1 },
      { entityId: camp * 100 + 11, code: 1 },
    ],
    ...more,
  });
  const panel = await open<any>(SV.STATISTICS, {
    teams: [
      team(1, { magical: { entityId: 110, code: 7 } }),
      team(2, { magical: { entityId: 210, code: 8 } }),
    ],
    entityResults: [
      { entityId: 110, totalHurt: 30 },
      { entityId: 112, totalHurt: 20 },
      { entityId: 211, totalHurt: 60 },
    ],
  });
  const bars = (list: { children: any[] }) => list.children.map(({ pb }) => [pb.value, pb.maximum]);
  expect([bars(panel.list_my), bars(panel.list_ennemy)]).toEqual([
    [[0, 60], [20, 60], [30, 60]],
    [[60, 60], [0, 60]],
  ]); // prettier-ignore
});
