import { notify } from '../app/AppFacade.ts';
import { BaseMediator } from '../app/BaseMediator.ts';
import { CN } from '../app/CN.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { history } from '../app/history.ts';
import { MainJumpConfig, ModuleStyle } from '../app/MainJumpConfig.ts';
import { NoticeManager } from '../app/NoticeManager.ts';
import { NT } from '../app/NT.ts';
import { PopUpManager } from '../app/PopUpManager.ts';
import { pushGroup } from '../app/pushGroup.ts';
import { tell } from '../app/tell.ts';
import { Utils } from '../app/Utils.ts';
import { EGuildUpdateType } from '../data/enums/guild.ts';
import { MODULE } from '../data/enums/MODULE.ts';
import { ShopType } from '../data/enums/shop.ts';
import { GuildApplyListView } from './hall/GuildApplyListView.ts';
import { GuildManagerView } from './hall/GuildManagerView.ts';
import { GuildMapView } from './home/GuildMapView.ts';
import { guildFeature } from './guildFeature.ts';
import { GuildCreateOrApplyView } from './joining/GuildCreateOrApplyView.ts';
import { GuildInfoPanel } from './joining/GuildInfoPanel.ts';
import { GuildSelfApplyListView } from './joining/GuildSelfApplyListView.ts';

const fetch: Record<number, () => Promise<unknown>> = {
  [EGuildUpdateType.Base]: () => GameMVC.guildPy.getPlayerGuildReq(),
  [EGuildUpdateType.Member]: () => GameMVC.guildPy.getMemberListReq(),
  [EGuildUpdateType.Apply]: () => GameMVC.guildPy.getApplyListReq(),
};

export const GuildProcessor = pushGroup({
  'guild.GuildUpdateP': ({ updateType = 0 }) => void fetch[updateType]?.(),
});

/** Other ways than the guild's grounds lead there, too. */
const CONTESTS = [MODULE.GuildBoss, MODULE.TribeBattle].map(String);

const MAIN_TABS = ['CITY', 'HERO', 'GUAJI', 'BACKPACK'];

/** While guilds are closed, the main screen marks the tab again from which the player came. */
function isOpen(): boolean {
  if (Utils.UnlockMgr.checkPass(MODULE.Guild).allow) return true;
  const tab = history.lastEvents.findLast(key => MAIN_TABS.includes(key));
  if (tab) notify(CN.MAIN_CHANGE_BTN, tab);
  return false;
}

/** Guilds: finding or founding one, and its home. */
export class GuildMediator extends BaseMediator {
  static readonly N = 'GuildMediator';
  static readonly SV = {
    MAIN_MAP: 1,
    CREATE_OR_APPLY: 2,
    MANAGER_VIEW: 3,
    HAS_APPLY_VIEW: 5,
    GUILD_APPLY_VIEW: 6,
    INFO: 12,
  } as const;
  static readonly VIEWS = {
    MAIN_MAP: GuildMapView,
    CREATE_OR_APPLY: GuildCreateOrApplyView,
    MANAGER_VIEW: GuildManagerView,
    HAS_APPLY_VIEW: GuildSelfApplyListView,
    GUILD_APPLY_VIEW: GuildApplyListView,
    INFO: GuildInfoPanel,
  };

  override readonly interests = {
    [CN.GUILD_GUILD_RANKED_LIST_UPDATE]: () => this.updateView(GuildMediator.SV.CREATE_OR_APPLY),
    [CN.GUILD_GUILD_APPLY_LIST_UPDATE]: () => this.updateView(GuildMediator.SV.GUILD_APPLY_VIEW),
    [CN.GUILD_GUILD_MEMBER_LIST_UPDATE]: () => this.updateView(GuildMediator.SV.MANAGER_VIEW),
    [CN.GUILD_INFO_UPDATE]: () => this.#follow(),
    // All that a guild does follows from this news; the login brings them, too.
    [CN.GENERAL_PASS_DAY]: () => void GameMVC.guildPy.getPlayerGuildReq(),
  };

  constructor() {
    super(GuildMediator.N);
    NoticeManager.setChildType(NT.GUILD_MANAGER, [NT.GUILD_SIGNIN, NT.GUILD_APPLY]);
    MainJumpConfig.register({
      GUILD: {
        moduleStyle: ModuleStyle.GUILD,
        isOpen,
        clickFunc: () => {
          if (GameMVC.guildPy.isInGuild()) this.showSubView(GuildMediator.SV.MAIN_MAP);
          else MainJumpConfig.jumpTo('GUILD_CREATE');
          notify(CN.MAIN_CHANGE_BTN, 'GUILD');
        },
      },
      GUILD_CREATE: {
        moduleStyle: ModuleStyle.BACKPACK,
        clickFunc: () => {
          // Whoever comes back to it may have been let in meanwhile.
          if (GameMVC.guildPy.isInGuild()) return void MainJumpConfig.jumpTo('GUILD');
          this.showSubView(GuildMediator.SV.CREATE_OR_APPLY);
          notify(CN.MAIN_CHANGE_BTN, 'GUILD');
        },
      },
      [MODULE.Guild]: { clickFunc: () => MainJumpConfig.jumpTo('GUILD') },
      [MODULE.GuildShop]: guildFeature(() =>
        notify(CN.SHOP_OPEN_BY_TYPE, { shopType: ShopType.ShopTypeGuild }),
      ),
    });
  }

  /** Who got into a guild goes home; who lost theirs looks for another. */
  #follow(): void {
    const { SV } = GuildMediator;
    const isShown = (id: number) => Boolean(this.getSubView(id)?.stage);
    const isIn = GameMVC.guildPy.isInGuild();
    if (isIn && isShown(SV.CREATE_OR_APPLY)) {
      MainJumpConfig.jumpTo('GUILD');
      PopUpManager.closeAll();
    }
    if (isIn) {
      this.updateView(SV.MANAGER_VIEW);
      this.updateView(SV.MAIN_MAP);
    } else if (isShown(SV.MAIN_MAP) || CONTESTS.includes(history.current() ?? '')) {
      tell('你已经不在公会了');
      MainJumpConfig.jumpTo('GUILD_CREATE');
      PopUpManager.closeAll();
    }
  }
}
