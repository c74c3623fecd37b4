import { notify } from '../../app/AppFacade.ts';
import { CN } from '../../app/CN.ts';
import { ResourceUtils } from '../../app/ResourceUtils.ts';
import { readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { CommonIconStyle } from '../../data/display/screens.ts';
import { GashaponType } from '../../data/enums/hero.ts';
import { GeneralConfig } from '../../app/GeneralConfig.ts';
import type { gameDef } from '../../gen/messages.ts';
import { followAmounts } from '../../ui/money/amounts.ts';
import { entryOf, freeTimesOf, priceOf } from './pools.ts';
import { summon } from './summon.ts';
import { isHighStar, RevealScreen, type Reward } from './RevealScreen.ts';

interface Result {
  type: number;
  subType: number;
  result?: gameDef.SClientReward | undefined;
  rewards: readonly Reward[];
  entryCode?: number;
  /** Of the progress: there is no other right behind it. */
  isGacha: boolean;
}

/** What a summon has brought, and the way to the next one. */
export class HeroGachaResultView extends RevealScreen<Result> {
  override guideEffectWait = true;
  #result: Result | undefined;

  protected override childrenCreated(): void {
    super.childrenCreated();
    followAmounts(this, () => this.#result && this.#showCosts(this.#result));
    this.btn_gacha_1.onTap(() => this.#again(1));
    this.btn_gacha_10.onTap(() => this.#again(10));
    this.img_confirm.onTap(() => {
      notify(CN.HERO_GACHA_UPDATE);
      this.hide();
    });
  }

  override updateView(result?: Result): void {
    super.updateView();
    if (!result) return;
    this.#result = result;
    this.#showCosts(result);
    const [fixed] = readTriples(Config.gashaponEntry()[result.entryCode ?? 0]?.fixedRewards);
    this.gp_top_fixed.visible = Boolean(fixed);
    if (fixed) {
      const [type, code, num] = fixed;
      this.img_top_fixed_icon.source = ResourceUtils.png(
        GeneralConfig.getEntityConfigByCode(type, code)?.icon,
      );
      this.blb_top_fixed_num.text = `×${num}`;
    }
    void this.reveal(result.rewards);
  }

  protected override showsCard(code: number | undefined): boolean {
    return isHighStar(code);
  }

  protected override chouKaEnd(): void {
    super.chouKaEnd();
    this.gp_component.visible = !this.#result?.isGacha;
    this.setGuideAvailable();
  }

  #showCosts({ type, subType }: Result): void {
    for (const times of [1, 10] as const) {
      const entry = entryOf({ type, subType, times });
      const { cost } = priceOf(entry);
      const look = { style: CommonIconStyle.RIGHT, needBg: true };
      if (cost) this[`icon_cost_${times}`].updateItem({ cost, code: cost[1], ...look });
      const all = [...readTriples(entry?.itemCosts), ...readTriples(entry?.moneyCosts)];
      if (times === 1) this.cus_resourceBar.updateBar({ costs: all.map(([kind, code]) => [kind, code]) });
    }
    const isFree = freeTimesOf(type) > 0;
    this.icon_cost_1.visible = !isFree;
    this.btn_gacha_1.label = isFree ? '免费' : '召唤';
  }

  #again(times: 1 | 10): void {
    const { type, subType } = this.#result!;
    const request = { type, subType, times, hideLeiShenEffect: this.isJump, fromResult: true };
    // The star door behind this screen plays its own effect.
    summon(request, () => type === GashaponType.Race && !this.isJump && this.hide());
  }
}
