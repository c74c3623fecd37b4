import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { RiskEventType } from '../../data/enums/map.ts';
import type { EventVO } from '../../data/vo/maps.ts';
import { Group } from '../../engine/display/Group.ts';
import { Ev } from '../../engine/events.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import type { stormWar } from '../../gen/messages.ts';
import { DEAR, EventPoint, EventPointFactory } from '../../map/engine/EventPoint.ts';
import type { MapHost } from '../../map/engine/MapObj.ts';
import { PlayerNpc } from '../../map/engine/PlayerNpc.ts';

const BODY = { touchEnabled: true, width: 90, height: 150, horizontalCenter: 0, bottom: 35 };
const HEAD = 186;

export const nameOf = ({ serverId = 0, name = '' }: { serverId?: number; name?: string }): string =>
  `S${serverId}.${name}`;

/** Over a player's head; the champion's is golden. */
export class NamePlate extends skinned('StormWarNameSkin', Component) {
  constructor() {
    super();
    this.createParts();
    Object.assign(this, { horizontalCenter: 0, bottom: HEAD, touchChildren: false });
  }

  update(player: stormWar.SPlayerBase): void {
    const { champion } = GameMVC.stormWarPy.war;
    this.lb_name.text = nameOf(player);
    this.state = champion?.playerId === player.playerId ? 'champion' : '';
  }
}

/** Another player on the layer, who can be challenged. */
export class StormWarPlayer extends PlayerNpc {
  readonly #plate = this.add(new NamePlate());

  constructor(
    map: MapHost,
    private readonly player: stormWar.SPlayerBase,
  ) {
    super(map, player);
    this.updateChampion();
    this.touchEnabled = this.touchChildren = true;
    this.add(Object.assign(new Group(), BODY));
  }

  updateChampion(): void {
    this.#plate.update(this.player);
  }
}

/** A guard of the layer. */
class StormWarCreep extends EventPoint {
  override aStarCost = DEAR;

  constructor(map: MapHost, vo: EventVO) {
    super(map, vo);
    this.once(
      Ev.ADDED,
      () =>
        void Utils.DragonBoneTools.playOnce({
          effectName: 'common_fbzcguaichuxian',
          parent: this.gp_foot,
        }),
    );
  }

  protected override onDataChange(): void {
    const { model = '', difficulty = 0 } = Config.stormWarCreep()[this.vo.info.creepCode] ?? {};
    this.showShadow(difficulty);
    this.showModel(model);
    if (difficulty) this.showSign('difficultySign', `_guaji_m_json.mx_img_jian${difficulty}`, 128, 0.8);
  }

  override onTrigger(): void {
    if (!this.checkTriggerCD()) return;
    facade().showSubView('StormWarMediator', 'DIALOG', { data: this.vo.info, isCreep: true });
  }
}
EventPointFactory.register({ [RiskEventType.StormWarCreep]: (map, vo) => new StormWarCreep(map, vo) });
