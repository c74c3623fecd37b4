import { BasePanel } from '../../app/BaseFull.ts';
import { facade, showing } from '../../app/AppFacade.ts';
import { MovieClipTools } from '../../app/effects.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { ask } from '../../app/messages.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { MathUtils } from '../../app/numbers.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { SWITCH } from '../../data/enums/SWITCH.ts';
import type { Group } from '../../engine/display/Group.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import type { ItemParams } from '../../ui/items/BaseItem.ts';
import { TeamSlot } from '../../ui/teams/TeamSlot.ts';
import { vipBadge } from './badge.ts';
import { UpdateLogPanel } from './UpdateLogPanel.ts';

const teamModules = [MODULE.Team, MODULE.Team2, MODULE.Team3, MODULE.Team4, MODULE.Team5, MODULE.Team6];

/** Who the player is, as others see them, and the way to names, pictures and settings. */
export class PlayerInfoPanel extends skinned('PlayerInfoSkin', BasePanel) {
  #badge = '';

  protected override childrenCreated(): void {
    const { playerPy, heroPy } = GameMVC;
    this.btn_avatar.enabled = heroPy.HeroHistoryListlength > 0;
    this.btn_avatar.onTap(showing('PlayerMediator', 'MODIFY_AVATAR'));
    this.btn_setting.onTap(showing('PlayerMediator', 'SYSTEM_SETTING'));
    this.btn_server.onTap(showing('PlayerMediator', 'SERVER_LIST'));
    this.btn_name.onTap(showing('PlayerMediator', 'ROLE_NAME'));
    this.btn_vip.onTap(() => MainJumpConfig.jumpTo(MODULE.VIP));
    this.btn_log.onTap(() => PopUpManager.addPopUp({ obj: new UpdateLogPanel() }));
    if (Utils.SDKMgr.getPerformConfig(SWITCH.HideSysSetting)) this.btn_setting.removeSelf();
    if (!playerPy.getCanShowUpdateLog()) this.btn_log.removeSelf();
    void playerPy.GetPlayerInfo();
    void this.#showPet();
  }

  override updateView(): void {
    super.updateView();
    const { playerPy, guildPy } = GameMVC;
    const player = playerPy.playerInfoVO;
    const { vipLevel } = player.playerVip;
    this.cu_ph.updateData({ vo: player, ignoreLevel: true, effect: true });
    this.lb_name.text = player.name;
    this.lb_id.text = `ID：${player.playerId}`;
    this.lb_guild.text = `公会：${(guildPy.isInGuild() && guildPy.guildDetail?.name) || '未加入公会'}`;
    this.lb_level.text = `${player.level}级`;
    this.#showTeam();
    this.lb_fightCap.text = MathUtils.formatNumStyle2(player.fightCap);
    this.btn_vip.label = String(vipLevel);
    const needed = Config.playerLevelUpgrade()[player.level]?.exp ?? 0;
    Object.assign(this.pb_exp, { slideDuration: 0, maximum: needed, value: player.exp });
    const effectName = vipBadge(vipLevel);
    if (effectName === this.#badge) return;
    this.#badge = effectName;
    this.gp_effect.removeAll();
    if (effectName) MovieClipTools.play({ effectName, parent: this.gp_effect, loop: true }).catch(() => {});
  }

  #showTeam(): void {
    this.gp_team.removeAll();
    teamModules.forEach((module, index) => {
      const hero = GameMVC.heroPy.heroAt(index + 1);
      const avatar = hero?.dermaCode ? Config.getHeroDermaConfig()[hero.dermaCode]?.avatar : undefined;
      const item = hero && {
        type: EEntityType.EEntityTypeHero,
        uuid: hero.uuid,
        avatar,
        effect: Boolean(avatar),
      };
      this.#addSlot(this.gp_team, item, module, () => facade().showSubView('HeroMediator', 'SELECT'));
    });
  }

  async #showPet(): Promise<void> {
    const { playerId } = GameMVC.playerPy.playerInfoVO;
    const reply = await ask('playerInfo', 'GetPublicPlayer', { playerId });
    if (!reply || !this.stage) return;
    const pet = reply.publicPlayer?.petList?.[0];
    const item = pet && { type: EEntityType.EEntityTypePet, uuid: pet.uuid, code: pet.code, vo: pet };
    this.#addSlot(this.gp_pet, item, MODULE.Pet, () => {
      this.hide();
      MainJumpConfig.jumpTo(MODULE.Pet);
    });
  }

  #addSlot(group: Group, item: ItemParams | undefined, module: number, choose: () => void): void {
    const unlock = Utils.UnlockMgr.checkPass(module, false);
    const tapped = () => {
      if (item) facade().updateView('HeroMediator', 'MAIN', { upstarData: {}, uuid: item.uuid });
      else if (unlock.allow) choose();
      else tell(unlock.ext?.tips);
    };
    group.add(new TeamSlot(item, unlock, tapped));
  }
}
