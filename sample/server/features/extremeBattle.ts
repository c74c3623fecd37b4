import { EBattleResult, EBattleType } from '../../../src/data/enums/battle.ts';
import { EActivityType } from '../../../src/data/enums/EActivityType.ts';
import { LADDER, stagePower } from '../../tables/festivals.ts';
import { contentOf, deedsOf, refuse, rowWith, type Rules } from '../activityRules.ts';
import { fight } from '../fight.ts';
import type { Handlers } from '../handlers.ts';
import { makeTeam } from '../opponents.ts';
import type { Player } from '../World.ts';
import { remember, teamOf } from './battle.ts';

const CODE = EActivityType.ExtremeBattle;

const stageOf = (player: Player): number => deedsOf(player, CODE).days + 1;

const ladderState = (player: Player) => ({
  id: Math.min(LADDER, stageOf(player)),
  passed: stageOf(player) > LADDER,
  curCycle: 1,
  curDay: 1,
});

export const extremeBattle: Pick<Handlers<'activity'>, 'ChallengeExtremeBattle'> = {
  ChallengeExtremeBattle(_body, { player, push }) {
    const stage = stageOf(player);
    const heroes = teamOf(player);
    if (stage > LADDER || !heroes.length) refuse();
    const card = { playerId: 0, name: `第${stage}关守卫`, level: stage * 3, avatar: 'head_012_1' };
    const record = fight(
      { card: player.card, heroes },
      { card, heroes: makeTeam(stagePower(stage), stage) },
      EBattleType.EBattleTypeExtremeBattle,
    );
    remember(record);
    if (record.result === EBattleResult.EBattleResultWin) {
      const [, , , rewards] = rowWith(contentOf(CODE)[1][0][1], stage);
      record.clientReward = player.earn(rewards);
      deedsOf(player, CODE).days++;
    }
    push('battle.SBattleResultP', record);
    return { info: ladderState(player) };
  },
};

export const ladderRules: Rules = { isTyped: true, state: ({ player }) => ladderState(player) };
