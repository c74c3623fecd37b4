let reportError: (error: unknown) => void = error => console.error(error);

/** One faulty callback must not stop the game. */
export function guard(run: () => void): void {
  try {
    run();
  } catch (error) {
    reportError(error);
  }
}

/** Where errors of callbacks go; tests make them fail. */
export function onError(report: (error: unknown) => void): void {
  reportError = report;
}
