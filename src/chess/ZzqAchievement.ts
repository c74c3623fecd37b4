import { facade } from '../app/AppFacade.ts';
import { BasePanel } from '../app/BaseFull.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { tell } from '../app/tell.ts';
import { UIActionManager } from '../app/UIActionManager.ts';
import { readTriples } from '../data/cells.ts';
import { Config } from '../data/Config.ts';
import type { Row } from '../data/tables.ts';
import { skinned } from '../engine/skin/skinned.ts';
import type { Button } from '../engine/ui/Button.ts';
import { ItemRenderer } from '../engine/ui/ItemRenderer.ts';
import type { wchess } from '../gen/messages.ts';
import { showRewards } from '../ui/items/rewards.ts';
import { cupOf, sortTrophies, ZzqAchievementCup } from './trophies.ts';

type Level = Row<'t_chess_achieve_level'>;
interface Params {
  info?: wchess.GetAchieveLevelR;
}

/** The player is too young for it, or it is still ahead, or waits, or is taken. */
type Stage = 'locked' | 'ahead' | 'ready' | 'taken';

function stageOf({ level, playerLevel }: Level, reached: number): Stage {
  if (GameMVC.playerPy.playerInfoVO.level < playerLevel) return 'locked';
  if (level > reached) return 'ahead';
  return GameMVC.zzqPy.rewardGetList.includes(level) ? 'taken' : 'ready';
}

function showStage(button: Button, stage: Stage): void {
  button.isPresent = stage !== 'locked';
  button.label = stage === 'taken' ? '已领取' : '领取';
  button.enabled = stage !== 'taken';
  button.waits = stage === 'ahead';
}

async function claim(row: Level, reached: number): Promise<void> {
  if (stageOf(row, reached) !== 'ready') return tell('未满足条件');
  if (await GameMVC.zzqPy.GetAchieveRewards(row.level))
    facade().showSubView('CommonMediator', 'REWARD_PANEL', { rewards: readTriples(row.rewards) });
}

const levels = (): Level[] => Config.chessAchieveLevelList().filter(({ level }) => level > 0);

class RewardRow extends skinned('ZzqAchievementRewardOneSkin', ItemRenderer)<{
  row: Level;
  reached: number;
}> {
  protected override childrenCreated(): void {
    this.btn_get.onTap(() => void claim(this.data.row, this.data.reached));
  }

  protected override dataChanged(): void {
    const { row, reached } = this.data;
    const stage = stageOf(row, reached);
    this.lb_num.text = `成就${row.level}级`;
    this.lb_needLevel.text = stage === 'locked' ? `人物达到${row.playerLevel}级` : '';
    showRewards(this.gp_reward, row.rewards, 0.76);
    showStage(this.btn_get, stage);
  }
}

/** The rewards of all achievement levels. */
export class ZzqAchievementReward extends skinned('ZzqAchievementRewardSkin', BasePanel)<Params> {
  #reached = 0;
  override updateView({ info }: Params = {}): void {
    super.updateView();
    if (info) this.#reached = info.level ?? 0;
    this.list_cup.show(
      RewardRow,
      levels().map(row => ({ row, reached: this.#reached })),
    );
  }
}

const TABS = ['成就等级', '成就奖杯'] as const;

/** The achievement level with its next reward, and the trophies that lead there. */
export class ZzqAchievement extends skinned('ZzqAchievementSkin', BasePanel)<Params> {
  #info: wchess.GetAchieveLevelR | undefined;
  /** The level whose reward is shown. */
  #row: Level | undefined;
  #hasTrophies = false;

  protected override childrenCreated(): void {
    this.tabbar.dataProvider = [...TABS];
    this.tabbar.onItemTap((_label, index) => this.#show(index));
    this.btn_show.onTap(() => facade().showSubView('ZzqMediator', 'ACHIEVEMENTREWARD', { info: this.#info }));
    this.btn_get.onTap(() => this.#row && void claim(this.#row, this.#info?.level ?? 0));
    this.btn_modifyIcon.onTap(() => facade().showSubView('PlayerMediator', 'MODIFY_AVATAR'));
    this.cu_ph.updateData({ vo: GameMVC.zzqPy.curPlayer });
    this.#show(0);
  }

  override updateView({ info }: Params = {}): void {
    super.updateView();
    if (info) this.#info = info;
    this.#showLevel();
    this.#showCurrent();
  }

  #show(tab: number): void {
    this.frame.title = TABS[tab]!;
    this.gp_myinfo.visible = tab === 0;
    this.scroller_cup.visible = tab === 1;
    this.gp_cups.scrollY = 0;
    if (tab === 1 && !this.#hasTrophies) void this.#loadTrophies();
  }

  async #loadTrophies(): Promise<void> {
    const reply = await GameMVC.zzqPy.GetAchieveTaskProgress();
    if (!reply || !this.stage || this.#hasTrophies) return;
    this.#hasTrophies = true;
    for (const entry of sortTrophies(reply.task)) this.gp_cups.add(new ZzqAchievementCup(entry));
  }

  #showLevel(): void {
    const { level = 0, exp = 0 } = this.#info ?? {};
    const rows = levels();
    const next = rows.find(row => row.level === Math.max(1, level));
    this.lb_level.text = `${level}级`;
    this.pb_exp.maximum = next?.exp ?? 1;
    this.pb_exp.value = exp;
    // The first that is not taken yet; behind the last there is nothing new.
    const taken = GameMVC.zzqPy.rewardGetList;
    const row = (this.#row = rows.find(other => !taken.includes(other.level)) ?? rows.at(-1));
    if (!row) return;
    const stage = stageOf(row, level);
    this.lb_textLevel.text = `成就${row.level}级奖励`;
    this.lb_needLevel.text = stage === 'locked' ? `人物达到${row.playerLevel}级` : '';
    showRewards(this.gp_reward, row.rewards);
    showStage(this.btn_get, stage);
  }

  #showCurrent(): void {
    const { completeNum: done = 0, taskCode = 0 } = this.#info ?? {};
    const all = Config.chessAchieveTaskList().length;
    this.img_jiangbei.source = cupOf(taskCode);
    UIActionManager.setAbsGrey(this.img_jiangbei, !taskCode);
    this.lb_taskName.text = taskCode ? Config.chessAchieveTask()[taskCode]?.name : '无';
    this.lb_taskPro.text = `您已经解锁了${done}/${all}项成就(${Math.round((100 * done) / all)}%)`;
    this.pb_task.maximum = all;
    this.pb_task.value = done;
  }
}
