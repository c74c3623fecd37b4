import { parseJson } from '../../../src/engine/json.ts';
import type { heroSpirit as wire } from '../../../src/gen/messages.ts';
import type { Handlers } from '../handlers.ts';
import { Refusal, Refused, type Player } from '../World.ts';
import { perPlayer } from '../life.ts';

interface Book {
  /** Stars by page. */
  pages: Map<number, number>;
  got: number[];
}
const bookOf = perPlayer((): Book => ({ pages: new Map([[101, 1]]), got: [] }));

export const pagesOf = (player: Player): number => bookOf(player).pages.size;

const infoOf = (player: Player): wire.HeroSpiritInfo => {
  const { pages, got } = bookOf(player);
  return { coreInfo: [...pages].map(([code, level]) => ({ code, level })), targeted: got };
};

export const heroSpirit: Handlers<'heroSpirit'> = {
  GetHeroSpiritInfo: (_body, { player }) => ({ info: infoOf(player) }),
  ActivateHeroSpirit({ code = 0 }, { player, world }) {
    const row = world.tables.t_hero_spirit![code];
    if (!row || bookOf(player).pages.has(code)) throw new Refusal(Refused.parameter);
    const clientCost = player.spend(parseJson(row.costs));
    bookOf(player).pages.set(code, 1);
    return { info: infoOf(player), clientCost };
  },
  UpHeroSpiritStar({ code = 0 }, { player, world }) {
    const stars = bookOf(player).pages.get(code);
    const next = Object.values(world.tables.t_hero_spirit_upstar_costs!).find(
      row => row.code === code && row.level === (stars ?? 0) + 1,
    );
    if (!stars || !next) throw new Refusal(Refused.parameter);
    const clientCost = player.spend(parseJson(next.costs));
    bookOf(player).pages.set(code, stars + 1);
    return { info: infoOf(player), clientCost };
  },
  GetHeroSpiritAchievementRewards({ id = 0 }, { player, world }) {
    const { pages, got } = bookOf(player);
    const total = [...pages.values()].reduce((sum, stars) => sum + stars + 1, 0);
    const rows = Object.values(world.tables.t_hero_spirit_achievement!).filter(
      row => (!id || row.id === id) && Number(row.num) <= total && !got.includes(Number(row.id)),
    );
    if (!rows.length) throw new Refusal(Refused.condition);
    got.push(...rows.map(row => Number(row.id)));
    return { clientReward: player.earn(rows.flatMap(row => parseJson(row.rewards))), info: infoOf(player) };
  },
};
