/*
 * Turns the items a player holds into rewards, and keeps the line-up that each mode uses. Using,
 * compounding and selling share one path: look up the item's row, check that the action is
 * allowed, spend, then earn. Line-ups live in the player's teams, keyed by type, and are cleaned
 * when heroes leave; changes to the manor's line-up are also passed on to its miners.
 */
import type { Triple } from '../../../src/data/tables.ts';
import { clock } from '../../../src/engine/clock.ts';
import type { team } from '../../../src/gen/messages.ts';
import { EPropType } from '../../../src/data/enums/economy.ts';
import { MODULE } from '../../../src/data/enums/MODULE.ts';
import { tellMiners } from './manor.ts';
import type { Context, Handlers } from '../handlers.ts';
import { Refusal, Refused, type World } from '../World.ts';

/**
 * Refuses unknown codes and adds the parsed effect as contents; a row without an effect gives an
 * empty list.
 */
function rowOf(world: World, code: number) {
  const row: Record<string, any> | undefined = world.tables.t_item![code];
  if (!row) throw new Refusal(Refused.parameter);
  const contents: Triple[] = JSON.parse(row.effect || '[]');
  return { ...row, contents } as Record<string, any> & { contents: Triple[] };
}

export const bag: Handlers<'bag'> = {
  // dt rises by one per item in map order: with created at 1000, the first three items get 1000,
  // 1001 and 1002.
  GetPlayerItem: (_body, { player }) => ({
    items: [...player.items].map(([code, num], index) => ({
      code,
      num,
      dt: player.created + index,
      expiredDt: 0,
    })),
  }),
  UseProp({ code = 0, num = 1, id }, { player, world }) {
    const { type, useType, contents } = rowOf(world, code);
    if (useType !== 1 || num < 1) throw new Refusal(Refused.unusable);
    // A select box gives the entries whose second element equals the id sent, a random box gives
    // one entry, and other types give everything.
    const chosen =
      type === EPropType.EPropTypeSelectBox
        ? contents.filter(([, reward]) => reward === id)
        : type === EPropType.EPropTypeRandomBox
          ? [contents[Math.floor(Math.random() * contents.length)]!]
          : contents;
    // Refusing an id that matches nothing comes before spending, so the box is not used up.
    if (!chosen.length) throw new Refusal(Refused.parameter);
    const clientCost = player.spend([[3, code, num]]);
    return { clientCost, clientReward: player.earn(chosen, num) };
  },
  Compound({ code = 0, num = 1 }, { player, world }) {
    const { effectEx, contents } = rowOf(world, code);
    if (!effectEx || num < 1) throw new Refusal(Refused.unusable);
    // effectEx is how many items one result takes: with 10 and num 2, 20 are spent. clientCost is
    // evaluated first, so a refusal thrown by spend stops the reward.
    return {
      clientCost: player.spend([[3, code, Number(effectEx) * num]]),
      clientReward: player.earn(contents, num),
    };
  },
  SellProp({ code = 0, num = 1 }, { player, world }) {
    const { isSellable, sellRewards } = rowOf(world, code);
    if (!isSellable || num < 1) throw new Refusal(Refused.unusable);
    return {
      clientCost: player.spend([[3, code, num]]),
      clientReward: player.earn(JSON.parse(sellRewards), num),
    };
  },
};

/** Whoever goes for ever leaves the teams of all modes, too. */
export function tellTeams(context: Context): void {
  // Call this after the heroes have been removed from player.heroes, since that map decides who
  // stays. Teams that lose nobody are skipped and cause no push.
  const { player, push } = context;
  const isHere = ({ uuid = '' }) => player.heroes.has(uuid);
  for (const moduleTeam of player.teams.values() as Iterable<team.SModuleTeam>) {
    if (moduleTeam.teams.every(({ heros }) => heros.every(isHere))) continue;
    for (const one of moduleTeam.teams) one.heros = one.heros.filter(isHere);
    push('team.TeamInfoP', { moduleTeam });
    if (moduleTeam.type === MODULE.Manor) tellMiners(context);
  }
}

export const teams: Handlers<'team'> = {
  GetTeamInfo: (_body, { player }) => ({ moduleTeams: [...player.teams.values()] as team.SModuleTeam[] }),
  ChangeFormation({ moduleTeams }, context) {
    const { player } = context;
    if (!moduleTeams) throw new Refusal(Refused.parameter);
    // The whole entry for this type is replaced, and a missing type is stored under 0.
    player.teams.set(moduleTeams.type ?? 0, moduleTeams);
    if (moduleTeams.type === MODULE.Manor) clock.setTimeout(() => tellMiners(context));
    return { moduleTeams: moduleTeams as team.SModuleTeam };
  },
};
