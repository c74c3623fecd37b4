import { Ev } from '../events.ts';
import type { Label } from '../text/Label.ts';
import { Component } from './Component.ts';
import type { Image } from './Image.ts';

/** The button itself is the target of its taps, never a part of it. */
export class Button extends Component {
  declare labelDisplay?: Label;
  declare iconDisplay?: Image;
  #label: string | undefined;
  #icon: string | undefined;
  #down = false;
  #waits = false;

  constructor() {
    super();
    this.touchChildren = false;
    this.on(Ev.TOUCH_BEGIN, () => this.#press(true));
    for (const type of [Ev.TOUCH_END, Ev.TOUCH_RELEASE_OUTSIDE, Ev.TOUCH_CANCEL, Ev.REMOVED]) {
      this.on(type, () => this.#press(false));
    }
  }

  get label(): string {
    return this.#label ?? '';
  }
  set label(text: string) {
    this.#label = text;
    if (this.labelDisplay) this.labelDisplay.text = text;
  }

  get icon(): string {
    return this.#icon ?? '';
  }
  set icon(source: string) {
    this.#icon = source;
    if (this.iconDisplay) this.iconDisplay.source = source;
  }

  /** Looks disabled, but can be tapped and tells why nothing happens. */
  get waits(): boolean {
    return this.#waits;
  }
  set waits(waits: boolean) {
    this.#waits = waits;
    this.refreshState();
  }

  protected override partsChanged(): void {
    if (this.labelDisplay && this.#label !== undefined) this.labelDisplay.text = this.#label;
    if (this.iconDisplay && this.#icon !== undefined) this.iconDisplay.source = this.#icon;
    this.refreshState();
  }

  protected override enabledChanged(): void {
    this.refreshState();
  }

  /** The first of these that the skin knows; any other name was set from outside and stays. */
  protected stateNames(): string[] {
    if (!this.enabled || this.#waits) return ['disabled'];
    return this.#down ? ['down'] : [];
  }

  protected refreshState(): void {
    const own = ['', 'up', 'down', 'disabled', 'selected', 'selectedDown', 'selectedDisabled'];
    if (!own.includes(this.state)) return;
    this.state = this.stateNames().find(name => this.hasSkinState(name)) ?? 'up';
  }

  #press(down: boolean): void {
    if (down === this.#down) return;
    this.#down = down;
    this.refreshState();
  }
}
