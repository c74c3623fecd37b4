import type { Triple } from '../../data/tables.ts';
import type { HeroVO } from '../../data/vo/gear.ts';
import type { Component } from '../../engine/ui/Component.ts';
import type { SkillItem } from '../../ui/models/skills.ts';
import type { Attributes } from '../growth.ts';
import type { UpstarData } from '../materials.ts';

/** What every page needs of the screen around it. */
export interface Viewer {
  readonly hero: HeroVO;
  describe(item: SkillItem, about: () => { code?: number | undefined; tips?: string | undefined }): void;
}

/** What pages need on which a hero grows. */
export interface Stage extends Viewer {
  readonly upstarData: UpstarData;
  /** The screen of the main team; else any hero's. */
  readonly isMain: boolean;
  redraw(params?: { upstarData?: UpstarData }): void;
  /** Plays at the hero's feet; resolves at its end. */
  playAtFeet(effectName: string): Promise<void>;
  /** Attributes that have grown rise from the hero. */
  showGains(before: Attributes, after: Attributes): void;
  /** Shows what the player has of these. */
  showHoldings(costs: readonly Triple[]): void;
}

/** One page of the hero screens. */
export interface HeroPage extends Component {
  update(): void;
}
