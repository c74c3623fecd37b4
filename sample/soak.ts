// Minutes of bad network: `npm run soak -- MINUTES`. Replies come late, cut, out of order or never, between
// messages that nobody knows, and the connection breaks. What arrives must count, every request must end, and a lost
// connection must come back.
import { readFileSync } from 'node:fs';
import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { WebSocket, WebSocketServer } from 'ws';
import { loadGenerated } from '../tools/generated.ts';
import '../src/gen/widgets.ts';
import { ask } from '../src/app/messages.ts';
import { startShell } from '../src/app/testing.ts';
import { GameMVC } from '../src/app/GameMVC.ts';
import { Utils } from '../src/app/Utils.ts';
import { clock, onError } from '../src/engine/clock.ts';
import { socketDevice } from '../src/engine/socket.ts';
import { ByteArrayMsgByProtobuf } from '../src/net/FrameCodec.ts';

/**
 * A missing argument, text or 0 gives ten minutes.
 */
const MINUTES = Number(process.argv[2]) || 10;
/**
 * Milliseconds, both between two rounds and for each step of the engine's clock.
 */
const TICK = 100;
/** Requests a tick. */
const AT_ONCE = 5;
/** Share of replies that suffer. */
const trouble = { cut: 0.02, lost: 0.01, unknown: 0.02, broken: 0.004 };

/**
 * Server and client each get a codec of their own. Both files have to be built before the run.
 */
const makeCodec = () =>
  new ByteArrayMsgByProtobuf(
    JSON.parse(readFileSync('.build/resource/package_json.json', 'utf8')),
    readFileSync('.build/resource/game_proto.txt', 'utf8'),
  );
const happens = (what: keyof typeof trouble) => Math.random() < trouble[what];

/**
 * Port 0 lets the system choose a free one, which is read further down once the server listens.
 */
const http = createServer().listen(0, '127.0.0.1');
await once(http, 'listening');
const codec = makeCodec();
const counts = { sent: 0, answered: 0, ended: 0, applied: 0, connections: 0, errors: 0 };

new WebSocketServer({ server: http }).on('connection', socket => {
  counts.connections++;
  // A reply waits up to 800 ms, and by then its socket may be closed; it is dropped in that case.
  const send = (bytes: Uint8Array) => socket.readyState === WebSocket.OPEN && socket.send(bytes);
  socket.on('message', (data: Buffer) => {
    const { pkg, message, session } = codec.decode(new Uint8Array(data))!;
    const clientReward = { rewards: [{ type: 1, code: 2, num: 1 }] };
    const reply = codec.encode({ pkg, message: `${message}R`, session, body: { clientReward } });
    setTimeout(() => {
      if (happens('broken')) return socket.terminate();
      // Doesn't return: the unknown message goes ahead of the reply, of half of it, or of nothing.
      if (happens('unknown')) send(new Uint8Array([0, 4, 255, 255, 255, 0]));
      if (happens('lost')) return;
      if (happens('cut')) return send(reply.slice(0, reply.length / 2));
      send(reply);
    }, Math.random() * 800);
  });
});

loadGenerated();
startShell();
// Results still appear, since `say` writes to the output directly.
for (const name of ['log', 'error'] as const) if (!process.env.LOG) console[name] = () => {};
const say = (text: string) => process.stdout.write(`${text}\n`);
onError(error => {
  counts.errors++;
  say((error as Error).stack ?? String(error));
});
// Has to be set before `connect`, which opens its socket through it.
socketDevice.open = url => new WebSocket(url) as never;
// In the game: a lost connection is brought back.
GameMVC.playerPy = { loginStatusVO: { state: 201 }, playerInfoVO: {} } as never;
// Compared with `answered` at the end: a reward booked twice makes this count the larger one.
GameMVC.backpackPy = { handleClientRewardCore: () => counts.applied++ } as never;

const { port } = http.address() as AddressInfo;
Utils.Socket.initServer('127.0.0.1', port, '/', 'ws://', makeCodec());
Utils.Socket.connect();

const memory = (): number => {
  // Exists only if Node runs with `--expose-gc`; otherwise the figure includes garbage not yet
  // collected.
  globalThis.gc?.();
  return process.memoryUsage().heapUsed / 2 ** 20;
};
let open = 0;
const use = async () => {
  // Rounds without a connection send nothing, so long breaks show as too small a `sent`.
  if (!Utils.Socket.isConnecting) return;
  open++;
  // Each is another one: equal requests would wait for each other.
  if (await ask('bag', 'UseProp', { code: ++counts.sent, num: 1 })) counts.answered++;
  else counts.ended++;
  open--;
};

let ticks = 0;
let before = 0;
const end = MINUTES * 60_000;
/** Milliseconds after which memory should grow no more. */
const warm = Math.min(60_000, end / 2);
// 0 in `before` means not measured yet. A run of one minute measures after 30 seconds, one of ten
// after 60.
setInterval(() => {
  clock.advance(TICK);
  ticks++;
  if (ticks % 10 === 0) Utils.Socket.intervalUpdate();
  for (let i = 0; i < AT_ONCE; i++) void use();
  if (!before && ticks * TICK >= warm) before = memory();
  if (ticks * TICK >= end) void finish();
}, TICK);

async function finish(): Promise<never> {
  Utils.Socket.close();
  // Closing has to end the waiting requests; this turn of the event loop lets them count down
  // `open` before it is read.
  await new Promise(setImmediate);
  const grown = memory() - before;
  say(
    `${JSON.stringify(counts)}, still open: ${open}, memory: ${before.toFixed(1)} MB, then ${grown.toFixed(1)} more`,
  );
  // Ten minutes are 6000 ticks and 30,000 possible requests, of which 27,000 must have been sent,
  // over at least 20 connections. From 40 MB, memory may grow by 6.
  const faults = Object.entries({
    'replies were lost or counted twice': counts.applied !== counts.answered,
    'requests stay open': open > 0,
    'memory grows': grown > before * 0.1 + 2,
    'the client threw errors': counts.errors > 0,
    'the connection was hardly ever lost': counts.connections < 2 * MINUTES,
    'lost connections did not come back': counts.sent < 0.9 * ticks * AT_ONCE,
  }).flatMap(([fault, isSo]) => (isSo ? [fault] : []));
  say(faults.join(', ') || 'Sound');
  // No faults give exit code 0, any number of them 1.
  process.exit(faults.length && 1);
}
