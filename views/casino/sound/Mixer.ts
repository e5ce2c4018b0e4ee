import { clamp } from "#model/values/clamp";
import type { Rng } from "../../kit/random";
import type { FloorPoint } from "../plan/floorPoint";
import { Synth } from "./Synth";

export interface Listener {
  x: number;
  z: number;
  yaw: number;
}

/** How an effect sits in the mix: its gain, and how much of it goes to the reverb. */
export interface Channel {
  level: number;
  reverb: number;
}

/** At the files' own level, the club's music would be louder on average than voices and applause at their peaks. */
const MUSIC_LEVEL = 0.5;
const EARSHOT_M = 16;
const WIDEST_PAN = 0.85;
const NOISE_SEC = 2;
const REVERB_SEC = 1.5;
/** A gunshot is over before the compressor reacts, and would clip. Levels up to `range` are rounded off above the knee. */
const LIMITER = { knee: 0.7, ceiling: 0.98, range: 2, points: 1025 };

/** The graph that music and effects play into: a reverb, the master gain, a compressor and a limiter. */
export class Mixer {
  /** Where the rooms' music plays in. */
  readonly music: GainNode;
  readonly #master: GainNode;
  readonly #reverb: ConvolverNode;
  /** Where the effects play in, dry and on their way to the reverb. */
  #effects: GainNode;
  #reverbSend: GainNode;
  readonly #noise: AudioBuffer;
  readonly #listener: Listener;
  readonly #rng: Rng;

  constructor(context: BaseAudioContext, listener: Listener, rng: Rng) {
    this.#listener = listener;
    this.#rng = rng;
    this.#noise = whiteNoise(context, 1, NOISE_SEC, rng, () => 1);

    this.#master = new GainNode(context, { gain: 0.85 });
    this.#master
      .connect(new DynamicsCompressorNode(context, { threshold: -14, ratio: 4 }))
      .connect(new GainNode(context, { gain: 1 / LIMITER.range }))
      .connect(new WaveShaperNode(context, { curve: limiterCurve() }))
      .connect(context.destination);

    this.music = new GainNode(context, { gain: MUSIC_LEVEL });
    this.music.connect(this.#master);

    const impulse = whiteNoise(context, 2, REVERB_SEC, rng, (progress) => (1 - progress) ** 3.2);
    this.#reverb = new ConvolverNode(context, { buffer: impulse });
    this.#reverb
      .connect(new BiquadFilterNode(context, { type: "lowpass", frequency: 3200 }))
      .connect(this.#master);
    [this.#effects, this.#reverbSend] = this.#openInputs();
  }

  /** Ends every effect, also what it had yet to play. */
  cutEffects(): void {
    this.#effects.disconnect();
    this.#reverbSend.disconnect();
    [this.#effects, this.#reverbSend] = this.#openInputs();
  }

  /** A synthesizer for one effect, or none when the effect is out of earshot. */
  open({ level, reverb }: Channel, position?: FloorPoint | null): Synth | null {
    const { context } = this.#effects;
    const { x, z, yaw } = this.#listener;
    const dx = position ? position.x - x : 0;
    const dz = position ? position.z - z : 0;
    const distance = Math.hypot(dx, dz);
    if (distance > EARSHOT_M) return null;

    const gain = new GainNode(context, { gain: level * Math.min(1, 1.8 / (1 + 0.8 * distance)) });
    let output: AudioNode = gain;
    if (distance > 0) {
      const pan = clamp((dx * Math.cos(yaw) - dz * Math.sin(yaw)) / distance, -WIDEST_PAN, WIDEST_PAN);
      output = output.connect(new StereoPannerNode(context, { pan }));
    }
    output.connect(this.#effects);
    if (reverb > 0) output.connect(new GainNode(context, { gain: reverb })).connect(this.#reverbSend);
    return new Synth(gain, this.#noise, this.#rng);
  }

  #openInputs(): [effects: GainNode, reverbSend: GainNode] {
    const { context } = this.#master;
    const effects = new GainNode(context, { gain: 0.9 });
    const reverbSend = new GainNode(context, { gain: 0.5 });
    effects.connect(this.#master);
    reverbSend.connect(this.#reverb);
    return [effects, reverbSend];
  }
}

function limiterCurve(): number[] {
  const { knee, ceiling, range, points } = LIMITER;
  return Array.from({ length: points }, (_, index) => {
    const level = range * ((2 * index) / (points - 1) - 1);
    const excess = Math.abs(level) - knee;
    if (excess <= 0) return level;
    return Math.sign(level) * (knee + (ceiling - knee) * Math.tanh(excess / (ceiling - knee)));
  });
}

function whiteNoise(
  context: BaseAudioContext,
  channels: number,
  seconds: number,
  rng: Rng,
  levelAt: (progress: number) => number,
): AudioBuffer {
  const length = Math.round(seconds * context.sampleRate);
  const buffer = context.createBuffer(channels, length, context.sampleRate);
  for (let channel = 0; channel < channels; channel++) {
    const samples = buffer.getChannelData(channel);
    for (let index = 0; index < length; index++) samples[index] = (2 * rng() - 1) * levelAt(index / length);
  }
  return buffer;
}
