import { notify } from '../../app/AppFacade.ts';
import { BaseProxy } from '../../app/BaseProxy.ts';
import { CN } from '../../app/CN.ts';
import { afterFight, awaitFight } from '../../app/fight.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { layers } from '../../app/layers.ts';
import { ask } from '../../app/messages.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { pushGroup } from '../../app/pushGroup.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { readCell } from '../../data/cells.ts';
import { Config, constant } from '../../data/Config.ts';
import { EBattleType } from '../../data/enums/battle.ts';
import { WorldKingRewardType } from '../../data/enums/pvp.ts';
import type { Row } from '../../data/tables.ts';
import { mirror } from '../../data/vo/mirror.ts';
import { readList } from '../../engine/json.ts';
import type { gameDef, worldKing } from '../../gen/messages.ts';

/** The player in the ranked match. Levels are codes of tiers. */
export class WorldKingInfoVO extends mirror({
  levelConfigId: 0,
  grade: 0,
  challengeTimes: 0,
  /** JSON text of the codes of taken rewards. */
  gotRewards: '',
  battleRecord: [] as gameDef.BattleRecord[],
  hLevel: 0,
  hWorldRank: 0,
  cWorldRank: 0,
  hBuyTimes: 0,
  times: 0,
}) {
  hasGot(code: number): boolean {
    return readList<number>(this.gotRewards).includes(code);
  }
}

type RewardRow = Row<'t_world_king_rewards'>;

export const rewardRows = (type: number) => Object.values(Config.worldKingRewardConfig(type));
/** A tier, or a number of battles. */
export const goalOf = ({ key }: RewardRow): number => readCell(key)[0] ?? 0;

export const isSingleServer = (): boolean => Boolean(GameMVC.loginPy.loginGameVO.singleSign);

/** The ranked match: the server finds an opponent and lets the two fight. */
export class WorldKingPy extends BaseProxy {
  static readonly N = 'WorldKingPy';
  worldKingInfo: WorldKingInfoVO | undefined;
  isMatching = false;

  constructor() {
    super(WorldKingPy.N);
    NoticeManager.setChildType(NT.CITY_PVP_ENTRANCE, NT.WORLD_KING);
    NoticeManager.setChildType(NT.WORLD_KING, NT.WORLD_KING_REWARD);
    NoticeManager.setChildType(NT.WORLD_KING, NT.WORLD_KING_TIMES_OR_CHEST);
    NoticeManager.registerCB(NT.WORLD_KING_REWARD, () => this.checkRewardNotice());
    NoticeManager.registerCB(NT.WORLD_KING_TIMES_OR_CHEST, () => this.checkTimesNotice());
  }

  getOpenInfo() {
    const { TimerManager } = Utils;
    return isSingleServer()
      ? TimerManager.checkIsOpenForSingleServer(constant('SingleWorldKingDt') ?? [])
      : TimerManager.checkIsOpen_FormatB(constant('WorldKingDt') ?? []);
  }

  get tierType(): number {
    return isSingleServer() ? WorldKingRewardType.SingleLevel : WorldKingRewardType.Level;
  }

  checkTimesNotice(): boolean {
    const info = this.worldKingInfo;
    if (!info || !this.getOpenInfo().isOpen) return false;
    return info.times > 0 || this.#waits(WorldKingRewardType.BattleTimes, info.challengeTimes);
  }

  checkRewardNotice(): boolean {
    const info = this.worldKingInfo;
    return Boolean(info) && this.getOpenInfo().isOpen && this.#waits(this.tierType, info!.hLevel);
  }

  #waits(type: number, reached: number): boolean {
    return rewardRows(type).some(row => reached >= goalOf(row) && !this.worldKingInfo!.hasGot(row.code));
  }

  async GetWorldKingInfo(): Promise<void> {
    const reply = await ask('worldKing', 'GetInfo');
    if (reply?.info) this.updateInfo(reply.info);
  }

  updateInfo(info: worldKing.WorldKingInfo): void {
    const oldLevel = this.worldKingInfo?.levelConfigId;
    (this.worldKingInfo ??= new WorldKingInfoVO()).update(info);
    const curLevel = this.worldKingInfo.levelConfigId;
    const starsOf = (level: number) => Config.worldKingLevelConfig()[level]?.stars ?? 0;
    // Fewer stars at a higher level: a new tier has begun.
    if (oldLevel && curLevel > oldLevel && starsOf(curLevel) < starsOf(oldLevel)) this.#celebrate();
    notify(CN.WORLD_KING_UPDATE);
    NoticeManager.updateNotice([NT.WORLD_KING_REWARD, NT.WORLD_KING_TIMES_OR_CHEST]);
    notify(CN.QQZONE_PUSH_MESSAGE, { type: 'worldKingRank', data: { curLevel, oldLevel } });
  }

  /** Without a code: all rewards of the kind that wait. */
  async GetReward(type: number, id = 0): Promise<void> {
    const reply = await ask('worldKing', 'GetReward', { type, id });
    if (!reply) return;
    GameMVC.backpackPy.handleClientReward(reply.clientReward);
    await this.GetWorldKingInfo();
  }

  async JoinMatching(): Promise<void> {
    if (await ask('worldKing', 'JoinMatching')) this.setMatchingStatus(true);
  }

  async CancelMatch(): Promise<void> {
    if (await ask('worldKing', 'CancelMatch')) this.setMatchingStatus(false);
  }

  async BuyChallengeTimes(num: number): Promise<void> {
    const reply = await ask('worldKing', 'BuyChallengeTimes', { num });
    if (!reply) return;
    tell(`成功购买${num}次`);
    if (reply.info) this.updateInfo(reply.info);
  }

  setMatchingStatus(isMatching: boolean): void {
    this.isMatching = isMatching;
    notify(CN.WORLD_KING_UPDATE);
  }

  /** The record of the battle follows by itself. */
  takeOpponent(hasFailed: boolean): void {
    this.setMatchingStatus(false);
    if (hasFailed) return tell('匹配失败，清稍后再试');
    const look = () => void this.GetWorldKingInfo();
    // Whoever has left the search for another battle sees this one behind it.
    if (GameMVC.fightPy.isInFight) afterFight('world_king', look);
    else awaitFight(EBattleType.EBattleTypeWorldKing, look);
  }

  #celebrate(): void {
    afterFight('world_king_level_up', async () => {
      await Utils.DragonBoneTools.playOnce({
        effectName: 'common_duanweitisheng',
        parent: layers.popMsgLayer,
      });
    });
  }
}

export const WorldKingProcessor = pushGroup({
  'worldKing.PushOpponentInfoP': ({ err }) => GameMVC.worldKingPy.takeOpponent(Boolean(err)),
  'worldKing.InfoUpdateP': ({ info }) => info && GameMVC.worldKingPy.updateInfo(info),
});
