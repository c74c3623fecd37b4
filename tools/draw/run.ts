// Pictures of screens within seconds, without a browser: `npm run draw -- MailMediator,Guild`. Glows are missing, and what
// moves stands at its beginning; `npm run tour` shows the real thing. On another phone, with what its notch and the
// bar at its foot cover: `--height=1620 --top=60 --bottom=48`.
import { mkdirSync, writeFileSync } from 'node:fs';
import { parseArgs } from 'node:util';
import { renderAsync } from '@resvg/resvg-js';
import { openings } from '../../sample/openings.ts';
import { clear, playGame } from '../../sample/playGame.ts';
import { usePhone } from '../../src/app/testing.ts';
import { onError } from '../../src/engine/clock.ts';
import { installPeers } from '../../src/engine/display/Peer.ts';
import { stage } from '../../src/engine/display/Stage.ts';
import { page } from '../../src/engine/page.ts';
import { drawLabels } from '../../src/engine/text/Label.ts';
import { settle } from '../../src/engine/testing.ts';
import { Canvas } from './canvas.ts';
import { fontFiles } from './fonts.ts';
import { svgPeers, toSvg, withCuts } from './svg.ts';

const { positionals, values } = parseArgs({
  allowPositionals: true,
  options: { height: { type: 'string' }, top: { type: 'string' }, bottom: { type: 'string' } },
});
const [wanted = '', folder = '.build/pictures'] = positionals;
const names = wanted.split(',');
const {
  height = 1280,
  top = 0,
  bottom = 0,
} = Object.fromEntries(Object.entries(values).map(([name, value]) => [name, Number(value)]));
/** Milliseconds until a screen has opened and filled itself. */
const OPENS = 1200;
/** How many are painted beside the game. */
const PAINTERS = 4;

// Two runs of the same client give the same pictures: whoever has changed how something works compares them.
process.env.TZ = 'Asia/Shanghai';

Object.assign(page, { canvas: (width: number, height: number) => new Canvas(width, height) });
installPeers(svgPeers);
stage.attachPeer(0);
mkdirSync(folder, { recursive: true });

const { log } = console;
console.log = () => {};
await playGame();
usePhone({ height, top, bottom });
onError(error => log('  ', error));

const painting = new Set<Promise<void>>();
async function paint(name: string, svg: string): Promise<void> {
  const picture = await renderAsync(await withCuts(svg), { font: { loadSystemFonts: false, fontFiles } });
  writeFileSync(`${folder}/${name}.png`, picture.asPng());
  log(name);
}

const wait = async (ms: number) => {
  for (let passed = 0; passed < ms; passed += 100) await settle(100);
};

await clear();

for (const screen of openings.screens().filter(({ name }) => names.some(wanted => name.includes(wanted)))) {
  openings.open(screen);
  await wait(OPENS);
  stage.layOutNow();
  drawLabels(Infinity);
  const job = paint(screen.name, toSvg(stage.peer!, stage.width, stage.height)).finally(() =>
    painting.delete(job),
  );
  painting.add(job);
  if (painting.size >= PAINTERS) await Promise.race(painting);
  openings.viewOf(screen)?.hide();
  await clear();
}
await Promise.all(painting);
process.exit(0);
