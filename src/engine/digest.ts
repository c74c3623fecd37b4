import { md5 as digest } from 'js-md5';

/** MD5 of the UTF-8 bytes, 32 lower-case digits. */
export const md5 = (text: string): string => digest(text);

/** Skips foreign characters; gives one character a byte. */
export function decodeBase64(text: string): string {
  return atob(text.replace(/[^A-Za-z0-9+/]/g, '').replace(/^((?:.{4})*).$/, '$1'));
}
