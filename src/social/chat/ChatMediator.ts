import { facade, notify } from '../../app/AppFacade.ts';
import { BaseMediator } from '../../app/BaseMediator.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { pushGroup } from '../../app/pushGroup.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { EChatChannelType, PushRewardSource } from '../../data/enums/social.ts';
import type { gameDef } from '../../gen/messages.ts';
import { TAB_VIEW } from '../friends/FriendPy.ts';
import { ChatMain } from './ChatMain.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import type { ChatMessage } from './messages.ts';

const shownRewards: readonly number[] = [PushRewardSource.Redeem, PushRewardSource.RiskEvent];

export const MainProcessor = pushGroup({
  'test.CommonR': ({ key, code = 0, num = 0, clientReward, playerMoney }) => {
    const { backpackPy, playerPy, guildPy } = GameMVC;
    tell('修改成功');
    if (key === 'test.addItemR') {
      const rewards = [{ type: EEntityType.EEntityTypeItem, code, num }];
      if (num) backpackPy.handleClientRewardCore({ rewards } as gameDef.SClientReward);
    } else if (key === 'test.addMoneyR') {
      playerPy.playerInfoVO.updateMoney(playerMoney);
      notify(CN.PLAYER_INFO_UPDATE);
    } else {
      backpackPy.handleClientRewardCore(clientReward);
      if (key === 'test.AddVestageItemR') return facade().updateView('DungeonMed', 'MAP');
      void playerPy.GetPlayerInfo();
      void guildPy.getPlayerGuildReq();
    }
  },
  'chat.NewMessageP': ({ message }) => GameMVC.mainPy.newMessage(message),
  'coordinate.CoordinateInfoP': ({ type = 0, infos }) => GameMVC.mainPy.updateCoordinate(type, infos),
  'playerInfo.PushRewardP': ({ rewardSource = 0, clientReward }) => {
    if (shownRewards.includes(rewardSource)) GameMVC.backpackPy.handleClientReward(clientReward);
  },
  'unlock.UnlockRewardInfoP': ({ info }) => {
    for (const { clientReward } of info ?? []) GameMVC.backpackPy.handleClientRewardCore(clientReward);
  },
  'chat.DeleteChatMsgP': ({ msgIds }) => GameMVC.mainPy.deleteMessages(msgIds ?? []),
  'chat.ServerBlackListP': ({ playerIdList }) => {
    GameMVC.mainPy.serverBlackList = playerIdList ?? [];
  },
});

/** The chat window, and what a new message does elsewhere. */
export class ChatMediator extends BaseMediator {
  static readonly N = 'ChatMediator';
  static readonly SV = { CHAT: 1 } as const;
  static readonly VIEWS = {
    CHAT: ChatMain,
  };

  override readonly interests = {
    [CN.LOGIN_FINAL_DONE]: () => {
      GameMVC.mainPy.getAllChatList();
      void GameMVC.mainPy.getServerBlackList();
    },
    [CN.GUILD_INFO_UPDATE]: () => GameMVC.mainPy.followGuild(),
    [CN.GUILD_FIRST_INFO_UPDATE]: () => GameMVC.mainPy.followGuild(),
    [CN.FRIEND_LIST_UPDATE]: ({ updateIndex }: { updateIndex: number }) => {
      if (updateIndex === TAB_VIEW.BLACKLIST) GameMVC.mainPy.followBlacklist();
    },
    [CN.MAIN_CHAT_UPDATE]: (message?: ChatMessage) => {
      if (message) this.#tell(message);
      else this.#window?.redraw();
      GameMVC.mainMed?.handleBanner();
    },
    [CN.MAIN_CHAT_PRIVATEPLAYER_UPDATE]: () => this.#window?.updatePrivateChatPlayer(),
    [CN.MAIN_CHAT_TASK_STEP]: (left: number) => this.#window?.updateInterval(left),
  };

  constructor() {
    super(ChatMediator.N);
    MainJumpConfig.registerViews(MODULE.Chat, ChatMediator, 'CHAT');
  }

  get isOpen(): boolean {
    return Boolean(this.#window);
  }

  get #window(): ChatMain | undefined {
    return this.createdView(ChatMediator.SV.CHAT);
  }

  #tell(message: ChatMessage): void {
    const { fromPlayer, channelType } = message;
    const window = this.#window;
    if (window) window.insertItem(message);
    else if (
      channelType === EChatChannelType.EChatChannelTypePrivate &&
      !GameMVC.loginPy.isSelf(fromPlayer?.playerId)
    )
      Utils.MsgUtils.addPrivateChatPopUp(fromPlayer as never);
  }
}
