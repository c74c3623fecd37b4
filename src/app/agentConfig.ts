/** The channel's configuration: its identity, addresses, versions and switches. */
export interface AgentConfig {
  /** Code of the channel; "test" marks a test build. */
  AgentCode: string;
  AgentKey?: string;
  AgentName?: string;
  AgentCodeSwitch?: string;
  ProjectName?: string;
  CodeVersion?: string;
  VersionTime?: string;
  /** Version of the resource configuration. */
  JSVer?: number | string;
  /** Base address of the channel's web API. */
  HttpSerever: string;
  HttpUnitServer?: string;
  gameUrl?: string;
  htmlName?: string;
  IsDebug?: boolean;
  isRuntime?: number | boolean;
  isHttps?: boolean | number;
  isHunFu?: boolean | number;
  /** Set: accounts come from the channel. Otherwise the game has its own. */
  thirdUserSystem?: number | boolean;
  channelName?: string;
  OffLineTest?: boolean;
  /** The client speaks by its own protocol; the channel brings no "game_proto". */
  jsPb?: boolean;
  RemoteResHost?: string;
  RemoteResHostForWeb?: string;
  needGetOrderBySDK?: boolean | number;
  clientPasswd?: string;
  uuid?: string;
  testCase?: unknown;
  SERVER_KEY?: string;
  isChecking?: Record<string, any>;
  other?: Record<string, any>;
}

/** An error page or another service's answer is no configuration. */
export function isAgentConfig(value: unknown): value is AgentConfig {
  const { AgentCode, HttpSerever } = (value ?? {}) as Partial<AgentConfig>;
  return typeof AgentCode === 'string' && typeof HttpSerever === 'string';
}
