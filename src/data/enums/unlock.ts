/** First element of the condition of a t_unlock row. */
export const UnlockType = {
  Level: 0,
  VipLevel: 1,
  LevelOrVipLevel: 2,
  LevelAndVipLevel: 3,
  GuildLevel: 4,
  ChampionNum: 5,
  Task: 6,
  VipLevelTask: 7,
  HeroLevel: 8,
  ServerOpenDay: 9,
  Enable: 999,
  LevelAndServerOpenDay: 10,
  LevelAndGuildLevelAndServerOpenDay: 11,
} as const;
export type UnlockType = (typeof UnlockType)[keyof typeof UnlockType];
