// Every command of the project: `node tools/run.mjs NAME [arguments]`, called by the npm scripts.
// Plain JavaScript on Node's own modules: it runs before any dependency is installed, and installs them.
import { spawn, spawnSync } from 'node:child_process';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { createHash } from 'node:crypto';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';

const root = join(dirname(fileURLToPath(import.meta.url)), '..');
const bin = name => join(root, 'node_modules/.bin', name);

const commands = {
  start: { run: args => tool('tools/dev.ts', args) },
  test: { browser: true, run: args => tool('tools/test.ts', args) },
  sounds: { generated: true, run: args => tool('sample/art/sounds/table.ts', args) },
  draw: { generated: true, run: args => tool('tools/draw/run.ts', args) },
  tour: { browser: true, generated: true, run: args => tool('e2e/tour.ts', args) },
  bench: { browser: true, generated: true, run: args => tool('tools/bench/run.ts', args) },
  soak: {
    generated: true,
    run: args => exec(process.execPath, ['--expose-gc', '--import', 'tsx', 'sample/soak.ts', ...args]),
  },
  monkey: { browser: true, generated: true, run: args => tool('e2e/monkey.ts', args) },
  build: { generated: true, run: () => exec(bin('vite'), ['build']) },
  check: { run: check },
  format: { run: () => exec(bin('oxfmt'), ['--write', '.']) },
  generate: { run: generate },
};

// What is made from other sources: types of skins and messages, resources, pictures.
function generate() {
  return tool('tools/generate.ts', []);
}

async function check() {
  const failed = await generate();
  if (failed) return failed;
  const steps = [
    ['format', bin('oxfmt'), ['--check', '.']],
    ['lint and import rules', bin('oxlint'), ['-c', 'oxlint.config.js', '--deny-warnings']],
    // Whoever does not wait for a promise says so by `void`.
    ['promises', bin('oxlint'), ['--type-aware', '-A', 'all', '-D', 'typescript/no-floating-promises']],
    ['types', bin('tsc'), []],
    ['protocol', bin('tsx'), ['tools/schema/build.ts', '--check']],
    ['names', bin('tsx'), ['tools/names.ts']],
    ['dead code', bin('knip'), []],
  ];
  const codes = await Promise.all(steps.map(step => quietly(...step)));
  return Math.max(...codes);
}

// Runs side by side with the other checks: prints its output in one piece, and only what matters.
function quietly(name, command, args) {
  return new Promise(resolve => {
    const child = spawn(command, args, { cwd: root });
    let output = '';
    child.stdout.on('data', data => (output += data));
    child.stderr.on('data', data => (output += data));
    child.on('close', code => {
      console.log(code ? `✗ ${name}\n${output}` : `✓ ${name}`);
      resolve(code ?? 1);
    });
  });
}

function tool(script, args) {
  return exec(bin('tsx'), [script, ...args]);
}

function exec(command, args) {
  return new Promise(resolve => {
    const child = spawn(command, args, { cwd: root, stdio: 'inherit' });
    const stop = signal => child.kill(signal);
    process.once('SIGINT', stop).once('SIGTERM', stop);
    child.on('close', code => resolve(code ?? 1));
  });
}

function installDependencies() {
  const lock = createHash('sha1')
    .update(readFileSync(join(root, 'package-lock.json')))
    .digest('hex');
  const stamp = join(root, 'node_modules/.installed');
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === lock) return;
  console.log('Installing dependencies …');
  must('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error']);
  writeFileSync(stamp, lock);
}

// Pictures hold words, painted with the machine's own Chinese font.
function installFont() {
  if (process.platform !== 'linux' || spawnSync('fc-list', [':lang=zh-cn']).stdout?.length) return;
  installPackages('fontconfig', 'fonts-noto-cjk');
}

// The browser tests take any Chromium: CHROMIUM_PATH, one on the PATH, or Debian's package.
function installBrowser() {
  const find = () => which('chromium') || which('chromium-browser') || which('google-chrome');
  if (!process.env.CHROMIUM_PATH && !find()) installPackages('chromium');
  process.env.CHROMIUM_PATH ||= find();
}

function installPackages(...packages) {
  if (!which('apt-get')) throw new Error(`Install ${packages.join(' and ')} first.`);
  console.log(`Installing ${packages.join(' and ')} …`);
  const admin = process.getuid?.() === 0 ? [] : ['sudo'];
  for (const step of [['update'], ['install', '-y', '--no-install-recommends', ...packages]]) {
    const [command, ...args] = [...admin, 'apt-get', '-qq', ...step];
    must(command, args, { ...process.env, DEBIAN_FRONTEND: 'noninteractive' });
  }
}

function which(name) {
  return spawnSync('sh', ['-c', `command -v ${name}`], { encoding: 'utf8' }).stdout.trim();
}

function must(command, args, env = process.env) {
  const { status } = spawnSync(command, args, { cwd: root, stdio: ['ignore', 'ignore', 'inherit'], env });
  if (status !== 0) throw new Error(`${command} ${args.join(' ')} failed`);
}

const [name, ...args] = process.argv.slice(2);
const command = commands[name];
if (!command) {
  console.log(`Commands: ${Object.keys(commands).join(', ')}`);
  process.exit(2);
}
installDependencies();
if (name !== 'format') installFont();
if (command.browser) installBrowser();
process.exit(command.generated ? (await generate()) || (await command.run(args)) : await command.run(args));
