import { BasePanel } from '../../app/BaseFull.ts';
import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { follow, isUnderWay } from '../../app/oneAtATime.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { UnlockType } from '../../data/enums/unlock.ts';
import { skinned } from '../../engine/skin/skinned.ts';

const FIRST = 500;
const TITLE_LEAVES = 900;
const REST = 200;

/** Hours pass in a moment. */
class QuickMineView extends skinned('QuickMineEffectSkin', BasePanel) {
  protected override childrenCreated(): void {
    const { playOnce } = Utils.DragonBoneTools;
    void playOnce({ effectName: 'common_airenbaozangkcz_2', parent: this.gp_effect1 });
    this.delay(TITLE_LEAVES, () => (this.img_bg.visible = this.lb_title.visible = false));
    this.delay(FIRST, () => {
      const doneCB = () => this.delay(REST, () => this.hide());
      void playOnce({ effectName: 'common_airenbaozangkcz_1', parent: this.gp_effect2, doneCB });
    });
  }
}

/** Takes some hours of income at once: free ones first, then for a price. */
export function handleQuickBattle(): void {
  const { guajiPy, backpackPy } = GameMVC;
  const module = MODULE.RiskQuickBattle;
  const { allow, condition, ext } = Utils.UnlockMgr.checkPass(module, false);
  if (!allow) return tell(condition === UnlockType.Level ? `达到${ext?.requestLevel}级解锁` : ext?.tips);
  if (!guajiPy.mines.mineNum) return tell('还未占领矿！');
  if (isUnderWay(module)) return;
  const { count = 0, buyCount = 0 } = guajiPy.mines.quickBattleInfo ?? {};
  const cost = count ? [] : readTriples(Config.publicBuyCostConfig(module, buyCount)?.costs);
  if (!backpackPy.checkEnough(cost, true)) return;
  facade().showSubView('CommonMediator', 'QUICK_BATTLE_DIALOG', {
    cost: count ? '' : cost,
    costTips: count ? '是否免费开采资源，立刻获得' : '快速开采资源，立刻获\n得',
    costTips2: '小时收益?',
    reset: true,
    num: Number(Config.VIPConfig()?.quickBattleTimes ?? 0) - buyCount + count,
    clickCB: ({ type }: { type: 0 | 1 }) => {
      if (type)
        PopUpManager.addPopUp({
          obj: new QuickMineView(),
          clickDarkClose: false,
          closeCB: () =>
            follow(module, count > 0 ? guajiPy.mines.quickBattle() : guajiPy.mines.buyQuickBattleTimes(1)),
        });
    },
  });
}
