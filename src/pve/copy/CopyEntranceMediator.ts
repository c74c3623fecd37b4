import { BaseMediator } from '../../app/BaseMediator.ts';
import { CN } from '../../app/CN.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { CopyEntranceView } from './CopyEntranceView.ts';

/** Resource dungeons and the expedition, and the hub that leads to them. */
export class CopyEntranceMediator extends BaseMediator {
  static readonly N = 'CopyEntranceMediator';
  static readonly SV = { ENTRANCE: 1 } as const;

  protected override readonly interests = {
    [CN.HIDE_ALL_SUBVIEW]: () => this.hideAllSubView(),
  };

  constructor() {
    super(CopyEntranceMediator.N);
    MainJumpConfig.registerMediator(21, CopyEntranceMediator.N);
  }

  protected override initSubView(): void {
    this.addSubView(CopyEntranceMediator.SV.ENTRANCE, CopyEntranceView);
  }
}
