// What testers find on the title screen: keys that are no buttons, and buttons of debug builds.
import { facade, notify } from '../app/AppFacade.ts';
import { CN } from '../app/CN.ts';
import { MainJumpConfig } from '../app/MainJumpConfig.ts';
import { PopUpManager } from '../app/PopUpManager.ts';
import { tell } from '../app/tell.ts';
import { Utils } from '../app/Utils.ts';
import { classByName } from '../engine/classes.ts';
import { parseJson } from '../engine/json.ts';
import { resources } from '../engine/resources.ts';
import { Image } from '../engine/ui/Image.ts';
import { BaseItemFactory } from '../ui/items/BaseItem.ts';
import { NoticeBoardPanel } from './NoticeBoardPanel.ts';
import { enterOffline } from '../net/services.ts';

const SECRETS = ['clientPasswd', 'SERVER_KEY'];

/** Which build this is, and which tables it has: their file carries a mark of its content. */
export function versionText(): string {
  const { AgentName, AgentCode, AgentKey = AgentCode, VersionTime } = Utils.agentConfig;
  const tables = resources.urlOf('config_all_zip')?.split('/').at(-1)?.split('.')[0]?.slice(-6);
  const own = AgentKey === AgentCode ? '' : ` 所在专服渠道号：${AgentCode} `;
  return `当前渠道标签：${AgentName}\n当前渠道号：${AgentKey}${own}\n推更时间：${VersionTime} 配置版本：${tables}`;
}

/** The channel's configuration, and the pictures that it wants checked. */
async function showInfo(): Promise<void> {
  tell('正在自测检验中，请稍后');
  await enterOffline();
  facade().hideSubView('LoginMediator', 'LOGIN_PANEL');
  const config = JSON.stringify(Utils.agentConfig, (key, value) =>
    SECRETS.includes(key) ? undefined : value,
  );
  const panel = new NoticeBoardPanel({ fixedcontent: config });
  PopUpManager.addPopUp({ obj: panel });
  for (const entry of parseJson<(string | number[])[]>(Utils.agentConfig.testCase))
    panel.gp_test_case.add(
      Array.isArray(entry)
        ? Object.assign(BaseItemFactory.create({ reward: entry }), { scaleX: 0.76, scaleY: 0.76 })
        : Object.assign(new Image(entry), { width: 80, height: 80 }),
    );
}

function showDebugTools(): void {
  tell('调试模式开启');
  Utils.agentConfig.IsDebug = true;
  Utils.DebugUtils.setDebug(true);
  Utils.SDKMgr.cmd({ type: 'setDebugModel', value: true });
}

/**
 * While the version is shown, buttons of the title screen are the keys 0, 1 and 2. The channel's configuration
 * names the sequences; without one there is no such command.
 */
export class CommandKeys {
  #typed = '';

  press(key: 0 | 1 | 2, blink: () => void): void {
    this.#typed = (this.#typed + key).slice(-3);
    const { selfTestKeys, debugKeys } = Utils.agentConfig.other ?? {};
    if (this.#typed === '000') {
      this.#typed = '';
      blink();
    } else if (this.#typed === selfTestKeys) void showInfo();
    else if (this.#typed === debugKeys) showDebugTools();
  }
}

const show = (screen: 'EFFECT_TEST' | 'OL_TEST') => {
  notify(CN.HIDE_ALL_SUBVIEW);
  facade().showSubView('LoginMediator', screen);
};

/** With the game's tables, but no server: every request is refused. */
const offline = (open: () => void) => async () => {
  await enterOffline();
  Utils.agentConfig.OffLineTest = true;
  open();
};

/** What the buttons of debug builds open. */
export const testScreens = {
  btn_test0: offline(() => {
    const obj = new (classByName('FightTestModel'))();
    PopUpManager.addPopUp({ obj, clickDarkClose: false });
  }),
  btn_test1: offline(() => MainJumpConfig.jumpTo('FIGHT_TEST')),
  btn_test2: () => show('EFFECT_TEST'),
  btn_test3: offline(() => show('OL_TEST')),
};
