import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { classByName } from '../../engine/classes.ts';

interface Companion {
  picture: 'pet' | 'weapon';
  type: number;
  module: number;
  title: string;
  owned: () => ReadonlyMap<string, { uuid: string; pos: number }>;
  /** The player's own one that goes with a team; empty: none. */
  inTeam: (teamId: number) => string;
  carry: (uuid: string) => Promise<unknown>;
  changeIn: (teamId: number, uuid: string) => Promise<unknown>;
}

const carried = (owned: Companion['owned']): string =>
  [...owned().values()].find(({ pos }) => pos)?.uuid ?? '';

const pets = () => GameMVC.petPy.allPetByUuid;
const weapons = () => GameMVC.magicalArtifactPy.allMagicalArtifactByUuid;

/** A pet and a magical weapon go with every team. */
export const companions: readonly Companion[] = [
  {
    picture: 'pet',
    type: EEntityType.EEntityTypePet,
    module: MODULE.Pet,
    title: '请选择宠物',
    owned: pets,
    inTeam: teamId =>
      teamId ? (GameMVC.heroMutiTeamPy.getTeam(teamId)?.pet.originalUuid ?? '') : carried(pets),
    carry: uuid => GameMVC.petPy.PetPutOn({ uuid }),
    changeIn: (teamId, uuid) => GameMVC.heroMutiTeamPy.changePet(teamId, uuid),
  },
  {
    picture: 'weapon',
    type: EEntityType.EEntityTypeMagical,
    module: MODULE.Magical,
    title: '请选择神兵',
    owned: weapons,
    inTeam: teamId =>
      teamId ? (GameMVC.heroMutiTeamPy.getTeam(teamId)?.magical.originalUuid ?? '') : carried(weapons),
    carry: uuid => GameMVC.magicalArtifactPy.MagicalPutOn({ uuid }),
    changeIn: (teamId, uuid) => GameMVC.heroMutiTeamPy.changeMagical(teamId, uuid),
  },
];

/** Lets the player choose who goes with a team. */
export function changeCompanion(
  { type, module, title, owned, inTeam, carry, changeIn }: Companion,
  teamId: number,
): void {
  if (!Utils.UnlockMgr.isUnlocked(module)) return tell('未开启');
  if (teamId && !GameMVC.heroMutiTeamPy.getTeam(teamId)?.heroList.length) return tell('该阵容没有上阵英雄');
  const before = inTeam(teamId);
  const selectUuids = before ? [before] : [];
  const obj = new (classByName('CommonChosePanel'))({
    title,
    type,
    getInfos: owned,
    selectUuids,
    singleChoose: true,
    uniNum: true,
    noCloseAsConfirm: true,
  });
  PopUpManager.addPopUp({
    obj,
    closeCB: async (chosen: any) => {
      const uuid: string | undefined = chosen?.[0];
      if (!uuid || uuid === before) return;
      if (teamId) await changeIn(teamId, uuid);
      else if (await carry(uuid)) facade().updateView('HeroMutiTeamMediator', 'MAIN');
    },
  });
}
