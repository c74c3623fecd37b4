/*
 * Runs the battle screen's controls and headers: round number, skip, speed, chat and halo buttons,
 * and each side's head, name and level. The battle calls it in the order reset, showTeams,
 * showRound, and what showTeams stores about the fighters is later read by the halo buttons. Speed
 * is kept in GameMVC.fightPy.timeScale, and the chosen one also in local storage; skipping and
 * pausing are sent out as notifications. What is available depends on module checks through
 * isOpen, on the battle type and on the round.
 */
import { facade, notify } from '../app/AppFacade.ts';
import { BaseFull } from '../app/BaseFull.ts';
import { CN } from '../app/CN.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { GeneralConfig } from '../app/GeneralConfig.ts';
import { layers } from '../app/layers.ts';
import { ShakeUtils } from '../app/touch.ts';
import { Utils } from '../app/Utils.ts';
import { getActivatedHaloId } from '../data/halos.ts';
import { Config } from '../data/Config.ts';
import { EBattleType } from '../data/enums/battle.ts';
import { MODULE } from '../data/enums/MODULE.ts';
import { EChatChannelType } from '../data/enums/social.ts';
import { SWITCH } from '../data/enums/SWITCH.ts';
import type { Group } from '../engine/display/Group.ts';
import { Ev } from '../engine/events.ts';
import { skinned } from '../engine/skin/skinned.ts';
import { Image } from '../engine/ui/Image.ts';
import type { battleDef } from '../gen/messages.ts';
import { FIGHT_CONST } from './FIGHT_CONST.ts';
import { GROUND } from './field.ts';
import type { Anger } from './WeaponAnger.ts';
import './WeaponAnger.ts';
import { SkillTestTools } from './testing/skillTest.ts';

const SPEED = 'FightUI_speed';
const BACKGROUND = 'dk_01_bg_01_png';
const [SKIP_MODULE, SPEED_MODULE, DUNGEON_SKIP_MODULE] = [901, 902, 903];
const { SPEED_X1, SPEED_X2, ROUND_TO_SHOW_SKIP } = FIGHT_CONST;

/** Battles that may be skipped from their start. */
const CAN_SKIP_FIGHT_TYPE: readonly number[] = [
  1, 3, 5, 6, 7, 9, 10, 11, 13, 14, 15, 19, 20, 22, 23, 25, 26, 33,
];

const isOpen = (module: number, showTips = false) => Utils.UnlockMgr.checkPass(module, showTips).allow;

const isChess = () => GameMVC.fightPy.fightType === EBattleType.EBattleTypeWchess;

/** The battle screen: the field, who fights, and how fast. */
export class FightUI extends skinned('FightUISkin', BaseFull) {
  #round = 0;
  /** Codes of both sides. */
  readonly #fighters: Record<1 | 2, readonly number[]> = { 1: [], 2: [] };

  override getParentView(): Group {
    return layers.panelLayer;
  }

  protected override childrenCreated(): void {
    this.on(Ev.RESIZE, () => this.#keepGround());
    // A stored double speed counts only while its module is open; otherwise the screen starts at
    // SPEED_X1, and the stored value stays as it is.
    const isFast = Number(Utils.LocalStorageUtil.getItem(SPEED)) === SPEED_X2 && isOpen(SPEED_MODULE);
    this.#setSpeed(isFast ? SPEED_X2 : SPEED_X1);
    this.btn_speed.onTap(() => {
      const { fightPy } = GameMVC;
      // Test battles may change speed whatever the module check says.
      if (fightPy.fightType !== EBattleType.EBattleTypeTest && !isOpen(SPEED_MODULE, true)) return;
      this.#setSpeed(fightPy.timeScale === SPEED_X1 ? SPEED_X2 : SPEED_X1);
      Utils.LocalStorageUtil.setItem(SPEED, String(fightPy.timeScale));
    });
    this.btn_chat.visible = !Utils.SDKMgr.getPerformConfig(SWITCH.PHP);
    this.btn_chat.onTap(() => {
      const NextChannelType = EChatChannelType.SameServer;
      if (isOpen(MODULE.Chat, true)) facade().showSubView('ChatMediator', 'CHAT', { NextChannelType });
    });
    this.btn_skip.onTap(() => {
      // Seeing the button is not enough: before ROUND_TO_SHOW_SKIP a tap also needs the skip
      // module, and the check is asked to show its tips.
      if (this.#round >= ROUND_TO_SHOW_SKIP || isOpen(SKIP_MODULE, true)) notify(CN.FIGHT_SKIP_FIGHT);
    });
    this.btn_attribute.onTap(() => this.#openHalos(1));
    this.gp_halo_1.onTap(() => this.#openHalos(1));
    this.gp_halo_2.onTap(() => this.#openHalos(2));
    this.btn_pause.visible = Utils.DebugUtils.isDebug;
    this.btn_pause.onTap(() => {
      notify(CN.FIGHT_PAUSE);
      this.btn_pause.label = this.btn_pause.label === '暂停' ? '恢复' : '暂停';
    });
    // This is decided once, at creation, so the test tools depend on fight being set before the
    // children are created.
    if (Utils.DebugUtils.isDebug && GameMVC.fightPy.fight?.reqFightParams.testSkill)
      this.add(new SkillTestTools());
    this.reset();
  }

  reset(): void {
    this.gp_round.visible = this.btn_skip.visible = false;
    // An empty bg falls back to BACKGROUND too, because of the || operator.
    this.img_bg.source = GameMVC.fightPy.fight?.reqFightParams.bg || BACKGROUND;
  }

  showRound(round: number): void {
    this.#round = round;
    this.gp_round.visible = true;
    this.lb_round.text = `回合 ${round}`;
    // This turns the button on but not off, so a battle that could be skipped from the start keeps
    // it in early rounds.
    if (round >= ROUND_TO_SHOW_SKIP) this.btn_skip.visible = true;
  }

  showTeams(): void {
    const { fight, forceCanSkip, fightType = 0 } = GameMVC.fightPy;
    const isDungeon = fightType === EBattleType.EBattleTypeVestage;
    // Otherwise the round of the battle before would still allow a skip through btn_skip.
    this.#round = 0;
    this.btn_skip.visible =
      forceCanSkip || CAN_SKIP_FIGHT_TYPE.includes(fightType) || (isDungeon && isOpen(DUNGEON_SKIP_MODULE));
    for (const team of fight!.sBattleResultVO!.teams) this.#showTeam(team);
  }

  showAnger(weapon: Anger | undefined): void {
    this.anger.show(weapon);
  }

  evrShake(distance = 3): void {
    ShakeUtils.shakeObj(this, 0.1, 60, distance);
  }

  /** Places on the field count from its first size: when the phone is turned, it moves with the ground. */
  #keepGround(): void {
    for (const layer of [this.gp_battle, this.gp_battle_up]) {
      // The first resize freezes a percentage height into a fixed one; later ones find
      // percentHeight empty and move only y. GROUND is the share of the spare height that goes
      // above the layer.
      if (layer.percentHeight) Object.assign(layer, { height: layer.height, percentHeight: undefined });
      layer.y = (this.height - layer.height * layer.scaleY) * GROUND;
    }
  }

  /** Monsters have the head and the name of their first. */
  #showTeam(team: battleDef.SBattleTeam): void {
    // Any camp but 2 is shown as side 1, and the side picks the skin parts by name, such as
    // head_1.
    const side = team.camp === 2 ? 2 : 1;
    const [first] = team.entities;
    const row = first && GameMVC.fightPy.getConfigByFightEntity(first);
    const { avatar, name, level } = team.playerId
      ? team
      : { avatar: row?.avatar, name: row?.name, level: undefined };
    this[`head_${side}`].updateData({ vo: { avatar }, ignoreLevel: true });
    this[`lb_name_${side}`].text = name ?? '';
    this[`lb_level_${side}`].text = level ? `${level}级` : '';
    this.#showHalos(side, team);
  }

  #showHalos(side: 1 | 2, { entities }: battleDef.SBattleTeam): void {
    const codes = entities.map(({ code = 0 }) => code);
    // In auto-chess, several of one kind count once.
    const kinds = new Map(codes.map(code => [Config.chessHero()[code]?.subType, code]));
    // Codes 11 and 12 of one subType leave just 12, since the later entry overwrites the earlier.
    // The list is also what #openHalos hands on.
    this.#fighters[side] = isChess() ? [...kinds.values()] : codes;
    const group = this[`gp_halo_${side}`];
    group.removeAll();
    for (const id of getActivatedHaloId(this.#fighters[side], isChess())) {
      const icon = new Image(GeneralConfig.getGuajiImg(Config.heroHaloConfig()[id]!.img)[1]);
      group.add(Object.assign(icon, { width: 40, height: 40 }));
    }
  }

  #openHalos(side: 1 | 2): void {
    const codeList = this.#fighters[side];
    // Before showTeams both lists are empty, and a tap does nothing.
    if (!codeList.length) return;
    if (isChess()) facade().showSubView('ZzqMediator', 'HEROHALO', { codeList });
    else facade().showSubView('HeroMediator', 'HERO_HALO', { codeList });
  }

  #setSpeed(speed: number): void {
    GameMVC.fightPy.timeScale = speed;
    this.btn_speed.label = speed === SPEED_X2 ? '速度 x2' : '速度 x1';
  }
}
