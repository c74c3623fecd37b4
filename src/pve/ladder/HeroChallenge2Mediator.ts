import { BaseMediator } from '../../app/BaseMediator.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { pushGroup } from '../../app/pushGroup.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { RankingType } from '../../data/enums/ranking.ts';
import { ShopType } from '../../data/enums/shop.ts';
import { RankConfig } from '../../ui/ranks/definitions.ts';
import { HeroChallenge2MainView } from './HeroChallenge2MainView.ts';

RankConfig.HERO_CHALLENGE = { rankType: RankingType.RankingTypeHeroChallenge, keyWord: '关卡数' };

export const HeroChallenge2Processor = pushGroup({
  'heroChallenge.HeroChallengeInfoP': ({ info }) => GameMVC.heroChallenge2Py.updateInfo(info),
});

function fetch(): void {
  if (GameMVC.heroChallenge2Py.isOpen()) void GameMVC.heroChallenge2Py.GetHeroChallengeInfo();
}

export class HeroChallenge2Mediator extends BaseMediator {
  static readonly N = 'HeroChallenge2Mediator';
  static readonly SV = { MAIN: 1 } as const;
  static readonly VIEWS = {
    MAIN: HeroChallenge2MainView,
  };

  protected override readonly askDaily = fetch;
  override readonly interests = {
    [CN.HERO_CHALLENGE_MODEL_UPDATE]: () => this.updateView(HeroChallenge2Mediator.SV.MAIN),
  };

  constructor() {
    super(HeroChallenge2Mediator.N);
    NoticeManager.setChildType(NT.HERO_CHALLENGE, NT.COMMON_SHOP[ShopType.ShopTypeHeroChallenge]);
    MainJumpConfig.register({
      [MODULE.HeroChallenge]: { clickFunc: () => this.showSubView(HeroChallenge2Mediator.SV.MAIN) },
    });
  }
}
