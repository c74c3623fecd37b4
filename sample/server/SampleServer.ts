/*
 * Puts the sample world into a Vite server, in development and in preview alike, as a plugin.
 * Plain requests under /api, /unit and /host are answered as JSON from the one shared World. A
 * WebSocket on /ws gets a Line of its own, with the codec turning bytes into frames and back. When
 * the socket closes, its Line is forgotten and hangs up.
 */
import { readFileSync } from 'node:fs';
import type { IncomingMessage } from 'node:http';
import type { Duplex } from 'node:stream';
import type { Connect, Plugin, PreviewServer, ViteDevServer } from 'vite';
import { WebSocketServer, type WebSocket } from 'ws';
import { ByteArrayMsgByProtobuf } from '../../src/net/FrameCodec.ts';
import { hostEvents } from './features/platform.ts';
import { Line } from './Line.ts';
import './settlements.ts';
import { live } from './life.ts';
import { answer, runScript } from './webApi.ts';
import { World } from './World.ts';

const CONSTANTS = '.build/world/json/t_const_json.json';

/**
 * Wraps a plain function as middleware; the base address only serves to parse the relative request
 * path, and a missing result becomes an empty object.
 */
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
  /**
   * Open connections only: #serve adds an entry and the close event removes it.
   */
  readonly #lines = new Map<Line, WebSocket>();
  readonly #sockets = new WebSocketServer({ noServer: true });
  readonly #codec = new ByteArrayMsgByProtobuf(
    JSON.parse(readFileSync('.build/resource/package_json.json', 'utf8')),
    readFileSync('.build/resource/game_proto.txt', 'utf8'),
  );

  constructor() {
    live(this.world);
  }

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
    // The mount path is stripped before the handler runs, so /host/foo?a=1 looks up foo and passes
    // { a: '1' }.
    middlewares.use(
      '/host',
      respond(url => hostEvents[url.pathname.slice(1)]?.(this.world, Object.fromEntries(url.searchParams))),
    );
    httpServer!.on('upgrade', this.#handleUpgrade);
  }

  /**
   * An arrow function in a field, so that it keeps its this when the HTTP server calls it.
   */
  readonly #handleUpgrade = (request: IncomingMessage, socket: Duplex, head: Buffer): void => {
    // Other upgrades are left alone, since Vite's own hot reload may use the same server.
    if (request.url !== '/ws') return;
    this.#sockets.handleUpgrade(request, socket, head, connection =>
      this.#serve(connection, request.headers.host!),
    );
  };

  /** A player's connection is lost. */
  drop(playerId: number): void {
    // Cuts the socket without a closing handshake; the close event still follows and lets the line
    // hang up.
    for (const [line, connection] of this.#lines) if (line.playerId === playerId) connection.terminate();
  }

  #serve(connection: WebSocket, host: string): void {
    const line = new Line(this.world, host, {
      send: frame => connection.send(this.#codec.encode(frame)),
      close: () => connection.close(),
    });
    this.#lines.set(line, connection);
    // What the page has read holds for the world, too: every build sets the hours of the guild war anew.
    Object.assign(this.world.tables.t_const!, JSON.parse(readFileSync(CONSTANTS, 'utf8')));
    connection.on('message', (data: Buffer) => line.receive(this.#codec.decode(new Uint8Array(data))!));
    connection.on('close', () => {
      this.#lines.delete(line);
      line.hangUp();
    });
  }
}
