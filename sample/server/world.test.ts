/*
 * Plays the sample game through the messages a client would send, with several guests in one
 * shared world. `Guest` wraps a `Line`: `ask` returns the reply, what arrives unasked piles up,
 * and `heard` finds the latest of a kind. Chance and time are fixed before the world is made, and
 * afterwards the tests move the clock themselves. World and clock aren't renewed between tests, so
 * players, guilds and the hour carry over. Where playing would take too long, a test changes
 * money, level or strength on the player directly.
 */
import { clock } from '../../src/engine/clock.ts';
import { expect, test, vi } from 'vitest';
import { EMailType as M } from '../../src/data/enums/mail.ts';
import { dice } from '../dice.ts';
import { makeMatchless, settle } from './heroes.ts';
import { Line } from './Line.ts';
import { live } from './life.ts';
import './settlements.ts';
import { journeyOf } from './journeys.ts';
import { SharedBoss } from './SharedBoss.ts';
import { World, type Player } from './World.ts';

const DAY = 86_400_000;

// Luck is the same in every run.
Math.random = dice();

// A Monday of a week in which teams fight.
clock.hold(Date.parse('2026-12-21T09:00:00+08:00'));
/**
 * Made after the dice are set and the clock is held, so whatever it reads of either while being
 * built is the same in every run.
 */
const world = new World();
live(world);

/** Somebody with a phone: what it is told piles up in `news`. */
class Guest {
  news: { name: string; body: any }[] = [];
  #line!: Line;
  /**
   * The last reply. `ask` reads it as soon as `receive` returns, so a reply has to come within
   * that call; otherwise the previous one would be returned.
   */
  #reply: any;
  #sessions = 0;

  /**
   * The order counts: `ask` needs a line, `enter` needs the id that the login brings, and the name
   * is changed once the player is in the game.
   */
  constructor(readonly name: string) {
    this.connect();
    this.id = this.ask('login', 'Login', { username: name, token: world.issueToken(name) }).role.playerId;
    this.enter();
    this.ask('playerInfo', 'ChangeName', { name });
  }

  readonly id: number;

  /**
   * Serves for coming back as well: only the line is new, while `news` and the count of sessions
   * go on.
   */
  connect(): void {
    this.#line = new Line(world, 'here', {
      send: ({ pkg, message, session, body }) => {
        if (session) this.#reply = body;
        else this.news.push({ name: `${pkg}.${message}`, body });
      },
      close: () => this.#line.hangUp(),
    });
  }

  /**
   * Each entry gets a fresh token, bound to the player's id rather than to the account name used
   * at login.
   */
  enter(): void {
    const sessionkey = world.issueToken(`session ${this.id}`);
    this.ask('loginGame', 'LoginGame', { playerId: this.id, sessionkey });
  }

  leave(): void {
    this.#line.hangUp();
  }

  ask(pkg: string, message: string, body: object = {}): any {
    // Counting starts at 1 because `connect` tells replies from news by a truthy session; a reply
    // with 0 would land in `news`.
    this.#line.receive({ pkg, message, session: ++this.#sessions, body });
    return this.#reply;
  }

  /**
   * Undefined if nothing of that name came. Reading removes nothing, so a test that wants proof of
   * something new empties `news` first.
   */
  heard = (name: string): any => this.news.findLast(one => one.name === name)?.body;
}

test('two become friends, talk and give each other something, and see who is there', () => {
  const [ann, ben] = [new Guest('安'), new Guest('本')];
  const found = ann.ask('friend', 'SelectFriend', { condition: '本' }).friendList;
  expect(found.map((friend: any) => friend.baseInfo.playerId)).toEqual([ben.id]);
  ann.ask('friend', 'AddFriend', { friendId: ben.id });
  expect(ben.heard('friend.NewRequestP').requestInfo.baseInfo.name).toBe('安');
  ben.ask('friend', 'AgreeRequest', { friendId: ann.id });
  expect(ann.heard('friend.AgreeRequestP').friendInfo.baseInfo.name).toBe('本');
  // Ann's call with type 2 reaches Ben as a record, and his call with type 1 then brings him a
  // reward.
  ann.ask('friend', 'OperateFriendGood', { friendId: ben.id, operationType: 2, num: 10 });
  expect(ben.heard('friend.OperateFriendGoodP').newRecord.friendId).toBe(ann.id);
  expect(
    ben.ask('friend', 'OperateFriendGood', { friendId: ann.id, operationType: 1, num: 10 }).clientReward,
  ).toBeTruthy();

  ann.ask('chat', 'SendMessage', { channelType: 4, playerId: ben.id, content: '你好' });
  // Ben hangs up between the two messages, so the second has to be kept for him until he is back.
  ben.leave();
  ann.ask('chat', 'SendMessage', { channelType: 4, playerId: ben.id, content: '还在吗' });
  const [friend] = ann
    .ask('friend', 'GetFriendList')
    .friendList.filter((one: any) => one.baseInfo.playerId === ben.id);
  expect(friend.baseInfo.offlineTime).toBeGreaterThan(0);
  ben.connect();
  ben.enter();
  clock.advance(10_000);
  const lines = ben.ask('chat', 'GetChatList', { channelType: 4 }).messageList;
  // Extra lines would fail too: the talk holds just these two, the oldest first.
  expect(lines.map(({ content, fromPlayer }: any) => [fromPlayer.name, content])).toEqual([
    ['安', '你好'],
    ['安', '还在吗'],
  ]);
  // A third player who asks for the same channel sees nothing of what the two wrote.
  expect(new Guest('陈').ask('chat', 'GetChatList', { channelType: 4 }).messageList).toEqual([]);
});

test('a guild’s members hear of all that changes', () => {
  const [ann, ben] = [new Guest('安娜'), new Guest('本杰明')];
  world.playerWith(ann.id)!.money[0] = 10_000;
  const { guildDetail } = ann.ask('guild', 'CreateGuild', { name: '晚风', avatar: 'a' });
  // Joining takes two calls here: 6 from the one who wants in, with the guild's id, then 9 from
  // the founder, with the player's.
  ben.ask('guild', 'GuildOperation', { operationType: 6, id: guildDetail.guild.id });
  ann.ask('guild', 'GuildOperation', { operationType: 9, id: ben.id });
  expect(ben.ask('guild', 'GetPlayerGuild').guildDetail.guild.name).toBe('晚风');
  for (const [message, body] of [
    ['SetNotice', { notice: '早' }],
    ['ChangeAvatar', { avatar: 'b' }],
    ['GuildDevote', {}],
    ['GuildOperation', { operationType: 1, id: ben.id }],
  ] as const) {
    // Emptied in each round, or the update from an earlier change would pass for this one.
    ben.news = [];
    expect(ann.ask('guild', message, body).err).toBeUndefined();
    // The second argument names the message in the failure, since all rounds share this line.
    expect(ben.heard('guild.GuildUpdateP'), message).toEqual({ updateType: 1 });
  }
  // Shows what operation 1 in the last round did to Ben.
  expect(ben.ask('guild', 'GetPlayerGuild').playerGuild.position).toBe(2);
});

test('a guild that has dissolved is nobody’s rival any more', () => {
  const [ann, ben] = [new Guest('安妮'), new Guest('本尼')];
  // Both found a guild, but only the first id is kept, which is Ann's.
  const [rival] = [ann, ben].map((founder, index) => {
    world.playerWith(founder.id)!.money[0] = 10_000;
    const { guildDetail } = founder.ask('guild', 'CreateGuild', { name: `远帆${index}`, avatar: 'a' });
    return guildDetail.guild.id;
  });
  const rivals = (reply: any) => reply.guildEntityList.map(({ baseInfo }: any) => baseInfo.id);
  // Draws again until Ann's guild is among the rivals. The loop ends only if that guild can be
  // drawn at all, so it must exist by now.
  while (!rivals(ben.ask('tribeBattle', 'RefreshGuildEntityList')).includes(rival));
  ann.ask('guild', 'GuildOperation', { operationType: 5 });
  // Asks for the list as it stands instead of drawing a new one: the rival has to vanish from what
  // was already drawn.
  expect(rivals(ben.ask('tribeBattle', 'GetTribeBattleInfo').info)).not.toContain(rival);
});

test('who is attacked in the arena finds it among their battles, and sees the other’s own heroes', () => {
  const [ann, ben] = [new Guest('阿安'), new Guest('小本')];
  const { rank } = ben.ask('arena', 'GetArenaInfo').arenaInfo;
  ann.ask('arena', 'GetArenaInfo');
  const offered = ann.ask('arena', 'ChangeOpponent').opponents;
  // Ben has to be on offer, and at the very rank he was told himself.
  expect(offered.find((one: any) => one.playerId === ben.id)?.rank).toBe(rank);
  ann.ask('arena', 'Challenge', { rank });
  const record = ann.heard('battle.SBattleResultP');
  // Only heroes with a position fight. The comparison below also fixes their order, which is that
  // of the player's `heroes`.
  const codes = [...world.playerWith(ben.id)!.heroes.values()]
    .filter(({ pos }) => pos)
    .map(({ code }) => code);
  expect(record.teams[1].entities.map(({ code }: any) => code)).toEqual(codes);
  const [report] = ben.ask('arena', 'GetArenaRecord').arenaRecords;
  // The sides see opposite results, 1 and 2: if Ann's record says 1, Ben's report must say 3 - 1 =
  // 2, and the other way round.
  expect([report.baseInfo.name, report.result]).toEqual(['阿安', 3 - record.result]);
  expect(ben.heard('arena.NewArenaRecordP')).toBeTruthy();
});

test('on the ladder of the peak war those above can be challenged, but nobody who has no name yet', () => {
  const [ann, ben] = [new Guest('安妮'), new Guest('本尼')];
  // Ann asks first, so she gets the place directly above Ben; the next check relies on it.
  const [above, own] = [ann, ben].map(one => one.ask('peakWar', 'GetPeakWarHighLadderInfo').info.rank);
  const offered = () =>
    ben.ask('peakWar', 'HighLadderRefresh').chalList.map(({ rank, baseInfo }: any) => [rank, baseInfo.name]);
  expect(own).toBe(above + 1);
  // The offer starts with the player's own place and goes upwards from there.
  expect(offered().slice(0, 2)).toEqual([
    [own, '本尼'],
    [above, '安妮'],
  ]);
  // Without a name Ann keeps her place but can't be met: the offer skips her to the one above, and
  // challenging her place is an error.
  world.playerWith(ann.id)!.name = '';
  expect(offered()[1][0]).toBe(above - 1);
  expect(ben.ask('peakWar', 'HighLadderChallenge', { rank: above }).err).toBeTruthy();
  makeMatchless(world.playerWith(ben.id)!);
  expect(ben.ask('peakWar', 'HighLadderChallenge', { rank: above - 1 }).err).toBeUndefined();
  // The record holds the place Ben challenged from and the one he challenged: with Ann at 101 and
  // Ben at 102 that is [102, 100].
  const [{ pKey, rKey }] = ben.ask('peakWar', 'GetHighLadderRecord').records;
  expect([pKey, rKey]).toEqual([own, above - 1]);
});

test('whoever asks for help in the tower is led a floor up by it, and finds by mail what lay there', () => {
  const [ann, ben] = [new Guest('安塔'), new Guest('本塔')];
  // Ben has to win the fight for Ann, or her floor would stay the same.
  makeMatchless(world.playerWith(ben.id)!);
  const floor = () => ann.ask('champion', 'Champion').info.id;
  ann.ask('champion', 'RequestHelp');
  // The request reaches Ben as a chat message whose `params` are JSON text; the uuid is the second
  // value of the third entry.
  const [, , [, uuid]] = JSON.parse(ben.heard('chat.NewMessageP').message.params);
  ben.ask('champion', 'HelpChallenge', { uuid });
  expect(floor()).toBe(2);
  expect(JSON.parse(ann.heard('mail.NewMailP').newMail.attachs)).toContainEqual([3, 30_000_001, 6]);
  // The same uuid again: a request that has been answered must not lead up another floor.
  ben.ask('champion', 'HelpChallenge', { uuid });
  expect(floor()).toBe(2);
  // Without friends the town lends a hand.
  ann.ask('champion', 'RequestHelp');
  // No guest answers this second request, so the floor has to rise by the passing of time alone.
  clock.advance(30_000);
  expect(floor()).toBe(3);
});

test('a boss takes from each what they are worth, until its life is over', () => {
  const [weak, strong] = [new Guest('小安'), new Guest('大本')].map(({ id }) => world.playerWith(id)!);
  // `Object.assign` returns the hero itself, so `settle` gets it with the new level already set.
  for (const hero of strong!.heroes.values()) settle(Object.assign(hero, { level: 60 }));
  const boss = new SharedBoss(100_000);
  // Two steps: `fight` works out the damage, and only `hit` books it on the boss and tells whether
  // its life is over.
  const strike = (player: Player) => {
    const { hurt } = boss.fight(player, '首领', 100);
    return [hurt, boss.hit(player.id, hurt)] as const;
  };
  expect(strike(strong!)[0]).toBeGreaterThan(2 * strike(weak!)[0]);
  boss.lives = 1000;
  // The blow is cut to the life that is left, 1000, and ends it. This needs a player whose uncut
  // blow is at least that strong.
  expect(strike(weak!)).toEqual([1000, true]);
});

test('each layer has a cellar of its own, and its shops get new goods', () => {
  const journey = journeyOf(world.playerWith(new Guest('安游').id)!);
  // Sets the place by hand and visits it, so layers can be changed without walking there.
  const enter = (layer: number, isInCave: boolean) => {
    journey.layers[0] = layer;
    journey.isInCave = isInCave;
    return journey.visit(0);
  };
  // `toBe` compares identity: another layer must give another object, the same layer the very same
  // one, or changes made in it would be lost.
  expect(enter(2, true)).not.toBe(enter(3, true));
  expect(enter(2, true)).toBe(enter(2, true));
  // Enters anew on each call and takes the first event with an interval, so the test sees what a
  // returning player would see.
  const goods = () =>
    [...enter(3, false).events.values()].find(({ info }) => info.interval)!.info.items[0] as { num: number };
  goods().num = 5;
  expect(goods().num).toBe(5);
  // An hour later the number set by hand is back at 0, while entering again without a wait left it
  // at 5.
  clock.advance(3_600_000);
  expect(goods().num).toBe(0);
});

test('a team goes on an expedition: nobody is in it unasked, and section follows section', () => {
  const [ann, ben] = [new Guest('安安'), new Guest('本本')];
  for (const { id } of [ann, ben]) makeMatchless(world.playerWith(id)!);
  const { team } = ann.ask('teamExpedition', 'CreateTeam', { name: '队伍', sectionId: 1 }).team;
  const invitation = {
    channelType: 4,
    playerId: ben.id,
    content: '来',
    params: `[[1,"入队",${team.id},2301]]`,
  };
  ann.ask('chat', 'SendMessage', invitation);
  clock.advance(10_000);
  // Ten seconds after the invitation Ben is still in no team: being asked is not enough.
  expect(ben.ask('teamExpedition', 'GetTeamExpeditionInfo').info.teamInfo).toBeUndefined();
  // Ben's own call makes him a member, and Ann is told without asking.
  ben.ask('teamExpedition', 'ApplyTeam', { id: team.id, isInvite: true });
  expect(ann.heard('teamExpedition.TeamExpeditionInfoP').info.teamInfo.team.members).toHaveLength(2);
  ann.ask('coordinate', 'SyncCoordinateInfo', { type: 2301, coordinate: { x: 3, y: 4, z: 1 } });
  clock.advance(100);
  // Ann's position reaches Ben as news once the clock has moved on.
  expect(ben.heard('coordinate.CoordinateInfoP').infos[0].coordinate).toEqual({ x: 3, y: 4, z: 1 });
  // The sections are played in order. After each, both members have to see it as the current one,
  // though only Ann gave the challenge.
  for (const sectionId of [1, 2, 3]) {
    expect(ann.ask('teamExpedition', 'Challenge', { sectionId }).err).toBeUndefined();
    clock.advance(100);
    for (const guest of [ann, ben])
      expect(guest.ask('teamExpedition', 'GetTeamExpeditionInfo').info.sectionId).toBe(sectionId);
  }
  // At least three results, one for each section, have to reach the member who challenged nobody.
  expect(ben.news.filter(({ name }) => name === 'battle.SBattleResultP').length).toBeGreaterThan(2);
});

test('a game of chess goes on after the connection was lost', () => {
  const ann = new Guest('安棋');
  ann.ask('wchess', 'StartMatch');
  ann.leave();
  ann.connect();
  ann.enter();
  // Emptied after the return, so the room has to be announced on the new line.
  ann.news = [];
  clock.advance(6000);
  expect(ann.heard('wchess.WchessRoomInfoP').info.players).toHaveLength(6);
});

test('fourteen days: each brings its things anew, nothing that has ended stays, and every season pays', () => {
  const ann = new Guest('安日');
  // Silenced but counted: the check after the last day fails if anything was logged as an error on
  // the way.
  const errors = vi.spyOn(console, 'error').mockImplementation(() => {});
  const player = world.playerWith(ann.id)!;
  makeMatchless(player);
  // Payments are dated in seconds, the clock runs in milliseconds.
  player.payments.push({ dt: clock.now() / 1000, price: 648 });
  player.spend([[1, 1, 600]]);
  /** Those that are only pictures. */
  let stateless: number[] | undefined;
  for (let day = 0; day < 14; day++) {
    const { activityList } = ann.ask('activity', 'GetActivityList');
    expect(activityList.filter(({ endDt }: any) => endDt <= clock.now() / 1000)).toEqual([]);
    const failing = activityList
      .map(({ code }: any) => code)
      .filter((code: number) => ann.ask('activity', 'GetCommonActivityInfo', { code }).err);
    // The first day decides which activities may fail; later days may have fewer but no new ones.
    // If it found 5 and 9, a day with 9 passes and one with 9 and 12 doesn't.
    stateless ??= failing;
    expect(failing.filter((code: number) => !stateless!.includes(code))).toEqual([]);

    // What a day allows.
    expect(ann.ask('touchGoldHand', 'TouchGold', { times: 1 }).clientCost.costs).toEqual([]);
    // Two challenges are used up further down, so 5 on the next day proves that the count was
    // renewed.
    expect(ann.ask('arena', 'GetArenaInfo').arenaInfo.challengeInfo.count).toBe(5);
    // Looked at before anything is played: the rewards taken the day before must leave no mark on
    // the new day.
    expect(ann.ask('task', 'GetTaskInfo', { type: 2 }).tasks.some(({ isTarget }: any) => isTarget)).toBe(
      false,
    );
    ann.ask('arena', 'Challenge', { rank: 1 });
    ann.ask('arena', 'Challenge', { rank: 2 });
    expect(ann.ask('task', 'GetTaskAllReward', { type: 2 }).err).toBeUndefined();

    // Whatever has a season.
    ann.ask('stormWar', 'Challenge', { defenceId: 1, isCreep: true });
    ann.ask('serverBoss', 'Challenge');
    const [rival] = ann.ask('peakWar', 'GetPeakWarFreedomInfo').info.chalList;
    ann.ask('peakWar', 'FreedomChallenge', { targetId: rival.baseInfo.playerId });
    ann.ask('peakWar', 'GetPeakWarHighLadderInfo');
    ann.ask('worldKing', 'JoinMatching');
    ann.ask('teamArena', 'GetTeamArenaInfo');
    const [group] = ann.ask('teamArena', 'GetGroupInfo').groups;
    // On days without groups there is nobody to vote for.
    if (group) ann.ask('teamArena', 'Vote', { teamId: group.teams[0].team.id });
    clock.advance(5000);

    // Emptied before the night, so the new day's message can't be one from an earlier round.
    ann.news = [];
    clock.sleep(DAY);
    clock.advance(1000);
    expect(ann.heard('playerInfo.OnNewDayP')).toBeTruthy();
  }
  expect(errors).not.toHaveBeenCalled();
  const paid = ann.ask('mail', 'GetMailList').mailList.map(({ key }: any) => Number(key));
  // Other mails may lie among these and the order is free; it matters only that each kind came at
  // least once.
  expect(paid).toEqual(
    expect.arrayContaining([
      M.EMailTypeArena,
      M.EMailTypeServerBossPlayerHurt,
      M.EMailTypeActivityStormWarPlayer,
      M.EMailTypePeakWarFreedomRankRewards,
      M.EMailTypePeakWarHighLadderRankRewards,
      M.EMailTypeWorldKingWorldRank,
      M.EMailTypeTeamArena,
      M.EMailTypeActivityZoneConsumeRank,
      M.EMailTypeNewZoneActivityConsumeRank1,
      M.EMailTypeActivityNewZoneDragonBoatGradeRank,
    ]),
  );
  // On the one day of the brackets a bet is settled, won or lost.
  const bets = [M.EMailTypeTeamArenaVoteWinReward, M.EMailTypeTeamArenaVoteLoseReward];
  // Exactly one: a bet can't be both won and lost, and must not be settled twice.
  expect(paid.filter((key: any) => bets.includes(key))).toHaveLength(1);
});
