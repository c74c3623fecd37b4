import type { Filter } from './filters.ts';
import type { Bitmap, Picture } from './Picture.ts';

/**
 * What draws a display object. Objects of the drawing library satisfy it as they are, and setters write
 * through to them. An object without a stage, or a game without a screen (tests), has no peer.
 */
export interface Peer {
  x: number;
  y: number;
  /** Radians. */
  rotation: number;
  alpha: number;
  visible: boolean;
  readonly scale: { set(x: number, y: number): void };
  readonly pivot: { set(x: number, y: number): void };
  readonly children: readonly unknown[];
  addChildAt(child: Peer, index: number): unknown;
  removeChild(child: Peer): unknown;
}

/** a c x / b d y */
export interface Matrix {
  a: number;
  b: number;
  c: number;
  d: number;
  x: number;
  y: number;
}

/** A picture that bends, on triangles. */
export interface Net {
  /** Where each corner lies on the picture, from 0 to 1. */
  readonly uvs: Float32Array;
  readonly triangles: Uint32Array;
  /** And where in the image's own space. */
  readonly corners: Float32Array;
}

export interface ImageStyle {
  width: number;
  height: number;
  /** Insets of the unstretched edges: top, right, bottom, left. */
  scale9?: readonly number[];
  tint: number;
  grey: boolean;
  net?: Net | undefined;
}

/** Stretched as it is, in nine slices, repeated, or on a net. */
export type ImageKind = 'plain' | 'sliced' | 'tiled' | 'bent';

/** One piece of text in one style; x and y are the left end of its baseline. */
export interface TextPiece {
  text: string;
  x: number;
  y: number;
  width: number;
  /** As CSS writes it, with the size. */
  font: string;
  size: number;
  color: number;
  stroke: number;
  strokeColor: number;
  underline: boolean;
}

export type ShapeCommand =
  | { kind: 'polygon'; points: readonly number[]; color: number; alpha: number }
  | {
      kind: 'rect';
      x: number;
      y: number;
      width: number;
      height: number;
      radius: number;
      color: number;
      alpha: number;
    }
  | { kind: 'line'; points: readonly number[]; width: number; color: number; alpha: number };

export interface PeerFactory {
  group(): Peer;
  image(kind: ImageKind): Peer;
  text(): Peer;
  shape(): Peer;
  /** Settles when a picture that has just come can be drawn without a wait. */
  sendImage(bitmap: Bitmap): Promise<void>;
  setImage(peer: Peer, picture: Picture | undefined, style: ImageStyle): void;
  setText(peer: Peer, pieces: readonly TextPiece[], width: number, height: number): void;
  /** Frees what a text holds on the graphics card; `setText` brings it back. */
  releaseText(peer: Peer): void;
  setShape(peer: Peer, commands: readonly ShapeCommand[]): void;
  setFilters(peer: Peer, filters: readonly Filter[]): void;
  setMask(peer: Peer, mask: Peer | undefined): void;
  /** Shows only this rectangle of a group. */
  setClip(peer: Peer, clip: { x: number; y: number; width: number; height: number } | undefined): void;
  /** Places a part of a skeleton: its matrix may be skewed. */
  setMatrix(peer: Peer, matrix: Matrix): void;
  setBlend(peer: Peer, blend: 'normal' | 'add'): void;
  /** Draws a group as one picture of this size, which is painted anew twice a second; or as what it is. */
  setStill(peer: Peer, area: { width: number; height: number } | undefined): void;
}

let factory: PeerFactory | undefined;

export function peerFactory(): PeerFactory | undefined {
  return factory;
}

export function installPeers(installed: PeerFactory | undefined): void {
  factory = installed;
}
