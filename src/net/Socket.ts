import { notify, facade } from '../app/AppFacade.ts';
import { BaseClass } from '../app/BaseClass.ts';
import { CN } from '../app/CN.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { layers } from '../app/layers.ts';
import type { SocketService } from '../app/messages.ts';
import { TIMEOUT } from '../app/oneAtATime.ts';
import { tell } from '../app/tell.ts';
import { provide, Utils } from '../app/Utils.ts';
import { guard } from '../engine/clock.ts';
import { SocketEvent, WebSocketLink } from '../engine/socket.ts';
import type { GameEvent } from '../engine/events.ts';
import type { FrameCodec } from './FrameCodec.ts';
import { LoadingEffect } from './LoadingEffect.ts';
import { netState } from './netState.ts';

/** What the connection tells: values equal names. */
export const SocketConst = {
  SOCKET_CONNECT: 'SOCKET_CONNECT',
  SOCKET_RECONNECT: 'SOCKET_RECONNECT',
  SOCKET_START_RECONNECT: 'SOCKET_START_RECONNECT',
  SOCKET_CLOSE: 'SOCKET_CLOSE',
  SOCKET_NOCONNECT: 'SOCKET_NOCONNECT',
} as const;

const MOST_SESSIONS = 128;
/** Ticks of one second that requests have waited under the same number, until one of them timed out. */
const SPINNER_AFTER = 99;
/** Time-outs after an open connection before it is given up. */
const PATIENCE = 5;

interface Request {
  pkg: string;
  message: string;
  noErrTips: boolean;
  waited: number;
  timedOut: boolean;
  settle: (reply?: any) => void;
  refuse: (reply: any) => void;
}

/** For the log: texts may be passwords, tokens or a player's identity, so only the names of things are shown. */
const withoutSecrets = (body: object = {}): string =>
  JSON.stringify(body, (key, value) => (typeof value === 'string' && !/uuid$/i.test(key) ? '…' : value));

const refuse = () => Utils.MsgUtils.addErrMsg(undefined, '，无效的请求');

/** Requests and their replies over one connection, which is brought back when it is lost. */
export class Socket extends BaseClass implements SocketService {
  /** Off: a lost connection stays lost; the account is used elsewhere. */
  needReconnect = true;
  readonly #link = new WebSocketLink();
  readonly #waiting = new Map<number, Request>();
  readonly #ticks = new Map<number, number>();
  #url = '';
  #codec!: FrameCodec;
  #session = 0;
  #reconnecting = false;
  #patience = PATIENCE;
  #spinner: LoadingEffect | undefined;

  constructor() {
    super();
    this.#link
      .on(SocketEvent.OPEN, this.#opened, this)
      .on(SocketEvent.DATA, ({ data }: GameEvent) => this.#receive(data), this)
      .on(SocketEvent.CLOSE, this.#closed, this)
      .on(SocketEvent.ERROR, this.#failed, this);
  }

  get isConnecting(): boolean {
    return this.#link.isOpen;
  }

  initServer(host: string, port: string | number, suffix: string, scheme: string, codec: FrameCodec): void {
    this.#url = `${scheme}${host}${port === '' ? '' : `:${port}`}${suffix}`;
    this.#codec = codec;
  }

  connect(): void {
    if (!WebSocketLink.isSupported()) return console.log('不支持WebSocket');
    console.log('WebSocket:', this.#url);
    this.#link.connect(this.#url);
  }

  reconnect(force = false): void {
    if (force) this.#reconnecting = false;
    if (this.#reconnecting) return console.log('已在重连中，不处理');
    this.#reconnecting = true;
    this.#spinner?.switch(false);
    this.close();
    netState.switchNetChecking(true);
    this.connect();
  }

  close(): void {
    netState.stopPingSche();
    this.#link.close();
    this.#giveUp();
  }

  async send(pkg: string, message: string, body?: any, noErrTips = false): Promise<any> {
    if (Utils.agentConfig.OffLineTest) throw undefined;
    if (!this.isConnecting) {
      if (this.needReconnect) netState.switchNetChecking(true);
      return undefined;
    }
    const session = this.#takeSession();
    const frame = this.#codec.encode({ pkg, message, session, body });
    console.log('<-->Socket<-->:', 'send', pkg, message, withoutSecrets(body));
    return new Promise((settle, refuse) => {
      this.#waiting.set(session, { pkg, message, noErrTips, waited: 0, timedOut: false, settle, refuse });
      this.#link.send(frame);
    });
  }

  /** Once a second. */
  intervalUpdate(): void {
    let slow = false;
    for (const [session, request] of this.#waiting) {
      if (request.timedOut) continue;
      // The heartbeat is nothing that the player waits for.
      if (request.message !== 'Ping') {
        const ticks = this.#ticks.get(session) ?? 0;
        slow ||= ticks >= SPINNER_AFTER;
        this.#ticks.set(session, ticks + 1);
      }
      if (++request.waited * 1000 <= TIMEOUT) continue;
      // Its number stays taken: what a late reply brings still counts.
      request.timedOut = true;
      this.#ticks.delete(session);
      tell(`请求超时：${request.pkg}:${request.message}`);
      if (this.#patience-- <= 0) this.reconnect();
    }
    if (slow && !this.#spinner) this.#spinner = layers.loadLayer.add(new LoadingEffect());
    this.#spinner?.switch(slow && !this.#reconnecting);
  }

  #takeSession(): number {
    for (let tries = 0; tries < MOST_SESSIONS; tries++) {
      this.#session = (this.#session % MOST_SESSIONS) + 1;
      if (!this.#waiting.has(this.#session)) return this.#session;
    }
    throw new Error('Too many requests wait for their replies');
  }

  #receive(bytes: Uint8Array): void {
    let frame;
    try {
      frame = this.#codec.decode(bytes);
      if (!frame) Utils.MsgUtils.addErrMsg(undefined, '解析协议失败');
    } catch (error) {
      console.error('协议解析失败', error);
    }
    if (!frame) return refuse();
    const { pkg, message, session, body } = frame;
    const name = `${pkg}.${message}`;
    const waiting = this.#waiting.get(session);
    const request = waiting?.pkg === pkg && `${waiting.message}R` === message ? waiting : undefined;
    if (request) this.#waiting.delete(session);
    else if (session) refuse();
    if (pkg === 'test') {
      // The debugging package: nothing of it touches the backpack.
      body.key = name;
      guard(() => facade().sendNotification('test.CommonR', body));
    } else {
      guard(() => body.clientReward && GameMVC.backpackPy?.handleClientRewardCore(body.clientReward));
      guard(() => body.clientCost && GameMVC.backpackPy?.handleClientCostCore(body.clientCost));
      if (!session) {
        guard(() => facade().sendNotification(name, body));
        guard(() => notify(CN.GUIDE_NET_RESP, name));
      }
    }
    if (!request) return;
    guard(() => notify(CN.GUIDE_NET_RESP, `${request.pkg}.${request.message}R`));
    if (!body.err) return request.settle(body);
    if (!request.noErrTips) Utils.MsgUtils.addErrMsg(body.err);
    request.refuse(body);
  }

  /**
   * Ends with nothing what can't be answered any more, and frees its session ids. Answers come only over the
   * connection that carried the request, and whoever waits may hold back the player's touches.
   */
  #giveUp(): void {
    const lost = [...this.#waiting.values()];
    this.#waiting.clear();
    for (const { settle } of lost) settle();
  }

  #opened(): void {
    console.log('onSocketOpen');
    this.#patience = PATIENCE;
    const again = this.#reconnecting;
    this.#reconnecting = false;
    facade().sendNotification(again ? SocketConst.SOCKET_RECONNECT : SocketConst.SOCKET_CONNECT);
    netState.switchNetChecking(false);
  }

  #closed(): void {
    console.log('onSocketClose');
    this.#giveUp();
    tell(this.needReconnect ? '连接已断开，重新连接中' : '连接已断开');
    facade().sendNotification(
      this.needReconnect ? SocketConst.SOCKET_START_RECONNECT : SocketConst.SOCKET_CLOSE,
    );
    if (this.needReconnect) netState.switchNetChecking(true);
  }

  #failed(): void {
    console.log('onSocketError');
    this.#giveUp();
    if (this.needReconnect && !this.#reconnecting) this.reconnect();
    else facade().sendNotification(SocketConst.SOCKET_NOCONNECT);
  }
}

declare module '../app/Utils.ts' {
  interface Utils {
    Socket: Omit<Socket, 'send'> & SocketService;
  }
}
provide('Socket', Socket);
