/*
 * Draws the auction: a large poster of the hall and two backgrounds for its rows. The hall is one
 * SVG string painted from back to front, from the wall over the stage and its people to the
 * curtains, the crowd and the lettering, so the order of the parts decides what hides what.
 * `drawZoneEvents` is the only way in, and the pictures leave through `world.image`.
 */
import { C, circle, glow, gradient, mix, path, rect, reliefIcon, stroke } from '../../tools/art/svg.ts';
import { at } from './city.ts';
import { faces } from './cast.ts';
import { draw } from './figures.ts';
import { dice } from './iso.ts';
import { words } from './lettering.ts';
import { chest } from './riches.ts';
import { traveller } from './travellers.ts';
import { gavel } from './weapons.ts';
import { world } from './world.ts';

const scaled = (scale: number, art: string) => `<g transform="scale(${scale})">${art}</g>`;

/** Behind the desk, so that the legs are not to be seen. */
const auctioneer = draw(traveller({ coat: '#5C7885', cape: '#8A5A16', head: faces.elder }, gavel));

/** The crowd from behind; some hold up a sign. */
function bidders(): string {
  // One source for the whole crowd. Each bidder takes two numbers, first for the hair and then for
  // the sign, so one more call would change the look of those who follow.
  const random = dice(5);
  const hairs = ['#3A2D3A', '#C4622D', '#EFE3D0', '#8D5A33', '#62656D', '#B5432F'];
  return [0, 1]
    .flatMap(row =>
      Array.from({ length: 7 }, (_, seat) => {
        // The second row sits 66 lower and 48, nearly half a seat, to the right, so its heads fall
        // between those of the first. As it comes later in the list, it also covers them.
        const [x, y] = [row * 48 + seat * 104 - 6, 742 + row * 66];
        const hair = hairs[Math.floor(random() * hairs.length)]!;
        // About a third hold one up. It is painted before the body, which hides the lower end of
        // the stick.
        const sign =
          random() < 0.32
            ? stroke(`M${x + 30} ${y + 20}L${x + 42} ${y - 76}`, '#8A5526', 7) +
              rect(x + 14, y - 126, 58, 54, 10, '#FFF6E6') +
              reliefIcon('cut-diamond', x + 23, y - 120, 40, '#2D8FD0', '#8EDBFF')
            : '';
        // Both shades come from the hair colour sunk into the same dark tone, the shoulders deeper
        // than the head, so the crowd stays a silhouette. The shoulders run past the lower edge,
        // 742 + 110 = 852 against 840, and the clip cuts them.
        return (
          sign +
          path(
            `M${x - 52} ${y + 110}Q${x - 50} ${y + 30} ${x} ${y + 28}Q${x + 50} ${y + 30} ${x + 52} ${y + 110}Z`,
            mix(hair, '#241218', 0.84),
          ) +
          circle(x, y, 37, mix(hair, '#241218', 0.68))
        );
      }),
    )
    .join('');
}

/** The stage of the auction, just before the hammer falls. */
function auctionHall(): string {
  const [width, height] = [672, 840];
  // `side` is 1 for the left and -1 for the right. The right one is flipped and then moved by the
  // full width, so an edge at 190 lands at 672 - 190 = 482.
  const curtain = (side: number) =>
    `<g transform="translate(${side < 0 ? width : 0} 0) scale(${side} 1)">` +
    path('M0 0H190Q170 240 112 330Q92 470 116 640H0Z', '#8E2B2B') +
    [30, 78, 126]
      .map(x =>
        path(
          `M${x} 0Q${x + 6} 260 ${x * 0.62} 340Q${x * 0.5} 480 ${x * 0.66} 640H${x * 0.36}Q${x * 0.3} 300 ${x - 18} 0Z`,
          '#B5432F',
        ),
      )
      .join('') +
    path('M0 322Q70 352 118 322L112 348Q64 376 0 350Z', '#F2BE57') +
    '</g>';
  // The auctioneer has to come before the desk, which hides the legs, and the curtains after both,
  // as they hang in front of the stage. The letters go last, so that nothing covers them.
  return (
    `<clipPath id="hall">${rect(0, 0, width, height, 28, '#fff')}</clipPath><g clip-path="url(#hall)">` +
    gradient(
      [
        [0, '#3B1720'],
        [0.7, '#7A3A2A'],
      ],
      paint => rect(0, 0, width, height, 0, paint),
    ) +
    path('M250 0H422L610 640H62Z', '#FFE7A3', 'opacity="0.16"') +
    glow(336, 470, 300, 250, '#FFD27A', 0.6) +
    `<ellipse cx="336" cy="648" rx="420" ry="76" fill="#8A5A34"/><ellipse cx="336" cy="636" rx="400" ry="66" fill="#C48F58"/>` +
    at(206, 606, scaled(0.84, auctioneer)) +
    path('M96 470H316L296 660H116Z', '#7A4A2A') +
    path('M236 470H316L296 660H230Z', '#5A3219') +
    rect(82, 456, 248, 24, 8, '#B77A3C') +
    reliefIcon('gavel', 156, 510, 100, '#452207') +
    path('M392 560H560L546 664H406Z', '#E6D5B4') +
    path('M490 560H560L546 664H494Z', '#B9A27A') +
    rect(380, 546, 192, 22, 8, '#F8EACD') +
    glow(476, 470, 130, 120, '#FFF1CF', 0.9) +
    at(396, 414, scaled(0.62, chest(true))) +
    curtain(1) +
    curtain(-1) +
    path(
      'M0 0H672V40Q616 92 560 40Q504 92 448 40Q392 92 336 40Q280 92 224 40Q168 92 112 40Q56 92 0 40Z',
      '#B5432F',
    ) +
    path(
      'M0 40Q56 92 112 40Q168 92 224 40Q280 92 336 40Q392 92 448 40Q504 92 560 40Q616 92 672 40',
      'none',
      'stroke="#F2BE57" stroke-width="7"',
    ) +
    bidders() +
    words('战区竞拍', 336, 152, { size: 72, fill: '#FFF3CF', stroke: '#3B1720', width: 12 }) +
    words('一锤定音，珍宝归你', 336, 216, { size: 28, stroke: '#3B1720', width: 6 }) +
    '</g>'
  );
}

/** Rows of the auction: plain ones, and the red frame of what is rare. */
function drawAuction(): void {
  const [width, height] = [632, 148];
  // The edge is a full plate of which the inner one leaves 3 units showing; `more` goes on top of
  // both.
  const row = (edge: string, top: string, bottom: string, more = '') =>
    rect(0, 0, width, height, 20, edge) +
    gradient(
      [
        [0, top],
        [1, bottom],
      ],
      paint => rect(3, 3, width - 6, height - 6, 17, paint),
    ) +
    more;
  // Density 1 instead of the usual 2, for the one big picture here.
  world.image('huodong_haibao_55_png', 672, 840, auctionHall(), 1);
  // The same colour above and below makes the gradient a plain surface.
  world.image('common_img_kt_4_png', width, height, row(C.line, C.card, C.card));
  world.image(
    'zqjp_img_dikuang_png',
    width,
    height,
    row(
      '#C23A3A',
      '#FFE9D6',
      '#FFF6E6',
      rect(6, 6, width - 12, height - 12, 14, 'none', 'stroke="#F5B13D" stroke-width="2"'),
    ),
  );
}

export function drawZoneEvents(): void {
  drawAuction();
}
