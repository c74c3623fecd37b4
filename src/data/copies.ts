/** Nobody looks through more of a kind. */
const MOST_COPIES = 2000;

/** A stack as single things, by their numbers in it. */
export const eachOf = <Copy>(num: number, copy: (index: number) => Copy): Copy[] =>
  Array.from({ length: Math.max(0, Math.min(num, MOST_COPIES)) }, (_, index) => copy(index));

/** Several equal things share a uuid. Where single ones are chosen, each copy has a key: "uuid#0", "uuid#1". */
export const copiesOf = <Thing extends { uuid: string; num?: number | undefined }>(
  things: readonly Thing[],
  countOf = ({ num = 1 }: Thing): number => num,
): Map<string, Thing> =>
  new Map(
    things.flatMap(thing =>
      eachOf(countOf(thing), (index): [string, Thing] => [`${thing.uuid}#${index}`, thing]),
    ),
  );

export const uuidOfCopy = (key: string): string => key.split('#')[0]!;

/** How many copies of each stack are among the keys. */
export function countByUuid(keys: readonly string[]): [uuid: string, num: number][] {
  const counts = new Map<string, number>();
  for (const uuid of keys.map(uuidOfCopy)) counts.set(uuid, (counts.get(uuid) ?? 0) + 1);
  return [...counts];
}
