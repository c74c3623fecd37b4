import { notify } from '../../app/AppFacade.ts';
import { BaseProxy } from '../../app/BaseProxy.ts';
import { CN } from '../../app/CN.ts';
import { fight } from '../../app/fight.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { ask } from '../../app/messages.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { tell } from '../../app/tell.ts';
import { Config } from '../../data/Config.ts';
import { EBattleType } from '../../data/enums/battle.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import type { abyssLair } from '../../gen/messages.ts';

const STAGES = 5;

/** Chapter and stage of a code, both from 1: codes go on through the chapters. */
const placeOf = (code: number) => ({
  nowIndex: Math.ceil(code / STAGES),
  nowLevel: ((code - 1) % STAGES) + 1,
});

/** What the main view is opened with. */
export interface DeepNestParams {
  nowIndex?: number;
  nowLevel?: number;
  /** Clouds cover the screen: the view takes them away. */
  isOpen?: boolean;
}

/** Chapters of stages, each fought by three teams: a star for each that wins. */
export class DeepNestPy extends BaseProxy {
  static readonly N = 'DeepNestPy';
  chapters: readonly abyssLair.SChapter[] = [];
  /** Challenges left; nothing before the server has told them. */
  chalCount: number | undefined;
  buyCount = 0;
  /** The player is elsewhere: no battle leads back to the map. */
  isFirst = true;

  constructor() {
    super(DeepNestPy.N);
    NoticeManager.registerCB(NT.DEEP_NEST, this.checkCountNotice, this, MODULE.AbyssLair);
  }

  async GetAbyssLairInfo() {
    const reply = await ask('abyssLair', 'GetAbyssLairInfo');
    if (!reply) return undefined;
    this.buyCount = reply.buyCount ?? 0;
    this.#update(reply);
    notify(CN.DEEP_NEST_UPDATECOUNT);
    return reply;
  }

  Challenge(code: number, isNew: boolean): void {
    fight(
      EBattleType.EBattleTypeAbyssLair,
      'abyssLair',
      'Challenge',
      { code },
      ({ cbRet }) => {
        if (cbRet) this.#return(cbRet, isNew ? {} : placeOf(code));
      },
      { ignoreStringWay: true },
    );
  }

  async BuyAbyssLairChal(num: number): Promise<void> {
    const reply = await ask('abyssLair', 'BuyAbyssLairChal', { num });
    if (!reply) return;
    tell(`成功购买${num}次`);
    this.buyCount = reply.buyCount ?? 0;
    this.#update({ ...reply, chapterInfos: this.chapters });
    notify(CN.DEEP_NEST_UPDATECOUNT);
  }

  async GetBoxReward(boxCode: number): Promise<void> {
    const reply = await ask('abyssLair', 'GetBoxReward', { boxCode });
    if (!reply) return;
    this.#update({ chalCount: this.chalCount ?? 0, chapterInfos: reply.chapterInfos });
    notify(CN.DEEP_NEST_UPDATEREWARD);
    GameMVC.backpackPy.handleClientReward(reply.clientReward);
  }

  /** Chests of a chapter, with what the player may do with them. */
  chestsOf({ chapter = 0, stars = 0, fetched }: abyssLair.SChapter) {
    return Config.deepNestRewardConfig(chapter).map(row => ({
      row,
      isReached: stars >= row.star,
      isTaken: fetched.includes(row.code),
    }));
  }

  /** Whether a chest waits in each chapter. */
  checkRewardNotice(): boolean[] {
    return this.chapters.map(chapter =>
      this.chestsOf(chapter).some(({ isReached, isTaken }) => isReached && !isTaken),
    );
  }

  checkCountNotice(): boolean {
    return this.chalCount !== 0 || this.checkRewardNotice().includes(true);
  }

  get allStars(): number {
    return this.chapters.reduce((sum, { stars = 0 }) => sum + stars, 0);
  }

  #update({
    chalCount = 0,
    chapterInfos,
  }: Pick<abyssLair.ChallengeR, 'chalCount'> & {
    chapterInfos: readonly abyssLair.SChapter[];
  }): void {
    // A server may already know chapters for which this client has no map.
    this.chapters = chapterInfos.filter(({ chapter }) => Config.deepNestWayConfig(chapter ?? 0));
    this.chalCount = chalCount;
    NoticeManager.updateNotice(NT.DEEP_NEST);
  }

  /** Back to the map: to the stage that was fought again, or on to what is next. */
  #return(reply: abyssLair.ChallengeR, place: DeepNestParams): void {
    const { length } = this.chapters;
    this.#update(reply);
    const isNewChapter = this.chapters.length > length && Boolean(this.chapters.at(-1)!.isOpen);
    if (!this.isFirst) notify(CN.DEEP_NEST_UPDATEMAIN, isNewChapter ? { isOpen: true } : place);
  }
}
