import { BattleEntityType, EBattleResult, EBattleType } from '../../data/enums/battle.ts';
import type { battle, battleDef } from '../../gen/messages.ts';

const SKILL = 1001;

const fighter = (entityId: number, code: number, life: number): battleDef.SBattleEntity => ({
  entityId,
  code,
  type: entityId > 200 ? BattleEntityType.Creep : BattleEntityType.Hero,
  life,
  lifeMax: life,
  anger: 50,
  angerMax: 100,
  level: 10,
  dermaCode: 0,
});

/** Records for developers, by the keys that they type: one blow, one win. */
export const GUIDE_INNER_FIGHT: Record<string, battle.SBattleResultP> = {
  a: {
    result: EBattleResult.EBattleResultWin,
    battleType: EBattleType.EBattleTypeRisk,
    clientReward: { rewards: [{ type: 1, code: 2, num: 100 }] } as never,
    teams: [
      {
        playerId: 1,
        name: '先锋',
        camp: 1,
        positionType: 0,
        avatar: 'head_001_1',
        level: 10,
        frame: '',
        magical: { entityId: 110, code: 120_000_001, anger: 0, angerMax: 100 },
        entities: [fighter(111, 40_001_005, 900), fighter(112, 40_002_005, 900)],
      },
      { playerId: 0, name: '', camp: 2, positionType: 0, entities: [fighter(211, 3, 500)] },
    ],
    battleInfo: {
      uuid: 'sample-a',
      battleDt: 0,
      rounds: [
        {
          roundNum: 1,
          beforeBattleRes: [],
          afterBattleRes: [],
          seqAttack: [
            {
              entityId: 111,
              skillId: SKILL,
              life: 900,
              anger: 90,
              buffStatus: [],
              buffRemove: [],
              seqBattleEffect: [
                {
                  seqBattleRes: [
                    {
                      entityId: 211,
                      skillId: SKILL,
                      status: 0,
                      value: -500,
                      life: 0,
                      anger: 50,
                      buffAdd: [{ type: 1, value: 0 }],
                      buffRemove: [],
                    },
                  ],
                },
              ],
            },
          ],
        },
      ],
    },
    entityResults: [110, 111, 112, 211].map(entityId => ({
      entityId,
      totalHurt: entityId === 111 ? 500 : 0,
      totalCure: 0,
      life: entityId === 211 ? 0 : 900,
    })),
    normalRewards: [{ type: 1, code: 2, num: 100 }],
    extRewards: [],
  },
};
