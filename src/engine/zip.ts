import { unzipSync } from 'fflate';

export interface Zip {
  /** Reads one entry by its exact name; the others stay packed. */
  read(name: string): string | undefined;
}

export function openZip(bytes: Uint8Array): Zip {
  // Lists the entries without unpacking any: also tells at once whether this is an archive.
  const names = new Set<string>();
  unzipSync(bytes, { filter: ({ name }) => (names.add(name), false) });
  return {
    read(name) {
      if (!names.has(name)) return undefined;
      const entry = unzipSync(bytes, { filter: file => file.name === name })[name];
      return entry && new TextDecoder().decode(entry);
    },
  };
}
