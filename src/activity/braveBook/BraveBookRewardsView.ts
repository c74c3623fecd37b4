import { facade } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { readTriples } from '../../data/cells.ts';
import { EActivityType } from '../../data/enums/EActivityType.ts';
import { TaskType } from '../../data/enums/task.ts';
import { Ev } from '../../engine/events.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { BaseItemFactory } from '../../ui/items/BaseItem.ts';
import { showRewards } from '../../ui/items/rewards.ts';
import { isBought, newLevels, nextPrize, prizeText, type LevelRow } from './books.ts';

const BOOK = EActivityType.NewBraveBook;
const ROW = 126;
/** Rows that are seen at once: the pinned reward lies behind them. */
const SEEN = 5;
/** The list ends with the thousand levels that the book is in. */
const BLOCK = 1000;

interface Entry {
  row: LevelRow;
  /** Of the book. */
  level: number;
  isTaken: boolean;
}

const ready = (): number[] => GameMVC.taskPy.readyLevels(TaskType.NewBraveBook);

async function claim(levels: number[]): Promise<void> {
  if (!(await GameMVC.taskPy.getNewBraveLevelReward(levels))) return;
  GameMVC.activityMed.updateViewByCode(BOOK, { unresetChapter: true });
  facade().updateView('BraveBookMediator', 'BRAVEBOOKREWARDS');
}

class BraveRewardItemNew extends skinned('BraveRewardItemNewSkin', ItemRenderer)<Entry> {
  protected override childrenCreated(): void {
    this.btn_get.onTap(() => claim([this.data.row.level]));
  }

  protected override dataChanged(): void {
    const { row, level, isTaken } = this.data;
    const isReached = level >= row.level;
    this.lb_desc.text = `勇士令状达到等级${row.level}可获取奖励`;
    this.lb_progress.text = `${Math.min(level, row.level)}/${row.level}`;
    this.btn_get.visible = !isTaken;
    this.btn_get.enabled = isReached;
    // Which levels are free is the server's business: it may be asked all the same.
    this.btn_get.waits = !isBought(BOOK);
    this.lb_got.visible = isTaken;
    const effectParam = { effectName: 'common_jiban', scale: 1.5 };
    this.gp_rewards.removeAll();
    for (const reward of readTriples(row.rewards)) {
      const item = BaseItemFactory.create({ reward, ...(row.isRare && { effect: true, effectParam }) });
      this.gp_rewards.add(Object.assign(item, { scaleX: 0.65, scaleY: 0.65 }));
    }
  }
}

/** All rewards of the book's levels; the next special one stays in sight. */
export class BraveBookRewardsView extends skinned('BraveBookRewardsSkin', BasePanel) {
  #entries: Entry[] = [];
  #special: LevelRow | undefined;

  protected override childrenCreated(): void {
    this.frame.title = '令状奖励';
    this.btn_all.onTap(() => claim(ready()));
    this.list_levels.on(Ev.SCROLL, () => this.#pin(Math.floor(this.list_levels.scrollY / ROW) + SEEN));
  }

  override updateView(): void {
    super.updateView();
    const progress = GameMVC.taskPy.newBraveBookTask;
    const { level = 0, levelTargeted = [] } = progress ?? {};
    const rows = newLevels();
    const prize = nextPrize(rows, progress, ({ isShow, isRare }) => isShow === 1 && isRare === 1);
    if (prize) this.lb_tip.text = prizeText(prize);
    const last = BLOCK * (Math.floor(level / BLOCK) + 1);
    this.#entries = rows
      .filter(row => row.rewards && row.level <= last)
      .map(row => ({ row, level, isTaken: levelTargeted.includes(row.level) }))
      .sort((a, b) => Number(a.isTaken) - Number(b.isTaken) || a.row.level - b.row.level);
    this.list_levels.show(BraveRewardItemNew, this.#entries);
    this.btn_all.enabled = ready().length > 0;
    this.#special = undefined;
    this.#pin();
  }

  /** The next special reward from a row on: at first from the top, then from the last row in sight. */
  #pin(row = 0): void {
    const from = this.#entries[Math.min(row, this.#entries.length - 1)]?.row.level ?? 0;
    const specials = this.#entries.map(({ row }) => row).filter(({ isShow2 }) => isShow2 === 1);
    const special = specials.find(({ level }) => level >= from) ?? this.#special ?? specials[0];
    this.gp_special.visible = Boolean(special);
    if (!special || special === this.#special) return;
    this.#special = special;
    this.lb_special.text = `${special.level}级`;
    showRewards(this.gp_specialRewards, special.rewards, 0.75);
  }
}
