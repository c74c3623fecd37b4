import { GameMVC } from '../../app/GameMVC.ts';
import { oneAtATime } from '../../app/oneAtATime.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { resources } from '../../engine/resources.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { titleImage } from '../base/byCode.ts';
import '../base/PageHost.ts';
import { ActivityCommonView } from '../base/screens.ts';
import { askUnitServer } from './unitServer.ts';

const PICTURES = 'group_exchange_code';
/** Codes of these years are for one player each; the unit server knows which were used. */
const SERIES = /^T20(19|2[0-3])/;
const [CHECK, REPORT] = [0, 1];
const [USED, FREE] = [2, 3];

/** Where players enter the codes of gifts. What a code brings is told by the server. */
export class ActivityExchangeCode extends skinned('ActivityExchangeCodeSkin', ActivityCommonView) {
  protected override childrenCreated(): void {
    void resources.loadGroup(PICTURES);
    this.btn_exchange.onTap(oneAtATime(() => this.#redeem()));
  }

  override draw(): void {
    this.img_title.source = titleImage(this.code);
  }

  override onDestroy(): void {
    resources.destroyGroup(PICTURES);
  }

  async #redeem(): Promise<void> {
    const { edt_input } = this;
    if (!edt_input.text) return tell('请输入内容');
    // Codes are copied with a blank in them.
    const code = edt_input.text.replace(' ', '');
    edt_input.text = code;
    const query = {
      player_id: GameMVC.playerPy.playerInfoVO.playerId,
      code_id: code,
      platform: Utils.agentConfig.AgentCode,
      area: GameMVC.loginPy.serverSelect?.s_id,
    };
    const askSeries = (status: number) => askUnitServer('get_AllCode.php', { ...query, status });
    const isOfSeries = SERIES.test(code);
    if (isOfSeries) {
      const state = (await askSeries(CHECK))?.code;
      if (state === USED) return tell('兑换码已经被使用');
      if (state !== FREE) return;
    }
    const answer = await Utils.Http.toGet({ ...query, action: 'get_code' });
    if (!answer) return;
    if (answer.success !== 1) tell(answer.msg);
    else if (isOfSeries) void askSeries(REPORT);
    edt_input.text = '';
  }
}
