import { facade } from '../../app/AppFacade.ts';
import { readCell } from '../../data/cells.ts';
import { VIEW_SOURCE } from '../../data/display/screens.ts';
import type { UnlockResult } from '../../app/UnlockMgr.ts';
import type { HeroArtifactVO } from '../../data/vo/gear.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { relicRow, type Piece } from '../piece.ts';
import { attributeRows, styled } from '../texts.ts';
import { HeroThingAttrBase } from './HeroThingAttrBase.ts';

interface Options {
  closeFunc: () => void;
  unlock: UnlockResult;
}

/** What the stars of a relic bring, and the way to the next one. */
export class HeroThingArtifactUpSection extends skinned(
  'HeroThingUICompoent_HeroThingArtifactUpSection',
  HeroThingAttrBase,
) {
  constructor(private readonly options: Options) {
    super();
    this.createParts();
    this.lb_lock.text = options.unlock.allow ? '' : options.unlock.ext?.tips;
    this.btn_upSection.onTap(() => {
      options.closeFunc();
      facade().showSubView('HeroThingMediator', 'ARTIFACT_PEIYANG4', { vo: this.vo as HeroArtifactVO });
    });
  }

  override update(vo: Piece, source: number): void {
    super.update(vo, source);
    const row = relicRow(vo);
    if (!row) return;
    this.lb_text.textFlow = [styled('升星属性', 'heading'), ...attributeRows(readCell(row.sectionAttr))];
    this.skill.show(row.sectionSkill);
    const canRise = row.sectionLevel < row.sectionMax;
    const isOffered =
      source === VIEW_SOURCE.MASTER ||
      source === VIEW_SOURCE.HERO ||
      (source === VIEW_SOURCE.BACKPACK && canRise);
    this.btn_upSection.isPresent = this.options.unlock.allow && isOffered;
  }
}
