import { facade } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { BaseMediator } from '../../app/BaseMediator.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { ResourceUtils } from '../../app/ResourceUtils.ts';
import { Utils } from '../../app/Utils.ts';
import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import type { Row } from '../../data/tables.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { BaseItemDetailView } from '../../ui/items/detail.ts';

class StrongItem extends skinned('StrongItemSkin', ItemRenderer)<Row<'t_how_to_strong'>> {
  protected override childrenCreated(): void {
    this.btn_go.onTap(() => this.#go());
  }

  protected override dataChanged(): void {
    const { icon, title, desc } = this.data;
    this.img_icon.source = ResourceUtils.png(icon);
    this.lb_info.text = title;
    this.lb_content.text = desc;
  }

  #go(): void {
    const { source, moduleId } = this.data;
    const close = () => facade().hideSubView('StrongMediator', 'MAIN');
    if (!source) {
      MainJumpConfig.jumpTo(moduleId);
      return close();
    }
    const [type = 0, code = 0] = readCell(source);
    const detail = new BaseItemDetailView({ type, code, showAccessNow: true });
    // The player went to one of the thing's sources.
    PopUpManager.addPopUp({ obj: detail, closeCB: followed => followed && close() });
  }
}

/** Where to get what makes a player stronger. */
export class StrongUI extends skinned('StrongUISkin', BasePanel) {
  #index = 0;

  protected override childrenCreated(): void {
    this.tabbar.dataProvider = ['金币', '钻石', '资源', '战力'];
    this.tabbar.onItemTap((_tab, itemIndex) => this.onBarItemTap({ itemIndex }));
    this.onBarItemTap({ itemIndex: 0 });
  }

  onBarItemTap({ itemIndex }: { itemIndex: number }): void {
    if (itemIndex !== this.#index) Utils.SoundManager.playSound('sound_beibaohuanye_mp3');
    this.#index = itemIndex;
    this.list_ways.scrollY = 0;
    this.list_ways.show(
      StrongItem,
      Object.values(Config.strongConfig()).filter(({ subType }) => Number(subType) === itemIndex + 1),
    );
  }
}

export class StrongMediator extends BaseMediator {
  static readonly N = 'StrongMediator';
  static readonly SV = { MAIN: 1 } as const;
  static readonly VIEWS = {
    MAIN: StrongUI,
  };

  constructor() {
    super(StrongMediator.N);
    MainJumpConfig.registerViews(MODULE.Stronger, StrongMediator, 'MAIN');
  }
}
