import { notify } from '../../app/AppFacade.ts';
import { BaseProxy } from '../../app/BaseProxy.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { ask } from '../../app/messages.ts';
import { tell } from '../../app/tell.ts';
import type { HeroArtifactVO, HeroEquipVO, HeroVO } from '../../data/vo/gear.ts';
import type { battleFormation as wire } from '../../gen/messages.ts';
import { BattleFormationInfo } from './BattleFormationInfo.ts';

const PLACES = [1, 2, 3, 4, 5, 6];

interface Copy {
  uuid?: string;
  originalUuid?: string | undefined;
}

/** The player's own thing behind a copy; their own things stand for themselves. */
const originalOf = (copies: readonly Copy[] | undefined, uuid: string): string =>
  copies?.find(copy => copy.uuid === uuid)?.originalUuid || uuid;

const lowestFree = (taken: readonly (number | undefined)[]): number | undefined =>
  PLACES.find(place => !taken.includes(place));

/**
 * Two teams beside the main one, and which of them a mode of battle uses. The server copies whoever and whatever is
 * put into a saved team: copies have uuids of their own, but gear names its wearer by the player's own hero, and
 * requests speak of the player's own things. Team 0 is the main team.
 */
export class HeroMutiTeamPy extends BaseProxy {
  static readonly N = 'HeroMutiTeamPy';

  battleFormationList: BattleFormationInfo[] = [];
  battleFormationModuleList: readonly wire.BattleFormationModuleInfo[] = [];

  constructor() {
    super(HeroMutiTeamPy.N);
  }

  // ---- What stands where

  getTeam(teamId: number): BattleFormationInfo | undefined {
    return this.battleFormationList.find(team => team.teamId === teamId);
  }

  getTeamName(teamId: number): string {
    return this.getTeam(teamId)?.teamName || `阵容${teamId}`;
  }

  getModuleTeamId(moduleId: number): number {
    return this.battleFormationModuleList.find(choice => choice.moduleId === moduleId)?.teamId ?? 0;
  }

  getHeroByPos(teamId: number, pos: number): HeroVO | undefined {
    return this.getTeam(teamId)?.heroList.find(hero => hero.pos === pos);
  }

  /** The slot that the next hero of a team gets. */
  getFreePos(teamId: number): number | undefined {
    return lowestFree(this.getTeam(teamId)?.heroList.map(({ pos }) => pos) ?? []);
  }

  getHeroOriginalUuid(uuid: string): string {
    return originalOf(
      this.battleFormationList.flatMap(({ heroList }) => heroList),
      uuid,
    );
  }

  /** A team's copy of one of the player's heroes. */
  originalUuid2TeamVO(teamId: number, heroUuid: string): HeroVO | undefined {
    return this.getTeam(teamId)?.heroList.find(({ originalUuid }) => originalUuid === heroUuid);
  }

  getMutilHeroUuid(heroUuid: string, teamId: number): string {
    return this.originalUuid2TeamVO(teamId, heroUuid)?.uuid ?? heroUuid;
  }

  /** Which of the player's heroes carries a magical weapon in a team; empty: nobody. */
  getMagicHeroUuid(teamId: number, uuid: string): string {
    if (!teamId) return GameMVC.magicalArtifactPy.allMagicalArtifactByUuid.get(uuid)?.heroUuid ?? '';
    const worn = this.getTeam(teamId)?.magicalList.find(
      copy => copy.uuid === uuid || copy.originalUuid === uuid,
    );
    return this.getHeroOriginalUuid(worn?.heroUuid ?? '');
  }

  /** Of one hero, or of the whole team. */
  getHeroEquips(teamId: number, heroUuid = ''): HeroEquipVO[] {
    return this.#wornBy(this.getTeam(teamId)?.heroEquipList, heroUuid);
  }

  getHeroArtifact(teamId: number, heroUuid = ''): HeroArtifactVO[] {
    return this.#wornBy(this.getTeam(teamId)?.heroArtifactList, heroUuid);
  }

  #wornBy<Thing extends { heroUuid: string }>(things: readonly Thing[] = [], heroUuid: string): Thing[] {
    const wearer = this.getHeroOriginalUuid(heroUuid);
    return things.filter(thing => !wearer || thing.heroUuid === wearer);
  }

  /** A team as requests describe it, to be changed and sent; nothing for the main team. */
  getBattleFormationTeamInfo(teamId: number): wire.BattleFormationTeamInfo | undefined {
    if (!teamId) return undefined;
    const team = this.getTeam(teamId);
    const members = team?.heroList.map(({ uuid, pos, battlePos }): wire.BattleFormationHeroInfo => {
      const owner = this.getHeroOriginalUuid(uuid);
      const isOwn = ({ heroUuid }: { heroUuid?: string }) => heroUuid === owner;
      return {
        heroUuid: uuid,
        pos,
        battlePos,
        heroEquipUuids: team.heroEquipList.filter(isOwn).map(equip => equip.uuid),
        heroArtifactUuid: team.heroArtifactList.findLast(isOwn)?.uuid ?? '',
        magicalUuid: team.magicalList.findLast(isOwn)?.uuid ?? '',
      };
    });
    return {
      battleFormationHeroList: members ?? [],
      petUuid: team?.pet.originalUuid ?? '',
      magicalUuid: team?.magical.originalUuid ?? '',
    };
  }

  // ---- Changes; heroes may be named by their own uuids or by those of their copies

  /** A hero takes over all that the one before it had; a new one goes to the lowest free places. */
  changeHero(teamId: number, pos: number, heroUuid: string) {
    return this.#change(teamId, ({ battleFormationHeroList: members }) => {
      const before = members.find(member => member.pos === pos);
      if (before) return void (before.heroUuid = heroUuid);
      const slot = lowestFree(members.map(member => member.pos));
      const battlePos = lowestFree(members.map(member => member.battlePos));
      if (!slot || !battlePos) return tell('没有上阵位置');
      members.push({ heroUuid, pos: slot, battlePos, heroEquipUuids: [] });
    });
  }

  changeFormation(teamId: number, places: readonly { uuid: string; pos: number }[]) {
    return this.#change(teamId, ({ battleFormationHeroList: members }) => {
      for (const { uuid, pos } of places)
        for (const member of members) if (member.heroUuid === uuid) member.battlePos = pos;
    });
  }

  changeEquip(teamId: number, heroUuid: string, before: string, after: string) {
    return this.#changeMember(teamId, heroUuid, member => {
      const kept = member.heroEquipUuids.filter(uuid => uuid !== before);
      member.heroEquipUuids = after ? [...kept, after] : kept;
    });
  }

  changeArtifact(teamId: number, heroUuid: string, uuid: string) {
    return this.#changeMember(teamId, heroUuid, member => (member.heroArtifactUuid = uuid));
  }

  changePet(teamId: number, uuid: string) {
    return this.#change(teamId, team => (team.petUuid = uuid));
  }

  changeMagical(teamId: number, uuid: string) {
    return this.#change(teamId, team => (team.magicalUuid = uuid));
  }

  /** A weapon has one bearer in a team. */
  changeHeroMagical(teamId: number, heroUuid: string, uuid: string) {
    const copies = this.getTeam(teamId)?.magicalList;
    return this.#change(teamId, ({ battleFormationHeroList: members }) => {
      for (const member of members) {
        if (uuid && originalOf(copies, member.magicalUuid ?? '') === uuid) member.magicalUuid = '';
        if (this.#isSame(teamId, member, heroUuid)) member.magicalUuid = uuid;
      }
    });
  }

  oneKeyPutDown(teamId: number, heroUuid: string) {
    return this.#changeMember(teamId, heroUuid, member =>
      Object.assign(member, { heroEquipUuids: [], heroArtifactUuid: '' }),
    );
  }

  #isSame(teamId: number, member: wire.BattleFormationHeroInfo, heroUuid: string): boolean {
    return member.heroUuid === this.getMutilHeroUuid(heroUuid, teamId);
  }

  #changeMember(teamId: number, heroUuid: string, change: (member: wire.BattleFormationHeroInfo) => unknown) {
    return this.#change(teamId, ({ battleFormationHeroList: members }) =>
      members.filter(member => this.#isSame(teamId, member, heroUuid)).forEach(change),
    );
  }

  async #change(teamId: number, change: (team: wire.BattleFormationTeamInfo) => unknown) {
    const team = this.getBattleFormationTeamInfo(teamId);
    if (!team) return undefined;
    change(team);
    return this.server_ModifyBattleFormationTeam(teamId, team);
  }

  // ---- Requests

  /** Before each opening of the list. */
  async server_GetBattleFormationInfo() {
    const reply = await ask('battleFormation', 'GetBattleFormationInfo');
    if (!reply) return undefined;
    this.battleFormationList = reply.battleFormationList.map(team => new BattleFormationInfo(team));
    this.battleFormationModuleList = reply.battleFormationModuleList;
    notify(CN.SAVED_TEAMS_UPDATE);
    return reply;
  }

  async server_ModifyBattleFormationName(teamId: number, teamName: string): Promise<void> {
    if (!(await ask('battleFormation', 'ModifyBattleFormationName', { teamId, teamName }))) return;
    const team = this.getTeam(teamId);
    if (team) team.teamName = teamName;
    notify(CN.SAVED_TEAMS_UPDATE);
  }

  async server_ModifyBattleFormationTeam(
    teamId: number,
    { battleFormationHeroList: members, ...companions }: wire.BattleFormationTeamInfo,
  ) {
    const team = this.getTeam(teamId);
    const battleFormationTeamInfo = {
      ...companions,
      battleFormationHeroList: members.map(member => ({
        ...member,
        heroUuid: this.getHeroOriginalUuid(member.heroUuid ?? ''),
        heroEquipUuids: member.heroEquipUuids.map(uuid => originalOf(team?.heroEquipList, uuid)),
        heroArtifactUuid: originalOf(team?.heroArtifactList, member.heroArtifactUuid ?? ''),
        magicalUuid: originalOf(team?.magicalList, member.magicalUuid ?? ''),
      })),
    };
    const request = { teamId, battleFormationTeamInfo };
    const reply = await ask('battleFormation', 'ModifyBattleFormationTeam', request);
    return this.#merge(reply?.battleFormationInfo, teamId);
  }

  /** 0: the mode uses the main team. */
  async server_ChooseBattleFormationTeam(moduleId: number, teamId: number) {
    const reply = await ask('battleFormation', 'ChooseBattleFormationTeam', { moduleId, teamId });
    if (!reply) return undefined;
    this.battleFormationModuleList = reply.battleFormationModuleList;
    notify(CN.SAVED_TEAMS_UPDATE);
    return reply;
  }

  /** The server chooses the best gear. */
  async server_PutHeroOnByOneKey(teamId: number, uuid: string) {
    const reply = await ask('battleFormation', 'PutHeroOnByOneKey', { teamId, uuid });
    return this.#merge(reply?.battleFormationInfo, reply?.battleFormationInfo?.teamId ?? teamId);
  }

  #merge(message: wire.BattleFormationInfo | undefined, teamId: number) {
    if (!message) return undefined;
    const held = this.getTeam(teamId);
    if (held) held.update(message);
    else this.battleFormationList.push(new BattleFormationInfo(message));
    notify(CN.SAVED_TEAMS_UPDATE);
    return message;
  }
}
