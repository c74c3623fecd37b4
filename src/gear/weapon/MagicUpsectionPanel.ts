import { GameMVC } from '../../app/GameMVC.ts';
import { CompanionUpsectionPanel } from '../companion/CompanionUpsectionPanel.ts';
import { ladderOf, type WeaponKind } from './growth.ts';
import type { MagicalVO } from './MagicalVO.ts';

export class MagicUpsectionPanel extends CompanionUpsectionPanel<WeaponKind, MagicalVO> {
  protected override readonly title = '神器进阶';
  protected override readonly ladderOf = ladderOf;
  protected override readonly request = (weapon: MagicalVO) =>
    GameMVC.magicalArtifactPy.MagicalUpSection(weapon);
}
