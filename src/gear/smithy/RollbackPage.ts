import { GameMVC } from '../../app/GameMVC.ts';
import { layers } from '../../app/layers.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { copiesOf } from '../../data/copies.ts';
import { CommonIconStyle } from '../../data/display/screens.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import type { HeroArtifactVO } from '../../data/vo/gear.ts';
import { classByName, registerClass } from '../../engine/classes.ts';
import { stage } from '../../engine/display/Stage.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Tween } from '../../engine/tween.ts';
import { Component } from '../../engine/ui/Component.ts';
import { previewRewards } from '../../ui/dialogs/RewardPanel.ts';
import { BaseItemFactory } from '../../ui/items/BaseItem.ts';

const TYPE = EEntityType.EEntityTypeHeroArtifact;
const BLINK = 1000;

const rowOf = ({ config }: HeroArtifactVO) =>
  config && Config.heroArtifactRollbackConfig(config.color, config.sectionLevel);

/** Each copy of every relic that somebody has worked on and nobody wears, as "uuid#copy". */
const candidates = (): Map<string, HeroArtifactVO> =>
  copiesOf(
    [...GameMVC.heroThingPy.AllArtiInfo.values()].filter(
      relic => !relic.heroUuid && !relic.isInit && rowOf(relic),
    ),
  );

/** Makes a relic what it was when it was found, and gives back what it has cost. */
export class RollbackPage extends skinned('RollbackPageSkin', Component) {
  #key = '';

  protected override childrenCreated(): void {
    this.gp_slot.onTap(() => this.#choose());
    this.btn_preview.onTap(() => this.#withRelic(uuid => this.#preview(uuid)));
    this.btn_rollback.onTap(() => this.#withRelic(uuid => this.#rollBack(uuid)));
  }

  update(): void {
    const relic = GameMVC.heroThingPy.AllArtiInfo.get(this.#uuid);
    const cost = relic && readTriples(rowOf(relic)?.costs)[0];
    Tween.removeTweens(this.img_add);
    this.img_add.alpha = 1;
    this.img_add.visible = !relic;
    this.gp_item.removeAll();
    this.cu_cost.visible = Boolean(cost);
    if (relic)
      this.gp_item.add(
        BaseItemFactory.create({ uuid: relic.uuid, type: TYPE, num: relic.num }),
      ).touchEnabled = false;
    else if (candidates().size)
      Tween.get(this.img_add, { loop: true }).to({ alpha: 0.2 }, BLINK).to({ alpha: 1 }, BLINK);
    if (cost)
      this.cu_cost.updateItem({
        cost,
        style: CommonIconStyle.RIGHT,
        needBg: true,
        needShowHave: true,
        showDetail: true,
      });
  }

  /** What stands before "#". */
  get #uuid(): string {
    return this.#key.split('#')[0]!;
  }

  #withRelic(act: (uuid: string) => Promise<void>): Promise<void> | void {
    return this.#key ? act(this.#uuid) : tell('未放入圣物');
  }

  async #preview(uuid: string): Promise<void> {
    const reply = await GameMVC.heroThingPy.HeroArtifactRollbackPreview({ uuid });
    if (reply) previewRewards(reply.rewardPreview);
  }

  async #rollBack(uuid: string): Promise<void> {
    if (!(await GameMVC.heroThingPy.HeroArtifactRollback({ uuid }))) return;
    void Utils.DragonBoneTools.playOnce({
      effectName: 'common_hycg',
      parent: layers.popMsgLayer,
      y: stage.height * 0.3,
    });
    this.#key = '';
    if (this.stage) this.update();
  }

  #choose(): void {
    const relics = candidates();
    if (!relics.size) tell('当前无已培养过的橙色、红色，金色品质圣物');
    PopUpManager.addPopUp({
      obj: new (classByName('CommonChosePanel'))({
        title: '请选择圣物',
        type: TYPE,
        singleChoose: true,
        uniNum: true,
        getInfos: () => relics,
        selectUuids: this.#key ? [this.#key] : [],
      }),
      closeCB: chosen => {
        const [key] = (chosen as string[] | undefined) ?? [];
        if (key) this.#key = key;
        if (this.stage) this.update();
      },
    });
  }
}
registerClass('RollbackPage', RollbackPage);
