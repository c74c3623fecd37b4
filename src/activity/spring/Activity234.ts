/*
 * Shows the cottage with its ornaments at their present level and leads from its parts to the
 * other activities of the festival. Listeners, dots and effects are set up once; updateView then
 * refreshes the pictures, and updateNotice the rings of light. The savings have a dot of their
 * own, kept by updateNotice2, which also lets the saved amount grow while the view is open. The
 * rings load in the background and join when they are ready.
 */
import { facade } from '../../app/AppFacade.ts';
import { MovieClipTools } from '../../app/effects.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { BTN_ICON_NOTICE_POS } from '../../data/display/screens.ts';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import type { Clip } from '../../engine/clip/Clip.ts';
import type { Group } from '../../engine/display/Group.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ActivityCommonFull, type ActivityParams } from '../base/screens.ts';
import { Activity228LevelPanel } from './Activity228LevelPanel.ts';
import { cottage, ORNAMENTS, ornamentOf, UNKNOWN } from './ornaments.ts';
import { recordOf } from '../base/byCode.ts';
import { hasSavedUp, savingsOf, type SavingsActivity } from './savings.ts';

/** What stands before the cottage, and where it leads. */
const places = {
  gp_229: A.SF2020JuBaoPen,
  gp_230: A.SF2020Recharge,
  gp_232: A.SF2020GuaJi,
  gp_233: A.SF2020TurnTable,
  gp_shop: A.SecondExchangeGifts,
  btn_task: A.SF2020Task,
} as const;

/** Pictures of the ornaments, each with its ornament; lanterns hang on both sides. */
const pictures = [
  ['img_228_0', 1],
  ['img_228_1', 1],
  ['img_228_2', 2],
  ['img_228_3', 3],
  ['img_228_4', 4],
  ['img_228_5', 5],
  ['img_228_6', 6],
] as const;

/** A ring of light under what can rise: under which picture, and how far from its middle. Couplets come in pairs. */
const rings = [
  ...pictures
    .filter(([, ornament]) => ornament !== 4)
    .map(([picture, ornament]) => ({ picture, ornament, x: 0 })),
  { picture: 'img_228_4', ornament: 4, x: -96 },
  { picture: 'img_228_4', ornament: 4, x: 96 },
] as const;

/** The quizzes of the festival have a hub of their own. */
const quizzes = [A.Quora1, A.NewZoneQuora1, A.QuoraNumTask1];

/** The snowy cottage of the spring festival, dressed as far as the player has come; all around it there is something to do. */
export class Activity234 extends skinned('Activity234Skin', ActivityCommonFull) {
  /**
   * Filled by #addRing as the clips arrive, so it can be short or empty when updateNotice runs.
   */
  readonly #rings: { clip: Clip; ornament: number }[] = [];
  /**
   * Set once the growth ticker runs, and not reset here, so that later calls do not start a second
   * one.
   */
  #isSaving = false;

  protected override childrenCreated(): void {
    this.btn_return.onTap(() => this.hide());
    this.btn_help.onTap(() => {
      const activity = cottage();
      if (activity) GameMVC.activityMed.showHelpDialog(activity.content[2]);
    });
    // The keys are the names of the parts in the skin, so a new place needs a part of the same
    // name.
    for (const [part, code] of Object.entries(places))
      this[part as keyof typeof places].onTap(() => GameMVC.activityMed.showIfOpen(code));
    // The typeId opens the view on the tab of the tapped ornament; both lanterns lead to ornament
    // 1.
    for (const [picture, typeId] of pictures)
      this[picture].onTap(() =>
        GameMVC.activityMed.showViewByCode(A.SF2020SnowyCottage, { code: A.SF2020SnowyCottage, typeId }),
      );
    this.btn_228Reward.onTap(() => PopUpManager.addPopUp({ obj: new Activity228LevelPanel() }));
    this.btn_quora.isPresent = quizzes.some(code => GameMVC.activityPy.isOpen(code));
    this.btn_quora.onTap(() => facade().showSubView('ActivityMediator', 'SF_QUORA', { index: 0 }));
    this.#addDots();
    UIActionManager.addEffect(this.gp_effect, 'common_activity_chunjieqian_01');
    UIActionManager.addEffect(this.gp_229, 'common_activity_chunjieqian_02', { childIndex: 0 });
    UIActionManager.addEffect(this.gp_230, 'common_activity_chunjieqian_03', { childIndex: 0 });
    // The dot of the savings needs their data, and updateNotice2 starts no ticker before it is
    // there.
    void GameMVC.activityPy.GetActivityInfo(A.SF2020GuaJi);
    for (const ring of rings) void this.#addRing(ring);
  }

  override updateView(params?: ActivityParams): void {
    super.updateView(params);
    // Comes before the check for the cottage, since the savings do not depend on it.
    this.updateNotice2();
    const activity = cottage();
    if (!activity) return;
    // The keys start at 0 and the ids at 1. Each ornament that is not offered is told on its own,
    // and its picture is left without a source below.
    for (const id of ORNAMENTS.keys()) if (!ornamentOf(activity, id + 1)) tell(UNKNOWN);
    for (const [picture, id] of pictures) this[picture].source = ornamentOf(activity, id)?.now.picture;
  }

  /** The red dots, and the rings under what can rise. */
  override updateNotice(): void {
    super.updateNotice();
    const activity = cottage();
    if (!activity) return;
    // canDecorate calls this method whenever it is asked, so the rings change together with what
    // the player can pay.
    for (const { clip, ornament } of this.#rings)
      clip.visible = Boolean(ornamentOf(activity, ornament)?.canRise);
  }

  /** Whether the blessing is worth a harvest. It grows on while the player looks at the cottage. */
  updateNotice2(): void {
    const activity = recordOf<SavingsActivity>(A.SF2020GuaJi);
    this.img_232Notice.visible = Boolean(activity?.data) && hasSavedUp(activity!);
    if (!activity?.data || this.#isSaving) return;
    // Must be set before the ticker calls back, because the ticker runs this very method.
    this.#isSaving = true;
    this.repeat(savingsOf(activity).period * 1000, () => {
      // Looked up again on each tick rather than kept from the start, so that the growth goes to
      // the current record.
      const now = recordOf<SavingsActivity>(A.SF2020GuaJi);
      if (!now?.data) return;
      const { saved, step, limit } = savingsOf(now);
      // The growth is written to the record, where the next look for the dot finds it. With 90
      // saved, a step of 25 and a limit of 100, it becomes 100.
      now.data.gExp = Math.min(limit, saved + step);
      this.updateNotice2();
    });
  }

  #addDots(): void {
    const place = { percentX: 0.84, percentY: 0.16 };
    const dots = NT.ALL_ACTIVITY;
    // The dot hangs on the group's first child, with a place of its own instead of the one the
    // buttons share.
    NoticeManager.addNoticeListener(dots[A.SF2020JuBaoPen]!, this.gp_229.childAt(0), this, place);
    for (const [dot, button] of [
      [NT.SF_LEVEL_REWARD, this.btn_228Reward],
      [dots[A.SF2020Task]!, this.btn_task],
      [NT.SF_QUORA, this.btn_quora],
    ] as const)
      NoticeManager.addNoticeListener(dot, button.childAt(0), this, BTN_ICON_NOTICE_POS);
  }

  async #addRing({ picture, ornament, x }: (typeof rings)[number]): Promise<void> {
    const clip = await MovieClipTools.create('common_ditutswp');
    const parent = this[picture].parent as Group | undefined;
    // Loading takes time: by now the view may have left the stage, or the picture its parent.
    if (!clip || !parent || !this.stage) return;
    // The ring is centred in the picture's parent, not in the picture; x moves it sideways, by 96
    // to either side for the couplets.
    Object.assign(clip, { horizontalCenter: x, verticalCenter: 0 });
    parent.add(clip);
    clip.animation.play(undefined, 0);
    this.#rings.push({ clip, ornament });
    // Sets the visibility of the new ring, which an earlier updateNotice could not have reached.
    this.updateNotice();
  }
}
