import { facade, notify, showing } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { Config } from '../../data/Config.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { ShopType } from '../../data/enums/shop.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { colors } from '../../data/display/colors.ts';
import { showHelp } from '../../ui/dialogs/HelpDialog.ts';
import { followAmounts } from '../../ui/money/amounts.ts';
import { showRanking } from '../../ui/ranks/definitions.ts';
import { HeroSpiritAllAttrItem } from './HeroSpiritAllAttrPanel.ts';
import type { Chapter } from './HeroSpiritPy.ts';

/** So many chapters are shown from the beginning. */
const FIRST = 2;
/** So many attributes have room beside the chapters. */
const CHIEF = 6;

class HeroSpiritItem extends skinned('HeroSpiritItem', ItemRenderer)<Chapter> {
  protected override childrenCreated(): void {
    this.onTap(() => {
      const { heroSpiritPy } = GameMVC;
      if (heroSpiritPy.judgeLock(this.data).isOpen)
        facade().showSubView('HeroSpiritMediator', 'UP_STAR_PANEL', { code: this.data.id });
      else tell('该章节未达到解锁条件');
    });
  }

  protected override dataChanged(): void {
    const { heroSpiritPy } = GameMVC;
    const { id, img } = this.data;
    const { condition, hasLevel, hasPages, isOpen } = heroSpiritPy.judgeLock(this.data);
    const [level, chapter, pages] = condition;
    const activated = heroSpiritPy.getLevelNum(id);
    const total = Config.heroSpiritConfig(id).length;
    this.img_card.source = `${img}_png`;
    this.lb_title.text = `第${id}章`;
    this.gp_locked.visible = !isOpen;
    this.gp_open.visible = isOpen;
    this.lb_level.isPresent = Boolean(level);
    this.lb_pages.isPresent = Boolean(chapter);
    this.lb_level.text = level ? `等级达到${level}级` : '';
    this.lb_level.textColor = hasLevel ? colors.successOnInk : colors.dangerOnInk;
    this.lb_pages.text = chapter ? `第${chapter}章激活${pages}页` : '';
    this.lb_pages.textColor = hasPages ? colors.successOnInk : colors.dangerOnInk;
    this.pb.maximum = total;
    this.pb.value = activated;
    this.img_notice.visible = heroSpiritPy.checkChaterNotice(this.data);
  }
}

/** The chapters that are open, and the next one. */
export class HeroSpiritMainView extends skinned('HeroSpiritMainView', BasePanel) {
  protected override childrenCreated(): void {
    followAmounts(this, () => this.updateView());
    for (const [part, act] of [
      [this.btn_help, showHelp(MODULE.HeroSpirit)],
      [
        this.btn_attrs,
        () =>
          facade().showSubView('HeroSpiritMediator', 'ALL_ATTR_SHOW', {
            list: GameMVC.heroSpiritPy.totalAttributes(),
          }),
      ],
      [this.btn_rank, showRanking('HERO_SPRITE_RANK')],
      [this.btn_achieve, showRanking('HERO_SPRITE_ACHIEVE')],
      [this.btn_bag, showing('BackpackMediator', 'BACKPACK_PANEL')],
      [
        this.btn_master,
        () =>
          facade().showSubView('HeroMediator', 'COMMON_LEVEL_MASTER', {
            title: '英魂修炼',
            config: Config.spirteMasterConfig(),
            totalLevel: GameMVC.heroSpiritPy.HeroSpiritInfo.length,
          }),
      ],
      [
        this.btn_shop,
        () => {
          this.hide();
          const onCloseCB = () => facade().showSubView('HeroSpiritMediator', 'MAIN');
          notify(CN.SHOP_OPEN_BY_TYPE, { shopType: ShopType.ShopTypeHeroSpirit, onCloseCB });
        },
      ],
    ] as const)
      part.onTap(act);
    void GameMVC.heroSpiritPy.GetHeroSpiritInfo();
  }

  override updateView(): void {
    super.updateView();
    const { heroSpiritPy } = GameMVC;
    const attributes = heroSpiritPy.totalAttributes();
    this.list_attr.show(HeroSpiritAllAttrItem, attributes.slice(0, CHIEF));
    this.lb_noAttr.visible = !attributes.length;
    this.btn_attrs.visible = attributes.length > 0;
    const chapters = Config.heroSpiritChapterConfig();
    const firstClosed = chapters.findIndex(
      (chapter, index) => index >= FIRST && !heroSpiritPy.judgeLock(chapter).isOpen,
    );
    const shown = firstClosed < 0 ? chapters : chapters.slice(0, firstClosed + 1);
    this.list_chapters.show(HeroSpiritItem, [...shown]);
    this.lb_count.text = `${shown.filter(chapter => heroSpiritPy.judgeLock(chapter).isOpen).length}章 · ${heroSpiritPy.HeroSpiritInfo.length}页`;
  }
}
