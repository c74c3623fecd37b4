export const ROUTES = [1, 2, 3] as const;
export type Route = (typeof ROUTES)[number];

export const routeNames: Record<Route, string> = { 1: '左路', 2: '中路', 3: '右路' };
