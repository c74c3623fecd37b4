import { BatchTextureArray, InstructionSet } from 'pixi.js';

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
