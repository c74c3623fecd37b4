import { PopUpManager } from '../../app/PopUpManager.ts';
import { copiesOf, uuidOfCopy } from '../../data/copies.ts';
import type { HeroThingVO } from '../../data/vo/gear.ts';
import { classByName } from '../../engine/classes.ts';

type Thing = HeroThingVO<any>;

interface Choice {
  title: string;
  entityType: number;
  /** Things of the player's that fit. */
  owned: readonly Thing[];
  /** What the saved team wears: each copy stands for one of the player's. */
  copies: readonly Thing[];
  done: (uuid: string) => void;
}

const rankOf = ({ config, level, code, isLocked }: Thing): number[] => [
  Number(!isLocked),
  config?.color ?? 0,
  config?.starLevel ?? config?.sectionLevel ?? 0,
  level,
  code,
];

const byRank = (a: Thing, b: Thing): number => {
  const [left, right] = [rankOf(a), rankOf(b)];
  return right.map((value, index) => value - left[index]!).find(Boolean) ?? 0;
};

/** Offers what a saved team doesn't wear yet, whoever of the player's heroes has it on. */
export function chooseForTeam({ title, entityType, owned, copies, done }: Choice): void {
  const rest = copiesOf(
    owned,
    ({ uuid, num = 1 }) => num - copies.filter(({ originalUuid }) => originalUuid === uuid).length,
  );
  const obj = new (classByName('CommonChosePanel'))({
    title,
    type: entityType,
    getInfos: () => rest,
    singleChoose: true,
    uniNum: true,
    sortFunc: (a: { info: Thing }, b: { info: Thing }) => byRank(a.info, b.info),
  });
  PopUpManager.addPopUp({ obj, closeCB: (chosen: any) => chosen?.length && done(uuidOfCopy(chosen[0])) });
}
