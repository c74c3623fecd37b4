import { BasePanel } from '../../app/BaseFull.ts';
import { serverTime } from '../../data/calendar.ts';
import type { ApplyRecordVO } from '../../data/vo/teams.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { nameWithServer, openCard, type ICommonJiJieInterface } from './teams.ts';

interface ApplyRow {
  vo: ApplyRecordVO;
  opprCB: () => void;
}

class CommonJiJieMyTeamApplyRender extends skinned('CommonJiJieMyTeamApplySkin', ItemRenderer)<ApplyRow> {
  protected override childrenCreated(): void {
    this.btn_oppr.label = '通 过';
    this.btn_oppr.onTap(() => this.data.opprCB());
    this.cu_ph_1.onTap(() => openCard(this.data.vo.member.baseInfo.playerId));
  }

  protected override dataChanged(): void {
    const { member, dt } = this.data.vo;
    const { baseInfo } = member;
    this.cu_ph_1.updateData({ vo: baseInfo });
    this.lb_name.text = nameWithServer(baseInfo.serverId, baseInfo.name, true);
    this.item_fightCap.update(baseInfo.fightCap);
    const since = Math.max(0, serverTime() - dt);
    this.lb_time.text = Utils.TimerManager.getTimeLeftDescBySecond(since);
  }
}

/** Who wants to join the own team. */
export abstract class CommonJiJieMyTeamApplyPanel extends skinned(
  'CommonJiJieMyTeamApplyPanelSkin',
  BasePanel,
) {
  protected abstract readonly store: ICommonJiJieInterface;

  constructor(private readonly closed?: () => void) {
    super();
  }

  /** Loads the applications. */
  protected abstract onFetch(): Promise<void>;
  protected onViewCreated(): void {}
  protected onViewRemove(): void {}

  protected override childrenCreated(): void {
    this.btn_dele.onTap(async () => {
      if (!(await this.store.Refuse(0))) return;
      this.store.applyRecords.length = 0;
      this.updateInfo();
    });
    void this.#load();
    this.onViewCreated();
  }

  override onDestroy(): void {
    this.onViewRemove();
    this.closed?.();
  }

  /** Those that can be accepted. */
  protected get records(): ApplyRecordVO[] {
    return this.store.applyRecords;
  }

  updateInfo(): void {
    const { store } = this;
    if (!store.isInTeam()) {
      this.lb_count.text = '0';
      return tell('暂无队伍信息');
    }
    this.lb_count.text = `请求信息:${store.applyRecords.length}`;
    const rows = this.records.map(vo => ({ vo, opprCB: () => this.#agree(vo) }));
    this.list_apply.show(CommonJiJieMyTeamApplyRender, rows);
    this.gp_empty.visible = !rows.length;
  }

  async #load(): Promise<void> {
    await this.onFetch();
    if (this.stage) this.updateInfo();
  }

  async #agree(vo: ApplyRecordVO): Promise<void> {
    const { store } = this;
    const { playerId } = vo.member.baseInfo;
    // Who has gone elsewhere meanwhile asks no more.
    if (!(await store.Agree(playerId!))) return this.#load();
    store.applyRecords = store.applyRecords.filter(({ member }) => member.baseInfo.playerId !== playerId);
    this.updateInfo();
  }
}
