/*
 * Holds the player's mounts and sends the requests that change them. Each request follows one
 * path: ask the server, stop with undefined if no reply came, merge the returned mounts, then
 * notify the views and refresh the notice dots where costs may have changed. The dots and the
 * per-kind checks compute from the held mounts and the config tables when called, so merging has
 * to come before notifying.
 */
import { notify } from '../../app/AppFacade.ts';
import { BaseProxy } from '../../app/BaseProxy.ts';
import { CN } from '../../app/CN.ts';
import { ask } from '../../app/messages.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import type { Row, Triple } from '../../data/tables.ts';
import { Held } from '../../data/vo/held.ts';
import type { gameDef, horse } from '../../gen/messages.ts';
import { CollectibleVO } from '../CollectibleVO.ts';
import { isEnough } from '../materials.ts';

export class MountVO extends CollectibleVO {}

/** What the next grade and the next star of a mount cost; nothing at the highest. */
const gradeCosts = ({ code, level }: MountVO): Triple[] =>
  readTriples(Config.horseGradeConfigByCode(code).find(row => row.level === level + 1)?.costs);
/**
 * Rows are keyed by the star they lead to: a mount with starLevel 0 pays the costs of the row with
 * level 1. Past the last row the list is empty, which isEnough doesn't count as payable, so no dot
 * lights.
 */
const starCosts = ({ code, starLevel }: MountVO): Triple[] =>
  readTriples(Config.horseStarConfigByCode(code).find(row => row.level === starLevel + 1)?.costs);

/** The player's mounts: one of each kind, and one of them is ridden. */
export class MountPy extends BaseProxy {
  static readonly N = 'MountPy';
  readonly allMountByUuid = new Held<gameDef.Horse, MountVO>(MountVO);
  horseCoreInfo: horse.HorseCoreInfo | undefined;
  handbookList: readonly number[] = [];
  readonly judgeIsEnough = isEnough;

  constructor() {
    super(MountPy.N);
    // Builds a callback that walks the mounts held at the time of the check; with no mounts it
    // answers false.
    const some = (is: (mount: MountVO) => boolean) => () => [...this.allMountByUuid.values()].some(is);
    NoticeManager.registerCB(NT.MOUNT_ACTIVATE, () =>
      Config.horseConfig().some(row => !this.mountOf(row.code) && isEnough(readTriples(row.costs))),
    );
    NoticeManager.registerCB(
      NT.MOUNT_UPDATE,
      some(mount => isEnough(gradeCosts(mount))),
    );
    NoticeManager.registerCB(
      NT.MOUNT_UPSTAR,
      some(mount => isEnough(starCosts(mount))),
    );
    NoticeManager.setChildType(NT.MOUNT, [NT.MOUNT_ACTIVATE, NT.MOUNT_UPDATE, NT.MOUNT_UPSTAR]);
    NoticeManager.followAmounts(NT.MOUNT);
  }

  mountOf(code: number): MountVO | undefined {
    return [...this.allMountByUuid.values()].find(mount => mount.code === code);
  }

  /**
   * The activation costs matter just while the kind is not owned; after that the next grade or the
   * next star decides.
   */
  checkNoticeByConfig({ code, costs }: Row<'t_horse'>): boolean {
    const mount = this.mountOf(code);
    return mount ? isEnough(gradeCosts(mount)) || isEnough(starCosts(mount)) : isEnough(readTriples(costs));
  }

  checkNoticeStarByConfig({ code }: Row<'t_horse'>): boolean {
    const mount = this.mountOf(code);
    return mount !== undefined && isEnough(starCosts(mount));
  }

  /**
   * Takes one mount, a list or undefined, as the replies carry each of them; undefined becomes an
   * empty list and changes nothing.
   */
  updateMountDict(mounts: gameDef.Horse | readonly gameDef.Horse[] = []): void {
    this.allMountByUuid.merge([mounts].flat() as gameDef.Horse[]);
  }

  async GetHorseInfo() {
    const reply = await ask('horse', 'GetHorseInfo');
    if (!reply) return undefined;
    this.updateMountDict(reply.horseList);
    this.#updateInfo(reply.info);
    NoticeManager.updateNotice(NT.MOUNT);
    return reply;
  }

  /** The new mount comes as a reward. */
  async ActivateHorse(code: number) {
    const reply = await ask('horse', 'ActivateHorse', { code });
    if (!reply) return undefined;
    this.updateMountDict(reply.clientReward?.horses);
    this.#grown();
    return reply;
  }

  async UpHorseGrade(uuid: string) {
    const reply = await ask('horse', 'UpHorseGrade', { uuid });
    if (!reply) return undefined;
    this.updateMountDict(reply.horse);
    this.#updateInfo(reply.info);
    this.#grown();
    return reply;
  }

  async UpHorseStar(uuid: string) {
    const reply = await ask('horse', 'UpHorseStar', { uuid });
    if (!reply) return undefined;
    this.updateMountDict(reply.horse);
    this.#updateInfo(reply.info);
    // The main view and the dots are refreshed first, then the star panel, all from the mount
    // merged above.
    this.#grown();
    notify(CN.MOUNT_UPDATESTAR);
    return reply;
  }

  /** The one that was ridden before rests. */
  async PutHorseOn(uuid: string) {
    const reply = await ask('horse', 'PutHorseOn', { uuid });
    if (!reply) return undefined;
    // Both mounts are merged before the notification, so the redraw sees the old one already at
    // rest. The dots need no refresh, as they depend on owned kinds, grades, stars and materials,
    // not on who is ridden.
    this.updateMountDict(reply.horse);
    this.updateMountDict(reply.oldHorse);
    notify(CN.MOUNT_UPDATEMAIN);
    return reply;
  }

  async PutHorseDown(uuid: string) {
    const reply = await ask('horse', 'PutHorseDown', { uuid });
    if (!reply) return undefined;
    this.updateMountDict(reply.horse);
    notify(CN.MOUNT_UPDATEMAIN);
    return reply;
  }

  #updateInfo(info: horse.HorseInfo | undefined): void {
    // A reply without info keeps the core info and handbook known so far.
    if (!info) return;
    this.horseCoreInfo = info.coreInfo;
    this.handbookList = info.handbookList;
  }

  #grown(): void {
    notify(CN.MOUNT_UPDATEMAIN);
    NoticeManager.updateNotice(NT.MOUNT);
  }
}
