import { facade } from './AppFacade.ts';
import type { ViewParams } from './GameMVC.ts';

type Question = Omit<ViewParams<'CommonMediator', 'TIPS_DIALOG'>, 'clickCB'>;

/**
 * Asks the player, and does it if they agree: `confirm({ cost, source }, () => this.#refresh())`. Give back the promise
 * of what is done: until then a question that was silenced for today is not answered again by itself.
 */
export function confirm(question: Question | Question['commonTips'], yes: () => unknown): void {
  const isText = typeof question === 'string' || Array.isArray(question);
  facade().showSubView('CommonMediator', 'TIPS_DIALOG', {
    ...(isText ? { commonTips: question } : (question as Question)),
    clickCB: ({ type }) => (type === 1 ? yes() : undefined),
  });
}

/** What the player is being asked is over: nobody pays for that any more. */
export function dropQuestions(): void {
  for (const question of ['TIPS_DIALOG', 'BUY_TIMES'] as const)
    facade().hideSubView('CommonMediator', question);
}
