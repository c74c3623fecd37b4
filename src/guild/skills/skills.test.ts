import { beforeEach, expect, test, vi } from 'vitest';
import '../../gen/widgets.ts';
import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { layers } from '../../app/layers.ts';
import { startShell } from '../../app/testing.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { settle, tap, texts } from '../../engine/testing.ts';
import type { TipsParams } from '../../ui/dialogs/TipsDialog.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import { GuildSkillMainView } from './GuildSkillMainView.ts';
import { GuildSkillPy } from './GuildSkillPy.ts';

loadGenerated();

const row = (type: number, level: number, condition = '') => ({
  type,
  level,
  name: `s${type}-${level}`,
  icon: '',
  attrAdd: `[[1,${level * 10}00000]]`,
  costs: '[[1,4,5]]',
  condition,
});

let store: GuildSkillPy;
let screen: GuildSkillMainView;
const sent = vi.fn();

beforeEach(async () => {
  startShell();
  Object.assign(Config.pack, {
    t_guild_skill: {
      101001: row(1, 1),
      101002: row(1, 2),
      102001: row(2, 1, '[[1,2]]'),
      501001: row(1, 1),
    },
    t_guild_skill_reset: { 1: { costs: '' }, 2: { costs: '[[1,1,50]]' }, 3: { costs: '[[1,1,90]]' } },
  });
  GameMVC.backpackPy = { getInfoByCode: () => ({ haveNum: 0 }) } as never;
  vi.spyOn(Utils.DragonBoneTools, 'playOnce').mockResolvedValue();
  sent.mockReset();
  vi.spyOn(Utils.Socket, 'send').mockImplementation(sent);
  store = GameMVC.guildSkillPy = new GuildSkillPy();
  screen = layers.panelLayer.add(new GuildSkillMainView());
  await settle();
});

const learn = async (professionType: number, levels: Record<number, number>) => {
  store.updateGuildSkillInfo({ skillList: [{ professionType, skill: JSON.stringify(levels) }], resetNum: 0 });
  screen.updateView();
  await settle();
};

const shown = () => ({
  name: screen.lb_name.text,
  lines: texts(screen.gp_lines),
  canLearn: screen.btn_upgrade.visible,
});

test('a skill shows what it gives and what its next level would', async () => {
  await learn(1, {});
  expect(shown()).toEqual({ name: 's1-0', lines: ['战士攻击 +0', '+1'], canLearn: true });
  await learn(1, { 1: 1 });
  expect(shown()).toEqual({ name: 's1-1', lines: ['战士攻击 +1', '+2'], canLearn: true });
  await learn(1, { 1: 2 });
  expect(shown()).toEqual({ name: 's1-2', lines: ['战士攻击 +2'], canLearn: false });
});

test('a skill says which other one it waits for', async () => {
  await learn(1, { 1: 1 });
  tap(screen.gp_slots.childAt(1)!);
  expect(screen.lb_condition.text).toBe('需要上一个技能达到2级');
  await learn(1, { 1: 2 });
  expect(screen.lb_condition.text).toBe('');
});

test('the last profession is the hunter, and learns for itself', async () => {
  sent.mockResolvedValue({ info: { skillList: [{ professionType: 5, skill: '{"1":1}' }] } });
  tap(screen.tabs.cellAt(3)!);
  await settle();
  tap(screen.btn_upgrade);
  await settle();
  expect(sent.mock.calls[0]!.slice(0, 3)).toEqual([
    'guildSkill',
    'LearnGuildSkill',
    { professionType: 5, type: 1 },
  ]);
  expect(store.GetProSkillInfo(5, 1)).toBe(1);
});

test.each([
  [0, undefined],
  [1, '[[1,1,50]]'],
  [2, '[[1,1,90]]'],
  [9, '[[1,1,90]]'],
])('after %i resets the next one costs %s', async (resetNum, cost) => {
  store.updateGuildSkillInfo({ skillList: [], resetNum });
  const ask = vi.spyOn(facade(), 'showSubView').mockReturnValue(undefined);
  tap(screen.btn_reset);
  const params = ask.mock.lastCall![2] as TipsParams;
  expect([params.cost, Boolean(params.cb)]).toEqual([cost, cost !== undefined]);
});
