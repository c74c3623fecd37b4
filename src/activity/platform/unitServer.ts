import { Utils } from '../../app/Utils.ts';
import { host } from '../../engine/page.ts';
import { readRecord } from '../../engine/json.ts';

/** Scripts beside the game servers. No answer gives nothing. */
export const askUnitServer = (
  script: string,
  params: Record<string, string | number | undefined>,
): Promise<{ code?: number; success?: number | string } | undefined> =>
  Utils.Http.getByUrl(`${Utils.agentConfig.HttpUnitServer}/${script}${Utils.Http.decorateParams(params)}`);

/** What the platform calls the player and the game. */
export function platformIds(): { pid: string | number; gid: string | number } {
  const { pid, _pid, gid, _gid } = host.xyxPlatform ?? readRecord(host.h5VexSDK?.urlKV?.login_ext);
  return { pid: pid || _pid || 0, gid: gid || _gid || 0 };
}
