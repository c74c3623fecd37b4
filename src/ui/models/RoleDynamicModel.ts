import type { EffectDisplay } from '../../app/effects.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { ROLE_ACTION_NAME, ROLE_ACTION_NAME_WHILE_H, ROLE_STYLE } from '../../data/display/animations.ts';
import type { Row } from '../../data/tables.ts';
import { registerClass } from '../../engine/classes.ts';
import { clock } from '../../engine/clock.ts';
import { Group } from '../../engine/display/Group.ts';
import type { Picture } from '../../engine/display/Picture.ts';
import { Ev } from '../../engine/events.ts';
import { resources } from '../../engine/resources.ts';
import { Image } from '../../engine/ui/Image.ts';

/** What somebody wears; 0 or absent: nothing. */
interface Worn {
  fashionCode?: number | undefined;
  horseCode?: number | undefined;
  titleCode?: number | undefined;
  magicalCode?: number | undefined;
}

export interface RoleData extends Worn {
  /** Somebody with all that they wear. Without it the own player wears what is not named here. */
  vo?: Worn | undefined;
  /** Names of pictures and animations, instead of codes. */
  fashionModel?: string | undefined;
  horseModel?: string | undefined;
  titleModel?: string | undefined;
  magicalModel?: string | undefined;
  /** The parts to show, bits of `ROLE_STYLE`; 0: all. */
  reqStyle?: number | undefined;
}

export type RoleAction = (typeof ROLE_ACTION_NAME)[keyof typeof ROLE_ACTION_NAME];

const SCALE = 0.55;
const TITLE_SCALE = 0.5;
const DEFAULT_HEIGHT = 220;
const NAKED = 'zhujiao_01';
const WEAPON_SLOT = 'wuqi_01';
const SADDLE = 'an';

/** The last part of their files' names: z is seen from the front, b from behind. */
const COSTUME = { ead_model1: '_z', ead_model2: '_b' };
const MOUNT = { ead_horse_b_s: '_b_s', ead_horse_z_s: '_z_s', ead_horse_b_t: '_b_t', ead_horse_z_t: '_z_t' };
/** From the bottom to the top. */
const LAYERS = [
  'ead_horse_b_s',
  'ead_horse_z_s',
  'ead_model1',
  'ead_model2',
  'ead_horse_b_t',
  'ead_horse_z_t',
] as const;
type Layer = (typeof LAYERS)[number];
const FRONT: ReadonlySet<Layer> = new Set(['ead_model1', 'ead_horse_z_t', 'ead_horse_z_s']);

/** How to show each direction of the map. */
const FACINGS = [
  { isFront: false, flip: 1 },
  { isFront: true, flip: -1 },
  { isFront: false, flip: -1 },
  { isFront: true, flip: 1 },
] as const;
const TO_THE_VIEWER = 3;

interface Look {
  fashion: string;
  height: number;
  horse: string | undefined;
  title: string | undefined;
  weapon: string | undefined;
  magical: Row<'t_magical'> | undefined;
}

/** Nothing if a code has no row: who wears it keeps the look of before. */
function lookOf(data: RoleData): Look | undefined {
  const own = GameMVC.playerPy?.playerInfoVO;
  const isWanted = (part: keyof typeof ROLE_STYLE) => !data.reqStyle || data.reqStyle & ROLE_STYLE[part];
  const codeOf = (part: keyof typeof ROLE_STYLE, code: keyof Worn) =>
    (isWanted(part) && (data.vo ? data.vo[code] : data[code] || own?.[code])) || 0;
  const codes = {
    fashion: codeOf('Fashion', 'fashionCode'),
    horse: codeOf('Horse', 'horseCode'),
    title: codeOf('Title', 'titleCode'),
    magical: codeOf('Magical', 'magicalCode'),
  };
  const { fashionModel, horseModel, titleModel, magicalModel } = data;
  const fashion = fashionModel
    ? Object.values(Config.fashionConfig()).find(({ model }) => model === fashionModel)
    : Config.fashionConfig()[codes.fashion];
  const horse = Config.horseConfigList()[codes.horse];
  const title = Config.titleConfig()[codes.title];
  const magical = magicalModel
    ? Object.values(Config.allMagicalConfig()).find(({ ol_model: model }) => model === magicalModel)
    : Config.allMagicalConfig()[codes.magical];
  const isUnknown =
    (codes.fashion && !fashionModel && !fashion) ||
    (codes.horse && !horseModel && !horse) ||
    (codes.title && !titleModel && !title) ||
    (codes.magical && !magicalModel && !magical?.ol_model);
  if (isUnknown) return undefined;
  const weapon = `${magicalModel || magical?.ol_model}_z_png`;
  const isArmed = Boolean(magicalModel) || (Boolean(magical) && resources.has(weapon));
  return {
    fashion: fashionModel || fashion?.model || NAKED,
    height: fashion?.ol_height || DEFAULT_HEIGHT,
    horse: horseModel || horse?.modelId,
    title: titleModel ? `${titleModel}_png` : title?.icon,
    weapon: isArmed ? weapon : undefined,
    magical: isArmed ? magical : undefined,
  };
}

const load = (name: string) =>
  new Promise<EffectDisplay | undefined>(resolve => {
    Utils.DragonBoneTools.create(name, resolve, undefined, {}, () => resolve(undefined));
  });

const loadAll = (model: string | undefined, ends: { readonly [layer in Layer]?: string }) =>
  Object.entries(ends).map(
    ([layer, end]) => [layer as Layer, model ? load(model + end) : undefined] as const,
  );

/** The player's figure as dressed: costume, mount, title and weapon. Its place is between the feet. */
export class RoleDynamicModel extends Group {
  data: RoleData | undefined;
  /** What the look has, bits of `ROLE_STYLE`. */
  curStyle = 0;
  isCreating = false;
  curDir = TO_THE_VIEWER;
  fashionHeight = DEFAULT_HEIGHT;
  curMagicalConfig: Row<'t_magical'> | undefined;
  /** The costume from the front and from behind. */
  ead_model1: EffectDisplay | undefined;
  ead_model2: EffectDisplay | undefined;
  ead_horse_z_t: EffectDisplay | undefined;
  ead_horse_z_s: EffectDisplay | undefined;
  ead_horse_b_t: EffectDisplay | undefined;
  ead_horse_b_s: EffectDisplay | undefined;
  img_title: Image | undefined;

  #action: RoleAction = ROLE_ACTION_NAME.DJ;
  /** Counts up with each look: what still loads for an older one is dropped. */
  #build = 0;
  #onLoaded: (() => void) | undefined;

  constructor(data?: RoleData) {
    super();
    this.width = this.height = 0;
    this.touchChildren = false;
    // Animations are freed when they leave the stage; a figure that comes back dresses again.
    let hasLeft = false;
    this.on(Ev.REMOVED, () => {
      this.#build++;
      hasLeft = true;
    });
    this.on(Ev.ADDED, () => {
      if (hasLeft && this.data) void this.update(this.data);
      hasLeft = false;
    });
    if (data) void this.update(data);
  }

  /** Runs when the look that is being built stands there, or at once. */
  set onArmatureLoadCB(callback: () => void) {
    if (this.isCreating) this.#onLoaded = callback;
    else callback();
  }

  get curModelAct(): RoleAction {
    return this.#action;
  }
  set curModelAct(action: RoleAction) {
    this.#action = action;
    const isRiding = Boolean(this.ead_horse_z_s);
    for (const layer of LAYERS) {
      const animation = this[layer]?.animation;
      const own = isRiding && !(layer in MOUNT) ? ROLE_ACTION_NAME_WHILE_H[action] : action;
      animation?.play(animation.hasAnimation(own) ? own : ROLE_ACTION_NAME.DJ, 0);
    }
  }

  set flipX(way: number) {
    const sign = way < 0 ? -1 : 1;
    this.scaleX = Math.abs(this.scaleX) * sign;
    // Its letters are never mirrored.
    if (this.img_title) this.img_title.scaleX = TITLE_SCALE * sign;
  }

  async update(data: RoleData = { vo: GameMVC.playerPy.playerInfoVO }): Promise<void> {
    const look = lookOf(data);
    if (!look) return;
    const { Fashion, Horse, Title, Magical } = ROLE_STYLE;
    this.data = data;
    this.curStyle =
      Fashion | (look.horse ? Horse : 0) | (look.title ? Title : 0) | (look.weapon ? Magical : 0);
    this.fashionHeight = look.height;
    this.curMagicalConfig = look.magical;
    this.isCreating = true;
    const build = ++this.#build;
    // All are asked for at once: one after the other, whoever rides would come late.
    const figures = [...loadAll(look.fashion, COSTUME), ...loadAll(look.horse, MOUNT)];
    const pictures = Promise.all([this.#picture(build, look.weapon), this.#picture(build, look.title)]);
    for (const [layer, figure] of figures) await this.#wear(build, layer, figure);
    const [weapon, title] = await pictures;
    if (build !== this.#build) return;
    if (weapon) this.#arm(weapon, look);
    this.#name(title);
    this.#finish();
  }

  /** A direction of the map. It shows when the look is complete. */
  onChangingDir(direction = this.curDir): void {
    this.curDir = direction;
    if (this.isCreating) return;
    const { isFront, flip } = FACINGS[direction] ?? FACINGS[TO_THE_VIEWER];
    for (const layer of LAYERS) {
      const figure = this[layer];
      if (figure) figure.visible = FRONT.has(layer) === isFront;
    }
    this.flipX = flip;
  }

  /** How far above the feet a name has room. */
  getHeadNameBottom(): number {
    return Math.abs(this.#headY());
  }

  /** Puts the title above the head, and so much lower. */
  titleOffsetY(extra = 0): void {
    const title = this.img_title;
    if (title) title.y = this.#headY() - title.height * TITLE_SCALE + extra;
  }

  /** Shows nothing by itself: the next direction and action do. */
  reset(): void {
    this.#action = ROLE_ACTION_NAME.DJ;
    this.curDir = TO_THE_VIEWER;
    this.flipX = 1;
  }

  #headY(): number {
    const height = this.fashionHeight * SCALE;
    // In the saddle the legs take no height.
    return this.ead_horse_z_s ? (this.ead_model1?.y ?? 0) - (height * 3) / 4 : -height;
  }

  #finish(): void {
    this.isCreating = false;
    this.onChangingDir();
    this.curModelAct = this.#action;
    for (const [rider, horse] of [
      [this.ead_model1, this.ead_horse_z_s],
      [this.ead_model2, this.ead_horse_b_s],
    ]) {
      const seat = horse?.bonePosition(SADDLE) ?? { x: 0, y: 0 };
      if (rider) Object.assign(rider, { x: seat.x * SCALE, y: seat.y * SCALE });
    }
    this.titleOffsetY();
    const loaded = this.#onLoaded;
    this.#onLoaded = undefined;
    if (loaded) clock.nextFrame(loaded);
  }

  /** What was lost on the way comes when the line is back; nobody waits for that. */
  #dressLate(build: number): undefined {
    const dress = (isBack: boolean) => void (isBack && build === this.#build && this.update(this.data));
    void resources.whenBack().then(dress);
  }

  /** The old part stays until the new one is there. */
  async #wear(build: number, layer: Layer, loading: ReturnType<typeof load> | undefined): Promise<void> {
    const figure = await loading;
    if (build !== this.#build) return figure?.dispose();
    this[layer]?.dispose();
    this[layer] = figure;
    if (!figure) return loading && this.#dressLate(build);
    Object.assign(figure, { scaleX: SCALE, scaleY: SCALE, visible: FRONT.has(layer) });
    const below = LAYERS.slice(0, LAYERS.indexOf(layer)).filter(other => this[other]?.parent === this);
    this.add(figure, below.length);
  }

  async #picture(build: number, name: string | undefined): Promise<Picture | undefined> {
    return name ? resources.loadAsync<Picture>(name).catch(() => this.#dressLate(build)) : undefined;
  }

  #name(picture: Picture | undefined): void {
    if (!picture) {
      this.img_title?.removeSelf();
      this.img_title = undefined;
      return;
    }
    this.img_title ??= this.add(new Image());
    Object.assign(this.img_title, {
      source: picture,
      anchorX: picture.width / 2,
      scaleX: TITLE_SCALE,
      scaleY: TITLE_SCALE,
    });
  }

  /** New figures hold their costume's own weapon. */
  #arm(picture: Picture, { weapon, magical }: Look): void {
    for (const [figure, side] of [
      [this.ead_model1, 'z'],
      [this.ead_model2, 'b'],
    ] as const) {
      const slot = magical?.[`ol_slotKey_${side}`] || WEAPON_SLOT;
      const isHeld = figure?.setSlotPicture(slot, picture, {
        scale: (magical?.[`ol_scaleXY_${side}`] || 1_000_000) / 1_000_000,
        anchorX: (magical?.[`ol_acOffsetX_${side}`] ?? 0) / 10_000,
        anchorY: (magical?.[`ol_acOffsetY_${side}`] ?? 0) / 10_000,
      });
      if (figure && !isHeld) console.warn('模型武器绑定失败', weapon);
      figure?.setBoneOffset(slot, (magical?.[`ol_rotation_${side}`] ?? 0) / 10_000);
    }
  }
}
registerClass('RoleDynamicModel', RoleDynamicModel);
