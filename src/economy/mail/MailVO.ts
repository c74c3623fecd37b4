import { DAY, serverTime, wallClock } from '../../data/calendar.ts';
import { BaseVO } from '../../data/vo/BaseVO.ts';
import { Config } from '../../data/Config.ts';
import type { Triple } from '../../data/tables.ts';
import { EMailStatus, EMailType, EMailValueType } from '../../data/enums/mail.ts';
import { GeneralConfig } from '../../app/GeneralConfig.ts';
import { readJson, readList } from '../../engine/json.ts';
import { parseMarkup } from '../../engine/text/markup.ts';
import type { TextRun } from '../../engine/text/Label.ts';
import type { mail } from '../../gen/messages.ts';
import { toneOnPaper } from '../../data/display/colors.ts';

const LINE_BREAK = 'brbrbr';
const { EMailTypeSystem, EMailTypeReward, EMailTypeCreateRole, EMailTypeVipMail } = EMailType;
/** Their own text replaces that of the table. */
const written = new Set<number>([EMailTypeSystem, EMailTypeReward, EMailTypeCreateRole, EMailTypeVipMail]);

type Gap = readonly [kind: number, value: string | readonly Triple[]] | undefined;

/** What a mail tells in the gap after a fragment. */
function gapRuns(gap: Gap): TextRun[] {
  if (!Array.isArray(gap)) return [];
  const [kind, value] = gap;
  if (kind === EMailValueType.EMailValueTypeText) return [{ text: ` ${value as string}` }];
  if (kind !== EMailValueType.EMailValueTypeCode) return [];
  return readList<Triple>(value, Array.isArray).flatMap(([type, code, num]) => {
    const row = GeneralConfig.getEntityConfigByCode(type, code);
    const style = { textColor: toneOnPaper(row?.color ?? 0) };
    return [{ text: ` ${row?.name ?? ''}`, style }, { text: ` x${num}` }];
  });
}

export class MailVO extends BaseVO<mail.MailInfo> {
  uuid = '';
  /** The kind, as text. */
  key = '';
  content = '';
  sendTime = 0;
  expireTime = 0;
  status: number = EMailStatus.EMailStatusUnread;
  attachs = '';
  propertys = '';
  theme = '';

  constructor(message: mail.MailInfo) {
    super();
    this.update(message);
  }

  override update(message: mail.MailInfo): void {
    super.update(message);
    const { uuid = '', key = '', content = '', sendTime = 0, expireTime = 0, status = 0 } = message;
    const { attachs = '', propertys = '', theme = '' } = message;
    Object.assign(this, { uuid, key, content, sendTime, expireTime, status, attachs, propertys, theme });
  }

  get isRead(): boolean {
    return this.status === EMailStatus.EMailStatusRead;
  }

  get attachments(): Triple[] {
    return readList(this.attachs, Array.isArray);
  }

  get title(): string {
    return this.theme || Config.mailConfig()[this.key]?.theme || '';
  }

  get daysLeft(): number {
    return Math.max(0, Math.floor((this.expireTime - serverTime()) / DAY));
  }

  /** Month and day of the sending. */
  get sent(): { month: number; day: number } {
    const date = new Date(wallClock(this.sendTime) * 1000);
    return { month: date.getUTCMonth() + 1, day: date.getUTCDate() };
  }

  /** Fragments of the table or the mail, each followed by what this mail says there. */
  getContentTextFlow(): TextRun[] {
    const row = Config.mailConfig()[this.key];
    if (!row) console.log('找不到邮件配置', this.key);
    const template = this.content && written.has(Number(this.key)) ? this.content : (row?.content ?? '');
    const isText = typeof template === 'string' && !template.trim().startsWith('[');
    const fragments = isText ? [template] : readJson<string[]>(template, [String(template)]);
    const gaps = readList<Gap>(this.propertys);
    return fragments.flatMap((fragment, index) => [
      ...parseMarkup(String(fragment)).map(run => (run.text === LINE_BREAK ? { text: '\n' } : run)),
      ...gapRuns(gaps[index]),
    ]);
  }
}
