import { GameMVC } from '../../app/GameMVC.ts';
import { ask } from '../../app/messages.ts';
import { tell } from '../../app/tell.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import type { decompose } from '../../gen/messages.ts';
import { previewRewards } from '../../ui/dialogs/RewardPanel.ts';
import { askBeforeSpending } from '../../ui/heroes/spending.ts';
import { offering, type Offering } from './offering.ts';

interface Request {
  chosenItem: readonly Offering[];
  /** Entity type of all of them. */
  type: number;
  preview?: boolean;
  cb?: (reply?: decompose.DecomposeR) => void;
  /** The caller shows the reward. */
  noShowReward?: boolean;
}

/** Heroes and things become what they were made of. */
export class Decomposition {
  /** How far it has come towards its rewards. */
  DecomposeInfo: decompose.DecomposeInfo | undefined;

  /** With `preview` it only shows what would come of it. */
  Decompose = async (request: Request, confirm = true): Promise<void> => {
    const { chosenItem, type, preview, cb, noShowReward } = request;
    const heroes = type === EEntityType.EEntityTypeHero ? chosenItem.map(({ uuid = '' }) => uuid) : [];
    if (confirm) return askBeforeSpending(heroes, () => this.Decompose(request, false));
    const body = offering(type, chosenItem);
    if (preview) {
      const reply = await ask('decompose', 'DecomposePreview', body);
      if (!reply) return;
      cb?.();
      return previewRewards(reply.rewardPreview);
    }
    const reply = await ask('decompose', 'Decompose', body);
    if (!reply) return;
    this.DecomposeInfo = reply.info;
    cb?.(reply);
    if (noShowReward) return;
    GameMVC.backpackPy.handleClientReward(reply.clientReward, { onCloseCB: () => tell('领取成功') });
  };

  GetDecomposeInfo = async (): Promise<void> => {
    const reply = await ask('decompose', 'GetDecomposeInfo');
    if (reply) this.DecomposeInfo = reply.info;
  };

  GetDecomposeRewards = async (type: number): Promise<void> => {
    const reply = await ask('decompose', 'GetDecomposeRewards', { type });
    if (!reply) return;
    this.DecomposeInfo = reply.info;
    GameMVC.backpackPy.handleClientReward(reply.clientReward);
  };

  getDecomposeProcess = (type: number): number =>
    this.DecomposeInfo?.coreInfo.find(info => info.type === type)?.num ?? 0;
}
