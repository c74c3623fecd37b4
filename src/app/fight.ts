import { resources } from '../engine/resources.ts';
import type { Requests } from '../gen/messages.ts';
import { notify } from './AppFacade.ts';
import { CN } from './CN.ts';
import { GameMVC } from './GameMVC.ts';
import type { Body, Package, Reply } from './messages.ts';

/** The sums of a battle's records; `cbRet` is the reply to its request. */
type Outcome<R = any> = Omit<GameMVC['fightPy']['lastsFinalBattleResultVO'], 'cbRet'> & {
  readonly cbRet: R | undefined;
};

interface Options<R> {
  reqCB?: (reply: R) => void;
  bg?: string;
  /** A defeat comes without advice on how to get stronger. */
  ignoreStringWay?: boolean;
}

/** Milliseconds until a screen stands again; on a slow line nobody waits for it. */
const WAY_BACK = 1000;

/** Lets the queue of what follows a battle go on when `act` has ended; if that throws, the queue sees to it itself. */
const releasing =
  <Args extends unknown[]>(act: (...args: Args) => unknown) =>
  (...args: Args): void => {
    const release = () => GameMVC.fightPy.queueExceExitCB();
    const work = act(...args);
    if (work instanceof Promise) void work.finally(release);
    else release();
  };

/**
 * Asks for a battle: `fight(EBattleType.EBattleTypeArena, 'arena', 'Challenge', { rank }, () => this.refresh())`.
 * What comes `after` runs when the battle screen has closed; what waits behind it goes on when that has ended.
 */
export function fight<P extends Package, M extends keyof Requests[P] & string>(
  type: number,
  pkg: P,
  message: M,
  params: Body<P, M>,
  after?: (outcome: Outcome<Reply<P, M>>) => unknown,
  options?: Options<Reply<P, M>>,
): void {
  notify(CN.FIGHT_REQ_ANY_FIGHT, {
    type,
    pb1: pkg,
    pb2: message,
    params,
    ...options,
    ...(after && { doneCB: releasing(after) }),
  });
}

/** The server begins the battle by itself; `after` also runs if none has come. */
export const awaitFight = (
  type: number,
  after: (outcome: Outcome) => unknown,
  scenery?: { bg?: string; bgm?: string },
): void => notify(CN.FIGHT_REQ_ANY_FIGHT, { type, isPassive: true, ...scenery, doneCB: releasing(after) });

/** For what has to wait until the battle screen has closed, once for each name; at once if there is no battle. */
export const afterFight = (name: string, act: (outcome: Outcome) => unknown, order?: number): void =>
  GameMVC.fightPy.addDelayCBAfterFightExit(releasing(act), name, order);

/** The same for what leads elsewhere: below it, the screen comes back from which the battle was asked for. */
export const afterWayBack: typeof afterFight = (name, act, order) =>
  afterFight(
    name,
    async outcome => {
      await resources.whenQuiet(WAY_BACK);
      await act(outcome);
    },
    order,
  );
