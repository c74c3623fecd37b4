import { ITEM_TYPE } from '../../data/enums/economy.ts';
import { BasePanel, BaseTab } from '../../app/BaseFull.ts';
import { facade, notify } from '../../app/AppFacade.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { NT } from '../../app/NT.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { clock } from '../../engine/clock.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import type { Label } from '../../engine/text/Label.ts';
import type { Nothing } from '../../ui/frames/frames.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import type { List } from '../../engine/ui/List.ts';
import type { Scroller } from '../../engine/ui/Scroller.ts';
import { dotTabs } from '../../ui/frames/tabDots.ts';
import { BaseItem } from '../../ui/items/BaseItem.ts';
import { ChipCell } from '../../ui/items/choices.ts';
import { arrange, bagTabs, iconOf, spiritTab, type BagTab, type Chip, type Thing } from './tabs.ts';

/** A thing of the bag; pieces show how many are still missing. */
class BackpackUI_Item extends skinned('BackpackUI_ItemSkin', ItemRenderer)<{
  type: number;
  info: Thing;
}> {
  readonly baseItem = new BaseItem();

  protected override childrenCreated(): void {
    this.gp_item.add(this.baseItem);
  }

  override dataChanged(): void {
    const { type, info } = this.data;
    const isChip = type === ITEM_TYPE.CHIP;
    this.baseItem.updateData(iconOf(type, info));
    // The list answers for heroes: it knows who comes next.
    this.baseItem.touchEnabled = type !== ITEM_TYPE.HERO;
    this.pb.visible = isChip;
    if (!isChip) return;
    // There may be more than are needed.
    this.pb.labelFunction = () => `${info.num}/${info.requestNum}`;
    Object.assign(this.pb, { maximum: info.requestNum, value: info.num });
  }
}

interface Parts {
  list_chips: List;
  list_things: List;
  scl: Scroller;
  lb_capacity: Label;
  lb_empty: Nothing;
}

/** One tab's things with their chips; the bag and the panel of spirits show them alike. */
class Shelf {
  tab!: BagTab;
  #chip: Chip | undefined;
  shown: readonly Thing[] = [];

  constructor(private readonly parts: Parts) {
    parts.list_chips.onItemTap(({ chip }: { chip: Chip }) => {
      this.#chip = chip === this.#chip ? undefined : chip;
      this.#toTop();
      this.update();
    });
  }

  open(tab: BagTab): void {
    this.tab = tab;
    this.#chip = undefined;
    this.#toTop();
    this.update();
  }

  update(): void {
    const { list_chips, list_things, lb_capacity, lb_empty } = this.parts;
    const { type, desc, chips } = this.tab;
    const all = this.tab.getAllInfo();
    this.shown = arrange(this.tab, all, this.#chip);
    list_chips.show(
      ChipCell,
      chips.map(chip => ({ chip, chosen: chip === this.#chip })),
    );
    list_things.show(
      BackpackUI_Item,
      this.shown.map(info => ({ type, info })),
    );
    lb_empty.text = this.shown.length ? '' : `还没有${desc}`;
    const { vipLevel } = GameMVC.playerPy.playerInfoVO.playerVip;
    const room = Config.VIPConfig(true)[vipLevel]?.maxBagSize ?? 0;
    lb_capacity.text = `容量 ${all.length}/${room}`;
    clock.nextFrame(() => notify(CN.GUIDE_CHECK_CUR_STEP));
  }

  #toTop(): void {
    this.parts.scl.stop();
    this.parts.list_things.scrollY = 0;
  }
}

/** What the player owns, by kind. */
export class BackpackUI extends skinned('BackpackUISkin', BaseTab)<{ type?: number }> {
  #shelf!: Shelf;

  get curTab(): number {
    return this.tabbar_type.selectedIndex;
  }

  protected override childrenCreated(): void {
    this.#shelf = new Shelf(this);
    this.tabbar_type.dataProvider = bagTabs.map(({ desc }) => desc);
    this.tabbar_type.onItemTap((_tab, index) => {
      if (index === this.#shelf.tab.type) return;
      Utils.SoundManager.playSound('sound_beibaohuanye_mp3');
      this.#open(index);
    });
    this.list_things.onItemTap(({ type, info }: { type: number; info: Thing }) => {
      if (type !== ITEM_TYPE.HERO) return;
      const allUuids = this.#shelf.shown.map(({ uuid }) => uuid);
      facade().showSubView('HeroMediator', 'HERO_QUICK_TRAIN', { uuid: info.uuid, allUuids });
    });
    this.btn_handbook.onTap(() => {
      this.scl.visible = false;
      const closeCB = () => (this.scl.visible = true);
      if (facade().retrieveMediator('HandBookMediator'))
        facade().showSubView('HandBookMediator', 'MAIN', { type: this.curTab, closeCB });
      else {
        closeCB();
        tell('敬请期待');
      }
    });
    const dots = bagTabs.map(({ type }) => (type === ITEM_TYPE.CHIP ? NT.BACKPACK_CHIP : undefined));
    dotTabs(this, this.tabbar_type, dots);
    this.#open(ITEM_TYPE.HERO);
  }

  /** The tab and its chip stay, unless another tab is asked for. */
  override updateView({ type }: { type?: number } = {}): void {
    if (type !== undefined && type !== this.#shelf.tab.type) this.#open(type);
    else this.#shelf.update();
    super.updateView();
  }

  #open(type: number): void {
    const tab = bagTabs[type]!;
    this.tabbar_type.selectedIndex = type;
    this.btn_handbook.visible = Boolean(tab.hasHankBook);
    this.lb_capacity.right = tab.hasHankBook ? 106 : 0;
    this.#shelf.open(tab);
  }
}

/** The spirits of heroes. */
export class BackpackPanel extends skinned('BackpackPanelSkin', BasePanel) {
  #shelf!: Shelf;

  protected override childrenCreated(): void {
    this.commonDaTanKuang.title = spiritTab.desc;
    this.#shelf = new Shelf(this);
    this.#shelf.tab = spiritTab;
    this.btn_decompose.onTap(() => {
      this.scl.visible = !MainJumpConfig.jumpTo(MODULE.DecomposeHeroSpirit);
    });
  }

  override updateView(): void {
    super.updateView();
    this.#shelf.update();
  }

  showList(): void {
    this.scl.visible = true;
    this.#shelf.update();
  }
}
