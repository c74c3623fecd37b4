import { vi } from 'vitest';
import '../gen/widgets.ts';
import { facade } from '../app/AppFacade.ts';
import { DAY, serverClock } from '../data/calendar.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { NT } from '../app/NT.ts';
import { startShell } from '../app/testing.ts';
import { Utils } from '../app/Utils.ts';
import { Config } from '../data/Config.ts';
import { clock } from '../engine/clock.ts';
import { loadGenerated } from '../../tools/generated.ts';
import { ActivityMediator } from './ActivityMediator.ts';
import { ActivityPy } from './ActivityPy.ts';
import { ActivityVO } from './ActivityVO.ts';

NT.initDynamic();

/** 09:00 of a Wednesday, by the server's calendar. */
export const NOW = Date.UTC(2026, 11, 23, 1) / 1000;

export interface World {
  sent: [message: string, body: any][];
  /** Answers by message; nothing is an empty reply. */
  replies: Record<string, object>;
  level: number;
}

/** A player at level 10 without VIP who owns 100 diamonds, and the activities without a server. */
export function startActivities(tables: object = {}): World {
  vi.restoreAllMocks();
  loadGenerated();
  startShell();
  serverClock.offset = NOW * 1000 - clock.now();
  const world: World = { sent: [], replies: {}, level: 10 };
  Object.assign(Config.pack, { t_activity_img: {}, t_unlock: {}, t_relation_reward: {}, ...tables });
  const playerVip = { vipLevel: 0, exp: 0, vipGiftGot: {} };
  GameMVC.playerPy = { playerInfoVO: { get level() { return world.level; }, playerVip, playerMoney: {} } } as never; // prettier-ignore
  GameMVC.loginPy = { isSelf: (id: number) => id === 1 } as never;
  GameMVC.rechargePy = {
    goodList: [],
    checkVipGiftNotice: () => false,
    getGoodInfo: () => undefined,
    purchase: vi.fn(),
  } as never;
  GameMVC.backpackPy = {
    handleClientReward: vi.fn(),
    getInfoByCode: () => ({ haveNum: 0 }),
    checkEnough: (costs: number[][]) => costs.every(([, , num]) => num! <= 100),
  } as never;
  vi.spyOn(Utils.Socket, 'send').mockImplementation((async (_pkg: string, message: string, body: object) => {
    world.sent.push([message, body]);
    return world.replies[message] ?? {};
  }) as never);
  GameMVC.activityPy = new ActivityPy();
  facade().removeMediator(ActivityMediator.N);
  GameMVC.activityMed = new ActivityMediator();
  facade().registerMediator(GameMVC.activityMed);
  return world;
}

/** Lets an activity run since two days. */
export function run(code: number, content: unknown, data?: object, more: object = {}): ActivityVO<any, any> {
  const dates = { startDt: NOW - 2 * DAY, endDt: NOW + 5 * DAY };
  const activity = new ActivityVO<any, any>({ code, content: JSON.stringify(content), ...dates, ...more });
  GameMVC.activityPy.allActivityData = { ...GameMVC.activityPy.allActivityData, [code]: activity };
  if (data) activity.updateData(data);
  return activity;
}
