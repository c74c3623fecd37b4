import { GameMVC } from '../../app/GameMVC.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import type { BaseView } from '../../app/BaseView.ts';
import { tell } from '../../app/tell.ts';
import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { RiskEventType } from '../../data/enums/map.ts';
import type { Row } from '../../data/tables.ts';
import { classByName } from '../../engine/classes.ts';
import { EventPoint, EventPointFactory, DEAR } from '../engine/EventPoint.ts';
import { BaseEpRewardView } from '../../ui/dialogs/BaseEpRewardView.ts';
import { BaseEpView } from './BaseEpView.ts';

/** Resolves when somebody has told it; at once if there is nothing to tell. */
function tellStory(storyId: number | undefined): Promise<void> {
  if (!storyId || !readCell<number[]>(Config.storyConfig()[storyId]?.subs).length) return Promise.resolve();
  return new Promise(resolve => {
    const Story = classByName<BaseView>('StoryView2');
    PopUpManager.addPopUp({ obj: new Story({ storyId }), clickDarkClose: false, closeCB: () => resolve() });
  });
}

/** Somebody asks a question; each answer may tell a story and have its price. */
class EpQuoraView extends BaseEpView {
  #isAnswered = false;

  get #question(): Row<'t_question'> | undefined {
    const { id, count = 0 } = this.vo.info;
    return Config.questionConfig()[readCell(Config.riskQuora()[id]?.questions)[count] ?? 0];
  }

  protected override childrenCreated(): void {
    super.childrenCreated();
    if (!this.#question) return this.hide();
    void this.#aside(readCell<number[]>(Config.riskEvent()[this.vo.eventId]?.story)[0]);
  }

  protected override makeThreeComponent(): void {
    super.makeThreeComponent();
    const question = this.#question;
    if (!question) return;
    this.showText(question.title, question.question);
    if (question.img) this.showPicture(question.img, false);
  }

  protected override makeContent(): void {
    this.previewRewards(readCell(this.#question?.rewards).flat());
  }

  protected override makeBtns(): void {
    const { answer, backIsAnswer } = this.#question ?? {};
    const answers = readCell(answer);
    answers.forEach((text, index) =>
      this.addBtn({ text, look: 'secondary', cb: () => void this.#answer(index + 1) }),
    );
    if (backIsAnswer)
      this.addBtn({
        text: backIsAnswer,
        look: 'quiet',
        cb: () => void this.#answer(answers.length + 1, true),
      });
  }

  async #answer(order: number, isLeaving = false): Promise<void> {
    const question = this.#question!;
    const costs = readCell(question.costs)[order - 1];
    if (this.#isAnswered || (costs?.length && !GameMVC.backpackPy.checkEnough(costs, true))) return;
    this.#isAnswered = true;
    await this.#aside(readCell(question.story)[order - 1]);
    if (isLeaving || !this.stage) return this.hide();
    const reply = await GameMVC.guajiPy.Answer(order, this.vo.position);
    this.#isAnswered = false;
    if (!reply) return;
    const { clientReward: rewards } = reply;
    PopUpManager.addPopUp({ obj: new BaseEpRewardView({ config: question, rewards, order: order - 1 }) });
    this.hide();
  }

  /** The question waits while a story is told. */
  async #aside(storyId: number | undefined): Promise<void> {
    this.visible = false;
    await tellStory(storyId);
    this.visible = true;
  }
}

class EPQuora extends EventPoint {
  override aStarCost = DEAR;

  protected override onDataChange(): void {
    const quiz = Config.riskQuora()[this.vo.info.id];
    this.showShadow();
    if (!this.makeDefaultIcon() && quiz) this.showPicture(quiz.model);
  }

  override onTrigger(_done?: () => void, cancel?: () => void): void {
    if (!this.checkTriggerCD()) return cancel?.();
    if (!Config.riskQuora()[this.vo.info.id]) return tell('找不到答题配置');
    PopUpManager.addPopUp({
      obj: new EpQuoraView(this.vo),
      closeCB: () => (EventPoint.lastTriggerTime = 0),
    });
  }
}

EventPointFactory.register({ [RiskEventType.Quora]: (map, vo) => new EPQuora(map, vo) });
