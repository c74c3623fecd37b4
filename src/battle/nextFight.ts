import { GameMVC } from '../app/GameMVC.ts';
import { history } from '../app/history.ts';
import { tell } from '../app/tell.ts';
import { Config } from '../data/Config.ts';
import { EBattleResult, EBattleType } from '../data/enums/battle.ts';
import type { battle, heroChallenge } from '../gen/messages.ts';

export interface NextFight {
  /** Only this leads out of the result. */
  isOnlyWay?: boolean;
  /** Absent: there is no choice to go on automatically. */
  isAutomatic?: boolean;
  /** False: it can't begin, and the result stays. */
  start(): boolean;
}

const { EBattleResultWin } = EBattleResult;

const closes = () => true;

/** The tower goes on when it is climbed: right after this battle, or not at all if a new login has led elsewhere. */
function fightAgain(): true {
  GameMVC.championPy.isTwo = history.current() === 'FIGHT';
  return true;
}

/** The next request is sent while this result still stands there. */
function chain(request: () => void): boolean {
  GameMVC.fightPy.fight!.dailyFakeFight = true;
  request();
  return true;
}

function leftInFortress(): number {
  const { curFortessId, dailyFortressInfo } = GameMVC.copyEntrancePy;
  const { fortressId = 0 } = Config.dailyFortressStage()[curFortessId] ?? {};
  return dailyFortressInfo.get(fortressId)?.leftChallenge ?? 0;
}

const rules: Record<number, (record: battle.SBattleResultP) => NextFight | undefined> = {
  [EBattleType.EBattleTypeTeamExpedition]() {
    const { teamExpePy: expedition } = GameMVC;
    if (!expedition.isInTeam() || !GameMVC.fightPy.fight?.multiFightOriginPushs.length) return undefined;
    return { isOnlyWay: true, isAutomatic: expedition.isZiDong, start: closes };
  },
  [EBattleType.EBattleTypeDailyFortress]({ result }) {
    if (result !== EBattleResultWin || !leftInFortress()) return undefined;
    const start = () => {
      const { copyEntrancePy: fortresses } = GameMVC;
      if (leftInFortress())
        return chain(() => fortresses.ChallengeDailyFortress({ id: fortresses.curFortessId }));
      tell('次数不足');
      return false;
    };
    return { start };
  },
  [EBattleType.EBattleTypeHeroChallenge2]({ result }) {
    const { heroChallenge2Py: challenge } = GameMVC;
    const { info } = (GameMVC.fightPy.fight?.sFinalBattleResultVO.cbRet ?? {}) as heroChallenge.ChallengeR;
    const isNext =
      info &&
      !info.waitSelect.length &&
      !info.clear &&
      Config.heroChallengeStage(info.code ?? 0)?.model === challenge.curMode;
    if (result !== EBattleResultWin || !isNext) return undefined;
    return {
      isAutomatic: GameMVC.championPy.isZiDong,
      start: () => chain(() => challenge.Challenge()),
    };
  },
  [EBattleType.EBattleTypeChampion]({ result }) {
    const { championPy: tower } = GameMVC;
    const { id, isAtTop } = tower.championInfo;
    // The first floor teaches; the tutorial goes on from there. Behind the last one there is none.
    if (result !== EBattleResultWin || id === 2 || isAtTop) return undefined;
    return { isAutomatic: tower.isZiDong, start: fightAgain };
  },
  [EBattleType.EBattleTypeAbyssLair]: () => ({
    isAutomatic: GameMVC.championPy.isZiDong,
    start: closes,
  }),
};

/** What a result offers to go on with. */
export const nextFightOf = (record: battle.SBattleResultP): NextFight | undefined =>
  rules[record.battleType ?? 0]?.(record);

/** Both stores remember the choice. */
export function rememberAutomatic(isAutomatic: boolean): void {
  const { teamExpePy, championPy } = GameMVC;
  teamExpePy.isZiDong = championPy.isZiDong = isAutomatic;
}
