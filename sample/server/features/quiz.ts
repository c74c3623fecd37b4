/*
 * Gives the rules of two kinds of quiz. The daily one keeps a sheet for each day, and its take
 * both accepts answers and pays the prize. The timed one has no ticking state: the current round
 * follows from the start of the run and now(), answers reach a paper through answerQuiz, and take
 * only pays. Rankings combine those papers with answers computed for the neighbours, which luck
 * makes the same at every call, so they are stored nowhere.
 */
import type { Triple } from '../../../src/data/tables.ts';
import { EActivityType as A } from '../../../src/data/enums/EActivityType.ts';
import { RankingType } from '../../../src/data/enums/ranking.ts';
import { TaskSubType } from '../../../src/data/enums/task.ts';
import type { activity } from '../../../src/gen/messages.ts';
import {
  ANSWERING,
  DAILY,
  prizeFor,
  questionCount,
  quizRuns,
  quizTables,
  ROUNDS,
  SHOWING,
} from '../../tables/quizzes.ts';
import { lastRun, nextRun, windowOf } from '../../tables/runs.ts';
import { refuse, type Rules, type Visit } from '../activityRules.ts';
import type { Context } from '../handlers.ts';
import { neighbours } from '../neighbours.ts';
import { type Player } from '../World.ts';
import { dayOf, now } from '../days.ts';
import { amongAll, type Board } from '../standings.ts';

// The daily quiz, and the one that all players of the zone answer at the same moment.

const isCorrect = (quoraCode: number, option: number): boolean =>
  quizTables.t_quora![quoraCode]!.correct === option;

/** Between 0 and 1, always the same for the same numbers. */
function luck(...seeds: number[]): number {
  // Folds the seeds into one number, starting from 7; their order matters, since 1, 2 leads to
  // 6760 and 2, 1 to 6790. The fraction of the enlarged sine then serves as the chance.
  const value = Math.sin(seeds.reduce((sum, seed) => (sum * 31 + seed) % 99_991, 7)) * 43_758.5;
  return value - Math.floor(value);
}

/** The questions of a day or of a run, without repetition. */
const questionOf = (seed: number, order: number): number => ((seed + order * 5) % questionCount) + 1;

// ---- Daily

interface Sheet {
  day: number;
  /**
   * Counts right and wrong answers alike; the next question is this plus one.
   */
  answered: number;
  correctNum: number;
  isTargeted: boolean;
}

const sheets = new WeakMap<Visit['deeds'], Sheet>();

function sheetOf({ deeds }: Visit): Sheet {
  const day = dayOf(now());
  let sheet = sheets.get(deeds);
  // A sheet of another day is replaced, so each day begins at zero without a timer. On the first
  // visit there is no sheet, and undefined differs from the day as well.
  if (sheet?.day !== day) sheets.set(deeds, (sheet = { day, answered: 0, correctNum: 0, isTargeted: false }));
  return sheet;
}

const daily: Rules = {
  state(visit) {
    const { day, answered, correctNum, isTargeted } = sheetOf(visit);
    // After the last question this is DAILY + 1, and the state then carries no quora.
    const order = answered + 1;
    return {
      ...(order <= DAILY && { quora: { order, quoraCode: questionOf(day, order) } }),
      correctNum,
      isTargeted,
      rewards: prizeFor(correctNum / DAILY),
    };
  },
  take(visit, { num, info = '{}' }) {
    const sheet = sheetOf(visit);
    const { order, optionNum } = JSON.parse(info);
    // A num of 2 asks for the prize; anything else is an answer.
    if (num === 2) {
      // The prize needs every question answered, not every one right, and is given once.
      if (sheet.answered < DAILY || sheet.isTargeted) refuse();
      sheet.isTargeted = true;
      return prizeFor(sheet.correctNum / DAILY);
    }
    // Only the next question is accepted: after two answers it must be 3, so nothing can be
    // repeated or skipped.
    if (order !== sheet.answered + 1 || order > DAILY) refuse();
    sheet.answered++;
    // The question is worked out again from the sheet's day, so the answer is measured against the
    // one that state has shown.
    if (isCorrect(questionOf(sheet.day, order), optionNum)) {
      sheet.correctNum++;
      visit.player.count(TaskSubType.QuoraNum);
    }
    return [];
  },
};

// ---- Timed

interface Paper {
  run: number;
  score: number;
  /**
   * Wrong answers are kept too: they use up their question, and they count as having taken part.
   */
  records: (activity.ZoneQuoraAnswer & { seconds: number })[];
  isTargeted: boolean;
}

const papers = new WeakMap<Player, Map<number, Paper>>();

function paperOf(player: Player, code: number): Paper {
  const own = papers.get(player) ?? new Map<number, Paper>();
  papers.set(player, own);
  let paper = own.get(code);
  if (!paper) {
    // The run is fixed when the paper is made and does not move on with time; announceQuiz is what
    // lets go of an old paper.
    paper = { run: nextRun(quizRuns[code]!), score: 0, records: [], isTargeted: false };
    own.set(code, paper);
  }
  return paper;
}

/** Players know of one run a day, until they log in again; what it has brought waits for them. */
export function announceQuiz(player: Player, code: number): number[][] {
  const held = paperOf(player, code);
  // A prize from today that is still to be taken holds the paper back, even when the next run is
  // already another one.
  const isDue = !held.isTargeted && prizeOf(held).length > 0 && dayOf(held.run) === dayOf(now());
  // Once dropped, paperOf below makes a paper for the coming run. A prize left from an earlier day
  // goes with the old paper.
  if (!isDue && held.run !== nextRun(quizRuns[code]!)) papers.get(player)!.delete(code);
  return windowOf(paperOf(player, code).run, quizRuns[code]!);
}

/** The running question and the seconds since it was asked; beyond the last one when the run is over. */
function roundOf(run: number): { order: number; seconds: number } {
  const beat = ANSWERING + SHOWING;
  // If a beat were 20 seconds, 45 seconds after the start would be round 3 with 5 seconds gone.
  // Before the start the order is 0 or less.
  return { order: Math.floor((now() - run) / beat) + 1, seconds: (now() - run) % beat };
}

/**
 * What a right answer earns at the last moment. An immediate one brings 20, one after half of the
 * time 15.
 */
const FAIR = 10;
/** Who is quick earns up to as much again. */
const pointsFor = (seconds: number): number => FAIR + Math.max(0, Math.round((FAIR * (ANSWERING - seconds)) / ANSWERING)); // prettier-ignore

/** How quickly somebody of the sample world answers; nothing if they are wrong. */
const secondsOf = (run: number, order: number, playerId: number): number | undefined =>
  luck(run, order, playerId) < 0.7 ? 2 + luck(playerId, run, order) * (ANSWERING - 2) : undefined;

/** Whoever took part, and how well. */
function prizeOf({ run, score, records }: Paper): readonly Triple[] {
  const isOver = roundOf(run).order > ROUNDS;
  // A full share takes 15 points a round although 20 are possible, so prizeOf cuts what lies above
  // 1.
  const share = score / (ROUNDS * (FAIR + FAIR / 2));
  return isOver && records.length ? prizeFor(Math.min(1, share)) : [];
}

/**
 * Each code gets its own rules, because papers are kept by player and code.
 */
const timed = (code: number): Rules => ({
  isLive: true,
  state({ player }) {
    const paper = paperOf(player, code);
    const { run, score, records, isTargeted } = paper;
    // The questions depend only on the run and their order, so all players of a run get the same
    // ones.
    return {
      quoras: Array.from({ length: ROUNDS }, (_, index) => ({
        order: index + 1,
        quoraCode: questionOf(run / 60, index + 1),
      })),
      selfPlayer: {
        score,
        records: records.map(({ order, quoraCode, optionNum }) => ({ order, quoraCode, optionNum })),
        isTargeted,
        rewards: prizeOf(paper),
        selfRank: 0,
      },
    };
  },
  take(visit) {
    const paper = paperOf(visit.player, code);
    const rewards = prizeOf(paper);
    // The prize is empty while the run lasts and for those who did not answer at all, so both are
    // refused here.
    if (paper.isTargeted || !rewards.length) refuse();
    paper.isTargeted = true;
    return rewards;
  },
});

/** Once, and only while the question is open. */
export function answerQuiz(player: Player, answer: activity.ZoneQuoraAnswer): void {
  const { code = 0, order = 0, quoraCode = 0, optionNum = 0 } = answer;
  if (!quizRuns[code]) refuse();
  const paper = paperOf(player, code);
  const round = roundOf(paper.run);
  // The round comes from now(), so an answer must name the current question and arrive within its
  // ANSWERING seconds, not while the solution is shown.
  const isOpen = order === round.order && order <= ROUNDS && round.seconds <= ANSWERING;
  if (!isOpen || paper.records.some(record => record.order === order)) refuse();
  // Recorded before it is checked, so a wrong answer cannot be corrected.
  paper.records.push({ order, quoraCode, optionNum, seconds: round.seconds });
  if (!isCorrect(quoraCode, optionNum)) return;
  paper.score += pointsFor(round.seconds);
  player.count(TaskSubType.QuoraNum);
}

const codeOfRanking: Record<number, number> = {
  [RankingType.RankingTypeNewZoneActivityQuora]: A.NewZoneQuora,
  [RankingType.RankingTypeNewZoneActivityQuora1]: A.NewZoneQuora1,
};

/** What the finished questions have brought. */
export const quizStanding =
  (code: number): Board =>
  (world, viewer) => {
    const known = viewer && paperOf(viewer, code).run;
    // Before a quiz begins, the last one's ranking is shown.
    const run = known && known <= now() ? known : lastRun(quizRuns[code]!);
    // The open question is left out: during round 4 three are finished. Before the start this is
    // 0, after the end it stays at ROUNDS.
    const finished = Math.max(0, Math.min(ROUNDS, roundOf(run).order - 1));
    // A paper of another run counts as 0, so old points do not enter this ranking.
    return amongAll(
      player => (paperOf(player, code).run === run ? paperOf(player, code).score : 0),
      ({ playerId = 0 }) => {
        const times = Array.from({ length: finished }, (_, index) => secondsOf(run, index + 1, playerId));
        // No seconds means a wrong answer, which adds nothing.
        return times.reduce<number>((sum, seconds) => sum + (seconds ? pointsFor(seconds) : 0), 0);
      },
    )(world);
  };

/** When the time to answer is over, everybody hears who was the first. Gives the rankings that have changed. */
export function tellRound({ player, push }: Context): number[] {
  return Object.entries(codeOfRanking).flatMap(([rankType, code]) => {
    const { run, records } = paperOf(player, code);
    const { order, seconds } = roundOf(run);
    // True for one second of each round, right after the answering time. It has to be called every
    // second, or a round passes without its announcement.
    if (seconds !== ANSWERING + 1 || order < 1 || order > ROUNDS) return [];
    const own = records.find(
      record => record.order === order && isCorrect(record.quoraCode!, record.optionNum!),
    );
    // Who was wrong or silent gets Infinity and so stands behind everybody with a time. Two of
    // them give NaN as the difference, which sort takes as equal.
    const right = [
      ...neighbours.map(({ playerId = 0, name, serverId }) => ({ name, serverId, time: secondsOf(run, order, playerId) ?? Infinity })), // prettier-ignore
      { name: player.name, serverId: player.serverId, time: own?.seconds ?? Infinity },
    ].sort((a, b) => a.time - b.time)[0]!;
    const { name, serverId, time } = right;
    // If the first one has Infinity too, nobody was right and the text stays empty.
    push('activity.ZoneQuoraRoundQuoraEndP', {
      firstAnswerInfo: time < Infinity ? JSON.stringify({ name, serverId }) : '',
    });
    return Number(rankType);
  });
}

/**
 * Both daily quizzes can share one object, as their sheets hang on the deeds of the visit; the
 * timed ones need their code to find a paper.
 */
export const quizRules: Partial<Record<number, Rules>> = {
  [A.Quora]: daily,
  [A.Quora1]: daily,
  [A.NewZoneQuora]: timed(A.NewZoneQuora),
  [A.NewZoneQuora1]: timed(A.NewZoneQuora1),
};
