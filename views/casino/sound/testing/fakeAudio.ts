/*
 * Replaces the browser's audio with objects that make no sound but record what is done to them: a
 * context lists its nodes as they are built and its sources as they start, and each node keeps a
 * link to the next. stubAudio installs them as globals, so it must run inside a test and before
 * the tested code makes its AudioContext.
 */
import { onTestFinished, vi } from "vitest";

class FakeParam {
  /** The value that it was last told to glide to. */
  target: number;

  constructor(value = 0) {
    this.target = value;
  }

  setTargetAtTime(value: number): void {
    this.target = value;
  }

  /**
   * Returning the param lets calls be chained. The scheduled values are dropped, so target shows
   * just the constructor's value or that of the last setTargetAtTime.
   */
  setValueAtTime = () => this;
  linearRampToValueAtTime = () => this;
  exponentialRampToValueAtTime = () => this;
}

export class FakeNode {
  readonly context: FakeContext;
  readonly gain: FakeParam;
  readonly frequency: FakeParam;
  readonly pan?: number;
  next?: FakeNode;
  isSounding = false;

  constructor(context: FakeContext, options: { gain?: number; frequency?: number; pan?: number } = {}) {
    this.context = context;
    this.gain = new FakeParam(options.gain);
    this.frequency = new FakeParam(options.frequency);
    this.pan = options.pan;
    context.nodes.push(this);
  }

  connect(next: FakeNode): FakeNode {
    // The first link is kept, so a node that also feeds a side path can still be followed along
    // its first one.
    this.next ??= next;
    return next;
  }

  disconnect(): void {
    this.next = undefined;
  }

  start(): void {
    this.isSounding = true;
    this.context.sources.push(this);
  }

  /**
   * The stop time is ignored: a sound scheduled to end counts as ended at once, and isSounding
   * stays true for the endless ones.
   */
  stop(): void {
    this.isSounding = false;
  }
}

export class FakeContext {
  readonly nodes: FakeNode[] = [];
  readonly sources: FakeNode[] = [];
  /** The hall's, then the club's. */
  readonly players: FakePlayer[] = [];
  /**
   * Its constructor adds it to nodes, so nodes must be initialised above.
   */
  readonly destination = new FakeNode(this);
  readonly currentTime = 0;
  readonly sampleRate = 8;
  state = "suspended";

  async resume(): Promise<void> {
    this.state = "running";
  }

  async suspend(): Promise<void> {
    this.state = "suspended";
  }

  async close(): Promise<void> {
    this.state = "closed";
  }

  createBuffer = () => ({ getChannelData: () => [] });

  createMediaElementSource(player: FakePlayer): FakeNode {
    this.players.push(player);
    player.source = new FakeNode(this);
    return player.source;
  }
}

export class FakePlayer {
  readonly HAVE_FUTURE_DATA = 3;
  readyState = 4;
  paused = true;
  src = "";
  error: object | null = null;
  source?: FakeNode;
  onended?: () => void;

  play = vi.fn(async () => {
    this.paused = false;
  });

  pause(): void {
    this.paused = true;
  }

  removeAttribute(): void {
    this.src = "";
  }

  load(): void {}

  finish(): void {
    // Paused is set first, so that a handler that starts the next track finds the element paused
    // and calls play.
    this.paused = true;
    this.onended?.();
  }
}

/** Stands in for Web Audio and the page's storage until the test ends. */
export function stubAudio() {
  const contexts: FakeContext[] = [];
  const storage = new Map<string, string>();
  vi.stubGlobal("localStorage", { getItem: storage.get.bind(storage), setItem: storage.set.bind(storage) });
  vi.stubGlobal("Audio", FakePlayer);
  vi.stubGlobal(
    "AudioContext",
    class extends FakeContext {
      constructor() {
        super();
        contexts.push(this);
      }
    },
  );
  const kinds = [
    "Gain",
    "BiquadFilter",
    "Oscillator",
    "AudioBufferSource",
    "StereoPanner",
    "Convolver",
    "WaveShaper",
    "DynamicsCompressor",
  ];
  for (const kind of kinds) vi.stubGlobal(`${kind}Node`, FakeNode);
  onTestFinished(() => void vi.unstubAllGlobals());
  return { contexts, storage };
}
