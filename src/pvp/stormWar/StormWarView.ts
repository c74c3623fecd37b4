import { facade } from '../../app/AppFacade.ts';
import { BaseFull } from '../../app/BaseFull.ts';
import { serverTime, wallClock } from '../../data/calendar.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { ask } from '../../app/messages.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { oneAtATime } from '../../app/oneAtATime.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { Config, constant } from '../../data/Config.ts';
import { BTN_ICON_NOTICE_POS } from '../../data/display/screens.ts';
import { RiskEventType } from '../../data/enums/map.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { EventVO } from '../../data/vo/maps.ts';
import type { Group } from '../../engine/display/Group.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Tween } from '../../engine/tween.ts';
import { isSame, tileOf, type Tile } from '../../map/engine/terrain.ts';
import { TileMap } from '../../map/engine/TileMap.ts';
import { showHelp } from '../../ui/dialogs/HelpDialog.ts';
import { showRanking } from '../../ui/ranks/definitions.ts';
import { NamePlate, nameOf, StormWarPlayer } from './avatars.ts';

const moduleId = MODULE.StormWar;
const STEP = 500;
/** In ticks of the screen. */
const [STORM_WAR_MOVE_CD, STORM_WAR_UPDATE_RANK] = [1, 5];
/** A pile grows by one every so many seconds. */
const [PILE, PILES, LARGE] = [20, 5, 2];

/** The layer on which the player stands, and whom they can challenge there. */
export class StormWarView extends skinned('StormWarSkin', BaseFull) {
  #map!: TileMap;
  readonly #plate = new NamePlate();
  /** By code. */
  readonly #creeps = new Map<number, EventVO>();
  #layerCode = 0;
  #tiled = '';
  #moveCD = 0;
  #untilRank = 0;
  #lastHits = 0;
  #income: Map<number, number> | undefined;

  protected override childrenCreated(): void {
    const { stormWarPy } = GameMVC;
    stormWarPy.lastLayerCode = 0;
    this.pb_time.labelFunction = seconds => Utils.TimerManager.getFormatBySecond1(Math.max(0, seconds));
    for (const [part, act] of [
      [this.btn_back, () => this.leave()],
      [this.btn_help, showHelp(moduleId)],
      [this.btn_ranking, showRanking('STORM_WAR_RANK')],
      [this.btn_reward, showRanking('STORM_WAR_REWARD')],
      [this.btn_achievement, showRanking('STORM_WAR_ACHIEVE')],
      [this.btn_record, () => void this.#showRecords()],
      [this.gp_bottom_res, oneAtATime(() => this.#collect())],
    ] as const)
      part.onTap(() => void act());
    const { STORM_WAR_ACHIEVE } = NT;
    NoticeManager.addNoticeListener(
      STORM_WAR_ACHIEVE,
      this.btn_achievement.childAt(0),
      this,
      BTN_ICON_NOTICE_POS,
    );
    this.#map = new TileMap({
      source: moduleId,
      view: this.cu_mls,
      npcMovingDura: STEP,
      makeAvatar: (map, player) => new StormWarPlayer(map, player),
      onRequestToMove: tile => this.#isHandled(tile),
      onTouchTap: ({ x, y }) =>
        void ask('coordinate', 'SyncCoordinateInfo', { type: moduleId, coordinate: { x, y, z: 1 } }),
      onWalked: () => this.#challengeAt(this.#map.me.tile),
    });
    this.#map.me.add(this.#plate);
    this.repeat(1000, () => this.#tick());
    this.#tick();
  }

  override updateView(): void {
    super.updateView();
    // It may have come before the screen was complete.
    this.updateRank();
    if (!this.#layerCode) void GameMVC.stormWarPy.GetStormWarInfo();
  }

  override onDestroy(): void {
    GameMVC.stormWarPy.lastLayerCode = 0;
    this.#map.reset();
    for (const part of [this.gp_effect, this.blb_win_num]) Tween.removeTweens(part);
  }

  updateLayer(): void {
    const { layer, players } = GameMVC.stormWarPy;
    const { layerCode = 0 } = layer;
    if (layerCode !== this.#layerCode) this.#enter(layerCode);
    const others = players.filter(({ playerId }) => !GameMVC.loginPy.isSelf(playerId));
    this.#map.updateOthers(
      others.map(player => ({ coordinate: tileOf(player.pos), playerBaseInfo: player })),
    );
    this.#map.updateLayerEvent(
      layer.creeps.map(({ creepCode = 0, status, pos }) => {
        const point = this.#creeps.get(creepCode) ?? new EventVO();
        this.#creeps.set(creepCode, point);
        const info = JSON.stringify({ creepCode, status });
        point.update({ type: RiskEventType.StormWarCreep, position: tileOf(pos), info });
        return point;
      }),
    );
    this.idleBattle.begin();
    this.updateWar();
  }

  updateSelfPlayer(): void {
    const { doubleHit, hangUpIncomeDuration, hangUpIncome } = GameMVC.stormWarPy.selfPlayer;
    this.gp_win.visible = doubleHit > 0;
    this.blb_win_num.text = doubleHit;
    if (doubleHit > this.#lastHits)
      Tween.get<Group>(this.blb_win_num as never)
        .to({ scaleX: 1.3, scaleY: 1.3 }, 100)
        .to({ scaleX: 0.8, scaleY: 0.8 }, 100)
        .to({ scaleX: 1, scaleY: 1 }, 100);
    this.#lastHits = doubleHit;
    const pile = Math.min(Math.floor(hangUpIncomeDuration / PILE), PILES);
    this.img_bottom_res.source = pile ? `mx_img_jinbidui${pile}_png` : undefined;
    this.img_chest.source = `item_baoxiang_${pile > LARGE ? 3 : 2}_png`;
    const before = this.#income;
    const more = before && hangUpIncome.find(({ code = 0, num = 0 }) => num > (before.get(code) ?? 0));
    if (more) {
      const reward = { ...more, num: more.num! - (before.get(more.code!) ?? 0) };
      Utils.MsgUtils.addRewardMsg({ rewards: [reward] }, this.gp_bottom_res);
    }
    this.#income = new Map(hangUpIncome.map(({ code = 0, num = 0 }) => [code, num]));
  }

  updateWar(): void {
    const { champion } = GameMVC.stormWarPy.war;
    this.lb_winer.text = champion?.playerId ? nameOf(champion) : '暂无数据';
    if (this.#own) this.#plate.update(this.#own);
    for (const npc of this.#map.others.values()) if (npc instanceof StormWarPlayer) npc.updateChampion();
  }

  updateRank(): void {
    this.gp_right_top.show(GameMVC.stormWarPy.ranks);
  }

  /** Among all, also those for whom there is no room. */
  get #own() {
    return GameMVC.stormWarPy.layer.players.find(({ playerId }) => GameMVC.loginPy.isSelf(playerId));
  }

  #enter(layerCode: number): void {
    const row = Config.stormWarLayer()[layerCode];
    if (!row) return console.warn('stormWar', 'no such layer', layerCode);
    this.#layerCode = layerCode;
    this.blb_layer.text = this.blb_layer0.text = `第${layerCode}层`;
    if (row.tiled !== this.#tiled) {
      const { tiled, theme, wide: w, long: h } = row;
      this.#tiled = tiled;
      this.#map.update({ tiled, theme, w, h, start: tileOf(this.#own?.pos) });
    }
    // Battles lead to other layers, and to a screen of its own for each.
    const { seenLayer } = GameMVC.stormWarPy;
    GameMVC.stormWarPy.seenLayer = layerCode;
    if (!seenLayer || seenLayer === layerCode) return;
    Object.assign(this.gp_effect, { visible: true, alpha: 1, scaleX: 1, scaleY: 1 });
    Tween.get<Group>(this.gp_effect)
      .to({ scaleX: 3, scaleY: 3 }, 300)
      .to({ scaleX: 1.8, scaleY: 1.8 }, 300)
      .to({ scaleX: 2.2, scaleY: 2.2, alpha: 0.4 }, 500)
      .set({ visible: false });
  }

  #tick(): void {
    const { isOpen, openTimeDt, endTimeDt } = Utils.UnlockMgr.getOpenInfo(moduleId);
    if (!isOpen) {
      tell('活动已结束!');
      return void this.leave();
    }
    const left = endTimeDt - wallClock();
    Object.assign(this.pb_time, { maximum: endTimeDt - openTimeDt, value: left });
    const { lBattleDt } = GameMVC.stormWarPy.selfPlayer;
    const busy = constant('StormWarAttackCD') ?? 0;
    this.lb_busy.visible = lBattleDt > 0 && serverTime() - lBattleDt < busy;
    if (this.#untilRank-- <= 0) {
      this.#untilRank = STORM_WAR_UPDATE_RANK;
      void GameMVC.stormWarPy.GetStormWarRank();
    }
    if (this.#moveCD > 0) this.#moveCD--;
  }

  /** A tap on a player is a challenge; of the others one a tick counts. */
  #isHandled(tile: Tile): boolean {
    if (this.#challengeAt(tile) || this.#moveCD > 0) return true;
    this.#moveCD = STORM_WAR_MOVE_CD;
    return false;
  }

  /** Of several players on a tile the one with the smallest id. */
  #challengeAt(tile: Tile): boolean {
    const ids = [...this.#map.others].flatMap(([id, npc]) => (isSame(npc.tile, tile) ? id : []));
    const first = Math.min(...ids);
    const data = GameMVC.stormWarPy.players.find(({ playerId }) => playerId === first);
    if (data) facade().showSubView('StormWarMediator', 'DIALOG', { data, isCreep: false });
    return Boolean(data);
  }

  async #showRecords(): Promise<void> {
    const records = await GameMVC.stormWarPy.GetStormWarBattleRecordInfo();
    if (records && this.stage) facade().showSubView('StormWarMediator', 'RECORD', { records });
  }

  async #collect(): Promise<void> {
    const { stormWarPy, backpackPy } = GameMVC;
    if (!stormWarPy.selfPlayer.hangUpIncomeDuration) return;
    const reward = await stormWarPy.GetRewards(0, 0);
    if (!reward) return;
    if (this.stage)
      await Utils.DragonBoneTools.playOnce({
        effectName: 'common_airenbaozangkcz_1',
        parent: this.gp_bottom_res,
      });
    backpackPy.handleClientReward(reward);
  }
}
