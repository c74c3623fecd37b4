import type { DisplayObject } from '../display/DisplayObject.ts';
import { Group } from '../display/Group.ts';
import { Ev } from '../events.ts';
import { guard } from '../guard.ts';
import { theme, type BuiltSkin } from '../skin/theme.ts';

/**
 * A group that a skin fills. The skin's parts become members named by their ids when the component first
 * enters the stage; then `childrenCreated` runs, once, and the creation event follows in the same frame.
 */
export class Component extends Group {
  #skinName: string | undefined;
  #skin: BuiltSkin | undefined;
  #state = '';
  #enabled = true;
  #created = false;

  /** Can be replaced while running. */
  get skinName(): string | undefined {
    return this.#skinName;
  }
  set skinName(name: string | undefined) {
    if (name === this.#skinName) return;
    this.#skinName = name;
    if (this.#skin || this.#created) this.#buildSkin();
  }

  /** True once `childrenCreated` has run. */
  get created(): boolean {
    return this.#created;
  }

  /** One of the states that the skin names; an unknown one shows the normal look. */
  get state(): string {
    return this.#state;
  }
  set state(state: string) {
    this.#state = state;
    this.#skin?.setState(state);
  }

  /** Off: neither the component nor anything in it answers to touches. */
  get enabled(): boolean {
    return this.#enabled;
  }
  set enabled(enabled: boolean) {
    if (enabled === this.#enabled) return;
    this.#enabled = enabled;
    this.enabledChanged();
  }

  /** The skin's parts by their ids, in its order. */
  get parts(): Readonly<Record<string, DisplayObject>> {
    return this.#skin?.parts ?? {};
  }

  hasSkinState(state: string): boolean {
    return this.#skin?.hasState(state) ?? false;
  }

  /** Makes the parts now instead of on the stage, for those who must fill or measure them before. */
  createParts(): void {
    if (!this.#skin && this.#skinName) this.#buildSkin();
  }

  override hitTest(x: number, y: number, isPart = false): DisplayObject | undefined {
    return this.#enabled ? super.hitTest(x, y, isPart) : undefined;
  }

  /** All parts are there and on the stage. */
  protected childrenCreated(): void {}

  /** The skin's parts exist, or others do after a change of skin. */
  protected partsChanged(): void {}

  protected enabledChanged(): void {}

  protected override beforeEnter(): void {
    this.createParts();
  }

  protected override entered(): void {
    if (this.#created) return;
    this.#created = true;
    guard(() => this.childrenCreated());
    this.stage?.afterLayout(() => this.emit(Ev.CREATED));
  }

  #buildSkin(): void {
    const members = this as unknown as Record<string, DisplayObject | undefined>;
    if (this.#skin) {
      this.#skin.dropSize();
      for (const child of this.#skin.children) child.removeSelf();
      for (const id of Object.keys(this.#skin.parts)) delete members[id];
      this.#skin = undefined;
    }
    if (!this.#skinName) return;
    const skin = theme.build(this.#skinName, this);
    this.#skin = skin;
    Object.assign(members, skin.parts);
    skin.children.forEach((child, index) => this.add(child, index));
    skin.setState(this.#state);
    this.partsChanged();
  }
}
