// The client and the sample world behind one address, for as long as it runs. Skins and messages are made anew
// whenever their sources change.
import { spawn, spawnSync } from 'node:child_process';

const tsx = ['--import', 'tsx'];
const generated = spawnSync(process.execPath, [...tsx, 'tools/generate.ts'], { stdio: 'inherit' });
if (generated.status) process.exit(generated.status);

// Only now are the messages there that its server speaks.
const { startWorld } = await import('../sample/start.ts');
const { vite: server } = await startWorld();
server.watcher.add(['schema', 'tools/art', 'sample']);
const makers: [RegExp, string][] = [
  [/\.skin\.xml$|styles\.xml$/, 'tools/skins/build.ts'],
  [/\.proto$|schema\/.*\.json$/, 'tools/schema/build.ts'],
  [/tools\/art\//, 'tools/art/build.ts'],
  [/sample\/art\/sounds\//, 'sample/art/sounds/build.ts'],
  [/sample\/(art|tables)\//, 'sample/build.ts'],
];
server.watcher.on('change', file => {
  const script = makers.find(([pattern]) => pattern.test(file))?.[1];
  if (!script) return;
  const child = spawn(process.execPath, [...tsx, script], { stdio: 'inherit' });
  child.on('close', () => server.ws.send({ type: 'full-reload' }));
});
console.log('\n  Tarsevel is ready:');
server.printUrls();
