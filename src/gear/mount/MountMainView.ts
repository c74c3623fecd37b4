import { facade } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { readCell, readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { ROLE_STYLE } from '../../data/display/animations.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import type { Row } from '../../data/tables.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { followAmounts } from '../../ui/money/amounts.ts';
import { PlayerHead } from '../../ui/heads/heads.ts';
import '../GrowthSheet.ts';
import '../RoleFigure.ts';

interface Entry {
  config: Row<'t_horse'>;
  isUse: boolean;
  choose: boolean;
  /** It is owned or can be. */
  isEnough: boolean;
  isNotice: boolean;
}

class MountAvatarItem extends skinned('MountItemSkin', ItemRenderer)<Entry> {
  static readonly itemWidth = 95;
  readonly #head = new PlayerHead();

  protected override childrenCreated(): void {
    Object.assign(this.#head, { scaleX: 0.95, scaleY: 0.95, touchEnabled: false });
    this.gp_head.add(this.#head);
  }

  protected override dataChanged(): void {
    const { config, isUse, choose, isEnough, isNotice } = this.data;
    this.#head.updateData({ vo: { avatar: config.avatar } });
    this.img_choose.visible = choose;
    this.gp_use.visible = isUse;
    this.img_notice.visible = isNotice;
    UIActionManager.setAbsGrey(this.gp_head, !isEnough);
  }
}

/** All kinds of mounts: the player's figure rides the chosen one. */
export class MountMainView extends skinned('MountMainViewSkin', BasePanel)<{ chooseIndex?: number }> {
  readonly #kinds = Config.horseConfig();
  #chosen = 0;
  /** The kind that is ridden on the stage. */
  #shown = 0;

  protected override childrenCreated(): void {
    followAmounts(this, () => this.updateView());
    const { mountPy } = GameMVC;
    this.list_mounts.addItemTapEvent(({ itemIndex }) => {
      this.#chosen = itemIndex;
      this.#draw();
    });
    this.btn_master.onTap(() =>
      facade().showSubView('MountMediator', 'UP_STAR', { code: this.#kinds[this.#chosen]!.code }),
    );
    this.btn_book.onTap(() =>
      facade().showSubView('FashionMediator', 'ALL_INFO', {
        module: MODULE.Horse,
        allUuid: mountPy.allMountByUuid,
        bookConfig: Config.horseBookConfig(),
        modelConfig: Config.horseConfigList(),
      }),
    );
    this.sheet.deeds = {
      putOn: uuid => mountPy.PutHorseOn(uuid),
      putDown: uuid => mountPy.PutHorseDown(uuid),
      raise: uuid => mountPy.UpHorseGrade(uuid),
      activate: code => mountPy.ActivateHorse(code),
      wearing: ['骑乘', '出战成功'],
      resting: ['休息', '休息成功'],
    };
    this.sheet.onGrown = effectName => this.figure.playEffect(effectName);
    this.sheet.onJump = key => this.#jumpTo(key);
  }

  override updateView({ chooseIndex }: { chooseIndex?: number } = {}): void {
    super.updateView();
    if (chooseIndex === undefined) return this.#draw();
    this.list_mounts.show(MountAvatarItem, this.#entries());
    this.list_mounts.changeTo({ itemIndex: chooseIndex });
  }

  /** The ridden mount changes the player's look and power everywhere. */
  override onDestroy(): void {
    super.onDestroy();
    void GameMVC.playerPy.GetPlayerInfo();
  }

  #entries(): Entry[] {
    const { mountPy } = GameMVC;
    return this.#kinds.map((config, index) => {
      const mount = mountPy.mountOf(config.code);
      return {
        config,
        isUse: mount?.pos === 1,
        choose: index === this.#chosen,
        isEnough: Boolean(mount) || mountPy.judgeIsEnough(readTriples(config.costs)),
        isNotice: mountPy.checkNoticeByConfig(config),
      };
    });
  }

  #draw(): void {
    this.list_mounts.show(MountAvatarItem, this.#entries());
    const row = this.#kinds[this.#chosen];
    if (row) this.#drawKind(row);
  }

  #drawKind(row: Row<'t_horse'>): void {
    const { mountPy } = GameMVC;
    const { code } = row;
    const mount = mountPy.mountOf(code);
    const { Fashion, Horse, Magical } = ROLE_STYLE;
    if (code !== this.#shown)
      this.figure.dress({ horseCode: code, reqStyle: Fashion | Horse | Magical }, true);
    this.#shown = code;
    this.figure.describe(row, mount?.fightCap ?? 0, mount?.starLevel);
    this.gp_master.visible = Boolean(mount);
    this.img_notice.visible = mountPy.checkNoticeStarByConfig(row);

    const grades = Config.horseGradeConfigByCode(code);
    const stars = Config.horseStarConfigByCode(code).find(({ level }) => level === mount?.starLevel);
    const next = mount ? grades.find(({ level }) => level === mount.level + 1) : row;
    this.sheet.show({
      row,
      owned: mount,
      top: grades.length - 1,
      costs: readTriples(next?.costs),
      skills: readCell((mount?.starLevel && stars?.skills) || row.skills),
    });
    const [cost] = readTriples((mount ? grades[1] : row)?.costs);
    this.cu_resBar.updateBar({
      costs: cost ? [[cost[0], cost[1]]] : [],
      width: 170,
      gap: 70,
      needAdd: true,
    });
  }

  /** This screen lies above all others. */
  #jumpTo(key: string | number): void {
    if (!MainJumpConfig.jumpTo(key)) return;
    this.hide();
    if (Number(key) === MODULE.RiskDifficulty) MainJumpConfig.jumpTo('GUAJI');
  }
}
