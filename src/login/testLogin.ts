import { GameMVC } from '../app/GameMVC.ts';
import { tell } from '../app/tell.ts';
import { Utils } from '../app/Utils.ts';
import { decodeBase64 } from '../engine/digest.ts';
import { pageParams } from '../net/pageParams.ts';

const replaced = {
  fadeAgentCode: 'AgentCode',
  fadeProjectName: 'ProjectName',
  fadeHttpSerever: 'HttpSerever',
} as const;

/** A test build with a password of its own lets the page name the account; the web API is not asked. */
export function loginForTest(clientPasswd: string): void {
  const { loginPy, playerPy } = GameMVC;
  const { agentConfig } = Utils;
  const params = pageParams();
  loginPy.clientPasswd = clientPasswd;
  agentConfig.thirdUserSystem = false;
  for (const [parameter, setting] of Object.entries(replaced))
    if (params[parameter]) agentConfig[setting] = String(params[parameter]);
  const hidden = params.fadeUuid && [1, 2, 3].reduce(text => decodeBase64(text), String(params.fadeUuid));
  loginPy.userVO.uuid = String(params.uuid || hidden || agentConfig.uuid || '');
  playerPy.loginStatusVO.state = 1;
  if (!loginPy.userVO.uuid || !agentConfig.AgentCode)
    return tell('请在链接末尾拼接?uuid=XXX&fadeAgentCode=YYY');
  loginPy.userVO.username = playerPy.playerInfoVO.name;
  void loginPy.getPlayerServer();
}
