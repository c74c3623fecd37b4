import { BaseProxy } from '../../app/BaseProxy.ts';
import { ask } from '../../app/messages.ts';
import { readRecord } from '../../engine/json.ts';
import { Config, constant } from '../../data/Config.ts';
import { ChallengeEventType } from '../../data/enums/pve.ts';
import type { Triple } from '../../data/tables.ts';
import type { challenge } from '../../gen/messages.ts';

/** The dice board in the ruins: the server throws, the board shows what came of it. */
export class HeroChallengePy extends BaseProxy {
  static readonly N = 'HeroChallengePy';
  /** Nothing before the server has told it. */
  chessInfo: challenge.SChess | undefined;
  /** Cell of a boss whom the player has fought already: again only if they want to. */
  metBoss: number | undefined;

  constructor() {
    super(HeroChallengePy.N);
  }

  /** Of one throw. */
  get costs(): Triple[] {
    return constant('ChallengeThrowDiceCosts') ?? [];
  }

  async GetChessInfo(): Promise<void> {
    this.updateChess((await ask('challenge', 'GetChessInfo'))?.chessInfo);
  }

  /** The screen takes over the news while it shows them. */
  ThrowDice() {
    return ask('challenge', 'ThrowDice');
  }

  OneKeyThrowDice() {
    return ask('challenge', 'OneKeyThrowDice');
  }

  updateChess(info: challenge.SChess | undefined): void {
    if (info) this.chessInfo = info;
  }

  /** What happens on a cell now. */
  eventAt(code: number): { kind: number; bossCode: number | undefined } {
    const event = this.chessInfo?.map.find(({ mapCode = 0 }) => mapCode === code)?.event;
    if (!event?.isValid) return { kind: ChallengeEventType.Empty, bossCode: undefined };
    const { eventCode = 0 } = event;
    const kind = Config.getHeroChallengeEvent(eventCode)?.type ?? eventCode;
    return { kind, bossCode: readRecord(event.content).bossCode };
  }
}
