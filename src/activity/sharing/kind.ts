import { EActivityType } from '../../data/enums/EActivityType.ts';
import { claim, never, type Kinds } from '../ActivityKind.ts';
import { ActivityFriendShare } from './ActivityFriendShare.ts';
import { ActivityInviteCode } from './ActivityInviteCode.ts';
import { ActivityWeChatShareCommonPanel } from './ActivityWeChatShareCommonPanel.ts';

export const sharing: Kinds = [
  { codes: [EActivityType.FriendShare], View: ActivityFriendShare, ...claim },
  { codes: [EActivityType.InvitationCode], View: ActivityInviteCode, isOpen: never },
  { codes: [EActivityType.WeChatShare], View: ActivityWeChatShareCommonPanel, isOpen: never },
];
