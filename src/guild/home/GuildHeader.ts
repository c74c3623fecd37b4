import { GameMVC } from '../../app/GameMVC.ts';
import { MathUtils } from '../../app/numbers.ts';
import { ResourceUtils } from '../../app/ResourceUtils.ts';
import { Config } from '../../data/Config.ts';
import { EPropertyType } from '../../data/enums/economy.ts';
import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { followAmounts } from '../../ui/money/amounts.ts';
import { membersText } from '../texts.ts';

/** How the player's guild stands. */
export class GuildHeader extends skinned('GuildHeaderSkin', Component) {
  constructor() {
    super();
    this.createParts();
    followAmounts(this, () => this.update());
  }

  update(): void {
    const { guildPy, backpackPy } = GameMVC;
    const detail = guildPy.guildDetail;
    if (!guildPy.isInGuild() || !detail) return;
    const { info, haveNum } = backpackPy.getInfoByCode(EPropertyType.EPropertyTypeDevote);
    this.img_avatar.source = ResourceUtils.known(detail.avatar);
    this.lb_name.text = detail.name;
    this.lb_level.text = `${detail.level}级`;
    this.lb_members.text = `成员 ${membersText(detail)}`;
    // Nothing leads beyond the highest level.
    const need = Config.guildLevelUpgradeConfig()[detail.level]?.exp;
    this.pb_exp.maximum = need || 1;
    this.pb_exp.value = need ? detail.exp : 1;
    this.pb_exp.labelFunction = need ? undefined : () => '已满级';
    this.power.update(detail.fightCap);
    this.img_devote.source = ResourceUtils.png(info?.icon);
    this.lb_devote.text = MathUtils.formatNumStyle1(haveNum);
  }
}
registerClass('GuildHeader', GuildHeader);
