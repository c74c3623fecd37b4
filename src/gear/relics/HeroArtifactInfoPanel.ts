/*
 * Lists what the stars of one relic give. updateView takes a relic code, finds its row, then walks
 * the rows of the same subtype and adds an entry for each whose sectionLevel is not 0. The code
 * alone decides which stars count as activated, through the sectionLevel of its own row; no relic
 * of the player is looked up.
 */
import { BasePanel } from '../../app/BaseFull.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { MathUtils } from '../../app/numbers.ts';
import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { relicRow } from '../piece.ts';
import { attributeRows, styled } from '../texts.ts';

interface Star {
  title: string;
  attrs: Parameters<typeof attributeRows>[0];
  skillCode: number;
  activated: boolean;
}

/** What one star gives. */
class HeroArtifactInfoPanel_ListItem extends skinned(
  'HeroThingUICompoent_HeroThingArtifactUpSection',
  Component,
) {
  constructor({ title, attrs, skillCode, activated }: Star) {
    super();
    this.createParts();
    this.lb_text.textFlow = [styled(title, 'heading'), ...attributeRows(attrs)];
    this.skill.show(skillCode);
    this.btn_upSection.isPresent = false;
    this.lb_lock.text = activated ? '已激活' : '未激活';
    // Not the plate: without its colour it would be black.
    for (const part of this.children.slice(1)) UIActionManager.setAbsGrey(part, !activated);
  }
}

/** What every star of a relic gives. */
export class HeroArtifactInfoPanel extends skinned('HeroArtifactInfoSkin', BasePanel)<{ code?: number }> {
  override updateView({ code }: { code?: number } = {}): void {
    super.updateView();
    const own = code && relicRow({ code, level: 0 });
    if (!own) return;
    // Entries of an earlier call would otherwise pile up. With an unknown code the return above
    // leaves them standing.
    this.gp_stars.removeAll();
    const rows = Config.getHeroArtifactConfig(own.subType);
    // A relic whose own row has sectionLevel 3 shows stars 1 to 3 as activated and star 4 as not.
    for (const { sectionLevel, sectionAttr, sectionSkill } of rows)
      if (sectionLevel)
        this.gp_stars.add(
          new HeroArtifactInfoPanel_ListItem({
            title: `${MathUtils.formatNumToCharacter(sectionLevel)}星`,
            attrs: readCell(sectionAttr),
            skillCode: sectionSkill,
            activated: own.sectionLevel >= sectionLevel,
          }),
        );
  }
}
