import { facade } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { confirm } from '../../app/confirm.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { Config, constant } from '../../data/Config.ts';
import { HeroRaceConfig, ProfessionConfig } from '../../data/display/heroes.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { HeroUpStarCostType } from '../../data/enums/hero.ts';
import type { HeroVO } from '../../data/vo/gear.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { BaseItem } from '../../ui/items/BaseItem.ts';
import { candidatesOf, readRequirement, type Requirement, type UpstarData } from '../materials.ts';

interface Params {
  data: UpstarData;
  slot: number;
  /** Who is to rise. */
  targetUuid: string;
}

interface Entry {
  hero: HeroVO;
  chosen: boolean;
}

/** Grey while it is chosen, or locked. */
class HeroItem extends skinned('HeroUpstarSelectPanel_HeroItem', ItemRenderer)<Entry> {
  readonly #item = new BaseItem();

  protected override childrenCreated(): void {
    this.#item.touchEnabled = false;
    this.gp_item.add(this.#item);
  }

  protected override dataChanged(): void {
    const { hero, chosen } = this.data;
    this.#item.updateData({ uuid: hero.uuid, type: EEntityType.EEntityTypeHero });
    this.img_lock.visible = hero.isLocked;
    this.img_chosen.visible = chosen;
    UIActionManager.setAbsGrey(this.#item, chosen || hero.isLocked);
  }
}

const CLASSES: Record<number, string> = { 2: '稀有', 3: '精英', 4: '传说' };

function titleOf({ kind, code, race, star, profession, color }: Requirement): string {
  const stars = star ? `${star}星` : '';
  if (kind === HeroUpStarCostType.Appoint) return `请选择${Config.allHeroConfig()[code]?.name ?? ''}英雄`;
  if (kind === HeroUpStarCostType.Color) return `请选择${stars}${CLASSES[color] ?? ''}英雄`;
  return `请选择${HeroRaceConfig[race]?.name ?? ''}${stars}${ProfessionConfig[profession]?.name ?? ''}英雄`;
}

const isInTeam = ({ uuid }: HeroVO) => Boolean(GameMVC.backpackPy.checkHeroInTeam(uuid));

/** Heroes for one slot of a rise. The choice is written into the record of the screen that asked. */
export class HeroUpstarSelectPanel extends skinned('HeroUpstarSelectSkin', BasePanel)<Params> {
  #params: Params | undefined;

  protected override childrenCreated(): void {
    this.list_item.onItemTap((entry: Entry) => this.#tap(entry));
    this.btn_confirm.onTap(() => this.hide());
  }

  override updateView(params = this.#params): void {
    super.updateView();
    if (!params) return;
    this.#params = params;
    this.lb_title.text = titleOf(this.#requirement);
    this.#draw();
  }

  override onDestroy(): void {
    facade().updateView('HeroMediator', 'MAIN');
    facade().updateView('HeroMediator', 'HERO_STAR_DEFEND');
  }

  get #slot() {
    return this.#params!.data[this.#params!.slot]!;
  }

  get #requirement(): Requirement {
    return readRequirement(this.#slot.condition);
  }

  #draw(): void {
    const { data, targetUuid } = this.#params!;
    const { allHeroByUuid } = GameMVC.heroPy;
    const chosen = this.#slot.uuids.map(uuid => allHeroByUuid.get(uuid)).filter(hero => hero !== undefined);
    const entries = [...chosen, ...candidatesOf(this.#requirement, targetUuid, data)].map((hero): Entry => ({
      hero,
      chosen: chosen.includes(hero),
    }));
    entries.sort(
      ({ hero: a }, { hero: b }) =>
        Number(a.isLocked) - Number(b.isLocked) ||
        Number(isInTeam(a)) - Number(isInTeam(b)) ||
        a.code - b.code ||
        a.level - b.level,
    );
    this.list_item.show(HeroItem, entries);
    this.gp_empty.visible = !entries.length;
    this.btn_confirm.visible = entries.length > 0;
  }

  #tap({ hero, chosen }: Entry): void {
    const slot = this.#slot;
    if (hero.isLocked) return tell('该英雄已经被锁住');
    if (chosen) {
      slot.uuids.splice(slot.uuids.indexOf(hero.uuid), 1);
      slot.full = false;
      return this.#draw();
    }
    if (slot.full) return tell('当前已选满');
    const choose = () => {
      // The question may be answered after the panel has gone, or twice.
      if (slot.full || slot.uuids.includes(hero.uuid)) return;
      slot.uuids.push(hero.uuid);
      slot.full = slot.uuids.length >= readRequirement(slot.condition).count;
      if (this.stage) this.#draw();
    };
    if (!this.#isPrecious(hero)) return choose();
    confirm(
      {
        commonTips: '该英雄为高级英雄，升星后会被消耗，请确认选择。',
        source: 'HERO_UPSTAR_SELECT',
        cb: true,
      },
      choose,
    );
  }

  /** Beginners are asked before they give a good hero away. */
  #isPrecious(hero: HeroVO): boolean {
    const [from, to, tiers] = constant('HeroUpstarHintLimit') ?? [1, 1, []];
    const { level } = GameMVC.playerPy.playerInfoVO;
    const isNamed = this.#requirement.kind === HeroUpStarCostType.Appoint;
    return !isNamed && level >= from && level < to && tiers.includes(hero.config?.tier ?? 0);
  }
}
