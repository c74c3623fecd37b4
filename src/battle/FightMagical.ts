import { notify } from '../app/AppFacade.ts';
import { CN } from '../app/CN.ts';
import { ResourceUtils } from '../app/ResourceUtils.ts';
import { Config } from '../data/Config.ts';
import { GlowFilter } from '../engine/display/filters.ts';
import { Group } from '../engine/display/Group.ts';
import { Ev } from '../engine/events.ts';
import { Tween } from '../engine/tween.ts';
import { Image } from '../engine/ui/Image.ts';
import type { battleDef } from '../gen/messages.ts';
import { field, speed, type Point } from './field.ts';
import { homeOf } from './FightModel.ts';
import { FightTools } from './FightTools.ts';
import { displayOf } from './skills/display.ts';
import { playAt } from './skills/effects.ts';
import type { FightObject } from './skills/FightObject.ts';

/** The light in which it appears, before it and behind it. */
export const ENTRANCE = ['common_shenqichuxian_1', 'common_shenqichuxian_2'] as const;
const FALLBACK = 'shenbing_img_wuqi01';
const FALLBACK_SKILL = 'common_skill_gong_1';
const [ENTER, LEAVE] = [700, 250];
const SHAKE = 5;
const SIZE = 180;

/** A team's magical weapon: it is seen only while it strikes. */
export class FightMagical extends Group implements FightObject {
  readonly isFightMagical = true;
  readonly side: 1 | -1;
  readonly home: Point;
  readonly reach = 0;
  readonly allAttkDelay = 0;
  readonly flyBackDelay = 600;
  readonly modelScale = 1;
  isComboing = false;
  readonly #image = new Image();

  constructor(
    readonly entity: battleDef.SMagicalEntity,
    readonly camp: number,
    /** The battle screen shows the anger of the player's own. */
    private readonly isOwn: boolean,
  ) {
    super();
    this.side = camp === 2 ? -1 : 1;
    this.home = homeOf(entity.entityId ?? 0, camp);
    Object.assign(this, this.home, { visible: false });
    // It hovers over its place, and shines to be seen on any ground.
    Object.assign(this.#image, { width: SIZE, height: SIZE, x: -SIZE / 2, y: -SIZE });
    this.#image.source = ResourceUtils.png(this.modelName);
    this.#image.filters = [new GlowFilter(0xb5541c, 1, 14, 14, 3)];
    this.add(this.#image);
  }

  get modelName(): string {
    return Config.allMagicalConfig()[this.entity.code ?? 0]?.model || FALLBACK;
  }

  place(): Point {
    return { x: this.x, y: this.y - SIZE / 2 };
  }

  // Nobody hurts it, and it has only one action.
  playAction(): void {}
  updataSpeed(): void {}
  popSth(): void {}
  onAttackFrame(): void {}
  handleDead(): void {}
  goHome(): void {}

  async appear(): Promise<void> {}

  pushCurOnAttackFrame(result: battleDef.SBattleRes): void {
    this.updateEntity(result);
  }

  handleSeqBattleRes(result: battleDef.SBattleRes): void {
    this.updateEntity(result);
  }

  setZOrder(inFront: boolean): void {
    if (inFront) this.parent?.setIndex(this, -1);
  }

  updateEntity({ anger }: { anger?: number | undefined }): void {
    if (anger === undefined) return;
    this.entity.anger = anger;
    if (this.isOwn) notify(CN.FIGHT_FIGHT_UPDATE_UI, { anger });
  }

  async releaseSkill(skillId: number, targets: readonly FightObject[], landed: () => void): Promise<void> {
    await this.#enter();
    const skill = displayOf(skillId, 0, FALLBACK_SKILL) ?? { attackFrameDelay: 1000 };
    // It goes when its light has arrived.
    await FightTools.handleSkill(this, targets, skill, () => {
      landed();
      this.#dismiss();
    });
  }

  async #enter(): Promise<void> {
    const { width, height } = field.gp_battle;
    const middle = { x: width / 2, y: height / 2 };
    const [above, below] = ENTRANCE;
    void playAt({ src: [above] }, middle, this.side);
    void playAt({ src: [below], z: field.gp_battle.indexOf(this) }, middle, this.side);
    Object.assign(this, { visible: true, alpha: 1, x: this.side > 0 ? 0 : width, y: this.home.y });
    this.setZOrder(true);
    await new Promise<void>(resolve => {
      Tween.get(this as Group)
        .to({ x: this.home.x }, ENTER, 'bounceOut')
        .call(resolve);
      this.once(Ev.REMOVED, () => resolve());
    });
    notify(CN.FIGHT_PZ, { pz: SHAKE });
  }

  #dismiss(): void {
    Tween.get(this as Group)
      .to({ alpha: 0 }, LEAVE / speed(), 'circOut')
      .call(() => Object.assign(this, { visible: false, alpha: 1 }));
  }
}
