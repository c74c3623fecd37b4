/*
 * Writes pictures, sheets, clips, fonts and data into one build folder and notes each of them in
 * `world.resources`, with a URL relative to that folder. The drawing modules share this one
 * object, so the lists fill up in the order of their calls and are complete only after the last
 * one.
 */
import { writeImage, writeSheet, type Drawing } from '../../tools/art/atlas.ts';
import { update } from '../../tools/files.ts';
import type { ResourceConfig } from '../../src/engine/resources.ts';

const FOLDER = '.build/world';

/** Collects what the sample world adds to the client's resources, and writes the files. */
export const world = {
  resources: [] as ResourceConfig['resources'],
  groups: [] as ResourceConfig['groups'],

  /** A picture of its own; the name ends in "_png" or "_jpg". */
  image(name: string, width: number, height: number, svg: string, density = 2): void {
    // The file is a webp whatever the name ends in; the name serves as the key.
    writeImage(`${FOLDER}/image/${name}.webp`, { width, height, svg }, density);
    world.resources.push({ name, type: 'image', url: `image/${name}.webp`, density });
  },

  sheet(name: string, drawings: readonly Drawing[]): void {
    writeSheet(`${FOLDER}/sheet/${name}`, drawings);
    // Joined by commas, so a drawing's name must not contain one.
    const subkeys = drawings.map(drawing => drawing.name).join(',');
    world.resources.push({
      name: `${name}_json`,
      type: 'sheet',
      url: `sheet/${name}.json`,
      density: 2,
      subkeys,
    });
  },

  /** Pictures that follow each other. */
  clip(name: string, frameRate: number, drawings: readonly Omit<Drawing, 'name'>[]): void {
    // Frames count from 1, and the clip's data refers to them by these same names.
    const named = drawings.map((drawing, index) => ({ ...drawing, name: `${name}_${index + 1}` }));
    writeSheet(`${FOLDER}/clip/${name}_tex`, named);
    world.resources.push({
      name: `${name}_tex_json`,
      type: 'sheet',
      url: `clip/${name}_tex.json`,
      density: 2,
    });
    world.json(`${name}_mc_json`, {
      frameRate,
      frames: named.map(drawing => ({ res: drawing.name })),
      labels: [{ name, frame: 0 }],
    });
  },

  /** Numbers in painted letters: the client draws the characters in this style. */
  font(
    name: string,
    style: { size: number; colors: readonly [string, string]; stroke: number; strokeColor: string },
  ): void {
    // The sheet holds nothing but a blank, as the characters are not drawn here; the style file
    // points to it and carries the look.
    writeSheet(`${FOLDER}/font/${name}`, [{ name: ' ', width: 4, height: 4, svg: '' }], 1);
    update(`${FOLDER}/font/${name}_style.json`, JSON.stringify({ file: `${name}.webp`, frames: {}, style }));
    world.resources.push({ name, type: 'font', url: `font/${name}_style.json` });
  },

  json(name: string, data: unknown): void {
    update(`${FOLDER}/json/${name}.json`, JSON.stringify(data));
    world.resources.push({ name, type: 'json', url: `json/${name}.json` });
  },

  group(name: string, keys: readonly string[]): void {
    world.groups.push({ name, keys: keys.join(',') });
  },

  folder: FOLDER,
};
