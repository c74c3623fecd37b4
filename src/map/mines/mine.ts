import { notify } from '../../app/AppFacade.ts';
import { CN } from '../../app/CN.ts';
import { MovieClipTools } from '../../app/effects.ts';
import { readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { EBattleResult } from '../../data/enums/battle.ts';
import { RiskEventType, RiskMineType } from '../../data/enums/map.ts';
import { GeneralConfig } from '../../app/GeneralConfig.ts';
import type { Row } from '../../data/tables.ts';
import { clock } from '../../engine/clock.ts';
import { CommonMediator } from '../../ui/dialogs/CommonMediator.ts';
import { BLOCKED, EventPointFactory } from '../engine/EventPoint.ts';
import { BaseEpView } from '../events/BaseEpView.ts';
import { EPDialog } from '../events/points.ts';

const M = RiskMineType;
/** Of a mine that belongs to the player. */
const capturedDescriptions: Record<number, number> = {
  [M.PlayerExp]: 16,
  [M.HeroExp]: 14,
  [M.Gold]: 17,
  [M.Diamond]: 15,
  [M.Artifact]: 41,
  [M.Equip]: 40,
};
const gear: readonly number[] = [M.Artifact, M.Equip];

/** Gear comes by chance. */
export const rateOf = ({ type, interval }: Row<'t_risk_mine'>, num: number, unit: string): string =>
  gear.includes(type) ? '概率产出' : `+${num}/${interval}${unit}`;

/** Before the fight for a mine, and what it yields afterwards. */
export class EpMineView extends BaseEpView {
  get #row(): Row<'t_risk_mine'> | undefined {
    return Config.riskMine()[this.vo.info.id];
  }

  /** The description of a captured mine. */
  get #descId(): number | undefined {
    return this.vo.info.captured ? (capturedDescriptions[this.#row?.type ?? 0] ?? 16) : undefined;
  }

  protected override makeThreeComponent(): void {
    super.makeThreeComponent(this.#descId);
  }

  protected override makeContent(): void {
    const row = this.#row;
    const [output] = readTriples(row?.rewards);
    const thing = output && GeneralConfig.getEntityConfigByCode(output[0], output[1]);
    if (!this.vo.info.captured || !row || !thing) return;
    this.addAmount(thing.icon, `效率：${rateOf(row, output[2], 's')}`);
  }

  protected override makeBtns(): void {
    const text =
      Config.riskEventDesc()[this.#descId ?? 0]?.buttonDesc ?? this.vo.description?.buttonDesc ?? '';
    this.addBtn({
      text,
      cb: () => {
        if (this.vo.info.captured) return this.hide();
        clock.setTimeout(() => notify(CN.GUAJI_UPDATE_MINE), 300);
        this.choose(1);
      },
    });
  }
}

/** A mine: somebody guards it, or works for the player. */
class EPMine extends EPDialog {
  override aStarCost = BLOCKED;
  #isWorking = false;

  override checkNotice(): boolean {
    return !this.vo.info.captured;
  }

  protected override onDataChange(): void {
    const { id, captured } = this.vo.info;
    const row = Config.riskMine()[id];
    if (!row) return console.warn('找不到配置', id);
    this.label = row.name;
    if (!this.makeDefaultIcon()) this.showPicture(row.icon);
    if (captured && !this.#isWorking) this.#work(row.type);
  }

  /** Whoever has won it wants to see what it yields. */
  protected override onAnswered(): void {
    CommonMediator.RewardCloseCallBack = battle => {
      if (battle?.result === EBattleResult.EBattleResultWin && this.isSeen) this.onTrigger();
    };
  }

  #work(type: number): void {
    this.#isWorking = true;
    const isHigh = type === M.HeroExp || type === M.Diamond;
    const parent = this.gp_foot;
    const miner = { parent, loop: true, frameRate: 12 };
    const play = (params: Parameters<typeof MovieClipTools.play>[0]) =>
      void MovieClipTools.play(params).catch(() => {});
    play({ ...miner, effectName: 'kuangren_2', name: 'right', x: parent.width - 20, y: isHigh ? 34 : 44 });
    clock.setTimeout(() => {
      if (this.stage) play({ ...miner, effectName: 'kuangren_1', name: 'left', x: 22, y: 50, scaleX: -1 });
    }, 380);
  }
}

EventPointFactory.register({ [RiskEventType.Mine]: (map, vo) => new EPMine(map, vo, { View: EpMineView }) });
