import type { Context, Handlers } from '../handlers.ts';
import { now, Refusal, Refused, type Player } from '../World.ts';

export const login: Handlers<'login'> = {
  Login({ username = '', token, unitServerId = 1 }, { world, host }) {
    if (!world.isToken(username, token)) throw new Refusal(Refused.account);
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
const playing = new WeakMap<Player, Context>();

export const loginGame: Handlers<'loginGame'> = {
  LoginGame({ playerId, sessionkey }, context) {
    const { world } = context;
    const player = world.players.find(({ id }) => id === playerId);
    if (!player || !world.isToken(`session ${playerId}`, sessionkey)) throw new Refusal(Refused.account);
    context.player = player;
    // Who plays already has to go.
    const before = playing.get(player);
    playing.set(player, context);
    if (before && before !== context) {
      before.push('playerInfo.PushErrorP', { err: LOGGED_IN_ELSEWHERE });
      before.close();
      // What watches the player still knows the old connection.
      before.push = (name, body) => context.push(name, body);
    }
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
    player.guide[guide] = 1;
  },
  Ping: () => ({ sysDt: now() }),
  GetServerInfo: (_body, { world }) => ({ sysDt: now(), serverOpenDt: world.openedAt, singleSign: false }),
};
