import { SWITCH } from '../data/enums/SWITCH.ts';
import { resources } from '../engine/resources.ts';
import { Config } from '../data/Config.ts';
import { ResourceUtils } from './ResourceUtils.ts';
import { Utils } from './Utils.ts';

let substitutes: Map<string, string> | undefined;

/** A channel may show other pictures than the game's own; the tables say which. */
function buildSubstitutes(): void {
  const rows = Object.values(Config.getResChangeConfig());
  if (!rows.length) return;
  substitutes = new Map();
  if (!Utils.SDKMgr.getPerformConfig(SWITCH.ResChange)) return;
  for (const { src, tar } of rows) {
    substitutes.set(src, tar);
    substitutes.set(ResourceUtils.png(src), ResourceUtils.png(tar));
    substitutes.set(`${src}_jpg`, `${tar}_jpg`);
  }
}

export function substituteName(name: string): string {
  if (!substitutes) buildSubstitutes();
  return substitutes?.get(name) ?? name;
}

/** Images find their pictures through the substitutes. */
export function installAssetAdapter(): void {
  const load = resources.getAsset;
  resources.getAsset = (source, callback, context) => load(substituteName(source), callback, context);
}
