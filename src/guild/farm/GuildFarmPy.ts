import { notify } from '../../app/AppFacade.ts';
import { BaseProxy } from '../../app/BaseProxy.ts';
import { serverTime } from '../../data/calendar.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { ask } from '../../app/messages.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { Config } from '../../data/Config.ts';
import { EPropertyType } from '../../data/enums/economy.ts';
import { TopFarmBuild } from '../../data/enums/guild.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { readRecord } from '../../engine/json.ts';
import type { topFarm, topFarmResearch } from '../../gen/messages.ts';
import { GuildFarmRewardPanel } from './GuildFarmRewardPanel.ts';

export const STAGE = { GROWING: 1, RIPE: 2 } as const;

/** A plot that is open for the guild. */
export interface Plot extends topFarm.LandInfo {
  stage: (typeof STAGE)[keyof typeof STAGE];
}

const levelOfBuilding: Record<TopFarmBuild, keyof topFarm.BuildLevel> = {
  [TopFarmBuild.Farm]: 'farmLevel',
  [TopFarmBuild.Market]: 'marketLevel',
  [TopFarmBuild.Research]: 'researchLevel',
  [TopFarmBuild.Collect]: 'collectLevel',
};

/** The field that the members of a guild till together. */
export class GuildFarmPy extends BaseProxy {
  static readonly N = 'GuildFarmPy';

  readonly farmInfo = {
    land: [] as readonly topFarm.LandInfo[],
    workTimes: 0,
    buildLevel: { farmLevel: 1, marketLevel: 1, researchLevel: 1, collectLevel: 1 } as topFarm.BuildLevel,
  };
  /** Harvests whose panel waits or is open: the server names them until they are claimed. */
  readonly #offered = new Set<string>();
  skillInfo: topFarmResearch.ResearchSkillInfo = { resetNum: 1, skills: '' };

  constructor() {
    super(GuildFarmPy.N);
    NoticeManager.registerCB(NT.FARM_SELF_CANCOLLECT, () => this.hasRipePlots(), this, MODULE.Guild);
    NoticeManager.setChildType(NT.FARM_SELF_ENTRANCE, NT.FARM_SELF_CANCOLLECT);
  }

  // ---- What the server says

  updateLand(land: readonly topFarm.LandInfo[]): void {
    this.farmInfo.land = land;
    NoticeManager.updateNotice(NT.FARM_SELF_CANCOLLECT);
    notify(CN.GUILDFARM_FARM_LAND_UPDATE);
  }

  updateBuildLevel(levels: topFarm.BuildLevel | undefined): void {
    if (!levels) return;
    this.farmInfo.buildLevel = levels;
    notify(CN.GUILDFARM_FARM_BUILDING_UPDATE);
  }

  updateMoney(money = 0): void {
    GameMVC.playerPy.playerInfoVO.playerMoney[EPropertyType.EPropertyTypeTopFarmMoney] = money;
    notify(CN.GUILDFARM_FARM_GOLD_UPDATE);
  }

  updateSkills(info: topFarmResearch.ResearchSkillInfo | undefined): void {
    if (!info) return;
    this.skillInfo = info;
    notify(CN.GUILDFARM_FARM_SKILL_UPDATE);
    // What grows may be ripe sooner now.
    notify(CN.GUILDFARM_FARM_LAND_UPDATE);
  }

  /** The server has brought in the player's harvest; closing the panel takes it. */
  offerHarvest(rewards = '', uuid = ''): void {
    if (!rewards || this.#offered.has(uuid)) return;
    this.#offered.add(uuid);
    PopUpManager.addPopUpQueue({
      obj: new GuildFarmRewardPanel({
        rewards,
        desc: '您在公会农场辛勤工作，种下的作物成熟了',
        title: '种植收获',
        model: 'mhnc_img_caiji_png',
        closeCB: () => {
          this.#offered.delete(uuid);
          void this.GetAutoCollectReward(uuid);
        },
      }),
    });
  }

  // ---- Questions

  getLand(pos: number): Plot | undefined {
    const land = this.farmInfo.land.find(plot => plot.pos === pos);
    return land && { ...land, stage: this.getLandStage(land) };
  }

  getLandStage(land: topFarm.LandInfo): Plot['stage'] {
    const growth = this.growthOf(land);
    return growth && growth.elapsed >= growth.duration ? STAGE.RIPE : STAGE.GROWING;
  }

  /** Seconds since the planting, and how many it takes; nothing for a seed that no table knows. */
  growthOf({
    seedCode = 0,
    plantDt = 0,
  }: topFarm.LandInfo): { elapsed: number; duration: number } | undefined {
    const seed = Config.farm_seedConfig()[seedCode];
    return seed && { elapsed: serverTime() - plantDt, duration: this.getTimeBySkill(seed.ripeTime) };
  }

  /** The first skill that shortens the time is the only one that does. */
  getTimeBySkill(seconds: number): number {
    for (const [type, level] of Object.entries(this.skills)) {
      const ratio = Config.farm_skillConfigByTypeAndLevel(Number(type), level)?.ripeTimeRatio ?? 0;
      if (ratio > 0) return Math.floor((seconds * (1000 - ratio)) / 1000);
    }
    return seconds;
  }

  /** Learned levels by type of skill. */
  get skills(): Record<number, number> {
    return readRecord(this.skillInfo.skills);
  }

  getMarketUpPercent(): number {
    const row = Config.farm_marketConfig()[this.getBuildLevel(TopFarmBuild.Market) || 1];
    return 1 + (row?.upPercent ?? 0) / 1000;
  }

  getBuildLevel(type: number): number {
    return this.farmInfo.buildLevel[levelOfBuilding[type as TopFarmBuild]] ?? 0;
  }

  getSelfLandCount(): number {
    return this.farmInfo.land.filter(({ playerId }) => this.isOwn(playerId)).length;
  }

  isOwn(playerId: number | undefined): boolean {
    return Boolean(playerId) && playerId === GameMVC.playerPy.playerInfoVO.playerId;
  }

  hasRipePlots(): boolean {
    return this.farmInfo.land.some(
      land => this.isOwn(land.playerId) && this.getLandStage(land) === STAGE.RIPE,
    );
  }

  // ---- Requests

  /** False without an answer. */
  async GetTopFarmInfo(): Promise<boolean> {
    const reply = await ask('topFarm', 'GetTopFarmInfo');
    if (!reply) return false;
    this.farmInfo.workTimes = reply.workTimes ?? 0;
    this.updateLand(reply.land);
    this.updateBuildLevel(reply.buildLevel);
    this.updateMoney(reply.money);
    this.offerHarvest(reply.autoCollect);
    return true;
  }

  /** The plot itself follows as a push. */
  async Plant(pos: number, code: number): Promise<void> {
    await ask('topFarm', 'Plant', { pos, code });
  }

  Collect(pos: number): Promise<topFarm.CollectR | undefined> {
    return ask('topFarm', 'Collect', { pos });
  }

  async UpGradeBuild(id: TopFarmBuild): Promise<boolean> {
    const reply = await ask('topFarm', 'UpGradeBuild', { id });
    this.updateBuildLevel(reply?.buildLevel);
    return Boolean(reply);
  }

  async FarmWork(id: number, pos: number): Promise<void> {
    const reply = await ask('topFarm', 'FarmWork', { id, pos });
    if (!reply) return;
    this.farmInfo.workTimes = reply.workTimes ?? 0;
    GameMVC.backpackPy.handleClientReward(reply.clientReward);
  }

  async GetAutoCollectReward(uuid: string): Promise<void> {
    const reply = await ask('topFarm', 'GetAutoCollectReward', { uuid });
    GameMVC.backpackPy.handleClientReward(reply?.clientReward);
  }

  /** False without an answer. */
  async GetShopInfo(type: number): Promise<boolean> {
    const reply = await ask('topFarm', 'GetShopInfo', { type });
    const { shopPy } = GameMVC;
    if (reply && type === shopPy.curShopType) shopPy.updateShopInfo({ info: reply.shopInfo, type });
    return Boolean(reply);
  }

  async Buy(type: number, id: number, num: number, grid?: number): Promise<void> {
    const reply = await ask('topFarm', 'Buy', { type, id, num, grid });
    if (!reply) return;
    GameMVC.shopPy.updateShopInfo({ info: reply.shopInfo, type });
    tell('购买成功');
  }

  /** Sells crops. */
  ExChange(code: number, num: number): Promise<topFarm.ExChangeR | undefined> {
    return ask('topFarm', 'ExChange', { code, num });
  }

  async GetTopFarmResearchInfo(): Promise<void> {
    this.updateSkills((await ask('topFarmResearch', 'GetTopFarmResearchInfo'))?.info);
  }

  async LearnResearchSkill(type: number): Promise<boolean> {
    const reply = await ask('topFarmResearch', 'LearnResearchSkill', { type });
    this.updateSkills(reply?.info);
    return Boolean(reply);
  }

  async ResetResearchSkill(tab: number): Promise<boolean> {
    const reply = await ask('topFarmResearch', 'ResetResearchSkill', { tab });
    this.updateSkills(reply?.info);
    GameMVC.backpackPy.handleClientReward(reply?.clientReward);
    return Boolean(reply);
  }
}
