import { GameMVC } from '../../app/GameMVC.ts';
import { readTriples } from '../../data/cells.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { numberOf } from '../rows.ts';

// When offers have something for the player.

const player = () => GameMVC.playerPy.playerInfoVO;

export const hasFreeLevelGift = ({ content, data }: ActivityVO): boolean =>
  content[0].some(
    ([id, level, costs, , limit]: any[]) =>
      level <= player().level &&
      numberOf(data.diamondTargeted, id) < limit &&
      readTriples(costs)[0]?.[2] === 0,
  );
