import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { RiskEventType, RiskTrigger2Type } from '../../data/enums/map.ts';
import { EventPointFactory } from '../engine/EventPoint.ts';
import { asking } from '../events/points.ts';
import { EpFingerGameView, EpGuessSizeView } from './chance.ts';
import { EpPuzzleView } from './EpPuzzleView.ts';
import { EpSameCardView } from './EpSameCardView.ts';
import { EpSieveView } from './EpSieveView.ts';
import { EpUnicursalView } from './EpUnicursalView.ts';

const solved = () => '1';

/** By the first cell of the event's details. */
const games = {
  [RiskTrigger2Type.FlipCard]: asking(EpSameCardView, solved),
  [RiskTrigger2Type.Unicursal]: asking(EpUnicursalView, solved),
  [RiskTrigger2Type.Puzzle]: asking(EpPuzzleView, solved),
  [RiskTrigger2Type.Sieve]: asking(EpSieveView, String),
};

EventPointFactory.register({
  [RiskEventType.Trigger2]: (map, vo) => {
    const [kind] = readCell<(keyof typeof games)[]>(Config.riskEvent()[vo.eventId]?.detail);
    return kind && games[kind]?.(map, vo);
  },
  [RiskEventType.FingerGame]: asking(EpFingerGameView),
  [RiskEventType.GuessSize]: asking(EpGuessSizeView),
});
