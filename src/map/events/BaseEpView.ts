import { GameMVC } from '../../app/GameMVC.ts';
import { MathUtils } from '../../app/numbers.ts';
import { ResourceUtils } from '../../app/ResourceUtils.ts';
import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import type { Triple } from '../../data/tables.ts';
import type { EventVO } from '../../data/vo/maps.ts';
import { Label } from '../../engine/text/Label.ts';
import { Image } from '../../engine/ui/Image.ts';
import { colors } from '../../data/display/colors.ts';
import { EpPanel } from '../../ui/dialogs/EpPanel.ts';

/**
 * Asks the player about something on the map. The answer is handed to whoever opened it: a choice counts from 1,
 * 0 and nothing mean that none was made.
 */
export class BaseEpView extends EpPanel {
  constructor(readonly vo: EventVO) {
    super();
  }

  protected override childrenCreated(): void {
    super.childrenCreated();
    this.makeThreeComponent();
    this.makeContent();
    this.makeBtns();
  }

  /** Each kind of event keeps something else there. */
  protected get detail(): any[] {
    return readCell(Config.riskEvent()[this.vo.eventId]?.detail);
  }

  /** Title, text and picture, of the event or of another description. */
  protected makeThreeComponent(descId?: number): void {
    const row = descId ? Config.riskEventDesc()[descId] : this.vo.description;
    if (!row) return;
    this.showText(row.title, row.desc);
    this.showPicture(row.img);
  }

  /** Whatever the kind shows between text and buttons. */
  protected makeContent(): void {}

  protected makeBtns(): void {
    this.addBtn({ text: this.vo.description?.buttonDesc ?? '', cb: () => this.choose(1) });
  }

  protected choose(choice: number): void {
    this.opperationParams = choice;
    this.hide();
  }

  /** What the player has, and what is needed of it. */
  protected addCost(costs: readonly Triple[]): void {
    this.gp_costs.isPresent = costs.length > 0;
    for (const [type, code, num] of costs) {
      const { info, haveNum } = GameMVC.backpackPy.getInfoByTypeCodeNum(type, code);
      const text = `${MathUtils.formatNumStyle1(haveNum)}/${MathUtils.formatNumStyle1(num)}`;
      this.addAmount(info?.icon, text);
    }
  }

  protected addAmount(icon: string | undefined, text: string): void {
    const style = { size: 26, bold: true, textColor: colors.text };
    this.gp_costs.isPresent = true;
    this.gp_costs.add(Object.assign(new Image(ResourceUtils.png(icon)), { width: 44, height: 44 }));
    this.gp_costs.add(Object.assign(new Label(), { text, ...style }));
  }

  /** What may be won, if the event tells it. */
  protected previewRewards(rewards: readonly Triple[] | undefined): void {
    if (rewards && Config.riskEvent()[this.vo.eventId]?.isShow) this.addBottomReward(rewards);
  }
}
