import type { EffectDisplay } from '../../app/effects.ts';
import { MovieClipTools } from '../../app/effects.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { Utils } from '../../app/Utils.ts';
import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { GeneralConfig } from '../../app/GeneralConfig.ts';
import type { EventVO } from '../../data/vo/maps.ts';
import { classByName } from '../../engine/classes.ts';
import { Group } from '../../engine/display/Group.ts';
import { Label } from '../../engine/text/Label.ts';
import { Tween } from '../../engine/tween.ts';
import { Image } from '../../engine/ui/Image.ts';
import type { BaseView } from '../../app/BaseView.ts';
import { serverTime } from '../../data/calendar.ts';
import { colors } from '../../data/display/colors.ts';
import { HeroDynamicModel } from '../../ui/models/HeroDynamicModel.ts';
import { MapObj, RANK, type MapHost } from './MapObj.ts';
import type { Tile } from './terrain.ts';

/** Entering the tile of a thing is so dear that a way leads around it wherever there is another. */
export const DEAR = 100_000;
/** A sign in the ground: hardly in the way. */
export const CHEAP = 100;
/** Nobody can stand there. */
export const BLOCKED = 0;

/** Where pictures stand in the box of their tile: a little before its middle. */
const FOOT = 22;
const MODEL_SCALE = 0.32;
const SHADOWS = ['', '', 'lan', 'hong'] as const;
const FADE = 500;

type Run = (() => void) | undefined;

const kindOf = ({ type, fadeType, eventId }: EventVO): string => `${type ?? fadeType} ${eventId}`;

/** Something on the map that does something when the player comes to it. Each kind draws and triggers itself. */
export class EventPoint extends MapObj {
  /** One tap opens one thing: seconds of server time between two triggers, anywhere. */
  static readonly TriggerCD = 2;
  static lastTriggerTime = 0;

  /** Price of entering its tile. */
  aStarCost = BLOCKED;
  /** Else walks go past it. */
  canTrigger = true;
  /** Picture and model, in the size that the tables give. */
  protected readonly gp_foot = new Group();
  protected readonly img_icon = new Image();
  readonly #kind: string;
  #shadow: Image | undefined;
  #model: HeroDynamicModel | undefined;
  #figure: EffectDisplay | undefined;
  #plate: Group | undefined;
  #isNear = true;
  #isMapMoving = false;
  #isFrozen = false;

  constructor(
    map: MapHost,
    readonly vo: EventVO,
  ) {
    super(map, RANK.POINT);
    this.#kind = kindOf(vo);
    // The map listens for it.
    this.touchEnabled = true;
    this.touchChildren = false;
    const { width, height } = this;
    Object.assign(this.gp_foot, { width, height, anchorX: width / 2, anchorY: height - FOOT });
    Object.assign(this.gp_foot, { x: width / 2, y: height - FOOT });
    this.add(this.gp_foot);
    this.gp_foot.add(Object.assign(this.img_icon, { horizontalCenter: 0, bottom: FOOT, pixelHit: true }));
  }

  override get visible(): boolean {
    return super.visible;
  }
  override set visible(visible: boolean) {
    super.visible = visible;
    this.#rest();
  }

  /** False when its record tells of something else by now. */
  isFor(vo: EventVO): boolean {
    return vo === this.vo && kindOf(vo) === this.#kind;
  }

  /** Draws what has changed in its record. */
  updateData(): void {
    const { vo } = this;
    if (!vo.isDirty) return;
    vo.iAmClean();
    this.setTilePos(vo.position as Tile);
    const { scaleX, scaleY } = vo.description ?? {};
    if (vo.description)
      Object.assign(this.gp_foot, { scaleX: (scaleX || 100) / 100, scaleY: (scaleY || 100) / 100 });
    this.onDataChange();
  }

  protected onDataChange(): void {}

  /** A grey thing that doesn't move. */
  protected set isFrozen(isFrozen: boolean) {
    this.#isFrozen = isFrozen;
    UIActionManager.setAbsGrey(this.gp_foot, isFrozen);
    this.#rest();
  }

  /** What happens when the player has come; `cancel` runs if nothing does. */
  onTrigger(done?: () => void, _cancel?: () => void): void {
    done?.();
  }

  /** False for things that are settled. */
  checkNotice(): boolean {
    return true;
  }

  onMapMoving(isMoving: boolean): void {
    this.#isMapMoving = isMoving;
    this.#rest();
  }

  /** The map went behind another screen, or came back. */
  onMapSwitch(isShown: boolean): void {
    this.#pause(!isShown || !this.visible);
  }

  /** Things that are far away vanish. */
  showNear(isNear: boolean): void {
    if (isNear === this.#isNear) return;
    this.#isNear = isNear;
    Tween.removeTweens(this);
    Tween.get<EventPoint>(this).to({ alpha: Number(isNear) }, FADE);
  }

  protected checkTriggerCD(): boolean {
    const now = serverTime();
    if (now <= EventPoint.lastTriggerTime + EventPoint.TriggerCD) {
      console.log('【RiskEP】：', '事件重复点击');
      return false;
    }
    EventPoint.lastTriggerTime = now;
    return true;
  }

  /** Somebody says something first, or not. */
  protected handleStory(done: Run): void {
    const [storyId] = readCell<number[]>(Config.riskEvent()[this.vo.eventId]?.story);
    if (!storyId) return done?.();
    const Story = classByName<BaseView>('StoryView2');
    PopUpManager.addPopUp({ obj: new Story({ storyId, cb: done }), clickDarkClose: false });
  }

  // ---- Its looks

  /** The picture of the tables: an image or a figure. False if they name none. */
  protected makeDefaultIcon(): boolean {
    const icon = this.vo.description?.icon;
    if (icon) this.showPicture(icon);
    return Boolean(icon);
  }

  protected showPicture(name: string): void {
    const [kind, picture] = GeneralConfig.getGuajiImg(name);
    if (kind === 1) this.img_icon.source = picture;
    else this.showModel(picture);
  }

  /** Somebody who stands there. */
  protected showModel(model: string | undefined, scale = MODEL_SCALE): HeroDynamicModel {
    if (this.#model && this.#model.data?.model === model) return this.#model;
    this.#model?.parent?.removeSelf();
    const figure = (this.#model = new HeroDynamicModel({ model, isStatic: true }));
    // A figure's box is much wider than itself: it would catch taps on the ground beside it.
    const body = Object.assign(new Group(), { width: 90, height: 120, horizontalCenter: 0, bottom: FOOT });
    Object.assign(figure, { scaleX: scale, scaleY: scale, horizontalCenter: 0, bottom: 0 });
    figure.touchEnabled = false;
    body.add(figure);
    this.gp_foot.add(body);
    figure.onArmatureLoadCB = display => {
      this.#figure = display;
      this.#rest();
    };
    return figure;
  }

  /** The stronger somebody is, the more their shadow tells it. */
  protected showShadow(difficulty = 0, scale = 0.6): void {
    const source = `_guaji_m_json.yingxion_img_touying${SHADOWS[difficulty] ?? ''}`;
    const place = { horizontalCenter: 0, bottom: FOOT - 20 * scale, scaleX: scale, scaleY: scale };
    const shadow = (this.#shadow ??= this.gp_foot.add(new Image(), 0));
    Object.assign(shadow, place, { source, touchEnabled: false });
  }

  /** A sign above its head, by name: the same one is there once. */
  protected showSign(name: string, source: string | undefined, bottom: number, scale = 1): Image {
    const held = this.gp_foot.childByName(name) as Image | undefined;
    const sign = held ?? this.gp_foot.add(Object.assign(new Image(), { name, touchEnabled: false }));
    return Object.assign(sign, {
      source,
      horizontalCenter: 0,
      bottom: FOOT + bottom,
      scaleX: scale,
      scaleY: scale,
    });
  }

  /** Its name on a plate at its feet. */
  protected set label(text: string | undefined) {
    this.#plate?.removeSelf();
    if (!text) return;
    const plate = (this.#plate = new Group());
    Object.assign(plate, { height: 30, horizontalCenter: 0, bottom: -14 });
    const back = new Image('_guaji_m_json.mx_img_mingchengdi');
    plate.add(Object.assign(back, { left: 0, right: 0, top: 0, bottom: 0 }));
    const style = { size: 20, bold: true, textColor: colors.onInk, left: 16, right: 16, verticalCenter: 0 };
    plate.add(Object.assign(new Label(), { text, ...style }));
    this.add(plate);
  }

  /** Light on the ground, around what can be taken or entered. */
  protected addEffect(): void {
    const parent = this.gp_foot;
    if (parent.childByName('light')) return;
    MovieClipTools.play({
      effectName: 'common_ditutswp',
      parent,
      name: 'light',
      x: parent.width / 2,
      y: parent.height / 2,
      z: 0,
      loop: true,
    }).catch(() => {});
  }

  /** Nobody looks at figures that are hidden, or that pass by. */
  #rest(): void {
    this.#pause(!this.visible || this.#isMapMoving || this.#isFrozen);
  }

  #pause(isPaused: boolean): void {
    if (this.#figure) Utils.DragonBoneTools.switchDBClockPause(this.#figure, isPaused);
  }
}

/** Makes a point of its kind. */
export type PointMaker = (map: MapHost, vo: EventVO) => EventPoint | undefined;

const makers = new Map<number, PointMaker>();

/** Nothing to be seen or tapped: the ground is, where it stands. */
class EPTips extends EventPoint {
  override touchEnabled = false;
  override aStarCost = CHEAP;
  override canTrigger = false;
}

/** Makes points from their records. Each mode registers its own kinds, by `type` or `fadeType`. */
export const EventPointFactory = {
  register(kinds: Record<number, PointMaker>): void {
    for (const [type, make] of Object.entries(kinds)) makers.set(Number(type), make);
  },

  create(map: MapHost, vo: EventVO): EventPoint | undefined {
    const point = makers.get(vo.type ?? vo.fadeType ?? 0)?.(map, vo);
    return point ?? (vo.type === undefined ? undefined : new EPTips(map, vo));
  },
};
