/*
 * Plays the dice board: a tap sends a request, and the answer is acted out on the map before the
 * stored board changes. Answers reach updateView, which replays a single throw, hurries through
 * ten, or just draws what the proxy holds. During a show the proxy keeps an earlier board, while
 * #outcome holds the last one, so that closing the view can still store it. #begin and #end frame
 * each show and lock the buttons between them. Drawing compares the pieces on the map with the
 * proxy, so a new board has to be stored before it is drawn.
 */
import { facade } from '../../app/AppFacade.ts';
import { BaseFull } from '../../app/BaseFull.ts';
import { fight } from '../../app/fight.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { Utils } from '../../app/Utils.ts';
import { CommonIconStyle } from '../../data/display/screens.ts';
import { EBattleType } from '../../data/enums/battle.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { ChallengeEventType as T } from '../../data/enums/pve.ts';
import type { DisplayObject } from '../../engine/display/DisplayObject.ts';
import { readRecord } from '../../engine/json.ts';
import { resources } from '../../engine/resources.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { parseMarkup } from '../../engine/text/markup.ts';
import { Tween } from '../../engine/tween.ts';
import { Image } from '../../engine/ui/Image.ts';
import type { challenge } from '../../gen/messages.ts';
import { showHelp } from '../../ui/dialogs/HelpDialog.ts';
import { isWorthShowing } from '../../ui/dialogs/RewardPanel.ts';
import { cellsFrom, facing } from './board.ts';
import { EventObject, Me } from './pieces.ts';
import './SlotMachine.ts';
import { toneOnInk } from '../../data/display/colors.ts';

/**
 * The mediator loads this group for the view, and onDestroy gives it back under the same name.
 */
export const RUINS_PACK = 'group_hero_challenge';

/** Of one step. */
const MOVE_TIME = 300;
const FADE = 300;
const FACES_SHOWN = 700;
/** After ten throws the figure runs. */
const HURRY = 3;
const SCALE = 0.62;

/** Kinds of events that are only called out. */
const calls: Partial<Record<number, string>> = {
  [T.Stop]: '停止',
  [T.Move]: '瞬移',
  [T.Ahead]: '前进',
  [T.Backward]: '后退',
  [T.DoubleDice]: '双骰子',
  [T.Ending]: '到达终点',
};

/**
 * Gives markup, not plain text: it has to pass through parseMarkup before it is shown.
 */
const inTone = (quality: number, text: string) => `<font color=${toneOnInk(quality)}>${text}</font>`;

const legend = [
  `产出${inTone(2, '绿')}、${inTone(3, '蓝')}、${inTone(4, '紫')}圣物`,
  `产出${inTone(5, '橙色圣物')}`,
  `产出${inTone(6, '红色圣物')}`,
  `产出英雄碎片x50、\n${inTone(6, '红色圣物')}碎片x10`,
];

/**
 * All fields are optional, because updateView tells the two answers apart by the fields that are
 * there, and is also called with none.
 */
type News = Partial<challenge.ThrowDiceR & challenge.OneKeyThrowDiceR>;

/** Settles when the player has seen them. */
const showRewards = (rewards: any): Promise<void> =>
  new Promise(resolve => {
    // Without a panel there is no onCloseCB, so the promise has to settle here; otherwise the
    // replay would wait for ever and the buttons would stay locked.
    if (isWorthShowing(rewards))
      facade().showSubView('CommonMediator', 'REWARD_PANEL', { rewards, onCloseCB: resolve });
    else resolve();
  });

/** The board in the ruins: dice, the way of the figure, and what happens where it stops. */
export class HeroChallengeMainView extends skinned('HeroChallengeMainSkin', BaseFull)<News> {
  /**
   * The middle of the start cell is (150, 590), and the index is the cell's code: code 1 lies one
   * step up right, at (220, 553). There are 68 cells, so codes run from 0 to 67.
   */
  readonly #cells = cellsFrom(150, 590);
  readonly #events = new Map<number, EventObject>();
  /**
   * Missing until the first #draw that has a board to place it by.
   */
  #me: Me | undefined;
  /** The board at the end of what is being shown. */
  #outcome: challenge.SChess | undefined;
  /**
   * True from #begin to #end; #throw looks at it to leave the unlocking to a show that is still
   * running.
   */
  #isShowing = false;

  protected override childrenCreated(): void {
    const { heroChallengePy } = GameMVC;
    const moduleId = MODULE.Challenge;
    for (const [code, { x, y }] of this.#cells.entries()) {
      // Odd codes get the second picture, so neighbours differ; since the number of cells is even,
      // this also holds between 67 and 0. The offsets of half a cell put the stone's middle on the
      // cell's point.
      const stone = this.gp_cells.add(new Image(`yxtz_img_gezi${code % 2 ? 2 : ''}_png`));
      Object.assign(stone, { x: x - 70, y: y - 37 });
    }
    for (const index of [1, 2, 3, 4] as const)
      this[`lb_produce${index}`].textFlow = parseMarkup(legend[index - 1]!);
    const tenfold = Utils.UnlockMgr.checkPass(MODULE.Challenge10x, false);
    this.btn_oneKey.waits = !tenfold.allow;
    this.btn_roll.onTap(() => void this.#throw(() => heroChallengePy.ThrowDice()));
    this.btn_oneKey.onTap(() => {
      if (tenfold.allow) void this.#throw(() => heroChallengePy.OneKeyThrowDice());
      else tell(tenfold.ext?.tips ?? '');
    });
    this.btn_return.onTap(() => this.leave());
    this.btn_guide.onTap(showHelp(moduleId));
    // At login there may have been no answer, or no way into the ruins yet.
    if (!heroChallengePy.chessInfo)
      void heroChallengePy.GetChessInfo().then(() => this.stage && this.updateView());
  }

  override updateView(news: News = {}): void {
    super.updateView();
    if (news.walkInfos) void this.#replay(news as challenge.ThrowDiceR);
    else if (news.chessInfo) void this.#hurry(news as challenge.OneKeyThrowDiceR);
    else {
      this.#draw();
      this.#meetBoss();
    }
  }

  /** What was not shown any more has happened all the same. */
  override onDestroy(): void {
    GameMVC.heroChallengePy.updateChess(this.#outcome);
    resources.destroyGroup(RUINS_PACK);
  }

  /** One at a time, until it has been shown. */
  async #throw(request: () => Promise<News | undefined>): Promise<void> {
    // Locked before the request goes out, so that a second tap can't send another throw while the
    // first is unanswered.
    this.#setBusy(true);
    const news = await request();
    if (news && this.stage) this.updateView(news);
    // The answer may come when the player has left.
    else GameMVC.heroChallengePy.updateChess(news?.walkInfos?.at(-1)?.chessInfo ?? news?.chessInfo);
    // updateView doesn't wait for the show, but #begin has run by the time it returns. A running
    // show is therefore unlocked by its own #end, and this line frees the buttons when the request
    // brought nothing to show.
    if (!this.#isShowing) this.#setBusy(false);
  }

  #begin(outcome: challenge.SChess | undefined): void {
    this.#isShowing = true;
    this.#outcome = outcome;
    // A new throw makes every boss a new encounter, even when the figure ends on the cell where
    // the last fight was lost.
    GameMVC.heroChallengePy.metBoss = undefined;
    this.#setBusy(true);
  }

  #setBusy(isBusy: boolean): void {
    for (const button of [this.btn_roll, this.btn_oneKey]) button.enabled = !isBusy;
    // The map follows the figure during a show, so dragging it by hand is turned off as long.
    this.scl_map.policyH = isBusy ? 'off' : 'auto';
  }

  async #replay({ diceNums, walkInfos }: challenge.ThrowDiceR): Promise<void> {
    const { heroChallengePy } = GameMVC;
    this.#begin(walkInfos.at(-1)?.chessInfo);
    await this.#rollDice(diceNums);
    let before: number = T.Empty;
    for (const { endCode = 0, result, chessInfo } of walkInfos) {
      // Read before this step's board is stored, since that board may no longer list the event
      // that was just used up.
      const { kind } = heroChallengePy.eventAt(endCode);
      // The event on the previous cell decides how this one is reached: Move jumps, Backward walks
      // down the codes, anything else walks up. From 5 back to 3 that is two steps instead of 66.
      if (before === T.Move) this.#place(endCode);
      else await this.#walk(endCode, before === T.Backward ? -1 : 1);
      await this.#present(kind, readRecord(result));
      // After a departure onDestroy has already stored the final board; going on would overwrite
      // it with one from the middle of the throw.
      if (!this.stage) return;
      heroChallengePy.updateChess(chessInfo);
      this.#draw();
      before = kind;
    }
    this.#end();
    this.#meetBoss();
  }

  /** Ten throws at once: only where they end is shown, and what they brought. */
  async #hurry({ chessInfo, clientReward }: challenge.OneKeyThrowDiceR): Promise<void> {
    this.#begin(chessInfo);
    // A third of the usual time for each cell, 100 ms: from 1 to 40 are 39 steps, about four
    // seconds. A missing code counts as 0, the start.
    await this.#walk(chessInfo?.cMapCode ?? 0, 1, MOVE_TIME / HURRY);
    await showRewards(clientReward);
    if (!this.stage) return;
    GameMVC.heroChallengePy.updateChess(chessInfo);
    this.#draw();
    this.#end();
  }

  #end(): void {
    this.#isShowing = false;
    // Cleared, or closing the view later would put this board over a newer one, such as that from
    // a fight.
    this.#outcome = undefined;
    this.#setBusy(false);
  }

  async #rollDice(faces: readonly number[]): Promise<void> {
    const { gp_dice, gp_dice2 } = this;
    gp_dice2.removeAll();
    gp_dice.visible = true;
    UIActionManager.fadeIn(gp_dice, FADE);
    await Utils.DragonBoneTools.playOnce({
      effectName: 'common_toushaizi',
      parent: gp_dice,
      y: gp_dice.height / 2 + 80,
    });
    // One picture for each number thrown, so two dice simply give two faces.
    for (const face of faces) gp_dice2.add(new Image(`touzi_${face}_png`));
    await this.#pause(FACES_SHOWN);
    gp_dice.visible = false;
  }

  async #present(kind: number, { rewardInfos, playInfos }: any): Promise<void> {
    const call = calls[kind];
    if (call) tell(call);
    // The reels stop before the rewards appear, and stay visible until these are closed. Without a
    // result spin shows three different faces.
    if (kind === T.OnearmBandit) await this.gp_machine.spin(playInfos?.[0]?.isWin);
    await showRewards(rewardInfos);
    this.gp_machine.visible = false;
  }

  /** Cell by cell, around the board. */
  async #walk(end: number, way: 1 | -1, pace = MOVE_TIME): Promise<void> {
    const me = this.#me;
    const { length } = this.#cells;
    if (!me) return;
    me.isWalking = true;
    // The walk ends on an exact match, so the end must be a whole number from 0 up; 68 wraps to 0.
    while (me.mapCode !== end % length) {
      // Adding the length keeps a step back from the start in range: (0 - 1 + 68) % 68 is 67.
      const code = (me.mapCode + way + length) % length;
      const { x, y } = this.#cells[code]!;
      me.onChangingDir(facing(x - me.x, y - me.y));
      me.mapCode = code;
      this.#look(x, pace);
      await new Promise<void>(resolve => Tween.get(me).to({ x, y }, pace).call(resolve));
      this.#order();
    }
    me.isWalking = false;
  }

  /**
   * Jumps without a walk and turns the figure towards the following cell. The figure must exist
   * already.
   */
  #place(code: number): void {
    const me = this.#me!;
    const { length } = this.#cells;
    me.mapCode = code % length;
    const { x, y } = this.#cells[me.mapCode]!;
    const next = this.#cells[(me.mapCode + 1) % length]!;
    Object.assign(me, { x, y });
    me.onChangingDir(facing(next.x - x, next.y - y));
    this.#look(x);
  }

  #look(x: number, ms = 0): void {
    // Brings x to the middle of the visible part, held between 0 and the furthest scroll: with a
    // width of 640, x = 150 would give -170 and becomes 0.
    const scrollX = Math.max(0, Math.min(this.scl_map.maxScrollX, x - this.scl_map.width / 2));
    this.scl_map.stop();
    Tween.removeTweens(this.gp_map);
    Tween.get(this.gp_map).to({ scrollX }, ms);
  }

  /** The figure, the events of the board, and what a throw costs. */
  #draw(): void {
    const { heroChallengePy } = GameMVC;
    const { chessInfo, costs } = heroChallengePy;
    const [cost] = costs;
    this.resource_bar.updateBar({ costs: costs.map(([type, code]) => [type, code]), width: 170 });
    if (cost) {
      const [, code, num] = cost;
      this.icon_cost.updateItem({ code, num, style: CommonIconStyle.RIGHT });
      // Ten throws cost ten times the first entry: a cost of [1, 1, 10] shows 10 on one button and
      // 100 on the other.
      this.icon_costOnekey.updateItem({ code, num: num * 10, style: CommonIconStyle.RIGHT });
    }
    if (!chessInfo) return;
    // Made and placed once. Later draws don't move the figure; #walk and #place do, so a redraw
    // can't cut a walk short.
    if (!this.#me) {
      this.#me = this.gp_event.add(Object.assign(new Me(), { scaleX: SCALE, scaleY: SCALE }));
      this.#place(chessInfo.cMapCode ?? 0);
    }
    // Cells that the board doesn't tell any more are empty now.
    for (const mapCode of new Set([
      ...this.#events.keys(),
      ...chessInfo.map.map(cell => cell.mapCode ?? 0),
    ])) {
      const { kind, bossCode } = heroChallengePy.eventAt(mapCode);
      const held = this.#events.get(mapCode);
      // Unchanged pieces stay as they are; a cell with another kind or another boss gets a new
      // piece.
      if (held?.kind === kind && held.bossCode === bossCode) continue;
      held?.removeSelf();
      this.#events.delete(mapCode);
      if (kind === T.Empty) continue;
      const piece = new EventObject(kind, bossCode, () => this.#fight(mapCode));
      const { x, y } = this.#cells[mapCode % this.#cells.length]!;
      this.#events.set(mapCode, this.gp_event.add(Object.assign(piece, { x, y })));
    }
    this.#order();
  }

  /** Who stands lower stands in front; the figure before what is on its cell. */
  #order(): void {
    // The extra 1 puts the figure before a piece at the same height, yet not before one on a lower
    // row, which is 37 further down.
    const depth = (piece: DisplayObject) => piece.y + Number(piece === this.#me);
    const pieces = this.gp_event.children.toSorted((a, b) => depth(a) - depth(b));
    for (const piece of pieces) this.gp_event.setIndex(piece, -1);
  }

  /** Whoever stands before a boss has to fight; after a defeat only when the player wants to. */
  #meetBoss(): void {
    const { chessInfo, metBoss } = GameMVC.heroChallengePy;
    const { cMapCode = 0 } = chessInfo ?? {};
    // Code 0, which also stands for a missing board, starts no fight. Whether the cell holds a
    // boss at all is left to #fight.
    if (cMapCode && cMapCode !== metBoss) this.#fight(cMapCode);
  }

  #fight(mapCode: number): void {
    const { heroChallengePy } = GameMVC;
    const isHere = mapCode === heroChallengePy.chessInfo?.cMapCode;
    if (!isHere || heroChallengePy.eventAt(mapCode).kind !== T.AttackBoss) return;
    // Noted before the fight begins, because the redraw after it runs #meetBoss again and would
    // send a beaten player straight back in.
    heroChallengePy.metBoss = mapCode;
    const show = () => facade().updateView('HeroChallengeMediator', 'MAIN');
    fight(EBattleType.EBattleTypeHeroChallenge, 'challenge', 'ChallengeBoss', { mapCode }, ({ cbRet }) => {
      // Without a result this changes nothing, as updateChess ignores undefined; the board is then
      // asked for anew below.
      heroChallengePy.updateChess(cbRet?.chessInfo);
      show();
      // It may have been won all the same: the answer came too late.
      if (!cbRet) void heroChallengePy.GetChessInfo().then(show);
    });
  }

  #pause(ms: number): Promise<void> {
    return new Promise(resolve => this.delay(ms, resolve));
  }
}
