import type { loginGame } from '../../gen/messages.ts';
import { Utils } from '../../app/Utils.ts';
import { DAY, serverTime, wallClock } from '../calendar.ts';
import { SWITCH } from '../enums/SWITCH.ts';

const HOUR = 3600;
const NOTICE_TIME = 10_000;

/** The account at the channel. */
export class UserVO {
  uuid = '';
  username = '';
  password = '';
  /** The channel's token; the web API checks it. */
  verify_token = '';
  /** What else the channel tells, as its page or shell puts it. */
  login_ext: unknown = {};
  /** -1 before the web API has accepted the account, 0 afterwards. */
  loginState = -1;
  /** For the login server. */
  t_token = '';
  login_loign_ext: { p_uid: unknown } | undefined;
  age: number | undefined;
  /** Seconds played today. */
  loginTime: number | undefined;
  isTodayHoliday: boolean | undefined;

  /** True when a minor must stop playing now; `ms` is what was played since the last call. */
  checkAddictive(ms?: number): boolean {
    if (
      !Utils.SDKMgr.getPerformConfig(SWITCH.SWITCH_CERTIFICATE) ||
      typeof this.age !== 'number' ||
      !(this.age < 18)
    )
      return false;
    this.loginTime = (this.loginTime ?? 0) + (ms ?? 0) / 1000;
    const hour = Math.floor((wallClock(serverTime()) % DAY) / HOUR);
    if (hour >= 22 || hour < 8) return refuse('未成年人晚上22点-次日早上8点为防沉迷时间段');
    if (this.isTodayHoliday === undefined) console.warn('还没拿到今天是否节日的信息');
    if (this.loginTime < (this.isTodayHoliday ? 3 : 1.5) * HOUR) return false;
    return refuse('今日已进入防沉迷时间限制(节假日3小时，其他时间1.5小时)');
  }
}

function refuse(text: string): true {
  Utils.MsgUtils.addMidMsg(text, NOTICE_TIME);
  return true;
}

/** A server of the list, as the web API describes it. */
export interface ServerVO {
  s_id: number;
  s_ip: string;
  port: string | number;
  sPort: string | number;
  s_name: string;
  /** 1 full, 2 and 3 open (3: new), 4 under maintenance. */
  s_healthStatus: string | number;
  area: number;
  list_name: string;
  s_Allnum: string | number;
  /** The account's roles there. */
  playerList?: { lev: string | number; head?: string; name?: string };
}

/** What the game server said at the login. */
export class LoginGameVO {
  sysDt = 0;
  timeZone: string | undefined;
  serverOpenDt = 0;
  offlineTime: number | undefined;
  /** The role has been named. */
  isCreated = false;
  /** A realm of one server: names show without its number. */
  singleSign = false;

  update(reply: loginGame.LoginGameR): void {
    this.offlineTime = reply.offlineTime;
    this.isCreated = reply.isCreated ?? false;
    this.updateInGame(reply);
  }

  updateInGame({ sysDt, timeZone, serverOpenDt, singleSign }: loginGame.GetServerInfoR): void {
    this.sysDt = sysDt ?? this.sysDt;
    this.timeZone = timeZone;
    this.serverOpenDt = serverOpenDt ?? 0;
    this.singleSign = singleSign ?? false;
  }
}
