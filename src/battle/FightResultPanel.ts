import { facade, notify } from '../app/AppFacade.ts';
import { BasePanel } from '../app/BaseFull.ts';
import { CN } from '../app/CN.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { MainJumpConfig } from '../app/MainJumpConfig.ts';
import { MathUtils } from '../app/numbers.ts';
import { Utils } from '../app/Utils.ts';
import { EBattleResult, EBattleType } from '../data/enums/battle.ts';
import { EEntityType } from '../data/enums/economy.ts';
import { MODULE } from '../data/enums/MODULE.ts';
import { skinned } from '../engine/skin/skinned.ts';
import type { battle } from '../gen/messages.ts';
import { BaseItemFactory, type ItemParams } from '../ui/items/BaseItem.ts';

interface Params {
  record: battle.SBattleResultP;
  doneCB: () => void;
}

const T = EBattleType;
const E = EEntityType;
/** Players against players: both are shown instead of rewards. */
const versus: readonly (number | undefined)[] = [
  T.EBattleTypePvP,
  T.EBattleTypeTeamArena,
  T.EBattleTypeTribeBattle,
];
/** How much damage was done matters more than who won. */
const bosses: readonly (number | undefined)[] = [
  T.EBattleTypeServerBoss,
  T.EBattleTypeGuildBoss,
  T.EBattleTypeGuildTranscript,
];

const [COLUMNS, CELL, GAP] = [4, 84, 15];

/** The server names the drops, or all that it has granted. */
function rewardsOf({ normalRewards, extRewards, clientReward }: battle.SBattleResultP): ItemParams[] {
  const cells = (list: readonly { type?: number; code?: number; num?: number }[] = []) =>
    list.map(({ type, code, num }) => ({ type, code, num }));
  if (normalRewards.length) return cells([...normalRewards, ...extRewards]);
  const { heros = [], heroEquips = [], heroArtifacts = [], maps = [], rewards } = clientReward ?? {};
  return [
    ...heros.map(({ code }) => ({ type: E.EEntityTypeHero, code, num: 1 })),
    ...heroEquips.map(({ code }) => ({ type: E.EEntityTypeHeroEquip, code, num: 1 })),
    ...heroArtifacts.map(({ code, num = 1 }) => ({ type: E.EEntityTypeHeroArtifact, code, num })),
    ...maps.map(({ code }) => ({ type: E.EEntityTypeMap, code, num: 1 })),
    ...cells(rewards),
  ];
}

/** How a battle ended. Its closing ends the battle. */
export class FightResultPanel extends skinned('FightResultPanelSkin', BasePanel)<Params> {
  #params: Params | undefined;

  protected override childrenCreated(): void {
    super.childrenCreated();
    Utils.SoundManager.stopBg();
    this.btn_ok.onTap(() => this.hide());
    this.btn_statistics.onTap(() =>
      facade().showSubView('FightMediator', 'STATISTICS', this.#params!.record),
    );
    this.btn_oneMore.onTap(() => {
      const { playerPy } = GameMVC;
      this.hide();
      playerPy.ChallengePlayer(playerPy.challengePlayerId);
    });
    for (const [button, module] of [
      [this.btn_train, MODULE.Hero],
      [this.btn_summon, MODULE.HeroGaCha],
    ] as const)
      button.onTap(() => {
        this.hide();
        MainJumpConfig.jumpTo(module);
      });
  }

  /** Closed before it is drawn, it still ends the battle. */
  override perShow(params: Params): boolean {
    this.#params = params;
    return true;
  }

  override updateView({ record }: Params): void {
    super.updateView();
    const isLost = record.result === EBattleResult.EBattleResultLose;
    const isVersus = versus.includes(record.battleType);
    const isAgainst = GameMVC.fightPy.fightType === T.EBattleTypePvP;
    Utils.SoundManager.playSound(isLost ? 'sound_shibai_mp3' : 'sound_shengli_mp3');
    void Utils.DragonBoneTools.playOnce({
      effectName: isLost ? 'common_zhanbai_2' : 'common_shengli_2',
      parent: this.gp_bg,
      keep: true,
    });
    this.btn_statistics.isPresent = record.teams.length > 0;
    this.btn_oneMore.isPresent = isAgainst;
    this.gp_ret_1.isPresent = isVersus;
    this.gp_ret_0.isPresent = !isVersus && !isLost;
    this.gp_result.isPresent = !isVersus && isLost && !GameMVC.fightPy.reqFightParams?.ignoreStringWay;
    if (isVersus) this.#showSides(record);
    else if (!isLost) this.#showRewards(record);
    this.#showHurt(record);
  }

  override onDestroy(): void {
    const result = this.#params?.record.result;
    this.#params?.doneCB();
    notify(CN.REWARD_CLOSE, { result });
    notify(CN.FIGHT_RESULT_CLOSE, { result });
  }

  #showSides({ teams }: battle.SBattleResultP): void {
    for (const [index, { avatar, level, name }] of teams.slice(0, 2).entries()) {
      const side = index ? 2 : 1;
      this[`head_${side}`].updateData({ vo: { avatar, level } });
      this[`lb_name_${side}`].text = name;
    }
  }

  #showRewards(record: battle.SBattleResultP): void {
    const rewards = rewardsOf(record);
    this.gp_rewards.removeAll();
    for (const reward of rewards)
      this.gp_rewards.add(Object.assign(BaseItemFactory.create(reward), { scaleX: 0.84, scaleY: 0.84 }));
    const columns = Math.min(rewards.length, COLUMNS);
    this.sl_reward.width = columns * (CELL + GAP) - GAP;
    this.gp_ret_0.height = rewards.length > COLUMNS ? 266 : 172;
    this.lb_empty.visible = !rewards.length;
  }

  #showHurt({ battleType, teams: [own], entityResults }: battle.SBattleResultP): void {
    const ids = own?.entities.map(({ entityId }) => entityId) ?? [];
    const hurt = entityResults
      .filter(({ entityId }) => ids.includes(entityId))
      .reduce((sum, { totalHurt = 0 }) => sum + totalHurt, 0);
    this.gp_hurt.isPresent = bosses.includes(battleType);
    this.blb_hurt.text = MathUtils.formatNumStyle1(hurt);
  }
}
