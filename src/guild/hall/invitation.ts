/*
 * Posts the guild's invitation to the chat and keeps the player from repeating it too soon. The
 * time of the last one lies in local storage, and both the check and the hall's countdown are
 * worked out from it.
 */
import { serverTime } from '../../data/calendar.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { constant } from '../../data/Config.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { EChatChannelType, EChatJumpType, EChatSendCheckType } from '../../data/enums/social.ts';

/** When the player invited last, in server seconds. */
const KEY = 'GuildInviteTime';

const cooldown = (): number => constant('GuildInviteCD') ?? 0;

/** Seconds until the player may invite again. */
export function invitationWait(): number {
  const last = Number(Utils.LocalStorageUtil.getItem(KEY) ?? 0);
  // Invited at 1000 with a cooldown of 90, at 1030 there are 60 seconds left. The result is
  // negative once the wait is over, so callers test for more than 0.
  return last + cooldown() - serverTime();
}

/** Tells the whole server that the guild takes members. */
export async function invite(): Promise<void> {
  const { guildDetail } = GameMVC.guildPy;
  if (!guildDetail) return;
  if (invitationWait() > 0) return tell(`邀请信息每${cooldown() / 60}分钟可发送一次，暂时无法发送`);
  const { name, guildId } = guildDetail;
  // The two entries fill the two %s of the message in this order.
  const links = [
    [EChatJumpType.ShowInfo, name, guildId, EEntityType.EEntityTypeGuild],
    [EChatJumpType.JumpModule, '>>申请加入', guildId, MODULE.GuildHall],
  ];
  const isSent = await GameMVC.mainPy.SendMessage(
    EChatChannelType.SameServer,
    '%s公会诚意邀请你的加入!%s',
    undefined,
    EChatSendCheckType.None,
    JSON.stringify(links),
  );
  if (!isSent) return;
  tell('发送成功');
  // Stored only after a successful send, so a failure costs no waiting time.
  Utils.LocalStorageUtil.setItem(KEY, String(serverTime()));
}
