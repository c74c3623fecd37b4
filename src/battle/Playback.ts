/*
 * Walks through the record of a battle as a chain of states, from entering the field over rounds
 * and single attacks to the end. An entry in #work does its part and usually acts, which moves the
 * machine on, often while the step before is still on the call stack. play has to be called from
 * the initial state, and reset leads back to it. Waiting work compares #step before it goes on, so
 * a skip or reset cuts it off. Results travel from the record to the fighters, which hold those of
 * an attack until it strikes.
 */
import { GameMVC } from '../app/GameMVC.ts';
import { tell } from '../app/tell.ts';
import { guard } from '../engine/clock.ts';
import { StateMachine } from '../engine/StateMachine.ts';
import type { battleDef } from '../gen/messages.ts';
import type { Fight } from './Fight.ts';
import { FightModel } from './FightModel.ts';
import { field, pause, sky } from './field.ts';
import { introduceBoss } from './FightBossDescView.ts';
import { FightMagical } from './FightMagical.ts';
import type { FightUI } from './FightUI.ts';
import type { FightObject } from './skills/FightObject.ts';

/**
 * Skipping and resetting work in each state that spreads this; FIGHT_END can only be reset.
 */
const always = { SKIP: 'FIGHT_END', RESET_FSM: 'FIGHT_FSM_INIT' } as const;

/** The way through a record. */
const FightFSM = {
  FIGHT_FSM_INIT: { ...always, INIT_DONE: 'FIGHT_WAIT_INIT_PUSH' },
  FIGHT_WAIT_INIT_PUSH: { ...always, BATTLE_BROADCAST_ARRIVE: 'FIGHT_START' },
  FIGHT_START: { ...always, NEXT: 'ROUND_START' },
  ROUND_START: { ...always, NEXT: 'SEQ_START' },
  SEQ_START: { ...always, NEXT: 'ATTACK_BEFORE' },
  ATTACK_BEFORE: { ...always, NEXT: 'ATTACK_ING' },
  ATTACK_ING: { ...always, NEXT: 'ATTACK_AFTER' },
  ATTACK_AFTER: { ...always, NEXT: 'SEQ_END' },
  SEQ_END: { ...always, NEXT: 'SEQ_START', SEQ_ALL_DONE: 'ROUND_END' },
  ROUND_END: { ...always, NEXT: 'ROUND_START', ROUND_ALL_DONE: 'FIGHT_END' },
  FIGHT_END: { RESET_FSM: 'FIGHT_FSM_INIT' },
} as const;
type FightState = keyof typeof FightFSM;
type FightAction = 'NEXT' | 'SKIP' | 'SEQ_ALL_DONE' | 'ROUND_ALL_DONE';

/** Between the hits of a round's start or end and what follows. */
const BREATH = 100;
/** The result waits until the last one has fallen. */
const FALL = 400;

/** Plays the records of a battle, step by step. */
export class Playback {
  readonly fighters = new Map<number, FightModel | FightMagical>();
  /** Developers stop the battle here. */
  isPause = false;
  #screen: FightUI | undefined;
  #fight: Fight | undefined;
  #attack: battleDef.SBattleAttack | undefined;
  /** Counts states: what was begun in an earlier one has no say any more. */
  #step = 0;
  readonly #machine = new StateMachine<FightState>(FightFSM, 'FIGHT_FSM_INIT', state => {
    this.#step++;
    // While paused, a state is still entered and counted, but its work is left undone.
    if (!this.isPause) this.#work[state]?.();
  });

  readonly #work: Partial<Record<FightState, () => void>> = {
    FIGHT_WAIT_INIT_PUSH: () => this.#screen?.reset(),
    FIGHT_START: () => void this.#start(),
    ROUND_START: () => void this.#startRound(),
    SEQ_START: () => {
      // Entry 0 is the attack in turn and entry 1, read in #strike, the one after it.
      this.#attack = this.#fight?.round?.seqAttack[0];
      this.act('NEXT');
    },
    ATTACK_BEFORE: () => this.act('NEXT'),
    ATTACK_ING: () => void this.#strike(),
    ATTACK_AFTER: () => {
      // Deaths are handled once the strike is over, not at the hit that caused them.
      for (const fighter of this.fighters.values()) fighter.handleDead();
      this.act('NEXT');
    },
    SEQ_END: () => this.act(this.#fight?.changeNextSeqAttack() ? 'NEXT' : 'SEQ_ALL_DONE'),
    ROUND_END: () => void this.#endRound(),
    FIGHT_END: () => {
      this.#leave();
      this.ended();
    },
  };

  constructor(private readonly ended: () => void) {}

  get state(): FightState {
    return this.#machine.state;
  }

  act(action: FightAction): void {
    this.#machine.act(action);
  }

  play(screen: FightUI, fight: Fight): void {
    this.#screen = screen;
    this.#fight = fight;
    this.#machine.act('INIT_DONE');
    this.#machine.act('BATTLE_BROADCAST_ARRIVE');
  }

  reset(): void {
    this.#machine.act('RESET_FSM');
    this.#leave();
  }

  /** Puts everybody of the record onto the field; resolves when they stand there. */
  async enter(): Promise<void> {
    this.#clear();
    const { teams } = this.#fight!.sBattleResultVO!;
    // If the player is in none of the teams, camp 1 counts as their own, which decides whose anger
    // is shown.
    const ownCamp = teams.find(({ playerId }) => GameMVC.loginPy.isSelf(playerId))?.camp ?? 1;
    for (const { camp = 0, entities, magical } of teams) {
      // The battle changes life and anger; the record stays as it came.
      const members = entities.map(entity => new FightModel({ ...entity }, camp));
      const isOwn = camp === ownCamp;
      if (isOwn) this.#screen?.showAnger(magical?.entityId ? magical : undefined);
      const weapon = magical?.entityId ? [new FightMagical({ ...magical }, camp, isOwn)] : [];
      for (const fighter of [...weapon, ...members]) {
        this.fighters.set(fighter.entity.entityId ?? 0, fighter);
        field.gp_battle.add(fighter);
      }
    }
    field.resortZOrder();
    await Promise.all([...this.fighters.values()].map(fighter => fighter.appear()));
  }

  #leave(): void {
    this.#clear();
    this.#screen = undefined;
    sky.reset();
    field.leave();
  }

  #clear(): void {
    for (const fighter of this.fighters.values()) fighter.removeSelf();
    this.fighters.clear();
    this.#attack = undefined;
  }

  /** Goes on with an action unless the battle has gone on without it. */
  async #after(work: Promise<unknown>, action: FightAction | (() => FightAction) = 'NEXT'): Promise<void> {
    // If work begins at step 7 and a skip makes it 8, the action is dropped. An action given as a
    // function isn't called then either, which keeps nextRound from moving a battle that is over.
    const step = this.#step;
    await work;
    if (step === this.#step) this.act(typeof action === 'string' ? action : action());
  }

  #start(): Promise<void> | void {
    this.#screen?.showTeams();
    const entered = this.enter();
    // enter has run up to its first await by now, so fighters is already filled.
    if (!this.fighters.size) return this.act('SKIP');
    if (!this.#fight?.reqFightParams.testSkill) return this.#after(entered);
    // No action follows in test mode: the machine stays in FIGHT_START until something else acts.
    return entered.then(() => tell('技能测试模式'));
  }

  async #startRound(): Promise<void> {
    const round = this.#fight?.round;
    if (!round) return this.act('SKIP');
    // A falsy introduction means no wait at all; with one, the step is checked by hand because
    // more work follows in this same state.
    const introduction = round.roundNum === 1 && introduceBoss();
    if (introduction) {
      const step = this.#step;
      await introduction;
      if (step !== this.#step) return;
    }
    this.#screen?.showRound(round.roundNum ?? 0);
    const { beforeBattleRes } = round;
    this.#apply(beforeBattleRes);
    if (!beforeBattleRes.length) return this.act('NEXT');
    return this.#after(pause(BREATH));
  }

  async #endRound(): Promise<void> {
    const fight = this.#fight!;
    const results = fight.round?.afterBattleRes ?? [];
    const step = this.#step;
    if (results.length) {
      await pause(BREATH);
      if (step !== this.#step) return;
      this.#apply(results, true);
      for (const fighter of this.fighters.values()) fighter.handleDead();
    }
    // A list of one or none means that this round is the last. Then the pause is 400; otherwise it
    // is 100 after results and 0 without them.
    const isLast = (fight.battleInfo?.rounds.length ?? 0) <= 1;
    await this.#after(pause(isLast ? FALL : results.length ? BREATH : 0), () =>
      fight.nextRound() ? 'NEXT' : 'ROUND_ALL_DONE',
    );
  }

  #apply(results: readonly battleDef.SBattleRes[], isRoundEnd = false): void {
    for (const result of results)
      this.fighters.get(result.entityId ?? 0)?.handleSeqBattleRes(result, isRoundEnd);
  }

  #strike(): Promise<void> | void {
    const attack = this.#attack;
    const actor = this.fighters.get(attack?.entityId ?? 0);
    if (!attack) {
      console.warn('战 该回合没有人出手');
      return this.act('NEXT');
    }
    /** How often the skill itself hits each of its targets. */
    const targets = new Map<FightObject, number>();
    /** Hit by what the attack sets off. */
    const others = new Set<FightObject>();
    // Sums over the whole attack: two effects with sockBlood 30 and 20 and antiInjury 5 each pop
    // up as 50 and -10.
    let [drained, reflected] = [0, 0];
    for (const { seqBattleRes, sockBlood = 0, antiInjury = 0 } of attack.seqBattleEffect) {
      drained += sockBlood;
      reflected += antiInjury;
      for (const result of seqBattleRes) {
        const fighter = this.fighters.get(result.entityId ?? 0);
        if (!fighter) continue;
        fighter.pushCurOnAttackFrame(result);
        // Three results with the attack's skillId make a count of 3, which is passed on to
        // releaseSkill. A fighter can be in both collections.
        if (result.skillId === attack.skillId) targets.set(fighter, (targets.get(fighter) ?? 0) + 1);
        else others.add(fighter);
      }
    }
    const step = this.#step;
    const landed = () => {
      if (step !== this.#step) return;
      for (const fighter of others) fighter.onAttackFrame();
      actor?.popSth(drained);
      actor?.popSth(-reflected);
      actor?.updateEntity(attack, reflected);
    };
    const hitAll = () => {
      for (const fighter of targets.keys()) fighter.onAttackFrame();
      landed();
    };
    if (actor && attack.skillId && targets.size) {
      const next = this.#fight?.round?.seqAttack[1];
      // Set anew for each strike, so it is false again once the next attack belongs to someone
      // else or is no combo.
      actor.isComboing = Boolean(next?.combo) && next?.entityId === attack.entityId;
      const strike = actor.releaseSkill(attack.skillId, [...targets.keys()], landed, targets).catch(error => {
        guard(() => {
          // A skill that can't be shown still hits.
          hitAll();
          throw error;
        });
      });
      // NEXT comes after goHome has settled, so the handling of deaths waits for it as well.
      return this.#after(strike.then(() => actor.goHome()));
    }
    console.warn('战 没有技能id或者没有受击者');
    // Without a skill nothing would call onAttackFrame, so the results queued above are delivered
    // at once.
    hitAll();
    this.act('NEXT');
  }
}
