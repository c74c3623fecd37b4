import { DisplayObject } from './DisplayObject.ts';
import { peerFactory, type Peer, type PeerFactory, type ShapeCommand } from './Peer.ts';
import { X, type Axis } from './layout.ts';

/** Plain forms drawn by code. Its natural size is what it covers; a shape can be a mask. */
export class Shape extends DisplayObject {
  override touchEnabled = true;
  #commands: ShapeCommand[] = [];
  #right = 0;
  #bottom = 0;

  rect(x: number, y: number, width: number, height: number, color = 0, alpha = 1, radius = 0): this {
    return this.#add({ kind: 'rect', x, y, width, height, radius, color, alpha }, [
      x,
      y,
      x + width,
      y + height,
    ]);
  }

  polygon(points: readonly number[], color = 0, alpha = 1): this {
    return this.#add({ kind: 'polygon', points, color, alpha }, points);
  }

  line(points: readonly number[], width = 1, color = 0, alpha = 1): this {
    return this.#add({ kind: 'line', points, width, color, alpha }, points);
  }

  /** A wedge between two angles: 0 points to the right, clockwise. */
  pie(
    x: number,
    y: number,
    radius: number,
    from: number,
    to: number,
    color = 0,
    alpha = 1,
    anticlockwise = false,
  ): this {
    const full = Math.abs(to - from) >= 360;
    let sweep = full ? 360 : (((to - from) % 360) + 360) % 360;
    if (anticlockwise) sweep = full ? -360 : sweep - 360;
    const steps = Math.max(1, Math.ceil(Math.abs(sweep) / 4));
    const points = full ? [] : [x, y];
    for (let step = 0; step <= steps; step++) {
      const angle = ((from + (sweep * step) / steps) * Math.PI) / 180;
      points.push(x + radius * Math.cos(angle), y + radius * Math.sin(angle));
    }
    return this.polygon(points, color, alpha);
  }

  clear(): this {
    this.#commands = [];
    this.#right = this.#bottom = 0;
    return this.#changed();
  }

  override measure(axis: Axis): number {
    return axis === X ? this.#right : this.#bottom;
  }

  protected override createPeer(factory: PeerFactory): Peer {
    const peer = factory.shape();
    factory.setShape(peer, this.#commands);
    return peer;
  }

  #add(command: ShapeCommand, points: readonly number[]): this {
    this.#commands.push(command);
    for (let i = 0; i < points.length; i += 2) {
      this.#right = Math.max(this.#right, points[i]!);
      this.#bottom = Math.max(this.#bottom, points[i + 1]!);
    }
    return this.#changed();
  }

  #changed(): this {
    if (this.peer) peerFactory()!.setShape(this.peer, this.#commands);
    if (this.explicitWidth === undefined || this.explicitHeight === undefined) {
      this.setActualSize(this.explicitWidth ?? this.#right, this.explicitHeight ?? this.#bottom);
      this.invalidateLayout();
    }
    return this;
  }
}
