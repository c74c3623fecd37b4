import { notify } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MathUtils } from '../../app/numbers.ts';
import { ResourceUtils } from '../../app/ResourceUtils.ts';
import { Utils } from '../../app/Utils.ts';
import { readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { GeneralConfig } from '../../app/GeneralConfig.ts';
import type { Row, Triple } from '../../data/tables.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import type { risk } from '../../gen/messages.ts';
import { rateOf } from './mine.ts';

const REFRESH = 30_000;
/** Holders of the card for life can leave their mines alone for longer. */
const CARD = 1.5;

/** All mines of a kind. */
interface MineRow {
  /** Of the first of them. */
  id: number;
  mine: Row<'t_risk_mine'>;
  output: Triple;
  count: number;
  speedRewards: number;
  totalRewards: number;
}

export function rowsOf(mines: readonly risk.SMine[]): MineRow[] {
  const rows = new Map<number, MineRow>();
  for (const { id = 0, rewards } of mines) {
    const mine = Config.riskMine()[id];
    const [output] = readTriples(mine?.rewards);
    if (!mine || !output) continue;
    const row = rows.get(mine.type) ?? { id, mine, output, count: 0, speedRewards: 0, totalRewards: 0 };
    rows.set(mine.type, row);
    row.count++;
    row.speedRewards += output[2];
    row.totalRewards += rewards[0]?.num ?? 0;
  }
  return [...rows.values()].sort((a, b) => a.mine.type - b.mine.type);
}

const capOf = ({ mine, speedRewards }: MineRow): number =>
  (mine.upLimit / mine.interval) * speedRewards * (GameMVC.activityPy?.hasWholeLifeCard ? CARD : 1);

class GuajiMinesListItemRender extends skinned('GuajiMinesListItemRenderSkin', ItemRenderer)<MineRow> {
  protected override dataChanged(): void {
    const { mine, output, count, speedRewards, totalRewards } = this.data;
    this.img_icon.source = GeneralConfig.getGuajiImg(mine.icon)[1];
    this.lb_name.text = mine.name;
    this.lb_count.text = `拥有:${count}`;
    const icon = ResourceUtils.png(GeneralConfig.getEntityConfigByCode(output[0], output[1])?.icon);
    this.img_rate.source = this.img_total.source = icon;
    this.lb_rate.text = rateOf(mine, speedRewards, '秒');
    const { formatNumStyle1: short } = MathUtils;
    this.lb_total.text = `${short(totalRewards)}/${short(Math.floor(capOf(this.data)))}`;
  }
}

/** What the player's mines have brought. */
export class GuajiMinesListPanel extends skinned('GuajiMinesListPanelSkin', BasePanel)<{
  mines?: readonly risk.SMine[];
}> {
  #rows: MineRow[] = [];
  #isTaken = false;

  protected override childrenCreated(): void {
    this.btn_getAll.onTap(() => this.#collect());
    const load = async () => {
      await GameMVC.guajiPy.mines.GetMineInfo();
      if (this.stage) this.#rebuild();
    };
    this.repeat(REFRESH, load);
    void load();
    this.#rebuild();
  }

  /** With mines that have just paid out. */
  override updateView({ mines = [] }: { mines?: readonly risk.SMine[] } = {}): void {
    super.updateView();
    for (const { id, rewards } of mines) {
      const index = this.#rows.findIndex(row => row.id === id);
      if (index < 0 || !rewards.length) continue;
      this.#rows[index]!.totalRewards += rewards[0]!.num ?? 0;
      const options = { oriY: 90, offsetY1: -40, offsetY2: -40 };
      Utils.MsgUtils.addRewardMsg({ rewards }, this.list_mines, { ...options, oriY: 90 + index * 128 });
    }
    if (mines.length) this.#draw();
  }

  /** The pile on the map may be smaller than it looks. */
  override onDestroy(): void {
    if (this.#isTaken || this.#isEmpty) notify(CN.GUAJI_UPDATE_MINE);
  }

  get #isEmpty(): boolean {
    return this.#rows.length > 0 && this.#rows.every(({ totalRewards }) => !totalRewards);
  }

  async #collect(): Promise<void> {
    if (!(await GameMVC.guajiPy.mines.GetMineRewards())) return;
    this.#isTaken = true;
    if (this.stage) this.#rebuild();
    else notify(CN.GUAJI_UPDATE_MINE);
  }

  #rebuild(): void {
    this.#rows = rowsOf(GameMVC.guajiPy.mines.minesInfo);
    this.#draw();
  }

  #draw(): void {
    this.list_mines.show(GuajiMinesListItemRender, [...this.#rows]);
    this.gp_empty.visible = !this.#rows.length;
    this.btn_getAll.enabled = !this.#isEmpty;
  }
}
