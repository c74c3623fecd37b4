// The page around the game in the sample world: what a platform would do when the game asks for it.
import { host } from '../src/engine/page.ts';
import { parseQuery } from '../src/net/pageParams.ts';

type Answer = ((answer?: unknown) => void) | undefined;

/** The host writes into it what the player has done. */
const parameters: Record<string, unknown> = {
  ...parseQuery(location.href),
  blueVip: { is_blue_vip: 1 },
};

const ask = async (event: string, query: Record<string, string> = {}): Promise<any> =>
  (await fetch(`/host/${event}?${new URLSearchParams(query)}`)).json();

/** A message of the phone, above the game. */
function notice(from: string, text: string): void {
  const box = document.createElement('div');
  const title = Object.assign(document.createElement('b'), { textContent: from });
  box.append(title, document.createElement('br'), text);
  box.style.cssText =
    'position:fixed;left:50%;top:12px;z-index:9;transform:translateX(-50%);box-sizing:border-box;width:min(92vw,420px);' +
    'padding:12px 18px;border-radius:18px;background:#fffaf0f2;color:#38271b;font:15px/1.5 sans-serif;' +
    'box-shadow:0 6px 24px #0008;pointer-events:none';
  document.body.append(box);
  setTimeout(() => box.remove(), 6000);
}

const mark = (deed: string, text: string) => (answer: Answer) => {
  parameters[deed] = 1;
  notice('游戏大厅', text);
  answer?.();
};

const commands: Record<string, ((answer: Answer) => unknown) | undefined> = {
  async sendCertificateCode(answer) {
    const { code } = await ask('sms');
    notice('短信', `【塔瑟维尔】验证码 ${code}，请勿告诉他人。`);
    answer?.({ code: 200 });
  },
  GuanZhuGongZhongHao: mark('Act_GuanZhuGongZhongHao', '已关注“塔瑟维尔”'),
  ShiMingRenZheng: mark('Act_ShiMingRenZheng', '你的实名信息已经通过验证'),
  WeiDuanXiaZai: mark('Act_WeiDuanXiaZai', '微端已经安装'),
  BindAccount: answer => answer?.(0),
};

const functions: Record<string, unknown> = {
  getUrlKV: () => parameters,
  /** Whoever opens the page is known: the address names the account. */
  login: ({ cb }: { cb: Answer }) => cb?.({}),
  cmd: ({ type, cb }: { type: string; cb?: Answer }, answer: Answer) => void commands[type]?.(cb ?? answer),
  share({ recommendId }: { recommendId?: number }, answer: Answer) {
    notice('游戏大厅', '已经把邀请发给你的朋友');
    if (recommendId) void ask('share', { player: String(recommendId) });
    answer?.(0);
  },
};

// A page may bring its own.
for (const name of Object.keys(functions)) host[name] ??= functions[name];
