import { BaseFull, BasePanel } from '../../app/BaseFull.ts';
import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { HERO_SORT_ORDER, HeroRaceConfig } from '../../data/display/heroes.ts';
import { DEEP_NEST_CONST } from '../../data/display/screens.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { HeroRaceType } from '../../data/enums/hero.ts';
import type { HeroVO } from '../../data/vo/gear.ts';
import { clock } from '../../engine/clock.ts';
import type { TouchInfo } from '../../engine/display/Stage.ts';
import { Ev } from '../../engine/events.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import type { team } from '../../gen/messages.ts';
import { BaseItemFactory, type BaseItem } from '../items/BaseItem.ts';

const { SHANGZHEN_LINE: TEAMS, HERO_COUNT: PLACES, TOUCH_TIME } = DEEP_NEST_CONST;
const CHOOSE_NUM = ['', 'sycx_txt_yi1_png', 'sycx_txt_er1_png', 'sycx_txt_sani1_png'];
const SWAP_PAUSE = 250;
const CELL = 0.7;

export interface TeamChooseParams {
  module: number;
  /** May change what is saved, or keep the panel open. */
  touchHoldCB?: (teams: Team[]) => Team[] | undefined;
  doneCB?: () => void;
  tips?: string;
}

type Team = Partial<team.STeam>;

interface HeroEntry {
  info: HeroVO;
  /** 0: in no team. */
  teamNum: number;
  touchCB: (entry: HeroEntry) => void;
}

const avatarOf = ({ dermaCode }: HeroVO): string | undefined =>
  dermaCode ? Config.getHeroDermaConfig(dermaCode)?.avatar : undefined;

/** A hero of the list, marked with the team it stands in. */
class CommonTeamHeroItem extends skinned('CommonTeamHeroItemSkin', ItemRenderer)<HeroEntry> {
  protected override childrenCreated(): void {
    super.childrenCreated();
    this.onTap(() => this.data.touchCB(this.data));
  }

  protected override dataChanged(): void {
    const { info, teamNum } = this.data;
    this.base_item.updateData({
      uuid: info.uuid,
      type: EEntityType.EEntityTypeHero,
      avatar: avatarOf(info),
      isShowZhongZhu: true,
    });
    this.img_bg.visible = teamNum > 0;
    this.img_bg.source = CHOOSE_NUM[teamNum];
    UIActionManager.setGrey(this.base_item, teamNum > 0);
  }
}

interface Chip {
  race: number;
  chosen: boolean;
}

class FilterChip extends skinned('FilterChipSkin', ItemRenderer)<Chip> {
  protected override dataChanged(): void {
    this.img_icon.source = HeroRaceConfig[this.data.race]!.raceIconBig;
    this.img_chosen.visible = this.data.chosen;
  }
}

const races = [
  HeroRaceType.Human,
  HeroRaceType.Elf,
  HeroRaceType.Orc,
  HeroRaceType.Athanasy,
  HeroRaceType.Demon,
  HeroRaceType.Eldar,
];

/** Three teams of six for one mode: heroes are tapped in and dragged around. */
export class CommonTeamChoosePanel extends skinned('CommonTeamChoosePanelSkin', BaseFull)<TeamChooseParams> {
  #params!: TeamChooseParams;
  /** Uuids by place; the first six are the first team. */
  #heroes: (string | undefined)[] = [];
  readonly #cells: BaseItem[] = [];
  #pets = ['', '', ''];
  #arts = ['', '', ''];
  #race = 0;
  #drag: { from: number; x: number; y: number; since: number } | undefined;
  #swapping = false;

  get #petSlots() {
    return [
      [this.gp_choosePet_0, this.img_usePet_0],
      [this.gp_choosePet_1, this.img_usePet_1],
      [this.gp_choosePet_2, this.img_usePet_2],
    ] as const;
  }

  get #artSlots() {
    return [
      [this.gp_chooseArt_0, this.img_useArt_0],
      [this.gp_chooseArt_1, this.img_useArt_1],
      [this.gp_chooseArt_2, this.img_useArt_2],
    ] as const;
  }

  protected override childrenCreated(): void {
    super.childrenCreated();
    Utils.DeviceUtils.setLiuHaiPingAdapter(this.btn_back);
    this.list_hero.itemRenderer = CommonTeamHeroItem;
    this.list_filter.itemRenderer = FilterChip;
    this.list_filter.onItemTap(({ race }: Chip) => {
      this.#race = race === this.#race ? 0 : race;
      this.#showHeroes();
    });
    for (let place = 0; place < TEAMS * PLACES; place++) {
      const cell = this.gp_slots.add(BaseItemFactory.create());
      Object.assign(cell, { scaleX: CELL, scaleY: CELL, touchChildren: false, ...this.pos2XY(place) });
      cell.addTapEvent(() => true);
      this.#cells.push(cell);
    }
    this.gp_slots.on(Ev.TOUCH_BEGIN, this.#grab, this);
    this.btn_filter.onTap(() => (this.gp_filter.visible = !this.gp_filter.visible));
    this.gp_up_1.onTap(() => this.changeOrderAbove(0));
    this.gp_up_2.onTap(() => this.changeOrderAbove(1));
    this.#petSlots.forEach(([slot], i) =>
      slot.onTap(() => this.changePetAndArt(EEntityType.EEntityTypePet, i + 1)),
    );
    this.#artSlots.forEach(([slot], i) =>
      slot.onTap(() => this.changePetAndArt(EEntityType.EEntityTypeMagical, i + 1)),
    );
    this.btn_pet.onTap(() => this.changePetAndArt(EEntityType.EEntityTypePet, 0));
    this.btn_art.onTap(() => this.changePetAndArt(EEntityType.EEntityTypeMagical, 0));
    this.btn_yes.onTap(() => void this.#save());
    this.btn_back.onTap(() => void this.#save());
  }

  override updateView(params: TeamChooseParams): void {
    super.updateView();
    this.#params = params;
    this.lb_tips.text = params.tips;
    const saved = GameMVC.backpackPy.getModuleTeam(params.module);
    this.#heroes = [];
    for (const { heros, teamNo = 1 } of saved?.teams ?? [])
      for (const { uuid, battlePos = 1 } of heros)
        if (uuid && GameMVC.heroPy.allHeroByUuid.has(uuid))
          this.#heroes[(teamNo - 1) * PLACES + battlePos - 1] = uuid;
    this.updatePetAndArtList();
    this.#draw();
  }

  override onDestroy(): void {
    this.#params?.doneCB?.();
  }

  updatePetAndArtList(): void {
    const { teams = [] } = GameMVC.backpackPy.getModuleTeam(this.#params.module) ?? {};
    this.#pets = [0, 1, 2].map(index => teams[index]?.petUuid ?? '');
    this.#arts = [0, 1, 2].map(index => teams[index]?.magicalUuid ?? '');
    this.#drawCompanions();
  }

  updatePetOrArtUuidByChoose(type: number, uuids: string[]): void {
    if (type === EEntityType.EEntityTypePet) this.#pets = uuids;
    else this.#arts = uuids;
    this.#drawCompanions();
  }

  changePetAndArt(type: number, teamNo: number): void {
    const list = type === EEntityType.EEntityTypePet ? this.#pets : this.#arts;
    facade().showSubView('CommonMediator', 'TEAM_PET_ART', {
      type,
      team: teamNo,
      list: [...list],
      doneCB: (kind: number, uuids: string[]) => this.updatePetOrArtUuidByChoose(kind, uuids),
    });
  }

  /** A tap on a hero of the list: into the first free place, or out. */
  touchHeroEvent({ info: { uuid } }: HeroEntry): void {
    const held = this.#heroes.indexOf(uuid);
    if (held >= 0) this.#heroes[held] = undefined;
    else {
      const free = this.#cells.findIndex((_, place) => !this.#heroes[place]);
      if (free < 0) return Utils.MsgUtils.addMidMsg('当前阵容已上满');
      this.#heroes[free] = uuid;
    }
    this.#draw();
  }

  /** A team changes places with the one below it, companions included. */
  changeOrderAbove(upper: number): void {
    if (this.#swapping) return;
    this.#swapping = true;
    clock.setTimeout(() => (this.#swapping = false), SWAP_PAUSE);
    for (let place = 0; place < PLACES; place++)
      this.setHeroToPos(upper * PLACES + place, (upper + 1) * PLACES + place);
    for (const list of [this.#pets, this.#arts])
      [list[upper], list[upper + 1]] = [list[upper + 1]!, list[upper]!];
    this.#draw();
    this.#drawCompanions();
  }

  setHeroToPos(from: number, to: number): void {
    [this.#heroes[from], this.#heroes[to]] = [this.#heroes[to], this.#heroes[from]];
  }

  getUpHeroList(): Team[] {
    return Array.from({ length: TEAMS }, (_, row) => ({
      heros: Array.from({ length: PLACES }, (__, place) => ({
        uuid: this.#heroes[row * PLACES + place],
        battlePos: place + 1,
      })).filter((entry): entry is { uuid: string; battlePos: number } => Boolean(entry.uuid)),
      petUuid: this.#pets[row]!,
      magicalUuid: this.#arts[row]!,
      teamNo: row + 1,
    }));
  }

  pos2XY(place: number): { x: number; y: number } {
    const [row, column] = [Math.floor(place / PLACES), place % PLACES];
    return { x: 78 * column + (column > 2 ? 24 : 0), y: 156 * row + 32 };
  }

  async #save(): Promise<void> {
    const { module, touchHoldCB } = this.#params;
    const teams = touchHoldCB ? touchHoldCB(this.getUpHeroList()) : this.getUpHeroList();
    // Whoever gave nothing back has told why.
    if (teams)
      await GameMVC.backpackPy.ChangeFormation({ type: module, teams: teams as team.STeam[] }, () =>
        this.hide(),
      );
  }

  #draw(): void {
    this.#cells.forEach((cell, place) => {
      const uuid = this.#heroes[place];
      const hero = uuid ? GameMVC.heroPy.allHeroByUuid.get(uuid) : undefined;
      Object.assign(cell, this.pos2XY(place));
      if (hero) cell.updateData({ uuid, type: EEntityType.EEntityTypeHero, avatar: avatarOf(hero) });
      else cell.resetFixedStyle(EEntityType.EEntityTypeHero);
    });
    this.#showHeroes();
  }

  #showHeroes(): void {
    const key = ({ starLevel, level, code, config }: HeroVO) => [
      -starLevel,
      -level,
      config?.race ?? 0,
      -(HERO_SORT_ORDER[config?.profession ?? 0] ?? 0),
      code,
    ];
    this.list_filter.dataProvider = races.map(race => ({ race, chosen: race === this.#race }));
    this.list_hero.dataProvider = [...GameMVC.heroPy.allHeroByUuid.values()]
      .filter(({ config }) => config && (config.race || config.profession))
      .filter(({ config }) => !this.#race || config!.race === this.#race)
      .sort((a, b) => {
        const [left, right] = [key(a), key(b)];
        return left.map((value, index) => value - right[index]!).find(Boolean) ?? 0;
      })
      .map(info => ({
        info,
        teamNum: Math.floor(this.#heroes.indexOf(info.uuid) / PLACES) + 1,
        touchCB: (entry: HeroEntry) => this.touchHeroEvent(entry),
      }));
  }

  #drawCompanions(): void {
    const { petPy, magicalArtifactPy } = GameMVC;
    this.#petSlots.forEach(([, image], index) => {
      const avatar = petPy.allPetByUuid.get(this.#pets[index]!)?.config?.avatar;
      image.source = avatar && `${avatar}_png`;
    });
    this.#artSlots.forEach(([, image], index) => {
      const model = magicalArtifactPy.allMagicalArtifactByUuid.get(this.#arts[index]!)?.config?.model;
      image.source = model && `${model}_png`;
    });
  }

  // ---- Dragging on the grid

  #placeAt(x: number, y: number, except = -1): number {
    return this.#cells.findIndex((cell, place) => place !== except && cell.coversStagePoint(x, y));
  }

  #grab({ stageX: x, stageY: y }: TouchInfo): void {
    const from = this.#placeAt(x, y);
    if (!this.#heroes[from] || !this.stage) return;
    this.#drag = { from, x, y, since: clock.time };
    this.gp_slots.setIndex(this.#cells[from]!, -1);
    this.stage.on(Ev.TOUCH_MOVE, this.#move, this);
    for (const type of [Ev.TOUCH_END, Ev.TOUCH_CANCEL]) this.stage.once(type, this.#drop, this);
  }

  #move({ stageX, stageY }: TouchInfo): void {
    const drag = this.#drag!;
    const cell = this.#cells[drag.from]!;
    const scale = Utils.DeviceUtils.additionScale;
    cell.x += (stageX - drag.x) / scale;
    cell.y += (stageY - drag.y) / scale;
    Object.assign(drag, { x: stageX, y: stageY });
  }

  #drop({ stageX, stageY }: TouchInfo): void {
    const drag = this.#drag;
    this.#drag = undefined;
    this.stage?.off(Ev.TOUCH_MOVE, this.#move, this);
    if (!drag) return;
    const to = clock.time - drag.since < TOUCH_TIME ? -1 : this.#placeAt(stageX, stageY, drag.from);
    if (to < 0) this.#heroes[drag.from] = undefined;
    else this.setHeroToPos(drag.from, to);
    this.#draw();
  }
}

interface ChooserEntry {
  uuid: string;
  picture: string;
  chooseNum: number;
}

class CommonTeamItem extends skinned('CommonTeamItemSkin', ItemRenderer)<ChooserEntry> {
  protected override dataChanged(): void {
    const { picture, chooseNum } = this.data;
    this.img_bg.source = picture;
    this.img_choose.visible = chooseNum > 0;
    this.img_choose.source = CHOOSE_NUM[chooseNum];
    UIActionManager.setGrey(this.img_bg, chooseNum > 0);
  }
}

interface ChooserParams {
  type: number;
  /** 0: for all three at once. */
  team: number;
  list: string[];
  doneCB: (type: number, uuids: string[]) => void;
}

/** Chooses the pets or the magical weapons of three teams. */
export class CommonTeamPetAndArtPanel extends skinned(
  'CommonTeamPetAndArtPanelSkin',
  BasePanel,
)<ChooserParams> {
  #params!: ChooserParams;
  #entries: ChooserEntry[] = [];

  get #isPet(): boolean {
    return this.#params.type === EEntityType.EEntityTypePet;
  }

  protected override childrenCreated(): void {
    super.childrenCreated();
    this.list_item.itemRenderer = CommonTeamItem;
    this.list_item.onItemTap((_entry: ChooserEntry, index) => this.updateChoose(index));
    this.challge_fight.onTap(() => {
      this.#params.doneCB(this.#params.type, this.getUpList());
      this.hide();
    });
  }

  override updateView(params: ChooserParams): void {
    super.updateView();
    this.#params = params;
    this.lb_text.text = this.#isPet ? '请选择将要出战的宠物' : '请选择将要出战的神器';
    const owned = this.#isPet
      ? [...GameMVC.petPy.allPetByUuid.values()].map(({ uuid, config }) => [uuid, config?.avatar] as const)
      : [...GameMVC.magicalArtifactPy.allMagicalArtifactByUuid.values()].map(
          ({ uuid, config }) => [uuid, config?.model] as const,
        );
    this.#entries = owned.map(([uuid, picture]) => ({
      uuid,
      picture: `${picture}_png`,
      chooseNum: params.list.indexOf(uuid) + 1,
    }));
    this.gp_no.visible = !this.#entries.length;
    this.list_item.dataProvider = this.#entries;
  }

  updateChoose(index: number): void {
    const tapped = this.#entries[index]!;
    const { team: teamNo } = this.#params;
    const holder = (num: number) => this.#entries.find(({ chooseNum }) => chooseNum === num);
    if (teamNo) {
      const before = holder(teamNo);
      if (before) before.chooseNum = 0;
      if (before !== tapped) tapped.chooseNum = teamNo;
    } else if (tapped.chooseNum) tapped.chooseNum = 0;
    else {
      const free = [1, 2, 3].find(num => !holder(num));
      if (!free)
        return Utils.MsgUtils.addMidMsg(this.#isPet ? '所有阵容均已上阵宠物' : '所有阵容均已上阵神器');
      tapped.chooseNum = free;
    }
    this.list_item.dataProvider = this.#entries;
  }

  getUpList(): string[] {
    return [1, 2, 3].map(num => this.#entries.find(({ chooseNum }) => chooseNum === num)?.uuid ?? '');
  }
}
