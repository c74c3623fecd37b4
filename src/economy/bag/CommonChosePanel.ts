import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { ENTITY_2_NAME } from '../../data/display/screens.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import type { ItemParams } from '../../ui/items/BaseItem.ts';
import { ChoiceCell } from '../../ui/items/choices.ts';

type Thing = Record<string, any>;

interface Entry {
  uuid: string;
  chosen: boolean;
  info: Thing;
}

interface ChoseParams {
  title?: string;
  /** What can be chosen, by the ids that the panel gives back. A stack may stand under several: "uuid#0", "uuid#1". */
  getInfos?: () => ReadonlyMap<string, Thing>;
  /** Chosen already; the panel changes this very list. */
  selectUuids?: string[];
  excludeUuids?: readonly string[];
  singleChoose?: boolean;
  checkFull?: (selected: readonly string[]) => boolean;
  fullTip?: string;
  /** Kind of things that are drawn by their id. */
  type?: number;
  isOnlyCode?: boolean;
  /** Every icon stands for one. */
  uniNum?: boolean;
  sortFunc?: (a: any, b: any) => number;
  /** Only the button gives the choice back. */
  noCloseAsConfirm?: boolean;
}

/** What is free and cheap first. */
const byWorth = ({ info: a }: Entry, { info: b }: Entry): number => {
  const isBusy = ({ uuid }: Thing) => Number(Boolean(uuid && GameMVC.backpackPy.checkHeroInTeam(uuid)));
  return (
    Number(Boolean(a.isLocked)) - Number(Boolean(b.isLocked)) ||
    isBusy(a) - isBusy(b) ||
    a.code - b.code ||
    (a.level ?? 0) - (b.level ?? 0)
  );
};

/** How an entry is drawn: by its id, or as anything of its kind. */
function iconOf({ info }: Entry, { isOnlyCode, type, uniNum }: ChoseParams): ItemParams {
  const { code, num, uuid } = info;
  const one = uniNum && { num: '1' };
  return isOnlyCode
    ? { code, type: info.type, num, ...one }
    : { uuid, type: type ?? EEntityType.EEntityTypeItem, ...one };
}

/** Lets the player pick some of their things, to be spent or worn. */
export class CommonChosePanel extends skinned('CommonChosePanelSkin', BasePanel) {
  readonly #selected: string[];
  #entries: readonly Entry[] = [];

  constructor(private readonly params: ChoseParams) {
    super();
    this.#selected = params.selectUuids ?? [];
  }

  protected override childrenCreated(): void {
    const { title = '', getInfos, excludeUuids = [], sortFunc = byWorth, noCloseAsConfirm } = this.params;
    this.frame.title = title;
    this.#entries = [...(getInfos?.() ?? [])]
      .filter(([uuid]) => !excludeUuids.includes(uuid))
      .map(([uuid, info]) => ({ uuid, info, chosen: this.#selected.includes(uuid) }))
      .sort(sortFunc);
    this.list_things.onItemTap(({ entry }: { entry: Entry }) => this.#choose(entry));
    this.lb_empty.visible = !this.#entries.length;
    this.btn_confirm.visible = this.#entries.length > 0;
    this.btn_confirm.onTap(() => {
      this.opperationParams = this.#selected;
      this.hide();
    });
    if (!noCloseAsConfirm) this.opperationParams = this.#selected;
    this.#draw();
  }

  #choose(entry: Entry): void {
    const { singleChoose, checkFull, fullTip } = this.params;
    const { uuid, info, chosen } = entry;
    if (info.isLocked) return tell(`该${ENTITY_2_NAME[info.entityType] ?? ''}已经被锁住`);
    if (singleChoose) {
      for (const other of this.#entries) other.chosen = other === entry;
      this.#selected[0] = uuid;
    } else if (chosen) {
      entry.chosen = false;
      this.#selected.splice(this.#selected.indexOf(uuid), 1);
    } else if (checkFull?.(this.#selected)) return tell(fullTip || '当前已选满');
    else {
      entry.chosen = true;
      this.#selected.push(uuid);
    }
    this.#draw();
  }

  #draw(): void {
    this.list_things.show(
      ChoiceCell,
      this.#entries.map(entry => ({
        entry,
        icon: iconOf(entry, this.params),
        chosen: entry.chosen,
        isMarked: Boolean(entry.info.isLocked),
      })),
    );
  }
}
registerClass('CommonChosePanel', CommonChosePanel);
