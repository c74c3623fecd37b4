import { BaseMediator } from '../app/BaseMediator.ts';
import { BaseView } from '../app/BaseView.ts';
import { notify } from '../app/AppFacade.ts';
import { CN } from '../app/CN.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { layers } from '../app/layers.ts';
import { ResourceUtils } from '../app/ResourceUtils.ts';
import { ComponentUtils } from '../app/touch.ts';
import { Utils } from '../app/Utils.ts';
import { viewStack } from '../app/viewStack.ts';
import { readCell } from '../data/cells.ts';
import { Config, constant } from '../data/Config.ts';
import type { Row } from '../data/tables.ts';
import { UnlockType } from '../data/enums/unlock.ts';
import { clock } from '../engine/clock.ts';
import type { DisplayObject } from '../engine/display/DisplayObject.ts';
import type { Group } from '../engine/display/Group.ts';
import { resources } from '../engine/resources.ts';
import { skinned } from '../engine/skin/skinned.ts';
import { Tween } from '../engine/tween.ts';
import { Component } from '../engine/ui/Component.ts';

type ModuleRow = Row<'t_module_open'>;

const DAYS: readonly number[] = [UnlockType.ServerOpenDay, UnlockType.LevelAndServerOpenDay];
const ANNOUNCED: readonly number[] = [
  UnlockType.Level,
  UnlockType.VipLevel,
  UnlockType.LevelOrVipLevel,
  UnlockType.LevelAndVipLevel,
  ...DAYS,
];

class ModuleOpenItem extends skinned('ModuleOpenItemSkin', Component) {
  constructor({ pic, name }: ModuleRow) {
    super();
    this.createParts();
    const picture = ResourceUtils.png(pic);
    this.img_icon.source = resources.has(picture)
      ? picture
      : ResourceUtils.png(constant('DefaultAvatar')?.[0]);
    this.blb_activity.text = name;
    void Utils.DragonBoneTools.playOnce({
      effectName: 'common_patabaoxiang',
      parent: this.gp_effect,
      y: 100,
      scaleX: 2.5,
      scaleY: 2.5,
    });
  }
}

/** New modules appear in the middle and fly to their buttons. */
class ModuleOpenView extends skinned('ModuleOpenSkin', BaseView)<{ popModule?: readonly ModuleRow[] }> {
  override checkForGuide = false;

  override getParentView(): Group {
    return layers.popMsgLayer;
  }

  protected override childrenCreated(): void {
    this.gp_root.onTap(() => Utils.DebugUtils.isDebug && this.#close());
  }

  override updateView({ popModule = [] }: { popModule?: readonly ModuleRow[] } = {}): void {
    this.#clear();
    const { tabLayer, mainLayer } = viewStack.current();
    const skin = (mainLayer.length > 1 ? mainLayer.at(-1) : tabLayer.at(-1)) ?? '';
    const targets = popModule.map(row => targetOf(row, skin));
    if (!popModule.length || targets.includes(undefined)) return this.#close();
    popModule.forEach((row, index) => {
      this.#fly(new ModuleOpenItem(row), targets[index]!, index, popModule.length);
    });
    if (popModule.length === 1) Tween.get(this.gp_bg).wait(1500).to({ alpha: 0 }, 100);
  }

  #fly(icon: ModuleOpenItem, target: DisplayObject, index: number, count: number): void {
    const { width } = this;
    const x = width / 2 - icon.width * (count / 2 - index);
    Object.assign(icon, { x, y: 50, alpha: 0, scaleX: 0.8, scaleY: 0.8 });
    this.gp_root.add(icon);
    const place = ComponentUtils.getPosInView(target, { x: 30, y: 30 }, this.gp_root);
    Tween.get(icon as DisplayObject)
      .wait(400 * index)
      .to({ alpha: 1, scaleX: 1, scaleY: 1 }, 400, 'backOut')
      .wait(1100 + 400 * index)
      .to({ ...place, scaleX: 0.3, scaleY: 0.3 }, 700, 'quartIn')
      .call(() => {
        icon.removeSelf();
        if (!this.gp_root.numChildren) this.#close();
      });
  }

  #clear(): void {
    for (const icon of this.gp_root.children) Tween.removeTweens(icon);
    this.gp_root.removeAll();
    Tween.removeTweens(this.gp_bg);
    this.gp_bg.alpha = 0.75;
  }

  #close(): void {
    this.#clear();
    this.hide();
    notify(CN.ACTIVITY_SHOW_TRIGGER);
  }
}

function targetOf({ flyView, flyPos }: ModuleRow, skin: string): DisplayObject | undefined {
  const views = readCell(flyView);
  const paths = readCell(flyPos);
  const path = paths[views.indexOf(skin)] ?? (views[0] === 'Default' ? paths[0] : undefined);
  return path ? ComponentUtils.getComponentByName(path) : undefined;
}

/** Tells the player which features have opened. */
export class ModuleOpenMediator extends BaseMediator {
  static readonly N = 'ModuleOpenMediator';
  static readonly SV = { MAIN: 1 } as const;
  static readonly VIEWS = {
    MAIN: ModuleOpenView,
  };

  /** Open already, or announced; nothing before the player is known. */
  #known: Set<number> | undefined;
  readonly #waiting: ModuleRow[] = [];

  protected override readonly closesOnJumps = false;
  override readonly interests = {
    // Rewards may come before the player's own record: by them, everything would be new.
    [CN.PLAYER_INFO_UPDATE]: () => GameMVC.playerPy.playerInfoVO.playerId && this.#remember(),
    [CN.PLAYER_LEVEL_UP]: () => this.#announce(),
    [CN.PLAYER_VIP_LEVEL_UP]: () => this.#announce(),
    [CN.GENERAL_PASS_DAY]: () => this.#announce(),
    [CN.SWITCH_TO_CITY]: () => this.#announce(),
    [CN.CHANGE_PANEL]: () => clock.setTimeout(() => this.#show(), 500),
  };

  constructor() {
    super(ModuleOpenMediator.N);
  }

  /** What opens on a day may have opened while the player was away: only the server's record tells. */
  #remember(): void {
    this.#known ??= new Set(
      openModules()
        .filter(({ moduleId, isByDay }) => !isByDay || isRecorded(moduleId))
        .map(({ moduleId }) => moduleId),
    );
  }

  #announce(): void {
    const known = this.#known;
    if (!known) return;
    const fresh = openModules().filter(({ moduleId }) => !known.has(moduleId));
    for (const { moduleId } of fresh) known.add(moduleId);
    const popModule = fresh.filter(({ moduleId, isByDay }) => !isByDay || !isRecorded(moduleId));
    for (const { moduleId, isByDay } of popModule)
      if (isByDay) void GameMVC.guidePy.setGuideInfo(recordName(moduleId));
    this.#waiting.push(...popModule);
    clock.setTimeout(() => this.#show(), 500);
  }

  /** Rewards and results are read first. */
  #show(): void {
    if (!this.#waiting.length || viewStack.current().panelLayer.length) return;
    this.showSubView(ModuleOpenMediator.SV.MAIN, { popModule: this.#waiting.splice(0) });
  }
}

const recordName = (module: number) => `MODULE_OPEN_${module}`;
const isRecorded = (module: number) => Boolean(GameMVC.guidePy.serverGuideInfo[recordName(module)]);

/** Modules of the table whose opening is worth a word, and which are open now. */
function openModules(): (ModuleRow & { isByDay: boolean })[] {
  return Object.values(Config.getModuleConfig()).flatMap(row => {
    const moduleId = Number(row.moduleId);
    const [type = -1] = readCell(Config.unlockConfig(moduleId)?.condition);
    const isOpen = ANNOUNCED.includes(type) && Utils.UnlockMgr.isUnlocked(moduleId);
    return isOpen ? [{ ...row, moduleId, isByDay: DAYS.includes(type) }] : [];
  });
}
