/*
 * Reads the schema once and derives four outputs from it: types, compiled messages, schema text
 * and the id table.
 */
import { update } from '../files.ts';
import { idTable, precompile, readSchema, schemaText, typesOf } from './schema.ts';

// `--check` only looks for faults.
try {
  // The checks run inside this call, so a faulty schema ends the run before the first output is
  // touched.
  const packages = readSchema('schema');
  if (process.argv.includes('--check')) {
    console.log(
      `${packages.length} packages, ${packages.reduce((sum, { messages }) => sum + messages.length, 0)} messages`,
    );
  } else {
    update('src/gen/messages.ts', typesOf(packages));
    update('src/gen/protocol.ts', precompile(packages));
    update('.build/resource/game_proto.txt', schemaText(packages));
    update('.build/resource/package_json.json', JSON.stringify(idTable(packages)));
  }
} catch (error) {
  console.error((error as Error).message);
  process.exit(1);
}
