/*
 * Plays one hero exchange through the real view: refused while nobody is chosen, then filled in
 * the choice panel, confirmed in the spending dialog and sent. The set-up replaces the hero data
 * and the collections that go with it, and each test starts with no hero busy. The steps build on
 * each other, as the choice made in the panel is what the request must carry.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { layers } from '../../app/layers.ts';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { settle, tap } from '../../engine/testing.ts';
import { run, startActivities, type World } from '../testing.ts';
import { ActivityHeroConvertView } from './ActivityHeroConvertView.ts';

let world: World;
let busy: object | undefined;

/** Two heroes of five stars, one of them in the main team, and one of four. */
beforeEach(() => {
  // h0 to h2 have five stars and h3 has four. The main team holds h0, so a wish for five stars
  // leaves h1 and h2.
  const kinds = [5, 5, 5, 4].map((initStar, index) => ({
    code: 40_000_000 + index,
    initStar,
    race: 1,
    profession: 1,
  }));
  world = startActivities({ t_hero: Object.fromEntries(kinds.map(kind => [kind.code, kind])) });
  busy = undefined;
  GameMVC.heroPy = {
    allHeroByUuid: new Map(
      kinds.map((config, index) => [`h${index}`, { uuid: `h${index}`, code: config.code, config }]),
    ),
    heroUuid22Pos: new Map([['h0', 1]]),
  } as never;
  const none = new Map();
  Object.assign(GameMVC, {
    petPy: { allPetByUuid: none },
    heroThingPy: { AllEquipInfo: none, AllArtiInfo: none, AllTreasureInfo: none },
    magicalArtifactPy: { allMagicalArtifactByUuid: none },
    dungeonPy: { heroDict: none },
  });
  Object.assign(GameMVC.backpackPy, {
    checkMultiTeamTips: () => busy,
    checkHeroInTeam: () => undefined,
    getInfoByTypeCodeNum: () => ({ haveNum: 0 }),
  });
});

/**
 * The limit is 1, so a single exchange uses the row up.
 */
const open = async (requirements: unknown[], data = {}) => {
  run(A.HeroConvert, [[1, requirements, [[1, 1, 5]], 1]], { targeted: [], ...data });
  const view = layers.panelLayer.add(new ActivityHeroConvertView());
  await settle();
  view.updateView({ code: A.HeroConvert });
  await settle();
  // The cell is looked up at each call, since an update may have put another one in its place.
  const row = () => view.list_itemList.cellAt(0) as any;
  return {
    row,
    exchange: () => tap(row().btn_operate),
    slot: (index: number) => row().gp_rewards.childAt(index),
  };
};

test('heroes who match and are free can be chosen, and go with the exchange', async () => {
  // Any race and any profession, born with five stars, two of them; then 50 of a thing.
  const { row, exchange, slot } = await open([[2, 0, 0, 5, 2], [1, [[1, 1, 50]]]]); // prettier-ignore
  exchange();
  expect(world.sent.filter(([message]) => message === 'HeroConvert')).toEqual([]);
  // The thing comes first, then a plus.
  tap(slot(2));
  await settle(1000);
  const panel = layers.panelLayer.children.at(-1) as any;
  expect(panel.list_things.dataProvider.length).toBe(2);
  tap(panel.list_things.cellAt(0));
  tap(panel.list_things.cellAt(1));
  tap(panel.btn_confirm);
  await settle(1000);
  expect(slot(2).lb_num.text).toBe('2/2');
  const ask = vi.spyOn(facade(), 'showSubView').mockReturnValue(undefined);
  // A chosen hero who is busy elsewhere brings up the question, whose callback the test then
  // answers.
  busy = { name: '洛岚', teamModuleName: '矿战' };
  exchange();
  await settle();
  const { clickCB, commonTips } = ask.mock.lastCall![2] as any;
  expect(commonTips).toContain('洛岚在矿战上阵');
  world.replies.HeroConvert = { info: '{"targeted":[{"id":1,"num":1}]}' };
  clickCB({ type: 1 });
  await settle();
  // The heroes are shown second but were required first, so they go out under slot 1.
  const uuidInfos = ['h1', 'h2'].map(uuid => ({ slotNum: 1, uuid }));
  expect(world.sent.at(-1)).toEqual(['HeroConvert', { uuidInfos, code: A.HeroConvert, id: 1 }]);
  // The heroes are still in the stubbed data after the reply, so 0/2 proves that the view itself
  // emptied the choice.
  expect([row().btn_operate.label, slot(2).lb_num.text]).toEqual(['已兑换', '0/2']);
});
