import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { oneAtATime } from '../../app/oneAtATime.ts';
import { tell } from '../../app/tell.ts';
import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { isTaken, openPage, showGift } from './gifts.ts';

// What players find who come by one of the platform's entrances.

const entrances: Record<string, readonly [gift: number, picture: string]> = {
  PC: [2401, 'wanba_img_dengluyouli_png'],
  xinYueClub: [2402, 'wanba_img_xinyuetequan_png'],
  huangzuan: [2403, 'wanba_img_qqhuangzuantequan_png'],
  QQVip: [2404, 'wanba_img_qqhuiyuantequan_png'],
};

/** A gift for everybody who comes by the entrance. */
export class QQCommonGiftView extends skinned('QQCommonGiftSKin', BasePanel) {
  readonly #gift: number;
  readonly #picture: string;

  constructor({ type }: { type: string }) {
    super();
    const [gift, picture] = entrances[type] ?? entrances.PC!;
    this.#gift = gift;
    this.#picture = picture;
  }

  protected override childrenCreated(): void {
    this.img_bg.source = this.#picture;
    this.btn_get.onTap(oneAtATime(() => this.#claim()));
    this.#draw();
  }

  #draw(): void {
    const isOver = isTaken(this.#gift);
    showGift(this.gp_rewards, this.#gift);
    this.btn_get.label = isOver ? '已领取' : '领取';
    this.btn_get.enabled = !isOver;
  }

  async #claim(): Promise<void> {
    if (isTaken(this.#gift)) return tell('已领取过，明天再来领吧！');
    const cb = () => this.stage && this.#draw();
    await GameMVC.activityPy.platform.getGiftRewardFormServer({ giftId: this.#gift, cb });
  }
}
registerClass('QQCommonGiftView', QQCommonGiftView);

const CLUB_GIFT = 2402;

/** The club's gift, and its page. */
export class XinyueCLubView extends skinned('XinyueClubSkin', BasePanel) {
  protected override childrenCreated(): void {
    this.btn_btn_1.onTap(
      oneAtATime(() =>
        GameMVC.activityPy.platform.getGiftRewardFormServer({
          giftId: CLUB_GIFT,
          cb: () => this.stage && this.#draw(),
        }),
      ),
    );
    this.btn_btn_2.onTap(() => openPage('xinyueUrl'));
    showGift(this.gp_rewards1, CLUB_GIFT);
    this.#draw();
  }

  #draw(): void {
    this.btn_got.visible = isTaken(CLUB_GIFT);
    this.btn_btn_1.visible = !this.btn_got.visible;
  }
}
registerClass('XinyueCLubView', XinyueCLubView);

/** Leads to the platform's offers. */
export class QQLiveView extends skinned('QQLiveSkin', BasePanel) {
  constructor(private readonly params: { cb?: () => void } = {}) {
    super();
  }

  protected override childrenCreated(): void {
    this.btn_jump.onTap(() => openPage('tengxunUrl'));
  }

  /** The tutorial may wait for it. */
  override onDestroy(): void {
    this.params.cb?.();
  }
}
registerClass('QQLiveView', QQLiveView);
