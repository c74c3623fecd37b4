import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import type { MapVO } from '../../data/vo/maps.ts';
import { format } from '../../engine/json.ts';
import { skinned } from '../../engine/skin/skinned.ts';

export interface Treasure {
  /** Without a map of one's own: how such maps are. */
  vo?: MapVO;
  config?: { code: number; desc: string };
  /** The player stands where it lies. */
  canGet?: boolean;
  /** The player can be led there. */
  showAutoBtn?: boolean;
  customCB?: () => void;
}

/** Where a treasure lies. */
export class GuajiCBTDetailPanel extends skinned('GuajiCBTDetailPanelSkin', BasePanel) {
  constructor(private readonly treasure: Treasure) {
    super();
  }

  protected override childrenCreated(): void {
    const { vo, config = vo?.config, canGet, showAutoBtn, customCB } = this.treasure;
    const place = vo ? GameMVC.guajiPy.getShowTipsForPosition(vo.position) : '？？';
    this.item.updateData({ type: EEntityType.EEntityTypeMap, code: config?.code });
    this.lb_desc.text = format(config?.desc ?? '', [place]);
    this.btn_go.label = vo && canGet ? '挖宝' : vo && showAutoBtn ? '自动寻路' : '确定';
    this.btn_go.onTap(() => {
      this.hide();
      customCB?.();
    });
  }
}
