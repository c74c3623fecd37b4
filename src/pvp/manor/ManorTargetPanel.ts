import { facade } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { MathUtils } from '../../app/numbers.ts';
import { oneAtATime } from '../../app/oneAtATime.ts';
import { tell } from '../../app/tell.ts';
import { constant } from '../../data/Config.ts';
import { EPropertyType } from '../../data/enums/economy.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { Ev } from '../../engine/events.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import type { manor as wire } from '../../gen/messages.ts';

type Settings = wire.AutoCaptureInfo;

const TEAMS = [1, 2, 3] as const;

/** Boxes and what they stand for. */
const boxes = [
  ['cb_0', 'isAutoCapture'],
  ['cb_1', 'isAutoChallenge'],
  ['cb_2', 'isChallengePowerHouse'],
  ['cb_5', 'isAutoResurgence'],
] as const;

const HELP = [
  '1、自动返回当前矿点：玩家队伍被击败送回安全区后，在行动力充足的情况下会自动返回上次占领的矿点，若矿点人数已满会自动挑战战斗力最低的队伍，默认只挑战战力比自己低的队伍。若矿点被采集空消失，辅助不会帮助玩家自动返回重新刷新的矿点。当体力值低于50时不会使用自动返回功能。',
  '2、自动挑战其他公会玩家：勾选后玩家会自动挑战进入本矿点的其他公会的玩家，默认只挑战战力比自己低的队伍。',
  '3、挑战大于自身战力的玩家：勾选后会挑战战斗力比自己高的玩家。',
  '4、自动购买复活次数，勾选后玩家会自动购买复活次数，可在设置处设置购买复活次数所需要花费的最大钻石上限，当钻石不足时，停止自动购买功能，直到钻石足够才会继续生效。',
].join('\n');

/** Steps and stamina are not sold; whether the mine is still the same is the server's own note. */
const unsold = {
  isAutoPurchaseWalk: false,
  isAutoPurchaseBlood: false,
  totalWalkDiamond: 0,
  totalBloodDiamond: 0,
  isOriginalManor: undefined,
};

/** What the server plays for the player's teams while they look elsewhere. */
export class ManorTargetPanel extends skinned('ManorTargetPanelSkin', BasePanel) {
  /** By team. What is changed while the help is off waits here for its start. */
  readonly #settings = new Map<number, Settings>();

  protected override childrenCreated(): void {
    this.tabs.dataProvider = TEAMS.map(team => `队伍${team}`);
    this.tabs.onItemTap(() => this.#draw());
    for (const [box, field] of boxes)
      this[box].on(Ev.CHANGE, () => {
        const settings = this.#shown;
        settings[field] = this[box].selected;
        if (settings.isOpen) void this.#send(this.#team);
      });
    this.btn_start.onTap(oneAtATime(() => this.#switch(true)));
    this.btn_stop.onTap(oneAtATime(() => this.#switch(false)));
    this.btn_reset.onTap(oneAtATime(() => this.#reset()));
    this.btn_limit.onTap(() =>
      facade().showSubView('ManorMediator', 'TARGET_BUY', { totalNum: this.#shown.resurgenceNum ?? 0 }),
    );
    this.btn_diamonds.onTap(() => MainJumpConfig.jumpTo(MODULE.Recharge));
    this.btn_tips.onTap(() => (this.gp_tips.visible = !this.gp_tips.visible));
    this.gp_tips.onTap(() => (this.gp_tips.visible = false));
    this.lb_tips.text = HELP;
    this.updatePlayerInfo();
    this.#take();
  }

  updatePlayerInfo(): void {
    const { haveNum } = GameMVC.backpackPy.getInfoByCode(EPropertyType.EPropertyTypeDiamond);
    this.lb_diamonds.text = MathUtils.formatNumStyle1(haveNum);
  }

  /** After "auto" the panel knows more than the server's answer. */
  updateAutoCapture(reason: string): void {
    if (reason === 'auto') this.#draw();
    else this.#take();
  }

  /** How often the shown team may be revived. The rest stays as the server has it. */
  updateLimit(resurgenceNum: number): Promise<boolean> {
    this.#shown.resurgenceNum = resurgenceNum;
    const { autoCaptureInfo } = GameMVC.manorPy.queryPlayerProxyInfoByEntityId(this.#team) ?? {};
    return this.#send(this.#team, { ...autoCaptureInfo, resurgenceNum }, 'auto');
  }

  get #team(): number {
    return this.tabs.selectedIndex + 1;
  }

  get #shown(): Settings {
    return this.#settings.get(this.#team)!;
  }

  #take(): void {
    for (const team of TEAMS)
      this.#settings.set(team, {
        ...GameMVC.manorPy.queryPlayerProxyInfoByEntityId(team)?.autoCaptureInfo,
      });
    this.#draw();
  }

  #draw(): void {
    const { isOpen = false, resurgenceNum = 0, ...settings } = this.#shown;
    const { teamInfo } = GameMVC.manorPy.queryPlayerProxyInfoByEntityId(this.#team) ?? {};
    for (const [box, field] of boxes) this[box].selected = settings[field] ?? false;
    this.btn_start.visible = !isOpen;
    this.btn_stop.visible = isOpen;
    this.lb_limit.text = `${resurgenceNum}次`;
    this.item_fightCap.update(teamInfo?.fightCap ?? 0);
  }

  #send(team: number, settings = this.#settings.get(team)!, reason = ''): Promise<boolean> {
    const { manorId = 0 } = GameMVC.manorPy.queryPlayerProxyInfoByEntityId(team) ?? {};
    return GameMVC.manorPy.AutoCapture(team, { ...settings, ...unsold, manorId }, reason);
  }

  async #sendAll(praise?: string): Promise<void> {
    const answers = await Promise.all(TEAMS.map(team => this.#send(team)));
    if (!this.stage) return;
    if (answers.includes(false)) this.#take();
    else if (praise) tell(praise);
  }

  async #switch(isOpen: boolean): Promise<void> {
    for (const settings of this.#settings.values()) settings.isOpen = isOpen;
    await this.#sendAll(isOpen ? '开启成功' : undefined);
  }

  async #reset(): Promise<void> {
    const [resurgenceNum = 0] = constant('ManorResurgenceRound') ?? [];
    const off = Object.fromEntries(boxes.map(([, field]) => [field, false]));
    for (const team of TEAMS) this.#settings.set(team, { ...off, isOpen: false, resurgenceNum });
    await this.#sendAll('重置成功');
  }
}
