import { notify } from '../../app/AppFacade.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { GeneralConfig } from '../../app/GeneralConfig.ts';
import { readJson } from '../../engine/json.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import type { TextRun } from '../../engine/text/Label.ts';
import type { battle, gameDef } from '../../gen/messages.ts';
import { colors } from '../../data/display/colors.ts';
import { BattleEndPanel } from '../../ui/dialogs/BattleEndPanel.ts';
import { showRewards } from '../../ui/items/rewards.ts';
import { hasWon } from './StormWarRecordPanel.ts';

interface Params {
  info: { clientReward: { rewards: gameDef.SReward[] }; battleResultEach: battle.SBattleResultP[] };
  doneCB: () => void;
}

interface Change {
  oldLayer?: number;
  newLayer?: number;
  oldScore?: number;
  newScore?: number;
}

const layerName = (layer = 1) => `第${GeneralConfig.numToChinesNum(layer)}层`;

function scoreText({ oldScore = 0, newScore = 0 }: Change): TextRun[] {
  const change = newScore - oldScore;
  const textColor = change > 0 ? colors.successOnInk : change < 0 ? colors.dangerOnInk : colors.onInk;
  return [
    { text: `${newScore}(` },
    { text: change >= 0 ? `+${change}` : `${change}`, style: { textColor } },
    { text: ')' },
  ];
}

/** How a battle moved both players. Afterwards the new layer is shown. */
export class StormWarResultPanel extends skinned('StormWarResultPanelSkin', BattleEndPanel)<Params> {
  protected override childrenCreated(): void {
    this.btn_ok.onTap(() => this.hide());
  }

  override updateView({ info }: Params): void {
    super.updateView();
    const record = GameMVC.stormWarPy.challengeResultInfo ?? {};
    const isWon = hasWon(record);
    this.gp_win.isPresent = isWon;
    this.gp_lose.isPresent = !isWon;
    const rewards = isWon ? info.clientReward.rewards : [];
    showRewards(this.gp_reward, rewards, 0.7);
    this.gp_reward.isPresent = rewards.length > 0;
    const { playerInfoVO } = GameMVC.playerPy;
    const rival = info.battleResultEach
      .at(-1)
      ?.teams.find(({ playerId }) => !GameMVC.loginPy.isSelf(playerId));
    this.player_my.updateData({ vo: playerInfoVO });
    this.lb_my.text = playerInfoVO.name;
    // Guards have no name of their own.
    const guard = GameMVC.fightPy.getConfigByFightEntity(rival?.entities[0] ?? {});
    const { avatar = guard['avatar'], name = guard['name'], ...more } = record.baseInfo ?? rival ?? {};
    this.player_other.updateData({ vo: { ...more, avatar } });
    this.lb_other.text = name;
    const own = readJson<Change>(record.keyStr);
    this.lbl_last.text = layerName(own.oldLayer);
    this.lbl_now.text = layerName(own.newLayer);
    this.lb_num_my.textFlow = scoreText(own);
    this.lb_num_other.visible = Boolean(record.baseInfo);
    this.lb_num_other.textFlow = scoreText(readJson<Change>(record.tKeyStr));
  }

  override onDestroy(): void {
    super.onDestroy();
    notify(CN.STORM_WAR_BATTLE_FINISH);
  }
}
