/*
 * Composes backdrops as SVG strings, painted from back to front: sky, beams, land, and last
 * whatever has to lie over them. Most measures are shares of the width and height, so a scene
 * stretches with its picture, while small props keep a fixed size. scenery turns a quality into a
 * set of tones and lets the chosen place paint with them; the night scenes and the paper coast
 * bring their own colours. Scenes with rounded corners pass through framed, whose name becomes an
 * id in the SVG. The scatter in the city comes from one shared sequence, so the order of its calls
 * shapes the result.
 */
import { C, glow, gradient, mix, path, rarities, rect, rhombus, stroke } from '../../tools/art/svg.ts';
import { dice } from './iso.ts';
import { rays, sparks } from './light.ts';

// Places in one tone, as grounds for whoever stands before them. The light comes from the middle of the right half.

interface Tones {
  /**
   * For what stands on the horizon, such as mountains; scenery mixes it from the quality's light
   * and plate colours, so it stays close to the sky.
   */
  far: string;
  middle: string;
  /**
   * The darkest of the four, for the foreground. Places often mix it further towards ink for the
   * lowest strip.
   */
  near: string;
  /**
   * For lit surfaces and openings. The sky gradient ends in the same colour, which ties the two
   * together.
   */
  shine: string;
}

/**
 * Paints from 0, 0 to width, height and returns bare markup without a frame; the sky is already
 * there when it is called.
 */
type Place = (width: number, height: number, tones: Tones) => string;

/**
 * The point given is near the foot, as the tree reaches from 58 above it to 4 below, times the
 * scale. The light shape covers the left half of the dark one.
 */
const pine = (x: number, y: number, scale: number, light: string, dark: string): string =>
  `<g transform="translate(${x} ${y}) scale(${scale})">` +
  path('M0 -58L20 -18H8L24 4H-24L-8 -18H-20Z', dark) +
  path('M0 -58L-20 -18H-8L-24 4H-2Z', light) +
  '</g>';

/**
 * Checked with satisfies and not annotated, so that the keys stay known by name; a plain
 * Record<string, Place> would turn PlaceName into string. The subjects keep mostly to the right,
 * because scenery darkens the left for words. In the forge, the remainder by 0.7 of the width
 * keeps the left edge of the stones between 0.3 of the width and its end.
 */
const places = {
  /** Hills, and a way to a castle. */
  road: (w, h, { far, middle, near, shine }) =>
    path(
      `M${w * 0.3} ${h * 0.78}L${w * 0.42} ${h * 0.4}L${w * 0.52} ${h * 0.6}L${w * 0.63} ${h * 0.28}L${w * 0.75} ${h * 0.6}L${w * 0.88} ${h * 0.34}L${w} ${h * 0.62}V${h}H${w * 0.3}Z`,
      far,
    ) +
    path(
      `M0 ${h}V${h * 0.7}Q${w * 0.2} ${h * 0.56} ${w * 0.42} ${h * 0.7}T${w * 0.8} ${h * 0.68}T${w} ${h * 0.72}V${h}Z`,
      middle,
    ) +
    `<g transform="translate(${w * 0.5} ${h * 0.6})">${path('M-34 22V-14H-20V-30H-8V-14H8V-44L18 -60L28 -44V22Z', '#F2E4C6')}${path('M18 -60L28 -44V22H18Z', '#C9B189')}${path('M-24 -30L-14 -46L-4 -30ZM4 -44L18 -66L32 -44Z', near)}</g>` +
    path(`M0 ${h}V${h * 0.84}Q${w * 0.35} ${h * 0.72} ${w * 0.64} ${h * 0.84}T${w} ${h * 0.8}V${h}Z`, near) +
    path(
      `M${w * 0.66} ${h}C${w * 0.7} ${h * 0.88} ${w * 0.6} ${h * 0.84} ${w * 0.56} ${h * 0.78}C${w * 0.53} ${h * 0.72} ${w * 0.54} ${h * 0.7} ${w * 0.53} ${h * 0.68}C${w * 0.57} ${h * 0.74} ${w * 0.82} ${h * 0.84} ${w * 0.82} ${h}Z`,
      mix(shine, '#EACF9E', 0.5),
    ) +
    [0.42, 0.46, 0.9, 0.96]
      .map((x, i) =>
        pine(w * x, h * (0.84 + (i % 2) * 0.1), 0.8 + (i % 2) * 0.3, middle, mix(near, C.ink950, 0.25)),
      )
      .join(''),
  /** Pillars with banners between them. */
  hall: (w, h, { far, middle, near, shine }) =>
    [0.34, 0.5, 0.66, 0.82, 0.98]
      .map((x, i) => {
        // Pillars stand 0.16 of the width apart, and an arch fills the room from one to the next.
        // At a width of 700 the first pillar covers 238 to 264 and its arch ends at 350, where the
        // second pillar starts. The last pillar and its arch run off the right edge.
        const left = w * x;
        return (
          path(
            `M${left + 26} ${h}V${h * 0.34}Q${left + w * 0.08} ${h * 0.02} ${left + w * 0.16} ${h * 0.34}V${h}Z`,
            mix(far, shine, 0.3),
          ) +
          rect(left, 0, 26, h, 0, i % 2 ? middle : mix(middle, far, 0.4)) +
          rect(left + 17, 0, 9, h, 0, near, 'fill-opacity="0.5"') +
          rect(left - 5, h * 0.3, 36, 9, 3, shine, 'fill-opacity="0.6"') +
          path(
            `M${left + 3} ${h * 0.36}H${left + 23}V${h * 0.68}L${left + 13} ${h * 0.76}L${left + 3} ${h * 0.68}Z`,
            near,
          ) +
          rhombus(left + 13, h * 0.52, 14, C.amberLight)
        );
      })
      .join('') +
    path(`M0 ${h}V${h * 0.86}Q${w / 2} ${h * 0.78} ${w} ${h * 0.86}V${h}Z`, mix(near, C.ink950, 0.2)),
  /** A hearth in a wall of stones. */
  forge: (w, h, { far, middle, near }) =>
    rect(0, 0, w, h, 0, mix(middle, near, 0.5)) +
    Array.from({ length: 34 }, (_, i) =>
      rect(
        w * 0.3 + ((i * 97) % (w * 0.7)),
        ((i * 53) % (h * 0.84)) - 6,
        46,
        18,
        5,
        i % 2 ? middle : far,
        'fill-opacity="0.35"',
      ),
    ).join('') +
    path(
      `M${w * 0.8} ${h * 0.92}V${h * 0.48}Q${w * 0.87} ${h * 0.12} ${w * 0.94} ${h * 0.48}V${h * 0.92}Z`,
      '#3A1A14',
    ) +
    glow(w * 0.87, h * 0.76, 64, 62, '#FFB84D', 1) +
    path(
      `M${w * 0.84} ${h * 0.92}Q${w * 0.83} ${h * 0.7} ${w * 0.865} ${h * 0.52}Q${w * 0.87} ${h * 0.64} ${w * 0.885} ${h * 0.6}Q${w * 0.91} ${h * 0.74} ${w * 0.9} ${h * 0.92}Z`,
      '#FFD27A',
    ) +
    path(`M0 ${h}V${h * 0.88}H${w}V${h}Z`, mix(near, C.ink950, 0.35)) +
    `<g transform="translate(${w * 0.5} ${h * 0.9})">${path('M-40 -38H34Q30 -26 14 -24V-12H26V0H-26V-12H-14V-24Q-36 -26 -40 -38Z', mix(near, C.ink950, 0.55))}</g>`,
  /** A bay with a lighthouse and a sail. */
  sea: (w, h, { far, middle, near, shine }) =>
    path(
      `M${w * 0.34} ${h * 0.66}L${w * 0.46} ${h * 0.46}L${w * 0.58} ${h * 0.66}ZM${w * 0.74} ${h * 0.66}L${w * 0.9} ${h * 0.4}L${w * 1.02} ${h * 0.66}Z`,
      far,
    ) +
    rect(0, h * 0.66, w, h * 0.34, 0, middle) +
    Array.from({ length: 16 }, (_, i) =>
      rect(
        w * 0.36 + ((i * 83) % (w * 0.6)),
        h * 0.69 + i * h * 0.018,
        26 + ((i * 31) % 40),
        2.5,
        1,
        shine,
        'fill-opacity="0.5"',
      ),
    ).join('') +
    `<g transform="translate(${w * 0.9} ${h * 0.47})">${path('M-10 6L-7 -60H7L10 6Z', '#F2E4C6')}${path('M2 6V-60H7L10 6Z', '#C9B189')}${rect(-9, -72, 18, 13, 3, '#FFE7A3')}${path('M-12 -72L0 -86L12 -72Z', '#B5432F')}${glow(0, -66, 80, 34, '#FFE7A3', 0.9)}</g>` +
    `<g transform="translate(${w * 0.47} ${h * 0.74})">${path('M-26 0H26L16 12H-16Z', '#7A4A2A')}${path('M2 -48L26 -4H2Z', '#FFF6E2')}${path('M-2 -40L-20 -4H-2Z', near)}${stroke('M0 -50V0', '#5A3C25', 3)}</g>` +
    path(`M0 ${h}V${h * 0.92}Q${w * 0.6} ${h * 0.84} ${w} ${h * 0.9}V${h}Z`, mix(near, C.ink950, 0.2)),
} satisfies Record<string, Place>;

export type PlaceName = keyof typeof places;
/**
 * Object.keys is typed as plain strings, hence the cast. The order is that of the object above:
 * road, hall, forge, sea.
 */
export const placeNames = Object.keys(places) as PlaceName[];

/** A place in the tone of a quality. On its left it is dark for words, unless there are none. */
export function scenery(
  place: PlaceName,
  width: number,
  height: number,
  tone: number,
  isRead = true,
): string {
  // The exclamation mark quiets the type checker and checks nothing at run time: a tone without an
  // entry makes this destructuring throw.
  const { plate, light, dark } = rarities[tone]!;
  const shine = mix(light, '#FFF1CF', 0.5);
  // Within this function the name means a colour and hides the exported night, which paints a
  // whole sky.
  const night = mix(dark, C.ink950, 0.45);
  // The last gradient is the veil for words. It runs from left to right and is gone at 0.66 of the
  // width, just before the centres of the glow and the beams at 0.67 and 0.68. With isRead it
  // starts at 0.96 opacity, without it at 0.3, so a picture without words keeps a slight shade on
  // the left.
  return (
    gradient(
      [
        [0, mix(plate, dark, 0.6)],
        [0.5, mix(plate, light, 0.5)],
        [0.85, shine],
      ],
      paint => rect(0, 0, width, height, 0, paint),
    ) +
    rays(width * 0.68, height * 0.5, width * 0.6, '#FFFDF2', { count: 18, strength: 0.45, turn: 0.1 }) +
    places[place](width, height, {
      far: mix(light, plate, 0.45),
      middle: mix(plate, dark, 0.2),
      near: mix(dark, C.ink900, 0.15),
      shine,
    }) +
    glow(width * 0.67, height * 0.5, width * 0.2, height * 0.75, '#FFF6DF', 0.55) +
    gradient(
      [
        [0, night, isRead ? 0.96 : 0.3],
        [0.42, night, isRead ? 0.74 : 0.1],
        [0.66, night, 0],
      ],
      paint => rect(0, 0, width, height, 0, paint),
      true,
    )
  );
}

/**
 * The name becomes the id of the clip path, so frames that end up in one SVG document need
 * different names; otherwise both would refer to the same clip. The border is a stroke of 2 laid 1
 * inside the edge, so it fits within the clip, and its radius of 21 plus half the stroke matches
 * the clip's 22.
 */
export const framed = (name: string, width: number, height: number, art: string): string =>
  `<clipPath id="${name}">${rect(0, 0, width, height, 22, '#fff')}</clipPath><g clip-path="url(#${name})">${art}</g>` +
  rect(1, 1, width - 2, height - 2, 21, 'none', `stroke="${C.onInk}" stroke-opacity="0.16" stroke-width="2"`);

export const night = (width: number, height: number): string =>
  gradient(
    [
      [0, '#151D3A'],
      [0.55, '#3A3568'],
      [1, '#6E4A78'],
    ],
    paint => rect(0, 0, width, height, 0, paint),
  );

/** A stage at night with light on whoever stands `middle` from the left, 24 above its lower edge. */
export function stage(width: number, height: number, middle: number): string {
  // The ovals of the platform are centred here, 36 above the lower edge.
  const floor = height - 36;
  // The smallest of three limits, so the platform fits narrow and low pictures too. At 300 by 400
  // they are 190, 138 and 168, so the half width is 138.
  const reach = Math.min(190, width * 0.46, height * 0.42);
  // A positive lift raises the oval and a negative one lowers it. The height is 0.17 of the width,
  // so a half width of 138 gives a half height of about 23.
  const oval = (scale: number, fill: string, lift = 0) =>
    `<ellipse cx="${middle}" cy="${floor - lift}" rx="${reach * scale}" ry="${reach * scale * 0.17}" fill="${fill}"/>`;
  // Width and middle are part of the id, which keeps stage300150 and stage300100 apart in one
  // document. The lowered dark and brown ovals are painted before the bright one, so just their
  // lower rims stay visible, as the shadow and the side of the platform.
  return framed(
    `stage${width}${middle}`,
    width,
    height,
    night(width, height) +
      rays(middle, floor, height * 1.15, '#FFE7A3', { count: 22, strength: 0.38, turn: 0.07 }) +
      glow(middle, floor - height * 0.36, reach * 1.15, height * 0.5, '#FFE7A3', 0.5) +
      path(`M0 ${height}V${floor - 4}Q${middle} ${floor - 26} ${width} ${floor - 4}V${height}Z`, '#221F42') +
      oval(1.06, C.ink950, -9) +
      oval(1, '#8A6B4E', -6) +
      oval(1, '#F3E3C3') +
      oval(0.92, '#4A3F5E') +
      oval(0.8, '#E9D3A9') +
      sparks(
        [
          [middle - reach * 0.9, height * 0.34, 9],
          [middle + reach * 0.86, height * 0.24, 12],
          [middle + reach * 1.02, height * 0.56, 7],
          [middle - reach * 0.7, height * 0.14, 6],
        ],
        '#FFF3CF',
      ),
  );
}

/** Roofs at night around a castle, and the light in their windows, as two pictures of the same size. */
export function sleepingCity(width: number, height: number): { city: string; windows: string } {
  const random = dice(11);
  // Filled as a side effect while the houses and towers are drawn, so it must not be joined before
  // the city's art is complete.
  const windows: string[] = [];
  // Adds to the separate picture instead of returning markup, in the same coordinates as the city,
  // so the two match when one is laid over the other.
  const light = (x: number, y: number, size: number) =>
    windows.push(rect(x, y, size, size * 1.4, 2, '#FFD27A') + glow(x + size / 2, y + size * 0.7, size * 2.4, size * 2.4, '#FFB84D', 0.6)); // prettier-ignore
  const house = (x: number, wide: number, high: number, wall: string, roof: string) => {
    const top = height - high;
    // Windows keep clear of the roof, the ground and the right wall. In a picture 200 high, a
    // house 80 high and 60 wide has rows at 134 and 162 and columns 10 and 34 from its left side,
    // so four places, of which about 72 in a hundred are lit.
    for (let row = top + 14; row < height - 22; row += 28)
      for (let column = x + 10; column < x + wide - 14; column += 24)
        if (random() < 0.72) light(column, row, 9);
    return (
      rect(x, top, wide, high, 0, wall) +
      path(
        `M${x - 7} ${top + 2}L${x + wide * 0.3} ${top - 30}H${x + wide * 0.7}L${x + wide + 7} ${top + 2}Z`,
        roof,
      )
    );
  };
  // One house more than fits makes up for the start at -14 and fills the right edge: at a width of
  // 700 and a step of 70, eleven houses start from -14 to 686. Gaps are 8 to 18 wide. Width and
  // height are rolled before the house rolls its windows, so changing the window grid changes the
  // houses after it.
  const row = (step: number, low: number, spread: number, wall: string, roof: string) =>
    Array.from({ length: Math.ceil(width / step) + 1 }, (_, i) =>
      house(i * step - 14, step - 8 - random() * 10, low + random() * spread, wall, roof),
    ).join('');
  // Here x is the middle of the tower, whereas for a house it is the left side. It takes nothing
  // from the dice, so towers can be moved without disturbing the houses.
  const tower = (x: number, wide: number, high: number) => {
    const top = height - high;
    light(x - 5, top + 16, 10);
    return (
      rect(x - wide / 2, top, wide, high, 0, '#3C3B66') +
      path(
        `M${x - wide * 0.72} ${top + 2}L${x} ${top - wide * 1.3}L${x + wide * 0.72} ${top + 2}Z`,
        '#5B4A84',
      )
    );
  };
  const middle = width * 0.6;
  // Evaluated from left to right, which sets both the depth and the order of the rolls: the pale
  // back row, the towers, then the dark front row. Swapping the rows would give both of them other
  // houses.
  const art =
    night(width, height) +
    glow(width * 0.86, 40, 90, 90, '#FFF3CF', 0.35) +
    `<circle cx="${width * 0.86}" cy="40" r="17" fill="#FFF3CF"/>` +
    sparks(
      [
        [60, 70, 5],
        [196, 30, 6],
        [300, 58, 4],
        [516, 24, 5],
        [640, 92, 4],
      ],
      '#FFF3CF',
    ) + // prettier-ignore
    row(70, 60, 30, '#35345E', '#46406F') +
    [-58, 0, 58].map((x, i) => tower(middle + x, i === 1 ? 42 : 30, i === 1 ? 124 : 98)).join('') +
    row(84, 30, 22, '#26264A', '#332F5A');
  // The windows get no frame, so their glow is not cut at the rounded corners.
  return {
    city: framed('sleepingCity', width, height, art),
    windows: windows.join(''),
  };
}

/** A way that leads on, level by level. */
export function road(width: number, height: number): string {
  // The false leaves out the strong veil on the left, as no words stand on this picture.
  return framed('road', width, height, scenery('road', width, height, 2, false));
}

/** A fair at night: tents, strings of lamps, and room for a wheel in the middle. */
export function fair(width: number, height: number): string {
  const tent = (x: number, size: number, tone: string) => {
    // The top is set so that a tent keeps its place near the ground at any size. At a height of
    // 400 and a size of 110 it is 211, and the eaves come to about 279. The walls go down to the
    // lower edge, and the ground strip hides their feet.
    const [top, wide] = [height * 0.94 - size * 1.5, size * 0.9];
    const eaves = top + size * 0.62;
    return (
      path(`M${x - wide * 0.8} ${eaves}V${height}H${x + wide * 0.8}V${eaves}Z`, mix(tone, '#151D3A', 0.35)) +
      path(
        `M${x - wide * 0.2} ${eaves}V${height}H${x + wide * 0.2}V${eaves}Z`,
        '#FFD27A',
        'fill-opacity="0.75"',
      ) +
      path(`M${x} ${top}L${x + wide} ${eaves}H${x - wide}Z`, tone) +
      path(
        `M${x} ${top}L${x - wide * 0.34} ${eaves}H${x - wide * 0.68}ZM${x} ${top}L${x + wide * 0.68} ${eaves}H${x + wide * 0.34}Z`,
        '#F5E9D2',
      ) +
      stroke(`M${x} ${top}V${top - 26}`, '#F5E9D2', 3) +
      path(`M${x + 2} ${top - 26}L${x + 26} ${top - 19}L${x + 2} ${top - 12}Z`, C.amber)
    );
  };
  const lamps = [0.1, 0.24]
    .map((drop, line) => {
      // Follows the curve of the string drawn below. That curve's control point hangs 0.32 of the
      // height lower than its ends, so its middle sags by half of it, 0.16. Change one number
      // without the other and the lamps leave their string. The control point also lies at half
      // the width, so x grows evenly with share.
      const at = (share: number) => height * (drop + 0.16 * 4 * share * (1 - share));
      return (
        stroke(
          `M0 ${height * drop}Q${width / 2} ${height * (drop + 0.32)} ${width} ${height * drop}`,
          '#0B1A21',
          2.5,
        ) +
        Array.from({ length: 11 }, (_, i) => {
          // Half a step of room at both ends keeps lamps off the picture's edges and puts lamp 5
          // in the middle.
          const share = (i + 0.5) / 11;
          // The 10 hangs the lamp below its string: at a height of 400, the middle lamp of the
          // first string is at 104 + 10 = 114.
          const [x, y] = [width * share, at(share) + 10];
          // Adding the line shifts the colours by one, so two lamps above each other differ.
          const tone = ['#FFD27A', '#FF9C86', '#8EDBFF'][(i + line) % 3]!;
          return (
            glow(x, y, 26, 26, tone, 0.8) +
            `<circle cx="${x}" cy="${y}" r="6.5" fill="${mix(tone, '#FFFFFF', 0.35)}"/>`
          );
        }).join('')
      );
    })
    .join('');
  // The smaller tents are painted over the large ones, then the ground strip over their feet, and
  // the lamps after that. The closing glow lights the empty middle.
  return framed(
    'fair',
    width,
    height,
    night(width, height) +
      rays(width / 2, height * 0.55, width * 0.72, '#FFE7A3', { count: 20, strength: 0.28 }) +
      path(
        `M0 ${height}V${height * 0.84}Q${width * 0.3} ${height * 0.76} ${width * 0.5} ${height * 0.84}T${width} ${height * 0.82}V${height}Z`,
        '#2A2750',
      ) +
      tent(width * 0.08, 110, '#B5432F') +
      tent(width * 0.93, 120, '#347D88') +
      tent(width * 0.24, 70, '#7E55BE') +
      tent(width * 0.8, 66, '#CF6A20') +
      path(`M0 ${height}V${height * 0.95}H${width}V${height}Z`, '#1B1A36') +
      lamps +
      glow(width / 2, height * 0.55, width * 0.46, height * 0.46, '#FFE7A3', 0.35),
  );
}

/** A coast in the tones of paper, at the foot of pages that don't fill themselves. */
export function paperCoast(width: number, height: number): string {
  // A larger share moves from the paper's colour towards that of lines, so nearer things get
  // larger shares: 0.2 for the mountains, 0.5 for the front, 0.66 for the dark side of the pines.
  const tone = (share: number) => mix(C.paper, C.line, share);
  const [far, middle, near] = [tone(0.2), tone(0.34), tone(0.5)];
  // Runs down to the lower edge of the picture; the shore painted later covers the foot, so its
  // height needs no exact fit.
  const tower = (x: number, wide: number, top: number) =>
    rect(x - wide / 2, top, wide, height - top, 0, middle) +
    path(`M${x - wide * 0.75} ${top + 1}L${x} ${top - wide * 1.2}L${x + wide * 0.75} ${top + 1}Z`, near);
  const light = (x: number, y: number) => rect(x - 4, y, 8, 12, 3, C.amberLight);
  const shore = height * 0.6;
  // Heights follow the picture, but most places along x are fixed. The last pine stands at 678 and
  // reaches almost to 700, so a narrower picture would cut it off, and a wider one gets plain
  // coast on the right.
  return (
    path(
      `M0 ${height}V${height * 0.48}L70 ${height * 0.3}L150 ${height * 0.5}L250 ${height * 0.2}L370 ${height * 0.5}L460 ${height * 0.36}L560 ${height * 0.54}H${width}V${height}Z`,
      far,
    ) +
    // The city, and the lighthouse on its rock.
    tower(238, 26, shore - 44) +
    tower(278, 34, shore - 74) +
    tower(318, 26, shore - 40) +
    rect(226, shore - 20, 104, 60, 0, middle) +
    light(278, shore - 56) +
    light(238, shore - 30) +
    light(318, shore - 26) +
    path(`M606 ${height * 0.8}L612 ${shore - 66}H632L638 ${height * 0.8}Z`, middle) +
    rect(608, shore - 84, 28, 20, 4, C.amberLight) +
    path(`M602 ${shore - 82}L622 ${shore - 104}L642 ${shore - 82}Z`, near) +
    glow(622, shore - 74, 90, 60, C.amberLight, 0.5) +
    path(
      `M0 ${height}V${shore}Q120 ${shore - 34} 260 ${shore + 8}T500 ${shore + 26}T${width} ${shore + 4}V${height}Z`,
      tone(0.42),
    ) +
    [40, 88, 404, 452, 678]
      .map((x, i) => pine(x, shore + 14 + (i % 3) * 10, 0.9 + (i % 2) * 0.35, near, tone(0.66)))
      .join('') +
    path(
      `M0 ${height}V${height * 0.8}Q${width * 0.3} ${height * 0.68} ${width * 0.6} ${height * 0.8}T${width} ${height * 0.78}V${height}Z`,
      near,
    )
  );
}

/** Stones on a way: here something will happen. */
export const halts = (
  points: readonly (readonly [x: number, y: number])[],
  light: string,
  dark: string,
): string =>
  points
    .map(
      ([x, y]) =>
        `<ellipse cx="${x}" cy="${y + 4}" rx="25" ry="11" fill="${dark}"/><ellipse cx="${x}" cy="${y}" rx="25" ry="11" fill="${light}"/>`,
    )
    .join('');

/** A trodden way through these points. */
export function trail(
  points: readonly (readonly [x: number, y: number])[],
  width: number,
  color: string,
  edge: string,
): string {
  // The points in between serve as control points, and the curve meets halfway between neighbours,
  // which rounds the corners. For 0,0 then 100,0 then 100,100 it starts at 0,0, bends at 100,0,
  // passes 100,50 and ends at 100,100.
  const way = points.map(([x, y], i) => {
    if (!i) return `M${x} ${y}`;
    // The last point has no successor and stands in for it, so that the way ends exactly there.
    const [nextX, nextY] = points[i + 1] ?? [x, y];
    return `Q${x} ${y} ${(x + nextX) / 2} ${(y + nextY) / 2}`;
  });
  const d = way.join('');
  // The edge goes first and is 10 wider, so 5 of it shows on both sides of the way.
  return stroke(d, edge, width + 10) + stroke(d, color, width);
}
