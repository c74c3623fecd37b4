/*
 * Draws a page of battle totals: one row per fighter in a list for each side, with a bar for
 * damage or healing. updateView keeps the record and draws the selected tab, and a tap on a tab
 * draws again from the kept record, so the record has to be there before #show runs. Both the
 * panel's height and the rows come from fightersOf, so they agree on who is listed.
 */
import { BasePanel } from '../app/BaseFull.ts';
import { MathUtils } from '../app/numbers.ts';
import { readTriples } from '../data/cells.ts';
import { Config } from '../data/Config.ts';
import { EBattleSide } from '../data/enums/battle.ts';
import { skinned } from '../engine/skin/skinned.ts';
import { Component } from '../engine/ui/Component.ts';
import type { battle, battleDef } from '../gen/messages.ts';
import { BaseItemFactory } from '../ui/items/BaseItem.ts';

const tabs = [
  { label: '伤害', value: 'totalHurt' },
  { label: '治疗', value: 'totalCure' },
] as const;

/** The panel is as high as its longer list. */
const [HEAD, ROW] = [208, 84];

/** Heroes in the order of their places; the magical weapon comes last and looks like what raises it. */
function fightersOf({ entities, magical }: battleDef.SBattleTeam): battleDef.SBattleEntity[] {
  const heroes = [...entities].sort((a, b) => (a.entityId ?? 0) - (b.entityId ?? 0));
  const [costs] = magical?.entityId ? Config.magicalUpgradeConfig(magical.code ?? 0) : [];
  // The second number of the first cost triple serves as the weapon's code. Without an entity id,
  // a config row or a cost, the weapon gets no row.
  const code = readTriples(costs?.costs)[0]?.[1];
  return code ? [...heroes, { entityId: magical!.entityId!, code }] : heroes;
}

class FightStatisticsItem extends skinned('FightStatisticsItemSkin', Component) {
  constructor({ code, dermaCode }: battleDef.SBattleEntity, isLeft: boolean, value: number, most: number) {
    super();
    this.createParts();
    const avatar = dermaCode ? Config.getHeroDermaConfig(dermaCode)?.avatar : undefined;
    const icon = BaseItemFactory.create({ code, avatar });
    this.gp_head.add(Object.assign(icon, { scaleX: 0.6, scaleY: 0.6, touchEnabled: false }));
    this.state = isLeft ? 'up' : 'right';
    this.pb.slideDuration = 0;
    this.pb.maximum = Math.max(1, most);
    this.pb.value = value;
    this.lb_num.text = MathUtils.formatNumStyle1(value);
  }
}

/** What each fighter did; all bars of a page have the same scale. */
export class FightStatistics extends skinned('FightStatisticsSkin', BasePanel)<battle.SBattleResultP> {
  #record: battle.SBattleResultP | undefined;

  protected override childrenCreated(): void {
    this.tabbar.dataProvider = tabs.map(({ label }) => label);
    this.tabbar.onItemTap((_tab, index) => this.#show(index));
  }

  override updateView(record: battle.SBattleResultP): void {
    super.updateView();
    this.#record = record;
    this.#show(this.tabbar.selectedIndex);
  }

  #show(page: number): void {
    const { teams, entityResults } = this.#record!;
    const { value } = tabs[page]!;
    const totals = new Map(entityResults.map(result => [result.entityId, result[value] ?? 0]));
    // The 0 keeps an empty result list from giving -Infinity. The maximum covers every total in
    // the record, also that of an entity without a row.
    const most = Math.max(...totals.values(), 0);
    // At least three rows are reserved: two fighters against three give 208 + 84 * 3 = 460, five
    // give 628.
    this.gp_panel.height = HEAD + ROW * Math.max(3, ...teams.map(team => fightersOf(team).length));
    for (const team of teams) {
      const isLeft = team.camp === EBattleSide.EBattleSideAttack;
      const list = isLeft ? this.list_my : this.list_ennemy;
      list.removeAll();
      for (const entity of fightersOf(team))
        list.add(new FightStatisticsItem(entity, isLeft, totals.get(entity.entityId) ?? 0, most));
    }
  }
}
