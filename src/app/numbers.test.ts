import { expect, test } from 'vitest';
import { MathUtils } from './numbers.ts';

test('amounts are exact while they are short, and never told larger than they are', () => {
  const cases: [value: number | string, item: string, power: string][] = [
    [0, '0', '0'],
    [9999, '9999', '9,999'],
    [99_999, '99999', '99,999'],
    [100_000, '10万', '10万'],
    [129_999, '12.9万', '12.9万'],
    [99_999_999, '9999.9万', '9,999.9万'],
    [450_000_000, '4.5亿', '4.5亿'],
    ['1200', '1200', '1,200'],
    [-250_000, '-25万', '-25万'],
  ];
  for (const [value, item, power] of cases)
    expect([value, MathUtils.formatNumStyle1(value), MathUtils.formatNumStyle2(value)]).toEqual([
      value,
      item,
      power,
    ]);
});

test('numbers in Chinese numerals', () => {
  const cases = {
    0: '零',
    7: '七',
    10: '十',
    15: '十五',
    20: '二十',
    101: '一百零一',
    110: '一百一十',
    1005: '一千零五',
  };
  for (const [value, text] of Object.entries(cases))
    expect(MathUtils.formatNumToCharacter(Number(value))).toBe(text);
});

test('random numbers reach both ends, and the same seed gives the same one', () => {
  const drawn = new Set(Array.from({ length: 300 }, () => MathUtils.getRandomInt(3, 5)));
  expect([...drawn].sort()).toEqual([3, 4, 5]);
  const seeded = (seed: number) => MathUtils.getRandomInt(1, 1000, seed);
  expect([seeded(7), seeded(7) === seeded(8)]).toEqual([seeded(7), false]);
});
