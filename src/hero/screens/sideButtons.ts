import { facade, showing } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { BTN_ICON_NOTICE_POS } from '../../data/display/screens.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { EChatChannelType, EChatJumpType, EChatSendCheckType } from '../../data/enums/social.ts';
import { SWITCH, type Switch } from '../../data/enums/SWITCH.ts';
import type { HeroVO } from '../../data/vo/gear.ts';
import { classByName } from '../../engine/classes.ts';
import type { Group } from '../../engine/display/Group.ts';
import { Button } from '../../engine/ui/Button.ts';
import { showSavedTeams } from '../../ui/teams/savedTeams.ts';
import { openSkins, type SkinWatcher } from './skins.ts';

interface SideButton {
  label: string | (() => string);
  icon: string;
  isShown?: () => boolean;
  tap: (hero: HeroVO | undefined, view: SkinWatcher) => void;
  notice?: number;
}

const isOn = (id: Switch): boolean => Boolean(Utils.SDKMgr.getPerformConfig(id));
const isOpen = (module: number) => (): boolean => Utils.UnlockMgr.isUnlocked(module);

const comments: SideButton = {
  label: '评论',
  icon: 'pinglun',
  isShown: () => !isOn(SWITCH.HIDE_PINGLUN),
  tap: hero =>
    hero ? facade().showSubView('HeroMediator', 'HERO_COMMENT', { info: hero }) : tell('还没有英雄'),
};
const skins: SideButton = {
  label: '皮肤',
  icon: 'pifu',
  notice: NT.HERO_DERMA,
  tap: (hero, view) => hero && openSkins(hero, view),
};
const halos: SideButton = { label: '光环', icon: 'guanghuan', tap: () => GameMVC.heroPy.showCurHeroHalo() };
const weapon: SideButton = {
  label: '神 器',
  icon: 'shenqi',
  tap: hero => {
    if (hero) PopUpManager.addPopUp({ obj: new (classByName('MagicPutOnPanel'))({ heroUuid: hero.uuid }) });
  },
};

/** A link to the hero that others can tap; the chat writes its name. */
async function share(hero: HeroVO | undefined): Promise<void> {
  if (!hero) return;
  const link = [EChatJumpType.ShowInfo, 0, hero.config?.code, EEntityType.EEntityTypeHero];
  const { SameServer } = EChatChannelType;
  const { None } = EChatSendCheckType;
  if (await GameMVC.mainPy.SendMessage(SameServer, '', 0, None, JSON.stringify([link]))) tell('分享成功');
}

export const SIDE_BUTTONS = {
  main: {
    right: [
      comments,
      skins,
      halos,
      {
        label: '阵容调整',
        icon: 'zhenrong',
        isShown: isOpen(MODULE.BattleFormation),
        tap: () => showSavedTeams(),
      },
    ],
    left: [
      {
        label: () => String(Utils.SDKMgr.getPerformConfig(SWITCH.GZGZH_ENTRANCE_NAME) || '关注微信'),
        icon: 'guanzhu',
        notice: NT.GUAJI_GZGZH3,
        isShown: () => isOn(SWITCH.GZGZH_FULL_PIC),
        tap: () => GameMVC.activityMed.showViewByCode(1049),
      },
      weapon,
    ],
    /** Below the team. */
    team: [
      { label: '布阵', icon: 'buzhen', tap: showing('HeroMediator', 'FORMATION') },
      {
        label: '换阵',
        icon: 'huanzhen',
        tap: hero => facade().showSubView('HeroMediator', 'SELECT', { pos: hero?.pos || undefined }),
      },
    ],
  },
  quick: {
    right: [
      { ...comments, isShown: () => !isOn(SWITCH.PHP) && !isOn(SWITCH.HIDE_PINGLUN) },
      { label: '分享', icon: 'fenxiang', isShown: () => !isOn(SWITCH.PHP), tap: share },
      skins,
      halos,
    ],
    left: [weapon],
  },
} as const satisfies Record<string, Record<string, readonly SideButton[]>>;

interface View extends SkinWatcher {
  registerNotices: number[];
}

const EMPTY_HANDS = 'dzr_img_dikuang2_png';

/** Code of the magical weapon that a hero carries. */
export function weaponOf(hero: HeroVO): number | undefined {
  const weapons = [...GameMVC.magicalArtifactPy.allMagicalArtifactByUuid.values()];
  return weapons.find(({ heroUuid }) => heroUuid === hero.uuid)?.code;
}

/** The button of the magical weapon comes with a level, and shows the one that the hero carries. */
export function drawWeapon(group: Group, code: number | undefined): void {
  const button = group.childByName('shenqi') as Button;
  button.isPresent = isOpen(MODULE.MagicalPutOn)();
  button.icon = code ? `icon_shenbing_${String(code % 100).padStart(2, '0')}_png` : EMPTY_HANDS;
}

export function addSideButton(
  group: Group,
  label: string,
  icon: string,
  tap: () => void,
  skinName = 'IconTextButtonSkin',
): Button {
  const look = { skinName, icon: `yingxiong_btn_${icon}_png`, label, name: icon };
  return group.add(Object.assign(new Button(), look).onTap(tap));
}

export function fillSide(
  group: Group,
  buttons: readonly SideButton[],
  view: View,
  hero: () => HeroVO | undefined,
  skinName?: string,
): void {
  for (const { label, icon, isShown, tap, notice } of buttons) {
    if (isShown && !isShown()) continue;
    const text = typeof label === 'string' ? label : label();
    const button = addSideButton(group, text, icon, () => tap(hero(), view), skinName);
    if (notice) NoticeManager.addNoticeListenerAtParent(notice, button, view, BTN_ICON_NOTICE_POS);
  }
}
