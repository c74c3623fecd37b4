/*
 * Exercises the hero store, the halo lookup, the checks behind the red dots and the question asked
 * before heroes are spent. A fresh store from startHeroes precedes each test, and heroes enter it
 * as server messages through updateHeroDict. The checks read their tables from Config.pack, which
 * the tests overwrite with the few rows they need. Requests are answered from replies, so a method
 * without an entry there behaves like one that was refused.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import '../gen/widgets.ts';
import { facade } from '../app/AppFacade.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { Utils } from '../app/Utils.ts';
import { Config } from '../data/Config.ts';
import { settle } from '../engine/testing.ts';
import { askBeforeSpending } from '../ui/heroes/spending.ts';
import * as notices from './notices.ts';
import { getActivatedHaloId } from '../data/halos.ts';
import type { HeroPy } from './HeroPy.ts';
import type { UpstarData } from './materials.ts';
import { message, replies, startHeroes } from './testing.ts';

let heroPy: HeroPy;
beforeEach(() => void (heroPy = startHeroes()));

test('heroes change places one record at a time', () => {
  heroPy.updateHeroDict([message('a', 105, { pos: 1 }), message('b', 205, { pos: 2 }), message('c', 305)]);
  // Kept to prove below that a later record updates this same object instead of putting a new one
  // in its place.
  const hero = heroPy.allHeroByUuid.get('b');
  heroPy.updateHeroDict(message('b', 205, { pos: 4 }));
  // One map holds both directions: number keys are slots, string keys are uuids. Moving "b" from 2
  // to 4 has to free slot 2, fill slot 4 and change the hero's own entry.
  expect([2, 4, 'b'].map(key => heroPy.heroUuid22Pos.get(key))).toEqual([undefined, 'b', 4]);
  expect(heroPy.allHeroByUuid.get('b')).toBe(hero);
  // The newcomer stands there before the record of the displaced one arrives.
  heroPy.updateHeroDict(message('c', 305, { pos: 1 }));
  // For the moment two heroes claim slot 1: the slot names "c", while the entry of "a" still says
  // 1.
  expect([heroPy.heroAt(1)?.uuid, heroPy.heroUuid22Pos.get('a')]).toEqual(['c', 1]);
  // Taking "a" off must clear its own entry only. If it freed slot 1 as well, "c" would drop out
  // of the team checked next.
  heroPy.updateHeroDict(message('a', 105, { pos: 0 }));
  expect(heroPy.team.map(({ uuid }) => uuid)).toEqual(['c', 'b']);
  // "c" was given away while no answer came.
  heroPy.updateHeroDict([message('b', 205, { pos: 4 }), message('a', 105)], true);
  // The full list names "b" first, yet the keys stay "a", "b", because a merge keeps the order of
  // heroes already held.
  expect([[...heroPy.allHeroByUuid.keys()], heroPy.team, heroPy.heroUuid22Pos.has('c')]).toEqual([
    ['a', 'b'],
    [hero],
    false,
  ]);
});

test.each([
  ['all places filled', [105, 205, 105], false, [1]],
  ['one is missing', [105, 205], false, []],
  ['one hero fills one place', [105, 105, 105], false, []],
  ['each game has its own', [105, 205, 105], true, []],
])('a halo shines if heroes of its races stand together: %s', (_title, codes, isChess, lit) => {
  // Halo 1 asks for two heroes of race 1 and one of race 2, in whatever order they stand, so 105,
  // 205, 105 lights it and 105, 105, 105 does not. Halo 2 asks for race 3, which no case supplies.
  Config.pack.t_hero_halo = {
    1: { id: 1, haloType: 1, type: 1, slot1: 1, slot2: 1, slot3: 2, slot4: '' },
    2: { id: 2, haloType: 2, type: 1, slot1: 3 },
  } as never;
  // Both games get the same hero rows, so the empty chess result comes from the halos and not from
  // unknown hero codes.
  Config.pack.t_chess_hero = Config.pack.t_hero as never;
  expect(getActivatedHaloId(codes, isChess)).toEqual(lit);
});

/** Takes one more of the same kind, and others of four stars. */
function askFor(others: string, third = ''): void {
  // Costs are JSON text, as in the real table. The first slot asks for one more 104 in each case,
  // and the cases vary only slots two and three.
  Config.pack.t_hero_upstar_costs = {
    104: {
      level: 1,
      oneSlotCosts: '[1,[[4,104,1]]]',
      twoSlotCosts: others,
      threeSlotCosts: third,
      fourSlotCosts: '',
      fiveSlotCosts: '[0,[[1,2,100]]]',
    },
  } as never;
}

// In a list like 2,4,0,2 the cases bear out race, stars and, last, how many; race 0 takes anyone.
// In "who fits twice gives way" 205 suits both slots, so slot two has to take 105 and leave 205
// for slot three, which accepts race 2 alone.
test.each([
  ['the last copy is kept for its own slot', ['104', '204'], '[2,[0,4,0,2]]', '', false],
  ['two copies and another one', ['104', '104', '204'], '[2,[0,4,0,2]]', '', true],
  ['nobody is given twice', ['104', '204', '204'], '[2,[2,4,0,1]]', '[2,[2,4,0,2]]', false],
  ['three for two slots', ['104', '204', '204', '204'], '[2,[2,4,0,1]]', '[2,[2,4,0,2]]', true],
  ['a copy competes with its own race alone', ['104', '204'], '[2,[2,4,0,1]]', '', true],
  ['who fits twice gives way', ['104', '205', '105'], '[2,[0,5,0,1]]', '[2,[2,5,0,1]]', true],
  ['an empty list asks for nobody', ['104'], '[]', '', true],
  ['of a race that nobody has', ['104', '204'], '[2,[3,4,0,1]]', '', false],
])('a star is within reach if its heroes are there: %s', (_title, owned, second, third, isReady) => {
  askFor(second, third);
  // "me" is the hero that rises and "locked" is a second copy. Neither may be used up: in the
  // first case, counting either would fill the second slot and turn the expected false into true.
  heroPy.updateHeroDict([
    message('me', 104, { pos: 1 }),
    message('locked', 104, { isLocked: true }),
    ...owned.map((code, index) => message(`h${index}`, Number(code))),
  ]);
  // The check fills this object with the heroes picked for each slot. It has to stay empty when
  // the star is out of reach.
  const chosen: UpstarData = {};
  expect(notices.checkUpstarNotice(heroPy.heroAt(1), chosen)).toBe(isReady);
  const uuids = Object.values(chosen).flatMap(slot => slot.uuids);
  expect(new Set(uuids).size).toBe(uuids.length);
  expect(uuids.length > 0).toBe(isReady);
  expect(uuids).not.toContain('locked');
});

test('a red dot for what can be done right now', () => {
  const at = (level: number) => message('a', 105, { pos: 1, level });
  heroPy.updateHeroDict([at(9), message('b', 205)]);
  const hero = heroPy.heroAt(1);
  expect([notices.checkUpSectionNotice(hero), notices.checkFormationNotice(1)]).toEqual([false, false]);
  // The hero fetched before is updated in place, so the check below sees level 10 through the old
  // reference.
  heroPy.updateHeroDict(at(10));
  // The third slot is closed.
  expect([2, 3].map(notices.checkFormationNotice)).toEqual([true, false]);
  expect(notices.checkUpSectionNotice(hero)).toBe(true);
  // Only the money changes here, so the dot goes out for want of it and not because of the level.
  (GameMVC.backpackPy as any).money[2] = 0;
  expect(notices.checkUpSectionNotice(hero)).toBe(false);
});

test.each([
  ['none known', {}, false, false],
  [
    'a free one',
    { 1: { freeTimes: 0, timesTargeted: [] }, 2: { freeTimes: 2, timesTargeted: [] } },
    true,
    false,
  ],
  ['a reward', { 2: { hTimes: 10, timesTargeted: [71] } }, false, true],
  ['all rewards taken', { 2: { hTimes: 99, timesTargeted: [71, 72] } }, false, false],
])('summons light their dots: %s', (_title, pools, isFree, hasReward) => {
  // With 10 summons and 71 taken, 72 is still open. In the last case 99 summons would also reach
  // code 73, and the dot stays dark only because that row belongs to type 3.
  Config.pack.t_gashapon_times = {
    1: { type: 2, times: 5, code: 71 },
    2: { type: 2, times: 10, code: 72 },
    3: { type: 3, times: 1, code: 73 },
  } as never;
  // Object.entries gives the types back as strings, while the map is keyed by numbers.
  for (const [type, pool] of Object.entries(pools)) heroPy.summons.gashaponInfo.set(Number(type), pool);
  expect([notices.checkGashaNotice(), notices.checkGashaTimeRewardNotice(2)]).toEqual([isFree, hasReward]);
});

test('a new star is told with the hero as it was, and refusals change nothing', async () => {
  heroPy.updateHeroDict(message('a', 105));
  const request = { uuid: 'a', uuidInfos: [] };
  // No reply is set yet, so the request ends in undefined.
  expect(await heroPy.HeroUpStar(request)).toBeUndefined();
  replies.HeroUpStar = { hero: message('a', 106) };
  expect(await heroPy.HeroUpStar(request)).toMatchObject({ oldData: { code: 105 }, newData: { code: 106 } });
  expect(heroPy.allHeroByUuid.get('a')!.code).toBe(106);
});

test('heroes of saved teams are consumed only after a yes', async () => {
  const found = { name: '洛岚', teamModuleName: '矿战' };
  Object.assign(GameMVC.backpackPy, { checkMultiTeamTips: () => found });
  // Keeps the question from opening, so that its callback can be taken from the recorded call and
  // pressed by hand.
  const show = vi.spyOn(facade(), 'showSubView').mockImplementation(() => {});
  const request = { uuid: 'a', uuidInfos: [{ slotNum: 1, uuid: 'b' }] };
  await askBeforeSpending(['b'], async () => void (await heroPy.UpHeroDefend(request)));
  const { commonTips, clickCB } = show.mock.calls[0]![2] as any;
  expect(commonTips).toBe('选中的英雄中洛岚在矿战上阵，是否作为材料消耗？');
  // Type 0 is the refusal and must send nothing; type 1 below is the yes.
  clickCB({ type: 0 });
  expect(Utils.Socket.send).not.toHaveBeenCalled();
  clickCB({ type: 1 });
  await settle();
  expect(Utils.Socket.send).toHaveBeenCalledTimes(1);
  show.mockRestore();
});
