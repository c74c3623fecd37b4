/*
 * Lists past draws or purchases as lines of text, ordered by their `dt`. A record either brings
 * its text ready made or is worded here from a name and its first reward.
 */
import { BasePanel } from '../../app/BaseFull.ts';
import { GeneralConfig } from '../../app/GeneralConfig.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Label, type TextRun } from '../../engine/text/Label.ts';

export type DrawRecord =
  | { textFlow: TextRun[]; dt?: number }
  | { name: string; rewards: readonly { type: number; code: number; num: number }[]; dt?: number };

/**
 * Only the first reward is named. Without a reward, or without a configured name for it, the text
 * is empty, though the record still gets its label.
 */
function textOf(record: DrawRecord): TextRun[] {
  if ('textFlow' in record) return record.textFlow;
  const [reward] = record.rewards;
  const thing = reward && GeneralConfig.getEntityConfigByCode(reward.type, reward.code)?.name;
  return thing ? [{ text: `${record.name} 获得 ${thing} ×${reward.num}` }] : [];
}

/** What was won or bought before, the newest first. */
export class RecordPanel extends skinned('RecordPanel', BasePanel) {
  constructor(private readonly params: { records: readonly DrawRecord[]; title?: string }) {
    super();
  }

  protected override childrenCreated(): void {
    const { records, title = '记录' } = this.params;
    this.frame.title = title;
    // Sorts a copy, since the caller's list is readonly and `sort` works in place. Records without
    // `dt` count as 0 and come last.
    for (const record of [...records].sort((a, b) => (b.dt ?? 0) - (a.dt ?? 0)))
      this.gp_root.add(Object.assign(new Label(), { size: 22, textFlow: textOf(record) }));
  }
}
