import { existsSync, mkdirSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';

/** All files below a folder whose path ends so, in alphabetical order. */
export function findFiles(folder: string, ending: string): string[] {
  const found = readdirSync(folder, { recursive: true, encoding: 'utf8' });
  return found
    .filter(name => name.endsWith(ending))
    .map(name => `${folder}/${name}`)
    .sort();
}

/** Leaves a file alone that would not change: others watch it. */
export function update(file: string, content: string): void {
  if (existsSync(file) && readFileSync(file, 'utf8') === content) return;
  mkdirSync(dirname(file), { recursive: true });
  writeFileSync(file, content);
}
