import { showHeroes } from '../heroes/showHeroes.ts';
import { asking } from '../../app/asking.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { confirm } from '../../app/confirm.ts';
import type { TeamMemberVO } from '../../data/vo/teams.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MathUtils } from '../../app/numbers.ts';
import { oneAtATime } from '../../app/oneAtATime.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Label } from '../../engine/text/Label.ts';
import { Tween } from '../../engine/tween.ts';
import { Component } from '../../engine/ui/Component.ts';
import { colors } from '../../data/display/colors.ts';
import { PlayerHeadFactory } from '../heads/heads.ts';
import type { CommonJiJieMyTeamApplyPanel } from './applications.ts';
import { nameWithServer, TEAM_SIZE, type ICommonJiJieInterface } from './teams.ts';

const SWAP = 250;
const SLOT_PITCH = 152;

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
    const found = await GameMVC.playerPy.publicInfos.get(playerId);
    if (this.vo?.baseInfo.playerId !== playerId) return;
    const heroes = found?.publicPlayer?.heroList.slice(0, 6) ?? [];
    showHeroes(
      this.gp_formation,
      heroes.map(({ code = 0 }) => code),
      0.7,
      true,
    );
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
  protected abstract inviteCallback(): Promise<void> | void;
  protected onViewCreated(): void {}
  protected onViewRemove(): void {}

  override perShow(): boolean {
    const isIn = this.store.isInTeam();
    if (!isIn) this.onShowCenter();
    return isIn;
  }

  protected override childrenCreated(): void {
    this.btn_switch.onTap(() => {
      const members = this.store.team.members.filter(({ isLeader }) => !isLeader);
      const doneCB = ({ baseInfo }: TeamMemberVO) =>
        this.#change(this.store.SwitchLeader(baseInfo.playerId!));
      PopUpManager.addPopUp({ obj: new CommonJiJieMyTeamSwitchPanel({ members, doneCB }) });
    });
    this.btn_apply.onTap(() => {
      this.#applications = new this.Applications(() => this.updateView());
      PopUpManager.addPopUp({ obj: this.#applications });
    });
    const showCenter = () => {
      this.hide();
      this.onShowCenter();
    };
    this.btn_disband.onTap(asking(() => this.store.Quit(), showCenter));
    this.onViewCreated();
  }

  override updateView(): void {
    super.updateView();
    if (!this.store.isInTeam()) {
      this.blb_cap.text = '0';
      if (this.#applications?.stage) this.#applications.hide();
      return this.hide();
    }
    const { team } = this.store;
    this.blb_cap.text = MathUtils.formatNumStyle2(team.fightCap);
    this.lb_id.text = `队伍ID:${team.id}`;
    const leads = this.store.amILeader();
    const isFull = team.members.length >= TEAM_SIZE;
    this.btn_switch.enabled = leads && team.members.length > 1;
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
        // If it is refused, the old order comes back.
        void this.store.SaveFormation(order).then(() => this.stage && this.updateView());
      });
  }

  async #change(asked: Promise<boolean>): Promise<void> {
    if (await asked) this.updateView();
  }

  #makeSlots(): void {
    const invite = oneAtATime(() => this.inviteCallback());
    this.#slots = Array.from({ length: TEAM_SIZE }, (_, index) => {
      const slot = new CommonJiJieMyTeamPanelRender(index, {
        moveUp: moved => this.changeOrderAbove(moved),
        kick: ({ baseInfo }) =>
          askFirst('是否将', baseInfo.name, '逐出队伍？', () =>
            this.#change(this.store.Kick(baseInfo.playerId!)),
          ),
        invite,
      });
      return this.gp_team.add(Object.assign(slot, { y: index * SLOT_PITCH }));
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
