import { facade } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { Config } from '../../data/Config.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { clock } from '../../engine/clock.ts';
import { resources } from '../../engine/resources.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { showHelp } from '../../ui/dialogs/HelpDialog.ts';
import { PageScroller } from '../../ui/frames/CommonArrayList.ts';
import { showRanking } from '../../ui/ranks/definitions.ts';
import { BuyGuildFortressCount } from './GuildInstanceChapterView.ts';
import { bossOf, lifeText, pageOf, stagePages } from './stages.ts';

export const GUILD_INSTANCE_PACK = 'group_guild_instance';

const SHEET = '_guild_instance_m_json.gonghui_img_';
const frames = { current: 'fuben03', later: 'fuben01', cleared: 'fuben02' } as const;

/** A stage: cleared, fought for, or still to come. */
class GuildCopyUIItem extends skinned('GuildCopyUIItemSkin', ItemRenderer)<number> {
  protected override childrenCreated(): void {
    const { guildInstancePy } = GameMVC;
    const look = async (id: number, show: () => void) => {
      if ((await guildInstancePy.upGetGuildBossInfo(id)) && this.stage) show();
    };
    this.btn_rank.onTap(() => void look(this.data, showRanking('GUILD_COPY')));
    this.gp_stage.onTap(() => {
      const { data: id, place } = this;
      if (place === 'later') return tell('通关上一章节解锁');
      const open = () => facade().showSubView('GuildInstanceMediator', 'CHAPTERVIEW', { id });
      void look(id, place === 'current' ? open : showRanking('GUILD_COPY'));
    });
  }

  get place(): keyof typeof frames {
    const { killedId } = GameMVC.guildInstancePy.guildTranscriptInfo;
    return this.data === killedId ? 'current' : this.data > killedId ? 'later' : 'cleared';
  }

  protected override dataChanged(): void {
    const { data: id, place } = this;
    const boss = bossOf(Config.getGuildtranscriptConfig()[id]);
    const isCurrent = place === 'current';
    this.lb_name.text = id;
    this.img_frame.source = SHEET + frames[place];
    this.img_back.source = `${SHEET}beijingtu0${place === 'later' ? 0 : (boss?.race ?? 1)}`;
    UIActionManager.setAbsGrey(this.img_back, place === 'cleared');
    this.img_cleared.visible = place === 'cleared';
    this.gp_life.visible = this.btn_rank.visible = this.model.visible = isCurrent;
    if (!isCurrent) return;
    this.model.update({ model: boss?.model, isStatic: true });
    const { bossLifeInfo } = GameMVC.guildInstancePy.guildTranscriptBossInfo;
    const sum = (cell: 'maxLife' | 'curLife') =>
      bossLifeInfo.reduce((total, { [cell]: life = 0 }) => total + life, 0);
    const [most, left] = [sum('maxLife'), sum('curLife')];
    this.gp_life.visible = most > 0;
    for (const bar of [this.pb_red, this.pb_life]) Object.assign(bar, { maximum: most || 1, value: left });
    this.lb_life.text = lifeText(left, most);
  }
}

class GuildCopyPage extends skinned('GuildCopySkin_CapyPage', ItemRenderer)<number[]> {
  protected override dataChanged(): void {
    this.list_stages.show(GuildCopyUIItem, this.data);
  }
}

/** The guild's stages, nine to a page. */
export class GuildInstanceView extends skinned('GuildInstanceViewSkin', BasePanel) {
  /** The stage whose page was opened last. */
  #stage = 0;

  protected override childrenCreated(): void {
    const pages = stagePages();
    this.list_pages.show(GuildCopyPage, pages);
    this.dots.dataProvider = pages.map(() => ({ up: `${SHEET}yuandian`, down: `${SHEET}yuandiandi` }));
    this.dots.onItemTap((_dot, page) => this.pages.scrollerToPage(page));
    this.btn_last.onTap(() => this.pages.scrollToLast());
    this.btn_next.onTap(() => this.pages.scrollToNext());
    this.pages.on(PageScroller.EVENT_SCROLL_COMPLETE, () => this.#mark());
    this.btn_add.onTap(BuyGuildFortressCount);
    this.btn_help.onTap(showHelp(MODULE.GuildCopy));
    this.#mark();
  }

  override updateView(): void {
    super.updateView();
    const { count, killedId } = GameMVC.guildInstancePy.guildTranscriptInfo;
    this.lb_count.text = count;
    this.list_pages.show(GuildCopyPage, stagePages());
    // Any member's deed brings news: whoever looks at another page stays there until the next stage opens.
    if (killedId === this.#stage) return;
    this.#stage = killedId;
    clock.nextFrame(() => this.stage && this.pages.scrollerToPage(pageOf(killedId)));
  }

  override onDestroy(): void {
    resources.destroyGroup(GUILD_INSTANCE_PACK);
  }

  #mark(): void {
    const { curPage } = this.pages;
    this.dots.selectedIndex = curPage;
    this.btn_last.visible = curPage > 0;
    this.btn_next.visible = curPage < this.pages.getItemNum() - 1;
  }
}
