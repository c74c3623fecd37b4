import { facade, showIn } from '../../app/AppFacade.ts';
import { BaseFull } from '../../app/BaseFull.ts';
import { GameMVC, type PanelParams } from '../../app/GameMVC.ts';
import { GameRootLayer } from '../../app/GameRootLayer.ts';
import { NT } from '../../app/NT.ts';
import { oneAtATime } from '../../app/oneAtATime.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { ResourceUtils } from '../../app/ResourceUtils.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { Config, constant } from '../../data/Config.ts';
import { EEntityType, EPropType } from '../../data/enums/economy.ts';
import { TopFarmWork } from '../../data/enums/guild.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { ShopType } from '../../data/enums/shop.ts';
import { classByName } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Tween } from '../../engine/tween.ts';
import { Component } from '../../engine/ui/Component.ts';
import { cropOf, showSpecialEvent } from './crops.ts';
import { GuildFarmItem } from './GuildFarmItem.ts';
import { GuildFarmLeftTipItem, type OwnPlot } from './GuildFarmLeftTipItem.ts';
import { STAGE } from './GuildFarmPy.ts';
import { places } from './plots.ts';

const PLANT = 'common_nc_chanzi';
const workEffects: Record<number, string> = {
  [TopFarmWork.Worm]: 'common_nc_chuchong',
  [TopFarmWork.Water]: 'common_nc_shuihu',
  [TopFarmWork.Fat]: 'common_nc_huafei',
};

const show = showIn('GuildFarmMediator');

/** Locked plots that say which level opens them. */
const ANNOUNCED = 3;
const FLIGHT = 1000;
const FOLDING = 500;
const CLOUD = 60_000;
/** Seconds for which an owner's card is good. */
const CARD_AGE = 300;

class GuildFarmFlyingCrop extends skinned('GuildFarmFlyingCrop', Component) {
  constructor(icon: string | undefined, num: number) {
    super();
    this.createParts();
    this.img_icon.source = ResourceUtils.png(icon);
    this.blb_num.text = String(num);
  }
}

/** The field: everybody's crops, the player's own ones in a list, and the buildings around. */
export class GuildFarmMainView extends skinned('GuildFarmMainView', BaseFull) {
  readonly #plots = places.map((_place, index) => new GuildFarmItem(index + 1));
  /** Whose owner is shown. */
  #chosen: GuildFarmItem | undefined;
  /** A slow answer holds up its own plot only. */
  readonly #tend = new Map(
    this.#plots.map(plot => [plot, oneAtATime((fromList: boolean) => this.#work(plot, fromList))]),
  );

  protected override childrenCreated(): void {
    this.btn_help.onTap(() => GameMVC.commonMed.showHelpDialog(MODULE.TopFarm));
    this.btn_center.onTap(() => this.#openPanel(params => show('CENTER', params)));
    this.btn_market.onTap(() => this.#openPanel(params => show('MARKET', params)));
    this.btn_storehouse.onTap(() => this.#openPanel(params => show('STORE_HOUSE', params)));
    this.btn_institute.onTap(() => this.#openPanel(params => show('INSTITUTE', params)));
    this.btn_collect.onTap(() =>
      this.#openPanel(params => facade().showSubView('GuildCollectMediator', 'MAIN', params)),
    );
    this.btn_collect.showNotice(NT.GUILD_COLLECT, this);
    this.btn_shop.onTap(() => this.#openShop());
    this.img_field.onTap(() => void this.#showOwner());
    this.head.addTapEvent(() => this.#openCard());
    this.btn_fold.onTap(() => this.#fold(true));
    this.btn_unfold.onTap(() => this.#fold(false));
    this.hero.update({ code: 41_050_050, isStatic: true });
    // A cloud passes over the field, again and again.
    Tween.get(this.img_cloud, { loop: true }).to({ x: 2040 }, CLOUD).to({ x: -720 }, 0);
    // What lies lower covers what lies behind it.
    const fromBehind = this.#plots.toSorted((a, b) => places[b.pos - 1]!.bottom - places[a.pos - 1]!.bottom);
    for (const plot of fromBehind) {
      const { x, bottom } = places[plot.pos - 1]!;
      const tend = () => void this.#tend.get(plot)!(false);
      this.gp_signs.add(Object.assign(plot.gp_signs, { horizontalCenter: x, bottom })).onTap(tend);
      this.gp_cells.add(Object.assign(plot, { horizontalCenter: x, bottom })).onTap(tend);
    }
    this.repeat(1000, () => this.#tick());
  }

  override updateView(): void {
    super.updateView();
    this.updateLand();
    this.#updateShop();
  }

  updateLand(): void {
    const { guildFarmPy } = GameMVC;
    const own: OwnPlot[] = [];
    let announced = 0;
    for (const cell of this.#plots) {
      const plot = guildFarmPy.getLand(cell.pos);
      const isAnnounced = !plot && announced++ < ANNOUNCED;
      const level = isAnnounced
        ? Object.values(Config.farm_farmConfig()).find(({ land }) => land >= cell.pos)?.farmLevel
        : undefined;
      cell.update(plot, level);
      if (plot && guildFarmPy.isOwn(plot.playerId))
        own.push({ plot, tend: () => void this.#tend.get(cell)!(true) });
    }
    this.list_own.show(GuildFarmLeftTipItem, own);
    this.lb_empty.visible = !own.length;
    this.gp_own.height = own.length ? 20 + 92 * Math.min(3, own.length) : 112;
    const chosen = this.#chosen && guildFarmPy.getLand(this.#chosen.pos);
    if (chosen?.playerId && chosen.stage === STAGE.GROWING) this.#chosen!.showWork(false);
    else void this.#showOwner();
  }

  #tick(): void {
    const ripened = this.#plots.filter(plot => plot.tick());
    for (const cell of this.list_own.shownCells) (cell as GuildFarmLeftTipItem).tick();
    if (ripened.length) this.updateLand();
    this.#updateShop();
  }

  /** Does what a plot needs. The player's list doesn't show the work. */
  async #work(cell: GuildFarmItem, fromList: boolean): Promise<void> {
    const { guildFarmPy } = GameMVC;
    const plot = guildFarmPy.getLand(cell.pos);
    if (!plot) return;
    if (!plot.playerId) return this.#chooseSeed(cell);
    if (plot.stage === STAGE.RIPE) return this.#collect(cell, plot.seedCode);
    if (!plot.nEvent) return void this.#showOwner(cell);
    if (!guildFarmPy.farmInfo.workTimes) {
      tell('今日务农次数已全部用完，请明天再来。');
      return void this.#showOwner(cell);
    }
    if (!fromList) await this.#play(cell, workEffects[plot.nEvent] ?? '');
    await guildFarmPy.FarmWork(plot.nEvent, cell.pos);
    if (this.stage) this.updateLand();
  }

  #chooseSeed(cell: GuildFarmItem): void {
    const { backpackPy, guildFarmPy } = GameMVC;
    const most = constant('TopFarmPlayerLandCount') ?? 0;
    if (guildFarmPy.getSelfLandCount() >= most) return tell(`每人最多同时种植${most}块地`);
    const seeds = backpackPy.getItemsBySubType(EPropType.EPropTypeTopFarmSeed).map(code => {
      const num = backpackPy.getItemNumByCode(code);
      return [String(code), { code, num, type: EEntityType.EEntityTypeItem }] as const;
    });
    const obj = new (classByName('CommonChosePanel'))({
      title: '请选择种子',
      getInfos: () => new Map(seeds),
      isOnlyCode: true,
      checkFull: (selected: readonly string[]) => selected.length >= 1,
      fullTip: '一块地只能种植一种作物',
      noCloseAsConfirm: true,
    });
    PopUpManager.addPopUp({
      obj,
      closeCB: chosen => {
        if (!chosen || !this.stage) return;
        const [code] = chosen as string[];
        if (code) void this.#plant(cell, Number(code));
        else tell('请选择种子');
      },
    });
  }

  async #plant(cell: GuildFarmItem, seed: number): Promise<void> {
    await this.#play(cell, PLANT);
    await GameMVC.guildFarmPy.Plant(cell.pos, seed);
  }

  async #collect(cell: GuildFarmItem, seedCode: number | undefined): Promise<void> {
    const reply = await GameMVC.guildFarmPy.Collect(cell.pos);
    if (reply?.eventFlag) showSpecialEvent(seedCode ?? 0, reply.clientReward);
    if (!reply || !this.stage) return;
    this.#fly(cell, cropOf(seedCode)?.icon, reply.clientReward?.rewards?.[0]?.num ?? 1);
  }

  /** The harvest goes to the storehouse. */
  #fly(cell: GuildFarmItem, icon: string | undefined, num: number): void {
    const { btn_storehouse, gp_plots } = this;
    const crop = this.gp_field.add(new GuildFarmFlyingCrop(icon, num));
    Object.assign(crop, { x: cell.x + cell.width / 2 - 42, y: gp_plots.y + cell.y + 60 });
    const goal = { x: btn_storehouse.x + btn_storehouse.width / 2 - 42, y: btn_storehouse.y + 60 };
    Tween.get(crop)
      .to(goal, FLIGHT, 'sineInOut')
      .call(() => {
        crop.removeSelf();
        if (this.stage) this.updateLand();
      });
  }

  /** Nothing else can be touched until the work is done. */
  async #play(cell: GuildFarmItem, effectName: string): Promise<void> {
    const release = GameRootLayer.gameLayer.blockTouches(this);
    await Utils.DragonBoneTools.playOnce({ effectName, parent: cell.gp_effect });
    release();
  }

  /** In place of the plot's mark; that of one plot at a time. */
  async #showOwner(cell?: GuildFarmItem): Promise<void> {
    this.#chosen?.showWork(true);
    this.#chosen = cell;
    this.gp_owner.visible = false;
    const plot = cell && GameMVC.guildFarmPy.getLand(cell.pos);
    if (!plot) return;
    cell.showWork(false);
    const found = await GameMVC.playerPy.publicInfos.get(plot.playerId!, CARD_AGE);
    if (this.#chosen !== cell || !this.stage) return;
    const { x, bottom } = places[cell.pos - 1]!;
    Object.assign(this.gp_owner, { horizontalCenter: x, bottom: bottom + 84, visible: true });
    this.head.updateData({ vo: found?.publicPlayer?.baseInfo });
    this.lb_crop.text = cropOf(plot.seedCode)?.name;
  }

  #openCard(): void {
    const plot = this.#chosen && GameMVC.guildFarmPy.getLand(this.#chosen.pos);
    if (plot) facade().showSubView('FriendMediator', 'INFO', { playerId: plot.playerId });
  }

  /** Nothing grows on the field while a panel lies over it. */
  #openPanel(open: (params: PanelParams) => void): void {
    this.gp_plots.visible = false;
    open({ closeCB: () => (this.gp_plots.visible = true) });
  }

  #fold(isFolded: boolean): void {
    const { gp_own, btn_fold, btn_unfold } = this;
    btn_fold.visible = !isFolded;
    btn_unfold.visible = isFolded;
    btn_fold.enabled = btn_unfold.enabled = false;
    Tween.get(gp_own)
      .to({ left: isFolded ? -317 : 0 }, FOLDING, 'sineInOut')
      .call(() => (btn_fold.enabled = btn_unfold.enabled = true));
  }

  /** The travelling merchant comes at fixed hours. */
  #updateShop(): void {
    const { isOpen } = Utils.TimerManager.checkIsOpen_FormatB(constant('TopFarmShopTime') ?? []);
    if (this.btn_shop.visible && !isOpen && GameMVC.shopPy.curShopType === ShopType.ShopTypeTopFarm)
      facade().hideSubView('ShopyMediator', 'COMMON_SHOP');
    this.btn_shop.visible = isOpen;
  }

  async #openShop(): Promise<void> {
    const shopType = ShopType.ShopTypeTopFarm;
    GameMVC.shopPy.curShopType = shopType;
    if (!(await GameMVC.guildFarmPy.GetShopInfo(shopType)) || !this.stage) return;
    for (const id of ['COMMON_SHOP', 'REFRESH_SHOP'] as const) facade().hideSubView('ShopyMediator', id);
    facade().showSubView('ShopyMediator', 'COMMON_SHOP', { shopType });
  }
}
