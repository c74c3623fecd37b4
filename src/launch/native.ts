// What the app's shell shows while its runtime fetches and starts the game. The runtime then replaces the page.
import { LOADING_TIPS } from '../data/display/tips.ts';

const WIDTH = 720;
const HEIGHT = 1280;
const TICK = 100;
const SECOND = 1000;
const TIP_TIME = 3000;
const PATIENCE = 30_000;

const stages: Record<string, string> = {
  requestingRuntime: '请求版本信息',
  loadingRuntime: '加载版本信息',
  loadingGame: '加载游戏',
  gameStarted: '进入游戏中',
  loadRuntimeFailed: '启动游戏失败',
};
const tips = LOADING_TIPS.toSpliced(7, 0, '英雄评论是一个辨识英雄强弱的好地方哦');

const part = (id: string) => document.getElementById(id)!;
const setWidth = (id: string, percent: number) => (part(id).style.width = `${Math.min(100, percent)}%`);

function offerReload(): void {
  const link = Object.assign(document.createElement('a'), {
    href: '',
    textContent: '若加载不成功，请点此刷新游戏',
  });
  part('tips').replaceChildren(link);
}

function place(): void {
  const scale = Math.min(1, innerWidth / WIDTH, innerHeight / HEIGHT);
  Object.assign(part('box').style, {
    transform: `scale(${scale})`,
    left: `${(innerWidth - WIDTH * scale) / 2}px`,
    top: `${(innerHeight - HEIGHT * scale) / 2}px`,
  });
}

function show(percent: number, text?: string): void {
  setWidth('progress', percent);
  if (text) part('tips').textContent = text;
}

let stage: string | undefined;
let patience = setTimeout(offerReload, PATIENCE);
/** The runtime tells here how far it is. */
(globalThis as Record<string, any>).onLoadingProgress = (name: string, percent: number): void => {
  stage = stages[name] ?? stage;
  clearTimeout(patience);
  patience = setTimeout(offerReload, PATIENCE);
  show(percent, stage);
};

let elapsed = 0;
let shimmer = 0;
setInterval(() => {
  elapsed += TICK;
  const isTipDue = elapsed % TIP_TIME === 0 && !part('tips').firstElementChild;
  if (elapsed % SECOND === 0)
    show(elapsed / SECOND, isTipDue ? tips[Math.floor(Math.random() * tips.length)] : undefined);
  shimmer = shimmer === 100 ? 0 : Math.min(100, shimmer + 5 + Math.floor(Math.random() * 96));
  setWidth('shimmer', shimmer);
}, TICK);
place();
addEventListener('resize', place);
show(1, '正在飞速进入游戏中');
