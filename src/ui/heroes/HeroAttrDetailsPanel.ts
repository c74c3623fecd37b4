/*
 * Lists a hero's attributes on one page and their descriptions on another, and switches between
 * the two. The first updateView builds the lines of both pages from the configuration and the
 * hero's values; after that #show only toggles visibility. Whether the panel was opened for a
 * challenge is fixed by that first call and decides which values appear and whether the page
 * buttons do.
 */
import { BasePanel } from '../../app/BaseFull.ts';
import { getAttrValue } from '../../data/attributes.ts';
import { Config } from '../../data/Config.ts';
import { readRecord } from '../../engine/json.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { attributeText } from './cells.ts';

const VALUES = 1;
const DESCRIPTIONS = 2;
/** Attack, life, defence and speed are amounts; all others are percentages, also while they are 0. */
const LAST_AMOUNT = 4;

interface Params {
  info?: { attr?: string | undefined };
  /** Only what differs from 0, as it is. */
  fromHeroChallenge?: boolean;
  type?: typeof VALUES | typeof DESCRIPTIONS;
}

class AttrLine extends skinned('AttrLineSkin', Component) {
  constructor(name: string, value: string) {
    super();
    this.createParts();
    this.lb_name.text = name;
    this.lb_value.text = value;
  }
}

class AttrDesc extends skinned('AttrDescSkin', Component) {
  constructor(name: string, desc: string) {
    super();
    this.createParts();
    this.lb_name.text = `${name}：`;
    this.lb_value.text = desc;
  }
}

/** All attributes of a hero, and what they mean. */
export class HeroAttrDetailsPanel extends skinned('HeroAttrDetailsPanelSkin', BasePanel)<Params> {
  /**
   * Undefined until the lines are built, so it also serves as the mark that #build has run.
   */
  #inChallenge: boolean | undefined;

  protected override childrenCreated(): void {
    this.btn_left.onTap(() => this.#show(VALUES));
    this.btn_right.onTap(() => this.#show(DESCRIPTIONS));
  }

  override updateView(params: Params = {}): void {
    super.updateView();
    // Later calls can choose another page, but new values in their params are not read.
    if (this.#inChallenge === undefined) this.#build(params);
    this.#show(params.type ?? VALUES);
  }

  #build({ info, fromHeroChallenge = false }: Params): void {
    // Must be set before the loop, because textsOf reads it.
    this.#inChallenge = fromHeroChallenge;
    const values = readRecord<number>(info?.attr);
    const rows = Object.values(Config.attrDescConfig())
      .filter(({ isShow }) => isShow)
      .sort((a, b) => a.priority - b.priority);
    for (const { type, shortDesc, desc } of rows) {
      this.gp_desc.add(new AttrDesc(shortDesc, desc));
      // An attribute missing from the record counts as 0. An empty result adds no value line,
      // though its description is still listed.
      for (const text of this.textsOf(type, values[type] ?? 0))
        this.gp_attr.add(new AttrLine(shortDesc, text));
    }
  }

  /** One line for each. */
  protected textsOf(type: number, value: number): string[] {
    // In a challenge 0 gives no line, and amounts are formatted like all other values.
    if (this.#inChallenge) return value ? [getAttrValue(value)] : [];
    // Type 4 with value 0 still goes through attributeText, while type 5 with 0 becomes 0%.
    if (type <= LAST_AMOUNT) return [attributeText(value)];
    return [value ? getAttrValue(value) : '0%'];
  }

  #show(page: number): void {
    const isValues = page === VALUES;
    this.sl_attr.visible = isValues;
    this.sl_desc.visible = !isValues;
    // Only a challenge can filter out values, so there the page may have no lines and shows the
    // note instead.
    this.lb_empty.visible = isValues && !this.gp_attr.numChildren;
    // Each page offers only the button to the other one; in a challenge the page given by type
    // stays.
    this.btn_left.visible = !isValues && !this.#inChallenge;
    this.btn_right.visible = isValues && !this.#inChallenge;
  }
}
