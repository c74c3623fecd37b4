import { notify } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { oneAtATime } from '../../app/oneAtATime.ts';
import { tell } from '../../app/tell.ts';
import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { VestageChoiceType, VestageResultSubType } from '../../data/enums/dungeon.ts';
import type { Triple } from '../../data/tables.ts';
import type { DungeonPointVO } from '../../data/vo/maps.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import type { gameDef } from '../../gen/messages.ts';
import { fillRewards } from '../../ui/dialogs/RewardPanel.ts';
import { fillCosts } from '../../ui/money/costs.ts';
import { openEvent, show } from './events.ts';

interface Answer {
  text: string;
  costs: readonly Triple[];
}

class DungeonRandomEventItem extends skinned('DungeonRandomEventItemSkin', Component) {
  constructor({ text, costs }: Answer, choose: () => Promise<void>) {
    super();
    this.createParts();
    const isAffordable = !costs.length || GameMVC.backpackPy.checkEnough(costs);
    this.lb_text.text = text;
    fillCosts(this.gp_costs, costs);
    this.img_bg.alpha = this.lb_text.alpha = isAffordable ? 1 : 0.5;
    this.onTap(() => (isAffordable ? void choose() : tell('货币不足')));
  }
}

/** What is seen on the map before the answer's result is told. */
const effects = {
  [VestageResultSubType.AddLife]: CN.DUNGEON_RANDOM_EVENT_ADDLIFE,
  [VestageResultSubType.MinusLife]: CN.DUNGEON_RANDOM_EVENT_MINUSLIFE,
  [VestageResultSubType.MinusGold]: CN.DUNGEON_RANDOM_EVENT_MINUSGOLD,
  [VestageResultSubType.GetGold]: CN.DUNGEON_RANDOM_EVENT_ADDGOLD,
};

const questionOf = ({ eventId }: DungeonPointVO) =>
  Config.vestageQuestionConfig()[readCell<number[]>(Config.vestageEventConfig()[eventId]?.detail)[0] ?? 0];

interface QuestionParams {
  point: DungeonPointVO;
}

/** Something strange by the way, and what can be done about it. */
export class DungeonRandomEventPanel extends skinned(
  'DungeonRandomEventPanelSkin',
  BasePanel,
)<QuestionParams> {
  override updateView({ point }: QuestionParams): void {
    super.updateView();
    const row = questionOf(point);
    if (!row) return;
    const costs = readCell(row.costs);
    this.lb_question.text = row.question;
    this.img_scene.source = `${row.img}_png`;
    this.gp_answers.removeAll();
    const choose = oneAtATime((index: number) => this.#choose(point, index));
    for (const [index, text] of readCell(row.desc).entries()) {
      const paid = (costs[index] ?? []).filter(({ length }) => length);
      this.gp_answers.add(new DungeonRandomEventItem({ text, costs: paid }, () => choose(index)));
    }
  }

  async #choose(point: DungeonPointVO, index: number): Promise<void> {
    // A server may tell with the question what its answers lead to, and forget it when one is given.
    const { result: told } = point.eventInfo;
    const ret = await GameMVC.dungeonPy.TriggerEvent(point.id, { optionNum: index + 1 }, false);
    if (!ret) return;
    this.hide();
    const now = GameMVC.dungeonPy.mapInfo.points.get(point.id) ?? point;
    const result = told?.[index] ?? now.eventInfo.result?.[index];
    const cb = () => show('RANDOM_RESULT', { point: now, result, reward: ret.clientReward });
    const { subType } = Config.vestageResultConfig()[result] ?? {};
    const effect = effects[subType as keyof typeof effects];
    if (effect) notify(effect, { cb });
    else cb();
  }
}

interface ResultParams {
  point: DungeonPointVO;
  /** Row of the results. */
  result: number;
  reward?: gameDef.SClientReward;
}

/** What came of an answer; it can lead to another event. */
export class DungeonRandomResultPanel extends skinned(
  'DungeonRandomResultPanelSkin',
  BasePanel,
)<ResultParams> {
  override updateView({ point, result, reward }: ResultParams): void {
    super.updateView();
    const row = Config.vestageResultConfig()[result];
    const scene = questionOf(point)?.img;
    this.img_scene.isPresent = Boolean(scene);
    if (scene) this.img_scene.source = `${scene}_png`;
    this.lb_text.text = row?.desc;
    fillRewards(this.gp_rewards, reward);
    this.gp_rewards.isPresent = this.gp_rewards.numChildren > 0;
    this.btn_yes.onTap(() => {
      this.hide();
      if (row?.type === VestageChoiceType.Event) openEvent(point, point.fadeType);
    });
  }
}
