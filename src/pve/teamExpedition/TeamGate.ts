import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { Config } from '../../data/Config.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Island, showIslands, type Stop } from '../../map/engine/islands.ts';

const GATE_LAB = ['无尽荒原', '迷幻沙洲', '黑暗丛林'];
/** Chapters of a page. */
const PAGE = 20;
const SECTIONS = 5;

/** Which chapters of a page the player may enter, and what the first of the others waits for. */
export function stopsOf(page: number, current: number): Stop[] {
  const cleared = GameMVC.teamExpePy.info?.sectionId ?? 0;
  const reached = Config.teamExpedition()[cleared + 1]?.chapterId ?? Infinity;
  let isOpen = true;
  return Array.from({ length: PAGE }, (_, index): Stop => {
    const id = PAGE * page + index + 1;
    const chapter = Config.teamExpeditionChatper()[id];
    const theme = chapter?.theme ?? (index % 4) + 1;
    const stop = { place: index + 1, name: '', theme, isCurrent: id === current };
    if (!isOpen) return { ...stop, isOpen };
    if (!chapter) {
      isOpen = false;
      return { ...stop, isOpen, reason: cleared < SECTIONS * (id - 1) ? '' : '(当前章节未开放)' };
    }
    const { name, unlockLv } = chapter;
    const isYoung = GameMVC.playerPy.playerInfoVO.level < unlockLv;
    isOpen = !isYoung && id <= reached;
    return {
      ...stop,
      name,
      isOpen,
      reason: isOpen ? undefined : isYoung ? `(${unlockLv}级后解锁)` : '(通过前一章解锁)',
    };
  });
}

/** The chapters of the expedition, twenty a page. It is closed with the id of the chosen one. */
export class TeamGate extends skinned('GuajiGateListPanelSkin2', BasePanel) {
  curSelectIndex = 0;

  /** Who has left a team is still in the chapter of its leader. */
  constructor(private readonly current: number) {
    super();
  }

  protected override childrenCreated(): void {
    const cleared = GameMVC.teamExpePy.info?.sectionId ?? 0;
    const next = Config.teamExpedition()[cleared + 1]?.chapterId;
    const { current } = this;
    this.tabs.visible = !next || next > PAGE;
    if (!this.tabs.visible) this.gp_chapters.top = this.tabs.top!;
    this.tabs.dataProvider = GATE_LAB;
    this.tabs.onItemTap((_name, page) => this.#open(page));
    // Whoever has cleared a whole page looks at the next one.
    const isDone = current % PAGE === 0 && cleared % SECTIONS === 0;
    this.#open(Math.floor((isDone ? current : current - 1) / PAGE));
  }

  #open(page: number): void {
    this.curSelectIndex = this.tabs.selectedIndex = page;
    const islands = stopsOf(page, this.current).map(stop => {
      const island: Island = new Island(stop, () => {
        if (!stop.isOpen) return;
        this.opperationParams = PAGE * page + stop.place;
        this.hide();
      });
      return island;
    });
    showIslands(this.gp_way, islands);
  }
}
