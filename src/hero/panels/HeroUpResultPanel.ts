import { notify } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { CN } from '../../app/CN.ts';
import { GameRootLayer } from '../../app/GameRootLayer.ts';
import { Utils } from '../../app/Utils.ts';
import { getAttrName } from '../../data/attributes.ts';
import { Config } from '../../data/Config.ts';
import { SKILL_CODE } from '../../data/display/heroes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Tween } from '../../engine/tween.ts';
import { attributeText } from '../../ui/heroes/cells.ts';
import { getMaxLevelByCodeAndSection, MAIN_ATTRIBUTES, type Snapshot } from '../growth.ts';
import { RiseLine } from '../../ui/heroes/rises.ts';

interface Rise {
  oldData: Snapshot;
  newData: Snapshot;
  type: 'HeroUpStar' | 'HeroUpSection';
}

const TITLES = { HeroUpStar: 'yingxion_txt_yxsx_png', HeroUpSection: 'yingxion_txt_yxsj_png' } as const;
const [POP_DELAY, POP] = [200, 500];
/** From here on stars bring talents instead of better skills. */
const TALENT_STAR = 10;
/** This family's other new skills are parts of its own one. */
const SHAPESHIFTERS = 82;

/** What a section brought that was not there before; a skill that replaces another one is no news. */
function openedSkill({ oldData, newData }: Rise): number | undefined {
  const codesOf = ({ skillList }: Snapshot) => skillList.map(({ code = 0 }) => code);
  const [before, after] = [codesOf(oldData), codesOf(newData)];
  if (before.some(code => !after.includes(code))) return undefined;
  const { subType } = Config.allHeroConfig()[newData.code] ?? {};
  const opened = after
    .filter(code => !before.includes(code))
    .filter(code => subType !== SHAPESHIFTERS || Math.floor(code / 100_000) === SHAPESHIFTERS);
  return opened.length ? Math.max(...opened) : undefined;
}

/** The skill that a star has made better. */
function improvedSkill({ oldData, newData }: Rise): number | undefined {
  const heroes = Config.allHeroConfig();
  const before = heroes[oldData.code];
  const cell = SKILL_CODE[Config.heroAndPetUpstarConfig()[oldData.code]?.upSkill ?? -1];
  if (!before || !cell || before.initStar >= TALENT_STAR) return undefined;
  const after = heroes[newData.code]?.[cell];
  return after === before[cell] ? undefined : after;
}

/** What a hero has gained by a star or a section. */
export class HeroUpResultPanel extends skinned('HeroUpResultPanelSkin', BasePanel) {
  constructor(private readonly rise: Rise) {
    super();
    Utils.SoundManager.playSound('sound_jinjie_mp3');
  }

  protected override childrenCreated(): void {
    const { oldData, newData, type } = this.rise;
    this.img_title.source = TITLES[type];
    const isSection = type === 'HeroUpSection';
    // A star raises its own limit, even while the next section still waits below it.
    const cap = ({ code, sectionLevel }: Snapshot) =>
      isSection
        ? getMaxLevelByCodeAndSection(code, sectionLevel)
        : (Config.allHeroConfig()[code]?.maxLevel ?? 0);
    this.gp_attr.add(new RiseLine('等级上限', cap(oldData), cap(newData)));
    for (const id of MAIN_ATTRIBUTES)
      this.gp_attr.add(
        new RiseLine(getAttrName(id), attributeText(oldData.attr[id]), attributeText(newData.attr[id])),
      );
    const code = isSection ? openedSkill(this.rise) : improvedSkill(this.rise);
    this.gp_skill.isPresent = Boolean(code);
    if (!code) return;
    this.lb_skill.text = isSection ? '解锁新技能' : '技能升级';
    this.lb_skillName.text = Config.skillBaseConfig()[code]?.name;
    this.skill_item.updateItem({ code });
    this.#popSkill();
  }

  /** The player sees it before a tap can close the panel. */
  #popSkill(): void {
    const release = GameRootLayer.gameLayer.blockTouches(this);
    this.gp_pop.scaleX = this.gp_pop.scaleY = 0;
    Tween.get(this.gp_pop).wait(POP_DELAY).to({ scaleX: 1, scaleY: 1 }, POP, 'backOut').call(release);
  }

  override onDestroy(): void {
    notify(CN.ACTIVITY_SHOW_TRIGGER);
    notify(CN.SHOW_WECHAT_SHARE);
  }
}
