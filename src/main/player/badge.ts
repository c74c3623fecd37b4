/** The clip that strong patrons wear on their VIP level. */
export const vipBadge = (level: number): string =>
  level >= 12 ? 'common_VIPhuizhang2' : level > 5 ? 'common_VIPhuizhang' : '';
