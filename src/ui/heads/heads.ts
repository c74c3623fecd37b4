/*
 * Shows the heads of players and guilds from plain records. Names in a record are looked up among
 * the game's pictures; in PlayerHead a web address is loaded only if its host is listed in the
 * channel's settings. Portraits and effects arrive later, so PlayerHead counts its updates and
 * drops whatever belongs to an earlier one. PlayerHead and GuildHead are pooled: the reset hook
 * must clear what the next owner should not inherit.
 */
import { facade } from '../../app/AppFacade.ts';
import type { EffectDisplay } from '../../app/effects.ts';
import { pooledFactory, type Pooled } from '../../app/pools.ts';
import { ResourceUtils } from '../../app/ResourceUtils.ts';
import { Utils } from '../../app/Utils.ts';
import { Config, constant } from '../../data/Config.ts';
import { EPropType } from '../../data/enums/economy.ts';
import { GeneralConfig } from '../../app/GeneralConfig.ts';
import { registerClass } from '../../engine/classes.ts';
import type { Picture } from '../../engine/display/Picture.ts';
import { resources } from '../../engine/resources.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';

export interface HeadRecord {
  /** Absent or empty: the default frame. */
  frame?: string | undefined;
  /**
   * 0 or absent hides the level.
   */
  level?: number | undefined;
  /** A web address or the name of a picture. */
  avatar?: string | undefined;
  /** 3: a frame without a portrait. */
  subType?: number;
  /**
   * If set and not 0, it alone decides whether the head shines.
   */
  initStar?: number;
  vipLevel?: number | undefined;
}

export interface HeadParams {
  vo?: HeadRecord | undefined;
  /** Without a record: a picture. */
  fixedHead?: string;
  /**
   * Hides the level even if the record has one.
   */
  ignoreLevel?: boolean;
  showTag?: boolean;
  tapEvent?: (() => void) | undefined;
  effect?: boolean;
}

const FRAME_ONLY = 3;
const GLOW = 'common_yingxiongtouxiangkuang';

/**
 * May be undefined, which lets callers chain a default with ??.
 */
const pictureOf = (name: string): string | undefined =>
  ResourceUtils.known(GeneralConfig.getGuajiImg(name)[1]);
const fallback = (key: 'DefaultFrame' | 'DefaultAvatar'): string => constant(key)?.[0] ?? '';

/** Portraits of the platforms' players: the channel names their hosts. */
function isPortrait(avatar: string): boolean {
  // A channel that names no hosts allows no web portraits.
  const hosts: readonly string[] = Utils.agentConfig.other?.portraitHosts ?? [];
  const host = /^https:\/\/([\w.-]+)\//.exec(avatar)?.[1];
  return host !== undefined && hosts.includes(host);
}

/** Avatars of strong heroes, of skins and of items shine. */
function shines({ initStar, avatar }: HeadRecord): boolean {
  // 9 ends here with false, without a look at the avatar; 0 or absent falls through to the tables.
  if (initStar) return initStar >= 10;
  // Only the first hero with this avatar is examined; if it has fewer than 10 stars, skins and
  // items are still tried.
  const hero = Object.values(Config.allHeroConfig()).find(row => row.avatar === avatar);
  if (hero && hero.initStar >= 10) return true;
  if (Object.values(Config.getHeroDermaConfig()).some(row => row.avatar === avatar)) return true;
  return Object.values(Config.itemConfig()).some(
    row => row.icon === avatar && row.effectEx && row.type === EPropType.EPropTypeAvatar,
  );
}

/** A portrait in its frame. */
export class PlayerHead extends skinned('PlayerHeadSkin', Component) implements Pooled<HeadParams> {
  #tap: (() => void) | undefined;
  /** Which update the pictures on their way belong to. */
  #update = 0;

  constructor() {
    super();
    this.createParts();
    // The head takes the tap as a whole, not its parts.
    this.touchChildren = false;
    // Registered once and reads #tap at tap time, so changing the callback needs no new listener.
    this.onTap(() => this.#tap?.());
  }

  addTapEvent(callback: (() => void) | undefined): void {
    this.#tap = callback;
  }

  updateData({ vo, fixedHead, ignoreLevel, showTag = false, tapEvent, effect }: HeadParams): void {
    // Comes first, so pictures and effects still loading for the former record are ignored when
    // they arrive.
    this.#update++;
    this.gp_effect.removeAll();
    this.gp_effect1.removeAll();
    this.blb_level.visible = Boolean(vo?.level) && !ignoreLevel;
    this.blb_level.text = String(vo?.level ?? '');
    this.img_icon.visible = Boolean(vo || fixedHead);
    // The record's frame, else the default one; with only a fixedHead there is no frame.
    this.img_frame.source = vo && (pictureOf(vo.frame ?? '') ?? pictureOf(fallback('DefaultFrame')));
    if (vo) this.#portrait(vo);
    else this.img_icon.source = fixedHead && ResourceUtils.png(fixedHead);
    // A frame is animated only if resources of its name exist.
    if (vo?.frame) this.#play(`${vo.frame}`, this.gp_effect1, resources.has(`${vo.frame}_texture_json`));
    this.img_tag.visible = showTag;
    // Without a tapEvent the earlier callback stays; reset removes it.
    if (tapEvent) this.addTapEvent(tapEvent);
    if (effect && vo) this.#play(GLOW, this.gp_effect, shines(vo));
  }

  reset(): void {
    // Loads still under way must not fill a head that lies in the pool or has a new owner.
    this.#update++;
    this.#tap = undefined;
    this.touchEnabled = true;
    this.img_tag.visible = this.blb_level.visible = this.img_icon.visible = false;
    this.img_icon.source = this.img_frame.source = undefined;
    this.gp_effect.removeAll();
    this.gp_effect1.removeAll();
  }

  onOPComeBack(params: HeadParams | undefined): void {
    if (params) this.updateData(params);
  }

  onOPReset(): void {
    this.reset();
  }

  #portrait({ avatar, subType }: HeadRecord): void {
    if (subType === FRAME_ONLY) return void (this.img_icon.source = undefined);
    const standard = `${fallback('DefaultAvatar')}_png`;
    // Anything that is not an accepted web address is treated as a picture name, so a refused
    // address ends at the default avatar.
    if (!avatar || !isPortrait(avatar)) {
      this.img_icon.source = pictureOf(avatar ?? '') ?? standard;
      return;
    }
    const update = this.#update;
    const show = (picture: Picture | string) => {
      // Another player may sit in this head by now.
      if (update === this.#update) this.img_icon.source = picture;
    };
    // A failed load shows the default avatar, under the same check for a newer update.
    resources.loadUrl(avatar, show, () => show(standard), 'portrait');
  }

  #play(name: string, parent: typeof this.gp_effect, wanted: boolean): void {
    if (!wanted) return;
    const update = this.#update;
    Utils.DragonBoneTools.create(name, (display: EffectDisplay) => {
      // An effect that comes too late, or finds the head off the stage, is disposed of here
      // because no parent will hold it.
      if (update !== this.#update || !this.stage) return display.dispose();
      display.animation.play(undefined, 0);
      parent.add(display);
    });
  }
}
registerClass('PlayerHead', PlayerHead);

/** A portrait with the VIP level below it. */
export class VipPlayerHead extends skinned('VipPlayerHeadSkin', Component) {
  #tap: (() => void) | undefined;

  constructor() {
    super();
    this.createParts();
    this.onTap(() => this.#tap?.());
  }

  /**
   * Reads only these three parameters. The avatar is used as a picture name, not as a web address,
   * and an absent tapEvent removes the earlier one.
   */
  updateData({ vo, showTag = false, tapEvent }: HeadParams): void {
    this.blb_level.visible = Boolean(vo?.level);
    this.blb_level.text = String(vo?.level ?? '');
    this.img_icon.visible = Boolean(vo);
    if (vo) {
      this.img_icon.source = ResourceUtils.png(vo.avatar);
      // A record without a VIP level shows VIP0.
      this.vipLevel.text = `VIP${vo.vipLevel ?? 0}`;
      this.vipLevel.visible = this.btn_btn.visible = true;
    }
    this.img_tag.visible = showTag;
    this.#tap = tapEvent;
  }
}
registerClass('VipPlayerHead', VipPlayerHead);

interface GuildParams {
  vo?: { avatar?: string | undefined; level?: number | undefined; id?: number | undefined } | undefined;
  icon?: string;
  tapEvent?: () => void;
}

/** A guild's emblem. A tap opens its card. */
export class GuildHead extends skinned('GuildHeadSkin', Component) implements Pooled<GuildParams> {
  /**
   * Kept whole, so that a tap acts on the latest update.
   */
  #params: GuildParams = {};

  constructor() {
    super();
    this.createParts();
    this.onTap(() => {
      const { tapEvent, vo } = this.#params;
      // A given tapEvent replaces the card; with neither it nor a record, a tap does nothing.
      if (tapEvent) tapEvent();
      else if (vo) facade().showSubView('GuildMediator', 'INFO', vo);
    });
  }

  updateData(params: GuildParams): void {
    this.#params = params;
    // An emblem from a record has to pass the lookup of known pictures; icon comes from the
    // calling code and is used as it is.
    this.img_icon.source = params.vo ? ResourceUtils.known(params.vo.avatar) : params.icon;
    this.lb_level.text = String(params.vo?.level ?? '');
    this.gp_level.visible = Boolean(params.vo?.level);
  }

  onOPComeBack(params: GuildParams | undefined): void {
    if (params) this.updateData(params);
  }

  onOPReset(): void {
    // Also disarms the tap, as both the callback and the guild are gone.
    this.#params = {};
    this.img_icon.source = undefined;
  }
}
registerClass('GuildHead', GuildHead);

/**
 * The string is the name under which the class is registered above.
 */
export const PlayerHeadFactory = pooledFactory<PlayerHead, HeadParams>('PlayerHead');
export const GuildHeadFactory = pooledFactory<GuildHead, GuildParams>('GuildHead');
