import { facade } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { Config, constant } from '../../data/Config.ts';
import { HERO_SORT_ORDER, HeroRaceConfig } from '../../data/display/heroes.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { HeroRaceType } from '../../data/enums/hero.ts';
import type { HeroVO } from '../../data/vo/gear.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { avatarOf } from '../../ui/heroes/cells.ts';
import { BaseItem } from '../../ui/items/BaseItem.ts';

export const SELECTFORM = { HERO_MAIN: 1, HERO_EXCHANGE: 2, HERO_ROLLBACK: 3, HERO_MUTI_TEAM: 4 } as const;
export type SelectForm = (typeof SELECTFORM)[keyof typeof SELECTFORM];

interface Params {
  type?: SelectForm;
  /** Takes the chosen hero's uuid. */
  btnFunc?: (uuid: string) => void;
  /** Slot of the main team. */
  pos?: number;
  /** A saved team. */
  teamId?: number;
}

const { Demon, Eldar, Human, Orc, Elf, Athanasy } = HeroRaceType;
const RACES = [Human, Orc, Elf, Athanasy, Demon, Eldar];
const SLOTS = [1, 2, 3, 4, 5, 6];
/** What the star door puts in their place. */
const PUT_IN = 2;

interface Mode {
  races: readonly number[];
  action: string;
  /** Locked heroes come last, in grey. */
  marksLock: boolean;
  /** And can't be given away. */
  respectsLock?: boolean;
  offers: (hero: HeroVO, teamId: number) => boolean;
}

const isIdle = ({ pos }: HeroVO) => !pos;

function canExchange(hero: HeroVO): boolean {
  const [lowest = 0, highest = Infinity] = constant('HeroReplaceRange') ?? [];
  const { race = 0 } = hero.config ?? {};
  return (
    isIdle(hero) && hero.starLevel >= lowest && hero.starLevel <= highest && race !== Demon && race !== Eldar
  );
}

const modes: Record<SelectForm, Mode> = {
  [SELECTFORM.HERO_MAIN]: { races: RACES, action: '上阵', marksLock: false, offers: isIdle },
  [SELECTFORM.HERO_EXCHANGE]: {
    races: [Human, Orc, Elf, Athanasy],
    action: '放入',
    marksLock: true,
    respectsLock: true,
    offers: canExchange,
  },
  [SELECTFORM.HERO_ROLLBACK]: {
    races: RACES,
    action: '选择',
    marksLock: true,
    respectsLock: true,
    offers: hero =>
      isIdle(hero) && Boolean(Config.heroRollBackConfig()[hero.starLevel] && hero.config?.profession),
  },
  [SELECTFORM.HERO_MUTI_TEAM]: {
    races: RACES,
    action: '上阵',
    marksLock: true,
    offers: (hero, teamId) => !GameMVC.heroMutiTeamPy.originalUuid2TeamVO(teamId, hero.uuid),
  },
};

class RaceTab extends skinned('HeroSelectPanel_TabbarItem', ItemRenderer)<number> {
  protected override dataChanged(): void {
    this.img_icon.source = HeroRaceConfig[this.data]?.raceIconBig;
  }
}

interface Row {
  hero: HeroVO;
  action: string;
  isLocked: boolean;
  choose: () => void;
}

class HeroRow extends skinned('HeroSelectPanel_HeroItem', ItemRenderer)<Row> {
  readonly #item = new BaseItem();

  protected override childrenCreated(): void {
    Object.assign(this.#item, { scaleX: 0.92, scaleY: 0.92 });
    this.gp_item.add(this.#item);
    this.btn_operate.onTap(() => this.data.choose());
  }

  protected override dataChanged(): void {
    const { hero, action, isLocked } = this.data;
    const { uuid, code, level, dermaCode, config, fightCap } = hero;
    const avatar = avatarOf(hero);
    const type = EEntityType.EEntityTypeHero;
    this.#item.updateData({ uuid, code, type, avatar, effect: true, isShowEffect: true });
    this.lb_name.text = dermaCode ? Config.getHeroDermaConfig(dermaCode)?.name : config?.name;
    this.lb_level.text = `${level}级`;
    this.cu_fightCap.update(fightCap);
    this.cu_fightCap.visible = true;
    this.img_lock.visible = isLocked;
    UIActionManager.setAbsGrey(this.#item, isLocked);
    this.btn_operate.label = action;
  }
}

/** Heroes for one purpose: a place in a team, an exchange, a rebirth. */
export class HeroSelectPanel extends skinned('HeroSelectSkin', BasePanel)<Params> {
  #form: SelectForm = SELECTFORM.HERO_MAIN;
  #params: Params = {};
  #race = 0;

  protected override childrenCreated(): void {
    this.list_race.onItemTap((race: number) => {
      this.#race = this.#race === race ? 0 : race;
      if (!this.#race) this.list_race.selectedIndex = -1;
      this.list_hero.scrollY = 0;
      this.#draw();
    });
  }

  override updateView(params: Params = {}, isFirst = false): void {
    super.updateView();
    if (isFirst) {
      this.#form = params.type ?? SELECTFORM.HERO_MAIN;
      this.list_race.show(RaceTab, modes[this.#form].races);
    }
    this.#params = { ...this.#params, ...params };
    this.#draw();
  }

  #draw(): void {
    const { action, marksLock, offers } = modes[this.#form];
    const { teamId = 1 } = this.#params;
    const rows = [...GameMVC.heroPy.allHeroByUuid.values()]
      .filter(hero => hero.config?.race && (!this.#race || hero.config.race === this.#race))
      .filter(hero => offers(hero, teamId))
      .map(hero => ({
        hero,
        action,
        isLocked: marksLock && hero.isLocked,
        choose: () => this.#choose(hero),
      }))
      .sort((a, b) => Number(a.isLocked) - Number(b.isLocked) || byStrength(a.hero, b.hero));
    this.list_hero.show(HeroRow, rows);
    this.gp_empty.visible = !rows.length;
  }

  #choose(hero: HeroVO): void {
    if (modes[this.#form].respectsLock && hero.isLocked) return tell('该英雄已上锁');
    const { uuid } = hero;
    if (this.#form === SELECTFORM.HERO_MAIN) this.#putOn(hero);
    else if (this.#form === SELECTFORM.HERO_EXCHANGE)
      facade().updateView('HeroMediator', 'HERO_REPLACEMENT', { uuid, effect: PUT_IN });
    else this.#params.btnFunc?.(uuid);
    this.hide();
  }

  #putOn(hero: HeroVO): void {
    const { heroPy, heroThingPy } = GameMVC;
    const pos = this.#params.pos ?? SLOTS.find(slot => !heroPy.heroAt(slot));
    if (!pos) return;
    const before = heroPy.heroAt(pos);
    const isDressed = [...heroThingPy.AllEquipInfo.values()].some(({ heroUuid }) => heroUuid === hero.uuid);
    if (before && isDressed) tell(`${hero.config?.name}所戴装备已移交于${before.config?.name}`);
    void heroPy.HeroPutOn({ uuid: hero.uuid, pos });
  }
}

function byStrength(a: HeroVO, b: HeroVO): number {
  const rank = ({ config }: HeroVO) => HERO_SORT_ORDER[config?.profession ?? 0] ?? 0;
  return (
    b.starLevel - a.starLevel ||
    b.level - a.level ||
    (a.config?.race ?? 0) - (b.config?.race ?? 0) ||
    rank(b) - rank(a) ||
    a.code - b.code
  );
}
