import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { registerClass } from '../../engine/classes.ts';
import { clock, pause } from '../../engine/clock.ts';
import { random } from '../../engine/random.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';

/** Of ten stars; so many are on the reels. */
const STARS = 10;
const FACES = 10;
const SPIN = 1500;
const REST = 1000;
/** Faces a second while no reel, one and two of them stand. */
const RATES = [10, 20, 30];

function shuffled<T>(list: readonly T[]): T[] {
  const rest = [...list];
  return list.map(() => rest.splice(random.int(0, rest.length - 1), 1)[0]!);
}

/** Three reels with the faces of heroes; equal ones win. */
export class SlotMachine extends skinned('SlotMachineSkin', Component) {
  constructor() {
    super();
    this.createParts();
    this.visible = false;
  }

  /** `win`: 1 three equal faces, 2 two of them, else none. */
  async spin(win: number): Promise<void> {
    const heroes = Object.values(Config.allHeroConfig()).filter(row => row.initStar === STARS && row.isShow);
    const avatars = [...new Set(heroes.map(({ avatar }) => `${avatar}_png`))];
    const faces = shuffled(avatars).slice(0, FACES);
    const [a, b, c] = faces as [string, string, string];
    const final = win === 1 ? [a, a, a] : shuffled(win === 2 ? [a, a, b] : [a, b, c]);
    const reels = [this.img_slot_1, this.img_slot_2, this.img_slot_3];
    this.visible = true;
    void Utils.DragonBoneTools.playOnce({
      effectName: 'common_zoumadeng_1',
      parent: this.gp_effect,
      loop: true,
    });
    for (const [stopped, rate] of RATES.entries()) {
      const turn = () => {
        for (const reel of reels.slice(stopped)) reel.source = random.pick(faces);
      };
      const spinning = clock.setInterval(turn, 1000 / rate);
      await pause(SPIN);
      clock.clearInterval(spinning);
      reels[stopped]!.source = final[stopped];
    }
    this.gp_effect.removeAll();
    await pause(REST);
  }
}
registerClass('SlotMachine', SlotMachine);
