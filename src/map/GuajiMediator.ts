import { BaseMediator } from '../app/BaseMediator.ts';
import { CN } from '../app/CN.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { MainJumpConfig, ModuleStyle } from '../app/MainJumpConfig.ts';
import { pushGroup } from '../app/pushGroup.ts';
import { EventDialog } from './EventDialog.ts';
import { GuajiView } from './GuajiView.ts';

export const GuajiProcessor = pushGroup({
  'risk.LayerInfoP': ({ info }) => info && GameMVC.guajiPy.updateLayerInfo(info),
  'risk.EventInfoP': ({ uuid, event }) => GameMVC.guajiPy.updateEventInfo(uuid, event),
});

/** The exploration of the world. */
export class GuajiMediator extends BaseMediator {
  static readonly N = 'GuajiMediator';
  static readonly SV = { MAIN: 1, EVENT: 7 } as const;

  protected override readonly interests = {
    [CN.HIDE_ALL_SUBVIEW]: () => {
      if (this.guajiUI) this.guajiUI.visible = false;
    },
    [CN.GUAJI_LAYER_INFO_UPDATE]: (change: { isEnterNewLayer: boolean }) =>
      this.guajiUI?.updateLayerInfo(change),
    [CN.GUAJI_LAYER_INFO_TIPS_UPDATE]: () => this.guajiUI?.updateLayerInfoTips(),
    [CN.GUAJI_LAYER_EVENT_INFO_UPDATE]: () => this.guajiUI?.updateLayerEventInfo(),
  };

  constructor() {
    super(GuajiMediator.N);
    MainJumpConfig.register({
      GUAJI: {
        moduleStyle: ModuleStyle.GUAJI,
        clickFunc: () => {
          if (this.guajiUI) this.guajiUI.visible = true;
          this.showSubView(GuajiMediator.SV.MAIN);
          this.sendNotification(CN.MAIN_CHANGE_BTN, 'GUAJI');
        },
      },
    });
  }

  get guajiUI(): GuajiView | undefined {
    return this.getSubView<GuajiView>(GuajiMediator.SV.MAIN);
  }

  protected override initSubView(): void {
    this.addSubView(GuajiMediator.SV.MAIN, GuajiView, { keepAlive: true });
    this.addSubView(GuajiMediator.SV.EVENT, EventDialog);
  }
}
