import { facade } from '../../app/AppFacade.ts';
import { BaseFull } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { GuildWarStatus } from '../../data/enums/guild.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import type { Group } from '../../engine/display/Group.ts';
import { clock } from '../../engine/clock.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import type { Image } from '../../engine/ui/Image.ts';
import { showHelp } from '../../ui/dialogs/HelpDialog.ts';
import './GuildWarCrowns.ts';
import './GuildWarMainView_Battle.ts';
import './GuildWarMainView_Building.ts';
import './GuildWarMatch.ts';
import type { GuildWarPy, NewBattle } from './GuildWarPy.ts';
import './GuildWarResult.ts';
import { ROUTES, type Route } from './routes.ts';
import type { Timetable } from './timetable.ts';

const moduleId = MODULE.GuildWar;
const S = GuildWarStatus;
const MIDNIGHT = [24, 0] as const;
/** The last building falls before the result shows, in ms. */
const RESULT_DELAY = 2000;
/** Seconds around the start in which whoever looks is told of it. */
const START_SPAN = 5;

interface Phase {
  /** Before "时间：". */
  caption: string;
  getEnd?: (times: Timetable) => readonly number[];
  hasFlags?: boolean;
  isFought?: boolean;
}

const phases: Record<GuildWarStatus, Phase> = {
  [S.NotOpen]: { caption: '未开启' },
  [S.Close]: { caption: '未开启' },
  [S.UnEnroll]: { caption: '未报名' },
  [S.Enroll]: { caption: '报名', getEnd: ([enrolment]) => enrolment[2] },
  [S.Wait]: { caption: '等待', getEnd: () => MIDNIGHT },
  [S.Adjust]: { caption: '调整', getEnd: ([, battles]) => battles[2], hasFlags: true },
  [S.WaitBattle]: { caption: '等待', getEnd: ([, battles]) => battles[3], hasFlags: true },
  [S.Battle]: { caption: '战斗', getEnd: ([, battles]) => battles[4], isFought: true },
  [S.BattleEnd]: { caption: '等待开启', getEnd: () => MIDNIGHT, isFought: true },
};

const showRanking = (index: number) => () => {
  const module = GameMVC.loginPy.loginGameVO.singleSign ? 'GUILD_WAR_SINGLE' : 'GUILD_WAR';
  facade().showSubView('RankMediator', 'COMMON', { module, index });
};

/** The field on which the guilds meet. */
export class GuildWarMainView extends skinned('GuildWarMainSkin', BaseFull)<Partial<NewBattle>> {
  #isAsked = false;
  #resultCheck: number | undefined;
  /** The battles whose result was shown: all that happens in the guild in the evening would bring it back. */
  #settled: GuildWarPy['recordController'];

  protected override childrenCreated(): void {
    for (const [part, act] of [
      [this.btn_back, () => this.leave()],
      [this.btn_help, showHelp(moduleId)],
      [this.btn_enroll, () => GameMVC.guildWarPy.Enroll()],
      [this.btn_formation, () => facade().showSubView('GuildWarMediator', 'FORMATION')],
      [this.btn_rank, showRanking(0)],
      [this.btn_reward, showRanking(1)],
      [
        this.btn_record,
        () => {
          if (GameMVC.guildWarPy.recordController) facade().showSubView('GuildWarMediator', 'RECORD');
          else tell('暂无记录');
        },
      ],
    ] as const)
      part.onTap(() => void act());
    for (const route of ROUTES) {
      this[`self_${route}`].initItem(route, true);
      this[`opp_${route}`].initItem(route, false);
      this[`front_${route}`].initItem(route);
    }
    this.repeat(1000, () => {
      GameMVC.guildWarPy.followClock();
      this.#updateTime();
    });
  }

  /** Something about the war has changed, or a battle is over. */
  override updateView({ route, record }: Partial<NewBattle> = {}): void {
    super.updateView();
    const { guildWarPy } = GameMVC;
    if (!this.#isAsked) {
      this.#isAsked = true;
      return void guildWarPy.GetGuildWarInfo();
    }
    if (route && record) this.#showBattle({ route, record });
    else this.#showAll();
    if (this.#phase.isFought) this.#announceStart();
  }

  get #phase(): Phase {
    return phases[GameMVC.guildWarPy.curStatus];
  }

  #showAll(): void {
    const { guildWarPy } = GameMVC;
    const { curStatus, selfInfo, opponentInfo, firstRecord, constValue } = guildWarPy;
    const { hasFlags = false, isFought = false } = this.#phase;
    const { selfEnrolled, enrolledMemberNum } = selfInfo;
    const mayEnroll = guildWarPy.nowEnrollable() && !selfEnrolled;
    this.gp_enroll.visible = curStatus === S.Enroll || mayEnroll;
    this.btn_enroll.enabled = !selfEnrolled;
    this.btn_enroll.label = selfEnrolled ? '已报名' : '报名';
    this.blb_enrollNum.text = `${enrolledMemberNum}/${constValue.GuildWarEnrollLimit ?? enrolledMemberNum}`;
    this.gp_formation.visible = curStatus === S.Adjust && !mayEnroll;
    this.gp_battle.visible = isFought;
    // Nobody came to fight.
    this.img_winwin.visible = !opponentInfo && !guildWarPy.recordController;
    for (const route of ROUTES) {
      this.#showBuildings(route);
      this[`self_${route}`].updateFlag(hasFlags);
      this[`opp_${route}`].updateFlag(hasFlags && opponentInfo !== undefined);
      this.#showFront(route);
    }
    this.#showScores();
    this.#updateTime();
    if (hasFlags && opponentInfo && !firstRecord.matchSuccess) {
      firstRecord.matchSuccess = true;
      this.gp_msg_ms.show(selfInfo.guild.name ?? '', opponentInfo.guild.name ?? '');
    }
  }

  // ---- The battles

  #showBattle({ route, record }: NewBattle): void {
    const { guildWarPy } = GameMVC;
    const { self, opp } = guildWarPy.duelOf(record);
    const hasWon = guildWarPy.recordController!.hasWon(record);
    const left = guildWarPy.frontOf(route);
    const front = this[`front_${route}`];
    front.duel.show(self?.baseInfo?.name ?? '', opp?.baseInfo?.name ?? '', hasWon);
    front.updateHP(left.self, left.opp);
    front.moveTo(left.self, left.opp, () => this.#onMoveEnd(route));
  }

  #onMoveEnd(route: Route): void {
    const { guildWarPy } = GameMVC;
    this.#showBuildings(route);
    const [self, opp] = this.#showScores();
    if (!guildWarPy.recordController?.isRouteBattleOver(route)) return;
    this[`front_${route}`].visible = false;
    const taker = guildWarPy.takerOf(route);
    if (taker) this.gp_msg_score.show(route, taker === 'self', taker === 'self' ? self : opp);
  }

  #showFront(route: Route): void {
    const { guildWarPy } = GameMVC;
    const { recordController } = guildWarPy;
    const front = this[`front_${route}`];
    front.visible = recordController !== undefined && !recordController.isRouteBattleOver(route);
    if (!front.visible) return;
    const { self, opp } = guildWarPy.frontOf(route);
    front.updateHP(self, opp);
    front.moveTo(self, opp);
  }

  #showBuildings(route: Route): void {
    const { guildWarPy } = GameMVC;
    const left = guildWarPy.frontOf(route);
    const all = guildWarPy.membersOn(route);
    const taker = this.#phase.isFought ? guildWarPy.takerOf(route) : undefined;
    this[`self_${route}`].updateHp(left.self, all.self, taker === 'opp');
    this[`opp_${route}`].updateHp(left.opp, all.opp, taker === 'self');
  }

  /** The crowns of the own guild and of the other one: one for each route that was taken. */
  #showScores(): readonly [self: number, opp: number] {
    const { guildWarPy } = GameMVC;
    const { selfInfo, opponentInfo } = guildWarPy;
    const takers = this.#phase.isFought ? ROUTES.map(route => guildWarPy.takerOf(route)) : [];
    const crowns = (['self', 'opp'] as const).map(side => takers.filter(taker => taker === side).length);
    const scores = [crowns[0]!, crowns[1]!] as const;
    this.gp_opp.visible = opponentInfo !== undefined;
    this.head_self.updateData({ vo: selfInfo.guild });
    this.head_opp.updateData({ vo: opponentInfo?.guild });
    this.lb_self.text = selfInfo.guild.name ?? '';
    this.lb_opp.text = opponentInfo?.guild.name ?? '';
    showCrowns(this.gp_score_self, scores[0], 'gonghui_img_huangguandi01_png');
    showCrowns(this.gp_score_opp, scores[1], 'gonghui_img_huangguandi02_png');
    clock.clearTimeout(this.#resultCheck);
    this.#resultCheck = this.delay(RESULT_DELAY, () => this.#showResult(scores));
    return scores;
  }

  #showResult(scores: readonly [number, number]): void {
    const { recordController, firstRecord, selfInfo, opponentInfo } = GameMVC.guildWarPy;
    if (!recordController?.allOver || firstRecord.battleResult || recordController === this.#settled) return;
    firstRecord.battleResult = true;
    this.#settled = recordController;
    this.gp_msg_result.show(selfInfo, opponentInfo, scores);
  }

  #announceStart(): void {
    const { firstRecord, constValue } = GameMVC.guildWarPy;
    if (firstRecord.battleStart) return;
    firstRecord.battleStart = true;
    const begin = constValue.GuildWarDt?.[1][3] ?? MIDNIGHT;
    if (Math.abs(Utils.TimerManager.getLeftTime(begin)) <= START_SPAN)
      void Utils.DragonBoneTools.playOnce({ effectName: 'common_gonghuizhanzdks', parent: this.gp_msg });
  }

  #updateTime(): void {
    const { TimerManager } = Utils;
    const { caption, getEnd } = this.#phase;
    const times = GameMVC.guildWarPy.constValue.GuildWarDt;
    const end = times && getEnd?.(times);
    this.lb_time_desc.text = end ? `${caption}时间：` : caption;
    this.lb_time.text = end ? TimerManager.getFormatBySecond1(TimerManager.getLeftTime(end)) : '';
  }
}

function showCrowns(group: Group, won: number, empty: string): void {
  group.children.forEach((crown, index) => {
    (crown as Image).source = index < won ? 'gonghui_img_huangguan_png' : empty;
  });
}
