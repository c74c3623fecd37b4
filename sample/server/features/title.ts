/*
 * Keeps the titles that each player owns, the one they wear and the attributes they add up to.
 * Activation takes the price and notes a starting second; a repeating pass removes titles whose
 * time is over and tells the player if they are online.
 */
import { parseJson } from '../../../src/engine/json.ts';
import type { title as messages } from '../../../src/gen/messages.ts';
import { online, type Handlers } from '../handlers.ts';
import { Refusal, Refused, type Player, type World } from '../World.ts';
import { now } from '../days.ts';
import { every, perPlayer } from '../life.ts';

/** Owned titles with the second of their activation. */
const titlesOf = perPlayer(() => new Map([[1, 0]]));

/**
 * Every owned title counts, worn or not: [[1,10]] and [[1,5],[2,3]] add up to {1:15, 2:3}.
 */
function infoOf(player: Player, { tables }: World): messages.TitleInfo {
  const titles = titlesOf(player);
  const attr: Record<string, number> = {};
  for (const code of titles.keys())
    for (const [id, value] of parseJson<[number, number][]>(tables.t_title![code]!.attr))
      attr[id] = (attr[id] ?? 0) + value;
  return {
    titleList: [...titles].map(([code, dt]) => ({ code, dt })),
    attr: JSON.stringify(attr),
    code: player.worn.titleCode,
  };
}

// Some shine for a time only.
every(1, world => {
  for (const player of world.players) {
    const titles = titlesOf(player);
    // A dt of 0 never ends. With dt 1000 and cycle 60 the title goes at second 1060 itself.
    const ended = [...titles].filter(
      ([code, dt]) => dt && dt + Number(world.tables.t_title![code]!.cycle) <= now(),
    );
    if (!ended.length) continue;
    for (const [code] of ended) titles.delete(code);
    // Runs after the deletion, so a title that has just ended cannot stay worn.
    if (!titles.has(player.worn.titleCode)) player.worn.titleCode = 0;
    online.get(player.id)?.push('title.TitleInfoP', { info: infoOf(player, world) });
  }
});

export const title: Handlers<'title'> = {
  GetTitleInfo: (_body, { player, world }) => ({ info: infoOf(player, world) }),
  ActivateTitle({ code = 0 }, { player, world }) {
    const row = world.tables.t_title![code];
    if (!row || titlesOf(player).has(code)) throw new Refusal(Refused.parameter);
    const clientCost = player.spend(parseJson(row.costs));
    // A row without a cycle is stored as 0, which the pass above skips.
    titlesOf(player).set(code, row.cycle ? now() : 0);
    return { info: infoOf(player, world), clientCost };
  },
  PutTitleOn({ code = 0 }, { player }) {
    if (!titlesOf(player).has(code)) throw new Refusal(Refused.parameter);
    player.worn.titleCode = code;
    return { code };
  },
  PutTitleDown(_body, { player }) {
    player.worn.titleCode = 0;
    return { code: 0 };
  },
};
