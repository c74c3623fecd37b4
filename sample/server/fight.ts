/*
 * Fights out a battle between two line-ups in one go and returns the record of it. Fighters and
 * weapons are built for this one fight and changed in place, and a result notes the life that a
 * change leaves, so a reader can follow the numbers. In a round the living act by speed, a weapon
 * may answer an attack of its side, and then buffs burn or run out. Chance comes from Math.random,
 * so the same line-ups can end differently.
 */
import { getAttrValueWithData } from '../../src/data/attributes.ts';
import { BattleEntityType, EBattleResult, EBattleSide, EEffectStatus } from '../../src/data/enums/battle.ts';
import type { battle, battleDef, gameDef } from '../../src/gen/messages.ts';
import { BUFF } from '../tables/battle.ts';
import { weaponSkill } from '../tables/companions.ts';
import { rowOf } from './heroes.ts';

interface Side {
  card: gameDef.BaseInfo;
  heroes: readonly gameDef.Hero[];
  /** What is left of each hero's life, if not all. */
  lives?: readonly number[];
}

/** A side's magical weapon: it grows angry with every blow of its side. */
interface Weapon {
  /**
   * Camp times 100 plus 10, so 110 or 210. Heroes add their slot to that, which leaves the
   * weapon's number free.
   */
  id: number;
  camp: number;
  code: number;
  anger: number;
  hurt: number;
}

interface Fighter {
  id: number;
  camp: number;
  hero: gameDef.Hero;
  attack: number;
  defence: number;
  speed: number;
  /**
   * Stays between 0 and lifeMax; 0 means dead, and nothing here brings a dead fighter back.
   */
  life: number;
  lifeMax: number;
  anger: number;
  /** Rounds that a buff still lasts, by its kind, and who it comes from. */
  buffs: Map<number, { rounds: number; from: Fighter }>;
  /**
   * Counts life really taken, not the size of the blows.
   */
  hurt: number;
  cure: number;
}

/**
 * If defenders still stand after this many rounds, the attacker has lost.
 */
const ROUNDS = 15;
const FULL = 100;
/**
 * A fighter enters with 40. Left alone it strikes to 80, then to 100, and uses its active skill on
 * the third turn; two hits after its first turn bring that forward to the second.
 */
const ANGER = { strike: 40, struck: 15 };
/**
 * Eleven attacks bring 99, so the twelfth one fills the weapon.
 */
const WEAPON_ANGER = 9;
/** Skill that may be used twice. */
const AGAIN = 1208;
const chance = (share: number) => Math.random() < share;
const bit = (status: EEffectStatus) => 1 << status;

function enter(hero: gameDef.Hero, camp: number, left = Infinity): Fighter {
  const attributes = JSON.parse(hero.attr!) as Record<number, number>;
  // The order of the ids matters: 1 is attack, 2 life, 3 defence and 4 speed. The attribute values
  // are ten times what the fight reckons with.
  const [attack, life, defence, speed] = [1, 2, 3, 4].map(
    id => getAttrValueWithData(attributes[id])[0] / 10,
  ) as [number, number, number, number];
  const lifeMax = Math.round(life);
  // With left at Infinity the hero enters whole. A fraction is rounded up, so 0.4 enters with 1,
  // while 0 enters dead and takes no turn.
  return {
    id: camp * 100 + 10 + (hero.battlePos || 1),
    camp,
    hero,
    attack,
    defence,
    speed,
    life: Math.min(lifeMax, Math.ceil(left)),
    lifeMax,
    anger: 40,
    buffs: new Map(),
    hurt: 0,
    cure: 0,
  };
}

const isAlive = ({ life }: Fighter) => life > 0;
/** Slots 1 to 3 stand in front. */
const isInFront = ({ id }: Fighter) => id % 10 <= 3;

/**
 * Copies life and anger as they are now, so it has to be called after the change that it reports.
 */
const result = (fighter: Fighter, skillId: number, more: object = {}): battleDef.SBattleRes => ({
  entityId: fighter.id,
  skillId,
  status: 0,
  value: 0,
  buffAdd: [],
  buffRemove: [],
  life: fighter.life,
  anger: fighter.anger,
  ...more,
});

function strike(actor: Fighter, target: Fighter, skillId: number, power: number, buff?: number) {
  // A miss ends here: no damage, no anger for the target and no buff.
  if (chance(0.06)) return result(target, skillId, { status: bit(EEffectStatus.Miss) });
  const isCrit = chance(0.18);
  const isParried = !isCrit && chance(0.12);
  const shield = target.buffs.has(BUFF.SHIELD) ? 0.6 : 1;
  // With attack 1000, defence 500, power 1 and a middle roll this is 1000 - 150 = 850. A critical
  // blow makes 1360 of it, a parried one 425, a shield 510. However strong the defence, at least 1
  // is dealt.
  const raw = actor.attack * power * (0.9 + Math.random() * 0.2) - target.defence * 0.3;
  const value = Math.max(1, Math.round(raw * shield * (isCrit ? 1.6 : isParried ? 0.5 : 1)));
  // Must come before life is lowered: a blow of 500 against 200 life counts as 200, though the
  // record names 500.
  actor.hurt += Math.min(value, target.life);
  target.life = Math.max(0, target.life - value);
  target.anger = Math.min(FULL, target.anger + ANGER.struck);
  // The dead get no buff, and one that already lasts is neither renewed nor passed to the new
  // actor.
  const isNew = buff !== undefined && target.life > 0 && !target.buffs.has(buff);
  if (isNew) target.buffs.set(buff, { rounds: 2, from: actor });
  return result(target, skillId, {
    value: -value,
    status: isCrit ? bit(EEffectStatus.Crit) : isParried ? bit(EEffectStatus.Parry) : 0,
    buffAdd: isNew ? [{ type: buff, value: actor.id }] : [],
  });
}

function protect(actor: Fighter, target: Fighter, skillId: number) {
  const isNew = !target.buffs.has(BUFF.SHIELD);
  // Set even when a shield is there, which renews its two rounds; the record names it only when it
  // is new.
  target.buffs.set(BUFF.SHIELD, { rounds: 2, from: actor });
  return result(target, skillId, { buffAdd: isNew ? [{ type: BUFF.SHIELD, value: 0 }] : [] });
}

function heal(actor: Fighter, target: Fighter, skillId: number) {
  // Heals no more than is missing: with attack 500 it could give 600, but 200 missing makes it
  // 200.
  const value = Math.min(target.lifeMax - target.life, Math.round(actor.attack * 1.2));
  actor.cure += value;
  target.life += value;
  return result(target, skillId, { value });
}

/** What the four active skills do, by the last digit of their codes. */
function useSkill(actor: Fighter, skillId: number, friends: Fighter[], enemies: Fighter[]) {
  switch (skillId % 10) {
    case 2:
      return enemies.map(enemy => strike(actor, enemy, skillId, 0.9, BUFF.BURN));
    case 3:
      return friends.map(friend => protect(actor, friend, skillId));
    case 4:
      // Sorted by share of life, so 300 of 1000 comes before 200 of 400. Sorting in place is fine
      // because act made this list for the turn.
      return friends
        .sort((a, b) => a.life / a.lifeMax - b.life / b.lifeMax)
        .slice(0, 3)
        .map(friend => heal(actor, friend, skillId));
    default: {
      // Reaches for the back row and falls back on whoever is left when nobody stands there.
      const behind = enemies.filter(enemy => !isInFront(enemy));
      return (behind.length ? behind : enemies).map(enemy =>
        strike(actor, enemy, skillId, 1.5, chance(0.5) ? BUFF.FROST : undefined),
      );
    }
  }
}

function act(actor: Fighter, all: readonly Fighter[]): battleDef.SBattleAttack {
  // The actor is among its own friends, so it can shield or heal itself.
  const friends = all.filter(other => isAlive(other) && other.camp === actor.camp);
  const enemies = all.filter(other => isAlive(other) && other.camp !== actor.camp);
  const { normalSkill, actSkill } = rowOf(actor.hero);
  const isReady = actor.anger >= FULL;
  const skillId = isReady ? actSkill : normalSkill;
  actor.anger = isReady ? 0 : Math.min(FULL, actor.anger + ANGER.strike);
  // The plain blow goes to the first living enemy in front, else to the first one at all. At least
  // one enemy must live, which the loop in fight checks before the call.
  const seqBattleRes = isReady
    ? useSkill(actor, skillId, friends, enemies)
    : [strike(actor, enemies.find(isInFront) ?? enemies[0]!, skillId, 1)];
  return {
    entityId: actor.id,
    skillId,
    buffStatus: [],
    buffRemove: [],
    seqBattleEffect: [{ seqBattleRes }],
    life: actor.life,
    anger: actor.anger,
  };
}

/** The blow that follows at once, without the way to the target. */
function repeats(actor: Fighter): boolean {
  const { posSkill1, posSkill2, posSkill3, posSkill4 } = rowOf(actor.hero);
  return [posSkill1, posSkill2, posSkill3, posSkill4].includes(AGAIN) && isAlive(actor) && chance(0.2);
}

const arm = ({ magicalCode: code }: gameDef.BaseInfo, camp: number): Weapon[] =>
  code ? [{ id: camp * 100 + 10, camp, code, anger: 0, hurt: 0 }] : [];

/** Its anger grows with an attack of its side; a full one strikes all enemies. */
function enrage(
  weapon: Weapon,
  attack: battleDef.SBattleAttack,
  all: readonly Fighter[],
): battleDef.SBattleAttack[] {
  weapon.anger = Math.min(FULL, weapon.anger + WEAPON_ANGER);
  const grown = {
    entityId: weapon.id,
    skillId: 0,
    status: 0,
    value: 0,
    anger: weapon.anger,
    buffAdd: [],
    buffRemove: [],
  };
  // Added to the attack already in the record, so the weapon's growth is shown with the blow that
  // caused it.
  attack.seqBattleEffect[0]!.seqBattleRes.push(grown);
  const enemies = all.filter(other => isAlive(other) && other.camp !== weapon.camp);
  // A weapon has no attack of its own and strikes with that of the first living hero of its side.
  const [bearer] = all.filter(other => isAlive(other) && other.camp === weapon.camp);
  if (weapon.anger < FULL || !enemies.length || !bearer) return [];
  weapon.anger = 0;
  const skillId = weaponSkill(weapon.code);
  const before = bearer.hurt;
  const seqBattleRes = enemies.map(enemy => strike(bearer, enemy, skillId, 0.8));
  // strike books the damage on the bearer, so it is moved: from 500 before to 900 after, 400 go to
  // the weapon and the bearer returns to 500.
  weapon.hurt += bearer.hurt - before;
  bearer.hurt = before;
  return [
    {
      entityId: weapon.id,
      skillId,
      buffStatus: [],
      buffRemove: [],
      seqBattleEffect: [{ seqBattleRes }],
      anger: 0,
    },
  ];
}

/** Fire burns, and buffs run out. */
function endRound(fighter: Fighter): battleDef.SBattleRes[] {
  const buffAdd: battleDef.Buff[] = [];
  const buffRemove: number[] = [];
  for (const [type, { rounds, from }] of fighter.buffs) {
    if (type === BUFF.BURN) {
      // Depends on the attack of whoever lit the fire, past defence and shield: 1000 burns for
      // 300. The damage is credited to that fighter, even a dead one.
      const value = Math.round(from.attack * 0.3);
      from.hurt += Math.min(value, fighter.life);
      fighter.life = Math.max(0, fighter.life - value);
      buffAdd.push({ type, value: -value });
    }
    fighter.buffs.set(type, { rounds: rounds - 1, from });
    // The round in which a buff is set counts too: 2 becomes 1 at its end, and the end of the next
    // round removes it.
    if (rounds > 1) continue;
    fighter.buffs.delete(type);
    buffRemove.push(type);
  }
  return buffAdd.length || buffRemove.length ? [result(fighter, 0, { buffAdd, buffRemove })] : [];
}

const magicalOf = (weapon: Weapon | undefined) =>
  weapon && { magical: { entityId: weapon.id, code: weapon.code, anger: 0, angerMax: FULL } };

let battles = 0;

/** Lets two line-ups fight and writes down all that happens. */
export function fight(attacker: Side, defender: Side, battleType: number): battle.SBattleResultP {
  const sides = [attacker, defender];
  const all = sides.flatMap(({ heroes, lives }, index) =>
    heroes.map((hero, place) => enter(hero, index + 1, lives?.[place])),
  );
  const weapons = sides.flatMap(({ card }, index) => arm(card, index + 1));
  // Made before the first blow, because these entities must show the life that the fight starts
  // with.
  const teams = sides.map(({ card }, index): battleDef.SBattleTeam => ({
    playerId: card.playerId,
    name: card.name,
    avatar: card.avatar,
    level: card.level,
    camp: index + 1,
    positionType: 0,
    ...magicalOf(weapons.find(({ camp }) => camp === index + 1)),
    entities: all
      .filter(({ camp }) => camp === index + 1)
      .map(({ id, hero, life, lifeMax, anger }) => ({
        entityId: id,
        code: hero.code!,
        type: BattleEntityType.Hero,
        life,
        lifeMax,
        anger,
        angerMax: FULL,
        level: hero.level!,
        dermaCode: hero.dermaCode ?? 0,
      })),
  }));
  const standing = (camp: number) => all.some(fighter => fighter.camp === camp && isAlive(fighter));
  const isOver = () => !standing(1) || !standing(2);
  const rounds: battleDef.SBattleRound[] = [];
  while (!isOver() && rounds.length < ROUNDS) {
    const seqAttack: battleDef.SBattleAttack[] = [];
    // Sorts a copy: all keeps the line-up order that picks targets and orders the results. At
    // equal speed the attacking side goes first.
    for (const actor of [...all].sort((a, b) => b.speed - a.speed))
      for (let combo = false; isAlive(actor) && !actor.buffs.has(BUFF.FROST) && !isOver(); combo = true) {
        const attack = { ...act(actor, all), combo };
        seqAttack.push(attack);
        const weapon = weapons.find(({ camp }) => camp === actor.camp);
        const answer = weapon ? enrage(weapon, attack, all) : [];
        seqAttack.push(...answer);
        // When the weapon has answered, there is no second blow.
        if (combo || answer.length || !repeats(actor)) break;
      }
    // A decided fight ends without burning. Otherwise the list of the living is fixed first, so
    // each of them is handled even if a fire decides the fight meanwhile.
    const afterBattleRes = isOver() ? [] : all.filter(isAlive).flatMap(endRound);
    rounds.push({ roundNum: rounds.length + 1, seqAttack, afterBattleRes, beforeBattleRes: [] });
  }
  const hasWon = !standing(EBattleSide.EBattleSideDefence);
  return {
    result: hasWon ? EBattleResult.EBattleResultWin : EBattleResult.EBattleResultLose,
    battleType,
    battleInfo: { uuid: `battle-${++battles}`, rounds },
    teams,
    entityResults: [
      ...all.map(({ id, hurt, cure, life }) => ({ entityId: id, totalHurt: hurt, totalCure: cure, life })),
      ...weapons.map(({ id, hurt }) => ({ entityId: id, totalHurt: hurt, totalCure: 0, life: 0 })),
    ],
    normalRewards: [],
    extRewards: [],
  };
}

/** What the attacking side did to the other. */
export const hurtBy = ({ entityResults }: ReturnType<typeof fight>): number =>
  entityResults
    .filter(({ entityId = 0 }) => entityId < 200)
    .reduce((total, { totalHurt = 0 }) => total + totalHurt, 0);
