import { skinned } from '../../engine/skin/skinned.ts';
import { colors } from '../../data/display/colors.ts';
import type { GuildHead } from '../../ui/heads/heads.ts';
import { moneyText } from '../money.ts';
import { CommonRankPanel_RankItem } from '../../ui/ranks/panels.ts';
import { rewardTextOf } from './rewardTexts.ts';

/** Players of a zone come from several servers: their names tell which. */
export class ActivityNewZoneConsumeRank1Item extends CommonRankPanel_RankItem {
  protected override dataChanged(): void {
    super.dataChanged();
    const { info, config, isSelf } = this.data;
    if (config.isGuild)
      for (const emblem of this.gp_heads.children as GuildHead[]) emblem.gp_level.visible = false;
    if (isSelf) {
      if (info.rank) return;
      this.lb_rank.text = '';
      this.lb_value.text = '未上榜';
    } else
      this.lb_name.textFlow = [
        { text: this.lb_name.text },
        { text: `(${info.playerBaseInfo?.serverId ?? ''}服)`, style: { textColor: colors.success } },
      ];
  }
}

/** What somebody has recharged, and what the place will bring. */
export class Activity177Item extends skinned('Activity177Item', ActivityNewZoneConsumeRank1Item) {
  protected override dataChanged(): void {
    super.dataChanged();
    const { info, isSelf } = this.data;
    this.lb_value.text = rewardTextOf(info.rank);
    this.lb_value.textColor = isSelf ? colors.amberLight : colors.textSecond;
    // Also of who is not among the first yet.
    this.bm_recharge.text =
      info.rank || info.key ? `充值${isSelf ? ':' : ''}${moneyText(info.key ?? 0)}` : '';
    this.bm_recharge.textColor = isSelf ? colors.onInk : colors.text;
  }
}
