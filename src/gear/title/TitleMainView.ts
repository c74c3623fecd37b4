import { BasePanel } from '../../app/BaseFull.ts';
import { serverTime } from '../../data/calendar.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { Utils } from '../../app/Utils.ts';
import { getAttrName, getAttrValue } from '../../data/attributes.ts';
import { readCell, readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { GeneralConfig } from '../../app/GeneralConfig.ts';
import type { AttrPair, Row } from '../../data/tables.ts';
import { HorizontalLayout } from '../../engine/display/layout.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { followAmounts } from '../../ui/money/amounts.ts';
import { Component } from '../../engine/ui/Component.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { CommonAttrDetailsPanel } from '../CommonAttrDetailsPanel.ts';
import { fillMaterials } from '../materials.ts';

const SECOND = 1000;

/** A title in the list. 0 stands for yes: the list begins with the lowest. */
interface TitleRow {
  code: number;
  icon: string;
  frame: string;
  jumpModule: string | number;
  putOn: 0 | 1;
  /** It can be activated now. */
  notice: 0 | 1;
  hasActivate: 0 | 1;
}

const yes = (is: boolean) => (is ? 0 : 1);

function rowOf(row: Row<'t_title'>): TitleRow {
  const { titlePy } = GameMVC;
  const { code, icon, jumpModule, color } = row;
  return {
    code,
    icon,
    jumpModule,
    frame: `ch_img_dikuang0${color}_png`,
    putOn: yes(titlePy.titleInfo.code === code),
    notice: yes(titlePy.canActivate(row)),
    hasActivate: yes(titlePy.getCodeDt(code) >= 0),
  };
}

class TitleItem extends skinned('TitleItem', ItemRenderer)<TitleRow> {
  static readonly itemWidth = 146;

  protected override dataChanged(): void {
    const { frame, icon, notice, putOn, hasActivate } = this.data;
    this.img_frame.source = frame;
    this.img_icon.source = icon;
    this.img_notice.visible = !notice;
    this.img_putOn.visible = !putOn;
    UIActionManager.setAbsGrey(this.gp_main, Boolean(notice && hasActivate));
  }
}

class TitleAttr extends skinned('TitleAttrSkin', Component) {
  constructor([id, value]: AttrPair) {
    super();
    this.createParts();
    this.lb_name.text = getAttrName(id);
    this.lb_value.text = `+${getAttrValue(value)}`;
  }
}

interface Choice {
  index?: number;
  /** Of a title, wherever it stands. */
  code?: number;
}

/** All titles: what they bring, and which one to wear. */
export class TitleMainView extends skinned('TitleMainView', BasePanel)<Choice> {
  #rows: TitleRow[] = [];
  #chosen: TitleRow | undefined;

  protected override childrenCreated(): void {
    followAmounts(this, () => this.follow());
    this.list_root.itemLayout = new HorizontalLayout({ gap: 15 });
    this.list_root.setChoseFrame('ch_img_xuanzhong_png');
    this.list_root.addItemTapEvent(({ itemIndex }) => this.#choose(itemIndex));
    this.btn_ope.onTap(() => this.#operate());
    this.btn_attrs.onTap(() =>
      PopUpManager.addPopUp({ obj: new CommonAttrDetailsPanel(GameMVC.titlePy.titleInfo) }),
    );
    this.btn_jump.onTap(() => this.#jump());
    this.repeat(SECOND, () => this.#showTime());
  }

  override updateView({ index = 0, code }: Choice = {}): void {
    super.updateView();
    this.#rows = Object.values(Config.titleConfig())
      .map(rowOf)
      .sort(GeneralConfig.simpleSort('putOn', 'notice', 'hasActivate', 'code'));
    this.list_root.show(TitleItem, this.#rows);
    this.list_root.changeTo({ itemIndex: code ? this.#rows.findIndex(row => row.code === code) : index });
  }

  override onDestroy(): void {
    super.onDestroy();
    GameMVC.fashionMed?.screen?.updateModelForce();
  }

  /**
   * The list moves only if another title can be activated now, or is owned. The chosen one stays chosen: a second tap
   * must not pay for another one.
   */
  follow(): void {
    const rows = Config.titleConfig();
    const isOther = ({ code, notice, hasActivate }: TitleRow) => {
      const now = rowOf(rows[code]!);
      return now.notice !== notice || now.hasActivate !== hasActivate;
    };
    if (this.#rows.some(isOther)) this.updateView({ code: this.#chosen!.code });
  }

  #choose(index: number): void {
    const chosen = (this.#chosen = this.#rows[index]);
    const row = Config.titleConfig()[chosen?.code ?? 0];
    if (!chosen || !row) return tell('找不到称号配置');
    void this.roleModel.update({ titleCode: chosen.code });
    this.lb_desc.text = row.desc;
    this.gp_attrs.removeAll();
    for (const pair of readCell(row.attr)) this.gp_attrs.add(new TitleAttr(pair));
    this.#showTime();
    const isWorn = !chosen.putOn;
    this.btn_ope.skinName = isWorn ? 'SecondaryButtonSkin' : 'PrimaryButtonSkin';
    this.btn_ope.label = isWorn ? '卸下' : chosen.hasActivate ? '激活' : '穿戴';
    this.btn_ope.waits = Boolean(chosen.hasActivate && chosen.notice);
    const costs = chosen.hasActivate ? readTriples(row.costs) : [];
    this.gp_costs.isPresent = costs.length > 0;
    fillMaterials(this.gp_costs, costs, cost => GameMVC.backpackPy.checkEnough([cost]));
  }

  /** Titles for ever have no time, and nobody waits for one that is over. */
  #showTime(): void {
    const code = this.#chosen?.code ?? 0;
    const start = GameMVC.titlePy.getCodeDt(code);
    const left = start > 0 ? start + Number(Config.titleConfig()[code]?.cycle) - serverTime() : 0;
    this.gp_time.visible = left > 0;
    this.bm_leftTime.text = Utils.TimerManager.getFormatBySecond1(left);
  }

  async #operate(): Promise<void> {
    const { titlePy } = GameMVC;
    if (!this.#chosen) return;
    const { code, putOn, hasActivate } = this.#chosen;
    if (putOn && hasActivate) return void titlePy.ActivateTitle(code);
    if (!(await (putOn ? titlePy.PutTitleOn(code) : titlePy.PutTitleDown(code)))) return;
    // Chosen as before: who taps twice must not pay for another one.
    if (this.stage) this.updateView({ code });
    tell(putOn ? '穿戴成功' : '卸下成功');
  }

  #jump(): void {
    if (!this.#chosen) return tell('数据错误');
    if (!this.#chosen.jumpModule) return tell('暂无获取途径');
    if (MainJumpConfig.jumpTo(this.#chosen.jumpModule)) this.hide();
  }
}
