import { registerClass } from '../../engine/classes.ts';
import { Group } from '../../engine/display/Group.ts';
import { Ev } from '../../engine/events.ts';
import { random } from '../../engine/random.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Label } from '../../engine/text/Label.ts';
import { Tween } from '../../engine/tween.ts';
import { Button } from '../../engine/ui/Button.ts';
import { Component } from '../../engine/ui/Component.ts';
import { colors } from '../../data/display/colors.ts';
import type { Comment } from './comments.ts';

const STEP = 1700;
const CROSSING = 5000;
const MOST_AFLOAT = 20;
/** Fewer comments float by once. */
const ENOUGH_TO_REPEAT = 10;

/** Comments float by in three lanes, an author once a round; a finger on one holds its lane. */
export class FloatingComments extends skinned('FloatingCommentsSkin', Component) {
  /** Gives whether the like has arrived. */
  onLike: (comment: Comment) => Promise<boolean> = async () => false;
  #all: readonly Comment[] = [];
  #fresh: Comment[] = [];
  #pool: Comment[] = [];
  /** Authors of this round. */
  readonly #shown = new Set<number>();
  readonly #held = new Set<Group>();
  #count = 0;
  #isRunning = false;

  protected override childrenCreated(): void {
    this.on(Ev.REMOVED, () => {
      Tween.removeTweens(this);
      for (const lane of this.#lanes) for (const message of lane.children) Tween.removeTweens(message);
    });
  }

  get #lanes(): Group[] {
    return [this.gp_msg_0, this.gp_msg_1, this.gp_msg_2];
  }

  /** Those that have just been written go first. */
  float(all: readonly Comment[], fresh: readonly Comment[]): void {
    if (!this.#all.length) this.#pool = [...all];
    this.#all = all;
    this.#fresh = [...fresh];
    if (!this.#isRunning) this.#step();
  }

  #step(): void {
    const afloat = this.#lanes.reduce((sum, lane) => sum + lane.numChildren, 0);
    const comment = afloat > MOST_AFLOAT ? undefined : this.#pick();
    this.#isRunning = Boolean(comment) || afloat > MOST_AFLOAT;
    if (comment) {
      this.#shown.add(comment.id);
      this.#launch(comment, this.#lanes[this.#count++ % this.#lanes.length]!);
    }
    if (this.#isRunning)
      Tween.get(this)
        .wait(STEP)
        .call(() => this.#step());
  }

  #pick(): Comment | undefined {
    const isNew = ({ id }: Comment) => !this.#shown.has(id);
    this.#fresh = this.#fresh.filter(isNew);
    this.#pool = this.#pool.filter(isNew);
    if (!this.#fresh.length && !this.#pool.length && this.#all.length >= ENOUGH_TO_REPEAT) {
      this.#shown.clear();
      this.#pool = [...this.#all];
    }
    return this.#fresh.shift() ?? this.#pool.splice(random.int(0, this.#pool.length - 1), 1)[0];
  }

  #launch(comment: Comment, lane: Group): void {
    const message = lane.add(new Group());
    message.x = this.width + 100;
    const text = message.add(
      Object.assign(new Label(), {
        text: comment.content,
        size: 26,
        textColor: colors.white,
      }),
    );
    const like = message.add(new Button());
    Object.assign(like, {
      skinName: 'LikeButtonSkin',
      icon: 'yingxion_icon_dianzan_png',
      label: String(comment.num),
      x: text.textWidth + 20,
      y: -8,
    });
    like.onTap(async () => {
      if (await this.onLike(comment)) like.label = String(comment.num);
    });
    message.on(Ev.TOUCH_BEGIN, () => this.#hold(lane, true));
    for (const type of [Ev.TOUCH_END, Ev.TOUCH_RELEASE_OUTSIDE, Ev.TOUCH_CANCEL])
      message.on(type, () => this.#hold(lane, false));
    Tween.get(message)
      .to({ x: -text.textWidth - 140 }, CROSSING)
      .call(() => message.removeSelf());
    if (this.#held.has(lane)) Tween.pauseTweens(message);
  }

  #hold(lane: Group, isHeld: boolean): void {
    if (isHeld) this.#held.add(lane);
    else this.#held.delete(lane);
    for (const message of lane.children)
      if (isHeld) Tween.pauseTweens(message);
      else Tween.resumeTweens(message);
  }
}
registerClass('FloatingComments', FloatingComments);
