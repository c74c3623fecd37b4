import { expect, test } from 'vitest';
import { ask } from '../../src/app/messages.ts';
import { EMailType } from '../../src/data/enums/mail.ts';
import { clock } from '../../src/engine/clock.ts';
import { settle } from '../../src/engine/testing.ts';
import { playGame } from '../playGame.ts';
import { mailsOf } from './features/mail.ts';
import { guilds } from './guilds.ts';

const results = [EMailType.EMailTypeGuildWarWin, EMailType.EMailTypeGuildWarLose].map(String);

test('a guild war begins soon after the world, is fought to its end, and tells how it went', async () => {
  const { player } = await playGame(one => guilds[0]!.admit(one.id));
  const told = () => [...mailsOf(player).values()].filter(({ key }) => results.includes(key!)).length;
  await ask('guildWar', 'Enroll', {});
  clock.sleep(11 * 60_000);
  await settle(5000);
  expect(told()).toBe(0);
  for (let minute = 0; minute < 10 && !told(); minute++) {
    clock.sleep(55_000);
    await settle(5000);
  }
  expect(told()).toBe(1);
});
