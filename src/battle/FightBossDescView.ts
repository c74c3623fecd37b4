import { BasePanel } from '../app/BaseFull.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { PopUpManager } from '../app/PopUpManager.ts';
import { ShakeUtils } from '../app/touch.ts';
import { UIActionManager } from '../app/UIActionManager.ts';
import { Config } from '../data/Config.ts';
import { HeroRaceConfig, ProfessionConfig } from '../data/display/heroes.ts';
import { EBattleType } from '../data/enums/battle.ts';
import { skinned } from '../engine/skin/skinned.ts';
import { Tween } from '../engine/tween.ts';
import { HeroDynamicModel } from '../ui/models/HeroDynamicModel.ts';

const [FROM_LEFT, FROM_RIGHT, TO_RIGHT, TO_LEFT] = [3, 4, 3, 4];
const DROP = 150;
const BREATH = 200;
const STAY = 3000;

/** Tells who waits for the player. */
export class FightBossDescView extends skinned('FightBossDescSkin', BasePanel) {
  protected override _popActionType = 0;

  constructor(private readonly params: { id: number }) {
    super();
  }

  protected override childrenCreated(): void {
    const { id } = this.params;
    const { desc1, desc2 } = Config.guideHeroShow()[id] ?? {};
    const hero = Config.allHeroConfig()[id]!;
    const race = HeroRaceConfig[hero.race];
    const profession = ProfessionConfig[hero.profession];
    const skill = Config.skillBaseConfig()[hero.actSkill];
    this.hero_model.update({ code: id, isStatic: true });
    this.lb_name.text = hero.name;
    this.img_base.source = race?.baseSrc;
    this.img_race.source = race?.raceIconBig;
    this.img_profession.source = profession?.icon;
    this.lb_race.text = `${race?.name ?? ''} · ${profession?.name ?? ''}`;
    this.lb_desc.text = [desc1, desc2].filter(Boolean).join('\n');
    this.skill_item.updateItem({ code: hero.actSkill });
    this.lb_skill.text = skill?.name;
    this.lb_skillDesc.text = skill?.desc;
    this.#enter();
  }

  #enter(): void {
    const { hero_model: figure } = this;
    figure.visible = false;
    UIActionManager.playUIAction(this.gp_model, FROM_LEFT);
    UIActionManager.playUIAction(this.gp_bg, FROM_RIGHT, () => {
      const { y } = figure;
      Object.assign(figure, { visible: true, y: y - this.height });
      Tween.get(figure)
        .to({ y }, DROP)
        .call(() => this.#arrive());
    });
  }

  #arrive(): void {
    ShakeUtils.shakeObj(this, 0.2, 60, 30);
    this.delay(BREATH, () => {
      this.hero_model.changeAction(HeroDynamicModel.TOUCH_ACTION_LIST);
      this.gp_root.onTap(() => this.#leave());
      this.delay(STAY, () => this.#leave());
    });
  }

  #leave(): void {
    this.touchChildren = false;
    UIActionManager.playUIAction(this.gp_model, TO_RIGHT, undefined, undefined, true);
    UIActionManager.playUIAction(this.gp_bg, TO_LEFT, () => this.hide(), undefined, true);
  }
}

/** The first time that the monster behind an event of the map is met; resolves when the player has seen it. */
export function introduceBoss(): Promise<void> | undefined {
  const { tempData: event } = GameMVC.guajiPy;
  if (!event || event.showed || GameMVC.fightPy.fightType !== EBattleType.EBattleTypeRisk) return undefined;
  event.showed = true;
  const id = Config.riskCreep()[event.eventId]?.heroShowID ?? 0;
  if (!Config.allHeroConfig()[id]) return undefined;
  return new Promise(resolve => {
    PopUpManager.addPopUp({
      obj: new FightBossDescView({ id }),
      clickDarkClose: false,
      closeCB: () => resolve(),
    });
  });
}
