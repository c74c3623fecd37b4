import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { TeamArenaStatus } from '../../data/enums/pvp.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';

export class Enrolment extends skinned('TeamArenaEnrolmentSkin', Component) {
  constructor() {
    super();
    this.createParts();
    this.heroModel.update({ model: 'hero_009_01', isStatic: true });
    this.btn_signUp.onTap(() => {
      const { battleZoneArenaPy } = GameMVC;
      if (!battleZoneArenaPy.isInTeam()) return tell('请先组队');
      if (!battleZoneArenaPy.amILeader()) return tell('只有队长可以报名');
      if (battleZoneArenaPy.team.members.length < 2) return tell('队伍人数不足');
      return battleZoneArenaPy.Enroll();
    });
  }

  update(status: TeamArenaStatus): void {
    const isEnrolled = GameMVC.battleZoneArenaPy.isEnrolled();
    this.lb_signedUp.visible = isEnrolled;
    this.btn_signUp.visible = !isEnrolled && status === TeamArenaStatus.Enroll;
  }
}
