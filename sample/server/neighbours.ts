import type { gameDef } from '../../src/gen/messages.ts';
import { costumes } from '../tables/wardrobe.ts';
import { now } from './days.ts';

const prefixes = ['勇敢', '沉默', '迷路', '闪光', '困倦', '骄傲', '温柔', '贪吃', '远行', '提灯'];
const names = ['骑士', '诗人', '剑客', '猎手', '学徒'];

/** When somebody went away who has been gone for so many seconds; 0 for who is there. */
const leftBefore = (seconds: number): number => seconds && now() - seconds;

/** The strongest of those who live in the sample world, the strongest first. */
export const neighbours: readonly gameDef.BaseInfo[] = Array.from({ length: 30 }, (_, index) => ({
  playerId: 20_001 + index,
  name: `${prefixes[index % prefixes.length]}的${names[(index * 7 + Math.floor(index / 10)) % names.length]}`,
  level: Math.max(1, 62 - index * 2),
  vipLevel: Math.max(0, 12 - index),
  avatar: `head_${String((index % 20) + 1).padStart(3, '0')}_1`,
  frame: '',
  fashionCode: (index % costumes.length) + 1,
  // The better half carries magical weapons.
  magicalCode: index < 15 ? 120_000_001 + (index % 3) : 0,
  fightCap: Math.round(980_000 * 0.82 ** index) + 1500,
  serverId: 1,
  get offlineTime() {
    return leftBefore(index % 3 ? 0 : 3600 * (index + 1));
  },
})) as gameDef.BaseInfo[];

const trades = ['木匠', '渔夫', '面包师', '钟表匠', '药师', '说书人', '园丁', '裁缝', '磨坊主'];

/** Everybody else. */
const townsfolk: readonly gameDef.BaseInfo[] = Array.from({ length: 90 }, (_, index) => ({
  playerId: 20_101 + index,
  name: `${prefixes[index % prefixes.length]}的${trades[Math.floor(index / prefixes.length)]}`,
  level: 4 + ((index * 7) % 36),
  vipLevel: index % 4,
  avatar: `head_${String((index % 20) + 1).padStart(3, '0')}_1`,
  frame: '',
  fashionCode: (index % costumes.length) + 1,
  fightCap: 2400 + ((index * 7) % 36) * 900 + index * 13,
  serverId: 1,
  get offlineTime() {
    return leftBefore(index % 3 ? 0 : 1800 * ((index % 40) + 1));
  },
})) as gameDef.BaseInfo[];

export const everybody = [...neighbours, ...townsfolk];
