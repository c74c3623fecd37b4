/** What the session asks of the connection manager, which is built on it. */
export const netState = {
  switchNetChecking: (_show: boolean): void => {},
  stopPingSche: (): void => {},
};
