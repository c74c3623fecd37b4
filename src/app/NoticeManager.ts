import { guard } from '../engine/clock.ts';
import type { DisplayObject } from '../engine/display/DisplayObject.ts';
import type { Group } from '../engine/display/Group.ts';
import { Ev } from '../engine/events.ts';
import { Image } from '../engine/ui/Image.ts';
import { EEntityType } from '../data/enums/economy.ts';
import { Utils } from './Utils.ts';

type Id = number | undefined;
type Ids = Id | readonly Id[];

/** The screen in which a dot is shown. */
interface Screen {
  registerNotices: number[];
}

interface Node {
  badge?: Image;
  /** Puts the badge beside its target, wherever the layout has it now. */
  putBadge?: () => void;
  parents: number[];
  children: Set<number>;
  show: boolean;
  view?: Screen;
}

interface Check {
  isLit: (argument?: any) => boolean;
  unlockModule?: number;
}

interface Place {
  /** In parts of the parent's size. */
  percentX?: number;
  percentY?: number;
  noCleanAfterRemove?: boolean;
}

/** What changed in the backpack: true for a whole type, or the codes of items. */
export type ChangeSet = Partial<Record<number, true | readonly number[]>>;

const DOT = '_main_m_json.common_img_hongdian';
const SCALE = 0.8;

const nodes = new Map<number, Node>();
const checks = new Map<number, Check>();
let changes: ChangeSet[] = [];
let countdown = 1000;

const nodeOf = (id: number): Node => {
  let node = nodes.get(id);
  if (!node) nodes.set(id, (node = { parents: [], children: new Set(), show: false }));
  return node;
};

const listOf = (ids: Ids): number[] => [ids].flat().filter((id): id is number => Boolean(id));

function show(id: number): void {
  const node = nodeOf(id);
  node.show = true;
  if (node.badge) node.badge.visible = true;
  node.putBadge?.();
  node.parents.forEach(show);
}

function hide(id: number, checkChildren = false): void {
  const node = nodes.get(id);
  if (!node || (checkChildren && [...node.children].some(NoticeManager.isNoticeShow))) return;
  node.show = false;
  if (node.badge) node.badge.visible = false;
  for (const parent of node.parents) hide(parent, true);
}

function resized(this: Node): void {
  this.putBadge?.();
}

function makeDot(): Image {
  const dot = new Image(DOT);
  dot.touchEnabled = false;
  dot.includeInLayout = false;
  dot.scaleX = dot.scaleY = SCALE;
  return dot;
}

/** Simple badges, which belong to no id. */
const plainDots = new WeakMap<DisplayObject, Image>();

/** Dots that hang on what the player has. */
const amountDots = new Set<number>();

function handleChanges(all: readonly ChangeSet[]): void {
  const { EEntityTypeMoney: money, EEntityTypeItem: item } = EEntityType;
  // There are hundreds of them: once for all changes.
  if (all.some(change => change[money] || change[item])) NoticeManager.updateNotice([...amountDots]);
}

/** Red dots: each has a predicate or children, and a lit one lights everything above it. */
export const NoticeManager = {
  /** For tests: nobody has asked for a dot. */
  forget(): void {
    nodes.clear();
    checks.clear();
    amountDots.clear();
    changes = [];
  },

  /** A predicate for one id or for a list; it is asked only while the module, if one is given, is open. */
  registerCB(ids: Ids, isLit: (argument?: any) => boolean, context?: unknown, unlockModule?: number): void {
    for (const id of listOf(ids)) checks.set(id, { isLit: isLit.bind(context), unlockModule });
  },

  removeCB(id: number): void {
    checks.delete(id);
  },

  setChildType(parent: Id, children: Ids): void {
    if (!parent) return;
    for (const child of listOf(children)) {
      nodeOf(parent).children.add(child);
      nodeOf(child).parents.push(parent);
    }
  },

  /** Asks again for the ids and everything below them. */
  updateNotice(ids: Ids, argument?: unknown): void {
    for (const id of listOf(ids)) {
      if (Utils.agentConfig.isChecking?.closeNotice) {
        hide(id);
        continue;
      }
      const check = checks.get(id);
      if (check) {
        const open = check.unlockModule === undefined || Utils.UnlockMgr.isUnlocked(check.unlockModule);
        // Screens refresh their dots while they draw: a faulty rule must not stop them.
        if (open) guard(() => (check.isLit(argument) ? show : hide)(id));
      }
      const children = nodes.get(id)?.children;
      if (children?.size)
        NoticeManager.updateNotice(
          [...children].sort((a, b) => a - b),
          argument,
        );
    }
  },

  isNoticeShow: (id: number): boolean => nodes.get(id)?.show ?? false,

  /** Puts the dot of an id beside a target, on behalf of a screen. An id has one dot: it moves. */
  addNoticeListener(id: Id, target: DisplayObject | undefined, view: Screen, place?: Place): void {
    const parent = target?.parent as Group | undefined;
    if (!id || !parent) {
      console.log('obj||noticeType||obj.parent is undefined');
      return;
    }
    const node = nodeOf(id);
    if (node.badge?.parent === parent) {
      console.log('noticeType has registered,can not register again ', id);
      return;
    }
    const badge = (node.badge ??= makeDot());
    node.putBadge = () => {
      badge.x = place?.percentX === undefined ? target!.x : parent.width * place.percentX;
      badge.y = place?.percentY === undefined ? target!.y : parent.height * place.percentY;
    };
    badge.visible = node.show;
    parent.add(badge);
    // Screens bind their dots before their first layout.
    parent.validateNow();
    node.putBadge();
    // Some are filled later.
    parent.on(Ev.RESIZE, resized, node);
    if (place && !place.noCleanAfterRemove)
      parent.once(Ev.REMOVED, () => badge.parent === parent && badge.removeSelf());
    node.view = view;
    if (!view.registerNotices.includes(id)) view.registerNotices.push(id);
  },

  addNoticeListenerAtParent(id: Id, container: Group, view: Screen, place?: Place): void {
    NoticeManager.addNoticeListener(id, container.childAt(0), view, place);
  },

  /** Takes the dot away, unless another screen has bound it meanwhile. Its state stays. */
  removeNoticeListener(id: number, view?: Screen): void {
    const node = nodes.get(id);
    if (!node || (view && node.view !== view)) return;
    node.badge?.removeSelf();
    node.badge = node.putBadge = node.view = undefined;
  },

  /** A dot that belongs to no id. */
  redp(target: DisplayObject | undefined, on: boolean, offset?: { x?: number; y?: number }): void {
    const parent = target?.parent as Group | undefined;
    if (!target || !parent) return;
    const dot = plainDots.get(target);
    if (!on) {
      dot?.removeSelf();
      plainDots.delete(target);
    } else if (!dot) {
      const made = parent.add(makeDot());
      made.x = target.x + (offset?.x ?? 0);
      made.y = target.y + (offset?.y ?? 0);
      plainDots.set(target, made);
    }
  },

  /** After each reward and cost; many in a row are looked at together. */
  localResUpdate(change: ChangeSet): void {
    changes.push(change);
    countdown = 1000;
  },

  intervalUpdate(elapsed: number): void {
    if (!changes.length) return;
    countdown -= elapsed;
    if (countdown > 0) return;
    const handled = changes;
    changes = [];
    handleChanges(handled);
  },

  /** Asks again for these whenever money or items come or go. */
  followAmounts(ids: Ids): void {
    for (const id of listOf(ids)) amountDots.add(id);
  },
};
