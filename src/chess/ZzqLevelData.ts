import { BasePanel } from '../app/BaseFull.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { Config } from '../data/Config.ts';
import { skinned } from '../engine/skin/skinned.ts';
import { Component } from '../engine/ui/Component.ts';

const TOP_LEVEL = 8;

class Odds extends skinned('ZzqOddsSkin', Component) {
  constructor(quality: number, chance: string) {
    super();
    this.createParts();
    this.img_quality.source = `_border_m_json.common_img_pinzhikuang_${quality + 1}`;
    this.lb_chance.text = chance;
  }
}

/** How likely the qualities of heroes are to be offered, now and at the next level. */
export class ZzqLevelData extends skinned('ZzqLevelDataSkin', BasePanel) {
  override updateView(): void {
    super.updateView();
    const level = GameMVC.zzqPy.curPlayer?.level ?? 1;
    this.gp_next.visible = level < TOP_LEVEL;
    for (const [title, group, at] of [
      [this.lb_levelNow, this.gp_odds_now, level],
      [this.lb_levelnext, this.gp_odds_next, level + 1],
    ] as const) {
      const rows = Object.values(Config.chessGrasp())
        .filter(row => row.level === at)
        .sort((a, b) => a.color - b.color);
      const all = rows.reduce((sum, { weight }) => sum + weight, 0);
      title.text = `${at}级`;
      group.removeAll();
      for (const { color, weight } of rows)
        group.add(new Odds(color, weight ? `${((100 * weight) / all).toFixed(1)}%` : '0%'));
    }
  }
}
