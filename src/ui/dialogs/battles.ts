import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { ask } from '../../app/messages.ts';
import { tell } from '../../app/tell.ts';
import type { Group } from '../../engine/display/Group.ts';
import { readRecord } from '../../engine/json.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Label } from '../../engine/text/Label.ts';
import { Tween } from '../../engine/tween.ts';
import { Component } from '../../engine/ui/Component.ts';
import type { Scroller } from '../../engine/ui/Scroller.ts';
import type { gameDef, manor } from '../../gen/messages.ts';
import { PlayerHeadFactory, type HeadRecord } from '../heads/heads.ts';
import { showRewards } from '../items/rewards.ts';
import { CommonFightCapItem } from '../money/costs.ts';

const WON = 1;
const SETTLE = 100;
const SCROLL = 250;

const resultImage = (won: boolean) => (won ? 'yxdyz_img_shengli_png' : 'yxdyz_img_zhanban_png');

type Card = HeadRecord & { name?: string; fightCap?: number };

/** Head, name and fight power of one side. */
function sideCard(parent: Group, info: Card, mirrored: boolean): void {
  const [near, far] = mirrored ? (['right', 'left'] as const) : (['left', 'right'] as const);
  const head = PlayerHeadFactory.create({ vo: info });
  parent.add(Object.assign(head, { scaleX: 0.8, scaleY: 0.8, [near]: 0, top: 0 }));
  const name = Object.assign(new Label(), {
    text: info.name,
    size: 22,
    bold: true,
    [near]: 92,
    top: 4,
    maxWidth: 180,
    fit: true,
  });
  parent.add(name);
  const power = Object.assign(new CommonFightCapItem(info.fightCap ?? 0), { state: 'paper' });
  parent.add(Object.assign(power, { scaleX: 0.7, scaleY: 0.7, [near]: 92, [far]: undefined, top: 42 }));
}

/** One fight of a mop-up. */
class MopUpItem extends skinned('MopUpItemSkin', Component) {
  constructor({ result, baseInfo = {}, rewardShow }: gameDef.MopUpRecord, tips: string) {
    super();
    this.createParts();
    this.lb_tips.text = tips;
    this.img_result.source = resultImage(result === WON);
    sideCard(this.gp_self, GameMVC.playerPy.playerInfoVO, false);
    sideCard(this.gp_enemy, baseInfo, true);
    this.gp_rewards.isPresent = rewardShow.length > 0;
    showRewards(this.gp_rewardsItem, rewardShow, 0.84);
  }
}

interface MopUpParams {
  pb1: string;
  pb2: string;
  params?: object;
  /** None: as long as the player wins. */
  mopUpTimes?: number;
  /** Gets each reply once; true asks for the next. */
  cb?: (reply: any) => unknown;
  tipsFunc: (row: number) => string;
}

/**
 * Shows a new row and scrolls down to it. The pauses hang on the row, since tweens of the panel end when it opens, and
 * those of the list when a finger scrolls it.
 */
function appendRow(
  panel: BasePanel,
  rows: Group,
  scroller: Scroller,
  row: Component,
  then: () => void,
): void {
  rows.add(row);
  Tween.get(row)
    .wait(SETTLE)
    .call(() => {
      scroller.validateNow();
      Tween.get(scroller.viewport!).to({ scrollY: scroller.maxScrollY }, SCROLL);
    })
    .wait(2 * SCROLL)
    .call(() => panel.stage && then());
}

/** Fights one after the other without showing them. */
export class CommonMopUpPanel extends skinned('CommonMopUpPanelSkin', BasePanel)<MopUpParams> {
  #params!: MopUpParams;
  #queue: gameDef.MopUpRecord[] = [];
  #rows = 0;
  #left = Infinity;
  #held: any;
  #lastWon = false;
  override updateView(params: MopUpParams): void {
    super.updateView();
    this.#params = params;
    this.#left = params.mopUpTimes ?? Infinity;
    void this.pullMopUpResult();
  }

  async pullMopUpResult(): Promise<void> {
    this.#held = undefined;
    const { pb1, pb2, params = {} } = this.#params;
    const reply: any = await ask(pb1 as never, pb2 as never, params as never);
    // Whoever has closed the panel meanwhile still gets what was won.
    if (!this.stage) return void (reply && this.#params.cb?.(reply));
    this.#held = reply;
    // Without records the next reply would be the same for ever.
    if (!reply?.records?.length) return;
    this.#left--;
    this.#queue.push(...reply.records);
    this.startRolling();
  }

  startRolling(): void {
    const record = this.#queue.shift();
    if (!record) return this.#done();
    this.#lastWon = record.result === WON;
    const row = new MopUpItem(record, this.#params.tipsFunc(++this.#rows));
    appendRow(this, this.gp_rows, this.sl_rows, row, () => this.startRolling());
  }

  override perClose(): void {
    if (this.#held) this.#params.cb?.(this.#held);
    this.#held = undefined;
  }

  #done(): void {
    if (this.#left <= 0 || !this.#lastWon) return;
    const { cb } = this.#params;
    const reply = this.#held;
    this.#held = undefined;
    if (!cb || cb(reply)) void this.pullMopUpResult();
  }
}

/** One battle of a row of them, with what it cost both sides. */
class BattleItem extends skinned('BattleItemSkin', Component) {
  constructor(record: manor.BattleRecordEntityInfo, tips: string) {
    super();
    this.createParts();
    this.lb_tips.text = tips;
    this.img_result.source = resultImage(record.win === WON);
    this.btn_review.onTap(() => GameMVC.fightPy.BattlePlayBack(record.uuid ?? ''));
    const { attackEntity, defenceEntity, battleRecord } = record;
    for (const [entity, scores, head, name, power, blood, score] of [
      [
        attackEntity,
        battleRecord?.keyStr,
        this.gp_avatar_self,
        this.lb_name_self,
        this.power_self,
        this.lb_blood_self,
        this.lb_score_self,
      ],
      [
        defenceEntity,
        battleRecord?.tKeyStr,
        this.gp_avatar_oppo,
        this.lb_name_oppo,
        this.power_oppo,
        this.lb_blood_oppo,
        this.lb_score_oppo,
      ],
    ] as const) {
      head.add(
        Object.assign(PlayerHeadFactory.create({ vo: entity?.baseInfo }), { scaleX: 0.8, scaleY: 0.8 }),
      );
      name.text = entity?.baseInfo?.name;
      power.update(entity?.baseInfo?.fightCap, power === this.power_oppo);
      blood.text = `-${entity?.decreaseBlood ?? 0}(剩余${entity?.blood ?? 0})`;
      const { oldIntegral = 0, newIntegral = 0 } = readRecord(scores);
      const change = newIntegral - oldIntegral;
      score.text = scores ? `${change < 0 ? '' : '+'}${change}(${newIntegral})` : '';
    }
  }
}

/** Results that have arrived and were not shown yet. */
export const battleResultCache: manor.BattleRecordEntityInfo[] = [];

/** Battles that the server fights one after the other, until one side can't go on. */
export class CommonContinuousBattlePanel extends skinned('CommonContinuousBattlePanelSkin', BasePanel)<{
  tipsFunc?: (row: number) => string;
}> {
  #tipsFunc = (row: number) => `第${row}场`;
  #rows = 0;
  #rolling = false;
  #over = false;

  protected override childrenCreated(): void {
    this.gp_touchFeild.onTap(() => (this.#over ? this.hide() : tell('请等待战斗结束')));
  }

  override updateView({ tipsFunc }: { tipsFunc?: (row: number) => string } = {}): void {
    super.updateView();
    this.#tipsFunc = tipsFunc ?? this.#tipsFunc;
    this.#roll();
  }

  #roll(): void {
    const record = this.#rolling ? undefined : battleResultCache.shift();
    if (!record) return;
    this.#rolling = true;
    const row = new BattleItem(record, this.#tipsFunc(++this.#rows));
    appendRow(this, this.gp_rows, this.sl_rows, row, () => {
      this.#rolling = false;
      this.#over = !record.attackEntity?.blood || !record.defenceEntity?.blood;
      if (this.#over) tell('战斗结束');
      else this.#roll();
    });
  }
}
