/*
 * Works out what the next star of a mount brings and lets the player pay for it. Each update
 * derives a Rise from the mount and its star rows, draws it with the costs, and remembers both the
 * Rise and whether the materials suffice. The button relies on these remembered values, and after
 * a successful request it passes the Rise on to the result panel.
 */
import { facade } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { getAttrName } from '../../data/attributes.ts';
import { readCell, readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { readRecord } from '../../engine/json.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { attributeText } from '../../ui/heroes/cells.ts';
import { followAmounts } from '../../ui/money/amounts.ts';
import { describeWhilePressed } from '../../ui/models/pressedSkill.ts';
import { fillMaterials } from '../materials.ts';
import type { Rise } from './MountRise.ts';
import type { MountVO } from './MountPy.ts';

const starRow = ({ code }: MountVO, star: number) =>
  Config.horseStarConfigByCode(code).find(({ level }) => level === star);

/** A star adds the difference between its own attributes and those of the one before. */
function riseOf(mount: MountVO): Rise {
  const { starLevel, attr } = mount;
  const values = readRecord<number>(attr);
  const [present, next] = [starRow(mount, starLevel), starRow(mount, starLevel + 1)];
  // At the highest star the present attributes are listed with an empty after text, and no skill
  // is given.
  if (!next)
    return {
      stars: [starLevel],
      attributes: Object.entries(values).map(([id, value]) => [
        getAttrName(Number(id)),
        attributeText(value),
        '',
      ]),
    };
  const included = new Map(readCell(present?.attr));
  const known = readCell(present?.skills);
  // Skills are compared slot by slot, and the last slot that differs wins: from 1201, 1202 to
  // 1201, 1209 gives 1209.
  const changed = readCell(next.skills).findLast(([, , skill], slot) => skill !== known[slot]?.[2]);
  return {
    skill: changed?.[2],
    stars: [starLevel, starLevel + 1],
    attributes: readCell(next.attr).map(([id, value]) => {
      // The mount's value already includes the present star, so that part is taken off: with 14
      // held, 4 of it from this star, and 9 in the next row, the result is 14 + 9 - 4 = 19.
      const before = values[id] ?? 0;
      return [
        getAttrName(id),
        attributeText(before),
        attributeText(before + value - (included.get(id) ?? 0)),
      ];
    }),
  };
}

/** The next star of a mount: what it brings and what it takes. */
export class MountUpstarPanel extends skinned('MountUpStarSkin', BasePanel)<{ code: number }> {
  #mount: MountVO | undefined;
  #rise: Rise | undefined;
  #isEnough = false;

  protected override childrenCreated(): void {
    followAmounts(this, () => this.updateView());
    // The skill is looked up at the press, so it follows later redraws.
    describeWhilePressed(this.rise.skill_item, this.skill_panel, () => ({ code: this.#rise?.skill }));
    this.btn_up.onTap(() => this.#up());
  }

  override updateView({ code }: { code?: number } = {}): void {
    super.updateView();
    const { mountPy } = GameMVC;
    // Updates without a code, such as those for changed amounts, keep the mount chosen before.
    const mount = (this.#mount = code ? mountPy.mountOf(code) : this.#mount);
    if (!mount) return;
    this.#rise = riseOf(mount);
    this.rise.show(this.#rise);
    const next = starRow(mount, mount.starLevel + 1);
    const costs = readTriples(next?.costs);
    this.#isEnough = mountPy.judgeIsEnough(costs);
    fillMaterials(this.gp_costs, costs);
    this.gp_materials.isPresent = this.btn_up.isPresent = Boolean(next);
    this.lb_max.isPresent = !next;
    this.btn_up.waits = !this.#isEnough;
  }

  async #up(): Promise<void> {
    // Taken before the request, because the redraw after the reply replaces #rise with that of the
    // following star.
    const info = this.#rise;
    if (!info || !this.#isEnough || !this.#mount) return tell('道具不足');
    if (await GameMVC.mountPy.UpHorseStar(this.#mount.uuid))
      facade().showSubView('MountMediator', 'UP_STAR_RESULT', { info });
  }
}
