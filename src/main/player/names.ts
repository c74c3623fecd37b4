import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { oneAtATime } from '../../app/oneAtATime.ts';
import { ResourceUtils } from '../../app/ResourceUtils.ts';
import { tell } from '../../app/tell.ts';
import { isXYX, Utils } from '../../app/Utils.ts';
import { constant } from '../../data/Config.ts';
import { SWITCH } from '../../data/enums/SWITCH.ts';
import { GeneralConfig } from '../../app/GeneralConfig.ts';
import { skinned } from '../../engine/skin/skinned.ts';

const forbidden = /[^\u4e00-\u9fa5a-zA-Z0-9]/g;

/** The first name is free; later ones cost a card, or diamonds. */
export class ChangeRoleNamePanel extends skinned('ModifyRoleNameSkin', BasePanel) {
  protected override childrenCreated(): void {
    const { playerPy, loginPy, backpackPy } = GameMVC;
    const roll = () => (this.edt_name.text = playerPy.getRandomName());
    roll();
    this.edt_name.maxChars = 12;
    this.btn_random.onTap(roll);
    this.btn_cancel.onTap(() => this.hide());
    this.btn_confirm.onTap(oneAtATime(() => this.#confirm()));
    this.btn_platform.isPresent = isXYX() && !Utils.SDKMgr.getPerformConfig(SWITCH.CloseAuthorize);
    this.btn_platform.onTap(() => {
      const cb = ({ nickName = '' }: { nickName?: string } = {}) => {
        if (this.stage) this.edt_name.text = nickName.replace(forbidden, '');
      };
      MainJumpConfig.jumpTo('XYX_USERINFO', false, { cb });
    });
    // Everybody needs a first name.
    this.gp_cost.isPresent = this.btn_cancel.isPresent = loginPy.loginGameVO.isCreated;
    const [card, money] = constant('ChangeNameExpense') ?? [[], []];
    const [price] = backpackPy.checkEnough(card) ? card : money;
    if (!price) return;
    this.img_cost.source = ResourceUtils.png(GeneralConfig.getEntityConfigByCode(price[0], price[1])?.icon);
    this.lb_cost.text = `x${price[2]}`;
  }

  #confirm(): Promise<void> | void {
    const { playerPy } = GameMVC;
    const entered = this.edt_name.text;
    if (!entered) return tell('请输入角色名字');
    const name = entered.replace(forbidden, '');
    if (name !== entered && !Utils.SDKMgr.getPerformConfig(SWITCH.RenameReplaceLegal))
      return tell('不能包含特殊字符');
    if (!name) return;
    if (name === playerPy.playerInfoVO.name) return tell('该名称已存在');
    return playerPy.changeName(name);
  }
}

interface Query {
  cb?: (answer: unknown) => void;
}

/** On some hosts the platform tells name and picture only after a tap on its own button. */
export class XYXUserInfoView extends skinned('XYXUserInfoViewSkin', BasePanel)<Query> {
  override updateView(params: Query = {}): void {
    super.updateView(params);
    Utils.SDKMgr.cmd({ type: 'GetOpenData' }, answer => {
      if (!this.stage) return;
      params.cb?.(answer);
      this.hide();
    });
  }

  override onDestroy(): void {
    Utils.SDKMgr.cmd({ type: 'HideUserBtn' });
  }
}
