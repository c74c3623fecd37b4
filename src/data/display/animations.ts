/** Actions of a model in battle. */
export const MODEL_ACTION_NAME = { DJ: 'daiji', GJ: 'gongji', SJ: 'shouji' } as const;
/** Actions of an avatar on a map. */
export const ROLE_ACTION_NAME = { DJ: 'daiji', PB: 'paobu', GJ: 'gongji', SJ: 'shouji' } as const;
/** The same actions on a mount. */
export const ROLE_ACTION_NAME_WHILE_H = {
  daiji: 'daiji_h',
  paobu: 'daiji_h',
  gongji: 'gongji_h',
  shouji: 'shouji_h',
} as const;

/** Parts of a role model, as bits. */
export const ROLE_STYLE = { Fashion: 1, Horse: 2, Title: 4, Magical: 8 } as const;

/** Animations that mini-game hosts do not cache at 12 frames a second: it would show. */
export const DB_SKIP_CACHE_FRAME: ReadonlySet<string> = new Set([
  'zhujiao_01',
  'zhujiao_02',
  'kuangren_1',
  'kuangren_2',
  'common_chouka',
  'common_chouka_1',
  'common_chouka_2',
  'common_kapianfanzhuan',
  'common_jiazai',
  'common_sj',
  'common_zhandouli',
  'common_zhanbai_1',
  'common_shengli_2',
  'common_miwu',
  'common_choukayingxiong',
  'zhujiemian_bstz',
  'zhujiemian_jjtz',
  'zhujiemian_yxzh',
  'denglu_01',
  'denglu_02',
  'common_dianji',
]);
