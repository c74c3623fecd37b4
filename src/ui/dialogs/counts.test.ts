import { expect, test } from 'vitest';
import { playGame, type Game } from '../../../sample/playGame.ts';
import { guilds } from '../../../sample/server/guilds.ts';
import type { BaseView } from '../../app/BaseView.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { viewStack } from '../../app/viewStack.ts';
import { serverTime } from '../../data/calendar.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { settle, texts } from '../../engine/testing.ts';

test.each<[where: string, module: number, skin: string, end: (game: Game) => unknown, told: string]>([
  [
    'behind the last floor of the tower',
    MODULE.Champion,
    'ChampionSkin',
    ({ world, push }) => {
      const id = Object.keys(world.tables.t_champion!).length + 1;
      const challengeInfo = { count: 5, lRCD: serverTime() };
      push('champion.PushChampionInfoP', { info: { id, targeted: [], challengeInfo } });
    },
    '已通关最后一层，敬请期待',
  ],
  [
    'below a floor that is not open yet',
    MODULE.Champion,
    'ChampionSkin',
    ({ world, push }) => {
      world.tables.t_champion![3]!.forceLock = 1;
      const challengeInfo = { count: 5, lRCD: serverTime() };
      push('champion.PushChampionInfoP', { info: { id: 3, targeted: [], challengeInfo } });
    },
    '已通关最后一层，敬请期待',
  ],
  [
    'behind the guild’s last stage',
    MODULE.GuildCopy,
    'GuildInstanceViewSkin',
    ({ world, push }) => {
      const killedId = Object.keys(world.tables.t_guild_transcript!).length;
      push('guildTranscript.GuildTranscriptInfoP', { info: { killedId, num: 0, purchasedNum: 0 } });
    },
    '已全部通关',
  ],
  [
    'when the guild’s boss has gone',
    MODULE.GuildBoss,
    'GuildBossMainSkin',
    ({ world }) => (world.tables.t_const!.GuildBossEndDt!.constValue = '[0,1]'),
    '00:00 ~ 00:01开启挑战',
  ],
])('no challenges are sold %s', async (_where, module, skin, end, told) => {
  const game = await playGame(player => {
    player.level = 100;
    guilds[0]!.admit(player.id);
  });
  MainJumpConfig.jumpTo(module);
  await settle(2000);
  end(game);
  await settle(1000);
  await game.clear(viewStack.bySkinName(skin) as BaseView);
  await game.tap(`${skin}#btn_add`);
  await settle(600);
  expect(game.toasts()).toContain(told);
  expect(viewStack.current().panelLayer).not.toContain('CommonBuyTimesPanelSkin');
});

test('a challenge without a price is free', async () => {
  const game = await playGame(player => void (player.level = 60));
  const free = Object.values(game.world.tables.t_public_buy_cost!).find(({ type }) => type === MODULE.Arena)!;
  free.costs = '[]';
  await game.clear(await game.open('ArenaMediator', 'MAIN'));
  await game.tap('ArenaViewSkin#btn_add');
  const question = () => texts(viewStack.bySkinName('CommonBuyTimesPanelSkin')).join('');
  expect(question()).toContain('x0，购买一次挑战次数？');
  await game.tap('CommonBuyTimesPanelSkin#btn_add');
  expect(question()).toContain('x40，');
});
