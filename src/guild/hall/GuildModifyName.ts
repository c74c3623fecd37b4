/*
 * Asks for a new guild name and sends it, after showing what it costs. The price is settled once
 * when the panel is built, and the same price is checked again at the tap.
 */
import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { constant } from '../../data/Config.ts';
import { CommonIconStyle } from '../../data/display/screens.ts';
import type { Triple } from '../../data/tables.ts';
import { skinned } from '../../engine/skin/skinned.ts';

/** A card pays for a new name; without one, money does. */
function priceOfName(): Triple | undefined {
  // The constant holds two lists, cards first and money second. If it is missing both are empty,
  // and there is no price.
  const [cards = [], money = []] = constant('ModiyGuildNameCosts') ?? [];
  return cards[0] && GameMVC.backpackPy.checkEnough([cards[0]]) ? cards[0] : money[0];
}

/** Gives the guild another name. */
export class GuildModifyName extends skinned('GuildModifyNameSkin', BasePanel) {
  protected override childrenCreated(): void {
    const { backpackPy, guildPy } = GameMVC;
    const price = priceOfName();
    const { info } = backpackPy.getInfoByCode(price?.[1] ?? 0);
    this.cost.updateItem({ cost: price, style: CommonIconStyle.RIGHT, needBg: true });
    this.btn_confirm.onTap(async () => {
      const name = this.ed_name.text;
      if (!name) return tell('请输入名字');
      if (price && !backpackPy.checkEnough([price])) return tell(`你的${info?.name ?? ''}不足`);
      // After a failure the panel stays open with the typed name, ready for another try.
      if (!(await guildPy.changeName({ name }))) return;
      this.hide();
      tell('名字修改成功！');
    });
  }
}
