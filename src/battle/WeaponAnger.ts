import type { EffectDisplay } from '../app/effects.ts';
import { registerClass } from '../engine/classes.ts';
import { skinned } from '../engine/skin/skinned.ts';
import { Component } from '../engine/ui/Component.ts';
import { load } from './skills/effects.ts';

export interface Anger {
  anger?: number;
  angerMax?: number;
}

/** How soon the magical weapon of the player's side strikes. */
export class WeaponAnger extends skinned('WeaponAngerSkin', Component) {
  #charging: EffectDisplay | undefined;
  #full: EffectDisplay | undefined;

  protected override childrenCreated(): void {
    this.visible = false;
    void Promise.all(['common_shenqixulizhong', 'common_shenqixuliwancheng'].map(load)).then(
      ([charging, full]) => {
        for (const glow of [charging, full])
          if (!this.stage) glow?.dispose();
          else if (glow) this.gp_glow.add(glow).animation.play(undefined, 0);
        this.#charging = charging;
        this.#full = full;
        this.#draw();
      },
    );
  }

  show(weapon: Anger | undefined): void {
    this.visible = Boolean(weapon);
    if (!weapon) return;
    this.pb.maximum = weapon.angerMax ?? this.pb.maximum;
    this.pb.value = weapon.anger ?? 0;
    this.#draw();
  }

  /** The light follows the end of the bar. */
  #draw(): void {
    const { value, maximum } = this.pb;
    const { width } = this.gp_glow;
    const isFull = maximum > 0 && value >= maximum;
    if (this.#full) Object.assign(this.#full, { visible: isFull, x: width / 2 });
    if (this.#charging)
      Object.assign(this.#charging, { visible: value > 0 && !isFull, x: (value / maximum) * width - 2 });
  }
}
registerClass('WeaponAnger', WeaponAnger);
