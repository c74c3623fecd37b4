import { vi } from 'vitest';
import '../gen/widgets.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { startShell } from '../app/testing.ts';
import { Utils } from '../app/Utils.ts';
import { Config } from '../data/Config.ts';
import { GeneralConfig } from '../data/GeneralConfig.ts';
import { PlayerInfoVO } from '../data/vo/player.ts';

/** What the server answers; a message without an entry gets no reply. */
export const replies: Record<string, object> = {};

/** A player with some items before an empty stage. */
export function startGear(tables: object, items: Record<number, number> = {}) {
  startShell();
  for (const message of Object.keys(replies)) delete replies[message];
  Object.assign(Config.pack, tables);
  GameMVC.playerPy = { playerInfoVO: new PlayerInfoVO(), GetPlayerInfo: vi.fn() } as never;
  const getItemNumByCode = (code: number) => items[code] ?? 0;
  GameMVC.backpackPy = {
    getItemNumByCode,
    getInfoByCode: (code: number) => ({
      info: GeneralConfig.getEntityConfigByCode(undefined, code),
      haveNum: getItemNumByCode(code),
    }),
    checkEnough: (costs: number[][]) => costs.every(([, code, num]) => getItemNumByCode(code!) >= num!),
    handleClientReward: vi.fn(),
  } as never;
  const toasts: string[] = [];
  vi.spyOn(Utils.MsgUtils, 'addMidMsg').mockImplementation(text => void toasts.push(text as string));
  vi.spyOn(Utils.DragonBoneTools, 'playOnce').mockResolvedValue();
  const sent: unknown[] = [];
  vi.spyOn(Utils.Socket, 'send').mockImplementation((async (
    _package: string,
    message: string,
    body?: object,
  ) => {
    sent.push([message, ...Object.values(body ?? {})].join(' '));
    // Buttons wait for it.
    await new Promise(resolve => setImmediate(resolve));
    return replies[message];
  }) as never);
  return { items, sent, toasts };
}
