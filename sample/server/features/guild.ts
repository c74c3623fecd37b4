/*
 * Runs guild life for real players and for the made-up members around them. Requests find the
 * caller's guild through guildOf, check rank with own or managed, change the shared Guild object,
 * and answer with stateOf. Changes reach online members as pushes through tell, and many also
 * leave a line in the guild channel through log. Timers let made-up members sign in, apply and get
 * admitted without any request. GuildOperation dispatches through the operations table and
 * afterwards announces changed applicant lists.
 */
import { clock } from '../../../src/engine/clock.ts';
import {
  EGuildOperationType as Operation,
  EGuildPositionType as Position,
  EGuildUpdateType as Update,
} from '../../../src/data/enums/guild.ts';
import { ChatMsgSourceType, EChatChannelType } from '../../../src/data/enums/social.ts';
import type { gameDef, guild as wire } from '../../../src/gen/messages.ts';
import { Guild, guildOf, guilds } from '../guilds.ts';
import { online, type Context, type Handlers } from '../handlers.ts';
import { everybody } from '../neighbours.ts';
import { Refusal, Refused, type Player, type World } from '../World.ts';
import { say, spread } from './chat.ts';
import { now, today } from '../days.ts';
import { atMidnight, every } from '../life.ts';

const { EGuildPositionTypePresident: PRESIDENT, EGuildPositionTypeVicePresident: VICE } = Position;
const ORDINARY = Position.EGuildPositionTypeOridinary;

const DEVOTION = 10;
const HOUR = 3600;
/**
 * Two to eight characters, each a Chinese character in this range, a Latin letter or a digit.
 * Spaces and punctuation fail.
 */
const NAME = /^[\u4e00-\u9fa5a-zA-Z0-9]{2,8}$/;
/** How long a president thinks about an application. */
const THINKING = 12_000;
/**
 * When each player last quit, in the units of now(). A missing entry reads as 0, which join takes
 * as long ago.
 */
const lastQuit = new WeakMap<Player, number>();

// ---- What messages tell

export function baseOf(world: World, guild: Guild): gameDef.GuildBaseInfo {
  const { id, name, avatar, level, notice, members, president } = guild;
  // A member without a card adds 0 instead of turning the sum into NaN.
  const fightCap = [...members.keys()].reduce(
    (sum, member) => sum + (world.cardOf(member)?.fightCap ?? 0),
    0,
  );
  const presidentName = world.cardOf(president)?.name ?? '';
  return {
    id,
    name,
    avatar,
    level,
    notice,
    num: members.size,
    presidentId: president,
    presidentName,
    fightCap,
  };
}

const cardsOf = (world: World, some: readonly Guild[]) => some.map(guild => baseOf(world, guild));

/**
 * The reply many handlers share. A player without a guild gets guildId 0 and no guildDetail, so
 * code that needs the detail must first know there is a guild.
 */
function stateOf({ player, world }: Pick<Context, 'player' | 'world'>): {
  playerGuild: wire.PlayerGuild;
  guildDetail?: wire.GuildDetail;
} {
  const guild = guildOf(player.id);
  const lastQuitGuildDt = lastQuit.get(player) ?? 0;
  if (!guild) return { playerGuild: { guildId: 0, position: 0, lastQuitGuildDt } };
  const { position, day, dDevote, wDevote } = guild.members.get(player.id)!;
  // This is 1 if the member signed in today and 0 otherwise. As a factor below it hides an old
  // daily figure: a dDevote of 10 left from yesterday is sent as 0, while wDevote goes out
  // unchanged.
  const devoteNum = Number(day === today());
  return {
    playerGuild: {
      guildId: guild.id,
      position,
      lastQuitGuildDt,
      devoteNum,
      dDevote: devoteNum * dDevote,
      wDevote,
    },
    guildDetail: { guild: baseOf(world, guild), exp: guild.exp, lModifyDt: 0 },
  };
}

/**
 * Walks the member list and skips whoever is offline. Someone already removed from that list hears
 * nothing, so TickOut pushes to its target separately.
 */
function tell(guild: Guild, updateType: number): void {
  for (const id of guild.members.keys()) online.get(id)?.push('guild.GuildUpdateP', { updateType });
}

/** The guild's channel keeps a log of what happens. */
function log(guild: Guild, content: string): void {
  const message = say(EChatChannelType.EChatChannelTypeGuild, undefined as never, content, {
    sourceType: ChatMsgSourceType.System,
  });
  spread(message, guild);
}

// ---- Life goes on

const nameOf = (world: World, id: number): string => world.cardOf(id)?.name ?? '';

function welcome(world: World, guild: Guild, playerId: number): void {
  guild.admit(playerId);
  log(guild, `欢迎${nameOf(world, playerId)}加入公会！`);
  tell(guild, Update.Base);
}

/** Somebody from the town would like to join. */
function knock(guild: Guild): void {
  // Candidates belong to no guild and are not already waiting at this one.
  const free = everybody.filter(({ playerId }) => !guildOf(playerId) && !guild.applicants.has(playerId!));
  const who = free[Math.floor(Math.random() * free.length)];
  // With nobody free the index is 0 and the pick undefined. Six waiting applicants, real ones
  // included, are enough to stop further knocking.
  if (!who || guild.applicants.size >= 6) return;
  guild.applicants.set(who.playerId!, now());
  tell(guild, Update.Apply);
}

/** One of the made-up members signs in. */
function contribute(world: World, guild: Guild): void {
  // Requiring a match in everybody keeps real players out, so the timer never uses up their daily
  // sign-in.
  const idle = [...guild.members].filter(
    ([id, { day }]) => day !== today() && everybody.some(({ playerId }) => playerId === id),
  );
  // When all have signed in, the empty fallback leaves id undefined and the round ends on the next
  // line.
  const [id] = idle[Math.floor(Math.random() * idle.length)] ?? [];
  if (!id) return;
  // Read before devote, because the added experience may raise the level and the log line below
  // needs the old one to compare with.
  const { level } = guild;
  guild.devote(id, DEVOTION);
  log(guild, `${nameOf(world, id)}签到，公会经验+${DEVOTION}`);
  if (guild.level > level) log(guild, `公会升到了${guild.level}级！`);
  tell(guild, Update.Base);
}

every(25, world => {
  // The Set gives each guild one turn per tick however many of its members are online. Players
  // without a guild vanish through the empty array.
  for (const guild of new Set([...online.keys()].flatMap(id => guildOf(id) ?? []))) {
    contribute(world, guild);
    if (Math.random() < 0.5) knock(guild);
  }
});

// Everybody may sign in again.
atMidnight(() => {
  for (const guild of guilds) tell(guild, Update.Base);
});

// ---- What players do

function own(player: Player, ...positions: readonly number[]): Guild {
  // Finds the caller's guild and checks rank. With no positions listed any member passes;
  // otherwise the member's position must be among them. Handlers call this before they change
  // anything, since the throw is what stops them.
  const guild = guildOf(player.id);
  if (!guild) throw new Refusal(Refused.guild);
  if (positions.length && !positions.includes(guild.members.get(player.id)!.position))
    throw new Refusal(Refused.position);
  return guild;
}

const managed = (player: Player): Guild => own(player, PRESIDENT, VICE);

const applied = (player: Player): Guild[] => guilds.filter(({ applicants }) => applicants.has(player.id));

/**
 * Files an application, and for a guild led by a made-up president also schedules the answer.
 */
function join(guild: Guild | undefined, { player, world }: Context): void {
  if (!guild || guildOf(player.id)) throw new Refusal(Refused.parameter);
  // Quitting at 10000 blocks applications until 13600. A player who never quit compares against 0
  // and passes.
  if (now() - (lastQuit.get(player) ?? 0) < HOUR) throw new Refusal(Refused.justLeft);
  if (guild.isFull) throw new Refusal(Refused.full);
  guild.applicants.set(player.id, now());
  // A president who is a real player decides through AgreeJoin or AgreeAll, so no timer is
  // started.
  if (world.players.some(({ id }) => id === guild.president)) return;
  // The applicant is looked up again when the timer fires, so an application withdrawn or rejected
  // in the meantime admits nobody.
  clock.setTimeout(() => guild.applicants.has(player.id) && welcome(world, guild, player.id), THINKING);
}

/**
 * Checks only that the target is a member. The caller's own rank must have been checked before.
 */
function setPosition(guild: Guild, id: number, position: number): void {
  const member = guild.members.get(id);
  if (!member) throw new Refusal(Refused.parameter);
  member.position = position;
}

/**
 * Handlers by operation number. GuildOperation checks no rights itself, so an entry that acts for
 * a guild has to call own or managed on its own.
 */
const operations: Record<number, (id: number, context: Context) => void> = {
  [Operation.AppointVice]: (id, { player }) => {
    const guild = own(player, PRESIDENT);
    // Two vice presidents at most; the count is taken before the new one is appointed.
    if (guild.with(VICE).length >= 2) throw new Refusal(Refused.full);
    setPosition(guild, id, VICE);
  },
  [Operation.RelieveVice]: (id, { player }) => setPosition(own(player, PRESIDENT), id, ORDINARY),
  [Operation.TickOut]: (id, { player, world }) => {
    const guild = managed(player);
    // Only a strictly lower position can be removed, so a vice president can remove neither a
    // fellow vice president nor themselves. An id that is not a member counts as president and is
    // refused the same way. This relies on higher numbers meaning higher rank.
    if ((guild.members.get(id)?.position ?? PRESIDENT) >= guild.members.get(player.id)!.position)
      throw new Refusal(Refused.position);
    guild.dismiss(id);
    log(guild, `${nameOf(world, id)}离开了公会`);
    online.get(id)?.push('guild.GuildUpdateP', { updateType: Update.Base });
  },
  [Operation.Transfer]: (id, { player }) => {
    const guild = own(player, PRESIDENT);
    // The new president is set first: if the id is not a member, this throws while the caller
    // still holds the office.
    setPosition(guild, id, PRESIDENT);
    setPosition(guild, player.id, VICE);
  },
  [Operation.Quit]: (_id, { player, world }) => {
    const guild = own(player);
    guild.dismiss(player.id);
    // Starts the waiting time that join enforces.
    lastQuit.set(player, now());
    log(guild, `${nameOf(world, player.id)}离开了公会`);
    // Needed here because GuildOperation afterwards only notifies the guild the caller is in, and
    // by then that is no longer this one.
    tell(guild, Update.Base);
  },
  [Operation.Join]: (id, context) =>
    join(
      guilds.find(guild => guild.id === id),
      context,
    ),
  [Operation.CancelJoin]: (id, { player }) =>
    void guilds.find(guild => guild.id === id)?.applicants.delete(player.id),
  [Operation.CancelAll]: (_id, { player }) => {
    for (const { applicants } of applied(player)) applicants.delete(player.id);
  },
  [Operation.AgreeJoin]: (id, { player, world }) => {
    const guild = managed(player);
    // Without this check a president could admit any id, including players who never applied.
    if (!guild.applicants.has(id)) throw new Refusal(Refused.parameter);
    if (guild.isFull) throw new Refusal(Refused.full);
    welcome(world, guild, id);
  },
  [Operation.AgreeAll]: (_id, { player, world }) => {
    const guild = managed(player);
    // Room is tested again for each applicant, since every welcome may take the last place. With
    // two places and five applicants, the first two in order of application get in.
    for (const id of guild.applicants.keys()) if (!guild.isFull) welcome(world, guild, id);
  },
  [Operation.RejectJoin]: (id, { player }) => void managed(player).applicants.delete(id),
  [Operation.RejectAll]: (_id, { player }) => managed(player).applicants.clear(),
};

/**
 * Both checks come before any payment in ChangeName and CreateGuild. Taken names are compared
 * exactly, so a different letter case counts as a different name.
 */
function checkName(name: string): void {
  if (!NAME.test(name)) throw new Refusal(Refused.name);
  if (guilds.some(guild => guild.name === name)) throw new Refusal(Refused.nameTaken);
}

/** All members see it. */
function changed(context: Context, change: (guild: Guild) => void): { guildDetail: wire.GuildDetail } {
  // Throws for ordinary members before change runs. Once it passes, the guild exists, which is why
  // guildDetail can be asserted below.
  const guild = managed(context.player);
  change(guild);
  tell(guild, Update.Base);
  return { guildDetail: stateOf(context).guildDetail! };
}

/**
 * Constants are stored as JSON text, and the result is untyped, so each caller must know the shape
 * of the one it asks for.
 */
const constantOf = ({ tables }: World, name: string): any =>
  JSON.parse(String(tables.t_const![name]!.constValue));

export const guild: Handlers<'guild'> = {
  GetPlayerGuild: (_body, context) => stateOf(context),
  GetGuildList: (_body, { player, world }) => ({
    guildList: cardsOf(
      world,
      guilds.filter(({ isFull, applicants }) => !isFull && !applicants.has(player.id)),
    ),
  }),
  // Matches any part of a name but only a whole id: 12 finds guild 12, and finds guild 120 only if
  // its name contains 12.
  SearchGuild: ({ key = '' }, { world }) => ({
    guildList: cardsOf(
      world,
      guilds.filter(({ id, name }) => name.includes(key) || String(id) === key),
    ),
  }),
  GetApplyGuild: (_body, { player, world }) => ({ guildList: cardsOf(world, applied(player)) }),
  GetGuildBaseInfo({ guildId }, { world }) {
    const found = guilds.find(({ id }) => id === guildId);
    if (!found) throw new Refusal(Refused.parameter);
    return { info: baseOf(world, found) };
  },
  GetMemberList: (_body, { player, world }) => ({
    memberList: [...own(player).members].map(([id, { position, day, dDevote, wDevote }]) => ({
      baseInfo: world.cardOf(id)!,
      position,
      dDevote: day === today() ? dDevote : 0,
      wDevote,
    })),
  }),
  GetApplyList: (_body, { player, world }) => ({
    applyList: [...own(player).applicants].map(([id, applyDt]) => ({
      baseInfo: world.cardOf(id)!,
      applyDt,
    })),
  }),
  SetNotice({ notice = '' }, context) {
    return changed(context, guild => (guild.notice = notice));
  },
  ChangeAvatar({ avatar = '' }, context) {
    return changed(context, guild => (guild.avatar = avatar));
  },
  ChangeName({ name = '' }, context) {
    const { player, world } = context;
    // Looks redundant beside changed, but that check runs only after the payment. Here an ordinary
    // member is refused before spending.
    managed(player);
    checkName(name);
    // The constant holds two alternative prices. The item price is used if the player has the item
    // named by the second number of its first entry, otherwise the money price.
    const [items, money] = constantOf(world, 'ModiyGuildNameCosts');
    const clientCost = player.spend(player.items.has(items[0][1]) ? items : money);
    return { ...changed(context, guild => (guild.name = name)), clientCost };
  },
  GuildOperation({ operationType = 0, id = 0 }, context) {
    const run = operations[operationType];
    if (!run) throw new Refusal(Refused.parameter);
    // One operation can alter several waiting lists, for instance when an admitted player had
    // applied to three guilds. The sizes from before show afterwards which guilds to notify.
    const before = new Map(guilds.map(one => [one, one.applicants.size]));
    run(id, context);
    // Whoever is let in somewhere waits nowhere else.
    for (const [one, size] of before) if (one.applicants.size !== size) tell(one, Update.Apply);
    // Looked up after the operation, so a player who has just quit has no guild here and one who
    // stayed gets the fresh state.
    const changedGuild = guildOf(context.player.id);
    if (changedGuild) tell(changedGuild, Update.Base);
    return stateOf(context);
  },
  GuildDevote(_body, context) {
    const { player } = context;
    const devoted = own(player);
    // One sign-in per day, judged by the day stored with the member.
    if (devoted.members.get(player.id)!.day === today()) throw new Refusal(Refused.parameter);
    devoted.devote(player.id, DEVOTION);
    log(devoted, `${player.name}签到，公会经验+${DEVOTION}`);
    tell(devoted, Update.Base);
    const clientReward = player.earn([
      [1, 4, 100],
      [1, 2, 10_000],
    ]);
    return { ...stateOf(context), clientReward };
  },
  CreateGuild({ name = '', avatar = '' }, context) {
    const { player, world } = context;
    if (guildOf(player.id)) throw new Refusal(Refused.parameter);
    checkName(name);
    const clientCost = player.spend(constantOf(world, 'CreateGuildCosts'));
    // One above the highest id in use: after 20 comes 21. The list must not be empty, because
    // Math.max of nothing is -Infinity.
    const founded = new Guild(Math.max(...guilds.map(({ id }) => id)) + 1, name, avatar);
    guilds.push(founded);
    founded.admit(player.id, PRESIDENT);
    log(founded, `${player.name}创建了公会`);
    // Three chances for an applicant to turn up at a new guild. knock itself decides whether
    // anyone is free and whether there is room on the list.
    for (const delay of [4000, 9000, 14_000]) clock.setTimeout(() => knock(founded), delay);
    return { ...stateOf(context), clientCost };
  },
};
