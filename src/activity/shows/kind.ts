/*
 * Maps activity codes to the view that shows them, with the behaviour each kind takes over from
 * the shared claim preset or sets itself. The list of today's modes answers isOpen with never.
 */
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { claim, never, type Kinds } from '../ActivityKind.ts';
import { instancesOf } from '../codes.ts';
import { ActivityCommonShopSpecialItem } from './ActivityCommonShopSpecialItem.ts';
import { ActivityDrawCardRatioImprove } from './ActivityDrawCardRatioImprove.ts';
import { ActivityHeroRollBackView } from './ActivityHeroRollBackView.ts';
import { ActivityNewHeroShow } from './ActivityNewHeroShow.ts';
import { ActivityTodayShowPanel } from './ActivityTodayShowPanel.ts';

/**
 * Several codes may share one view. Where claim is spread last, its fields win over fields of the
 * same name before it.
 */
export const shows: Kinds = [
  { codes: instancesOf('CommonShopSpecialItem'), View: ActivityCommonShopSpecialItem, ...claim },
  {
    codes: [...instancesOf('DrawCardRatioImprove'), ...instancesOf('DermaJump'), A.WchessShow],
    View: ActivityDrawCardRatioImprove,
    ...claim,
  },
  { codes: [A.NewHeroShow], View: ActivityNewHeroShow, ...claim },
  { codes: [A.HeroRollback], View: ActivityHeroRollBackView },
  { codes: [A.TodayActivity], View: ActivityTodayShowPanel, isOpen: never },
];
