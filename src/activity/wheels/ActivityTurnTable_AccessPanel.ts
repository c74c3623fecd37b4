import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { recordOf } from '../base/byCode.ts';
import { goRecharge } from '../money.ts';
import type { WheelActivity } from './spin.ts';

interface Way {
  label: string;
  field: 'loginTimes' | 'firstChargeTimes' | 'inviteTimes';
  most: number;
  /** True if it leads away from here. */
  go: () => boolean;
}

const ways: readonly Way[] = [
  // Whoever reads it has done it.
  { label: '登录游戏', field: 'loginTimes', most: 1, go: () => false },
  { label: '首次充值', field: 'firstChargeTimes', most: 1, go: () => (goRecharge(), true) },
  {
    label: '邀请好友',
    field: 'inviteTimes',
    most: 3,
    go() {
      const isOpen = GameMVC.activityPy.isOpen(A.InvitationCode);
      if (isOpen) GameMVC.activityMed.showViewByCode(A.InvitationCode);
      else tell('邀请活动未开启');
      return isOpen;
    },
  },
];

class AccessItem extends skinned('TurnTableAccessItemSkin', ItemRenderer)<
  Way & { done: number; close: () => void }
> {
  protected override childrenCreated(): void {
    this.btn_go.onTap(() => this.data.go() && this.data.close());
  }

  protected override dataChanged(): void {
    const { label, most, done } = this.data;
    this.lb_way.text = `${label}（${done}/${most}）`;
    this.img_done.visible = done === most;
    this.btn_go.visible = done !== most;
  }
}

/** How turns of a wheel are earned. */
export class ActivityTurnTable_AccessPanel extends skinned('ActivityNewTurnTable_AccessPanel', BasePanel) {
  constructor(private readonly code: number) {
    super();
  }

  protected override childrenCreated(): void {
    const data = recordOf<WheelActivity>(this.code)?.data;
    this.list_ways.show(
      AccessItem,
      ways
        .filter(({ field }) => this.code === A.NewTurntable || field !== 'inviteTimes')
        .map(way => ({ ...way, done: data?.[way.field] ?? 0, close: () => this.hide() })),
    );
  }
}
