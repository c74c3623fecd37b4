import { BasePanel } from '../../app/BaseFull.ts';
import { BaseView } from '../../app/BaseView.ts';
import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { Utils } from '../../app/Utils.ts';
import { REWARD_STATUS } from '../../data/display/screens.ts';
import type { Group } from '../../engine/display/Group.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { colors } from '../../data/display/colors.ts';
import { showGoal } from '../bars/bars.ts';
import { dotTabs } from '../frames/tabDots.ts';
import { GuildHeadFactory, PlayerHeadFactory } from '../heads/heads.ts';
import { showRewards } from '../items/rewards.ts';
import type { RoleData } from '../models/RoleDynamicModel.ts';
import {
  RankConfig,
  REWARD_VIEW,
  TAB_VIEW,
  type RankDefinition,
  type Ranking,
  type RankRow,
  type RewardDefinition,
  type RewardRow,
  type TabDefinition,
} from './definitions.ts';

/** Sub-views of the ranking mediator that build on these panels. */
const COMMON = 2;

/** The content panels stand inside the container instead of in a layer. */
class ContentPanel<Params = any> extends BaseView<Params> {
  override getParentView(): Group | undefined {
    return GameMVC.rankMed.getSubView<CommonRankAndRewardPanel>(COMMON)?.gp_content;
  }
}

const PODIUM = 3;
export const rankIcon = (rank: number | string | undefined): string =>
  Number(rank) >= 1 && Number(rank) <= PODIUM ? `jjc_icon_pm_${rank}_png` : '';

interface RankEntry {
  info: RankRow;
  config: Partial<RankDefinition>;
  isSelf?: boolean;
}

/** One place of a leaderboard. */
export class CommonRankPanel_RankItem extends skinned('RankItemSkin', ItemRenderer)<RankEntry> {
  protected override dataChanged(): void {
    const { info, config, isSelf } = this.data;
    const icon = rankIcon(info.rank);
    this.img_bg.source = `kit_json.row${isSelf ? '_own' : icon && `_${info.rank}`}`;
    this.img_rank.source = icon;
    this.lb_rank.text = icon ? '' : info.rank || (isSelf ? '未上榜' : '');
    this.lb_rank.size = info.rank ? 32 : 22;
    for (const label of [this.lb_rank, this.lb_name, this.lb_value])
      label.textColor = isSelf ? colors.onInk : colors.text;
    this.#heads();
    // Who is in no guild stands below the guilds in person.
    const isAlone = Boolean(config.isGuild && !info.guildBaseInfo);
    const card = config.isGuild && !isAlone ? info.guildBaseInfo : info.playerBaseInfo;
    this.lb_name.text = config.isTeam ? '' : card?.name;
    this.gp_extra.removeAll();
    if (config.getExtraItem) this.gp_extra.add(config.getExtraItem(info));
    this.lb_value.visible = isAlone || (Boolean(config.keyWord) && !config.getExtraItem);
    this.lb_value.text = isAlone ? '暂无公会' : (info.key ?? 0);
    this.item_fightCap.visible = !this.lb_value.visible && !config.getExtraItem && Boolean(card);
    this.item_fightCap.state = isSelf ? '' : 'paper';
    this.item_fightCap.update(card?.fightCap);
  }

  #heads(): void {
    const { info, config } = this.data;
    this.gp_heads.removeAll();
    if (config.isGuild && info.guildBaseInfo) {
      const head = GuildHeadFactory.create({ vo: info.guildBaseInfo });
      return void this.gp_heads.add(Object.assign(head, { scaleX: 0.8, scaleY: 0.8 }));
    }
    const cards = config.isTeam
      ? (info.team?.members ?? []).map(member => member.baseInfo)
      : [info.playerBaseInfo];
    for (const card of cards) {
      if (!card) continue;
      const { playerId } = card;
      const open = () =>
        facade().showSubView('FriendMediator', 'INFO', { playerId, source: `rankingType${config.rankType}` });
      const canOpen = !config.blockTouch && !GameMVC.loginPy.isSelf(playerId);
      const head = PlayerHeadFactory.create({
        vo: card,
        ignoreLevel: !config.showsLevel,
        tapEvent: canOpen ? open : undefined,
      });
      this.gp_heads.add(Object.assign(head, { scaleX: 0.84, scaleY: 0.84 }));
    }
  }
}

/** The own place, below a list. */
export function showSelf(
  parent: Group,
  info: RankRow | undefined,
  config: Partial<RankDefinition>,
  Row: new () => CommonRankPanel_RankItem = CommonRankPanel_RankItem,
): void {
  const { playerInfoVO } = GameMVC.playerPy;
  const guild = config.isGuild && GameMVC.guildPy.guildDetail;
  const row = new Row();
  row.data = {
    info: {
      ...(guild && { guildBaseInfo: { ...guild, id: guild.guildId } }),
      ...info,
      playerBaseInfo: { ...playerInfoVO, vipLevel: 0 },
    },
    // Who is in no team stands below the teams in person.
    config: info?.team ? config : { ...config, isTeam: false },
    isSelf: true,
  };
  parent.removeAll();
  parent.add(row);
}

/** One or two leaderboards. */
export class CommonRankPanel extends skinned('CommonRankPanelSkin', ContentPanel)<TabDefinition> {
  #definitions: readonly RankDefinition[] = [];
  #current: RankDefinition | undefined;

  protected override childrenCreated(): void {
    this.tabs.onItemTap((_tab, index) => this.updateList(this.#definitions[index]!));
  }

  override updateView(definition: TabDefinition): void {
    super.updateView();
    this.#definitions = (definition.configs ?? [definition]) as readonly RankDefinition[];
    const isDouble = this.#definitions.length > 1;
    this.tabs.visible = isDouble;
    this.tabs.dataProvider = this.#definitions.map(({ title = '' }) => title);
    this.gp_list.top = isDouble ? 64 : 0;
    this.updateList(this.#definitions[this.tabs.selectedIndex] ?? this.#definitions[0]!);
  }

  updateList(config: RankDefinition): void {
    this.#current = config;
    this.lb_nameTitle.text = config.isTeam ? '队伍' : config.isGuild ? '公会名称' : '玩家姓名';
    this.lb_valueTitle.text = config.keyWord ?? '战力';
    this.gp_selfRank.visible = !config.hideSelf;
    const show = (ranks: readonly RankRow[], self: RankRow | undefined) => {
      // The player may look at another list by now.
      if (!this.stage || config !== this.#current) return;
      this.list_rank.show(
        CommonRankPanel_RankItem,
        ranks.map(info => ({ info, config })),
      );
      this.gp_empty.visible = !ranks.length;
      showSelf(this.gp_selfRank, self, config);
    };
    if (config.getRankList) return show(config.getRankList(), config.getRank?.()[0]);
    void GameMVC.rankPy.GetRankList(config).then(list => list && show(list.ranks, list.selfRank));
  }
}

/** What a place, or a band of places, earns. */
export class CommonRewardPanel_RewardItem extends skinned('RankRewardItemSkin', ItemRenderer)<RewardRow> {
  protected override dataChanged(): void {
    const { rank, icon, rewards } = this.data;
    const medal = rank ? rankIcon(rank) : icon;
    this.img_rank.source = medal;
    this.lb_rank.text = medal ? '' : rank;
    showRewards(this.gp_rewards, rewards, 0.8);
  }
}

/** What reaching a goal earns; with or without a bar. */
export class CommonRewardPanel_RewardItem2 extends skinned('GoalRewardItemSkin', ItemRenderer)<RewardRow> {
  protected override childrenCreated(): void {
    super.childrenCreated();
    this.btn_get.onTap(() => this.data.btnFunc?.());
  }

  protected override dataChanged(): void {
    const { desc, pbMax, pbValue = 0, status, rewards } = this.data;
    this.lb_desc.text = desc;
    const isReceived = status === REWARD_STATUS.RECEIVED;
    this.state = status === REWARD_STATUS.AVAILABLE ? 'due' : '';
    this.pb.isPresent = pbMax !== undefined;
    showGoal(this.pb, pbMax === undefined || isReceived ? undefined : [pbValue, pbMax]);
    this.gp_got.visible = isReceived;
    this.btn_get.visible = !isReceived;
    this.btn_get.enabled = status === REWARD_STATUS.AVAILABLE;
    showRewards(this.gp_rewards, rewards, 0.78);
  }
}

const renderers = {
  [REWARD_VIEW.RANK_REWARD]: CommonRewardPanel_RewardItem,
  [REWARD_VIEW.SCORE_REWARD]: CommonRewardPanel_RewardItem2,
} as const;

/** Words as a picture. */
const CURRENT_RANK = 'jsjhd_txt_nddqpm_png';

/** One or two lists of rewards. */
export class CommonRewardPanel extends skinned('CommonRewardPanelSkin', ContentPanel)<
  TabDefinition | undefined
> {
  #definitions: readonly RewardDefinition[] = [];

  protected override childrenCreated(): void {
    this.btn_bottom.onTap(() => this.#current.bottomBtn?.callback());
    this.tabs.onItemTap(() => this.updateList(this.#current));
  }

  override updateView(definition?: TabDefinition): void {
    super.updateView();
    if (definition?.configs) {
      this.#definitions = definition.configs as readonly RewardDefinition[];
      this.tabs.visible = this.#definitions.length > 1;
      this.tabs.dataProvider = this.#definitions.map(({ title = '' }) => title);
      dotTabs(this, this.tabs, [undefined, this.#definitions[1]?.notice]);
    }
    if (this.#definitions.length) this.updateList(this.#current);
  }

  updateList(definition: RewardDefinition): void {
    const { type, desc, rankType, bottomBtn } = definition;
    const hasBest = Boolean(definition.getTopRankInfo);
    this.gp_rank_reward.visible = hasBest;
    this.gp_rank_reward.top = this.tabs.visible ? 72 : 0;
    this.gp_list.top = (this.tabs.visible ? 64 : 0) + (hasBest ? 124 : 0);
    this.lb_topLeft.text = desc?.[0] ?? '排名';
    this.lb_topRight.text = desc?.[1] ?? '奖励';
    this.#showBest(definition);
    if (rankType)
      void GameMVC.rankPy.GetRankList(rankType).then(() => {
        if (this.stage && definition === this.#current) this.#showBest(definition);
      });
    const bottomText = definition.getBottomLeftLabel?.();
    this.scl.bottom = bottomBtn || bottomText ? 100 : 0;
    const rows = definition.getRewardList();
    this.scl.stop();
    this.list_reward.show(renderers[type], rows);
    this.list_reward.scrollY = 0;
    this.btn_bottom.isPresent = Boolean(bottomBtn);
    this.btn_bottom.label = bottomBtn?.label ?? '';
    this.btn_bottom.enabled = rows.some(({ status }) => status === REWARD_STATUS.AVAILABLE);
    this.lb_bottomLeft.isPresent = Boolean(bottomText);
    this.lb_bottomLeft.text = bottomText;
  }

  get #current(): RewardDefinition {
    return this.#definitions[this.tabs.selectedIndex] ?? this.#definitions[0]!;
  }

  #showBest({ getTopRankInfo, img_bestRank = CURRENT_RANK }: RewardDefinition): void {
    const best = getTopRankInfo?.();
    if (!best) return;
    this.gp_bestRank.isPresent = best.topRank !== undefined;
    this.img_bestRank.source = img_bestRank;
    this.lb_bestRank.text = best.topRank || '无';
    this.lb_desc.text = best.desc;
    showRewards(this.gp_target, best.targetRewards, 0.65);
  }
}

/** Until then the figure is dressed. */
const DRESSING = 1000;

/** The player whom a ranking is about, in person; stands on the frame. */
export class CommonRankModel extends skinned('CommonRankModelSkin', ContentPanel)<{ roleModel: RoleData }> {
  override touchEnabled = false;
  override touchChildren = false;

  override updateView({ roleModel }: { roleModel: RoleData }): void {
    super.updateView();
    this.role_model.visible = false;
    void this.role_model.update(roleModel);
    this.delay(DRESSING, () => {
      this.role_model.onChangingDir(1);
      this.role_model.visible = true;
    });
  }
}

interface ContainerParams {
  module?: Ranking;
  /** The tab shown first. */
  index?: number;
  /** Whom the leaderboards are about. */
  roleModel?: RoleData;
}

/** Leaderboards and rewards of one feature in tabs. */
export class CommonRankAndRewardPanel extends skinned('CommonRankAndRewardPanelSkin', BasePanel)<
  ContainerParams | TabDefinition
> {
  #tabs: readonly TabDefinition[] = [];
  #roleModel: RoleData | undefined;

  protected override childrenCreated(): void {
    this.tabbar.onItemTap((_tab, index) => {
      Utils.SoundManager.playSound('sound_beibaohuanye_mp3');
      GameMVC.rankMed.hideAllContentPanel();
      this.showPanel(this.#tabs[index]!);
    });
  }

  override updateView(params: ContainerParams & TabDefinition): void {
    super.updateView();
    if (this.#tabs.length) return;
    const found = params.module ? RankConfig[params.module] : params;
    if (!found) return console.warn('No leaderboard is called', params.module);
    this.#tabs = [found].flat() as TabDefinition[];
    this.#roleModel = params.roleModel;
    this.tabbar.visible = this.#tabs.length > 1;
    this.gp_content.top = this.tabbar.visible ? 164 : 100;
    this.tabbar.dataProvider = this.#tabs.map(tab => (tab.type === TAB_VIEW.REWARD ? '奖励' : '排行'));
    this.tabbar.selectedIndex = params.index ?? 0;
    this.showPanel(this.#tabs[this.tabbar.selectedIndex] ?? this.#tabs[0]!);
  }

  showPanel(tab: TabDefinition): void {
    const isReward = tab.type === TAB_VIEW.REWARD;
    this.cu_dtc.title = tab.mainTitle ?? (isReward ? '奖励' : '排行榜');
    facade().showSubView('RankMediator', isReward ? 'COMMON_REWARD' : 'COMMON_RANK', tab);
    const roleModel = this.#roleModel;
    if (roleModel) facade().showSubView('RankMediator', 'COMMON_MODEL', { roleModel });
  }

  override perClose(): void {
    GameMVC.rankMed.hideAllContentPanel();
  }
}
