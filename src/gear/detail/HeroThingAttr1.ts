import { Utils } from '../../app/Utils.ts';
import { readCell, readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { COLOR_2_FONT_COLOR } from '../../data/display/qualities.ts';
import { VIEW_SOURCE } from '../../data/display/screens.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import type { AttrPair, Json, Triple } from '../../data/tables.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { equipRow, isRelic, relicRow, type Piece } from '../piece.ts';
import { attributeRows, attributeText, styled, type GearStyle } from '../texts.ts';
import { washedAttributes } from '../relics/washing.ts';
import { HeroThingAttrBase } from './HeroThingAttrBase.ts';

/** What the buttons do; those of equipment get the price. */
interface Steps {
  /** Strengthens, or opens the feeding of relics. */
  cb2: (costs: readonly Triple[]) => void;
  /** Enchants, or opens the washing of relics. */
  cb3: (costs: readonly Triple[]) => void;
  /** Quenches. */
  cb4: (costs: readonly Triple[]) => void;
}

interface Improvement {
  row: 'row_upgrade' | 'row_enchant' | 'row_quench';
  heading: string;
  module: number;
  field: 'level' | 'attachLevel' | 'quenchceLevel';
  rowAt: (code: number, level: number) => { attr: Json<AttrPair[]>; costs: Json<Triple[]> } | undefined;
  step: keyof Steps;
  style: GearStyle;
}

/** How equipment gets better. */
const improvements: readonly Improvement[] = [
  {
    row: 'row_upgrade',
    heading: '强化属性',
    module: MODULE.HeroEquipUpGrade,
    field: 'level',
    rowAt: Config.getHeroEquipUpgradeConfig,
    step: 'cb2',
    style: 'plain',
  },
  {
    row: 'row_enchant',
    heading: '附魔属性',
    module: MODULE.HeroEquipEnchat,
    field: 'attachLevel',
    rowAt: Config.getHeroEquipEnchantConfig,
    step: 'cb3',
    style: 'bonus',
  },
  {
    row: 'row_quench',
    heading: '淬炼属性',
    module: MODULE.HeroEquipQuenchce,
    field: 'quenchceLevel',
    rowAt: Config.getHeroEquipQuenchceConfig,
    step: 'cb4',
    style: 'bonus',
  },
];

/** From here something can be spent on the piece. */
export const SPENDING = new Set<number>([VIEW_SOURCE.MASTER, VIEW_SOURCE.HERO, VIEW_SOURCE.BACKPACK]);

/** The locked message of a module; nothing if it is open. */
const lockOf = (module: number): string | undefined => {
  const { allow, ext } = Utils.UnlockMgr.checkPass(module, false);
  return allow ? undefined : (ext?.tips ?? '未解锁');
};

/** The attributes of equipment and relics, and what it takes to improve them. */
export class HeroThingAttr1 extends skinned('HeroThingUICompoent_HeroThingAttr1Skin', HeroThingAttrBase) {
  constructor(private readonly steps: Steps) {
    super();
    this.createParts();
  }

  override update(vo: Piece, source: number): void {
    super.update(vo, source);
    const canSpend = SPENDING.has(source);
    if (isRelic(vo)) return this.#showRelic(vo, source, canSpend);
    const row = equipRow(vo);
    this.row_base.show({
      text: [styled('基础属性', 'heading'), ...attributeRows(readCell(row?.baseAttr))],
    });
    for (const improvement of improvements) this.#showImprovement(vo, improvement, canSpend);
    if (!row?.professionSuit) this.row_quench.isPresent = false;
  }

  #showImprovement(vo: Piece, improvement: Improvement, canSpend: boolean): void {
    const { heading, field, rowAt, step, style } = improvement;
    const row = this[improvement.row];
    const level = vo[field] ?? 0;
    const lock = lockOf(improvement.module);
    const current = rowAt(vo.code, level);
    const attributes = lock ? [] : readCell(current?.attr);
    const hasBonus = attributes.some(([, value]) => value);
    if ((!lock && !current) || (vo.filterShow && !hasBonus)) return void (row.isPresent = false);
    const next = rowAt(vo.code, level + 1);
    const costs = readTriples(next?.costs);
    row.show({
      text: [styled(heading, 'heading'), ...attributeRows(attributes, style)],
      ...(canSpend &&
        (lock || !next ? { note: lock ?? '已满级' } : { costs, tap: () => this.steps[step](costs) })),
    });
  }

  #showRelic(vo: Piece, source: number, canSpend: boolean): void {
    this.row_upgrade.isPresent = this.row_quench.isPresent = false;
    const row = relicRow(vo);
    const base = vo.level ? Config.getHeroArtifactUpgradeConfig(vo.code, vo.level)?.attr : row?.baseAttr;
    const lock = lockOf(MODULE.HeroArtifactUpGrade);
    const canRise = !lock && Config.getHeroArtifactUpgradeConfig(vo.code, vo.level + 1);
    this.row_base.show({
      text: [styled('基础属性', 'heading'), ...attributeRows(readCell(base))],
      ...(canSpend && { note: lock, label: '升 级', tap: canRise ? () => this.steps.cb2([]) : undefined }),
    });
    this.#showWashing(vo, source, canSpend);
  }

  #showWashing(vo: Piece, source: number, canSpend: boolean): void {
    const color = relicRow(vo)?.color ?? 0;
    const lock = lockOf(MODULE.HeroArtifactBaptize);
    const canWash = !lock && color >= Config.getCanShowHeroArtifactBaptizeColor();
    const washed = washedAttributes(vo.baptizeAttr);
    // A relic that can be washed for the first time shows the way there.
    const isShown = source !== VIEW_SOURCE.HANDBOOK && (washed.length > 0 || (canWash && canSpend));
    if (!isShown) return void (this.row_enchant.isPresent = false);
    const style = { size: 21, textColor: COLOR_2_FONT_COLOR[color]! };
    this.row_enchant.show({
      text: [
        styled('洗炼属性', 'heading'),
        ...(canWash && washed.length
          ? washed.map(({ pair }) => ({ text: `\n   ${attributeText(pair)}`, style }))
          : attributeRows([])),
      ],
      ...(canSpend && { note: lock, label: '洗 炼', tap: canWash ? () => this.steps.cb3([]) : undefined }),
    });
  }
}
