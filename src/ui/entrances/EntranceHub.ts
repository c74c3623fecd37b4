import { notify } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { CN } from '../../app/CN.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { Utils } from '../../app/Utils.ts';
import type { UnlockResult } from '../../app/UnlockMgr.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';

/** How a mode stands that is not always open. */
export interface EntranceState {
  text?: string;
  countdown?: { label: string; seconds: number };
  /** Grey, though players may look at it. */
  isQuiet?: boolean;
  /** Grey, and nobody gets in. */
  isShut?: boolean;
}

export interface Entrance {
  module: number;
  /** Its picture. */
  banner: string;
  /** What it brings. */
  text?: string;
  notice?: number;
  shopType?: number;
  /** Asked every second. */
  state?: () => EntranceState;
  editTeams?: () => void;
}

interface Row {
  entrance: Entrance;
  hub: EntranceHub;
}

const HEIGHT = 179;
const GAP = 10;
/** Of the red dot, in parts of the row. */
const DOT = { percentX: 554 / 578, percentY: 0 };

class EntranceItem extends skinned('EntranceView_ListItem', ItemRenderer)<Row> {
  protected override childrenCreated(): void {
    const { entrance, hub } = this.data;
    this.gp_touch.onTap(() => hub.enter(entrance));
    this.btn_shop.onTap(() => notify(CN.SHOP_OPEN_BY_TYPE, { shopType: entrance.shopType! }));
    this.btn_team.onTap(() => entrance.editTeams?.());
    NoticeManager.addNoticeListener(entrance.notice, this.img_bg, hub, DOT);
  }

  protected override dataChanged(): void {
    const { banner, shopType, editTeams } = this.data.entrance;
    this.img_bg.source = banner;
    this.btn_shop.isPresent = Boolean(shopType);
    this.btn_team.isPresent = Boolean(editTeams);
    this.showState();
  }

  /** Modes open and close by themselves. A tap on a locked one is answered by the router. */
  showState(): void {
    const { entrance, hub } = this.data;
    const unlock = Utils.UnlockMgr.checkPass(entrance.module, false);
    const { text, countdown, isQuiet, isShut }: EntranceState = unlock.allow
      ? { text: entrance.text, ...entrance.state?.() }
      : { text: hub.lockText(unlock), isQuiet: true };
    this.state = unlock.allow ? '' : 'locked';
    this.lb_unlock.text = countdown ? '' : text;
    this.gp_time.isPresent = Boolean(countdown);
    this.lb_miaoshu.text = countdown?.label;
    this.blb_time.text = countdown && Utils.TimerManager.getFormatBySecond1(countdown.seconds);
    this.gp_touch.touchEnabled = !isShut;
    UIActionManager.setAbsGrey(this.gp_bg, Boolean(isQuiet || isShut));
  }
}

/** Several modes behind one building of the city. */
export abstract class EntranceHub extends skinned('PvpEntranceViewSkin', BasePanel) {
  protected override _popActionType = 5;
  protected override _removeActionType = 6;
  /** Its name, as a picture. */
  protected abstract readonly title: string;
  protected abstract readonly entrances: readonly Entrance[];

  protected override childrenCreated(): void {
    Utils.SoundManager.playSound('sound_view_close_mp3');
    this.img_title.source = this.title;
    this.repeat(1000, () => {
      for (const row of this.list_entrances.shownCells as EntranceItem[]) row.showState();
    });
  }

  override updateView(): void {
    super.updateView();
    const { length } = this.entrances;
    this.gp_root.height = HEIGHT * length + GAP * (length - 1);
    this.list_entrances.show(
      EntranceItem,
      this.entrances.map((entrance): Row => ({ entrance, hub: this })),
    );
  }

  /** Refused, the player stays here. */
  enter({ module }: Entrance): void {
    if (MainJumpConfig.jumpTo(module)) this.hide();
  }

  lockText({ ext }: UnlockResult): string | undefined {
    return ext?.tips?.replace('解锁', '开启');
  }
}
