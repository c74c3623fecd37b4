import { notify } from '../app/AppFacade.ts';
import { CN } from '../app/CN.ts';
import { ask } from '../app/messages.ts';
import { NoticeManager } from '../app/NoticeManager.ts';
import { NT } from '../app/NT.ts';
import { constant } from '../data/Config.ts';
import { RiskMultiSRoomInfo } from '../data/vo/maps.ts';
import type { riskMulti } from '../gen/messages.ts';

/** The room of those who explore together. */
export class ExplorersRoom {
  readonly riskMultiRoomInfo = new RiskMultiSRoomInfo();

  constructor() {
    NoticeManager.registerCB(NT.GUAJI_MULTI, () => this.checkMultiNotice());
  }

  async RiskMultiCommand(name: 'GetRoomInfo' | 'ApplyRoom' | 'QuitRoom', body: riskMulti.ApplyRoom = {}) {
    const reply = await ask('riskMulti', name, body);
    if (reply?.info) this.updateRiskMultiRoomInfo(reply.info);
    return reply;
  }

  updateRiskMultiRoomInfo(info: riskMulti.SRoomInfo): void {
    this.riskMultiRoomInfo.update(info);
    NoticeManager.updateNotice(NT.GUAJI_MULTI);
    notify(CN.GUAJI_MULTI_GUAJI_ROOM_UPDATE);
  }

  /** Seconds that a member stays, and how many there are at most. */
  get riskMultiConstV(): { stay: number; capacity: number } {
    const [, stay = 0, capacity = 0] = constant('riskMultiConfig') ?? [];
    return { stay, capacity };
  }

  checkMultiNotice(): boolean {
    const { riskMultiRoomInfo: room } = this;
    return room.id !== 0 && room.amIOwner() && room.members.length < this.riskMultiConstV.capacity;
  }
}
