import { confirm } from '../../app/confirm.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { oneAtATime } from '../../app/oneAtATime.ts';
import { tell } from '../../app/tell.ts';
import { TeamArenaStatus } from '../../data/enums/pvp.ts';
import type { TATeamInfoVO } from '../../data/vo/contests.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { colors } from '../../data/display/colors.ts';
import { PlayerHeadFactory } from '../../ui/heads/heads.ts';
import { arrange, type Slot } from './bracket.ts';
import { show, showDuels } from './records.ts';

/** A team on its way to the championship. */
class BracketSlot extends skinned('TeamArenaSlotSkin', Component) {
  constructor({ info, hasWon }: Slot) {
    super();
    this.createParts();
    this.state = hasWon ? 'won' : '';
    if (!info) return;
    const { team } = info;
    this.outcome.visible = hasWon !== undefined;
    if (hasWon !== undefined) this.outcome.isWon = hasWon;
    this.lb_name.text = team.name;
    this.fightCap.update(team.fightCap);
    this.fightCap.visible = true;
    this.img_voted.visible = team.id === GameMVC.battleZoneArenaPy.arenaInfo.voteTeamId;
    for (const { baseInfo } of team.members) {
      const head = PlayerHeadFactory.create({ vo: baseInfo, ignoreLevel: true });
      this.gp_heads.add(Object.assign(head, { scaleX: 0.46, scaleY: 0.46 }));
    }
    this.onTap(() => show('TEAM_INFO', { team }));
  }
}

function askForBet({ team }: TATeamInfoVO, done: () => void): void {
  confirm(
    [
      { text: '确定押注 ' },
      { text: team.name, style: { textColor: colors.teal } },
      { text: ' 为本轮组队竞技冠军吗？' },
    ],
    () => GameMVC.battleZoneArenaPy.Vote(team.id).then(done),
  );
}

/** How many bet on a team, and the way to join them. */
class Bet extends skinned('TeamArenaBetSkin', Component) {
  constructor(info: TATeamInfoVO, done: () => void) {
    super();
    this.createParts();
    this.lb_vote.text = `票数：${info.ballot}`;
    this.btn_vote.onTap(() => askForBet(info, done));
  }
}

/** Whose records hold the battle that a place was won in, and which of them it is. */
const BATTLES = [
  [4, 1, 0],
  [5, 2, 0],
  [6, 4, 1],
] as const;
const FIRST = [0, 1, 2, 3] as const;

/** The groups of the elimination days. */
export class Brackets extends skinned('TeamArenaBracketsSkin', Component) {
  #status: TeamArenaStatus | undefined;
  #slots: readonly Slot[] = [];

  constructor() {
    super();
    this.createParts();
    this.tabbar_group.onItemTap(() => this.#draw());
    for (const [place, slot, index] of BATTLES)
      this[`btn_review_${place}`].onTap(
        oneAtATime(async () => {
          // The groups may not have come yet.
          const team = this.#slots[slot]?.info?.team;
          const records = team && (await GameMVC.battleZoneArenaPy.GetBattleRecord(team.id));
          if (records && this.stage) showDuels(records[index]);
        }),
      );
  }

  /** With each news of the own team the others have news as well: bets, and who stands where. */
  update(status: TeamArenaStatus): void {
    this.#status = status;
    void this.#fetch();
  }

  askForResults(): void {
    const [first, second] = this.#slots;
    const isOpen = first?.info && second?.info && first.hasWon === undefined;
    if (isOpen && this.#status === TeamArenaStatus.Battle) void this.#fetch();
  }

  async #fetch(): Promise<void> {
    const { battleZoneArenaPy } = GameMVC;
    await battleZoneArenaPy.GetGroupInfo();
    const { groupInfos } = battleZoneArenaPy;
    if (!this.stage || !groupInfos) return;
    if (!groupInfos.length && !this.gp_empty.visible) tell('没有小组信息');
    if (this.tabbar_group.dataProvider?.length !== groupInfos.length) {
      this.tabbar_group.dataProvider = groupInfos.map((_group, index) => `第${index + 1}组`);
      this.tabbar_group.selectedIndex = Math.max(
        0,
        groupInfos.findIndex(({ isMyGroup }) => isMyGroup),
      );
      // On the first days there are more groups than fit.
      this.validateNow();
      const own = this.tabbar_group.cellAt(this.tabbar_group.selectedIndex);
      this.tabbar_group.scrollX = Math.min(own?.x ?? 0, this.scl_groups.maxScrollX);
    }
    this.tabbar_group.visible = groupInfos.length > 1;
    this.#draw();
  }

  #draw(): void {
    const { battleZoneArenaPy } = GameMVC;
    const { groupInfos = [] } = battleZoneArenaPy;
    this.gp_bracket.visible = groupInfos.length > 0;
    this.gp_empty.visible = !groupInfos.length;
    this.#slots = arrange(groupInfos[this.tabbar_group.selectedIndex]?.teams ?? []);
    for (const [index, slot] of this.#slots.entries()) {
      const place = this[`gp_slot_${index as 0}`];
      place.removeAll();
      place.add(new BracketSlot(slot));
    }
    for (const [place] of BATTLES) this[`btn_review_${place}`].visible = Boolean(this.#slots[place]!.info);
    for (const index of FIRST) {
      const place = this[`gp_vote_${index}`];
      const { info } = this.#slots[index]!;
      place.removeAll();
      if (info && battleZoneArenaPy.checkVotable()) place.add(new Bet(info, () => void this.#fetch()));
    }
  }
}
