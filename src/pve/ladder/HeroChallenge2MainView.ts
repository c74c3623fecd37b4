import { facade, notify } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { HeroChallengeModel } from '../../data/enums/pve.ts';
import { ShopType } from '../../data/enums/shop.ts';
import type { HeroVO } from '../../data/vo/gear.ts';
import { Group } from '../../engine/display/Group.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Image } from '../../engine/ui/Image.ts';
import { showHeroes } from '../../ui/heroes/showHeroes.ts';
import { showHelp } from '../../ui/dialogs/HelpDialog.ts';
import { HeroMainView_HeroListItem } from '../../ui/heroes/cells.ts';
import { showRewards } from '../../ui/items/rewards.ts';
import { showRanking } from '../../ui/ranks/definitions.ts';
import { HeroChallenge2BuffSelectPanel } from './HeroChallenge2BuffSelectPanel.ts';

const SLOTS = [1, 2, 3, 4, 5, 6];
const SHOP = ShopType.ShopTypeHeroChallenge;

/** How many heroes fight in each mode. */
const sizes: Partial<Record<number, number>> = {
  [HeroChallengeModel.OneVsOne]: 1,
  [HeroChallengeModel.ThreeVsThree]: 3,
  [HeroChallengeModel.SixVsSix]: 6,
};

/** A hero of the main team, who can be chosen. */
interface Candidate {
  uuid: string;
  cell: HeroMainView_HeroListItem;
  tick: Image;
}

/** The next stage of the ladder, and who is to fight it. */
export class HeroChallenge2MainView extends skinned('HeroChallegne2MainSkin', BasePanel) {
  #candidates: Candidate[] = [];
  #buffs: HeroChallenge2BuffSelectPanel | undefined;

  protected override childrenCreated(): void {
    const { heroChallenge2Py } = GameMVC;
    const moduleId = MODULE.HeroChallenge;
    this.btn_guide.onTap(showHelp(moduleId));
    this.btn_rank.onTap(showRanking('HERO_CHALLENGE'));
    this.btn_shop.onTap(() => notify(CN.SHOP_OPEN_BY_TYPE, { shopType: SHOP }));
    this.btn_buffEffect.onTap(() =>
      facade().showSubView('HeroMediator', 'ATTR_DETAIL', {
        info: { attr: heroChallenge2Py.challengeInfo.buffs },
        fromHeroChallenge: true,
      }),
    );
    this.btn_formation.onTap(() => this.#arrange());
    this.btn_battle.onTap(() => {
      if (heroChallenge2Py.challengeInfo.heros.length) heroChallenge2Py.Challenge();
      else tell('至少选择一名英雄出战');
    });
    this.#listTeam();
    NoticeManager.addNoticeListener(NT.COMMON_SHOP[SHOP], this.btn_shop.childAt(0), this, { percentX: 0.9 });
  }

  override updateView(): void {
    super.updateView();
    const { challengeInfo } = GameMVC.heroChallenge2Py;
    const { code, creeps, clear, waitSelect } = challengeInfo;
    if (clear || !code) {
      tell(clear ? '本周挑战已全部通关' : '暂未开启');
      return this.hide();
    }
    const stage = Config.heroChallengeStage(code);
    this.model.update({ code: creeps[0], isStatic: true });
    this.lb_name.text = `第${stage?.num ?? code}关`;
    showRewards(this.gp_rewards, stage?.rewards, 0.7);
    showHeroes(this.gp_boss_formation, creeps, 0.55);
    this.#showChoice();
    if (waitSelect.length && !this.#buffs?.stage) {
      this.#buffs = new HeroChallenge2BuffSelectPanel(waitSelect);
      PopUpManager.addPopUp({ obj: this.#buffs, clickDarkClose: false });
    }
  }

  override perClose(): void {
    const { heroChallenge2Py } = GameMVC;
    // The next visit offers the choice again.
    if (this.#buffs?.stage) this.#buffs.hide();
    if (heroChallenge2Py.challengeInfo.code) void heroChallenge2Py.HeroChangeFormation();
  }

  get #size(): number {
    return sizes[GameMVC.heroChallenge2Py.curMode] ?? 0;
  }

  /** Who has left the main team fights no more. */
  #listTeam(): void {
    const { heroChallenge2Py, heroPy } = GameMVC;
    for (const { uuid = '' } of heroChallenge2Py.challengeInfo.heros)
      if (!heroPy.heroUuid22Pos.has(uuid)) heroChallenge2Py.removeHero(uuid);
    this.#candidates = SLOTS.flatMap(slot => {
      const info: HeroVO | undefined = heroPy.heroAt(slot);
      if (!info) return [];
      const { uuid } = info;
      const cell = new HeroMainView_HeroListItem();
      cell.updateItem({ uuid, unlock: Utils.UnlockMgr.checkPass(slot, false), info });
      cell.touchChildren = false;
      const place = this.gp_formation.add(new Group());
      place.add(cell);
      const tick = place.add(new Image('kit_json.tick'));
      Object.assign(tick, { horizontalCenter: 0, verticalCenter: 0, scaleX: 1.3, scaleY: 1.3 });
      place.onTap(() => this.#toggle(uuid));
      return [{ uuid, cell, tick }];
    });
  }

  #toggle(uuid: string): void {
    const { heroChallenge2Py } = GameMVC;
    if (heroChallenge2Py.isChosen(uuid)) heroChallenge2Py.removeHero(uuid);
    else if (heroChallenge2Py.challengeInfo.heros.length < this.#size) heroChallenge2Py.addHero(uuid);
    this.#showChoice();
  }

  #showChoice(): void {
    const { heroChallenge2Py } = GameMVC;
    const { length } = heroChallenge2Py.challengeInfo.heros;
    this.blb_maxNum.text = `${length}/${this.#size}`;
    this.btn_battle.enabled = length > 0;
    for (const { uuid, cell, tick } of this.#candidates) {
      tick.visible = heroChallenge2Py.isChosen(uuid);
      if (tick.visible) UIActionManager.setGrey(cell);
      else UIActionManager.setAbsGrey(cell, length >= this.#size);
    }
  }

  #arrange(): void {
    const { heroChallenge2Py } = GameMVC;
    const { heros } = heroChallenge2Py.challengeInfo;
    if (!heros.length) return tell('未选择英雄');
    facade().showSubView('HeroMediator', 'FORMATION', {
      battlePosInfo: heros.map(({ uuid = '', battlePos = 0 }) => ({ uuid, battlePos })),
      cb: (formation: Record<number, { info: HeroVO } | undefined>) => {
        heroChallenge2Py.challengeInfo.heros = Object.entries(formation).flatMap(([place, item]) =>
          item ? [{ uuid: item.info.uuid, battlePos: Number(place) }] : [],
        );
        void heroChallenge2Py.HeroChangeFormation();
      },
    });
  }
}
