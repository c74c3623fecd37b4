import { BasePanel } from '../app/BaseFull.ts';
import { GameMVC } from '../app/GameMVC.ts';
import type { SWchessPlayerVO } from '../data/vo/chess.ts';
import { skinned } from '../engine/skin/skinned.ts';
import { Component } from '../engine/ui/Component.ts';
import type { wchess } from '../gen/messages.ts';
import { colors } from '../data/display/colors.ts';
import { RANK_TYPE } from '../ui/ranks/tiers.ts';
import { showLineUp } from './icons.ts';
import { byPlace } from './standings.ts';

const PODIUM = 3;

/** One place of a game. */
class ZzqChessResultItem extends skinned('ZzqChessResultItemSkin', Component) {
  constructor(player: Partial<SWchessPlayerVO>, index: number, isOwn: boolean) {
    super();
    this.createParts();
    this.state = isOwn ? 'own' : '';
    this.tier.state = isOwn ? '' : 'paper';
    const isFirst = index < PODIUM;
    this.img_medal.source = isFirst ? `jjc_icon_pm_${index + 1}_png` : undefined;
    this.lb_resultNum.text = isFirst ? '' : String(index + 1);
    this.lb_name.text = player.name;
    this.lb_result1.textFlow = [
      { text: `${player.winNum ?? 0}胜`, style: { textColor: isOwn ? colors.successOnInk : colors.success } },
      { text: ` ${player.loseNum ?? 0}负` },
    ];
    showLineUp(this.gp_heroInfo, player, 0.55);
    this.tier.update(RANK_TYPE.ZZQ, player.grade);
  }
}

/** A game of the history, and the player's own place in it. */
interface Params {
  vo?: readonly wchess.SWchessPlayer[];
  ownRank?: number;
}

/** Who came where: in the game that has just ended, or in one of the history. */
export class ZzqChessResult extends skinned('ZzqChessResultSkin', BasePanel)<Params> {
  override updateView({ vo, ownRank }: Params = {}): void {
    super.updateView();
    const { curRoomInfo, curPlayer: me } = GameMVC.zzqPy;
    const own = vo ? vo.find(({ rank }) => rank === ownRank) : me;
    const players = vo
      ? [...vo].sort((a, b) => (a.rank ?? 0) - (b.rank ?? 0))
      : [...(curRoomInfo?.players ?? [])].sort(byPlace);
    this.gp_players.removeAll();
    for (const [index, player] of players.entries())
      this.gp_players.add(new ZzqChessResultItem(player as Partial<SWchessPlayerVO>, index, player === own));
  }
}
