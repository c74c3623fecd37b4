import { storage, type TextStore } from './storage.ts';

const NAME = 'credentials';

const answer = <T>(request: IDBRequest<T>): Promise<T> =>
  new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });

/** Made once in each browser, which uses it but never shows it. Fails where the browser refuses to keep anything. */
async function browserKey(): Promise<CryptoKey> {
  const opening = indexedDB.open(NAME);
  opening.onupgradeneeded = () => opening.result.createObjectStore(NAME);
  const database = await answer(opening);
  const keys = (mode: IDBTransactionMode) => database.transaction(NAME, mode).objectStore(NAME);
  const held: CryptoKey | undefined = await answer(keys('readonly').get(NAME));
  if (held) return held;
  const key = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, [
    'encrypt',
    'decrypt',
  ]);
  await answer(keys('readwrite').put(key, NAME));
  return key;
}

const NONCE = 12;

/** Keeps its texts encrypted; on a page without a secure address, and in tests, only in memory. */
function protectedStore(): TextStore {
  const texts = new Map<string, string>();
  const key = browserKey();

  async function load(): Promise<void> {
    const saved = storage.get(NAME);
    if (!saved) return;
    const bytes = Uint8Array.from(atob(saved), character => character.charCodeAt(0));
    const [iv, data] = [bytes.subarray(0, NONCE), bytes.subarray(NONCE)];
    const plain = await crypto.subtle.decrypt({ name: 'AES-GCM', iv }, await key, data);
    const entries: [string, string][] = JSON.parse(new TextDecoder().decode(plain));
    for (const [name, text] of entries) if (!texts.has(name)) texts.set(name, text);
  }

  async function save(): Promise<void> {
    const iv = crypto.getRandomValues(new Uint8Array(NONCE));
    const plain = new TextEncoder().encode(JSON.stringify([...texts]));
    const data = new Uint8Array(await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, await key, plain));
    storage.set(NAME, btoa(String.fromCharCode(...iv, ...data)));
  }

  // One after the other: the last change is the last one written.
  let work = key.then(load).catch(() => {});
  const changed = () => {
    work = work.then(() => key.then(save)).catch(() => {});
  };
  return {
    get: name => texts.get(name),
    set(name, text) {
      texts.set(name, text);
      changed();
    },
    remove(name) {
      texts.delete(name);
      changed();
    },
  };
}

/** Passwords by account name. */
export const credentials: { store: TextStore } = { store: protectedStore() };
