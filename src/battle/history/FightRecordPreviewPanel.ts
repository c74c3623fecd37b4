import { showHeroes } from '../../ui/heroes/showHeroes.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { EBattleResult, EBattleType } from '../../data/enums/battle.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import type { gameDef } from '../../gen/messages.ts';
import type { SeriesPlayback } from '../FightPy.ts';

interface Side {
  name: string | undefined;
  avatar: string | undefined;
  heroList: readonly gameDef.SimpleHero[];
}

interface Match {
  uuid: string;
  /** From 0 on. */
  index: number;
  /** As the challenger sees it. */
  result: number | undefined;
  winC: number;
  loseC: number;
  challenger: Side | undefined;
  defender: Side | undefined;
  /** Who of them belongs to the player's team. */
  ownId: number | undefined;
}

const { EBattleResultWin: WIN, EBattleResultLose: LOSE } = EBattleResult;
/** The panel is as high as its matches. */
const [HEAD, ROW] = [124, 184];
const NUMERALS = ['一', '二', '三'];

class RecordPreviewItem extends skinned('RecordPreviewItemSkin', Component) {
  constructor(match: Match) {
    super();
    this.createParts();
    const { uuid, index, result, winC, loseC, challenger, defender, ownId } = match;
    this.lb_index.text = `第${NUMERALS[index]}场`;
    this.#show(1, challenger, result === WIN);
    this.#show(2, defender, result === LOSE);
    const sides = [challenger, defender].filter(side => side !== undefined);
    const data: SeriesPlayback = {
      teams: sides.map(({ name, avatar }) => ({ name, avatar })),
      winC,
      loseC,
      result,
      battleType: EBattleType.EBattleTypeTeamArena,
    };
    this.btn_playback.onTap(() =>
      GameMVC.fightPy.BattlePlayBack(uuid, { moduleId: MODULE.TeamArena, data, ownId }),
    );
  }

  #show(side: 1 | 2, player: Side | undefined, isWon: boolean): void {
    this[`gp_${side}`].visible = Boolean(player);
    if (!player) return;
    this[`outcome_${side}`].isWon = isWon;
    this[`lb_name_${side}`].text = player.name;
    this[`playerhead_${side}`].updateData({ vo: { avatar: player.avatar } });
    showHeroes(this[`gp_heros_${side}`], player.heroList, 0.4, true);
  }
}

function matchesOf({ challengerTeam, team, memberRecords = [] }: gameDef.TeamBattleRecord): Match[] {
  const find = (members: readonly gameDef.TeamMember[] = [], id: number | undefined) =>
    members.find(({ baseInfo }) => baseInfo?.playerId === id)?.baseInfo;
  const side = (player: gameDef.BaseInfo | undefined, heroList: readonly gameDef.SimpleHero[]) =>
    player && { name: player.name, avatar: player.avatar, heroList };
  const isOwnDefence = team?.members.some(({ baseInfo }) => GameMVC.loginPy.isSelf(baseInfo?.playerId));
  let winC = 0;
  return memberRecords
    .filter(({ battleUuid }) => battleUuid)
    .map(({ battleUuid, result, challengerId, beChallengerId, cHeroList, bHeroList }, index): Match => {
      if (result === WIN) winC++;
      return {
        uuid: battleUuid!,
        index,
        result,
        winC,
        loseC: index + 1 - winC,
        challenger: side(find(challengerTeam?.members, challengerId), cHeroList),
        defender: side(find(team?.members, beChallengerId), bHeroList),
        ownId: isOwnDefence ? beChallengerId : challengerId,
      };
    });
}

/** The battles, one player against one, that decided between two teams. */
export class FightRecordPreviewPanel extends skinned('FightRecordPreviewSkin', BasePanel) {
  constructor(private readonly params: { record: gameDef.TeamBattleRecord }) {
    super();
  }

  protected override childrenCreated(): void {
    const { record } = this.params;
    if (!record.team?.members?.length) {
      tell('暂无数据');
      return this.hide();
    }
    const matches = matchesOf(record);
    this.gp_all.height = HEAD + ROW * matches.length;
    for (const match of matches) this.gp_items.add(new RecordPreviewItem(match));
  }
}
registerClass('FightRecordPreviewPanel', FightRecordPreviewPanel);
