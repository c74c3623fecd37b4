import { readFileSync } from 'node:fs';
import type { IncomingMessage } from 'node:http';
import type { Duplex } from 'node:stream';
import type { Connect, Plugin, PreviewServer, ViteDevServer } from 'vite';
import { WebSocketServer, type WebSocket } from 'ws';
import { FrameCodec } from '../../src/net/FrameCodec.ts';
import { abyssLair } from './features/abyssLair.ts';
import { activity, tellActivities } from './features/activity.ts';
import { arena } from './features/arena.ts';
import { bag, teams } from './features/bag.ts';
import { battle } from './features/battle.ts';
import { battleFormation } from './features/battleFormation.ts';
import { challenge } from './features/challenge.ts';
import { champion } from './features/champion.ts';
import { chat } from './features/chat.ts';
import { magical, pet } from './features/companions.ts';
import { coordinate } from './features/coordinate.ts';
import { decompose } from './features/decompose.ts';
import { demon } from './features/demon.ts';
import { expedition } from './features/expedition.ts';
import { fortress } from './features/fortress.ts';
import { friend } from './features/friend.ts';
import { heroArtifact, heroDerma, heroEquip, lock, outfits, tellGear, treasure } from './features/gear.ts';
import { gold } from './features/gold.ts';
import { guild } from './features/guild.ts';
import { guildBoss } from './features/guildBoss.ts';
import { guildCollect } from './features/guildCollect.ts';
import { guildSkill } from './features/guildSkill.ts';
import { guildTranscript } from './features/guildTranscript.ts';
import { guildWar } from './features/guildWar.ts';
import { hero, tellHeroHistory } from './features/hero.ts';
import { heroChallenge } from './features/heroChallenge.ts';
import { login, loginGame } from './features/login.ts';
import { manor } from './features/manor.ts';
import { mail } from './features/mail.ts';
import { peakWar } from './features/peakWar.ts';
import { playerHandlers } from './features/player.ts';
import { ranking } from './features/ranking.ts';
import { replacement } from './features/replacement.ts';
import { gift, hostEvents, operation } from './features/platform.ts';
import { relation, tellRelations } from './features/relation.ts';
import { shop } from './features/shop.ts';
import { smithy } from './features/smithy.ts';
import { stormWar } from './features/stormWar.ts';
import { summon } from './features/summon.ts';
import { task, tellTasks } from './features/task.ts';
import { risk } from './features/risk.ts';
import { riskMulti } from './features/riskMulti.ts';
import { vestage, vestageHero } from './features/dungeon.ts';
import { heroSpirit } from './features/heroSpirit.ts';
import { serverBoss } from './features/serverBoss.ts';
import { topFarm, topFarmResearch } from './features/topFarm.ts';
import { teamArena } from './features/teamArena.ts';
import { teamExpedition } from './features/teamExpedition.ts';
import { tribeBattle } from './features/tribeBattle.ts';
import { test } from './features/test.ts';
import { wchess } from './features/wchess.ts';
import { title } from './features/title.ts';
import { roleSkill } from './features/roleSkill.ts';
import { fashion, horse } from './features/wardrobe.ts';
import { worldKing } from './features/worldKing.ts';
import { luckyTable } from './features/wheels.ts';
import type { Context } from './handlers.ts';
import { answer, runScript } from './webApi.ts';
import { Refusal, Refused, World } from './World.ts';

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

const OPEN = new Set(['login', 'loginGame']);

const respond =
  (handle: (url: URL, host: string) => unknown): Connect.NextHandleFunction =>
  (request, response) => {
    const url = new URL(request.url!, 'http://localhost');
    response.setHeader('Content-Type', 'application/json; charset=utf-8');
    response.end(JSON.stringify(handle(url, request.headers.host!) ?? {}));
  };

/** The sample world behind one address: the web API under /api, login and game server under /ws. */
export class SampleServer {
  readonly world = new World();
  readonly connections = new Set<WebSocket>();
  readonly #sockets = new WebSocketServer({ noServer: true });
  readonly #codec = new FrameCodec(
    readFileSync('.build/resource/game_proto.txt', 'utf8'),
    JSON.parse(readFileSync('.build/resource/package_json.json', 'utf8')),
  );

  readonly plugin: Plugin = {
    name: 'sample-world',
    transformIndexHtml: {
      // Early enough for a release to take it in.
      order: 'pre',
      handler: () => [{ tag: 'script', attrs: { type: 'module', src: '/sample/host.ts' } }],
    },
    configureServer: server => this.#serveOn(server),
    configurePreviewServer: server => this.#serveOn(server),
  };

  #serveOn({ middlewares, httpServer }: ViteDevServer | PreviewServer): void {
    middlewares.use(
      '/api',
      respond((url, host) => answer(this.world, url, host)),
    );
    middlewares.use(
      '/unit',
      respond(url => runScript(this.world, url)),
    );
    middlewares.use(
      '/host',
      respond(url => hostEvents[url.pathname.slice(1)]?.(this.world, Object.fromEntries(url.searchParams))),
    );
    httpServer!.on('upgrade', this.#handleUpgrade);
  }

  readonly #handleUpgrade = (request: IncomingMessage, socket: Duplex, head: Buffer): void => {
    if (request.url !== '/ws') return;
    this.#sockets.handleUpgrade(request, socket, head, connection =>
      this.#serve(connection, request.headers.host!),
    );
  };

  #serve(connection: WebSocket, host: string): void {
    this.connections.add(connection);
    connection.on('close', () => this.connections.delete(connection));
    const send = (pkg: string, message: string, session: number, body: object) =>
      connection.send(this.#codec.encode({ pkg, message, session, body }));
    const context = {
      world: this.world,
      host,
      close: () => connection.close(),
      push: (name: string, body: object) => send(...(name.split('.') as [string, string]), 0, body),
    } as Context;
    connection.on('message', (data: Buffer) => {
      const { pkg, message, session, body } = this.#codec.decode(new Uint8Array(data))!;
      const reply = `${message}R`;
      try {
        const handler = features[pkg]?.[message];
        if (!handler) console.log(`The sample world gives an empty answer to ${pkg}.${message}`);
        if (!OPEN.has(pkg) && !context.player) throw new Refusal(Refused.account);
        send(pkg, reply, session, handler?.(body, context) ?? {});
        if (!context.player) return;
        tellTasks(context);
        tellActivities(context);
        tellRelations(context);
        tellHeroHistory(context);
        tellGear(context);
      } catch (error) {
        if (!(error instanceof Refusal)) console.error(error);
        send(pkg, reply, session, { err: error instanceof Refusal ? error.code : 1 });
      }
    });
  }
}
