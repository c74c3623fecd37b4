import { pooledFactory, type Pooled } from '../app/pools.ts';
import { ResourceUtils } from '../app/ResourceUtils.ts';
import { Utils } from '../app/Utils.ts';
import { readCell } from '../data/cells.ts';
import { Config } from '../data/Config.ts';
import { HeroRaceConfig, SubProfessionConfig } from '../data/display/heroes.ts';
import { ZZQ_CONST } from '../data/display/screens.ts';
import type { Json } from '../data/tables.ts';
import { registerClass } from '../engine/classes.ts';
import type { Group } from '../engine/display/Group.ts';
import { readList } from '../engine/json.ts';
import { skinned } from '../engine/skin/skinned.ts';
import { Component } from '../engine/ui/Component.ts';
import { Image } from '../engine/ui/Image.ts';

const sheet = '_border_m_json.common_';
const LOCK = 'common_img_xiaosuo_png';

interface IconData {
  vo?: { code: number } | undefined;
  code?: number | undefined;
  noStar?: boolean;
  tapEvent?: () => void;
}

/** The icon of a chess hero, or an empty place for one. */
export class BaseItemForChess extends skinned('BaseItemSkin', Component) implements Pooled<IconData> {
  vo: IconData['vo'];
  code: number | undefined;
  isHave = false;
  #tap: IconData['tapEvent'];

  constructor() {
    super();
    this.createParts();
    this.touchChildren = false;
    this.onTap(() => this.#tap?.());
    // The frame of a hero lies over the portrait.
    this.gp_main.setIndex(this.img_frame, this.gp_main.indexOf(this.img_icon));
    this.resetFixedStyle();
  }

  updateData({ vo, code = vo?.code, noStar, tapEvent }: IconData): void {
    this.#clear();
    this.#tap = tapEvent;
    const row = Config.chessHero()[code ?? 0];
    Object.assign(this, { vo, code, isHave: Boolean(row) });
    if (!row) return;
    this.img_icon.source = ResourceUtils.png(row.avatar);
    this.img_frame.source = frameOf(row.color);
    this.img_type.source = HeroRaceConfig[row.race]?.raceIcon;
    this.img_profession.source = SubProfessionConfig[row.subProfession]?.icon;
    for (let star = 0; !noStar && star < row.initStar; star++)
      this.gp_star_hero.add(Object.assign(new Image(`${sheet}icon_xingji`), { width: 16, height: 16 }));
  }

  resetFixedStyle(isLocked = false): void {
    this.#clear();
    this.img_frame.source = frameOf(0);
    this.img_icon.source = isLocked ? LOCK : undefined;
  }

  playEffect(effectName: string): void {
    void Utils.DragonBoneTools.playOnce({ effectName, parent: this.gp_effect, x: 0, y: 0 });
  }

  onOPComeBack(data: IconData | undefined): void {
    if (data) this.updateData(data);
  }

  onOPReset(): void {
    this.touchEnabled = true;
    this.resetFixedStyle();
  }

  #clear(): void {
    Object.assign(this, { vo: undefined, code: undefined, isHave: false });
    this.#tap = undefined;
    this.img_bg.source = `${sheet}img_jichuwupingkuang`;
    for (const image of [this.img_icon, this.img_type, this.img_profession]) image.source = undefined;
    this.blb_level.text = this.blb_num.text = '';
    this.gp_star_hero.removeAll();
    this.gp_effect.removeAll();
  }
}
registerClass('BaseItemForChess', BaseItemForChess);

const frameOf = (quality: number): string =>
  `${sheet}img_${quality ? `pinzhibian_${quality + 1}` : 'pinzhikuang_0'}`;

export const BaseItemForChessFactory = pooledFactory<BaseItemForChess, IconData>('BaseItemForChess');

export const openPlaces = (level: number): number[] => readCell(Config.chessLevelHero(level)?.stationList);

type Station = readonly [pos: number, code: number];

/** The eight places of a line-up; without a level there are as many open as heroes. */
export function showLineUp(
  parent: Group,
  { stationList, level }: { stationList?: Json<Station[]> | undefined; level?: number | undefined },
  scale: number,
): void {
  const stations = readList<Station>(stationList);
  const open = openPlaces(level || stations.length || 1);
  parent.removeAll();
  for (let pos = 1; pos <= ZZQ_CONST.SHANGZHEN_NUM; pos++) {
    const icon = BaseItemForChessFactory.create();
    const code = stations.find(([place]) => Number(place) === pos)?.[1];
    if (!open[pos - 1]) icon.resetFixedStyle(true);
    else if (code) icon.updateData({ code });
    parent.add(Object.assign(icon, { scaleX: scale, scaleY: scale, touchEnabled: false }));
  }
}

/** One code for each kind of hero: halos count kinds. */
export function distinctKinds(codes: readonly number[]): number[] {
  const kinds = new Map<number | undefined, number>();
  for (const code of codes) {
    const kind = Config.chessHero()[code]?.subType;
    if (!kinds.has(kind)) kinds.set(kind, code);
  }
  return [...kinds.values()];
}
