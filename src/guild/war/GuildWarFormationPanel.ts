import { showHeroes } from '../../ui/heroes/showHeroes.ts';
import { facade } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import type { guildWar } from '../../gen/messages.ts';
import type { Choice } from './GuildWarSelectSeqPanel.ts';
import { routeNames, ROUTES, type Route } from './routes.ts';

interface Row {
  index: Route;
  /** From 1, out of so many. */
  pos: number;
  maxPos: number;
  info: guildWar.WarPlayerEntity;
  self: boolean;
  /** The player may move everybody. */
  authority: boolean;
}

const TEAM = 6;
const CELL = 0.48;

const choose = (choice: Choice): void => facade().showSubView('GuildWarMediator', 'SEQ', choice);

class GuildWarFormationPanel_MemberItem extends skinned(
  'GuildWarFormationPanel_MemberItem',
  ItemRenderer,
)<Row> {
  protected override childrenCreated(): void {
    this.btn_lane.onTap(() => {
      const { index, maxPos, info } = this.data;
      if (maxPos > 1) choose({ type: 1, playerId: info.baseInfo?.playerId ?? 0, curPos: index });
      else tell('不能少于1支队伍');
    });
    this.btn_seq.onTap(() => {
      const { pos, maxPos, info } = this.data;
      if (maxPos > 1) choose({ type: 2, playerId: info.baseInfo?.playerId ?? 0, curPos: pos, maxPos });
      else tell('该路无其他队伍可更换');
    });
  }

  protected override dataChanged(): void {
    const { pos, info, self, authority } = this.data;
    this.state = self ? 'own' : '';
    this.blb_seq.text = String(pos);
    this.playerHead.updateData({ vo: info.baseInfo });
    this.lb_name.text = info.baseInfo?.name ?? '';
    this.blb_fightCap.update(info.baseInfo?.fightCap);
    this.btn_seq.isPresent = authority;
    this.btn_lane.isPresent = authority || self;
    showHeroes(this.gp_heros, info.heroList.slice(0, TEAM), CELL);
  }
}

/** Who stands on which route, in the order in which they fight. */
export class GuildWarFormationPanel extends skinned('GuildWarFormationSkin', BasePanel) {
  #lastTab: number | undefined;

  protected override childrenCreated(): void {
    this.tabs.dataProvider = ROUTES.map(route => routeNames[route]);
    this.tabs.onItemTap((_name, index) => {
      if (index !== this.#lastTab) Utils.SoundManager.playSound('sound_beibaohuanye_mp3');
      this.updateView();
    });
    this.tabs.selectedIndex = Math.max(0, GameMVC.guildWarPy.getMyRoute() - 1);
  }

  override updateView(): void {
    super.updateView();
    const { guildWarPy, guildPy, loginPy } = GameMVC;
    const route = ROUTES[this.tabs.selectedIndex] ?? 1;
    this.#lastTab = this.tabs.selectedIndex;
    const members = guildWarPy.selfInfo.routes[route - 1]?.entities ?? [];
    this.blb_title.text = `${routeNames[route]}信息`;
    this.blb_num.text = `${members.length}/${guildWarPy.constValue.GuildWarRouteLimit ?? members.length}`;
    this.lb_empty.visible = !members.length;
    this.list_member.show(
      GuildWarFormationPanel_MemberItem,
      members.map((info, index): Row => ({
        index: route,
        pos: index + 1,
        maxPos: members.length,
        info,
        self: loginPy.isSelf(info.baseInfo?.playerId),
        authority: guildPy.isManager,
      })),
    );
  }
}
