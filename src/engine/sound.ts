import { Emitter, Ev } from './events.ts';

let context: AudioContext | undefined;

/** Nothing in tests, and where the device has no sound. The first call takes longer than a frame. */
export function audio(): AudioContext | undefined {
  if (context || typeof AudioContext === 'undefined') return context;
  try {
    context = new AudioContext();
  } catch {
    return undefined;
  }
  // Browsers are silent until the player has touched the page; some count the lifted finger only. Calls and
  // alarms silence the game again.
  const resume = () => {
    if (context!.state !== 'running') context!.resume().catch(() => {});
  };
  for (const type of ['pointerdown', 'pointerup', 'touchend', 'keydown'])
    globalThis.addEventListener(type, resume, { capture: true });
  return context;
}

/** Seconds in which a loudness changes: a wave that breaks off ticks. */
const RAMP = 0.02;

export class Sound {
  /** Music waits for a silent device to wake up; an effect would come too late, with all others at once. */
  isMusic = false;
  #buffer: Promise<AudioBuffer> | undefined;

  constructor(private readonly bytes: Uint8Array) {}

  /** Nothing if the device refuses to play. */
  play(options: { loop?: boolean; volume?: number } = {}): SoundChannel | undefined {
    const device = audio();
    if (!device || (device.state !== 'running' && !this.isMusic)) return undefined;
    const buffer = this.#buffer ?? device.decodeAudioData(this.bytes.slice().buffer);
    // Two minutes of music take 40 MB in this form: they are there only while it plays.
    if (!this.isMusic) this.#buffer = buffer;
    return new SoundChannel(device, buffer, options.loop ?? false, options.volume ?? 1);
  }
}

export class SoundChannel extends Emitter {
  readonly #gain: GainNode;
  #volume: number;
  #source: AudioBufferSourceNode | undefined;
  #ended = false;

  constructor(
    private readonly device: AudioContext,
    buffer: Promise<AudioBuffer>,
    loop: boolean,
    volume: number,
  ) {
    super();
    this.#gain = device.createGain();
    this.#gain.connect(device.destination);
    this.#gain.gain.value = this.#volume = volume;
    buffer.then(
      data => this.#start(data, loop),
      () => this.#end(),
    );
  }

  /** From 0 to 1; can be tweened. */
  get volume(): number {
    return this.#volume;
  }
  set volume(value: number) {
    const { gain } = this.#gain;
    const now = this.device.currentTime;
    gain.cancelScheduledValues(now);
    gain.setValueAtTime(this.#volume, now);
    gain.linearRampToValueAtTime(value, now + RAMP);
    this.#volume = value;
  }

  /** It was stopped, has come to its end, or can't be played. */
  get isOver(): boolean {
    return this.#ended;
  }

  stop(): void {
    if (this.#ended) return;
    this.#ended = true;
    this.volume = 0;
    this.#source?.stop(this.device.currentTime + RAMP);
  }

  #start(data: AudioBuffer, loop: boolean): void {
    if (this.#ended) return this.#end();
    this.#source = this.device.createBufferSource();
    this.#source.buffer = data;
    this.#source.loop = loop;
    this.#source.onended = () => this.#end();
    this.#source.connect(this.#gain);
    this.#source.start();
  }

  #end(): void {
    this.#gain.disconnect();
    if (this.#ended) return;
    this.#ended = true;
    this.emit(Ev.COMPLETE);
  }
}
