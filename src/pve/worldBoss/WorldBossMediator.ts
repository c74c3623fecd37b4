import { notify } from '../../app/AppFacade.ts';
import { BaseMediator } from '../../app/BaseMediator.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { tell } from '../../app/tell.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import './rankings.ts';
import { WorldBossMainView } from './WorldBossMainView.ts';

export class WorldBossMediator extends BaseMediator {
  static readonly N = 'WorldBossMediator';
  static readonly SV = { MAIN: 1 } as const;
  static readonly VIEWS = {
    MAIN: WorldBossMainView,
  };

  protected override readonly canAsk = () => {
    const { isOpen, allow } = GameMVC.worldBossPy.getOpenInfo();
    return isOpen && allow;
  };
  protected override readonly askDaily = () => void GameMVC.worldBossPy.GetServerBossInfo();
  override readonly interests = {
    // Its hours end with time alone, and challenges come back.
    [CN.GAME_HEARTBEAT]: () => {
      NoticeManager.updateNotice(NT.WORLD_BOSS);
      GameMVC.worldBossPy.followRecovery();
    },
    [CN.WORLD_BOSS_UPDATE]: () => this.updateView(WorldBossMediator.SV.MAIN),
    [CN.MAIN_COORDINATEINFO_UPDATE]: ({ type }: { type: number }) => {
      if (type === MODULE.ServerBoss)
        this.getSubView<WorldBossMainView>(WorldBossMediator.SV.MAIN)?.updateCoordInfo();
    },
  };

  constructor() {
    super(WorldBossMediator.N);
    MainJumpConfig.register({
      [MODULE.ServerBoss]: {
        isOpen() {
          const { isOpen, allow, ext } = GameMVC.worldBossPy.getOpenInfo();
          if (!allow) tell(ext?.tips ?? '暂未开启');
          else if (!isOpen) tell('不在活动期限内');
          return allow && isOpen;
        },
        clickFunc: () => this.showSubView(WorldBossMediator.SV.MAIN),
      },
    });
  }

  protected override onViewCreate(): void {
    notify(CN.CITY_SWITCH_DBCLOCKPAUSE, true);
    notify(CN.GUAJI_HIDE_ALL_SUBVIEW);
  }
}
