/*
 * Lists the relic bonds of one hero and lets the player activate those that the worn relic's
 * colour allows. The panel finds the worn relic and hands each row its state and a callback, which
 * the row's button uses to call back into the panel. A successful request then refreshes the
 * notice and rebuilds the list.
 */
import { BasePanel } from '../../app/BaseFull.ts';
import { celebrate } from '../../app/celebrate.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { getAttrName, getAttrValue } from '../../data/attributes.ts';
import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { COLOR_2_FRAME } from '../../data/display/qualities.ts';
import type { Row } from '../../data/tables.ts';
import type { HeroVO } from '../../data/vo/gear.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';

/**
 * Indexed by colour number; 0 has no name.
 */
const COLOR_NAMES = ['', '白色', '绿色', '蓝色', '紫色', '橙色', '红色', '金色'];

interface RelicBond {
  row: Row<'t_hero_artifact_resonate'>;
  /** Of the relic that the hero wears; 0: none. */
  wornColor: number;
  activated: boolean;
  activate: () => Promise<void>;
}

class RelicBondItem extends skinned('HeroArtifactResonatePanel_ListItem', ItemRenderer)<RelicBond> {
  protected override childrenCreated(): void {
    // Attached once and reads data at the tap, so an item that is given another row activates that
    // row.
    this.btn_activate.onTap(() => this.data.activate());
  }

  protected override dataChanged(): void {
    const { row, wornColor, activated } = this.data;
    this.img_frame.source = COLOR_2_FRAME[row.color];
    // Badge numbers run one behind the colours: colour 2 uses jiban_img_huizhang01_png.
    this.img_badge.source = `jiban_img_huizhang0${row.color - 1}_png`;
    this.lb_title.text = `穿戴${COLOR_NAMES[row.color] ?? ''}品质以上的圣物`;
    this.lb_attr.text = readCell(row.attr)
      .map(([id, value]) => `${getAttrName(id)}+${getAttrValue(value)}`)
      .join('  ');
    // A better relic serves the lower rows too: colour 5 allows rows 5 and 4 but not 6. With no
    // relic the 0 stays below any colour from 1 up.
    const canActivate = !activated && wornColor >= row.color;
    this.btn_activate.label = activated ? '已激活' : '激活';
    this.btn_activate.enabled = canActivate;
  }
}

/** Wearing a good relic binds it to the hero, once for each quality. */
export class HeroArtifactResonatePanel extends skinned('HeroArtifactResonateSkin', BasePanel)<{
  vo: HeroVO;
}> {
  #vo: HeroVO | undefined;

  override updateView({ vo }: { vo?: HeroVO } = {}): void {
    super.updateView();
    // A call without vo keeps the last hero, which the refresh after an activation relies on.
    const hero = (this.#vo = vo ?? this.#vo);
    if (!hero) return;
    const relics = [...GameMVC.heroThingPy.AllArtiInfo.values()];
    const wornColor = relics.find(({ heroUuid }) => heroUuid === hero.uuid)?.config?.color ?? 0;
    const rows = Object.values(Config.heroArtifactResonate(hero.config?.subType));
    this.list_bonds.show(
      RelicBondItem,
      rows.map((row): RelicBond => ({
        row,
        wornColor,
        activated: hero.artifactResonate.includes(row.color),
        activate: () => this.#activate(hero, row.color),
      })),
    );
  }

  async #activate(heroInfo: HeroVO, color: number): Promise<void> {
    if (!(await GameMVC.heroPy.ActiveArtifactResonate({ uuid: heroInfo.uuid, color }))) return;
    celebrate('common_ty_jihuo');
    NoticeManager.updateNotice(NT.HERO_ARTIFACT_RESONATE, { heroInfo });
    // The panel may have been closed while the request was running.
    if (this.stage) this.updateView();
  }
}
