import { facade } from '../../app/AppFacade.ts';
import { BaseProxy } from '../../app/BaseProxy.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { ask } from '../../app/messages.ts';
import type { Reply } from '../../app/messages.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { pushGroup } from '../../app/pushGroup.ts';
import { constant } from '../../data/Config.ts';
import type { Triple } from '../../data/tables.ts';
import type { luckyTurntable } from '../../gen/messages.ts';

/** What a turn costs, and a refresh when none is free. */
export const costs = {
  turn: (): Triple[] => constant('LuckyTurntableCosts') ?? [],
  refresh: (): Triple[] => constant('LuckyTurntableRefreshCosts') ?? [],
};

/** The wishing wheel: a prize that was won stays grey until the server fills the wheel anew. */
export class LuckyTablePy extends BaseProxy {
  static readonly N = 'LuckyTablePy';
  tableInfo: luckyTurntable.SLuckyTurntable = { itemList: [] };

  constructor() {
    super(LuckyTablePy.N);
    NoticeManager.registerCB(NT.LUCKY_TABLE, () => GameMVC.backpackPy.checkEnough(costs.turn()));
    NoticeManager.followAmounts(NT.LUCKY_TABLE);
  }

  /** `refresh`: the wheel was filled anew, and shows it. */
  updateInfo(info = this.tableInfo, refresh = false): void {
    this.tableInfo = info;
    facade().updateView('LuckyTableMed', 'MAIN', { refresh });
    NoticeManager.updateNotice(NT.LUCKY_TABLE);
  }

  async GetLuckyTurntable(): Promise<void> {
    const reply = await ask('luckyTurntable', 'GetLuckyTurntable');
    if (reply) this.updateInfo(reply.info);
  }

  async Refresh(): Promise<void> {
    const reply = await ask('luckyTurntable', 'Refresh');
    if (reply) this.updateInfo(reply.info, true);
  }

  Turn(): Promise<Reply<'luckyTurntable', 'Turn'> | undefined> {
    return ask('luckyTurntable', 'Turn');
  }
}

export const LuckyTableProcessor = pushGroup({
  // One more free refresh is told as well; everything else fills the wheel.
  'luckyTurntable.LuckyTurntableP': ({ info }) => {
    const { luckyTablePy } = GameMVC;
    luckyTablePy.updateInfo(info, info?.times === luckyTablePy.tableInfo.times);
  },
});
