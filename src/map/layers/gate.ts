import { GameMVC } from '../../app/GameMVC.ts';
import { MAP_EP_GATE_IMG } from '../../data/display/map.ts';
import { GateType, RiskEventType } from '../../data/enums/map.ts';
import { EventPoint, EventPointFactory } from '../engine/EventPoint.ts';
import { DIFFICULTY_LAYERS } from '../GuajiPy.ts';
import { askForLayer } from './GuajiGateListPanel.ts';

/** Leads to another layer: one that the player chooses, or the next. */
class EPGate extends EventPoint {
  protected override onDataChange(): void {
    this.img_icon.source = MAP_EP_GATE_IMG[this.vo.info.type];
    this.label = '传送门';
  }

  override onTrigger(done?: () => void, cancel?: () => void): void {
    const { guajiPy } = GameMVC;
    const { info, position } = this.vo;
    if (!this.checkTriggerCD()) return cancel?.();
    if (info.type !== GateType.Any) {
      void guajiPy.TriggerEvent(position);
      return done?.();
    }
    void askForLayer(guajiPy.localType, layerId => {
      EventPoint.lastTriggerTime = 0;
      if (!layerId) return cancel?.();
      void guajiPy.TriggerEvent(position, String(layerId % DIFFICULTY_LAYERS));
      done?.();
    });
  }
}

EventPointFactory.register({ [RiskEventType.Gate]: (map, vo) => new EPGate(map, vo) });
