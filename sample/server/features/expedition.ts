/*
 * Leads a player through a row of ever later sections, each against one generated opponent. The
 * progress kept per player holds the sections won, the opponents beaten, the chests claimed and
 * the next opponent. Challenge and mop-up both go through battleWithNext, which alone advances
 * that progress, and differ in how they report the fight.
 */
import { EBattleResult, EBattleType } from '../../../src/data/enums/battle.ts';
import type { battle, expedition as wire, gameDef } from '../../../src/gen/messages.ts';
import { expeditionShare } from '../../tables/copies.ts';
import { fight } from '../fight.ts';
import type { Context, Handlers } from '../handlers.ts';
import { neighbours } from '../neighbours.ts';
import { makeTeam } from '../opponents.ts';
import { Refusal, Refused, type Player } from '../World.ts';
import { remember, teamOf } from './battle.ts';
import { perDay } from '../life.ts';

const SECTIONS = 15;

/** Somebody who is not much stronger than the player: the later, the stronger. */
function opponentOf(player: Player, section: number): wire.ExpeditionPlayerInfo {
  // The remainder wraps round the list, and the step of 7 moves to another place in it with each
  // section.
  const card = neighbours[(player.id + section * 7) % neighbours.length]!;
  const heroList = makeTeam(player.fightCap * expeditionShare(section), card.playerId!);
  const fightCap = heroList.reduce((sum, hero) => sum + hero.fightCap!, 0);
  return { baseInfo: { ...card, level: player.level, fightCap }, heroList, petList: [], magicalList: [] };
}

/**
 * The waiting opponent belongs to section sectionId + 1, hence 1 at the start while no section is
 * won.
 */
const of = perDay((player): Required<wire.ExpeditionInfo> => ({
  sectionId: 0,
  targeted: [],
  opponentList: [],
  opponentInfo: opponentOf(player, 1),
}));

function battleWithNext(context: Context): { record: battle.SBattleResultP; baseInfo: gameDef.BaseInfo } {
  const { player, world } = context;
  const own = of(player);
  if (own.sectionId >= SECTIONS) throw new Refusal(Refused.condition);
  // Taken out before the fight, because a win replaces opponentInfo with the next opponent while
  // the record and the return value still need this one.
  const { heroList, baseInfo } = own.opponentInfo;
  const record = fight(
    { card: player.card, heroes: teamOf(player) },
    { card: baseInfo!, heroes: heroList },
    EBattleType.EBattleTypeBattleExpedition,
  );
  remember(record);
  if (record.result === EBattleResult.EBattleResultWin) {
    // Raised first, so that the rewards and the list entry below belong to the section just won.
    // After a loss nothing moves and the same opponent waits.
    own.sectionId++;
    record.clientReward = player.earn(
      JSON.parse(world.tables.t_expedition![own.sectionId]!.rewards as string),
    );
    own.opponentList.push({
      sectionId: own.sectionId,
      baseInfo: baseInfo!,
      heroList: heroList.map(({ code, level }) => ({ code: code!, level: level! })),
      petList: [],
    });
    own.opponentInfo = opponentOf(player, own.sectionId + 1);
  }
  return { record, baseInfo: baseInfo! };
}

export const expedition: Handlers<'expedition'> = {
  GetExpeditionInfo: (_body, { player }) => ({ info: of(player) }),
  ChallengeExpedition(_body, context) {
    const { record } = battleWithNext(context);
    context.push('expedition.ExpeditionInfoP', { info: of(context.player) });
    context.push('battle.SBattleResultP', record);
    return {};
  },
  GetExpeditionRewards({ id = 0 }, context) {
    const own = of(context.player);
    const row = Object.values(context.world.tables.t_expedition_achievement!).find(chest => chest.id === id);
    // A chest needs a row in the table, at least as many sections won as its id, and no earlier
    // claim.
    if (!row || id > own.sectionId || own.targeted.includes(id)) throw new Refusal(Refused.condition);
    own.targeted.push(id);
    return { clientReward: context.player.earn(JSON.parse(row.rewards as string)), info: own };
  },
  // Fights one section per call. A loss is still reported, with an empty reward list and no
  // clientReward.
  MopUpExpedition(_body, context) {
    const { record, baseInfo } = battleWithNext(context);
    const { clientReward, result } = record;
    const records = [{ result, baseInfo, rewardShow: clientReward?.rewards ?? [] }] as gameDef.MopUpRecord[];
    return { records, info: of(context.player), ...(clientReward && { clientReward }) };
  },
};
