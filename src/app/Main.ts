import { Group } from '../engine/display/Group.ts';
import { readJson } from '../engine/json.ts';
import { host, page } from '../engine/page.ts';
import { resources } from '../engine/resources.ts';
import { theme } from '../engine/skin/theme.ts';
import { THEME } from '../gen/theme.ts';
import type { EasyLoadingUI } from './loadingScreens.ts';
import { isAgentConfig, type AgentConfig } from './agentConfig.ts';
import { AppFacade, type Roster } from './AppFacade.ts';
import { installAssetAdapter } from './AssetAdapter.ts';
import { GameRootLayer } from './GameRootLayer.ts';
import { MainJumpConfig } from './MainJumpConfig.ts';
import { retry } from './retry.ts';
import { Utils } from './Utils.ts';

/** What start-up needs of the other layers. */
interface Parts {
  /** What the title screen needs. */
  title: Roster;
  /** The whole game, title included. */
  loadGame: () => Promise<Roster>;
  loadingView: EasyLoadingUI;
  initServices: () => Promise<void>;
  enterOffline: () => Promise<void>;
  /** Shows what went wrong and offers another try. */
  offerReload: (text: string) => void;
}

const STEPS = 8;
const address = /^https?:\/\/([\w-]+\.)*[\w-]+(:\d+)?(\/[\w\- ./?%&=]*)?$/i;

export const checkUrl = (url: string): boolean => address.test(url);

/** Starts the game: configuration, resources, services, registries, login. */
export class Main extends Group {
  constructor(
    private readonly parts: Parts,
    /** Host and path of the channel's configuration; none: the packaged one. */
    private readonly configAddress: string | undefined,
  ) {
    super();
    this.percentWidth = this.percentHeight = 100;
    const root = GameRootLayer.gameLayer;
    this.add(root);
    root.loadingUIEasy = parts.loadingView;
    root.loadLayer.add(parts.loadingView);
  }

  /** Loads while the screen still gets ready. */
  async run(screen?: Promise<void>): Promise<void> {
    let trouble = '加载失败，请检查网络后重试';
    try {
      GameRootLayer.gameLayer.switchMenLoading(true);
      await Promise.all([this.#loadSkins(), this.#loadResources()]);
      GameRootLayer.gameLayer.switchMenLoading(false);
      trouble = '游戏画面无法启动，请更新浏览器后重试';
      await screen;
      trouble = '启动失败，请重新加载';
      await this.#startUp();
    } catch (error) {
      console.error(error);
      this.parts.offerReload(trouble);
    }
  }

  async #startUp(): Promise<void> {
    await this.parts.initServices();
    installAssetAdapter();
    AppFacade.getInstance().startUp(GameRootLayer.gameLayer, this.parts.title, () => this.#loadGame());
    if (Utils.agentConfig.OffLineTest) {
      await AppFacade.getInstance().whole();
      await this.parts.enterOffline();
      MainJumpConfig.jumpTo('GUAJI');
    } else MainJumpConfig.jumpTo('LOGIN');
  }

  /** Settles only when it is there: nothing goes on without it. */
  async #loadGame(): Promise<Roster> {
    try {
      return await retry(this.parts.loadGame);
    } catch (error) {
      console.error(error);
      this.parts.offerReload('加载失败，请检查网络后重试');
      return new Promise(() => {});
    }
  }

  async #loadSkins(): Promise<void> {
    theme.load(await resources.fetch(THEME, 'json'));
  }

  async #loadResources(): Promise<void> {
    let step = 0;
    const progress = () => this.parts.loadingView.setProgress(++step, STEPS);
    const fetched = await this.#fetchConfig();
    Utils.XYX_REMOTE_RES_HOST = remoteHost(fetched);
    // Phones may keep for ever what has a version: without one it must have a new address.
    const version = (fetched?.AgentCode !== 'test' && fetched?.JSVer) || Date.now();
    const resourceRoot = `${Utils.XYX_REMOTE_RES_HOST && `${Utils.XYX_REMOTE_RES_HOST}/`}resource/`;
    progress();
    await resources.loadConfig(`default.res.json?v=${version}`, resourceRoot);
    progress();
    const load = (name: string) => resources.loadAsync(name).then(progress);
    const configure = async () => {
      const config = fetched ?? (await resources.loadAsync('agent_json'));
      if (!isAgentConfig(config)) throw new Error('There is no configuration of the channel');
      Utils.agentConfig = config;
      this.parts.loadingView.defaultResDone();
      progress();
      if (!config.jsPb) await load('game_proto');
    };
    await Promise.all([
      configure(),
      ...['kit_json', 't_error_code_json', 't_const_json', 'package_json'].map(load),
    ]);
  }

  /**
   * Nothing if there is none, or what came is no configuration: then the packaged one serves. It knows no servers of
   * the channel, so a host that is only away stops the start: the player tries again.
   */
  async #fetchConfig(): Promise<AgentConfig | undefined> {
    if (!this.configAddress) return undefined;
    const scheme = page.protocol === 'http:' ? 'http://' : 'https://';
    const url = [this.configAddress, scheme + this.configAddress].find(checkUrl);
    if (!url) {
      console.log('agentUrl不合法，进入zauto模式', page.protocol, this.configAddress);
      return undefined;
    }
    const config = readJson(await resources.fetch(url, 'text'));
    if (isAgentConfig(config)) return config;
    console.warn('The channel answered with something else than its configuration');
    return undefined;
  }
}

function remoteHost(config: AgentConfig | undefined): string {
  if (config?.RemoteResHost) return config.RemoteResHost + (config.isChecking?.PHP ? '_shenhe' : '');
  return config?.RemoteResHostForWeb ?? host.XYX_REMOTE_RES_HOST ?? '';
}
