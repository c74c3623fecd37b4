import { Utils } from '../../app/Utils.ts';
import { EActivityType } from '../../data/enums/EActivityType.ts';
import { operate, type Kinds } from '../ActivityKind.ts';
import { VIPPrivilegeView } from './VIPPrivilegeView.ts';

export const qqzone: Kinds = [
  {
    codes: [EActivityType.QQZoneVipGift],
    View: VIPPrivilegeView,
    ...operate,
    isOpen: () => Utils.agentConfig.other?.isJhb,
  },
];
