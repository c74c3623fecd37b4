const SCORES = [
  { below: 500_000, more: 50, by: 1 },
  { below: 2_000_000, more: 250, by: 3 },
  { below: 5_000_000, more: 700, by: 6 },
  { below: Infinity, more: 1500, by: 10 },
];
const MOST = 700;

/** What the server will give for a win over somebody so strong. */
export function winScore(fightCap: number): number {
  const { more, by } = SCORES.find(({ below }) => fightCap < below)!;
  return Math.min(MOST, Math.ceil((fightCap / 10_000 + more) / by));
}
