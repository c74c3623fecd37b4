import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { device } from '../src/engine/fetch.ts';
import { resources } from '../src/engine/resources.ts';
import { theme } from '../src/engine/skin/theme.ts';

const folders = ['.build/world', '.build/resource'].map(folder => join(import.meta.dirname, '..', folder));

/** A picture from the disk. */
export interface FileImage {
  file: string;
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
    // A PNG's size stands in its first chunk.
    const image: FileImage = { file };
    return { width: bytes.readUInt32BE(16), height: bytes.readUInt32BE(20), density: 1, image };
  };
  const json = (folder: string, name: string) => JSON.parse(readFileSync(join(folder, name), 'utf8'));
  resources.setConfig(json(folders[0]!, 'default.res.json'), 'resource/');
  theme.load(json(folders[1]!, 'default.thm.json'));
}
