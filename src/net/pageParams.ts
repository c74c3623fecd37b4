import { host, page } from '../engine/page.ts';

let own: Record<string, any> | undefined;

/** A value is cut at its first "=" only: tokens may end in more of them. */
export function parseQuery(address: string): Record<string, string> {
  const query = address.split('#')[0]!.split('?').slice(1).join('?');
  const pairs = query
    .split('&')
    .filter(Boolean)
    .map(pair => {
      const at = pair.indexOf('=');
      return at < 0 ? [pair, ''] : [pair.slice(0, at), decode(pair.slice(at + 1))];
    });
  return Object.fromEntries(pairs);
}

function decode(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}

/** The page's parameters, always the same object: hosts and the game write into it too. */
export function pageParams(): Record<string, any> {
  return host.getUrlKV?.() ?? (own ??= parseQuery(page.address));
}
