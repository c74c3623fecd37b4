import { BatchTextureArray, InstructionSet, type Renderer } from 'pixi.js';

// What PixiJS would gather for as long as the game runs.

/** Each batch would keep a place for every texture that it ever drew, and new words are new textures. */
BatchTextureArray.prototype.clear = function clear(this: BatchTextureArray): void {
  this.textures.fill(null as never, 0, this.count);
  this.ids = Object.create(null) as typeof this.ids;
  this.count = 0;
};

/** What was drawn once would stay in the list behind what is drawn now: whole screens that have closed. */
InstructionSet.prototype.reset = function reset(this: InstructionSet): void {
  this.instructionSize = this.instructions.length = 0;
};

/** Touches are our own; PixiJS would keep a record of every finger that ever touched the screen. */
export const ignoreTouches = ({ events }: Renderer): void => events.setTargetElement(null as never);
