import { expect, test } from 'vitest';
import { QuizOption } from '../src/activity/quiz/QuizBoard.ts';
import { GameMVC } from '../src/app/GameMVC.ts';
import { GameRootLayer } from '../src/app/GameRootLayer.ts';
import { MainJumpConfig } from '../src/app/MainJumpConfig.ts';
import { isQuestion } from '../src/app/messages.ts';
import { TIMEOUT } from '../src/app/oneAtATime.ts';
import { MODULE } from '../src/data/enums/MODULE.ts';
import { clock } from '../src/engine/clock.ts';
import type { DisplayObject } from '../src/engine/display/DisplayObject.ts';
import { settle, tap } from '../src/engine/testing.ts';
import { MultiLayerScroller } from '../src/map/engine/MultiLayerScroller.ts';
import { openings, type Screen } from './openings.ts';
import { eachPart, errors, everyScreen, isOpen, start, touch, trace } from './everyScreen.ts';
import { clear, type Game } from './playGame.ts';

// Every screen of the game meets what goes wrong with requests on phones.

const isChange = (request: string): boolean => !isQuestion(request.split('.')[1]!);

const changesIn = (game: Game, from: number): string[] =>
  game.sent
    .slice(from)
    .filter(([name]) => isChange(name))
    .map(request => JSON.stringify(request));

/** Taps a part until something that changes the game is asked, for some seconds: some give time to read a refusal. */
async function asksAgain(game: Game, screen: Screen, part: DisplayObject): Promise<boolean> {
  const from = game.sent.length;
  for (const wait of [0, 3500]) {
    await settle(wait);
    await clear(openings.viewOf(screen));
    // Whoever taps where they stand goes nowhere, and questions of a quiz are over after a while.
    if (!isOpen(screen) || !part.stage || part instanceof MultiLayerScroller || part instanceof QuizOption)
      return true;
    await touch(part);
    if (changesIn(game, from).length) return true;
  }
  return false;
}

everyScreen('taps come twice while replies are on their way', (game, screen, say) =>
  eachPart(screen, async part => {
    const [from, release] = [game.sent.length, game.holdReplies()];
    for (const _twice of [1, 2]) {
      tap(part);
      await settle(0);
    }
    const sent = changesIn(game, from);
    for (const request of new Set(sent.filter((text, at) => sent.indexOf(text) !== at)))
      say(`sends ${request} twice`);
    await release();
  }),
);

everyScreen('the server refuses whatever would change something', async (game, screen, say) => {
  game.refuse(isChange);
  await eachPart(screen, async part => {
    const from = game.sent.length;
    await touch(part);
    const [first] = changesIn(game, from);
    if (first && !(await asksAgain(game, screen, part))) say(`does not ask again after ${first} was refused`);
  });
  game.refuse(() => false);
});

everyScreen('no reply comes, and then the connection is lost', async (game, screen, say) => {
  game.drop(isChange);
  await eachPart(screen, async part => {
    const from = game.sent.length;
    await touch(part);
    const [first] = changesIn(game, from);
    if (!first) return;
    clock.sleep(TIMEOUT);
    await settle();
    if (!(await asksAgain(game, screen, part))) say(`does not ask again after ${first} had no reply`);
    await game.disconnect();
    if (!(await asksAgain(game, screen, part))) say(`does not ask again after ${first} was lost`);
  });
  game.drop(() => false);
});

test(
  'whatever number leads somewhere, it leads to a screen that can show itself and closes again',
  { timeout: 120_000 },
  async () => {
    await start();
    errors.length = 0;
    const modules = Array.from({ length: 11_000 }, (_, number) => number + 1);
    const activities = Object.keys(GameMVC.activityPy.allActivityData).map(
      code => MODULE.Activity + Number(code),
    );
    const faults: string[] = [];
    for (const number of [...modules, ...activities]) {
      if (!MainJumpConfig.jumpTo(number)) continue;
      await settle(600);
      await clear();
      if (!GameRootLayer.gameLayer.touchChildren) faults.push(`${number} keeps the touches`);
      for (const error of errors.splice(0)) faults.push(`${number} throws ${trace(error)}`);
    }
    expect(faults).toEqual([]);
  },
);
