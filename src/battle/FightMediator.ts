import { facade, notify } from '../app/AppFacade.ts';
import { BaseMediator } from '../app/BaseMediator.ts';
import { CN } from '../app/CN.ts';
import { GameMVC, type Mediators, type ViewArgs, type ViewKey } from '../app/GameMVC.ts';
import { GameRootLayer } from '../app/GameRootLayer.ts';
import { history } from '../app/history.ts';
import { MainJumpConfig, ModuleStyle } from '../app/MainJumpConfig.ts';
import { PopUpManager } from '../app/PopUpManager.ts';
import { tell } from '../app/tell.ts';
import { Utils } from '../app/Utils.ts';
import { SOUND_BGM_TYPE } from '../data/display/sounds.ts';
import { EBattleType } from '../data/enums/battle.ts';
import { resources } from '../engine/resources.ts';
import type { battle } from '../gen/messages.ts';
import { SocketConst } from '../net/Socket.ts';
import type { FightRequest } from './Fight.ts';
import type { SeriesPlayback } from './FightPy.ts';
import { field } from './field.ts';
import { ENTRANCE } from './FightMagical.ts';
import { FightModel, modelOf } from './FightModel.ts';
import { FightResultPanel } from './FightResultPanel.ts';
import { FightStatistics } from './FightStatistics.ts';
import { FightUI } from './FightUI.ts';
import { FightRecordPanel } from './history/FightRecordPanel.ts';
import './history/FightRecordPreviewPanel.ts';
import { Playback } from './Playback.ts';
import type { SBattleInfo } from './records.ts';
import { displayOf } from './skills/display.ts';
import { FightTestInput } from './testing/FightTestInput.ts';
import './testing/FightTestModel.ts';
import { heroFor, releaseSkill, type ModelChange, type SkillTest } from './testing/skillTest.ts';

const DOOR = 'UNTIL_FIGHT_LOADED';
/** Matches of two teams. */
const SERIES = 3;
const contests: readonly (number | undefined)[] = [
  EBattleType.EBattleTypeArena,
  EBattleType.EBattleTypePvP,
  EBattleType.EBattleTypeWorldKing,
  EBattleType.EBattleTypeTeamArena,
  EBattleType.EBattleTypeWchess,
  EBattleType.EBattleTypePeakWar,
];

const musicOf = ({ battleType }: battle.SBattleResultP): string =>
  contests.includes(battleType) && resources.has(SOUND_BGM_TYPE.bi_sai)
    ? SOUND_BGM_TYPE.bi_sai
    : SOUND_BGM_TYPE.zhan_dou;

/** Takes requests for battles, opens the scene for their records, and shows how they ended. */
export class FightMediator extends BaseMediator {
  static readonly N = 'FightMediator';
  static readonly SV = { RESULT: 2, RECORD: 3, STATISTICS: 4 } as const;
  static readonly VIEWS = {
    RESULT: FightResultPanel,
    RECORD: FightRecordPanel,
    STATISTICS: FightStatistics,
  };
  readonly #playback = new Playback(() => this.#showResult());
  #ignoreResult = false;
  /** The step of the player's way that leads to the scene; taken down when the scene opens. */
  #step: string | undefined;
  /** Takes away the result that stands on the screen. */
  #hideResult: (() => void) | undefined;
  #test: FightTestInput | undefined;

  protected override readonly closesOnJumps = false;
  override readonly interests = {
    [CN.FIGHT_REQ_ANY_FIGHT]: (request: FightRequest) => void GameMVC.fightPy.accept(request),
    [CN.FIGHT_OPEN_FIGHT]: () => this.#closeDoor(),
    [CN.FIGHT_CLOSE_FIGHT]: () => this.#closeFight(),
    [CN.FIGHT_SHOW_RESULT]: () => this.#showResult(),
    [CN.FIGHT_SKIP_FIGHT]: ({ ignoreResult = false }: { ignoreResult?: boolean } = {}) => {
      if (!GameMVC.fightPy.fight) return;
      this.#ignoreResult = ignoreResult;
      if (this.#playback.state === 'FIGHT_END') this.#closeFight();
      else this.#playback.act('SKIP');
    },
    // Pushes may have been lost meanwhile: only the result is sure.
    [SocketConst.SOCKET_RECONNECT]: () => {
      if (GameMVC.fightPy.isInFight && this.#playback.state !== 'FIGHT_END') notify(CN.FIGHT_SKIP_FIGHT);
    },
    [CN.FIGHT_SPEED_UPDATE]: () => {
      Utils.TimerManager.setTimeScale(GameMVC.fightPy.timeScale);
      for (const fighter of this.#playback.fighters.values()) fighter.updataSpeed();
    },
    [CN.ZZQ_STATUS_FIGHT_DAOJISHI]: (seconds: number) => {
      if (GameMVC.fightPy.fightType === EBattleType.EBattleTypeWchess) tell(`下回合战斗于${seconds}后开始`);
    },
    [CN.FIGHT_FIGHT_UPDATE_UI]: ({ anger }: { anger: number }) => this.#screen?.showAnger({ anger }),
    [CN.FIGHT_PZ]: ({ pz }: { pz: number }) => this.#screen?.evrShake(pz),
    [CN.FIGHT_TEAM_RECORD_PLAYBACK]: (match: SeriesPlayback) => {
      GameMVC.fightPy.playbackResult = match;
    },
    [CN.FIGHT_PAUSE]: () => {
      this.#playback.isPause = !this.#playback.isPause;
      if (!this.#playback.isPause) this.#playback.act('NEXT');
    },
    [CN.FIGHT_OPEN_OR_CLOSE_FIGHT_TEST]: (params?: { type?: 1 | 2 }) => this.#toggleTest(params?.type),
    [CN.FIGHT_LET_OBJ_RELEASE_SKILL]: (test: SkillTest) => void releaseSkill(this.#playback.fighters, test),
    [CN.FIGHT_CHANGE_ALL_MODEL]: (change: ModelChange) => {
      const code = heroFor(change);
      for (const { entities } of GameMVC.fightPy.fight?.sBattleResultVO?.teams ?? [])
        for (const entity of entities) Object.assign(entity, { code, dermaCode: 0 });
      void this.#playback.enter();
    },
  };

  constructor() {
    super(FightMediator.N);
    MainJumpConfig.register({
      FIGHT: {
        isOpen: () => Boolean(GameMVC.fightPy.fight?.battleInfo),
        clickFunc: () => {
          // Another view may open before the door has closed.
          this.#step = history.take();
          notify(CN.FIGHT_OPEN_FIGHT);
        },
        moduleStyle: ModuleStyle.FIGHT,
      },
      FIGHT_TEST: {
        clickFunc: param => notify(CN.FIGHT_OPEN_OR_CLOSE_FIGHT_TEST, param),
        noCheck: true,
      },
    });
  }

  /** Magical weapons are not meant. */
  getFightModelById(entityId = 0): FightModel | undefined {
    const fighter = this.#playback.fighters.get(entityId);
    return fighter instanceof FightModel ? fighter : undefined;
  }

  get #screen(): FightUI | undefined {
    return this.viewComponent?.stage ? (this.viewComponent as FightUI) : undefined;
  }

  #toggleTest(type?: 1 | 2): void {
    if (this.#test?.stage) return PopUpManager.removePopUp(this.#test);
    this.#test = new FightTestInput(type);
    PopUpManager.addPopUp({ obj: this.#test, clickDarkClose: false, effectType: 0 });
  }

  /** What the battle needs is loaded behind the door. */
  #closeDoor(): void {
    const { gameLayer } = GameRootLayer;
    const { fightPy } = GameMVC;
    const { sBattleResultVO: record, battleInfo: opened } = fightPy.fight!;
    const { teams, battleInfo } = record!;
    gameLayer.switchMenLoading(
      true,
      () => {
        const skills = (battleInfo?.rounds ?? []).flatMap(({ seqAttack }) =>
          seqAttack.map(({ skillId }) => displayOf(skillId)),
        );
        const effects = skills.flatMap(skill =>
          [
            skill?.effectFly,
            skill?.effectSrc,
            skill?.effectQP,
            skill?.effectsTar,
            skill?.effectsTarPia,
          ].flatMap(list => (list ?? []).flatMap(({ src }) => src)),
        );
        const models = teams.flatMap(({ entities }) => entities.map(modelOf));
        const entrances = teams.some(({ magical }) => magical?.entityId) ? ENTRANCE : [];
        // Some skills leave the name of an effect empty.
        const names = new Set([...models, ...effects, ...entrances].filter(Boolean));
        let loaded = 0;
        const loading = [...names].map(async name => {
          await Utils.DragonBoneTools.preload(name);
          (gameLayer.loadingUIEasy ?? gameLayer.loadingUI)?.setProgress(++loaded, names.size);
        });
        void Promise.all(loading).then(() => {
          // Another one opens the door itself.
          if (!this.#awaited) gameLayer.switchMenLoading(false, undefined, DOOR);
          else if (this.#awaited === opened) this.#openFight(opened);
        });
      },
      DOOR,
    );
  }

  /** What is to be played behind the door. Until that has opened, it may be skipped or make way for another one. */
  get #awaited(): SBattleInfo | undefined {
    return this.#playback.state === 'FIGHT_END' ? undefined : GameMVC.fightPy.fight?.battleInfo;
  }

  #openFight(opened: SBattleInfo): void {
    this.addRootView(FightUI);
    this.#recordStep();
    const screen = this.#screen!;
    screen.validateNow();
    screen.reset();
    this.#playback.reset();
    field.bindView(screen.gp_battle, screen.gp_battle_up);
    GameRootLayer.gameLayer.switchMenLoading(
      false,
      () => {
        if (this.#awaited !== opened) return;
        Utils.SoundManager.playBg(musicOf(GameMVC.fightPy.fight!.sBattleResultVO!));
        notify(CN.FIGHT_ON_FIGHT_VISIBLE_SWITCH, { isInFight: true });
        this.#playback.play(screen, GameMVC.fightPy.fight!);
      },
      DOOR,
    );
  }

  #showResult(): void {
    const { fight } = GameMVC.fightPy;
    const record = fight?.sBattleResultVO;
    // How a run through the ruins has ended is told on its map.
    if (this.#ignoreResult || !record || record.vestageRecords) return this.#closeFight();
    const doneCB = () => {
      // Whoever took the result away deals with the battle.
      if (!this.#hideResult || fight.dailyFakeFight) return;
      this.#hideResult = undefined;
      this.#closeFight();
    };
    if (record.battleType === EBattleType.EBattleTypeAbyssLair && !fight.multiFightOriginPushs.length)
      return this.#present('DeepNestMediator', 'RESULT', {
        info: fight.sFinalBattleResultVO,
        clickDarkClose: false,
        doneCB,
      });
    const { type, isPassive } = fight.reqFightParams;
    if (type === EBattleType.EBattleTypeStormWar && GameMVC.stormWarPy.challengeResultInfo)
      return this.#present('StormWarMediator', 'RESULT', {
        info: fight.sFinalBattleResultVO,
        clickDarkClose: false,
        doneCB,
      });
    if (type === EBattleType.EBattleTypeWchess) {
      // Whoever was away for a while sees the battle end when there is only time for the next one.
      if (isPassive && GameMVC.zzqPy.isPreparing) return this.#closeFight();
      return this.#present('ZzqMediator', 'STATISTICS', { resultData: record, doneCB });
    }
    // A tap beside it would leave out how the whole series of two teams ended.
    const isSeriesEnd =
      record.battleType === EBattleType.EBattleTypeTeamArena && fight.sFinalBattleResultVO.totalC === SERIES;
    this.#present('FightMediator', 'RESULT', { record, clickDarkClose: !isSeriesEnd, doneCB });
  }

  /** Closing a result closes its battle; if that ends otherwise, the result must not lie over the next one. */
  #present<Name extends keyof Mediators, Key extends ViewKey<Name>>(
    mediator: Name,
    view: Key,
    ...params: ViewArgs<Name, Key>
  ): void {
    this.#hideResult = () => facade().hideSubView(mediator, view);
    facade().showSubView(mediator, view, ...params);
  }

  #recordStep(): void {
    history.push(this.#step);
    this.#step = undefined;
  }

  /** On to the next record of the same request, or out of the scene. */
  #closeFight(): void {
    const { fightPy } = GameMVC;
    const { fight } = fightPy;
    const hideResult = this.#hideResult;
    this.#hideResult = undefined;
    hideResult?.();
    this.#ignoreResult = false;
    this.#playback.reset();
    if (fight) fight.battleInfo = undefined;
    fightPy.playbackResult = undefined;
    Utils.DragonBoneTools.manualClean();
    const next = fight?.multiFightOriginPushs.shift();
    if (next) return fightPy.respBattleResultP(next, true);
    this.removeFromParent();
    // Where the player goes back to may choose other music. After a new login they are on the map already.
    const isOnMap = history.current() === 'GUAJI';
    const music = isOnMap ? GameMVC.guajiPy.curLayerTheme?.bgm : SOUND_BGM_TYPE.zhu_cheng;
    if (fight?.sBattleResultVO) Utils.SoundManager.playDelayBg(music);
    // The jump to it has closed other screens, even if it never opened.
    this.#recordStep();
    if (history.current() === 'FIGHT') MainJumpConfig.jumpTo();
    else {
      history.forget('FIGHT');
      // Nothing opens that would tell it.
      notify(CN.GUIDE_VIEW_STACK_CHANGE);
    }
    notify(CN.FIGHT_ON_FIGHT_VISIBLE_SWITCH, { isInFight: false });
    Utils.TimerManager.setTimeScale(1);
    fightPy.fightEnd();
  }
}
