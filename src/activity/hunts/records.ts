import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { readJson, readList } from '../../engine/json.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { toneOnInk, toneOnPaper } from '../../data/display/colors.ts';

/** What somebody has drawn, as the server tells it. */
export interface Drawn {
  name: string;
  /** In server seconds. */
  dt: number;
  rewards: readonly { code: number; num: number }[];
}

interface RecordLine {
  userName: string;
  dt: number;
  rewards: Drawn['rewards'];
}

const PLAIN = 2;

/** Where the draws have ended, from 1 on: only the reply to a draw says it. */
export const drawnIn = (info: unknown): number[] =>
  readList(readJson<{ rewardShow?: number[] }>(info, {}).rewardShow);

export const linesOf = (records: readonly Drawn[] = []): RecordLine[] =>
  records.map(({ name, dt, rewards }) => ({ userName: name, dt, rewards }));

/** Who has drawn what; blank if the thing is not known. */
export class LableItemRender extends skinned('RecordItemSkin', ItemRenderer)<RecordLine> {
  protected override dataChanged(): void {
    const { userName, rewards } = this.data;
    const [reward] = rewards;
    const thing = reward && GameMVC.backpackPy.getInfoByCode(reward.code).info;
    const isKnown = Boolean(userName && thing);
    this.lb_userName.text = isKnown ? userName : '';
    this.lb_lb.visible = isKnown;
    this.lb_record.text = isKnown ? `${thing!.name}x${reward!.num}` : '';
    const toneOf = this.skinName === 'RecordOnInkSkin' ? toneOnInk : toneOnPaper;
    this.lb_record.textColor = toneOf(Number(thing?.color || PLAIN));
  }
}

/** What has been drawn so far, in the order in which it was told. */
export class ActivityTreasureHunterRecordPanel extends skinned(
  'ActivityTreasureHunterRecordPanelSkin',
  BasePanel,
) {
  constructor(private readonly params: { records: readonly Drawn[] | undefined }) {
    super();
  }

  protected override childrenCreated(): void {
    const lines = linesOf(this.params.records);
    this.list_item.show(LableItemRender, lines);
    this.gp_empty.visible = !lines.length;
  }
}
