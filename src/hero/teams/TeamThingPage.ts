import { GameMVC } from '../../app/GameMVC.ts';
import { VIEW_SOURCE } from '../../data/display/screens.ts';
import { HeroEquipType } from '../../data/enums/hero.ts';
import type { HeroVO } from '../../data/vo/gear.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import {
  HeroArtifactBox,
  HeroEquipBox,
  HeroTreasureBox,
  type HeroThingBox,
} from '../../ui/heroes/gearBoxes.ts';
import type { HeroPage } from '../screens/HeroPage.ts';

/** What a hero of a saved team wears: copies, but for the treasure, which is the hero's own. */
export class TeamThingPage extends skinned('TeamThingPageSkin', Component) implements HeroPage {
  readonly #equipment = Object.values(HeroEquipType).map(type => new HeroEquipBox(type));
  readonly #treasure = new HeroTreasureBox();
  readonly #artifact = new HeroArtifactBox();

  constructor(private readonly owner: { readonly hero: HeroVO; readonly teamId: number }) {
    super();
    this.createParts();
    for (const box of [...this.#equipment, this.#treasure, this.#artifact]) this.gp_boxes.add(box);
    const { heroMutiTeamPy } = GameMVC;
    this.btn_putDown.onTap(() => void heroMutiTeamPy.oneKeyPutDown(owner.teamId, owner.hero.uuid));
    this.btn_putOn.onTap(() => void heroMutiTeamPy.server_PutHeroOnByOneKey(owner.teamId, owner.hero.uuid));
  }

  update(): void {
    const { hero, teamId } = this.owner;
    const { heroMutiTeamPy, heroThingPy } = GameMVC;
    const { MUTI_TEAM, MUTI_TEAM_PUTON } = VIEW_SOURCE;
    const fill = (box: HeroThingBox, vo: Parameters<HeroThingBox['update']>[0]['vo']) =>
      box.update({ hero, vo, source: vo ? MUTI_TEAM : MUTI_TEAM_PUTON, teamId });
    const equips = heroMutiTeamPy.getHeroEquips(teamId, hero.uuid);
    for (const box of this.#equipment)
      fill(
        box,
        equips.find(({ type }) => type === box.type),
      );
    fill(this.#artifact, heroMutiTeamPy.getHeroArtifact(teamId, hero.uuid)[0]);
    const treasures = [...heroThingPy.AllTreasureInfo.values()];
    fill(
      this.#treasure,
      treasures.find(({ heroUuid }) => heroUuid === hero.originalUuid),
    );
  }
}
