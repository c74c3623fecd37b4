/*
 * Builds the figures of the game's people once, when the module loads, and exports them as tables
 * and single constants. A figure comes from a maker such as mage or knight, and many are crossed
 * with a second figure or with a head made from faces. The order of the definitions matters,
 * because heroes reads faces and characters reads heroes while they are being built. The check on
 * faces keeps its exact keys, so a misspelt face fails to compile, whereas heroes and characters
 * accept any string as a key.
 */
import { crossed, grown, type Figure } from './figures.ts';
import { archer, assassin, axeFighter, guard, healer, knight, mage, warrior } from './fighters.ts';
import { headOf, type Hair } from './heads.ts';
import { brawler, demon, reaper, whelp } from './monsters.ts';
import { brush } from './weapons.ts';

// Who is who in this world.

export const faces = {
  hero: {
    hair: '#F3D795',
    roots: '#C29A55',
    brows: '#8A6230',
    jaw: 'square',
    front: 'spiky',
    eyes: 'keen',
    mouth: 'grin',
    brow: 0.6,
    wears: { band: '#C24A30' },
  },
  elder: {
    hair: '#C9CED4',
    roots: '#878E98',
    jaw: 'square',
    eye: '#3679BD',
    eyes: 'laughing',
    brow: -0.4,
    beard: true,
  },
  moon: {
    hair: '#EFE3D0',
    roots: '#B79F84',
    brows: '#7A6250',
    back: 'long',
    eye: '#7E55BE',
    wears: { band: '#7E55BE' },
  },
  king: {
    hair: '#A8443A',
    roots: '#6B2320',
    jaw: 'square',
    eye: '#6B5340',
    eyes: 'keen',
    brow: 0.5,
    beard: true,
    wears: { crown: '#FFC94F' },
  },
  scholar: {
    hair: '#3A4868',
    roots: '#1D2740',
    front: 'part',
    bun: true,
    eye: '#3679BD',
    brow: -0.3,
    wears: { spectacles: '#C9791B' },
  },
  dawn: {
    hair: '#34405E',
    roots: '#1D2740',
    back: 'long',
    front: 'part',
    bun: true,
    eye: '#3679BD',
    brow: 0.4,
  },
  desert: {
    skin: ['#D9A077', '#B0754F'],
    hair: '#3A2D2A',
    roots: '#1E1512',
    back: 'bob',
    front: 'bangs',
    eye: '#D9A12A',
    eyes: 'keen',
    mouth: 'smirk',
    wears: { band: '#2A7480' },
  },
  wheat: {
    hair: '#F0C55E',
    roots: '#B98A2B',
    back: 'bob',
    front: 'bangs',
    elf: true,
    eye: '#3F8F57',
    mouth: 'grin',
  },
} satisfies Record<string, Hair>;

/** Heroes by the number in the names of their pictures: "head_001", "hero_001_01". */
export const heroes: Readonly<Record<string, Figure>> = {
  '001': warrior(),
  '002': axeFighter(),
  '003': crossed(guard({ coat: '#5E9A5C', cape: '#D9A53C' }), headOf(faces.wheat)),
  '004': knight(),
  '005': crossed(mage({ robe: '#3D4C8A', cape: '#27305E' }), assassin({ hood: '#4A3F86', sash: '#8F6FD0' })),
  '006': archer({ coat: '#5C9CC4', cape: '#2E5F86', hair: '#EDF1F2', roots: '#A9BFC8' }),
  '007': crossed(mage({ robe: '#2F6FA8', cape: '#1F4F85' }), headOf(faces.scholar)),
  '008': crossed(warrior({ coat: '#CF6A20', cape: '#A3302C' }), headOf(faces.king)),
  '009': crossed(healer({ sash: '#7E55BE' }), headOf(faces.moon)),
  '010': crossed(knight({ plate: '#D9B25C', cape: '#B64A24' }), headOf(faces.desert)),
  '011': demon(),
  '012': reaper(),
  '013': brawler(),
  '014': healer(),
  '015': crossed(warrior({ coat: '#C23A3A', cape: '#34468C' }), headOf(faces.dawn)),
  '016': crossed(archer({ coat: '#D9742A', cape: '#97470F' }), healer({ hat: '#B98A4E', sash: '#D9742A' })),
  '017': mage(),
  '018': crossed(assassin({ hood: '#2C4146', suit: '#4A666C', sash: '#7E55BE' }), reaper()),
  '019': crossed(guard({ coat: '#8A5A36', cape: '#3F6B4A' }), brawler({ fur: '#B98A5E', mane: '#7A5535' })),
  '020': crossed(
    healer({ robe: '#F6DDA6', sash: '#CF6A20' }),
    assassin({ hood: '#E0A23C', sash: '#B64A24' }),
  ),
};

/**
 * It has to stand above characters, which reads it while the module loads; a constant used before
 * its definition throws. In that table the number in a key does not tell which hero is used:
 * hero_014_03 takes the figure of 008, while hero_009_03 does take 009. The exclamation marks
 * there hide a missing entry from the compiler, so if a hero is removed from heroes, check these
 * two lines, or undefined ends up in the table.
 */
const youngDragon = grown(whelp({ scales: '#D0524A', shade: '#8A2A40', wing: '#F2BE57' }), 1.7);

/** Models that the game names itself: shopkeepers, and who stands for each kind of summon. */
export const characters: Readonly<Record<string, Figure>> = {
  hero_009_03: heroes['009']!,
  hero_014_03: heroes['008']!,
  hero_018_03: crossed(healer({ robe: '#E4CFA6', sash: '#8F4A2E' }), axeFighter()),
  hero_030_03: archer(),
  hero_037_03: youngDragon,
  hero_038_03: crossed(
    knight({ plate: '#6C8896', cape: '#7A2F5E' }),
    archer({ hair: '#F0C55E', roots: '#B98A2B' }),
  ),
  hero_040_01: crossed(
    guard({ coat: '#347D88', cape: '#27305E' }),
    assassin({ hood: '#2A5C68', sash: '#D9912F' }),
  ),
  hero_050_01: healer({ sash: '#D9742A', hat: '#B98A4E', hair: '#8D5A33', roots: '#5F3A1A' }),
  hero_activity_018_01: crossed(
    mage({ robe: '#B5432F', cape: '#6E2B3D', staff: brush }),
    headOf(faces.scholar),
  ),
  hero_skin_052_01: crossed(mage({ robe: '#CF6A20', cape: '#7A3A18' }), headOf(faces.scholar)),
  // What heroes can wear instead.
  hero_skin_001_01: warrior({ coat: '#8E2F4F', cape: '#3B3050' }),
  hero_skin_009_01: crossed(healer({ robe: '#DCE8EE', sash: '#3F7FB0' }), headOf(faces.moon)),
  hero_skin_006_01: archer({ coat: '#E58FA6', cape: '#9A4468', hair: '#F3D795', roots: '#C29A55' }),
};

/**
 * Exported by itself and not entered in heroes or characters, so code that walks through those
 * tables does not come across it. It is the one figure here that uses the face of the same name,
 * with the laughing eyes and the beard.
 */
export const elder = crossed(mage({ robe: '#5C7885', cape: '#3E5560' }), headOf(faces.elder));

/**
 * This too stands outside both tables. It is made by a call of its own, so its colours can change
 * without touching heroes 005, 018 or 020, which cross other figures with an assassin or start
 * from one. No sash is given, and the choice is left to assassin.
 */
export const thief = assassin({ hood: '#4A3B52', suit: '#6B5876' });
