/*
 * Buttons that keep a selected state, switched by a tap or by code. A tap that switches it sends
 * the change event; assigning the state does not. Radio buttons on the stage are listed by group
 * name, and choosing one deselects the others listed there.
 */
import { Ev } from '../events.ts';
import { Button } from './Button.ts';

export class ToggleButton extends Button {
  #selected = false;

  constructor() {
    super();
    this.on(Ev.TAP, () => this.tapped());
  }

  get selected(): boolean {
    return this.#selected;
  }
  set selected(selected: boolean) {
    if (selected === this.#selected) return;
    this.#selected = selected;
    this.refreshState();
  }

  protected tapped(): void {
    this.selected = !this.selected;
    this.emit(Ev.CHANGE);
  }

  protected override stateNames(): string[] {
    const names = super.stateNames();
    if (!this.#selected) return names;
    // From `up` alone this makes `selectedUp`, `selected`, `up`: the selected forms come first.
    return [...names.map(name => `selected${name[0]!.toUpperCase()}${name.slice(1)}`), 'selected', ...names];
  }
}

export class CheckBox extends ToggleButton {}

/** One of the buttons with the same group name is chosen. */
export class RadioButton extends ToggleButton {
  static readonly #groups = new Map<string, Set<RadioButton>>();
  static #choices = 0;
  value: unknown;
  #group = '';
  /** Counts up with every choice. */
  #chosen = 0;

  get group(): string {
    return this.#group;
  }
  set group(name: string) {
    // Needs the old name, so it has to come before the new one is stored.
    RadioButton.#groups.get(this.#group)?.delete(this);
    this.#group = name;
    if (this.stage) this.#join();
  }

  constructor() {
    super();
    this.on(Ev.ADDED, () => this.#join());
    this.on(Ev.REMOVED, () => RadioButton.#groups.get(this.#group)?.delete(this));
  }

  /**
   * Accessors are overridden as a pair: with the setter alone, reading would give undefined.
   */
  override get selected(): boolean {
    return super.selected;
  }
  override set selected(selected: boolean) {
    super.selected = selected;
    if (!selected) return;
    this.#chosen = ++RadioButton.#choices;
    // The others run this setter too, but with false they return above, so it does not go round in
    // circles.
    for (const other of RadioButton.#groups.get(this.#group) ?? [])
      if (other !== this) other.selected = false;
  }

  protected override tapped(): void {
    if (this.selected) return;
    this.selected = true;
    this.emit(Ev.CHANGE);
  }

  #join(): void {
    const members = RadioButton.#groups.get(this.#group) ?? new Set();
    RadioButton.#groups.set(this.#group, members.add(this));
    // Choices made off the stage meet here: the latest holds.
    const selected = [...members].filter(member => member.selected).sort((a, b) => b.#chosen - a.#chosen);
    // If A was chosen third and B fifth, B stays and A is deselected.
    for (const earlier of selected.slice(1)) earlier.selected = false;
  }
}
