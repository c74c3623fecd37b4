import { UpsectionPanel } from '../../ui/heroes/UpsectionPanel.ts';
import type { CompanionVO } from './CompanionVO.ts';
import { sectionRise, type Ladder } from './ladder.ts';

/** The next section of a pet or a weapon. */
export abstract class CompanionUpsectionPanel<
  Kind,
  VO extends CompanionVO<any> & { config: Kind | undefined },
> extends UpsectionPanel<{ data: VO }> {
  protected abstract readonly title: string;
  protected abstract readonly ladderOf: (kind: Kind) => Ladder;
  /** Gives the server's reply, or nothing. */
  protected abstract readonly request: (companion: VO) => Promise<unknown>;
  #companion: VO | undefined;

  override updateView({ data = this.#companion }: { data?: VO | undefined } = {}): void {
    super.updateView();
    this.#companion = data;
    this.frame.title = this.title;
    const rise = data?.config && sectionRise(this.ladderOf(data.config), data);
    if (rise) this.draw(rise);
  }

  protected override async rise(): Promise<void> {
    if (this.#companion && (await this.request(this.#companion))) this.hide();
  }
}
