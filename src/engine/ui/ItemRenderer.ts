import { guard } from '../guard.ts';
import { Component } from './Component.ts';

/** A row or cell of a list. Cells are used again for other rows. */
export class ItemRenderer<T = any> extends Component {
  itemIndex = -1;
  #data: T | undefined;
  #selected = false;

  get data(): T {
    return this.#data as T;
  }
  set data(data: T) {
    this.#data = data;
    this.#draw();
  }

  get selected(): boolean {
    return this.#selected;
  }
  set selected(selected: boolean) {
    if (selected === this.#selected) return;
    this.#selected = selected;
    this.selectionChanged();
  }

  /** At every assignment and redraw, also of the same object; never before the parts exist. */
  protected dataChanged(): void {}

  /** A state that the cell itself has set stays. */
  protected selectionChanged(): void {
    if (['', 'up', 'selected'].includes(this.state)) this.state = this.#selected ? 'selected' : 'up';
  }

  protected override entered(): void {
    const first = !this.created;
    super.entered();
    if (first) this.#draw();
  }

  #draw(): void {
    // A faulty row must not take the others with it.
    if (this.created && this.#data !== undefined) guard(() => this.dataChanged());
  }
}
