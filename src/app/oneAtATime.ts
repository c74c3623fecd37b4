/** For buttons that ask the server: while one tap is being answered, further ones do nothing. */
export function oneAtATime<Args extends unknown[]>(
  act: (...args: Args) => Promise<unknown> | void,
): (...args: Args) => Promise<void> {
  let isBusy = false;
  return async (...args) => {
    if (isBusy) return;
    isBusy = true;
    try {
      await act(...args);
    } finally {
      isBusy = false;
    }
  };
}
