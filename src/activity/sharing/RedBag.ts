import { GameMVC } from '../../app/GameMVC.ts';
import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';

interface Contents {
  /** Who has sent it. */
  playerId: number | undefined;
  isOpened?: boolean | undefined;
  /** As far as it is known before it is opened. */
  diamonds?: number | undefined;
}

/** Portraits seldom change, and lists ask for many. */
const KEPT = 600;

/** A red bag with the one who has sent it. */
export class RedBag extends skinned('ActivityFriendShareIRedItem', Component) {
  #playerId: number | undefined;

  constructor() {
    super();
    this.createParts();
  }

  /** Done when the sender is shown, or can't be. */
  async update({ playerId = 0, isOpened = false, diamonds }: Contents): Promise<void> {
    this.img_bag.source = isOpened ? 'yqyl_img_hongbao02_png' : 'yqyl_img_hongbao01_png';
    this.gp_get.visible = diamonds !== undefined;
    this.lb_num.text = diamonds;
    if (this.#playerId === playerId) return;
    this.#playerId = playerId;
    this.lb_name.text = '';
    this.playerhead.updateData({});
    const found = await GameMVC.playerPy.publicBaseInfos.get(playerId, KEPT);
    const sender = found?.baseInfo;
    // The cell may hold another player's bag by now.
    if (!sender || this.#playerId !== playerId) return;
    this.lb_name.text = sender.name;
    this.playerhead.updateData({ vo: sender });
  }
}
registerClass('RedBag', RedBag);
