import { Utils } from '../../app/Utils.ts';
import { getAttrName, getAttrValue } from '../../data/attributes.ts';
import { Config } from '../../data/Config.ts';
import { HeroRaceConfig, ProfessionConfig } from '../../data/display/heroes.ts';
import { GeneralConfig } from '../../app/GeneralConfig.ts';
import type { HeroVO } from '../../data/vo/gear.ts';
import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Label } from '../../engine/text/Label.ts';
import { Tween } from '../../engine/tween.ts';
import { Component } from '../../engine/ui/Component.ts';
import { colors } from '../../data/display/colors.ts';
import { fillStars } from '../../ui/heroes/stars.ts';
import { HeroDynamicModel } from '../../ui/models/HeroDynamicModel.ts';
import { MAIN_ATTRIBUTES, type Attributes } from '../growth.ts';

const [GAIN_SIZE, GAIN_GAP, GAIN_STAY, GAIN_RISE, GAIN_MS] = [24, 3, 300, 50, 400];

/** A hero before the scenery of its race: who it is and how strong. */
export class HeroFigure extends skinned('HeroFigureSkin', Component) {
  protected override childrenCreated(): void {
    this.hero_model.onTap(() => this.hero_model.changeAction(HeroDynamicModel.TOUCH_ACTION_LIST));
  }

  /** A skin changes name and figure. */
  show(hero: HeroVO | undefined, dermaCode = hero?.dermaCode): void {
    const { race = 0, profession = 0, name } = hero?.config ?? {};
    this.img_bg.source = HeroRaceConfig[race]?.bgSrc;
    this.img_base.source = HeroRaceConfig[race]?.baseSrc;
    this.gp_hero.visible = Boolean(hero);
    if (!hero) return;
    const derma = dermaCode ? Config.getHeroDermaConfig(dermaCode) : undefined;
    this.lb_name.text = derma?.name ?? name;
    this.img_race_icon.source = HeroRaceConfig[race]?.raceIconBig;
    this.img_profession_icon.source = ProfessionConfig[profession]?.icon;
    this.lb_profession.text = `${HeroRaceConfig[race]?.name ?? ''} · ${ProfessionConfig[profession]?.name ?? ''}`;
    this.img_tier_icon.source = GeneralConfig.getHeroJingyingTag(hero.code);
    fillStars(this.gp_star, hero.config?.initStar ?? 0);
    this.cu_fightCap.update(hero.fightCap);
    this.hero_model.update({ code: hero.code, derma });
  }

  /** Resolves at the effect's end. */
  playAtFeet(effectName: string): Promise<void> {
    return Utils.DragonBoneTools.playOnce({ effectName, parent: this.gp_effect, x: 0, y: 0 });
  }

  /** Attributes that have grown rise from the hero. */
  showGains(before: Attributes, after: Attributes): void {
    MAIN_ATTRIBUTES.forEach((id, index) => {
      const gain = Math.floor(parseFloat(getAttrValue((after[id] ?? 0) - (before[id] ?? 0))));
      const label = Object.assign(new Label(), {
        text: `${getAttrName(id)}+${gain}`,
        size: GAIN_SIZE,
        bold: true,
        textColor: colors.successOnInk,
        stroke: 3,
        strokeColor: colors.ink950,
        includeInLayout: false,
      });
      this.gp_effect.add(label);
      label.x = -label.textWidth / 2;
      label.y = -this.hero_model.height / 2 + index * (GAIN_SIZE + GAIN_GAP);
      Tween.get(label)
        .wait(GAIN_STAY)
        .to({ y: label.y - GAIN_RISE, alpha: 0 }, GAIN_MS)
        .call(() => label.removeSelf());
    });
  }
}
registerClass('HeroFigure', HeroFigure);
