/*
 * Shows the lucky table and lets the player turn it, refresh it or leave for an activity. Its
 * state lives in luckyTablePy.tableInfo: the proxy asks the server, stores the answer and has the
 * view redrawn from there. A turn is the exception, since its reply is stored only after the wheel
 * has stopped, and so the prize isn't given away early. Updates are skipped while the wheel turns,
 * so whoever started the movement must bring about a redraw at its end.
 */
import { BasePanel } from '../../app/BaseFull.ts';
import { serverTime } from '../../data/calendar.ts';
import { confirm } from '../../app/confirm.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { oneAtATime } from '../../app/oneAtATime.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { readTriples } from '../../data/cells.ts';
import { Config, constant } from '../../data/Config.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { classByName } from '../../engine/classes.ts';
import { random } from '../../engine/random.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { costs } from './LuckyTablePy.ts';

const REFRESH = 1630;

/** Eight wishes, each of which comes true once. */
export class LuckyTableMainView extends skinned('LuckyTableMainViewSkin', BasePanel)<{ refresh?: boolean }> {
  protected override childrenCreated(): void {
    // A second tap during a turn would otherwise start another request and another rotation.
    this.btn_roll.onTap(oneAtATime(() => this.#turn()));
    this.btn_refresh.btn_oppr.skinName = 'SecondaryButtonSkin';
    this.btn_refresh.btn_oppr.onTap(() => this.#askRefresh());
    this.btn_goto.onTap(() => this.#leave());
    this.btn_guide.onTap(() =>
      PopUpManager.addPopUp({ obj: new (classByName('HelpDialog'))({ moduleId: MODULE.LuckyTurntable }) }),
    );
    this.repeat(1000, () => this.#countDown());
    // The module may have opened since the login.
    if (!GameMVC.luckyTablePy.tableInfo.itemList.length) void GameMVC.luckyTablePy.GetLuckyTurntable();
  }

  override updateView({ refresh = false }: { refresh?: boolean } = {}): void {
    super.updateView();
    // What comes meanwhile is drawn when the wheel stands still.
    if (this.wheel.isTurning) return;
    const { itemList, times = 0 } = GameMVC.luckyTablePy.tableInfo;
    this.wheel.show(
      itemList.map(({ itemCode = 0, dt }) => ({
        reward: readTriples(Config.luckyTablePoolConfig()[itemCode]?.rewards)[0],
        isTaken: Boolean(dt),
      })),
    );
    this.resorceBar.updateBar({ costs: costs.turn(), width: 156 });
    this.btn_refresh.updateData({ text: '刷新', cost: times ? undefined : costs.refresh()[0] });
    this.#countDown();
    // The new prizes are already on the wheel when it starts to whirl.
    if (refresh) void this.#whirl();
  }

  /** Back by one turn or two, to anywhere. */
  async #whirl(): Promise<void> {
    void Utils.DragonBoneTools.playOnce({
      effectName: 'common_zhuanpanquan',
      parent: this.wheel.gp_effect,
    });
    await this.wheel.rotateToAngle(-random.int(360, 720), REFRESH);
    // Draws what was skipped meanwhile, unless the view has left the stage. It passes no
    // `refresh`, or the wheel would whirl again.
    if (this.stage) this.updateView();
  }

  async #turn(): Promise<void> {
    const { luckyTablePy } = GameMVC;
    const before = luckyTablePy.tableInfo;
    if (!before.itemList.some(({ dt }) => !dt)) return tell('已获得所有奖励');
    // Turn only asks and leaves tableInfo alone, so the reply has to be stored here.
    const reply = await luckyTablePy.Turn();
    if (!reply) return;
    // Result codes start at 1 and places at 0: code 3 stops at place 2, a missing code at place 0.
    await this.wheel.rotateToIndex(Number(reply.info?.resultCode ?? 1) - 1);
    // A push that came while it turned is newer than the reply.
    luckyTablePy.updateInfo(luckyTablePy.tableInfo === before ? reply.info : luckyTablePy.tableInfo);
    // The reward is handed over last, once the wheel has stopped and the table is up to date.
    GameMVC.backpackPy.handleClientReward(reply.clientReward);
  }

  #askRefresh(): Promise<void> | void {
    const { luckyTablePy } = GameMVC;
    // While free refreshes are left there is no cost to confirm.
    if (luckyTablePy.tableInfo.times) return luckyTablePy.Refresh();
    confirm({ cost: costs.refresh(), costTips: '刷新转盘？', cb: true, source: 'LUCKY_TABLE_REFRESH' }, () =>
      luckyTablePy.Refresh(),
    );
  }

  /** To the first activity that gives what a turn costs. */
  #leave(): void {
    // The order of the codes in the constant decides which open activity comes first.
    const open = constant('LuckyTurntableJumpCode')?.find(code => GameMVC.activityPy.isOpen(code));
    if (!open) return tell('暂无活动');
    this.hide();
    MainJumpConfig.jumpTo(MODULE.Activity + open);
  }

  #countDown(): void {
    const { nAutoRefreshDt = 0 } = GameMVC.luckyTablePy.tableInfo;
    // A due time that has passed, or none at all, leaves zero: due at 1000, the time 940 leaves 60
    // and the time 1010 leaves 0.
    const left = Math.max(0, Number(nAutoRefreshDt) - serverTime());
    this.blb_time.text = `自动刷新 ${Utils.TimerManager.getFormatBySecond1(left)}`;
  }
}
