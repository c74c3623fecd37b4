import { GameMVC } from '../../app/GameMVC.ts';
import { ResourceUtils } from '../../app/ResourceUtils.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { ROLE_STYLE } from '../../data/display/animations.ts';
import type { Group } from '../../engine/display/Group.ts';
import { Shape } from '../../engine/display/Shape.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { colors } from '../../data/display/colors.ts';
import { RoleDynamicModel } from '../../ui/models/RoleDynamicModel.ts';

/** A land on the way through the world. */
export interface Stop {
  /** From 1, along the way. */
  place: number;
  /** Behind the first locked one no names are told. */
  name: string;
  /** Row of the themes. */
  theme: number | string;
  isOpen: boolean;
  isCurrent: boolean;
  /** Why it is the first that can't be entered. */
  reason?: string | undefined;
}

const PICTURE = '_guaji_m_json.mx_ditu_';
/** So many are always there; tables may have more themes than pictures. */
const PICTURES = 5;
const COLUMNS = 4;
const CELL = { width: 156, height: 170 };
const EDGE = { x: 4, y: 8 };

/** The way turns at the end of each row. */
function placeOf(place: number): { x: number; y: number } {
  const [row, column] = [Math.floor((place - 1) / COLUMNS), (place - 1) % COLUMNS];
  const across = row % 2 ? COLUMNS - 1 - column : column;
  return { x: EDGE.x + across * CELL.width, y: EDGE.y + row * CELL.height };
}

/** A land in small. The player stands on the one that they are in; the others can be chosen. */
export class Island extends skinned('IslandSkin', Component) {
  constructor(
    readonly stop: Stop,
    choose: () => void,
  ) {
    super();
    this.createParts();
    const { place, name, theme, isOpen, isCurrent, reason } = stop;
    Object.assign(this, placeOf(place));
    this.img_map.source =
      ResourceUtils.known(`${PICTURE}${theme}`) ?? `${PICTURE}${Number(theme) % PICTURES || PICTURES}`;
    this.img_map.alpha = isOpen ? 1 : 0.55;
    if (!isOpen) UIActionManager.setGrey(this.img_map, true);
    this.img_lock.visible = Boolean(reason);
    this.lb_name.text = name;
    this.lb_state.text = reason ?? '';
    if (reason) this.lb_state.textColor = colors.danger;
    if (isCurrent) this.#standThere();
    else this.img_map.onTap(choose);
  }

  #standThere(): void {
    const me = new RoleDynamicModel({ vo: GameMVC.playerPy.playerInfoVO, reqStyle: ROLE_STYLE.Fashion });
    this.gp_me.add(Object.assign(me, { scaleX: 0.62, scaleY: 0.62 }));
  }
}

const middleOf = ({ x, y }: Island): [number, number] => [x + 75, y + 70];

/** Fills a group with islands, and the way that leads from one to the next. */
export function showIslands(group: Group, islands: readonly Island[]): void {
  group.removeAll();
  const way = group.add(new Shape());
  islands.forEach((island, index) => {
    const before = islands[index - 1];
    const color = island.stop.isOpen ? colors.amber : colors.line;
    if (before) way.line([...middleOf(before), ...middleOf(island)], 8, color);
    group.add(island);
  });
}
