import { EMailStatus, EMailType } from '../../../src/data/enums/mail.ts';
import type { mail as wire } from '../../../src/gen/messages.ts';
import { online, type Handlers } from '../handlers.ts';
import { type Player } from '../World.ts';
import { now } from '../days.ts';

const DAY = 86_400;

type Things = readonly (readonly [type: number, code: number, num: number])[];

export function makeMail(
  key: number,
  { attachs = [] as Things, propertys = [] as readonly unknown[], age = 0, content = '' } = {},
): wire.MailInfo {
  const sendTime = now() - age;
  return {
    uuid: crypto.randomUUID(),
    key: String(key),
    content,
    sendTime,
    expireTime: sendTime + 16 * DAY - 1,
    status: EMailStatus.EMailStatusUnread,
    attachs: attachs.length ? JSON.stringify(attachs) : '{}',
    propertys: JSON.stringify(propertys),
    theme: '',
  };
}

const all = new WeakMap<Player, Map<string, wire.MailInfo>>();

/** A new player finds a few mails. */
export function mailsOf(player: Player): Map<string, wire.MailInfo> {
  let mails = all.get(player);
  if (mails) return mails;
  const prize: Things = [
    [1, 1, 30],
    [3, 30_000_001, 5],
  ];
  const first = [
    makeMail(EMailType.EMailTypeCreateRole, {
      attachs: [
        [1, 1, 188],
        [1, 2, 8888],
        [3, 30_000_007, 2],
      ],
    }),
    makeMail(EMailType.EMailTypeReward, { attachs: prize }),
    makeMail(EMailType.EMailTypeSystem, {
      content: '今晚的维护已经结束。<font color=0xC2601C>感谢你的耐心等待！</font>灯塔的灯仍然亮着。',
    }),
  ];
  all.set(player, (mails = new Map(first.map(mail => [mail.uuid!, mail]))));
  return mails;
}

/** Brings somebody a mail, also while they are away. */
export function sendMail(player: Player, ...mail: Parameters<typeof makeMail>): void {
  const newMail = makeMail(...mail);
  mailsOf(player).set(newMail.uuid!, newMail);
  online.get(player.id)?.push('mail.NewMailP', { newMail });
}

const thingsOf = ({ attachs = '{}' }: wire.MailInfo): Things => {
  const things = JSON.parse(attachs);
  return Array.isArray(things) ? things : [];
};

/** Of several mails each kind of thing is told once. */
function summed(things: Things): Things {
  const amounts = new Map<string, number>();
  for (const [type, code, num] of things) {
    const key = `${type} ${code}`;
    amounts.set(key, (amounts.get(key) ?? 0) + num);
  }
  return [...amounts].map(([key, num]) => [...(key.split(' ').map(Number) as [number, number]), num]);
}

export const mail: Handlers<'mail'> = {
  GetMailList: (_body, { player }) => ({ mailList: [...mailsOf(player).values()] }),
  ReadMail({ uuid = '' }, { player }) {
    const mails = [...mailsOf(player).values()].filter(
      entry => (!uuid || entry.uuid === uuid) && entry.status === EMailStatus.EMailStatusUnread,
    );
    for (const entry of mails) entry.status = EMailStatus.EMailStatusRead;
    const things = summed(mails.flatMap(entry => thingsOf(entry)));
    return { mailList: mails, ...(things.length && { clientReward: player.earn(things) }) };
  },
  DelMail({ uuid = '' }, { player }) {
    const mails = mailsOf(player);
    const delList = [...mails.values()]
      .filter(entry => (uuid ? entry.uuid === uuid : entry.status === EMailStatus.EMailStatusRead))
      .map(entry => entry.uuid!);
    for (const gone of delList) mails.delete(gone);
    return { delList };
  },
};
