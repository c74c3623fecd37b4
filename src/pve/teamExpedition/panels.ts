import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { tell } from '../../app/tell.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import type { ApplyRecordVO } from '../../data/vo/teams.ts';
import { CommonJiJieMyTeamApplyPanel } from '../../ui/jijie/applications.ts';
import { CommonJiJieCenterItemRender, CommonJiJieCenterPanel } from '../../ui/jijie/hall.ts';
import { CommonJiJieMyTeamPanel } from '../../ui/jijie/ownTeam.ts';
import { numbersOf, titleOf } from './sections.ts';

const moduleId = MODULE.TeamExpedition;
/** Row of the broadcast table. */
const INVITATION = 26;

/** Names the section that the team is formed for; the search doesn't tell it. */
class TeamExpeJiJieCenterItemRender extends CommonJiJieCenterItemRender {
  protected override dataChanged(): void {
    super.dataChanged();
    const title = titleOf(this.data.vo.otherInfo['sectionId']);
    this.lb_time.visible = Boolean(title);
    this.lb_time.text = title;
  }
}

export class TeamExpeJiJieCenterPanel extends CommonJiJieCenterPanel {
  protected override readonly store = GameMVC.teamExpePy;
  protected override readonly Item = TeamExpeJiJieCenterItemRender;

  protected override get createTips(): string {
    return `创建 ${titleOf(this.store.nextSection.id)} 的队伍，\n给你的队伍起个名字吧`;
  }

  protected override onShowMyTeam(): void {
    facade().showSubView('TeamExpeMediator', 'JIJIE_MY_TEAM');
  }
}

class TeamExpeJiJieMyTeamApplyPanel extends CommonJiJieMyTeamApplyPanel {
  protected override readonly store = GameMVC.teamExpePy;

  protected override onFetch(): Promise<void> {
    return this.store.GetApplyRecord();
  }

  /** The server tells who may come; some have come meanwhile. */
  protected override get records(): ApplyRecordVO[] {
    const { store } = this;
    const idOf = ({ member }: ApplyRecordVO) => member.baseInfo.playerId!;
    store.updateApplyRecord(
      store.applyRecords.filter(record => store.invitePlayerIds.includes(idOf(record))),
    );
    const members = store.team.members.map(({ baseInfo }) => baseInfo.playerId);
    return store.applyRecords.filter(record => !members.includes(idOf(record)));
  }
}

export class TeamExpeJiJieMyTeamPanel extends CommonJiJieMyTeamPanel {
  protected override readonly store = GameMVC.teamExpePy;
  protected override readonly Applications = TeamExpeJiJieMyTeamApplyPanel;

  protected override canKick(): boolean {
    return true;
  }

  protected override onViewCreated(): void {
    const place = { percentX: 0.8, percentY: 0.02 };
    NoticeManager.addNoticeListenerAtParent(NT.TEAM_EXPE_APPLY_BTN, this.btn_apply, this, place);
  }

  override updateView(): void {
    super.updateView();
    const title = titleOf(this.store.info?.teamInfo.sectionId);
    if (title) this.cu_dtc.title = title;
    NoticeManager.updateNotice(NT.TEAM_EXPE_APPLY_BTN);
  }

  protected override onShowCenter(): void {
    facade().showSubView('TeamExpeMediator', 'JIJIE_CENTER');
  }

  protected override async inviteCallback(): Promise<void> {
    const { friendPy, friendMed, guildPy } = GameMVC;
    const isInGuild = guildPy.isInGuild();
    await Promise.all([friendPy.getFriendList(), isInGuild && guildPy.getMemberListReq(false)]);
    const members = isInGuild ? guildPy.memberList.map(({ baseInfo }) => baseInfo?.playerId ?? 0) : [];
    const allowed = await this.store.GetInviteFriendIds([...friendPy.friendList.keys(), ...members]);
    if (!allowed || !this.stage) return;
    friendMed.inviteFriends({
      moduleId,
      words: INVITATION,
      details: numbersOf(this.store.info!.teamInfo.sectionId),
      link: '<<点击入队',
      id: this.store.team.id,
      filter: ({ playerId }) => allowed.includes(playerId),
      mayInvite: playerId => this.#mayInvite(playerId),
    });
  }

  async #mayInvite(playerId: number): Promise<boolean> {
    if (this.store.team.members.some(({ baseInfo }) => baseInfo.playerId === playerId)) {
      tell('该好友已经在队伍里面了');
      return false;
    }
    const info = await this.store.GetPlayerTeamExpeditionInfo(playerId);
    if (info && !info.sectionId) tell('高通关数队长不能邀请低通关数好友玩家');
    return Boolean(info?.sectionId);
  }
}
