import { Utils } from '../../app/Utils.ts';
import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { RiskEventType, RiskTrigger2Type } from '../../data/enums/map.ts';
import type { Json } from '../../data/tables.ts';
import { registerClass } from '../../engine/classes.ts';
import { readList } from '../../engine/json.ts';
import type { gameDef } from '../../gen/messages.ts';
import { EpPanel } from './EpPanel.ts';

interface Result {
  config: { titleFixed?: string; resultDesc?: Json<string[]> };
  rewards?: gameDef.SClientReward | undefined;
  /** Which of the texts; the first is the good end. */
  order?: number;
  /** A puzzle that the player has solved is cheered. */
  eventId?: number;
}

const E = EEntityType;
/** What the lists of a reward hold; those of plain things name it themselves. */
const typesOfLists: Record<string, number | undefined> = {
  heros: E.EEntityTypeHero,
  heroEquips: E.EEntityTypeHeroEquip,
  heroArtifacts: E.EEntityTypeHeroArtifact,
  pets: E.EEntityTypePet,
  treasures: E.EEntityTypeTreasure,
  magicals: E.EEntityTypeMagical,
  maps: E.EEntityTypeMap,
};
const { FlipCard, Unicursal, Puzzle } = RiskTrigger2Type;
const puzzles: readonly number[] = [FlipCard, Unicursal, Puzzle];
const SOLVED = 'common_jmcg';

const isPuzzle = (eventId = 0): boolean => {
  const row = Config.riskEvent()[eventId];
  return row?.type === RiskEventType.Trigger2 && puzzles.includes(readCell<number[]>(row.detail)[0]!);
};

/** How an event ended. */
export class BaseEpRewardView extends EpPanel {
  constructor(private readonly result: Result) {
    super();
  }

  protected override childrenCreated(): void {
    super.childrenCreated();
    const { config, rewards, order = 0, eventId } = this.result;
    this.showText(config.titleFixed || '事件结果', readList<string>(config.resultDesc)[order] ?? '');
    if (isPuzzle(eventId))
      void Utils.DragonBoneTools.playOnce({ effectName: SOLVED, parent: this.gp_all, verticalCenter: -320 });
    const lists = Object.entries(rewards ?? {}) as [
      string,
      { type?: number; code?: number; num?: number }[],
    ][];
    this.addReward(
      lists.flatMap(([name, list]) =>
        list.map(({ type = typesOfLists[name], code, num = 1 }) => ({ type, code, num })),
      ),
    );
    this.addBtn({ text: '确定', cb: () => this.hide() });
  }
}
registerClass('BaseEpRewardView', BaseEpRewardView);
