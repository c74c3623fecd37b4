import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { routeNames, ROUTES } from './routes.ts';

/** Where a member goes: to another route (1), or to another place (2) out of so many on the same one. */
export interface Choice {
  type: 1 | 2;
  playerId: number;
  curPos: number;
  maxPos?: number;
}

interface Place {
  pos: number;
  label: string;
  isCurrent: boolean;
}

const MOST = 15;
const COLUMNS = 5;
/** Of the panel: for the routes, and for each row of places below the rest. */
const [ROUTES_HEIGHT, REST_HEIGHT, ROW_HEIGHT] = [290, 172, 115];

class GuildWarSelectSeqPanel_Item extends skinned('GuildWarSelectSeqPanel_Item', ItemRenderer)<Place> {
  protected override dataChanged(): void {
    this.blb_num.text = this.data.label;
    this.state = this.data.isCurrent ? 'current' : '';
  }
}

export class GuildWarSelectSeqPanel extends skinned('GuildWarSelectSeqSkin', BasePanel)<Choice> {
  #choose: (pos: number) => void = () => {};

  protected override childrenCreated(): void {
    for (const list of [this.list_routes, this.list_places])
      list.onItemTap(({ pos, isCurrent }: Place) => {
        if (isCurrent) return;
        this.#choose(pos);
        this.hide();
      });
  }

  override updateView({ type, playerId, curPos, maxPos = 0 }: Choice): void {
    super.updateView();
    const { guildWarPy } = GameMVC;
    const isRoute = type === 1;
    const all: Place[] = isRoute
      ? ROUTES.map(pos => ({ pos, label: `选择${routeNames[pos]}`, isCurrent: pos === curPos }))
      : Array.from({ length: Math.min(maxPos, MOST) }, (_, index) => ({
          pos: index + 1,
          label: String(index + 1),
          isCurrent: index + 1 === curPos,
        }));
    this.state = isRoute ? 'route' : 'place';
    this.gp_root.height = isRoute
      ? ROUTES_HEIGHT
      : REST_HEIGHT + Math.ceil(all.length / COLUMNS) * ROW_HEIGHT;
    this.frame.title = isRoute ? '更换路线' : '更换次序';
    if (isRoute)
      this.list_routes.show(
        GuildWarSelectSeqPanel_Item,
        all.filter(({ isCurrent }) => !isCurrent),
      );
    else this.list_places.show(GuildWarSelectSeqPanel_Item, all);
    this.#choose = pos =>
      void (isRoute
        ? guildWarPy.ChangeRoute({ playerId, index: pos })
        : guildWarPy.ChangePosition({ playerId, position: pos }));
  }
}
