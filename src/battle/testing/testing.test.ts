import { beforeEach, expect, test, vi } from 'vitest';
import '../../gen/widgets.ts';
import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { layers } from '../../app/layers.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { startShell } from '../../app/testing.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { advance, tap } from '../../engine/testing.ts';
import type { TextInput } from '../../engine/text/TextInput.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import { FightMediator } from '../FightMediator.ts';
import { FightPy } from '../FightPy.ts';
import { FightTestInput } from './FightTestInput.ts';
import { FightTestModel } from './FightTestModel.ts';

loadGenerated();
facade().registerMediator(new FightMediator());

const toasts: string[] = [];
const send = vi.fn(async (_package: string, _message: string, _body: object) => ({}));

beforeEach(() => {
  startShell();
  toasts.length = 0;
  send.mockClear();
  vi.spyOn(Utils.MsgUtils, 'addMidMsg').mockImplementation(text => void toasts.push(String(text)));
  vi.spyOn(Utils.Socket, 'send').mockImplementation(send as never);
  GameMVC.fightPy = new FightPy();
  GameMVC.zzqPy = {} as never;
});

const open = (type: 1 | 2) => {
  MainJumpConfig.jumpTo('FIGHT_TEST', false, { type });
  advance(400);
  return layers.panelLayer.children.find(child => child instanceof FightTestInput);
};

test('teams that are typed fight, and are there again the next time', () => {
  const panel = open(2)!;
  (panel.gp_a.children[1] as TextInput).text = '40001005';
  panel.et_record.text = '{"no":"record"';
  tap(panel.btn_go);
  expect(toasts).toEqual(['战报解析失败']);
  advance(400);
  const [, message, body] = send.mock.calls[0]!;
  expect(message).toBe('WchessBattleTest');
  expect(body).toEqual({ attackTeam: [0, 40001005, 0, 0, 0, 0, 0, 0], defenceTeam: Array(8).fill(0) });
  expect((open(2)!.gp_a.children[1] as TextInput).text).toBe('40001005');
  // The same way closes it.
  expect(open(2)).toBeUndefined();
});

test("a model's first adjustment gives it a row of its own", () => {
  Config.pack.t_hero_model_offset = {};
  Config.pack.t_hero = {};
  const tuner = layers.panelLayer.add(new FightTestModel());
  tap(tuner.btn_up10);
  expect(toasts).toEqual(['请选中输入框']);
  vi.spyOn(Utils.DragonBoneTools, 'create').mockImplementation(() => {});
  tuner.et_attacker.text = 'hero_new';
  tap(tuner.btn_attacker);
  tap(tuner.gp_offsets.children[2]!);
  tap(tuner.btn_up10);
  tap(tuner.btn_down1);
  expect(Config.heroModelOffsetConfig('hero_new')).toMatchObject({ attkOX: 9, headOX: 0, flyBackDelay: 0 });
});
