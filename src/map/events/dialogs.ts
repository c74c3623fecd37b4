import { MathUtils } from '../../app/numbers.ts';
import { Utils } from '../../app/Utils.ts';
import { readCell, readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { EPropType } from '../../data/enums/economy.ts';
import { GeneralConfig } from '../../app/GeneralConfig.ts';
import type { Triple } from '../../data/tables.ts';
import { Group } from '../../engine/display/Group.ts';
import { HorizontalLayout } from '../../engine/display/layout.ts';
import { Image } from '../../engine/ui/Image.ts';
import type { Button } from '../../engine/ui/Button.ts';
import { BaseItemFactory } from '../../ui/items/BaseItem.ts';
import { BaseEpView } from './BaseEpView.ts';

/** A monster with a story: what it guards, and what may fall besides. */
export class EpCreepView extends BaseEpView {
  protected override makeContent(): void {
    const [creep, rewards] = this.detail as [number, Triple[]?];
    if (rewards) {
      this.note = '奖励';
      this.addReward(rewards);
    }
    this.previewRewards(readTriples(Config.riskCreep()[creep]?.rewards));
  }
}

/** An instance or a maze; a stamp tells that it was cleared. */
export class EPFortressView extends BaseEpView {
  protected override makeContent(): void {
    if (!this.vo.info.clear) return;
    const stamp = new Image('zd_img_yitongguan_png');
    this.gp_img.add(Object.assign(stamp, { right: 30, top: 30, rotation: -15 }));
  }
}

/** Description of boxes with a map of a treasure. */
const MAP_DESCRIPTION = 18;

export class EpBoxView extends BaseEpView {
  protected override makeContent(): void {
    const [{ type = 0, code = 0 } = {}] = this.vo.info.rewards ?? [];
    if (GeneralConfig.getEntityConfigByCode(type, code)?.type === EPropType.EPropTypeMap)
      this.makeThreeComponent(MAP_DESCRIPTION);
  }
}

/** Nobody waits longer for its jump. */
const LONGEST_JUMP = 3000;

/** A box that bites. */
export class EpBoxCreepView extends BaseEpView {
  protected override makeBtns(): void {
    const button: Button = this.addBtn({
      text: this.vo.description?.buttonDesc ?? '',
      cb: () => {
        button.enabled = false;
        this.delay(LONGEST_JUMP, () => this.#jump());
        void this.#open();
      },
    });
  }

  async #open(): Promise<void> {
    const { playOnce } = Utils.DragonBoneTools;
    const parent = this.gp_effect;
    this.img_icon.visible = false;
    void playOnce({ effectName: 'common_bxglx', parent });
    for (const actionName of ['dakai', 'daiji2'])
      await playOnce({ effectName: 'maoxian_bxg', actionName, parent, y: parent.height - 30 });
    this.#jump();
  }

  #jump(): void {
    if (this.stage && !this.opperationParams) this.choose(1);
  }
}

export class EpCollectView extends BaseEpView {
  protected override makeContent(): void {
    const [costs, rewards] = this.detail as [Triple[]?, Triple[]?];
    this.addCost(costs ?? []);
    this.previewRewards(rewards);
  }
}

const CELL = 100;

/** One of several rewards. */
export class EpSelectView extends BaseEpView {
  #selected = 0;
  readonly #frames: Image[] = [];

  protected override makeContent(): void {
    const options: Triple[][] = this.detail;
    this.gp_reward.isPresent = true;
    options.forEach((rewards, index) => {
      const option = new Group();
      option.touchChildren = false;
      const frame = Object.assign(new Image('kit_json.cell_selected'), {
        horizontalCenter: 0,
        verticalCenter: 0,
      });
      const cells = Object.assign(new Group(), { horizontalCenter: 0, verticalCenter: 0 });
      cells.layout = new HorizontalLayout({ gap: 8 });
      for (const reward of rewards) cells.add(BaseItemFactory.create({ reward }));
      Object.assign(option, { width: CELL * rewards.length + 20, height: CELL + 20 });
      option.add(frame);
      option.add(cells);
      option.onTap(() => this.#select(index));
      this.#frames.push(frame);
      this.gp_reward.add(option);
    });
    this.#select(0);
  }

  protected override makeBtns(): void {
    this.addBtn({ text: this.vo.description?.buttonDesc ?? '', cb: () => this.choose(this.#selected + 1) });
  }

  #select(index: number): void {
    this.#selected = index;
    this.#frames.forEach((frame, other) => (frame.visible = other === index));
    const [type, code, num] = this.detail[index]?.[0] ?? [];
    const name = GeneralConfig.getEntityConfigByCode(type, code)?.name ?? '';
    this.note = `你选择了  ${name}×${MathUtils.formatNumStyle1(num ?? 0)}`;
  }
}

/** Levers that must be pulled in the right order. */
export class EpTriggerView extends BaseEpView {
  protected override makeContent(): void {
    this.previewRewards(this.detail[0]);
  }

  protected override makeBtns(): void {
    const order: number[] = this.detail[1] ?? [];
    let done = 0;
    const buttons = readCell<string[]>(this.vo.description?.buttonDesc).map((text, index): Button =>
      this.addBtn({
        text,
        look: 'secondary',
        cb: () => {
          if (order[done] !== index + 1) {
            done = 0;
            for (const button of buttons) button.enabled = true;
            return;
          }
          buttons[index]!.enabled = false;
          if (++done === order.length) this.choose(1);
        },
      }),
    );
  }
}
