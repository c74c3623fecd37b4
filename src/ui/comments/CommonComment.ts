/*
 * Shows the comments on a subject, passes them to a floating stream and handles likes for both.
 * open starts the first requests and an interval that repeats them; #load stores the comments,
 * feeds the stream and has #draw fill the list. A like waits for the server's answer before
 * anything is celebrated or redrawn. Answers can come after the page is closed, so drawing the
 * comments depends on the stage.
 */
import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { Utils } from '../../app/Utils.ts';
import { registerClass } from '../../engine/classes.ts';
import { clock } from '../../engine/clock.ts';
import type { DisplayObject } from '../../engine/display/DisplayObject.ts';
import type { TouchInfo } from '../../engine/display/Stage.ts';
import { Ev } from '../../engine/events.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import {
  favouritesFirst,
  fetchComments,
  fetchStatus,
  likeComment,
  likeSubject,
  type Comment,
  type Subject,
} from './comments.ts';
import type { FloatingComments } from './FloatingComments.ts';

/**
 * Milliseconds between two loads while the page is open.
 */
const REFRESH = 30_000;

function celebrate({ stageX, stageY }: TouchInfo, button: DisplayObject, isFalling = false): void {
  Utils.MsgUtils.addNumberEffect('+1', button, stageX, stageY, isFalling ? -1 : 1);
}

interface Row {
  comment: Comment;
  like: (comment: Comment) => Promise<boolean>;
}

class CommentItem extends skinned('CommentItemSkin', ItemRenderer)<Row> {
  protected override childrenCreated(): void {
    this.btn_like.onTap(async (touch: TouchInfo) => {
      // Read at the tap, since the list can give this row another comment after the handler was
      // bound.
      const { comment, like } = this.data;
      if (await like(comment)) celebrate(touch, this.btn_like, true);
    });
  }

  protected override dataChanged(): void {
    const { name, head, content, num, time, tup_player: likedBy } = this.data.comment;
    this.head.updateData({ vo: { avatar: head } });
    this.lb_name.text = name;
    this.lb_time.text = `[${time}]`;
    this.lb_content.text = content;
    this.btn_like.label = String(num);
    // A comment the player has liked takes no more taps and is greyed below; both are set each
    // time, so a reused row recovers.
    this.btn_like.touchEnabled = !likedBy;
    UIActionManager.setGrey(this.btn_like, Boolean(likedBy));
  }
}

/** What players say about a hero or a magical weapon, and how many like it. */
export class CommonComment extends skinned('CommonCommentSkin', Component) {
  #subject: Subject | undefined;
  #stream: FloatingComments | undefined;
  #comments: readonly Comment[] = [];
  /** Comments that were there when the page was opened. */
  #known: number | undefined;
  /** 0: the player may like the thing. */
  #status: number | undefined;
  #timer: number | undefined;

  protected override childrenCreated(): void {
    this.btn_like.onTap((touch: TouchInfo) => void this.#likeSubject(touch));
    this.btn_send.onTap(() => tell('评论功能维护中'));
    // Without this the interval would go on asking the server after the page is gone.
    this.on(Ev.REMOVED, () => clock.clearInterval(this.#timer));
  }

  /** Also lets the comments float by. */
  open(subject: Subject, stream: FloatingComments): void {
    this.#subject = subject;
    this.#stream = stream;
    // Likes from the stream take the same path as those from the list, so the list is redrawn for
    // them too.
    stream.onLike = comment => this.#like(comment);
    // A second open without a removal in between would otherwise leave two intervals running.
    clock.clearInterval(this.#timer);
    this.#timer = clock.setInterval(() => {
      void this.#load();
      // Without an answer nobody could like the thing until the page is opened again.
      if (this.#status === undefined) void this.#readStatus();
    }, REFRESH);
    void this.#readStatus();
    void this.#load();
  }

  async #load(): Promise<void> {
    const comments = await fetchComments(this.#subject!);
    if (!this.stage) return;
    if (comments) {
      this.#comments = comments;
      // An empty list leaves the count unset, so the first list with comments in it decides what
      // was already known.
      this.#known ??= comments.length || undefined;
      // New comments stand at the front: with 10 known and 13 loaded, the first 3 are passed as
      // new. On the load that sets the count there are none.
      this.#stream!.float(comments, comments.slice(0, Math.max(0, comments.length - (this.#known ?? 0))));
    }
    // Also runs without an answer and then shows the comments of the last successful load.
    this.#draw();
  }

  #draw(): void {
    const like = (comment: Comment) => this.#like(comment);
    this.list_comments.show(
      CommentItem,
      favouritesFirst(this.#comments).map((comment): Row => ({
        comment,
        like,
      })),
    );
    this.lb_empty.visible = !this.#comments.length;
  }

  async #like(comment: Comment): Promise<boolean> {
    const isLiked = await likeComment(comment, this.#subject!);
    if (isLiked && this.stage) this.#draw();
    return isLiked;
  }

  async #readStatus(): Promise<void> {
    const answer = await fetchStatus(this.#subject!);
    // Leaves #status undefined, which makes the interval ask again.
    if (!answer) return;
    this.#status = Number(answer.status ?? 0);
    this.btn_like.label = String(answer.num ?? 0);
  }

  async #likeSubject(touch: TouchInfo): Promise<void> {
    // An unknown status refuses as well, so a tap counts just after the server has said 0.
    if (this.#status !== 0) return tell(this.#subject!.likedText);
    // Taken away before the request, so that a second tap cannot send another like while the first
    // is under way.
    this.#status = undefined;
    const answer = await likeSubject(this.#subject!);
    // The like did not get through, so the player may try again.
    if (answer === undefined) this.#status = 0;
    else celebrate(touch, this.btn_like);
    // The new number on the button comes from the server and is not counted up here.
    await this.#readStatus();
  }
}
registerClass('CommonComment', CommonComment);
