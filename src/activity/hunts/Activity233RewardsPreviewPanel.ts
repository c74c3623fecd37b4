/*
 * Fills the place of each house once, when the panel's children are created, with the icon and
 * number of its reward, and adds a gleam to the great ones. It reads the same stations as the ring
 * itself, from the activity's info.
 */
import { ResourceUtils } from '../../app/ResourceUtils.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { EActivityType } from '../../data/enums/EActivityType.ts';
import { GeneralConfig } from '../../app/GeneralConfig.ts';
import type { Group } from '../../engine/display/Group.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import type { Label } from '../../engine/text/Label.ts';
import type { Image } from '../../engine/ui/Image.ts';
import { ActivityCommonPanel } from '../base/screens.ts';
import { GLEAM, isGreat, stationsOf, type WalkActivity } from './stations.ts';

/** What waits in each of the houses. */
export class Activity233RewardsPreviewPanel extends skinned(
  'Activity233RewardsPreviewPanel',
  ActivityCommonPanel<WalkActivity>,
) {
  override code: number = EActivityType.SF2020TurnTable;

  protected override childrenCreated(): void {
    if (!this.info?.data) return;
    for (const { station, reward } of stationsOf(this.info)) {
      // Stations count from 1 and the skin's places from 0: station 5 is gp_4.
      const place: Group | undefined = this[`gp_${station - 1}` as 'gp_0'];
      if (!place || !reward) continue;
      const [type, code, num] = reward;
      // Relies on the skin holding the picture first and the label second. They are read before
      // the gleam is added at child index 0.
      const [picture, label] = place.children as [Image, Label];
      picture.source = ResourceUtils.png(GeneralConfig.getEntityConfigByCode(type, code)?.icon);
      label.text = String(num);
      if (isGreat(station))
        UIActionManager.addEffect(place, GLEAM, { childIndex: 0, offectY: 35, scaleX: 0.7, scaleY: 0.7 });
    }
  }
}
