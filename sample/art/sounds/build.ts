// Plays and records the sample world's sounds, if their notes or instruments have changed.
import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { findFiles } from '../../../tools/files.ts';
import { flac } from './flac.ts';
import { render, sounds } from './render.ts';

const folder = '.build/world/sound';
const stampFile = `${folder}/sounds.stamp`;
const hash = createHash('sha1');
for (const file of findFiles(import.meta.dirname, '.ts')) hash.update(readFileSync(file));
const stamp = hash.digest('hex');
if (!existsSync(stampFile) || readFileSync(stampFile, 'utf8') !== stamp) {
  mkdirSync(folder, { recursive: true });
  for (const [name, sound] of Object.entries(sounds))
    writeFileSync(`${folder}/${name}.flac`, flac(render(sound)));
  writeFileSync(stampFile, stamp);
}
