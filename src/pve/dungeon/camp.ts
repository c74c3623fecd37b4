import { notify } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { celebrate } from '../../app/celebrate.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { VestageEventType } from '../../data/enums/dungeon.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import type { DungeonPointVO } from '../../data/vo/maps.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { fillStars } from '../../ui/heroes/stars.ts';
import { byStrength } from '../../ui/teams/HeroPlaces.ts';
import type { DungeonHeroVO } from './DungeonPy.ts';
import { show } from './events.ts';

interface Params {
  point: DungeonPointVO;
}

/** Ids of the rest and of the rise that a point offers: a camp both, some riddles lead to a rise alone. */
function offersOf({ eventId, eventInfo }: DungeonPointVO): [rest: number, rise: number] {
  const id = eventInfo.actualEventId ?? eventId;
  const event = Config.vestageEventConfig()[id];
  return event?.type === VestageEventType.UpHeroStar ? [0, id] : readCell(event?.detail);
}

/** A fire by the way: rest, or let a hero rise. */
export class DungeonCampPanel extends skinned('DungeonCampPanelSkin', BasePanel)<Params> {
  #point!: DungeonPointVO;

  protected override childrenCreated(): void {
    this.btn_rest.onTap(async () => {
      const [eventId] = offersOf(this.#point);
      if (!(await GameMVC.dungeonPy.TriggerEvent(this.#point.id, { eventId }))) return;
      celebrate('common_ty_shengmingyihuifu');
      notify(CN.DUNGEON_UPDATE_HEROLIST_EFFECT);
      this.hide();
    });
    this.btn_rise.onTap(() => {
      this.hide();
      show('HERO_UP', { point: this.#point });
    });
  }

  override updateView({ point }: Params): void {
    super.updateView();
    this.#point = point;
    const [rest] = offersOf(point);
    const percent = String(Config.vestageEventConfig()[rest]?.detail ?? 0);
    this.lb_rest.text = `回复出战英雄最大生命的${percent}%`;
  }
}

interface HeroRow {
  hero: DungeonHeroVO;
  isChosen: boolean;
}

const nextOf = ({ config }: DungeonHeroVO) => Config.allHeroConfig()[config?.nextVestageCode ?? 0];

class RisingHero extends skinned('DungeonRisingHeroSkin', ItemRenderer)<HeroRow> {
  protected override dataChanged(): void {
    const { hero, isChosen } = this.data;
    const next = nextOf(hero);
    this.item.updateData({ uuid: hero.uuid, type: EEntityType.EEntityTypeVestageHero });
    UIActionManager.setAbsGrey(this.item, hero.life <= 0);
    const name = hero.config?.name;
    const nextName = next?.name ?? name;
    this.lb_name.text = name === nextName ? name : `${name} → ${nextName}`;
    fillStars(this.gp_now, hero.starLevel, 0.5);
    fillStars(this.gp_next, next?.initStar ?? 0, 0.5);
    this.item_next.visible = this.img_arrow.visible = Boolean(next);
    if (next) this.item_next.updateData({ type: EEntityType.EEntityTypeHero, code: next.code });
    this.lb_whole.visible = !next;
    this.img_chosen.visible = isChosen;
  }
}

/** One hero of the run takes the next form. */
export class DungeonHeroUpPanel extends skinned('DungeonHeroUpPanelSkin', BasePanel)<Params> {
  #point!: DungeonPointVO;
  #chosen: DungeonHeroVO | undefined;

  protected override childrenCreated(): void {
    this.list_heroes.onItemTap(({ hero }: HeroRow) => {
      if (!nextOf(hero)) return tell('该英雄无法升星');
      this.#chosen = hero === this.#chosen ? undefined : hero;
      this.#draw();
    });
    this.btn_yes.onTap(() => this.#rise());
  }

  override updateView({ point }: Params): void {
    super.updateView();
    this.#point = point;
    this.#draw();
  }

  #draw(): void {
    this.list_heroes.show(
      RisingHero,
      [...GameMVC.dungeonPy.heroDict.values()]
        .map((hero): HeroRow => ({ hero, isChosen: hero === this.#chosen }))
        .sort(
          (a, b) =>
            Number(Boolean(nextOf(b.hero))) - Number(Boolean(nextOf(a.hero))) || byStrength(a.hero, b.hero),
        ),
    );
  }

  async #rise(): Promise<void> {
    if (!this.#chosen) return tell('请先选择需要升星的英雄');
    const [, eventId] = offersOf(this.#point);
    const key = { heroUuid: this.#chosen.uuid, eventId };
    if (!(await GameMVC.dungeonPy.TriggerEvent(this.#point.id, key))) return;
    celebrate('common_sxcg');
    this.hide();
  }
}
