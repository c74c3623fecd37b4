import { facade } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { oneAtATime } from '../../app/oneAtATime.ts';
import { getAttrName, getAttrValue } from '../../data/attributes.ts';
import { Config } from '../../data/Config.ts';
import { EAttrType as A } from '../../data/enums/economy.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';

/** The pictures of an attribute: this is its icon, with "zi" behind it its name. */
const pictures: Partial<Record<number, string>> = {
  [A.Atk]: 'gongji',
  [A.Life]: 'shengming',
  [A.Defence]: 'fangyu',
  [A.Crit]: 'baoji',
  [A.Miss]: 'shanbi',
  [A.Parry]: 'gedang',
  [A.FreeControl]: 'miankong',
  [A.ArmorBreak]: 'pojia',
  [A.SockBlood]: 'xixue',
  [A.AntiInjury]: 'fanshang',
};

class HeroChallenge2MainView_BuffItem extends skinned(
  'HeroChallenge2MainView_BuffItem',
  ItemRenderer,
)<number> {
  protected override dataChanged(): void {
    const { attrType, value } = Config.heroChallengeBuff()[this.data]!;
    // One picture of a name is spelled in its own way.
    const name = attrType === A.Atk ? 'gonji' : pictures[attrType];
    this.img_icon.source = `yxtz2_img_${pictures[attrType]}_png`;
    this.img_name.source = `yxtz2_img_${name}zi_png`;
    this.lb_num.text = `+${getAttrValue(value)}`;
    this.lb_desc.text = `${getAttrName(attrType)}增加${getAttrValue(value)}`;
  }
}

/** After some victories: an advantage for the rest of the week. */
export class HeroChallenge2BuffSelectPanel extends skinned('HeroChallenge2BuffSelectSkin', BasePanel) {
  constructor(private readonly waitSelect: readonly number[]) {
    super();
  }

  protected override childrenCreated(): void {
    this.list_buffs.show(HeroChallenge2MainView_BuffItem, this.waitSelect);
    const choose = oneAtATime((place: number) => this.#choose(place));
    this.list_buffs.onItemTap((_buff, index) => void choose(index + 1));
  }

  async #choose(place: number): Promise<void> {
    if (!(await GameMVC.heroChallenge2Py.SelectBuff(place))) return;
    this.hide();
    // Another choice may wait behind it.
    facade().updateView('HeroChallenge2Mediator', 'MAIN');
  }
}
