import { EGuildPositionType as Position } from '../../src/data/enums/guild.ts';
import type { chat } from '../../src/gen/messages.ts';
import { tables } from '../tables/index.ts';
import { today } from './days.ts';
import { everybody } from './neighbours.ts';

/** Somebody's part in a guild. */
interface Member {
  position: number;
  /** Of the last sign-in. */
  day: number;
  /** Of that day, and in all. */
  dDevote: number;
  wDevote: number;
}

const levelOf = (level: number) => tables.t_guild_level_upgrade![level]!;

export class Guild {
  exp = 0;
  /** Whom the president still has to let in, and since when they wait. */
  readonly applicants = new Map<number, number>();
  readonly members = new Map<number, Member>();
  /** What was said in its channel. */
  readonly talk: chat.SChatMsg[] = [];

  constructor(
    readonly id: number,
    public name: string,
    public avatar: string,
    public notice = '',
    public level = 1,
  ) {}

  get isFull(): boolean {
    return this.members.size >= levelOf(this.level).mLimit!;
  }

  get president(): number {
    return this.with(Position.EGuildPositionTypePresident)[0]!;
  }

  with(position: number): number[] {
    return [...this.members].filter(([, member]) => member.position === position).map(([id]) => id);
  }

  admit(playerId: number, position: number = Position.EGuildPositionTypeOridinary): void {
    for (const guild of guilds) guild.applicants.delete(playerId);
    this.members.set(playerId, { position, day: 0, dDevote: 0, wDevote: 0 });
  }

  /** The next in rank takes the president's place; an empty guild is dissolved. */
  dismiss(playerId: number): void {
    const wasPresident = this.president === playerId;
    this.members.delete(playerId);
    const heir = [...this.members.values()].sort((a, b) => b.position - a.position)[0];
    if (wasPresident && heir) heir.position = Position.EGuildPositionTypePresident;
    if (!heir) guilds.splice(guilds.indexOf(this), 1);
  }

  /** Once a day a member does something for the guild. */
  devote(playerId: number, amount: number): void {
    const member = this.members.get(playerId)!;
    member.day = today();
    member.dDevote = amount;
    member.wDevote += amount;
    this.exp += amount;
    while (levelOf(this.level + 1) && this.exp >= levelOf(this.level).exp!)
      this.exp -= levelOf(this.level++).exp!;
  }
}

const AVATAR = '_guild_m_json.gonghui_icon_qizhi';

/** Ids count on from ten thousand times the server's number. */
const FIRST_ID = 10_001;

const first: readonly (readonly [name: string, level: number, members: number, notice: string])[] = [
  ['灯塔守望', 9, 26, '灯塔不灭，我们不散。每晚八点一起打首领！'],
  ['雾海旅团', 7, 22, '慢慢走，别掉队。新人有什么不懂的尽管问。'],
  ['金麦酒馆', 5, 17, '进门先喝一杯麦酒，签到不要忘。'],
  ['北境之狼', 4, 15, '只收每天都来的伙伴，三天不上线会被请出公会。'],
  ['星火远征', 2, 8, ''],
  ['猫与提灯', 1, 4, '随缘小公会，养猫的优先。'],
];

/** All guilds of the world; players may found more. */
export const guilds: Guild[] = first.map(([name, level, size, notice], index) => {
  const guild = new Guild(FIRST_ID + index, name, `${AVATAR}0${index + 1}`, notice, level);
  guild.exp = Math.round(levelOf(level).exp! * 0.4);
  const before = first.slice(0, index).reduce((sum, [, , members]) => sum + members, 0);
  everybody.slice(before, before + size).forEach(({ playerId }, rank) => {
    guild.members.set(playerId!, {
      position: Math.max(Position.EGuildPositionTypeOridinary, Position.EGuildPositionTypePresident - rank),
      day: today() - (rank % 2),
      dDevote: 10,
      wDevote: 10 * ((rank * 3) % 7),
    });
  });
  return guild;
});

export const guildOf = (playerId: number | undefined): Guild | undefined =>
  guilds.find(({ members }) => members.has(playerId!));
