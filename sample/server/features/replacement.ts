/*
 * Exchanges a hero for a random one of the same race and starting stars, in two steps. ReplaceHero
 * takes the cost and stores an offer, and AffirmReplaceHero accepts or declines it. One offer per
 * player waits between the calls, and GetReplaceInfo shows it.
 */
import type { replacement as wire } from '../../../src/gen/messages.ts';
import type { Handlers } from '../handlers.ts';
import { makeHero, parse, rowOf } from '../heroes.ts';
import { Refusal, Refused, type Player } from '../World.ts';
import { consume, heroOf } from './hero.ts';

/** Exchanges that wait for the player's word. */
const pending = new WeakMap<Player, wire.ReplaceHeroInfo>();

export const replacement: Handlers<'replacement'> = {
  GetReplaceInfo: (_body, { player }) => ({ info: pending.get(player) ?? {} }),

  /** Another hero of the same race and stars. */
  ReplaceHero({ uuid = '' }, { player, world }) {
    const hero = heroOf(player, uuid);
    const row = world.tables.t_replacement![hero.code!];
    const { race, initStar, subType } = rowOf(hero);
    // Leaves out the hero's own subType, so the offer is a different hero.
    const kinds = Object.values(world.tables.t_hero!).filter(
      kind => kind.race === race && kind.initStar === initStar && kind.subType !== subType,
    );
    const kind = kinds[Math.floor(Math.random() * kinds.length)];
    // With no other kind to choose from, the random pick is undefined and refused here. Heroes
    // with a position and locked ones are refused too, all before anything is spent.
    if (!row || !kind || hero.pos || hero.isLocked) throw new Refusal(Refused.unusable);
    const clientCost = player.spend(parse(row.costs));
    const info = { uuid, code: kind.code! };
    // A new offer overwrites one that is still waiting.
    pending.set(player, info);
    return { info, clientCost };
  },

  AffirmReplaceHero({ uuid = '', isReplace }, { player }) {
    const info = pending.get(player);
    // Without an offer the left side is undefined, which no string equals, so that case is refused
    // as well.
    if (info?.uuid !== uuid) throw new Refusal(Refused.parameter);
    // The offer ends with either answer. Declining returns nothing of the cost already paid.
    pending.delete(player);
    if (!isReplace) return {};
    // The level must be read while the old hero still exists; it is the one thing carried over to
    // the new hero.
    const { level = 1 } = heroOf(player, uuid);
    const hero = makeHero(info.code!, { level });
    player.heroes.set(hero.uuid!, hero);
    player.heroHistory.add(hero.code!);
    const heroUuids = consume(player, [uuid]);
    return {
      clientCost: { ...player.spend([]), heroUuids },
      clientReward: { ...player.earn([]), heros: [hero] },
    };
  },
};
