/*
 * Shows the skins of a hero's kind and lets the player activate one, put it on and take it off.
 * updateView keeps a copy of its parameters, and the drawing methods read from that copy. Each
 * successful action changes the flags in the copy, from which updateBtnInfo derives the buttons.
 * Putting on and taking off both end in #changed, which redraws and tells the caller through
 * putCB. What is owned comes from heroThingPy and is looked up anew for each action.
 */
import { facade } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { oneAtATime } from '../../app/oneAtATime.ts';
import { ResourceUtils } from '../../app/ResourceUtils.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { getAttrValue } from '../../data/attributes.ts';
import { readCell, readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { HeroRaceConfig } from '../../data/display/heroes.ts';
import { EAttrType, EEntityType } from '../../data/enums/economy.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { GeneralConfig } from '../../app/GeneralConfig.ts';
import type { AttrPair, Row } from '../../data/tables.ts';
import type { HeroDermaVO, HeroVO } from '../../data/vo/gear.ts';
import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { followAmounts } from '../../ui/money/amounts.ts';
import { HeroDynamicModel } from '../../ui/models/HeroDynamicModel.ts';
import { skinsOf } from '../notices.ts';

interface Params {
  /** The hero's row; without it the panel draws the same hero anew. */
  info?: Row<'t_hero'>;
  /** Absent in a preview. */
  uuid?: string;
  /**
   * Code of the skin that is worn; 0 after it has been taken off.
   */
  dermaCode?: number;
  /**
   * The flags decide which buttons are shown. They are the caller's at first and are changed here
   * after each action.
   */
  isCanPutOn?: boolean;
  isCanPutDown?: boolean;
  isCanActivate?: boolean;
  isShowAllBtn?: boolean;
  /** Learns the uuid of the skin that the hero wears now; empty for none. */
  putCB?: (putData: HeroVO, dermaUuid: string) => void;
  putData?: HeroVO;
}

interface Entry {
  /** None: more are to come. */
  skin: Row<'t_hero_derma'> | undefined;
  isWorn: boolean;
  choose: boolean;
}

const SHOWN_ATTRIBUTES = 3;
const TO_COME = 'pf_img_hspz03';

const A = EAttrType;
/** Attributes by their names in painted words. */
const pictures: Partial<Record<number, string>> = {
  [A.Atk]: 'pf_img_gonjizi',
  [A.Life]: 'pf_img_shengmingzi',
  [A.Defence]: 'pf_img_fangyu',
  [A.Speed]: 'pf_img_sudu',
  [A.Crit]: 'pf_img_baojizi',
  [A.CritHurt]: 'pf_img_baoshang',
  [A.Toughness]: 'pf_img_kangbao',
  [A.Hit]: 'pf_img_mingzhong',
  [A.Miss]: 'pf_img_shanbizi',
  [A.HurtRate]: 'pf_img_zengshang',
  [A.FreeHurtRate]: 'yxtz2_img_mianshang',
  [A.Parry]: 'pf_img_gedangzi',
  [A.FreeControl]: 'pf_img_miankongzi',
  [A.ArmorBreak]: 'pf_img_pojiazi',
  [A.SockBlood]: 'pf_img_xixuezi',
  [A.AntiInjury]: 'pf_img_fanshangzi',
  [A.Crue]: 'pf_img_zhiliaoliang',
  [A.Tenacity]: 'pf_img__renxing',
};

class AttributeItem extends skinned('HeroDermaAttributeSkin', Component) {
  constructor([id, value]: AttrPair) {
    super();
    this.createParts();
    // An attribute without a picture gets no source, rather than the name "undefined_png".
    this.img_name.source = pictures[id] && `${pictures[id]}_png`;
    this.lb_value.text = `+${getAttrValue(value)}`;
  }
}

class HeroDermaItem extends skinned('HeroDermaItemSkin', ItemRenderer)<Entry> {
  protected override dataChanged(): void {
    const { skin, isWorn, choose } = this.data;
    // An empty picture name falls back too, not only a missing skin.
    this.img_picture.source = `${skin?.dermaPic || TO_COME}_png`;
    this.lb_name.text = skin?.name ?? '敬请期待';
    this.img_chosen.visible = choose;
    this.gp_worn.visible = isWorn;
  }
}

/** A skin of a hero's kind: to look at, to activate and to wear. */
export class HeroDermaPanel extends skinned('HeroDermaPanelSkin', BasePanel)<Params> {
  /**
   * Counts from 0, while the index of a skin counts from 1. It marks an entry in the list and has
   * no say in what is activated or worn.
   */
  curSelectIndex = 0;
  #params: Params = {};

  protected override childrenCreated(): void {
    followAmounts(this, () => this.updateBtnInfo());
    this.btn_activate.onTap(oneAtATime(() => this.#activate()));
    this.btn_putOn.onTap(() => this.#putOn());
    this.btn_putDown.onTap(() => this.#putDown());
    this.btn_all.onTap(() => this.#openCollection());
    this.hero_model.onTap(() => this.hero_model.changeAction(HeroDynamicModel.TOUCH_ACTION_LIST));
    // The last entry has no skin and ignores taps.
    this.list_skins.onItemTap(({ skin }: Entry) => skin && this.updateListDataInfo(skin.index));
  }

  override updateView(params: Params = {}): void {
    super.updateView();
    // Copied, because the actions write into it and the caller's object should stay as it was. A
    // call without info keeps the old parameters and only redraws.
    if (params.info) this.#params = { ...params };
    if (!this.#params.info) return;
    this.updateDermaInfo();
    this.initList();
    this.updateBtnInfo();
  }

  /** The panel is about the first skin of the kind, whichever is marked in the list. */
  get dermaConfig(): Row<'t_hero_derma'> | undefined {
    return this.#skins.find(({ index }) => index === 1);
  }

  get #skins(): Row<'t_hero_derma'>[] {
    return skinsOf(this.#params.info?.subType);
  }

  /**
   * Needs info to be set. A Map keeps the order of insertion, so with several skins of the kind
   * the one added last is taken.
   */
  get #owned(): HeroDermaVO | undefined {
    const { subType } = this.#params.info!;
    return [...GameMVC.heroThingPy.AllDermaInfo.values()].findLast(
      ({ config }) => config?.subType === subType,
    );
  }

  updateDermaInfo(): void {
    const { race, code } = this.#params.info!;
    const skin = this.dermaConfig;
    this.lb_name.text = skin?.name;
    this.img_race.source = HeroRaceConfig[race]?.raceIconBig;
    this.scenery.race = race;
    // Without a skin the derma key is left out altogether, not passed as undefined.
    this.hero_model.update({ code, ...(skin && { derma: skin }) });
    // This runs on each redraw, so the old attributes have to go first.
    this.gp_attr.removeAll();
    for (const pair of readCell(skin?.attr).slice(0, SHOWN_ATTRIBUTES))
      this.gp_attr.add(new AttributeItem(pair));
    this.bi_hero.updateData({
      code,
      type: EEntityType.EEntityTypeHero,
      isShowZhongZhu: true,
      isNotShowStar: true,
    });
  }

  initList(): void {
    const skins = this.#skins.map((skin): Entry => ({
      skin,
      isWorn: skin.code === this.#params.dermaCode,
      choose: skin.index === this.curSelectIndex + 1,
    }));
    // One entry more than there are skins: two skins make three cells.
    this.list_skins.show(HeroDermaItem, [...skins, { skin: undefined, isWorn: false, choose: false }]);
  }

  /** Marks a skin of the list by its place. */
  updateListDataInfo(index: number): void {
    // A skin with index 2 gives 1 here, and initList adds the 1 again when it compares. Only the
    // list is redrawn; name, model and costs stay with the first skin.
    this.curSelectIndex = index - 1;
    this.initList();
  }

  updateBtnInfo(): void {
    const { isCanPutOn, isCanPutDown, isCanActivate, isShowAllBtn } = this.#params;
    this.btn_putOn.isPresent = Boolean(isCanPutOn);
    this.btn_putDown.isPresent = Boolean(isCanPutDown);
    this.gp_activate.isPresent = Boolean(isCanActivate);
    this.btn_all.visible = Boolean(isShowAllBtn);
    const costs = readTriples(this.dermaConfig?.costs);
    // Only the first cost is drawn, but checkEnough below looks at all of them. Without costs the
    // label reads ×0.
    const [[type, code, num] = [0, 0, 0]] = costs;
    this.img_cost.source = ResourceUtils.png(GeneralConfig.getEntityConfigByCode(type, code)?.icon);
    this.lb_cost.text = `×${num}`;
    const canPay = GameMVC.backpackPy.checkEnough(costs);
    this.btn_activate.enabled = canPay;
  }

  // ---- Actions

  async #activate(): Promise<void> {
    const skin = this.dermaConfig;
    if (!skin) return;
    if (!GameMVC.backpackPy.checkEnough(readTriples(skin.costs))) return tell('道具不足');
    // A refused activation leaves the flags alone, so the player can try again.
    if (!(await GameMVC.heroThingPy.HeroDermaActivate(skin.code))) return;
    // Written before the skin is put on: if that succeeds, #changed overwrites them with
    // isCanPutOn false and isCanPutDown true.
    Object.assign(this.#params, { isCanActivate: false, isCanPutOn: true });
    this.playEffect();
    // Whoever buys a skin wants to wear it. If that fails, the button is there.
    await this.#putOn();
    // The panel may have been closed during the requests. If putting on failed, #changed did not
    // run and this is what refreshes the buttons.
    if (this.stage) this.updateBtnInfo();
  }

  playEffect(): void {
    void Utils.DragonBoneTools.playOnce({ effectName: 'common_ty_jihuo', parent: this.gp_hero });
  }

  async #putOn(): Promise<void> {
    // After an activation this finds the new skin only if heroThingPy has already taken it in.
    const skin = this.#owned;
    if (skin && (await GameMVC.heroThingPy.HeroDermaPutOn(skin.uuid, this.#params.uuid ?? '')))
      this.#changed(skin.code, skin.uuid);
  }

  async #putDown(): Promise<void> {
    const skin = this.#owned;
    if (skin && (await GameMVC.heroThingPy.HeroDermaPutDown(skin.uuid, this.#params.uuid ?? '')))
      this.#changed(0, '');
  }

  /**
   * A code other than 0 means worn: (1, 'skin') leaves only taking off, (0, '') only putting on.
   */
  #changed(dermaCode: number, dermaUuid: string): void {
    Object.assign(this.#params, { dermaCode, isCanPutOn: !dermaCode, isCanPutDown: Boolean(dermaCode) });
    if (this.stage) this.updateView();
    // The caller is told even when the panel has left the stage, since the hero has changed all
    // the same.
    const { putCB, putData } = this.#params;
    if (putData) putCB?.(putData, dermaUuid);
  }

  #openCollection(): void {
    // The book view serves costumes as well; module tells it which of the two it is showing.
    facade().showSubView('FashionMediator', 'ALL_INFO', {
      module: MODULE.HeroDerma,
      allUuid: GameMVC.heroThingPy.AllDermaInfo,
      bookConfig: Config.getHeroDermaHandbookConfig(),
      modelConfig: Config.getHeroDermaConfig(),
    });
  }
}
registerClass('HeroDermaPanel', HeroDermaPanel);
