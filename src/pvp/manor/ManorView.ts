import { facade, notify, showing } from '../../app/AppFacade.ts';
import { BaseFull } from '../../app/BaseFull.ts';
import { serverTime, wallClock } from '../../data/calendar.ts';
import { CN } from '../../app/CN.ts';
import { confirm } from '../../app/confirm.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { GameRootLayer } from '../../app/GameRootLayer.ts';
import { layers } from '../../app/layers.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { oneAtATime, untilTimeout } from '../../app/oneAtATime.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { Config, constant } from '../../data/Config.ts';
import { RiskEventType } from '../../data/enums/map.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { ShopType } from '../../data/enums/shop.ts';
import { EChatChannelType } from '../../data/enums/social.ts';
import { EventVO } from '../../data/vo/maps.ts';
import type { Group } from '../../engine/display/Group.ts';
import { Ev } from '../../engine/events.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Tween } from '../../engine/tween.ts';
import type { gameDef, manor as wire } from '../../gen/messages.ts';
import type { EventPoint } from '../../map/engine/EventPoint.ts';
import { awayOf, isSame, tileOf, type Tile } from '../../map/engine/terrain.ts';
import { TileMap } from '../../map/engine/TileMap.ts';
import { showHelp } from '../../ui/dialogs/HelpDialog.ts';
import { REWARD_TYPE } from '../../ui/dialogs/RewardPanel.ts';
import { showRanking } from '../../ui/ranks/definitions.ts';
import { ManorPlayer } from './avatars.ts';
import { EPManor } from './EPManor.ts';
import { newsOf } from './homecoming.ts';
import './ManorTeam.ts';
import { caleSafeAreaWalk, inSafeArea, safeAreas } from './safeAreas.ts';

const moduleId = MODULE.Manor;
const TEAMS = [1, 2, 3] as const;
/** In ticks of the screen. */
const MANOR_UPDATE_RANK = 10;
const SLIDE = 200;
/** The player first looks around. */
const NEWS_DELAY = 3000;

const showPanel = (view: 'RECORD' | 'TARGET') => showing('ManorMediator', view);

/** Somebody's team among all on the map. */
const keyOf = ({ baseInfo, entityIndex = 0 }: wire.PlayerEntityInfo): number =>
  (baseInfo?.playerId ?? 0) * 10 + entityIndex;

const refuse = (text: string): true => {
  tell(text);
  return true;
};

/** The land of the mines, through which the player leads one of three teams. */
export class ManorView extends skinned('ManorSkin', BaseFull) {
  map!: TileMap;
  #me!: ManorPlayer;
  /** By the mine's id. */
  #mines = new Map<number, EventVO>();
  /** Where the team stands for the server. */
  #serverTile: Tile | undefined;
  /** The mine that the player goes to. */
  #target: Tile | undefined;
  /** The server has agreed to a walk, or wants one. */
  #isLed = false;
  #isInSafe: boolean | undefined;
  #untilRank = 0;
  #isDrawerOut = false;
  readonly #askWalk = oneAtATime((path: readonly Tile[]) => this.#walk(path));

  protected override childrenCreated(): void {
    this.pb_time.labelFunction = seconds => Utils.TimerManager.getFormatBySecond1(seconds);
    this.tabs.dataProvider = TEAMS.map(team => `队伍${team}`);
    this.tabs.onItemTap((_tab, index) => this.#lead(index + 1));
    for (const [part, act] of [
      [this.btn_back, () => MainJumpConfig.jumpTo('CITY')],
      [this.btn_help, showHelp(moduleId)],
      [this.btn_ranking, showRanking('MANOR_RANK')],
      [this.btn_reward, showRanking('MANOR_REWARD')],
      [this.btn_record, () => void this.#showRecords()],
      [this.btn_shop, () => notify(CN.SHOP_OPEN_BY_TYPE, { shopType: ShopType.ShopTypeManor })],
      [this.btn_chat, () => this.#chat()],
      [this.btn_target, showPanel('TARGET')],
      [this.btn_ditu, () => facade().showSubView('ManorMediator', 'MINI_MAP', { map: this.map })],
      [this.btn_revive, () => this.#revive()],
      [this.btn_out, () => this.#slide(true)],
      [this.btn_in, () => this.#slide(false)],
    ] as const)
      part.onTap(act);
    this.map = new TileMap({
      source: moduleId,
      view: this.cu_mls,
      makeMe: map => (this.#me = new ManorPlayer(map)),
      makeAvatar: (map, { team }) => new ManorPlayer(map, team),
      onRequestToMove: (tile, point) => this.#isHandled(tile, point),
    });
    const { tiled, theme, wide: w, long: h } = Config.manorLayer()[1]!;
    const [[x, y] = [0, 0]] = safeAreas();
    this.map.update({ tiled, theme, w, h, start: { x, y } });
    this.updatePlayerProxyInfo();
    this.updateRank();
    // News reach only screens that are complete.
    this.once(Ev.CREATED, () => {
      void this.#enter();
      this.#tick();
    });
    this.repeat(1000, () => this.#tick());
  }

  override onDestroy(): void {
    GameMVC.manorPy.reset();
    this.map.reset();
    void GameMVC.manorPy.LeaveModule();
  }

  // ---- What the server says

  updateManorEntityInfo(): void {
    const before = this.#mines;
    this.#mines = new Map(
      GameMVC.manorPy.manorList.map(({ manorId, id, coordinateInfo }) => {
        const point = before.get(manorId) ?? new EventVO();
        const info = JSON.stringify({ captured: false, id, manorId });
        point.update({ type: RiskEventType.Manor, position: tileOf(coordinateInfo), info });
        return [manorId, point];
      }),
    );
    this.map.updateLayerEvent([...this.#mines.values()]);
  }

  updatePlayerEntityInfo(isInit: boolean): void {
    const { playerList, selfEntity } = GameMVC.manorPy;
    if (selfEntity) this.#follow(selfEntity, isInit);
    const most = constant('ManorMaxPlayerEntityShowNum') ?? Infinity;
    const here = selfEntity ? tileOf(selfEntity.coordinateInfo) : this.map.me.tile;
    const away = (team: wire.PlayerEntityInfo) => awayOf(tileOf(team.coordinateInfo), here);
    // Nobody sees who works in a mine.
    const others = playerList
      .filter(({ baseInfo, manorId }) => !manorId && !GameMVC.loginPy.isSelf(baseInfo?.playerId))
      .sort((a, b) => away(a) - away(b))
      .slice(0, most);
    this.map.updateOthers(
      others.map(team => ({
        key: keyOf(team),
        coordinate: tileOf(team.coordinateInfo),
        isLed: Boolean(newsOf(team)),
        playerBaseInfo: { ...team.baseInfo!, team },
      })),
    );
    for (const team of others) (this.map.others.get(keyOf(team)) as ManorPlayer | undefined)?.show(team);
  }

  updatePlayerProxyInfo(): void {
    const { lastEntityIndex } = GameMVC.manorPy;
    this.tabs.selectedIndex = lastEntityIndex - 1;
    this.team.show(lastEntityIndex);
    for (const index of TEAMS) this[`team_${index}`].show(index);
  }

  updateRank(): void {
    this.gp_rank.show(GameMVC.manorPy.ranks);
  }

  showRewardView({ clientReward }: { clientReward?: gameDef.SClientReward }): void {
    if (clientReward)
      facade().showSubView('CommonMediator', 'REWARD_PANEL', {
        rewards: clientReward,
        type: REWARD_TYPE.REWARD,
      });
  }

  playSuccessEffect(): void {
    void Utils.DragonBoneTools.playOnce({ effectName: 'common_zlcg', parent: layers.popMsgLayer });
  }

  /** Every avatar's walk ends with this news. */
  onMeMoveFinish(): void {
    const isInSafe = inSafeArea(this.map.me.tile);
    if (this.#isInSafe === undefined || isInSafe === this.#isInSafe || this.map.me.isMoving) return;
    this.#isInSafe = isInSafe;
    tell(isInSafe ? '你已进入安全区' : '你已离开安全区');
  }

  /** Brings the player's piece to where the server has the team. */
  #follow(team: wire.PlayerEntityInfo, isInit: boolean): void {
    const tile = tileOf(team.coordinateInfo);
    const isNew = !this.#serverTile || !isSame(tile, this.#serverTile);
    const news = newsOf(team);
    const { me } = this.map;
    this.#serverTile = tile;
    this.#me.show(team);
    if (isInit) {
      this.map.placeMe(tile);
      if (news) this.delay(NEWS_DELAY, () => tell(news));
      return;
    }
    if (isSame(tile, me.tile) || (me.isMoving && !isNew)) return;
    if (news) {
      this.map.placeMe(tile);
      facade().hideSubView('ManorMediator', 'DETAIL');
      tell(news);
    } else this.#goTo(this.#target ?? tile);
    this.#target = undefined;
  }

  // ---- Walking

  #goTo(tile: Tile): void {
    this.#isLed = true;
    this.map.handleTouchTap(tile);
    this.#isLed = false;
  }

  /** Walks begin when the server has agreed; what stands beside the team opens at once. */
  #isHandled(tile: Tile, point: EventPoint | undefined): boolean {
    const { me } = this.map;
    const team = GameMVC.manorPy.selfEntity;
    if (this.#isLed) return false;
    if (me.isMoving) return true;
    const path = this.map.pathTo(tile);
    const end = path.at(-1);
    if (!end) return false;
    if (!team?.teamInfo?.heroBaseInfoList.length) return refuse('当前队伍没有英雄上阵,不可移动');
    if (team.manorId) return refuse('你已经占领了矿点,不可移动!');
    const { blood = 0 } = team;
    const [isSafe, endsSafe] = [inSafeArea(me.tile), inSafeArea(end)];
    if (this.#recoverCD || (blood <= 0 && !(isSafe && endsSafe))) return refuse('等待复活或者直接购买复活!');
    this.#target = point && tile;
    this.#isInSafe = isSafe;
    if (isSafe && !endsSafe) {
      const least = constant('ManorEnterIntoManorArenaMinBlood') ?? 0;
      if (blood < least) return refuse(`体力不足${least}不能进入矿区`);
      if (blood < (constant('ManorEnterIntoManorArenaHintBlood') ?? 0)) {
        confirm(
          { commonTips: '当前体力较少,是否离开安全区?', source: 'manor_blood_not_enough', cb: true },
          () => this.#askWalk(path),
        );
        return true;
      }
    }
    void this.#askWalk(path);
    return true;
  }

  async #walk(path: readonly Tile[]): Promise<void> {
    const { me } = this.map;
    const from = this.#serverTile ?? me.tile;
    // The piece may stand somewhere else than the team does.
    const way = isSame(from, me.tile) ? path : this.map.pathTo(path.at(-1)!, from);
    const end = way.at(-1);
    if (!end) return this.#goTo(from);
    await GameMVC.manorPy.Walk(from, end, way.length, caleSafeAreaWalk(way));
  }

  // ---- The player's teams

  /** Seconds until the team rises again. */
  get #recoverCD(): number {
    const { revivalBeginDt = 0 } = GameMVC.manorPy.selfEntity ?? {};
    const cycle = constant('ManorResurgenceCycle') ?? 0;
    return revivalBeginDt ? Math.max(0, Math.ceil(cycle - (serverTime() - revivalBeginDt))) : 0;
  }

  /** Behind clouds, since it is somewhere else. */
  #lead(entityIndex: number): void {
    const { manorPy } = GameMVC;
    if (entityIndex === manorPy.lastEntityIndex) return;
    const root = GameRootLayer.gameLayer;
    root.switchCloudLoading(true, async () => {
      const open = untilTimeout(() => root.switchCloudLoading(false));
      if (!this.stage) return open();
      manorPy.lastEntityIndex = entityIndex;
      this.#isInSafe = this.#target = undefined;
      facade().hideSubView('ManorMediator', 'DETAIL');
      await manorPy.GetPlayerManorInfo(true);
      await manorPy.GetPlayerManorInfo(false, entityIndex, true);
      open();
    });
  }

  #slide(isOut: boolean): void {
    if (Tween.isRunning(this.gp_drawer)) return;
    this.#isDrawerOut = isOut;
    Tween.get<Group>(this.gp_drawer)
      .to({ x: isOut ? 0 : -this.gp_drawer.width }, SLIDE)
      .call(() => (this.btn_out.visible = this.gp_bottom.visible = !this.#isDrawerOut));
  }

  #revive(): void {
    const [price] = constant('ManorResurgenceCosts') ?? [];
    confirm(
      { commonTips: `是否花费${price?.[2] ?? 0}钻石立即复活?`, source: 'manor_buy_revive', cb: true },
      () => GameMVC.manorPy.PurchaseBlood(0),
    );
  }

  // ---- The screen

  async #enter(): Promise<void> {
    const { manorPy } = GameMVC;
    await manorPy.GetPlayerManorInfo(true, 0);
    // Whoever left a mine and never heard of it has not been paid yet.
    for (const { entityIndex, manorId, coordinateStatus, rewards } of manorPy.playerProxyInfo
      .playerEntityList)
      if (!manorId && !coordinateStatus && rewards.length) void manorPy.AccountRewards(entityIndex);
    await manorPy.GetManorInfo();
    await manorPy.GetPlayerManorInfo(false, manorPy.lastEntityIndex, true);
  }

  #tick(): void {
    const { manorPy } = GameMVC;
    const { isOpen, openTimeDt, endTimeDt } = Utils.UnlockMgr.getOpenInfo(moduleId);
    if (!isOpen) {
      tell('活动已结束!');
      return notify(CN.MANOR_FORCE_EXIT);
    }
    const left = endTimeDt - wallClock();
    Object.assign(this.pb_time, { maximum: endTimeDt - openTimeDt, value: left });
    const recovery = this.#recoverCD;
    this.btn_revive.visible = recovery > 0;
    this.btn_revive.label = `复活 ${Utils.TimerManager.getFormatBySecond1(recovery)}`;
    if (!recovery && manorPy.selfEntity && !manorPy.selfEntity.blood) void manorPy.GetPlayerManorInfo();
    for (const point of this.map.points) if (point instanceof EPManor) point.updateCollect();
    if (this.#untilRank-- > 0) return;
    this.#untilRank = MANOR_UPDATE_RANK;
    void manorPy.GetManorRank();
  }

  async #showRecords(): Promise<void> {
    if ((await GameMVC.manorPy.GetBattleRecordInfo()) && this.stage)
      facade().showSubView('ManorMediator', 'RECORD');
  }

  #chat(): void {
    if (!Utils.UnlockMgr.checkPass(MODULE.Chat).allow) return;
    const NextChannelType = EChatChannelType.SameServer;
    facade().showSubView('ChatMediator', 'CHAT', { NextChannelType });
  }
}
