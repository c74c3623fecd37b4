import { clock } from '../clock.ts';
import { DisplayObject } from '../display/DisplayObject.ts';
import { isStretched, X, Y, type Axis } from '../display/layout.ts';
import { peerFactory, type ImageKind, type Net, type Peer, type PeerFactory } from '../display/Peer.ts';
import { Picture } from '../display/Picture.ts';
import { Ev } from '../events.ts';
import { resources } from '../resources.ts';

/** Some code sets the same source many times a second. */
const ASK_AGAIN_AFTER = 5000;

/** A picture: by resource name, "sheet_json.frame", web address, or at hand. */
export class Image extends DisplayObject {
  /** Nobody taps what a picture hides. Glows, locks and signs above other parts turn it off. */
  override touchEnabled: boolean | undefined = true;
  /** Only painted pixels can be touched. */
  pixelHit = false;
  #source: string | Picture | undefined;
  #picture: Picture | undefined;
  #askAgainAt = Infinity;
  #scale9: readonly number[] | undefined;
  #fillMode: 'stretch' | 'tile' = 'stretch';
  #tint = 0xffffff;
  #grey = false;
  #net: Net | undefined;
  #peerKind: ImageKind = 'plain';

  constructor(source?: string | Picture) {
    super();
    if (source) this.source = source;
  }

  /** Nothing or "" empties the image. A picture that arrives after the source was changed is dropped. */
  get source(): string | Picture | undefined {
    return this.#source;
  }
  set source(source: string | Picture | undefined) {
    // What could not be had may be there by now: connections come back.
    if (source === this.#source && clock.time < this.#askAgainAt) return;
    this.#source = source;
    this.#askAgainAt = Infinity;
    if (typeof source === 'string' && source) this.#request(source);
    else this.#show(source instanceof Picture ? source : undefined);
  }

  /** What is shown right now. */
  get picture(): Picture | undefined {
    return this.#picture;
  }

  /** Edges that don't stretch: top, right, bottom, left. The picture's own, if not set. */
  get scale9(): readonly number[] | undefined {
    return this.#scale9 ?? this.#picture?.scale9;
  }
  set scale9(insets: readonly number[] | undefined) {
    this.#scale9 = insets;
    this.#draw();
  }

  get fillMode(): 'stretch' | 'tile' {
    return this.#fillMode;
  }
  set fillMode(value: 'stretch' | 'tile') {
    this.#fillMode = value;
    this.#draw();
  }

  /** Multiplies the picture's colours. */
  get tint(): number {
    return this.#tint;
  }
  set tint(value: number) {
    this.#tint = value;
    this.#draw();
  }

  /** Shows a copy without colours: a filter would be drawn anew in every frame. */
  get grey(): boolean {
    return this.#grey;
  }
  set grey(value: boolean) {
    if (value === this.#grey) return;
    this.#grey = value;
    this.#draw();
  }

  /** Bends the picture. To be set again after its corners have moved. */
  get net(): Net | undefined {
    return this.#net;
  }
  set net(net: Net | undefined) {
    if (!net && !this.#net) return;
    this.#net = net;
    this.#draw();
  }

  override measure(axis: Axis): number {
    return (axis === X ? this.#picture?.width : this.#picture?.height) ?? 0;
  }

  override containsLocal(x: number, y: number): boolean {
    if (!super.containsLocal(x, y)) return false;
    const picture = this.#picture;
    if (!this.pixelHit || !picture) return true;
    return picture.opaqueAt((x / this.width) * picture.width, (y / this.height) * picture.height);
  }

  protected override sizeChanged(): void {
    this.#draw();
  }

  protected override createPeer(factory: PeerFactory): Peer {
    this.#peerKind = this.#kind();
    return factory.image(this.#peerKind);
  }

  protected override peerMade(): void {
    this.#draw();
  }

  #request(source: string): void {
    let arrived = false;
    resources.getAsset(source, data => {
      arrived = true;
      if (this.#source !== source) return;
      if (!data) this.#askAgainAt = clock.time + ASK_AGAIN_AFTER;
      this.#show(data instanceof Picture ? data : undefined);
    });
    // Until the new one is here, the old picture would tell something wrong.
    if (!arrived && this.#picture) this.#show(undefined);
  }

  #show(picture: Picture | undefined): void {
    const resized = picture?.width !== this.#picture?.width || picture?.height !== this.#picture?.height;
    this.#picture = picture;
    if (!isStretched(this, X) && !isStretched(this, Y)) {
      this.setActualSize(
        this.explicitWidth ?? picture?.width ?? 0,
        this.explicitHeight ?? picture?.height ?? 0,
      );
    }
    if (resized && (this.explicitWidth === undefined || this.explicitHeight === undefined))
      this.invalidateLayout();
    this.#draw();
    if (picture) this.emit(Ev.LOADED);
  }

  #draw(): void {
    if (!this.peer) return;
    if (this.#kind() !== this.#peerKind) return this.replacePeer();
    const { width, height, scale9, tint, grey } = this;
    peerFactory()!.setImage(this.peer, this.#picture, { width, height, scale9, tint, grey, net: this.#net });
  }

  #kind(): ImageKind {
    if (this.#net) return 'bent';
    if (this.#fillMode === 'tile') return 'tiled';
    return this.scale9 ? 'sliced' : 'plain';
  }
}
