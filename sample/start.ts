import type { AddressInfo } from 'node:net';
import { createServer, type InlineConfig, type ViteDevServer } from 'vite';
import { SIGNING_KEY } from './server/agent.ts';
import { SampleServer } from './server/SampleServer.ts';

export interface Running {
  vite: ViteDevServer;
  sample: SampleServer;
  url: string;
}

/** The client and the sample world behind one address of this machine. */
export async function startWorld(config: InlineConfig = {}): Promise<Running> {
  const sample = new SampleServer();
  const vite = await createServer({
    define: { __SIGNING_KEY__: JSON.stringify(SIGNING_KEY) },
    plugins: [sample.plugin],
    ...config,
  });
  await vite.listen();
  return { vite, sample, url: `http://127.0.0.1:${(vite.httpServer!.address() as AddressInfo).port}/` };
}
