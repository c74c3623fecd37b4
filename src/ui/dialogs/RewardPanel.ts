import { facade, notify } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { Utils } from '../../app/Utils.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { clock } from '../../engine/clock.ts';
import type { Group } from '../../engine/display/Group.ts';
import { TileLayout } from '../../engine/display/layout.ts';
import { readJson } from '../../engine/json.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Tween } from '../../engine/tween.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { toneOnInk } from '../../data/display/colors.ts';
import { BaseItemFactory, type ItemParams } from '../items/BaseItem.ts';

const E = EEntityType;

export const REWARD_TYPE = {
  REWARD: { type: 1, title: 'hdwp_txt_huodewupin_png' },
  OBTAIN: { type: 2, title: 'hdwp_txt_wupinyulan_png' },
} as const;

/** The lists of a reward that are shown, in this order. */
const lists = ['rewards', 'heros', 'heroEquips', 'heroArtifacts', 'pets', 'maps', 'vestageHeros'] as const;

type Entry = { type?: number; code?: number; num?: number; uuid?: string } | readonly number[];
type Rewards = { [List in (typeof lists)[number]]?: readonly Entry[] };

interface RewardParams {
  rewards: Rewards | readonly Entry[] | undefined;
  type?: { type?: number; title?: string } | undefined;
  top_tips?: string;
  bottom_tips?: string;
  lb_top_text?: string;
  /** A button to take the rewards with; a tap anywhere does the same. */
  btnText?: string;
  onCloseCB?: () => void;
  /** True: stays until the player closes it. */
  closeTimer?: boolean;
  /** "Compound" shows equal results as one. */
  action?: string;
}

const OPEN_FOR = 3000;
const GAP = 16;
const ROWS = 4;
/** A few things are shown large. */
const FEW = { most: 8, columns: 4, size: 128 };
const MANY = { columns: 5, size: 100 };
/** Room for the light of rare things within the scroller. */
const GLOW = 24;
/** They pop up one after the other, many of them faster. */
const POP = { after: 300, every: 70, all: 900, takes: 220 };
/** From orange on. */
const RARE = 5;

const normalised = (rewards: RewardParams['rewards'] | undefined): Rewards =>
  Array.isArray(rewards) ? { rewards } : ((rewards ?? {}) as Rewards);

const read = (
  entry: Entry,
): { type: number; code: number; num: number | undefined; uuid?: string | undefined } =>
  Array.isArray(entry)
    ? { type: entry[0]!, code: entry[1]!, num: entry[2] }
    : (({ type = 0, code = 0, num, uuid }) => ({ type, code, num, uuid }))(
        entry as Exclude<Entry, readonly number[]>,
      );

/** What could be had. */
export const previewRewards = (
  rewards: RewardParams['rewards'],
  texts: Pick<RewardParams, 'top_tips' | 'bottom_tips'> = {},
): void =>
  facade().showSubView('CommonMediator', 'REWARD_PANEL', { rewards, type: REWARD_TYPE.OBTAIN, ...texts });

/** Without anything to list the panel doesn't open, and nobody hears of its closing. */
export function isWorthShowing(rewards: RewardParams['rewards'] | undefined): boolean {
  const all = normalised(rewards);
  return lists.some(name => all[name]?.length);
}

/** What an entry of each list looks like as a cell. */
const cells: Record<(typeof lists)[number], (entry: Entry) => ItemParams> = {
  rewards: entry => (({ type, code, num }) => ({ type, code, num }))(read(entry)),
  heros: entry => ({ uuid: read(entry).uuid, type: E.EEntityTypeHero }),
  vestageHeros: entry => ({ uuid: read(entry).uuid, type: E.EEntityTypeVestageHero }),
  heroEquips: entry => ({ type: E.EEntityTypeHeroEquip, code: read(entry).code, num: read(entry).num }),
  heroArtifacts: entry => ({ type: E.EEntityTypeHeroArtifact, code: read(entry).code, num: read(entry).num }),
  maps: entry => ({ uuid: read(entry).uuid, type: E.EEntityTypeMap }),
  pets: entry => ({ uuid: read(entry).uuid, type: E.EEntityTypePet }),
};

const cellsOf = (rewards: Rewards): ItemParams[] =>
  lists.flatMap(name => (rewards[name] ?? []).map(cells[name]));

/**
 * Shows on another panel, somewhat smaller, what this one would list. Servers tell it as lists, as a record of lists or
 * as the text of either. An empty group takes no room.
 */
export function fillRewards(group: Group, rewards: RewardParams['rewards'] | string, scale = 0.8): void {
  group.removeAll();
  for (const cell of cellsOf(normalised(readJson(rewards))))
    group.add(Object.assign(BaseItemFactory.create(cell), { scaleX: scale, scaleY: scale }));
  group.isPresent = group.numChildren > 0;
}

function compounded(rewards: Rewards): ItemParams[] {
  const groups = new Map<number, { num: number; vo: any }>();
  for (const entry of lists.flatMap(name => rewards[name] ?? [])) {
    const { code } = read(entry);
    const group = groups.get(code);
    if (group) group.num++;
    else if (code) groups.set(code, { num: 1, vo: entry });
  }
  return [...groups.values()].map(({ num, vo }) => {
    const { type, code, uuid, num: amount = 1 } = read(vo);
    return type ? { type, code, num: amount * num } : { vo, uuid, num };
  });
}

/** One thing that the player has got; it pops up when its turn comes. */
class RewardCell extends skinned('RewardCellSkin', ItemRenderer)<ItemParams> {
  protected override dataChanged(): void {
    const { baseItem_1: item, img_glow: light } = this;
    item.reset(true);
    item.updateData(this.data);
    const color = item.config?.color ?? 0;
    light.visible = color >= RARE;
    light.tint = toneOnInk(color);
  }

  pop(wait: number): void {
    const { baseItem_1: item, img_glow: light } = this;
    Tween.removeTweens(item);
    Tween.removeTweens(light);
    Object.assign(item, { scaleX: 0.3, scaleY: 0.3, alpha: 0 });
    light.alpha = 0;
    Tween.get(item).wait(wait).to({ scaleX: 1, scaleY: 1, alpha: 1 }, POP.takes, 'backOut');
    Tween.get(light).wait(wait).to({ alpha: 1 }, POP.takes);
  }
}

/** What the player has got, or can get. */
export class CommonRewardPreviewPanel extends skinned(
  'CommonRewardPreviewPanelSkin',
  BasePanel,
)<RewardParams> {
  #closed: (() => void) | undefined;
  #timer: number | undefined;
  #isBurst = false;

  override perShow(params: RewardParams): boolean {
    return isWorthShowing(params?.rewards);
  }

  protected override childrenCreated(): void {
    this.gp_root.onTap(() => this.hide());
  }

  override updateView(params: RewardParams): void {
    super.updateView();
    const kind = params.type?.type ?? REWARD_TYPE.REWARD.type;
    const isGain = kind === REWARD_TYPE.REWARD.type;
    if (isGain) this.#celebrate();
    this.img_ribbon.source = isGain ? 'kit_json.ribbon' : 'kit_json.ribbon_teal';
    this.img_title.source = params.type?.title ?? REWARD_TYPE.REWARD.title;
    for (const name of ['top_tips', 'bottom_tips', 'lb_top_text'] as const) {
      this[name].text = params[name];
      this[name].isPresent = Boolean(params[name]);
    }
    this.btn_take.label = params.btnText ?? '';
    this.btn_take.isPresent = Boolean(params.btnText);
    const replaced = this.#closed;
    this.#closed = params.onCloseCB;
    replaced?.();
    this.#show(this.#cellsOf(params, kind));
    // Not from its making: while the phone lies away nothing is drawn, and nobody would hear of the closing.
    this.#timer ??= this.delay(OPEN_FOR, () => {
      // A finger may be on its way: the ground stays until the panel has faded.
      this._removeActionType = 1;
      this.hide();
    });
    if (params.closeTimer) clock.clearTimeout(this.#timer);
  }

  override perClose(): void {
    clock.clearTimeout(this.#timer);
    const closed = this.#closed;
    this.#closed = undefined;
    closed?.();
    notify(CN.ACTIVITY_SHOW_TRIGGER);
    notify(CN.REWARD_CLOSE);
    notify(CN.SHOW_WECHAT_SHARE, { filter: true });
    notify(CN.NEWBRAVEBOOK_LEVEL_UPDATE);
  }

  #cellsOf(params: RewardParams, kind: number): ItemParams[] {
    const rewards = normalised(params.rewards);
    if (kind === REWARD_TYPE.OBTAIN.type)
      return lists.flatMap(name =>
        (rewards[name] ?? []).map(entry => (({ type, code, num = 1 }) => ({ type, code, num }))(read(entry))),
      );
    if (rewards.vestageHeros?.length) GameMVC.dungeonPy.hasNewHeroGet = true;
    if (params.action === 'Compound') return compounded(rewards);
    return cellsOf(rewards);
  }

  #celebrate(): void {
    Utils.SoundManager.playSound('sound_dianjin_mp3');
    if (this.#isBurst) return;
    this.#isBurst = true;
    const { gp_effect: parent } = this;
    void Utils.DragonBoneTools.playOnce({ effectName: 'common_huodewupin', parent, y: 45, keep: true });
  }

  #show(items: readonly ItemParams[]): void {
    const { columns, size } = items.length <= FEW.most ? FEW : MANY;
    const scale = size / MANY.size;
    const [gap, edge] = [GAP / scale, GLOW / scale];
    const step = MANY.size + gap;
    const rows = Math.min(ROWS, Math.ceil(items.length / columns));
    Object.assign(this.scl, {
      scaleX: scale,
      scaleY: scale,
      width: Math.min(columns, items.length) * step - gap + 2 * edge,
      height: rows * step - gap + 2 * edge,
    });
    this.list_rewards.layout = new TileLayout({
      columns: Math.min(columns, items.length),
      horizontalGap: gap,
      verticalGap: gap,
      horizontalAlign: 'center',
      paddingLeft: edge,
      paddingRight: edge,
      paddingTop: edge,
      paddingBottom: edge,
    });
    this.list_rewards.show(RewardCell, items);
    this.validateNow();
    const every = Math.min(POP.every, POP.all / items.length);
    for (const cell of this.list_rewards.shownCells as RewardCell[])
      cell.pop(POP.after + cell.itemIndex * every);
  }
}
