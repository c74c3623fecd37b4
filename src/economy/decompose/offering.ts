import { EEntityType } from '../../data/enums/economy.ts';
import type { decompose } from '../../gen/messages.ts';

/** A thing to be decomposed: what is unique by its uuid, an item by its code. */
export interface Offering {
  uuid?: string;
  code?: number | string;
  num?: number | undefined;
}

/** How the server wants to hear of them. */
export function offering(type: number, things: readonly Offering[]): decompose.Decompose {
  const items = new Map<number, number>();
  if (type === EEntityType.EEntityTypeItem)
    for (const { code } of things) {
      // Units of one item may be told apart by what follows its code: "30000031_2".
      const item = Number.parseInt(String(code));
      items.set(item, (items.get(item) ?? 0) + 1);
    }
  const ofType = (wanted: number) => (type === wanted ? things : []);
  return {
    type,
    heroUuids: ofType(EEntityType.EEntityTypeHero).map(({ uuid = '' }) => ({ heroUuid: uuid, num: 1 })),
    equipUuids: ofType(EEntityType.EEntityTypeHeroEquip).map(({ uuid = '', num }) => ({
      equipUuid: uuid,
      num: num || 1,
    })),
    artifactUuids: ofType(EEntityType.EEntityTypeHeroArtifact).map(({ uuid = '', num }) => ({
      artifactUuid: uuid,
      num: num || 1,
    })),
    itemCostList: [...items].map(([code, num]) => ({ code, num })),
  };
}
