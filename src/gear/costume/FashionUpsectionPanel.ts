import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { getAttrName, getAttrValue } from '../../data/attributes.ts';
import { readCell, readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { RoleSkillUnlockType } from '../../data/enums/role.ts';
import type { AttrPair, Json, Row, TalentCondition } from '../../data/tables.ts';
import type { Group } from '../../engine/display/Group.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Label } from '../../engine/text/Label.ts';
import { colors } from '../../data/display/colors.ts';
import { followAmounts } from '../../ui/money/amounts.ts';
import { fillMaterials, isEnough } from '../materials.ts';

interface Params {
  config: Row<'t_role_skill'>;
  /** True if the talent is open. */
  isOpen: boolean;
}

const SIZE = 20;

/** "A达到2级且B达到1级解锁" */
function unlockText(condition: Json<TalentCondition> | undefined): string {
  const [mode, talents = []] = readCell(condition);
  const between = mode === RoleSkillUnlockType.And ? '且' : '或';
  const texts = talents.map(([code, level]) => `${Config.roleSkillByCode()[code]?.name}达到${level}级`);
  return texts.length ? `${texts.join(between)}解锁` : '';
}

function fillLines(group: Group, prefix: string, attributes: readonly AttrPair[]): void {
  group.removeAll();
  for (const [id, value] of attributes) {
    const line = group.add(new Label());
    Object.assign(line, { size: SIZE, bold: true, textColor: colors.text });
    line.textFlow = [
      { text: `${prefix}${getAttrName(id)}+` },
      { text: getAttrValue(value), style: { textColor: colors.success } },
    ];
  }
}

/** One talent: what it brings, and the way to its next level. */
export class FashionUpsectionPanel extends skinned('FashionSkillUpSkin', BasePanel)<Params> {
  #params: Params | undefined;
  #isEnough = false;

  protected override childrenCreated(): void {
    followAmounts(this, () => this.updateView());
    this.btn_up.onTap(() => this.#learn());
  }

  override updateView(params?: Params): void {
    super.updateView();
    this.#params = params?.config ? params : this.#params;
    if (!this.#params) return;
    const { config, isOpen } = this.#params;
    const { code, name, iconName, desc } = config;
    const level = GameMVC.fashionPy.talentLevel(code);
    const levels = Config.roleSkillUpByCode(code);
    const rowOf = (wanted: number) => levels.find(row => row.level === wanted);
    const next = rowOf(level + 1);
    const costs = readTriples(next?.costs);
    this.#isEnough = isEnough(costs);
    this.img_icon.source = `${iconName}_png`;
    this.lb_name.text = name;
    this.lb_level.text = `${level}/${levels.length}`;
    fillLines(this.gp_present, desc, readCell((rowOf(level) ?? config).attr));
    fillLines(this.gp_next, desc, readCell(next?.attr));
    this.lb_max.isPresent = !next;
    this.gp_rise.isPresent = Boolean(next);
    this.btn_up.isPresent = Boolean(next) && isOpen;
    this.btn_up.label = level ? '升级' : '激活';
    this.btn_up.waits = !this.#isEnough;
    this.lb_lock.isPresent = Boolean(next) && !isOpen;
    this.lb_lock.text = unlockText(rowOf(1)?.condition);
    this.gp_materials.isPresent = this.btn_up.isPresent;
    fillMaterials(this.gp_costs, costs);
  }

  async #learn(): Promise<void> {
    const { config, isOpen } = this.#params!;
    if (!isOpen) return tell('该技能暂未解锁');
    if (!this.#isEnough) return tell('道具不足');
    const effectName = GameMVC.fashionPy.talentLevel(config.code) ? 'common_ty_dj' : 'common_ty_jihuo';
    if (!(await GameMVC.fashionPy.LearnRoleSkill(config.code)) || !this.stage) return;
    void Utils.DragonBoneTools.playOnce({ effectName, parent: this.gp_effect });
    this.updateView();
  }
}
