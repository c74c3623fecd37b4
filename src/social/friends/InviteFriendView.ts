import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MathUtils } from '../../app/numbers.ts';
import { oneAtATime } from '../../app/oneAtATime.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { Config } from '../../data/Config.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { EChatChannelType, EChatJumpType, EChatSendCheckType } from '../../data/enums/social.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { seenText } from './FriendUI.ts';

interface Entry {
  playerId: number;
  name: string;
  avatar: string;
  level: number;
  fightCap: number;
  /** Server seconds; 0: online. */
  offlineTime: number;
  vipLevel: number;
  invited?: boolean;
}

interface InviteParams {
  moduleId: number;
  filter?: ((entry: Entry) => boolean) | undefined;
  /** False if no invitation is on its way. */
  inviteCallback: (playerId: number) => Promise<boolean>;
}

class InviteFriendViewItem extends skinned('InviteFriendViewItemSkin', ItemRenderer) {
  protected override childrenCreated(): void {
    this.btn_invite.onTap(oneAtATime(() => this.#invite()));
  }

  async #invite(): Promise<void> {
    const { entry, invite } = this.data as { entry: Entry; invite: InviteParams['inviteCallback'] };
    if (entry.invited) return tell('已邀请');
    if (entry.offlineTime) return tell('无法邀请离线玩家');
    if (!(await invite(entry.playerId))) return;
    entry.invited = true;
    this.dataChanged();
  }

  protected override dataChanged(): void {
    const { entry } = this.data as { entry: Entry };
    this.head.updateData({ vo: entry });
    this.lb_name.text = entry.name;
    this.lb_power.text = `战力 ${MathUtils.formatNumStyle2(entry.fightCap)}`;
    this.lb_time.text = seenText(entry.offlineTime);
    this.btn_invite.label = entry.invited ? '已邀请' : '邀请';
  }
}

const tabs = [
  { title: '好友列表', label: '好友' },
  { title: '公会好友', label: '公会' },
] as const;

/** Friends and guild members who may join a team or a room. */
class InviteFriendView extends skinned('InviteFriendViewSkin', BasePanel) {
  #tab = 0;

  constructor(private readonly params: InviteParams) {
    super();
  }

  protected override childrenCreated(): void {
    this.tabbar.dataProvider = tabs.map(({ label }) => label);
    this.tabbar.onItemTap((_label, index) => this.#show(index));
    const redraw = () => this.stage && this.#show(this.#tab);
    void GameMVC.friendPy.getFriendList().then(redraw);
    if (GameMVC.guildPy.isInGuild()) void GameMVC.guildPy.getMemberListReq(false).then(redraw);
    this.#show(0);
  }

  #show(tab: number): void {
    this.#tab = tab;
    const { moduleId, filter = () => true, inviteCallback: invite } = this.params;
    this.commonDaTanKuang.title = tabs[tab]!.title;
    const invited = GameMVC.friendPy.getInviteHistory(moduleId);
    const entries = (tab === 0 ? friends() : members())
      .filter(filter)
      .map(entry => ({ ...entry, invited: invited.includes(entry.playerId) }))
      .sort((a, b) => a.offlineTime - b.offlineTime);
    this.list_friends.show(
      InviteFriendViewItem,
      entries.map(entry => ({ entry, invite })),
    );
    this.lb_empty.visible = !entries.length;
  }
}

interface Invitation {
  moduleId: number;
  /** Row of the broadcast table with what the friend reads. */
  words: number;
  /** What the friend taps, and the room or team that it leads into. */
  link: string;
  id: number | undefined;
  /** What else the words name, between the player and the link. */
  details?: readonly number[];
  filter?: InviteParams['filter'];
  /** Tells the player itself why not. */
  mayInvite?: (playerId: number) => Promise<boolean>;
}

/** Lets the player choose friends and guild members, who each get a link. */
export function inviteFriends(invitation: Invitation): void {
  const { moduleId, words, link, id, details = [], filter, mayInvite } = invitation;
  const { friendPy, mainPy, playerPy } = GameMVC;
  const { name, playerId: own } = playerPy.playerInfoVO;
  const links = [
    [EChatJumpType.ShowInfo, name, own, EEntityType.EEntityTypePlayer],
    ...details.map(detail => [EChatJumpType.ShowInfo, String(detail)]),
    [EChatJumpType.JumpModule, link, id, moduleId],
  ];
  const inviteCallback = async (playerId: number) => {
    if (mayInvite && !(await mayInvite(playerId))) return false;
    await mainPy.addPrivatePlayer(playerId);
    const isSent = await mainPy.SendMessage(
      EChatChannelType.EChatChannelTypePrivate,
      Config.broadcastConfig()[words]?.content ?? '',
      playerId,
      EChatSendCheckType.None,
      JSON.stringify(links),
      true,
    );
    if (isSent) friendPy.addInviteHistory(moduleId, playerId);
    return isSent;
  };
  PopUpManager.addPopUp({ obj: new InviteFriendView({ moduleId, inviteCallback, filter }) });
}

const friends = (): Entry[] =>
  [...GameMVC.friendPy.friendList.values()].map(vo => ({
    playerId: vo.friendId,
    name: vo.friendName,
    avatar: vo.friendAvatar,
    level: vo.friendLevel,
    fightCap: vo.friendPower,
    offlineTime: vo.lastOnlineTime,
    vipLevel: vo.vipLevel,
  }));

/** The list of a guild that the player has left is still held. */
const members = (): Entry[] =>
  (GameMVC.guildPy.isInGuild() ? GameMVC.guildPy.memberList : [])
    .map(({ baseInfo }) => baseInfo as Entry)
    .filter(({ playerId }) => !GameMVC.loginPy.isSelf(playerId));
