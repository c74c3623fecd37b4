// The channel layer of a plain web page: where no channel brings its own, the page can hand these functions to the
// game.
import { host, page } from '../engine/page.ts';
import type { AgentConfig } from '../app/agentConfig.ts';
import { parseQuery } from '../net/pageParams.ts';

const channel = {
  /** Parameters of the page's address. */
  urlKV: {} as Record<string, string>,
  agentConfig: undefined as AgentConfig | undefined,

  init(config: AgentConfig): void {
    channel.agentConfig = config;
    channel.parseURL();
  },

  parseURL(): void {
    Object.assign(channel.urlKV, parseQuery(page.address));
  },

  /** How far a player has come on the way into the game. */
  async nodeRecord(node: number): Promise<void> {
    const { HttpSerever, AgentCode, channelName = '' } = channel.agentConfig!;
    const query = new URLSearchParams({
      action: 'record_login_info',
      platform: AgentCode,
      sub_platform: channelName,
      username: channel.urlKV.game_uin ?? '',
      node: String(node),
      os_code: String(host.$platform_id ?? ''),
      user_agent: page.userAgent,
      browser_id: String(host.$browser_id ?? ''),
    });
    try {
      await fetch(`${HttpSerever}?${query}`);
    } catch {
      console.log('A login statistic was not sent', node);
    }
  },

  sdkPay(): void {},
  login(): void {},
  cmd(): void {},
  restart: page.reload,
  getVersion: (): unknown => channel.agentConfig?.JSVer,
  share: (_params: unknown, callback?: (result: number) => void): void => callback?.(0),
};

host.h5VexSDK = channel;
