import type { AgentConfig } from '../app/agentConfig.ts';
import { CHECKING, OTHER, SWITCH } from '../data/enums/SWITCH.ts';

const keys = (table: Record<string, number>) =>
  new Map(Object.entries(table).map(([key, id]) => [id, key] as const));
const [checking, other] = [keys(CHECKING), keys(OTHER)];

/** These can be narrowed by a page parameter of this name, where the configuration has them on. */
export const narrowedBy: Partial<Record<number, string>> = {
  [SWITCH.Recharge]: 'isCheckingRecharge',
  [SWITCH.Switch_Share]: 'Switch_Share',
  [SWITCH.SwitchMicDownload]: 'SwitchMicDownload',
  [SWITCH.SwitchGuanzhu]: 'SwitchGuanzhu',
};

export function readSwitch(config: AgentConfig, id: number): unknown {
  if (!config.isChecking) return undefined;
  const key = checking.get(id);
  return key ? config.isChecking[key] : config.other?.[other.get(id) ?? ''];
}
