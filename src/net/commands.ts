type Callback = (answer?: any) => void;

/**
 * What the game asks of a page or a mini-game host by `cmd({ type, … }, callback)`; some bring the callback as `cb`. A
 * host does nothing for those that it doesn't know. Deeds that are rewarded stand in the page's parameters afterwards.
 */
interface Commands {
  // ---- Players
  /** "CreateRole", "EnterMain", "PlayerLevelUp" …, and how the player is doing. */
  DeliverData: { params: { type: string; data: Record<string, unknown> } };
  /** Leaves the account. */
  SwitchAccount: {};
  /** The account has come in elsewhere: answers at once, `{ tips, clickCB }`, with other words and another way on. */
  DingHaoTiShi: {};
  /** Answers `{ vaild: true }` if players may write it. */
  CheckTextVaild: { text: string };
  /** Opens the customer service. */
  PopKeFu: {};
  /** Answers with a text when the record of the screen has ended. */
  VideoRecord: { recordType: 'begin' | 'end' };
  setDebugModel: { value: boolean };

  // ---- Real names
  /** Answers `{ data: { realName, idNumber } }`, as far as they are known. */
  getCertificationMessage: { cb: Callback };
  /** Answers `{ code: 200 }` if they belong together. */
  nameCertification: { name: string; num: string; cb: Callback };
  /** Answers `{ code: 200 }` when it was sent. */
  sendCertificateCode: { phone: string; cb: Callback };

  // ---- Payments
  /** Answers when the player may have paid, or payments have opened. */
  CheckRecharge: { level: number };
  /** With `needGetOrderBySDK`: the order that the web API is asked for, and the one that it gave. */
  GetOrderBySDK: { params: object };
  SetOrderBySDK: { params: object };

  // ---- Deeds that are rewarded
  /** Follows the game's account: `Act_GuanZhuGongZhongHao`. */
  GuanZhuGongZhongHao: {};
  /** Certifies the real name: `Act_ShiMingRenZheng`. */
  ShiMingRenZheng: { cb: Callback };
  /** Installs the app: `Act_WeiDuanXiaZai`. */
  WeiDuanXiaZai: { cb: Callback };

  // ---- Mini-games
  /** Answers whether the player lets the game see name and portrait. */
  AuthSetting: { scope: 'scope.userInfo' };
  /** Answers with them: `{ nickName, avatarUrl }`. */
  GetOpenData: {};
  /** Takes away its own button that the player is asked by. */
  HideUserBtn: {};
  /** Answers 0 when the account is bound. */
  BindAccount: {};
  /** Gives the gift of the customer service. */
  GetcCusward: { role_id: number | undefined; server_id: number | string | undefined };
  /** The player's strength has changed. */
  qqxyx_postMessage: { fightCap: number };
  /** How far the player is in the tasks of the red bag. */
  redbag_submit: { data: object[] };
}

export type Command = { [Type in keyof Commands]: { type: Type } & Commands[Type] }[keyof Commands];
