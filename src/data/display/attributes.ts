/*
 * Builds one lookup table, as the module loads, from numeric attribute ids to a label and an icon.
 * The texts are written by key, and EAttrType supplies the id each is stored under.
 */
import { EAttrType } from '../enums/economy.ts';

interface AttrStyle {
  name: string;
  icon: string;
}

const own: Record<string, [name: string, icon?: string]> = {
  Atk: ['攻击', '_hero_ar_m_json.common_shuxing_gongji'],
  Life: ['生命', '_hero_ar_m_json.common_shuxing_shengming'],
  Defence: ['防御', '_hero_ar_m_json.common_shuxing_fangyu'],
  Speed: ['速度', '_hero_ar_m_json.common_shuxing_sudu'],
  Anger: ['怒气'],
  Crit: ['暴击率'],
  CritHurt: ['暴击伤害率'],
  Toughness: ['抗暴率'],
  Hit: ['命中率'],
  Miss: ['闪避率'],
  HurtRate: ['增伤'],
  FreeHurtRate: ['免伤'],
  Precise: ['精准率'],
  Parry: ['格挡率'],
  ParryCoff: ['格挡强度'],
  FreeControl: ['免控率'],
  ArmorBreak: ['破甲'],
  SockBlood: ['吸血'],
  AntiInjury: ['反伤'],
  Crue: ['治疗效果'],
  BeCrue: ['被治疗效果'],
  SkillHurt: ['技能系数加成'],
  BeSkillHurt: ['受伤技能系数'],
  SkillHurtAdd: ['技能增伤'],
  BuffControl: ['控制率'],
  FreeHurtRate2: ['最终免伤'],
  Tenacity: ['韧性'],
};

// These two never apply to a whole line-up.
const single = new Set<string>(['BuffControl', 'FreeHurtRate2']);

/** Names and icons of attributes by id; an attribute of the whole line-up has the id + 1000. */
export const AttrConfig: Record<number, AttrStyle> = {};
for (const [key, [name, icon = '']] of Object.entries(own)) {
  // The cast hides a key that EAttrType lacks: its id would be undefined, and the entry would end
  // up under the text "undefined".
  const id = EAttrType[key as keyof typeof EAttrType];
  AttrConfig[id] = { name, icon };
  // Line-up entries get no icon, even where the single attribute has one.
  if (!single.has(key)) AttrConfig[id + 1000] = { name: `全体${name}`, icon: '' };
}
