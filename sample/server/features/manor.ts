/*
 * Serves the mines that teams of players settle in and fight over. Each world has one MineLand,
 * made on first use; handlers find a team or a mine in it, refuse what its state forbids, let the
 * land make the change and answer with fresh data. Players who entered the module are kept in
 * watchers, and a repeated task advances the land and pushes the whole picture to them. While
 * nobody watches, that task does nothing.
 */
import { clock } from '../../../src/engine/clock.ts';
import type { manor as wire } from '../../../src/gen/messages.ts';
import { manorConstants } from '../../tables/manor.ts';
import { online, type Context, type Handlers } from '../handlers.ts';
import { MineLand, type MinerTeam } from '../MineLand.ts';
import { Refusal, Refused, type Player, type World } from '../World.ts';
import { every } from '../life.ts';
import { inOrder, type Standing } from '../standings.ts';

/** How long the client shows a battle of a row. */
const SHOWN = 700;

/**
 * Weak keys let a land go together with its world, although the land was built from it.
 */
const lands = new WeakMap<World, MineLand>();
/** Ids of those who look at the land. */
const watchers = new Set<number>();

function landOf(world: World): MineLand {
  let land = lands.get(world);
  if (!land) lands.set(world, (land = new MineLand(world)));
  return land;
}

const everyone = (land: MineLand) => land.teams.map(team => land.teamInfo(team));
const allMines = (land: MineLand, { id }: Player) => land.mines.map(mine => land.mineInfo(mine, id));

/**
 * Reads the land at the moment of the call, so it has to come after the change that it shall show.
 */
function tell({ player, world, push }: Context): void {
  const land = landOf(world);
  push('manor.PlayerEntityListP', { playerEntityList: everyone(land), entityIndex: 0 });
  push('manor.ManorEntityListP', { manorEntityList: allMines(land, player) });
  push('manor.PlayerProxyInfoP', { playerProxyInfo: land.recordOf(player) });
}

// The land advances once, before the loop, so no watcher is told an older state than another. An
// id without a connection is dropped here, which covers players who went away without LeaveModule;
// a Set may lose entries while it is walked through.
every(3, world => {
  if (!watchers.size) return;
  landOf(world).advance();
  for (const id of watchers) {
    const context = online.get(id);
    if (context) tell(context);
    else watchers.delete(id);
  }
});

export const minerStanding = (world: World): Standing => inOrder(landOf(world).scores);

/** The player's team that a request is about, with heroes who can do something. */
function readyTeam({ player, world }: Context, entityIndex: number | undefined): MinerTeam {
  const team = landOf(world).teamOf(player.id, entityIndex);
  // Heroes alone are not enough: a beaten team without blood is refused too, until it has some
  // again, for example through PurchaseBlood.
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
    // An index of 0 or none leaves the choice of the led team as it was.
    if (entityIndex) land.led.set(player.id, entityIndex);
    const playerProxyInfo = land.recordOf(player);
    return isSelf ? { playerProxyInfo } : { playerEntityList: everyone(land) };
  },
  EnterIntoModule: (_body, { player }) => void watchers.add(player.id),
  LeaveModule: (_body, { player }) => void watchers.delete(player.id),
  Walk({ info: { x = 0, y = 0 } = {}, entityIndex }, context) {
    const land = landOf(context.world);
    const team = readyTeam(context, entityIndex);
    // A team in a mine has to leave it before it can walk.
    if (team.mine) throw new Refusal(Refused.condition);
    Object.assign(team, { at: { x, y }, status: 0 });
    return { playerEntityList: everyone(land), playerProxyInfo: land.recordOf(context.player) };
  },
  /** Without an opponent it takes a free place. */
  Capture({ manorId, tPlayerId, entityIndex, tEntityIndex }, context) {
    const land = landOf(context.world);
    const mine = land.mineOf(manorId);
    const team = readyTeam(context, entityIndex);
    // Steps are counted along both axes: for a mine at (4, 5) a team at (4, 6) is near enough, one
    // at (5, 6) is 2 away and refused.
    if (Math.abs(mine.at.x - team.at.x) + Math.abs(mine.at.y - team.at.y) > 1)
      throw new Refusal(Refused.condition);
    if (!tPlayerId) {
      // A team sits in one mine at a time. For a fight this is not asked, so a team with a mine
      // may still challenge a neighbour.
      if (team.mine) throw new Refusal(Refused.condition);
      return land.settle(team, mine);
    }
    const rival = land.teamOf(tPlayerId, tEntityIndex);
    // The rival must be in this very mine, as it may have left since the client last saw it. Guild
    // mates are spared; asking for rival.guild first keeps two teams without a guild from passing
    // as mates.
    if (rival.mine !== mine || (rival.guild && rival.guild === team.guild))
      throw new Refusal(Refused.condition);
    const battles = land.challenge(team, rival);
    // The battles are already decided when challenge returns; a timer callback sends their
    // records, not the handler itself.
    clock.setTimeout(() => {
      for (const info of battles) context.push('manor.BattleRecordEntityInfoP', { info });
    });
    // The new state waits until the battles have been shown: three of them give a delay of 3 * 700
    // = 2100.
    clock.setTimeout(() => tell(context), battles.length * SHOWN);
  },
  LeaveManor({ entityIndex }, { player, world }) {
    const land = landOf(world);
    // Uses teamOf and not readyTeam, so a team without blood can leave too.
    land.leave(land.teamOf(player.id, entityIndex));
    return { playerEntityList: everyone(land) };
  },
  AccountRewards({ entityIndex }, { player, world }) {
    const land = landOf(world);
    const team = land.teamOf(player.id, entityIndex);
    // Claimed first, so that teamInfo below describes the team after the claim.
    const clientReward = player.earn(land.claim(team));
    return { clientReward, playerEntityInfo: land.teamInfo(team) };
  },
  PurchaseBlood({ entityIndex }, { player, world }) {
    const land = landOf(world);
    const team = land.teamOf(player.id, entityIndex);
    if (!team.risesFrom) throw new Refusal(Refused.condition);
    // Paid before the team is touched: if spend throws, the team stays as it was.
    const clientCost = player.spend(manorConstants.ManorResurgenceCosts as [number, number, number][]);
    // Clearing risesFrom also keeps the same defeat from being bought off twice.
    Object.assign(team, { blood: manorConstants.ManorInitBlood, risesFrom: 0 });
    return { clientCost, playerEntityInfo: land.teamInfo(team) };
  },
  GetManorDetailInfo({ manorId }, { player, world }) {
    const land = landOf(world);
    return { info: land.mineInfo(land.mineOf(manorId), player.id) };
  },
  GetBattleRecordInfo(_body, { player, world }) {
    // A battle concerns the player on either side, attacking or defending; a side without baseInfo
    // matches nobody.
    const battleRecordEntityList = landOf(world).records.filter(({ attackEntity, defenceEntity }) =>
      [attackEntity, defenceEntity].some(side => side?.baseInfo?.playerId === player.id),
    );
    return { battleRecordEntityList };
  },
  AutoCapture({ entityIndex, autoCaptureInfo = {} }, { player, world }) {
    const land = landOf(world);
    // Replaces the earlier settings as a whole; a request without autoCaptureInfo leaves an empty
    // object.
    land.teamOf(player.id, entityIndex).help = autoCaptureInfo as wire.AutoCaptureInfo;
    return { playerProxyInfo: land.recordOf(player) };
  },
};

/** Another line-up is seen at once. */
export function tellMiners(context: Context): void {
  const land = landOf(context.world);
  context.push('manor.PlayerProxyInfoP', { playerProxyInfo: land.recordOf(context.player) });
}
