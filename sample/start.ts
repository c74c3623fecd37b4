/*
 * Puts the sample server into Vite as a plugin, so client and game share one local address.
 * `startWorld` serves the sources from a development server, while `startRelease` builds first and
 * serves the bundle. Importing the module already starts the engine's clock and sets the signing
 * key in the environment, where Vite finds it for the client.
 */
import type { AddressInfo } from 'node:net';
import { build, createServer, preview, type InlineConfig, type Plugin, type ViteDevServer } from 'vite';
import type { AgentConfig } from '../src/app/agentConfig.ts';
import { clock } from '../src/engine/clock.ts';
import { agentConfig, SIGNING_KEY } from './server/agent.ts';
import { SampleServer } from './server/SampleServer.ts';

export interface Running {
  vite: ViteDevServer;
  sample: SampleServer;
  url: string;
}

clock.start(frame => void setTimeout(frame, 15));
process.env.VITE_SIGNING_KEY = SIGNING_KEY;

/**
 * Call it only once the server listens; before that there is no address to read.
 */
const addressOf = ({ httpServer }: Pick<ViteDevServer, 'httpServer'>) =>
  `http://127.0.0.1:${(httpServer!.address() as AddressInfo).port}/`;

/** The client and the sample world behind one address of this machine. */
export async function startWorld(config: InlineConfig = {}): Promise<Running> {
  const sample = new SampleServer();
  // `config` is spread last, so what it sets wins.
  const vite = await createServer({ plugins: [sample.plugin], ...config });
  await vite.listen();
  return { vite, sample, url: addressOf(vite) };
}

/** The same with the client as players get it, bundled and minified, for a channel of its own. */
export async function startRelease(
  channel: Partial<AgentConfig> = {},
  ...plugins: Plugin[]
): Promise<{ sample: SampleServer; url: string; close: () => Promise<void> }> {
  const sample = new SampleServer();
  const configuration: Plugin = {
    name: 'configuration',
    enforce: 'pre',
    configurePreviewServer({ middlewares }) {
      // Answers any URL containing `agent_json` with the configuration, in which the channel's
      // values win; other requests go on.
      middlewares.use((request, response, next) => {
        if (!request.url!.includes('agent_json')) return next();
        response.end(JSON.stringify({ ...agentConfig, ...channel }));
      });
    },
  };
  const common: InlineConfig = {
    plugins: [configuration, sample.plugin, ...plugins],
    logLevel: 'error',
    build: { outDir: '.build/release' },
  };
  await build(common);
  // Port 0 takes a free port, which `addressOf` then reads.
  const server = await preview({ ...common, preview: { port: 0, host: '127.0.0.1' } });
  return { sample, url: addressOf(server), close: () => server.close() };
}
