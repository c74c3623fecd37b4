/*
 * Keeps learned talent levels per player in memory and prices each step from the upgrade table.
 * Learning looks up the costs of the next level, checks the condition in the same row, pays, and
 * only then raises the level. Resetting charges a fee and returns what the learned levels had
 * cost. The answers rebuild their info from the level map, so they show the state after the
 * change.
 */
import type { Triple } from '../../../src/data/tables.ts';
import { RoleSkillUnlockType } from '../../../src/data/enums/role.ts';
import { parseJson } from '../../../src/engine/json.ts';
import type { roleSkill as messages } from '../../../src/gen/messages.ts';
import type { Handlers } from '../handlers.ts';
import { Refusal, Refused, type Player, type World } from '../World.ts';

/** Levels of learned talents. */
const learned = new WeakMap<Player, Map<number, number>>();

function talentsOf(player: Player): Map<number, number> {
  let talents = learned.get(player);
  if (!talents) learned.set(player, (talents = new Map()));
  return talents;
}

/**
 * Row keys join talent and level: code 12 at level 3 is row 123. Undefined means there is no such
 * level, which is how learning finds the end of a talent.
 */
const costsOf = ({ tables }: World, code: number, level: number): Triple[] | undefined => {
  const row = tables.t_role_skill_upgrade_costs![code * 10 + level];
  return row && parseJson<Triple[]>(row.costs);
};

function infoOf(player: Player, { tables }: World): messages.RoleSkillInfo {
  const talents = talentsOf(player);
  const points = new Map<number, number>();
  for (const [code, level] of talents) {
    // Levels of all talents in one tree add up, so levels 2 and 3 give that tree 5 points.
    const tree = tables.t_role_skill![code]!.treeId!;
    points.set(tree, (points.get(tree) ?? 0) + level);
  }
  return {
    skill: JSON.stringify(Object.fromEntries(talents)),
    skillTreeList: [...points].map(([treeId, num]) => ({ treeId, num })),
  };
}

export const roleSkill: Handlers<'roleSkill'> = {
  GetRoleSkillInfo: (_body, { player, world }) => ({ info: infoOf(player, world) }),
  LearnRoleSkill({ code = 0 }, { player, world }) {
    const talents = talentsOf(player);
    const level = (talents.get(code) ?? 0) + 1;
    const costs = costsOf(world, code, level);
    if (!costs) throw new Refusal(Refused.parameter);
    const { condition } = world.tables.t_role_skill_upgrade_costs![code * 10 + level]!;
    const [mode, needed = []] =
      parseJson<[mode?: number, needed?: [code: number, level: number][]]>(condition);
    const missing = needed.filter(([talent, least]) => (talents.get(talent) ?? 0) < least);
    // With And, nothing may be missing. Otherwise one fulfilled demand is enough: of three, two
    // may be missing. Without demands both lists are empty and the check passes.
    if (missing.length > (mode === RoleSkillUnlockType.And ? 0 : Math.max(0, needed.length - 1)))
      throw new Refusal(Refused.condition);
    const clientCost = player.spend(costs);
    talents.set(code, level);
    return { clientCost, info: infoOf(player, world) };
  },
  ResetRoleSkill(_body, { player, world }) {
    const talents = talentsOf(player);
    const clientCost = player.spend(parseJson(String(world.tables.t_const!.RoleSkillResetCosts!.constValue)));
    // One entry for each level from 1 to the top, since the table prices levels singly.
    const spent = [...talents].flatMap(([code, top]) =>
      Array.from({ length: top }, (_, index) => costsOf(world, code, index + 1)![0]!),
    );
    const [type = 3, item = 0] = spent[0] ?? [];
    const num = spent.reduce((sum, [, , count]) => sum + count, 0);
    // Cleared only after the sum is taken, and before infoOf reads the map for the answer.
    talents.clear();
    return { clientCost, clientReward: player.earn([[type, item, num]]), info: infoOf(player, world) };
  },
};
