import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { HeroPlaces } from '../../ui/teams/HeroPlaces.ts';

const PLACES = 6;

interface Params {
  /** Heroes for a new run, not the line-up of the present one. */
  isInit?: boolean;
}

/** Six places for the run: first for the player's heroes, later for those who went along. */
export class DungeonChoosePanel extends skinned('DungeonChoosePanelSkin', BasePanel)<Params> {
  #places: HeroPlaces | undefined;
  #isInit = false;

  protected override childrenCreated(): void {
    this.btn_yes.onTap(() => {
      if (this.#uuids.some(Boolean)) void this.#save();
      else tell(this.#isInit ? '请点击英雄头像选择阵容' : '请点击英雄头像上阵阵容');
    });
    // Whoever leaves a line-up has arranged it; a tap beside the panel leaves it as it was.
    this.frame.onCloseCB = () => (this.#isInit ? this.hide() : void this.#save());
  }

  override updateView({ isInit = false }: Params = {}): void {
    super.updateView();
    if (this.#places) return;
    const { dungeonPy, heroPy } = GameMVC;
    this.#isInit = isInit;
    this.frame.title = isInit ? '选择英雄' : '布阵';
    this.lb_tips.text = isInit ? '被选中的英雄会在幻境中重新成长' : '拖动英雄可以交换位置';
    this.#places = new HeroPlaces({
      type: isInit ? EEntityType.EEntityTypeHero : EEntityType.EEntityTypeVestageHero,
      isShowMax: isInit,
      cells: this.gp_slots,
      list: this.list_hero,
      filter: this.list_filter,
      places: PLACES,
      scale: 0.96,
      pos2XY: place => ({ x: 103 * place + (place > 2 ? 10 : 0), y: 0 }),
      owned: () => (isInit ? heroPy.allHeroByUuid.values() : dungeonPy.heroDict.values()),
      markOf: () => 'common_img_gouxuan_png',
    });
    if (!isInit)
      for (const { uuid, pos } of dungeonPy.heroDict.values()) if (pos) this.#places.heroes[pos - 1] = uuid;
    this.#places.draw();
  }

  get #uuids(): string[] {
    return Array.from({ length: PLACES }, (_, place) => this.#places?.heroes[place] ?? '');
  }

  async #save(): Promise<void> {
    const { dungeonPy } = GameMVC;
    const isSaved = this.#isInit
      ? await dungeonPy.SelectInitHero(this.#uuids)
      : await dungeonPy.SelectPutOnHero(this.#uuids);
    if (isSaved) this.hide();
  }
}
