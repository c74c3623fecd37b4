import { facade } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { readCell, readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import type { Triple } from '../../data/tables.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import type { stormWar } from '../../gen/messages.ts';
import { showHeroes } from '../../ui/heroes/showHeroes.ts';
import { showRewards } from '../../ui/items/rewards.ts';
import { nameOf } from './avatars.ts';

type Target = { data: stormWar.SPlayerBase; isCreep: false } | { data: stormWar.SCreepBase; isCreep: true };

const CELL = 0.8;

/** What a win over a player brings: the first reward of the layer, more with each win in a row. */
export function winReward(): Triple[] {
  const { layerCode, doubleHit } = GameMVC.stormWarPy.selfPlayer;
  const [first] = readTriples(Config.stormWarLayer()[layerCode]?.winScore);
  if (!first) return [];
  const streaks = Object.values(Config.stormWarDoubleHit());
  const hits = Math.min(doubleHit + 1, Math.max(0, ...streaks.map(({ num }) => num)));
  const [bonus] = readTriples(streaks.find(({ num }) => num === hits)?.battleScore);
  return [[first[0], first[1], first[2] + (bonus?.[2] ?? 0)]];
}

/** Somebody who can be challenged. */
export class StormWarDialog extends skinned('StormWarDialogSkin', BasePanel)<Target> {
  #target: Target | undefined;

  protected override childrenCreated(): void {
    this.btn_formation.onTap(() => facade().showSubView('HeroMediator', 'FORMATION'));
    this.btn_challge.onTap(() => {
      const id = this.#id;
      if (id) GameMVC.stormWarPy.Challenge(id, this.#target!.isCreep);
      this.hide();
    });
  }

  override updateView(target: Target): void {
    super.updateView();
    this.#target = target;
    this.gp_player_info.visible = !target.isCreep;
    this.lb_monster_name.visible = target.isCreep;
    if (target.isCreep) this.#showCreep(target.data);
    else void this.#showPlayer(target.data);
  }

  /** They may have left the layer. */
  checkIsRemoveTarget(): void {
    const { layer } = GameMVC.stormWarPy;
    const id = this.#id;
    const isThere = this.#target?.isCreep
      ? layer.creeps.some(({ creepCode }) => creepCode === id)
      : layer.players.some(({ playerId }) => playerId === id);
    if (id && !isThere) this.hide();
  }

  get #id(): number | undefined {
    const target = this.#target;
    return target?.isCreep ? target.data.creepCode : target?.data.playerId;
  }

  #showCreep({ creepCode = 0 }: stormWar.SCreepBase): void {
    const row = Config.stormWarCreep()[creepCode];
    const heroes = readCell(row?.creeps).map(([code]) => ({ code }));
    const { name, avatar } = Config.allHeroConfig()[heroes[0]?.code ?? 0] ?? {};
    this.lb_monster_name.text = name;
    this.playerHead.updateData({ vo: { avatar } });
    this.#showHeroes(heroes);
    showRewards(this.gp_reward_show, row?.rewards, CELL);
  }

  async #showPlayer(player: stormWar.SPlayerBase): Promise<void> {
    this.lb_player_name.text = nameOf(player);
    showRewards(this.gp_reward_show, winReward(), CELL);
    const found = await GameMVC.playerPy.publicInfos.get(player.playerId!);
    const card = found?.publicPlayer;
    if (!card || !this.stage || this.#id !== player.playerId) return;
    this.playerHead.updateData({ vo: card.baseInfo });
    this.item_fightCap.update(card.baseInfo?.fightCap);
    this.#showHeroes(card.heroList);
  }

  #showHeroes(heroes: readonly { code?: number; level?: number }[]): void {
    showHeroes(this.gp_enermy, heroes.slice(0, 6), CELL);
  }
}
