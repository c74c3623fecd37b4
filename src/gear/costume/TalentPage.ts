/*
 * Shows the talent trees as tabs, with the talents of the chosen tree, the points put into it and
 * a reset. The chosen tree is the only state: open forgets it, and update falls back to the first
 * tree and redraws everything. Taps on tabs and changed amounts end in the same update. The bare
 * import of TalentTree is there for its class registration.
 */
import { confirm } from '../../app/confirm.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { readCell, readTriples } from '../../data/cells.ts';
import { Config, constant } from '../../data/Config.ts';
import type { Row, Triple } from '../../data/tables.ts';
import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { colors } from '../../data/display/colors.ts';
import { followAmounts } from '../../ui/money/amounts.ts';
import './TalentTree.ts';

type Tree = Row<'t_role_skill_tree'>;

/**
 * A tree that is absent from skillTreeList counts as having no points.
 */
const pointsOf = (tree: number): number =>
  GameMVC.fashionPy.skillTreeList.find(({ treeId }) => treeId === tree)?.num ?? 0;

/**
 * One unmet pair closes the tree: [[1,8]] is closed at 7 points in tree 1 and open at 8. No pairs
 * mean open.
 */
const isClosed = ({ condition }: Tree): boolean =>
  readCell(condition).some(([tree, points]) => pointsOf(tree) < points);

class TreeTab extends skinned('TalentTreeTabSkin', ItemRenderer)<{ tree: Tree; isChosen: boolean }> {
  protected override dataChanged(): void {
    const { tree, isChosen } = this.data;
    const isLocked = isClosed(tree);
    this.lb_name.text = tree.name;
    this.img_icon.source = `${tree.pic}_png`;
    this.img_choose.visible = isChosen;
    this.img_lock.visible = isLocked;
    UIActionManager.setAbsGrey(this.img_icon, isLocked);
  }
}

/** The leader's talents, tree by tree. */
export class TalentPage extends skinned('TalentPageSkin', Component) {
  #chosen: Tree | undefined;

  constructor() {
    super();
    this.createParts();
    // Skipped while the page is hidden or has not had its first update, when no tree is chosen.
    followAmounts(this, () => this.visible && this.#chosen && this.update());
    this.list_trees.onItemTap(({ tree }) => this.#choose(tree));
    this.btn_reset.onTap(() => this.#reset());
  }

  /** Of the very first talent; all take the same. */
  get costs(): Triple[] {
    const [talent] = Config.roleSkillById(Config.roleSkillTree()[0]?.id ?? 0);
    return readTriples(Config.roleSkillUpByCode(talent?.code ?? 0)[0]?.costs);
  }

  /** The next update begins with the first tree, also if that is closed. */
  open(): void {
    this.#chosen = undefined;
  }

  update(): void {
    const trees = Config.roleSkillTree();
    const chosen = (this.#chosen ??= trees[0]);
    if (!chosen) return;
    // The chosen tree is found by reference, so Config must hand out the same row objects on each
    // call.
    this.list_trees.show(
      TreeTab,
      trees.map(tree => ({ tree, isChosen: tree === chosen })),
    );
    this.tree.updateData(chosen);
    this.lb_points.textFlow = [
      { text: '该天赋树已投入' },
      { text: String(pointsOf(chosen.id)), style: { textColor: colors.amberEdge, bold: true } },
      { text: '点，重置返还全部资源' },
    ];
  }

  cleanSkillChoose(): void {
    this.tree.cleanSkillChoose();
  }

  #choose(tree: Tree): void {
    if (isClosed(tree)) {
      // The message names the first pair of the condition: [[1,8]] gives the name of tree 1 and 8
      // points.
      const [[id, points] = [0, 0]] = readCell(tree.condition);
      const first = Config.roleSkillTree().find(other => other.id === id);
      return tell(`${first?.name}天赋投入${points}点后可解锁`);
    }
    // Another tap on the chosen tree would only rebuild its nodes.
    if (tree === this.#chosen) return;
    this.#chosen = tree;
    this.update();
  }

  #reset(): void {
    // Entries with 0 points count as nothing to reset, so the question about the cost is not
    // asked.
    if (!GameMVC.fashionPy.skillTreeList.some(({ num }) => num)) return tell('当前未激活任何天赋');
    confirm(
      {
        cost: constant('RoleSkillResetCosts'),
        costTips: '，重置主角天赋吗',
        source: 'skill_reset',
        cb: true,
      },
      async () => {
        if (await GameMVC.fashionPy.ResetRoleSkill()) tell('重置成功');
      },
    );
  }
}
registerClass('TalentPage', TalentPage);
