import type { Tables } from './table.ts';

export const BUFF = { BURN: 1, SHIELD: 2, FROST: 3 } as const;

const spark = [{ src: ['common_jizhong'] }];

export const battleTables: Tables = {
  t_buff_res: {
    [BUFF.BURN]: { type: BUFF.BURN, icon: 'buff_ranshao', modelId: '' },
    [BUFF.SHIELD]: { type: BUFF.SHIELD, icon: 'buff_hudun', modelId: '' },
    [BUFF.FROST]: { type: BUFF.FROST, icon: 'buff_bingdong', modelId: 'common_bingdong' },
  },
  // How skills look; times are milliseconds.
  g_skill: {
    buff: {
      [BUFF.FROST]: {
        buffStatus: 1,
        effs: [{ src: ['common_bingdong'], posType: 2, offset: [0, -75] }],
      },
    },
    common_skill_huikan: {
      meFlyConfig: [2, 0, 0, 0],
      attackFrameDelay: 440,
      effectsTarPia: [{ src: ['common_huikan'] }],
      attackDoneDelay: 1000,
    },
    common_skill_gong: {
      effectsTar: [{ type: 1, src: ['common_feijian'], posType: 0, dt: 220, delay: 330 }],
      effectsTarPia: spark,
      attackDoneDelay: 900,
    },
    common_skill_huoyu: {
      effectSrc: [{ src: ['common_xuli'], posType: 1 }],
      effectQP: [{ src: ['common_huoyu'], offset: [180, 220], delay: 250 }],
      customAct: [{ type: 'pz', delay: 900, pz: 6 }],
      attackFrameDelay: 900,
      effectsTarPia: spark,
      attackDoneDelay: 1700,
    },
    common_skill_hudun: {
      effectSrc: [{ src: ['common_xuli'], posType: 1 }],
      effectsTar: [{ type: 0, src: ['common_hudun'], posType: 0, piaDelay: 400 }],
      attackDoneDelay: 1200,
    },
    common_skill_zhiyu: {
      effectSrc: [{ src: ['common_xuli'], posType: 1 }],
      effectsTar: [{ type: 0, src: ['common_zhiyu'], posType: 0, piaDelay: 400 }],
      attackDoneDelay: 1200,
    },
    common_skill_bingjian: {
      effectSrc: [{ src: ['common_xuli'], posType: 1 }],
      effectsTar: [{ type: 1, src: ['common_bingjian'], posType: 0, dt: 260, delay: 400 }],
      effectsTarPia: spark,
      attackDoneDelay: 1200,
    },
    // Of the magical weapons: light from above on everybody.
    common_skill_shenbing: {
      noGJ: true,
      customAct: [
        { type: 'sky_color', CMOffsetFactor: -0.2, dt: 200 },
        { type: 'sky_color', CMOffsetFactor: 0, delay: 900, dt: 250 },
        { type: 'pz', delay: 350, pz: 6 },
      ],
      effectsTar: [{ type: 2, src: ['common_shenguang'], posType: 0, fixedWidth: 200, dt: 450 }],
      effectsTarPia: spark,
      attackDoneDelay: 1300,
    },
    common_skill_zhanzhengnuhou: { attackFrameDelay: 400, effectsTarPia: spark },
  },
};
