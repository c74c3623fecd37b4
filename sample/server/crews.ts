import { clock } from '../../src/engine/clock.ts';
import type { gameDef } from '../../src/gen/messages.ts';
import { now } from './days.ts';
import type { Context } from './handlers.ts';
import { everybody } from './neighbours.ts';
import { Refusal, Refused, type World } from './World.ts';

// Teams that people form for an expedition or for the arena.

/** How long somebody of the town thinks about it, in ms. */
const [TO_ACCEPT, TO_COME, TO_APPLY] = [1500, 3000, 4000];

export interface Crew {
  readonly id: number;
  readonly name: string;
  leader: number;
  /** Ids in the order in which they fight. */
  members: number[];
  /** Whoever waits for the leader's word, and since when. */
  readonly applicants: Map<number, number>;
  /** The section of the expedition that it goes for. */
  sectionId: number;
}

interface Mode {
  module: number;
  size: number;
  firstId: number;
  /** What became of the team, or that there is none any more. */
  tell(world: World, playerId: number): void;
  tellLeader(leader: number, record: { member: gameDef.TeamMember; dt: number }): void;
}

const modes = new Map<number, Crews>();

/** By module: takes in somebody of the town who was invited to a team or a room. */
export const hosts = new Map<number, (world: World, id: number, guest: number) => void>();

/** With whom somebody is on the way in a mode. */
export const crewIn = (module: number, playerId: number): Crew | undefined => modes.get(module)?.of(playerId);

/** All teams of one mode. */
export class Crews {
  readonly all = new Set<Crew>();
  #last: number;

  constructor(private readonly mode: Mode) {
    this.#last = mode.firstId;
    modes.set(mode.module, this);
    hosts.set(mode.module, (world, id, guest) => {
      const crew = this.open.find(one => one.id === id);
      if (crew && !this.of(guest)) this.admit(world, crew, guest);
    });
  }

  of(playerId: number): Crew | undefined {
    return [...this.all].find(({ members }) => members.includes(playerId));
  }

  /** With a place left. */
  get open(): Crew[] {
    return [...this.all].filter(({ members }) => members.length < this.mode.size);
  }

  found(name: string, members: number[], sectionId = 1): Crew {
    for (const { applicants } of this.all) for (const id of members) applicants.delete(id);
    const crew = {
      id: this.#last++,
      name,
      leader: members[0]!,
      members,
      applicants: new Map<number, number>(),
      sectionId,
    };
    this.all.add(crew);
    return crew;
  }

  tellOne(world: World, playerId: number): void {
    this.mode.tell(world, playerId);
  }

  tell(world: World, crew: Crew, but?: number): void {
    for (const id of crew.members) if (id !== but) this.mode.tell(world, id);
  }

  admit(world: World, crew: Crew, playerId: number): void {
    if (this.of(playerId) || !this.all.has(crew)) throw new Refusal(Refused.condition);
    if (crew.members.length >= this.mode.size) throw new Refusal(Refused.full);
    for (const { applicants } of this.all) applicants.delete(playerId);
    crew.members.push(playerId);
    this.tell(world, crew);
  }

  /** The next player takes the leader's place; without any the team is no more. */
  dismiss(world: World, crew: Crew, playerId: number): void {
    crew.members = crew.members.filter(id => id !== playerId);
    if (crew.leader === playerId) crew.leader = crew.members.find(id => world.playerWith(id)) ?? 0;
    if (!crew.leader) this.all.delete(crew);
    this.tell(world, crew);
  }

  /** Players decide for themselves whom they take along, people of the town take everybody. */
  apply({ world, player }: Context, id: number | undefined, isInvited = false): void {
    const crew = [...this.all].find(one => one.id === id);
    if (!crew || this.of(player.id)) throw new Refusal(Refused.condition);
    if (isInvited) return this.admit(world, crew, player.id);
    if (world.playerWith(crew.leader)) return this.#ask(world, crew, player.id);
    clock.setTimeout(() => {
      if (!this.of(player.id) && this.open.includes(crew)) this.admit(world, crew, player.id);
    }, TO_ACCEPT);
  }

  /** Some people of the town would like to come along. */
  attract(world: World, crew: Crew): void {
    everybody.slice(10, 13).forEach(({ playerId }, index) =>
      clock.setTimeout(
        () => {
          if (!this.of(playerId!) && this.open.includes(crew)) this.#ask(world, crew, playerId!);
        },
        TO_APPLY * (index + 1),
      ),
    );
  }

  /** What only the leader may do. */
  ledBy({ id }: { id: number }): Crew {
    const crew = this.of(id);
    if (crew?.leader !== id) throw new Refusal(Refused.position);
    return crew;
  }

  #ask(world: World, crew: Crew, playerId: number): void {
    const dt = now();
    crew.applicants.set(playerId, dt);
    this.mode.tellLeader(crew.leader, { member: { baseInfo: world.cardOf(playerId)! }, dt });
  }
}

export const messageOf = (world: World, { id, name, leader, members }: Crew): gameDef.Team =>
  ({
    id,
    name,
    leader,
    serverId: 1,
    serverName: '',
    members: members.map(member => ({ baseInfo: world.cardOf(member)! })),
  }) as gameDef.Team;

/** [jump, text, team or room, module] */
const INVITES = 1;

/** A private message may invite somebody of the town, who comes after a while. */
export function acceptInvitation(world: World, guest: number, params: string): void {
  const links = params ? (JSON.parse(params) as unknown[][]) : [];
  const [, , id, module] = links.find(([jump]) => jump === INVITES) ?? [];
  const receive = hosts.get(Number(module));
  if (receive) clock.setTimeout(() => receive(world, Number(id), guest), TO_COME);
}

/** The requests by which players form teams are the same in all modes; they differ in what they tell of a team. */
export const crewHandlers = <Team>(crews: Crews, show: (world: World, crew: Crew) => Team) => {
  const applicantsOf = (world: World, crew: Crew | undefined) =>
    [...(crew?.applicants ?? [])].map(([id, dt]) => ({ member: { baseInfo: world.cardOf(id)! }, dt }));
  const shown = (world: World, crew: Crew) => ({
    team: show(world, crew),
    records: applicantsOf(world, crew),
  });
  const openTo = (world: World) => crews.open.map(crew => show(world, crew));
  return {
    GetTeamList: (_body: object, { world }: Context) => ({ teams: openTo(world) }),
    SearchTeam: ({ id }: { id?: number }, { world }: Context) => ({
      teams: [...crews.all].filter(crew => crew.id === id).map(crew => show(world, crew)),
    }),
    CreateTeam({ name = '', sectionId }: { name?: string; sectionId?: number }, { world, player }: Context) {
      if (crews.of(player.id)) throw new Refusal(Refused.condition);
      const crew = crews.found(name, [player.id], sectionId);
      crews.attract(world, crew);
      return { team: show(world, crew) };
    },
    ApplyTeam: ({ id, isInvite }: { id?: number; isInvite?: boolean }, context: Context) =>
      crews.apply(context, id, isInvite),
    QuitTeam(_body: object, { world, player }: Context) {
      const crew = crews.of(player.id);
      if (crew) crews.dismiss(world, crew, player.id);
      return { teams: openTo(world) };
    },
    TickMember({ playerId = 0 }: { playerId?: number }, { world, player }: Context) {
      const crew = crews.ledBy(player);
      crews.dismiss(world, crew, playerId);
      crews.tellOne(world, playerId);
      return { team: show(world, crew) };
    },
    ChangeFormation({ playerIds = [] }: { playerIds?: readonly number[] }, { world, player }: Context) {
      const crew = crews.ledBy(player);
      crew.members.sort((a, b) => playerIds.indexOf(a) - playerIds.indexOf(b));
      crews.tell(world, crew, player.id);
      return { team: show(world, crew) };
    },
    TransferLeader({ playerId = 0 }: { playerId?: number }, { world, player }: Context) {
      const crew = crews.ledBy(player);
      if (!crew.members.includes(playerId)) throw new Refusal(Refused.parameter);
      crew.leader = playerId;
      crews.tell(world, crew, player.id);
      return { team: show(world, crew) };
    },
    GetApplyRecord: (_body: object, { world, player }: Context) => ({
      records: applicantsOf(world, crews.of(player.id)),
    }),
    AgreeMember({ playerId = 0 }: { playerId?: number }, { world, player }: Context) {
      const crew = crews.ledBy(player);
      if (!crew.applicants.has(playerId)) throw new Refusal(Refused.parameter);
      crews.admit(world, crew, playerId);
      return shown(world, crew);
    },
    RefuseMember({ playerId = 0 }: { playerId?: number }, { world, player }: Context) {
      const crew = crews.ledBy(player);
      if (playerId) crew.applicants.delete(playerId);
      else crew.applicants.clear();
      return shown(world, crew);
    },
  };
};
