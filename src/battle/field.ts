import { Utils } from '../app/Utils.ts';
import { clock } from '../engine/clock.ts';
import type { DisplayObject } from '../engine/display/DisplayObject.ts';
import { ColorMatrixFilter } from '../engine/display/filters.ts';
import { Group } from '../engine/display/Group.ts';
import { Tween } from '../engine/tween.ts';

export interface Point {
  x: number;
  y: number;
}

export const speed = (): number => Utils.TimerManager.getTimeScale();

/** Times of battles are milliseconds at speed 1. */
export const pause = (ms = 0): Promise<void> =>
  new Promise(resolve => clock.setTimeout(resolve, ms / speed()));

/** Magical weapons stand before everybody. */
const isWeapon = (child: DisplayObject): boolean =>
  'isFightMagical' in child && child.isFightMagical === true;

/** Where the ground is, as a part of the field's height. */
export const GROUND = 4 / 5;

/** What the battle is drawn on. */
export const field = {
  /** Fighters and effects. */
  gp_battle: new Group(),
  /** Numbers, above all fighters. */
  gp_battle_up: new Group(),

  bindView(battle: Group, above: Group): void {
    field.gp_battle = battle;
    field.gp_battle_up = above;
  },

  /** Nobody sees what the last attack still sends. */
  leave(): void {
    field.gp_battle.removeAll();
    field.bindView(new Group(), new Group());
  },

  /** Who stands further up is behind the others. Effects keep their places. */
  resortZOrder(): void {
    const { children } = field.gp_battle;
    const places = new Map(children.map((child, place) => [child, isWeapon(child) ? Infinity : place]));
    const present = children.filter(child => 'home' in child && !isWeapon(child));
    const taken = present.map(fighter => places.get(fighter)!);
    present.sort((a, b) => a.y - b.y).forEach((fighter, index) => places.set(fighter, taken[index]!));
    field.gp_battle.sort((a, b) => places.get(a)! - places.get(b)! || 0);
  },
};

const CHANNELS = [4, 2, 1];
const WHITE = 7;

/** Colours that skills lend to the scenery, by the bits of red, green and blue. */
class Sky {
  mask = WHITE;
  #offsets = [0, 0, 0];
  #factor = 0;

  get factor(): number {
    return this.#factor;
  }
  set factor(factor: number) {
    this.#factor = factor;
    this.#offsets = this.#offsets.map((held, index) => (this.mask & CHANNELS[index]! ? 255 * factor : held));
    const [red, green, blue] = this.#offsets;
    const scenery = field.gp_battle.parent;
    if (!scenery) return;
    const matrix = [1, 0, 0, 0, red!, 0, 1, 0, 0, green!, 0, 0, 1, 0, blue!, 0, 0, 0, 1, 0];
    scenery.filters = this.#offsets.some(Boolean) ? [new ColorMatrixFilter(matrix)] : [];
  }

  reset(): void {
    Tween.removeTweens(this);
    this.mask = WHITE;
    this.factor = 0;
  }
}

export const sky = new Sky();
