/*
 * Shows the equipment, treasure and artifact that a hero wears, with buttons to put on or take off
 * everything at once. What is worn is not stored here: it is looked up by the hero's uuid in the
 * heroThingPy maps whenever it is needed. update and the two master checks share the same test for
 * a full golden set. Actions go to heroPy; this page changes no gear data itself.
 */
import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { layers } from '../../app/layers.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { HeroEquipType } from '../../data/enums/hero.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import type { HeroEquipVO } from '../../data/vo/gear.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { HeroArtifactBox, HeroEquipBox, HeroTreasureBox } from '../../ui/heroes/gearBoxes.ts';
import type { HeroPage, Stage } from './HeroPage.ts';

/** From this quality on a full set of equipment makes a master. */
const GOLD = 7;
/**
 * This is 114.4, so a sixth box starts at 572 and, being 100 wide, ends at 672.
 */
const PITCH = (672 - 100) / 5;

/** What the hero wears. */
export class ThingPage extends skinned('ThingPageSkin', Component) implements HeroPage {
  /**
   * One box per type, in the order of the enum. HeroMainView attaches its dots by this index, and
   * #isGolden takes the length as the size of a full set.
   */
  readonly equipment = Object.values(HeroEquipType).map(type => new HeroEquipBox(type));
  readonly treasure = new HeroTreasureBox();
  readonly artifact = new HeroArtifactBox();

  constructor(private readonly owner: Stage) {
    super();
    this.createParts();
    [...this.equipment, this.treasure, this.artifact].forEach((box, index) =>
      this.gp_boxes.add(Object.assign(box, { x: index * PITCH })),
    );
    this.btn_putOn.onTap(() => this.#putOn());
    this.btn_putDown.onTap(() => GameMVC.heroPy.HeroOneKeyPutDown(owner.hero.uuid));
    this.btn_artifactResonate.onTap(() =>
      facade().showSubView('HeroMediator', 'ARTIFACT_RESONATE', { vo: owner.hero }),
    );
    this.btn_master.onTap(() => this.#openMaster());
  }

  update(): void {
    const { hero, isMain } = this.owner;
    const { AllArtiInfo, AllTreasureInfo } = GameMVC.heroThingPy;
    // Read once and kept, because the getter walks through all equipment each time.
    const worn = this.#worn;
    // A type without a worn piece gets an undefined vo, so the box also learns that it is empty.
    for (const box of this.equipment)
      box.update({ hero, vo: worn.find(({ config }) => config?.type === box.type) });
    const isOurs = ({ heroUuid }: { heroUuid: string }) => heroUuid === hero.uuid;
    this.treasure.update({ hero, vo: [...AllTreasureInfo.values()].find(isOurs) });
    this.artifact.update({ hero, vo: [...AllArtiInfo.values()].find(isOurs) });
    const rows = Object.keys(Config.heroArtifactResonate(hero.config?.subType));
    const isOpen = Utils.UnlockMgr.isUnlocked(MODULE.HeroArtifactResoante);
    // Needs all three: the main team's screen, the unlocked module, and at least one config row
    // for the hero's subType.
    this.btn_artifactResonate.isPresent = isMain && isOpen && rows.length > 0;
    // The button can still be tapped while it waits; #openMaster then tells what is missing.
    this.btn_master.waits = !this.#isGolden();
  }

  get #worn(): HeroEquipVO[] {
    const { uuid } = this.owner.hero;
    return [...GameMVC.heroThingPy.AllEquipInfo.values()].filter(({ heroUuid }) => heroUuid === uuid);
  }

  #isGolden(): boolean {
    const worn = this.#worn;
    // The length has to be tested too, because `every` would also accept an empty or partial set.
    // Three pieces of colour 7 fail, four pass if there are four boxes. A piece without config
    // counts as 0.
    return worn.length === this.equipment.length && worn.every(({ config }) => (config?.color ?? 0) >= GOLD);
  }

  #openMaster(): void {
    if (!Utils.UnlockMgr.checkPass(MODULE.HeroEquipMaster).allow) return;
    const { hero, isMain } = this.owner;
    if (!this.#isGolden())
      tell(isMain ? '当穿齐4件金色及以上品质装备时可激活' : '当穿齐4件红色以上装备时激活');
    else facade().showSubView('HeroMediator', 'MASTER', { heroUuid: hero.uuid });
  }

  async #putOn(): Promise<void> {
    const reply = await GameMVC.heroPy.HeroOneKeyPutOn(this.owner.hero.uuid);
    // Tested after the reply, so it sees the gear as it is by then. It does not compare with the
    // time before: a set that was golden already plays the effect too.
    if (!reply || !this.owner.isMain || !this.#isGolden()) return;
    const parent = layers.mainLayer;
    // Above the band that tells the new fight power.
    const y = parent.height / 2 - 280;
    void Utils.DragonBoneTools.playOnce({ effectName: 'common_zbdsjh', parent, y });
  }
}
