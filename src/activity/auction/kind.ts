import { EActivityType } from '../../data/enums/EActivityType.ts';
import { claim, never, type Kinds } from '../ActivityKind.ts';
import { ActivityAuction } from './ActivityAuction.ts';
import { ActivityAuctionEntry } from './ActivityAuctionEntry.ts';
import { applyNews } from './news.ts';

export const auction: Kinds = [
  { codes: [EActivityType.ZoneAuction], View: ActivityAuctionEntry, ...claim, applyPush: applyNews },
  // The board: the hall leads to it by the entry.
  { codes: [EActivityType.ZoneAuction1], View: ActivityAuction, isOpen: never },
];
