import { notify } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { Utils } from '../../app/Utils.ts';
import { Group } from '../../engine/display/Group.ts';
import { stage } from '../../engine/display/Stage.ts';
import { Ev } from '../../engine/events.ts';
import { random } from '../../engine/random.ts';
import { Label } from '../../engine/text/Label.ts';
import { Tween } from '../../engine/tween.ts';
import { Button } from '../../engine/ui/Button.ts';

export interface Comment {
  code: number;
  /** The commenter. */
  id: number;
  name: string;
  head: string;
  content_id: number;
  content: string;
  /** Likes. */
  num: number;
  /** Set: the player likes it already. */
  tup_player?: number | string;
  time?: string;
  strTime: number;
  serverId: number;
}

const LANES = 3;
const STEP = 1700;
const CROSSING = 5000;
const MOST_AFLOAT = 20;
/** With fewer comments each floats by once. */
const ENOUGH_TO_REPEAT = 10;

/** Comments of players that float by in three lanes; a finger on one holds its lane. */
export abstract class CommonComment<Params = any> extends BasePanel<Params> {
  declare gp_msg_0: Group;
  declare gp_msg_1: Group;
  declare gp_msg_2: Group;

  /** Newest first, the three most liked in front. */
  array: Comment[] = [];
  /** Arrived since the screen was opened: they float first. */
  newArr: Comment[] = [];
  #pool: Comment[] = [];
  readonly #shown = new Set<number>();
  readonly #held = new Set<number>();
  #count = 0;

  get #lanes(): Group[] {
    return [this.gp_msg_0, this.gp_msg_1, this.gp_msg_2];
  }

  /** One step of the stream; it goes on by itself. */
  commentsFloatingEffect(request?: { priority?: boolean; id: number }): void {
    const wait = this.#count ? STEP : 0;
    const next = () => void this.delay(wait, () => this.commentsFloatingEffect());
    const picked = request?.priority ? this.array.find(({ id }) => id === request.id) : this.#pick();
    if (!picked) {
      if (!this.#pool.length && this.array.length < ENOUGH_TO_REPEAT) return;
      if (!this.#pool.length) {
        this.#shown.clear();
        this.#pool = [...this.array];
      }
      return next();
    }
    const afloat = this.#lanes.reduce((sum, lane) => sum + lane.numChildren, 0);
    if (afloat > MOST_AFLOAT) return next();
    this.#shown.add(picked.id);
    const lane = ++this.#count % LANES;
    this.delay(wait, () => {
      this.msgOnTop(picked, undefined, lane, CROSSING);
      this.commentsFloatingEffect();
    });
  }

  msgOnTop(comment: Comment, _position: unknown, lane: number, duration = 0, doneCB?: () => void): void {
    const message = this.#lanes[lane]!.add(new Group());
    message.x = stage.width + 100;
    const text = message.add(
      Object.assign(new Label(), {
        text: comment.content,
        size: 26,
        textColor: 0xffffff,
        touchEnabled: false,
      }),
    );
    const like = message.add(new Button());
    Object.assign(like, {
      skinName: 'LikeButtonSkin',
      icon: 'yingxion_icon_dianzan_png',
      x: text.textWidth + 20,
    });
    like.label = String(comment.num);
    like.onTap(() => void this.commentPlayerTup(comment, () => (like.label = String(comment.num + 1))));
    message.on(Ev.TOUCH_BEGIN, () => this.floatingMsgPauseEvents(lane));
    for (const type of [Ev.TOUCH_END, Ev.TOUCH_RELEASE_OUTSIDE, Ev.TOUCH_CANCEL])
      message.on(type, () => this.floatingMsgResumeEvents(lane));
    Tween.get(message)
      .to({ x: -text.textWidth - 140 }, duration)
      .call(() => {
        message.removeSelf();
        doneCB?.();
      });
    if (this.#held.has(lane)) Tween.pauseTweens(message);
  }

  floatingMsgPauseEvents(lane: number): void {
    this.#held.add(lane);
    for (const message of this.#lanes[lane]!.children) Tween.pauseTweens(message);
  }

  floatingMsgResumeEvents(lane: number): void {
    this.#held.delete(lane);
    for (const message of this.#lanes[lane]!.children) Tween.resumeTweens(message);
  }

  async commentPlayerTup(comment: Comment, callback: () => void): Promise<void> {
    if (comment.tup_player) return Utils.MsgUtils.addMidMsg('只能对该条评论点赞一次！');
    const { loginPy, playerPy } = GameMVC;
    const { code, id, name, content, head, serverId } = comment;
    const answer = await Utils.Http.toGet({
      action: 'set_PlayerTup_hero',
      code,
      player_id: id,
      name,
      content,
      head,
      type: 2,
      tup_player: playerPy.playerInfoVO.playerId,
      server_id: loginPy.serverSelect?.s_id,
      area: serverId,
      from_server_id: loginPy.serverSelect?.area,
    });
    if (answer === undefined) return console.log('set_PlayerTup_hero', 'failed');
    callback();
    notify(CN.HEROCOMMENT_UPDATE, { info: comment, type: 2 });
  }

  sortByTime = (a: Comment, b: Comment): number => b.strTime - a.strTime;

  /** The three most liked go to the front. */
  sortByLike(): void {
    const best = [...this.array].sort((a, b) => b.num - a.num).slice(0, 3);
    this.array = [...best, ...this.array.filter(comment => !best.includes(comment))];
  }

  override onDestroy(): void {
    this.array = [];
    this.#pool = [];
    this.#shown.clear();
  }

  #pick(): Comment | undefined {
    const isNew = ({ id }: Comment) => !this.#shown.has(id);
    const fresh = this.newArr.findIndex(isNew);
    if (fresh >= 0) return this.newArr.splice(fresh, 1)[0];
    this.newArr = [];
    this.#pool = this.#pool.filter(isNew);
    if (!this.#pool.length) return undefined;
    return this.#pool.splice(random.int(0, this.#pool.length - 1), 1)[0];
  }
}
