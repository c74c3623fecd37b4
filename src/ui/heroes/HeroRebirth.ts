import { facade } from '../../app/AppFacade.ts';
import { confirm } from '../../app/confirm.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { CommonIconStyle } from '../../data/display/screens.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { showHelp } from '../dialogs/HelpDialog.ts';
import { previewRewards } from '../dialogs/RewardPanel.ts';
import './HeroAltar.ts';

/** The picker's list for this purpose. */
const FOR_REBIRTH = 3;

/** Takes a hero back to the beginning, for everything that the hero has cost. */
export class HeroRebirth extends skinned('HeroRebirthSkin', Component) {
  #uuid = '';

  protected override childrenCreated(): void {
    this.altar.onTap(() => this.#choose());
    this.btn_preview.onTap(() => this.#preview());
    this.btn_rebirth.onTap(() => this.#confirm());
    this.btn_help.onTap(showHelp(MODULE.HeroRollback));
    this.#show();
  }

  #show(): void {
    const hero = GameMVC.heroPy.allHeroByUuid.get(this.#uuid);
    const [cost] = readTriples(hero && Config.heroRollBackConfig()[hero.starLevel]?.costs);
    this.altar.show(hero);
    this.btn_rebirth.enabled = Boolean(hero);
    this.cost.visible = Boolean(cost);
    if (cost)
      this.cost.updateItem({
        cost,
        style: CommonIconStyle.RIGHT,
        needBg: true,
        needShowHave: true,
        showDetail: true,
      });
  }

  #choose(): void {
    const btnFunc = (uuid: string) => {
      this.#uuid = uuid;
      this.#show();
      void this.altar.play('common_zhihuanfangru');
    };
    facade().showSubView('HeroMediator', 'SELECT', { type: FOR_REBIRTH, btnFunc });
  }

  async #preview(): Promise<void> {
    if (!this.#uuid) return tell('未选择英雄');
    const reply = await GameMVC.heroPy.HeroRollbackPreview({ uuid: this.#uuid });
    if (reply) previewRewards(reply.rewardPreview);
  }

  #confirm(): void {
    confirm('请确定是否重生该英雄，重生后可返还所有本体、培养资源以及若干9或10星通用升星材料。', () =>
      this.#rebear(),
    );
  }

  async #rebear(): Promise<void> {
    // The hero may be gone already: nobody else is chosen, and nothing asked again, until that can be seen.
    this.touchChildren = false;
    const reply = await GameMVC.heroPy.HeroRollback({ uuid: this.#uuid });
    if (reply) {
      await this.altar.play('common_zhihuanchenggong');
      this.#uuid = '';
    }
    this.touchChildren = true;
    if (this.stage) this.#show();
    if (reply) GameMVC.backpackPy.handleClientReward(reply.clientReward);
  }
}
registerClass('HeroRebirth', HeroRebirth);
