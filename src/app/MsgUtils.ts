/*
 * Shows passing feedback above the screens: stacked toasts, rising reward amounts, values that
 * appear digit by digit, a strip for broadcasts, and blinking heads for a private chat or a
 * letter. Most effects take the same path: build a display object, put it on a layer, tween it,
 * and remove it in the tween's last callback. The strip and the two heads are kept and reused
 * instead, so what they refer to lives in private fields that later calls overwrite. The strip
 * needs its steps in order: placeBanner positions it, switchBannerBg opens it, and addBannerMsg
 * then runs a text, which stays unseen while the strip is switched off.
 */
import { Config } from '../data/Config.ts';
import { SOUND_EFF_TYPE } from '../data/display/sounds.ts';
import { EEntityType } from '../data/enums/economy.ts';
import { EChatChannelType } from '../data/enums/social.ts';
import { classByName, type Classes } from '../engine/classes.ts';
import { clock } from '../engine/clock.ts';
import { DisplayObject } from '../engine/display/DisplayObject.ts';
import { Group } from '../engine/display/Group.ts';
import { HorizontalLayout } from '../engine/display/layout.ts';
import { stage } from '../engine/display/Stage.ts';
import { BitmapLabel } from '../engine/text/BitmapLabel.ts';
import { Label, type TextRun } from '../engine/text/Label.ts';
import { Tween } from '../engine/tween.ts';
import { Image } from '../engine/ui/Image.ts';
import { BaseClass } from './BaseClass.ts';
import { facade } from './AppFacade.ts';
import { layers } from './layers.ts';
import { AnchorUtil } from './numbers.ts';
import { PopUpManager } from './PopUpManager.ts';
import { ResourceUtils } from './ResourceUtils.ts';
import { UIActionManager } from './UIActionManager.ts';
import { provide, Utils } from './Utils.ts';
import { colors } from '../data/display/colors.ts';

/** More toasts than this at once are dropped. */
const MOST_TOASTS = 21;
/**
 * Vertical distance between neighbouring toasts, and also how far a toast drifts up while it fades
 * out.
 */
const STEP = 75;
const CHAT_HEAD_TIME = 10_000;
const BLINK = 500;

interface Entry {
  /**
   * Stays undefined when neither the entry nor its list gives a type; iconOf then falls through to
   * the property table.
   */
  type: number | undefined;
  code: number;
  num: number;
}

/** A player's head; the widget registers itself. */
interface Head extends Group {
  updateData(data: { vo?: unknown; fixedHead?: string }): void;
}

function bitmap(text: string | number, font: string): BitmapLabel {
  const label = new BitmapLabel();
  label.font = font;
  label.text = String(text);
  return label;
}

const untouchable = (): Group => Object.assign(new Group(), { touchChildren: false });

const messages = layers.popMsgLayer;

/** What the letter's own panel takes. */
type Letter = NonNullable<ConstructorParameters<Classes['VIPMail']>[0]>;

/** Toasts, and short effects that tell what has changed. */
class MsgUtils extends BaseClass {
  /**
   * Oldest first. The position in this array decides how high a toast stands, and a toast counts
   * towards the limit until its fade-out has ended.
   */
  #toasts: Group[] = [];
  readonly #banner = makeBanner();
  /**
   * The player is kept beside the head because the tap handler is made once, yet has to open the
   * chat of whoever wrote last.
   */
  #chatHead: { head: Head; player: number; timer?: number } | undefined;
  #mailHead: { head: Head; mail: Letter } | undefined;

  /** A short message: a text, a number or a component. */
  addMidMsg(content: string | number | DisplayObject | undefined, stay = 1500): void {
    // A number 0 is shown as "0", since only undefined and the empty string count as nothing to
    // say.
    if (content === undefined || content === '' || this.#toasts.length >= MOST_TOASTS) return;
    const toast = untouchable();
    toast.width = 624;
    toast.height = 80;
    toast.add(
      Object.assign(new Image('fenjie_img_tishitiao_png'), { percentWidth: 100, percentHeight: 100 }),
    );
    // A component is shown as it came, even if it is a Label with its own style; the standard text
    // style goes only to the label made here.
    const body = content instanceof DisplayObject ? content : new Label();
    if (body instanceof Label && !(content instanceof DisplayObject)) {
      Object.assign(body, {
        text: String(content),
        size: 24,
        textColor: 0xffe2af,
        textAlign: 'center',
        verticalAlign: 'middle',
        fit: true,
        maxWidth: 500,
        height: 64,
      });
    }
    body.horizontalCenter = body.verticalCenter = 0;
    toast.add(body);
    AnchorUtil.calculateAndSetAr(toast);
    const scale = Utils.DeviceUtils.additionScale;
    Object.assign(toast, {
      alpha: 0,
      scaleX: scale / 2,
      scaleY: scale / 2,
      x: stage.width / 2,
      y: stage.height / 3,
    });
    // The toast is placed by its own x and y, which #rise then tweens, so the layer's layout must
    // leave it alone.
    toast.includeInLayout = false;
    messages.add(toast);
    this.#toasts.push(toast);
    // Those that stand already make room and stay as long as the new one.
    for (const [index, standing] of this.#toasts.entries())
      this.#rise(standing, toast.y - STEP * (this.#toasts.length - index), stay, scale);
  }

  /** The text of an error code, if its row says that players see it. */
  addErrMsg(code: number | string = 10000, suffix = ''): void {
    // An unknown code, or a table that isn't there, gives no row and so no toast; so does a row
    // whose showServerMsg is not 1.
    const row = Config.errConfig()?.[code];
    if (row?.showServerMsg === 1) this.addMidMsg(row.errorStr + suffix);
  }

  /** Icons with amounts that rise from the middle of a parent. */
  addRewardMsg(
    reward: {
      rewards?: readonly (Partial<Entry> | readonly number[])[];
      equips?: readonly (Partial<Entry> | readonly number[])[];
    },
    parent: Group = messages,
    options: { oriY?: number; offsetY1?: number; offsetY2?: number; cb?: () => void } = {},
  ): void {
    // Entries come as objects or as [type, code, num] tuples. The kind of the list is a mere
    // fallback: an equip entry that names its own type keeps it, and a missing code or num becomes
    // 0.
    const read = (entry: Partial<Entry> | readonly number[], kind?: number): Entry => {
      const given = Array.isArray(entry) ? { type: entry[0], code: entry[1], num: entry[2] } : entry;
      const { type = kind, code = 0, num = 0 } = given as Partial<Entry>;
      return { type, code, num };
    };
    const entries = [
      ...(reward.rewards ?? []).map(entry => read(entry)),
      ...(reward.equips ?? []).map(entry => read(entry, EEntityType.EEntityTypeHeroEquip)),
    ];
    // The offsets are negative because y grows downwards, and an offset of 0 counts as not given.
    // In a parent 800 high a row starts at 400, rises by 200 to 200, and fades out while it rises
    // to 0.
    const first = options.offsetY1 || -parent.height / 4;
    const second = options.offsetY2 || -parent.height / 4;
    // Each entry gets its own row and tween, so cb runs once per row: three times for three
    // entries, and not at all for an empty reward.
    for (const { type, code, num } of entries) {
      const row = untouchable();
      row.layout = new HorizontalLayout({ gap: 0, verticalAlign: 'middle' });
      row.height = 50;
      // Without an icon the row still shows its amount. A named icon whose picture is missing gets
      // the default avatar from ResourceUtils.png.
      const icon = iconOf(type, code);
      if (icon) row.add(Object.assign(new Image(ResourceUtils.png(icon)), { width: 45, height: 45 }));
      row.add(bitmap(`+${num}`, 'yellow_attr_fnt'));
      row.horizontalCenter = 0;
      row.alpha = 0;
      row.y = options.oriY ?? parent.height / 2;
      parent.add(row);
      // Both targets are worked out from the starting y while the chain is being built, which is
      // why the second one adds first and second together.
      Tween.get(row)
        .to({ alpha: 1, y: row.y + first }, 300, 'backOut')
        .wait(700)
        .to({ alpha: 0, y: row.y + first + second }, 300, 'backIn')
        .call(() => {
          row.removeSelf();
          options.cb?.();
        });
    }
  }

  /** A number that rises from where the finger was. */
  addNumberEffect(text: string, target: DisplayObject, x: number, y: number, factor = 1): void {
    const label = messages.add(bitmap(text, 'yellow_attr_fnt'));
    label.includeInLayout = false;
    // The finger's position comes in stage coordinates, but the label is placed within the layer.
    // It starts below that point by half the target's scaled height times factor, and ends on it:
    // a target 100 high at scale 1 gives a start 50 below.
    const to = messages.stageToLocal(x, y);
    Object.assign(label, { x: to.x, y: to.y + (target.height / 2) * target.scaleY * factor });
    Tween.get(label)
      .to({ ...to, alpha: 0 }, 1000)
      .call(() => label.removeSelf());
  }

  addCapChangeEffect(oldCap: number, newCap: number): void {
    const up = newCap > oldCap;
    const container = this.#numberEffect(newCap, {
      skeleton: 'common_zhandouli',
      spark: 'common_zhanli_2',
      y: stage.height / 2 - 150,
      left: -17,
      top: -18,
      scale: 0.55,
      gap: 20,
    });
    const change = bitmap(
      `${up ? '+' : '-'}${Math.abs(newCap - oldCap)}`,
      up ? 'green_num_fnt' : 'RedBlackStrocke_fnt',
    );
    const middle = container.height / 2;
    // The shift grows with the number of digits so that the change stands to the right of the
    // value: for a value of five digits it is 30 + 75 = 105 from the middle.
    change.x = container.width / 2 + 30 + 15 * String(newCap).length;
    change.y = middle - 25;
    container.add(change);
    // Takes 300 + 1150 + 300 = 1750 ms, the same as the container's 1500 + 250, so the change and
    // the value go together.
    Tween.get(change)
      .to({ y: middle - 40 }, 300)
      .wait(1150)
      .to({ y: middle - 53, alpha: 0 }, 300)
      .call(() => change.removeSelf());
  }

  /**
   * Just the new level is drawn; the old one is accepted but not read.
   */
  NewBraveBookShenjiEffect(_oldLevel: number, newLevel: number): void {
    this.#numberEffect(newLevel, {
      skeleton: 'common_yslzshengji_1',
      spark: 'common_yslzshengji_2',
      y: stage.height / 2,
      left: 89,
      top: 10,
      scale: 0.6,
      gap: 25,
    });
  }

  shengjiEffect(): void {
    Utils.SoundManager.playSound(SOUND_EFF_TYPE.sound_shengji);
    void Utils.DragonBoneTools.playOnce({
      effectName: 'common_sj',
      parent: messages,
      y: messages.height / 4,
    });
  }

  braveBookShengjiEffect(): void {
    Utils.SoundManager.playSound(SOUND_EFF_TYPE.sound_shengji);
    void Utils.DragonBoneTools.playOnce({
      effectName: 'common_ysdjts',
      parent: messages,
      y: messages.height / 4,
    });
  }

  /** The strip lies between the player's head and the side buttons, elsewhere below the tabs. */
  placeBanner(besideHead: boolean): void {
    const { strip } = this.#banner;
    const { additionScale } = Utils.DeviceUtils;
    // The offsets below are multiplied by the same scale as the strip, so the gaps grow with it:
    // at a scale of 1.5 the strip beside the head lies 192 from the top and 78 right of the
    // middle.
    strip.scaleX = strip.scaleY = additionScale;
    strip.top = additionScale * (besideHead ? 128 : 232);
    strip.horizontalCenter = besideHead ? 52 * additionScale : 0;
  }

  /** Opens or closes the strip on which broadcasts run. */
  switchBannerBg(on: boolean): Promise<void> {
    const { background, text } = this.#banner;
    // The text is switched at once, while the background takes 300 ms. The promise resolves at the
    // end of that tween, so a caller can wait for the strip to be open before it sends a text.
    text.visible = on;
    Tween.removeTweens(background);
    return new Promise(resolve => {
      Tween.get(background)
        .to({ scaleX: on ? 1 : 0 }, 300)
        .call(resolve);
    });
  }

  /**
   * Replaces whatever is running. The text starts just beyond the right edge of the clipped area
   * and ends when its whole width has passed the left edge. With a width of 536 and a text of 264
   * that makes 800 units in ms milliseconds, so a longer text runs faster in the same time.
   */
  addBannerMsg(message: { textFlow: TextRun[] }, ms: number): void {
    const { text } = this.#banner;
    for (const old of text.children) Tween.removeTweens(old);
    text.removeAll();
    const label = new Label();
    Object.assign(label, {
      size: 26,
      textColor: colors.onInk,
      x: text.width,
      verticalCenter: 0,
    });
    // It can't be tapped, so nothing in it looks like a link.
    label.textFlow = message.textFlow.map(({ text, style }) => ({
      text,
      ...(style?.textColor !== undefined && { style: { textColor: style.textColor } }),
    }));
    text.add(label);
    Tween.get(label).to({ x: -label.textWidth }, ms);
  }

  /** Somebody wrote in private: their head blinks for a while. */
  addPrivateChatPopUp(sender: { playerId: number }): void {
    // The head is made at the first message and reused afterwards. Its tap handler reads the
    // player from the field at the moment of the tap, so it follows the assignment below.
    const held = (this.#chatHead ??= {
      player: 0,
      head: makeHead(270, () => {
        facade().showSubView('ChatMediator', 'CHAT', {
          NextChannelType: EChatChannelType.EChatChannelTypePrivate,
          playerId: this.#chatHead!.player,
        });
        this.#hideChatHead();
      }),
    });
    held.player = sender.playerId;
    held.head.updateData({ vo: sender });
    held.head.visible = true;
    UIActionManager.fadeBlink(held.head, true, false, BLINK);
    // A new message restarts the countdown: with messages at 0 and 6 seconds the head goes at 16,
    // not at 10.
    clock.clearTimeout(held.timer);
    held.timer = clock.setTimeout(() => this.#hideChatHead(), CHAT_HEAD_TIME);
  }

  /**
   * Called without a letter it hides the head, which does nothing if none was ever made. Unlike
   * the chat head, this one has no timer: it stays until it is tapped or such a call comes.
   */
  addVipMailHead(mail?: Letter): void {
    const hide = () => {
      if (!this.#mailHead) return;
      Tween.removeTweens(this.#mailHead.head);
      this.#mailHead.head.visible = false;
    };
    if (!mail) return hide();
    this.#mailHead ??= {
      mail,
      head: makeHead(180, () => {
        const Letter = classByName('VIPMail');
        PopUpManager.addPopUp({ obj: new Letter(this.#mailHead!.mail) });
        hide();
      }),
    };
    Object.assign(this.#mailHead.head, { scaleX: 0.8, scaleY: 0.8 });
    // Needed when the head already exists, because then the assignment above is skipped and a tap
    // would still open the earlier letter.
    this.#mailHead.mail = mail;
    this.#mailHead.head.updateData({ fixedHead: 'common_icon_youjian_001' });
    this.#mailHead.head.visible = true;
    UIActionManager.fadeBlink(this.#mailHead.head, true, false, BLINK);
  }

  /**
   * Runs from the tap or from the timer, and both exist only once #chatHead is set. After a tap
   * the timer is still pending, so it is cleared here.
   */
  #hideChatHead(): void {
    const { head, timer } = this.#chatHead!;
    clock.clearTimeout(timer);
    Tween.removeTweens(head);
    head.visible = false;
  }

  /**
   * Sends a toast to its place and restarts its life. Dropping the old tween also drops its
   * pending removal, so an older toast, even one that is fading out, returns to full opacity and
   * waits anew. With the default stay that is 300 + 1500 + 300 = 2100 ms after the latest toast.
   */
  #rise(toast: Group, y: number, stay: number, scale: number): void {
    Tween.removeTweens(toast);
    Tween.get(toast)
      .to({ alpha: 1, scaleX: scale, scaleY: scale, y }, 300, 'backOut')
      .wait(stay)
      .to({ alpha: 0, y: y - STEP }, 300, 'backIn')
      .call(() => {
        this.#toasts = this.#toasts.filter(standing => standing !== toast);
        toast.removeSelf();
      });
  }

  /** A new value appears digit by digit, each with a spark. */
  #numberEffect(
    value: number,
    look: {
      skeleton: string;
      spark: string;
      y: number;
      /**
       * Together with top, the shift from the container's middle to where the row of digits
       * begins.
       */
      left: number;
      top: number;
      scale: number;
      /**
       * Distance from one spark to the next; the digits themselves are spaced by the row's layout.
       */
      gap: number;
    },
  ): Group {
    const container = untouchable();
    Object.assign(container, {
      width: stage.width,
      height: 300,
      x: stage.width / 2,
      y: look.y,
      includeInLayout: false,
    });
    AnchorUtil.calculateAndSetAr(container);
    layers.maskLayer.add(container);
    const [x, y] = [container.width / 2 + look.left, container.height / 2 + look.top];
    void Utils.DragonBoneTools.playOnce({ effectName: look.skeleton, parent: container, z: 0, keep: true });
    const row = container.add(untouchable());
    row.layout = new HorizontalLayout({ gap: 0, verticalAlign: 'middle' });
    Object.assign(row, { x, y });
    // The digits are in the row from the start, but transparent, so the layout doesn't shift as
    // they appear. The first shows after 150 ms, the second after 300, the third after 450.
    [...String(value)].forEach((digit, index) => {
      const label = row.add(bitmap(digit, 'activity_trigger_fnt'));
      Object.assign(label, { scaleX: look.scale, scaleY: look.scale, alpha: 0 });
      Tween.get(label)
        .wait((index + 1) * 150)
        .set({ alpha: 1 });
      void Utils.DragonBoneTools.playOnce({
        effectName: look.spark,
        parent: container,
        x: x + look.gap * index,
        y: y + 18,
      });
    });
    // Digits, sparks and anything a caller has added to the returned container leave the screen
    // with it.
    Tween.get(container)
      .wait(1500)
      .to({ scaleX: 0, scaleY: 0 }, 250)
      .call(() => container.removeSelf());
    return container;
  }
}

/**
 * Items, equips and artifacts are looked up by code. Any other type is searched for in the
 * property table, where both type and code must match. An unknown code gives undefined.
 */
function iconOf(type: number | undefined, code: number): string | undefined {
  switch (type) {
    case EEntityType.EEntityTypeItem:
      return Config.itemConfig()[code]?.icon;
    case EEntityType.EEntityTypeHeroEquip:
      return Config.getHeroEquipConfig()[code]?.icon;
    case EEntityType.EEntityTypeHeroArtifact:
      return Config.getHeroArtifactConfig()[code]?.icon;
    default:
      return Object.values(Config.propertyConfig()).find(row => row.type === type && row.code === code)?.icon;
  }
}

function makeBanner(): { strip: Group; background: Image; text: Group } {
  const strip = layers.bannerLayer.add(untouchable());
  const middle = { horizontalCenter: 0, verticalCenter: 0 };
  // A horizontal scale of 0 means closed; switchBannerBg tweens it to 1 and back.
  const background = strip.add(Object.assign(new Image('liaotian_img_piaozidi_png'), middle, { scaleX: 0 }));
  const text = strip.add(Object.assign(new Group(), middle, { width: 536, height: 38, clip: true }));
  return { strip, background, text };
}

/**
 * Builds a head, hangs the picture in its top right corner and puts it on the message layer. The
 * callers pass different bottoms, 270 and 180, so that both heads can be up at once.
 */
function makeHead(bottom: number, tapped: () => void): Head {
  const head: Head = new (classByName<Head>('PlayerHead'))();
  Object.assign(head, { right: 18, bottom });
  head.add(
    Object.assign(new Image('_chat_m_json.liaotian_img_new'), { right: 0, top: 0, touchEnabled: false }),
  );
  head.onTap(tapped);
  return messages.add(head);
}

/**
 * Tells the type checker about the member that the provide call below registers; the two names
 * have to agree.
 */
declare module './Utils.ts' {
  interface Utils {
    MsgUtils: MsgUtils;
  }
}
provide('MsgUtils', MsgUtils);
