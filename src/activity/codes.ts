import { EActivityType } from '../data/enums/EActivityType.ts';

const codes: Record<string, number | undefined> = EActivityType;

/** A kind of activity may run several times at once: "WeekFund" as 176, "WeekFund1" as 1176 and so on. */
export const instancesOf = (kind: keyof typeof EActivityType, last = 26): number[] =>
  ['', ...Array.from({ length: last }, (_, index) => index + 1)].flatMap(
    number => codes[kind + number] ?? [],
  );
