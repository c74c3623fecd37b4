/*
 * Plays both ways of forging a suit from the choice of pieces to the request. Panels are not shown
 * but collected in `panels`, and a test closes them by hand with the result it wants. The
 * equipment module is replaced by a small stock and a `forge` mock, whose first call shows what
 * would be handed in.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { GameMVC } from '../../app/GameMVC.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { Utils } from '../../app/Utils.ts';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { HeroEquipVO } from '../../data/vo/gear.ts';
import { settle, tap } from '../../engine/testing.ts';
import { run, startActivities } from '../testing.ts';

const GOLD = 7;
/** Type, colour and profession of a piece are its last digits. */
const codeOf = (type: number, color: number, suit = 0) => 80_000_000 + type * 100 + color * 10 + suit;
/**
 * Three pieces of each type: a plain one of colour 3 and a golden one for suits 1 and 2. Type 1,
 * golden, suit 2 gives 80,000,172.
 */
const codes = [1, 2, 3, 4].flatMap(type => [codeOf(type, 3), codeOf(type, GOLD, 1), codeOf(type, GOLD, 2)]);
/**
 * Recipe 5 makes a suit from two plain pieces, recipe 6 exchanges four golden ones.
 */
const tables = {
  t_hero_equip: Object.fromEntries(
    codes.map(code => [
      code,
      { code, type: Math.floor(code / 100) % 10, color: Math.floor(code / 10) % 10, professionSuit: code % 10 },
    ]),
  ),
  t_hero_equip_compound: {
    5: { id: 5, type: 2, color: 3, num: 2, costs: '[]', rewards: JSON.stringify([[8, codeOf(1, GOLD, 1), 1]]) },
    6: { id: 6, type: 3, color: GOLD, num: 4, costs: '[]', rewards: JSON.stringify([[8, codeOf(1, GOLD, 2), 1]]) },
  },
}; // prettier-ignore

let told: string[];
let panels: { obj: any; closeCB?: (result: unknown) => void }[];
let forge: ReturnType<typeof vi.fn>;

beforeEach(() => {
  startActivities(tables);
  told = [];
  panels = [];
  vi.spyOn(Utils.MsgUtils, 'addMidMsg').mockImplementation(text => void told.push(String(text)));
  vi.spyOn(PopUpManager, 'addPopUp').mockImplementation(panel => void panels.push(panel));
  // Effects end at once, so no test waits for an animation.
  Utils.DragonBoneTools.playOnce = async () => {};
  // Calling `beforeCB` is what marks success; without it the preview would report a refusal.
  forge = vi.fn(async ({ beforeCB }) => beforeCB(() => {}));
  // Has the same code as a spare piece but is worn by a hero, so it must not be offered.
  const worn = { uuid: 'worn', code: codeOf(1, GOLD, 1), heroUuid: 'hero', num: 1 };
  const pieces = [
    ...codes.map(code => ({ uuid: `u${code}`, code, heroUuid: '', num: code === codeOf(1, 3) ? 3 : 1 })),
    worn,
  ].map(piece => new HeroEquipVO(piece as never));
  GameMVC.heroThingPy = {
    AllEquipInfo: new Map(pieces.map(piece => [piece.uuid, piece])),
    // An empty hero uuid asks for the pieces that nobody wears.
    getHeroEquips: (hero: string) => pieces.filter(({ heroUuid }) => heroUuid === hero),
    HeroEquipCompound: forge,
  } as never;
});

async function open(code: number, content: unknown, data: object): Promise<any> {
  run(code, content, data);
  GameMVC.activityMed.showViewByCode(code);
  await settle(700);
  return GameMVC.activityMed.getViewByCode(code);
}

/** Picks from the panel that a tap opens, and tells what it offered. */
function pick(slot: any, ...uuids: string[]): string[] {
  // The tap has to come first, since it puts the panel on the list.
  tap(slot);
  const { obj, closeCB } = panels.pop()!;
  const { getInfos, selectUuids } = obj.params;
  // Changed in place, as the real panel does: the view holds this same list and would not see a
  // new one.
  selectUuids.splice(0, 9, ...uuids);
  closeCB!(selectUuids);
  return [...getInfos().keys()];
}

test('a suit is exchanged piece by piece, and only as a whole', async () => {
  // A limit of 2 with 1 used leaves one exchange.
  const view = await open(A.ProfessionSuitReplacement, [2], { num: 1 });
  const gold = (type: number, suit: number) => `u${codeOf(type, GOLD, suit)}#0`;
  tap(view.btn_forge);
  // Both suits are offered for the slot, but no plain, worn or other type of piece.
  expect(pick(view.gp_equi_0, gold(1, 1))).toEqual([gold(1, 1), gold(1, 2)]);
  pick(view.gp_equi_1, gold(2, 1));
  // The third slot takes type 4 and the fourth type 3, hence the order 1, 2, 4, 3 in the request.
  pick(view.gp_equi_2, gold(4, 1));
  pick(view.gp_equi_3, gold(3, 2));
  await settle();
  // The suits are mixed already, but the missing target is checked earlier and told first.
  tap(view.btn_forge);
  tap(view.gp_preview);
  panels.pop()!.closeCB!(6);
  await settle();
  // With a target set, the piece of suit 2 in the last slot is what stops it.
  tap(view.btn_forge);
  await settle();
  expect(told).toEqual([
    '当前所需置换职业装备为空',
    '当前未选择置换套装',
    '所需套装必须为同一职业套装，请重新选择',
  ]);
  pick(view.gp_equi_3, gold(3, 1));
  tap(view.btn_forge);
  await settle();
  expect(forge.mock.calls[0]![0]).toMatchObject({
    id: 6,
    type: 3,
    code: A.ProfessionSuitReplacement,
    uuidInfos: [1, 2, 4, 3].map(type => ({ equipUuid: `u${codeOf(type, GOLD, 1)}`, num: 1 })),
  });
  // Success empties both the target and the slots.
  expect([view.gp_preview.targetId, view.item_0.visible]).toEqual([0, false]);
});

test('plain pieces of any kind are forged into a suit, also several of a stack', async () => {
  const view = await open(A.ProfessionSuit1, [2], { num: 0 });
  const stack = `u${codeOf(1, 3)}`;
  // The stack of three counts as three copies, each with its own key; the other types have one
  // each.
  expect(pick(view.gp_slot, `${stack}#0`)).toEqual([
    ...[0, 1, 2].map(copy => `${stack}#${copy}`),
    ...[2, 3, 4].map(type => `u${codeOf(type, 3)}#0`),
  ]);
  tap(view.btn_forge);
  view.gp_preview.targetId = 5;
  await settle();
  // One piece is chosen where recipe 5 asks for two.
  tap(view.btn_forge);
  await settle();
  expect(told).toEqual(['请选择套装', '所需装备不足']);
  // Two copies of one stack must reach the request as a single entry with `num` 2.
  pick(view.gp_slot, `${stack}#0`, `${stack}#2`);
  tap(view.btn_forge);
  await settle();
  expect(forge.mock.calls[0]![0]).toMatchObject({
    id: 5,
    code: A.ProfessionSuit1,
    uuidInfos: [{ equipUuid: stack, num: 2 }],
  });
});
