import { facade, notify } from '../app/AppFacade.ts';
import { CN } from '../app/CN.ts';
import { afterWayBack } from '../app/fight.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { MainJumpConfig } from '../app/MainJumpConfig.ts';
import { MathUtils } from '../app/numbers.ts';
import { PopUpManager } from '../app/PopUpManager.ts';
import { Utils } from '../app/Utils.ts';
import { ACTIVITY_ENTRANCE } from '../data/display/screens.ts';
import { EBattleResult, EBattleSide, EBattleType } from '../data/enums/battle.ts';
import { EEntityType } from '../data/enums/economy.ts';
import { MODULE } from '../data/enums/MODULE.ts';
import { clock } from '../engine/clock.ts';
import { Ev } from '../engine/events.ts';
import { skinned } from '../engine/skin/skinned.ts';
import { readJson } from '../engine/json.ts';
import type { battle } from '../gen/messages.ts';
import { colors } from '../data/display/colors.ts';
import { BattleEndPanel } from '../ui/dialogs/BattleEndPanel.ts';
import { BaseItemFactory, type ItemParams } from '../ui/items/BaseItem.ts';
import type { Fight, FightRequest } from './Fight.ts';
import type { SeriesPlayback } from './FightPy.ts';
import { showFlight } from './flight.ts';
import { nextFightOf, rememberAutomatic, type NextFight } from './nextFight.ts';

interface Params {
  record: battle.SBattleResultP;
  doneCB: () => void;
}

const T = EBattleType;
const E = EEntityType;
/** Players against players: both are shown instead of rewards. */
const versus: readonly (number | undefined)[] = [
  T.EBattleTypePvP,
  T.EBattleTypeTeamArena,
  T.EBattleTypeTribeBattle,
];
/** How much damage was done matters more than who won. */
const bosses: readonly (number | undefined)[] = [
  T.EBattleTypeServerBoss,
  T.EBattleTypeGuildBoss,
  T.EBattleTypeGuildTranscript,
];

const { EBattleResultWin: WIN, EBattleResultLose: LOSE } = EBattleResult;
const [COLUMNS, CELL, GAP] = [4, 84, 15];
/** Battles between two teams. */
const SERIES = 3;
/** Seconds until the next battle begins by itself. */
const AUTO_WAIT = 5;
/** What the battle's mode shows afterwards sees that the player has left. */
const BEFORE_OTHERS = 1;

/** The server names the drops, or all that it has granted. */
function rewardsOf({ normalRewards, extRewards, clientReward }: battle.SBattleResultP): ItemParams[] {
  const cells = (list: readonly { type?: number; code?: number; num?: number }[] = []) =>
    list.map(({ type, code, num }) => ({ type, code, num }));
  if (normalRewards.length) return cells([...normalRewards, ...extRewards]);
  const { heros = [], heroEquips = [], heroArtifacts = [], maps = [], rewards } = clientReward ?? {};
  return [
    ...heros.map(({ code }) => ({ type: E.EEntityTypeHero, code, num: 1 })),
    ...heroEquips.map(({ code }) => ({ type: E.EEntityTypeHeroEquip, code, num: 1 })),
    ...heroArtifacts.map(({ code, num = 1 }) => ({ type: E.EEntityTypeHeroArtifact, code, num })),
    ...maps.map(({ code }) => ({ type: E.EEntityTypeMap, code, num: 1 })),
    ...cells(rewards),
  ];
}

/** Supplies of both tribes before and after; the reply to the request tells them. */
function suppliesOf({ sFinalBattleResultVO: series }: Fight): { value: number; change: number }[] {
  const { keyStr, tKeyStr } = series.cbRet?.battleRecord ?? {};
  return [keyStr, tKeyStr].map(text => {
    const { oldGoods = 0, newGoods = 0 } = readJson<{ oldGoods?: number; newGoods?: number }>(text) ?? {};
    return { value: newGoods, change: newGoods - oldGoods };
  });
}

/** The record tells how the battle ended for the attacker, who may be the opponent. */
function resultFor({ ownId }: FightRequest, { teams }: battle.SBattleResultP, result = 0): number {
  const isOwn = (id = 0) => (ownId ? id === ownId : GameMVC.loginPy.isSelf(id));
  const own = teams.find(({ playerId }) => isOwn(playerId));
  if (own?.camp !== EBattleSide.EBattleSideDefence) return result;
  return { [WIN]: LOSE, [LOSE]: WIN }[result] ?? result;
}

/** How a battle ended. */
export class FightResultPanel extends skinned('FightResultPanelSkin', BattleEndPanel)<Params> {
  /** Closing ends it, while the panel still moves away. */
  readonly #fight = GameMVC.fightPy.fight!;
  #next: NextFight | undefined;
  #countdown: number | undefined;
  /** The last match of two teams is followed by how all of them ended. */
  #isSummary = false;

  protected override childrenCreated(): void {
    Utils.SoundManager.stopBg();
    this.btn_ok.onTap(() => this.#confirm());
    this.btn_next.onTap(() => this.#goOn());
    this.cb_needGuide.on(Ev.CHANGE, () => this.#switchAuto());
    this.btn_statistics.onTap(() => facade().showSubView('FightMediator', 'STATISTICS', this.params.record));
    this.btn_oneMore.onTap(() => {
      const { playerPy } = GameMVC;
      this.hide();
      playerPy.ChallengePlayer(playerPy.challengePlayerId);
    });
    const viewType = ACTIVITY_ENTRANCE.JINGCAI;
    for (const [button, leave] of [
      [this.btn_train, () => MainJumpConfig.jumpTo(MODULE.Hero)],
      [this.btn_summon, () => MainJumpConfig.jumpTo(MODULE.HeroGaCha)],
      [this.btn_activities, () => facade().showSubView('ActivityMediator', 'MAIN', { viewType })],
    ] as const)
      button.onTap(() => {
        const follow = () => {
          leave();
          PopUpManager.closeAll();
        };
        afterWayBack('ways to get stronger', follow, BEFORE_OTHERS);
        // With the result, the list that the battle was chosen from: it would lie over that screen.
        PopUpManager.closeAll();
      });
  }

  override updateView({ record }: Params): void {
    super.updateView();
    const { playbackResult } = GameMVC.fightPy;
    const { sFinalBattleResultVO: series, reqFightParams: request } = this.#fight;
    const { teams, battleType = 0 } = record;
    const told: SeriesPlayback = playbackResult ?? {
      teams,
      battleType,
      result: record.result,
      winC: series.winC,
      loseC: series.totalC - series.winC,
    };
    const match = { ...told, result: resultFor(request, record, told.result) };
    const isVersus = versus.includes(match.battleType);
    const isLost = match.result === LOSE;
    // Who sees a battle again gets nothing for it.
    const rewards = request.type === T.EBattleTypeBattleBack ? [] : rewardsOf(record);
    this.btn_statistics.isPresent = teams.length > 0;
    this.btn_oneMore.isPresent = request.type === T.EBattleTypePvP;
    this.gp_ret_1.isPresent = isVersus;
    // Some contests give points only, and their own screens tell them.
    this.gp_ret_0.isPresent = !isVersus && !isLost && rewards.length > 0;
    this.gp_result.isPresent = !isVersus && isLost && !request.ignoreStringWay;
    this.#showHurt(record);
    this.#offerNext(isVersus ? undefined : nextFightOf(record));
    if (isVersus) this.#showSides(match);
    else {
      this.#announce(!isLost);
      if (!isLost) this.#showRewards(rewards);
    }
    if (!record.escaped) return;
    this.gp_new.visible = false;
    void showFlight(this.gp_main).then(() => (this.gp_new.visible = true));
  }

  override onDestroy(): void {
    clock.clearInterval(this.#countdown);
    // The next battle may begin while they are read: they would come back when it has ended.
    facade().hideSubView('FightMediator', 'STATISTICS');
    super.onDestroy();
    notify(CN.REWARD_CLOSE, { result: this.params.record.result });
    notify(CN.FIGHT_RESULT_CLOSE);
  }

  #announce(isWon: boolean): void {
    Utils.SoundManager.playSound(isWon ? 'sound_shengli_mp3' : 'sound_shibai_mp3');
    this.gp_bg.removeAll();
    void Utils.DragonBoneTools.playOnce({
      effectName: isWon ? 'common_shengli_2' : 'common_zhanbai_2',
      parent: this.gp_bg,
      keep: true,
    });
  }

  // ---- Players against players

  #showSides({ teams, battleType, result, winC, loseC }: SeriesPlayback): void {
    this.#announce(result === WIN);
    const isSeries = battleType === T.EBattleTypeTeamArena;
    this.blb_team_0.text = isSeries ? `${winC}:${loseC}` : 'VS';
    this.lb_match.text = !isSeries ? '' : this.#isSummary ? '总比分' : `第${'一二三'[winC + loseC - 1]}场`;
    const supplies = battleType === T.EBattleTypeTribeBattle ? suppliesOf(this.#fight) : [];
    for (const side of [0, 1] as const) {
      const team = teams[side];
      if (team) this[`gp_team_${side}`].updateData({ vo: team });
      if (team) this[`lb_name_${side}`].text = team.name;
      const score = supplies[side];
      this[`gp_score_${side}`].isPresent = Boolean(score);
      if (!score) continue;
      const { value, change } = score;
      this[`lb_score_${side}`].text = String(value);
      this[`lb_change_${side}`].text = change > 0 ? `+${change}` : String(change);
      this[`lb_change_${side}`].textColor = change > 0 ? colors.successOnInk : colors.dangerOnInk;
    }
  }

  #confirm(): void {
    const { sFinalBattleResultVO: series } = this.#fight;
    const isLast = series.battleType === T.EBattleTypeTeamArena && series.totalC === SERIES;
    if (!isLast || this.#isSummary) return this.hide();
    this.#isSummary = true;
    this.btn_statistics.isPresent = false;
    const { result, winC, totalC } = series;
    const battleType = T.EBattleTypeTeamArena;
    this.#showSides({ teams: [], battleType, result, winC, loseC: totalC - winC });
  }

  // ---- What can be had

  #showRewards(rewards: ItemParams[]): void {
    this.gp_rewards.removeAll();
    for (const reward of rewards)
      this.gp_rewards.add(Object.assign(BaseItemFactory.create(reward), { scaleX: 0.84, scaleY: 0.84 }));
    const columns = Math.min(rewards.length, COLUMNS);
    this.sl_reward.width = columns * (CELL + GAP) - GAP;
    this.gp_ret_0.height = rewards.length > COLUMNS ? 266 : 172;
  }

  #showHurt({ battleType, teams: [own], entityResults }: battle.SBattleResultP): void {
    const ids = own?.entities.map(({ entityId }) => entityId) ?? [];
    const hurt = entityResults
      .filter(({ entityId }) => ids.includes(entityId))
      .reduce((sum, { totalHurt = 0 }) => sum + totalHurt, 0);
    this.gp_hurt.isPresent = bosses.includes(battleType);
    this.blb_hurt.text = MathUtils.formatNumStyle1(hurt);
  }

  // ---- The next battle

  #offerNext(next: NextFight | undefined): void {
    this.#next = next;
    this.gp_next.isPresent = Boolean(next);
    this.btn_ok.isPresent = !next?.isOnlyWay;
    this.cb_needGuide.isPresent = next?.isAutomatic !== undefined;
    this.cb_needGuide.selected = next?.isAutomatic ?? false;
    this.#countDown();
  }

  #goOn(): void {
    if (this.#next?.start()) this.hide();
  }

  #switchAuto(): void {
    const { selected } = this.cb_needGuide;
    rememberAutomatic(selected);
    if (selected) this.#goOn();
    else this.#countDown();
  }

  #countDown(): void {
    clock.clearInterval(this.#countdown);
    this.cb_needGuide.label = '自动战斗';
    if (!this.cb_needGuide.selected) return;
    let left = AUTO_WAIT;
    this.#countdown = clock.setInterval(() => {
      if (--left) this.cb_needGuide.label = `自动战斗（${left}s）`;
      else this.#goOn();
    }, 1000);
  }
}
