import { Ev } from '../events.ts';
import { Component } from '../ui/Component.ts';
import type { Label } from './Label.ts';

/** Takes what the player types: the browser's own field, laid over ours. Tests call `type`. */
export interface TextEditor {
  open(input: TextInput, onInput: (text: string) => void, onClose: () => void): void;
}

export const textEditor: { current: TextEditor | undefined } = { current: undefined };

/** One line of text, or several. Parts: `textDisplay`, and `promptDisplay` for the empty field. */
export class TextInput extends Component {
  declare textDisplay: Label;
  declare promptDisplay?: Label;
  maxChars = 0;
  /** Several lines; one that is too long for a single one is cut off at its end. */
  multiline = false;
  /** Shows dots. */
  password = false;
  /** Only characters that match are taken. */
  restrict: RegExp | undefined;
  #text = '';
  #prompt = '';
  #align: 'left' | 'center' | 'right' = 'left';
  #focused = false;

  constructor() {
    super();
    this.touchChildren = false;
    this.onTap(() => this.focus());
  }

  get text(): string {
    return this.#text;
  }
  set text(text: string) {
    this.#text = this.#accept(text);
    this.#draw();
  }

  get prompt(): string {
    return this.#prompt;
  }
  set prompt(prompt: string) {
    this.#prompt = prompt;
    this.#draw();
  }

  get textAlign(): 'left' | 'center' | 'right' {
    return this.#align;
  }
  set textAlign(align: 'left' | 'center' | 'right') {
    this.#align = align;
    this.#draw();
  }

  focus(): void {
    if (this.#focused) return;
    this.#focused = true;
    this.emit(Ev.FOCUS_IN);
    textEditor.current?.open(
      this,
      text => this.type(text),
      () => {
        this.#focused = false;
        this.#draw();
        this.emit(Ev.FOCUS_OUT);
      },
    );
    this.#draw();
  }

  /** The player changed the text. */
  type(text: string): void {
    const accepted = this.#accept(text);
    if (accepted === this.#text) return;
    this.#text = accepted;
    this.#draw();
    this.emit(Ev.CHANGE);
  }

  protected override partsChanged(): void {
    this.#draw();
  }

  #accept(text: string): string {
    const allowed = this.restrict ? [...text].filter(character => this.restrict!.test(character)) : [...text];
    return (this.maxChars ? allowed.slice(0, this.maxChars) : allowed).join('').replace(/\n/g, '');
  }

  #draw(): void {
    if (!this.textDisplay) return;
    this.textDisplay.textAlign = this.#align;
    // While the browser's field lies over it, ours would show through.
    this.textDisplay.visible = !(this.#focused && textEditor.current);
    const characters = [...this.#text];
    const shown = this.password ? characters.fill('•') : characters;
    this.textDisplay.text = shown.join('');
    while (!this.multiline && this.textDisplay.numLines > 1 && shown.pop())
      this.textDisplay.text = shown.join('');
    if (!this.promptDisplay) return;
    this.promptDisplay.text = this.#prompt;
    this.promptDisplay.visible = !this.#text && this.textDisplay.visible;
  }
}
