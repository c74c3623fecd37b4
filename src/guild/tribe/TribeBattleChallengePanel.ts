import { facade } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { serverTime } from '../../data/calendar.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { constant } from '../../data/Config.ts';
import type { TBGuildEntityVO, TBPlayerEntityVO } from '../../data/vo/contests.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { colors } from '../../data/display/colors.ts';
import { isRich } from './TribeCamp.ts';

/** Seconds by which the server's clock may be behind. */
const MARGIN = 5;

/** Seconds for which somebody who was just looted is left alone. */
function protectionOf({ lastBeLootedDt }: TBPlayerEntityVO): number {
  const since = serverTime() - lastBeLootedDt;
  return (constant('TribeBattleForbidLootCycle') ?? 0) + MARGIN - since;
}

function challenge(guildId: number, rival: TBPlayerEntityVO): void {
  const { tribeBattlePy } = GameMVC;
  if (tribeBattlePy.battleInfo.playerInfo.challengeTimes <= 0) return tell('挑战次数不足');
  const wait = protectionOf(rival);
  if (wait > 0) return tell(`该玩家刚被掠夺过，请等待${wait}秒`);
  tribeBattlePy.Challenge(guildId, rival.baseInfo.playerId ?? 0, () =>
    facade().showSubView('TribeBattleMed', 'CHALLENGE', { guildId }),
  );
}

interface Member {
  guildId: number;
  vo: TBPlayerEntityVO;
}

class TribeBattleChallengePanel_MemberItem extends skinned(
  'TribeBattleChallengePanel_MemberItem',
  ItemRenderer,
)<Member> {
  protected override childrenCreated(): void {
    this.btn_challenge.onTap(() => challenge(this.data.guildId, this.data.vo));
    this.head.addTapEvent(() =>
      facade().showSubView('FriendMediator', 'INFO', { playerId: this.data.vo.baseInfo.playerId }),
    );
  }

  protected override dataChanged(): void {
    const { baseInfo, goods, lootGoods } = this.data.vo;
    this.head.updateData({ vo: baseInfo });
    this.lb_name.text = baseInfo.name;
    this.item_fightCap.update(baseInfo.fightCap);
    this.lb_goods.text = goods;
    this.blb_loot.text = String(lootGoods);
    this.blb_loot.textColor = isRich(lootGoods) ? colors.danger : colors.text;
  }
}

interface Params {
  guildId?: number;
}

const guildOf = ({ guildId }: Params): TBGuildEntityVO | undefined =>
  GameMVC.tribeBattlePy.battleInfo.guildList.find(({ baseInfo }) => baseInfo.id === guildId);

/** The members of a guild, the richest prey first. */
export class TribeBattleChallengePanel extends skinned('TribeBattleChallengeSkin', BasePanel)<Params> {
  /** It may have left the list of those on offer by now. */
  #guild!: TBGuildEntityVO;

  override perShow(params: Params): boolean {
    return Boolean(guildOf(params));
  }
  override updateView(params: Params): void {
    super.updateView();
    this.#guild = guildOf(params) ?? this.#guild;
    const { baseInfo, players } = this.#guild;
    const { id: guildId = 0, serverId = 0, name = '' } = baseInfo;
    this.frame.title = `S${serverId}·${name}`;
    this.list_members.show(
      TribeBattleChallengePanel_MemberItem,
      [...players].sort((a, b) => b.lootGoods - a.lootGoods).map((vo): Member => ({ guildId, vo })),
    );
    this.gp_empty.visible = !players.length;
  }
}
