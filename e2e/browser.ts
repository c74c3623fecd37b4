import { setTimeout } from 'node:timers/promises';
import { chromium, type Browser, type Page } from 'playwright-core';

export interface Phone {
  browser: Browser;
  page: Page;
  /** What went wrong in the page so far. */
  errors: string[];
}

export interface Tools {
  /** Opens a page of the game, or another address, on a phone. Whatever goes wrong in it fails the test. */
  open(path: string): Promise<Phone>;
  /** Takes a picture and keeps it in .build/pictures. */
  keep(page: Page, name: string): Promise<Buffer>;
  /** The player's connection is lost. */
  disconnect(playerId: number): void;
}

export type Case = (tools: Tools) => Promise<void>;

/** What one step may take: on a busy machine much waits for its turn. */
export const PATIENCE = 150_000;

/** Software draws: at a phone's rate and with smooth edges it would leave no time for the game. */
const lessToDraw = (between: number) => `
  const nextFrame = window.requestAnimationFrame.bind(window);
  let last = 0;
  // Never by a timer: frames that nobody waits for pile up before the screen.
  window.requestAnimationFrame = draw =>
    nextFrame(function wait(now) {
      if (now !== last && now - last < ${between}) return nextFrame(wait);
      last = now;
      draw(now);
    });
  const { getContext } = HTMLCanvasElement.prototype;
  HTMLCanvasElement.prototype.getContext = function (type, options) {
    return getContext.call(this, type, type === '2d' ? options : { ...options, antialias: false });
  };
`;

/**
 * A phone's screen in the real browser; software draws, so it is small unless a picture is wanted. So many
 * milliseconds lie between two frames at least.
 */
export async function openPhone(
  url: string,
  size = { width: 720, height: 1280 },
  between = 40,
): Promise<Phone> {
  const browser = await chromium.launch({
    executablePath: process.env.CHROMIUM_PATH || '/usr/bin/chromium',
    args: [
      '--use-angle=swiftshader',
      '--enable-unsafe-swiftshader',
      '--autoplay-policy=no-user-gesture-required',
    ],
  });
  const page = await browser.newPage({ viewport: size, hasTouch: true });
  page.setDefaultTimeout(PATIENCE);
  const evaluate = page.evaluate.bind(page);
  // The one kind of step that has no limit of its own.
  page.evaluate = ((code: string) =>
    Promise.race([
      evaluate(code),
      setTimeout(PATIENCE, undefined, { ref: false }).then(() => {
        throw new Error(`No answer in ${PATIENCE / 1000} seconds: ${code}`);
      }),
    ])) as Page['evaluate'];
  const errors: string[] = [];
  page.on('pageerror', error => errors.push(error.stack ?? error.message));
  page.on('console', message => message.type() === 'error' && errors.push(message.text()));
  await page.addInitScript(lessToDraw(between));
  await page.goto(url);
  return { browser, page, errors };
}
