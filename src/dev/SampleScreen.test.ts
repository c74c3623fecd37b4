import { spawnSync } from 'node:child_process';
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { beforeEach, expect, test } from 'vitest';
import { loadGenerated } from '../../tools/generated.ts';
import '../engine/kit.ts';
import { stage } from '../engine/display/Stage.ts';
import { advance, drag, settle, startStage, tap, texts } from '../engine/testing.ts';
import { SampleScreen } from './SampleScreen.ts';

let screen: SampleScreen;

beforeEach(async () => {
  loadGenerated();
  startStage();
  screen = stage.add(new SampleScreen());
  // Their files are read from the disk, which may be busy.
  while (!screen.model || !screen.movie) await settle();
});

test('a row chosen after scrolling shows its name and power, and the model strikes', () => {
  drag(screen.scroller, 0, -1000);
  advance(2000);
  const row = screen.list_heroes.shownCells.find(cell =>
    screen.scroller.coversStagePoint(300, cell.localToStage(0, 60).y),
  )!;
  expect(row.itemIndex).toBeGreaterThan(5);
  tap(row);
  expect(screen.lb_name.text).toBe(row.data.name);
  expect(screen.blb_power.text).toBe(row.data.power.toLocaleString('en'));
  expect(screen.model!.animation.lastAnimationName).toBe('gongji');
  advance(3000);
  expect(screen.model!.animation.lastAnimationName).toBe('daiji');
});

test('tab and field narrow the list together', () => {
  screen.ed_search.type('洛');
  tap(screen.tabs.cellAt(2)!);
  advance(50);
  expect(screen.list_heroes.dataProvider.length).toBe(2);
  expect(texts(screen.list_heroes)).toEqual(expect.arrayContaining(['洛岚', '紫色']));
  expect(texts(screen.list_heroes)).not.toContain('蓝色');
});

test('the clip goes round', () => {
  const seen = new Set<number>();
  for (let step = 0; step < 8; step++) {
    advance(250);
    seen.add(screen.movie!.animation.currentFrame);
  }
  expect([...seen].sort()).toEqual([0, 1, 2]);
});

test('a misspelt part does not compile', () => {
  const folder = '.build/misspelt';
  const source = readFileSync('src/dev/SampleScreen.ts', 'utf8')
    .replace('this.lb_power.text', 'this.lb_pwoer.text')
    .replaceAll("'../engine/", "'../../src/engine/");
  const config = { extends: '../../tsconfig.json', include: ['*.ts', '../../src/gen/skins.ts'] };
  mkdirSync(folder, { recursive: true });
  writeFileSync(`${folder}/SampleScreen.ts`, source);
  writeFileSync(`${folder}/tsconfig.json`, JSON.stringify(config));
  const { stdout } = spawnSync('node_modules/.bin/tsc', ['-p', folder], { encoding: 'utf8' });
  const errors = stdout.split('\n').filter(line => line.startsWith(folder));
  expect(errors).toEqual([expect.stringContaining("'lb_pwoer' does not exist")]);
}, 20_000);
