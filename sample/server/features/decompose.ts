import type { Body } from '../../../src/app/messages.ts';
import { EEntityType } from '../../../src/data/enums/economy.ts';
import { TaskSubType } from '../../../src/data/enums/task.ts';
import type { decompose as messages, gameDef } from '../../../src/gen/messages.ts';
import type { Handlers } from '../handlers.ts';
import { Refusal, Refused, type Player } from '../World.ts';
import { consume, heroOf } from './hero.ts';

type Triple = [type: number, code: number, num: number];

const PROGRESS = 100;

/** What comes of all that is offered. */
function yieldOf(
  player: Player,
  { heroUuids = [], itemCostList = [] }: Body<'decompose', 'Decompose'>,
): Triple[] {
  const heroes = heroUuids.map(({ heroUuid }) => heroOf(player, heroUuid));
  const spirits = itemCostList.reduce((sum, { num = 0 }) => sum + num, 0);
  const crystals = heroes.reduce((sum, { starLevel = 0 }) => sum + 10 * 2 ** (starLevel - 3), 0);
  const levels = heroes.reduce((sum, { level = 0 }) => sum + level, 0);
  const all: Triple[] = [
    [1, 12, crystals],
    [3, 30_000_001, 5 * levels],
    [3, 30_000_046, 10 * spirits],
  ];
  return all.filter(([, , num]) => num);
}

const stateOf = (player: Player): messages.DecomposeInfo => ({
  coreInfo: [...player.decomposed].map(([type, num]) => ({ type, num, targeted: [] })),
});

export const decompose: Handlers<'decompose'> = {
  DecomposePreview(body, { player }) {
    const rewards = yieldOf(player, body).map(([type, code, num]) => ({ type, code, num }));
    return { rewardPreview: { rewards } as gameDef.SClientReward };
  },
  Decompose(body, { player }) {
    const { type = 0, heroUuids = [], itemCostList = [] } = body;
    const gains = yieldOf(player, body);
    if (!gains.length) throw new Refusal(Refused.parameter);
    const clientCost = player.spend(
      itemCostList.map(({ code = 0, num = 0 }) => [EEntityType.EEntityTypeItem, code, num]),
    );
    clientCost.heroUuids = consume(
      player,
      heroUuids.map(({ heroUuid = '' }) => heroUuid),
    );
    player.decomposed.set(type, (player.decomposed.get(type) ?? 0) + heroUuids.length + itemCostList.length);
    if (heroUuids.length) player.count(TaskSubType.DecomposeTimes);
    return { clientCost, clientReward: player.earn(gains), info: stateOf(player) };
  },
  GetDecomposeInfo: (_body, { player }) => ({ info: stateOf(player) }),
  GetDecomposeRewards({ type = 0 }, { player }) {
    const num = player.decomposed.get(type) ?? 0;
    if (num < PROGRESS) throw new Refusal(Refused.unusable);
    player.decomposed.set(type, num - PROGRESS);
    return { clientReward: player.earn([[1, 12, 500]]), info: stateOf(player) };
  },
};
