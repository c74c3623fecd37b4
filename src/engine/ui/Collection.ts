import { Emitter, Ev } from '../events.ts';

/** The contents of a list. Every change is told with the place it concerns, or none for all. */
export class Collection<T> extends Emitter {
  #source: T[];

  constructor(source: T[] = []) {
    super();
    this.#source = source;
  }

  get source(): T[] {
    return this.#source;
  }
  set source(source: T[]) {
    this.replaceAll(source);
  }

  get length(): number {
    return this.#source.length;
  }

  at(index: number): T | undefined {
    return this.#source[index];
  }

  add(item: T): void {
    this.addAt(item, this.length);
  }

  addAt(item: T, index: number): void {
    this.#source.splice(index, 0, item);
    this.refresh();
  }

  removeAt(index: number): T | undefined {
    const [removed] = this.#source.splice(index, 1);
    this.refresh();
    return removed;
  }

  replaceAt(index: number, item: T): void {
    this.#source[index] = item;
    this.emit(Ev.CHANGE, index);
  }

  replaceAll(items: T[]): void {
    this.#source = items;
    this.refresh();
  }

  /** Redraws the row of an item, or all rows. */
  refresh(item?: T): void {
    const index = item === undefined ? -1 : this.#source.indexOf(item);
    this.emit(Ev.CHANGE, index < 0 ? undefined : index);
  }
}
