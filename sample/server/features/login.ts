/*
 * Takes a player into the game in two steps. Login checks the account token, finds or creates the
 * player and issues a session key; LoginGame asks for that key and makes its context the player's
 * single entry in online. It also sets context.player, which the guide handlers read.
 */
import { online, type Handlers } from '../handlers.ts';
import { Refusal, Refused } from '../World.ts';
import { now } from '../days.ts';

export const login: Handlers<'login'> = {
  Login({ username = '', token, unitServerId = 1 }, { world, host }) {
    if (!world.isToken(username, token)) throw new Refusal(Refused.account);
    // Looked up before create, so that newRole can tell a first login from a return.
    const known = world.playerOf(username, unitServerId);
    const player = known ?? world.create(username, unitServerId);
    return {
      newRole: !known,
      role: {
        playerId: player.id,
        name: player.name,
        sessionkey: world.issueToken(`session ${player.id}`),
        gameUrl: host,
        sGameUrl: host,
        createDt: player.created,
      },
    };
  },
};

const LOGGED_IN_ELSEWHERE = 10_143;

export const loginGame: Handlers<'loginGame'> = {
  LoginGame({ playerId, sessionkey }, context) {
    const { world } = context;
    const player = world.players.find(({ id }) => id === playerId);
    if (!player || !world.isToken(`session ${playerId}`, sessionkey)) throw new Refusal(Refused.account);
    // Who plays already has to go.
    const before = online.get(player.id);
    // A second LoginGame on the same context must not close its own connection.
    if (before && before !== context) {
      before.push('playerInfo.PushErrorP', { err: LOGGED_IN_ELSEWHERE });
      before.close();
    }
    context.player = player;
    online.set(player.id, context);
    player.arrive();
    return {
      sysDt: now(),
      serverOpenDt: world.openedAt,
      offlineTime: 0,
      isCreated: player.isCreated,
      singleSign: false,
    };
  },
  GetGuideInfo: (_body, { player }) => ({ guide: JSON.stringify(player.guide) }),
  SetGuideInfo({ guide = '' }, { player }) {
    // A guide is a key with the value 1, so setting it twice changes nothing.
    player.guide[guide] = 1;
  },
  Ping: () => ({ sysDt: now() }),
  GetServerInfo: (_body, { world }) => ({ sysDt: now(), serverOpenDt: world.openedAt, singleSign: false }),
};
