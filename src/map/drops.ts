/*
 * Shows rewards as moving pictures. dropRewards scatters things around a tile and, once they have
 * landed, enters their gather function in the shared set lying and listens for a tap anywhere;
 * gatherAll then sends everything in that set to the player, whichever call dropped it. flyToPile
 * stands apart and sends a few icons from one object to another, without waiting for a tap.
 */
import type { EffectDisplay } from '../app/effects.ts';
import { TouchUtils } from '../app/touch.ts';
import { Utils } from '../app/Utils.ts';
import type { DisplayObject } from '../engine/display/DisplayObject.ts';
import { Group } from '../engine/display/Group.ts';
import { random } from '../engine/random.ts';
import { Tween } from '../engine/tween.ts';
import { Image } from '../engine/ui/Image.ts';
import { TILE, type Tile } from './engine/terrain.ts';
import type { TileMap } from './engine/TileMap.ts';

export type Drop = readonly [picture: string, count: number, glow: number];

const SIZE = 50;
/** Where things may land, from the middle: at most so many lie at once. */
const landings = [
  [0, 0],
  [-50, 25],
  [-50, -25],
  [50, 25],
  [50, -25],
  [0, 50],
  [0, -50],
  [-100, 0],
  [100, 0],
] as const;
/**
 * Indexed by the third value of a Drop; an index beyond the list gives no light.
 */
const glows = ['', 'common_mxwupin_cheng', 'common_mxwupin_hong', 'common_mxwupin_jin'];
const GATHER = 'RISK_REWARD_OBTAIN';

/** What gathers each of the drops that lie there. */
const lying = new Set<() => void>();

function gatherAll(): void {
  TouchUtils.removeGlobalTouch(GATHER);
  const drops = [...lying];
  lying.clear();
  for (const gather of drops) gather();
}

/** Things fall around a tile and lie there until the next tap, wherever it is, gathers them. */
export function dropRewards({ me, terrain }: TileMap, tile: Tile, drops: readonly Drop[]): void {
  if (!terrain) return;
  const from = terrain.placeOf(tile);
  const middle = { x: TILE.width / 2, y: TILE.height / 2 };
  // The things are children of the player, so the tile is taken relative to him: one 140 to his
  // right starts 140 right of the middle. They start 50 above the tile.
  const origin = { x: from.x - me.x + middle.x, y: from.y - me.y + middle.y - 50 };
  const player = { x: middle.x, y: middle.y - 55 };
  // A copy for this call, from which places are taken as they are used.
  const free = [...landings];
  const items: Group[] = [];
  const lights: EffectDisplay[] = [];
  // Shared by all things of this call: what lands or loads after the gathering sees that it is too
  // late.
  let isLying = true;
  void Utils.DragonBoneTools.playOnce({ effectName: 'common_mxdiaoluo', parent: me, ...origin });

  const gather = () => {
    isLying = false;
    for (const light of lights) light.removeSelf();
    for (const item of items)
      Tween.get<Group>(item)
        .to({ ...player, scaleX: 0.4, scaleY: 0.4 }, 300)
        .call(() => item.removeSelf());
  };

  // A count of 3 means three pictures, as long as places are free. Counts of 5 and 7 give nine:
  // five of the first and four of the second.
  for (const [picture, count, glow] of drops)
    for (let left = count; left > 0 && free.length; left--) {
      const [[dx, dy] = [0, 0]] = free.splice(random.int(0, free.length - 1), 1);
      // The 50 undoes the raised start, so the landing 0, 0 is the middle of the tile itself.
      const place = { x: origin.x + dx, y: origin.y + dy + 50 };
      const item = makeItem(picture);
      // What lands above the player's middle goes to the back, behind his figure; the rest goes in
      // front.
      items.push(me.add(Object.assign(item, origin), place.y < middle.y ? 0 : undefined));
      // Two tweens at once make the arc: x runs evenly for 300 ms while y goes up for 150 and down
      // for 150.
      Tween.get<Group>(item).to({ x: place.x }, 300);
      Tween.get<Group>(item)
        .to({ y: place.y - 50 }, 150, 'cubicOut')
        .to({ y: place.y }, 150, 'cubicIn')
        .call(() => {
          if (!isLying) return;
          // Every thing of the call adds the same function, which the set keeps once.
          lying.add(gather);
          TouchUtils.addGlobalTouch(gatherAll, GATHER);
          const name = glows[glow];
          if (name)
            Utils.DragonBoneTools.create(name, light => {
              // The light may finish loading after the tap, when nothing would remove it any more.
              if (!isLying) return light.dispose();
              lights.push(me.add(Object.assign(light, place), me.indexOf(item) + 1));
              light.animation.play(undefined, 0);
            });
        });
    }
}

function makeItem(picture: string): Group {
  const item = Object.assign(new Group(), {
    width: SIZE,
    height: SIZE,
    anchorX: SIZE / 2,
    anchorY: SIZE / 2,
  });
  const shadow = new Image('_guaji_m_json.yingxion_img_touying');
  item.add(Object.assign(shadow, { scaleX: 0.4, scaleY: 0.4, horizontalCenter: 0, bottom: -6 }));
  item.add(Object.assign(new Image(`${picture}_png`), { width: SIZE, height: SIZE }));
  return item;
}

/**
 * The icons start 150 ms apart, the first after 150 and the fifth after 750. Each then takes 150 +
 * 200 + 1000 + 150 ms, so the last is gone after 2250.
 */
const FLIGHT = { icons: 5, every: 150, rise: 70, ms: 1000 };

/** Some of what a mine has brought flies from it to the pile. */
export function flyToPile(parent: Group, from: DisplayObject, pile: DisplayObject, picture: string): void {
  const placeOf = (object: DisplayObject) => {
    const { x, y } = object.localToStage(object.width / 2, object.height / 2);
    return parent.stageToLocal(x, y);
  };
  const [start, end] = [placeOf(from), placeOf(pile)];
  for (let index = 0; index < FLIGHT.icons; index++) {
    const icon = Object.assign(new Image(picture), {
      ...start,
      anchorX: 43,
      anchorY: 43,
      scaleX: 0.6,
      scaleY: 0.6,
    });
    // Transparent at first, so that icons still waiting for their turn don't show at the start.
    parent.add(Object.assign(icon, { alpha: 0, includeInLayout: false, touchEnabled: false }));
    Tween.get(icon)
      .wait((index + 1) * FLIGHT.every)
      .to({ alpha: 1, y: start.y - FLIGHT.rise }, FLIGHT.every)
      .wait(200)
      .to(end, FLIGHT.ms, 'quadIn')
      .to({ alpha: 0 }, FLIGHT.every)
      .call(() => {
        // The spin loops without end, so it has to be stopped before the icon is removed.
        Tween.removeTweens(icon);
        icon.removeSelf();
      });
    // It spins like a coin.
    Tween.get(icon, { loop: true }).to({ scaleX: -0.6 }, 160).to({ scaleX: 0.6 }, 160);
  }
}
