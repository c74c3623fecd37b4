import { facade } from '../../app/AppFacade.ts';
import { MovieClipTools } from '../../app/effects.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { oneAtATime } from '../../app/oneAtATime.ts';
import { Config } from '../../data/Config.ts';
import { RiskEventType } from '../../data/enums/map.ts';
import type { EventVO, ManorEntityInfo } from '../../data/vo/maps.ts';
import type { Group } from '../../engine/display/Group.ts';
import type { TouchInfo } from '../../engine/display/Stage.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { EventPoint, EventPointFactory } from '../../map/engine/EventPoint.ts';
import type { MapHost } from '../../map/engine/MapObj.ts';

const play = (effectName: string, parent: Group) =>
  MovieClipTools.play({ effectName, parent, horizontalCenter: 0, verticalCenter: 0, loop: true }).catch(
    () => {},
  );

/** Around a mine: its guild's flag, how many teams work there, and what waits for the player. */
class ManorMineSigns extends skinned('ManorMineSignsSkin', Component) {
  constructor() {
    super();
    this.createParts();
    Object.assign(this, { horizontalCenter: 0, bottom: -24 });
    void play('common_caijizhong', this.gp_collecting);
    void play('common_baoxiang_5', this.gp_box);
    const collect = oneAtATime(() => GameMVC.manorPy.AccountRewards());
    this.gp_box.onTap((event: TouchInfo) => {
      // It isn't the mine that was tapped.
      event.stopPropagation();
      void collect();
    });
  }

  show({ num, isSpecial, isSameGuild, guildName }: ManorEntityInfo, places: number): void {
    this.lb_num.text = `${num}/${places}`;
    this.img_rich.visible = isSpecial;
    this.gp_guild.visible = Boolean(guildName);
    this.state = isSameGuild ? 'own' : '';
    this.lb_guild.text = guildName;
  }
}

/** A mine of the map: what is known of it stands in the store. */
export class EPManor extends EventPoint {
  readonly #signs = new ManorMineSigns();
  #look = '';

  constructor(map: MapHost, vo: EventVO) {
    super(map, vo);
    this.touchChildren = true;
    this.add(this.#signs);
  }

  /** The store changes without the record. */
  override updateData(): void {
    this.vo.isDirty = true;
    super.updateData();
  }

  /** Most mines move; of the others there is a picture. */
  async #draw(model: string, isSpecial: boolean): Promise<void> {
    const parent = this.gp_foot;
    for (const name of ['mine', 'glitter']) parent.childByName(name)?.removeSelf();
    this.img_icon.source = '';
    const clip = { parent, x: parent.width / 2, y: parent.height - 40, loop: true };
    if (isSpecial)
      MovieClipTools.play({ ...clip, effectName: 'risk_event_kuangshits', name: 'glitter' }).catch(() => {});
    await MovieClipTools.play({ ...clip, effectName: model, name: 'mine', z: 0 }).catch(() =>
      this.showPicture(model),
    );
  }

  /** The team that the player leads works here, and may have something to fetch. */
  updateCollect(): void {
    const { manorId, rewards } = GameMVC.manorPy.selfEntity ?? {};
    const isHere = manorId === this.vo.info.manorId;
    this.#signs.gp_collecting.visible = isHere;
    this.#signs.gp_box.visible = isHere && Boolean(rewards?.length);
  }

  override checkNotice(): boolean {
    return !this.vo.info.captured;
  }

  override onTrigger(): void {
    if (this.checkTriggerCD()) facade().showSubView('ManorMediator', 'DETAIL', { vo: this.vo });
  }

  protected override onDataChange(): void {
    const { id, manorId } = this.vo.info;
    const row = Config.manor()[id];
    const mine = GameMVC.manorPy.queryManoeEntityByManorId(manorId);
    if (!row || !mine) return console.warn('找不到配置', id);
    // Where one mine was emptied, another one may stand under the same number.
    const look = `${row.model} ${mine.isSpecial}`;
    if (look !== this.#look) {
      this.#look = look;
      void this.#draw(row.model, mine.isSpecial);
    }
    this.#signs.show(mine, row.num);
    this.updateCollect();
  }
}
EventPointFactory.register({ [RiskEventType.Manor]: (map, vo) => new EPManor(map, vo) });
