import { beforeEach, expect, test, vi } from 'vitest';
import '../../gen/widgets.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { startShell } from '../../app/testing.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { advance, tap } from '../../engine/testing.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import { MailPy } from './MailPy.ts';
import { MailVO } from './MailVO.ts';
import { VIPMail } from './VIPMail.ts';

let mailPy: MailPy;
let reply: object | undefined;

beforeEach(() => {
  loadGenerated();
  startShell();
  Object.assign(Config.pack, {
    t_mail: {
      3: { key: 3, theme: '结算', content: '["第","名","brbrbr","获得："]' },
      1: { key: 1, theme: '通知', content: ['模板'] },
    },
    t_item: { 30_000_001: { code: 30_000_001, name: '药剂' } },
  });
  vi.spyOn(Utils.Socket, 'send').mockImplementation(async () => reply);
  vi.spyOn(Utils.MsgUtils, 'addVipMailHead').mockImplementation(() => {});
  GameMVC.backpackPy = { handleClientReward: vi.fn() } as never;
  mailPy = GameMVC.mailPy = new MailPy();
});

test('a text is put together from the table and what the mail says in its gaps', () => {
  const textOf = (message: object) =>
    new MailVO(message)
      .getContentTextFlow()
      .map(({ text }) => text)
      .join('');
  const gaps = '[[1,"8"],null,null,[2,[[3,30000001,5]]]]';
  expect(textOf({ key: '3', propertys: gaps })).toBe('第 8名\n获得： 药剂 x5');
  expect(textOf({ key: '3', content: '别的', propertys: '' })).toBe('第名\n获得：');
  expect(textOf({ key: '1', content: '<font color=0xff0000>写的</font>' })).toBe('写的');
  expect(textOf({ key: '1' })).toBe('模板');
  expect(textOf({ key: '999' })).toBe('');
  // Written by people, for people.
  expect(textOf({ key: '1', content: '[维护补偿] 攻击<100', propertys: '[5]' })).toBe('[维护补偿] 攻击<100');
  for (const attachs of ['{}', '[5]', 'nothing']) expect(new MailVO({ attachs }).attachments).toEqual([]);
});

test('unread mails call until they are read or gone', async () => {
  const isLit = () => NoticeManager.isNoticeShow(NT.MAIL);
  mailPy.updateMailList([
    { uuid: 'a', key: '1', sendTime: 5 },
    { uuid: 'b', key: '96', sendTime: 4 },
    { uuid: 'c', key: '96', sendTime: 3 },
  ]);
  expect([isLit(), mailPy.get96Mail()?.uuid]).toEqual([true, 'c']);
  reply = undefined;
  await mailPy.readMail();
  expect(mailPy.mailList.get('a')!.isRead).toBe(false);
  reply = {
    mailList: [
      { uuid: 'a', status: 1 },
      { uuid: 'c', key: '96', status: 1 },
    ],
  };
  await mailPy.readMail();
  expect([isLit(), mailPy.get96Mail()?.uuid]).toEqual([true, 'b']);
  mailPy.deleteMail(['b', 'unknown']);
  expect([isLit(), mailPy.mailList.size]).toEqual([false, 2]);
});

test('a letter is read once it is closed', () => {
  mailPy.updateMailList([{ uuid: 'a', key: '96', content: 'QQ 12345678' }]);
  const letter = new VIPMail(mailPy.get96Mail());
  PopUpManager.addPopUp({ obj: letter, effectType: 0 });
  advance(3000);
  tap(letter.btn_confirm);
  advance(50);
  expect(vi.mocked(Utils.Socket.send).mock.lastCall).toContainEqual({ uuid: 'a' });
});
