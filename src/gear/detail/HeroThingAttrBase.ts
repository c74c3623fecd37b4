import { Component } from '../../engine/ui/Component.ts';
import type { Piece } from '../piece.ts';

/** One block of the details of something that heroes wear. */
export class HeroThingAttrBase extends Component {
  vo: Piece | undefined;

  /** `source` is where the details were opened. */
  update(vo: Piece, _source: number): void {
    this.vo = vo;
  }
}
