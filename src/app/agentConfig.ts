/** The channel's configuration: its identity, addresses, versions and switches. */
export interface AgentConfig {
  /** Code of the channel; "test" marks a test build. */
  AgentCode: string;
  /** These four are shown to testers. */
  AgentKey?: string;
  AgentName?: string;
  VersionTime?: string;
  testCase?: unknown;
  /** Code of the channel on the second platform of QQ. */
  AgentCodeSwitch?: string;
  /** Part of the key that requests are signed with. */
  ProjectName?: string;
  /** Of the client; servers are told. */
  CodeVersion?: string;
  /** Version of the resource configuration. */
  JSVer?: number | string;
  /** Base address of the channel's web API. */
  HttpSerever: string;
  /** Of its scripts for real names and gift codes. */
  HttpUnitServer?: string;
  /** Where players find the game, and what it is called there. */
  gameUrl?: string;
  htmlName?: string;
  /** Shows testers' buttons. */
  IsDebug?: boolean;
  /** The game talks to an app's shell, where there is one. */
  isRuntime?: number | boolean;
  /** Safe connections to the servers, also from a page that came without. */
  isHttps?: boolean | number;
  /** Players of several channels share the servers. */
  isHunFu?: boolean | number;
  /** Set: the page or the app knows the players. Left out: they register in the game. 0 is for tests: nobody pays. */
  thirdUserSystem?: number | boolean;
  /** A part of the channel, such as one store; an app's shell may name it instead. */
  channelName?: string;
  /** Without servers, from the start on the map. */
  OffLineTest?: boolean;
  /** The client speaks by its own protocol; the channel brings no "game_proto". */
  jsPb?: boolean;
  /** Host of a mini-game's resources. */
  RemoteResHost?: string;
  /** The same for a web page. */
  RemoteResHostForWeb?: string;
  /** The page is told of each order. */
  needGetOrderBySDK?: boolean | number;
  /** Testers enter without the web API, as the account that the page's address or `uuid` names. */
  clientPasswd?: string;
  uuid?: string;
  /** Orders for a page's payment are signed with it. */
  SERVER_KEY?: string;
  /** Switches: src/data/enums/SWITCH.ts. */
  isChecking?: Record<string, any>;
  /** More of them, and `gIAPRate`, `gIAPSuffix`, `gIAPIcon` for prices, `topConnact`, `qq`, `email` for questions. */
  other?: Record<string, any>;
}

/** An error page or another service's answer is no configuration. */
export function isAgentConfig(value: unknown): value is AgentConfig {
  const { AgentCode, HttpSerever } = (value ?? {}) as Partial<AgentConfig>;
  return typeof AgentCode === 'string' && typeof HttpSerever === 'string';
}
