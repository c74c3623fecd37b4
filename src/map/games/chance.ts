import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { Utils } from '../../app/Utils.ts';
import { FingerGameType, GuessSizeType } from '../../data/enums/map.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Image } from '../../engine/ui/Image.ts';
import type { risk } from '../../gen/messages.ts';
import { BaseEpRewardView } from '../../ui/dialogs/BaseEpRewardView.ts';
import { BaseEpView } from '../events/BaseEpView.ts';

const RESULT_STAYS = 1500;

/** An effect, and then what came out; whatever happens, it calls back. */
class EffectView extends skinned('EPEffectView', BasePanel) {
  constructor(private readonly show: { effectName: string; pictures: string[] }) {
    super();
  }

  protected override childrenCreated(): void {
    const { effectName, pictures } = this.show;
    void Utils.DragonBoneTools.playOnce({ effectName, parent: this.gp_effect }).then(() => {
      if (!this.stage) return;
      for (const [index, picture] of pictures.entries()) {
        const image = this.gp_content.add(new Image(picture));
        // The other hand comes from the other side.
        if (index) image.scaleX = -1;
      }
      this.delay(RESULT_STAYS, () => this.hide());
    });
  }
}

const play = (effectName: string, pictures: string[]): Promise<void> =>
  new Promise(resolve => {
    const obj = new EffectView({ effectName, pictures });
    PopUpManager.addPopUp({ obj, clickDarkClose: false, closeCB: () => resolve() });
  });

/** Games that the server decides: it tells its hand, or how the die fell. */
abstract class ChanceView extends BaseEpView {
  #isPlaying = false;

  protected override makeContent(): void {
    this.previewRewards(this.detail[0]);
  }

  /** Nothing while another try is under way, or when it was refused. */
  protected async throwWith(choice: number): Promise<risk.TriggerEventR | undefined> {
    if (this.#isPlaying) return undefined;
    this.#isPlaying = true;
    const answer = await GameMVC.guajiPy.TriggerEvent(this.vo.position, String(choice));
    this.#isPlaying = false;
    return answer;
  }

  protected showResult({ clientReward: rewards }: risk.TriggerEventR): void {
    const config = this.vo.description;
    if (config)
      PopUpManager.addPopUp({ obj: new BaseEpRewardView({ config, rewards, order: Number(!rewards) }) });
  }
}

const hands = [
  { hand: FingerGameType.Rock, text: '拳', picture: 'maoxian_icon_shitou_png' },
  { hand: FingerGameType.Scissors, text: '剪', picture: 'maoxian_icon_jiandao_png' },
  { hand: FingerGameType.Paper, text: '布', picture: 'maoxian_icon_bu_png' },
];
const pictureOf = (hand: number) => hands.find(one => one.hand === hand)?.picture ?? '';

export class EpFingerGameView extends ChanceView {
  protected override makeBtns(): void {
    for (const { hand, text } of hands)
      this.addBtn({ text, look: 'secondary', cb: () => void this.#play(hand) });
    this.addBtn({ text: '不玩了', look: 'quiet', cb: () => this.hide() });
  }

  async #play(own: number): Promise<void> {
    const answer = await this.throwWith(own);
    if (!answer) return;
    const other = Number(answer.key);
    this.visible = false;
    await play('common_caiquan', [pictureOf(own), pictureOf(other)]);
    // Once more after a draw.
    this.visible = true;
    if (other === own) return;
    this.hide();
    this.showResult(answer);
  }
}

export class EpGuessSizeView extends ChanceView {
  protected override makeBtns(): void {
    const [cost] = this.detail[2] ?? [];
    const bet = (text: string, choice: number) =>
      this.addBtn({ text, cost, look: 'secondary', cb: () => void this.#play(choice) });
    bet('大', GuessSizeType.Big);
    bet('小', GuessSizeType.Small);
  }

  async #play(choice: number): Promise<void> {
    const answer = await this.throwWith(choice);
    if (!answer) return;
    this.hide();
    await play('common_105100', [`maoxian_icon_shaizi${answer.key}_png`]);
    this.showResult(answer);
  }
}
