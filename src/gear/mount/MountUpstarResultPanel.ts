/*
 * Shows the Rise passed in as info, which was computed before the star was gained, and hides on a
 * tap; an update without info leaves the drawn values alone.
 */
import { BasePanel } from '../../app/BaseFull.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import type { Rise } from './MountRise.ts';

/** What a mount has gained by a star. */
export class MountUpstarResultPanel extends skinned('MountUpResultPanelSkin', BasePanel)<{ info: Rise }> {
  protected override childrenCreated(): void {
    this.onTap(() => this.hide());
  }

  override updateView({ info }: Partial<{ info: Rise }> = {}): void {
    super.updateView();
    if (info) this.rise.show(info);
  }
}
