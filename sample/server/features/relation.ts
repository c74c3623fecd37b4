import type { Handlers } from '../handlers.ts';

/** Nobody has been invited, and nothing was done on the channel. */
export const relation: Handlers<'relation'> = {
  GetRelationInfo: ({ relationType }) => ({
    info: { relationType, upRelationInfo: [], downRelationInfo: [], targeted: [], redBagInfo: [] },
  }),
};

export const operation: Handlers<'operation'> = {
  HasExec: () => ({ ret: 0 }),
};
