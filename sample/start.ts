import type { AddressInfo } from 'node:net';
import { build, createServer, preview, type InlineConfig, type ViteDevServer } from 'vite';
import { SIGNING_KEY } from './server/agent.ts';
import { SampleServer } from './server/SampleServer.ts';

export interface Running {
  vite: ViteDevServer;
  sample: SampleServer;
  url: string;
}

process.env.VITE_SIGNING_KEY = SIGNING_KEY;

const addressOf = ({ httpServer }: Pick<ViteDevServer, 'httpServer'>) =>
  `http://127.0.0.1:${(httpServer!.address() as AddressInfo).port}/`;

/** The client and the sample world behind one address of this machine. */
export async function startWorld(config: InlineConfig = {}): Promise<Running> {
  const sample = new SampleServer();
  const vite = await createServer({ plugins: [sample.plugin], ...config });
  await vite.listen();
  return { vite, sample, url: addressOf(vite) };
}

/** The same with the client as players get it: bundled and minified. */
export async function startRelease(): Promise<{ url: string; close: () => Promise<void> }> {
  const { plugin } = new SampleServer();
  const common: InlineConfig = { plugins: [plugin], logLevel: 'error', build: { outDir: '.build/release' } };
  await build(common);
  const server = await preview({ ...common, preview: { port: 0, host: '127.0.0.1' } });
  return { url: addressOf(server), close: () => server.close() };
}
