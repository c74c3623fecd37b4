import { BaseFull, BasePanel } from '../../app/BaseFull.ts';
import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { DEEP_NEST_CONST } from '../../data/display/screens.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { registerClass } from '../../engine/classes.ts';
import { clock } from '../../engine/clock.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import type { team } from '../../gen/messages.ts';
import { HeroPlaces } from './HeroPlaces.ts';

const { SHANGZHEN_LINE: TEAMS, HERO_COUNT: PLACES } = DEEP_NEST_CONST;
const CHOOSE_NUM = ['', 'sycx_txt_yi1_png', 'sycx_txt_er1_png', 'sycx_txt_sani1_png'];
const SWAP_PAUSE = 250;
const CELL = 0.74;
const [COLUMN, ROW] = [76, 128];
/** Between the front and the back. */
const AISLE = 12;

interface TeamChooseParams {
  module: number;
  /** May change what is saved, tell so afterwards, or keep the panel open. */
  touchHoldCB?: (teams: readonly Team[]) => { teams: readonly Team[]; savedTips?: string } | undefined;
  doneCB?: () => void;
  tips?: string;
}

type Team = Partial<team.STeam>;

/** Where a team's pet or weapon stands. */
export class CompanionPlace extends skinned('CompanionPlaceSkin', Component) {
  constructor() {
    super();
    this.createParts();
  }

  /** Of what belongs there. */
  set icon(name: string) {
    this.img_free.source = name;
  }

  show(picture: string | undefined): void {
    this.img_free.visible = !picture;
    this.img_chosen.source = picture && `${picture}_png`;
  }
}
registerClass('CompanionPlace', CompanionPlace);

/** Three teams of six for one mode: heroes are tapped in and dragged around. */
export class CommonTeamChoosePanel extends skinned('CommonTeamChoosePanelSkin', BaseFull)<TeamChooseParams> {
  #params!: TeamChooseParams;
  /** The first six places are the first team. */
  #places!: HeroPlaces;
  #pets = ['', '', ''];
  #arts = ['', '', ''];
  /** The pets and weapons that were saved last, as text. */
  #saved: string | undefined;
  #swapping = false;

  get #petPlaces(): readonly CompanionPlace[] {
    return [this.pet_0, this.pet_1, this.pet_2];
  }

  get #weaponPlaces(): readonly CompanionPlace[] {
    return [this.weapon_0, this.weapon_1, this.weapon_2];
  }

  protected override childrenCreated(): void {
    this.#places = new HeroPlaces({
      type: EEntityType.EEntityTypeHero,
      cells: this.gp_slots,
      list: this.list_hero,
      filter: this.list_filter,
      places: TEAMS * PLACES,
      scale: CELL,
      pos2XY: place => this.pos2XY(place),
      owned: () => GameMVC.heroPy.allHeroByUuid.values(),
      markOf: place => CHOOSE_NUM[Math.floor(place / PLACES) + 1]!,
    });
    this.btn_filter.onTap(() => this.#openFilter(true));
    this.gp_catcher.onTap(() => this.#openFilter(false));
    this.gp_up_1.onTap(() => this.changeOrderAbove(0));
    this.gp_up_2.onTap(() => this.changeOrderAbove(1));
    for (const [type, places] of [
      [EEntityType.EEntityTypePet, this.#petPlaces],
      [EEntityType.EEntityTypeMagical, this.#weaponPlaces],
    ] as const)
      places.forEach((place, index) => place.onTap(() => this.changePetAndArt(type, index + 1)));
    this.btn_pet.onTap(() => this.changePetAndArt(EEntityType.EEntityTypePet, 0));
    this.btn_art.onTap(() => this.changePetAndArt(EEntityType.EEntityTypeMagical, 0));
    this.btn_yes.onTap(() => this.#save());
    this.btn_back.onTap(() => this.#save(true));
  }

  override updateView(params: TeamChooseParams): void {
    super.updateView();
    this.#params = params;
    this.lb_tips.text = params.tips;
    const saved = GameMVC.backpackPy.getModuleTeam(params.module);
    this.#places.heroes = [];
    for (const { heros, teamNo = 1 } of saved?.teams ?? [])
      for (const { uuid, battlePos = 1 } of heros)
        if (uuid && GameMVC.heroPy.allHeroByUuid.has(uuid))
          this.#places.heroes[(teamNo - 1) * PLACES + battlePos - 1] = uuid;
    this.#saved = undefined;
    this.updatePetAndArtList();
    this.#places.draw();
  }

  override onDestroy(): void {
    this.#params?.doneCB?.();
  }

  /** News of teams that change nothing here leave what the player has chosen meanwhile. */
  updatePetAndArtList(): void {
    const { teams = [] } = GameMVC.backpackPy.getModuleTeam(this.#params.module) ?? {};
    const pets = [0, 1, 2].map(index => teams[index]?.petUuid ?? '');
    const arts = [0, 1, 2].map(index => teams[index]?.magicalUuid ?? '');
    const saved = String([pets, arts]);
    if (saved === this.#saved) return;
    this.#saved = saved;
    this.#pets = pets;
    this.#arts = arts;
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

  /** A team changes places with the one below it, companions included. */
  changeOrderAbove(upper: number): void {
    if (this.#swapping) return;
    this.#swapping = true;
    clock.setTimeout(() => (this.#swapping = false), SWAP_PAUSE);
    for (let place = 0; place < PLACES; place++)
      this.#places.swap(upper * PLACES + place, (upper + 1) * PLACES + place);
    for (const list of [this.#pets, this.#arts])
      [list[upper], list[upper + 1]] = [list[upper + 1]!, list[upper]!];
    this.#places.draw();
    this.#drawCompanions();
  }

  getUpHeroList(): Team[] {
    return Array.from({ length: TEAMS }, (_, row) => ({
      heros: Array.from({ length: PLACES }, (__, place) => ({
        uuid: this.#places.heroes[row * PLACES + place],
        battlePos: place + 1,
      })).filter((entry): entry is { uuid: string; battlePos: number } => Boolean(entry.uuid)),
      petUuid: this.#pets[row]!,
      magicalUuid: this.#arts[row]!,
      teamNo: row + 1,
    }));
  }

  pos2XY(place: number): { x: number; y: number } {
    const [row, column] = [Math.floor(place / PLACES), place % PLACES];
    return { x: COLUMN * column + (column > 2 ? AISLE : 0), y: ROW * row };
  }

  /** The way back leads out also when the server refuses the teams. */
  async #save(isLeaving = false): Promise<void> {
    const { module, touchHoldCB } = this.#params;
    const edited = this.getUpHeroList();
    const held = touchHoldCB ? touchHoldCB(edited) : { teams: edited };
    // Whoever gave nothing back has told why.
    if (!held) return;
    const teams = held.teams as team.STeam[];
    const isSaved = await GameMVC.backpackPy.ChangeFormation({ type: module, teams });
    if (isSaved && held.savedTips) tell(held.savedTips);
    if (isSaved || isLeaving) this.hide();
  }

  #openFilter(isOpen: boolean): void {
    this.gp_filter.visible = this.gp_catcher.visible = isOpen;
  }

  #drawCompanions(): void {
    const { petPy, magicalArtifactPy } = GameMVC;
    const pets = this.#pets.map(uuid => petPy.allPetByUuid.get(uuid)?.config?.avatar);
    const weapons = this.#arts.map(
      uuid => magicalArtifactPy.allMagicalArtifactByUuid.get(uuid)?.config?.model,
    );
    this.#petPlaces.forEach((place, index) => place.show(pets[index]));
    this.#weaponPlaces.forEach((place, index) => place.show(weapons[index]));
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
    this.list_item.show(CommonTeamItem, this.#entries);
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
      if (!free) return tell(this.#isPet ? '所有阵容均已上阵宠物' : '所有阵容均已上阵神器');
      tapped.chooseNum = free;
    }
    this.list_item.show(CommonTeamItem, this.#entries);
  }

  getUpList(): string[] {
    return [1, 2, 3].map(num => this.#entries.find(({ chooseNum }) => chooseNum === num)?.uuid ?? '');
  }
}
