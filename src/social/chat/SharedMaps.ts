import { notify } from '../../app/AppFacade.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { ask } from '../../app/messages.ts';
import { CoordinateVO } from '../../data/vo/teams.ts';
import type { coordinate } from '../../gen/messages.ts';

interface Positions {
  /** The player's own, or that of the own team. */
  me: CoordinateVO | undefined;
  others: CoordinateVO[];
}

/** What a move may leave as it is. */
type Axis = number | string | undefined;

const numberOr = (value: Axis, held: number): number => (value === undefined ? held : Number(value));

/**
 * Where players and teams stand on the maps that they share; a map is known by the module of its mode. The server
 * keeps the positions, and a team goes where its leader goes.
 */
export class SharedMaps {
  readonly coordinateBases: Record<number, Positions | undefined> = {};

  getMyCoordinateInfo = (type: number): CoordinateVO | undefined => this.coordinateBases[type]?.me;

  getOtherCoordinateInfo = (type: number): CoordinateVO[] | undefined => this.coordinateBases[type]?.others;

  GetCoordinateInfo = async (type: number): Promise<void> => {
    const reply = await ask('coordinate', 'GetCoordinateInfo', { type });
    if (reply) this.updateCoordinate(type, reply.infos);
  };

  /** False if it stays as it was. */
  SyncCoordinateInfo = async (x: Axis, y: Axis, z: Axis, type: number): Promise<boolean> => {
    const me = this.getMyCoordinateInfo(type);
    if (!me?.amILeader) return false;
    const target = { x: numberOr(x, me.x), y: numberOr(y, me.y), z: numberOr(z, me.z) };
    if (!(await ask('coordinate', 'SyncCoordinateInfo', { type, coordinate: target }))) return false;
    Object.assign(me, target);
    notify(CN.MAIN_COORDINATEINFO_UPDATE, { type });
    return true;
  };

  /** The own team is among the others as well; a player alone is not. */
  updateCoordinate = (type: number, records: readonly coordinate.SCoordianteBase[] | undefined): void => {
    if (!Array.isArray(records)) return;
    const positions = (this.coordinateBases[type] ??= { me: undefined, others: [] });
    const { isSelf } = GameMVC.loginPy;
    const isOwnTeam = ({ team }: coordinate.SCoordianteBase) =>
      team?.members?.some(({ baseInfo }) => isSelf(baseInfo?.playerId)) ?? false;
    const isMe = ({ playerBaseInfo }: coordinate.SCoordianteBase) => isSelf(playerBaseInfo?.playerId);
    for (const record of records as readonly coordinate.SCoordianteBase[]) {
      if (!isMe(record) && !isOwnTeam(record)) continue;
      const me = (positions.me ??= new CoordinateVO());
      me.update(record);
      me.amILeader = isMe(record) || isSelf(record.team?.leader);
    }
    const others = records.filter(record => !isMe(record));
    positions.others.length = Math.min(positions.others.length, others.length);
    others.forEach((record, index) => (positions.others[index] ??= new CoordinateVO()).update(record));
    notify(CN.MAIN_COORDINATEINFO_UPDATE, { type });
  };
}
