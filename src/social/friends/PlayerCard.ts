/*
 * Shows another player's public data and lets the viewer befriend, message or blacklist them.
 * updateView keeps the id, sets the buttons from the friend lists and asks the server; the answer
 * goes to #fill, which keeps the player and draws texts and team places. The button handlers read
 * that kept player, so a tap before the first answer does nothing.
 */
import { confirm } from '../../app/confirm.ts';
import { tell } from '../../app/tell.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { ask } from '../../app/messages.ts';
import { MathUtils } from '../../app/numbers.ts';
import { Utils } from '../../app/Utils.ts';
import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { EChatChannelType } from '../../data/enums/social.ts';
import { UnlockType } from '../../data/enums/unlock.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import type { gameDef, playerInfo } from '../../gen/messages.ts';
import { TeamSlot } from '../../ui/teams/TeamSlot.ts';

export interface PlayerCardParams {
  playerId?: number;
  /** The team that the player keeps for a mode of several teams. */
  moduleId?: number;
  entityIndex?: number;
  /** "rankingType" and the kind of list in which the player stands. */
  source?: string;
  hideId?: boolean;
}

/**
 * The position here is also the index into heroList, so the first module's unlock condition
 * governs the place of the first hero.
 */
const slots = [MODULE.Team, MODULE.Team2, MODULE.Team3, MODULE.Team4, MODULE.Team5, MODULE.Team6];
/** Lists of players from several servers. */
const crossServer = [9, 26].map(type => `rankingType${type}`);

/** Places open with the level of the player who is looked at. */
function openness(module: number, level: number) {
  // A condition holds its type first and the needed amount second. If level 30 is needed, a player
  // of level 20 gets allow false and requestLevel 30, while exactly 30 opens the place. A
  // condition of another type leaves it open.
  const [type, needed = 0] = readCell(Config.unlockConfig(module)?.condition);
  return { allow: type !== UnlockType.Level || level >= needed, ext: { requestLevel: needed } };
}

const heroItem = (hero: gameDef.Hero) => {
  // The lookup is skipped for a missing or zero dermaCode; without an avatar the effect is off as
  // well.
  const avatar = hero.dermaCode ? Config.getHeroDermaConfig()[hero.dermaCode]?.avatar : undefined;
  return {
    type: EEntityType.EEntityTypeHero,
    code: hero.code,
    vo: hero,
    avatar,
    effect: Boolean(avatar),
  };
};

/** Another player: who they are, and what can be done with them. */
export class PlayerCard extends skinned('PlayerCardSkin', BasePanel)<PlayerCardParams> {
  #playerId = 0;
  #player: playerInfo.PublicPlayerInfo | undefined;
  #source = '';

  protected override childrenCreated(): void {
    if (!Utils.UnlockMgr.isUnlocked(MODULE.ChatPrivate)) this.btn_chat.removeSelf();
    // Reads #player at the tap, not at the binding, because the handlers are bound before any
    // answer has come.
    const withPlayer = (act: (player: gameDef.BaseInfo) => unknown) => () => {
      const player = this.#player?.baseInfo;
      if (player) act(player);
    };
    this.btn_add.onTap(withPlayer(({ playerId: friendId = 0 }) => this.#befriend(friendId)));
    this.btn_chat.onTap(withPlayer(player => this.#chat(player)));
    this.btn_addBlackList.onTap(withPlayer(player => this.#silence(player)));
  }

  override updateView({ playerId, moduleId, entityIndex, source, hideId }: PlayerCardParams = {}): void {
    super.updateView();
    // Kept because #chat runs long after this call and needs to know the list from which the card
    // was opened.
    this.#source = source ?? '';
    this.lb_id.visible = !hideId;
    if (!playerId) return;
    // Must be set before updateButtons, which looks up this id. The buttons are then right even
    // before the answer comes.
    this.#playerId = playerId;
    this.updateButtons();
    const reply =
      moduleId && entityIndex
        ? ask('playerInfo', 'GetMultiTeamPublicPlayer', { tPlayerId: playerId, moduleId, entityIndex })
        : ask('playerInfo', 'GetPublicPlayer', { playerId });
    // The card may be closed before the answer comes, and then it has no stage and must not be
    // drawn. An answer without a player leaves the card as it was.
    void reply.then(found => this.stage && found?.publicPlayer && this.#fill(found.publicPlayer));
  }

  /** They say what a tap does: whoever was asked may become a friend at any time. */
  updateButtons(): void {
    const { friendPy } = GameMVC;
    this.btn_add.label = friendPy.friendList.has(this.#playerId) ? '删除好友' : '加好友';
    this.btn_addBlackList.isPresent = !friendPy.isInBlacklist(this.#playerId);
  }

  #fill(player: playerInfo.PublicPlayerInfo): void {
    this.#player = player;
    const { baseInfo, heroList = [], petList = [] } = player;
    const { playerId = 0, level = 1, guild } = baseInfo ?? ({} as gameDef.BaseInfo);
    this.head.updateData({ vo: baseInfo });
    this.lb_name.text = baseInfo?.name;
    this.lb_power.text = MathUtils.formatNumStyle2(baseInfo?.fightCap ?? 0);
    this.lb_id.text = `ID：${playerId}`;
    this.lb_guild.text = `公会：${(guild as { name?: string } | undefined)?.name || '暂未加入公会'}`;
    // The card can be filled more than once, so the places of the last player must go before new
    // ones are added.
    this.gp_team.removeAll();
    // Goes through the modules, not the heroes, so that a place without a hero is drawn too and
    // can show the level it needs.
    slots.forEach((module, index) => {
      const hero = heroList[index];
      this.gp_team.add(new TeamSlot(hero && heroItem(hero), openness(module, level)));
    });
    // Just the first pet gets a place, and that place needs no level.
    const [pet] = petList;
    const petItem = pet && { type: EEntityType.EEntityTypePet, code: pet.code, vo: pet };
    this.gp_team.add(new TeamSlot(petItem, { allow: true, ext: undefined }));
  }

  /**
   * Decides by the friend list at the moment of the tap. Whoever is in it is deleted and the card
   * closes; for anyone else a request goes out and the card stays open. The label matches this
   * only if updateButtons runs after a change of the list.
   */
  #befriend(friendId: number): Promise<void> | void {
    const { friendPy } = GameMVC;
    if (!friendPy.friendList.has(friendId)) return friendPy.addFriend({ friendId });
    void friendPy.delFriend({ friendId });
    this.hide();
  }

  #chat({ playerId = 0, serverId = 0 }: gameDef.BaseInfo): void {
    const { playerPy, loginPy, friendPy, mainPy } = GameMVC;
    // Both must hold: another server and a cross-server list. A player of another server reached
    // from 'rankingType9' is refused here, but from a source outside crossServer goes on to the
    // next check.
    if (!playerPy.isInSameServer(serverId) && crossServer.includes(this.#source)) return tell('无法跨服聊天');
    if (loginPy.isSelf(playerId)) return tell('不能与自己聊天');
    if (friendPy.isInBlacklist(playerId)) return tell('对方在黑名单中');
    // Not awaited, so the chat view opens without waiting for this to finish.
    void mainPy?.addPrivatePlayer(playerId);
    const NextChannelType = EChatChannelType.EChatChannelTypePrivate;
    facade().showSubView('ChatMediator', 'CHAT', { NextChannelType, playerId });
    this.hide();
  }

  #silence({ playerId = 0, name }: gameDef.BaseInfo): void {
    const { friendPy } = GameMVC;
    // The list is checked again here because the player may have been added since the button was
    // last updated.
    if (friendPy.isInBlacklist(playerId)) return tell('该玩家已被加入黑名单');
    confirm(`是否要将${name}拉入黑名单？\n  拉黑后，将无法接收对方信息。`, () =>
      friendPy.JoinBlackList(playerId),
    );
  }
}
