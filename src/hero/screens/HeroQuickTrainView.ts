/*
 * Shows one hero in the growth panel and pages through a list of uuids that the opener hands in.
 * updateView takes over whatever it is given and keeps the rest, so it serves for opening,
 * redrawing and paging alike. #turn works out the neighbour and goes through updateView again. The
 * panel is marked as not the main one before it first shows a hero.
 */
import { BaseFull } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import type { HeroVO } from '../../data/vo/gear.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import type { UpstarData } from '../materials.ts';
import { fillSide, SIDE_BUTTONS } from './sideButtons.ts';

interface Params {
  uuid?: string;
  upstarData?: UpstarData;
  /** Heroes to page through. */
  allUuids?: readonly string[];
}

/** Any hero of the backpack, with the next one a tap away. */
export class HeroQuickTrainView extends skinned('HeroQuickTrainViewSkin', BaseFull)<Params> {
  curUuid: string | undefined;
  #upstarData: UpstarData = {};
  #allUuids: readonly string[] = [];

  protected override childrenCreated(): void {
    const { growth } = this;
    growth.isMain = false;
    growth.owner = this;
    growth.lb_title.left = 112;
    const hero = () => growth.curInfo;
    fillSide(growth.gp_left, SIDE_BUTTONS.quick.left, this, hero);
    fillSide(growth.gp_right, SIDE_BUTTONS.quick.right, this, hero);
    this.btn_last.onTap(() => this.#turn(-1));
    this.btn_next.onTap(() => this.#turn(1));
  }

  /**
   * A missing parameter leaves the old value in place. The chosen materials therefore survive a
   * plain redraw, and whoever changes the hero has to pass an empty upstarData, as #turn does.
   */
  override updateView({ uuid, upstarData, allUuids }: Params = {}): void {
    this.curUuid = uuid ?? this.curUuid;
    this.#upstarData = upstarData ?? this.#upstarData;
    this.#allUuids = allUuids ?? this.#allUuids;
    this.btn_last.visible = this.btn_next.visible = this.#allUuids.length > 1;
    const hero = GameMVC.heroPy.allHeroByUuid.get(this.curUuid ?? '');
    this.growth.show(hero, this.#upstarData);
    NoticeManager.updateNotice([NT.HERO_RESONATE_RESONATE, NT.HERO_RESONATE_UNLOCK], hero);
    NoticeManager.updateNotice(NT.HERO_DERMA, { info: hero });
  }

  updateOneHeroInfo(info: HeroVO, dermaUuid: string): void {
    this.growth.changeSkin(info, dermaUuid);
  }

  /** Round and round; who is not in the list stands at its end. Stars have taken some of them meanwhile. */
  #turn(step: number): void {
    // Filtered at the time of the tap, so a hero who is gone is skipped and the position is
    // counted among those who are left.
    const uuids = this.#allUuids.filter(uuid => GameMVC.heroPy.allHeroByUuid.has(uuid));
    const count = uuids.length;
    const found = uuids.indexOf(this.curUuid ?? '');
    // With three heroes, -1 from index 0 gives -1, and (-1 + 3) % 3 = 2, the last one. A hero who
    // is not found counts as index 2, so +1 leads to 3 and on to index 0.
    const place = (found < 0 ? count - 1 : found) + step;
    // Adding count keeps the remainder from going negative. With an empty list nothing happens.
    if (count) this.updateView({ uuid: uuids[(place + count) % count]!, upstarData: {} });
  }
}
