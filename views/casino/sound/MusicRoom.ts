import { OPEN_CUTOFF_HZ } from "./roomMusicMix";
import { type Track, trackUrl } from "./tracks";

export interface MusicRoomOptions {
  tracks: readonly Track[];
  firstIndex: number;
  hasBassBoost: boolean;
  /** Called once for each track, when it is first heard clearly. */
  onTrack(track: Track): void;
}

const SILENT_GAIN = 0.001;
const ANNOUNCED_GAIN = 0.12;
const PAUSE_AFTER_SEC = 2;
/** Time constants in seconds. */
const GLIDE = { gain: 0.35, duck: 0.03, cutoff: 0.25 };

/** One room's playlist, streamed in a cycle through its own low-pass and gain. */
export class MusicRoom {
  readonly #element = new Audio();
  readonly #gain: GainNode;
  readonly #lowPass: BiquadFilterNode;
  readonly #options: MusicRoomOptions;
  #index: number;
  #wantedGain = 0;
  #wantedCutoff = OPEN_CUTOFF_HZ;
  #quietSec = 0;
  #duckSec = 0;
  #isPlaying = false;
  #isAnnounced = false;

  constructor(context: AudioContext, output: AudioNode, options: MusicRoomOptions) {
    this.#options = options;
    this.#index = options.firstIndex;
    this.#gain = new GainNode(context, { gain: 0 });
    this.#lowPass = new BiquadFilterNode(context, { type: "lowpass", frequency: OPEN_CUTOFF_HZ, Q: 0.5 });

    let source: AudioNode = context.createMediaElementSource(this.#element);
    if (options.hasBassBoost)
      source = source.connect(new BiquadFilterNode(context, { type: "lowshelf", frequency: 140, gain: 6 }));
    source.connect(this.#lowPass).connect(this.#gain).connect(output);

    this.#element.preload = "auto";
    this.#element.onended = () => this.#playNext();
    this.#load();
  }

  update(dt: number, gain: number, cutoff: number): void {
    this.#duckSec = Math.max(0, this.#duckSec - dt);
    const isDucked = this.#duckSec > 0;
    const target = isDucked ? 0 : gain;
    this.#glideTo(target, isDucked ? GLIDE.duck : GLIDE.gain, cutoff);

    if (target > SILENT_GAIN) {
      this.#quietSec = 0;
      this.#play();
      if (target > ANNOUNCED_GAIN) this.#announce();
    } else if (this.#isPlaying && !isDucked) {
      this.#quietSec += dt;
      if (this.#quietSec > PAUSE_AFTER_SEC) this.pause();
    }
  }

  /** Silences the music for a while without pausing it. */
  duck(seconds: number): void {
    this.#duckSec = seconds;
  }

  pause(): void {
    this.#isPlaying = false;
    this.#element.pause();
  }

  dispose(): void {
    this.#element.onended = null;
    this.#element.removeAttribute("src");
    this.#element.load();
  }

  get #track(): Track | undefined {
    return this.#options.tracks[this.#index];
  }

  /** Compares with the gain last glided to: at walking pace no single frame changes it enough. */
  #glideTo(gain: number, timeConstant: number, cutoff: number): void {
    const now = this.#gain.context.currentTime;
    if (Math.abs(gain - this.#wantedGain) > SILENT_GAIN) {
      this.#wantedGain = gain;
      this.#gain.gain.setTargetAtTime(gain, now, timeConstant);
    }
    if (cutoff !== this.#wantedCutoff) {
      this.#wantedCutoff = cutoff;
      this.#lowPass.frequency.setTargetAtTime(cutoff, now, GLIDE.cutoff);
    }
  }

  #play(): void {
    this.#isPlaying = true;
    // A start that the autoplay rules refuse is tried again in the next frame; a file that won't load is not.
    if (this.#element.paused && !this.#element.error) this.#element.play().catch(() => {});
  }

  #announce(): void {
    const { paused, readyState, HAVE_FUTURE_DATA } = this.#element;
    if (this.#isAnnounced || paused || readyState < HAVE_FUTURE_DATA || !this.#track) return;
    this.#isAnnounced = true;
    this.#options.onTrack(this.#track);
  }

  #load(): void {
    this.#isAnnounced = false;
    // An empty address fails to load, like a file that is missing.
    this.#element.src = (this.#track && trackUrl(this.#track)) ?? "";
  }

  #playNext(): void {
    this.#index = (this.#index + 1) % this.#options.tracks.length;
    this.#load();
    if (this.#isPlaying) this.#play();
  }
}
