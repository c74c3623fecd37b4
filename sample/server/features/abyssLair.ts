import { clock } from '../../../src/engine/clock.ts';
import { EBattleResult, EBattleType } from '../../../src/data/enums/battle.ts';
import { MODULE } from '../../../src/data/enums/MODULE.ts';
import type { abyssLair as wire, battle, gameDef, team } from '../../../src/gen/messages.ts';
import { nestPower } from '../../tables/deepNest.ts';
import { fight } from '../fight.ts';
import type { Context, Handlers } from '../handlers.ts';
import { makeTeam } from '../opponents.ts';
import { priceOf } from '../prices.ts';
import { Refusal, Refused, type Player } from '../World.ts';
import { remember } from './battle.ts';
import { perPlayer } from '../life.ts';

/** Stars of each stage, and chests. */
const of = perPlayer(
  () => ({ stars: new Map<number, number>(), fetched: new Set<number>() }),
  () => ({ chalCount: 10, buyCount: 0 }),
);

export const starsOf = ({ player }: Pick<Context, 'player'>): number =>
  [...of(player).stars.values()].reduce((sum, star) => sum + star, 0);

function chaptersOf(context: Context): wire.SChapter[] {
  const { player, world } = context;
  const { stars, fetched } = of(player);
  const total = starsOf(context);
  const { t_abyssLair: rows, t_abyssLair_box: chests, t_abyssLair_chapter: chapters } = world.tables;
  return Object.entries(chapters!).map(([key, { unlock = 0 }]) => {
    const chapter = Number(key);
    const stages = Object.values(rows!)
      .filter(row => row.chapter === chapter && stars.has(row.code!))
      .map(({ code }) => ({ code: code!, star: stars.get(code!)! }));
    return {
      chapter,
      isOpen: total >= unlock,
      stages,
      stars: stages.reduce((sum, { star }) => sum + star, 0),
      fetched: Object.values(chests!).flatMap(({ code }) => (fetched.has(code!) ? [code!] : [])),
    };
  });
}

/** The three teams that the player has set up for the nest. */
function teamsOf({ heroes, teams }: Player): gameDef.Hero[][] {
  const saved = teams.get(MODULE.AbyssLair) as team.SModuleTeam | undefined;
  return [1, 2, 3].map(number =>
    (saved?.teams.find(({ teamNo }) => teamNo === number)?.heros ?? []).flatMap(
      ({ uuid = '', battlePos }) => {
        const hero = heroes.get(uuid);
        return hero ? [{ ...hero, battlePos: battlePos! }] : [];
      },
    ),
  );
}

export const abyssLair: Handlers<'abyssLair'> = {
  GetAbyssLairInfo: (_body, context) => ({ ...of(context.player), chapterInfos: chaptersOf(context) }),
  Challenge({ code = 0 }, context) {
    const { player, world, push } = context;
    const own = of(player);
    const row = world.tables.t_abyssLair![code];
    const teams = teamsOf(player);
    if (!row || !own.chalCount || !teams.some(({ length }) => length)) throw new Refusal(Refused.condition);
    own.chalCount--;
    const battles = teams.flatMap((heroes, index): battle.SBattleResultP[] => {
      if (!heroes.length) return [];
      const defender = {
        card: { playerId: 0, name: '', level: code, avatar: 'head_012_1' },
        heroes: makeTeam(nestPower(code, index + 1), code * 3 + index + 1),
      };
      return [fight({ card: player.card, heroes }, defender, EBattleType.EBattleTypeAbyssLair)];
    });
    const star = battles.filter(({ result }) => result === EBattleResult.EBattleResultWin).length;
    if (star) {
      own.stars.set(code, Math.max(star, own.stars.get(code) ?? 0));
      battles.at(-1)!.clientReward = player.earn(JSON.parse(row.rewards as string));
    }
    battles.forEach(remember);
    clock.setTimeout(() => battles.forEach(record => push('battle.SBattleResultP', record)));
    return { chalCount: own.chalCount, chapterInfos: chaptersOf(context) };
  },
  BuyAbyssLairChal({ num = 1 }, { player }) {
    const own = of(player);
    const clientCost = player.spend(priceOf(MODULE.AbyssLair, own.buyCount, num));
    own.chalCount += num;
    own.buyCount += num;
    return { clientCost, chalCount: own.chalCount, buyCount: own.buyCount };
  },
  GetBoxReward({ boxCode = 0 }, context) {
    const { player, world } = context;
    const chest = world.tables.t_abyssLair_box![boxCode];
    const chapter = chaptersOf(context).find(one => one.chapter === chest?.chapter);
    const { fetched } = of(player);
    if (!chest || fetched.has(boxCode) || chapter!.stars! < chest.star!) throw new Refusal(Refused.condition);
    fetched.add(boxCode);
    return {
      clientReward: player.earn(JSON.parse(chest.rewards as string)),
      chapterInfos: chaptersOf(context),
    };
  },
};
