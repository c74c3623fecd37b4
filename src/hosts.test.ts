import { afterEach, expect, test, vi } from 'vitest';
import type { AgentConfig } from './app/agentConfig.ts';
import type { Roster } from './app/AppFacade.ts';

const CONFIG = 'config.game.test/agent.json';
const API = 'http://api.game.test/';
const REMOTE = 'http://cdn.game.test';
const account = { game_uin: 'p1', username: '洛岚', token: 'of the host', login_ext: 'signed' };
const known = { s_id: 1, area: 1, list_name: '晨曦大陆', s_healthStatus: 2, playerList: {} };

/** What the client finds on each host, and the class that speaks to it. */
const hosts: Record<string, { config: Partial<AgentConfig>; page: object }> = {
  WebMgr: {
    config: { isChecking: { SWITCH_CERTIFICATE: 1 } },
    page: { login: ({ cb }: any) => cb({ code: '200' }) },
  },
  WebMgrQQZone: {
    config: { AgentCode: 'qqzone', isChecking: { isExtra: 1 } },
    page: {
      login: ({ cb }: any) => cb({}),
      mqq: { invoke() {}, callback() {} },
    },
  },
  WebMgrXYX: {
    config: { RemoteResHost: REMOTE },
    page: { xyxPlatform: { login: (cb: any) => cb({}) }, urlKV: {} },
  },
  MicMgr: {
    config: { isRuntime: 1 },
    page: {
      callNative(text: string) {
        const answer = { method: 'loginCB', ...account, verify_token: account.token };
        if (JSON.parse(text).method === 'goLogin') (globalThis as any).callJS(JSON.stringify(answer));
      },
    },
  },
};

afterEach(() => {
  vi.unstubAllGlobals();
  // The next file begins with modules that know nothing of these hosts.
  vi.resetModules();
});

test.each(Object.entries(hosts))(
  'a player whom the host knows comes to the title screen: %s',
  async (name, played) => {
    vi.resetModules();
    const params = { ...account };
    vi.stubGlobal('getUrlKV', () => params);
    for (const [part, value] of Object.entries(played.page)) vi.stubGlobal(part, value);
    const { loadGenerated } = await import('../tools/generated.ts');
    const { startStage, settle, texts } = await import('./engine/testing.ts');
    const { device } = await import('./engine/fetch.ts');
    const { stage } = await import('./engine/display/Stage.ts');
    await import('./engine/kit.ts');
    await import('./gen/widgets.ts');
    const { Main } = await import('./app/Main.ts');
    const { Utils } = await import('./app/Utils.ts');
    const { EasyLoadingUI } = await import('./app/loadingScreens.ts');
    const { enterOffline, initServices } = await import('./net/services.ts');
    const { PlayerPy } = await import('./main/PlayerPy.ts');
    const { LoginPy } = await import('./login/LoginPy.ts');
    const { LoginMediator } = await import('./login/LoginMediator.ts');

    startStage();
    loadGenerated();
    const generated = device.fetch;
    const asked: URL[] = [];
    const answers: Record<string, unknown> = {
      login: { success: 0, t_token: 'of the channel' },
      get_player_server: { svrListT: [known] },
      get_AllServerList: [known],
    };
    device.fetch = async (url, kind) => {
      if (url === `http://${CONFIG}`)
        return { AgentCode: 'web', HttpSerever: API, thirdUserSystem: 1, isChecking: {}, ...played.config };
      if (!url.startsWith(API)) return generated(url.replace(`${REMOTE}/`, ''), kind);
      asked.push(new URL(url));
      return JSON.stringify(answers[asked.at(-1)!.searchParams.get('action')!] ?? {});
    };
    const title: Roster = {
      processors: [],
      proxies: [
        [PlayerPy, 'playerPy'],
        [LoginPy, 'loginPy'],
      ],
      mediators: [[LoginMediator, 'loginMed']],
    };
    const offerReload = vi.fn();
    const loadGame = async () => title;
    const loadingView = new EasyLoadingUI();
    const parts = { title, loadGame, loadingView, initServices, enterOffline, offerReload };
    void stage.add(new Main(parts, CONFIG)).run();
    await vi.waitUntil(async () => (await settle(1000), texts().length && asked.length > 2), 10_000);

    expect(offerReload.mock.calls).toEqual([]);
    expect(Utils.SDKMgr.constructor.name).toBe(name);
    const login = asked.find(({ searchParams }) => searchParams.get('action') === 'login')!;
    expect(['username', 'token', 'ext'].map(name => login.searchParams.get(name))).toEqual([
      'p1',
      'of the host',
      '"signed"',
    ]);
    expect(texts()).toContain('晨曦大陆1服');
  },
  60_000,
);
