import { PopUpManager } from '../../app/PopUpManager.ts';
import type { BaseView } from '../../app/BaseView.ts';
import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { RiskEventType } from '../../data/enums/map.ts';
import { GeneralConfig } from '../../app/GeneralConfig.ts';
import type { Row } from '../../data/tables.ts';
import type { EventVO } from '../../data/vo/maps.ts';
import { classByName } from '../../engine/classes.ts';
import { BLOCKED, DEAR, EventPoint, EventPointFactory, type PointMaker } from '../engine/EventPoint.ts';
import type { MapHost } from '../engine/MapObj.ts';
import type { BaseEpView } from './BaseEpView.ts';
import {
  EpBoxCreepView,
  EpBoxView,
  EpCollectView,
  EpCreepView,
  EPFortressView,
  EpSelectView,
  EpTriggerView,
} from './dialogs.ts';
import { GuajiCreepDetailPanel } from './GuajiCreepDetailPanel.ts';
import { trigger } from './trigger.ts';

type Run = (() => void) | undefined;

/** How a kind of point asks, and what it tells the server. */
interface Asking {
  View: new (vo: EventVO) => BaseEpView;
  /** What a choice is for the server; by default nothing is told with it. */
  keyOf?: (choice: number) => string;
}

/** A thing that asks the player: its story first, then its dialog; a choice goes to the server. */
export class EPDialog extends EventPoint {
  override aStarCost = DEAR;

  constructor(
    map: MapHost,
    vo: EventVO,
    protected readonly asking: Asking,
  ) {
    super(map, vo);
  }

  protected override onDataChange(): void {
    this.makeDefaultIcon();
    this.addEffect();
  }

  override onTrigger(done?: () => void, cancel?: () => void): void {
    if (!this.checkTriggerCD()) return cancel?.();
    this.handleStory(() => this.openDialog(done, cancel));
  }

  protected get detail(): any[] {
    return readCell(Config.riskEvent()[this.vo.eventId]?.detail);
  }

  protected makeDialog(): BaseView {
    return new this.asking.View(this.vo);
  }

  /** The server has accepted the choice. */
  protected onAnswered(): void {}

  protected openDialog(done: Run, cancel: Run): void {
    const closeCB = (choice: unknown) => {
      EventPoint.lastTriggerTime = 0;
      if (!choice) return cancel?.();
      const key = this.asking.keyOf?.(Number(choice));
      void trigger(this.vo.position, key).then(reply => reply && this.onAnswered());
      done?.();
    };
    PopUpManager.addPopUp({ obj: this.makeDialog(), closeCB });
  }
}

/** Monsters show how strong they are. */
class EPCreep extends EPDialog {
  get #creep(): Row<'t_risk_creep'> | undefined {
    const { info, type } = this.vo;
    return Config.riskCreep()[type === RiskEventType.StoryCreep ? this.detail[0] : info.id];
  }

  protected override onDataChange(): void {
    const { difficulty = 0, model } = this.#creep ?? {};
    this.showShadow(difficulty);
    if (!this.makeDefaultIcon() && model) this.showModel(model);
    if (difficulty) this.showSign('difficultySign', `_guaji_m_json.mx_img_jian${difficulty}`, 128, 0.8);
  }

  protected override makeDialog(): BaseView {
    return Config.riskEvent()[this.vo.eventId]?.descId
      ? super.makeDialog()
      : new GuajiCreepDetailPanel(this.#creep);
  }
}

/** A place to enter: an instance or a maze. */
class EPPlace extends EPDialog {
  override aStarCost = BLOCKED;

  protected override onDataChange(): void {
    const { id, clear } = this.vo.info;
    const isMaze = this.vo.type === RiskEventType.Maze;
    const row = (isMaze ? Config.riskMaze() : Config.riskFortress())[id];
    if (!row) console.warn('找不到配置', id);
    if (isMaze) this.img_icon.source = '_guaji_m_json.bd_rukou_02';
    else this.makeDefaultIcon();
    this.addEffect();
    this.label = row?.name;
    if (clear) this.showSign('clear', 'maoxian_txt_ytg_png', 96);
  }
}

class EPBox extends EPDialog {
  get #content() {
    const [{ type = 0, code = 0 } = {}] = this.vo.info.rewards ?? [];
    return GeneralConfig.getEntityConfigByCode(type, code);
  }

  protected override onDataChange(): void {
    if (!this.makeDefaultIcon()) this.img_icon.source = `${this.#content?.icon}_png`;
    this.addEffect();
  }

  override onTrigger(done?: () => void, cancel?: () => void): void {
    if (!this.#content) return;
    if (!this.checkTriggerCD()) return cancel?.();
    this.openDialog(done, cancel);
  }
}

/** Somebody with something to tell. */
class EPNpc extends EventPoint {
  override aStarCost = DEAR;

  protected override onDataChange(): void {
    this.showShadow();
    if (this.makeDefaultIcon()) return;
    this.showModel(readCell<string[]>(Config.riskEvent()[this.vo.eventId]?.detail)[2] ?? '');
    this.addEffect();
  }

  override onTrigger(done?: () => void, cancel?: () => void): void {
    if (!this.checkTriggerCD()) return cancel?.();
    this.handleStory(() => {
      const told = () => {
        void trigger(this.vo.position);
        done?.();
      };
      const Story = classByName<BaseView>('StoryView2');
      PopUpManager.addPopUp({
        obj: new Story({ storyId: this.vo.info.storyId, cb: told }),
        closeCB: () => (EventPoint.lastTriggerTime = 0),
      });
    });
  }
}

type Kind = new (map: MapHost, vo: EventVO, asking: Asking) => EventPoint;

export const withDialog =
  (View: Asking['View'], keyOf?: Asking['keyOf'], Point: Kind = EPDialog): PointMaker =>
  (map, vo) =>
    new Point(map, vo, { View, ...(keyOf && { keyOf }) });

const one = () => '1';
const T = RiskEventType;

EventPointFactory.register({
  [T.Creep]: withDialog(EpCreepView, undefined, EPCreep),
  [T.StoryCreep]: withDialog(EpCreepView, undefined, EPCreep),
  [T.Fortress]: withDialog(EPFortressView, undefined, EPPlace),
  [T.Maze]: withDialog(EPFortressView, undefined, EPPlace),
  [T.Box]: withDialog(EpBoxView, undefined, EPBox),
  [T.BoxCreep]: withDialog(EpBoxCreepView),
  [T.Collect]: withDialog(EpCollectView, one),
  [T.Select]: withDialog(EpSelectView, String),
  [T.Trigger]: withDialog(EpTriggerView),
  [T.Npc]: (map, vo) => new EPNpc(map, vo),
});
