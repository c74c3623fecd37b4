import { existsSync, readFileSync } from 'node:fs';
import type { ResourceConfig } from '../src/engine/resources.ts';
import { update } from './files.ts';

/** What the client brings itself. A channel's own configuration adds everything else. */
const own: ResourceConfig = {
  resources: [
    { name: 'agent_json', type: 'json', url: 'agent_json.json' },
    { name: 'kit_json', type: 'sheet', url: 'kit/kit.json', density: 2 },
    { name: 'kit_background_png', type: 'image', url: 'kit/background.png' },
    { name: 'package_json', type: 'json', url: 'package_json.json' },
    { name: 'game_proto', type: 'text', url: 'game_proto.txt' },
  ],
  groups: [],
};

/** Writes the resource configuration of a release, and that of the sample world with all it adds. */
export function writeResourceConfigs(): void {
  const list = '.build/world/resources.json';
  const world: ResourceConfig = existsSync(list)
    ? JSON.parse(readFileSync(list, 'utf8'))
    : { resources: [], groups: [] };
  const all = { resources: [...own.resources, ...world.resources], groups: [...own.groups, ...world.groups] };
  update('.build/resource/agent_json.json', readFileSync('src/launch/agent.json', 'utf8'));
  update('.build/resource/default.res.json', JSON.stringify(own));
  update('.build/world/default.res.json', JSON.stringify(all));
}
