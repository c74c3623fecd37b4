import { facade } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { DAILY_COPY_DIFFICULT_ICON } from '../../data/display/screens.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import type { Row } from '../../data/tables.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { showRewards } from '../../ui/items/rewards.ts';

type Stage = Row<'t_daily_stage'>;

const [ROW, GAP] = [108, 6];

const isOpen = ({ levelLimit }: Stage): boolean => GameMVC.playerPy.playerInfoVO.level >= levelLimit;
const leftIn = (fortress: number): number =>
  GameMVC.copyEntrancePy.dailyFortressInfo.get(fortress)?.leftChallenge ?? 0;

class DailyCopyListPanel_ItemList extends skinned('DailyCopyListPanel_ItemList', ItemRenderer)<Stage> {
  protected override childrenCreated(): void {
    this.btn_enter.onTap(() => {
      const { id, fortressId } = this.data;
      if (leftIn(fortressId)) GameMVC.copyEntrancePy.ChallengeDailyFortress({ id });
      else tell('次数不足');
    });
  }

  protected override dataChanged(): void {
    const { name, rewards, fightCap, levelLimit } = this.data;
    const canEnter = isOpen(this.data);
    this.img_icon.source = DAILY_COPY_DIFFICULT_ICON[Number(name)];
    showRewards(this.gp_rewards, rewards, 0.65);
    this.gp_fightCap.visible = canEnter;
    this.blb_fightCap.update(fightCap);
    this.lb_lock.text = canEnter ? '' : `${levelLimit}级开启`;
    this.btn_enter.enabled = canEnter;
  }
}

/** The stages of one dungeon, from easy to hard. */
export class DailyCopyListPanel extends skinned('DailyCopyListSkin', BasePanel)<{ id?: number }> {
  #id = 0;

  protected override childrenCreated(): void {
    this.btn_buy.onTap(() => this.#buy());
  }

  override updateView({ id = this.#id }: { id?: number } = {}): void {
    super.updateView();
    const isOther = id !== this.#id;
    this.#id = id;
    const { name, initTimes, stages } = this.#fortress;
    this.daTanChuKuang.title = name;
    const rows = readCell(stages).flatMap(stage => Config.dailyFortressStage()[stage] ?? []);
    this.list_item.show(DailyCopyListPanel_ItemList, rows);
    this.blb_remaining_times.text = `${leftIn(id)}/${initTimes}`;
    if (isOther) this.delay(100, () => this.#scrollTo(rows.filter(isOpen).length));
  }

  get #fortress() {
    return Config.dailyFortress()[this.#id]!;
  }

  /** The hardest stage that is open stands at the lower edge. */
  #scrollTo(count: number): void {
    const lowerEdge = ROW * count + GAP * (count - 1);
    this.list_item.scrollY = Math.max(0, lowerEdge - this.scroller.height);
  }

  #buy(): void {
    const { copyEntrancePy } = GameMVC;
    const id = this.#id;
    facade().showSubView('CommonMediator', 'BUY_TIMES', {
      moduleId: MODULE.DailyFortress,
      curNum: leftIn(id),
      maxNum: this.#fortress.initTimes,
      hasBuyNum: copyEntrancePy.dailyFortressInfo.get(id)?.buyChallenge ?? 0,
      maxBuyNum: Config.VIPConfig()?.dailyFortressTimes,
      buyCB: (num: number) => copyEntrancePy.BuyDailyChallenge(id, num),
    });
  }
}
