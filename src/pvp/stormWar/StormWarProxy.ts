import { notify } from '../../app/AppFacade.ts';
import { BaseProxy } from '../../app/BaseProxy.ts';
import { CN } from '../../app/CN.ts';
import { fight } from '../../app/fight.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { ask } from '../../app/messages.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { pushGroup } from '../../app/pushGroup.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { EBattleType } from '../../data/enums/battle.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { RankingType } from '../../data/enums/ranking.ts';
import { StormPlayerVO } from '../../data/vo/contests.ts';
import type { gameDef, ranking, stormWar as wire } from '../../gen/messages.ts';

const MAX_SYNC_COUNT = 50;

/** Battles lead from layer to layer; the server tells who else is on the player's own. */
export class StormWarProxy extends BaseProxy {
  static readonly N = 'StormWarProxy';
  layer: wire.SLayer = { creeps: [], players: [] };
  war: wire.SWar = {};
  readonly selfPlayer = new StormPlayerVO();
  /** Those who are shown: not everybody, if there are many. */
  players: wire.SPlayerBase[] = [];
  ranks: ranking.GetCommonRankR | undefined;
  /** The layer whose news are shown; 0: whichever comes next. */
  lastLayerCode = 0;
  /** The layer that the player has seen last. */
  seenLayer = 0;
  /** Of the battle that is being played. */
  challengeResultInfo: gameDef.BattleRecord | undefined;

  constructor() {
    super(StormWarProxy.N);
    NoticeManager.setChildType(NT.CITY_EXT_ENTRANCE2, NT.STORM_WAR);
    NoticeManager.setChildType(NT.STORM_WAR, NT.STORM_WAR_ACHIEVE);
    NoticeManager.registerCB(NT.STORM_WAR_ACHIEVE, () => this.checkAchieveNotice(), this, MODULE.StormWar);
  }

  checkAchieveNotice(): boolean {
    const { isOpen, allow } = Utils.UnlockMgr.getOpenInfo(MODULE.StormWar);
    const { score, targeted } = this.selfPlayer;
    const isLeft = Object.values(Config.stormWarRewards()).some(
      row => row.score <= score && !targeted.some(({ rewardId }) => rewardId === row.code),
    );
    return isOpen && allow && isLeft;
  }

  /** A battle moves the player at once, but until it has been played the old layer is shown. */
  isLayerCodeChange(layerCode = 0): boolean {
    this.lastLayerCode ||= layerCode;
    return layerCode !== this.lastLayerCode;
  }

  async GetStormWarInfo(): Promise<void> {
    const reply = await ask('stormWar', 'GetStormWarInfo');
    if (!reply?.layer) return notify(CN.STORM_WAR_FORCE_EXIT);
    if (!reply.layer.players.some(({ playerId }) => GameMVC.loginPy.isSelf(playerId))) {
      tell('找不到自己');
      MainJumpConfig.jumpTo('CITY');
    }
    this.lastLayerCode = reply.layer.layerCode ?? 0;
    this.update(reply);
  }

  /** News of another layer wait for the end of the battle; those of the player don't. */
  update({ war, layer, selfPlayer }: Partial<wire.StormWarInfoP>): void {
    if (war) this.updateWar(war);
    if (layer && !this.isLayerCodeChange(layer.layerCode)) this.updateLayer(layer);
    if (selfPlayer) this.updateSelfLayer(selfPlayer);
  }

  /** Who is shown stays, as long as they are there. */
  updateLayer(layer: wire.SLayer): void {
    this.layer = layer;
    const { champion } = this.war;
    const shown = this.players.flatMap(
      ({ playerId }) => layer.players.find(player => player.playerId === playerId) ?? [],
    );
    for (const player of layer.players) {
      const hasPlace = shown.length < MAX_SYNC_COUNT || player.playerId === champion?.playerId;
      if (hasPlace && !shown.includes(player)) shown.push(player);
    }
    this.players = shown;
    notify(CN.STORM_WAR_UPDATE_LAYER);
  }

  updateSelfLayer(player: wire.SPlayer): void {
    this.selfPlayer.update(player);
    notify(CN.STORM_WAR_UPDATE_SELF_PLAYER);
  }

  updateWar(war: wire.SWar): void {
    this.war = war;
    notify(CN.STORM_WAR_UPDATE_WAR);
  }

  Challenge(defenceId: number, isCreep: boolean): void {
    fight(
      EBattleType.EBattleTypeStormWar,
      'stormWar',
      'Challenge',
      { defenceId, isCreep },
      ({ cbRet }) => {
        this.challengeResultInfo = undefined;
        if (!cbRet) return;
        this.update(cbRet);
        // Even if the battle never came, the player may stand on another layer now.
        void this.GetStormWarInfo();
      },
      { reqCB: reply => (this.challengeResultInfo = reply.battleRecord) },
    );
  }

  /** 0 and 0: what has piled up; 1 and a code: an achievement; 2 and 0: all of them. */
  async GetRewards(rewardType: number, rewardId: number): Promise<gameDef.SClientReward | undefined> {
    const reply = await ask('stormWar', 'GetRewards', { rewardType, rewardId });
    if (reply?.selfPlayer) this.updateSelfLayer(reply.selfPlayer);
    return reply?.clientReward;
  }

  async GetStormWarRank(): Promise<void> {
    const rankType = RankingType.RankingTypeActivityStormWarTopThree;
    const reply = await ask('ranking', 'GetCommonRank', { rankType });
    if (!reply) return;
    this.ranks = reply;
    notify(CN.STORM_WAR_UPDATE_RANKS);
  }

  async GetStormWarPlayer(): Promise<void> {
    const reply = await ask('stormWar', 'GetStormWarPlayer');
    if (!reply) return;
    const { score = 0, targeted } = reply;
    Object.assign(this.selfPlayer, { score, targeted });
    NoticeManager.updateNotice(NT.STORM_WAR_ACHIEVE);
  }

  async GetStormWarBattleRecordInfo(): Promise<readonly gameDef.BattleRecord[] | undefined> {
    return (await ask('stormWar', 'GetStormWarBattleRecordInfo'))?.battleRecords;
  }
}

export const StormWarProcessor = pushGroup({
  'stormWar.PlayerStormWarInfoP': ({ selfPlayer }) => GameMVC.stormWarPy.update({ selfPlayer: selfPlayer! }),
  'stormWar.StormWarLayerInfoP': ({ layer }) => GameMVC.stormWarPy.update({ layer: layer! }),
  'stormWar.StormWarInfoP': news => GameMVC.stormWarPy.update(news),
  'stormWar.WarInfoP': ({ war }) => GameMVC.stormWarPy.update({ war: war! }),
  'stormWar.StormWarBattleRecordP': ({ battleRecord }) => {
    const { fight: current } = GameMVC.fightPy;
    // Who is attacked meanwhile sees how the battle has ended that they fight, or watch.
    const watched = current?.sBattleResultVO?.battleInfo?.uuid;
    const isOther = current && (!current.reqFightParams.isPassive || watched !== battleRecord?.battleUuid);
    if (battleRecord && !isOther) GameMVC.stormWarPy.challengeResultInfo = battleRecord;
  },
});
