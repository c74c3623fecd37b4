import '../src/engine/kit.ts';
import { openings } from './openings.ts';
import { facade, notify } from '../src/app/AppFacade.ts';
import { CN } from '../src/app/CN.ts';
import { nextMidnight, serverClock, serverTime } from '../src/data/calendar.ts';
import { GameMVC, type Mediators, type ViewArgs, type ViewFrom, type ViewKey } from '../src/app/GameMVC.ts';
import { GameRootLayer } from '../src/app/GameRootLayer.ts';
import { layers } from '../src/app/layers.ts';
import type { BaseView } from '../src/app/BaseView.ts';
import { forgetGame, startShell } from '../src/app/testing.ts';
import { MainJumpConfig } from '../src/app/MainJumpConfig.ts';
import { ComponentUtils } from '../src/app/touch.ts';
import { Utils } from '../src/app/Utils.ts';
import { Config } from '../src/data/Config.ts';
import { EBattleResult } from '../src/data/enums/battle.ts';
import { clock } from '../src/engine/clock.ts';
import { dice } from './dice.ts';
import { device } from '../src/engine/fetch.ts';
import type { DisplayObject } from '../src/engine/display/DisplayObject.ts';
import { stage } from '../src/engine/display/Stage.ts';
import { resources } from '../src/engine/resources.ts';
import { socketDevice } from '../src/engine/socket.ts';
import { settle, tap, texts } from '../src/engine/testing.ts';
import { ByteArrayMsgByProtobuf, type Frame } from '../src/net/FrameCodec.ts';
import { GameMgr } from '../src/net/GameMgr.ts';
import { initServices } from '../src/net/services.ts';
import { roster } from '../src/roster.ts';
import type { Pushes } from '../src/gen/messages.ts';
import { loadGenerated } from '../tools/generated.ts';
import { agentConfig } from './server/agent.ts';
import { online } from './server/handlers.ts';
import { live } from './server/life.ts';
import { Line } from './server/Line.ts';
import './server/settlements.ts';
import { perform } from './server/webApi.ts';
import { Refused, World, type Player } from './server/World.ts';
import { timetable } from './tables/guildWar.ts';

const HOST = 'game.test';
/** Pop-ups take no taps while they fly in. */
const OPENS = 600;
/** Seconds. */
const LONGEST_WAIT = 30;
/** Of the tutorial's records: the opening comic, and the story of the first layer. */
const COMIC_SEEN = 30_000_001;
export const STORY_HEARD = 10_000_001;
const START_UP = ['kit_json', 't_error_code_json', 't_const_json', 'package_json', 'game_proto'];

let codec: ByteArrayMsgByProtobuf;

type Request = [name: string, body: any];

/** "panelLayer > NoticeBoardPanel > Image" */
export function pathOf(hit: DisplayObject | undefined): string {
  const path: string[] = [];
  for (let above = hit; above && above !== GameRootLayer.gameLayer; above = above.parent)
    path.unshift(above.name || above.constructor.name);
  return path.join(' > ');
}

/** Closes all panels, or those above a screen: rewards come late, and lie over the next button. */
export async function clear(view?: BaseView): Promise<void> {
  while (openings.closePanels(view).length) await settle(200);
}

async function startPage(): Promise<void> {
  forgetGame();
  loadGenerated();
  startShell(agentConfig);
  for (const name of START_UP) await resources.loadAsync(name);
  codec ??= new ByteArrayMsgByProtobuf(resources.get('package_json')!, resources.get('game_proto')!);
}

/**
 * The real game in Node, joined to a sample world of its own: all stores and mediators, the held clock, real taps.
 * Messages take their way through the codec; `prepare` gives the player what the test needs, `say` is how the server
 * puts what it has to tell.
 */
export async function playGame(
  prepare: (player: Player) => void = () => {},
  say: (body: object) => object = body => body,
) {
  // Luck is the same in every run.
  Math.random = dice();
  await startPage();
  const world = new World();
  live(world);
  // The guild war follows the test's clock, not the machine's.
  world.tables.t_const!.GuildWarDt!.constValue = JSON.stringify(timetable());
  Object.assign(Config.pack, world.tables);

  const account = '旅人';
  const player = world.create(account, 1);
  player.name = account;
  player.guide[COMIC_SEEN] = 1;
  prepare(player);

  /** Every request since the game began, but for the connection's own. */
  const sent: Request[] = [];
  let isRefused = (_name: string): boolean => false;
  let isLost = (_name: string): boolean => false;
  let held: (() => void)[] | undefined;
  let lose = () => {};
  let chain: Promise<void> = Promise.resolve();

  function open(): WebSocket {
    const socket = { readyState: 0 } as any;
    const deliver = (data: Uint8Array) => socket.readyState === 1 && socket.onmessage({ data });
    const close = () => {
      socket.readyState = 3;
      line.hangUp();
    };
    const hangUp = () => {
      if (socket.readyState === 3) return;
      close();
      socket.onclose({});
    };
    const answer = (frame: Frame) => {
      const bytes = codec.encode({ ...frame, body: say(frame.body) });
      // As in a browser: what follows a message is done before the next one comes.
      chain = chain.then(async () => {
        if (held) held.push(() => deliver(bytes));
        else deliver(bytes);
        for (let turn = 0; turn < 40; turn++) await undefined;
      });
    };
    const line = new Line(world, HOST, { send: answer, close: hangUp });
    const send = (bytes: Uint8Array) => {
      const frame = codec.decode(bytes)!;
      const name = `${frame.pkg}.${frame.message}`;
      if (frame.pkg !== 'loginGame') sent.push([name, frame.body]);
      if (isLost(name)) return;
      if (isRefused(name))
        answer({ ...frame, message: `${frame.message}R`, body: { err: Refused.condition } });
      else line.receive(frame);
    };
    lose = hangUp;
    clock.setTimeout(() => {
      socket.readyState = 1;
      socket.onopen({});
    });
    return Object.assign(socket, { send, close });
  }

  async function enter(): Promise<void> {
    socketDevice.open = open;
    const { fetch } = device;
    device.fetch = async (url, kind) =>
      url.startsWith(agentConfig.HttpSerever)
        ? JSON.stringify(perform(world, new URL(url, `http://${HOST}`), HOST))
        : fetch(url, kind);

    // An earlier test may have read another protocol.
    await GameMgr.loadProtocol();
    await initServices();
    facade().startUp(GameRootLayer.gameLayer, roster);
    notify(CN.CONFIG_ALL_LOADED);
    Utils.isNeedGuide = false;
    // As if the login server had accepted the account.
    GameMVC.playerPy.loginStatusVO.state = 150;
    GameMVC.loginPy.userVO.uuid = account;
    GameMVC.playerPy.roleVo = { playerId: player.id, sessionkey: world.issueToken(`session ${player.id}`) };
    GameMgr.connectGameSev(HOST);
    await settle(100);
    // Away from the map, before its story begins.
    MainJumpConfig.jumpTo('CITY');
    await settle(400);
    sent.length = 0;
  }

  await enter();

  return {
    player,
    world,
    sent,
    /** From now on replies and pushes wait, until the result is called. */
    holdReplies(): () => Promise<void> {
      const waiting = (held = [] as (() => void)[]);
      return async () => {
        held = undefined;
        for (const deliver of waiting) deliver();
        await settle();
      };
    },
    /** The server refuses these requests: `refuse(name => name === 'shop.BuyGoods')`. */
    refuse(which: (name: string) => boolean): void {
      isRefused = which;
    },
    /** These requests are lost on their way: no reply comes. */
    drop(which: (name: string) => boolean): void {
      isLost = which;
    },
    /** The server tells something by itself. */
    push: <Name extends keyof Pushes>(name: Name, body: Partial<Pushes[Name]>) =>
      online.get(player.id)!.push(name, body),
    /** The connection breaks, and with it what was held back; the game brings it back by itself. */
    async disconnect(): Promise<void> {
      held = undefined;
      lose();
      await settle(500);
    },
    /** The game is started anew: a client that knows nothing enters the same world. */
    async restart(): Promise<void> {
      held = undefined;
      const now = clock.now();
      await startPage();
      Object.assign(Config.pack, world.tables);
      // Its clock goes on, and with it the world.
      clock.hold(now);
      live(world);
      await enter();
    },
    async passMidnight(): Promise<void> {
      clock.sleep((nextMidnight(serverTime()) - serverTime() - 1) * 1000);
      await settle(0);
      // No phone's clock is quite the server's.
      serverClock.offset -= 500;
      for (let second = 0; second < 7; second++) await settle(1000);
    },
    async open<Name extends keyof Mediators, Key extends ViewKey<Name>>(
      mediator: Name,
      key: Key,
      ...params: ViewArgs<Name, Key>
    ): Promise<ViewFrom<Name, Key>> {
      facade().showSubView(mediator, key, ...params);
      await settle(OPENS);
      const owner = facade().retrieveMediator<any>(mediator);
      return owner.getSubView(owner.constructor.SV[key]);
    },
    /** Taps a part by its path: "MailUISkin#btn_get". */
    async tap(path: string): Promise<void> {
      const part = ComponentUtils.getComponentByName(path);
      if (!part?.stage) throw new Error(`${path} is not shown`);
      const covering = () => {
        stage.layOutNow();
        const { x, y } = part.localToStage(part.width / 2, part.height / 2);
        const hit = stage.hitTest(x, y);
        return part.contains(hit) ? undefined : pathOf(hit);
      };
      // It may still fly in.
      if (covering() !== undefined) await settle(OPENS);
      const above = covering();
      if (above !== undefined) throw new Error(`${path} can't be touched: ${above} is above it`);
      tap(part);
      await settle();
    },
    /** Sees the battle that was asked for through to its end, and closes its result. */
    async winBattle(): Promise<void> {
      const { fightPy } = GameMVC;
      for (let second = 0; second < LONGEST_WAIT && !fightPy.isInFight; second++) await settle(1000);
      if (!fightPy.isInFight) throw new Error('There is no battle');
      // It can't be skipped before its field is there.
      await settle(2000);
      notify(CN.FIGHT_SKIP_FIGHT);
      for (let second = 0; second < LONGEST_WAIT && fightPy.isInFight; second += 0.2) {
        await settle(200);
        const panels = layers.panelLayer.children.filter(panel => panel.visible && 'hide' in panel);
        (panels.at(-1) as BaseView | undefined)?.hide();
      }
      if (fightPy.lastsFinalBattleResultVO.result !== EBattleResult.EBattleResultWin)
        throw new Error('The battle was lost: the player needs better heroes');
      await settle(OPENS);
    },
    clear,
    /** The short messages that are shown now. */
    toasts: () => texts(layers.popMsgLayer),
  };
}

export type Game = Awaited<ReturnType<typeof playGame>>;
