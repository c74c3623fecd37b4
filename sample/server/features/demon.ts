/*
 * Runs a small hunt: two guardians and a number of tries are kept per player, and each challenge
 * fights one of them. A win kills the guardian, while any other result still wounds it, and the
 * lasting damage lives in the hunt's own list. Rewards are earned once its life reaches zero, by
 * either way.
 */
import { clock } from '../../../src/engine/clock.ts';
import { EBattleResult, EBattleType } from '../../../src/data/enums/battle.ts';
import type { demon as wire } from '../../../src/gen/messages.ts';
import { heroCode } from '../../tables/heroes.ts';
import { fight } from '../fight.ts';
import type { Handlers } from '../handlers.ts';
import { makeHero } from '../heroes.ts';
import { neighbours } from '../neighbours.ts';
import { Refusal, Refused, type Player } from '../World.ts';
import { teamOf } from './battle.ts';
import { now } from '../days.ts';
import { perDay } from '../life.ts';

const HOUR = 3600;
const TRIES = 3;
/** Every attack tears this much out of a guardian, at least. */
const WOUND = 18_000;

/** A neighbour has found one, and so has the player. */
const huntOf = perDay(player => ({
  count: TRIES,
  list: [neighbours[3]!, player.card].map((baseInfo, index): wire.SDemon => ({
    uuid: crypto.randomUUID(),
    dt: now(),
    baseInfo,
    creeps: [heroCode(12 + index, 5)],
    totalLife: 60_000,
    leftLife: index ? 60_000 : 37_800,
    code: 1,
    excapeDt: now() + HOUR * (index + 1),
    foundRewards: [{ type: 1, code: 1, num: 30 }],
  })),
}));

/** Newcomers get their name while they explore. */
const listOf = (player: Player): wire.SDemon[] =>
  huntOf(player).list.map(demon =>
    demon.baseInfo?.playerId === player.id ? { ...demon, baseInfo: player.card } : demon,
  );

const infoOf = ({ count }: { count: number }) => ({ count, buyCount: 0 });

export const demon: Handlers<'demon'> = {
  GetPlayerDemonInfo: (_body, { player }) => ({ info: infoOf(huntOf(player)) }),
  // Dead guardians are left out, and so are those whose finder has no name yet.
  GetDemonList: (_body, { player }) => ({
    list: listOf(player).filter(({ leftLife, baseInfo }) => leftLife && baseInfo?.name),
  }),
  Challenge({ uuid }, { player, push }) {
    const hunt = huntOf(player);
    // Searched in the hunt itself, not in listOf, which returns a copy of the player's own entry;
    // a wound written to that copy would be lost.
    const target = hunt.list.find(one => one.uuid === uuid);
    if (!target?.leftLife || !hunt.count) throw new Refusal(Refused.unusable);
    // The try is spent before the fight, whatever its outcome.
    hunt.count--;
    const card = { playerId: 0, name: '宝藏守卫', level: 20, avatar: 'head_012_1' };
    const heroes = target.creeps.map(code => makeHero(code, { battlePos: 1 }));
    const record = fight(
      { card: player.card, heroes: teamOf(player) },
      { card, heroes },
      EBattleType.EBattleTypeDemon,
    );
    const isWon = record.result === EBattleResult.EBattleResultWin;
    // Without a win, 37,800 falls to 19,800, then 1,800, then 0, so three tries are just enough;
    // 60,000 would still have 6,000 left.
    target.leftLife = isWon ? 0 : Math.max(0, target.leftLife - WOUND);
    if (!target.leftLife)
      record.clientReward = player.earn([
        [1, 1, 60],
        [1, 2, 20_000],
      ]);
    push('battle.SBattleResultP', record);
    clock.setTimeout(() => push('demon.DemonInfoP', { demon: target }));
    return { info: infoOf(hunt), demon: target };
  },
};
