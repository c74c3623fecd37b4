import { Emitter, Ev } from './events.ts';

let context: AudioContext | undefined;

/** Browsers refuse to play before the first touch; none is there in tests. */
function audio(): AudioContext | undefined {
  if (!context && typeof AudioContext !== 'undefined') {
    context = new AudioContext();
    const resume = () => void context!.resume();
    for (const type of ['pointerdown', 'keydown']) globalThis.addEventListener(type, resume);
  }
  return context;
}

export class Sound {
  /** Music goes on longer than effects, so that devices may treat it otherwise. */
  isMusic = false;
  #buffer: Promise<AudioBuffer> | undefined;

  constructor(private readonly bytes: Uint8Array) {}

  /** Nothing if the device refuses to play. */
  play(options: { loop?: boolean; volume?: number } = {}): SoundChannel | undefined {
    const device = audio();
    if (!device) return undefined;
    this.#buffer ??= device.decodeAudioData(this.bytes.slice().buffer);
    return new SoundChannel(device, this.#buffer, options.loop ?? false, options.volume ?? 1);
  }
}

export class SoundChannel extends Emitter {
  readonly #gain: GainNode;
  #source: AudioBufferSourceNode | undefined;
  #ended = false;

  constructor(device: AudioContext, buffer: Promise<AudioBuffer>, loop: boolean, volume: number) {
    super();
    this.#gain = device.createGain();
    this.#gain.connect(device.destination);
    this.volume = volume;
    buffer.then(
      data => this.#start(device, data, loop),
      () => this.#end(),
    );
  }

  /** From 0 to 1; can be tweened. */
  get volume(): number {
    return this.#gain.gain.value;
  }
  set volume(value: number) {
    this.#gain.gain.value = value;
  }

  stop(): void {
    this.#ended = true;
    this.#source?.stop();
    this.#gain.disconnect();
  }

  #start(device: AudioContext, data: AudioBuffer, loop: boolean): void {
    if (this.#ended) return;
    this.#source = device.createBufferSource();
    this.#source.buffer = data;
    this.#source.loop = loop;
    this.#source.onended = () => this.#end();
    this.#source.connect(this.#gain);
    this.#source.start();
  }

  #end(): void {
    if (this.#ended) return;
    this.#ended = true;
    this.#gain.disconnect();
    this.emit(Ev.COMPLETE);
  }
}
