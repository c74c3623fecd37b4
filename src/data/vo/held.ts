import type { BaseVO } from './BaseVO.ts';

interface Entity<Message> extends BaseVO<Message> {
  uuid: string;
  num?: number | undefined;
}

/** Owned things by uuid. A thing that comes again is updated in place: screens keep what they hold. */
export class Held<Message extends { uuid?: string }, VO extends Entity<Message>> extends Map<string, VO> {
  constructor(private readonly Record: new (message: Message) => VO) {
    super();
  }

  /** A full list replaces everything; a partial one adds and updates. */
  merge(messages: readonly Message[], isFull = false): void {
    if (isFull) for (const held of this.values()) held.isExpire = true;
    for (const message of messages) {
      const held = this.get(message.uuid ?? '');
      if (held) held.update(message);
      else this.set(message.uuid ?? '', new this.Record(message));
    }
    if (isFull) for (const [uuid, held] of this) if (held.isExpire) this.delete(uuid);
  }

  /** Takes some of a stack; an empty stack goes. */
  reduce(uuid: string, num = 1): void {
    const held = this.get(uuid);
    if (!held) return;
    held.num = Math.max(0, (held.num ?? 0) - num);
    if (!held.num) this.delete(uuid);
  }
}
