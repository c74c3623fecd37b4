import { BaseMediator } from '../../app/BaseMediator.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { pushGroup } from '../../app/pushGroup.ts';
import { Utils } from '../../app/Utils.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { ARENA_PACK, ArenaView } from './ArenaView.ts';
import './rankings.ts';

export const ArenaProcessor = pushGroup({
  'arena.ArenaInfoP': ({ arenaInfo }) => arenaInfo && GameMVC.arenaPy.updateArenaInfo(arenaInfo),
  'arena.NewArenaRecordP': async () => {
    const { arenaMed, arenaPy } = GameMVC;
    if (!arenaMed.getSubView(ArenaMediator.SV.MAIN)) return;
    await arenaPy.GetArenaInfo();
    await arenaPy.ChangeOpponent();
  },
  'arena.ArenaRankRewardP': news => {
    if (news.clientReward) GameMVC.arenaPy.highestRewardData = news;
  },
});

export class ArenaMediator extends BaseMediator {
  static readonly N = 'ArenaMediator';
  static readonly SV = { MAIN: 1 } as const;
  static readonly VIEWS = {
    MAIN: { View: ArenaView, resPack: ARENA_PACK },
  };

  protected override readonly askDaily = () => void GameMVC.arenaPy.GetArenaInfo();
  override readonly interests = {
    [CN.ARENA_UPDATE_INFO]: () => this.updateView(ArenaMediator.SV.MAIN),
    [CN.ARENA_UPDATE_OPPONENT]: () => this.updateView(ArenaMediator.SV.MAIN),
    [CN.PLAYER_LEVEL_UP]: () => {
      if (Utils.UnlockMgr.isUnlocked(MODULE.Arena)) void GameMVC.arenaPy.GetArenaInfo();
    },
  };

  constructor() {
    super(ArenaMediator.N);
    MainJumpConfig.registerViews(MODULE.Arena, ArenaMediator, 'MAIN');
  }
}
