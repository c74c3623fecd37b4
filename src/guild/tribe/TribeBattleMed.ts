import { asking } from '../../app/asking.ts';
import { BaseMediator } from '../../app/BaseMediator.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { tell } from '../../app/tell.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import './rankings.ts';
import { TribeBattleChallengePanel } from './TribeBattleChallengePanel.ts';
import { TribeBattleMainView } from './TribeBattleMainView.ts';
import type { GoodsChange } from './TribeBattlePy.ts';
import { TribeBattleRevengePanel } from './TribeBattleRevengePanel.ts';

export class TribeBattleMed extends BaseMediator {
  static readonly N = 'TribeBattleMed';
  static readonly SV = { MAIN: 1, CHALLENGE: 2, REVENGE: 3 } as const;
  static readonly VIEWS = {
    MAIN: TribeBattleMainView,
    CHALLENGE: TribeBattleChallengePanel,
    REVENGE: TribeBattleRevengePanel,
  };

  protected override readonly canAsk = () => GameMVC.guildPy.isInGuild() && GameMVC.tribeBattlePy.isOpen;
  protected override readonly askDaily = () => void GameMVC.tribeBattlePy.GetTribeBattleInfo();
  override readonly interests = {
    [CN.TRIBE_BATTLE_INFO_UPDATED]: (change: GoodsChange) => {
      NoticeManager.updateNotice(NT.GUILD_TRIBE_BATTLE);
      this.updateView(TribeBattleMed.SV.MAIN, change);
    },
    [CN.TRIBE_BATTLE_REVENGE_UPDATED]: () => this.updateView(TribeBattleMed.SV.REVENGE),
  };

  constructor() {
    super(TribeBattleMed.N);
    MainJumpConfig.register({
      [MODULE.TribeBattle]: {
        isOpen() {
          const { isOpen } = GameMVC.tribeBattlePy;
          if (!isOpen) tell('暂未开启');
          return isOpen;
        },
        clickFunc: asking(
          () => GameMVC.tribeBattlePy.GetTribeBattleInfo(),
          () => this.showSubView(TribeBattleMed.SV.MAIN),
        ),
      },
    });
  }
}
