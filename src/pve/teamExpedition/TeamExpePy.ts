import { CN } from '../../app/CN.ts';
import { facade, notify } from '../../app/AppFacade.ts';
import { fight } from '../../app/fight.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { ask } from '../../app/messages.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { pushGroup } from '../../app/pushGroup.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { EBattleType } from '../../data/enums/battle.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { TeamExpeInfoVO } from '../../data/vo/contests.ts';
import { TeamVO } from '../../data/vo/teams.ts';
import type { teamExpedition as wire } from '../../gen/messages.ts';
import { TeamStore } from '../../ui/jijie/TeamStore.ts';

/** Of who has never been there nothing is told. */
const NEWCOMER: wire.TeamExpeditionInfo = { challengeList: [], targeted: [] };

/** Sections one after another, alone or in a team: its leader leads the way and begins the battles. */
export class TeamExpePy extends TeamStore {
  static readonly N = 'TeamExpePy';
  protected override readonly pkg = 'teamExpedition';
  protected override readonly applyNotice = NT.TEAM_EXPE_APPLY_BTN;
  /** Nothing before the server has told it. */
  info: TeamExpeInfoVO | undefined;
  /** Those whom the server lets into the player's team, of the last ones it was asked for. */
  invitePlayerIds: number[] = [];
  /** The next battle of the team begins by itself. */
  isZiDong = true;

  constructor() {
    super(TeamExpePy.N);
    const isRewardLeft = () => {
      const { sectionId = 0, targeted = [] } = this.info ?? {};
      return Object.values(Config.teamRewardConfig()).some(
        ({ id }) => id <= sectionId && !targeted.includes(id),
      );
    };
    const isAskedFor = () => this.amILeader() && !this.isFull() && this.applyRecords.length > 0;
    NoticeManager.registerCB(NT.TEAM_EXPE_REWARD, isRewardLeft, this, MODULE.TeamExpedition);
    NoticeManager.registerCB(NT.TEAM_EXPE_APPLY_BTN, isAskedFor, this, MODULE.TeamExpedition);
  }

  // ---- The player

  /** False without an answer. */
  async GetTeamExpeditionInfo(): Promise<boolean> {
    const reply = await ask('teamExpedition', 'GetTeamExpeditionInfo');
    if (reply) this.updateInfo(reply.info ?? NEWCOMER);
    return Boolean(reply);
  }

  /** While a battle is played nothing is drawn anew: that comes with its end. */
  updateInfo(message: wire.TeamExpeditionInfo | undefined, isNews = false): void {
    if (!message) return;
    if (isNews) this.#tellChanges(message.teamInfo?.team);
    const hasLed = this.amILeader();
    (this.info ??= new TeamExpeInfoVO()).update(message);
    // Applications that came before wait for the new leader.
    if (!hasLed && this.amILeader()) void this.GetApplyRecord();
    if (GameMVC.fightPy.isInFight) return;
    notify(CN.TEAMEXPE_UPDATE_INFO);
    notify(CN.TEAMEXPE_UPDATE_TEAM_INFO);
  }

  /** 0 takes all there is. */
  async GetTeamExpeditionRewards(sectionId: number): Promise<void> {
    const reply = await ask('teamExpedition', 'GetTeamExpeditionRewards', { sectionId });
    if (!reply?.info) return;
    this.info?.update(reply.info);
    GameMVC.backpackPy.handleClientReward(reply.clientReward);
  }

  /** Of anybody. */
  async GetPlayerTeamExpeditionInfo(playerId: number): Promise<wire.TeamExpeditionInfo | undefined> {
    const reply = await ask('teamExpedition', 'GetPlayerTeamExpeditionInfo', { playerId });
    return reply && (reply.info ?? NEWCOMER);
  }

  Challenge(sectionId: number): void {
    const sections = Config.teamExpedition();
    fight(EBattleType.EBattleTypeTeamExpedition, 'teamExpedition', 'Challenge', { sectionId }, ({ winC }) => {
      const [section, next] = [sections[sectionId], sections[sectionId + 1]];
      const isChapterDone = next && next.chapterId !== section?.chapterId && sections[sectionId + 2];
      if (isChapterDone && winC === 1) notify(CN.TEAMEXPE_OPEN_GATE);
      notify(CN.TEAMEXPE_UPDATE_MAP);
      notify(CN.TEAMEXPE_UPDATE_INFO);
      notify(CN.TEAMEXPE_UPDATE_TEAM_INFO);
    });
  }

  // ---- Teams

  get team(): TeamVO {
    return this.info?.teamInfo.team ?? new TeamVO();
  }

  override updateTeam(team?: wire.TeamInfo): void {
    this.info?.teamInfo.update(team);
    notify(CN.TEAMEXPE_UPDATE_TEAM_INFO);
  }

  /** The hall shows what a team is formed for. */
  protected override readTeam({ team, sectionId }: wire.TeamInfo): TeamVO {
    return Object.assign(new TeamVO(team), { otherInfo: { sectionId } });
  }

  /** News of all teams: those that go further than the player could are left out. */
  updateTeamList(teams: readonly wire.TeamInfo[]): void {
    const { info } = this;
    if (!info) return console.warn('还没拉取组队副本数据，不处理队伍下推');
    if (this.hasFound) return;
    this.showTeams({ teams: teams.filter(({ sectionId = 0 }) => sectionId <= info.sectionId + 1) });
    facade().updateView('TeamExpeMediator', 'JIJIE_CENTER');
  }

  /** For the furthest section that the player can reach. */
  override async Create(name: string): Promise<boolean> {
    const { id: sectionId } = this.nextSection;
    return this.takeNewTeam(await ask('teamExpedition', 'CreateTeam', { name, sectionId }));
  }

  /** The next one, or the last when all are cleared. */
  get nextSection() {
    const sections = Config.teamExpedition();
    const reached = this.info?.sectionId ?? 0;
    return sections[reached + 1] ?? Object.values(sections).at(-1)!;
  }

  override async Apply(id: number, isInvite = false): Promise<boolean> {
    if (!Utils.UnlockMgr.isUnlocked(MODULE.TeamExpedition)) return false;
    if (this.isInTeam() && this.team.id === id) return true;
    const reply = await ask('teamExpedition', 'ApplyTeam', { id, isInvite });
    if (reply && !isInvite) tell('已申请');
    return Boolean(reply);
  }

  override async Quit(isSilent = false): Promise<boolean> {
    if (!(await ask('teamExpedition', 'QuitTeam'))) return false;
    if (!isSilent) tell('你已退出了队伍');
    this.updateTeam();
    GameMVC.friendPy.clearInviteHistory(MODULE.TeamExpedition);
    return true;
  }

  /** Only those remain whom the server would let in. */
  async GetApplyRecord(): Promise<void> {
    const reply = await ask('teamExpedition', 'GetApplyRecord');
    if (!reply) return;
    const idOf = ({ member }: wire.ApplyRecord) => member?.baseInfo?.playerId ?? 0;
    const allowed = await this.GetInviteFriendIds(reply.records.map(idOf));
    if (!allowed) return;
    this.updateApplyRecord(allowed.flatMap(id => reply.records.find(record => idOf(record) === id) ?? []));
  }

  addApplyRecord({ member, dt = 0 }: wire.ApplyRecord): void {
    if (!this.amILeader()) return;
    this.applyRecords.push({ member: { baseInfo: member?.baseInfo ?? {}, isLeader: false }, dt });
    NoticeManager.updateNotice(NT.TEAM_EXPE_APPLY_BTN);
    // Which of them may come, the server tells only when it is asked.
    void this.GetApplyRecord().then(() => facade().updateView('TeamExpeMediator', 'JIJIE_MY_TEAM'));
  }

  async GetInviteFriendIds(playerIds: number[]): Promise<readonly number[] | undefined> {
    const reply = await ask('teamExpedition', 'GetInviteFriendIds', { playerIds });
    if (reply) this.invitePlayerIds = reply.playerIds;
    return reply?.playerIds;
  }

  /** What a member has to know of a change that others made. */
  #tellChanges(message: wire.TeamInfo['team']): void {
    if (!this.isInTeam()) return;
    if (!message) return tell('你已经被踢出"组队副本"队伍了');
    const { team: before } = this;
    if (!GameMVC.loginPy.isSelf(message.leader)) return;
    if (!this.amILeader()) return tell('你已经成为"组队副本"队长');
    const known = new Set(before.members.map(({ baseInfo }) => baseInfo.playerId));
    for (const { baseInfo } of message.members)
      if (baseInfo && !known.has(baseInfo.playerId)) tell(`${baseInfo.name} 加入了你的"组队副本"队伍`);
  }
}

export const TeamExpeProcessor = pushGroup({
  'teamExpedition.TeamExpeditionInfoP': ({ info }) => GameMVC.teamExpePy.updateInfo(info, true),
  'teamExpedition.TeamExpeditionAssistInfoP': ({ info }) => GameMVC.teamExpePy.updateInfo(info),
  'teamExpedition.TeamExpeditionTeamListP': ({ teams }) => GameMVC.teamExpePy.updateTeamList(teams),
  'teamExpedition.ApplyRecordP': ({ record }) => record && GameMVC.teamExpePy.addApplyRecord(record),
});
