import { ask } from '../../app/messages.ts';
import { tell } from '../../app/tell.ts';
import type { replacement } from '../../gen/messages.ts';

/** Exchanges of one hero for another. */
export class Replacement {
  /** The hero that is being exchanged, and the kind it becomes. */
  replaceHeroInfo: replacement.ReplaceHeroInfo = {};

  async replaceHero({ uuid }: { uuid: string }) {
    const reply = await ask('replacement', 'ReplaceHero', { uuid });
    if (reply?.info) this.replaceHeroInfo = reply.info;
    return reply?.info;
  }

  /** Takes the new hero. */
  async affirmReplaceHero(uuid: string) {
    const reply = await ask('replacement', 'AffirmReplaceHero', { uuid, isReplace: true });
    if (!reply) return undefined;
    this.replaceHeroInfo = reply.info ?? {};
    tell('英雄置换成功');
    return reply;
  }

  /** An exchange that was begun and never settled counts as accepted. */
  async getReplaceInfo(): Promise<void> {
    const reply = await ask('replacement', 'GetReplaceInfo');
    const uuid = reply?.info?.uuid;
    if (uuid) await ask('replacement', 'AffirmReplaceHero', { uuid, isReplace: true });
  }
}
