import { GameMVC } from '../../app/GameMVC.ts';
import { GameRootLayer } from '../../app/GameRootLayer.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { constant } from '../../data/Config.ts';
import { EColorType, EEntityType } from '../../data/enums/economy.ts';
import type { HeroEquipVO } from '../../data/vo/gear.ts';
import { registerClass } from '../../engine/classes.ts';
import { clock } from '../../engine/clock.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import type { decompose } from '../../gen/messages.ts';
import { previewRewards } from '../../ui/dialogs/RewardPanel.ts';
import { ChoiceCell, ChipCell } from '../../ui/items/choices.ts';

const TYPE = EEntityType.EEntityTypeHeroEquip;
const MAX_NUM = 20;
const FULL = 100;
/** A smaller value has no room for the spark. */
const SPARK_FROM = 8;
/** Touches come back after this time, whatever became of the effects. */
const LONGEST_WAIT = 4000;

const colors = [2, 3, 4, 5, 6];

const byWorth = (a: HeroEquipVO, b: HeroEquipVO): number =>
  Number(Boolean(a.heroUuid)) - Number(Boolean(b.heroUuid)) ||
  (a.config?.color ?? 0) - (b.config?.color ?? 0) ||
  a.code - b.code ||
  a.level - b.level;

/** Spare equipment fills a gauge that brings a reward. */
export class SmeltPage extends skinned('SmeltPageSkin', Component) {
  /** Resolves when the smith has done his work. */
  work: () => Promise<void> = async () => {};
  readonly #chosen = new Set<string>();
  #color: number | undefined;
  #shown: readonly HeroEquipVO[] = [];

  protected override childrenCreated(): void {
    this.list_things.onItemTap(({ thing }: { thing: HeroEquipVO }) => this.#toggle(thing));
    this.list_chips.onItemTap(({ color }: { color: number }) => this.#filter(color));
    this.btn_filter.onTap(() => this.#openFilter(true));
    this.gp_catcher.onTap(() => this.#openFilter(false));
    this.btn_auto.onTap(() => this.#chooseCheap());
    this.btn_preview.onTap(() => this.#preview());
    this.btn_smelt.onTap(() => void this.#smelt());
    this.btn_claim.onTap(() => this.#claim());
    this.#openFilter(false);
    this.#drawChips();
    void Utils.DragonBoneTools.playOnce({
      effectName: 'common_shenqixulizhong',
      parent: this.gp_spark,
      x: 0,
      y: 0,
      loop: true,
    });
    for (const effectName of ['common_jingdutiao_2', 'common_jingdutiaotk'])
      void Utils.DragonBoneTools.playOnce({ effectName, parent: this.gp_full, loop: true });
  }

  update(): void {
    const all = [...GameMVC.heroThingPy.AllEquipInfo.values()].filter(
      ({ config }) => config && !config.canDecompose,
    );
    this.#shown = all
      .filter(({ config }) => this.#color === undefined || config?.color === this.#color)
      .sort(byWorth);
    this.lb_count.text = `装备数量：${all.length}/${constant('HeroBagMaxSize') ?? ''}`;
    this.lb_empty.visible = !this.#shown.length;
    this.#draw();
  }

  get #chosenThings(): HeroEquipVO[] {
    const { AllEquipInfo } = GameMVC.heroThingPy;
    return [...this.#chosen].flatMap(uuid => AllEquipInfo.get(uuid) ?? []);
  }

  #draw(): void {
    this.list_things.show(
      ChoiceCell,
      this.#shown.map(thing => ({
        thing,
        icon: { uuid: thing.uuid, type: TYPE },
        chosen: this.#chosen.has(thing.uuid),
        isMarked: Boolean(thing.heroUuid) || thing.isLocked,
      })),
    );
    const gain = this.#chosenThings.reduce(
      (sum, { config, num }) => sum + (Number(config?.decomposeProcesses) || 0) * (num || 1),
      0,
    );
    const value = GameMVC.backpackPy.getDecomposeProcess(TYPE) + gain;
    const isFull = value >= FULL;
    this.lb_value.text = `${value}/${FULL}`;
    this.pb_value.value = value;
    this.gp_full.visible = isFull;
    this.gp_spark.visible = !isFull && value > SPARK_FROM;
    this.gp_spark.left = (value / FULL) * 0.94 * this.pb_value.width;
    this.btn_claim.waits = !isFull;
  }

  // ---- Choice

  #toggle({ uuid, heroUuid }: HeroEquipVO): void {
    if (heroUuid) return;
    if (!this.#chosen.delete(uuid)) {
      if (this.#chosenThings.length >= MAX_NUM) return;
      this.#chosen.add(uuid);
    }
    this.#draw();
  }

  #chooseCheap(): void {
    const room = MAX_NUM - this.#chosenThings.length;
    if (!room) return;
    const cheap = this.#shown
      .filter(
        ({ uuid, heroUuid, config }) =>
          !heroUuid && !this.#chosen.has(uuid) && config!.color <= EColorType.EColorTypeBlue,
      )
      .slice(0, room);
    if (!cheap.length) return tell('无紫色品质以下装备');
    for (const { uuid } of cheap) this.#chosen.add(uuid);
    this.#draw();
  }

  #openFilter(isOpen: boolean): void {
    this.gp_filter.visible = this.gp_catcher.visible = isOpen;
  }

  #drawChips(): void {
    this.list_chips.show(
      ChipCell,
      colors.map(color => ({
        color,
        chip: { icon: `beibao_btn_pinzhi_${color}_png` },
        chosen: color === this.#color,
      })),
    );
  }

  #filter(color: number): void {
    this.#color = color === this.#color ? undefined : color;
    this.#drawChips();
    this.list_things.scrollY = 0;
    this.update();
  }

  // ---- Smelting

  #preview(): void {
    const chosenItem = this.#chosenThings;
    if (!chosenItem.length) return tell('未放入装备');
    void GameMVC.backpackPy.Decompose({ chosenItem, type: TYPE, preview: true });
  }

  async #smelt(): Promise<void> {
    const chosenItem = this.#chosenThings;
    if (!chosenItem.length) return tell('未放入装备');
    const release = GameRootLayer.gameLayer.blockTouches(this);
    const safety = clock.setTimeout(release, LONGEST_WAIT);
    let reward: decompose.DecomposeR['clientReward'];
    let end: Promise<void> | undefined;
    await GameMVC.backpackPy.Decompose({
      chosenItem,
      type: TYPE,
      noShowReward: true,
      cb: reply => {
        reward = reply?.clientReward;
        end = this.#melt();
      },
    });
    await end;
    clock.clearTimeout(safety);
    release();
    if (end)
      GameMVC.backpackPy.handleClientReward(reward, {
        lb_top_text: '分解奖励',
        btnText: '领取',
        onCloseCB: () => tell('领取成功'),
      });
  }

  /** The smith strikes, then every piece goes up in light. */
  async #melt(): Promise<void> {
    await this.work();
    const cells = this.#shown.flatMap(({ uuid }, index) =>
      this.#chosen.has(uuid) ? (this.list_things.cellAt(index) ?? []) : [],
    );
    await Promise.all([
      ...cells.map(parent =>
        Utils.DragonBoneTools.playOnce({
          effectName: 'common_yingxiongfenjie',
          parent,
          scaleX: 0.3,
          scaleY: 0.3,
        }),
      ),
      Utils.DragonBoneTools.playOnce({ effectName: 'common_ty_rlian', parent: this }),
    ]);
    this.#chosen.clear();
    if (this.stage) this.update();
  }

  async #claim(): Promise<void> {
    const { backpackPy } = GameMVC;
    if (backpackPy.getDecomposeProcess(TYPE) >= (constant('HeroEquipDecomposeProcess') ?? FULL)) {
      await backpackPy.GetDecomposeRewards(TYPE);
      return void (this.stage && this.update());
    }
    const rewards = constant('HeroEquipDecomposeRewards') ?? [];
    previewRewards(rewards);
  }
}
registerClass('SmeltPage', SmeltPage);
