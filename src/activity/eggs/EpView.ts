/*
 * Tells a special event of the egg activity together with the reward that came with it. The event
 * may be undefined; then the title is empty and a stock description is shown.
 */
import type { Json, Triple } from '../../data/tables.ts';
import type { gameDef } from '../../gen/messages.ts';
import { BaseEpRewardView } from '../../ui/dialogs/BaseEpRewardView.ts';

export type SpecialEvent = [
  id: number,
  unused: unknown,
  rewards: Json<Triple[]>,
  unused2: unknown,
  title: string,
  description: string,
  picture: string,
];

/** Something else than a prize came out of the egg. */
export class EpView extends BaseEpRewardView {
  constructor(
    private readonly event: SpecialEvent | undefined,
    rewards: gameDef.SClientReward | undefined,
  ) {
    // The description has to go in through the base constructor, and so is read from the
    // parameter: `this.event` does not exist before `super` returns.
    super({ config: { titleFixed: '特殊事件', resultDesc: [event?.[5] || '无描述'] }, rewards });
  }

  protected override childrenCreated(): void {
    super.childrenCreated();
    const [, , , , title = '', , picture] = this.event ?? [];
    this.frame.title = title;
    this.showPicture(picture);
  }
}
