import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { device } from '../src/engine/fetch.ts';
import { pictureSize } from '../src/engine/pictureSize.ts';
import { resources } from '../src/engine/resources.ts';
import { theme } from '../src/engine/skin/theme.ts';

const folders = ['.build/world', '.build/resource'].map(folder => join(import.meta.dirname, '..', folder));

/** A picture from the disk. */
export interface FileImage {
  file: string;
  width: number;
  height: number;
}

function find(url: string): string {
  const path = url.replace(/^resource\//, '').replace(/\?.*/, '');
  const file = folders.map(folder => join(folder, path)).find(existsSync);
  if (!file) throw new Error(`404 ${url}`);
  return file;
}

/** For tests in Node: the real skins and the sample world's resources, from the disk. Pictures are their files and sizes. */
export function loadGenerated(): void {
  device.fetch = async (url, kind) => {
    const file = find(url);
    // At once: however busy the machine, a test finds its pictures after the same number of frames.
    const bytes = readFileSync(file);
    if (kind === 'json') return JSON.parse(bytes.toString());
    if (kind === 'text') return bytes.toString();
    if (kind === 'bytes') return new Uint8Array(bytes);
    const [width, height] = pictureSize(bytes)!;
    const image: FileImage = { file, width, height };
    return { width, height, density: 1, image };
  };
  const json = (folder: string, name: string) => JSON.parse(readFileSync(join(folder, name), 'utf8'));
  resources.setConfig(json(folders[0]!, 'default.res.json'), 'resource/');
  theme.load(json(folders[1]!, 'default.thm.json'));
}
