import type { gameDef } from '../../gen/messages.ts';
import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { EEntityType, EPropType } from '../../data/enums/economy.ts';
import type { Row } from '../../data/tables.ts';
import { classByName } from '../../engine/classes.ts';

/** What a seed grows into. */
export function cropOf(seedCode = 0): Row<'t_item'> | undefined {
  const [crop] = readTriples(Config.farm_seedConfig()[seedCode]?.crop);
  return crop && Config.itemConfig()[crop[1]];
}

export interface HeldCrop {
  code: number;
  num: number;
}

/** Crops in the backpack; `isSpecial`: only those for the travelling merchant, or for the market. */
export function heldCrops(isSpecial?: boolean): HeldCrop[] {
  const { backpackPy } = GameMVC;
  return backpackPy
    .getItemsBySubType(EPropType.EPropTypeTopFarmCrop)
    .filter(code => {
      const row = Config.farm_fruitConfig()[code];
      return isSpecial === undefined || (row && Boolean(row.flag) === isSpecial);
    })
    .map(code => ({ code, num: backpackPy.getItemNumByCode(code) }));
}

/** How a list shows it. */
export const cellOf = (crop: HeldCrop) => ({
  crop,
  icon: { ...crop, type: EEntityType.EEntityTypeItem },
  chosen: false,
  isMarked: false,
});

/** Harvesting or selling may bring more than crops and money. */
export function showSpecialEvent(code: number, rewards: gameDef.SClientReward | undefined): void {
  const row = Config.farm_fruitConfig()[code] ?? Config.farm_seedConfig()[code];
  const config = { titleFixed: '特殊事件', resultDesc: [row?.eventDesc ?? ''] };
  PopUpManager.addPopUp({ obj: new (classByName('BaseEpRewardView'))({ config, rewards }) });
}

async function sell(code: number, num: number): Promise<void> {
  const reply = await GameMVC.guildFarmPy.ExChange(code, num);
  if (!reply) return;
  if (reply.eventFlag) showSpecialEvent(code, reply.clientReward);
  else GameMVC.backpackPy.handleClientReward(reply.clientReward);
  facade().updateView('GuildFarmMediator', 'MARKET');
  facade().updateView('GuildFarmMediator', 'STORE_HOUSE', { fromShop: true });
}

/** The market pays more the larger it is; the travelling merchant's prices are fixed. */
export function askToSell({ code, num: maxCount }: HeldCrop): void {
  const { guildFarmPy } = GameMVC;
  const { rewards: sellRewards, flag } = Config.farm_fruitConfig()[code]!;
  const price = readTriples(sellRewards)[0]?.[2] ?? 0;
  const factor = flag ? 1 : guildFarmPy.getMarketUpPercent();
  const worth = (count: number) => Math.floor(price * count * factor);
  facade().showSubView('ShopyMediator', 'SHOP_SELL_NUM', {
    shopConfig: {
      name: Config.itemConfig()[code]?.name ?? '',
      info: { code, sellRewards },
      countFun: (count: number) => ({ unit: worth(1), total: worth(count) }),
    },
    maxCount,
    doneCB: ({ num }: { num: number }) => num && void sell(code, num),
  });
}
