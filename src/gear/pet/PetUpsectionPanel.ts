/*
 * Fits the shared section panel of companions to pets: it supplies the title, the pets' ladder and
 * the request that PetPy sends.
 */
import { GameMVC } from '../../app/GameMVC.ts';
import { CompanionUpsectionPanel } from '../companion/CompanionUpsectionPanel.ts';
import { ladderOf, type PetKind } from './growth.ts';
import type { PetVO } from './PetVO.ts';

export class PetUpsectionPanel extends CompanionUpsectionPanel<PetKind, PetVO> {
  protected override readonly title = '宠物进阶';
  protected override readonly ladderOf = ladderOf;
  protected override readonly request = (pet: PetVO) => GameMVC.petPy.PetUpSection(pet);
}
