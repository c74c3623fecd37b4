import { BasePanel } from '../../app/BaseFull.ts';
import { facade } from '../../app/AppFacade.ts';
import { DAY, serverTime } from '../../data/calendar.ts';
import { afterWayBack } from '../../app/fight.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { readCell, readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { BASEITEM_SOURCE } from '../../data/display/screens.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { GeneralConfig, typeOfCode, type EntityRow } from '../../app/GeneralConfig.ts';
import type { Triple } from '../../data/tables.ts';
import { classByName, registerClass } from '../../engine/classes.ts';
import type { Button } from '../../engine/ui/Button.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { BaseItemFactory } from './BaseItem.ts';
import { toneOnPaper } from '../../data/display/colors.ts';

const E = EEntityType;
const counted: readonly number[] = [
  E.EEntityTypeMoney,
  E.EEntityTypeExp,
  E.EEntityTypeItem,
  E.EEntityTypeHeroArtifact,
  E.EEntityTypeHeroArtifactCode,
  E.EEntityTypeVestageItem,
];
/** Of heroes, equipment and the like each is a thing of its own. */
export const isCounted = (type: number): boolean => counted.includes(type);
/** The player has followed a way to the thing. */
const FOLLOWED = 1;

interface WayParams {
  wayCode: number;
  callBack?: () => void;
}

/** One way to a thing; a tap goes there. */
export class CommonAccessItem extends skinned('CommonAccessItemSkin', Component) {
  constructor(way?: WayParams) {
    super();
    this.createParts();
    const row = way && Config.wayConfig()[way.wayCode];
    this.lb_desc.text = row?.desc ?? '暂无获取途径';
    const moduleId = row?.moduleId;
    this.img_go.visible = Boolean(moduleId);
    this.onTap(() => {
      if (!way) return tell('暂无获取途径');
      const { isInFight } = GameMVC.fightPy;
      // What closes must not be what opens.
      way.callBack?.();
      // Some only tell where the thing comes from.
      if (!moduleId) return;
      const lead = () => {
        // All panels are in the way, also the list that a battle was chosen from: it comes back with the battle's end.
        if (Utils.UnlockMgr.isUnlocked(moduleId)) PopUpManager.closeAll();
        MainJumpConfig.jumpTo(moduleId);
      };
      if (!isInFight) return lead();
      afterWayBack('way to a thing', lead);
      // The battle lasts until its result is closed, whatever lies above that.
      PopUpManager.closeAll();
    });
  }
}
registerClass('CommonAccessItem', CommonAccessItem);

/** Entries for all ways to a thing; one that says so if there is none. */
export function wayItems(code: number, entityType: number, callBack: () => void): CommonAccessItem[] {
  const codes = Config.getMainWayConfigByIdAndEntityType(code, entityType);
  return codes.length
    ? codes.map(wayCode => new CommonAccessItem({ wayCode, callBack }))
    : [new CommonAccessItem()];
}

interface DetailParams {
  type?: number;
  code: number;
  uuid?: string;
  source?: number;
  /** Days that it would last. */
  expiredDay?: number;
  /** Server second at which it ends. */
  expiredDt?: number;
  /** Opens with the ways unfolded. */
  showAccessNow?: boolean;
  doneCB?: () => void;
}

/** Everything about one thing: what it is, what can be done with it, where there is more. */
export class BaseItemDetailView extends skinned('BaseItemDetailViewSkin', BasePanel)<DetailParams> {
  readonly #type: number;
  readonly #config: EntityRow | undefined;

  constructor(private readonly params: DetailParams) {
    super();
    // A currency that was given by its code alone has no type.
    this.#type = params.type || typeOfCode(params.code);
    this.#config = GeneralConfig.getEntityConfigByCode(this.#type, params.code);
  }

  protected override childrenCreated(): void {
    this.gp_access.isPresent = false;
    const config = this.#config;
    if (!config) return void (this.gp_btn.visible = false);
    this.#showThing(config);
    if (this.#type === E.EEntityTypeVestageItem) this.#offerRunItem();
    else this.#offer(config);
    for (const item of wayItems(Number(config.id ?? config.code), this.#type, () => this.#follow()))
      this.gp_ways.add(item);
    if (this.params.showAccessNow) this.#fold();
  }

  override onDestroy(): void {
    this.params.doneCB?.();
  }

  #showThing(config: EntityRow): void {
    const { uuid, code, expiredDay, expiredDt, source } = this.params;
    const held = uuid ? GameMVC.backpackPy.getInfoByUuidAndType(uuid, this.#type) : undefined;
    const icon = BaseItemFactory.create(held ? { uuid, type: this.#type } : { code, type: this.#type });
    Object.assign(icon, { touchEnabled: false, scaleX: 1.28, scaleY: 1.28 });
    this.gp_baseitem.add(icon);
    this.lb_name.text = config.name;
    this.lb_name.textColor = toneOnPaper(config.color);
    this.lb_desc.text = config.desc;
    this.lb_num.text = `数量 ${GameMVC.backpackPy.getInfoByTypeCodeNum(this.#type, code).haveNum}`;
    this.lb_num.visible = config.name !== '令状等级' && isCounted(this.#type);
    const left = expiredDt ? Math.ceil((expiredDt - serverTime()) / DAY) : 0;
    const days =
      expiredDay ?? (source === BASEITEM_SOURCE.BACKPACK && expiredDt ? (left > 1 ? left : '今') : 0);
    this.lb_dt.text = days ? `有效期：${days}天` : '';
  }

  #offerRunItem(): void {
    this.#limit('');
    if (this.params.source !== BASEITEM_SOURCE.BACKPACK) return this.#removeButtons();
    const { code = 0 } = this.params;
    const { dungeonPy } = GameMVC;
    const closeAfter = (request: Promise<unknown>) => void request.then(reply => reply && this.hide());
    this.#button(this.btn_left, '丢弃', () => closeAfter(dungeonPy.DiscardItem(code)));
    this.#button(this.btn_right, '使用', () => closeAfter(dungeonPy.UseItem(code)));
  }

  #offer(config: EntityRow): void {
    this.#button(this.btn_left, '获取', () => this.#fold());
    const use = this.params.source === BASEITEM_SOURCE.BACKPACK ? this.#useOf(config) : undefined;
    if (use) this.#button(this.btn_right, use[0], use[1]);
    else {
      this.btn_right.visible = false;
      Object.assign(this.btn_left, { left: undefined, horizontalCenter: 0 });
    }
    this.#pieces(config);
    const lock = config.moduleId ? Utils.UnlockMgr.checkPass(config.moduleId, false) : undefined;
    this.#limit(lock && !lock.allow ? (lock.ext?.tips ?? '').replace('解锁', '可使用') : '');
  }

  /** What the bag can do with it. */
  #useOf(config: EntityRow): [label: string, act: () => void] | undefined {
    const { code } = this.params;
    const open = (panel: 'CompoundPanel' | 'UsePropPanel') => () => {
      this.hide();
      PopUpManager.addPopUp({ obj: new (classByName(panel))({ code }) });
    };
    switch (Number(config.useType)) {
      case 1:
        return ['使用', open('UsePropPanel')];
      case 2:
        return ['合成', () => this.#compound(Number(config.effectEx), open('CompoundPanel'))];
      case 4:
        return [
          '使用',
          () => {
            MainJumpConfig.jumpTo(config.effectEx);
            this.hide();
          },
        ];
      case 0:
        return config.isSellable === 1 ? ['出售', () => this.#sell(config)] : undefined;
      default:
        return undefined;
    }
  }

  #compound(needed: number, openPanel: () => void): void {
    const { code } = this.params;
    const made = Math.floor(GameMVC.backpackPy.getItemNumByCode(code) / needed);
    if (!(made > 0)) return tell('所需碎片不足');
    if (made > 1) return openPanel();
    this.hide();
    void GameMVC.backpackPy.compound({ code, num: 1 });
  }

  #sell(config: EntityRow): void {
    const maxCount = GameMVC.backpackPy.getItemNumByCode(this.params.code);
    facade().showSubView('ShopyMediator', 'SHOP_SELL_NUM', {
      shopConfig: { name: config.name, info: config },
      maxCount,
    });
    this.hide();
  }

  /** Pieces of one hero lead to that hero. */
  #pieces(config: EntityRow): void {
    const made = Number(config.useType) === 2 ? readCell<number[][]>(config.effect) : [];
    const [type, code] = made[0] ?? [];
    if (made.length !== 1 || (type !== E.EEntityTypeHero && type !== E.EEntityTypePet)) return;
    this.img_tier_icon.source = GeneralConfig.getHeroJingyingTag(code!);
    this.gp_baseitem.onTap(() => {
      facade().showSubView('HeroMediator', 'HERO_DETAIL', { code });
      this.hide();
    });
  }

  #button(button: Button, label: string, act: () => void): void {
    button.label = label;
    button.onTap(act);
  }

  #removeButtons(): void {
    this.gp_btn.isPresent = false;
  }

  /** The reason why it can't be used yet stands in the place of the buttons. */
  #limit(text: string): void {
    this.lb_limit.text = text;
    this.gp_limit.isPresent = Boolean(text);
    this.gp_btn.isPresent = !text;
  }

  #fold(): void {
    this.gp_access.isPresent = !this.gp_access.isPresent;
  }

  #follow(): void {
    this.opperationParams = FOLLOWED;
    this.hide();
    // What this card was opened from is in the way too.
    PopUpManager.onDarkClick();
  }
}
registerClass('BaseItemDetailView', BaseItemDetailView);

interface Choice {
  id: number;
  reward: Triple;
  /** Absent where nothing can be chosen. */
  selected?: boolean;
  chooseCb: (id: number) => void;
}

class ChoseItem extends skinned('ChoseItemSkin', ItemRenderer)<Choice> {
  protected override childrenCreated(): void {
    this.checkBox.onTap(() => this.data.chooseCb(this.data.id));
  }

  protected override dataChanged(): void {
    const { reward, selected } = this.data;
    this.gp_baseitem.removeAll();
    this.gp_baseitem.add(BaseItemFactory.create({ reward }));
    this.checkBox.visible = selected !== undefined;
    this.checkBox.selected = Boolean(selected);
  }
}

/** A chest whose owner takes one of its contents. */
export class BaseItemChoseView extends skinned('BaseItemChoseViewSkin', BasePanel) {
  selectedId: number | undefined;

  constructor(private readonly params: { code: number; source?: number }) {
    super();
  }

  get #canChoose(): boolean {
    return this.params.source === BASEITEM_SOURCE.BACKPACK;
  }

  protected override childrenCreated(): void {
    this.btn_cancel.onTap(() => this.hide());
    this.btn_confirm.onTap(() => this.#confirm());
    if (!this.#canChoose) {
      this.btn_cancel.visible = false;
      Object.assign(this.btn_confirm, { right: undefined, horizontalCenter: 0 });
    }
    this.updateView();
  }

  override updateView(): void {
    super.updateView();
    this.list_item.show(
      ChoseItem,
      readTriples(Config.itemConfig()[this.params.code]?.effect).map(reward => ({
        id: reward[1],
        reward,
        ...(this.#canChoose && { selected: reward[1] === this.selectedId }),
        chooseCb: (id: number) => this.updateSelected(id),
      })),
    );
  }

  /** The same choice again takes it back. */
  updateSelected(id: number): void {
    this.selectedId = id === this.selectedId ? undefined : id;
    this.updateView();
  }

  async #confirm(): Promise<void> {
    if (!this.#canChoose) return this.hide();
    if (!this.selectedId) return tell('请选择一份奖励');
    if (await GameMVC.backpackPy.UseProp(this.params.code, 1, this.selectedId)) this.hide();
  }
}
registerClass('BaseItemChoseView', BaseItemChoseView);
