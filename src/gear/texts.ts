import { getAttrName, getAttrValue } from '../data/attributes.ts';
import { HEROTHING_ATTR_STYLE, ProfessionConfig } from '../data/display/heroes.ts';
import type { AttrPair } from '../data/tables.ts';
import type { TextRun } from '../engine/text/Label.ts';

/** Places in the list of styles. */
const STYLES = { heading: 0, plain: 1, next: 3, bonus: 3, inactive: 4, jewel: 5 } as const;

export type GearStyle = keyof typeof STYLES;

export const styled = (text: string, style: GearStyle = 'plain'): TextRun => ({
  text,
  style: HEROTHING_ATTR_STYLE[STYLES[style]]!,
});

/** Some attributes count only against one profession. */
type Entry = readonly [...AttrPair, isTargeted?: number, profession?: number];

/** "+12 攻击", or "+12 对战士攻击". */
export function attributeText([id, value, isTargeted, profession = 0]: Entry): string {
  const target = isTargeted ? `对${ProfessionConfig[profession]?.name ?? ''}` : '';
  return `+${getAttrValue(value)} ${target}${getAttrName(id)}`;
}

/** One row for each attribute; "无" stands for none. */
export const attributeRows = (attributes: readonly Entry[], style?: GearStyle): TextRun[] =>
  attributes.some(([, value]) => value)
    ? attributes.map(entry => styled(`\n   ${attributeText(entry)}`, style))
    : [styled('\n   无', 'inactive')];
