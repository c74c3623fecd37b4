import { vi } from 'vitest';
import '../gen/widgets.ts';
import { facade } from '../app/AppFacade.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { startShell } from '../app/testing.ts';
import { Utils } from '../app/Utils.ts';
import { Config } from '../data/Config.ts';
import { GeneralConfig } from '../app/GeneralConfig.ts';
import { HeroVO } from '../data/vo/gear.ts';
import { PlayerInfoVO } from '../data/vo/player.ts';
import { advance } from '../engine/testing.ts';
import type { gameDef } from '../gen/messages.ts';
import { HeroThingMediator } from './HeroThingMediator.ts';
import { HeroThingPy } from './HeroThingPy.ts';

/** What the server answers; a message without an entry gets no reply. */
export const replies: Record<string, object> = {};

/** Stores that own nothing. */
const stores = ['heroPy', 'heroThingPy', 'petPy', 'magicalArtifactPy', 'guajiPy', 'dungeonPy'] as const;

/** A player with some items before an empty stage. */
export function startGear(tables: object, items: Record<number, number> = {}) {
  startShell();
  for (const message of Object.keys(replies)) delete replies[message];
  Object.assign(Config.pack, tables);
  GameMVC.playerPy = { playerInfoVO: new PlayerInfoVO(), GetPlayerInfo: vi.fn() } as never;
  const nothing = new Map();
  for (const store of stores) GameMVC[store] = new Proxy({}, { get: () => nothing }) as never;
  const getItemNumByCode = (code: number) => items[code] ?? 0;
  GameMVC.backpackPy = {
    getItemNumByCode,
    getInfoByCode: (code: number) => ({
      info: GeneralConfig.getEntityConfigByCode(undefined, code),
      haveNum: getItemNumByCode(code),
    }),
    checkEnough: (costs: number[][]) => costs.every(([, code, num]) => getItemNumByCode(code!) >= num!),
    checkHeroInTeam: () => undefined,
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

/** The same with one hero, "hero", who can wear things. */
export function startThings(tables: object, items: Record<number, number> = {}) {
  const player = startGear(
    { t_unlock: {}, t_hero: { 1: { code: 1, profession: 1, subType: 7 } }, ...tables },
    items,
  );
  const hero = new HeroVO({ uuid: 'hero', code: 1, level: 30 } as gameDef.Hero);
  const nothing = new Map();
  Object.assign(GameMVC, {
    heroPy: { allHeroByUuid: new Map([['hero', hero]]) },
    heroMutiTeamPy: { battleFormationList: [] },
    petPy: { allPetByUuid: nothing },
    magicalArtifactPy: { allMagicalArtifactByUuid: nothing },
    dungeonPy: { heroDict: nothing },
    heroThingPy: new HeroThingPy(),
  });
  facade().removeMediator(HeroThingMediator.N);
  facade().registerMediator((GameMVC.heroThingMed = new HeroThingMediator()));
  return { ...player, hero, store: GameMVC.heroThingPy };
}

/** Opens one of the screens about things that heroes wear. */
export function openThing<View>(name: keyof typeof HeroThingMediator.SV, params: object): View {
  const id = HeroThingMediator.SV[name];
  GameMVC.heroThingMed.showSubView(id, params);
  advance(1000);
  return GameMVC.heroThingMed.getSubView(id) as View;
}
