import { getAttrValue } from '../data/attributes.ts';
import { HeroAttrDetailsPanel } from '../ui/heroes/HeroAttrDetailsPanel.ts';

const FIXED = 100_000;

/** What titles or costumes add up to: amounts and percentages apart, and nothing that is 0. */
export class CommonAttrDetailsPanel extends HeroAttrDetailsPanel {
  constructor({ attr = {} }: { attr?: string | Record<string, number> | undefined }) {
    super();
    this.setUpdateParamsAfterCreated({
      info: { attr: typeof attr === 'string' ? attr : JSON.stringify(attr) },
    });
  }

  protected override textsOf(_type: number, value: number): string[] {
    const percentage = value % FIXED;
    return [value - percentage, percentage].filter(Boolean).map(part => getAttrValue(part));
  }
}
