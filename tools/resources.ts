import { createHash } from 'node:crypto';
import { existsSync, readFileSync } from 'node:fs';
import { dirname } from 'node:path';
import type { ResourceConfig } from '../src/engine/resources.ts';
import { update } from './files.ts';

/** What the client brings itself. A channel's own configuration adds everything else. */
const own: ResourceConfig = {
  resources: [
    { name: 'agent_json', type: 'json', url: 'agent_json.json' },
    { name: 'kit_json', type: 'sheet', url: 'kit/kit.json', density: 2 },
    { name: 'kit_background_png', type: 'image', url: 'kit/background.webp' },
    { name: 'package_json', type: 'json', url: 'package_json.json' },
    { name: 'game_proto', type: 'text', url: 'game_proto.txt' },
  ],
  groups: [],
};

/** A hash of its content makes a file's address its own: phones may keep it for ever. */
export const versionOf = (...contents: (string | Buffer)[]): string => {
  const hash = createHash('sha1');
  for (const content of contents) hash.update(content);
  return `?v=${hash.digest('hex').slice(0, 8)}`;
};

/** A sheet's picture is asked for with the sheet's version. */
const versioned =
  (folder: string) =>
  (item: ResourceConfig['resources'][number]): ResourceConfig['resources'][number] => {
    // Channels write into it after the build.
    if (item.name === 'agent_json') return item;
    const path = `${folder}/${item.url}`;
    const content = readFileSync(path);
    const isSheet = item.type === 'sheet' || item.type === 'font';
    const picture = isSheet ? [readFileSync(`${dirname(path)}/${JSON.parse(content.toString()).file}`)] : [];
    return { ...item, url: item.url + versionOf(content, ...picture) };
  };

/** Writes the resource configuration of a release, and that of the sample world with all it adds. */
export function writeResourceConfigs(): void {
  const list = '.build/world/resources.json';
  const world: ResourceConfig = existsSync(list)
    ? JSON.parse(readFileSync(list, 'utf8'))
    : { resources: [], groups: [] };
  update('.build/resource/agent_json.json', readFileSync('src/launch/agent.json', 'utf8'));
  const ours = own.resources.map(versioned('.build/resource'));
  const all = {
    resources: [...ours, ...world.resources.map(versioned('.build/world'))],
    groups: [...own.groups, ...world.groups],
  };
  update('.build/resource/default.res.json', JSON.stringify({ ...own, resources: ours }));
  update('.build/world/default.res.json', JSON.stringify(all));
}
