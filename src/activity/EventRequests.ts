import { facade } from '../app/AppFacade.ts';
import { fight } from '../app/fight.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { history } from '../app/history.ts';
import { ask } from '../app/messages.ts';
import { tell } from '../app/tell.ts';
import { Utils } from '../app/Utils.ts';
import { EBattleResult, EBattleType } from '../data/enums/battle.ts';
import { EActivityType } from '../data/enums/EActivityType.ts';
import type { activity } from '../gen/messages.ts';
import { recordOf } from './base/byCode.ts';
import type { LadderActivity } from './extreme/stages.ts';

const { ExtremeBattle, ZoneFishing } = EActivityType;

/** A stage that was fought once can be skipped later. */
const FOUGHT = 'EXTREMECHALLENGE_PREFIX';

/** Leads back from a battle, but for whom its result has led elsewhere. */
function wayBackTo(code: number): (battles: number) => void {
  const [isStillHere, from] = [history.watch(), history.current()];
  return battles => {
    if (battles ? history.isAt(from) : isStillHere()) GameMVC.activityMed.showIfOpen(code);
  };
}

/** Requests of events that have messages of their own. */
export class EventRequests {
  // ---- The ladder of extreme battles

  ChallengeExtremeChallenge(): void {
    const activity = recordOf<LadderActivity>(ExtremeBattle);
    if (!activity?.data) return tell('活动数据错误');
    const { id: stage = 1 } = activity.data;
    const goBack = wayBackTo(ExtremeBattle);
    fight(
      EBattleType.EBattleTypeExtremeBattle,
      'activity',
      'ChallengeExtremeBattle',
      {},
      ({ result, cbRet, totalC }) => {
        const isWon = result === EBattleResult.EBattleResultWin;
        // Refused or unanswered, there was no battle.
        if (totalC) {
          tell(isWon ? `恭喜您挑战第${stage}关成功` : `很遗憾,您挑战第${stage}关失败`);
          Utils.LocalStorageUtil.setItem(FOUGHT + stage, 'true');
        }
        if (cbRet?.info) activity.updateData(cbRet.info);
        if (!activity.data.passed) goBack(totalC);
      },
      { bg: 'fight_scene_xstz_png' },
    );
  }

  // ---- Fishing

  FishingOperation(body: activity.FishingOperation): Promise<activity.FishingOperationR | undefined> {
    return GameMVC.activityPy.claim(ZoneFishing, 'FishingOperation', body);
  }

  FishingGetEnemyInfo(targetId: number): Promise<activity.FishingGetEnemyInfoR | undefined> {
    return ask('activity', 'FishingGetEnemyInfo', { targetId });
  }

  /** A fight for another player's fish. */
  FishingChallenge({ type, target }: activity.FishingOperation, done?: () => void): void {
    const goBack = wayBackTo(ZoneFishing);
    fight(
      EBattleType.EBattleTypeFishingSnatch,
      'activity',
      'FishingOperation',
      { code: ZoneFishing, type, target },
      ({ cbRet, totalC }) => {
        GameMVC.backpackPy.handleClientReward(cbRet?.clientReward);
        // It may have been fought all the same, and the answer comes too late.
        if (!cbRet) void GameMVC.activityPy.GetActivityInfo(ZoneFishing);
        goBack(totalC);
        done?.();
      },
      {
        ignoreStringWay: true,
        // At once: what is told during the battle is newer.
        reqCB: ({ info }) => GameMVC.activityPy.updateData_View_Reward(ZoneFishing, { info }),
      },
    );
  }

  // ---- The brave book's chest

  async BraveBookHuntTreasure(costIndex: number): Promise<void> {
    const reply = await ask('activity', 'BraveBookHuntTreasure', { costIndex });
    if (reply?.rewardShow?.length)
      facade().showSubView('CommonMediator', 'REWARD_PANEL', { rewards: reply.rewardShow });
  }

  // ---- Invitation codes

  async GetInvitationCodeInfo(code: number): Promise<activity.InvitationCodeInfo | undefined> {
    return (await ask('activity', 'GetInvitationCodeInfo', { code }))?.info;
  }

  async UseInvitationCode(
    body: activity.UseInvitationCode,
  ): Promise<activity.UseInvitationCodeR | undefined> {
    const reply = await ask('activity', 'UseInvitationCode', body);
    GameMVC.backpackPy.handleClientReward(reply?.clientReward);
    return reply;
  }
}
