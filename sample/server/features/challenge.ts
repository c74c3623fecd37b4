import type { Triple } from '../../../src/data/tables.ts';
import { EBattleResult, EBattleType } from '../../../src/data/enums/battle.ts';
import { ChallengeEventType as T } from '../../../src/data/enums/pve.ts';
import type { challenge as wire } from '../../../src/gen/messages.ts';
import { fight } from '../fight.ts';
import type { Context, Handlers } from '../handlers.ts';
import { makeTeam } from '../opponents.ts';
import { Refusal, Refused, type Player, type World } from '../World.ts';
import { remember, teamOf } from './battle.ts';

const CELLS = 68;
const SHIFT = 2;
const BOSSES = 6;

interface Board {
  at: number;
  /** Kinds of events by cell. */
  events: Map<number, number>;
  isDouble: boolean;
}

const all = new WeakMap<Player, Board>();
const luck = (sides: number): number => Math.floor(Math.random() * sides);

/** What lies around on a new lap. */
const common = [
  T.Box,
  T.OnearmBandit,
  T.Ahead,
  T.Box,
  T.PlayFinger,
  T.Backward,
  T.Box2,
  T.DoubleDice,
  T.Stop,
];

function newLap(): Board['events'] {
  const events = new Map<number, number>([[CELLS, T.Ending]]);
  for (let cell = 2; cell < CELLS; cell += 2 + luck(3)) events.set(cell, common[luck(common.length)]!);
  for (const cell of [22, 44, 66]) events.set(cell, T.AttackBoss);
  return events;
}

function of(player: Player): Board {
  let own = all.get(player);
  if (!own) all.set(player, (own = { at: 0, events: newLap(), isDouble: false }));
  return own;
}

const chessOf = ({ at, events, isDouble }: Board): wire.SChess => ({
  cMapCode: at,
  effects: isDouble ? [1] : [],
  map: Array.from({ length: CELLS }, (_, index) => {
    const mapCode = index + 1;
    const eventCode = events.get(mapCode) ?? T.Empty;
    const content = eventCode === T.AttackBoss ? JSON.stringify({ bossCode: 1 + (mapCode % BOSSES) }) : '';
    return { mapCode, event: { eventCode, isValid: events.has(mapCode), content } };
  }),
});

const contentsOf = ({ tables }: World, kind: number): Triple[] =>
  JSON.parse((tables.t_challenge_event![kind] as any).contents);

/** Stops on a cell: what happens there, and what it brings. */
function stop(board: Board, cell: number, world: World): { walk: wire.SRoundWalk; rewards: Triple[] } {
  const kind = board.events.get(cell) ?? T.Empty;
  const win = luck(3) + 1;
  const isLucky = kind === T.OnearmBandit ? win < 3 : kind === T.PlayFinger ? win === 1 : true;
  const isBoss = kind === T.AttackBoss;
  const rewards = isLucky && !isBoss ? contentsOf(world, kind) : [];
  board.at = cell;
  if (!isBoss) board.events.delete(cell);
  if (kind === T.DoubleDice) board.isDouble = true;
  if (cell === CELLS) Object.assign(board, { at: 0, events: newLap() });
  const result = JSON.stringify({
    ...(rewards.length && { rewardInfos: rewards }),
    ...(kind === T.OnearmBandit && { playInfos: [{ isWin: win }] }),
  });
  return { walk: { endCode: cell, result, chessInfo: chessOf(board) }, rewards };
}

/** A throw, and where the events of the cells lead on. */
function play(board: Board, world: World, steps: number) {
  const walkInfos: wire.SRoundWalk[] = [];
  const rewards: Triple[] = [];
  let target = Math.min(CELLS, board.at + steps);
  for (let isMoved = true; isMoved;) {
    const kind = board.events.get(target);
    const { walk, rewards: found } = stop(board, target, world);
    walkInfos.push({ ...walk, round: walkInfos.length + 1 });
    rewards.push(...found);
    isMoved = kind === T.Ahead || kind === T.Backward;
    target = kind === T.Ahead ? Math.min(CELLS, target + SHIFT) : Math.max(1, target - SHIFT);
  }
  return { walkInfos, rewards };
}

const costsOf = ({ tables }: World): Triple[] =>
  JSON.parse(String(tables.t_const!.ChallengeThrowDiceCosts!.constValue));

export const challenge: Handlers<'challenge'> = {
  GetChessInfo: (_body, { player }) => ({ chessInfo: chessOf(of(player)) }),
  ThrowDice({ stepNum }, { player, world }) {
    const board = of(player);
    const clientCost = player.spend(costsOf(world));
    const diceNums = stepNum ? [] : Array.from({ length: board.isDouble ? 2 : 1 }, () => 1 + luck(6));
    board.isDouble = false;
    const steps = stepNum || diceNums.reduce((sum, face) => sum + face, 0);
    const { walkInfos, rewards } = play(board, world, steps);
    return { diceNums, walkInfos, clientCost, clientReward: player.earn(rewards) };
  },
  OneKeyThrowDice(_body, { player, world }) {
    const board = of(player);
    const clientCost = player.spend(costsOf(world), 10);
    const rewards = Array.from({ length: 10 }, () => play(board, world, 1 + luck(6)).rewards).flat();
    return { clientCost, clientReward: player.earn(rewards), chessInfo: chessOf(board) };
  },
  ChallengeBoss({ mapCode = 0 }, context: Context) {
    const { player, world, push } = context;
    const board = of(player);
    if (board.events.get(mapCode) !== T.AttackBoss || board.at !== mapCode)
      throw new Refusal(Refused.condition);
    const record = fight(
      { card: player.card, heroes: teamOf(player) },
      {
        card: { playerId: 0, name: '遗迹首领', level: player.level, avatar: 'head_018_1' },
        heroes: makeTeam(player.fightCap * 0.7, mapCode),
      },
      EBattleType.EBattleTypeHeroChallenge,
    );
    remember(record);
    if (record.result === EBattleResult.EBattleResultWin) {
      board.events.delete(mapCode);
      record.clientReward = player.earn(contentsOf(world, T.AttackBoss));
    }
    push('battle.SBattleResultP', record);
    return { chessInfo: chessOf(board) };
  },
};
