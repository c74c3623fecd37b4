/** How full a bar is on which all goals lie equally far apart, from 0 to 1. Goals ascend. */
export function shareOf(value: number, goals: readonly number[]): number {
  const reached = goals.filter(goal => goal <= value).length;
  const [from, next] = [goals[reached - 1] ?? 0, goals[reached]];
  return next === undefined ? 1 : (reached + (value - from) / (next - from)) / goals.length;
}
