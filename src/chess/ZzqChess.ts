import { facade, notify, showing } from '../app/AppFacade.ts';
import { BaseFull } from '../app/BaseFull.ts';
import { getActivatedHaloId } from '../data/halos.ts';
import { serverTime } from '../data/calendar.ts';
import { CN } from '../app/CN.ts';
import { confirm } from '../app/confirm.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { MainJumpConfig } from '../app/MainJumpConfig.ts';
import { tell } from '../app/tell.ts';
import { UIActionManager } from '../app/UIActionManager.ts';
import { Utils } from '../app/Utils.ts';
import { Config, constant } from '../data/Config.ts';
import { ZZQ_CONST } from '../data/display/screens.ts';
import { EBattleResult } from '../data/enums/battle.ts';
import type { DisplayObject } from '../engine/display/DisplayObject.ts';
import { Ev } from '../engine/events.ts';
import { skinned } from '../engine/skin/skinned.ts';
import type { TextRun } from '../engine/text/Label.ts';
import { Tween } from '../engine/tween.ts';
import { colors, rarities } from '../data/display/colors.ts';
import { ZzqChessPlayerHead } from './heads.ts';
import { distinctKinds } from './icons.ts';
import { ZzqHaloItem } from './halos.ts';
import { Slots } from './slots.ts';
import { byPlace, streakOf } from './standings.ts';
import { goldTip, heroLimitTip } from './tips.ts';
import { ZzqWinEffect } from './ZzqWinEffect.ts';
import type { MergePlace } from './ZzqPy.ts';

const UPGRADE = 'common_huijushengji_1';
const VANISH = 'common_kapaixiaoshi';
const STREAKS = [5, 8, 10];
/** Every player may have one. */
const BANNERS = 6;
const DEMON = 5;
const LANE_SPEED = 100;

/** The board of a running game. */
export class ZzqChess extends skinned('ZzqChessSkin', BaseFull) {
  readonly #heads = new Map<string, ZzqChessPlayerHead>();
  readonly #banners = Array.from({ length: BANNERS }, () => new ZzqWinEffect());
  #slots!: Slots;
  #text = '';
  #seconds = 0;
  /** Server time at which the phase began. */
  #since = 0;

  protected override childrenCreated(): void {
    const { zzqPy } = GameMVC;
    this.#slots = new Slots(this.gp_heroList, {
      move: (from, to) => void zzqPy.ChangeFormation(from, to),
      open: vo => facade().showSubView('ZzqMediator', 'DETAIL', { vo }),
    });
    for (const player of zzqPy.curRoomInfo?.players ?? []) {
      const head = new ZzqChessPlayerHead(player, zzqPy.curRoomInfo!.uuid);
      this.#heads.set(player.uuid, this.gp_players.add(head));
    }
    for (const banner of this.#banners) this.gp_effect.add(banner);
    this.#listen();
    this.repeat(1000, () => this.#tick());
    this.updateCurPlayerInfo();
    this.updatePlayerHeads();
  }

  override updateView(_params?: unknown, fromCreate = false): void {
    super.updateView();
    // Only now do answers find the board.
    if (!fromCreate) return;
    void GameMVC.zzqPy.GetHeroList();
    void GameMVC.zzqPy.GetWchessRoomInfo();
  }

  updateCurPlayerInfo(): void {
    const player = GameMVC.zzqPy.curPlayer;
    if (!player) return;
    const need = Config.chessLevelHeroOther(player.level)?.exp ?? 1;
    this.lb_jinbi.text = String(player.gold);
    this.blb_level.text = `${player.level}级`;
    this.pb_exp.maximum = need;
    this.pb_exp.value = player.level >= Config.chessLevelHeroLength() ? need : player.exp;
    const isIn = player.life > 0;
    this.#slots.isLocked = !isIn;
    this.btn_4.enabled = isIn;
    this.btn_6.enabled = isIn && player.level < Config.chessLevelHeroLength();
    this.updateHeroList();
  }

  updateHeroList(): void {
    const { curHeroList, curPlayer } = GameMVC.zzqPy;
    this.#slots.update(curHeroList, curPlayer?.level ?? 1);
    const codes = this.#lineUp();
    this.lb_renshu.text = `${curHeroList.filter(({ isInFormation }) => isInFormation).length}/${this.#slots.openCount}`;
    this.gp_halo.removeAll();
    for (const id of getActivatedHaloId(codes, true)) this.gp_halo.add(new ZzqHaloItem(id));
  }

  /** Before the heroes are drawn anew: the effects play where the merged ones still stand. */
  updateEffect(): void {
    const { effectList1, effectList2 } = GameMVC.zzqPy;
    const needOf = ([first]: readonly MergePlace[]) => (first?.race === DEMON ? 1 : 2);
    if (!effectList1.length || effectList1.length < needOf(effectList1)) return;
    const landing = this.#slots.firstEmpty();
    this.#merge([...effectList1.map(({ pos }) => pos), ...(landing ? [landing] : [])]);
    if (effectList2.length && effectList2.length >= needOf(effectList2))
      this.#merge(effectList2.map(({ pos }) => pos));
  }

  updatePlayerHeads(): void {
    const players = [...(GameMVC.zzqPy.curRoomInfo?.players ?? [])].sort(byPlace);
    for (const [index, player] of players.entries()) {
      const head = this.#heads.get(player.uuid);
      if (!head) continue;
      head.updateData(player);
      UIActionManager.setAbsGrey(head, player.life <= 0);
      Tween.removeTweens(head);
      Tween.get(head as DisplayObject).to({ y: index * (head.height + 6) }, 250, 'sineInOut');
    }
  }

  updateBarrage(): void {
    const { zzqPy } = GameMVC;
    const nameOf = (uuid: string | undefined) => zzqPy.getPlayerInfoByUuid(uuid)?.name;
    const lines: TextRun[][] = [];
    for (const { uuid, code } of zzqPy.barrageInfo.splice(0)) {
      const hero = Config.chessHero()[code ?? 0];
      const name = nameOf(uuid);
      if (hero && name)
        lines.push([
          { text: `${name} → ` },
          {
            text: `${hero.name} ${'★'.repeat(hero.initStar)}`,
            style: { textColor: rarities[hero.color - 1]?.light ?? colors.onInk },
          },
        ]);
    }
    const number = (value = 0): TextRun => ({
      text: String(value),
      style: { textColor: colors.successOnInk },
    });
    const details = zzqPy.battleDetailBarrageInfo.splice(0).sort((a, b) => (a.round ?? 0) - (b.round ?? 0));
    for (const { attackUuid, defenceUuid, attackNum, defenceNum } of details) {
      const [attacker, defender] = [nameOf(attackUuid), nameOf(defenceUuid)];
      if (attacker && defender)
        lines.push([
          { text: `${attacker} ` },
          number(attackNum),
          { text: ` → ${defender} ` },
          number(defenceNum),
        ]);
    }
    for (const text of lines) this.CommonBarrage.addOneMsgAutoFormat({ text, speed: LANE_SPEED });
  }

  updateIsStreak(): void {
    let number = 0;
    for (const player of GameMVC.zzqPy.curRoomInfo?.players ?? []) {
      const { isWon, length: winNum } = streakOf(player);
      if (isWon && STREAKS.includes(winNum) && number < this.#banners.length)
        this.#banners[number]!.updateEffectInfo({ name: player.name, winNum, number: number++ });
    }
  }

  popResult(): void {
    const record = GameMVC.zzqPy.latestFightStatis;
    if (!record) return;
    const isWon = record.result === EBattleResult.EBattleResultWin;
    this.img_result.source = isWon ? 'zzq_txt_shengli_png' : 'zzq_txt_zhanbai_png';
    this.img_result.alpha = 0;
    Tween.removeTweens(this.img_result);
    Tween.get(this.img_result).to({ alpha: 1 }, 500).wait(1000).to({ alpha: 0 }, 500);
  }

  /** The phase may have begun before this screen opened. */
  countDown(text: string, seconds: number): void {
    const { sysDt = 0, dt = 0, opponentList = [], uuid } = GameMVC.zzqPy.curRoomInfo ?? {};
    this.#text = text;
    this.#seconds = seconds;
    this.#since = serverTime() - (sysDt - dt);
    const pair = opponentList.find(({ attackUuid }) => attackUuid === uuid);
    const opponent = GameMVC.zzqPy.getPlayerInfoByUuid(pair?.defenceUuid);
    if (opponent) this.lb_next.text = opponent.name;
    this.#tick();
  }

  showUp(): void {
    const { width, height } = this.gp_up;
    void Utils.DragonBoneTools.playOnce({
      effectName: 'common_zzqdjts',
      parent: this.gp_up,
      x: width / 2,
      y: height / 2,
    });
  }

  #tick(): void {
    if (!this.#seconds) return;
    const left = Math.floor(this.#seconds - (serverTime() - this.#since));
    if (left <= 0) return;
    const shown = left - 1;
    const isSoon = GameMVC.zzqPy.isPreparing && shown <= ZZQ_CONST.DAOJISHI_RED;
    this.blb_tips.text = `${isSoon ? '即将战斗' : this.#text}\n${shown}`;
    this.blb_tips.textColor = isSoon ? colors.dangerOnInk : colors.onInk;
    if (isSoon) notify(CN.ZZQ_STATUS_FIGHT_DAOJISHI, shown);
  }

  #lineUp(): number[] {
    const heroes = GameMVC.zzqPy.curHeroList.filter(({ isInFormation }) => isInFormation);
    return distinctKinds(heroes.map(({ code }) => code));
  }

  /** The first place keeps the hero that has grown. */
  #merge(places: number[]): void {
    const [first, ...others] = places.sort((a, b) => a - b);
    this.#slots.playEffect(first!, UPGRADE);
    for (const pos of others) this.#slots.playEffect(pos, VANISH);
  }

  #listen(): void {
    const show = (screen: 'HEROBOOK' | 'RECORD' | 'LEVELDATA') => showing('ZzqMediator', screen);
    const showHalos = () => {
      const codeList = this.#lineUp();
      if (codeList.length) facade().showSubView('ZzqMediator', 'HEROHALO', { codeList });
      else tell('请先上阵英雄');
    };
    for (const [part, act] of [
      [this.btn_fanhui, () => this.#leave()],
      [this.btn_1, showHalos],
      [this.gp_halo, showHalos],
      [this.btn_2, show('HEROBOOK')],
      [this.btn_3, show('RECORD')],
      [this.btn_4, () => GameMVC.zzqMed.showCards()],
      [this.btn_5, show('LEVELDATA')],
      [this.btn_6, () => this.#study()],
    ] as const)
      part.onTap(act);
    this.#explain(this.gp_info_1, () => goldTip(GameMVC.zzqPy.curPlayer!));
    this.#explain(this.gp_info_2, heroLimitTip);
  }

  /** As long as a finger rests on the part. */
  #explain(part: DisplayObject, text: () => TextRun[]): void {
    part.on(Ev.TOUCH_BEGIN, () => {
      if (!GameMVC.zzqPy.curPlayer) return;
      this.lb_desc.textFlow = text();
      this.gp_tips.visible = true;
    });
    for (const type of [Ev.TOUCH_END, Ev.TOUCH_CANCEL, Ev.TOUCH_RELEASE_OUTSIDE, Ev.TOUCH_LEAVE])
      part.on(type, () => (this.gp_tips.visible = false));
  }

  #study(): void {
    const [exp = 0, gold = 0] = constant('WchessExpShop') ?? [];
    const commonTips = `确定花费${gold}个金币，购买${exp}点经验吗？`;
    confirm({ commonTips, source: 'zzq_buy_exp', cb: true }, async () => {
      if ((await GameMVC.zzqPy.BuyExp()) && this.stage) this.showUp();
    });
  }

  /** The game of somebody alive goes on without them. */
  #leave(): void {
    const quit = () => {
      notify(CN.ZZQ_STATUS_QUIT);
      MainJumpConfig.jumpTo();
      notify(CN.MAIN_FORCE_UPDATE_BANNER);
    };
    if ((GameMVC.zzqPy.curPlayer?.life ?? 0) > 0) return quit();
    const commonTips = '确定退出本局游戏吗？退出游戏不会影响本局排名。';
    confirm({ commonTips, source: 'zzq_exit_btn' }, async () => {
      if (await GameMVC.zzqPy.ExitChess()) quit();
    });
  }
}
