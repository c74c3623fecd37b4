import { notify } from '../../app/AppFacade.ts';
import { BaseProxy } from '../../app/BaseProxy.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { ask } from '../../app/messages.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { superAttrAddAttr } from '../../data/attributes.ts';
import { readCell, readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import type { AttrPair, Row } from '../../data/tables.ts';
import type { heroSpirit } from '../../gen/messages.ts';
import { isHeld } from '../materials.ts';

export type Page = Row<'t_hero_spirit'>;
export type Chapter = Row<'t_hero_spirit_chapter'>;

/** Of the player's level, and of the pages of another chapter; 0 asks for nothing. */
type Condition = [level: number, chapter: number, pages: number];

/** Values from here on are amounts, smaller ones percentages. */
const FIXED = 100_000;

/** What a page adds with so many stars. */
export const attrOf = ({ code, attr }: Page, stars: number): AttrPair[] =>
  Config.heroSpiritUpstarConfig(code)
    .filter(({ level }) => level <= stars)
    .reduce((sum, row) => superAttrAddAttr(sum, readCell(row.attr)), readCell(attr));

/** Pages about heroes of old. Each one that is activated makes all heroes stronger. */
export class HeroSpiritPy extends BaseProxy {
  static readonly N = 'HeroSpiritPy';
  HeroSpiritInfo: readonly heroSpirit.HeroSpiritCoreInfo[] = [];
  /** Ids of taken rewards. */
  achieveTargeted: readonly number[] = [];

  constructor() {
    super(HeroSpiritPy.N);
    NoticeManager.setChildType(NT.HERO_SPIRIT, NT.HERO_SPIRIT_PAGE);
    NoticeManager.registerCB(NT.HERO_SPIRIT_PAGE, () =>
      Config.heroSpiritChapterConfig().some(chapter => this.checkChaterNotice(chapter)),
    );
  }

  async GetHeroSpiritInfo(): Promise<void> {
    this.#take(await ask('heroSpirit', 'GetHeroSpiritInfo'));
  }

  async ActivateHeroSpirit(code: number): Promise<boolean> {
    return this.#take(await ask('heroSpirit', 'ActivateHeroSpirit', { code }));
  }

  async UpHeroSpiritStar(code: number): Promise<boolean> {
    return this.#take(await ask('heroSpirit', 'UpHeroSpiritStar', { code }));
  }

  /** 0 takes all that wait. */
  async GetHeroSpiritAchievementRewards(id: number): Promise<boolean> {
    const reply = await ask('heroSpirit', 'GetHeroSpiritAchievementRewards', { id });
    if (reply) GameMVC.backpackPy.handleClientReward(reply.clientReward);
    return this.#take(reply);
  }

  /** Nothing before the page is activated. */
  starsOf(code: number): number | undefined {
    const found = this.HeroSpiritInfo.find(info => info.code === code);
    return found && (found.level ?? 0);
  }

  /** Activated pages of a chapter. */
  getLevelNum(chapterId: number): number {
    return Config.heroSpiritConfig(chapterId).filter(({ code }) => this.starsOf(code) !== undefined).length;
  }

  /** Pages, and their stars. */
  getAllLevelInfo(): number {
    return this.HeroSpiritInfo.reduce((sum, { level = 0 }) => sum + level + 1, 0);
  }

  /** What all pages add: first amounts, then percentages. */
  totalAttributes(): AttrPair[] {
    const all = this.HeroSpiritInfo.flatMap(({ code = 0, level = 0 }) => {
      const page = Config.heroSpiritConfigByCode(code);
      return page ? attrOf(page, level) : [];
    });
    const isAmount = ([, value]: AttrPair) => value >= FIXED;
    return [all.filter(isAmount), all.filter(pair => !isAmount(pair))].flatMap(kind =>
      superAttrAddAttr([], kind),
    );
  }

  /** Which of the chapter's two conditions are met. */
  judgeLock({ id }: Chapter): {
    condition: Condition;
    hasLevel: boolean;
    hasPages: boolean;
    isOpen: boolean;
  } {
    const [level = 0, chapter = 0, pages = 0] = readCell(Config.heroSpiritConfigByFirst(id)?.condition);
    const hasLevel = GameMVC.playerPy.playerInfoVO.level >= level;
    const hasPages = !chapter || this.getLevelNum(chapter) >= pages;
    return { condition: [level, chapter, pages], hasLevel, hasPages, isOpen: hasLevel && hasPages };
  }

  canActivate({ code, costs }: Page): boolean {
    return this.starsOf(code) === undefined && readTriples(costs).every(isHeld);
  }

  checkChaterNotice(chapter: Chapter): boolean {
    return (
      this.judgeLock(chapter).isOpen &&
      Config.heroSpiritConfig(chapter.id).some(page => this.canActivate(page))
    );
  }

  /** False for no reply. */
  #take(reply: { info?: heroSpirit.HeroSpiritInfo } | undefined): boolean {
    if (!reply) return false;
    this.HeroSpiritInfo = reply.info?.coreInfo ?? [];
    this.achieveTargeted = reply.info?.targeted ?? [];
    notify(CN.HERO_SPIRIT_UPDATEMAIN);
    NoticeManager.updateNotice(NT.HERO_SPIRIT_PAGE);
    return true;
  }
}
