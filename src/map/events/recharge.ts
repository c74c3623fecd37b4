import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { Config } from '../../data/Config.ts';
import { EActivityType } from '../../data/enums/EActivityType.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { RiskEventType } from '../../data/enums/map.ts';
import { Ev } from '../../engine/events.ts';
import { readList } from '../../engine/json.ts';
import { HorizontalLayout } from '../../engine/display/layout.ts';
import { SkillDetailsPanel, SkillItem } from '../../ui/models/skills.ts';
import { EventPoint, EventPointFactory } from '../engine/EventPoint.ts';
import { EpPanel } from '../../ui/dialogs/EpPanel.ts';

const HERO = 41_050_009;
const CODE = EActivityType.FirstRecharge1;

const activity = () => GameMVC.activityPy.allActivityData[CODE];

/** The first reward that has been paid for and not taken yet. */
function claimable(): number | undefined {
  const { content = [], data } = activity() ?? {};
  const paid = new Map(readList<[number, number]>(data?.rechargeTargeted));
  const found = content.slice(0, 3).find(([id, , threshold, , count]) => {
    const isReached = (data?.key ?? 0) >= threshold && (paid.get(threshold) ?? 0) >= count;
    return isReached && !data?.rewardTargeted?.includes(id);
  });
  return found?.[0];
}

/** Somebody joins those who support the game for the first time. */
class EpRechargeView extends EpPanel {
  protected override childrenCreated(): void {
    super.childrenCreated();
    this.showText('英雄招募', '首次充值即可招募这位强力伙伴。按住技能可以查看详情。');
    this.gp_img.isPresent = true;
    this.HeroDynamicModel.update({ code: HERO, isStatic: true });
    this.#showSkills();
    const id = claimable();
    if (id) this.addBtn({ text: '领取', cb: () => this.#claim(id) });
    else {
      this.addBtn({ text: '考虑一下', look: 'secondary', cb: () => this.hide() });
      this.addBtn({
        text: '花点小钱',
        cb: () => {
          this.hide();
          MainJumpConfig.jumpTo(MODULE.Recharge);
        },
      });
    }
  }

  /** Those that the hero has a star higher. */
  #showSkills(): void {
    const next = Config.heroAndPetUpstarConfig()[HERO]?.nextCode;
    const { actSkill, posSkill1, posSkill2, posSkill3 } = Config.allHeroConfig()[next ?? HERO] ?? {};
    const details = new SkillDetailsPanel();
    this.gp_all.add(Object.assign(details, { horizontalCenter: 0, verticalCenter: -60, visible: false }));
    this.gp_free.isPresent = true;
    this.gp_free.layout = new HorizontalLayout({ gap: 20 });
    for (const code of [actSkill, posSkill1, posSkill2, posSkill3]) {
      const skill = this.gp_free.add(new SkillItem({ code, notNeedLevel: true }));
      const hide = () => (details.visible = false);
      skill.on(Ev.TOUCH_BEGIN, () => {
        if (!code) return;
        details.updateItem({ code });
        details.visible = true;
      });
      for (const end of [Ev.TOUCH_END, Ev.TOUCH_RELEASE_OUTSIDE, Ev.TOUCH_CANCEL, Ev.TOUCH_LEAVE])
        skill.on(end, hide);
    }
  }

  async #claim(id: number): Promise<void> {
    if (await GameMVC.activityPy.claim(CODE, 'GetFirstRechargeReward', { id, code: CODE })) this.hide();
  }
}

class EPFirstRecharge extends EventPoint {
  protected override onDataChange(): void {
    if (activity()?.data) this.showModel(Config.allHeroConfig()[HERO]?.model ?? '', 0.4);
  }

  override onTrigger(_done?: () => void, cancel?: () => void): void {
    if (!this.checkTriggerCD()) return cancel?.();
    if (GameMVC.activityPy.isOpen(CODE)) PopUpManager.addPopUp({ obj: new EpRechargeView() });
    else tell('活动未开启');
  }
}

EventPointFactory.register({ [RiskEventType.Recharge]: (map, vo) => new EPFirstRecharge(map, vo) });
