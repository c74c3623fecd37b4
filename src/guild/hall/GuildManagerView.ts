/*
 * Shows the guild's members and notice, and offers the daily sign-in, the invitation, the way out
 * and, to managers, the tools for running the guild. Handlers are attached once in
 * childrenCreated; what depends on the guild's state is set in updateView, which can run again
 * whenever that state changes. The waiting times are also refreshed once a second. Requests go
 * through the guild's proxy, and after each wait the hall checks that it is still on the stage
 * before it touches its parts.
 */
import { facade } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { confirm } from '../../app/confirm.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { BTN_ICON_NOTICE_POS } from '../../data/display/screens.ts';
import { EGuildOperationType } from '../../data/enums/guild.ts';
import { SWITCH } from '../../data/enums/SWITCH.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import type { guild } from '../../gen/messages.ts';
import { membersText, noticeText } from '../texts.ts';
import { GuildModifyName } from './GuildModifyName.ts';
import { invitationWait, invite } from './invitation.ts';
import { MemberItemRender } from './MemberItemRender.ts';
import { GuildModifyChooseView, GuildModifyView } from './notices.ts';

const DAY_END = [23, 59, 59];

/** The guild hall: who is in the guild, and what its managers decide. */
export class GuildManagerView extends skinned('GuildManagerSkin', BasePanel) {
  protected override childrenCreated(): void {
    const { guildPy } = GameMVC;
    // Returns a handler that builds a new panel at each tap, so a panel starts from the current
    // state and not from its last use.
    const pop = (Panel: new () => BasePanel) => () => PopUpManager.addPopUp({ obj: new Panel() });
    // Channels may let guilds choose their notice from a list only.
    this.btn_notice.onTap(
      pop(Utils.SDKMgr.getPerformConfig(SWITCH.GuildPost) ? GuildModifyChooseView : GuildModifyView),
    );
    this.btn_rename.onTap(pop(GuildModifyName));
    this.tool_apply.button.onTap(() => {
      // The request isn't waited for: the view opens at once with the applicants known so far.
      void guildPy.getApplyListReq();
      facade().showSubView('GuildMediator', 'GUILD_APPLY_VIEW');
    });
    this.tool_signin.button.onTap(() => this.#signIn());
    // invite also resolves when nothing was sent; the recount does no harm then. The hall may have
    // closed in the meantime, hence the look at the stage.
    this.tool_invite.button.onTap(() => invite().then(() => this.stage && this.#countDown()));
    this.tool_quit.button.onTap(askToQuit);
    for (const [id, { button }] of [
      [NT.GUILD_APPLY, this.tool_apply],
      [NT.GUILD_SIGNIN, this.tool_signin],
    ] as const)
      NoticeManager.addNoticeListenerAtParent(id, button, this, BTN_ICON_NOTICE_POS);
    // Both waits run down with the clock and not with any message, so they have to be polled.
    this.repeat(1000, () => this.#countDown());
  }

  override updateView(): void {
    super.updateView();
    const { guildPy } = GameMVC;
    const { memberList, guildDetail, isManager } = guildPy;
    this.gp_head.update();
    // Set at each update, because the player's position can change while the hall is open.
    this.btn_notice.isPresent = this.btn_rename.isPresent = isManager;
    this.tool_apply.isPresent = this.tool_invite.isPresent = isManager;
    // The notice ends 214 points from the right edge when managers' buttons stand beside it, and
    // otherwise runs on to 20.
    this.lb_notice.right = isManager ? 214 : 20;
    this.lb_notice.text = noticeText(guildDetail?.notice);
    this.list_members.show(MemberItemRender, memberList);
    // Counts the members actually listed, so the number fits the rows below it.
    this.lb_members.text = membersText({ num: memberList.length, level: guildDetail?.level ?? 0 });
    // Without this the tools would show an old wait for up to a second.
    this.#countDown();
  }

  #countDown(): void {
    // A wait of 0 or less makes the tool usable again. Only a player who has signed in waits,
    // until the end of the day.
    this.tool_signin.wait(GameMVC.guildPy.hasSignedIn ? Utils.TimerManager.getLeftTime(DAY_END) : 0);
    this.tool_invite.wait(invitationWait());
  }

  async #signIn(): Promise<void> {
    const { guildPy } = GameMVC;
    // Stops a second sign-in before it reaches the server. Without a reply nothing is celebrated,
    // and the player can try again.
    if (guildPy.hasSignedIn) return tell('已签到');
    const reply = await guildPy.GuildDevote();
    if (reply) void this.#celebrate(reply);
  }

  /** Coins go from the button to the guild's chest; then the reward shows. */
  async #celebrate({ clientReward }: guild.GuildDevoteR): Promise<void> {
    // A closed hall skips both effects, but the reward below is handled all the same.
    if (this.stage) {
      this.updateView();
      const { DragonBoneTools } = Utils;
      const parent = this.tool_signin.button;
      await DragonBoneTools.playOnce({
        effectName: 'common_gonghuiqiandao_1',
        parent,
        scaleX: 1.25,
        scaleY: 1.25,
      });
      // Checked again, since the player may have closed the hall while the first effect was
      // playing.
      if (this.stage)
        await DragonBoneTools.playOnce({
          effectName: 'common_gonghuiqiandao_2',
          parent: this.gp_head,
          x: 55,
        });
    }
    GameMVC.backpackPy.handleClientReward(clientReward);
  }
}

const quitWarning = [
  '（退会不影响个人贡献值）',
  '1.退会将清空您在本公会的历史贡献',
  '2.退会后1小时内无法加入',
  '3.退会后若公会无剩余成员将会解散',
].join('\n');

function askToQuit(): void {
  confirm(quitWarning, async () => {
    // Leaves for the other screen only if the proxy reports success; after a failure the player
    // stays in the hall.
    if (await GameMVC.guildPy.operationReq(EGuildOperationType.Quit)) MainJumpConfig.jumpTo('GUAJI');
  });
}
