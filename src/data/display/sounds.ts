/** Sound effects, preloaded in this order. */
export const SOUND_EFF_TYPE = {
  btn_tap: 'sound_btn_tap_mp3',
  btn_tap_error: 'sound_btn_tap_error_mp3',
  sound_beibao: 'sound_beibao_mp3',
  sound_beibaohuanye: 'sound_beibaohuanye_mp3',
  sound_chouka: 'sound_chouka_mp3',
  sound_chouka_wuxingka: 'sound_chouka_wuxingka_mp3',
  sound_dianjin: 'sound_dianjin_mp3',
  sound_jiaobu: 'sound_jiaobu_mp3',
  sound_jinjie: 'sound_jinjie_mp3',
  sound_shengji: 'sound_shengji_mp3',
  sound_shengli: 'sound_shengli_mp3',
  sound_shengxing: 'sound_shengxing_mp3',
  sound_shibai: 'sound_shibai_mp3',
  sound_view_close: 'sound_view_close_mp3',
} as const;

export const SOUND_BGM_TYPE = {
  zhu_cheng: 'bgm_zhucheng_mp3',
  zhan_dou: 'bgm_zhandou_mp3',
  /** Of contests between players; a channel without it has them fight to the music of all battles. */
  bi_sai: 'bgm_bisai_mp3',
} as const;
