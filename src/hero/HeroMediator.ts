import { BaseMediator } from '../app/BaseMediator.ts';
import { CN } from '../app/CN.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { pushGroup } from '../app/pushGroup.ts';

declare module '../app/GameMVC.ts' {
  interface GameMVC {
    heroMed: HeroMediator;
  }
}

export const HeroProcessor = pushGroup({
  'hero.HeroInfoP': ({ heroList }) => GameMVC.heroPy.updateHeroDict(heroList),
  'hero.HeroPutOnInfoP': ({ heroList }) => GameMVC.heroPy.updateHeroDict(heroList),
  'hero.SingleHeroInfoP': ({ hero }) => hero && GameMVC.heroPy.updateHeroDict(hero),
  'hero.HeroHistoryListP': ({ historyList }) => GameMVC.heroPy.updateHeroHistoryInfo(historyList),
});

/** Keeps the heroes loaded. */
export class HeroMediator extends BaseMediator {
  static readonly N = 'HeroMediator';

  protected override readonly interests = {
    [CN.HIDE_ALL_SUBVIEW]: () => this.hideAllSubView(),
    [CN.LOGIN_FINAL_DONE]: () => void GameMVC.heroPy.GetHeroInfo(),
  };

  constructor() {
    super(HeroMediator.N);
  }
}
