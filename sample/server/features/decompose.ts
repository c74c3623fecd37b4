/*
 * Turns offered heroes, items and unworn equipment into rewards, and keeps per-type progress that
 * pays out a further reward. Preview and Decompose share one calculation, so both quote the same
 * yield for the same body. Decompose works out gains and progress while the pieces are still
 * there, then adds that progress to player.decomposed. GetDecomposeRewards later takes it off
 * again, a fixed portion per call.
 */
import type { Triple } from '../../../src/data/tables.ts';
import type { Body } from '../../../src/app/messages.ts';
import { EEntityType } from '../../../src/data/enums/economy.ts';
import { TaskSubType } from '../../../src/data/enums/task.ts';
import { parseJson } from '../../../src/engine/json.ts';
import type { decompose as messages, gameDef } from '../../../src/gen/messages.ts';
import type { Handlers } from '../handlers.ts';
import { Refusal, Refused, type Player } from '../World.ts';
import { tables } from '../../tables/index.ts';
import { consume, heroOf } from './hero.ts';

const PROGRESS = 100;
const IRON = 30_000_027;

/** Of a piece that nobody wears. */
function equipRow({ gear }: Player, { equipUuid = '', num = 1 }: gameDef.HeroEquipCostInfo) {
  const piece = gear.equipment.get(equipUuid);
  // A piece is refused when it is unknown, worn by a hero, or held in a smaller number than
  // offered.
  if (!piece || piece.heroUuid || piece.num! < num) throw new Refusal(Refused.parameter);
  return tables.t_hero_equip![piece.code!]!;
}

/** What comes of all that is offered. */
function yieldOf(
  player: Player,
  { heroUuids = [], itemCostList = [], equipUuids = [] }: Body<'decompose', 'Decompose'>,
): Triple[] {
  const heroes = heroUuids.map(({ heroUuid }) => heroOf(player, heroUuid));
  const spirits = itemCostList.reduce((sum, { num = 0 }) => sum + num, 0);
  // Each star doubles the crystals: a hero with 3 stars gives 10, one with 5 gives 40.
  const crystals = heroes.reduce((sum, { starLevel = 0 }) => sum + 10 * 2 ** (starLevel - 3), 0);
  const levels = heroes.reduce((sum, { level = 0 }) => sum + level, 0);
  const metal = equipUuids.reduce((sum, info) => sum + info.num! * equipRow(player, info).color!, 0);
  const all: Triple[] = [
    [1, 2, 150 * metal],
    [3, IRON, metal],
    [1, 12, crystals],
    [3, 30_000_001, 5 * levels],
    [3, 30_000_046, 10 * spirits],
  ];
  // Rows that come to zero are dropped, so an empty offer yields an empty list, which Decompose
  // refuses.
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
    const { type = 0, heroUuids = [], itemCostList = [], equipUuids = [] } = body;
    // Worked out before anything is taken, so an offer refused here costs the player nothing.
    const gains = yieldOf(player, body);
    if (!gains.length) throw new Refusal(Refused.parameter);
    const clientCost = player.spend(
      itemCostList.map(({ code = 0, num = 0 }) => [EEntityType.EEntityTypeItem, code, num]),
    );
    clientCost.heroUuids = consume(
      player,
      heroUuids.map(({ heroUuid = '' }) => heroUuid),
    );
    // Each hero and each item entry adds 1, whatever the entry's amount, and equipment adds its
    // table value per piece. This has to precede the loop below, because equipRow looks the pieces
    // up in the player's gear.
    const heat = equipUuids.reduce(
      (sum, info) => sum + info.num! * equipRow(player, info).decomposeProcesses!,
      heroUuids.length + itemCostList.length,
    );
    clientCost.heroEquips = [...equipUuids];
    for (const { equipUuid = '', num = 1 } of equipUuids) player.gear.equipment.reduce(equipUuid, num);
    player.decomposed.set(type, (player.decomposed.get(type) ?? 0) + heat);
    if (heroUuids.length) player.count(TaskSubType.DecomposeTimes);
    return { clientCost, clientReward: player.earn(gains), info: stateOf(player) };
  },
  GetDecomposeInfo: (_body, { player }) => ({ info: stateOf(player) }),
  GetDecomposeRewards({ type = 0 }, { player }) {
    const num = player.decomposed.get(type) ?? 0;
    if (num < PROGRESS) throw new Refusal(Refused.unusable);
    // What exceeds the portion is kept: 250 becomes 150, enough for one more claim.
    player.decomposed.set(type, num - PROGRESS);
    const { EEntityTypeHeroEquip } = EEntityType;
    const rewards: Triple[] =
      type === EEntityTypeHeroEquip
        ? parseJson(tables.t_const!.HeroEquipDecomposeRewards!.constValue)
        : [[1, 12, 500]];
    return { clientReward: player.earn(rewards), info: stateOf(player) };
  },
};
