import type { TeamMemberVO } from '../../data/vo/teams.ts';
import type { PlayerNpc } from './PlayerNpc.ts';
import type { Tile } from './terrain.ts';

/** Team mates who walk behind the player, each in the steps of the one before. */
export class Followers {
  #avatars: { id: number | undefined; npc: PlayerNpc }[] = [];

  /** Makes an avatar beside the tile of the one before it. */
  constructor(private readonly make: (look: TeamMemberVO['baseInfo'], before: Tile) => PlayerNpc) {}

  update(members: readonly TeamMemberVO[], leader: Tile): void {
    const before = this.#avatars;
    let last = leader;
    this.#avatars = members.map(({ baseInfo }) => {
      const { playerId: id } = baseInfo;
      const held = before.find(avatar => avatar.id === id);
      held?.npc.updateNPCOutLook(baseInfo);
      const avatar = held ?? { id, npc: this.make(baseInfo, last) };
      last = avatar.npc.tile;
      return avatar;
    });
    for (const avatar of before) if (!this.#avatars.includes(avatar)) avatar.npc.removeSelf();
  }

  /** The player has left a tile. */
  follow(left: Tile): void {
    for (const { npc } of this.#avatars) {
      const { tile } = npc;
      npc.walkByPath([left]);
      left = tile;
    }
  }
}
