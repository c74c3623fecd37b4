import { EBattleResult, EBattleType } from '../../src/data/enums/battle.ts';
import type { battle } from '../../src/gen/messages.ts';
import { tables } from '../tables/index.ts';
import { bosses } from '../tables/heroes.ts';
import { remember, teamOf } from './features/battle.ts';
import { fight, hurtBy } from './fight.ts';
import { makeHero } from './heroes.ts';
import { inOrder, type Standing } from './standings.ts';
import type { Player } from './World.ts';
import { today } from './days.ts';

/** A boss that many fight together, for a day. Each one is stronger than the one before. */
export class SharedBoss {
  readonly day = today();
  killed = 0;
  lives: number;
  readonly damage = new Map<number, number>();

  constructor(private readonly firstLife: number) {
    this.lives = firstLife;
  }

  get totalLife(): number {
    return this.firstLife * (1 + this.killed);
  }

  /** Row of the creeps. */
  get bossId(): number {
    return bosses[(this.day + this.killed) % bosses.length]!;
  }

  /** True if that was the end. */
  hit(playerId: number, hurt: number): boolean {
    this.damage.set(playerId, (this.damage.get(playerId) ?? 0) + hurt);
    this.lives -= hurt;
    if (this.lives > 0) return false;
    this.killed++;
    this.lives = this.totalLife;
    return true;
  }

  fight(player: Player, name: string, level: number): { record: battle.SBattleResultP; hurt: number } {
    const boss = makeHero(Number(tables.t_creep![this.bossId]!.heroId), {
      level: 10 + level / 10,
      battlePos: 2,
    });
    // What others have done to it, it still feels.
    boss.attr = JSON.stringify({ ...JSON.parse(boss.attr!), 2: this.totalLife * 1_000_000 });
    const record = fight(
      { card: player.card, heroes: teamOf(player) },
      { card: { playerId: 0, name, level, avatar: 'head_008_1' }, heroes: [boss], lives: [this.lives] },
      EBattleType.EBattleTypeServerBoss,
    );
    // It is fought for the damage: whoever bears up has done well.
    if (record.entityResults.some(({ entityId = 0, life = 0 }) => entityId < 200 && life > 0))
      record.result = EBattleResult.EBattleResultWin;
    remember(record);
    return { record, hurt: hurtBy(record) };
  }

  /** Who has hurt it, the most first. */
  get standing(): Standing {
    return inOrder(this.damage);
  }
}
