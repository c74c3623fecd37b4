import { BaseClass } from '../app/BaseClass.ts';
import { tell } from '../app/tell.ts';
import { provide, Utils } from '../app/Utils.ts';
import { md5 } from '../engine/digest.ts';
import { device } from '../engine/fetch.ts';
import { page } from '../engine/page.ts';

type Params = Record<string, string | number | undefined>;

/** What the log may show of a request; everything else may say who the player is. */
const SHOWN = new Set(['action', 'os_code', 'platform', 'project', 'serVer', 'subPlatform', 'time', 'node']);
const ILLEGAL = /[^\u4e00-\u9fa5a-zA-Z0-9]/g;

/** The request-signing secret, a setting of the build. */
const secret: string = import.meta.env?.VITE_SIGNING_KEY ?? '';

/** Platforms write 0 for success, some as text. An answer that says nothing is no success. */
export const hasSucceeded = (answer: { ret?: number | string } | undefined): boolean =>
  String(answer?.ret) === '0';

/** The channel's web API. A failure gives nothing; it never rejects. */
export class Http extends BaseClass {
  /** Before any configuration is there, the page's own protocol decides. */
  static isHttps(): boolean {
    return Boolean(Utils.agentConfig?.isHttps) || page.protocol === 'https:';
  }

  toGet<T = any>(params: Params, withCommon = true): Promise<T | undefined> {
    return this.getByUrl<T>(this.decorateUrl(params, withCommon));
  }

  decorateUrl(params: Params, withCommon = true): string {
    return Utils.agentConfig.HttpSerever + this.decorateParams(params, withCommon);
  }

  /**
   * The signed query. The signature covers the plain text; in the address the characters that would end a value or
   * begin another one are escaped, since players write some of these values.
   */
  decorateParams(params: Params, withCommon = true, method: 'GET' | 'POST' = 'GET'): string {
    const all = withCommon ? Object.assign(params, commonParams()) : params;
    const pairs = Object.keys(all)
      .sort((a, b) => (a < b ? -1 : 1))
      .map(name => [name, String(all[name])] as const);
    const plain = pairs.map(([name, value]) => `${name}=${value}`).join('&');
    const sign = md5(plain + secret + (Utils.agentConfig.ProjectName ?? ''));
    const query = pairs
      .map(([name, value]) => `${name}=${value.replace(/[%&#+]/g, encodeURIComponent)}`)
      .join('&');
    return `${method === 'GET' ? '?' : ''}${query}&sign=${sign}`;
  }

  async getByUrl<T = any>(address: string): Promise<T | undefined> {
    console.log('<-->Http<-->:', 'toGet', withoutSecrets(address));
    try {
      const url = encodeURI(address).replace(/%25(23|25|26|2B)/g, '%$1');
      const text: string = await device.fetch(url, 'text');
      return read(text) as T;
    } catch (error) {
      console.log('<-->Http<-->:', 'exception', (error as Error).message);
      return undefined;
    }
  }

  checkStrLegal(text: string, showTips: boolean, replacement: string): string;
  checkStrLegal(text: string, showTips?: boolean): boolean;
  checkStrLegal(text: string, showTips = true, replacement?: string): string | boolean {
    if (replacement !== undefined) return text.replace(ILLEGAL, replacement);
    const legal = text.search(ILLEGAL) < 0;
    if (!legal && showTips) tell('不能包含特殊字符');
    return legal || !showTips;
  }
}

const withoutSecrets = (address: string): string =>
  address.replace(/([?&])(\w+)=[^&]*/g, (pair, mark, name) => (SHOWN.has(name) ? pair : `${mark}${name}=…`));

function read(text: string): unknown {
  if (!text) return text;
  try {
    return JSON.parse(text);
  } catch {
    return text;
  }
}

function commonParams(): Params {
  const { CodeVersion, AgentCode, ProjectName, channelName } = Utils.agentConfig;
  return {
    serVer: CodeVersion ?? '',
    os_code: Utils.DeviceUtils.getPlatform(),
    platform: AgentCode,
    project: ProjectName ?? '',
    subPlatform: channelName ?? '',
    time: Date.now(),
  };
}

declare module '../app/Utils.ts' {
  interface Utils {
    Http: Http;
  }
}
provide('Http', Http);
