import { confirm } from '../../app/confirm.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import type { Group } from '../../engine/display/Group.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import type { Label } from '../../engine/text/Label.ts';
import type { Button } from '../../engine/ui/Button.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import type { List } from '../../engine/ui/List.ts';
import type { decompose } from '../../gen/messages.ts';
import { BaseItem } from '../../ui/items/BaseItem.ts';
import { ChoiceCell, ChipCell } from '../../ui/items/choices.ts';
import type { CommonResourceBar } from '../../ui/money/ResourceBar.ts';
import { iconOf, type Chip, type Thing } from '../bag/tabs.ts';
import { entityTypeOf, kinds, type Kind } from './kinds.ts';

const MAX_NUM = 20;
/** Four-star heroes are what five-star ones are made of. */
const PRECIOUS_STAR = 4;
const [CHIP_ROW, CHIP_BOX] = [68, 24];
const MONEY_WIDTH = 190;

interface Slot {
  id?: string;
  itemType?: number;
  thing?: Thing;
}

/** A place on the altar, filled or free. */
class DecomposeUI_ChosenItem extends skinned('DecomposeUI_ChosenItem', ItemRenderer)<Slot> {
  readonly #icon = new BaseItem();

  protected override childrenCreated(): void {
    const scale = this.gp_item.width / this.#icon.width;
    Object.assign(this.#icon, { scaleX: scale, scaleY: scale });
    this.gp_item.add(this.#icon);
  }

  protected override dataChanged(): void {
    const { thing, itemType = 0 } = this.data;
    this.gp_item.visible = Boolean(thing);
    this.img_empty.visible = !thing;
    if (thing) this.#icon.updateData(iconOf(itemType, thing));
    this.#icon.touchEnabled = false;
  }
}

interface Parts {
  gp_content: Group;
  cu_resBar: CommonResourceBar;
  list_chosen: List<Slot>;
  list_things: List;
  lb_count: Label;
  btn_filter: Button;
  gp_catcher: Group;
  gp_filter: Group;
  list_chips: List;
  btn_auto: Button;
  btn_preview: Button;
  btn_decompose: Button;
}

const byKeys =
  (keysOf: (thing: Thing) => readonly number[]) =>
  ([, a]: readonly [string, Thing], [, b]: readonly [string, Thing]): number => {
    const others = keysOf(b);
    return (
      keysOf(a)
        .map((key, index) => key - others[index]!)
        .find(Boolean) ?? 0
    );
  };

/** Choosing what to give away, and giving it: the screen and the panel of spirits do it alike. */
export class Altar {
  kind!: Kind;
  #type = 0;
  /** Ids in the order of choosing. */
  readonly #chosen = new Set<string>();
  /** One chip of each row at most. */
  #filter: (Chip | undefined)[] = [];
  /** In the order in which they are shown. */
  #things: ReadonlyMap<string, Thing> = new Map();

  constructor(
    private readonly parts: Parts,
    private readonly first: number,
  ) {
    parts.list_chosen.onItemTap(({ id }: Slot) => id && this.#toggle(id));
    parts.list_things.onItemTap(({ id }: { id: string }) => this.#toggle(id));
    parts.list_chips.onItemTap(({ chip }: { chip: Chip }) => this.#pick(chip));
    parts.btn_filter.onTap(() => this.#openFilter(true));
    parts.gp_catcher.onTap(() => this.#openFilter(false));
    parts.btn_auto.onTap(() => this.#chooseCheap());
    parts.btn_preview.onTap(() => this.#preview());
    parts.btn_decompose.onTap(() => this.#confirm());
    this.#openFilter(false);
  }

  open(type = this.#type || this.first): void {
    if (type !== this.#type) {
      this.#type = type;
      this.kind = kinds[type]!;
      this.#chosen.clear();
      this.#filter = [];
      const rows = this.kind.filters.length;
      this.parts.btn_filter.isPresent = rows > 0;
      this.parts.gp_filter.height = rows * CHIP_ROW + CHIP_BOX;
      this.#drawChips();
    }
    this.refresh();
  }

  /** Things may have gone, or been locked, since they were chosen. */
  refresh(): void {
    this.#things = new Map([...this.kind.candidates()].sort(byKeys(this.kind.order)));
    for (const id of this.#chosen) {
      const thing = this.#things.get(id);
      if (!thing || this.kind.obstacle(thing) !== undefined) this.#chosen.delete(id);
    }
    const money = this.kind.money();
    if (money) this.parts.cu_resBar.updateBar({ costs: [money], width: MONEY_WIDTH, needAdd: true });
    this.#draw();
  }

  get #chosenThings(): Thing[] {
    return [...this.#chosen].map(id => this.#things.get(id)!);
  }

  // ---- What is shown

  get #shown(): [id: string, thing: Thing][] {
    return [...this.#things].filter(([, thing]) =>
      this.kind.filters.every(({ trait }, row) => {
        const chip = this.#filter[row];
        return !chip || (chip.race ?? chip.star) === trait(thing);
      }),
    );
  }

  #draw(): void {
    const { kind, parts } = this;
    const shown = this.#shown;
    const chosen = [...this.#chosen].map(id => ({
      id,
      itemType: kind.itemType,
      thing: this.#things.get(id)!,
    }));
    const free = Array.from({ length: MAX_NUM - chosen.length }, () => ({}));
    parts.list_chosen.show(DecomposeUI_ChosenItem, [...chosen, ...free]);
    parts.list_things.show(
      ChoiceCell,
      shown.map(([id, thing]) => ({
        id,
        icon: iconOf(kind.itemType, thing),
        chosen: this.#chosen.has(id),
        isMarked: kind.isMarked(thing),
      })),
    );
    parts.lb_count.text = `${kind.title.slice(0, 2)}数量：${shown.length}/${this.#things.size}`;
  }

  // ---- Filter

  #openFilter(isOpen: boolean): void {
    this.parts.gp_filter.visible = this.parts.gp_catcher.visible = isOpen;
  }

  #drawChips(): void {
    this.parts.list_chips.show(
      ChipCell,
      this.kind.filters.flatMap(({ chips }, row) =>
        chips.map(chip => ({ chip, chosen: chip === this.#filter[row] })),
      ),
    );
  }

  #pick(chip: Chip): void {
    const row = this.kind.filters.findIndex(({ chips }) => chips.includes(chip));
    this.#filter[row] = this.#filter[row] === chip ? undefined : chip;
    this.#drawChips();
    this.parts.list_things.scrollY = 0;
    this.#draw();
  }

  // ---- Choice

  #toggle(id: string): void {
    const obstacle = this.kind.obstacle(this.#things.get(id)!);
    if (obstacle !== undefined) return void (obstacle && tell(obstacle));
    if (!this.#chosen.delete(id)) {
      if (this.#chosen.size >= MAX_NUM) return;
      this.#chosen.add(id);
    }
    this.#draw();
  }

  #chooseCheap(): void {
    const room = MAX_NUM - this.#chosen.size;
    if (!room) return;
    const { isCheap, obstacle, nothingCheap } = this.kind;
    const cheap = this.#shown
      .filter(([id, thing]) => !this.#chosen.has(id) && isCheap(thing) && obstacle(thing) === undefined)
      .slice(0, room);
    if (!cheap.length) return tell(nothingCheap);
    for (const [id] of cheap) this.#chosen.add(id);
    this.#draw();
  }

  // ---- Decomposition

  #preview(): void {
    if (!this.#chosen.size) return tell(`未放入${this.kind.title}`);
    const type = entityTypeOf(this.#type);
    void GameMVC.backpackPy.Decompose({ chosenItem: this.#chosenThings, type, preview: true });
  }

  #confirm(): void {
    if (!this.#chosen.size) return tell(this.kind.nothingChosen);
    const type = entityTypeOf(this.#type);
    const isPrecious =
      type === EEntityType.EEntityTypeHero &&
      this.#chosenThings.some(({ starLevel }) => starLevel === PRECIOUS_STAR);
    if (!isPrecious) return void this.#decompose();
    confirm(
      {
        commonTips: '你所要分解的英雄中含有4星英雄，4星英雄可作为升为5星英雄的材料，请确认是否分解？',
        cb: true,
        source: 'HERO_DECOMPOSE',
      },
      () => this.#decompose(),
    );
  }

  #decompose(): Promise<void> {
    return GameMVC.backpackPy.Decompose({
      chosenItem: this.#chosenThings,
      type: entityTypeOf(this.#type),
      noShowReward: true,
      cb: reply => void this.#finish(reply!),
    });
  }

  async #finish({ clientReward }: decompose.DecomposeR): Promise<void> {
    const { gp_content, list_chosen } = this.parts;
    gp_content.touchChildren = false;
    const filled = [...this.#chosen].map((_id, index) => list_chosen.cellAt(index));
    await Promise.all(
      filled.map(
        parent =>
          parent &&
          Utils.DragonBoneTools.playOnce({
            effectName: 'common_yingxiongfenjie',
            parent,
            scaleX: 0.3,
            scaleY: 0.3,
          }),
      ),
    );
    this.#chosen.clear();
    // The reward panel lies above: nothing needs to stay closed for it.
    gp_content.touchChildren = true;
    if (gp_content.stage) this.refresh();
    GameMVC.backpackPy.handleClientReward(clientReward, {
      onCloseCB: () => tell('领取成功'),
    });
  }
}
