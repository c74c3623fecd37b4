import { mix } from '../../tools/art/svg.ts';
import {
  arms,
  bust,
  cape,
  face,
  hairBehind,
  leg,
  portrait,
  torso,
  weaponArt,
  type Look,
  type Weapon,
} from './people.ts';
import { skeleton, type Animation, type Piece } from './skeletons.ts';
import { world } from './world.ts';

export interface HeroLook extends Look {
  weapon: Weapon;
}

export const looks = {
  silver: {
    hair: '#EFE3D0',
    hairDark: '#B79F84',
    brow: '#7A6250',
    back: 'long',
    front: 'sweep',
    eye: '#2E8B92',
    band: '#D9742A',
    cloth: '#2A7480',
    cape: '#A8402A',
  },
  spiky: {
    hair: '#3A2D3A',
    hairDark: '#231A26',
    back: 'short',
    front: 'spiky',
    eye: '#B5642A',
    stern: true,
    cloth: '#B5432F',
    cape: '#3E5560',
  },
  ginger: {
    hair: '#C4622D',
    hairDark: '#8D3F1B',
    back: 'bob',
    front: 'bangs',
    eye: '#3F8F57',
    cloth: '#5E8F6B',
    cape: '#7A5535',
  },
  veteran: {
    hair: '#8C8F96',
    hairDark: '#62656D',
    back: 'short',
    front: 'none',
    beard: true,
    eye: '#3679BD',
    helm: '#5C7885',
    stern: true,
    cloth: '#3E5560',
    cape: '#8A5A16',
  },
  hooded: {
    hair: '#5A3E86',
    hairDark: '#3B265E',
    back: 'hood',
    front: 'sweep',
    eye: '#9B6BD8',
    hood: '#6B4AA3',
    cloth: '#4B3179',
    cape: '#37225C',
  },
  elf: {
    hair: '#F0C55E',
    hairDark: '#B98A2B',
    back: 'long',
    front: 'sweep',
    eye: '#3F8F57',
    elf: true,
    cloth: '#3F8F57',
    cape: '#24613A',
  },
  scholar: {
    hair: '#2F3B55',
    hairDark: '#1D2740',
    back: 'short',
    front: 'part',
    bun: true,
    eye: '#3679BD',
    cloth: '#3679BD',
    cape: '#1F4F85',
  },
  king: {
    hair: '#9B3B34',
    hairDark: '#6B2320',
    back: 'short',
    front: 'sweep',
    beard: true,
    crown: true,
    eye: '#6B5340',
    cloth: '#7E55BE',
    cape: '#861F26',
  },
  desert: {
    skin: '#C98F66',
    skinDark: '#9E6844',
    hair: '#2B2320',
    hairDark: '#171210',
    back: 'bob',
    front: 'bangs',
    eye: '#D9A12A',
    band: '#2A7480',
    cloth: '#D9742A',
    cape: '#97470F',
  },
  demon: {
    skin: '#C9A7C4',
    skinDark: '#9A7696',
    hair: '#5B2A3C',
    hairDark: '#3A1524',
    back: 'long',
    front: 'spiky',
    eye: '#E0402B',
    horns: true,
    stern: true,
    cloth: '#6E2B3D',
    cape: '#2B1A2E',
  },
  undead: {
    skin: '#C4CFC0',
    skinDark: '#93A192',
    hair: '#DDE6E0',
    hairDark: '#8C9C96',
    back: 'hood',
    front: 'part',
    eye: '#57C08A',
    hood: '#33424B',
    cloth: '#4A5C63',
    cape: '#22303A',
  },
  orc: {
    skin: '#9DB56B',
    skinDark: '#71864A',
    hair: '#33281F',
    hairDark: '#1E1711',
    back: 'short',
    front: 'spiky',
    eye: '#D9742A',
    horns: true,
    beard: true,
    cloth: '#8A5526',
    cape: '#5A3219',
  },
} satisfies Record<string, Look>;

const hero = (look: keyof typeof looks, weapon: Weapon, tint?: string): HeroLook => ({
  ...looks[look]!,
  weapon,
  ...(tint && { cloth: tint, cape: mix(tint, '#12262F', 0.55) }),
});

/** Heroes by the number in the names of their pictures: "head_001", "hero_001_01". */
export const heroLooks: Record<string, HeroLook> = {
  '001': hero('silver', 'sword'),
  '002': hero('spiky', 'axe'),
  '003': hero('ginger', 'spear'),
  '004': hero('veteran', 'axe'),
  '005': hero('hooded', 'staff'),
  '006': hero('elf', 'spear'),
  '007': hero('scholar', 'staff'),
  '008': hero('king', 'sword'),
  '009': hero('silver', 'staff', '#7E55BE'),
  '010': hero('desert', 'spear'),
  '011': hero('demon', 'axe'),
  '012': hero('undead', 'staff'),
  '013': hero('orc', 'axe'),
  '014': hero('elf', 'staff', '#347D88'),
  '015': hero('scholar', 'sword', '#C23A3A'),
  '016': hero('ginger', 'sword', '#3679BD'),
  '017': hero('demon', 'staff', '#7E55BE'),
  '018': hero('undead', 'sword', '#3679BD'),
  '019': hero('orc', 'spear', '#3F8F57'),
  '020': hero('desert', 'staff', '#CF6A20'),
};

/** Models that the game names itself: shopkeepers, and who stands for each kind of summon. */
export const characters: Record<string, HeroLook> = {
  hero_009_03: hero('silver', 'staff', '#7E55BE'),
  hero_014_03: hero('king', 'sword', '#CF6A20'),
  hero_018_03: hero('veteran', 'staff', '#CF6A20'),
  hero_030_03: hero('elf', 'spear', '#3F8F57'),
  hero_038_03: hero('ginger', 'staff', '#7E55BE'),
  hero_037_03: hero('desert', 'staff', '#B64A24'),
  hero_activity_018_01: hero('scholar', 'brush', '#B5432F'),
  hero_040_01: hero('hooded', 'staff', '#347D88'),
  hero_050_01: hero('ginger', 'staff', '#3F8F57'),
  hero_skin_052_01: hero('scholar', 'staff', '#CF6A20'),
  // What heroes can wear instead.
  hero_skin_001_01: { ...hero('silver', 'sword'), cloth: '#8E2F4F', cape: '#3B1730' },
  hero_skin_009_01: { ...hero('silver', 'staff'), cloth: '#DCE8EE', cape: '#5C8FB5' },
  hero_skin_006_01: { ...hero('elf', 'spear'), cloth: '#E58FA6', cape: '#F3D9C4' },
};

/** The head stands higher than its own drawing and is larger. */
export const raised = (art: string) => `<g transform="scale(1.16)">${art}</g>`;

/** Puts a drawing around its joint. */
export const around = (x: number, y: number, art: string) =>
  `<g transform="translate(${-x} ${-y})">${art}</g>`;

export const cloak = (look: Look): Piece => ({
  name: 'cape',
  parent: 'body',
  y: -70,
  bounds: [-160, -10, 160, 270],
  svg: around(0, -260, cape(look)),
  isCloth: true,
});

export const trunk = (look: Look): Piece => ({
  name: 'torso',
  parent: 'body',
  bounds: [-86, -92, 86, 110],
  svg: around(0, -190, torso(look)),
});

export const hands = (look: Look): Piece => ({
  name: 'arms',
  parent: 'body',
  y: -54,
  bounds: [-108, -60, 108, 80],
  svg: around(0, -244, arms(look)),
});

function pieces(look: HeroLook): Piece[] {
  return [
    {
      name: 'shadow',
      bounds: [-160, -26, 170, 26],
      svg: '<ellipse cx="8" cy="0" rx="150" ry="24" fill="#12262F" opacity="0.38"/>',
    },
    { name: 'body', bounds: [-1, -1, 1, 1], svg: '', y: -190 },
    { name: 'hair', parent: 'body', y: -154, bounds: [-100, -120, 100, 130], svg: raised(hairBehind(look)) },
    cloak(look),
    {
      name: 'leftLeg',
      parent: 'body',
      x: -30,
      y: 40,
      bounds: [-40, -6, 26, 160],
      svg: `<g transform="translate(30 150) scale(-1 1)">${leg(look, false)}</g>`,
    },
    {
      name: 'rightLeg',
      parent: 'body',
      x: 30,
      y: 40,
      bounds: [-26, -6, 40, 160],
      svg: around(30, -150, leg(look, true)),
    },
    trunk(look),
    {
      name: 'arms',
      parent: 'body',
      y: -54,
      bounds: [-108, -116, 108, 262],
      svg: around(0, -244, weaponArt(look.weapon) + arms(look)),
    },
    { name: 'head', parent: 'body', y: -154, bounds: [-96, -136, 96, 124], svg: raised(face(look)) },
  ];
}

/** What every hero can do: stand, run, strike, be struck. */
export const actions: Record<string, Animation> = {
  daiji: {
    seconds: 2,
    pieces: {
      body: {
        move: [
          [0, 0, 0],
          [0.5, 0, 4],
          [1, 0, 0],
        ],
      },
      head: {
        turn: [
          [0, 0],
          [0.5, 1.6],
          [1, 0],
        ],
      },
      cape: {
        flutter: 8,
        turn: [
          [0, -1.5],
          [0.5, 1.5],
          [1, -1.5],
        ],
      },
      arms: {
        move: [
          [0, 0, 0],
          [0.5, 0, 2],
          [1, 0, 0],
        ],
      },
    },
  },
  paobu: {
    seconds: 0.6,
    pieces: {
      body: {
        move: [
          [0, 0, 0],
          [0.25, 0, -10],
          [0.5, 0, 0],
          [0.75, 0, -10],
          [1, 0, 0],
        ],
        turn: [
          [0, 5],
          [1, 5],
        ],
      },
      leftLeg: {
        turn: [
          [0, 30],
          [0.5, -30],
          [1, 30],
        ],
      },
      rightLeg: {
        turn: [
          [0, -30],
          [0.5, 30],
          [1, -30],
        ],
      },
      cape: {
        flutter: 18,
        turn: [
          [0, 10],
          [0.5, 16],
          [1, 10],
        ],
      },
      arms: {
        turn: [
          [0, -10],
          [0.5, 10],
          [1, -10],
        ],
      },
    },
  },
  gongji: {
    seconds: 0.8,
    pieces: {
      body: {
        move: [
          [0, 0, 0],
          [0.3, -20, 0],
          [0.45, 70, -6],
          [0.7, 60, 0],
          [1, 0, 0],
        ],
        turn: [
          [0, 0],
          [0.3, -8],
          [0.45, 12],
          [1, 0],
        ],
      },
      arms: {
        turn: [
          [0, 0],
          [0.3, -150],
          [0.45, -40],
          [0.7, -30],
          [1, 0],
        ],
      },
      cape: {
        flutter: 14,
        turn: [
          [0, 0],
          [0.45, 14],
          [1, 0],
        ],
      },
      leftLeg: {
        turn: [
          [0, 0],
          [0.45, 22],
          [1, 0],
        ],
      },
      rightLeg: {
        turn: [
          [0, 0],
          [0.45, -18],
          [1, 0],
        ],
      },
    },
  },
  shouji: {
    seconds: 0.4,
    pieces: {
      body: {
        move: [
          [0, 0, 0],
          [0.3, -34, 0],
          [1, 0, 0],
        ],
        turn: [
          [0, 0],
          [0.3, -12],
          [1, 0],
        ],
      },
      head: {
        turn: [
          [0, 0],
          [0.3, -10],
          [1, 0],
        ],
      },
    },
  },
};

/** Portraits and figures of all heroes. */
export function drawHeroes(): void {
  for (const [number, look] of Object.entries(heroLooks)) {
    for (let form = 1; form <= 3; form++)
      world.image(`head_${number}_${form}_png`, 86, 86, portrait(look, 86, form + 1));
    for (let form = 1; form <= 2; form++) skeleton(`hero_${number}_0${form}`, pieces(look), actions, 1);
  }
  for (const [model, look] of Object.entries(characters)) skeleton(model, pieces(look), actions, 1);
  // Who speaks on the map: the player, or somebody they meet.
  // Who speaks to the player looks over the edge of the text.
  const speaker = (look: Look) => `<g transform="translate(110 118) scale(1.35)">${bust(look)}</g>`;
  world.image('xinshou_img_juese_png', 220, 216, speaker(hero('silver', 'sword')));
  world.image('xinshou_img_fuwan_png', 220, 216, speaker(hero('spiky', 'axe')));
  drawRunaway(Object.values(heroLooks)[15]!);
  // Keeps the gate of the ruins. The book brings him near.
  const { daiji, gongji } = actions;
  skeleton('zhujiemian_lt_01', pieces(hero('veteran', 'staff')), { daiji: daiji!, shifa: gongji! }, 2);
}

/** Who runs away: it runs, stops short, and runs faster. So does a thief, with the gold. */
function drawRunaway(look: HeroLook): void {
  const { paobu, shouji } = actions;
  skeleton(
    'taopao_01',
    pieces(look),
    { qianjin: paobu!, jingxia: { ...shouji!, seconds: 0.6 }, qianjin2: { ...paobu!, seconds: 0.35 } },
    1,
  );
  const thief: HeroLook = { ...look, cloth: '#4A3B52', cape: '#2E2738' };
  skeleton(
    'toujinbi_01',
    pieces(thief),
    { jinlai: paobu!, daiji: actions['daiji']!, taopao: { ...paobu!, seconds: 0.35 } },
    1,
  );
}
