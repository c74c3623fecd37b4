import { BasePanel } from '../../app/BaseFull.ts';
import { facade } from '../../app/AppFacade.ts';
import { serverTime } from '../../data/calendar.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { NT } from '../../app/NT.ts';
import { MathUtils } from '../../app/numbers.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { constant } from '../../data/Config.ts';
import { EFriendType, FriendGoodOperationType } from '../../data/enums/social.ts';
import { Ev } from '../../engine/events.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { dotTabs } from '../../ui/frames/tabDots.ts';
import { pointsOfGift, TAB_VIEW, type FriendVO } from './FriendPy.ts';

/** When they were last seen. */
export const seenText = (lastOnlineTime: number): string => {
  const { TimerManager } = Utils;
  return TimerManager.getOfflineDescBySecond(lastOnlineTime ? serverTime() - lastOnlineTime : 0);
};

/** Online first, then the last who left, then the strongest. */
export const byPresence = (a: FriendVO, b: FriendVO): number =>
  Number(a.lastOnlineTime > 0) - Number(b.lastOnlineTime > 0) ||
  b.lastOnlineTime - a.lastOnlineTime ||
  b.friendPower - a.friendPower;

export const headOf = (vo: FriendVO) => ({
  avatar: vo.friendAvatar,
  level: vo.friendLevel,
  frame: vo.frame,
  vipLevel: vo.vipLevel,
});

interface Row {
  vo: FriendVO;
  tab: number;
}

class FriendItem extends skinned('FriendItemSkin', ItemRenderer) {
  protected override childrenCreated(): void {
    const { friendPy, playerPy } = GameMVC;
    const { GetOperation, GiveOperation } = FriendGoodOperationType;
    const id = () => (this.data as Row).vo.friendId;
    const gift = (operationType: number, text: string) =>
      friendPy.OperateFriendGift({ friendId: id(), operationType }).then(done => done && tell(text));
    this.head.addTapEvent(() => facade().showSubView('FriendMediator', 'INFO', { playerId: id() }));
    this.btn_fight.onTap(() => playerPy.ChallengePlayer(id()));
    this.btn_get.onTap(() => gift(GetOperation, '领取成功'));
    this.btn_give.onTap(() => gift(GiveOperation, '赠送成功!'));
    this.btn_agree.onTap(() => friendPy.agreeRequest({ friendId: id() }));
    this.btn_reject.onTap(() => friendPy.rejectRequest({ friendId: id() }));
    this.btn_add.onTap(() => friendPy.addFriend({ friendId: id() }, TAB_VIEW.SEARCH));
    this.btn_release.onTap(() => friendPy.TickOutBlackList(id()));
  }

  protected override dataChanged(): void {
    const { vo, tab } = this.data as Row;
    const { friendPy } = GameMVC;
    this.head.updateData({ vo: headOf(vo) });
    this.lb_name.text = vo.friendName;
    this.lb_power.text = `战力 ${MathUtils.formatNumStyle2(vo.friendPower)}`;
    this.lb_time.text = seenText(vo.lastOnlineTime);
    // Whoever was found by a search may be a friend, too.
    const friend = tab === TAB_VIEW.BLACKLIST ? undefined : friendPy.friendList.get(vo.friendId);
    const canReceive = friendPy.getGiftCount() < friendPy.giftLimit;
    this.btn_fight.isPresent = Boolean(friend);
    this.btn_get.isPresent = Boolean(friend?.hasGift) && canReceive;
    this.btn_give.isPresent = Boolean(friend?.canBeGiven);
    this.btn_agree.isPresent = tab === TAB_VIEW.APPLY;
    this.btn_reject.isPresent = tab === TAB_VIEW.APPLY;
    this.btn_add.isPresent = tab === TAB_VIEW.SEARCH && !friend;
    this.btn_release.isPresent = tab === TAB_VIEW.BLACKLIST;
    const isAsked = vo.relation === EFriendType.EFriendTypeApply;
    this.btn_add.enabled = !isAsked;
    this.btn_add.label = isAsked ? '已申请' : '申请';
  }
}

const tabs = [TAB_VIEW.FRIEND, TAB_VIEW.APPLY, TAB_VIEW.BLACKLIST];
const emptyTexts: Record<number, string> = {
  [TAB_VIEW.FRIEND]: '暂无好友',
  [TAB_VIEW.SEARCH]: '搜索不到相关信息。。。',
};

/** Friends, who wants to be one, and who is not to be heard. */
export class FriendUI extends skinned('FriendUISkin', BasePanel) {
  #view: number = TAB_VIEW.FRIEND;
  /** Of the search; none: recommended players. */
  #condition = '';
  #wait = 0;

  protected override childrenCreated(): void {
    const { friendPy } = GameMVC;
    this.tabbar.dataProvider = ['好友', '申请', '黑名单'];
    this.tabbar.onItemTap((_tab, index) => {
      Utils.SoundManager.playSound('sound_beibaohuanye_mp3');
      this.#show(tabs[index]!);
    });
    dotTabs(this, this.tabbar, [NT.FRIEND_GIFT, NT.FRIEND_APPLY]);
    this.btn_search.onTap(() => this.#search());
    this.ed_name.on(
      Ev.CHANGE,
      () => !this.ed_name.text && this.#view === TAB_VIEW.SEARCH && this.#show(this.#view),
    );
    this.btn_refresh.onTap(() => this.#refresh());
    this.btn_oneKey.onTap(() => this.#exchangeAll());
    const all = (act: () => Promise<void>) => () =>
      friendPy.requestList.size ? act() : tell('暂无申请信息');
    this.btn_agreeAll.onTap(all(() => friendPy.agreeRequest({ friendId: 0 })));
    this.btn_rejectAll.onTap(all(() => friendPy.rejectRequest({ friendId: 0 })));
    this.btn_releaseAll.onTap(() => friendPy.TickOutBlackList(0));
    this.repeat(1000, () => this.#countDown());
    void friendPy.getFriendList();
  }

  /** A change of another list is no matter, but for whom a search has found: they may stand in any. */
  override updateView({
    updateIndex = this.#view,
    tabbarIndex,
  }: { updateIndex?: number; tabbarIndex?: number } = {}): void {
    if (updateIndex !== this.#view && this.#view !== TAB_VIEW.SEARCH) return;
    if (tabbarIndex !== undefined) this.tabbar.selectedIndex = tabs.indexOf(tabbarIndex as 0);
    this.#show(tabbarIndex ?? this.#view, false);
    super.updateView();
  }

  updateGiftData(): void {
    this.#show(this.#view, false);
  }

  #rows(): FriendVO[] {
    const { friendPy } = GameMVC;
    const tab = this.#view === TAB_VIEW.SEARCH && !this.#condition ? TAB_VIEW.RECOMMEND : this.#view;
    return [...friendPy.getListByType(tab).values()].sort(byPresence);
  }

  #show(view: number, toTop = true): void {
    const { friendPy } = GameMVC;
    this.#view = view;
    const rows = this.#rows();
    const isOn = (wanted: number) => view === wanted;
    this.btn_oneKey.isPresent = isOn(TAB_VIEW.FRIEND);
    this.btn_agreeAll.isPresent = isOn(TAB_VIEW.APPLY);
    this.btn_rejectAll.isPresent = isOn(TAB_VIEW.APPLY);
    this.btn_releaseAll.isPresent = isOn(TAB_VIEW.BLACKLIST);
    this.btn_refresh.isPresent = isOn(TAB_VIEW.SEARCH);
    this.btn_oneKey.enabled = friendPy.canReceive() || rows.some(({ canBeGiven }) => canBeGiven);
    const points = pointsOfGift();
    this.lb_count.text = isOn(TAB_VIEW.FRIEND)
      ? `好友 ${rows.length}/${constant('FriendNum') ?? ''}`
      : isOn(TAB_VIEW.APPLY)
        ? `收到请求：${rows.length}`
        : '';
    this.lb_points.text = isOn(TAB_VIEW.FRIEND)
      ? `今日友情点 ${friendPy.getGiftCount() * points}/${friendPy.giftLimit * points}`
      : '';
    if (toTop) {
      this.scl.stop();
      this.list_friends.scrollY = 0;
    }
    this.list_friends.show(
      FriendItem,
      rows.map(vo => ({ vo, tab: view })),
    );
    this.lb_empty.text = rows.length ? '' : (emptyTexts[view] ?? '暂无信息');
  }

  #search(): void {
    const condition = this.ed_name.text;
    if (!condition) return tell('请先输入关键字');
    this.#condition = condition;
    this.tabbar.selectedIndex = -1;
    GameMVC.friendPy.searchList.clear();
    this.#show(TAB_VIEW.SEARCH);
    void GameMVC.friendPy.selectFriend({ condition });
  }

  #refresh(): void {
    this.#condition = '';
    void GameMVC.friendPy.selectFriend();
    this.#wait = constant('FriendSelectTime') ?? 0;
    this.#writeWait();
  }

  #countDown(): void {
    if (!this.#wait) return;
    this.#wait--;
    this.#writeWait();
  }

  #writeWait(): void {
    this.btn_refresh.enabled = !this.#wait;
    this.btn_refresh.label = this.#wait ? `${this.#wait}秒` : '刷新';
  }

  #exchangeAll(): Promise<unknown> {
    const { friendPy } = GameMVC;
    const text = friendPy.canReceive() ? '领取成功' : '赠送成功';
    const operationType = FriendGoodOperationType.QuickGetAndGiveOperation;
    return friendPy.OperateFriendGift({ friendId: 0, operationType }).then(done => done && tell(text));
  }
}
