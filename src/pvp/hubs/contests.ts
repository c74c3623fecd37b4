/*
 * Describes each contest as plain data, with an optional `state` function that works out its
 * countdown or status when called. The state functions read the proxies at that moment, so nothing
 * here holds a time that could grow old.
 */
import { wallClock } from '../../data/calendar.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { NT } from '../../app/NT.ts';
import { PEAK_WAR_TYPE } from '../../data/display/screens.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { ShopType } from '../../data/enums/shop.ts';
import type { Entrance, EntranceState } from '../../ui/entrances/EntranceHub.ts';

const opens = (seconds: number): EntranceState => ({
  countdown: { label: '开启倒计时：', seconds },
  isShut: true,
});
const ends = (seconds: number): EntranceState => ({ countdown: { label: '结束倒计时：', seconds } });

function teamArenaState(): EntranceState {
  const { isOpen, remainingTime } = GameMVC.battleZoneArenaPy.getOpenInfo();
  // Where there is only one server, it never opens.
  if (!isOpen && !remainingTime) return { text: '未开启', isShut: true };
  // Closed with 2 seconds left gives a shut row that counts to the opening; open with 60 left
  // counts to the end.
  return (isOpen ? ends : opens)(remainingTime);
}

function rankedMatchState(): EntranceState {
  const info = GameMVC.worldKingPy?.getOpenInfo();
  // Without the proxy or its info, the row gets no countdown and isn't shut.
  if (!info) return {};
  const now = wallClock();
  // With a window from 160 to 400, a clock at 100 gives a shut row and 60 seconds; at exactly 160
  // it is open, with 240 left.
  return info.latestOpenDt > now ? opens(info.latestOpenDt - now) : ends(info.latestEndDt - now);
}

/** Where players compete, as rows of a hub. */
export const contests = {
  arena: {
    module: MODULE.Arena,
    banner: 'wfrk_img_rukou_jjc_png',
    text: '可获取竞技币、兑换道具和碎片',
    notice: NT.ARENA,
  },
  teamArena: {
    module: MODULE.TeamArena,
    banner: 'wfrk_img_rukou_zdjj_png',
    notice: NT.TEAM_ARENA_ENTRANCE,
    state: teamArenaState,
  },
  peakWar: {
    module: MODULE.PeakWar,
    banner: 'wfrk_img_rukou_dfjjc_png',
    text: '可获取主角和时装培养资源',
    notice: NT.PEAK_WAR,
    shopType: ShopType.ShopTypePeakWar,
    // An ended war is marked quiet but not shut.
    state: () =>
      GameMVC.peakWarPy?.curType === PEAK_WAR_TYPE.HIGH_END ? { text: '当前已结束', isQuiet: true } : {},
  },
  rankedMatch: {
    module: MODULE.WorldKing,
    banner: 'wfrk_img_rukou_pws_png',
    notice: NT.WORLD_KING,
    state: rankedMatchState,
  },
} satisfies Record<string, Entrance>;
