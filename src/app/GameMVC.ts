import type { Classes } from '../engine/classes.ts';

/**
 * All stores and mediators under the names that `roster.ts` gives them; its list is also their type. Start-up fills
 * it in, so that features meet without importing each other.
 */
export interface GameMVC {}

export const GameMVC = {} as GameMVC;

/** The classes of the mediators by their names, from the same list. */
export interface Mediators {}

/** What any panel may be given besides its own parameters. */
export interface PanelParams {
  /** False: only its buttons close it. */
  clickDarkClose?: boolean;
  closeCB?: (params: any) => void;
}

/** A row of a mediator's `VIEWS`: the class, or its name where it belongs to another feature. */
type ViewIn<Row> = Row extends { View: infer View } ? View : Row extends keyof Classes ? Classes[Row] : Row;

interface ViewOf<Declared, Read> {
  setUpdateParamsAfterCreated(params: Declared): void;
  updateView(params?: Read, ...more: any[]): void;
}

/** What the class declares, and what it reads beyond that. */
type ParamsIn<Row> =
  ViewIn<Row> extends new (...args: any[]) => ViewOf<infer Declared, infer Read>
    ? [Declared, NonNullable<Read> & PanelParams]
    : never;

type Views<Name extends keyof Mediators> = Mediators[Name] extends { VIEWS: infer All; SV: infer Numbers }
  ? Pick<All, keyof All & keyof Numbers>
  : never;

/** The keys of a mediator's views. */
export type ViewKey<Name extends keyof Mediators> = keyof Views<Name> & string;

/** What a view reads when it is shown or updated. */
export type ViewParams<Name extends keyof Mediators, Key extends ViewKey<Name>> =
  ParamsIn<Views<Name>[Key]> extends [infer Declared, infer Read] ? Declared & Read : never;

/** The parameters as arguments: they can be left out where the class needs none. */
export type ViewArgs<Name extends keyof Mediators, Key extends ViewKey<Name>> = {} extends ParamsIn<
  Views<Name>[Key]
>[0]
  ? [params?: ViewParams<Name, Key>]
  : [params: ViewParams<Name, Key>];

/** The keys of views that show something without being told what. */
export type OpenKey<Name extends keyof Mediators> = {
  [Key in ViewKey<Name>]: [] extends ViewArgs<Name, Key> ? Key : never;
}[ViewKey<Name>];

/** The view as its class has it. */
export type ViewFrom<Name extends keyof Mediators, Key extends ViewKey<Name>> =
  ViewIn<Views<Name>[Key]> extends new (...args: any[]) => infer View ? View : never;

type Interests = InstanceType<Mediators[keyof Mediators]>['interests'];

/** What all who hear a notification read of its body, as they declare it in their `interests`. */
type Heard<Name extends string, All = Interests> = (
  All extends Record<Name, infer React> ? React : never
) extends (body: infer Body) => void
  ? Body
  : unknown;

/** A body that nobody reads doesn't compile. */
export type BodyArgs<Name extends string> =
  unknown extends Heard<Name>
    ? []
    : undefined extends Heard<Name>
      ? [body?: Heard<Name>]
      : [body: Heard<Name>];
