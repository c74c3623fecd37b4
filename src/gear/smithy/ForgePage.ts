import { GameMVC } from '../../app/GameMVC.ts';
import { oneAtATime } from '../../app/oneAtATime.ts';
import { Config, constant } from '../../data/Config.ts';
import { CommonIconStyle } from '../../data/display/screens.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { GeneralConfig } from '../../app/GeneralConfig.ts';
import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { BaseItemRender } from '../../ui/items/BaseItem.ts';

/** Iron becomes equipment, once or ten times. */
export class ForgePage extends skinned('ForgePageSkin', Component) {
  /** Resolves when the smith has done his work. */
  work: (times: 1 | 10) => Promise<void> = async () => {};

  protected override childrenCreated(): void {
    this.list_show.show(
      BaseItemRender,
      Object.values(Config.getHeroEquipConfig())
        .filter(({ isShow }) => isShow)
        .sort(GeneralConfig.simpleSort('isShow', 'code'))
        .map(({ code }) => ({ code, type: EEntityType.EEntityTypeHeroEquip, isNum: true })),
    );
    const forge = oneAtATime((times: 1 | 10) => this.#forge(times));
    this.btn_forge_1.onTap(() => void forge(1));
    this.btn_forge_10.onTap(() => void forge(10));
  }

  update(): void {
    const [cost] = constant('SmithyForgeIronCosts') ?? [];
    if (!cost) return;
    for (const times of [1, 10] as const)
      this[`cu_cost_${times}`].updateItem({
        cost,
        num: cost[2] * times,
        style: CommonIconStyle.RIGHT,
        needBg: true,
        needShowHave: true,
        showDetail: true,
      });
  }

  async #forge(times: 1 | 10): Promise<void> {
    const reply = await GameMVC.smithyPy.SmithyForgeIron(times);
    if (!reply) return;
    await this.work(times);
    GameMVC.backpackPy.handleClientReward(reply.rewardPreview);
    if (this.stage) this.update();
  }
}
registerClass('ForgePage', ForgePage);
