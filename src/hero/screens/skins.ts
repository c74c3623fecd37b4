import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import type { HeroVO } from '../../data/vo/gear.ts';

/** A screen on which the hero changes its clothes. */
export interface SkinWatcher {
  /** The uuid is empty when the skin was taken off. */
  updateOneHeroInfo(hero: HeroVO, dermaUuid: string): void;
}

/** What the hero can wear: the one it has on, one that is owned, or one that could be. */
export function openSkins(hero: HeroVO, view: SkinWatcher): void {
  if (!Utils.UnlockMgr.checkPass(MODULE.HeroDerma).allow) return;
  const rows = Object.values(Config.getHeroDermaConfig());
  const codes = rows.filter(({ subType }) => subType === hero.config?.subType).map(({ code }) => code);
  const { AllDermaInfo } = GameMVC.heroThingPy;
  if (!codes.length) {
    tell('该英雄暂未拥有皮肤');
    return facade().showSubView('FashionMediator', 'ALL_INFO', {
      module: MODULE.HeroDerma,
      allUuid: AllDermaInfo,
      bookConfig: Config.getHeroDermaHandbookConfig(),
      modelConfig: Config.getHeroDermaConfig(),
    });
  }
  const isOwned = [...AllDermaInfo.values()].some(({ code }) => codes.includes(code));
  const action = hero.dermaCode ? 'isCanPutDown' : isOwned ? 'isCanPutOn' : 'isCanActivate';
  facade().showSubView('HeroMediator', 'HERO_DERMA', {
    info: hero.config,
    uuid: hero.uuid,
    dermaCode: hero.dermaCode,
    isShowAllBtn: true,
    putCB: (wearer: HeroVO, dermaUuid: string) => view.updateOneHeroInfo(wearer, dermaUuid),
    putData: hero,
    [action]: true,
  });
}
