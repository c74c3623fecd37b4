import { notify } from '../app/AppFacade.ts';
import { BaseProxy } from '../app/BaseProxy.ts';
import { CN } from '../app/CN.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { ask } from '../app/messages.ts';
import { NoticeManager } from '../app/NoticeManager.ts';
import { NT } from '../app/NT.ts';
import { pushGroup } from '../app/pushGroup.ts';
import { Config } from '../data/Config.ts';
import { EBattleType } from '../data/enums/battle.ts';
import { EWchessRoomStatus } from '../data/enums/chess.ts';
import { BaseVO } from '../data/vo/BaseVO.ts';
import { SWchessHeroVO, SWchessRoomVO, type SWchessPlayerVO } from '../data/vo/chess.ts';
import { clock } from '../engine/clock.ts';
import type { battle, wchess } from '../gen/messages.ts';

/** A place on the board, and the race of the hero there. */
export interface MergePlace {
  pos: number;
  race: number;
}

/** Until a battle that is skipped has closed. */
const TO_CLOSE = 500;

/** Auto-chess: the room, the game that runs, and what the player has reached. */
export class ZzqPy extends BaseProxy {
  static readonly N = 'ZzqProxy';
  curRoomInfo: SWchessRoomVO | undefined;
  readonly curHeroList: SWchessHeroVO[] = [];
  curCards: readonly wchess.SWchessCard[] = [];
  /** Lines that the board has not shown yet. */
  barrageInfo: wchess.BarrageInfo[] = [];
  battleDetailBarrageInfo: wchess.BattleDetailInfo[] = [];
  latestFightStatis: battle.SBattleResultP | undefined;
  rewardLevel = 0;
  rewardGetList: number[] = [];
  /** Seconds of the phases. */
  readonly CONFIG = { OPPERA_TM: 0, BATTLE_TM: 0 };
  /** Places of the heroes that the last purchase merges, and of those that the new star merges in turn. */
  effectList1: MergePlace[] = [];
  effectList2: MergePlace[] = [];
  oldlevel = 1;
  /** For developers: a battle without a board, and battles at their usual speed. */
  simFight = false;
  debug_slowFight = false;

  constructor() {
    super(ZzqPy.N);
    NoticeManager.registerCB(NT.ZZQ_ACHIEVELEVEL, () => this.checkAchieveLevel());
  }

  get curPlayer(): SWchessPlayerVO | undefined {
    return this.getPlayerInfoByUuid(this.curRoomInfo?.uuid);
  }

  get amILeader(): boolean {
    return !this.curRoomInfo || this.curRoomInfo.leader === this.curRoomInfo.uuid;
  }

  /** In no room: a game that is over has none either. */
  get isIdle(): boolean {
    return !this.curRoomInfo?.id || this.curRoomInfo.status === EWchessRoomStatus.ChickenDinner;
  }

  /** Between two battles. */
  get isPreparing(): boolean {
    return this.curRoomInfo?.status === EWchessRoomStatus.Handle;
  }

  get isCanJoinTeam(): boolean {
    return (this.curRoomInfo?.players.length ?? 0) <= 1;
  }

  getPlayerInfoByUuid(uuid: string | undefined): SWchessPlayerVO | undefined {
    return this.curRoomInfo?.players.find(player => player.uuid === uuid);
  }

  /** Something waits for the player in the achievements. */
  checkAchieveLevel(): boolean {
    const { level } = GameMVC.playerPy.playerInfoVO;
    return Object.values(Config.chessAchieveLevel()).some(
      row =>
        row.level > 0 &&
        row.level <= this.rewardLevel &&
        level >= row.playerLevel &&
        !this.rewardGetList.includes(row.level),
    );
  }

  // ---- What the server says

  updateZzqRoomInfo(room: wchess.SWchessRoom | undefined, hasLeft = false): void {
    if (!room) return;
    this.curRoomInfo ??= new SWchessRoomVO();
    this.curRoomInfo.update(room);
    if (hasLeft) this.curRoomInfo.id = 0;
    notify(CN.ZZQ_UPDATE_ROOM_INFO);
  }

  updateCurPlayer(player: wchess.SWchessPlayer | undefined): void {
    if (player) this.curPlayer?.update(player);
    notify(CN.ZZQ_UPDATE_CUR_PLAYER);
  }

  /** After a move only those come that have moved. */
  updateHeroList(heroes: readonly wchess.SWchessHero[], isFull = true): void {
    if (isFull) BaseVO.updateArr(heroes, this.curHeroList, SWchessHeroVO, ({ uuid }) => uuid);
    else for (const hero of heroes) this.curHeroList.find(({ uuid }) => uuid === hero.uuid)?.update(hero);
    notify(CN.ZZQ_UPDATE_HERO_INFO);
  }

  updateCards(cards: readonly wchess.SWchessCard[] | undefined): void {
    // Heroes that only a newer client has can't be shown, nor bought.
    if (cards) this.curCards = cards.filter(({ code = 0 }) => Config.chessHero()[code]);
    notify(CN.ZZQ_UPDATE_CARD_INFO);
  }

  updateBarrage(lines: readonly wchess.BarrageInfo[]): void {
    this.barrageInfo = [...lines];
    notify(CN.ZZQ_UPDATE_BARRAGE);
  }

  updateBattleDetail(details: readonly wchess.BattleDetailInfo[]): void {
    this.battleDetailBarrageInfo = [...details];
    notify(CN.ZZQ_UPDATE_BARRAGE);
  }

  updateRewardReceivedList(received: readonly wchess.ReceivedAchieveLevel[]): void {
    this.rewardGetList = received.map(({ level = 0 }) => level).sort((a, b) => a - b);
    NoticeManager.updateNotice(NT.ZZQ_ACHIEVELEVEL);
    notify(CN.ZZQ_UPDATE_REWARD_INFO);
  }

  setRewardLevel(level = 0): void {
    this.rewardLevel = level;
    NoticeManager.updateNotice(NT.ZZQ_ACHIEVELEVEL);
  }

  /** A battle of this game, or one that was asked for again. */
  takeBattle({ isSelf, ...result }: wchess.BattleResultP): void {
    if (!GameMVC.zzqMed?.chessRootView && !this.simFight) return;
    const record = {
      ...result,
      battleType: EBattleType.EBattleTypeWchess,
      teams: result.teams.map(team => ({ ...team, playerId: team.uuid })),
      normalRewards: [],
      extRewards: [],
    } as battle.SBattleResultP;
    const play = () => {
      this.latestFightStatis = record;
      GameMVC.fightPy.respBattleResultP(record);
    };
    if (isSelf) return play();
    const start = () =>
      notify(CN.FIGHT_REQ_ANY_FIGHT, {
        type: EBattleType.EBattleTypeWchess,
        ignoreStringWay: true,
        isPassive: true,
        preloadCB: play,
        doneCB: () => {
          notify(CN.ZZQ_STATUS_FIGHT_END, { uuid: record.battleInfo?.uuid });
          GameMVC.fightPy.queueExceExitCB();
        },
      });
    // At once: what comes right behind it tells how the battles have ended, and waits until this one was seen.
    if (GameMVC.fightPy.fightType !== EBattleType.EBattleTypeWchess) return start();
    notify(CN.FIGHT_SKIP_FIGHT, { ignoreResult: true });
    clock.setTimeout(start, TO_CLOSE);
  }

  // ---- What the player asks for; true if the server agreed

  /** The room after a request that is about nothing else. */
  async #room(
    message: 'GetWchessRoomInfo' | 'StartMatch' | 'EndMatch' | 'LeaveRoom' | 'JoinRoom',
    body: object = {},
  ): Promise<boolean> {
    const reply = await ask('wchess', message, body);
    if (reply) this.updateZzqRoomInfo(reply.info, message === 'LeaveRoom');
    return Boolean(reply);
  }

  GetWchessRoomInfo = (): Promise<boolean> => this.#room('GetWchessRoomInfo');
  StartMatch = (): Promise<boolean> => this.#room('StartMatch');
  EndMatch = (): Promise<boolean> => this.#room('EndMatch');
  LeaveRoom = (): Promise<boolean> => this.#room('LeaveRoom');
  JoinRoom = (id: number): Promise<boolean> => this.#room('JoinRoom', { id });

  async GetHeroList(): Promise<void> {
    this.#forgetMerges();
    const reply = await ask('wchess', 'GetHeroList');
    if (!reply) return;
    this.updateHeroList(reply.heroList);
    this.updateCards(reply.cards);
  }

  async ChangeCard(): Promise<void> {
    const reply = await ask('wchess', 'ChangeCard');
    if (!reply) return;
    this.updateCurPlayer(reply.player);
    this.updateCards(reply.cards);
  }

  async BuyCard({ pos, code }: wchess.SWchessCard): Promise<boolean> {
    const nextCode = Config.chessHero()[code ?? 0]?.nextCode;
    const placesOf = (kind: number | undefined): MergePlace[] =>
      this.curHeroList
        .filter(hero => hero.code === kind)
        .map(hero => ({ pos: hero.pos, race: hero.config?.race ?? 0 }));
    this.effectList1 = placesOf(code);
    this.effectList2 = placesOf(nextCode);
    const reply = await ask('wchess', 'BuyCard', { pos: pos! });
    if (!reply) return false;
    this.updateCurPlayer(reply.player);
    this.updateHeroList(reply.heroList);
    this.updateCards(reply.cards);
    return true;
  }

  async ChangeFormation(oPos: number, tPos: number): Promise<void> {
    if (oPos === tPos) return;
    this.#forgetMerges();
    const reply = await ask('wchess', 'ChangeFormation', { oPos, tPos });
    if (reply) this.updateHeroList(reply.heroList, false);
    // Refused: everybody goes back to where the server knows them.
    else notify(CN.ZZQ_UPDATE_HERO_INFO);
  }

  async SellCard({ pos, uuid }: SWchessHeroVO): Promise<boolean> {
    this.#forgetMerges();
    const reply = await ask('wchess', 'SellCard', { pos, uuid });
    if (!reply) return false;
    this.updateHeroList(reply.heroList);
    this.updateCurPlayer(reply.player);
    return true;
  }

  /** True if it was enough for a level. */
  async BuyExp(id = 1): Promise<boolean> {
    const reply = await ask('wchess', 'BuyExp', { id });
    if (!reply) return false;
    this.updateCurPlayer(reply.player);
    const level = reply.player?.level ?? this.oldlevel;
    const hasRisen = level !== this.oldlevel;
    this.oldlevel = level;
    return hasRisen;
  }

  async GetStarLevelReward(starLevel: number): Promise<void> {
    const reply = await ask('wchess', 'GetStarLevelReward', { starLevel });
    if (!reply) return;
    this.updateZzqRoomInfo(reply.info);
    GameMVC.backpackPy.handleClientReward(reply.clientReward);
  }

  BattlePlayerBack(uuid: string): void {
    notify(CN.FIGHT_REQ_ANY_FIGHT, {
      type: EBattleType.EBattleTypeWchess,
      pb1: 'wchess',
      pb2: 'BattlePlayerBack',
      params: { uuid },
      ignoreStringWay: true,
    });
  }

  SPlayerCount = () => ask('wchess', 'GetWchessPlayerCount');
  GetWchessHeroCount = () => ask('wchess', 'GetWchessHeroCount');
  GetWchessResultLog = (resultUuid: string) => ask('wchess', 'GetWchessResultLog', { resultUuid });
  GetAchieveTaskProgress = () => ask('wchess', 'GetAchieveTaskProgress');

  /** The others play on, without the player. */
  async ExitChess(): Promise<boolean> {
    const reply = await ask('wchess', 'ExitChess');
    if (reply && this.curRoomInfo) this.curRoomInfo.id = 0;
    return Boolean(reply);
  }

  async GetAchieveLevel(): Promise<wchess.GetAchieveLevelR | undefined> {
    const reply = await ask('wchess', 'GetAchieveLevel');
    if (!reply) return undefined;
    this.rewardLevel = reply.level ?? 0;
    this.updateRewardReceivedList(reply.received);
    return reply;
  }

  async GetAchieveRewards(level: number): Promise<boolean> {
    const reply = await ask('wchess', 'GetAchieveRewards', { level });
    if (reply) await this.GetAchieveLevel();
    return Boolean(reply);
  }

  #forgetMerges(): void {
    this.effectList1 = [];
    this.effectList2 = [];
  }
}

export const ZzqProcessor = pushGroup({
  'wchess.WchessRoomInfoP': ({ info }) => GameMVC.zzqPy.updateZzqRoomInfo(info),
  'wchess.BarrageListP': ({ barrageList }) => GameMVC.zzqPy.updateBarrage(barrageList),
  'wchess.BattleDetailListP': ({ detailList }) => GameMVC.zzqPy.updateBattleDetail(detailList),
  'wchess.BattleResultP': result => GameMVC.zzqPy.takeBattle(result),
  'wchess.BattleInfoP': ({ battleInfo }) => GameMVC.fightPy.respBattleInfoP(battleInfo),
  'wchess.WchessTaskP': info => {
    if (info.allTask.some(({ isTarget }) => isTarget)) notify(CN.ZZQ_UPDATE_REWARDCUP_INFO, { info });
  },
  'wchess.AchieveLevelP': ({ level }) => GameMVC.zzqPy.setRewardLevel(level),
});
