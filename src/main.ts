import './engine/kit.ts';
import { GameRootLayer } from './app/GameRootLayer.ts';
import { installErrorReporter } from './app/GlobalErrorReporter.ts';
import { Main } from './app/Main.ts';
import { stage } from './engine/display/Stage.ts';
import { page } from './engine/page.ts';
import { installPixi } from './engine/pixi/install.ts';
import { EasyLoadingUI } from './app/loadingScreens.ts';
import { LoginMediator } from './login/LoginMediator.ts';
import { LoginPy } from './login/LoginPy.ts';
import { PlayerPy } from './main/PlayerPy.ts';
import { LoadingMediator } from './net/LoadingMediator.ts';
import { enterOffline, initServices } from './net/services.ts';
// Skins of the first screens name them.
import './ui/frames/frames.ts';
import './ui/models/HeroDynamicModel.ts';
import './ui/models/RoleDynamicModel.ts';

/** The first of each list in the roster: the title screen needs no more, and most of the scripts can follow it. */
const title = {
  processors: [],
  proxies: [
    [PlayerPy, 'playerPy'],
    [LoginPy, 'loginPy'],
  ],
  mediators: [
    [LoadingMediator, 'loadingMed'],
    [LoginMediator, 'loginMed'],
  ],
} as const;
const loadGame = async () => (await import('./roster.ts')).roster;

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
  { title, loadGame, loadingView: new EasyLoadingUI(), initServices, enterOffline, offerReload },
  configAddress,
);
// The game's first files are on their way while the graphics card gets ready.
const drawing = installPixi(document.getElementById('game')!).then(({ fit }) => {
  GameRootLayer.gameLayer.fitScreen = fit;
  stage.add(main);
});
await main.run(drawing);
