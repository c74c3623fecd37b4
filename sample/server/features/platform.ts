/*
 * Rewards players for what they do outside of the game: codes, invitations, shares, gifts and
 * deeds on the platform. The game's handlers answer with the reward itself. The tables of actions,
 * scripts and events take a world and a query of strings instead, find the player by id and
 * deliver through mail or a push, since the caller is not the player's connection. What was taken
 * is remembered per player in Favours or in the deeds of an activity.
 */
import type { Triple } from '../../../src/data/tables.ts';
import { clock } from '../../../src/engine/clock.ts';
import { EActivityType as A } from '../../../src/data/enums/EActivityType.ts';
import { EMailType } from '../../../src/data/enums/mail.ts';
import { PushRewardSource } from '../../../src/data/enums/social.ts';
import { contentOf, deedsOf } from '../activityRules.ts';
import { online, type Handlers } from '../handlers.ts';
import { Refusal, Refused, type Player, type World } from '../World.ts';
import { sendMail } from './mail.ts';
import { followLink } from './relation.ts';
import { dayOf, now } from '../days.ts';
import { perPlayer } from '../life.ts';

// What comes from outside of the game: codes, gifts of the platform, and rewards for what players do there.

type Query = Record<string, string | undefined>;

/**
 * What one player has already had; the handlers below look here before they pay.
 */
class Favours {
  /** Deeds on the platform that were rewarded. */
  readonly operations = new Set<number>();
  /**
   * UseInvitationCode and get_code both add to this set.
   */
  readonly codes = new Set<string>();
  /** The day on which each gift was taken last. */
  readonly gifts = new Map<number, number>();
}

const favoursOf = perPlayer(() => new Favours());

/**
 * Ids arrive as text. A missing one becomes NaN, which equals no id, so nobody is found.
 */
const findPlayer = (world: World, id: string | undefined) => world.players.find(one => one.id === Number(id));

/**
 * Sent as mail, so that it waits for a player who is away.
 */
const sendGift = (player: Player, attachs: readonly Triple[]): void =>
  sendMail(player, EMailType.EMailTypeReward, { attachs });

export const operation: Handlers<'operation'> = {
  HasExec: ({ operationId = 0 }, { player }) => ({
    ret: Number(favoursOf(player).operations.has(operationId)),
  }),
};

export const gift: Handlers<'gift'> = {
  GetFetchedList(_body, { player }) {
    // An entry of an earlier day stays in the map but no longer counts; taking the gift again
    // overwrites it.
    const taken = [...favoursOf(player).gifts].filter(([, day]) => day === dayOf(now()));
    return { idList: taken.map(([id]) => id) };
  },
  GetGiftReward({ id = 0 }, { player, world }) {
    const { gifts } = favoursOf(player);
    const row = world.tables.t_gift![id];
    // Compares days and not hours: a gift taken late in the evening is open again as soon as dayOf
    // gives another day.
    if (!row || gifts.get(id) === dayOf(now())) throw new Refusal(Refused.condition);
    gifts.set(id, dayOf(now()));
    return { clientReward: player.earn(JSON.parse(row.rewards as string)) };
  },
};

// ---- Codes

const invitationOf = ({ id }: Player): string => `T${(id * 7919).toString(36).toUpperCase()}`;

/** Somebody uses the code that a player has told the town. */
export function passOn(player: Player, words: string): void {
  // The code follows from the id alone, so it is stored nowhere: id 10 gives 79190, which is 1P3Q
  // in base 36, hence T1P3Q. Other words have no effect.
  if (words !== invitationOf(player)) return;
  clock.setTimeout(() => {
    // Here days counts the uses of the code; GetInvitationCodeInfo gives it out as useTime.
    deedsOf(player, A.InvitationCode).days++;
    sendGift(player, [
      [1, 1, 30],
      [3, 30_000_006, 1],
    ]);
  }, 6000);
}

export const invitations: Handlers<'activity'> = {
  GetInvitationCodeInfo: (_body, { player }) => ({
    info: {
      invitationCode: invitationOf(player),
      selfUsedList: [...favoursOf(player).codes],
      invitationCodeList: [],
      useTime: deedsOf(player, A.InvitationCode).days,
    },
  }),
  /** Any code is somebody's, but the own one. */
  UseInvitationCode({ invitationCode = '' }, { player }) {
    const { codes } = favoursOf(player);
    // Only the form is checked, a T and 4 to 8 digits or capitals; no owner is looked up. A bad
    // form and the own code are refused as a parameter, a repeated code as a condition.
    if (!/^T[0-9A-Z]{4,8}$/.test(invitationCode) || invitationCode === invitationOf(player))
      throw new Refusal(Refused.parameter);
    if (codes.has(invitationCode)) throw new Refusal(Refused.condition);
    codes.add(invitationCode);
    return {
      clientReward: player.earn([
        [1, 1, 100],
        [3, 30_000_006, 2],
      ]),
    };
  },
  WeChatShare({ id = 0 }, { player }) {
    const { taken } = deedsOf(player, A.WeChatShare);
    // Each row holds its type inside a list at the second position and its rewards at the third;
    // the row whose type equals id decides.
    const occasion = contentOf(A.WeChatShare).find(([, [type]]: any[]) => type === id);
    if (!occasion || taken.has(id)) throw new Refusal(Refused.condition);
    // offerSharing reads the same set, so an occasion that has paid is not offered again.
    taken.add(id);
    return { clientReward: player.earn(occasion[2]), info: { records: JSON.stringify([...taken]) } };
  },
};

/** After something worth telling, once for each occasion. */
export function offerSharing(player: Player, type: number): void {
  if (deedsOf(player, A.WeChatShare).taken.has(type)) return;
  // The battle that brought it is still to be shown.
  clock.setTimeout(() => online.get(player.id)?.push('activity.WeChatShareInfoP', { type }), 3000);
}

/** Written on the banner of the screen. */
const welcome: readonly Triple[] = [
  [1, 1, 288],
  [3, 30_000_007, 2],
  [3, 30_000_001, 100],
];
/**
 * Wants T20, then 19 to 23, then exactly four letters, digits or underscores: T2021ab_9 fits,
 * T2018abcd does not.
 */
const isOfSeries = (code: string): boolean => /^T20(19|2[0-3])\w{4}$/.test(code);
const usedOfSeries = new Set<string>();

// ---- The channel's web API, the unit server's scripts, and what the page's host tells

export const platformActions = {
  get_reward(world: World, { playerId, rewardId }: Query) {
    const player = findPlayer(world, playerId);
    const row = world.tables.t_operation![Number(rewardId)];
    // Number() of a missing id is NaN and finds no row. Failure is told in the answer, not thrown.
    if (!player || !row || favoursOf(player).operations.has(Number(rewardId))) return { success: 0 };
    favoursOf(player).operations.add(Number(rewardId));
    sendGift(player, JSON.parse(row.reward as string));
    return { success: 1 };
  },
  get_code(world: World, { player_id, code_id = '' }: Query) {
    const player = findPlayer(world, player_id);
    if (!player || (code_id !== 'TARSEVEL' && !isOfSeries(code_id)))
      return { success: 0, msg: '兑换码不存在' };
    const { codes } = favoursOf(player);
    // Remembered per player, so many players can use the same code, each of them once.
    if (codes.has(code_id)) return { success: 0, msg: '你已经使用过这个兑换码' };
    codes.add(code_id);
    const clientReward = player.earn(welcome);
    // The reply goes to the web caller, so the player hears of the reward through this push. Who
    // is offline has it all the same, because earn has already run.
    online.get(player.id)?.push('playerInfo.PushRewardP', {
      rewardSource: PushRewardSource.Redeem,
      clientReward,
    });
    return { success: 1 };
  },
  get_vipLev: () => ({ vip: { ret: 0, level: 2, pay_fee_min: 30 }, gift: { ret: 0, msg: '' } }),
};

/**
 * Codes that sms has made and that are still unused. The check deletes the code it finds, so each
 * works once, and it answers 0 for found and 1 for unknown.
 */
const sentCodes = new Set<string>();

export const unitScripts: Record<string, (world: World, query: Query) => unknown> = {
  'get_AllCode.php'(_world, { code_id = '', status }) {
    // Marked before the answer is built, so the same call already returns 2.
    if (status === '1') usedOfSeries.add(code_id);
    return { code: usedOfSeries.has(code_id) ? 2 : 3 };
  },
  'sms_VerificationApi.php': (_world, { code = '' }) => ({ success: sentCodes.delete(code) ? 0 : 1 }),
};

export const hostEvents: Record<string, (world: World, query: Query) => unknown> = {
  share(world, { player }) {
    const sharer = findPlayer(world, player);
    if (sharer) followLink(sharer);
    return {};
  },
  /** The phone does not matter: the page shows the message itself. */
  sms() {
    // Gives 1000 to 9999, so there are always four digits and no leading zero.
    const code = String(Math.floor(1000 + Math.random() * 9000));
    sentCodes.add(code);
    return { code };
  },
};
