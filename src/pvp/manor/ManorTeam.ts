import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { constant } from '../../data/Config.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import type { team } from '../../gen/messages.ts';

function editTeams(): void {
  facade().showSubView('CommonMediator', 'TEAM_CHOOSE', {
    module: MODULE.Manor,
    tips: '只有在安全区才能编辑队伍',
    clickDarkClose: false,
    touchHoldCB: (teams: readonly Partial<team.STeam>[]) => GameMVC.manorPy.checkFormation(teams),
  });
}

/** One of the player's teams, and how it is. A tap changes who goes with it. */
export class ManorTeam extends skinned('ManorTeamSkin', Component) {
  constructor() {
    super();
    this.createParts();
    this.touchChildren = false;
    this.pb_blood.labelFunction = (value, maximum) => `${value}/${maximum}`;
    this.onTap(editTeams);
  }

  show(entityIndex: number): void {
    const saved = GameMVC.backpackPy.getModuleTeam(MODULE.Manor)?.teams;
    const {
      manorId,
      blood = 0,
      teamInfo,
    } = GameMVC.manorPy.queryPlayerProxyInfoByEntityId(entityIndex) ?? {};
    this.line.show(
      entityIndex,
      saved?.find(({ teamNo }) => teamNo === entityIndex),
    );
    this.img_state.source = `mxkc_img_${manorId ? 'caijizhong' : 'weizhanling'}_png`;
    this.item_fightCap.update(teamInfo?.fightCap ?? 0);
    Object.assign(this.pb_blood, { maximum: constant('ManorInitBlood') ?? 0, value: blood });
    this.lb_empty.visible = !teamInfo?.heroBaseInfoList.length;
    this.item_fightCap.visible = !this.lb_empty.visible;
  }
}
registerClass('ManorTeam', ManorTeam);
