import type { AgentConfig } from '../../src/app/agentConfig.ts';

/** The secret of the sample world's web API; a real channel has its own. */
export const SIGNING_KEY = 'sample-world';

/** A channel of our own: accounts, servers and addresses of the sample world. */
export const agentConfig: AgentConfig = {
  AgentCode: 'sample',
  AgentName: 'sample',
  ProjectName: 'tarsevel',
  CodeVersion: '1.0.0',
  VersionTime: '2026-12-22',
  HttpSerever: '/api',
  HttpUnitServer: '/unit',
  thirdUserSystem: 0,
  channelName: '',
  IsDebug: false,
  isChecking: { FPS: 60, SWITCH_DUNGEON: true, SwitchZzq: true, Switch_Share: true },
  other: { qq: '600 718 293', email: 'kefu@tarsevel.example' },
};
