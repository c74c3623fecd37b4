import { EBattleResult, EBattleType } from '../../../src/data/enums/battle.ts';
import { HeroChallengeModel } from '../../../src/data/enums/pve.ts';
import type { gameDef, heroChallenge as wire } from '../../../src/gen/messages.ts';
import { fight } from '../fight.ts';
import type { Context, Handlers } from '../handlers.ts';
import { makeTeam } from '../opponents.ts';
import { Refusal, Refused, type Player } from '../World.ts';
import { remember } from './battle.ts';
import { perPlayer } from '../life.ts';
import { today, weekOf } from '../days.ts';

type Ladder = wire.SHeroChallengeInfo & { code: number };

const modes = Object.values(HeroChallengeModel);
const sizes: Record<number, number> = { 1: 1, 2: 3, 3: 6 };
/** After so many victories an advantage can be chosen, out of as many. */
const PACE = 3;

const modeOf = (code: number): number => Math.floor(code / 100);

/** Soon as many as the mode wants, stronger from stage to stage. */
function enemiesOf(code: number): gameDef.Hero[] {
  const stage = code % 100;
  const size = Math.min(sizes[modeOf(code)]!, Math.ceil((stage + 1) / 2));
  return makeTeam((1400 + 100 * stage) * 6, code).slice(0, size);
}

const creepsOf = (code: number): number[] => enemiesOf(code).map(hero => hero.code!);

const ladders = perPlayer((): { week?: number; own?: Ladder } => ({}));

/** Each week another mode begins at its first stage. */
function of(player: Player): Ladder {
  const held = ladders(player);
  if (held.week !== weekOf(today())) {
    held.week = weekOf(today());
    const code = modes[held.week % modes.length]! * 100 + 1;
    held.own = { code, creeps: creepsOf(code), heros: [], waitSelect: [], clear: false };
  }
  return held.own!;
}

export function stagesPassed({ player }: Pick<Context, 'player'>): number {
  const { code, clear } = of(player);
  return (code % 100) - (clear ? 0 : 1);
}

/** What was gained makes the chosen ones stronger. */
function chosenBy({ heroes }: Player, { buffs }: Ladder, chosen: readonly wire.SHeroPosition[]) {
  const gains: Record<string, number> = JSON.parse(buffs || '{}');
  return chosen.flatMap(({ uuid = '', battlePos = 1 }) => {
    const hero = heroes.get(uuid);
    if (!hero) return [];
    const attributes = Object.entries(JSON.parse(hero.attr as string) as Record<string, number>);
    const attr = attributes.map(([id, value]) => [id, value + (gains[id] ?? 0)]);
    return [{ ...hero, battlePos, attr: JSON.stringify(Object.fromEntries(attr)) }];
  });
}

function offer({ world }: Context): number[] {
  const ids = Object.values(world.tables.t_hero_challenge_buff!).map(({ id }) => id as number);
  return Array.from({ length: PACE }, () => ids.splice(Math.floor(Math.random() * ids.length), 1)[0]!);
}

export const heroChallenge: Handlers<'heroChallenge'> = {
  GetHeroChallengeInfo: (_body, { player }) => ({ info: of(player) }),
  HeroChangeFormation({ heros = [] }, { player }) {
    of(player).heros = [...heros];
  },
  Challenge({ heros = [] }, context) {
    const { player, world, push } = context;
    const own = of(player);
    const team = chosenBy(player, own, heros);
    if (own.clear || own.waitSelect.length || !team.length || team.length > sizes[modeOf(own.code)]!)
      throw new Refusal(Refused.condition);
    own.heros = [...heros];
    const stage = world.tables.t_hero_challenge_stage![own.code]!;
    const card = { playerId: 0, name: `第${stage.num}关守卫`, level: stage.num, avatar: 'head_015_1' };
    const record = fight(
      { card: player.card, heroes: team },
      { card, heroes: enemiesOf(own.code) },
      EBattleType.EBattleTypeHeroChallenge2,
    );
    remember(record);
    if (record.result === EBattleResult.EBattleResultWin) {
      record.clientReward = player.earn(JSON.parse(stage.rewards as string));
      own.clear = !world.tables.t_hero_challenge_stage![own.code + 1];
      if (!own.clear) own.creeps = creepsOf(++own.code);
      if (stage.num! % PACE === 0) own.waitSelect = offer(context);
    }
    push('battle.SBattleResultP', record);
    return { info: own };
  },
  SelectBuff({ index = 0 }, { player, world }) {
    const own = of(player);
    const buff = world.tables.t_hero_challenge_buff![own.waitSelect[index - 1] ?? 0];
    if (!buff) throw new Refusal(Refused.parameter);
    const gains: Record<string, number> = JSON.parse(own.buffs || '{}');
    gains[buff.attrType!] = (gains[buff.attrType!] ?? 0) + buff.value!;
    Object.assign(own, { buffs: JSON.stringify(gains), waitSelect: [] });
    return { info: own };
  },
};
