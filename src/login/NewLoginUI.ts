import { BasePanel } from '../app/BaseFull.ts';
import { facade } from '../app/AppFacade.ts';
import { serverTime } from '../data/calendar.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { oneAtATime } from '../app/oneAtATime.ts';
import { PopUpManager } from '../app/PopUpManager.ts';
import { tell } from '../app/tell.ts';
import { Utils } from '../app/Utils.ts';
import { Ev } from '../engine/events.ts';
import { skinned } from '../engine/skin/skinned.ts';
import { ItemRenderer } from '../engine/ui/ItemRenderer.ts';
import type { RememberedAccount } from './LoginPy.ts';

class UserItem extends skinned('UserItemSkin', ItemRenderer)<RememberedAccount & { forget: () => void }> {
  protected override childrenCreated(): void {
    this.btn_delete.onTap(event => {
      event.stopPropagation();
      this.data.forget();
    });
  }

  protected override dataChanged(): void {
    this.lb_user.text = this.data.acc;
  }
}

/** Login with an account of the game's own. */
export class NewLoginUI extends skinned('NewLoginUISkin', BasePanel) {
  protected override childrenCreated(): void {
    const { loginPy } = GameMVC;
    this.btn_list.onTap(() => (this.gp_history.visible = !this.gp_history.visible));
    this.btn_clear.onTap(() => {
      this.ed_account.text = this.ed_password.text = '';
      this.#offerClearing(false);
    });
    for (const type of [Ev.FOCUS_IN, Ev.CHANGE])
      this.ed_account.on(type, () => this.#offerClearing(Boolean(this.ed_account.text)));
    // A tap on the button takes the focus away first.
    this.ed_account.on(Ev.FOCUS_OUT, () => this.delay(500, () => this.#offerClearing(false)));
    this.btn_logup.onTap(() => {
      this.hide();
      PopUpManager.addPopUp({ obj: new NewLoginInput() });
    });
    this.btn_conform.onTap(() => {
      const [account, password] = [this.ed_account.text, this.ed_password.text];
      if (!account || !password) return tell('请输入帐号和密码');
      loginPy.useAccount(account, password);
      void loginPy.goHttpLogin().then(isAccepted => isAccepted && this.hide());
    });
    this.list_history.onItemTap((entry: RememberedAccount) => {
      const password = loginPy.passwordOf(entry);
      Object.assign(loginPy.userVO, { username: entry.acc, password });
      loginPy.saveUserHistory(entry.acc, password);
      this.gp_history.visible = false;
      this.updateView();
    });
    this.#showHistory();
  }

  override updateView(): void {
    super.updateView();
    const { username, password } = GameMVC.loginPy.userVO;
    this.ed_account.text = username || (GameMVC.loginPy.history.at(-1)?.acc ?? '');
    this.ed_password.text = password;
  }

  /** While the player types, the button beside the field clears it. */
  #offerClearing(on: boolean): void {
    if (on) this.gp_history.visible = false;
    this.btn_clear.visible = on;
    this.btn_list.visible = !on;
  }

  /** The newest first; while the player clears up, the account in use, and then the oldest. */
  #showHistory(entries = GameMVC.loginPy.history.reverse()): void {
    const { loginPy } = GameMVC;
    const isOther = ({ acc }: RememberedAccount) => Number(acc !== loginPy.userVO.username);
    const forget = (account: string) => () => {
      loginPy.forgetAccount(account);
      this.#showHistory(loginPy.history.sort((a, b) => isOther(a) - isOther(b)));
    };
    this.list_history.show(
      UserItem,
      entries.map(entry => ({ ...entry, forget: forget(entry.acc) })),
    );
  }
}

/** Makes a new account. */
export class NewLoginInput extends skinned('NewLoginInputSkin', BasePanel) {
  protected override childrenCreated(): void {
    // A free name that the player may keep.
    this.ed_account.text = String(serverTime());
    this.btn_back.onTap(() => {
      facade().showSubView('LoginMediator', 'LOGIN_PANEL');
      this.hide();
    });
    this.btn_conform.onTap(oneAtATime(() => this.#register()));
  }

  async #register(): Promise<void> {
    const [account, password] = [this.ed_account.text, this.ed_password.text];
    if (!account || !password) return tell('请输入内容');
    if (!Utils.Http.checkStrLegal(account)) return;
    if (!(await GameMVC.loginPy.goHttpRegister(account, password))) return;
    tell('注册成功，自动登录中');
    this.hide();
  }
}
