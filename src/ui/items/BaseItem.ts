import { facade, notify } from '../../app/AppFacade.ts';
import { CN } from '../../app/CN.ts';
import type { EffectDisplay } from '../../app/effects.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MathUtils } from '../../app/numbers.ts';
import { pooledFactory, type Pooled } from '../../app/pools.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { ResourceUtils } from '../../app/ResourceUtils.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { Utils } from '../../app/Utils.ts';
import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { HeroRaceConfig, ProfessionConfig } from '../../data/display/heroes.ts';
import { COLOR_2_FRAME, SPRITE_COLOR_2_FRAME } from '../../data/display/qualities.ts';
import { BASEITEM_SOURCE, VIEW_SOURCE } from '../../data/display/screens.ts';
import { EEntityType, EPropType } from '../../data/enums/economy.ts';
import { GeneralConfig } from '../../app/GeneralConfig.ts';
import type { MapVO } from '../../data/vo/maps.ts';
import { classByName, registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { Image } from '../../engine/ui/Image.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';

const E = EEntityType;
const sheet = '_border_m_json.';
const PLATE = `${sheet}common_img_jichuwupingkuang2`;
/** Of the numbers in small cells. */
const MOST_GROWTH = 1.35;
const PORTRAIT_PLATE = `${sheet}common_img_jichuwupingkuang`;
const GLOW = 'common_yingxiongtouxiangkuang';

/** An owned thing, whatever its store calls its class. */
export interface OwnedThing {
  code?: number;
  id?: number;
  uuid?: string | undefined;
  level?: number;
  level2?: number | undefined;
  starLevel?: number;
  num?: number | undefined;
  filterShow?: boolean;
  voType?: string;
  jewelLevel?: Record<number, number>;
  config?: any;
}

type Reward =
  | readonly (number | undefined)[]
  | { type?: number | undefined; code?: number | undefined; num?: number | undefined };

export interface ItemParams {
  /** Entity type; the code implies it. */
  type?: number | undefined;
  code?: number | undefined;
  id?: number;
  /** Instead of type, code and count. Element 5 of a list is a validity in days. */
  reward?: Reward;
  uuid?: string | undefined;
  vo?: OwnedThing | undefined;
  num?: number | string | undefined;
  /** Where the cell stands: its tap does something else in the backpack. */
  source?: number;
  level?: number | undefined;
  /** Replaces the icon of a hero or a pet. */
  avatar?: string | undefined;
  isNotShowStar?: boolean;
  isShowMax?: boolean;
  ignoreLevel?: boolean;
  /** Always the mark of the profession. */
  isShowZhongZhu?: boolean;
  effect?: boolean;
  effectParam?: { effectName: string; scale?: number };
  isShowEffect?: boolean;
  /** No count on gear. */
  isNum?: boolean;
  expiredDt?: number;
}

const HERO = new Set<number>([E.EEntityTypeHero, E.EEntityTypeVestageHero]);
const GEAR = new Set<number>([E.EEntityTypeHeroEquip, E.EEntityTypeHeroArtifact, E.EEntityTypeTreasure]);
const ITEMS = new Set<number>([E.EEntityTypeItem, E.EEntityTypeVestageItem]);

/** Element 5 of a reward's list: for how many days it lasts. */
const daysOf = (reward: Reward | undefined): number | undefined =>
  Array.isArray(reward) ? (reward as number[])[5] : undefined;

/** Where the player's things are held, by their type. */
const held: Record<number, () => ReadonlyMap<string, OwnedThing>> = {
  [E.EEntityTypeHero]: () => GameMVC.heroPy.allHeroByUuid,
  [E.EEntityTypePet]: () => GameMVC.petPy.allPetByUuid,
  [E.EEntityTypeHeroEquip]: () => GameMVC.heroThingPy.AllEquipInfo,
  [E.EEntityTypeHeroArtifact]: () => GameMVC.heroThingPy.AllArtiInfo,
  [E.EEntityTypeTreasure]: () => GameMVC.heroThingPy.AllTreasureInfo,
  [E.EEntityTypeMagical]: () => GameMVC.magicalArtifactPy.allMagicalArtifactByUuid,
  [E.EEntityTypeMap]: () => GameMVC.guajiPy.treasures.AllMapInfo,
  [E.EEntityTypeVestageHero]: () => GameMVC.dungeonPy.heroDict,
};

const ownedBy = (type = 0, uuid = ''): OwnedThing | undefined =>
  uuid ? held[type]?.().get(uuid) : undefined;

/** The icon of anything that a player can own: frame, picture, marks, stars and count. */
export class BaseItem extends skinned('BaseItemSkin', Component) implements Pooled<ItemParams> {
  curEntityType = 0;
  code: number | undefined;
  uuid: string | undefined;
  vo: OwnedThing | undefined;
  /** The table row that is shown. */
  config: Record<string, any> | undefined;
  #params: ItemParams = {};
  #tap: (() => unknown) | undefined;

  constructor() {
    super();
    this.createParts();
    this.touchChildren = false;
    this.onTap(() => this.onClick());
    this.reset();
  }

  override get scaleX(): number {
    return super.scaleX;
  }
  override set scaleX(scale: number) {
    super.scaleX = scale;
    // The numbers of a small cell can still be read.
    for (const [label, least, most] of [
      [this.blb_num, 0.62, 0.68],
      [this.blb_level, 0.5, 0.6],
    ] as const)
      label.scaleX = label.scaleY = Math.max(most, Math.min(MOST_GROWTH * most, least / scale));
  }

  /** A result other than 0 or false keeps the cell's own answer away. */
  addTapEvent(callback: (() => unknown) | undefined): void {
    this.#tap = callback;
  }

  updateData(params: ItemParams): void {
    this.#params = params;
    let { type, num } = params;
    let code = params.code ?? params.id;
    if (params.reward) {
      const [t, c, n] = (Array.isArray(params.reward) ? params.reward : []) as number[];
      const record = params.reward as { type?: number; code?: number; num?: number };
      [type, code, num] = [t || record.type, c || record.code, n || record.num];
    }
    if (this.curEntityType && type !== this.curEntityType) this.reset(true);
    this.uuid = params.uuid;
    this.vo = params.vo ?? ownedBy(type, params.uuid);
    code = code || this.vo?.code || this.vo?.id;
    if (!code) return;
    this.img_tag.visible = false;
    const kind = type || Math.floor(code / 10_000_000);
    this.curEntityType = kind === E.EEntityTypeHeroArtifactCode ? E.EEntityTypeHeroArtifact : kind;
    this.code = code;
    this.blb_num.text = '';
    this.#decorate(num);
  }

  /** The look of an empty place for a hero or a pet. */
  resetFixedStyle(kind: number): void {
    this.reset(true);
    this.curEntityType = kind;
    this.vo = undefined;
    if (!HERO.has(kind) && kind !== E.EEntityTypePet) return;
    this.img_bg.source = PORTRAIT_PLATE;
    this.img_frame.source = kind === E.EEntityTypePet ? `${sheet}moshou_img_tesukuang` : frameOfStars(0);
    this.#frameInFront(true);
  }

  /** Back to the empty look; a soft one keeps grey and tap. */
  reset(soft = false): void {
    if (!soft) {
      this.touchEnabled = true;
      UIActionManager.setGrey(this, false);
      this.#tap = undefined;
    }
    this.curEntityType = 0;
    this.code = undefined;
    this.config = undefined;
    for (const image of [this.img_type, this.img_type2, this.img_profession, this.img_frame, this.img_icon])
      Object.assign(image, { source: undefined, visible: true });
    this.blb_level.text = this.blb_num.text = '';
    this.img_zudui.visible = false;
    this.img_bg.source = PLATE;
    this.#frameInFront(false);
    this.#stars(0);
    this.gp_effect.removeAll();
  }

  onClick(): void {
    // eslint-disable-next-line eqeqeq -- "0" and "" let the cell answer too
    if (this.#tap && this.#tap() != 0) return;
    const { curEntityType: type, code, config, vo } = this;
    if (!code) return;
    if (HERO.has(type)) return facade().showSubView('HeroMediator', 'HERO_DETAIL', { code });
    if (type === E.EEntityTypePet) return;
    if (type === E.EEntityTypeMap)
      return notify(CN.GUAJI_OPEN_CBT, {
        config: Config.getRiskMapByCode(code),
        vo: vo as MapVO | undefined,
      });
    if (!config) return;
    const source = this.#params.source ?? BASEITEM_SOURCE.OTHER;
    if (config.type === EPropType.EPropTypeSelectBox && ITEMS.has(type))
      return PopUpManager.addPopUp({ obj: new (classByName('BaseItemChoseView'))({ code, source }) });
    if (GEAR.has(type)) return this.#openGear(code, source);
    PopUpManager.addPopUp({
      obj: new (classByName('BaseItemDetailView'))({
        code,
        type,
        source,
        expiredDay: daysOf(this.#params.reward),
        expiredDt: this.#params.expiredDt,
      }),
    });
  }

  onOPComeBack(params: ItemParams | undefined): void {
    if (params) this.updateData(params);
  }

  onOPReset(): void {
    this.reset();
  }

  #openGear(code: number, source: number): void {
    const { curEntityType: entityType, vo } = this;
    const inBackpack = source === BASEITEM_SOURCE.BACKPACK;
    const fresh = { code, entityType, fightCap: 0, level: 0, jewelLevel: {} };
    facade().showSubView('HeroThingMediator', 'MAIN', {
      entityType,
      vo: vo && (inBackpack || vo.filterShow) ? (vo as OwnedThing & typeof fresh) : fresh,
      source: inBackpack ? VIEW_SOURCE.BACKPACK : VIEW_SOURCE.HANDBOOK,
    });
  }

  // ---- One way of drawing for each kind

  #decorate(num: number | string | undefined): void {
    const { curEntityType: type } = this;
    if (ITEMS.has(type)) this.#item(num);
    else if (HERO.has(type)) this.#hero(num);
    else if (type === E.EEntityTypePet) this.#pet(num);
    else if (GEAR.has(type)) this.#gear(num);
    else if (type === E.EEntityTypeMagical) {
      this.config = Config.allMagicalConfig()[this.code!];
      this.#level(this.vo?.level ?? this.#params.level);
      this.#picture(this.config?.model, this.config?.color);
    } else if (type === E.EEntityTypeMap) {
      this.config = Config.getRiskMapByCode(this.code!);
      this.#picture(this.config?.icon, this.config?.color);
    } else {
      const kind = type || E.EEntityTypeMoney;
      this.config = Object.values(Config.propertyConfig()).find(
        row => Number(row.type) === kind && Number(row.code) === Number(this.code),
      );
      this.#picture(this.config?.icon, this.config?.color);
      if (this.config) this.#count(num);
    }
  }

  #item(num: number | string | undefined): void {
    const row = (this.config = Config.itemConfig()[this.code!] ?? Config.vestageItemConfig()[this.code!]);
    this.#count(num);
    // The cell may have shown another item.
    for (const mark of [this.img_type, this.img_type2]) mark.source = undefined;
    this.#stars(0);
    if (!row) return;
    const isSpirit = row.type === EPropType.EPropTypeHeroSpirit;
    const { race, color } = row as { race?: number; color: number };
    this.#picture(row.icon, color, isSpirit ? SPRITE_COLOR_2_FRAME : COLOR_2_FRAME);
    if (row.type === EPropType.EPropTypeChip) {
      this.img_type2.source = 'beibao_img_suipian_png';
      const made = readCell<number[][]>(row.effect);
      const hero = Config.allHeroConfig()[made[0]?.[1] ?? 0];
      if (hero) this.#stars(hero.initStar);
      this.img_type.source = raceIcon(race || (made.length === 1 ? hero?.race : 0));
    } else if (isSpirit) this.img_type.source = raceIcon(race);
    else if (daysOf(this.#params.reward) || this.#params.expiredDt)
      this.img_type2.source = `${sheet}common_icon_zhongbiao`;
  }

  #hero(num: number | string | undefined): void {
    const { vo } = this;
    const params = this.#params;
    if (vo?.code) this.code = vo.code;
    const row = (this.config = Config.allHeroConfig()[this.code!] ?? Config.creepConfig(this.code!));
    if (!row?.avatar) return;
    const isDungeon = this.curEntityType === E.EEntityTypeVestageHero;
    this.#stars(isDungeon ? vo?.starLevel || row.initStar : params.isNotShowStar ? 0 : row.initStar);
    this.img_icon.source = ResourceUtils.png(params.avatar || row.avatar);
    this.img_bg.source = PORTRAIT_PLATE;
    this.img_frame.source = frameOfStars(row.initStar);
    this.#frameInFront(true);
    this.#level(params.isShowMax ? vo?.config?.maxLevel : (params.level ?? vo?.level));
    this.blb_level.visible = !params.ignoreLevel;
    this.img_type.source = raceIcon(row.race);
    const showProfession = params.isShowZhongZhu || vo?.voType === 'chess';
    this.#profession(showProfession ? row.profession : 0, 30);
    if (Number(num)) this.blb_num.text = String(num);
    this.gp_effect.removeAll();
    if (params.effect && this.curEntityType === E.EEntityTypeHero && row.initStar >= 10) this.#glow();
    else if (params.effect && params.effectParam)
      this.#glow(params.effectParam.effectName, params.effectParam.scale);
    else if (params.effect && params.isShowEffect && params.avatar) this.#glow();
    this.img_zudui.visible = Boolean(this.uuid && GameMVC.backpackPy.checkHeroInTeam(this.uuid));
  }

  #pet(num: number | string | undefined): void {
    if (this.vo?.code) this.code = this.vo.code;
    this.config = Config.allPetConfig()[this.code!];
    this.#level(this.vo?.level ?? this.#params.level);
    this.img_icon.source = ResourceUtils.png(this.#params.avatar || this.config?.avatar);
    this.img_bg.source = PORTRAIT_PLATE;
    this.img_frame.source = `${sheet}moshou_img_tesukuang`;
    this.#frameInFront(true);
    if (Number(num)) this.blb_num.text = String(num);
  }

  #gear(num: number | string | undefined): void {
    const { vo, curEntityType: type } = this;
    const owned = vo && !vo.filterShow ? vo : undefined;
    this.gp_effect.removeAll();
    this.#level(type === E.EEntityTypeTreasure ? undefined : owned?.level);
    if (type === E.EEntityTypeHeroEquip) {
      this.config = Config.getHeroEquipConfig()[this.code!];
      this.#gearStars(owned?.level2 ?? 0);
      this.#profession(this.config?.professionSuit, 3);
      if (this.config?.professionSuit) this.#glow();
    } else if (type === E.EEntityTypeHeroArtifact) {
      this.config = Config.getHeroArtifactConfig()[this.code!];
      this.#stars(this.config?.sectionLevel ?? 0);
    } else this.config = treasureRow(vo);
    this.#picture(this.config?.icon, this.config?.color);
    if (!this.#params.isNum) this.#count(num ?? vo?.num ?? 1);
  }

  #picture(icon: string | undefined, color = 0, frames: readonly string[] = COLOR_2_FRAME): void {
    if (!icon) return;
    this.img_icon.source = ResourceUtils.png(icon);
    this.img_frame.source = frames[color];
  }

  #count(num: number | string | undefined): void {
    this.blb_num.text = Number(num) ? MathUtils.formatNumStyle1(num!) : '';
  }

  #level(level: number | undefined): void {
    const plain = HERO.has(this.curEntityType) || this.curEntityType === E.EEntityTypePet;
    this.blb_level.visible = true;
    this.blb_level.text = level ? (plain ? String(level) : `+${level}`) : '';
  }

  #profession(profession: number | undefined, y: number): void {
    this.img_profession.source = ProfessionConfig[profession || 0]?.icon;
    this.img_profession.top = y;
  }

  #stars(stars: number): void {
    const { src, num, stage } = GeneralConfig.getHeroStarInfo(stars);
    this.gp_star_item.visible = false;
    this.gp_star_hero2.visible = stage === 4;
    this.gp_star_hero.visible = stage < 4;
    this.gp_star_hero.removeAll();
    if (stage === 4) this.blb_star_hero2.text = String(num);
    else for (let i = 0; i < num; i++) this.gp_star_hero.add(starImage(src));
  }

  #gearStars(stars: number): void {
    this.gp_star_hero.visible = this.gp_star_hero2.visible = false;
    this.gp_star_item.visible = stars > 0;
    this.lb_starnum.text = String(stars);
    const atBottom = this.config?.professionSuit > 0;
    Object.assign(this.gp_star_item, { top: atBottom ? undefined : 0, bottom: atBottom ? 0 : undefined });
  }

  #frameInFront(inFront: boolean): void {
    const { gp_main, img_icon, img_frame } = this;
    const icon = gp_main.indexOf(img_icon);
    if (gp_main.indexOf(img_frame) > icon !== inFront) gp_main.setIndex(img_frame, icon);
  }

  #glow(name = GLOW, scale = 1): void {
    const { code } = this;
    Utils.DragonBoneTools.create(name, (display: EffectDisplay) => {
      // The cell may show something else by now, or have asked for the same twice.
      if (this.code !== code || !this.stage || this.gp_effect.numChildren) return display.dispose();
      Object.assign(display, { scaleX: scale, scaleY: scale });
      display.animation.play(name, 0);
      this.gp_effect.add(display);
    });
  }
}
registerClass('BaseItem', BaseItem);

const raceIcon = (race: number | undefined): string => HeroRaceConfig[race || 0]?.raceIcon ?? '';

/** Heroes of few stars have a plain rim. */
function frameOfStars(stars: number): string {
  const { stage } = GeneralConfig.getHeroStarInfo(stars);
  return `${sheet}common_img_pinzhikuang_${stage > 1 ? Math.min(8, stage + 5) : 0}`;
}

const starImage = (source: string): Image => Object.assign(new Image(source), { width: 16, height: 16 });

/** A treasure looks as good as its weakest jewel. */
function treasureRow(vo: OwnedThing | undefined) {
  const levels = Object.values(vo?.jewelLevel ?? {});
  const weakest = levels.length === 4 ? Math.min(...levels) : 0;
  return Object.values(Config.getHeroTreasureConfig())
    .filter(row => row.level <= weakest)
    .at(-1);
}

/** Cells from the pool; each returns to it when it leaves the stage. Who keeps one for later makes a new `BaseItem`. */
export const BaseItemFactory = pooledFactory<BaseItem, ItemParams>('BaseItem');

/** A cell of a list that shows one thing. */
export class BaseItemRender extends skinned('BaseItemRenderSkin', ItemRenderer)<ItemParams> {
  protected override dataChanged(): void {
    this.baseItem_1.reset(true);
    this.baseItem_1.updateData(this.data);
  }
}
registerClass('BaseItemRender', BaseItemRender);
