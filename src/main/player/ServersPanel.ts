import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { oneAtATime } from '../../app/oneAtATime.ts';
import { tell } from '../../app/tell.ts';
import { constant } from '../../data/Config.ts';
import type { ServerVO } from '../../data/vo/account.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';

const FULL = 1;
const MINE = 0;
/** After so many servers an area counts from 1 again. */
const AREA_SERVERS = 48;

/** Its dot and its flag by the state of a server: full, normal, new, in maintenance. */
const looks: Record<number, readonly [status: string, flag: string]> = {
  1: ['chuanghao_img_hongdian_png', 'chuanghao_img_man_png'],
  2: ['chuanghao_img_lvdian_png', ''],
  3: ['chuanghao_img_lvdian_png', 'chuanghao_img_xin_png'],
  4: ['chuanghao_img_huidian_png', 'chuanghao_img_weihu_png'],
};

class AreaItem extends skinned('AreaItemSKin', ItemRenderer) {
  protected override dataChanged(): void {
    const { name, selected } = this.data as { name: string; selected: boolean };
    this.lb_name.text = name;
    this.img_selected.visible = selected;
  }
}

class ServerItem extends skinned('ServerItemSkin', ItemRenderer) {
  protected override dataChanged(): void {
    const { info, showServer } = this.data as { info: ServerVO; showServer: boolean };
    const [status = '', flag = ''] = looks[Number(info.s_healthStatus)] ?? [];
    const role = info.playerList;
    this.lb_name.text = (showServer ? info.list_name : '') + `${((info.area - 1) % AREA_SERVERS) + 1}服`;
    this.img_status.source = status;
    this.img_flag.source = role ? '' : flag;
    this.head.visible = Boolean(role);
    const avatar = role?.head || constant('DefaultAvatar')?.[0];
    if (role) this.head.updateData({ vo: { level: Number(role.lev), avatar } });
  }
}

/** All servers by area; the player's own ones first. */
export class ServersPanel extends skinned('ServersSkin', BasePanel) {
  #groups: Awaited<ReturnType<GameMVC['loginPy']['getAllPlayerServer']>>['groups'] = [];

  protected override childrenCreated(): void {
    this.list_area.onItemTap((_area, index) => this.#select(index));
    this.list_server.onItemTap(oneAtATime(({ info }: { info: ServerVO }) => this.#choose(info)));
    void GameMVC.loginPy.getAllPlayerServer().then(({ groups }) => {
      if (!this.stage) return;
      this.#groups = groups;
      this.#select(!groups[MINE]?.list.length && groups.length > 1 ? 1 : MINE);
    });
  }

  #select(index: number): void {
    this.list_area.show(
      AreaItem,
      this.#groups.map(({ name }, at) => ({ name, selected: at === index })),
    );
    this.scl_server.stop();
    this.list_server.scrollY = 0;
    this.list_server.show(
      ServerItem,
      [...(this.#groups[index]?.list ?? [])]
        .sort((a, b) => b.area - a.area)
        .map(info => ({ info, showServer: index === MINE })),
    );
  }

  async #choose(server: ServerVO): Promise<void> {
    const { loginPy } = GameMVC;
    // Whoever plays there already takes nobody's place.
    if (Number(server.s_healthStatus) === FULL && !server.playerList) return tell('该服已满！');
    if (server.s_id === loginPy.serverSelect?.s_id) return tell('就在本服无需切换');
    if (await loginPy.switchServer(server)) this.hide();
  }
}
