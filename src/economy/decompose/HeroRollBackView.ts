import { facade } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { Utils } from '../../app/Utils.ts';
import { readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { HeroRaceConfig } from '../../data/display/heroes.ts';
import { CommonIconStyle } from '../../data/display/screens.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Tween } from '../../engine/tween.ts';
import { HelpDialog } from '../../ui/dialogs/HelpDialog.ts';
import { fillStars } from '../../ui/heroes/stars.ts';
import { HeroDynamicModel } from '../../ui/models/HeroDynamicModel.ts';

/** The picker's list for this purpose. */
const FOR_REBIRTH = 3;
const PULSE = 1000;

/** Gives back everything that a hero has cost. */
export class HeroRollBackView extends skinned('HeroRollBackViewSkin', BasePanel) {
  #uuid = '';

  protected override childrenCreated(): void {
    super.childrenCreated();
    this.frame.title = '英雄重生';
    this.frame.onCloseCB = () => this.hide();
    this.gp_stage.onTap(() => this.#choose());
    this.btn_preview.onTap(() => this.#preview());
    this.btn_rebirth.onTap(() => this.#ask());
    this.btn_help.onTap(() =>
      PopUpManager.addPopUp({ obj: new HelpDialog({ moduleId: MODULE.HeroRollback }) }),
    );
    Tween.get(this.img_add, { loop: true }).to({ alpha: 0.4 }, PULSE).to({ alpha: 1 }, PULSE);
    this.#play('common_zhihuanqian', true);
  }

  override updateView(): void {
    super.updateView();
    const hero = GameMVC.heroPy.allHeroByUuid.get(this.#uuid);
    this.gp_model.removeAll();
    this.img_add.visible = !hero;
    this.gp_name.visible = this.cu_cost.visible = Boolean(hero);
    this.btn_rebirth.enabled = Boolean(hero);
    if (!hero) return;
    this.gp_model.add(new HeroDynamicModel({ code: hero.code, isStatic: true }));
    this.lb_name.text = hero.config?.name;
    this.img_race.source = HeroRaceConfig[hero.config?.race ?? 0]?.raceIconBig;
    fillStars(this.gp_star, hero.starLevel, 0.8);
    const [cost] = readTriples(Config.heroRollBackConfig()[hero.starLevel]?.costs);
    this.cu_cost.visible = Boolean(cost);
    if (cost)
      this.cu_cost.updateItem({
        cost,
        style: CommonIconStyle.RIGHT,
        needBg: true,
        needShowHave: true,
        showDetail: true,
      });
  }

  #play(effectName: string, loop = false): Promise<void> {
    return Utils.DragonBoneTools.playOnce({ effectName, parent: this.gp_effect, x: 0, y: 0, loop });
  }

  #choose(): void {
    const btnFunc = (uuid: string) => {
      this.#uuid = uuid;
      this.updateView();
      void this.#play('common_zhihuanfangru');
    };
    facade().showSubView('HeroMediator', 'SELECT', { type: FOR_REBIRTH, btnFunc });
  }

  #preview(): void {
    if (this.#uuid) void GameMVC.heroPy.HeroRollbackPreview({ uuid: this.#uuid });
    else Utils.MsgUtils.addMidMsg('未选择英雄');
  }

  #ask(): void {
    facade().showSubView('CommonMediator', 'TIPS_DIALOG', {
      commonTips: '请确定是否重生该英雄，重生后可返还所有本体、培养资源以及若干9或10星通用升星材料。',
      clickCB: ({ type }: { type: number }) => type === 1 && this.#rebear(),
    });
  }

  #rebear(): void {
    void GameMVC.heroPy.HeroRollback({
      uuid: this.#uuid,
      cb: async showReward => {
        await this.#play('common_zhihuanchenggong');
        this.#uuid = '';
        if (this.stage) this.updateView();
        showReward();
      },
    });
  }
}
