/*
 * Joins one client's connection to the sample world: an incoming frame is matched to a feature's
 * handler by package and message, and what the handler returns goes back under the same session.
 * The handlers share one context per connection, which carries the world, the player once there is
 * one, and the ways to send and push. After a request that succeeded, one round of news is booked
 * with the clock, so the answer leaves before the news. The online map decides which connection a
 * player's pushes take.
 */
import { clock } from '../../src/engine/clock.ts';
import { abyssLair } from './features/abyssLair.ts';
import { activity, tellActivities } from './features/activity.ts';
import { arena } from './features/arena.ts';
import { bag, teams, tellTeams } from './features/bag.ts';
import { battle } from './features/battle.ts';
import { battleFormation } from './features/battleFormation.ts';
import { challenge } from './features/challenge.ts';
import { champion } from './features/champion.ts';
import { chat } from './features/chat.ts';
import { coordinate } from './features/coordinate.ts';
import { decompose } from './features/decompose.ts';
import { demon } from './features/demon.ts';
import { expedition } from './features/expedition.ts';
import { fashion, horse } from './features/wardrobe.ts';
import { fortress } from './features/fortress.ts';
import { friend } from './features/friend.ts';
import { gold } from './features/gold.ts';
import { guild } from './features/guild.ts';
import { guildBoss } from './features/guildBoss.ts';
import { guildCollect } from './features/guildCollect.ts';
import { guildSkill } from './features/guildSkill.ts';
import { guildTranscript } from './features/guildTranscript.ts';
import { guildWar } from './features/guildWar.ts';
import { hero, tellHeroHistory } from './features/hero.ts';
import {
  heroArtifact,
  heroDerma,
  heroEquip,
  lock,
  outfits,
  tellGear,
  tellRelicHistory,
  treasure,
} from './features/gear.ts';
import { heroChallenge } from './features/heroChallenge.ts';
import { heroSpirit } from './features/heroSpirit.ts';
import { login, loginGame } from './features/login.ts';
import { luckyTable } from './features/wheels.ts';
import { magical, pet } from './features/companions.ts';
import { mail } from './features/mail.ts';
import { manor } from './features/manor.ts';
import { peakWar } from './features/peakWar.ts';
import { playerHandlers } from './features/player.ts';
import { ranking } from './features/ranking.ts';
import { relation, tellRelations } from './features/relation.ts';
import { replacement } from './features/replacement.ts';
import { risk } from './features/risk.ts';
import { riskMulti } from './features/riskMulti.ts';
import { roleSkill } from './features/roleSkill.ts';
import { serverBoss } from './features/serverBoss.ts';
import { shop } from './features/shop.ts';
import { smithy } from './features/smithy.ts';
import { stormWar } from './features/stormWar.ts';
import { summon } from './features/summon.ts';
import { task, tellTasks } from './features/task.ts';
import { teamArena } from './features/teamArena.ts';
import { teamExpedition } from './features/teamExpedition.ts';
import { test } from './features/test.ts';
import { title } from './features/title.ts';
import { topFarm, topFarmResearch } from './features/topFarm.ts';
import { tribeBattle } from './features/tribeBattle.ts';
import { vestage, vestageHero } from './features/dungeon.ts';
import { wchess } from './features/wchess.ts';
import { worldKing } from './features/worldKing.ts';
import { gift, operation } from './features/platform.ts';
import { online, pushLevel, type Context } from './handlers.ts';
import { guarded } from './life.ts';
import { Refusal, Refused, type World } from './World.ts';
import { now } from './days.ts';

/** The features' handlers by package. */
const features: Record<
  string,
  Record<string, ((body: any, context: Context) => object | void) | undefined>
> = {
  login,
  loginGame,
  playerInfo: playerHandlers,
  bag,
  battle,
  battleFormation,
  team: teams,
  decompose,
  hero: { ...hero, ...outfits },
  heroEquip,
  heroArtifact,
  treasure,
  heroDerma,
  smithy,
  pet,
  magical,
  gashapon: summon,
  replacement,
  lock,
  ranking,
  friend,
  guild,
  guildBoss,
  guildCollect,
  guildSkill,
  guildTranscript,
  guildWar,
  topFarm,
  topFarmResearch,
  chat,
  coordinate,
  mail,
  risk,
  demon,
  riskMulti,
  shop,
  task,
  touchGoldHand: gold,
  luckyTurntable: luckyTable,
  arena,
  champion,
  fortress,
  challenge,
  heroChallenge,
  abyssLair,
  expedition,
  activity,
  relation,
  operation,
  gift,
  wchess,
  title,
  horse,
  fashion,
  worldKing,
  peakWar,
  teamArena,
  serverBoss,
  heroSpirit,
  teamExpedition,
  stormWar,
  tribeBattle,
  manor,
  vestage,
  vestageHero,
  roleSkill,
  test,
};

/**
 * Packages that may be asked before the context has a player; receive refuses the others with
 * Refused.account.
 */
const OPEN = new Set(['login', 'loginGame']);

/** What a request may have changed elsewhere. */
const news = [
  pushLevel,
  tellTasks,
  tellActivities,
  tellRelations,
  tellHeroHistory,
  tellRelicHistory,
  tellGear,
  tellTeams,
];

/**
 * Used in both directions. An answer repeats the session of its request, while a message that
 * nobody asked for carries session 0.
 */
interface Frame {
  pkg: string;
  message: string;
  session: number;
  body: object;
}

/** One client's connection: answers its requests, and brings it what happens. */
export class Line {
  readonly #context: Context;
  /**
   * True while a round of news is booked and has not begun.
   */
  #hasNews = false;

  constructor(
    world: World,
    host: string,
    private readonly wire: { send(frame: Frame): void; close(): void },
  ) {
    // The functions in here close over this very object, so push sees the player as soon as one is
    // put on it.
    const context = {
      world,
      host,
      close: () => wire.close(),
      send(name: string, body: object) {
        // 'playerInfo.PlayerInfoP' becomes package playerInfo and message PlayerInfoP.
        const [pkg, message] = name.split('.') as [string, string];
        wire.send({ pkg, message, session: 0, body });
      },
      // What goes on for a player outlives the connection on which it began.
      push: (name, body) => (online.get(context.player?.id) ?? context).send(name, body),
    } as Context;
    this.#context = context;
  }

  /**
   * Undefined until a player has been put on the context.
   */
  get playerId(): number | undefined {
    return this.#context.player?.id;
  }

  receive({ pkg, message, session, body }: Frame): void {
    const context = this.#context;
    // A message Foo with session 7 is answered as FooR with session 7, and refusals go the same
    // way.
    const reply = (answer: object) => this.wire.send({ pkg, message: `${message}R`, session, body: answer });
    try {
      // An unknown package or message leaves this undefined; it is logged and, if there is a
      // player, answered with an empty body instead of an error.
      const handler = features[pkg]?.[message];
      if (!handler) console.log(`The sample world gives an empty answer to ${pkg}.${message}`);
      // Stands before the call, so handlers outside OPEN can count on context.player.
      if (!OPEN.has(pkg) && !context.player) throw new Refusal(Refused.account);
      // A handler that returns nothing still yields a reply, with an empty body.
      reply(handler?.(body, context) ?? {});
    } catch (error) {
      // A Refusal is an expected no and brings its own code; anything else is logged and told as
      // 1. Either way the connection stays open, and the failed request books no news.
      if (!(error instanceof Refusal)) console.error(error);
      return reply({ err: error instanceof Refusal ? error.code : 1 });
    }
    // Without a player there is nobody to tell. If a round is already booked, it covers this
    // request too: three requests before the clock fires make one round.
    if (!context.player || this.#hasNews) return;
    this.#hasNews = true;
    clock.setTimeout(this.#tellNews);
  }

  /** What several requests have brought is told together. */
  readonly #tellNews = (): void => {
    // Lowered before the tellers run, so that a request coming after them books a new round.
    this.#hasNews = false;
    for (const tell of news) guarded(() => tell(this.#context));
  };

  hangUp(): void {
    const { player } = this.#context;
    // When the player has come in on another connection, online holds that one's context; the old
    // line must then neither remove it nor note a time of leaving. A line that has no player stops
    // here as well.
    if (online.get(player?.id) !== this.#context) return;
    online.delete(player.id);
    player.leftAt = now();
  }
}
