import { facade } from '../../app/AppFacade.ts';
import { serverTime } from '../../data/calendar.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { Utils } from '../../app/Utils.ts';
import { readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { BaseItemFactory } from '../../ui/items/BaseItem.ts';
import { ActivityConfig } from '../ActivityConfig.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { ActivityCommonView } from '../base/screens.ts';
import type { Counts } from '../rows.ts';

/** Of a shop: its kind and what it sells for a while. The first row tells as well how the page looks. */
type Row = [shop: number, goods: number[], jump?: number | string, background?: string, tip?: string];

export type ShopShowActivity = ActivityVO<Row[], { buyRecords?: Counts }>;

/** The hero whose shards an item is; 0 for other things. */
function heroOf(item: number): number {
  // Some list plain numbers.
  const code = readTriples(Config.itemConfig()[item]?.effect)[0]?.[1] ?? 0;
  return Config.allHeroConfig()[code] ? code : 0;
}

/** Shows what a shop offers for a while, and leads there. */
export class ActivityCommonShopSpecialItem extends skinned(
  'ActivityCommonShopSpecialItem',
  ActivityCommonView<ShopShowActivity>,
) {
  protected override childrenCreated(): void {
    this.btn_go.onTap(() => this.info?.data && MainJumpConfig.jumpTo(this.info.content[0]?.[2]));
    this.repeat(1000, () => this.#countDown());
  }

  override draw({ content: rows }: ShopShowActivity): void {
    const [, , , background, tip] = rows[0] ?? [];
    const shown = new Set(rows.flatMap(([, goods]) => goods));
    this.img_bg.source = `${background}_png`;
    this.img_tip.source = `${tip}_png`;
    this.gp_reward.removeAll();
    for (const { id, reward } of Object.values(Config.shop())) {
      const [first] = shown.has(id) ? readTriples(reward) : [];
      if (first) this.#show(first);
    }
    this.#countDown();
  }

  #show(reward: readonly [number, number, number]): void {
    const hero = heroOf(reward[1]);
    const item = this.gp_reward.add(BaseItemFactory.create({ reward }));
    item.addTapEvent(() => {
      if (hero) facade().showSubView('HeroMediator', 'HERO_DETAIL', { code: hero });
      return true;
    });
  }

  #countDown(): void {
    const left = ActivityConfig.getActivityEndDt(this.code) - serverTime();
    this.bm_time.text = Utils.TimerManager.getFormatBySecond1(left);
  }
}
