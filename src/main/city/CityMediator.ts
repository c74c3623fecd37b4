import { notify } from '../../app/AppFacade.ts';
import { BaseMediator } from '../../app/BaseMediator.ts';
import { DAY, serverTime, wallClock, weekdayOf } from '../../data/calendar.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig, ModuleStyle } from '../../app/MainJumpConfig.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { Config } from '../../data/Config.ts';
import { EActivityType } from '../../data/enums/EActivityType.ts';
import { recordOf } from '../activities.ts';
import { CityUI, type Challenger } from './CityUI.ts';

/** Stages change every few days; each names creeps, and marks the one to show. */
function extremeChallenger(): Challenger | undefined {
  const ladder = GameMVC.activityPy.allActivityData[EActivityType.ExtremeBattle];
  if (!ladder?.data || ladder.data.passed) return undefined;
  const { id = 0, curCycle } = ladder.data;
  const [cycleDays, cycles] = ladder.content;
  const stages = cycles.findLast(([cycle]) => cycle === curCycle)?.[1];
  const creeps = stages?.[id - 1]?.[2] ?? [];
  const [code] = creeps.findLast(([, isShown]) => isShown) ?? creeps[0] ?? [];
  const hero = Config.creepConfig(code)?.code;
  if (!hero) return undefined;
  return { model: { code: hero }, dt: (ladder.endDt - serverTime()) % (DAY * cycleDays) };
}

/** Until the coming Monday of the server's clock. */
function heroChallenger(): Challenger | undefined {
  const info = GameMVC.heroChallenge2Py?.challengeInfo;
  if (!info?.code) return undefined;
  const now = wallClock();
  return { model: { code: info.creeps[0] }, dt: (8 - weekdayOf(now)) * DAY - (now % DAY) };
}

function newYearChallenger(): Challenger | undefined {
  const record = recordOf(EActivityType.NewYearChallenge);
  if (!record?.data) return undefined;
  return { model: { model: 'hero_037_03' }, scale: 0.37, dt: Math.max(0, record.endDt - serverTime()) };
}

/** Opens the city, and keeps who waits on its squares. */
export class CityMediator extends BaseMediator {
  static readonly N = 'CityMediator';
  static readonly SV = { MAIN: 1 } as const;
  static readonly VIEWS = {
    MAIN: { View: CityUI, keepAlive: true },
  };

  override readonly interests = {
    [CN.HIDE_ALL_SUBVIEW]: () => {
      const city = this.#city;
      if (!city) return;
      city.visible = false;
      city.parent?.setIndex(city, 0);
      city.perClose();
    },
    [CN.CITY_SWITCH_DBCLOCKPAUSE]: (paused: boolean) => this.#city?.switchDBClockPause(paused),
    [CN.PLAYER_LEVEL_UP]: () => {
      this.#city?.updateBtns();
      NoticeManager.updateNotice(NT.CITY_COPY_ENTRANCE);
    },
    [CN.PLAYER_INFO_UPDATE]: () => this.#city?.updateBtns(),
    [CN.EGGS_UPDATE]: () => {
      const { taskPy } = GameMVC;
      if (taskPy.isHiddenAchievementTaken(500_008)) this.#city?.emptyChest('btn_3_6');
      if (taskPy.isHiddenAchievementTaken(500_010)) this.#city?.emptyChest('btn_3_7');
    },
    [CN.EXTREME_CHALLENGE_MODEL_UPDATE]: () => this.#city?.setChallenger('btn_3_11', extremeChallenger()),
    [CN.HERO_CHALLENGE_MODEL_UPDATE]: () => this.#city?.setChallenger('btn_3_9', heroChallenger()),
    [CN.NEWYEARCHALLENGE_UPDATE]: () => this.#city?.setChallenger('btn_3_10', newYearChallenger()),
  };

  constructor() {
    super(CityMediator.N);
    NoticeManager.setChildType(NT.CITY_COPY_ENTRANCE, [
      NT.DAILY_COPY,
      NT.EXPEDITION,
      NT.TEAM_EXPE_REWARD,
      NT.ZONE_BOSS_ENTRANCE,
      NT.DEEP_NEST,
    ]);
    const enter = () => {
      const city = this.#city;
      if (city) {
        city.curGuideAvailable = false;
        city.perShow();
      }
      this.showSubView(CityMediator.SV.MAIN);
      notify(CN.MAIN_CHANGE_BTN, 'CITY');
    };
    MainJumpConfig.register({
      CITY: { moduleStyle: ModuleStyle.CITY, clickFunc: enter },
    });
  }

  get #city(): CityUI | undefined {
    return this.createdView(CityMediator.SV.MAIN);
  }
}
