import { BasePanel } from '../app/BaseFull.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { Utils } from '../app/Utils.ts';
import { clock } from '../engine/clock.ts';
import { skinned } from '../engine/skin/skinned.ts';

/** After so long without success the player may choose. */
const RERUN_WAIT_TIME = 5000;

/** Who keeps the player company. */
const FIGURE = { model: 'hero_040_01' };

/** A text that ends in one, two or three dots, changing every second. */
const withDots = (text: string, count: number) => text + '.'.repeat((count % 3) + 1);

/** Shown from the loss of a connection until the next one. */
export class NetCheckingPanel extends skinned('NetCheckingPanelSkin', BasePanel) {
  #dots: number | undefined;
  #giveUp: number | undefined;
  /** It is up to the player now: requests of the screens below don't take the choice away. */
  #isLost = false;

  constructor(private readonly restart: () => void) {
    super();
  }

  onResume(force = false): void {
    if (this.#isLost && !force) return;
    this.#isLost = false;
    this.createParts();
    if (this.#dots === undefined) {
      let count = 2;
      const show = () => (this.lb_tips.text = withDots('网络重连中', count++));
      show();
      this.gp_btns.visible = false;
      this.#dots = clock.setInterval(show, 1000);
      this.#check(force);
    }
    this.#giveUp ??= clock.setTimeout(() => {
      this.onPause();
      this.#isLost = true;
      this.lb_tips.text = '失去网络连接...';
      this.gp_btns.visible = true;
    }, RERUN_WAIT_TIME);
  }

  onPause(): void {
    clock.clearInterval(this.#dots);
    clock.clearTimeout(this.#giveUp);
    this.#dots = this.#giveUp = undefined;
  }

  override onDestroy(): void {
    this.onPause();
  }

  protected override childrenCreated(): void {
    this.heroModel.update(FIGURE);
    this.btn_exit.onTap(() => this.onResume(true));
    this.btn_go.onTap(this.restart);
  }

  /** Before the game server has accepted the player for the first time there is nothing to come back to. */
  #check(force: boolean): void {
    const { loginPy, playerPy } = GameMVC;
    if (playerPy.loginStatusVO.state >= 201 || loginPy.enteredMain) Utils.Socket.reconnect(force);
    else this.restart();
  }
}

/** The server is closed for a while. */
export class ServerMaintainView extends skinned('NetCheckingPanelSkin', BasePanel) {
  constructor(private readonly tips?: string) {
    super();
  }

  protected override childrenCreated(): void {
    this.heroModel.update(FIGURE);
    this.btn_go.removeSelf();
    this.btn_exit.label = '确 定';
    this.btn_exit.visible = !this.tips;
    this.btn_exit.onTap(() => this.hide());
    let count = 2;
    const show = () => (this.lb_tips.text = this.tips ?? withDots('抱歉\n \n服务器正在维护中', count++));
    show();
    if (!this.tips) this.repeat(1000, show);
  }
}
