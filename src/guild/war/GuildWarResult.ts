import { Utils } from '../../app/Utils.ts';
import type { GuildWarGuildEntityVO } from '../../data/vo/guilds.ts';
import { registerClass } from '../../engine/classes.ts';
import type { Group } from '../../engine/display/Group.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Tween } from '../../engine/tween.ts';
import { Component } from '../../engine/ui/Component.ts';
import { ROUTES } from './routes.ts';

const FADE = 300;
/** Between the middles of two crowns. */
const PITCH = 84;

const play = (effectName: string, parent: Group) =>
  void Utils.DragonBoneTools.playOnce({ effectName, parent, loop: true });

/** The end of a war. A tap closes it. */
export class GuildWarResult extends skinned('GuildWarResultSkin', Component) {
  constructor() {
    super();
    this.createParts();
    this.onTap(() => this.#hide());
  }

  /** `crowns` are those of the own guild and of the other one. */
  show(
    self: GuildWarGuildEntityVO,
    opp: GuildWarGuildEntityVO | undefined,
    crowns: readonly [number, number],
  ): void {
    const isBeaten = crowns[1] > crowns[0];
    this.#empty();
    this.head_self.updateData({ vo: self.guild, tapEvent: () => {} });
    this.head_opp.updateData({ vo: opp?.guild, tapEvent: () => {} });
    this.lb_msg_result_self.text = self.guild.name ?? '';
    this.lb_msg_result_oppo.text = opp?.guild.name ?? '';
    this.lb_msg_result_score.text = String(self.score);
    this.img_winner.horizontalCenter = isBeaten ? 190 : -190;
    this.gp_glow.x = isBeaten ? 550 : 170;
    Tween.removeTweens(this);
    Object.assign(this, { visible: true, alpha: 0 });
    Tween.get<GuildWarResult>(this).to({ alpha: 1 }, FADE);
    play('common_gonghuizhansllh_2', this.gp_glow);
    play('common_gonghuizhanVS', this.gp_versus);
    if (crowns[0] > crowns[1]) play('common_gonghuizhanqplh', this.gp_party);
    this.#crown(this.gp_crowns_self, 'l', crowns[0]);
    this.#crown(this.gp_crowns_opp, 'h', crowns[1]);
  }

  #crown(parent: Group, side: 'l' | 'h', won: number): void {
    ROUTES.forEach((route, index) => {
      const effectName = `common_gonghuizhan${side}${index < won ? 'sl' : 'sb'}`;
      void Utils.DragonBoneTools.playOnce({ effectName, parent, x: (route - 2) * PITCH, y: 0, keep: true });
    });
  }

  #hide(): void {
    Tween.removeTweens(this);
    this.visible = false;
    this.#empty();
  }

  #empty(): void {
    for (const group of [
      this.gp_glow,
      this.gp_versus,
      this.gp_party,
      this.gp_crowns_self,
      this.gp_crowns_opp,
    ])
      group.removeAll();
  }
}
registerClass('GuildWarResult', GuildWarResult);
