import type { HeroVO } from '../../data/vo/gear.ts';
import { Ev } from '../../engine/events.ts';
import type { SkillDetailsPanel, SkillItem } from './skills.ts';

interface About {
  code?: number | undefined;
  /** Why it does not work yet. */
  tips?: string | undefined;
  heroVo?: HeroVO | undefined;
}

/** Tells what a skill does while a finger rests on it. */
export function describeWhilePressed(item: SkillItem, panel: SkillDetailsPanel, about: () => About): void {
  panel.visible = panel.touchChildren = false;
  item.touchChildren = false;
  item.on(Ev.TOUCH_BEGIN, () => {
    const { code, tips, heroVo } = about();
    if (!code) return;
    panel.updateItem({ code, ...(tips && { tips }), ...(heroVo && { heroVo }) });
    panel.visible = true;
  });
  for (const type of [Ev.TOUCH_END, Ev.TOUCH_RELEASE_OUTSIDE, Ev.TOUCH_CANCEL, Ev.REMOVED])
    item.on(type, () => (panel.visible = false));
}
