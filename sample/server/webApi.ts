/*
 * Answers the HTTP requests around the game: accounts, the server list, notices and what the
 * feature modules add to one table of actions. `answer` checks the signature and hands over to
 * `perform`, which picks a handler by the `action` parameter; `runScript` checks in the same way
 * but picks from `unitScripts` by path. Accounts are shared through `world.accounts`, where
 * `register` puts them and the other handlers look them up by user name.
 */
import { createHash } from 'node:crypto';
import { agentConfig, SIGNING_KEY } from './agent.ts';
import { comments } from './features/comments.ts';
import { platformActions, unitScripts } from './features/platform.ts';
import { payments } from './features/recharge.ts';
import type { World } from './World.ts';

type Query = Record<string, string | undefined>;

const regions = ['晨曦大陆', '灯塔海岸'];
/**
 * One entry for each server: the position plus 1 is its id, so a longer list means more servers.
 */
const states = [2, 2, 1, 3, 2, 4, 2, 3];

/**
 * In these replies 0 means success and 1 failure.
 */
const refuse = (msg: string) => ({ success: 1, msg });

/**
 * An account may have a player on each server. Where it has none, the spread adds nothing and
 * `playerList` is absent. The first four servers get the first region, the others the second.
 */
function servers(world: World, account: string | undefined, host: string) {
  const [ip, port] = host.split(':');
  return states.map((state, index) => {
    const id = index + 1;
    const player = account ? world.playerOf(account, id) : undefined;
    return {
      s_id: id,
      s_ip: ip,
      port,
      sPort: port,
      s_name: `s${id}`,
      s_healthStatus: state,
      area: id,
      list_name: regions[index < 4 ? 0 : 1]!,
      s_Allnum: 4,
      ...(player && { playerList: { lev: player.level, head: player.avatar, name: player.name } }),
    };
  });
}

/**
 * The spread tables come last, so an entry of theirs replaces one of the same name above.
 */
const actions: Record<string, (world: World, query: Query, host: string) => unknown> = {
  register(world, { username, password }) {
    if (!username || !password) return refuse('请输入账号和密码');
    if (world.accounts.has(username)) return refuse('该账号已存在');
    world.accounts.set(username, { password, serverId: 1 });
    return { success: 0 };
  },
  login(world, { username, password }) {
    const account = world.accounts.get(username ?? '');
    if (!account) return refuse('账号不存在');
    if (account.password !== password) return refuse('密码错误');
    return {
      success: 0,
      t_token: world.issueToken(username!),
      loginTime: 0,
      age: 24,
      game_uin: username,
      p_uid: username,
    };
  },
  get_player_server(world, { username }, host) {
    // An unknown account is shown server 1.
    const chosen = world.accounts.get(username ?? '')?.serverId ?? 1;
    const all = servers(world, username, host);
    return { svrListT: all.filter(({ s_id }) => s_id === chosen) };
  },
  get_AllServerList: (world, { username }, host) => servers(world, username, host),
  set_switchServer(world, { username, unitServer }) {
    const account = world.accounts.get(username ?? '');
    // '3' gives 3; a missing value, text or '0' ends at 1.
    if (account) account.serverId = Number(unitServer) || 1;
    return { success: account ? 0 : 1 };
  },
  game_notice: () => ({
    status: 1,
    notice:
      '亲爱的冒险者：\n\n边境的灯塔已经重新点亮，欢迎来到塔瑟维尔！\n\n1.登录即可领取新手补给。\n2.城里的秘籍会告诉你怎样变强。\n3.遇到问题可以在设置里联系我们。\n\n祝旅途愉快。',
  }),
  holiday_api: () => 'no',
  get_newAccountApi: () => ({ success: 0 }),
  player_feedback: () => ({ msg: 'success' }),
  ...comments,
  ...payments,
  ...platformActions,
};

/**
 * The names are sorted, so the order in the URL doesn't matter: `b=2&a=1&sign=…` is hashed as
 * `a=1&b=2` followed by the key and the project name. `sign` itself is left out, and the values
 * are the decoded ones.
 */
function isSigned({ sign, ...signed }: Query): boolean {
  const plain = Object.keys(signed)
    .sort((a, b) => (a < b ? -1 : 1))
    .map(name => `${name}=${signed[name]}`)
    .join('&');
  const expected = createHash('md5')
    .update(plain + SIGNING_KEY + agentConfig.ProjectName)
    .digest('hex');
  return sign === expected;
}

/** What a request of the channel's web API asks for. */
export function perform(world: World, url: URL, host: string): unknown {
  const query = Object.fromEntries(url.searchParams);
  // A handler that returns null or undefined ends in this refusal too, so each has to return
  // something.
  return actions[query.action ?? '']?.(world, query, host) ?? refuse('未知请求');
}

/** The same for requests from outside, which are signed. */
export function answer(world: World, url: URL, host: string): unknown {
  return isSigned(Object.fromEntries(url.searchParams)) ? perform(world, url, host) : refuse('签名错误');
}

/** The scripts beside the game servers. */
export function runScript(world: World, url: URL): unknown {
  const query = Object.fromEntries(url.searchParams);
  // The path without its leading slash names the script. An unknown name yields undefined, not a
  // refusal.
  return isSigned(query) ? unitScripts[url.pathname.slice(1)]?.(world, query) : refuse('签名错误');
}
