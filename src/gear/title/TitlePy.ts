import { notify } from '../../app/AppFacade.ts';
import { BaseProxy } from '../../app/BaseProxy.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { ask } from '../../app/messages.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import type { Row } from '../../data/tables.ts';
import { BaseVO } from '../../data/vo/BaseVO.ts';
import { readRecord } from '../../engine/json.ts';
import type { title } from '../../gen/messages.ts';

/** The player's titles. A message changes only what it names. */
export class TitleInfo extends BaseVO<title.TitleInfo> {
  /** With the second from which each counts; 0: for ever. */
  titleList: title.TitleCoreInfo[] = [];
  /** What all of them add, by attribute. */
  attr: Record<string, number> = {};
  /** The one that is worn. */
  code = 0;
  fightCap = 0;

  override update(info: title.TitleInfo): void {
    super.update(info);
    this.titleList = info.titleList ?? this.titleList;
    if (info.attr) this.attr = readRecord(info.attr);
    this.code = info.code || this.code;
    this.fightCap = info.fightCap || this.fightCap;
  }
}

/** Honours that the player has earned, and the one that everybody sees. */
export class TitlePy extends BaseProxy {
  static readonly N = 'TitlePy';
  readonly titleInfo = new TitleInfo();

  constructor() {
    super(TitlePy.N);
    NoticeManager.registerCB(NT.TITLE, this.updateNotice, this, MODULE.Title);
  }

  async GetTitleInfo(): Promise<void> {
    const reply = await ask('title', 'GetTitleInfo');
    if (!reply) return;
    // This answer tells everything: what it leaves out is gone.
    Object.assign(this.titleInfo, { code: 0, attr: {}, fightCap: 0 });
    this.update(reply.info);
  }

  async ActivateTitle(code: number) {
    const reply = await ask('title', 'ActivateTitle', { code });
    if (!reply) return undefined;
    this.update(reply.info);
    return reply;
  }

  async PutTitleOn(code: number) {
    return this.#worn(await ask('title', 'PutTitleOn', { code }));
  }

  async PutTitleDown(code: number) {
    return this.#worn(await ask('title', 'PutTitleDown', { code }));
  }

  update(info: title.TitleInfo | undefined): void {
    if (info) this.titleInfo.update(info);
    // Messages can't say that none is worn any more, but a title that is gone isn't.
    const { code } = this.titleInfo;
    if (code && this.getCodeDt(code) < 0) this.titleInfo.code = GameMVC.playerPy.playerInfoVO.titleCode = 0;
    NoticeManager.updateNotice(NT.TITLE);
    notify(CN.TITLE_UPDATE);
  }

  /** The second from which an owned title counts, or -1. */
  getCodeDt(code: number): number {
    const owned = this.titleInfo.titleList.find(title => title.code === code);
    return owned ? (owned.dt ?? 0) : -1;
  }

  canActivate({ code, costs }: Row<'t_title'>): boolean {
    return this.getCodeDt(code) < 0 && GameMVC.backpackPy.checkEnough(readTriples(costs));
  }

  updateNotice(): boolean {
    return Object.values(Config.titleConfig()).some(row => this.canActivate(row));
  }

  #worn(reply: title.PutTitleOnR | undefined) {
    if (!reply) return undefined;
    this.titleInfo.code = GameMVC.playerPy.playerInfoVO.titleCode = reply.code ?? 0;
    notify(CN.TITLE_UPDATE);
    return reply;
  }
}
