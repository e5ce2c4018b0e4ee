import { type Rng, randomBetween } from "../../kit/random";

/** Times are seconds, `at` from the start of the effect. */
interface Envelope {
  at?: number;
  peak: number;
  attack?: number;
  decay: number;
}

export interface Tone extends Envelope {
  wave: OscillatorType;
  hz: number;
  /** Where the pitch has glided to when the envelope ends. */
  toHz?: number;
  lowPassHz?: number;
}

export interface Burst extends Envelope {
  filter: BiquadFilterType;
  hz: number;
  /** Where the filter has swept to when the envelope ends. */
  toHz?: number;
  q?: number;
}

/** Filtered noise that is running, for sounds that shape their own level. */
export interface Noise {
  source: AudioBufferSourceNode;
  frequency: AudioParam;
  gain: AudioParam;
}

/** An exponential ramp can neither start from 0 nor reach it. */
export const NEAR_SILENCE = 0.0001;
const DEFAULT_ATTACK_SEC = 0.002;
const DEFAULT_Q = 0.7;
const STOP_AFTER_SEC = 0.05;
const NOISE_OFFSET_SEC = 1.5;

/** Schedules the tones and noises of one effect. They stop by themselves, and the platform then releases them. */
export class Synth {
  readonly output: GainNode;
  /** When the effect begins, on the audio clock. */
  readonly start: number;
  readonly #noiseBuffer: AudioBuffer;
  readonly #rng: Rng;

  constructor(output: GainNode, noiseBuffer: AudioBuffer, rng: Rng) {
    this.output = output;
    this.start = output.context.currentTime;
    this.#noiseBuffer = noiseBuffer;
    this.#rng = rng;
  }

  between(low: number, high: number): number {
    return randomBetween(low, high, this.#rng);
  }

  tone(tone: Tone): void {
    const { context } = this.output;
    const { begin, end } = this.#span(tone);
    const oscillator = new OscillatorNode(context, { type: tone.wave, frequency: tone.hz });
    const level = new GainNode(context, { gain: NEAR_SILENCE });
    let source: AudioNode = oscillator;
    if (tone.lowPassHz) {
      const options = { type: "lowpass", frequency: tone.lowPassHz, Q: DEFAULT_Q } as const;
      source = source.connect(new BiquadFilterNode(context, options));
    }
    source.connect(level).connect(this.output);
    this.#shape(tone, level.gain, oscillator.frequency);
    oscillator.start(begin);
    oscillator.stop(end + STOP_AFTER_SEC);
  }

  burst(burst: Burst): void {
    const { source, gain, frequency } = this.noise(burst);
    this.#shape(burst, gain, frequency);
    source.stop(this.#span(burst).end + STOP_AFTER_SEC);
  }

  /** Starts near silence, and runs until its source is stopped. */
  noise({ filter, hz, q = DEFAULT_Q, at = 0 }: Pick<Burst, "filter" | "hz" | "q" | "at">): Noise {
    const { context } = this.output;
    const source = new AudioBufferSourceNode(context, { buffer: this.#noiseBuffer, loop: true });
    const band = new BiquadFilterNode(context, { type: filter, frequency: hz, Q: q });
    const level = new GainNode(context, { gain: NEAR_SILENCE });
    source.connect(band).connect(level).connect(this.output);
    source.start(this.start + at, this.between(0, NOISE_OFFSET_SEC));
    return { source, frequency: band.frequency, gain: level.gain };
  }

  #span({ at = 0, attack = DEFAULT_ATTACK_SEC, decay }: Envelope) {
    const begin = this.start + at;
    return { begin, crest: begin + attack, end: begin + attack + decay };
  }

  #shape(sound: Tone | Burst, gain: AudioParam, frequency: AudioParam): void {
    const { begin, crest, end } = this.#span(sound);
    gain.setValueAtTime(NEAR_SILENCE, begin);
    gain.linearRampToValueAtTime(sound.peak, crest);
    gain.exponentialRampToValueAtTime(NEAR_SILENCE, end);
    if (sound.toHz) frequency.setValueAtTime(sound.hz, begin).exponentialRampToValueAtTime(sound.toHz, end);
  }
}
