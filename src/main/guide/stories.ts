import { BasePanel } from '../../app/BaseFull.ts';
import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { registerClass } from '../../engine/classes.ts';
import { clock } from '../../engine/clock.ts';
import type { Group } from '../../engine/display/Group.ts';
import { parseJson } from '../../engine/json.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Label } from '../../engine/text/Label.ts';
import { Tween } from '../../engine/tween.ts';

const NPC = { model: 'hero_009_01', isStatic: true };
const TYPING = 20;
const FROM_LEFT = 3;
const TO_LEFT = 4;
const MIRRORED = 2;
/** With this line the player is asked for a name. */
const NAMING = 20001;

interface Story {
  storyId?: number;
  /** The lines themselves. */
  storyConfig?: readonly number[];
  questionId?: number;
  /** After the last line. */
  cb?: () => void;
}

interface Line {
  id?: number;
  text: string;
  /** Spoken by nobody who is there. */
  others: boolean;
  flipX: number;
}

function lineOf(id: number): Line | undefined {
  const row = Config.storySubConfig()[id];
  if (!row) return undefined;
  const text = String(row.content || row.question || '').replaceAll('%s', GameMVC.playerPy.playerInfoVO.name);
  return { id, text, others: Number(row.others) === 1, flipX: Number(row.flipX) };
}

/** Shows a line letter by letter. */
class Typewriter {
  #timer: number | undefined;
  #finish: (() => void) | undefined;

  type(label: Label, text: string, done?: () => void): void {
    let shown = 0;
    label.text = '';
    this.#finish = () => {
      this.stop();
      label.text = text;
      done?.();
    };
    this.#timer = clock.setInterval(() => {
      label.text = text.slice(0, ++shown);
      if (shown >= text.length) this.#finish?.();
    }, TYPING);
  }

  /** False if the line stood there already. */
  finish(): boolean {
    const isTyping = this.#finish !== undefined;
    this.#finish?.();
    return isTyping;
  }

  stop(): void {
    clock.clearInterval(this.#timer);
    this.#finish = undefined;
  }
}

/** It falls into its place, then speaks. */
function enter(text: Group, ready: () => void): void {
  Object.assign(text, { alpha: 0, rotation: -90 });
  Tween.get(text).wait(500).to({ alpha: 1, rotation: 0 }, 200).call(ready);
}

/** Somebody talks to the player, line by line. */
export class StoryView extends skinned('StoryViewSkin', BasePanel) {
  protected override _popActionType = FROM_LEFT;
  protected override _removeActionType = TO_LEFT;
  readonly #writer = new Typewriter();
  readonly #lines: readonly number[];
  #next = 0;
  #line: Line | undefined;
  #ended = false;

  constructor(private readonly story: Story) {
    super();
    const row = story.storyId ? Config.storyConfig()[story.storyId] : undefined;
    this.#lines = row ? readCell<number[]>(row.subs) : (story.storyConfig ?? []);
  }

  protected override childrenCreated(): void {
    this.heroModel.update(NPC);
    this.btn_fanhui.onTap(() => this.#close());
    this.#place(lineOf(this.#lines[0] ?? 0));
    enter(this.gp_text, () => {
      this.onTap(() => this.#tapped());
      this.nextStep();
    });
  }

  override onDestroy(): void {
    this.#writer.stop();
  }

  nextStep(): void {
    // Who has a name isn't asked again.
    if (this.#lines[this.#next] === NAMING && GameMVC.loginPy.loginGameVO.isCreated) this.#next++;
    const line = this.#next < this.#lines.length ? lineOf(this.#lines[this.#next++]!) : undefined;
    this.#line = line;
    if (!line) return this.#end();
    this.#place(line);
    if (line.text) this.#writer.type(line.others ? this.lb_others : this.lb_content, line.text);
  }

  showAll(): boolean {
    return this.#writer.finish();
  }

  #place(line: Line | undefined): void {
    if (!line) return;
    this.gp_content.visible = !line.others;
    this.gp_others.visible = line.others;
    this.scl_heroModel.visible = !line.others;
    this.scl_heroModel.x = line.flipX === MIRRORED ? this.width - this.scl_heroModel.width : 0;
  }

  #tapped(): void {
    if (this.#ended) return;
    const goOn = () => void (this.showAll() || this.nextStep());
    if (this.#line?.id !== NAMING) return goOn();
    this.visible = false;
    const closeCB = () => {
      this.visible = true;
      this.showAll();
      this.nextStep();
    };
    facade().showSubView('PlayerMediator', 'ROLE_NAME', { clickDarkClose: false, closeCB });
  }

  #end(): void {
    if (this.#ended) return;
    const question = Config.questionConfig()[this.story.questionId ?? 0];
    this.#ended = true;
    if (question) {
      this.#place({ text: '', others: false, flipX: 0 });
      this.#writer.type(this.lb_content, question.question, () => (this.btn_fanhui.visible = true));
      return;
    }
    this.gp_content.visible = false;
    this.#close();
    this.story.cb?.();
  }

  #close(): void {
    this.#ended = true;
    this.hide();
  }
}
registerClass('StoryView', StoryView);

/** The same without an entrance, over the picture of who speaks. */
export class StoryView2 extends skinned('StoryViewSkin2', BasePanel) {
  protected override _popActionType = FROM_LEFT;
  protected override _removeActionType = TO_LEFT;
  readonly #writer = new Typewriter();
  readonly #lines: readonly number[];
  #next = 0;

  constructor(private readonly story: Story) {
    super();
    const row = story.storyId ? Config.storyConfig()[story.storyId] : undefined;
    this.#lines = row ? readCell<number[]>(row.subs) : (story.storyConfig ?? []);
  }

  protected override childrenCreated(): void {
    this.onTap(() => void (this.#writer.finish() || this.nextStep()));
    this.nextStep();
  }

  override onDestroy(): void {
    this.#writer.stop();
  }

  nextStep(): void {
    if (this.#next > this.#lines.length) return;
    const line = lineOf(this.#lines[this.#next++] ?? 0);
    if (line) {
      this.img_bg.source = line.flipX === MIRRORED ? 'xinshou_img_juese_png' : 'xinshou_img_fuwan_png';
      if (line.text) this.#writer.type(this.lb_content, line.text);
      return;
    }
    this.#next = Infinity;
    this.gp_content.visible = false;
    this.hide();
    this.story.cb?.();
  }
}
registerClass('StoryView2', StoryView2);

/** A word of advice at the edge of the screen; the tutorial takes it away. */
export class StoryViewForGuide extends skinned('StoryViewForGuideSkin', BasePanel) {
  constructor(private readonly advice: { text: string }) {
    super();
    this.percentWidth = this.percentHeight = undefined;
    this.checkForGuide = false;
  }

  protected override childrenCreated(): void {
    this.heroModel.update(NPC);
    enter(this.gp_text, () => (this.lb_content.text = this.advice.text));
  }
}

const LINE_EVERY = 2000;
const RISE = 15_000;
const FADE = 1000;

/** A story that rises over the dark screen. */
export class BigStoryView extends skinned('BigStoryViewSkin', BasePanel) {
  readonly #lines: readonly string[];
  #shown = 0;
  #isWhole = false;

  constructor(private readonly story: { content: string; cb?: () => void }) {
    super();
    this.#lines = parseJson(story.content);
  }

  protected override childrenCreated(): void {
    UIActionManager.fadeBlink(this.lb_skip, true, false, FADE);
    this.onTap(() => this.showAll());
    this.#rise();
    this.repeat(LINE_EVERY, () => !this.#isWhole && this.#rise());
  }

  /** The first tap shows the whole story, the second ends it. */
  showAll(): void {
    if (this.#isWhole) return this.finish();
    this.#isWhole = true;
    this.#clear();
    const all = this.gp_lines.add(makeLine(this.#lines.join('\n')));
    Object.assign(all, { lineSpacing: 24, verticalCenter: 0 });
  }

  finish(): void {
    if (!this.stage) return;
    this.hide();
    this.story.cb?.();
  }

  #rise(): void {
    const text = this.#lines[this.#shown++];
    if (text === undefined) return;
    const line = this.gp_lines.add(makeLine(text));
    Object.assign(line, { y: 600, alpha: 0 });
    Tween.get(line)
      .to({ alpha: 1, y: 600 * (1 - FADE / RISE) }, FADE)
      .to({ y: 600 * (FADE / RISE) }, RISE - 2 * FADE)
      .to({ alpha: 0, y: 0 }, FADE)
      .call(() => {
        line.removeSelf();
        if (!this.gp_lines.numChildren) this.finish();
      });
  }

  #clear(): void {
    for (const line of this.gp_lines.children) Tween.removeTweens(line);
    this.gp_lines.removeAll();
  }
}
registerClass('BigStoryView', BigStoryView);

function makeLine(text: string): Label {
  const style = { size: 28, bold: true, textColor: 0xfff5e3, textAlign: 'center', horizontalCenter: 0 };
  return Object.assign(new Label(), style, { text }) as Label;
}
