import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { RiskEventType, RiskTrigger2Type } from '../../data/enums/map.ts';
import { EventPointFactory } from '../engine/EventPoint.ts';
import { withDialog } from '../events/points.ts';
import { EpFingerGameView, EpGuessSizeView } from './chance.ts';
import { EpPuzzleView } from './EpPuzzleView.ts';
import { EpSameCardView } from './EpSameCardView.ts';
import { EpSieveView } from './EpSieveView.ts';
import { EpUnicursalView } from './EpUnicursalView.ts';

const solved = () => '1';

/** By the first cell of the event's details. */
const games = {
  [RiskTrigger2Type.FlipCard]: withDialog(EpSameCardView, solved),
  [RiskTrigger2Type.Unicursal]: withDialog(EpUnicursalView, solved),
  [RiskTrigger2Type.Puzzle]: withDialog(EpPuzzleView, solved),
  [RiskTrigger2Type.Sieve]: withDialog(EpSieveView, String),
};

EventPointFactory.register({
  [RiskEventType.Trigger2]: (map, vo) => {
    const [kind] = readCell<(keyof typeof games)[]>(Config.riskEvent()[vo.eventId]?.detail);
    return kind && games[kind]?.(map, vo);
  },
  [RiskEventType.FingerGame]: withDialog(EpFingerGameView),
  [RiskEventType.GuessSize]: withDialog(EpGuessSizeView),
});
