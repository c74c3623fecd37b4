import { facade } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { ENTITY_2_NAME, VIEW_SOURCE } from '../../data/display/screens.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { HeroArtifactType } from '../../data/enums/hero.ts';
import type { HeroArtifactVO, HeroEquipVO } from '../../data/vo/gear.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';

interface Params {
  entityType: number;
  heroUuid: string;
  /** Place on the hero; only for equipment. */
  type?: number | undefined;
}

type Candidate = HeroArtifactVO | HeroEquipVO;

class CandidateItem extends skinned('GearCandidateSkin', ItemRenderer)<Candidate> {
  protected override dataChanged(): void {
    const { code, entityType } = this.data;
    this.item.updateData({ vo: this.data, code, type: entityType });
  }
}

const relicOrder = ({ config, level, num = 0, code }: HeroArtifactVO): number[] => [
  -(config?.color ?? 0),
  -(config?.sectionLevel ?? 0),
  -level,
  num,
  code,
];

const byKeys = (a: readonly number[], b: readonly number[]): number =>
  a.map((key, index) => key - b[index]!).find(Boolean) ?? 0;

/** Everything free that fits, the best first. */
function candidatesFor({ entityType, type }: Params): Candidate[] {
  const { heroThingPy } = GameMVC;
  if (entityType === EEntityType.EEntityTypeHeroEquip)
    return heroThingPy
      .getHeroEquips('')
      .filter(equip => equip.type === type)
      .sort((a, b) => b.fightCap - a.fightCap);
  return heroThingPy
    .getHeroArtifactByHeroUuid('')
    .filter(({ config }) => config?.type === HeroArtifactType.Normal)
    .sort((a, b) => byKeys(relicOrder(a), relicOrder(b)));
}

/** What a hero could wear in one place. The choice is confirmed where its details are shown. */
export class HeroThingSelectPanel extends skinned('HeroThingSelectPanelSkin', BasePanel)<Params> {
  #params: Params | undefined;

  override perShow(params: Params): boolean {
    return this.#find(params).length > 0;
  }

  protected override childrenCreated(): void {
    this.list_things.onItemTap((candidate: Candidate) => this.#choose(candidate));
  }

  override updateView(params = this.#params): void {
    super.updateView();
    if (!params) return;
    this.#params = params;
    this.frame.title = `请选择英雄${ENTITY_2_NAME[params.entityType]}`;
    const candidates = this.#find(params);
    this.list_things.show(CandidateItem, candidates);
    if (!candidates.length) this.hide();
  }

  #find(params: Params): Candidate[] {
    const candidates = candidatesFor(params);
    if (!candidates.length) tell(`无替换的${ENTITY_2_NAME[params.entityType]}`);
    return candidates;
  }

  #choose(vo: Candidate): void {
    const { entityType, heroUuid } = this.#params!;
    const hero = GameMVC.heroPy.allHeroByUuid.get(heroUuid);
    if (!hero) return;
    facade().showSubView('HeroThingMediator', 'MAIN', {
      vo,
      entityType,
      hero,
      source: VIEW_SOURCE.PUTON,
      doneCB: () => this.hide(),
    });
  }
}
