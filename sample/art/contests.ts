/*
 * Paints the backdrops, column labels and a turning halo for leaderboards and ladders. summit and
 * podium each return a whole scene as SVG text, built from back to front, and drawContests
 * registers these under fixed names along with the smaller pieces. The scenes hold coordinates
 * made for the sizes passed there, so a new size means new positions too.
 */
import { C, circle, glow, gradient, path, rect } from '../../tools/art/svg.ts';
import { dice } from './iso.ts';
import { words } from './lettering.ts';
import { rays, sparks } from './light.ts';
import { framed, night } from './scenes.ts';
import { skeleton } from './skeletons.ts';
import { world } from './world.ts';

/** Where the ladder's guardians wait: a stone disc high above the clouds. */
function summit(): string {
  const random = dice(9);
  // The remainder by 5 spreads the clouds over five rows, 34 apart, and the random part blurs the
  // rows. Each third cloud, starting with the first, is the lighter one.
  const clouds = Array.from({ length: 26 }, (_, index) => {
    const [x, y] = [random() * 632, 330 + (index % 5) * 34 + random() * 20];
    return `<ellipse cx="${x}" cy="${y}" rx="${60 + random() * 50}" ry="${20 + random() * 14}" fill="${index % 3 ? '#5E7FA0' : '#7E9DBB'}" opacity="0.55"/>`; // prettier-ignore
  }).join('');
  // The dark triangle covers the whole mountain and the light one its left side. The light side
  // ends at 0.12 of the width right of the middle, so the ridge slants; the jagged snow goes on
  // top.
  const peak = (x: number, y: number, width: number, light: string, dark: string) =>
    path(`M${x - width} 480L${x} ${y}L${x + width} 480Z`, dark) +
    path(`M${x - width} 480L${x} ${y}L${x + width * 0.12} 480Z`, light) +
    path(`M${x} ${y}L${x + width * 0.2} ${y + 66}L${x + width * 0.04} ${y + 54}L${x - width * 0.1} ${y + 80}L${x - width * 0.22} ${y + 64}Z`, '#EAF3F7'); // prettier-ignore
  const pillar = (x: number) =>
    rect(x - 17, 190, 34, 220, 4, '#6F7F92') +
    rect(x - 17, 190, 13, 220, 4, '#8FA0B3') +
    rect(x - 25, 176, 50, 20, 5, '#A7B6C6') +
    glow(x, 150, 52, 52, '#FFB27A', 0.9) +
    path(`M${x} 112Q${x + 22} 146 ${x + 13} 166Q${x} 178 ${x - 13} 166Q${x - 22} 146 ${x} 112Z`, C.amber) +
    path(`M${x} 136Q${x + 9} 154 ${x + 6} 164Q${x} 170 ${x - 6} 164Q${x - 9} 154 ${x} 136Z`, '#FFF1CF');
  // The middle peak follows the outer two and stands before them, and the disc comes last to cover
  // the pillars' inner feet. Peaks and clouds run past the edges, which the rounded clip cuts off.
  return (
    `<clipPath id="summit">${rect(0, 0, 632, 480, 20, '#fff')}</clipPath><g clip-path="url(#summit)">` +
    gradient(
      [
        [0, '#1B2B4A'],
        [0.6, '#5B5E8C'],
        [1, '#C98A7E'],
      ],
      paint => rect(0, 0, 632, 480, 0, paint),
    ) +
    peak(90, 120, 190, '#6C7FA6', '#4A5A82') +
    peak(560, 90, 210, '#6C7FA6', '#4A5A82') +
    peak(330, 40, 220, '#7F90B4', '#56668E') +
    clouds +
    pillar(96) +
    pillar(536) +
    '<ellipse cx="316" cy="424" rx="236" ry="56" fill="#4E5B70"/><ellipse cx="316" cy="410" rx="236" ry="54" fill="#93A3B5"/><ellipse cx="316" cy="408" rx="196" ry="42" fill="#7C8DA1"/><ellipse cx="316" cy="407" rx="150" ry="31" fill="#A7B6C6"/>' + // prettier-ignore
    '</g>'
  );
}

/** Three steps in the light of an evening; a name fits on each. */
function podium(width: number, height: number): string {
  // The block runs from its top to the picture's lower edge, while the cap juts out by four on
  // both sides.
  const step = (x: number, top: number) =>
    gradient(
      [
        [0, '#F6E8CB'],
        [1, '#DDC59B'],
      ],
      paint => rect(x, top, 196, height - top, 0, paint),
    ) +
    rect(x - 4, top - 8, 204, 16, 5, '#FFF6E2') +
    rect(x - 4, top + 4, 204, 4, 2, C.amber);
  // Steps start 204 apart, exactly a cap's width, so the caps meet without a gap: 30 to 234, 234
  // to 438, 438 to 642. That leaves 30 free at both sides of a width of 672, and these numbers do
  // not follow the width argument. The middle step, with its top at 150, is the highest.
  return framed(
    'podium',
    width,
    height,
    night(width, height) +
      rays(width / 2, height * 0.5, width * 0.6, '#FFE7A3', { count: 22, strength: 0.45, turn: 0.07 }) +
      glow(width / 2, height * 0.45, 240, 150, '#FFE7A3', 0.6) +
      sparks(
        [
          [214, 44, 9],
          [466, 60, 11],
          [40, 60, 8],
          [636, 40, 9],
          [236, 104, 6],
          [444, 118, 6],
        ],
        '#FFF3CF',
      ) +
      step(34, 166) +
      step(442, 176) +
      step(238, 150),
  );
}

/** Pictures of the leaderboards and ladders. */
export function drawContests(): void {
  world.image('paihang_img_lingjiangtai_png', 672, 250, podium(672, 250), 1.5);
  world.image('jxtz_img_ditu_png', 632, 480, summit());
  world.group('group_extreme_challenge', ['jxtz_img_ditu_png']);
  for (const [name, title] of [
    ['xfje', '消费钻石'],
    ['wjmc', '玩家名称'],
    ['ghyb', '农场币'],
    ['ghmc', '公会名称'],
  ] as const)
    world.image(
      `newactivity_txt_${name}_png`,
      100,
      28,
      words(title, 50, 14, { size: 22, fill: C.textSecond, width: 0 }),
    );
  const ray = (turn: number) =>
    `<g transform="rotate(${turn})">${path('M-9 -54L-20 -116H20L9 -54Z', C.amberLight, 'opacity="0.35"')}</g>`;
  const name = 'common_paihangbang_1';
  const bounds = [-150, -150, 150, 150] as const;
  // Rays stand 30 degrees apart and their corners lie about 118 from the middle, so they stay
  // within the bounds of 150 at every angle of the turn.
  skeleton(
    name,
    [
      { name: 'light', bounds, svg: glow(0, 0, 118, 118, C.amber, 0.7) },
      { name: 'rays', bounds, svg: Array.from({ length: 12 }, (_, index) => ray(index * 30)).join('') },
      { name: 'ring', bounds, svg: circle(0, 0, 66, 'none', `stroke="${C.amber}" stroke-width="5"`) },
    ],
    { [name]: { seconds: 14, pieces: { rays: { turn: [[0, 0], [1, 360]] } } } }, // prettier-ignore
  );
}
