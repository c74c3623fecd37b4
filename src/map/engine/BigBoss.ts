import type { Config } from '../../data/Config.ts';
import { FadeRiskEventType } from '../../data/display/map.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Tween } from '../../engine/tween.ts';
import { Component } from '../../engine/ui/Component.ts';
import type { HeroDynamicModel } from '../../ui/models/HeroDynamicModel.ts';
import { DEAR, EventPoint, EventPointFactory } from './EventPoint.ts';

/** What a mode puts into the record of a boss that everybody fights. */
export interface BigBossConfig {
  /** Whom it looks like. */
  heroC: ReturnType<typeof Config.creepConfig>;
  hp: number;
  initHp: number;
  /** Below so many percent its life is a secret. */
  secret: number;
}

const SCALE = 0.7;
const BODY = { width: 200, height: 230 };
const ABOVE = 232;
const DYING = 2000;
const SLOW_MOTION = 0.25;
const FADE = 500;

/** Name and life over a boss's head. Red trails behind what was just lost. */
export class BossInfo extends skinned('WorldBossMain_BossInfoSkin', Component) {
  constructor() {
    super();
    this.createParts();
    this.touchChildren = false;
  }

  update({ heroC, hp, initHp, secret }: BigBossConfig): void {
    const percent = initHp ? (hp / initHp) * 100 : 0;
    this.gp_bossAvatar.updateData({
      type: EEntityType.EEntityTypeHero,
      code: heroC.code,
      isNotShowStar: true,
    });
    this.lb_boss_name.text = heroC.name;
    this.lb_life.text = `${percent && percent < secret ? '??' : percent.toFixed(2)}%`;
    for (const bar of [this.pb_bossHpRed, this.pb_bossHpYellow])
      Object.assign(bar, { maximum: initHp, value: hp });
  }

  fadeDead(): void {
    this.pb_bossHpRed.value = this.pb_bossHpYellow.value = 0;
    this.lb_life.text = '0.00%';
  }
}
registerClass('BossInfo', BossInfo);

/** A boss that stands on a map for everybody. Its record says what happens when the player has come. */
export class BigBoss extends EventPoint {
  override aStarCost = DEAR;
  readonly #info = new BossInfo();
  #figure: HeroDynamicModel | undefined;

  protected override onDataChange(): void {
    const config = this.vo.config as BigBossConfig;
    if (!this.#figure) this.#appear(config);
    this.#info.update(config);
  }

  override onTrigger(): void {
    this.vo.customTrigger?.();
  }

  /** Falls, and is gone afterwards. */
  die(done: () => void): void {
    this.#info.fadeDead();
    this.#figure?.changeAction(['shouji'], SLOW_MOTION);
    Tween.removeTweens(this.gp_foot);
    Tween.get(this.gp_foot).wait(DYING).to({ alpha: 0 }, FADE).call(done);
  }

  #appear({ heroC }: BigBossConfig): void {
    this.showShadow(3, 1.5);
    this.#figure = this.showModel(heroC.model, SCALE);
    // As large as it looks, it can be tapped.
    Object.assign(this.#figure.parent!, BODY);
    this.gp_foot.add(Object.assign(this.#info, { horizontalCenter: 0, bottom: ABOVE }));
    this.gp_foot.alpha = 0;
    Tween.get(this.gp_foot).to({ alpha: 1 }, FADE);
  }
}
EventPointFactory.register({ [FadeRiskEventType.BigBoss]: (map, vo) => new BigBoss(map, vo) });
