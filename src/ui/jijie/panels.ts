import { BasePanel } from '../../app/BaseFull.ts';
import { facade } from '../../app/AppFacade.ts';
import { serverTime } from '../../data/calendar.ts';
import { confirm } from '../../app/confirm.ts';
import type { ApplyRecordVO, TeamMemberVO, TeamVO } from '../../data/vo/teams.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MathUtils } from '../../app/numbers.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Label } from '../../engine/text/Label.ts';
import { Tween } from '../../engine/tween.ts';
import { Component } from '../../engine/ui/Component.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { colors } from '../../data/display/colors.ts';
import { PlayerHeadFactory } from '../heads/heads.ts';
import { BaseItemFactory } from '../items/BaseItem.ts';
import { nameWithServer, TEAM_SIZE, type ICommonJiJieInterface } from './teams.ts';

const NAME_LENGTH = 7;
const SWAP = 250;
const SLOT_PITCH = 152;

const openCard = (playerId: number | undefined) =>
  facade().showSubView('FriendMediator', 'INFO', { playerId });

function askFirst(before: string, name = '', after: string, yes: () => void): void {
  const [plain, strong] = [colors.textSecond, colors.teal];
  confirm(
    [
      { text: before, style: { textColor: plain } },
      { text: ` ${name} `, style: { textColor: strong } },
      { text: after, style: { textColor: plain } },
    ],
    yes,
  );
}

interface HallRow {
  vo: TeamVO;
  opprCB: (row: CommonJiJieCenterItemRender) => void;
}

/** A team of the hall. */
export class CommonJiJieCenterItemRender extends skinned('CommonJiJieCenterItemSkin', ItemRenderer)<HallRow> {
  protected override childrenCreated(): void {
    super.childrenCreated();
    this.btn_oppr.onTap(() => this.data.opprCB(this));
    this.#heads.forEach((head, index) =>
      head.onTap(() => {
        const member = this.data.vo.members[index];
        if (member) openCard(member.baseInfo.playerId);
      }),
    );
  }

  changeEnable(canApply: boolean): void {
    this.btn_oppr.visible = canApply;
    this.gp_has_oppr.visible = !canApply;
  }

  protected override dataChanged(): void {
    const { vo } = this.data;
    this.changeEnable(true);
    this.lb_name.text = nameWithServer(vo.serverId, vo.name);
    this.item_fightCap.update(vo.fightCap);
    this.lb_time.visible = false;
    this.#heads.forEach((head, index) => {
      const member = vo.members[index];
      head.visible = Boolean(member);
      head.updateData({ vo: member?.baseInfo, showTag: Boolean(member?.isLeader) });
    });
  }

  get #heads() {
    return [this.cu_ph_1, this.cu_ph_2, this.cu_ph_3];
  }
}

/** The open teams of a mode. */
export abstract class CommonJiJieCenterPanel extends skinned('CommonJiJieCenterPanelSkin', BasePanel)<
  { showCreate?: boolean } | undefined
> {
  protected abstract readonly store: ICommonJiJieInterface;

  /** Opens the mode's panel of the own team. */
  protected abstract onShowMyTeam(): void;

  protected onViewCreated(): void {}
  protected onViewRemove(): void {}

  /** Stands above the name of a new team. */
  protected get createTips(): string {
    return '';
  }

  override perShow(): boolean {
    const isFree = !this.store.isInTeam();
    if (!isFree) this.onShowMyTeam();
    return isFree;
  }

  protected override childrenCreated(): void {
    super.childrenCreated();
    this.btn_create.onTap(() => this.showCreatePanel());
    this.btn_refresh.onTap(() =>
      this.store.Refresh(() => {
        tell('刷新成功');
        this.updateList();
      }),
    );
    this.btn_search.onTap(() => {
      const { text } = this.tf_input;
      if (!text) this.store.Refresh(() => this.updateList());
      else if (Utils.Http.checkStrLegal(text)) this.store.Search(text, () => this.updateList());
    });
    this.store.GetCenterTeam(() => this.updateList());
    this.onViewCreated();
  }

  override updateView(params?: { showCreate?: boolean }): void {
    super.updateView();
    if (this.store.isInTeam()) {
      this.hide();
      this.onShowMyTeam();
    }
    if (params?.showCreate) this.showCreatePanel();
    this.updateList();
  }

  override onDestroy(): void {
    this.onViewRemove();
  }

  showCreatePanel(): void {
    const doneCB = (name: string) =>
      this.store.Create(name, () => {
        this.hide();
        this.onShowMyTeam();
      });
    const defaultName = GameMVC.playerPy.playerInfoVO.name;
    const tips = this.createTips;
    PopUpManager.addPopUp({ obj: new CommonJiJieTeamCreatePanel({ defaultName, doneCB, tips }) });
  }

  updateList(): void {
    const rows = this.store.centerTeams.map(vo => ({
      vo,
      opprCB: (row: CommonJiJieCenterItemRender) => this.store.Apply(vo.id, () => row.changeEnable(false)),
    }));
    this.list_teams.show(CommonJiJieCenterItemRender, rows);
    this.gp_empty.visible = !rows.length;
  }
}

/** Names a new team. */
export class CommonJiJieTeamCreatePanel extends skinned('CommonJiJieTeamCreatePanelSkin', BasePanel) {
  constructor(
    private readonly params: { defaultName: string; doneCB: (name: string) => void; tips: string },
  ) {
    super();
  }

  protected override childrenCreated(): void {
    super.childrenCreated();
    const { defaultName, doneCB, tips } = this.params;
    this.tf_input.text = defaultName;
    this.lb_tips.text = tips;
    this.btn_create.onTap(() => {
      const name = (this.tf_input.text = this.tf_input.text.slice(0, NAME_LENGTH));
      if (!Utils.Http.checkStrLegal(name)) return;
      doneCB(name);
      this.hide();
    });
  }
}

/** A place in a team; with `acts` the leader can change it. */
export class CommonJiJieMyTeamPanelRender extends skinned('CommonJiJieMyTeamSlotSkin', Component) {
  vo: TeamMemberVO | undefined;
  #leads = false;
  #canKick = false;

  constructor(
    public index: number,
    acts?: {
      moveUp: (slot: CommonJiJieMyTeamPanelRender) => void;
      kick: (vo: TeamMemberVO) => void;
      invite: () => void;
    },
  ) {
    super();
    this.createParts();
    if (!acts) return;
    this.btn_oppr.onTap(() => acts.moveUp(this));
    this.btn_kick.onTap(() => this.vo && acts.kick(this.vo));
    this.btn_invite.onTap(acts.invite);
  }

  update(vo: TeamMemberVO | undefined, leads = this.#leads, canKick = this.#canKick): void {
    this.vo = vo;
    this.#leads = leads;
    this.#canKick = canKick;
    const info = vo?.baseInfo;
    this.lb_name.text = info ? nameWithServer(info.serverId, info.name) : '等待玩家加入';
    this.fightCap.update(info?.fightCap);
    this.fightCap.isPresent = Boolean(vo);
    this.img_tag.isPresent = Boolean(vo?.isLeader);
    this.btn_invite.visible = !vo;
    this.state = vo ? '' : 'free';
    this.changeOrder(this.index);
    this.gp_formation.removeAll();
    if (info?.playerId) void this.#showHeroes(info.playerId);
  }

  changeOrder(index: number): void {
    this.index = index;
    this.lb_index.text = index + 1;
    const isOther = this.vo && !GameMVC.loginPy.isSelf(this.vo.baseInfo.playerId);
    this.btn_oppr.isPresent = Boolean(this.vo) && this.#leads && index > 0;
    this.btn_kick.isPresent = Boolean(isOther) && this.#leads && this.#canKick;
  }

  async #showHeroes(playerId: number): Promise<void> {
    const found = await GameMVC.playerPy.publicInfos.get([playerId]);
    if (this.vo?.baseInfo.playerId !== playerId) return;
    this.gp_formation.removeAll();
    for (const { code } of found?.list[0]?.publicPlayer?.heroList.slice(0, 6) ?? []) {
      const icon = BaseItemFactory.create({ type: EEntityType.EEntityTypeHero, code });
      this.gp_formation.add(Object.assign(icon, { scaleX: 0.55, scaleY: 0.55 }));
    }
  }
}

/** The own team: its order, its members, and who may join. */
export abstract class CommonJiJieMyTeamPanel extends skinned('CommonJiJieMyTeamPanelSkin', BasePanel) {
  protected abstract readonly store: ICommonJiJieInterface;
  #slots: CommonJiJieMyTeamPanelRender[] = [];
  #swapping = false;
  #applications: CommonJiJieMyTeamApplyPanel | undefined;

  protected abstract onShowCenter(): void;
  protected abstract canKick(): boolean;
  protected abstract readonly Applications: new (closed: () => void) => CommonJiJieMyTeamApplyPanel;
  protected abstract inviteCallback(): void;
  protected onViewCreated(): void {}
  protected onViewRemove(): void {}

  override perShow(): boolean {
    const isIn = this.store.isInTeam();
    if (!isIn) this.onShowCenter();
    return isIn;
  }

  protected override childrenCreated(): void {
    super.childrenCreated();
    this.btn_switch.onTap(() => {
      const members = this.store.team.members.filter(({ isLeader }) => !isLeader);
      const doneCB = ({ baseInfo }: TeamMemberVO) =>
        this.store.SwitchLeader(baseInfo.playerId!, () => this.updateView());
      PopUpManager.addPopUp({ obj: new CommonJiJieMyTeamSwitchPanel({ members, doneCB }) });
    });
    this.btn_apply.onTap(() => {
      this.#applications = new this.Applications(() => this.updateView());
      PopUpManager.addPopUp({ obj: this.#applications });
    });
    this.btn_disband.onTap(() =>
      this.store.Quit(() => {
        this.hide();
        this.onShowCenter();
      }),
    );
    this.onViewCreated();
  }

  override updateView(): void {
    super.updateView();
    if (!this.store.isInTeam()) {
      this.blb_cap.text = '0';
      return this.hide();
    }
    const { team } = this.store;
    this.blb_cap.text = MathUtils.formatNumStyle2(team.fightCap);
    this.lb_id.text = `队伍ID:${team.id}`;
    const leads = this.store.amILeader();
    const isFull = team.members.length >= TEAM_SIZE;
    this.btn_switch.enabled = leads;
    // Whoever leads a full team can still refuse those who asked.
    this.btn_apply.enabled = leads;
    this.btn_apply.waits = isFull;
    if (!this.#slots.length) this.#makeSlots();
    for (const slot of this.#slots) slot.update(team.members[slot.index], leads, this.canKick());
    // Somebody else may have asked, or come.
    if (this.#applications?.isCreateComplete && this.#applications.stage) this.#applications.updateInfo();
  }

  override onDestroy(): void {
    this.onViewRemove();
  }

  /** A member changes places with the one above. */
  changeOrderAbove(slot: CommonJiJieMyTeamPanelRender): void {
    const upper = this.#slots.find(({ index }) => index === slot.index - 1);
    if (this.#swapping || !upper) return;
    this.#swapping = true;
    slot.gp_btns.visible = upper.gp_btns.visible = false;
    const [low, high] = [slot.y, upper.y];
    Tween.get(slot).to({ y: high }, SWAP, 'sineInOut');
    Tween.get(upper)
      .to({ y: low }, SWAP, 'sineInOut')
      .call(() => {
        this.#swapping = false;
        slot.gp_btns.visible = upper.gp_btns.visible = true;
        const { index } = slot;
        slot.changeOrder(upper.index);
        upper.changeOrder(index);
        const order = [...this.#slots]
          .sort((a, b) => a.y - b.y)
          .flatMap(({ vo }) => vo?.baseInfo.playerId ?? []);
        this.store.SaveFormation(order, () => this.updateView());
      });
  }

  #makeSlots(): void {
    this.#slots = Array.from({ length: TEAM_SIZE }, (_, index) => {
      const slot = new CommonJiJieMyTeamPanelRender(index, {
        moveUp: moved => this.changeOrderAbove(moved),
        kick: ({ baseInfo }) =>
          askFirst('是否将', baseInfo.name, '逐出队伍？', () =>
            this.store.Kick(baseInfo.playerId!, () => this.updateView()),
          ),
        invite: () => this.inviteCallback(),
      });
      return this.gp_team.add(Object.assign(slot, { y: index * SLOT_PITCH }));
    });
  }
}

interface ApplyRow {
  vo: ApplyRecordVO;
  opprCB: () => void;
}

class CommonJiJieMyTeamApplyRender extends skinned('CommonJiJieMyTeamApplySkin', ItemRenderer)<ApplyRow> {
  protected override childrenCreated(): void {
    super.childrenCreated();
    this.btn_oppr.label = '通 过';
    this.btn_oppr.onTap(() => this.data.opprCB());
    this.cu_ph_1.onTap(() => openCard(this.data.vo.member.baseInfo.playerId));
  }

  protected override dataChanged(): void {
    const { member, dt } = this.data.vo;
    const { baseInfo } = member;
    this.cu_ph_1.updateData({ vo: baseInfo });
    this.lb_name.text = nameWithServer(baseInfo.serverId, baseInfo.name, true);
    this.item_fightCap.update(baseInfo.fightCap);
    const since = Math.max(0, serverTime() - dt);
    this.lb_time.text = Utils.TimerManager.getTimeLeftDescBySecond(since);
  }
}

/** Who wants to join the own team. */
export abstract class CommonJiJieMyTeamApplyPanel extends skinned(
  'CommonJiJieMyTeamApplyPanelSkin',
  BasePanel,
) {
  protected abstract readonly store: ICommonJiJieInterface;

  constructor(private readonly closed?: () => void) {
    super();
  }

  /** Loads the applications. */
  protected abstract onFetch(cb: () => void): void;
  protected onViewCreated(): void {}
  protected onViewRemove(): void {}

  protected override childrenCreated(): void {
    super.childrenCreated();
    this.btn_dele.onTap(() =>
      this.store.Refuse(0, () => {
        this.store.applyRecords.length = 0;
        this.updateInfo();
      }),
    );
    this.onFetch(() => this.updateInfo());
    this.onViewCreated();
  }

  override onDestroy(): void {
    this.onViewRemove();
    this.closed?.();
  }

  /** Those that can be accepted. */
  protected get records(): ApplyRecordVO[] {
    return this.store.applyRecords;
  }

  updateInfo(): void {
    const { store } = this;
    if (!store.isInTeam()) {
      this.lb_count.text = '0';
      return tell('暂无队伍信息');
    }
    this.lb_count.text = `请求信息:${store.applyRecords.length}`;
    const rows = this.records.map(vo => ({ vo, opprCB: () => this.#agree(vo) }));
    this.list_apply.show(CommonJiJieMyTeamApplyRender, rows);
    this.gp_empty.visible = !rows.length;
  }

  #agree(vo: ApplyRecordVO): Promise<void> {
    const { store } = this;
    const { playerId } = vo.member.baseInfo;
    return store.Agree(playerId!, () => {
      store.applyRecords = store.applyRecords.filter(({ member }) => member.baseInfo.playerId !== playerId);
      this.updateInfo();
    });
  }
}

/** Makes another member the leader. */
export class CommonJiJieMyTeamSwitchPanel extends skinned('CommonJiJieMyTeamSwitchPanelSkin', BasePanel) {
  constructor(
    private readonly params: { members: readonly TeamMemberVO[]; doneCB: (member: TeamMemberVO) => void },
  ) {
    super();
  }

  protected override childrenCreated(): void {
    super.childrenCreated();
    for (const member of this.params.members) {
      const { baseInfo } = member;
      const choose = () =>
        askFirst('是否将队长转让给', baseInfo.name, '？', () => {
          this.hide();
          this.params.doneCB(member);
        });
      this.gp_heads.add(PlayerHeadFactory.create({ vo: baseInfo, tapEvent: choose }));
      const name = Object.assign(new Label(), {
        text: baseInfo.name,
        size: 20,
        width: 130,
        textAlign: 'center',
      });
      this.gp_names.add(name);
    }
  }
}
