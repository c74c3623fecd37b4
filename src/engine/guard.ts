let reportError: (error: unknown) => void = error => console.error(error);

/** One faulty callback must not stop the game. False: it threw. */
export function guard(run: () => void): boolean {
  try {
    run();
    return true;
  } catch (error) {
    reportError(error);
    return false;
  }
}

/** Where errors of callbacks go; tests make them fail. */
export function onError(report: (error: unknown) => void): void {
  reportError = report;
}
