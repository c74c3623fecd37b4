import { readJson } from '../../engine/json.ts';
import { BaseVO } from './BaseVO.ts';

/** A record that remembers whether a watched field changed since its screen last drew it. */
export abstract class DirtyValueVO<Message = unknown> extends BaseVO<Message> {
  isDirty = false;
  /** The watched fields; without them every comparison counts as a change. */
  caseDirtyKeys?: readonly string[];

  iAmClean(): void {
    this.isDirty = false;
  }

  isDiff(message: Message | undefined): boolean {
    if (!message || !this.caseDirtyKeys) return true;
    const held = this as Record<string, unknown>;
    const incoming = message as Record<string, unknown>;
    return this.caseDirtyKeys.some(key => differs(held[key], incoming[key]));
  }
}

function differs(held: unknown, incoming: unknown): boolean {
  if (held instanceof DirtyValueVO) return held.isDiff(incoming);
  // Servers leave zeros out.
  if (typeof held === 'number') return held !== (incoming ?? 0);
  if (typeof held !== 'object' || held === null) return held !== incoming;
  const value = typeof incoming === 'string' ? readJson(incoming) : incoming;
  if (value === undefined || value === null) return true;
  // One level deep; members that only the held object has are its own business.
  return Object.entries(value).some(([key, member]) => (held as Record<string, unknown>)[key] !== member);
}
