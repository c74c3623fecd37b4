/** For buttons that ask the server: while one tap is being answered, further ones do nothing. */
export function oneAtATime(act: () => Promise<unknown> | void): () => Promise<void> {
  let isBusy = false;
  return async () => {
    if (isBusy) return;
    isBusy = true;
    try {
      await act();
    } finally {
      isBusy = false;
    }
  };
}
