import { onError } from '../engine/clock.ts';
import { host, page } from '../engine/page.ts';
import { GameMVC } from './GameMVC.ts';
import { history } from './history.ts';
import { Utils } from './Utils.ts';

interface ScriptError {
  errorMessage: string;
  scriptURI: string;
  lineNumber: number;
  columnNumber: number;
  /** The stack as text. */
  errorObj: string;
}

/** Millions of phones may meet the same trouble. */
const MOST_REPORTS = 10;
const reported = new Set<string>();

/** Tells the channel of an error once: faults repeat, some with every frame, and several take turns. */
async function reportScriptError(error: ScriptError): Promise<void> {
  const { scriptURI, lineNumber, columnNumber, errorMessage } = error;
  const place = scriptURI ? `${scriptURI}:${lineNumber}:${columnNumber}` : errorMessage;
  if (!Utils.isInit || reported.has(place) || reported.size >= MOST_REPORTS) return;
  reported.add(place);
  console.log('错误信息：', error.errorMessage);
  console.log('出错文件：', error.scriptURI);
  console.log('出错行号：', error.lineNumber);
  console.log('出错列号：', error.columnNumber);
  console.log('错误详情：', error.errorObj);
  const { AgentCode = '', AgentName = '', VersionTime = '' } = Utils.agentConfig;
  // An error may come before the stores are there.
  const { loginPy, playerPy } = GameMVC as Partial<GameMVC>;
  const reply = await Utils.Http.toGet({
    action: 'get_error',
    platform: AgentCode,
    username: loginPy?.userVO.uuid || '空',
    os_code: Utils.DeviceUtils.getPlatform(),
    user_agent: page.userAgent,
    browser_id: Utils.DeviceUtils.getBrowser(),
    version_time: `_${VersionTime}`,
    agent_name: AgentName,
    last_events: history.lastEvents.join(','),
    name: playerPy?.playerInfoVO.name || '空',
    detail: JSON.stringify(error),
  });
  console.log('上报结果', reply?.msg);
  Utils.SDKMgr.onCustomError(error);
}

const place = /((?:https?|file):.*?):(\d+):(\d+)/;

/** What stands behind an address may hold the player's token. */
const withoutQueries = (text: string): string =>
  text.replace(/(\w:\/\/[^\s?#]*)[?#][^\s)]*?(?=(:\d+)*([\s)]|$))/g, '$1');

/** Where an error object says that it was thrown. */
function read(thrown: unknown): ScriptError {
  const { message = String(thrown), stack = '' } = (thrown ?? {}) as Partial<Error>;
  const errorObj = withoutQueries(stack);
  const [, scriptURI = '', line, column] = place.exec(errorObj) ?? [];
  return {
    errorMessage: withoutQueries(message),
    scriptURI,
    lineNumber: Number(line) || 0,
    columnNumber: Number(column) || 0,
    errorObj,
  };
}

/** Errors that nobody caught, those of promises, and those that the game's clock and events have contained. */
export function installErrorReporter(): void {
  const report = (thrown: unknown) => void reportScriptError(read(thrown)).catch(() => {});
  onError(error => {
    console.error(error);
    report(error);
  });
  host.addEventListener('error', (event: ErrorEvent) => report(event.error ?? event.message));
  host.addEventListener('unhandledrejection', (event: PromiseRejectionEvent) => report(event.reason));
}
