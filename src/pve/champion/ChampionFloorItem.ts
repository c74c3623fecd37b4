import { facade, notify } from '../../app/AppFacade.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { Utils } from '../../app/Utils.ts';
import { readTriples } from '../../data/cells.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Tween } from '../../engine/tween.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { previewRewards } from '../../ui/dialogs/RewardPanel.ts';
import { lineUpOf } from '../lineUps.ts';
import type { Floor } from './floors.ts';

const PART = 1000;
const APART = 150;

/** A floor of the tower: who guards it, its chest, and the clouds that hide it. */
export class ChampionFloorItem extends skinned('ChampionFloorItemSkin', ItemRenderer)<Floor> {
  protected override childrenCreated(): void {
    this.gp_light.onTap(() => facade().showSubView('ChampionMediator', 'PREVIEW', { id: this.data.id }));
    this.gp_chest.onTap(() => void this.#openChest());
    const effect = (effectName: string, parent = this.gp_glow) =>
      void Utils.DragonBoneTools.playOnce({ effectName, parent, loop: true, notWait: true });
    effect('common_patabaoxiang');
    effect('common_patachuansongmen', this.gp_portal);
    UIActionManager.jumping(this.img_claim);
  }

  protected override dataChanged(): void {
    const { id, row, isCur, canGet, isClouded, hasGuard } = this.data;
    // Stairs wind around the tower.
    this.state = id % 2 ? 'you' : 'zuo';
    this.gp_clouds.visible = isClouded;
    this.gp_number.visible = Boolean(row) && !isClouded;
    this.lb_num.text = row?.names || id;
    this.gp_light.visible = isCur;
    this.gp_chest.visible = Boolean(row?.achievementReward) && (hasGuard || canGet);
    this.img_chest.visible = true;
    this.gp_glow.visible = this.img_claim.visible = canGet;
    this.model.visible = hasGuard;
    if (hasGuard) this.model.update({ code: lineUpOf(row!)[0], isStatic: true });
  }

  partClouds(): void {
    for (const [cloud, way] of [
      [this.img_cloudLeft, -1],
      [this.img_cloudRight, 1],
    ] as const)
      Tween.get(cloud)
        .to({ x: cloud.x + way * APART, alpha: 0 }, PART, 'sineOut')
        .set({ x: cloud.x, alpha: 1 });
  }

  async #openChest(): Promise<void> {
    const { id, row, canGet } = this.data;
    if (!canGet) {
      const rewards = readTriples(row!.achievementReward);
      return previewRewards(rewards);
    }
    const { championPy } = GameMVC;
    const climb = async () => {
      this.img_chest.visible = this.gp_glow.visible = this.img_claim.visible = false;
      await Utils.DragonBoneTools.playOnce({ effectName: 'common_baoxiangkai', parent: this.gp_chest });
      if (row!.names) tell('已通关最后一层，敬请期待');
      else championPy.isTwo = false;
      championPy.playWinActionBeforUpdate = true;
      notify(CN.CHAMPION_UPDATE_INFO);
    };
    await championPy.ChampionAchievement(id, () => void climb());
  }
}
