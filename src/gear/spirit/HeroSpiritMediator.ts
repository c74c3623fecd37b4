import { BaseMediator } from '../../app/BaseMediator.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { RankingType } from '../../data/enums/ranking.ts';
import { RankConfig, TAB_VIEW } from '../../ui/ranks/definitions.ts';
import { goalList } from '../../ui/ranks/goals.ts';
import { HeroSpiritAllAttrPanel } from './HeroSpiritAllAttrPanel.ts';
import { HeroSpiritMainView } from './HeroSpiritMainView.ts';
import { HeroSpiritUpstarView } from './HeroSpiritUpstarView.ts';

const achievements = goalList(
  () => {
    const { achieveTargeted, getAllLevelInfo } = GameMVC.heroSpiritPy;
    const total = getAllLevelInfo.call(GameMVC.heroSpiritPy);
    return Object.values(Config.heroSpriteAchievementReward()).map(({ id, num, rewards }) => ({
      code: id,
      order: num,
      desc: `激活${num}页`,
      rewards,
      isReached: total >= num,
      isTaken: achieveTargeted.includes(id),
    }));
  },
  id => GameMVC.heroSpiritPy.GetHeroSpiritAchievementRewards(id),
);

Object.assign(RankConfig, {
  HERO_SPRITE_RANK: { rankType: RankingType.RankingTypeHeroSpirit, keyWord: '激活页数' },
  HERO_SPRITE_ACHIEVE: { type: TAB_VIEW.REWARD, configs: [achievements] },
} satisfies typeof RankConfig);

export class HeroSpiritMediator extends BaseMediator {
  static readonly N = 'HeroSpiritMediator';
  static readonly SV = { MAIN: 1, UP_STAR_PANEL: 2, ALL_ATTR_SHOW: 4 } as const;
  static readonly VIEWS = {
    MAIN: HeroSpiritMainView,
    UP_STAR_PANEL: HeroSpiritUpstarView,
    ALL_ATTR_SHOW: HeroSpiritAllAttrPanel,
  };

  protected override readonly canAsk = () => Utils.UnlockMgr.isUnlocked(MODULE.HeroSpirit);
  protected override readonly askOnce = () => void GameMVC.heroSpiritPy.GetHeroSpiritInfo();
  override readonly interests = {
    [CN.HERO_SPIRIT_UPDATEMAIN]: () => {
      this.updateView(HeroSpiritMediator.SV.MAIN);
      this.updateView(HeroSpiritMediator.SV.UP_STAR_PANEL);
    },
  };

  constructor() {
    super(HeroSpiritMediator.N);
    NoticeManager.followAmounts(NT.HERO_SPIRIT_PAGE);
  }
}
