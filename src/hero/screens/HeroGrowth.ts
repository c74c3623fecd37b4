import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { BTN_NOTICE_POS } from '../../data/display/screens.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import type { Triple } from '../../data/tables.ts';
import type { HeroVO } from '../../data/vo/gear.ts';
import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import type { SkillItem } from '../../ui/models/skills.ts';
import type { Attributes } from '../growth.ts';
import type { UpstarData } from '../materials.ts';
import { describeWhilePressed } from '../../ui/models/pressedSkill.ts';
import './HeroFigure.ts';
import type { HeroPage, Stage } from './HeroPage.ts';
import { ResonatePage } from './ResonatePage.ts';
import { ThingPage } from './ThingPage.ts';
import { drawWeapon, weaponOf } from './sideButtons.ts';
import { UpgradePage } from './UpgradePage.ts';
import { UpstarPage } from './UpstarPage.ts';

export const HERO_INFO_TABBAR_TYPE = { UPGRADE: 0, EQUIPMENT: 1, UPSTAR: 2, RESONATE: 3 } as const;
type PageType = (typeof HERO_INFO_TABBAR_TYPE)[keyof typeof HERO_INFO_TABBAR_TYPE];

interface PageTab {
  type: PageType;
  label: string;
  up: string;
  down: string;
  title: string;
  notice: number;
}

const T = HERO_INFO_TABBAR_TYPE;
const tab = (type: PageType, label: string, icon: string, title: string, notice: number): PageTab => ({
  type,
  label,
  up: `_btn_yq_m_json.common_yeqian_${icon}_0`,
  down: `_btn_yq_m_json.common_yeqian_${icon}_1`,
  title,
  notice,
});

const tabs: readonly PageTab[] = [
  tab(T.UPGRADE, '升级', 'shengji', '英雄信息', NT.HERO_UPSECTION),
  tab(T.EQUIPMENT, '装备', 'zhuangbei', '英雄装备', NT.HERO_THING),
  tab(T.UPSTAR, '升星', 'shengxing', '英雄升星', NT.HERO_UPSTAIR),
  tab(T.RESONATE, '羁绊', 'jiban', '英雄羁绊', NT.HERO_RESONATE),
];

const DOT_ON_TAB = { percentX: 0.9, percentY: 0.02 };
const CHIP = 156;

interface Owner {
  registerNotices: number[];
}

/** A hero on its stage, and below it the pages that make it stronger. */
export class HeroGrowth extends skinned('HeroGrowthSkin', Component) implements Stage {
  curType: PageType = T.UPGRADE;
  curInfo: HeroVO | undefined;
  upstarData: UpstarData = {};
  isMain = true;
  /** Another page is shown. */
  onPage: (() => void) | undefined;
  #owner: Owner | undefined;
  #pages: Record<PageType, HeroPage> | undefined;
  #tabs: PageTab[] = [];
  #lastTab = 0;

  get hero(): HeroVO {
    return this.curInfo!;
  }

  protected override childrenCreated(): void {
    this.#pages = {
      [T.UPGRADE]: new UpgradePage(this),
      [T.EQUIPMENT]: new ThingPage(this),
      [T.UPSTAR]: new UpstarPage(this),
      [T.RESONATE]: new ResonatePage(this),
    };
    for (const page of Object.values(this.#pages)) this.gp_page.add(Object.assign(page, { visible: false }));
    this.tabs.onItemTap((_tab, index) => {
      if (index !== this.#lastTab) Utils.SoundManager.playSound('sound_beibaohuanye_mp3');
      this.#lastTab = index;
      this.#showPage();
      this.onPage?.();
    });
    this.btn_lock.onTap(() => this.#switchLock());
  }

  /** Red dots belong to the screen around. */
  set owner(owner: Owner) {
    this.#owner = owner;
    const { btn_awake } = this.#pages![T.RESONATE] as ResonatePage;
    NoticeManager.addNoticeListenerAtParent(NT.HERO_RESONATE_UNLOCK, btn_awake, owner, BTN_NOTICE_POS);
  }

  get things(): ThingPage {
    return this.#pages![T.EQUIPMENT] as ThingPage;
  }

  playDefendEffect(): void {
    (this.#pages![T.UPSTAR] as UpstarPage).playDefendEffect();
  }

  /** Shows a hero, or the same one anew. */
  show(hero: HeroVO | undefined, upstarData: UpstarData): void {
    const isOther = hero?.uuid !== this.curInfo?.uuid;
    this.upstarData = upstarData;
    this.curInfo = hero;
    this.gp_hero.visible = Boolean(hero);
    this.gp_heroInfo.visible = this.isMain || Boolean(hero);
    this.gp_page.visible = Boolean(hero);
    if (!hero) return this.figure.show(undefined);
    if (isOther || !this.#tabs.length) this.#fillTabs();
    this.drawHeader();
    drawWeapon(this.gp_left, weaponOf(hero));
    this.#showPage();
  }

  redraw(params: { upstarData?: UpstarData } = {}): void {
    facade().updateView('HeroMediator', 'MAIN', params);
  }

  drawHeader(dermaCode?: number): void {
    this.figure.show(this.hero, dermaCode);
    this.btn_lock.icon = this.hero.isLocked ? 'common_btn_suoguan_png' : 'common_btn_suokai_png';
  }

  /** The hero's own record tells of it only later. Gives the picture to show. */
  changeSkin(hero: HeroVO, dermaUuid: string): string | undefined {
    const derma = GameMVC.heroThingPy.AllDermaInfo.get(dermaUuid);
    if (hero.uuid === this.curInfo?.uuid) this.drawHeader(derma?.code ?? 0);
    return derma?.config?.avatar ?? hero.config?.avatar;
  }

  playAtFeet(effectName: string): Promise<void> {
    return this.figure.playAtFeet(effectName);
  }

  showGains(before: Attributes, after: Attributes): void {
    this.figure.showGains(before, after);
  }

  showHoldings(costs: readonly Triple[]): void {
    this.cu_resBar.updateBar({
      costs: costs.map(([type, code]) => [type, code]),
      width: CHIP,
      gap: 12,
      needAdd: true,
    });
  }

  describe(item: SkillItem, about: () => { code?: number | undefined; tips?: string | undefined }): void {
    describeWhilePressed(item, this.skill_panel, () => ({
      ...about(),
      ...(this.isMain && { heroVo: this.curInfo }),
    }));
  }

  // ---- Pages

  #fillTabs(): void {
    const { isStar, subType } = this.hero.config ?? {};
    this.#tabs = tabs.filter(({ type }) => {
      if (type === T.UPSTAR) return Boolean(isStar);
      if (type === T.RESONATE) return Config.heroResonateConfig(subType, 0).length > 0;
      return true;
    });
    const hasPage = this.#tabs.some(({ type }) => type === this.curType);
    const shown = this.#tabs.findIndex(({ type }) => type === this.curType);
    this.tabs.dataProvider = this.#tabs;
    this.tabs.selectedIndex = hasPage ? shown : 0;
    this.validateNow();
    this.#tabs.forEach(({ notice }, index) => {
      const cell = this.tabs.cellAt(index);
      // Any hero's screen has no team to tell about.
      if (!cell || !this.#owner || (!this.isMain && notice !== NT.HERO_RESONATE)) return;
      NoticeManager.removeNoticeListener(notice);
      NoticeManager.addNoticeListenerAtParent(notice, cell, this.#owner, DOT_ON_TAB);
    });
  }

  #showPage(): void {
    if (!this.curInfo || !this.#pages) return;
    const shown = this.#tabs[this.tabs.selectedIndex] ?? this.#tabs[0]!;
    this.curType = shown.type;
    for (const page of Object.values(this.#pages)) page.visible = false;
    const page = this.#pages[shown.type];
    page.visible = true;
    page.update();
    this.lb_title.text = page instanceof UpstarPage ? page.title : shown.title;
  }

  #switchLock(): void {
    const { uuid, isLocked } = this.hero;
    void GameMVC.backpackPy.switchLock({
      lock: !isLocked,
      type: EEntityType.EEntityTypeHero,
      uuid,
      cb: () => this.redraw(),
    });
  }
}
registerClass('HeroGrowth', HeroGrowth);
