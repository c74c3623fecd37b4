import { BaseFull } from '../../app/BaseFull.ts';
import { CN } from '../../app/CN.ts';
import { notify } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { ShakeUtils } from '../../app/touch.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { pause } from '../../engine/clock.ts';
import { Group } from '../../engine/display/Group.ts';
import { HorizontalLayout, TileLayout } from '../../engine/display/layout.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Tween } from '../../engine/tween.ts';
import type { gameDef } from '../../gen/messages.ts';
import { BaseItemFactory } from '../../ui/items/BaseItem.ts';
import '../panels/HeroDetailView.ts';

export type Reward = Pick<gameDef.SReward, 'type' | 'code' | 'num'>;

const [CELL, GAP, COLUMNS] = [105, 15, 5];
const IN_GRID = 10;
/** From here on the extra row is smaller. */
const CROWD = 16;
/** The next reward comes after this time even if the effect has not ended. */
const LONGEST_STEP = 1500;
/** Until the light behind the rewards fades. */
const AFTERGLOW = 800;
const CARD_TURN = 2450;
const CARD_TIME = 7000;
/** The light behind it goes round. */
const TURN = 24_000;

/** Heroes of five stars and more get a card of their own. */
export const isHighStar = (code = 0): boolean => (Config.allHeroConfig()[code]?.initStar ?? 0) > 4;

/** Shows rewards one after the other, then the controls. */
export abstract class RevealScreen<Params> extends skinned('HeroGachaResultSkin', BaseFull)<Params> {
  /** Counts the reveals: a new one ends the one before. */
  #reveal = 0;
  #closeCard: (() => void) | undefined;

  protected override childrenCreated(): void {
    this.gp_cardEffect.onTap(() => this.#closeCard?.());
  }

  protected get isJump(): boolean {
    return this.cb_needGuide.selected;
  }

  protected abstract showsCard(code: number | undefined): boolean;

  protected async reveal(rewards: readonly Reward[], isMany = rewards.length > 1): Promise<void> {
    const own = ++this.#reveal;
    const goesOn = () => own === this.#reveal && Boolean(this.stage);
    this.gp_component.visible = this.btn_close.visible = this.img_confirm.visible = false;
    this.gp_effect.removeAll();
    this.#playBehind('common_chouka_1');
    this.gp_result.removeAll();
    this.gp_fixedReward.removeAll();
    // A single one has the screen to itself.
    this.gp_result.scaleX = this.gp_result.scaleY = isMany ? 1 : 1.7;
    const columns = Math.min(rewards.length, COLUMNS);
    // The first ones stand still while others join them.
    const paddingLeft = (this.gp_result.width + GAP - columns * (CELL + GAP)) / 2;
    this.gp_result.layout = isMany
      ? new TileLayout({ columns, horizontalGap: GAP, verticalGap: 10, paddingLeft })
      : new HorizontalLayout({ horizontalAlign: 'center', verticalAlign: 'middle' });
    if (this.isJump) {
      Utils.SoundManager.playSound('sound_chouka_mp3');
      const scale = rewards.length < CROWD ? 1 : 0.8;
      rewards.forEach((reward, index) => this.#frame(this.#addCell(reward, index, scale), reward));
    } else
      for (const [index, reward] of rewards.entries()) {
        if (this.showsCard(reward.code)) await this.#showCard(reward.code!);
        if (!goesOn()) break;
        await this.#appear(reward, index);
        if (!goesOn()) break;
      }
    // The lock belongs to the last summon; a closed screen must free it as well.
    if (own === this.#reveal) this.chouKaEnd();
  }

  protected chouKaEnd(): void {
    GameMVC.heroPy.summons.canMakeGasha = true;
    if (!this.stage) return;
    this.gp_component.visible = this.btn_close.visible = this.img_confirm.visible = true;
    this.#playBehind('common_chouka_2');
    Tween.get(this.gp_effect)
      .wait(AFTERGLOW)
      .to({ alpha: 0 }, 200)
      .call(() => this.gp_effect.removeAll());
    notify(CN.SHOW_WECHAT_SHARE);
  }

  override onDestroy(): void {
    super.onDestroy();
    notify(CN.ACTIVITY_SHOW_TRIGGER);
  }

  /** The light behind the rewards; it plays as often as it says itself. */
  #playBehind(effectName: string): void {
    const { gp_effect: parent } = this;
    Tween.removeTweens(parent);
    parent.alpha = 1;
    Utils.DragonBoneTools.create(effectName, light => parent.add(light).animation.play(), this, { parent });
  }

  #addCell({ type, code, num }: Reward, index: number, scale = 1): Group {
    const cell = Object.assign(new Group(), { width: CELL, height: CELL });
    const item = BaseItemFactory.create();
    item.updateData({ type, code, num: num === 1 ? undefined : num });
    Object.assign(item, { horizontalCenter: 0, verticalCenter: 0 });
    cell.add(item);
    if (index < IN_GRID) this.gp_result.add(cell);
    else this.gp_fixedReward.add(Object.assign(cell, { scaleX: scale, scaleY: scale }));
    return cell;
  }

  async #appear(reward: Reward, index: number): Promise<void> {
    const cell = this.#addCell(reward, index);
    const item = cell.childAt(0)!;
    Object.assign(item, { alpha: 0, scaleX: 0.3 });
    Tween.get(item).wait(200).to({ alpha: 1, scaleX: 1 }, 170);
    Utils.SoundManager.playSound('sound_chouka_mp3');
    const place = { parent: cell, x: CELL / 2, y: CELL / 2 };
    const effect = Utils.DragonBoneTools.playOnce({ ...place, effectName: 'common_choukayingxiong' });
    // A missing effect ends at once, but the cell takes its time.
    await Promise.race([Promise.all([effect, pause(370)]), pause(LONGEST_STEP)]);
    this.#frame(cell, reward);
  }

  #frame(cell: Group, { code }: Reward): void {
    if (!isHighStar(code)) return;
    const effectName = 'common_choukagaojiekuang';
    const place = { parent: cell, x: CELL / 2, y: CELL / 2 };
    void Utils.DragonBoneTools.playOnce({ ...place, effectName, loop: true });
  }

  /** Taps close the card once it has turned; left alone, it goes by itself. */
  async #showCard(code: number): Promise<void> {
    const { gp_cardEffect: layer, heroCard: card } = this;
    card.updateView({ code });
    Object.assign(card, { alpha: 0, scaleX: 0.4 });
    Object.assign(layer, { alpha: 0, visible: true });
    Tween.removeTweens(this.img_rays);
    Tween.get(this.img_rays, { loop: true }).to({ rotation: 360 }, TURN);
    Tween.get(layer).to({ alpha: 1 }, 500);
    await pause(700);
    Utils.SoundManager.playSound('sound_chouka_wuxingka_mp3');
    ShakeUtils.shakeObj(layer, 1.21, 60, 7);
    // It flashes up in the midst of the light that turns behind the hero.
    const { x, y } = this.img_rays;
    void Utils.DragonBoneTools.playOnce({ parent: layer, x, y, effectName: 'common_kapianfanzhuan' });
    await pause(1210);
    ShakeUtils.shakeObj(layer, 0.2, 60, 30);
    await pause(CARD_TURN - 1910);
    Tween.get(card).to({ alpha: 1, scaleX: 1 }, 210);
    await pause(210);
    const tapped = new Promise<void>(resolve => (this.#closeCard = resolve));
    await Promise.race([tapped, pause(CARD_TIME - (CARD_TURN + 210 - 700))]);
    this.#closeCard = undefined;
    Tween.get(layer).to({ alpha: 0 }, 200);
    await pause(200);
    layer.visible = false;
  }
}
