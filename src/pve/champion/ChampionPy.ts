import { notify } from '../../app/AppFacade.ts';
import { BaseProxy } from '../../app/BaseProxy.ts';
import { serverTime } from '../../data/calendar.ts';
import { CN } from '../../app/CN.ts';
import { fight } from '../../app/fight.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { ask } from '../../app/messages.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { tell } from '../../app/tell.ts';
import { Config, constant } from '../../data/Config.ts';
import { EBattleResult, EBattleType } from '../../data/enums/battle.ts';
import { ChampionInfoVO } from '../../data/vo/contests.ts';
import type { champion } from '../../gen/messages.ts';

/** The tower: each floor that is won opens the next. */
export class ChampionPy extends BaseProxy {
  static readonly N = 'ChampionProxy';
  readonly championInfo = new ChampionInfoVO();
  /** Chosen on the result of a battle: the next one begins by itself. */
  isZiDong = true;
  /** The next battle begins when the tower has been climbed. */
  isTwo = false;
  /** A floor was won: the tower is climbed before it shows the next one. */
  playWinActionBeforUpdate = false;
  /** The tower shows itself from the top when it is entered. */
  isFist = true;

  constructor() {
    super(ChampionPy.N);
    NoticeManager.registerCB(NT.CHAMPION, this.checkCurLayerCanGet, this);
  }

  /** The chest of the last floor that was cleared waits. */
  checkCurLayerCanGet(): boolean {
    const { passed } = this.championInfo;
    return Config.champion()[passed]?.achievementReward ? !this.isClaimed(passed) : false;
  }

  isClaimed(id: number): boolean {
    return this.championInfo.targeted.some(entry => entry.id === id && (entry.num ?? 0) > 0);
  }

  /** Until one challenge more, in seconds; nothing while no more can be held. */
  get recoveryTime(): number | undefined {
    const { count = 0, lRCD = 0 } = this.championInfo.challengeInfo;
    if (count >= (constant('ChampionMaxCount') ?? 0)) return undefined;
    return (constant('ChampionRecoveryCD') ?? 0) - (serverTime() - lRCD);
  }

  updateInfo(info: champion.ChampionInfo | undefined): void {
    if (!info) return;
    this.championInfo.update(info);
    notify(CN.CHAMPION_UPDATE_INFO);
  }

  async Champion(): Promise<void> {
    this.updateInfo((await ask('champion', 'Champion'))?.info);
  }

  ChampionBattle(): void {
    fight(EBattleType.EBattleTypeChampion, 'champion', 'ChampionBattle', {}, ({ result }) => {
      this.playWinActionBeforUpdate = result === EBattleResult.EBattleResultWin;
      notify(CN.CHAMPION_UPDATE_INFO);
    });
  }

  async BuyChallengeCount(num: number): Promise<void> {
    const reply = await ask('champion', 'BuyChallengeCount', { num });
    if (!reply) return;
    tell(`成功购买${num}次`);
    if (reply.challengeInfo) this.championInfo.challengeInfo = reply.challengeInfo;
    notify(CN.CHAMPION_UPDATE_INFO);
  }

  /** The chest of a floor, or an achievement. `onCloseCB` runs when the player has seen the reward. */
  async ChampionAchievement(id: number, onCloseCB?: () => void): Promise<boolean> {
    const reply = await ask('champion', 'ChampionAchievement', { id });
    if (!reply?.info) return false;
    this.championInfo.update(reply.info);
    GameMVC.backpackPy.handleClientReward(reply.clientReward, { onCloseCB });
    notify(CN.QQZONE_PUSH_MESSAGE, {
      type: 'championAchievement',
      data: { id, targetId: reply.info.id },
    });
    return true;
  }

  /** Asks all players for help with the present floor. */
  async RequestHelp(): Promise<void> {
    const { mainPy } = GameMVC;
    const { id, challengeInfo } = this.championInfo;
    const least = constant('ChampionHelpNumLimit') ?? 0;
    if (id < least) return tell(`${least}关后可求助`);
    if (challengeInfo.requestCount) return tell('求助冷却中');
    if (mainPy.cooldown) return tell('口干舌燥，请休息一会');
    mainPy.startCooldown();
    if (await ask('champion', 'RequestHelp')) tell('求助成功');
  }

  /** Fights for somebody who has asked for help. How often the player may still do so, only the tower's state tells. */
  HelpChallenge(uuid: string | number): void {
    void ask('champion', 'HelpChallenge', { uuid: String(uuid) }).then(reply => reply && this.Champion());
  }
}
