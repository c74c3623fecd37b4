/**
 * What the server told about one thing, under the field names of its message. A record belongs to the store
 * that holds it and is updated in place, so that every screen with a reference sees the latest state.
 */
export abstract class BaseVO<Message = unknown> {
  /** True since the first update. */
  isInited = false;
  /** Marked by owners that sweep a collection, and by records whose table row must be looked up again. */
  isExpire = false;

  update(_message: Message): void {
    this.isExpire = false;
    this.isInited = true;
  }

  /**
   * Brings `target` to what the server lists, in its order. What `idOf` knows again keeps its record: a screen that
   * holds it goes on with the same thing.
   */
  static updateArr<Message, VO extends { update(message: Message): void }>(
    source: readonly Message[] | undefined,
    target: VO[],
    Record: new (message: Message) => VO,
    idOf: (thing: Message | VO) => unknown,
  ): void {
    if (!source) return;
    const known = new Map(target.map(held => [idOf(held), held]));
    const current = source.map(message => {
      const held = known.get(idOf(message));
      if (!held) return new Record(message);
      known.delete(idOf(message));
      held.update(message);
      return held;
    });
    target.splice(0, target.length, ...current);
  }
}
