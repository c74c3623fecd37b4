import { confirm } from '../../app/confirm.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { Config } from '../../data/Config.ts';
import { HeroRaceConfig } from '../../data/display/heroes.ts';
import type { Json, Triple } from '../../data/tables.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { fillStars } from '../../ui/heroes/stars.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { ActivityCommonView } from '../base/screens.ts';
import { showRules, titleImage } from '../base/byCode.ts';

type Day = [key: number, ...choices: Triple[][]];

export type PrayerActivity = ActivityVO<Day[], { day?: number; targeted?: Json<[key: number][]> }>;

/** Beyond the last day there is none. */
export const dayOf = ({ content, data }: PrayerActivity): Day | undefined => content[(data.day || 1) - 1];

/** A hero to pray for; grey until it is chosen. */
class ActivityOneChoiceItem extends skinned('ActivityOneChoiceItem', ItemRenderer)<number> {
  protected override dataChanged(): void {
    const { name, race, initStar = 0 } = Config.allHeroConfig()[this.data] ?? {};
    this.HeroDynamicModel.update({ code: this.data, isStatic: true });
    this.lb_name.text = name;
    this.img_raceIcon.source = HeroRaceConfig[race ?? 0]?.raceIcon;
    fillStars(this.gp_stars, initStar, 0.8);
    this.#shade();
  }

  protected override selectionChanged(): void {
    super.selectionChanged();
    if (!this.created) return;
    this.#shade();
    if (this.selected) this.HeroDynamicModel.changeAction();
  }

  #shade(): void {
    UIActionManager.setAbsGrey(this.HeroDynamicModel, !this.selected);
  }
}

/** One of the day's heroes comes to who prays for them, once. */
export class ActivityOneChoice extends skinned('ActivityOneChoice', ActivityCommonView<PrayerActivity>) {
  protected override childrenCreated(): void {
    this.btn_help.onTap(() => showRules(this.code));
    this.btn_go.onTap(() => this.#confirm());
  }

  override draw(activity: PrayerActivity): void {
    const [, ...choices] = dayOf(activity) ?? [0];
    const { selectedItem } = this.list_heroes;
    this.img_title.source = titleImage(this.code);
    this.updateActivityTime(this.bm_time);
    this.list_heroes.show(
      ActivityOneChoiceItem,
      choices.map(([reward]) => reward![1]),
    );
    // A new day has other heroes.
    this.list_heroes.selectedItem = selectedItem;
  }

  #confirm(): void {
    if (this.list_heroes.selectedIndex < 0) return tell('未选择祈福的英雄');
    confirm('活动期间内祈福次数仅限一次，请确认是否祈福？', () => this.#pray());
  }

  /** Choices are counted with the day's key before them. Afterwards the hall does not list it any more. */
  async #pray(): Promise<void> {
    const { code } = this;
    const choice = this.list_heroes.selectedIndex;
    // The day may have changed before the answer.
    if (choice < 0) return tell('未选择祈福的英雄');
    if (await this.getReward({ code, num: 1, id: choice + 2 })) GameMVC.activityMed.hall?.updateTabs();
  }
}
