import { asking } from '../../app/asking.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import type { TeamVO } from '../../data/vo/teams.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { nameWithServer, openCard, type ICommonJiJieInterface } from './teams.ts';

const NAME_LENGTH = 7;

interface HallRow {
  vo: TeamVO;
  hasApplied: boolean;
  apply: () => void;
}

/** A team of the hall. */
export class CommonJiJieCenterItemRender extends skinned('CommonJiJieCenterItemSkin', ItemRenderer)<HallRow> {
  protected override childrenCreated(): void {
    this.btn_oppr.onTap(() => this.data.apply());
    this.#heads.forEach((head, index) =>
      head.onTap(() => {
        const member = this.data.vo.members[index];
        if (member) openCard(member.baseInfo.playerId);
      }),
    );
  }

  protected override dataChanged(): void {
    const { vo, hasApplied } = this.data;
    this.btn_oppr.visible = !hasApplied;
    this.gp_has_oppr.visible = hasApplied;
    this.lb_name.text = nameWithServer(vo.serverId, vo.name);
    this.item_fightCap.update(vo.fightCap);
    this.lb_time.visible = false;
    this.#heads.forEach((head, index) => {
      const member = vo.members[index];
      head.visible = Boolean(member);
      head.updateData({ vo: member?.baseInfo, showTag: Boolean(member?.isLeader) });
    });
  }

  get #heads() {
    return [this.cu_ph_1, this.cu_ph_2, this.cu_ph_3];
  }
}

/** The open teams of a mode. */
export abstract class CommonJiJieCenterPanel extends skinned('CommonJiJieCenterPanelSkin', BasePanel)<
  { showCreate?: boolean } | undefined
> {
  protected abstract readonly store: ICommonJiJieInterface;
  /** What draws a team. */
  protected readonly Item = CommonJiJieCenterItemRender;
  /** Teams that the player wants to join, since the list was loaded. */
  readonly #applied = new Set<number>();

  /** Opens the mode's panel of the own team. */
  protected abstract onShowMyTeam(): void;

  protected onViewCreated(): void {}
  protected onViewRemove(): void {}

  /** Stands above the name of a new team. */
  protected get createTips(): string {
    return '';
  }

  override perShow(): boolean {
    const isFree = !this.store.isInTeam();
    if (!isFree) this.onShowMyTeam();
    return isFree;
  }

  protected override childrenCreated(): void {
    this.btn_create.onTap(() => this.showCreatePanel());
    this.btn_refresh.onTap(() => this.#load(this.store.Refresh()).then(isNew => isNew && tell('刷新成功')));
    this.btn_search.onTap(() => {
      const { text } = this.tf_input;
      if (!text) void this.#load(this.store.Refresh());
      else if (Utils.Http.checkStrLegal(text)) void this.#load(this.store.Search(text));
    });
    void this.#load(this.store.GetCenterTeam());
    this.onViewCreated();
  }

  override updateView(params?: { showCreate?: boolean }): void {
    super.updateView();
    if (this.store.isInTeam()) {
      this.hide();
      this.onShowMyTeam();
    }
    if (params?.showCreate) this.showCreatePanel();
    this.updateList();
  }

  override onDestroy(): void {
    this.onViewRemove();
  }

  showCreatePanel(): void {
    const showTeam = () => {
      this.hide();
      this.onShowMyTeam();
    };
    const doneCB = (name: string) => void asking(() => this.store.Create(name), showTeam)();
    const defaultName = GameMVC.playerPy.playerInfoVO.name;
    const tips = this.createTips;
    PopUpManager.addPopUp({ obj: new CommonJiJieTeamCreatePanel({ defaultName, doneCB, tips }) });
  }

  updateList(): void {
    const rows = this.store.centerTeams.map(vo => ({
      vo,
      hasApplied: this.#applied.has(vo.id),
      apply: () => void this.#apply(vo.id),
    }));
    this.list_teams.show(this.Item, rows);
    this.gp_empty.visible = !rows.length;
  }

  async #apply(id: number): Promise<void> {
    if (!(await this.store.Apply(id)) || !this.stage) return;
    this.#applied.add(id);
    this.updateList();
  }

  async #load(asked: Promise<boolean>): Promise<boolean> {
    const isNew = await asked;
    if (isNew && this.stage) {
      this.#applied.clear();
      this.updateList();
    }
    return isNew;
  }
}

/** Names a new team. */
export class CommonJiJieTeamCreatePanel extends skinned('CommonJiJieTeamCreatePanelSkin', BasePanel) {
  constructor(
    private readonly params: { defaultName: string; doneCB: (name: string) => void; tips: string },
  ) {
    super();
  }

  protected override childrenCreated(): void {
    const { defaultName, doneCB, tips } = this.params;
    this.tf_input.text = defaultName;
    this.lb_tips.text = tips;
    this.btn_create.onTap(() => {
      const name = (this.tf_input.text = this.tf_input.text.slice(0, NAME_LENGTH));
      if (!Utils.Http.checkStrLegal(name)) return;
      doneCB(name);
      this.hide();
    });
  }
}
