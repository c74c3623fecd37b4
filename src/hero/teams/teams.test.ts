import { beforeEach, expect, test, vi } from 'vitest';
import '../../gen/widgets.ts';
import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { Utils } from '../../app/Utils.ts';
import { stage } from '../../engine/display/Stage.ts';
import { advance, settle, tap, texts } from '../../engine/testing.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import { HeroMediator } from '../HeroMediator.ts';
import { message, replies, startHeroes } from '../testing.ts';
import type { HeroFormationPanel } from './HeroFormationPanel.ts';
import { HeroMutiTeamMediator } from './HeroMutiTeamMediator.ts';
import { HeroMutiTeamPy } from './HeroMutiTeamPy.ts';

const copy = (uuid: string, pos: number, battlePos: number) =>
  message(`1-${uuid}`, 105, { originalUuid: uuid, pos, battlePos });
const worn = (uuid: string, heroUuid: string) => ({ uuid: `1-${uuid}`, originalUuid: uuid, heroUuid });

/** Heroes a and b; a wears a sword, b carries a magical staff. */
const team = (more: object = {}) => ({
  teamId: 1,
  heroList: [copy('a', 1, 1), copy('b', 2, 5)],
  heroEquipList: [worn('sword', 'a')],
  heroArtifactList: [],
  magicalList: [worn('staff', 'b')],
  pet: { uuid: '1-cat', originalUuid: 'cat' },
  ...more,
});

let teams: HeroMutiTeamPy;

beforeEach(async () => {
  loadGenerated();
  startHeroes().updateHeroDict([
    message('a', 105, { pos: 1, battlePos: 1 }),
    message('b', 205, { pos: 2, battlePos: 5 }),
    message('c', 305),
  ]);
  facade().removeMediator(HeroMediator.N);
  facade().registerMediator((GameMVC.heroMed = new HeroMediator()));
  facade().removeMediator(HeroMutiTeamMediator.N);
  facade().registerMediator((GameMVC.heroMutiTeamMed = new HeroMutiTeamMediator()));
  teams = GameMVC.heroMutiTeamPy = new HeroMutiTeamPy();
  replies.GetBattleFormationInfo = {
    battleFormationList: [team()],
    battleFormationModuleList: [{ moduleId: 4003, teamId: 1 }],
  };
  replies.ModifyBattleFormationTeam = { battleFormationInfo: team() };
  await teams.server_GetBattleFormationInfo();
});

const sent = () => vi.mocked(Utils.Socket.send).mock.calls.at(-1)![2] as any;
const members = () => sent().battleFormationTeamInfo.battleFormationHeroList;

const a = {
  heroUuid: 'a',
  pos: 1,
  battlePos: 1,
  heroEquipUuids: ['sword'],
  heroArtifactUuid: '',
  magicalUuid: '',
};
const b = {
  heroUuid: 'b',
  pos: 2,
  battlePos: 5,
  heroEquipUuids: [],
  heroArtifactUuid: '',
  magicalUuid: 'staff',
};

test.each([
  [
    'a hero takes over what the one before it had',
    () => teams.changeHero(1, 1, 'c'),
    [{ ...a, heroUuid: 'c' }, b],
  ],
  [
    'a new hero goes to the lowest free places',
    () => teams.changeHero(1, 5, 'c'),
    [
      a,
      b,
      { heroUuid: 'c', pos: 3, battlePos: 2, heroEquipUuids: [], heroArtifactUuid: '', magicalUuid: '' },
    ],
  ],
  [
    'a weapon has one bearer',
    () => teams.changeHeroMagical(1, 'a', 'staff'),
    [
      { ...a, magicalUuid: 'staff' },
      { ...b, magicalUuid: '' },
    ],
  ],
  [
    'a thing is taken off for another',
    () => teams.changeEquip(1, '1-a', '1-sword', 'axe'),
    [{ ...a, heroEquipUuids: ['axe'] }, b],
  ],
  ['everything is taken off', () => teams.oneKeyPutDown(1, 'a'), [{ ...a, heroEquipUuids: [] }, b]],
])('%s, and the server hears of the player’s own things', async (_name, change, expected) => {
  await change();
  expect(members()).toEqual(expected);
  expect(sent().battleFormationTeamInfo.petUuid).toBe('cat');
});

test('a reply that says nothing of name or pet leaves them', async () => {
  replies.ModifyBattleFormationTeam = { battleFormationInfo: team({ teamName: '远征', heroList: [] }) };
  await teams.changePet(1, 'cat');
  replies.ModifyBattleFormationTeam = { battleFormationInfo: team({ teamName: '', pet: undefined }) };
  await teams.changePet(1, 'dog');
  const { teamName, pet, heroList } = teams.getTeam(1)!;
  expect([teamName, pet.originalUuid, heroList.length]).toEqual(['远征', 'cat', 2]);
});

test('the mode’s team is marked, and another one can be chosen', async () => {
  const toast = vi.spyOn(Utils.MsgUtils, 'addMidMsg');
  GameMVC.heroMutiTeamMed.showSubView(1, { type: 2, moduleId: 4003 });
  advance(700);
  await settle();
  const list = GameMVC.heroMutiTeamMed.getSubView<any>(1).list_teams;
  const buttons = [0, 1, 2].map(index => list.cellAt(index).btn_operate);
  expect(buttons.map(({ label }) => label)).toEqual(['选择', '已选择', '选择']);
  tap(buttons[1]);
  tap(buttons[2]);
  expect(toast.mock.calls).toEqual([['已上阵'], ['该阵容没有上阵英雄']]);
  replies.ChooseBattleFormationTeam = { battleFormationModuleList: [] };
  tap(buttons[0]);
  await settle();
  expect([sent(), buttons[0].label]).toEqual([{ moduleId: 4003, teamId: 0 }, '已选择']);
});

test('a saved team’s screen shows the copies, and puts a new hero where it really stands', async () => {
  GameMVC.heroMutiTeamMed.showSubView(2, { teamId: 1, pos: 2 });
  advance(700);
  await settle();
  const view = GameMVC.heroMutiTeamMed.getSubView<any>(2);
  expect(texts(view)).toContain('h105');
  tap(view.gp_heroList.children[4]);
  advance(700);
  await settle();
  replies.ModifyBattleFormationTeam = {
    battleFormationInfo: team({
      heroList: [...team().heroList, message('1-c', 305, { originalUuid: 'c', pos: 3 })],
    }),
  };
  tap(GameMVC.heroMed.getSubView<any>(HeroMediator.SV.SELECT).list_hero.cellAt(0).btn_operate);
  await settle();
  expect(view.hero.originalUuid).toBe('c');
});

interface Drop {
  name: string;
  from: number;
  to: number | undefined;
  expected: Record<number, string> | undefined;
}

test.each<Drop>([
  { name: 'onto another hero', from: 1, to: 5, expected: { 1: 'b', 5: 'a' } },
  { name: 'onto a free place', from: 1, to: 3, expected: { 3: 'a', 5: 'b' } },
  { name: 'beside all places', from: 1, to: undefined, expected: undefined },
  { name: 'from a free place', from: 2, to: 3, expected: undefined },
])('a hero is dragged $name', async ({ from, to, expected }) => {
  GameMVC.heroMed.showSubView(HeroMediator.SV.FORMATION);
  advance(700);
  await settle();
  const panel: HeroFormationPanel = GameMVC.heroMed.getSubView<any>(HeroMediator.SV.FORMATION)!;
  stage.layOutNow();
  const middle = (pos: number | undefined) => {
    const { x, y } = pos ? (panel as any)[`place_${pos}`].localToStage(60, 60) : { x: 5, y: 5 };
    return [x, y] as const;
  };
  stage.touch('begin', ...middle(from));
  stage.touch('move', 300, 300);
  stage.touch('end', ...middle(to));
  vi.mocked(Utils.Socket.send).mockClear();
  panel.hide();
  const formations = vi
    .mocked(Utils.Socket.send)
    .mock.calls.map(([, , body]: any) => JSON.parse(body.formation));
  expect(formations).toEqual(expected ? [expected] : []);
});
