/*
 * Sets the names of a relic's old and new washed attributes side by side and sends the player's
 * choice to the server. The rows are built once in childrenCreated and then uncovered one by one.
 * On a reply the held relic is updated before the opener hears of it, through params.replaced or
 * the view update, and the view hides last.
 */
import { facade } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { ask } from '../../app/messages.ts';
import { oneAtATime } from '../../app/oneAtATime.ts';
import { getAttrName } from '../../data/attributes.ts';
import { clock } from '../../engine/clock.ts';
import type { Group } from '../../engine/display/Group.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Label } from '../../engine/text/Label.ts';
import { colors, toneOnPaper } from '../../data/display/colors.ts';
import { byQuality, washedAttributes } from './washing.ts';

const CLOSED = '新属性未解锁';
const ROWS = 5;
const STEP = 160;

/** New attributes of a relic beside the old ones: the player keeps one side. */
export class HeroArtifactPeiYangConfirmView extends skinned('HeroArtifactPeiYangConfirmView', BasePanel) {
  constructor(private readonly params: { uuid: string; replaced: () => void }) {
    super();
  }

  protected override childrenCreated(): void {
    const relic = GameMVC.heroThingPy.AllArtiInfo.get(this.params.uuid);
    // Both buttons share this one wrapped function; two separate wrappers would guard yes and no
    // independently of each other.
    const decide = oneAtATime((isSure: boolean) => this.#decide(isSure));
    this.btn_comfirm.onTap(() => void decide(true));
    this.btn_cancel.onTap(() => void decide(false));
    if (!relic) return;
    this.bi_relic.updateData({ vo: relic, code: relic.code, type: relic.entityType, isNum: true });
    this.lb_name.text = relic.config?.name;
    this.lb_name.textColor = toneOnPaper(relic.config?.color ?? 0);
    const [before, after] = [relic.baptizeAttr, relic.newBaptizeAttr].map(text =>
      washedAttributes(text)
        .sort(byQuality)
        .map(({ pair }) => getAttrName(pair[0])),
    );
    for (let row = 0; row < ROWS; row++) {
      // The old attributes decide how many rows are open. With three of them, rows 0 to 2 show
      // names on both sides and rows 3 and 4 the closed text; a new name missing in an open row
      // gives the error text.
      const isOpen = row < before!.length;
      this.#addRow(this.gp_old, isOpen ? before![row]! : undefined, colors.onInk);
      this.#addRow(this.gp_new, isOpen ? (after![row] ?? '解析错误') : undefined, colors.successOnInk);
    }
    this.#reveal();
  }

  #addRow(column: Group, text: string | undefined, color: number): void {
    const textColor = text ? color : colors.onInkSecond;
    column.add(Object.assign(new Label(), { text: text ?? CLOSED, textColor, size: 22 }));
  }

  /** First the arrow, then one new row after the other. */
  #reveal(): void {
    // A copy, so shifting it leaves the column alone; it has to be taken after the rows are added.
    // The ticks must end with the last part, as shift on an empty list gives undefined.
    const parts = [this.img_arrow, ...this.gp_new.children];
    for (const part of parts) part.visible = false;
    const interval = this.repeat(STEP, () => {
      parts.shift()!.visible = true;
      if (!parts.length) clock.clearTimeout(interval);
    });
  }

  async #decide(isSure: boolean): Promise<void> {
    const reply = await ask('heroArtifact', 'MakeSureBaptizeReset', { uuid: this.params.uuid, isSure });
    // Without a reply the view stays open and the choice can be made again.
    if (!reply) return;
    if (reply.heroArtifact) GameMVC.heroThingPy.updateArtifactInfo([reply.heroArtifact]);
    if (isSure) this.params.replaced();
    else facade().updateView('HeroThingMediator', 'ARTIFACT_PEIYANG2');
    this.hide();
  }
}
