import './engine/kit.ts';
import { GameRootLayer } from './app/GameRootLayer.ts';
import { installErrorReporter } from './app/GlobalErrorReporter.ts';
import { Main } from './app/Main.ts';
import { stage } from './engine/display/Stage.ts';
import { page } from './engine/page.ts';
import { installPixi } from './engine/pixi/install.ts';
import { EasyLoadingUI } from './app/loadingScreens.ts';
import { enterOffline, initServices } from './net/services.ts';
import { roster } from './roster.ts';

/** Of the channel's configuration: a setting of the build. */
const configAddress = import.meta.env.VITE_AGENT_CONFIG as string | undefined;

function offerReload(text: string): void {
  const notice = document.getElementById('notice')!;
  notice.querySelector('p')!.textContent = text;
  notice.querySelector('button')!.onclick = page.reload;
  notice.hidden = false;
}

installErrorReporter();
const main = new Main(
  { roster, loadingView: new EasyLoadingUI(), initServices, enterOffline, offerReload },
  configAddress,
);
// The game's first files are on their way while the graphics card gets ready.
const drawing = installPixi(document.getElementById('game')!).then(({ fit }) => {
  GameRootLayer.gameLayer.fitScreen = fit;
  stage.add(main);
});
await main.run(drawing);
