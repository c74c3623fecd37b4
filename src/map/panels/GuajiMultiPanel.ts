import { facade } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { serverTime } from '../../data/calendar.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { HELP_CONST } from '../../data/display/help.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { registerClass } from '../../engine/classes.ts';
import { format } from '../../engine/json.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import type { riskMulti } from '../../gen/messages.ts';
import { HelpDialog } from '../../ui/dialogs/HelpDialog.ts';

const HOUR = 3600;
const INVITATION = 49;

function chooseFriend(): void {
  const { riskMultiRoomInfo: room } = GameMVC.guajiPy.room;
  if (!room.amIOwner()) return tell('房主才能发起邀请');
  const { level } = GameMVC.playerPy.playerInfoVO;
  GameMVC.friendMed.inviteFriends({
    moduleId: MODULE.RiskMulti,
    words: INVITATION,
    link: '<<点击加入',
    id: room.id,
    filter: friend => friend.level < level,
  });
}

/** Somebody in the room, or a free place. */
export class MultiSlot extends skinned('GuajiMultiPanel_Item', Component) {
  #member: riskMulti.SMultiPlayer | undefined;

  constructor() {
    super();
    this.createParts();
    this.btn_invite.onTap(chooseFriend);
    this.btn_quit.onTap(async () => {
      if (await GameMVC.guajiPy.room.RiskMultiCommand('QuitRoom'))
        facade().hideSubView('GuajiMediator', 'MULTI');
    });
  }

  update(member: riskMulti.SMultiPlayer | undefined): void {
    this.#member = member;
    const info = member?.baseInfo;
    const isOwner = info?.playerId === GameMVC.guajiPy.room.riskMultiRoomInfo.ownerId;
    this.head.visible = Boolean(info);
    if (info) this.head.updateData({ vo: info });
    this.lb_name.text = info?.name;
    this.btn_invite.visible = !info;
    this.state = info ? '' : 'free';
    this.gp_bottom.visible = Boolean(info) && !isOwner;
    this.btn_quit.visible = GameMVC.loginPy.isSelf(info?.playerId);
    this.countDown();
  }

  countDown(): void {
    if (!this.gp_bottom.visible) return;
    const { stay } = GameMVC.guajiPy.room.riskMultiConstV;
    const left = stay + (this.#member?.dt ?? 0) - serverTime();
    this.lb_time.text = left > 0 ? Utils.TimerManager.getFormatBySecond1(left) : '';
  }
}
registerClass('MultiSlot', MultiSlot);

/** Those who explore together earn more. */
export class GuajiMultiPanel extends skinned('GuajiMultiPanelSkin', BasePanel) {
  protected override childrenCreated(): void {
    this.btn_help.onTap(() => {
      const [, level = 1] = readCell(Config.unlockConfig(MODULE.RiskMulti)?.condition);
      const hours = Math.floor(GameMVC.guajiPy.room.riskMultiConstV.stay / HOUR);
      const text = format(HELP_CONST[MODULE.RiskMulti]!.content, [level, hours]);
      PopUpManager.addPopUp({ obj: new HelpDialog({ text }) });
    });
    this.repeat(1000, () => {
      for (const slot of this.#slots) slot.countDown();
    });
    void GameMVC.guajiPy.room.RiskMultiCommand('GetRoomInfo');
  }

  override updateView(): void {
    super.updateView();
    const { gain, members } = GameMVC.guajiPy.room.riskMultiRoomInfo;
    this.lb_gain.text = `${members.length > 1 ? Math.floor(gain / 10) : 0}%`;
    this.#slots.forEach((slot, index) => slot.update(members.find(({ pos }) => pos === index + 1)));
    const isThere = members.some(({ baseInfo }) => GameMVC.loginPy.isSelf(baseInfo?.playerId));
    if (!members.length || isThere) return;
    tell('你已不在房间了');
    this.hide();
  }

  get #slots(): MultiSlot[] {
    return [this.slot_1, this.slot_2, this.slot_3, this.slot_4, this.slot_5];
  }
}
