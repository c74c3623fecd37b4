/*
 * Runs the sharing panel, where one index picks the tab, its page, its drawing method and its red
 * dot. Redraws go through updateView: it clears what the page before left behind, then calls the
 * drawing method, which shows a list through fill or the red bag through #showBag. Data comes from
 * activityPy.relations, and claims go back to it. Opening a rebate bag takes a request and a fade,
 * during which #isOpening keeps redraws away from the bag.
 */
import { notify } from '../../app/AppFacade.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { oneAtATime } from '../../app/oneAtATime.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { constant } from '../../data/Config.ts';
import { REWARD_STATUS as S } from '../../data/display/screens.ts';
import { EActivityType } from '../../data/enums/EActivityType.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { ShopType } from '../../data/enums/shop.ts';
import { RelationType, WeChatTargetType } from '../../data/enums/social.ts';
import { SWITCH, type Switch } from '../../data/enums/SWITCH.ts';
import { classByName } from '../../engine/classes.ts';
import { format } from '../../engine/json.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Tween } from '../../engine/tween.ts';
import type { List } from '../../engine/ui/List.ts';
import type { relation } from '../../gen/messages.ts';
import { colors } from '../../data/display/colors.ts';
import { ActivityCommonListItem, byStatus, type ActivityRow } from '../base/ActivityCommonListItem.ts';
import { ActivityCommonPanel, type ActivityParams } from '../base/screens.ts';
import { ActivityFriendRedItem, ActivityFriendShareItem2 } from './friendCells.ts';

const { Recommend, Share } = RelationType;

interface Page {
  label: string;
  /** Of the tab. */
  icon: string;
  title: string;
  /** For channels that must not speak of sharing. */
  silentTitle?: string;
}

/** By the order of their red dots. */
const pages: readonly Page[] = [
  {
    label: '邀请有礼',
    icon: 'yaoqingyouli',
    title: 'yqyl_img_hengfu03_png',
    silentTitle: 'hyfx_img_meirifenxiang_awy_png',
  },
  {
    label: '新人奖励',
    icon: 'fenxianghongbao',
    title: 'yqyl_img_hengfu04_png',
    silentTitle: 'hyfx_img_leijifenxiang_awy_png',
  },
  { label: '好友红包', icon: 'haoyouhongbao', title: 'yqyl_img_hengfu01_png' },
  { label: '好友升级', icon: 'yaoqinghaoyou', title: 'hyfx_img_yaoqinghaoyou_png' },
  { label: '好友冲级', icon: 'haoyouchongji', title: 'hyfx_img_yaoqinghaoyou_png' },
  { label: '好友返利', icon: 'haoyoufanli', title: 'yqyl_img_hengfu02_png' },
];

const DOT_ON_TAB = { percentX: 0.82, percentY: -0.06 };
const DOT_ON_BUTTON = { percentX: 0.93, percentY: -0.06 };
const FADE = 500;
const isOn = (id: Switch): boolean => Boolean(Utils.SDKMgr.getPerformConfig(id));

/** Shares the game, and gives what that has earned. */
export class ActivityFriendShare extends skinned('ActivityFriendShare', ActivityCommonPanel) {
  curSelectIndex = 0;
  /** What was in the opened bag is still being shown. */
  #isOpening = false;
  /**
   * The uuid of the bag drawn last, so that a redraw with the same bag does not fade it in again.
   */
  #shownBag: string | undefined;

  /**
   * In the order of pages, as updateView calls the entry at the page's index. A new page needs an
   * entry in both.
   */
  readonly #draw: readonly (() => void)[] = [
    () => this.#showRewards(Share, '邀请%s人奖励', '今日已邀请玩家'),
    () => this.#showRewards(Recommend, '邀请%s人新人注册奖励', '已邀请新注册玩家'),
    () => this.#showInviters(),
    () => this.#showLevels(30),
    () => this.#showLevels(60),
    () => this.#showRebate(),
  ];

  protected override childrenCreated(): void {
    const isSilent = isOn(SWITCH.HideAllFenXiangWord);
    this.frame.title = isSilent ? '邀请好友' : '分享好友';
    this.btn_share.label = isSilent ? '邀请游戏' : '分享游戏';
    this.btn_share.onTap(() => this.doShare());
    this.btn_shop.onTap(() => notify(CN.SHOP_OPEN_BY_TYPE, { shopType: ShopType.ShopTypeShare }));
    this.btn_help.onTap(() => {
      const moduleId = MODULE.Activity + EActivityType.FriendShare;
      PopUpManager.addPopUp({ obj: new (classByName('HelpDialog'))({ moduleId }) });
    });
    this.btn_open.onTap(oneAtATime(() => this.#openRebate()));
    this.list_rewards.itemRenderer = ActivityCommonListItem;
    this.list_bags.itemRenderer = ActivityFriendRedItem;
    this.list_friends.itemRenderer = ActivityFriendShareItem2;
    // Cutting from the end keeps the index of each remaining tab equal to that of its page. With
    // the switch on, only the first two are left.
    this.tb_bottom.dataProvider = pages
      .slice(0, isOn(SWITCH.HideShareFriendConnect) ? 2 : pages.length)
      .map(({ label, icon }) => ({
        label,
        up: `_btn_yq_m_json.common_yeqian_${icon}_0`,
        down: `_btn_yq_m_json.common_yeqian_${icon}_1`,
      }));
    // A tap on the open tab does nothing, so its list keeps its scroll position.
    this.tb_bottom.onItemTap((_tab, index) => index !== this.curSelectIndex && this.updateView({ index }));
    // The loop below walks the cells of the tabs, so they must be laid out first.
    this.validateNow();
    const shop = NT.COMMON_SHOP[ShopType.ShopTypeShare];
    NoticeManager.addNoticeListenerAtParent(shop, this.btn_shop, this, DOT_ON_BUTTON);
    for (const [index, cell] of this.tb_bottom.shownCells.entries())
      NoticeManager.addNoticeListenerAtParent(NT.FRIEND_SHARE_REWARD[index], cell, this, DOT_ON_TAB);
  }

  override updateView({ index, ...params }: ActivityParams & { index?: number } = {}): void {
    super.updateView(params);
    // With two tabs an index of 4 becomes 1, so a page without a tab is not drawn.
    this.curSelectIndex = Math.min(index ?? this.curSelectIndex, this.tb_bottom.dataProvider.length - 1);
    this.tb_bottom.selectedIndex = this.curSelectIndex;
    const { title, silentTitle = title } = pages[this.curSelectIndex]!;
    this.img_title.source = isOn(SWITCH.HideAllFenXiangWord) ? silentTitle : title;
    // Parts that only some pages use are cleared here, and the page drawn below turns its own on
    // again; otherwise those of the page before would stay.
    this.bm_tips.text = this.lb_todayShare.text = '';
    this.btn_shop.isPresent = this.gp_redPocket.visible = false;
    for (const list of [this.list_rewards, this.list_bags, this.list_friends]) list.parent!.visible = false;
    this.#draw[this.curSelectIndex]!();
  }

  /** What the host answers does not matter: who comes is told by the server. */
  doShare(): void {
    const invitation = {
      recommendId: GameMVC.playerPy.playerInfoVO.playerId,
      recommendPlatform: Utils.agentConfig.AgentCode,
      sceneId: WeChatTargetType.Share2Friend,
    };
    // The day's mark is stored before the notice is updated, so that a check reading it finds the
    // share.
    Utils.SDKMgr.share(invitation, () => {
      Utils.LocalStorageUtil.setTodayVaild('FriendShare');
      NoticeManager.updateNotice(NT.FRIEND_SHARE_DAY_FIRST_SHARE);
    });
  }

  // ---- The pages

  #showRewards(relationType: number, title: string, counted: string): void {
    const { relations } = GameMVC.activityPy;
    const { players, rows } = relations.rewardsForNumbers(relationType);
    // The 0 covers an empty list, for which Math.max would give -Infinity. With rows for 1, 3 and
    // 5 players and 2 so far, the text ends in (2/5).
    this.#count(counted, players, Math.max(0, ...rows.map(({ count }) => count)));
    const items = rows.map(({ id, count, reward, status }): ActivityRow => ({
      id,
      title: format(title, [count]),
      rewards: reward,
      status,
      goal: [players, count],
      btnFunc: status === S.AVAILABLE ? () => void relations.GetRelationReward(relationType, id) : undefined,
    }));
    fill(this.list_rewards, items.sort(byStatus));
  }

  /** The unopened bags first. */
  #showInviters(): void {
    const { relations } = GameMVC.activityPy;
    const inviters = relations.upRelationInfos;
    const opened = inviters.filter(({ isShareGotten }) => isShareGotten);
    // Without the constant the limit is 0, and mayOpen is false for the whole list.
    const most = constant('MaxShareRelationRewardsGetTime') ?? 0;
    this.#count('今日可领红包次数', opened.length, most);
    // The list's scroller stays hidden, as updateView left it, and #showBag shows the empty state
    // instead.
    if (!inviters.length) return this.#showBag(undefined);
    const items = [...inviters.filter(({ isShareGotten }) => !isShareGotten), ...opened];
    const mayOpen = opened.length < most;
    const open = (tPlayerId: number) => relations.GetShareRelationRewards({ relationType: Share, tPlayerId });
    fill(
      this.list_bags,
      items.map(inviter => ({ inviter, mayOpen, open })),
    );
  }

  #showLevels(level: number): void {
    this.bm_tips.text = level;
    this.btn_shop.isPresent = true;
    const { relations } = GameMVC.activityPy;
    const claim = (id: number) => void relations.GetRelationReward(Recommend, id);
    fill(
      this.list_friends,
      relations.rewardsForLevel(level).map(reward => ({ ...reward, claim })),
    );
  }

  #showRebate(): void {
    const percent = constant('FriendRelationRedBagRatio') ?? 0;
    // The constant is in percent, so 50 is shown as 0.5.
    this.bm_tips.text = percent / 100;
    this.#showBag(GameMVC.activityPy.relations.relationRedBagInfos[0], percent);
  }

  /** Nothing: there is none. */
  #showBag(bag: relation.RelationRedBagInfo | undefined, percent?: number): void {
    this.gp_redPocket.visible = true;
    // A percent comes only from #showRebate, so the button to open is hidden on the inviters page.
    this.btn_open.visible = percent !== undefined;
    // A redraw while a bag is being opened must not touch the bag that is still on show.
    if (this.#isOpening) return;
    this.gp_empty.visible = !bag;
    this.gp_red_pocket_item.visible = Boolean(bag);
    if (!bag || bag.uuid === this.#shownBag) return;
    this.#shownBag = bag.uuid;
    // Stays invisible until redBag has finished its update, then fades in.
    this.gp_red_pocket_item.alpha = 0;
    const { playerId, num = 0 } = bag;
    // Rounded down: 155 at 50 percent is 77.5 and gives 77. percent is set here because only
    // #showRebate passes a bag.
    const diamonds = Math.floor((num * percent!) / 100);
    void this.redBag
      .update({ playerId, diamonds })
      .then(() => Tween.get(this.gp_red_pocket_item).to({ alpha: 1 }, FADE, 'circOut'));
  }

  async #openRebate(): Promise<void> {
    const { relations } = GameMVC.activityPy;
    const [bag] = relations.relationRedBagInfos;
    if (!bag) return tell('当前没有红包');
    // Set before the request, so that a redraw during the wait already finds it.
    this.#isOpening = true;
    const showNext = () => {
      // Cleared first, or #showBag would return early and the next bag would not be drawn.
      this.#isOpening = false;
      if (this.stage) this.updateView();
    };
    const fadeOut = () => void Tween.get(this.gp_red_pocket_item).to({ alpha: 0 }, FADE).call(showNext);
    // A falsy answer goes straight to showNext, which otherwise runs at the end of fadeOut. If
    // neither ran, #isOpening would stay true and block further bags.
    if (!(await relations.GetRelationRedBag(Recommend, bag.uuid ?? '', fadeOut))) showNext();
  }

  #count(text: string, first: number, second: number): void {
    this.lb_todayShare.textFlow = [
      { text },
      { text: `(${first}/${second})`, style: { textColor: colors.successOnInk } },
    ];
  }
}

/** Lists lie in scrollers, of which one is shown. */
function fill<T>(list: List<T>, items: readonly T[]): void {
  list.parent!.visible = true;
  list.dataProvider = items;
  // The list would otherwise open at the scroll position of its former use.
  list.scrollY = 0;
}
