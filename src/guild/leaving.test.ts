import { expect, test } from 'vitest';
import { playGame } from '../../sample/playGame.ts';
import { guilds } from '../../sample/server/guilds.ts';
import { notify } from '../app/AppFacade.ts';
import { CN } from '../app/CN.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { MainJumpConfig } from '../app/MainJumpConfig.ts';
import { NoticeManager } from '../app/NoticeManager.ts';
import { NT } from '../app/NT.ts';
import { viewStack } from '../app/viewStack.ts';
import {
  EGuildOperationType as Operation,
  EGuildPositionType as Position,
  EGuildUpdateType,
} from '../data/enums/guild.ts';
import { MODULE } from '../data/enums/MODULE.ts';
import { clock } from '../engine/clock.ts';
import { settle, tap } from '../engine/testing.ts';

const [guild] = guilds;
/** The main screen on top, and what lies over it. */
const shown = () => [viewStack.current().tabLayer.at(-1), ...viewStack.current().panelLayer];

test.each([
  ['with a question open', 'GuildManagerSkin#tool_quit#button'],
  ['while writing the notice', 'GuildManagerSkin#btn_notice'],
])(
  'who is thrown out %s stands before the guilds to choose from, and nothing else',
  async (_when, button) => {
    const game = await playGame(player => guild!.admit(player.id, Position.EGuildPositionTypePresident));
    MainJumpConfig.jumpTo('GUILD');
    await settle(1000);
    await game.open('GuildMediator', 'MANAGER_VIEW');
    await game.tap(button);
    await settle(1000);
    expect(shown()).toHaveLength(3);

    guild!.dismiss(game.player.id);
    game.push('guild.GuildUpdateP', { updateType: EGuildUpdateType.Base });
    await settle(1000);
    expect(shown()).toEqual(['GuildCreateOrApplySkin']);
  },
);

test.each([MODULE.GuildBoss, MODULE.TribeBattle])(
  'who is thrown out stands in no contest of the guild, whatever way led there: %i',
  async contest => {
    const game = await playGame(player => {
      player.level = 60;
      guild!.admit(player.id);
    });
    MainJumpConfig.jumpTo(contest);
    await settle(1000);
    expect(MainJumpConfig.getCurEvent()).toBe(String(contest));
    guild!.dismiss(game.player.id);
    game.push('guild.GuildUpdateP', { updateType: EGuildUpdateType.Base });
    await settle(1000);
    expect(shown()[0]).toBe('GuildCreateOrApplySkin');
  },
);

test('who is let in while founding a guild comes home', async () => {
  const game = await playGame();
  MainJumpConfig.jumpTo('GUILD');
  await settle(1000);
  await game.tap('GuildCreateOrApplySkin#btn_create');
  await settle(1000);
  guild!.admit(game.player.id);
  game.push('guild.GuildUpdateP', { updateType: EGuildUpdateType.Base });
  await settle(1000);
  // Where the guild calls to war.
  expect(shown()).toEqual(['GuildMapSkin', 'GuildWarEnrollPanelSkin']);
});

test('who is let in during a duel comes home from it', async () => {
  const game = await playGame();
  MainJumpConfig.jumpTo('GUILD');
  await settle(1000);
  GameMVC.playerPy.ChallengePlayer([...GameMVC.friendPy.friendList.keys()][0]!);
  await settle(3000);
  guild!.admit(game.player.id);
  game.push('guild.GuildUpdateP', { updateType: EGuildUpdateType.Base });
  notify(CN.FIGHT_SKIP_FIGHT);
  await settle(2000);
  await game.clear();
  await settle(1000);
  expect(shown()[0]).toBe('GuildMapSkin');
});

test('whoever founds a guild sees at once what waits in it, though its notice is refused', async () => {
  const game = await playGame(player => {
    player.level = 60;
    player.money.fill(1e6);
  });
  game.refuse(name => name === 'guild.SetNotice');
  await GameMVC.guildPy.createGuildReq('旅团', '', '欢迎');
  await settle(1000);
  const dots = [NT.GUILD_WAR, NT.GUILD_BOSS, NT.GUILD_TRIBE_BATTLE];
  expect(dots.map(NoticeManager.isNoticeShow)).toEqual([true, true, true]);
});

test('the members of a guild that the player has left are not offered for an invitation', async () => {
  await playGame(player => guild!.admit(player.id));
  await GameMVC.guildPy.operationReq(Operation.Quit);
  GameMVC.friendMed.inviteFriends({ moduleId: MODULE.TeamArena, words: 28, link: '', id: 7 });
  await settle(1000);
  const invitations = viewStack.bySkinName('InviteFriendViewSkin') as any;
  tap(invitations.tabbar.cellAt(1));
  await settle();
  expect(invitations.lb_empty.visible).toBe(true);
});

test('whoever leaves a guild hears no refusals of its features, though the answer still names it', async () => {
  const own = { guildId: guild!.id, position: Position.EGuildPositionTypeOridinary };
  const say = (body: { playerGuild?: object }) => (body.playerGuild ? { ...body, playerGuild: own } : body);
  const game = await playGame(player => {
    player.level = 60;
    guild!.admit(player.id);
  }, say);
  await GameMVC.guildPy.operationReq(Operation.Quit);
  await settle(200);
  expect(game.toasts()).toEqual([]);
});

test('who comes to lead the guild, or no longer does, sees it in the building that is open', async () => {
  const game = await playGame(player => guild!.admit(player.id));
  const { building } = await game.open('GuildFarmMediator', 'INSTITUTE');
  const mayUpgrade = async (position: number) => {
    guild!.members.get(game.player.id)!.position = position;
    game.push('guild.GuildUpdateP', { updateType: EGuildUpdateType.Base });
    await settle(200);
    return building.btn_upgrade.visible;
  };
  expect(await mayUpgrade(Position.EGuildPositionTypeVicePresident)).toBe(true);
  expect(await mayUpgrade(Position.EGuildPositionTypeOridinary)).toBe(false);
});

test('who changes the guild on a day of war sees the battles of the new one', async () => {
  const game = await playGame(player => {
    player.level = 60;
    guild!.admit(player.id);
  });
  const { guildWarPy, playerPy } = GameMVC;
  await guildWarPy.Enroll();
  clock.sleep(12 * 60_000);
  await settle(2000);
  MainJumpConfig.jumpTo(MODULE.GuildWar);
  await settle(2000);
  const before = guildWarPy.recordController;
  expect(before).toBeDefined();
  guild!.dismiss(game.player.id);
  game.push('guild.GuildUpdateP', { updateType: EGuildUpdateType.Base });
  await settle(1000);
  guilds[3]!.admit(game.player.id);
  game.push('guild.GuildUpdateP', { updateType: EGuildUpdateType.Base });
  await settle(1000);
  expect(playerPy.playerGuildVO.guildId).toBe(guilds[3]!.id);
  expect(guildWarPy.recordController).toBeDefined();
  expect(guildWarPy.recordController).not.toBe(before);
});
