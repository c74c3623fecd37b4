import { BasePanel } from '../../app/BaseFull.ts';

/** Tells how a battle has ended. Its closing ends the battle, also when it comes before the panel was drawn. */
export class BattleEndPanel<Params extends { doneCB?: () => void }> extends BasePanel<Params> {
  protected params!: Params;

  override perShow(params: Params): boolean {
    this.params = params;
    return true;
  }

  override onDestroy(): void {
    this.params.doneCB?.();
  }
}
