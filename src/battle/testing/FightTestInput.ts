import { notify } from '../../app/AppFacade.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { EBattleType } from '../../data/enums/battle.ts';
import { clock } from '../../engine/clock.ts';
import type { Group } from '../../engine/display/Group.ts';
import { parseJson, readRecord } from '../../engine/json.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { TextInput } from '../../engine/text/TextInput.ts';
import { Component } from '../../engine/ui/Component.ts';
import type { battle } from '../../gen/messages.ts';
import type { FightRequest } from '../Fight.ts';
import { GUIDE_INNER_FIGHT } from './sampleRecord.ts';
import { typed } from './skillTest.ts';

export const FIGHT_TYPE = { REGULAR: 1, CHESS: 2 } as const;
type FightType = (typeof FIGHT_TYPE)[keyof typeof FIGHT_TYPE];

const KINDS = {
  [FIGHT_TYPE.REGULAR]: {
    title: '常规战斗',
    message: 'BattleTest',
    sides: ['attacks', 'defence'],
    slots: 6,
    prompt: '请输入{"code":40001005}',
    empty: { code: 0 },
  },
  [FIGHT_TYPE.CHESS]: {
    title: '自走棋战斗',
    message: 'WchessBattleTest',
    sides: ['attackTeam', 'defenceTeam'],
    slots: 8,
    prompt: '直接输入code',
    empty: 0,
  },
} as const;

const KEY = 'FightTestInput_';
/** The panel has gone by then. */
const TO_REQUEST = 250;
const TO_RECORD = 500;

const load = (key: string) => Utils.LocalStorageUtil.getItem(KEY + key, true) ?? '';
const store = (key: string, text: string) => Utils.LocalStorageUtil.setItem(KEY + key, text, true);

const request = (body: Omit<FightRequest, 'type'>, type: number = EBattleType.EBattleTypeTest) =>
  notify(CN.FIGHT_REQ_ANY_FIGHT, { type, ...body } satisfies FightRequest);

function recordOf(text: string): battle.SBattleResultP | undefined {
  const record = Object.hasOwn(GUIDE_INNER_FIGHT, text) ? GUIDE_INNER_FIGHT[text] : typed<any>(text);
  return record?.teams ? record : undefined;
}

/** Lets developers try battles: between teams that they type, from a record, or a played one again. */
export class FightTestInput extends skinned('FightTestInputSkin', Component) {
  readonly #kind: (typeof KINDS)[FightType];
  readonly #sides: readonly TextInput[][];

  constructor(private readonly type: FightType = FIGHT_TYPE.REGULAR) {
    super();
    this.createParts();
    const kind = (this.#kind = KINDS[type]);
    this.frame.title = kind.title;
    const { campA = [], campB = [] } = readRecord<unknown[]>(load(String(type)));
    this.#sides = [this.#fill(this.gp_a, campA), this.#fill(this.gp_b, campB)];
    this.et_record.text = load('fake');
    this.et_uuid.text = load('replay');
    this.btn_close.onTap(() => notify(CN.FIGHT_OPEN_OR_CLOSE_FIGHT_TEST));
    this.btn_skill.onTap(() => {
      this.#close();
      clock.setTimeout(() => request({ isPassive: true, testSkill: true }), TO_REQUEST);
      this.#hand(GUIDE_INNER_FIGHT.a!);
    });
    this.btn_go.onTap(() => this.#go());
    this.btn_replay.onTap(() => {
      store('replay', this.et_uuid.text);
      this.#close();
      GameMVC.fightPy.BattlePlayBack(this.et_uuid.text);
    });
  }

  #fill(group: Group, entries: readonly unknown[]): TextInput[] {
    const { slots, prompt } = this.#kind;
    return Array.from({ length: slots }, (_, slot) => {
      const text = entries[slot] === undefined ? '' : JSON.stringify(entries[slot]);
      const look = { skinName: 'TextInputSkin', width: 250, height: 56, prompt, text };
      return group.add(Object.assign(new TextInput(), look));
    });
  }

  #go(): void {
    const { text } = this.et_record;
    const record = recordOf(text);
    if (record || !text) store('fake', text);
    else tell('战报解析失败');
    if (record) {
      this.#close();
      clock.setTimeout(() => request({ isPassive: true }, record.battleType), TO_REQUEST);
      return this.#hand(record);
    }
    const [campA, campB] = this.#sides.map(boxes =>
      boxes.map(({ text: entry }) => (entry ? typed(entry) : this.#kind.empty)),
    );
    if ([campA, campB].some(camp => camp!.includes(undefined))) return tell('输入参数有误');
    store(String(this.type), JSON.stringify({ campA, campB }));
    const { message, sides } = this.#kind;
    const needCopy = this.cb_copy.selected;
    GameMVC.zzqPy.simFight = this.type === FIGHT_TYPE.CHESS;
    this.#close();
    clock.setTimeout(
      () =>
        request({
          needCopy,
          pb1: 'test',
          pb2: message,
          params: { [sides[0]]: campA, [sides[1]]: campB },
          doneCB: () => (GameMVC.zzqPy.simFight = false),
        }),
      TO_REQUEST,
    );
  }

  /** As if the server had sent it: the battle changes what it is given. */
  #hand(record: battle.SBattleResultP): void {
    const sent = JSON.stringify(record);
    clock.setTimeout(() => GameMVC.fightPy.respBattleResultP(parseJson(sent)), TO_RECORD);
  }

  #close(): void {
    PopUpManager.removePopUp(this);
  }
}
