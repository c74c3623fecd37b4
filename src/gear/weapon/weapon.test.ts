import { expect, test, vi } from 'vitest';
import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { Utils } from '../../app/Utils.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { resources } from '../../engine/resources.ts';
import { advance, settle, tap, texts } from '../../engine/testing.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import { replies, startGear } from '../testing.ts';
import { skillsOf, weaponKinds } from './growth.ts';
import type { MagicalArtifactView } from './MagicalArtifactView.ts';
import { MagicalArtifactMediator } from './MagicalArtifactMediator.ts';
import { MagicalArtifactPy } from './MagicalArtifactPy.ts';
import { MagicalVO } from './MagicalVO.ts';
import type { MagicCommentView } from './MagicCommentView.ts';
import { MagicPutOnPanel, MutilTeamMagicPutOnPanel } from './MagicPutOnPanel.ts';

loadGenerated();

const [SHARD, STEEL, OIL] = [1, 2, 3].map(code => 30_000_000 + code);
const cost = (code: number | undefined, num: number) => `[[3,${code},${num}]]`;
const { MAIN, UP_SECTION_PANEL, MAGIC_COMMENT } = MagicalArtifactMediator.SV;

const codes = [7, 9];
const kind = (code: number) => ({
  code,
  name: `器${code}`,
  desc: '',
  initAttr: '[[1,1000000]]',
  wayDesc: '在塔里',
});

/** Levels 0 to 4, with a section from 2 on; the second skill opens there, the third never. */
function start(items: Record<number, number> = {}) {
  const player = startGear(
    {
      t_magical: Object.fromEntries(codes.map(code => [code, kind(code)])),
      t_magical_upgrade_costs: codes.flatMap(code =>
        [0, 1, 2, 3, 4].map(level => ({
          code,
          level,
          costs: level ? cost(STEEL, level) : cost(SHARD, code),
          skills: JSON.stringify([1, 2, 3].map(slot => 10 * level + slot)),
          skillUnlock: '[0,1,2]',
          attr: level === 4 ? '[[1,2000000]]' : '[]',
        })),
      ),
      t_magical_upsection_costs: codes.flatMap(code =>
        [0, 2].map((magicalLevel, level) => ({
          code,
          level,
          magicalLevel,
          costs: cost(OIL, level),
          skills: '[91,92,93]',
          attr: '[[1,1000000]]',
        })),
      ),
      t_skill_base: {},
      t_unlock: {},
    },
    items,
  );
  vi.spyOn(resources, 'isGroupLoaded').mockReturnValue(true);
  GameMVC.heroPy = { allHeroByUuid: new Map() } as never;
  GameMVC.magicalArtifactPy = new MagicalArtifactPy();
  facade().removeMediator(MagicalArtifactMediator.N);
  facade().registerMediator((GameMVC.magicalArtifactMed = new MagicalArtifactMediator()));
  return player;
}

const weapon = (code: number, level: number, more: object = {}) => ({
  uuid: `w${code}`,
  code,
  level,
  attr: '[[3,5000000],[1,0],[2,7000000]]',
  skillList: [{ code: 1 }],
  ...more,
});

function open(): MagicalArtifactView {
  GameMVC.magicalArtifactMed.showSubView(MAIN);
  advance(500);
  return GameMVC.magicalArtifactMed.getSubView<MagicalArtifactView>(MAIN)!;
}

test.each([
  { why: 'a new weapon can be had', items: { [SHARD!]: 7 }, lit: [true, false] },
  {
    why: 'nobody may activate yet',
    items: { [SHARD!]: 7 },
    closed: MODULE.MagicalUpGrade,
    lit: [false, false],
  },
  { why: 'a level can be paid for', items: { [STEEL!]: 2 }, owned: weapon(9, 1), lit: [false, true] },
  {
    why: 'nobody may advance yet',
    items: { [STEEL!]: 2 },
    owned: weapon(9, 1),
    closed: MODULE.MagicalUpSection,
    lit: [false, false],
  },
  {
    why: 'the cap asks for the next section',
    items: { [STEEL!]: 9 },
    owned: weapon(9, 2),
    lit: [false, false],
  },
  { why: 'the next section can be paid for', items: { [OIL!]: 1 }, owned: weapon(9, 2), lit: [false, true] },
])('dots stand in the order of the kinds: $why', ({ items, owned, closed, lit }) => {
  start(items);
  vi.spyOn(Utils.UnlockMgr, 'checkPass').mockImplementation(
    module => ({ allow: Number(module) !== closed }) as never,
  );
  GameMVC.magicalArtifactPy.updateMagicalDict(owned);
  NoticeManager.updateNotice(NT.MAGICAL);
  expect(GameMVC.magicalArtifactPy.localNotice).toEqual(lit);
  expect(NoticeManager.isNoticeShow(NT.MAGICAL)).toBe(lit.includes(true));
  vi.mocked(Utils.UnlockMgr.checkPass).mockRestore();
});

test.each([
  { why: 'a new one would have them', codes: [1, 2, 3], open: [true, false, false] },
  { why: 'as its level has them', owned: weapon(9, 1), codes: [1, 12, 13], open: [true, false, false] },
  {
    why: 'right after an advance as the section has them',
    owned: weapon(9, 2, { sectionLevel: 1 }),
    codes: [1, 92, 93],
    open: [true, true, false],
  },
  {
    why: 'then by its level again',
    owned: weapon(9, 3, { sectionLevel: 1 }),
    codes: [1, 32, 33],
    open: [true, true, false],
  },
])('skills are shown $why', ({ owned, codes: shown, open: opened }) => {
  start();
  const skills = skillsOf(weaponKinds()[1]!, owned && new MagicalVO(owned));
  expect([skills.map(({ code }) => code), skills.map(({ isOpen }) => isOpen)]).toEqual([shown, opened]);
});

test('the carried weapon is chosen first; it grows to its cap, then the next section waits', async () => {
  const { sent } = start();
  GameMVC.magicalArtifactPy.updateMagicalDict([weapon(7, 0), weapon(9, 1, { pos: 1 })]);
  const { stand, sheet } = open();
  expect([stand.lb_name.text, sheet.lb_level.text, sheet.btn_putOn.label]).toEqual(['器9', '1/2', '卸下']);
  expect(texts(sheet.gp_attr)).toEqual(['7', '5']);
  replies.MagicalUpGrade = { magical: weapon(9, 2, { pos: 1 }) };
  tap(sheet.btn_upgrade);
  tap(sheet.btn_upgrade);
  await settle();
  expect([sent, sheet.btn_upgrade.label, sheet.gp_costs.visible]).toEqual([
    ['MagicalUpGrade w9 1'],
    '进阶',
    false,
  ]);
  tap(sheet.btn_upgrade);
  advance(500);
  const panel = GameMVC.magicalArtifactMed.getSubView<any>(UP_SECTION_PANEL)!;
  // A refusal leaves it open.
  tap(panel.btn_up);
  await settle();
  expect(panel.stage).toBeTruthy();
  replies.MagicalUpSection = { magical: weapon(9, 2, { sectionLevel: 1 }) };
  tap(panel.btn_up);
  await settle();
  advance(500);
  expect([panel.stage, sheet.lb_level.text, sheet.btn_putOn.label]).toEqual([undefined, '2/4', '佩戴']);
});

test('what is not owned is shown as a new one would be, and activated when it can be paid for', async () => {
  const { sent } = start({ [SHARD!]: 7 });
  const view = open();
  const { sheet } = view;
  expect([sheet.lb_level.text, sheet.btn_putOn.visible, sheet.lb_way.text]).toEqual(['0/2', false, '']);
  view.list_weapons.changeTo({ itemIndex: 1 });
  tap(sheet.btn_activate);
  await settle();
  expect([sent, sheet.lb_way.text, sheet.btn_activate.enabled]).toEqual([[], '在塔里', false]);
  view.list_weapons.changeTo({ itemIndex: 0 });
  tap(sheet.btn_activate);
  await settle();
  expect(sent).toEqual(['MagicalActivate 7']);
});

test('a weapon that another hero wears changes hands only after a question', async () => {
  const { sent } = start();
  const hero = (name: string) => ({ config: { name } });
  GameMVC.heroPy = {
    allHeroByUuid: new Map([
      ['a', hero('甲')],
      ['b', hero('乙')],
    ]),
  } as never;
  GameMVC.magicalArtifactPy.updateMagicalDict([
    weapon(7, 1, { heroUuid: 'a' }),
    weapon(9, 2, { heroUuid: 'b' }),
  ]);
  const show = vi.spyOn(facade(), 'showSubView').mockReturnValue(undefined);
  const panel = new MagicPutOnPanel({ heroUuid: 'a' });
  PopUpManager.addPopUp({ obj: panel });
  advance(500);
  const button = (row: number) => (panel.list_weapons.cellAt(row) as any).btn_ope;
  expect([button(0).label, button(1).label]).toEqual(['卸下', '佩戴']);
  expect(texts(panel)).toContain('（乙已佩戴）');
  tap(button(1));
  await settle();
  expect(sent).toEqual([]);
  const { clickCB } = show.mock.lastCall![2] as any;
  clickCB({ type: 0 });
  replies.PutMagicalOn = { magicalList: [weapon(7, 1), weapon(9, 2, { heroUuid: 'a' })] };
  clickCB({ type: 1 });
  await settle();
  expect([sent, button(0).label, button(1).label]).toEqual([['PutMagicalOn w9 a'], '佩戴', '卸下']);
  show.mockRestore();
});

test('nobody is asked about a hero who has gone with a weapon in hand', async () => {
  const { sent } = start();
  GameMVC.heroPy = { allHeroByUuid: new Map([['a', {}]]) } as never;
  GameMVC.magicalArtifactPy.updateMagicalDict(weapon(9, 2, { heroUuid: 'gone' }));
  const panel = new MagicPutOnPanel({ heroUuid: 'a' });
  PopUpManager.addPopUp({ obj: panel });
  advance(500);
  tap((panel.list_weapons.cellAt(0) as any).btn_ope);
  await settle();
  expect(sent).toEqual(['PutMagicalOn w9 a']);
});

test('a hero of a saved team gets its weapon there, whoever wears it otherwise', async () => {
  const { sent } = start();
  GameMVC.magicalArtifactPy.updateMagicalDict(weapon(9, 2, { heroUuid: 'b' }));
  let bearer = '';
  const changeHeroMagical = vi.fn(async (_team: number, heroUuid: string, uuid: string) => {
    bearer = uuid && heroUuid;
  });
  GameMVC.heroMutiTeamPy = {
    getHeroOriginalUuid: () => 'a',
    getMagicHeroUuid: () => bearer,
    changeHeroMagical,
  } as never;
  const panel = new MutilTeamMagicPutOnPanel({ heroUuid: 'copy', teamId: 2 });
  PopUpManager.addPopUp({ obj: panel });
  advance(500);
  const { btn_ope: button } = panel.list_weapons.cellAt(0) as any;
  for (const _tap of ['on', 'off']) {
    tap(button);
    await settle();
  }
  expect([changeHeroMagical.mock.calls, sent]).toEqual([
    [
      [2, 'a', 'w9'],
      [2, 'a', ''],
    ],
    [],
  ]);
});

test('the comments begin with the weapon at its best', async () => {
  start();
  const asked: unknown[] = [];
  GameMVC.loginPy = { serverSelect: { s_id: 1, area: 2 } } as never;
  vi.spyOn(Utils.Http, 'toGet').mockImplementation(async (query: any) => {
    asked.push([query.action, query.code, query.moduleType]);
    return { num: 3, status: 0 };
  });
  GameMVC.magicalArtifactMed.showSubView(MAGIC_COMMENT, { info: { code: 9 } });
  advance(500);
  await settle();
  const view = GameMVC.magicalArtifactMed.getSubView<MagicCommentView>(MAGIC_COMMENT)!;
  expect([view.lb_level.text, texts(view.gp_attr)]).toEqual(['4/4', ['4']]);
  tap(view.comments.btn_like);
  await settle();
  expect(asked).toContainEqual(['set_HerothumbsUp', 9, 9]);
});
