import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import type { Row } from '../../data/tables.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import type { abyssLair } from '../../gen/messages.ts';
import { showHeroes } from '../../ui/heroes/showHeroes.ts';
import { showRewards } from '../../ui/items/rewards.ts';
import { lineUpOf } from '../lineUps.ts';
import { editTeams } from './DeepNestMainView.ts';

interface Params {
  info: Row<'t_abyssLair'>;
  nowChoose: abyssLair.SChapter;
}

/** Who waits in a stage: three teams. */
export class DeepNestChallengePanel extends skinned('DeepNestChallengePanelSkin', BasePanel)<
  Partial<Params>
> {
  #start: (() => void) | undefined;

  protected override childrenCreated(): void {
    this.challge_fight.onTap(() => {
      this.hide();
      if (this.isCanFight()) return this.#start?.();
      tell('请先上阵英雄');
      editTeams();
    });
  }

  override updateView({ info, nowChoose }: Partial<Params> = {}): void {
    super.updateView();
    if (!info || !nowChoose) return;
    const isNew = !nowChoose.stages.some(({ code }) => code === info.code);
    this.#start = () => GameMVC.DeepNestPy.Challenge(info.code, isNew);
    this.commonDaTanKuang.title = info.name;
    this.cfc_fightcap.update(info.fightCap);
    this.img_get.visible = !isNew;
    showRewards(this.gp_reward_show, info.rewards, 0.7);
    for (const team of [0, 1, 2] as const)
      showHeroes(this[`gp_list_${team}`], lineUpOf(info, `creep${team + 1}`), 0.7);
  }

  isCanFight(): boolean {
    const saved = GameMVC.backpackPy.getModuleTeam(MODULE.AbyssLair);
    return saved?.teams.some(({ heros }) => heros.length > 0) ?? false;
  }
}
