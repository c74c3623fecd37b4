import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { isXYX, Utils } from '../../app/Utils.ts';
import { Config, constant } from '../../data/Config.ts';
import { EEntityType, EPropType } from '../../data/enums/economy.ts';
import { SWITCH } from '../../data/enums/SWITCH.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';

interface Choice {
  code: number;
  avatar: string;
  /** Frames only. */
  frame?: string;
  /** Kind of thing that the picture comes from; 0 is the platform. */
  type: number;
  /** When the player got it. */
  dt: number;
  initStar?: number;
  subType: 1 | 2 | 3;
  chosen: boolean;
}

const PLATFORM = 0;
const NEWEST = 1e16;

/** The newest first; of equal pictures the oldest stays. */
function arrange(choices: readonly Choice[]): Choice[] {
  const seen = new Set<string>();
  return [...choices]
    .sort((a, b) => a.dt - b.dt || a.code - b.code)
    .filter(({ avatar }) => !seen.has(avatar) && seen.add(avatar))
    .reverse();
}

function heroChoices(): Choice[] {
  const { avatar: own } = GameMVC.playerPy.playerInfoVO;
  const heroes = [...GameMVC.heroPy.heroHistoryInfo.values()].flatMap(({ code = 0, dt = 0 }: any) => {
    const row = Config.allHeroConfig()[code];
    return row ? [{ code, dt, avatar: row.avatar, initStar: row.initStar }] : [];
  });
  const skins = [...GameMVC.heroThingPy.dermaiHostory.values()].flatMap(({ code = 0, dt = 0 }) => {
    const row = Config.getHeroDermaConfig()[code];
    return row ? [{ code, dt, avatar: row.avatar }] : [];
  });
  return [...heroes, ...skins].map(entry => ({
    ...entry,
    type: EEntityType.EEntityTypeHero,
    subType: 1,
    chosen: entry.avatar === own,
  }));
}

function itemChoices(kind: number): { code: number; icon: string; dt: number }[] {
  const { backpackPy } = GameMVC;
  return backpackPy.getItemsBySubType(kind).map(code => ({
    code,
    icon: Config.itemConfig()[code]?.icon ?? '',
    dt: backpackPy.AllItemInfo.get(code)?.values().next().value?.dt ?? 0,
  }));
}

function specialChoices(platformPicture: string): Choice[] {
  const { avatar: own } = GameMVC.playerPy.playerInfoVO;
  const items = itemChoices(EPropType.EPropTypeAvatar).map(({ code, icon, dt }) => ({
    code,
    dt,
    avatar: icon,
    type: EEntityType.EEntityTypeItem as number,
  }));
  const platform = platformPicture ? [{ code: 0, dt: 0, avatar: platformPicture, type: PLATFORM }] : [];
  return [...items, ...platform].map(entry => ({ ...entry, subType: 2, chosen: entry.avatar === own }));
}

function frameChoices(): Choice[] {
  const { frame: own } = GameMVC.playerPy.playerInfoVO;
  const frames = itemChoices(EPropType.EPropTypeFrame).map(({ code, icon, dt }) => ({
    code,
    dt,
    avatar: icon,
    frame: icon,
    chosen: icon === own,
  }));
  const plain = constant('DefaultFrame')?.[0] ?? '';
  return [...frames, { code: 0, dt: NEWEST, avatar: '', frame: plain, chosen: !own }].map(entry => ({
    ...entry,
    type: EEntityType.EEntityTypeItem,
    subType: 3,
  }));
}

class AvatarItem extends skinned('AvatarItemSkin', ItemRenderer) {
  protected override dataChanged(): void {
    const { frame, avatar, subType, initStar, chosen } = this.data as Choice;
    // A frame is chosen for one's own portrait.
    const own = GameMVC.playerPy.playerInfoVO.avatar;
    const vo = subType === 3 ? { frame, avatar: own } : { frame, avatar, subType, initStar: initStar! };
    this.head.updateData({ vo, effect: true });
    this.img_chosen.visible = chosen;
  }
}

/** Portraits and frames that the player has earned. */
export class ModifyAvatar extends skinned('ModifyAvatarSkin', BasePanel) {
  #tab = 0;
  #platformPicture = '';

  protected override childrenCreated(): void {
    this.list_avatar.onItemTap((choice: Choice) => {
      const { playerPy } = GameMVC;
      if (choice.subType === 3) void playerPy.changeFrame(choice.code);
      else void playerPy.changeAvatar({ type: choice.type, code: choice.code, avatar: choice.avatar });
      this.hide();
    });
    this.tabbar.dataProvider = ['英雄', '特殊', '头像框'];
    this.tabbar.onItemTap((_tab, index) => this.#show(index));
    this.#show(0);
  }

  #show(tab: number): void {
    this.#tab = tab;
    const choices = [heroChoices, () => specialChoices(this.#platformPicture), frameChoices][tab]!();
    this.list_avatar.show(AvatarItem, arrange(choices));
    this.lb_empty.visible = !choices.length;
    if (tab === 1 && !this.#platformPicture && Utils.SDKMgr.getPerformConfig(SWITCH.SwitchAvatar) && isXYX())
      this.#askPlatform();
  }

  #askPlatform(): void {
    const cb = ({ avatarUrl = '' }: { avatarUrl?: string } = {}) => {
      this.#platformPicture = avatarUrl;
      if (avatarUrl && this.stage && this.#tab === 1) this.#show(1);
    };
    MainJumpConfig.jumpTo('XYX_USERINFO', false, { cb });
  }
}
