import { facade } from '../../app/AppFacade.ts';
import { tell } from '../../app/tell.ts';
import { getAttrIcon, getAttrValue } from '../../data/attributes.ts';
import { Config } from '../../data/Config.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { lockLabel, type UnlockResult } from '../../app/UnlockMgr.ts';
import type { HeroVO } from '../../data/vo/gear.ts';
import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { BaseItem } from '../items/BaseItem.ts';

const SLOT = 88;

export interface TeamSlotData {
  /** Who stands there. */
  uuid?: string | undefined;
  unlock: Pick<UnlockResult, 'allow' | 'ext'>;
  info?: HeroVO | undefined;
  /** Shown instead of the hero's own. */
  oneAvatar?: string | undefined;
}

/** The picture of the skin that a hero wears. */
export const avatarOf = (hero: HeroVO | undefined): string | undefined =>
  hero?.dermaCode ? Config.getHeroDermaConfig(hero.dermaCode)?.avatar : undefined;

/** A slot of the main team: who stands there, or that it is free or closed. */
export class HeroMainView_HeroListItem extends skinned('HeroMainView_HeroListItem', Component) {
  data: TeamSlotData = { unlock: { allow: false } };
  readonly #item = new BaseItem();

  constructor() {
    super();
    this.createParts();
    Object.assign(this.#item, { scaleX: SLOT / 100, scaleY: SLOT / 100, touchEnabled: false });
    this.gp_icon.add(this.#item);
    this.gp_icon.onTap(() =>
      facade().updateView('HeroMediator', 'MAIN', { uuid: this.data.uuid, upstarData: {} }),
    );
    this.gp_empty.onTap(() => this.#fill());
  }

  updateItem(data: TeamSlotData): void {
    this.data = data;
    const { uuid, unlock, info, oneAvatar } = data;
    this.gp_icon.visible = Boolean(uuid);
    this.gp_empty.visible = !uuid;
    this.img_add.visible = unlock.allow;
    this.img_lock.visible = !unlock.allow;
    this.lb_lock.text = lockLabel(unlock);
    if (!uuid) return;
    const type = EEntityType.EEntityTypeHero;
    this.#item.updateData({ uuid, type, avatar: oneAvatar ?? avatarOf(info), effect: true });
  }

  #fill(): void {
    const { allow, ext } = this.data.unlock;
    if (allow) facade().showSubView('HeroMediator', 'SELECT');
    else tell(ext?.tips);
  }
}
registerClass('HeroMainView_HeroListItem', HeroMainView_HeroListItem);

interface AttrData {
  type: number;
  /** Encoded. */
  num: number;
}

/** Amounts are whole; percentages stay as they are. */
export const attributeText = (encoded: number | undefined): string => {
  const text = getAttrValue(encoded);
  return text.includes('%') ? text : String(Math.floor(Number(text)));
};

/** An attribute's icon and value. */
export class HeroMainView_AttrItem extends skinned('HeroMainView_AttrItem', Component) {
  #data: AttrData | undefined;

  constructor(data?: AttrData) {
    super();
    this.createParts();
    if (data) this.updateItem(data);
  }

  updateItem(data = this.#data): void {
    if (!data) return;
    this.#data = data;
    this.img_icon.source = getAttrIcon(data.type);
    this.lb_num.text = attributeText(data.num);
  }
}
registerClass('HeroMainView_AttrItem', HeroMainView_AttrItem);

/** The highest star of each picture that stands for "any hero". */
const BANDS = [3, 4, 5, 8, 9, 15];

export const anyHeroPicture = (star: number): string =>
  `beibao_img_sptb_${
    Math.max(
      0,
      BANDS.findIndex(last => star <= last),
    ) + 1
  }_png`;
