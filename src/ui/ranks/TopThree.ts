import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import type { ranking } from '../../gen/messages.ts';

/** The best of a contest, and the player's own place, beside what they compete for. */
export class TopThree extends skinned('TopThreeSkin', Component) {
  constructor() {
    super();
    this.createParts();
    this.touchChildren = false;
  }

  show({ ranks, selfRank }: Partial<ranking.GetCommonRankR> = {}): void {
    this.gp_empty.visible = !ranks?.length;
    for (const place of [1, 2, 3] as const) {
      const { playerBaseInfo, key } = ranks?.[place - 1] ?? {};
      this[`img_rank${place}`].visible = Boolean(playerBaseInfo);
      this[`lb_name${place}`].text =
        playerBaseInfo && `S${playerBaseInfo.serverId ?? 0}.${playerBaseInfo.name}`;
      this[`lb_score${place}`].text = playerBaseInfo && `${key ?? 0}`;
    }
    this.lb_my_ranking.text = `我的排名 ${selfRank?.rank || '未上榜'}`;
    this.lb_my_score.text = selfRank?.key ?? 0;
  }
}
registerClass('TopThree', TopThree);
