/** Numbers from 0 to below 1 that look random and are the same at every run. */
export function dice(seed = 1): () => number {
  let state = seed;
  return () => (state = (state * 16_807) % 2_147_483_647) / 2_147_483_647;
}
