/*
 * Plays back the record of thirty fights, because chance decides much in a fight and one run would
 * prove little. The cards have no magicalCode, so no weapon with an id unknown to the life map
 * takes part.
 */
import { expect, test } from 'vitest';
import type { gameDef } from '../../src/gen/messages.ts';
import { fight } from './fight.ts';
import { firstHeroes } from './heroes.ts';

test('a record adds up: every change of life leads to the life it names, and the loser has none', () => {
  const team = () => firstHeroes().filter(({ pos }) => pos);
  const card = (playerId: number) => ({ playerId, name: `${playerId}` }) as gameDef.BaseInfo;
  for (let i = 0; i < 30; i++) {
    const { battleInfo, teams, result, entityResults } = fight(
      { card: card(1), heroes: team() },
      { card: card(2), heroes: team() },
      9,
    );
    const life = new Map(teams.flatMap(({ entities }) => entities.map(one => [one.entityId, one.life!])));
    for (const { seqAttack, afterBattleRes } of battleInfo!.rounds) {
      const attacks = seqAttack.flatMap(({ entityId, seqBattleEffect }) => {
        expect(life.get(entityId)).toBeGreaterThan(0);
        return seqBattleEffect.flatMap(({ seqBattleRes }) => seqBattleRes);
      });
      // At the end of a round value stays 0 and the loss stands in buffAdd, so it is summed from
      // there.
      const ticks = afterBattleRes.map(one => ({
        ...one,
        value: one.buffAdd.reduce((sum, { value = 0 }) => sum + value, 0),
      }));
      for (const change of [...attacks, ...ticks]) {
        // The value names the full blow: 30 life and -50 leave 0, not -20.
        const left = Math.max(0, life.get(change.entityId)! + change.value!);
        expect(change.life).toBe(left);
        life.set(change.entityId, left);
      }
    }
    expect(entityResults.map(one => [one.entityId, one.life])).toEqual([...life]);
    const defenders = teams[1]!.entities.map(({ entityId }) => life.get(entityId)!);
    // Running out of rounds with a defender standing must not count as a win.
    expect(result === 1).toBe(defenders.every(left => left === 0));
  }
});
