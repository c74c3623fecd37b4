import { facade } from '../app/AppFacade.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { ObjectPoolMgr, pooledFactory, type Pooled } from '../app/pools.ts';
import { ResourceUtils } from '../app/ResourceUtils.ts';
import { Utils } from '../app/Utils.ts';
import { constant } from '../data/Config.ts';
import { MODULE } from '../data/enums/MODULE.ts';
import type { SWchessPlayerVO } from '../data/vo/chess.ts';
import { registerClass } from '../engine/classes.ts';
import { clock } from '../engine/clock.ts';
import { skinned } from '../engine/skin/skinned.ts';
import { Component } from '../engine/ui/Component.ts';
import { RANK_TYPE } from '../ui/ranks/tiers.ts';

/** Row of the broadcasts with the words of an invitation. */
const INVITATION = 40;
const HURT_TIME = 2000;

interface HeadData {
  vo?: { avatar?: string | undefined } | undefined;
  /** An empty seat offers to invite somebody. */
  emptyCanInvite?: boolean;
  tapEvent?: (() => void) | undefined;
}

/** A player's portrait, or an empty seat. */
export class ZzqPlayerHead extends skinned('ZzqPlayerHeadSkin', Component) implements Pooled<HeadData> {
  vo: HeadData['vo'];
  #tap: (() => void) | undefined;

  constructor() {
    super();
    this.createParts();
    this.touchChildren = false;
    this.onTap(() => {
      if (this.#tap) this.#tap();
      else if (this.img_canInvite.visible) invite();
    });
  }

  updateData({ vo, emptyCanInvite = false, tapEvent }: HeadData): void {
    this.vo = vo;
    this.#tap = tapEvent;
    const avatar = vo?.avatar || constant('DefaultAvatar')?.[0];
    this.img_icon.source = vo && ResourceUtils.png(avatar);
    this.img_empty.visible = !vo;
    this.img_canInvite.visible = emptyCanInvite;
  }

  switchCanInviteStatus(on: boolean): void {
    this.img_canInvite.visible = on && !this.vo;
  }

  onOPComeBack(data: HeadData | undefined): void {
    if (data) this.updateData(data);
  }

  onOPReset(): void {
    this.updateData({});
  }
}
registerClass('ZzqPlayerHead', ZzqPlayerHead);

export const ZzqPlayerHeadFactory = {
  ...pooledFactory<ZzqPlayerHead, HeadData>('ZzqPlayerHead'),
  clear: () => ObjectPoolMgr.clearClass('ZzqPlayerHead'),
};

const invite = () =>
  GameMVC.friendMed.inviteFriends({
    moduleId: MODULE.Wchess,
    words: INVITATION,
    link: '<<点击加入',
    id: GameMVC.zzqPy.curRoomInfo?.id,
  });

/** A player beside the board: tier, level and what is left of the life. */
export class ZzqChessPlayerHead extends skinned('ZzqChessPlayerHeadSkin', Component) {
  #hurt: number | undefined;

  constructor(
    public vo: SWchessPlayerVO,
    myUuid: string,
  ) {
    super();
    this.createParts();
    this.tier.update(RANK_TYPE.ZZQ, vo.grade);
    this.img_my.visible = vo.uuid === myUuid;
    this.pb_hp.value = vo.life;
    this.updateData(vo);
    this.onTap(() => {
      if (this.vo.uuid !== myUuid) facade().showSubView('ZzqMediator', 'PLAYERINFO', { vo: this.vo });
    });
  }

  updateData(vo: SWchessPlayerVO): void {
    this.vo = vo;
    this.head.updateData({ vo });
    this.lb_name.text = vo.name;
    this.blb_level.text = String(vo.level);
    // A blow may be harder than what is left; who has fallen takes no more.
    const left = this.pb_hp.value;
    if (left > 0 && vo.life < left) this.#showHurt(left - vo.life);
    this.pb_hp.value = vo.life;
  }

  #showHurt(lost: number): void {
    void Utils.DragonBoneTools.playOnce({
      effectName: 'common_zhuahen',
      parent: this.gp_daoguang,
      x: 0,
      y: 0,
    });
    this.blb_blood.text = `-${lost}`;
    clock.clearTimeout(this.#hurt);
    this.#hurt = clock.setTimeout(() => (this.blb_blood.text = ''), HURT_TIME);
  }
}
