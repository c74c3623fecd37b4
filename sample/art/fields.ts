/*
 * Paints the tall backgrounds for battles, one picture for each scene. A Scene holds the colours
 * and a function for its trees; two are written out, and sceneOf derives the others from the lands
 * of the map. draw turns any of them into the same landscape, so lands differ in colour and trees,
 * not in layout.
 */
import { glow, gradient, mix, path, rect, stroke } from '../../tools/art/svg.ts';
import { lands, type Land } from './ground.ts';
import { world } from './world.ts';

// Where battles are fought: a clearing before the mountains; the fighters stand in its lower half.

const [WIDTH, HEIGHT, HORIZON] = [960, 1600, 860];

interface Scene {
  sky: readonly [top: string, middle: string, bottom: string];
  mountains: readonly [far: string, near: string];
  grass: readonly [far: string, near: string];
  blades: string;
  sand: readonly [edge: string, middle: string];
  /** About 170 high, standing on 0, 0. */
  tree: (row: 0 | 1) => string;
}

/**
 * Three tiers, each 36 lower and 9 wider to a side than the last: tips at -170, -134 and -98.
 * Lower tiers come later and overlap those above; the trunk comes first.
 */
const pine = (left: string, right: string): string =>
  rect(-7, -14, 14, 24, 3, '#5B4130') +
  [0, 1, 2]
    .map(
      step =>
        path(`M0 ${-170 + step * 36}L${34 + step * 9} ${-84 + step * 36}H0Z`, right) +
        path(`M0 ${-170 + step * 36}L${-34 - step * 9} ${-84 + step * 36}H0Z`, left),
    )
    .join('');

const forest: Scene = {
  sky: ['#2B6173', '#7FB5B0', '#F6DDA6'],
  mountains: ['#5E8F8A', '#4A7A66'],
  grass: ['#8DB068', '#5E8E4E'],
  blades: '#5C8A4C',
  sand: ['#D9BE8C', '#E6D0A2'],
  tree: row => (row ? pine('#4E8A5C', '#35694A') : pine('#3B6F55', '#2C5946')),
};

/** Above the clouds, where only the strongest get. */
const summit: Scene = {
  sky: ['#1B2B4A', '#5B5E8C', '#E0A08A'],
  mountains: ['#7F90B4', '#56668E'],
  grass: ['#DCE8EE', '#A9C0D0'],
  blades: '#BCD0DC',
  sand: ['#8FA0B3', '#A7B6C6'],
  tree: row => (row ? pine('#5F8C8A', '#3F6670') : pine('#4F7480', '#3A5664')),
};

/** The colours and trees of a land of the map. */
const sceneOf = ({ grass: [light, edge], sand, sky: [top, bottom, cloud], pine: tall }: Land): Scene => ({
  sky: [bottom, top, cloud],
  mountains: [mix(top, bottom, 0.45), mix(edge, bottom, 0.55)],
  grass: [light, mix(light, edge, 0.75)],
  blades: edge,
  sand: [sand[1], sand[0]],
  // The shift applies before the scale, so the point 70, 150 of the land's own tree lands on 0, 0,
  // where draw expects the foot. The back row is fainter.
  tree: row => `<g transform="scale(1.5) translate(-70 -150)" opacity="${row ? 1 : 0.7}">${tall}</g>`,
});

function draw(name: string, { sky, mountains, grass, blades, sand, tree }: Scene): void {
  const trees = (row: 0 | 1, count: number, y: number, size: number) =>
    Array.from({ length: count }, (_, i) => {
      // Even slots with a fixed shift of -15 to 14 instead of chance, so the picture is the same
      // on each run. With 15 trees, tree 1 stands at 96 + 7 - 15 = 88.
      const x = ((i + 0.5) * WIDTH) / count + ((i * 37) % 30) - 15;
      const scale = size + (i % 3) * 0.12;
      return `<g transform="translate(${x} ${y + ((i * 53) % 22)}) scale(${scale})">${tree(row)}</g>`;
    }).join('');
  const tufts = Array.from({ length: 90 }, (_, i) => {
    const [x, y] = [(i * i * 71 + i * 197) % WIDTH, HORIZON + 60 + ((i * i * 37 + i * 89) % 660)];
    // This ellipse is 10 larger each way than the sand painted below, so blades keep off its rim.
    // Tuft 1, at 268, 1046, gives about 0.6 and is left out.
    const isOnSand = ((x - 480) / 450) ** 2 + ((y - 1215) / 275) ** 2 < 1;
    return isOnSand ? '' : stroke(`M${x} ${y}l-5 -11M${x} ${y}l1 -14M${x} ${y}l7 -10`, blades, 3);
  }).join('');
  const [top, middle, bottom] = sky;
  // Layers run from far to near. The back trees come before the grass, which hides their feet at
  // the horizon; the front row comes after it and stands on it.
  world.image(
    name,
    WIDTH,
    HEIGHT,
    gradient(
      [
        [0, top],
        [0.6, middle],
        [1, bottom],
      ],
      paint => rect(0, 0, WIDTH, HORIZON + 20, 0, paint),
    ) +
      glow(690, 600, 260, 260, '#FFF3CF', 0.9) +
      path(
        `M0 ${HORIZON}V640L130 520L250 650L400 470L560 680L690 560L840 690L960 590V${HORIZON}Z`,
        mountains[0],
      ) +
      path(`M0 ${HORIZON}V730L190 650L340 750L560 660L760 760L960 690V${HORIZON}Z`, mountains[1]) +
      trees(0, 15, HORIZON - 10, 0.8) +
      gradient(
        [
          [0, grass[0]],
          [1, grass[1]],
        ],
        paint => rect(0, HORIZON, WIDTH, HEIGHT - HORIZON, 0, paint),
      ) +
      trees(1, 11, HORIZON + 24, 1.05) +
      `<ellipse cx="480" cy="1215" rx="440" ry="265" fill="${sand[0]}" opacity="0.55"/>` +
      `<ellipse cx="480" cy="1215" rx="390" ry="225" fill="${sand[1]}" opacity="0.6"/>` +
      tufts,
    1,
  );
}

export function drawFields(): void {
  draw('dk_01_bg_01_png', forest);
  draw('fight_scene_xstz_png', summit);
  for (const [theme, land] of Object.entries(lands)) draw(`maoxian_zhandou_${theme}_png`, sceneOf(land));
}
