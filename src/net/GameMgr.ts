import { performanceSettings } from '../app/performanceSettings.ts';
import { ask } from '../app/messages.ts';
import { facade, notify } from '../app/AppFacade.ts';
import { CN } from '../app/CN.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { NoticeManager } from '../app/NoticeManager.ts';
import { retry } from '../app/retry.ts';
import { nextMidnight, serverClock, serverTime } from '../data/calendar.ts';
import { Utils } from '../app/Utils.ts';
import { clock } from '../engine/clock.ts';
import { stage } from '../engine/display/Stage.ts';
import { host } from '../engine/page.ts';
import { resources } from '../engine/resources.ts';
import { ByteArrayMsgByCompiledProtobuf, ByteArrayMsgByProtobuf, type FrameCodec } from './FrameCodec.ts';
import { Http } from './Http.ts';
import { NetCheckingPanel } from './NetCheckingPanel.ts';
import { netState } from './netState.ts';

const PING = 15_000;
const TICK = 1000;
/** An answer that says less than this is only late. */
const LATE = 2000;
/** No clock is late by so many seconds. */
const FAR = 60;

let ping: number | undefined;
let tick: number | undefined;
let panel: NetCheckingPanel | undefined;

/** All connections of the page speak alike. */
let codec: FrameCodec | undefined;

const readProtocol = (): FrameCodec =>
  (codec ??= new ByteArrayMsgByProtobuf(resources.get('package_json')!, resources.get('game_proto')!));

function connect(host: string, port: string | number): void {
  const open = () => {
    Utils.Socket.initServer(host, port, '/ws', Http.isHttps() ? 'wss://' : 'ws://', readProtocol());
    Utils.Socket.connect();
  };
  if (!Utils.Socket.isConnecting) return void clock.setTimeout(open);
  Utils.Socket.close();
  clock.setTimeout(open, 200);
}

const askTime = (): void =>
  void ask('loginGame', 'Ping').then(reply => GameMgr.updateTimeDValue(reply?.sysDt));

/** When ours began, by the device's clock: always the same moment, unless that clock jumps. */
const startOfClock = (): number => clock.now() - clock.time;

/** Connections, the clock of the server, and the two intervals that drive the game while it is connected. */
export const GameMgr = {
  /** Takes a moment: best before the player waits for a connection. */
  readProtocol,

  /** Channels that bring no protocol have it in the client, apart from its other scripts. */
  async loadProtocol(): Promise<void> {
    const { root } = await retry(() => import('../gen/protocol.ts'));
    codec = new ByteArrayMsgByCompiledProtobuf(resources.get('package_json')!, root);
  },

  connectLoginSev(host: string, port: string | number): void {
    console.log('connectLoginSev', host, port);
    connect(host, port);
  },

  connectGameSev(address: string): void {
    console.log('connectGameSev', address);
    connect(address, '');
  },

  /** Every answer that carries the server's time sets the clock; without it the old offset stays. */
  updateTimeDValue(seconds: number | undefined): void {
    if (!seconds) return;
    const offset = seconds * 1000 - clock.now();
    // Answers take their time and leave out fractions: following each of them would make countdowns jump.
    const isLate = offset < serverClock.offset && offset > serverClock.offset - LATE;
    if (ping === undefined || !isLate) serverClock.offset = offset;
    GameMgr.startPingSche();
  },

  /** The server says that a new day has begun: a clock that is a moment late would still show the old one. */
  beginDay(): void {
    const midnight = nextMidnight(serverTime());
    if (midnight - serverTime() < FAR) GameMgr.updateTimeDValue(midnight);
    // The next login doesn't tell of it again.
    GameMVC.loginPy.loginGameVO.sysDt = serverTime();
  },

  getOnLineTime: (): number => serverTime() - GameMVC.loginPy.loginGameVO.sysDt,

  startPingSche(): void {
    ping ??= clock.setInterval(() => {
      askTime();
      notify(CN.GAME_HEARTBEAT);
    }, PING);
    let start = startOfClock();
    tick ??= clock.setInterval(() => {
      const before = start;
      start = startOfClock();
      // Somebody has set the device's clock, and all countdowns follow it. Or the device slept.
      if (Math.abs(start - before) > LATE) askTime();
      Utils.Socket.intervalUpdate();
      NoticeManager.intervalUpdate(TICK);
    }, TICK);
  },

  stopPingSche(): void {
    clock.clearInterval(ping);
    clock.clearInterval(tick);
    ping = tick = undefined;
  },

  async GetServerInfo(): Promise<void> {
    const reply = await ask('loginGame', 'GetServerInfo');
    if (!reply) return;
    GameMVC.loginPy.loginGameVO.updateInGame(reply);
    GameMgr.updateTimeDValue(reply.sysDt);
  },

  restart: (): void => Utils.SDKMgr.restart(),
  loadPerformance: performanceSettings.load,
  resetPerformance: performanceSettings.reset,

  switchNetChecking(show: boolean): void {
    // Above all layers, where nobody holds back the player's touches.
    if (show) stage.add((panel ??= new NetCheckingPanel(GameMgr.restart))).onResume();
    else panel = void panel?.removeSelf();
  },
};

/** Code of the host's page opens the game's own dialog with it. */
host.showCommonTipsWin = (params: any): unknown =>
  facade().showSubView('CommonMediator', 'TIPS_DIALOG', params);

Object.assign(netState, { switchNetChecking: GameMgr.switchNetChecking, stopPingSche: GameMgr.stopPingSche });
