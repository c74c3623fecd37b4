/*
 * Shows either an empty place with a pulsing plus sign or one hero with model, name, race, tier
 * and stars. Owners call show whenever the hero changes and play for effects on top; the looping
 * effect started at creation runs independently of both.
 */
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { HeroRaceConfig } from '../../data/display/heroes.ts';
import { GeneralConfig } from '../../app/GeneralConfig.ts';
import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Tween } from '../../engine/tween.ts';
import { Component } from '../../engine/ui/Component.ts';
import { HeroDynamicModel } from '../models/HeroDynamicModel.ts';
import { fillStars } from './stars.ts';

const PULSE = 1000;

/** Takes one hero, to make something else of it. */
export class HeroAltar extends skinned('HeroAltarSkin', Component) {
  protected override childrenCreated(): void {
    Tween.get(this.img_add, { loop: true }).to({ alpha: 0.4 }, PULSE).to({ alpha: 1 }, PULSE);
    // The promise is deliberately not awaited, since nothing here follows the looping effect.
    void this.play('common_zhihuanqian', true);
  }

  show(hero: { code: number; starLevel: number } | undefined): void {
    // Cleared before anything else, so that models do not pile up and undefined leaves the place
    // empty.
    this.gp_model.removeAll();
    this.img_add.visible = this.lb_add.visible = !hero;
    this.gp_name.visible = Boolean(hero);
    if (!hero) return;
    const { code, starLevel } = hero;
    // May be missing for an unknown code; name and race picture then stay empty or fall back to
    // race 0.
    const kind = Config.allHeroConfig()[code];
    this.gp_model.add(new HeroDynamicModel({ code, isStatic: true }));
    this.lb_name.text = kind?.name;
    this.img_race.source = HeroRaceConfig[kind?.race ?? 0]?.raceIconBig;
    this.img_tier.source = GeneralConfig.getHeroJingyingTag(code);
    fillStars(this.gp_star, starLevel, 0.8);
  }

  /** At the hero's feet. */
  play(effectName: string, loop = false): Promise<void> {
    return Utils.DragonBoneTools.playOnce({ effectName, parent: this.gp_effect, x: 0, y: 0, loop });
  }
}
registerClass('HeroAltar', HeroAltar);
