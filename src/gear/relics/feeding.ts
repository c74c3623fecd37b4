import { GameMVC } from '../../app/GameMVC.ts';
import { Config } from '../../data/Config.ts';
import { EColorType } from '../../data/enums/economy.ts';
import { HeroArtifactType } from '../../data/enums/hero.ts';
import type { HeroArtifactVO } from '../../data/vo/gear.ts';

/** A stack that can be fed to a relic. */
export interface Food {
  vo: HeroArtifactVO;
  /** Copies that it offers: of its own stack the fed relic keeps one. */
  num: number;
  /** Experience that all of them bring. */
  exp: number;
}

/** What one copy is worth: what it was found with, and what its levels have taken. */
export function addLeveExp(code: number, level: number, base: number): number {
  const rows = Config.getHeroArtifactUpgradeConfig(code);
  return rows.filter(row => row.level < level).reduce((sum, { exp }) => sum + exp, base);
}

const byValue = ({ vo: a, num: numA }: Food, { vo: b, num: numB }: Food): number =>
  Number(a.isLocked) - Number(b.isLocked) ||
  b.config!.type - a.config!.type ||
  a.config!.color - b.config!.color ||
  a.level - b.level ||
  numA - numB;

/** Free relics without stars, none better than the fed one, the cheapest first. */
export function foodFor(relic: HeroArtifactVO): Food[] {
  const best = Math.min(relic.config?.color ?? 0, EColorType.EColorTypePurple);
  const { Normal, Exp } = HeroArtifactType;
  return GameMVC.heroThingPy
    .getHeroArtifactByHeroUuid('')
    .filter(({ config }) => config && config.color <= best && !config.sectionLevel)
    .filter(({ config }) => config!.type === Normal || config!.type === Exp)
    .map((vo): Food => {
      const num = (vo.num ?? 1) - Number(vo === relic);
      return { vo, num, exp: num * addLeveExp(vo.code, vo.level, vo.config!.exp) };
    })
    .filter(({ num }) => num > 0)
    .sort(byValue);
}
