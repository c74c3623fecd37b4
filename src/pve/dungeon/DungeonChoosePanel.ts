import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { oneAtATime } from '../../app/oneAtATime.ts';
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
    super.childrenCreated();
    this.frame.onCloseCB = () => this.hide();
    this.btn_yes.onTap(oneAtATime(() => this.#save()));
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
      cells: this.gp_slots,
      list: this.list_hero,
      filter: this.list_filter,
      places: PLACES,
      scale: 0.96,
      pos2XY: place => ({ x: 103 * place + (place > 2 ? 10 : 0), y: 0 }),
      owned: () => (isInit ? heroPy.allHeroByUuid.values() : (dungeonPy.heroDict.values() as never)),
      markOf: () => 'common_img_gouxuan_png',
    });
    if (!isInit)
      for (const { uuid, pos } of dungeonPy.heroDict.values()) if (pos) this.#places.heroes[pos - 1] = uuid;
    this.#places.draw();
  }

  async #save(): Promise<void> {
    const { dungeonPy } = GameMVC;
    const uuids = Array.from({ length: PLACES }, (_, place) => this.#places?.heroes[place] ?? '');
    if (!uuids.some(Boolean)) return tell(this.#isInit ? '请点击英雄头像选择阵容' : '请点击英雄头像上阵阵容');
    const isSaved = this.#isInit
      ? await dungeonPy.SelectInitHero(uuids)
      : await dungeonPy.SelectPutOnHero(uuids);
    if (isSaved) this.hide();
  }
}
