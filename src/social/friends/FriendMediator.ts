import { BaseMediator } from '../../app/BaseMediator.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { pushGroup } from '../../app/pushGroup.ts';
import { tell } from '../../app/tell.ts';
import { TAB_VIEW } from './FriendPy.ts';
import { FriendUI } from './FriendUI.ts';
import { inviteFriends } from './InviteFriendView.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { PlayerCard } from './PlayerCard.ts';

export const FriendProcessor = pushGroup({
  'friend.NewRequestP': ({ requestInfo }) => {
    if (!requestInfo) return;
    tell(`${requestInfo.baseInfo?.name ?? ''}已申请添加好友`);
    GameMVC.friendPy.updateFriendList([requestInfo], TAB_VIEW.APPLY);
  },
  'friend.AgreeRequestP': ({ friendInfo }) => {
    if (friendInfo) GameMVC.friendPy.updateFriendList([friendInfo]);
    void GameMVC.friendPy.getRequestList();
  },
  'friend.DelFriendP': ({ friendId = 0 }) => GameMVC.friendPy.deleteFriendListByIds([friendId]),
  'friend.OperateFriendGoodP': ({ newRecord }) => GameMVC.friendPy.receiveGift(newRecord),
  'friend.FriendInfoP': ({ friendList, requestList }) => {
    const { friendPy } = GameMVC;
    friendPy.friendList.clear();
    friendPy.requestList.clear();
    friendPy.updateFriendList(friendList);
    friendPy.updateFriendList(requestList, TAB_VIEW.APPLY);
    void friendPy.getGiftMsg();
  },
});

/** Friends, and the card of any other player. */
export class FriendMediator extends BaseMediator {
  static readonly N = 'FriendMediator';
  static readonly SV = { MAIN: 1, INFO: 2 } as const;
  static readonly VIEWS = {
    MAIN: FriendUI,
    INFO: PlayerCard,
  };

  readonly inviteFriends = inviteFriends;

  override readonly interests = {
    [CN.LOGIN_FINAL_DONE]: () => {
      GameMVC.friendPy.getInitListInfo();
      void GameMVC.friendPy.getblacklist();
    },
    [CN.FRIEND_LIST_UPDATE]: (change: { updateIndex: number }) => {
      this.updateView(FriendMediator.SV.MAIN, change);
      this.createdView<PlayerCard>(FriendMediator.SV.INFO)?.updateButtons();
    },
    [CN.FRIEND_GIFT_UPDATE]: () => this.getSubView<FriendUI>(FriendMediator.SV.MAIN)?.updateGiftData(),
    [CN.GENERAL_PASS_DAY]: () => void GameMVC.friendPy.getFriendList(),
  };

  constructor() {
    super(FriendMediator.N);
    MainJumpConfig.registerViews(MODULE.Friend, FriendMediator, 'MAIN');
    NoticeManager.setChildType(NT.FRIEND, [NT.FRIEND_APPLY, NT.FRIEND_GIFT]);
  }
}
