import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';

/** What a player wrote about a hero or a magical weapon. */
export interface Comment {
  code: number;
  /** The author. */
  id: number;
  name: string;
  head: string;
  content_id: string;
  content: string;
  /** Likes. */
  num: number;
  /** Who of this device's players likes it; empty: nobody yet. */
  tup_player: number | string | undefined;
  time: string;
  strTime: number;
  serverId: number;
}

/** What the comments are about. */
export interface Subject {
  code: number;
  /** Kind of thing, as the web API counts them. */
  moduleType: number;
  /** Told to who likes it twice. */
  likedText: string;
}

const LIKE = 2;
const FAVOURITES = 3;

const own = () => {
  const { loginPy, playerPy } = GameMVC;
  return { playerId: playerPy.playerInfoVO.playerId, server: loginPy.serverSelect };
};

/** Likes of the thing itself, and whether the player is among them; nothing without an answer. */
export const fetchStatus = ({ code }: Subject): Promise<{ num?: number; status?: number } | undefined> =>
  Utils.Http.toGet({ action: 'get_HeroStatus', code, player_id: own().playerId });

export function likeSubject({ code, moduleType }: Subject): Promise<unknown> {
  const { playerId, server } = own();
  return Utils.Http.toGet({
    action: 'set_HerothumbsUp',
    moduleType,
    code,
    player_id: playerId,
    server_id: server?.s_id,
    area: server?.area,
  });
}

/** Newest first; nothing without an answer. */
export async function fetchComments({ code }: Subject): Promise<Comment[] | undefined> {
  const answer = await Utils.Http.toGet<Record<string, any>>({
    action: 'get_PlayerTup_hero',
    code,
    player_id: own().playerId,
  });
  return (
    answer &&
    Object.entries(answer)
      .filter(([, entry]) => entry?.content && entry.player_id && entry.name)
      .map(([id, entry]): Comment => ({
        code,
        id: Number(entry.player_id),
        name: entry.name,
        head: entry.head,
        content_id: id,
        content: entry.content,
        num: Number(entry.num) || 0,
        tup_player: entry.tup_player,
        time: entry.createTime,
        strTime: Number(entry.strTime),
        serverId: entry.area,
      }))
      .sort((a, b) => b.strTime - a.strTime)
  );
}

/** The three most liked go to the front. */
export function favouritesFirst(comments: readonly Comment[]): Comment[] {
  const best = [...comments].sort((a, b) => b.num - a.num).slice(0, FAVOURITES);
  return [...best, ...comments.filter(comment => !best.includes(comment))];
}

/** True once the like has arrived. */
export async function likeComment(comment: Comment, { moduleType }: Subject): Promise<boolean> {
  if (comment.tup_player) {
    tell('只能对该条评论点赞一次！');
    return false;
  }
  const { playerId, server } = own();
  const { code, id, name, content, head, serverId } = comment;
  // Taken at the tap: another one must not count again.
  comment.tup_player = playerId;
  const answer = await Utils.Http.toGet({
    action: 'set_PlayerTup_hero',
    moduleType,
    code,
    player_id: id,
    name,
    content,
    head,
    type: LIKE,
    tup_player: playerId,
    server_id: server?.s_id,
    area: serverId,
    from_server_id: server?.area,
  });
  if (answer === undefined) comment.tup_player = undefined;
  else comment.num++;
  return answer !== undefined;
}
