import { SOUND_EFF_TYPE } from '../data/display/sounds.ts';
import { pause } from '../engine/clock.ts';
import { stage } from '../engine/display/Stage.ts';
import { Ev } from '../engine/events.ts';
import { page } from '../engine/page.ts';
import { resources } from '../engine/resources.ts';
import { Sound, type SoundChannel } from '../engine/sound.ts';
import { Tween } from '../engine/tween.ts';
import { BaseClass } from './BaseClass.ts';
import { provide, Utils } from './Utils.ts';

const VOLUME = 0.5;
const FADE = 3000;
/** Interval music begins so long after it was asked for, and again so long after each end. */
const START_AFTER = 5000;
const AGAIN_AFTER = 20_000;

interface Music {
  name: string;
  /** It comes and goes. */
  interval: boolean;
  channel?: SoundChannel | undefined;
}

const keys = { init: 'SOUND_INIT', music: 'SOUND_BG_ENABLE', effects: 'SOUND_EFF_ENABLE' };

export class SoundManager extends BaseClass {
  #musicOn = false;
  #effectsOn = false;
  #effectsReady = false;
  /** The page is in the background. */
  #hidden = page.isHidden;
  /** What was asked for last: it plays or is on its way, or waits until music is switched on. */
  #music: Music | undefined;
  /** Those that sound now: the more there are, the softer is the next. */
  #effects: SoundChannel[] = [];

  init(): void {
    const stored = Utils.LocalStorageUtil;
    const first = stored.getItem(keys.init, true) !== '1';
    if (first) for (const key of Object.values(keys)) stored.setItem(key, '1', true);
    this.#musicOn = first || stored.getItem(keys.music, true) === '1';
    this.#effectsOn = first || stored.getItem(keys.effects, true) === '1';
    this.#followPage();
  }

  get enableBG(): boolean {
    return this.#musicOn;
  }
  set enableBG(on: boolean) {
    if (on === this.#musicOn) return;
    this.#musicOn = on;
    Utils.LocalStorageUtil.setItem(keys.music, on ? '1' : '0', true);
    if (!this.#music) return;
    const { name, interval } = this.#music;
    this.stopBg();
    // Who switches it on wants to hear it.
    void this.#ask(name, interval, 0);
  }

  get enableEff(): boolean {
    return this.#effectsOn;
  }
  set enableEff(on: boolean) {
    if (on === this.#effectsOn) return;
    this.#effectsOn = on;
    Utils.LocalStorageUtil.setItem(keys.effects, on ? '1' : '0', true);
  }

  /** Music without end. */
  playBg(name = ''): void {
    this.#play(name, false);
  }

  /** Music that comes and goes: it plays once, then there is silence for a while. */
  playDelayBg(name = ''): void {
    this.#play(name, true);
  }

  stopBg(): void {
    const channel = this.#music?.channel;
    this.#music = undefined;
    if (!channel) return;
    Tween.removeTweens(channel);
    channel.stop();
  }

  stopAll(): void {
    this.stopBg();
  }

  preloadEffect(): void {
    resources.createGroup('preloadEffect', Object.values(SOUND_EFF_TYPE), true);
    this.#effectsReady = true;
    void this.#loadEffects();
  }

  /** Nothing if effects are off, the sound is not loaded yet, or the page is in the background. */
  playSound(name: string, volume = 1): SoundChannel | undefined {
    if (!this.#effectsOn || !this.#effectsReady || this.#hidden) return undefined;
    const sound = resources.get(name);
    if (!(sound instanceof Sound)) return undefined;
    this.#effects = this.#effects.filter(({ isOver }) => !isOver);
    const channel = sound.play({ volume: volume / Math.sqrt(1 + this.#effects.length) });
    if (channel) this.#effects.push(channel);
    return channel;
  }

  async #loadEffects(): Promise<void> {
    while (!(await resources.loadGroup('preloadEffect')) && (await resources.whenBack()));
  }

  #play(name: string, interval: boolean): void {
    if (this.#music?.name === name && this.#music.interval === interval) return;
    this.stopBg();
    if (name) void this.#ask(name, interval);
  }

  async #ask(name: string, interval: boolean, startAfter = START_AFTER): Promise<void> {
    const music: Music = (this.#music = { name, interval });
    if (!this.#musicOn) return;
    if (interval) {
      await pause(startAfter);
      // The pictures of the place go before.
      await resources.whenQuiet();
    }
    // Other music may have been asked for meanwhile.
    if (this.#music !== music) return;
    resources.load(name, sound => {
      if (this.#music === music && sound instanceof Sound) this.#start(music, sound);
    });
  }

  #start(music: Music, sound: Sound): void {
    sound.isMusic = true;
    const volume = music.interval && !this.#hidden ? VOLUME : 0;
    const channel = sound.play({ loop: !music.interval, volume });
    music.channel = channel;
    if (!channel) return;
    if (!music.interval) return this.#fadeIn(channel);
    channel.once(Ev.COMPLETE, async () => {
      await pause(AGAIN_AFTER);
      if (this.#music === music) void this.#ask(music.name, true);
    });
  }

  /** Music is silent while the page is in the background. */
  #followPage(): void {
    stage.on(Ev.DEACTIVATE, () => {
      this.#hidden = true;
      const channel = this.#music?.channel;
      if (!channel) return;
      Tween.removeTweens(channel);
      channel.volume = 0;
    });
    stage.on(Ev.ACTIVATE, () => {
      this.#hidden = false;
      if (this.#music?.channel) this.#fadeIn(this.#music.channel);
    });
  }

  #fadeIn(channel: SoundChannel): void {
    Tween.removeTweens(channel);
    if (!this.#hidden) Tween.get(channel).to({ volume: VOLUME }, FADE);
  }
}

declare module './Utils.ts' {
  interface Utils {
    SoundManager: SoundManager;
  }
}
provide('SoundManager', SoundManager);
