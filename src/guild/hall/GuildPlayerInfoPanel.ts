/*
 * Shows another member's team and power, and the tools that the player's own position allows. The
 * caller hands over the member's public data and position; the player's position is read from the
 * player's proxy. Operations close the panel without waiting for the answer, and the grave ones
 * ask for confirmation first.
 */
import { BasePanel } from '../../app/BaseFull.ts';
import { confirm } from '../../app/confirm.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { EGuildOperationType as Operation, EGuildPositionType as Position } from '../../data/enums/guild.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import type { TextRun } from '../../engine/text/Label.ts';
import type { playerInfo } from '../../gen/messages.ts';
import { colors } from '../../data/display/colors.ts';
import { BaseItemFactory } from '../../ui/items/BaseItem.ts';

/**
 * With three heroes the icons stand at 0, 80 and 160, and the pet at 3 * 80 + 15 = 255.
 */
const CELL = { scale: 0.65, pitch: 80, petGap: 15 };

/** Another member, and what the player may do about them. */
export class GuildPlayerInfoPanel extends skinned('GuildPlayerInfoPanelSkin', BasePanel) {
  constructor(
    private readonly player: playerInfo.PublicPlayerInfo,
    private readonly position: number,
  ) {
    super();
  }

  protected override childrenCreated(): void {
    // Absent base data leaves an id of 0 and an empty name, so the panel can still be drawn.
    const { playerId = 0, name = '', fightCap, guild } = this.player.baseInfo ?? {};
    this.head.updateData({ vo: this.player.baseInfo });
    this.lb_name.text = name;
    this.lb_id.text = `ID ${playerId}`;
    this.lb_guild.text = `公会：${guild?.name || '无'}`;
    this.power.update(fightCap);
    this.#showTeam();
    this.#offerTools(playerId, name);
  }

  #offerTools(playerId: number, name: string): void {
    // The player's own position decides which tools show; the member's position only decides what
    // the vice button does.
    const own = GameMVC.playerPy.playerGuildVO.position;
    const isPresident = own === Position.EGuildPositionTypePresident;
    const isVice = this.position === Position.EGuildPositionTypeVicePresident;
    this.btn_vice.isPresent = this.btn_transfer.isPresent = isPresident;
    // A vice president may expel, but may neither appoint nor hand over the guild.
    this.btn_kick.isPresent = isPresident || own === Position.EGuildPositionTypeVicePresident;
    this.btn_vice.label = isVice ? '解除副会' : '任命副会';
    // The members' list that follows each of these refreshes the hall.
    const operate = (type: Operation) => () => {
      // Not awaited, so the panel is gone before the answer arrives.
      void GameMVC.guildPy.operationReq(type, playerId);
      this.hide();
    };
    // The operation runs, and the panel hides, only once the player has confirmed.
    const ask = (tips: readonly TextRun[], type: Operation) => () => confirm(tips, () => operate(type)());
    const who: TextRun = { text: ` ${name} `, style: { textColor: colors.danger } };
    // Label and operation both follow isVice: a vice president is relieved, anybody else is
    // appointed.
    this.btn_vice.onTap(operate(isVice ? Operation.RelieveVice : Operation.AppointVice));
    this.btn_kick.onTap(
      ask([{ text: '确认将' }, who, { text: '踢出公会吗\n（被踢出公会玩家保留贡献）' }], Operation.TickOut),
    );
    this.btn_transfer.onTap(
      ask(
        [{ text: '确认将公会转让给' }, who, { text: '吗\n（转让后会长自动降职为副会长）' }],
        Operation.Transfer,
      ),
    );
    this.btn_add.onTap(() => GameMVC.friendPy.addFriend({ friendId: playerId }));
  }

  #showTeam(): void {
    const { heroList = [], petList = [] } = this.player;
    const heroes = heroList.map(vo => ({ type: EEntityType.EEntityTypeHero, vo }));
    // At most one pet is shown, however many the list holds.
    const pets = petList.slice(0, 1).map(vo => ({ type: EEntityType.EEntityTypePet, vo }));
    [...heroes, ...pets].forEach((item, index) => {
      const icon = this.gp_heroes.add(BaseItemFactory.create(item));
      icon.scaleX = icon.scaleY = CELL.scale;
      icon.x = index * CELL.pitch + (index < heroes.length ? 0 : CELL.petGap);
      // Taps on an icon are left to what lies around it.
      icon.touchEnabled = false;
    });
  }
}
