import { GameMVC } from '../../app/GameMVC.ts';
import { Utils } from '../../app/Utils.ts';
import { EActivityType } from '../../data/enums/EActivityType.ts';
import { SWITCH } from '../../data/enums/SWITCH.ts';
import { recordOf } from '../base/byCode.ts';
import { pageParams } from '../../net/pageParams.ts';

const IS_NEW = 'isNewAccountFor_QqxyxRedbag';

/** The red bag is for new accounts that have come by its link; for others the activity has no state. */
export async function admitRedBag(info: unknown): Promise<void> {
  const since = Utils.SDKMgr.getPerformConfig(SWITCH.QQXYX_REDBAG_TIME);
  if (!info || !Utils.SDKMgr.getPerformConfig(SWITCH.check_isqqxyx) || !since) return;
  const isNew = await GameMVC.loginPy.getNewAccountApi(Number(since));
  const params = pageParams();
  params[IS_NEW] ||= isNew;
  if (!params[IS_NEW] || !params.isEnterFromRedBag_QqxyxRedbag) return;
  recordOf(EActivityType.RedBag)?.updateData(info);
  GameMVC.activityMed.showViewByCode(EActivityType.RedBag);
}
