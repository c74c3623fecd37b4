import { Config, constant } from '../../data/Config.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Tween } from '../../engine/tween.ts';
import { Component } from '../../engine/ui/Component.ts';
import type { manor as wire } from '../../gen/messages.ts';
import type { MapHost } from '../../map/engine/MapObj.ts';
import type { Tile } from '../../map/engine/terrain.ts';
import { PlayerNpc } from '../../map/engine/PlayerNpc.ts';
import { GameMVC } from '../../app/GameMVC.ts';

/** The first hero of a team, as dressed. */
function faceOf({ teamInfo }: wire.PlayerEntityInfo): string | undefined {
  const [{ code = 0, dermaCode = 0 } = {}] = teamInfo?.heroBaseInfoList ?? [];
  const derma = dermaCode ? Config.getHeroDermaConfig(dermaCode)?.avatar : undefined;
  return derma ?? Config.allHeroConfig()[code]?.avatar ?? constant('DefaultAvatar')?.[0];
}

const HOP = 16;

/** The state of the piece. */
function sideOf({ baseInfo }: wire.PlayerEntityInfo): string {
  if (GameMVC.loginPy.isSelf(baseInfo?.playerId)) return 'self';
  const own = GameMVC.playerPy.playerGuildVO.guildId;
  return own && baseInfo?.guild?.id === own ? 'mate' : '';
}

/** The piece that stands for a team: its first hero's portrait on a pin, and whose it is. */
class ManorPiece extends skinned('ManorPieceSkin', Component) {
  constructor() {
    super();
    this.createParts();
    Object.assign(this, { horizontalCenter: 0, bottom: 30 });
  }

  show(team: wire.PlayerEntityInfo): void {
    const { serverId = 0, name = '' } = team.baseInfo ?? {};
    this.state = sideOf(team);
    this.img_icon.source = `${faceOf(team)}_png`;
    this.lb_name.text = `S${serverId}.${name}`;
  }
}

/** A team on the map. While it works in a mine, nobody sees it. */
export class ManorPlayer extends PlayerNpc {
  readonly #piece = this.add(new ManorPiece());

  constructor(map: MapHost, team?: wire.PlayerEntityInfo) {
    super(map);
    if (team) this.show(team);
  }

  /** It hops from tile to tile. */
  protected override moveTo(tile: Tile): void {
    super.moveTo(tile);
    const ms = this.map.npcMovingDura / 2;
    Tween.removeTweens(this.#piece);
    Tween.get<ManorPiece>(this.#piece).to({ anchorY: HOP }, ms, 'quadOut').to({ anchorY: 0 }, ms, 'quadIn');
  }

  show(team: wire.PlayerEntityInfo): void {
    this.alpha = team.manorId ? 0 : 1;
    this.#piece.show(team);
  }
}
