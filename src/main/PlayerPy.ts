import { BaseProxy } from '../app/BaseProxy.ts';
import { CN } from '../app/CN.ts';
import { fight } from '../app/fight.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { facade, notify } from '../app/AppFacade.ts';
import { serverTime } from '../data/calendar.ts';
import { ask } from '../app/messages.ts';
import { PopUpManager } from '../app/PopUpManager.ts';
import { tell } from '../app/tell.ts';
import { isTextAllowed } from '../app/textCheck.ts';
import { Utils } from '../app/Utils.ts';
import { Config } from '../data/Config.ts';
import { DefaultValue } from '../data/display/screens.ts';
import { EActivityType } from '../data/enums/EActivityType.ts';
import { EBattleType } from '../data/enums/battle.ts';
import { EFightCapChangeSource } from '../data/enums/role.ts';
import { SWITCH } from '../data/enums/SWITCH.ts';
import { PlayerGuildVO } from '../data/vo/guilds.ts';
import { PlayerInfoVO } from '../data/vo/player.ts';
import { classByName } from '../engine/classes.ts';
import { random } from '../engine/random.ts';
import { resources } from '../engine/resources.ts';
import type { login, playerInfo } from '../gen/messages.ts';

interface Stamped<T> {
  reply: T;
  /** Server seconds at which it arrived. */
  getDataTime: number;
}

/** What others may know of players. */
class PublicRecords<T> {
  readonly #held = new Map<number, Stamped<T>>();

  constructor(private readonly fetch: (playerId: number) => Promise<T | undefined>) {}

  /** What is known may be so many seconds old. */
  async get(playerId: number, maxAge = 0): Promise<T | undefined> {
    const held = this.#held.get(playerId);
    if (held && serverTime() - held.getDataTime < maxAge) return held.reply;
    const reply = await this.fetch(playerId);
    if (reply) this.#held.set(playerId, { reply, getDataTime: serverTime() });
    return reply;
  }
}

const LEVEL_FOR_NEWS = 30;

/** The player: profile, money, login state, and what others may know of them. */
export class PlayerPy extends BaseProxy {
  static readonly N = 'PlayerProxy';

  readonly playerInfoVO = new PlayerInfoVO(true);
  /** The role as the login server gave it. */
  roleVo: login.Role = {};
  /**
   * How far the login has come: 1 account known, 100 login server asked, 150 accepted, 200 game server asked, 201 in
   * the game, 500 main screen entered.
   */
  readonly loginStatusVO = { state: 0 };
  readonly playerGuildVO = new PlayerGuildVO();
  /** Screens ask for them by themselves: the player hears of no refusal. */
  readonly publicBaseInfos = new PublicRecords<playerInfo.GetBasePlayerInfoR>(playerId =>
    ask('playerInfo', 'GetBasePlayerInfo', { playerId }, { noErrTips: true }),
  );
  readonly publicInfos = new PublicRecords<playerInfo.GetPublicPlayerR>(playerId =>
    ask('playerInfo', 'GetPublicPlayer', { playerId }),
  );

  challengePlayerId = 0;

  constructor() {
    super(PlayerPy.N);
  }

  /** False without an answer. */
  async GetPlayerInfo(): Promise<boolean> {
    const reply = await ask('playerInfo', 'GetPlayerInfo');
    if (!reply) return false;
    this.playerInfoVO.update(reply);
    for (const name of [CN.PLAYER_INFO_UPDATE, CN.PLAYERINFO_MAIN_UPDATE, CN.PLAYER_OUTLOOK_UPDATE])
      notify(name);
    return true;
  }

  async changeName(name: string): Promise<void> {
    if (!(await isTextAllowed(name, SWITCH.CheckTextVaildRename))) return tell('输入内容不合法');
    const oldName = this.playerInfoVO.name;
    if (!(await ask('playerInfo', 'ChangeName', { name }))) return;
    tell('您的名字已更新');
    this.playerInfoVO.name = this.roleVo.name = name;
    GameMVC.loginPy.loginGameVO.isCreated = true;
    void this.GetPlayerInfo();
    Utils.SDKMgr.enterFlow('PlayerRename', { oldName });
    facade().hideSubView('PlayerMediator', 'ROLE_NAME');
  }

  async changeAvatar(avatar: { type: number; code: number; avatar: string }): Promise<void> {
    if (await ask('playerInfo', 'ChangeAvatar', avatar)) await this.GetPlayerInfo();
  }

  async changeFrame(code: number): Promise<void> {
    if (await ask('playerInfo', 'ChangeFrame', { code })) await this.GetPlayerInfo();
  }

  /** A friendly fight; the result's button asks for another one with the same player. */
  ChallengePlayer(playerId: number): void {
    this.challengePlayerId = playerId;
    fight(EBattleType.EBattleTypePvP, 'battle', 'ChallengePlayer', { playerId });
  }

  isInSameServer(area: number): boolean {
    return Number(GameMVC.loginPy.serverSelect?.area) === Number(area);
  }

  /** Prefix, 的, and a name. */
  getRandomName(): string {
    const pick = (table: Record<string, any>) => {
      const entries = Object.values(table);
      const entry = entries.length ? random.pick(entries) : '';
      // A word, or a row that holds it.
      return typeof entry === 'string' ? entry : (entry.name ?? '');
    };
    return `${pick(Config.getPerNameList())}的${pick(Config.getNextNameList())}`;
  }

  getCanShowUpdateLog(): boolean {
    return Utils.TimerManager.getServerOpenDays() >= 14;
  }

  /** Once for each new picture of the update log. */
  checkNeedAndPopUpdateLog(): void {
    const due =
      this.getCanShowUpdateLog() &&
      this.playerInfoVO.level >= LEVEL_FOR_NEWS &&
      Utils.SDKMgr.getPerformConfig(SWITCH.PopUpdateLog);
    if (due && isNewPicture('common_gg_01_png', 'POP_UPDATE_LOG_URL', true)) {
      PopUpManager.addPopUpQueue({ obj: new (classByName('UpdateLogPanel'))() });
    }
  }

  checkAndPopAds(): void {
    const images = Utils.SDKMgr.getPerformConfig(SWITCH.ADS_IMG_ARR) as string[] | false;
    if (this.playerInfoVO.level < LEVEL_FOR_NEWS || !images || !images.length) return;
    if (isNewPicture(images[0]!, 'POP_ADS_URL'))
      PopUpManager.addPopUpQueue({ obj: new (classByName('AdsPanel'))({ arrs: images }) });
  }

  /** What the channel wants to show once, after the tutorial's first chapter. */
  checkAndPopSthWhenFirstGuideEnd(): void {
    const account = Utils.SDKMgr.getPerformConfig(SWITCH.GZGZH_FULL_PIC_EXIT) as string | false;
    if (account && isNewPicture(account, 'GZGZH_FULL_PIC_EXIT_URL'))
      GameMVC.activityMed.showViewByCode(EActivityType.GuanZhuGongZhongHao, { source: account });
    const images = Utils.SDKMgr.getPerformConfig(SWITCH.FIRST_GUIDE_END_IMG_ARR) as string[] | false;
    if (images && images.length && isNewPicture(images[0]!, 'POP_FIRST_GUIDE_END_IMG_URL'))
      PopUpManager.addPopUp({ obj: new (classByName('AdsPanel'))({ arrs: images }) });
  }

  /** Digits that rise or fall; never for a mere change of formation. */
  checkFight(before: number, after: number, source?: number): void {
    if (before && after && before !== after && source !== EFightCapChangeSource.ChangeFormation) {
      Utils.MsgUtils.addCapChangeEffect(before, after);
    }
  }

  /** A made-up player for the offline test mode. */
  makeFadePlayerInfo(): void {
    const upTo = (most: number) => random.int(0, most - 1);
    Object.assign(this.playerInfoVO, {
      name: this.getRandomName(),
      level: upTo(100) + 1,
      avatar: DefaultValue.avatar,
      exp: upTo(100),
      fightCap: upTo(1_000_000),
    });
    this.playerInfoVO.playerMoney[1] = upTo(10_000);
    this.playerInfoVO.playerMoney[2] = upTo(1000);
    this.playerInfoVO.playerVip.vipLevel = upTo(9) + 1;
  }
}

/** The picture exists and has another address than the one that was shown last. */
function isNewPicture(name: string, key: string, deviceWide = false): boolean {
  const url = resources.urlOf(name);
  if (!url || Utils.LocalStorageUtil.getItem(key, deviceWide) === url) return false;
  Utils.LocalStorageUtil.setItem(key, url, deviceWide);
  return true;
}
