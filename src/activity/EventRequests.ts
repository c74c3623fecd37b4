import { facade, notify } from '../app/AppFacade.ts';
import { CN } from '../app/CN.ts';
import { fight } from '../app/fight.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { ask } from '../app/messages.ts';
import { tell } from '../app/tell.ts';
import { Utils } from '../app/Utils.ts';
import { EBattleResult, EBattleType } from '../data/enums/battle.ts';
import { EActivityType } from '../data/enums/EActivityType.ts';
import { readJson } from '../engine/json.ts';
import type { activity } from '../gen/messages.ts';

const { ExtremeBattle, ZoneFishing } = EActivityType;

/** A stage that was fought once can be skipped later. */
const FOUGHT = 'EXTREMECHALLENGE_PREFIX';

interface FishingRequest extends activity.FishingOperation {
  /** Comes back with the answer. */
  content?: unknown;
}

/** Requests of events that have messages of their own. */
export class EventRequests {
  // ---- The ladder of extreme battles

  ChallengeExtremeChallenge(): void {
    const activity = GameMVC.activityPy.allActivityData[ExtremeBattle];
    if (!activity?.data) return tell('活动数据错误');
    const stage: number = activity.data.id;
    fight(
      EBattleType.EBattleTypeExtremeBattle,
      'activity',
      'ChallengeExtremeBattle',
      {},
      ({ result, cbRet }) => {
        const isWon = result === EBattleResult.EBattleResultWin;
        tell(isWon ? `恭喜您挑战第${stage}关成功` : `很遗憾,您挑战第${stage}关失败`);
        Utils.LocalStorageUtil.setItem(FOUGHT + stage, 'true');
        if (cbRet?.info) activity.updateData(cbRet.info);
        if (!activity.data.passed) GameMVC.activityMed.showViewByCode(ExtremeBattle);
        notify(CN.MAIN_UPDATE_BTN);
      },
      { bg: 'fight_scene_xstz_png' },
    );
  }

  // ---- Fishing

  async FishingOperation(
    { content, ...body }: FishingRequest,
    answered?: (answer: { info: unknown; content: unknown }) => void,
    done?: () => void,
  ): Promise<void> {
    const reply = await ask('activity', 'FishingOperation', body);
    if (!reply) return;
    if (reply.info) GameMVC.activityPy.updateData_View_Reward(body.code ?? ZoneFishing, reply);
    else GameMVC.backpackPy.handleClientReward(reply.clientReward);
    answered?.({ info: readJson(reply.info), content });
    done?.();
  }

  async FishingGetEnemyInfo(
    targetId: number,
    answered: (reply: activity.FishingGetEnemyInfoR) => void,
  ): Promise<void> {
    const reply = await ask('activity', 'FishingGetEnemyInfo', { targetId });
    if (reply) answered(reply);
  }

  /** A fight for another player's fish. */
  FishingChallenge({ type, target }: FishingRequest, done?: () => void): void {
    fight(
      EBattleType.EBattleTypeFishingSnatch,
      'activity',
      'FishingOperation',
      { code: ZoneFishing, type, target },
      ({ cbRet }) => {
        if (cbRet?.info) GameMVC.activityPy.updateData_View_Reward(ZoneFishing, cbRet);
        GameMVC.activityMed.showViewByCode(ZoneFishing);
        done?.();
      },
      { ignoreStringWay: true },
    );
  }

  // ---- The brave book's chest

  async BraveBookHuntTreasure(costIndex: number): Promise<void> {
    const reply = await ask('activity', 'BraveBookHuntTreasure', { costIndex });
    if (reply?.rewardShow?.length)
      facade().showSubView('CommonMediator', 'REWARD_PANEL', { rewards: reply.rewardShow });
  }

  // ---- Invitation codes

  async GetInvitationCodeInfo(
    code: number,
    answered: (info: activity.InvitationCodeInfo | undefined) => void,
  ): Promise<void> {
    const reply = await ask('activity', 'GetInvitationCodeInfo', { code });
    if (reply) answered(reply.info);
  }

  async UseInvitationCode(body: { code: number; invitationCode: string }, done?: () => void): Promise<void> {
    const reply = await ask('activity', 'UseInvitationCode', body);
    if (!reply) return;
    GameMVC.backpackPy.handleClientReward(reply.clientReward);
    done?.();
  }
}
