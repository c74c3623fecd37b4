import { Config } from '../data/Config.ts';
import { EEntityType } from '../data/enums/economy.ts';

/** Something that heroes wear: a thing of the player's or of a saved team, or one that is only shown. */
export interface Piece {
  code: number;
  level: number;
  entityType?: number;
  uuid?: string;
  num?: number | undefined;
  heroUuid?: string;
  originalUuid?: string | undefined;
  /** Place on the hero. */
  type?: number | undefined;
  isLocked?: boolean;
  /** An entry of a book, without levels. */
  filterShow?: boolean;
  attachLevel?: number;
  quenchceLevel?: number;
  fightCap?: number;
  baptizeAttr?: string | undefined;
  jewelLevel?: Record<number, number>;
}

export const isRelic = ({ entityType }: Piece): boolean => entityType === EEntityType.EEntityTypeHeroArtifact;

export const equipRow = ({ code }: Piece) => Config.getHeroEquipConfig()[code];
export const relicRow = ({ code }: Piece) => Config.getHeroArtifactConfig()[code];
