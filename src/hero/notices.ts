import { GameMVC } from '../app/GameMVC.ts';
import { Utils } from '../app/Utils.ts';
import { readCell, readTriples } from '../data/cells.ts';
import { Config } from '../data/Config.ts';
import { GashaponType, HeroArtifactType, TreasureJewelType } from '../data/enums/hero.ts';
import { MODULE } from '../data/enums/MODULE.ts';
import type { Json, Triple } from '../data/tables.ts';
import type { HeroVO } from '../data/vo/gear.ts';
import { chooseMaterials, type SlotCosts, type UpstarData } from './materials.ts';

/** Stars of the last form; from there on the gods guard the hero. */
export const TOP_STAR = 15;
export const DEFEND_LEVELS = 4;
/** Stars of the copies that an awakening takes. */
export const AWAKENING_STAR = 5;
const BONDS_OF_A_LEVEL = 4;

const isOpen = (module: number) => Utils.UnlockMgr.isUnlocked(module);

const canPay = (costs: Json<Triple[]> | undefined) => GameMVC.backpackPy.checkEnough(readTriples(costs));

/** How often the hero has been awakened. */
export const awakeningOf = (hero: HeroVO): number => hero.resonateLevelList.at(-1) ?? 0;

/** Each awakening takes all bonds up to it. */
export const hasAllBonds = (hero: HeroVO): boolean =>
  GameMVC.heroPy.getHeroResonateOrders(hero).length >= BONDS_OF_A_LEVEL * (awakeningOf(hero) + 1);

/** Copies of the hero that an awakening may take. */
export const awakeningMaterials = (hero: HeroVO): HeroVO[] =>
  [...GameMVC.heroPy.allHeroByUuid.values()].filter(
    other =>
      other.uuid !== hero.uuid &&
      !other.pos &&
      other.config?.subType === hero.config?.subType &&
      other.config?.initStar === AWAKENING_STAR,
  );

/** A slot of the main team is open and empty while heroes stand idle. */
export function checkFormationNotice(slot: number): boolean {
  const { heroUuid22Pos, allHeroByUuid } = GameMVC.heroPy;
  return !heroUuid22Pos.has(slot) && isOpen(slot) && [...allHeroByUuid.values()].some(({ pos }) => !pos);
}

export function checkUpSectionNotice(hero: HeroVO | undefined): boolean {
  const next = hero && Config.heroAndPetSectionConfig()[hero.sectionLevel + 1];
  if (!next || next.level >= (hero.config?.maxLevel ?? 0)) return false;
  return hero.level === next.level && canPay(next.costs);
}

/** A bond whose members the player has all owned at some time. */
export function checkResonateNotice(hero: HeroVO | undefined): boolean {
  if (!hero) return false;
  const { getHeroResonateOrders, heroHistoryInfo } = GameMVC.heroPy;
  const done = getHeroResonateOrders(hero);
  const rows = Config.heroResonateConfig(hero.config?.subType, awakeningOf(hero));
  return rows.some(
    ({ order, heroId }) => !done.includes(order) && readCell(heroId).every(code => heroHistoryInfo.has(code)),
  );
}

/** The next step of practice, or the awakening behind the last one. */
export function checkResonateUnlockNotice(hero: HeroVO | undefined): boolean {
  if (!hero || !hasAllBonds(hero)) return false;
  const { subType, initStar = 0 } = hero.config ?? {};
  const level = awakeningOf(hero);
  const steps = Config.heroPracticeConfig(subType, level);
  if (!steps.length) return false;
  const step = steps.find(({ order }) => order === hero.practiceLevel + 1);
  if (step) return initStar >= step.starLevel && canPay(step.costs);
  const awakening = Config.heroResonateLevelConfig(subType, level + 1);
  if (!awakening || initStar < awakening.starLevel) return false;
  const copies = awakeningMaterials(hero).filter(({ isLocked }) => !isLocked);
  return copies.length >= awakening.selfNum && canPay(awakening.costs);
}

/** A summon that costs nothing. */
export function checkGashaNotice(): boolean {
  const { gashaponInfo } = GameMVC.heroPy.summons;
  return [GashaponType.Lower, GashaponType.High].some(type => (gashaponInfo.get(type)?.freeTimes ?? 0) > 0);
}

/** A reward for many summons of one kind that waits to be taken. */
export function checkGashaTimeRewardNotice(type: number): boolean {
  const pool = GameMVC.heroPy.summons.gashaponInfo.get(type);
  if (!pool) return false;
  return Object.values(Config.gashaponTimes()).some(
    row => row.type === type && row.times <= (pool.hTimes ?? 0) && !pool.timesTargeted.includes(row.code),
  );
}

/** Something better lies unused. */
const isBetter = (worn: number, spare: readonly number[]): boolean => {
  const best = Math.max(0, ...spare);
  return best > 0 && best > worn;
};

export function checkHeroEquipNotice({ info, type }: { info?: HeroVO; type: number }): boolean {
  if (!info || !isOpen(MODULE.HeroEquip)) return false;
  const pieces = [...GameMVC.heroThingPy.AllEquipInfo.values()].filter(piece => piece.config?.type === type);
  const color = (uuid: string) =>
    pieces.filter(({ heroUuid }) => heroUuid === uuid).map(({ config }) => config!.color);
  return isBetter(color(info.uuid)[0] ?? -1, color(''));
}

export function checkHeroArtifactNotice(hero: HeroVO | undefined): boolean {
  if (!hero || !isOpen(MODULE.HeroArtifact)) return false;
  const relics = [...GameMVC.heroThingPy.AllArtiInfo.values()];
  const worn = relics.find(({ heroUuid }) => heroUuid === hero.uuid);
  const spare = relics.filter(
    ({ heroUuid, config }) =>
      !heroUuid && config?.type === HeroArtifactType.Normal && (config.putOnLevel ?? 0) <= hero.level,
  );
  return isBetter(
    worn?.config?.color ?? -1,
    spare.map(({ config }) => config!.color),
  );
}

export function checkHeroArtifactResonateNotice({ heroInfo }: { heroInfo?: HeroVO }): boolean {
  const relics = [...GameMVC.heroThingPy.AllArtiInfo.values()];
  const worn = heroInfo && relics.find(({ heroUuid }) => heroUuid === heroInfo.uuid);
  if (!worn) return false;
  const rows = Object.values(Config.heroArtifactResonate(heroInfo.config?.subType));
  return rows.some(
    ({ color }) => color <= (worn.config?.color ?? 0) && !heroInfo.artifactResonate.includes(color),
  );
}

export function checkTreasureNotice(hero: HeroVO | undefined): boolean {
  if (!hero || !isOpen(MODULE.Treasure)) return false;
  const worn = [...GameMVC.heroThingPy.AllTreasureInfo.values()].find(
    ({ heroUuid }) => heroUuid === hero.uuid,
  );
  if (!worn) return hero.level >= Config.getHeroTreasureUnlockLevel();
  let isLit = false;
  for (const type of Object.values(TreasureJewelType)) {
    if (Config.getTreasureLockInfo(type, hero.level)) continue;
    const level = worn.jewelLevel[type] ?? 0;
    const rows = Config.getTreasureJewelUpgradeConfig(type);
    if (!rows[level]) return false;
    const next = rows[level + 1];
    if (next && canPay(next.costs)) isLit = true;
  }
  return isLit;
}

/** What the next star costs, or the next level of defence behind the last star. */
function costsOfNextStar(
  hero: HeroVO,
): (SlotCosts & { fiveSlotCosts?: Json<[number, Triple[]]> }) | undefined {
  const row = Config.heroAndPetUpstarConfig()[hero.code];
  if (row) return GameMVC.playerPy.playerInfoVO.level >= row.level ? row : undefined;
  const { initStar, subType = 0 } = hero.config!;
  if (initStar !== TOP_STAR || hero.defendLevel >= DEFEND_LEVELS || !isOpen(MODULE.HeroDefend))
    return undefined;
  return Config.heroDefendConfig(subType).find(({ level }) => level === hero.defendLevel + 1);
}

/** Things to pay besides heroes. */
export const itemCosts = (row: { fiveSlotCosts?: Json<[number, Triple[]]> } | undefined): Triple[] =>
  readCell(row?.fiveSlotCosts)[1] ?? [];

/** With a record of slots, it is filled with the heroes that the rise would take. */
export function checkUpstarNotice(hero: HeroVO | undefined, slots: UpstarData = {}): boolean {
  if (!hero?.config || hero.config.initStar <= 3) return false;
  const row = costsOfNextStar(hero);
  if (!row || !GameMVC.backpackPy.checkEnough(itemCosts(row))) return false;
  return chooseMaterials(hero, row, slots);
}
