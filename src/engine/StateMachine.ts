/** States and what leads from one to another: `{ idle: { start: 'busy' }, busy: { done: 'idle' } }`. */
type Transitions<State extends string> = Record<State, Partial<Record<string, State>>>;

export class StateMachine<State extends string> {
  constructor(
    private readonly transitions: Transitions<State>,
    public state: State,
    /** Told at once after each transition, also to the same state. */
    private readonly announce: (state: State, from: State, action: string) => void,
  ) {}

  /** An action that is unknown in the present state is ignored. */
  act(action: string): boolean {
    const next = this.transitions[this.state][action];
    if (next === undefined) return false;
    const from = this.state;
    this.state = next;
    this.announce(next, from, action);
    return true;
  }
}
