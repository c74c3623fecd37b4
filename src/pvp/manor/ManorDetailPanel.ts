/*
 * Shows one mine from the map, with a row per team, and lets the player join, fight or leave. The
 * panel keeps only the map record and looks the mine up in the store by its `manorId` whenever it
 * needs it. Opening it with a record requests fresh details and draws what is already known; a
 * later `updateView` without one just redraws from the store. Between redraws a timer counts the
 * remaining seconds down locally.
 */
import { BasePanel } from '../../app/BaseFull.ts';
import { confirm } from '../../app/confirm.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import type { EventVO, ManorEntityInfo } from '../../data/vo/maps.ts';
import { Ev } from '../../engine/events.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import type { gameDef, manor as wire } from '../../gen/messages.ts';
import { colors } from '../../data/display/colors.ts';
import { previewRewards } from '../../ui/dialogs/RewardPanel.ts';
import { bonusesOf, outputOf } from './MineSummary.ts';
import { showPlayer } from './players.ts';
import { calSurplusTime } from './yields.ts';

interface Place {
  mine: ManorEntityInfo;
  /** Nobody: the place is free. */
  team?: wire.PlayerEntityInfo;
  /**
   * Closes the whole panel, which a row can't reach by itself.
   */
  hide: () => void;
}

/**
 * Both id and name must match, and a missing, zero or empty one never does, so two players without
 * a guild don't count as guildmates.
 */
const isSameGuild = (
  a: gameDef.GuildBaseInfo | undefined,
  id: number | undefined,
  name: string | undefined,
) => Boolean(id && name) && a?.id === id && a?.name === name;

const isOwn = ({ baseInfo }: wire.PlayerEntityInfo): boolean => GameMVC.loginPy.isSelf(baseInfo?.playerId);

/** The team that the player leads. */
const isLed = (team: wire.PlayerEntityInfo): boolean =>
  isOwn(team) && team.entityIndex === GameMVC.manorPy.lastEntityIndex;

/** A place in a mine: free, or with the team that works there. */
class ManorDetailPanel_Item extends skinned('ManorDetailPanelItemSkin', ItemRenderer)<Place> {
  /**
   * The handlers are bound once and read `this.data` at the tap, so a row that is given another
   * place acts on the new one.
   */
  protected override childrenCreated(): void {
    this.btn_add.onTap(() => GameMVC.manorPy.Capture(this.data.mine.manorId));
    this.btn_capture.onTap(() => this.#challenge());
    this.btn_leave.onTap(() => this.#leave());
    this.head.addTapEvent(() => this.data.team && showPlayer(this.data.team));
  }

  protected override dataChanged(): void {
    const { team, mine } = this.data;
    this.btn_add.visible = !team;
    this.gp_team.visible = Boolean(team);
    if (!team) return;
    const { baseInfo = {}, blood = 0, teamInfo } = team;
    const { guild, serverId = 0 } = baseInfo;
    const own = GameMVC.guildPy.guildDetail;
    this.head.updateData({ vo: baseInfo, ignoreLevel: true });
    this.lb_name.text = baseInfo.name;
    this.lb_guild.text = guild?.name ? `S${serverId}.${guild.name}` : '';
    // Compared with the guild that holds the mine, whereas the capture button below compares with
    // the player's own guild.
    this.img_owner.visible = isSameGuild(guild, mine.guildId, mine.guildName);
    this.item_fightCap.update(teamInfo?.fightCap ?? 0);
    this.pb_blood.value = blood;
    // At most one of these three is visible: leaving for the led team, a label for the player's
    // other teams, capturing for strangers. A guildmate's team gets none of them.
    this.btn_leave.visible = isLed(team);
    this.lb_own.visible = isOwn(team) && !isLed(team);
    this.btn_capture.visible = !isOwn(team) && !isSameGuild(guild, own?.guildId, own?.name);
  }

  /** The server lets both teams fight until one can't go on. */
  #challenge(): void {
    const { mine, team, hide } = this.data;
    const { manorId } = mine;
    const params = {
      manorId,
      tPlayerId: team!.baseInfo!.playerId,
      entityIndex: GameMVC.manorPy.lastEntityIndex,
      tEntityIndex: team!.entityIndex,
    };
    hide();
    void GameMVC.commonMed.showContinuousBattleView({
      pb1: 'manor',
      pb2: 'Capture',
      params,
      tipsFunc: row => `第${row}场`,
      // The fights may have changed who works here, so the mine's details are requested again.
      closeCB: () => void GameMVC.manorPy.GetManorDetailInfo(manorId),
    });
  }

  #leave(): void {
    confirm({ commonTips: '确定迁出该矿点吗?', source: 'manor_leave', cb: true }, () => {
      this.data.hide();
      return GameMVC.manorPy.LeaveManor();
    });
  }
}

/** A mine with the teams that work there: the player joins them, drives one out, or leaves. */
export class ManorDetailPanel extends skinned('ManorDetailPanelSkin', BasePanel)<{ vo: EventVO }> {
  #vo: EventVO | undefined;
  /** Seconds until the teams have emptied the mine. */
  #surplusTime = 0;

  protected override childrenCreated(): void {
    this.btn_output.onTap(() => this.#showOutput());
    this.btn_tips.on(Ev.TOUCH_BEGIN, () => (this.gp_tips.visible = true));
    // A touch can end in any of these ways; with one left out, the tips could stay on the screen.
    for (const end of [Ev.TOUCH_END, Ev.TOUCH_CANCEL, Ev.TOUCH_LEAVE, Ev.TOUCH_RELEASE_OUTSIDE])
      this.btn_tips.on(end, () => (this.gp_tips.visible = false));
    this.repeat(1000, () => this.#tick());
  }

  override updateView({ vo }: Partial<{ vo: EventVO }> = {}): void {
    super.updateView();
    if (vo) {
      this.#vo = vo;
      // Asked only when a record is passed: redraws after an update come without one, so an answer
      // can't set off the next request.
      this.requireDetail();
    }
    const mine = this.#mine;
    const row = mine && Config.manor()[mine.id];
    if (!row) return console.warn('找不到配置', this.#vo?.info.id);
    const { baseInfo } = GameMVC.manorPy.selfEntity ?? {};
    const { num, guildId, guildName } = mine;
    const teams = this.#sort(mine);
    const hide = () => this.hide();
    // However many places are left, one free row stands for them. With 3 of 5 taken there is one
    // such row, unless the team that the player leads is already here.
    const isFree = num < row.num && !teams.some(isLed);
    this.list_item.show(ManorDetailPanel_Item, [
      ...(isFree ? [{ mine, hide }] : []),
      ...teams.map(team => ({ mine, team, hide })),
    ] satisfies Place[]);
    this.cu_frame.title = row.name;
    this.summary.show(mine);
    this.lb_full.visible = num >= row.num;
    // The time is shared among the teams: 1000 seconds for 3 teams gives 334, rounded up. An empty
    // mine divides by 1 instead of 0.
    this.#surplusTime = Math.ceil(calSurplusTime(mine) / Math.max(num, 1));
    this.#showTime();
    const [owner = 0, alone = 0] = bonusesOf(mine);
    // The guild comes from the player's own entity in the manor; without one, both bonuses stay
    // faint.
    const isOwner = isSameGuild(baseInfo?.guild, guildId, guildName);
    this.lb_owner.text = `公会归属加成+${owner}%`;
    this.lb_alone.text = `公会独占加成+${alone}%`;
    this.lb_owner.textColor = isOwner ? colors.success : colors.textFaint;
    // The second bonus lights up only together with the first, and only while the mine is marked
    // as held by a single guild's members.
    this.lb_alone.textColor = isOwner && mine.isSameGuild ? colors.success : colors.textFaint;
    this.lb_tips.text = `占领该矿的公会，公会成员会增加${owner}%产量，当矿中没有其他公会成员时会额外增加${alone}%产量。`;
  }

  /** Somebody came or went. A mine that is gone has nothing to show. */
  requireDetail(): void {
    const mine = this.#mine;
    if (mine) void GameMVC.manorPy.GetManorDetailInfo(mine.manorId);
    else this.hide();
  }

  get #mine(): ManorEntityInfo | undefined {
    return GameMVC.manorPy.queryManoeEntityByManorId(this.#vo?.info.manorId);
  }

  /** The player's own teams first, the one that they lead before the others; then those of the mine's guild. */
  #sort({ playerManorList, guildId, guildName }: ManorEntityInfo): wire.PlayerEntityInfo[] {
    // The first true test gives the rank: 0 for the led team, 1 for another own team, 2 for the
    // mine's guild. The closing `true` gives everybody else 3, so `indexOf` never returns -1.
    const order = (team: wire.PlayerEntityInfo) =>
      [isLed(team), isOwn(team), isSameGuild(team.baseInfo?.guild, guildId, guildName), true].indexOf(true);
    // The copy leaves the store's list untouched, and teams of equal rank keep their order.
    return [...playerManorList].sort((a, b) => order(a) - order(b));
  }

  #tick(): void {
    // Nobody is working in an empty mine, so its time stands still.
    if (!this.#mine?.num) return;
    this.#surplusTime = Math.max(0, this.#surplusTime - 1);
    this.#showTime();
  }

  #showTime(): void {
    this.lb_time.text = Utils.TimerManager.getFormatBySecond1(this.#surplusTime);
  }

  #showOutput(): void {
    const mine = this.#mine;
    if (!mine) return;
    // The first two bonuses belong to the guild; only the third concerns the special mine.
    const [, , rich = 0] = bonusesOf(mine);
    previewRewards(outputOf(mine), {
      top_tips: '预计每5秒可产出',
      bottom_tips: mine.isSpecial ? `超级矿产量额外增加${rich}%` : '',
    });
  }
}
