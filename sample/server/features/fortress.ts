import { EBattleResult, EBattleType } from '../../../src/data/enums/battle.ts';
import { MODULE } from '../../../src/data/enums/MODULE.ts';
import { tables } from '../../tables/index.ts';
import { fight } from '../fight.ts';
import type { Handlers } from '../handlers.ts';
import { makeTeam } from '../opponents.ts';
import { priceOf } from '../prices.ts';
import { Refusal, Refused, type Player } from '../World.ts';
import { remember, teamOf } from './battle.ts';
import { perDay } from '../life.ts';

const of = perDay(() => ({
  fortresses: Object.values(tables.t_daily_fortress!).map(({ id, initTimes }) => ({
    fortressId: id!,
    leftChallenge: initTimes!,
    buyChallenge: 0,
  })),
}));

function fortressOf(player: Player, id = 0) {
  const found = of(player).fortresses.find(({ fortressId }) => fortressId === id);
  if (!found) throw new Refusal(Refused.parameter);
  return found;
}

export const fortress: Handlers<'fortress'> = {
  GetDailyFortress: (_body, { player }) => ({ dailyFortresses: of(player).fortresses }),
  BuyDailyChallenge({ fortressId, num = 1 }, context) {
    const dailyFortress = fortressOf(context.player, fortressId);
    const clientCost = context.player.spend(priceOf(MODULE.DailyFortress, dailyFortress.buyChallenge, num));
    dailyFortress.leftChallenge += num;
    dailyFortress.buyChallenge += num;
    return { dailyFortress, clientCost };
  },
  ChallengeDailyFortress({ stageId = 0 }, context) {
    const { player, world, push } = context;
    const stage = world.tables.t_daily_stage![stageId];
    const dailyFortress = fortressOf(player, stage?.fortressId);
    if (player.level < stage!.levelLimit! || !dailyFortress.leftChallenge)
      throw new Refusal(Refused.condition);
    const { name } = world.tables.t_daily_fortress![dailyFortress.fortressId]!;
    const record = fight(
      { card: player.card, heroes: teamOf(player) },
      {
        card: { playerId: 0, name: name!, level: stage!.levelLimit!, avatar: 'head_012_1' },
        heroes: makeTeam(stage!.fightCap!, stageId),
      },
      EBattleType.EBattleTypeDailyFortress,
    );
    remember(record);
    // Only a victory counts.
    if (record.result === EBattleResult.EBattleResultWin) {
      dailyFortress.leftChallenge--;
      record.clientReward = player.earn(JSON.parse(stage!.rewards as string));
    }
    push('fortress.DailyFortressP', { dailyFortress });
    push('battle.SBattleResultP', record);
    return {};
  },
};
