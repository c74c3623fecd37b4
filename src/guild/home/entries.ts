import { facade } from '../../app/AppFacade.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { NT } from '../../app/NT.ts';
import { Utils } from '../../app/Utils.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { ShopType } from '../../data/enums/shop.ts';
import type { Skins } from '../../engine/skin/skinned.ts';

interface Entry {
  readonly button: Extract<keyof Skins['GuildMapSkin'], `btn_${string}`>;
  /** The building, and how far below the button's middle it stands. */
  readonly effect?: string;
  readonly y?: number;
  readonly notice?: number;
  /** Without it there is no red dot. */
  readonly module?: number;
  readonly open: () => void;
}

const jump = (module: number) => () => void MainJumpConfig.jumpTo(module);

/** Where the buildings of the guild's grounds lead. */
export const entries: readonly Entry[] = [
  {
    button: 'btn_hall',
    effect: 'gonghui_bg_ghdt',
    y: 30,
    notice: NT.GUILD_MANAGER,
    open: () => {
      if (Utils.UnlockMgr.checkPass(MODULE.GuildHall).allow)
        facade().showSubView('GuildMediator', 'MANAGER_VIEW');
    },
  },
  { button: 'btn_skill', effect: 'gonghui_bg_kjzx', y: 95, open: jump(MODULE.GuildSkill) },
  {
    button: 'btn_collect',
    effect: 'gonghui_bg_ghcj',
    y: 70,
    notice: NT.FARM_SELF_ENTRANCE,
    module: MODULE.GuildCollect,
    open: jump(MODULE.TopFarm),
  },
  {
    button: 'btn_shop',
    effect: 'gonghui_bg_ghsd',
    y: 45,
    notice: NT.COMMON_SHOP[ShopType.ShopTypeGuild]!,
    module: MODULE.GuildShop,
    open: jump(MODULE.GuildShop),
  },
  {
    button: 'btn_boss',
    effect: 'gonghui_bg_ghbs',
    y: 40,
    notice: NT.GUILD_BOSS,
    module: MODULE.GuildBoss,
    open: jump(MODULE.GuildBoss),
  },
  {
    button: 'btn_instance',
    effect: 'gonghui_bg_ghfb',
    y: 30,
    notice: NT.GUILD_INSTANCE,
    module: MODULE.GuildTranscript,
    open: jump(MODULE.GuildTranscript),
  },
  {
    button: 'btn_war',
    effect: 'gonghui_bg_ghz',
    notice: NT.GUILD_WAR,
    module: MODULE.GuildWar,
    open: jump(MODULE.GuildWar),
  },
  {
    button: 'btn_tribe',
    notice: NT.GUILD_TRIBE_BATTLE,
    module: MODULE.TribeBattle,
    open: jump(MODULE.TribeBattle),
  },
];
