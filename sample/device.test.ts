import { expect, test, vi } from 'vitest';
import { storage } from '../src/engine/storage.ts';
import { eachPart, errors, everyScreen, reopen, start, touch } from './everyScreen.ts';

// Every screen of the game meets what a device may have kept.

const BROKEN = ['', '{"', '7', 'null', '{}', '[null]', '[7]', '"x"'];

everyScreen('the device has kept only broken texts', async (_game, screen, say) => {
  for (const text of BROKEN) {
    let isRead = false;
    vi.spyOn(storage, 'get').mockImplementation(() => {
      isRead = true;
      return text;
    });
    if (!(await reopen(screen))) say(`does not open with ${text}`);
    await eachPart(screen, touch);
    if (!isRead) break;
  }
});

test('the game starts with broken texts', async () => {
  for (const text of BROKEN) {
    vi.spyOn(storage, 'get').mockReturnValue(text);
    errors.length = 0;
    await start();
    expect([text, errors]).toEqual([text, []]);
  }
});
