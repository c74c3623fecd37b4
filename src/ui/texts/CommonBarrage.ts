import { registerClass } from '../../engine/classes.ts';
import { random } from '../../engine/random.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Label, type TextRun } from '../../engine/text/Label.ts';
import { Tween } from '../../engine/tween.ts';
import { Component } from '../../engine/ui/Component.ts';
import { colors } from '../../data/display/colors.ts';

interface Message {
  text: string | TextRun[];
  startX?: number;
  startY?: number;
  duration?: number;
  doneCB?: () => void;
}

interface FormattedMessage {
  text: string | TextRun[];
  textHeight?: number;
  /** Points a second. */
  speed?: number;
  doneCB?: () => void;
}

/** Between two messages in a row. */
const GAP = 48;

/** Messages that cross a lane from right to left. */
export class CommonBarrage extends skinned('CommonBarrageSkin', Component) {
  duration = 5000;
  readonly #idle: Label[] = [];
  #row = 0;

  constructor() {
    super();
    this.createParts();
  }

  addOneMsg({ text, startX, startY, duration, doneCB }: Message): void {
    if (!text.length) return;
    const label = this.#labelFor(text);
    label.x = startX || this.gp_msg.width;
    label.y = startY || random.next() * this.gp_msg.height;
    this.#cross(label, duration || this.duration, doneCB);
  }

  /** Finds a free place by itself; all messages are equally fast. */
  addOneMsgAutoFormat({ text, textHeight = 45, speed = 200, doneCB }: FormattedMessage): void {
    if (!text.length) return;
    const present = this.gp_msg.children as Label[];
    const y = (this.#row++ % Math.max(1, Math.floor(this.height / textHeight))) * textHeight;
    const [last, ahead] = [present.at(-1), present.findLast(other => other.y === y)];
    const label = this.#labelFor(text);
    label.x = Math.max(
      this.width,
      last ? last.x + last.textWidth / 4 : 0,
      ahead ? ahead.x + ahead.textWidth + GAP : 0,
    );
    label.y = y;
    this.#cross(label, ((label.x + label.textWidth) / speed) * 1000, () => {
      if (!this.gp_msg.numChildren) this.#row = 0;
      doneCB?.();
    });
  }

  #labelFor(text: string | TextRun[]): Label {
    const label =
      this.#idle.pop() ??
      Object.assign(new Label(), {
        textColor: colors.onInk,
        stroke: 3,
        strokeColor: colors.ink950,
      });
    if (typeof text === 'string') label.text = text;
    else label.textFlow = text;
    return label;
  }

  #cross(label: Label, ms: number, done?: () => void): void {
    this.gp_msg.add(label);
    Tween.get(label)
      .to({ x: -label.textWidth }, ms)
      .call(() => {
        label.removeSelf();
        this.#idle.push(label);
        done?.();
      });
  }
}
registerClass('CommonBarrage', CommonBarrage);
