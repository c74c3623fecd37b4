import type { gameDef, manor as wire } from '../../../src/gen/messages.ts';
import { manorConstants } from '../../tables/manor.ts';
import { guilds } from '../guilds.ts';
import type { Context, Handlers } from '../handlers.ts';
import { MineLand, type MinerTeam } from '../MineLand.ts';
import { Refusal, Refused, type Player, type World } from '../World.ts';

const PULSE = 3000;
/** How long the client shows a battle of a row. */
const SHOWN = 700;

const lands = new WeakMap<World, MineLand>();
/** Who looks at the land, by the connection that they came with last. */
const watchers = new Map<Player, Context>();

function landOf(world: World): MineLand {
  let land = lands.get(world);
  if (!land) lands.set(world, (land = new MineLand(world)));
  return land;
}

const everyone = (land: MineLand) => land.teams.map(team => land.teamInfo(team));
const allMines = (land: MineLand, { id }: Player) => land.mines.map(mine => land.mineInfo(mine, id));

function tell({ player, world, push }: Context): void {
  const land = landOf(world);
  push('manor.PlayerEntityListP', { playerEntityList: everyone(land), entityIndex: 0 });
  push('manor.ManorEntityListP', { manorEntityList: allMines(land, player) });
  push('manor.PlayerProxyInfoP', { playerProxyInfo: land.recordOf(player) });
}

setInterval(() => {
  for (const world of new Set([...watchers.values()].map(context => context.world))) landOf(world).advance();
  for (const context of watchers.values()) tell(context);
}, PULSE).unref();

const ranked = (rows: readonly Partial<gameDef.CommonRankItem>[]): gameDef.CommonRankItem[] =>
  rows
    .filter(({ key }) => key)
    .sort((a, b) => b.key! - a.key!)
    .map((row, index) => ({ ...row, rank: index + 1 }) as gameDef.CommonRankItem);

export const minerRanks = (world: World): gameDef.CommonRankItem[] =>
  ranked([...landOf(world).scores].map(([id, key]) => ({ key, playerBaseInfo: world.cardOf(id)! })));

export function minerGuildRanks(world: World): gameDef.CommonRankItem[] {
  const { scores } = landOf(world);
  return ranked(
    guilds.map(({ id, name, avatar, level, members }) => ({
      key: [...members.keys()].reduce((sum, member) => sum + (scores.get(member) ?? 0), 0),
      guildBaseInfo: { id, name, avatar, level } as gameDef.GuildBaseInfo,
    })),
  );
}

/** The player's team that a request is about, with heroes who can do something. */
function readyTeam({ player, world }: Context, entityIndex: number | undefined): MinerTeam {
  const team = landOf(world).teamOf(player.id, entityIndex);
  if (!team.heroes().length || !team.blood) throw new Refusal(Refused.condition);
  return team;
}

export const manor: Handlers<'manor'> = {
  GetManorInfo: (_body, { player, world }) => ({
    manorEntityList: allMines(landOf(world), player),
    playerProxyInfo: landOf(world).recordOf(player),
  }),
  GetPlayerManorInfo({ isSelf, entityIndex }, { player, world }) {
    const land = landOf(world);
    if (entityIndex) land.led.set(player.id, entityIndex);
    const playerProxyInfo = land.recordOf(player);
    return isSelf ? { playerProxyInfo } : { playerEntityList: everyone(land) };
  },
  EnterIntoModule: (_body, context) => void watchers.set(context.player, context),
  LeaveModule: (_body, { player }) => void watchers.delete(player),
  Walk({ info: { x = 0, y = 0 } = {}, entityIndex }, context) {
    const land = landOf(context.world);
    const team = readyTeam(context, entityIndex);
    if (team.mine) throw new Refusal(Refused.condition);
    Object.assign(team, { at: { x, y }, status: 0 });
    return { playerEntityList: everyone(land), playerProxyInfo: land.recordOf(context.player) };
  },
  /** Without an opponent it takes a free place. */
  Capture({ manorId, tPlayerId, entityIndex, tEntityIndex }, context) {
    const land = landOf(context.world);
    const mine = land.mineOf(manorId);
    const team = readyTeam(context, entityIndex);
    if (Math.abs(mine.at.x - team.at.x) + Math.abs(mine.at.y - team.at.y) > 1)
      throw new Refusal(Refused.condition);
    if (!tPlayerId) {
      if (team.mine) throw new Refusal(Refused.condition);
      return land.settle(team, mine);
    }
    const rival = land.teamOf(tPlayerId, tEntityIndex);
    if (rival.mine !== mine || (rival.guild && rival.guild === team.guild))
      throw new Refusal(Refused.condition);
    const battles = land.challenge(team, rival);
    setTimeout(() => {
      for (const info of battles) context.push('manor.BattleRecordEntityInfoP', { info });
    });
    setTimeout(() => tell(context), battles.length * SHOWN);
  },
  LeaveManor({ entityIndex }, { player, world }) {
    const land = landOf(world);
    land.leave(land.teamOf(player.id, entityIndex));
    return { playerEntityList: everyone(land) };
  },
  AccountRewards({ entityIndex }, { player, world }) {
    const land = landOf(world);
    const team = land.teamOf(player.id, entityIndex);
    const clientReward = player.earn(land.claim(team));
    return { clientReward, playerEntityInfo: land.teamInfo(team) };
  },
  PurchaseBlood({ entityIndex }, { player, world }) {
    const land = landOf(world);
    const team = land.teamOf(player.id, entityIndex);
    if (!team.risesFrom) throw new Refusal(Refused.condition);
    const clientCost = player.spend(manorConstants.ManorResurgenceCosts as [number, number, number][]);
    Object.assign(team, { blood: manorConstants.ManorInitBlood, risesFrom: 0 });
    return { clientCost, playerEntityInfo: land.teamInfo(team) };
  },
  GetManorDetailInfo({ manorId }, { player, world }) {
    const land = landOf(world);
    return { info: land.mineInfo(land.mineOf(manorId), player.id) };
  },
  GetBattleRecordInfo(_body, { player, world }) {
    const battleRecordEntityList = landOf(world).records.filter(({ attackEntity, defenceEntity }) =>
      [attackEntity, defenceEntity].some(side => side?.baseInfo?.playerId === player.id),
    );
    return { battleRecordEntityList };
  },
  AutoCapture({ entityIndex, autoCaptureInfo = {} }, { player, world }) {
    const land = landOf(world);
    land.teamOf(player.id, entityIndex).help = autoCaptureInfo as wire.AutoCaptureInfo;
    return { playerProxyInfo: land.recordOf(player) };
  },
};

/** Another line-up is seen at once. */
export function tellMiners(context: Context): void {
  const land = landOf(context.world);
  context.push('manor.PlayerProxyInfoP', { playerProxyInfo: land.recordOf(context.player) });
}
