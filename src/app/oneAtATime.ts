import { clock } from '../engine/clock.ts';

/** After so many ms a request counts as lost. Its reply may still come, but nothing is kept waiting for it. */
export const TIMEOUT = 30_000;

/** Ends a lock when the returned function is called, at the latest when a request would time out; once. */
export function untilTimeout(release: () => void): () => void {
  const end = () => {
    if (timer === undefined) return;
    timer = void clock.clearTimeout(timer);
    release();
  };
  let timer: number | undefined = clock.setTimeout(end, TIMEOUT);
  return end;
}

/**
 * For taps that wait for more than a reply: while one of them is being answered, further ones do nothing. Requests
 * need it not, since equal ones are sent once.
 */
export function oneAtATime<Args extends unknown[], Result>(
  act: (...args: Args) => Promise<Result> | Result,
): (...args: Args) => Promise<Result | undefined> {
  let isBusy = false;
  return async (...args) => {
    if (isBusy) return undefined;
    isBusy = true;
    const free = untilTimeout(() => (isBusy = false));
    try {
      return await act(...args);
    } finally {
      free();
    }
  };
}

const underWay = new Set<string | number>();

/** What was agreed to under this name has not been answered yet: a second one may cost more than it says. */
export const isUnderWay = (name: string | number): boolean => underWay.has(name);

/** Names what is done until its promise ends. */
export function follow(name: string | number, work: unknown): void {
  if (!(work instanceof Promise)) return;
  underWay.add(name);
  void work.finally(untilTimeout(() => underWay.delete(name)));
}
