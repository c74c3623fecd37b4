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

  /** Updates the records of `target` by position, appends missing ones and cuts the rest off. */
  static updateArr<Message, VO extends { update(message: Message): void }>(
    source: readonly Message[] | undefined,
    target: VO[],
    Record: new (message: Message) => VO,
  ): void {
    if (!Array.isArray(source)) return;
    source.forEach((message: Message, index) => {
      const held = target[index];
      if (held) held.update(message);
      else target.push(new Record(message));
    });
    target.length = source.length;
  }
}
