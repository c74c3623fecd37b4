// Plays and records the sample world's sounds, if their notes or instruments have changed.
import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { findFiles, update } from '../../../tools/files.ts';
import { flac } from './flac.ts';
import { render, sounds } from './render.ts';

const folder = '.build/world/sound';
const stampFile = '.build/stamps/sounds';
const fileOf = (name: string) => `${folder}/${name}.flac`;

/**
 * The stamp is a hash of the text of the TypeScript files found here, so editing a note, an
 * instrument or the encoder makes the sounds stale.
 */
const hash = createHash('sha1');
for (const file of findFiles(import.meta.dirname, '.ts')) hash.update(readFileSync(file));
const stamp = hash.digest('hex');
const isFresh =
  Object.keys(sounds).every(name => existsSync(fileOf(name))) &&
  existsSync(stampFile) &&
  readFileSync(stampFile, 'utf8') === stamp;
if (!isFresh) {
  mkdirSync(folder, { recursive: true });
  for (const [name, sound] of Object.entries(sounds)) writeFileSync(fileOf(name), flac(render(sound)));
  // Written last: if a render throws, the old stamp stays, and the next run starts over.
  update(stampFile, stamp);
}
