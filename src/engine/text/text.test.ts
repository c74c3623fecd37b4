/*
 * Checks how markup becomes styled runs, how runs break into lines, and how labels fit their text
 * and answer taps. The tables compare input with plain data, two of them straight from the parser
 * and the line breaker. The later tests set up labels, one on the stage for simulated taps and one
 * with a font from a stubbed fetch.
 */
import { beforeEach, expect, test } from 'vitest';
import { stage } from '../display/Stage.ts';
import { Ev } from '../events.ts';
import { device } from '../fetch.ts';
import { resources } from '../resources.ts';
import { advance, startStage, tap } from '../testing.ts';
import { BitmapLabel } from './BitmapLabel.ts';
import { Label } from './Label.ts';
import { breakLines, type TextRun } from './lines.ts';
import { parseMarkup } from './markup.ts';

beforeEach(() => startStage());

// Empty stretches yield no run, so a surplus closing tag leaves nothing behind, while the newline
// between two tags is a run of its own.
test.each<[string, TextRun[]]>([
  ['', []],
  ['没有标签', [{ text: '没有标签' }]],
  [
    '<font>消耗<font color= 0xff >蓝</font>石</font>\n<font size = 24>完</font>',
    [
      { text: '消耗' },
      { text: '蓝', style: { textColor: 255 } },
      { text: '石' },
      { text: '\n' },
      { text: '完', style: { size: 24 } },
    ],
  ],
  [
    '<font color=255>今晚<b>八点</b></font>维护',
    [
      { text: '今晚', style: { textColor: 255 } },
      { text: '八点', style: { textColor: 255, bold: true } },
      { text: '维护' },
    ],
  ],
  // An inner tag takes nothing from the outer one.
  [
    '<font color=255>外<font size=20>内</font></font>',
    [
      { text: '外', style: { textColor: 255 } },
      { text: '内', style: { size: 20 } },
    ],
  ],
  ['</font><font color=1>未关', [{ text: '未关', style: { textColor: 1 } }]],
  ['攻击<100', [{ text: '攻击<100' }]],
])('markup %j', (text, runs) => {
  expect(parseMarkup(text)).toEqual(runs);
});

test.each([
  [
    ['一\n', '二'],
    ['一', '\n二'],
  ],
  [['一\n\n'], ['一']],
  [
    ['\n', '一'],
    ['\n', '一'],
  ],
  [
    ['一\n', '\n', '二'],
    ['一', '\n\n', '二'],
  ],
])('line breaks of the runs %j', (given, shown) => {
  const runs = given.map(text => ({ text }));
  const label = Object.assign(new Label(), { textFlow: runs });
  // The given runs are read back because they are changed in place. In the last case the second
  // run receives a break and, having no other text, keeps both.
  expect([runs.map(run => run.text), label.text]).toEqual([shown, shown.join('')]);
});

test.each([
  ['一二三四五六七', ['一二三四五', '六七']],
  ['一二三 words 四', ['一二三 ', 'words 四']],
  ['abcdefghijklmnop', ['abcdefghi', 'jklmnop']],
  // One closing mark hangs over the end; a row of them is a text like any other.
  ['一二三四五。六', ['一二三四五。', '六']],
  ['一二三四五。”', ['一二三四', '五。”']],
  // No character stays alone.
  ['一二三四五六。', ['一二三四', '五六。']],
  ['一二三四五六\n七', ['一二三四', '五六', '七']],
  ['！'.repeat(13), ['！'.repeat(6), '！'.repeat(6), '！']],
  ['一二三四《五》“', ['一二三四', '《五》“']],
  ['一\n\n二', ['一', '', '二']],
])('a line holds five Chinese characters: %j', (text, lines) => {
  const style = new Label().style;
  // At size 20 a Chinese character takes 20 of the 100. In 一二三四五六。 the token 六。 needs 40 and
  // wraps, then 五 comes down to join it.
  const broken = breakLines([{ text }], { ...style, size: 20 }, 100);
  expect(broken.map(line => line.pieces.map(piece => piece.text).join(''))).toEqual(lines);
});

test('a text that must fit shrinks, and only as far as it must', () => {
  const label = Object.assign(new Label(), { size: 30, width: 200, height: 40, fit: true });
  label.text = '短';
  expect(label.textWidth).toBe(30);
  label.text = '一个很长的道具名称';
  expect(label.numLines).toBe(1);
  // Nine characters at 30 would take 270. The lower bound rules out a size of 20 or less, since 22
  // still fits with 198.
  expect(label.textWidth).toBeGreaterThan(180);
  expect(label.textWidth).toBeLessThanOrEqual(200);
  // What stands beside it leaves room for all of it.
  const name = Object.assign(new Label(), { size: 30, maxWidth: 200, fit: true, text: label.text });
  expect(name.width).toBe(label.textWidth);
});

test('a link is tapped where its letters stand', () => {
  const label = stage.add(Object.assign(new Label(), { size: 20, width: 300, height: 200 }));
  Object.assign(label, { textAlign: 'right', verticalAlign: 'middle' });
  label.textFlow = [{ text: '看' }, { text: '这里', style: { href: 'event:[1,2]' } }];
  const heard: string[] = [];
  label.on(Ev.LINK, event => heard.push(event.data));
  advance(20);
  // The text is 60 wide and ends at 300, so 看 spans 240 to 260 and the link the rest. This tap is
  // above the line, the next one on 看.
  tap([290, 5]);
  tap([250, 100]);
  expect(heard).toEqual([]);
  tap([290, 100]);
  expect(heard).toEqual(['[1,2]']);
});

test('letters that a painted font lacks are as high as its own', async () => {
  // Only 1 has a frame, so 万 must not make the label higher than 20.
  const font = { file: 'num.png', frames: { 1: { x: 0, y: 0, w: 14, h: 20 } } };
  device.fetch = async (_, kind) => (kind === 'json' ? font : { width: 64, height: 64 });
  resources.setConfig({ resources: [{ name: 'num_fnt', type: 'font', url: 'num.fnt' }], groups: [] });
  await resources.loadAsync('num_fnt');
  const label = Object.assign(new BitmapLabel(), { font: 'num_fnt', text: '11万' });
  expect(label.height).toBe(20);
});
