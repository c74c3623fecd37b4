import { facade } from '../../app/AppFacade.ts';
import { BaseFull } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { Utils } from '../../app/Utils.ts';
import { readCell, readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { BTN_ICON_NOTICE_POS } from '../../data/display/screens.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import type { Row, Triple } from '../../data/tables.ts';
import { HorizontalLayout } from '../../engine/display/layout.ts';
import { Ev } from '../../engine/events.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { followAmounts } from '../../ui/money/amounts.ts';
import { Tween } from '../../engine/tween.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { CommonAttrDetailsPanel } from '../CommonAttrDetailsPanel.ts';
import '../GrowthSheet.ts';
import { isHeld } from '../materials.ts';
import '../RoleFigure.ts';
import './TalentPage.ts';

const TAB_VIEW = { FASHION_INFO: 0, SKILL_TREE: 1 } as const;
const tabs = [
  ['时装', 'shizhuang'],
  ['天赋', 'jinengshu'],
].map(([label, icon]) => ({
  label: label!,
  up: `_btn_yq_m_json.common_yeqian_${icon}_0`,
  down: `_btn_yq_m_json.common_yeqian_${icon}_1`,
}));

/** Places before the first costume and after the last, so that each can stand in the middle. */
const BLANKS = 2;
const GAP = 16;
/** Room for the light around a portrait. */
const MARGIN = 8;
const ENTRANCE = 500;
const FROM_ABOVE = 5;
const SLIDE = 250;
/** Degrees for each point that the portraits are moved. */
const TURN = 0.1;
/** The drawer below the costumes; for talents it leaves only so much free above. */
const [LOW, ABOVE] = [508, 112];

/** A costume in the carousel, or a blank. */
interface Entry {
  /** Costumes come by group: worn, at hand, owned, out of reach. */
  indexNum: number;
  config?: Row<'t_fashion'>;
  /** It can be activated now. */
  isCan: boolean;
}

const blank: Entry = { indexNum: 0, isCan: false };

function entryOf(config: Row<'t_fashion'>): Entry {
  const owned = GameMVC.fashionPy.fashionOf(config.code);
  const isCan = !owned && readTriples(config.costs).every(isHeld);
  return { indexNum: owned ? (owned.pos ? 1 : 3) : isCan ? 2 : 4, config, isCan };
}

class FashionAvatarItem extends skinned('FashionAvatarItemSkin', ItemRenderer)<Entry> {
  static readonly itemWidth = 130;
  #shines = false;

  protected override dataChanged(): void {
    const { config, isCan } = this.data;
    this.gp_content.visible = Boolean(config);
    this.img_icon.source = config && `${config.avatar}_png`;
    if (isCan === this.#shines) return;
    this.#shines = isCan;
    if (!isCan) return this.gp_effect.removeAll();
    const effectName = 'common_shizhuangkjh';
    void Utils.DragonBoneTools.playOnce({ effectName, parent: this.gp_effect, loop: true });
  }
}

/** The player's figure in all costumes, and its talents. */
export class FashionMainView extends skinned('FashionMainViewSkin', BaseFull)<{ chooseIndex?: number }> {
  #entries: Entry[] = [];
  #chosen = BLANKS;
  /** The costume on the figure. */
  #code: number | undefined;

  protected override childrenCreated(): void {
    followAmounts(this, () => this.updateFashion());
    const { fashionPy } = GameMVC;
    const list = this.list_costumes;
    list.itemLayout = new HorizontalLayout({ gap: GAP });
    list.needAutoScroll = true;
    list.img_lastOne.alpha = list.img_nextOne.alpha = 0;
    list.addItemTapEvent(({ itemIndex }) => this.#choose(itemIndex));
    list.list_root.on(Ev.SCROLL, () => this.#lift());
    this.tabs.dataProvider = tabs;
    this.tabs.onItemTap((_tab, itemIndex) => this.onBarItemTap({ itemIndex }));
    this.sheet.deeds = {
      putOn: uuid => fashionPy.PutFashionOn(uuid),
      putDown: uuid => fashionPy.PutFashionDown(uuid),
      raise: uuid => fashionPy.UpFashionGrade(uuid),
      activate: async code => {
        const reply = await fashionPy.ActivateFashion(code);
        if (reply) this.#redrawEntry(code);
        return reply;
      },
      wearing: ['穿戴', '佩戴成功'],
      resting: ['卸下', '卸下成功'],
    };
    this.sheet.onGrown = effectName => this.figure.playEffect(effectName);
    this.#wireTools();
    for (const [effectName, parent, y] of [
      ['common_shizhuangtxk', this.gp_frame],
      ['common_shizhuangdq', this.figure.gp_back, -240],
    ] as const)
      void Utils.DragonBoneTools.playOnce({ effectName, parent, ...(y && { y }), loop: true });
  }

  override updateView({ chooseIndex }: { chooseIndex?: number } = {}): void {
    super.updateView();
    if (chooseIndex !== undefined) {
      this.#chosen = chooseIndex;
      this.#updateList();
      this.onBarItemTap();
      this.#enter();
    }
    NoticeManager.updateNotice(NT.FASHION);
  }

  /** What the figure wears now shows everywhere. */
  override onDestroy(): void {
    super.onDestroy();
    void GameMVC.playerPy.GetPlayerInfo();
  }

  /** Without an index: back to the costumes. */
  onBarItemTap({ itemIndex }: { itemIndex: number } = { itemIndex: TAB_VIEW.FASHION_INFO }): void {
    const isTalents = itemIndex === TAB_VIEW.SKILL_TREE && Utils.UnlockMgr.checkPass(MODULE.RoleSkill).allow;
    this.tabs.selectedIndex = isTalents ? TAB_VIEW.SKILL_TREE : TAB_VIEW.FASHION_INFO;
    this.lb_title.text = isTalents ? '主角天赋' : '时装信息';
    this.sheet.visible = !isTalents;
    this.talents.visible = isTalents;
    this.#slide(isTalents);
    if (!isTalents) this.updateFashion();
    else void this.#openTalents();
  }

  updateFashion(): void {
    const row = this.#entries[this.#chosen]?.config;
    if (!row) return;
    const { fashionPy } = GameMVC;
    const owned = fashionPy.fashionOf(row.code);
    const levels = Config.fashionUpConfigByCode(row.code);
    const next = owned && fashionPy.nextStep(owned);
    const costs = readTriples((owned ? next : row)?.costs);
    this.updateModel(row.code);
    this.figure.describe(row, owned?.fightCap ?? 0);
    this.sheet.show({
      row,
      owned,
      top: levels.length - 1,
      costs,
      needLevel: next?.playerLevel,
      skills: readCell(row.skills),
    });
    if (this.sheet.visible) this.#showHolding(costs.length ? costs : readTriples(levels[1]?.costs));
    this.img_notice.visible = fashionPy.checkNoticeInfoByOne(row);
    this.#markTalents();
  }

  /** Without a code the figure is dressed anew. */
  updateModel(code?: number): void {
    if (code && code === this.#code) return;
    this.#code = code ?? this.#code;
    this.figure.dress({ fashionCode: this.#code }, true);
  }

  updateModelForce(): void {
    this.figure.dress({ fashionCode: this.#code }, false);
  }

  updateSkillInfo(): void {
    this.talents.update();
    this.#markTalents();
    if (this.talents.visible) this.#showHolding(this.talents.costs);
  }

  cleanSkillChoose(): void {
    this.talents.cleanSkillChoose();
  }

  #wireTools(): void {
    const { fashionPy } = GameMVC;
    this.btn_book.onTap(() =>
      facade().showSubView('FashionMediator', 'ALL_INFO', {
        module: MODULE.Fashion,
        allUuid: fashionPy.allFashionByUuid,
        bookConfig: Config.fashionBookConfig(),
        modelConfig: Config.fashionConfig(),
      }),
    );
    this.btn_attrs.onTap(() =>
      PopUpManager.addPopUp({ obj: new CommonAttrDetailsPanel({ attr: fashionPy.fashCoreInfo?.attr }) }),
    );
    this.btn_title.onTap(() => facade().showSubView('TitleMediator', 'MAIN'));
    this.btn_master.onTap(() =>
      facade().showSubView('HeroMediator', 'COMMON_LEVEL_MASTER', {
        title: '时尚达人',
        config: Config.fashionMasterConfig(),
        totalLevel: [...fashionPy.allFashionByUuid.values()].reduce((sum, { level }) => sum + level, 0),
      }),
    );
    NoticeManager.addNoticeListenerAtParent(NT.TITLE, this.btn_title, this, BTN_ICON_NOTICE_POS);
  }

  async #openTalents(): Promise<void> {
    const { fashionPy } = GameMVC;
    if (!fashionPy.allSkillList && !(await fashionPy.GetRoleSkillInfo())) return;
    this.talents.open();
    this.updateSkillInfo();
  }

  /** Talents cover the figure. */
  #slide(up: boolean): void {
    this.gp_stage.visible = true;
    Tween.removeTweens(this.gp_drawer);
    Tween.get(this.gp_drawer)
      .to({ height: up ? this.height - ABOVE : LOW }, SLIDE, 'cubicOut')
      .call(() => (this.gp_stage.visible = !up));
  }

  #showHolding([cost]: readonly Triple[]): void {
    const costs = cost ? [[cost[0], cost[1]]] : [];
    this.cu_resBar.updateBar({ costs, width: 170, gap: 70, needAdd: true });
  }

  #markTalents(): void {
    const isOpen = Utils.UnlockMgr.isUnlocked(MODULE.RoleSkill);
    this.img_talentNotice.visible = isOpen && GameMVC.fashionPy.checkNoticeSkillUpgrade();
  }

  // ---- The portraits, which hang on a ring around the figure

  #updateList(): void {
    const costumes = Config.fashionConfigList().map(entryOf);
    costumes.sort((a, b) => a.indexNum - b.indexNum);
    const blanks = Array.from({ length: BLANKS }, () => blank);
    this.#entries = [...blanks, ...costumes, ...blanks];
    this.list_costumes.show(FashionAvatarItem, this.#entries);
  }

  #enter(): void {
    this.gp_carousel.visible = false;
    this.delay(ENTRANCE, () => {
      this.gp_carousel.visible = true;
      this.list_costumes.changeTo({ itemIndex: this.#chosen });
      UIActionManager.playUIAction(this.gp_carousel, FROM_ABOVE);
    });
  }

  #choose(index: number): void {
    const costume = Math.max(BLANKS, Math.min(this.#entries.length - BLANKS - 1, index));
    if (costume !== index) return this.list_costumes.changeTo({ itemIndex: costume });
    this.#chosen = index;
    this.#lift();
    this.onBarItemTap({ itemIndex: this.tabs.selectedIndex });
  }

  /** Its light goes out, also when the player has moved on to another costume. */
  #redrawEntry(code: number): void {
    const index = this.#entries.findIndex(({ config }) => config?.code === code);
    const entry = this.#entries[index]!;
    entry.isCan = false;
    const cell = this.list_costumes.list_root.cellAt(index);
    if (cell) cell.data = entry;
  }

  /** The middle one hangs lowest. */
  #lift(): void {
    const { list_root: list, sl_root: scroller } = this.list_costumes;
    const { itemWidth } = FashionAvatarItem;
    const middle = list.scrollX + scroller.width / 2;
    for (const cell of list.shownCells as FashionAvatarItem[]) {
      const distance = Math.abs(middle - cell.itemIndex * (itemWidth + GAP) - itemWidth / 2) / 720;
      cell.gp_content.y = MARGIN + Math.min(65, 80 - 200 * distance);
    }
    this.img_ring.rotation = list.scrollX * TURN;
  }
}
