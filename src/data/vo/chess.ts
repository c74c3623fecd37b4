import type { gameDef, wchess } from '../../gen/messages.ts';
import { Config } from '../Config.ts';
import { ZZQ_CONST } from '../display/screens.ts';
import { BaseVO } from './BaseVO.ts';
import { mirror } from './mirror.ts';

/** From here on lives are debts: 1003 stands for -3. */
const DEBT = 1000;

/** A hero of auto-chess: on the board, on the bench or for sale. */
export class SWchessHeroVO extends mirror({
  uuid: '',
  code: 0,
  attr: undefined as string | undefined,
  pos: 0,
  starLevel: 0,
  skillList: [] as gameDef.HeroSkill[],
  fightCap: 0,
}) {
  readonly voType = 'chess';

  constructor(message?: wchess.SWchessHero) {
    super();
    if (message) this.update(message);
  }

  get config() {
    return Config.chessHero()[this.code];
  }

  get isInFormation(): boolean {
    return this.pos <= ZZQ_CONST.SHANGZHEN_NUM;
  }
}

/** A player in the room. */
export class SWchessPlayerVO extends mirror({
  name: '',
  level: 0,
  avatar: '',
  life: 0,
  exp: 0,
  gold: 0,
  uuid: '',
  dt: 0,
  isAutoRefresh: false,
  /** 10,005: five wins in a row; 20,003: three losses. */
  winLoseStreak: 0,
  /** JSON text. */
  stationList: undefined as string | undefined,
  winNum: 0,
  loseNum: 0,
  killNum: 0,
  grade: 0,
  hGrade: 0,
  starLevelTargeted: [] as number[],
  maxRank: 0,
  battleRecordList: [] as wchess.BattleRecordInfo[],
}) {
  constructor(message: wchess.SWchessPlayer) {
    super();
    this.update(message);
  }

  override update(message: wchess.SWchessPlayer): void {
    super.update(message);
    if (this.life >= DEBT) this.life = -(this.life % DEBT);
  }
}

export class SWchessRoomVO extends mirror({
  /** 0: in no room. */
  id: 0,
  status: 0,
  dt: 0,
  leader: '',
  /** The player's own id in this room. */
  uuid: '',
  sysDt: 0,
  opponentList: [] as wchess.SOpponentInfo[],
  endDt: 0,
}) {
  readonly players: SWchessPlayerVO[] = [];

  override update({ players, ...plain }: wchess.SWchessRoom): void {
    super.update(plain);
    BaseVO.updateArr(players, this.players, SWchessPlayerVO, ({ uuid }) => uuid);
  }
}
