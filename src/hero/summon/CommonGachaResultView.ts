import { CommonIconStyle } from '../../data/display/screens.ts';
import type { Triple } from '../../data/tables.ts';
import { RevealScreen, type Reward } from './RevealScreen.ts';

interface Params {
  cost1?: Triple;
  cost10?: Triple;
  freeTimes: number;
  rewards: readonly Reward[];
  /** How many were asked for. */
  rewardLength: number;
  /** What the second button says. */
  manyLabel?: string;
  gacha_1_cb?: () => void;
  gacha_10_cb?: () => void;
  choukaEnd_cb?: () => void;
  close_cb?: () => void;
  /** Whether a hero gets a card of its own. */
  showSpecialEffect?: (code: number) => boolean;
}

/** The same for summons of other features, who say what the buttons do. */
export class CommonGachaResultView extends RevealScreen<Params> {
  #params: Params | undefined;

  protected override childrenCreated(): void {
    super.childrenCreated();
    this.gp_top_fixed.visible = false;
    this.btn_gacha_1.onTap(() => this.#params?.gacha_1_cb?.());
    this.btn_gacha_10.onTap(() => this.#params?.gacha_10_cb?.());
    this.img_confirm.onTap(() => this.hide());
  }

  override updateView(params?: Params): void {
    super.updateView();
    if (!params) return;
    this.#params = params;
    const { cost1, cost10, freeTimes, rewards, rewardLength } = params;
    const look = { style: CommonIconStyle.RIGHT, needBg: true };
    if (cost1) {
      this.icon_cost_1.updateItem({ cost: cost1, code: cost1[1], ...look });
      this.cus_resourceBar.updateBar([[cost1[0], cost1[1]]]);
    }
    if (cost10) this.icon_cost_10.updateItem({ cost: cost10, code: cost10[1], ...look });
    this.icon_cost_1.visible = freeTimes <= 0;
    this.btn_gacha_1.label = freeTimes > 0 ? '免费' : '召唤';
    this.btn_gacha_10.label = params.manyLabel ?? '十连召唤';
    void this.reveal(rewards, rewardLength > 1);
  }

  override hide(): void {
    super.hide();
    this.#params?.close_cb?.();
  }

  protected override showsCard(code: number | undefined): boolean {
    return Boolean(code && this.#params?.showSpecialEffect?.(code));
  }

  protected override chouKaEnd(): void {
    super.chouKaEnd();
    this.#params?.choukaEnd_cb?.();
  }
}
