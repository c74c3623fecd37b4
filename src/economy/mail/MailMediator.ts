import { BaseMediator } from '../../app/BaseMediator.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { pushGroup } from '../../app/pushGroup.ts';
import { Utils } from '../../app/Utils.ts';
import { MailInfo } from './MailInfo.ts';
import { MailUI } from './MailUI.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import './VIPMail.ts';

export const MailProcessor = pushGroup({
  'mail.NewMailP': ({ newMail }) => newMail && GameMVC.mailPy.updateMailList([newMail]),
  'mail.AutoDelMailP': ({ delList }) => GameMVC.mailPy.deleteMail(delList),
});

export class MailMediator extends BaseMediator {
  static readonly N = 'MailMediator';
  static readonly SV = { MAIN: 1, INFO: 2 } as const;
  static readonly VIEWS = {
    MAIN: MailUI,
    INFO: MailInfo,
  };

  override readonly interests = {
    [CN.LOGIN_FINAL_DONE]: () => void GameMVC.mailPy.getMailList(),
    // Their days are counted down.
    [CN.GENERAL_PASS_DAY]: () => this.updateView(MailMediator.SV.MAIN),
    [CN.MAIL_UPDATE]: () => {
      this.updateView(MailMediator.SV.MAIN);
      Utils.MsgUtils.addVipMailHead(GameMVC.mailPy.get96Mail());
    },
    [CN.MAIL_CLOSE_MAIN]: () => this.hideAllSubView(false),
  };

  constructor() {
    super(MailMediator.N);
    MainJumpConfig.registerViews(MODULE.Mail, MailMediator, 'MAIN');
  }
}
