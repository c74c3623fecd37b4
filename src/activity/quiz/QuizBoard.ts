import { readCell } from '../../data/cells.ts';
import type { Row } from '../../data/tables.ts';
import { registerClass } from '../../engine/classes.ts';
import { clock } from '../../engine/clock.ts';
import { Ev } from '../../engine/events.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { parseMarkup } from '../../engine/text/markup.ts';
import { Component } from '../../engine/ui/Component.ts';

export type Question = Row<'t_quora'>;

export const isRight = (question: Question | undefined, option: number): boolean =>
  question?.correct === option;

export const verdictOn = (question: Question | undefined, option: number): string =>
  isRight(question, option) ? '非常棒，回答正确！' : '遗憾，回答错误！';

const LETTERS = 'ABCD';
const RETRY = 3000;

/** One of the answers; ticked or crossed out as soon as that may be known. */
export class QuizOption extends skinned('QuizOptionSkin', Component) {
  constructor() {
    super();
    this.createParts();
  }

  update(text: string | undefined, isChosen: boolean, isCorrect: boolean | undefined): void {
    this.isPresent = text !== undefined;
    this.lb_answer.text = text;
    this.img_chosen.visible = isChosen;
    this.img_mark.visible = isCorrect !== undefined;
    this.img_mark.source = isCorrect ? 'jsjhd_img_gou_png' : 'jsjhd_img_cha_png';
  }
}
registerClass('QuizOption', QuizOption);

/** A question with its answers. Before and after the questions it says so: its states are "waiting" and "done". */
export class QuizBoard extends skinned('QuizBoardSkin', Component) {
  /** Options count from 1. */
  onAnswer: ((option: number) => unknown) | undefined;
  #retry: number | undefined;

  constructor() {
    super();
    this.createParts();
    for (const [index, option] of this.answerGp.entries()) option.onTap(() => this.onAnswer?.(index + 1));
    this.on(Ev.REMOVED, () => clock.clearTimeout(this.#retry));
  }

  get answerGp(): QuizOption[] {
    return [this.gp_answer0, this.gp_answer1, this.gp_answer2, this.gp_answer3];
  }

  showQuestion(title: string, question: Question | undefined, chosen: number, isRevealed: boolean): void {
    const answers = readCell(question?.answer);
    this.state = '';
    this.lb_questionId.text = title;
    this.lb_question.textFlow = parseMarkup(question?.question ?? '找不到题目配置');
    for (const [index, option] of this.answerGp.entries())
      option.update(
        answers[index] ? `${LETTERS[index]}. ${answers[index]}` : undefined,
        index + 1 === chosen,
        isRevealed ? isRight(question, index + 1) : undefined,
      );
  }

  /** Until the server has answered a tap, further ones do nothing; if it refuses, the player can soon try again. */
  block(ms = RETRY): void {
    clock.clearTimeout(this.#retry);
    this.gp_answerParent.touchChildren = false;
    this.#retry = clock.setTimeout(() => this.release(), ms);
  }

  release(): void {
    clock.clearTimeout(this.#retry);
    this.gp_answerParent.touchChildren = true;
  }
}
registerClass('QuizBoard', QuizBoard);
