/*
 * Plays the casino's music and effects through one audio graph, built at the first start that
 * isn't muted and kept until `dispose`. Running and muted are separate states, and `#live` gives
 * out the graph only when the sound is running and not muted. Effects go through `#play`, which
 * opens a channel on the mixer and hands its synthesizer to a recipe. The music needs `update` on
 * each step, with the listener's position set through `setListener`.
 */
import { pageStorage } from "#ui/state/pageStorage";
import { defaultRng, type Rng } from "../../kit/random";
import type { FloorPoint } from "../plan/floorPoint";
import { type Channel, type Listener, Mixer } from "./Mixer";
import { MusicRoom } from "./MusicRoom";
import * as recipes from "./recipes";
import type { MusicMix } from "./roomMusicMix";
import type { Synth } from "./Synth";
import { CLUB_TRACKS, HALL_TRACKS, type Track } from "./tracks";

interface AudioGraph {
  context: AudioContext;
  mixer: Mixer;
  hall: MusicRoom;
  club: MusicRoom;
}

/** Where in the hall an effect sounds. Without one it sounds at the listener. */
type Position = FloorPoint | null;

const SOUND_KEY = "tavrek.hub.sound";
const SCRATCH_SILENCE_SEC = 2.6;

function loadSoundMuted(): boolean {
  // Only a stored "off" mutes; a missing or different value leaves the sound on.
  return pageStorage.read(SOUND_KEY) === "off";
}

/** The casino's music and effects. While stopped or muted every effect does nothing. */
export class CasinoSound {
  onTrack: ((track: Track) => void) | null = null;

  readonly #rng: Rng;
  /**
   * The mixer holds this same object, so it has to be changed in place. A new object would leave
   * the mixer at the old position.
   */
  readonly #listener: Listener = { x: 0, z: 0, yaw: 0 };
  #isMuted = loadSoundMuted();
  #isRunning = false;
  #isDisposed = false;
  /**
   * Null before the first start that isn't muted, after `dispose`, and when no audio context can
   * be made.
   */
  #graph: AudioGraph | null = null;
  #endDrag: (() => void) | null = null;

  constructor(rng: Rng = defaultRng) {
    this.#rng = rng;
  }

  get muted(): boolean {
    return this.#isMuted;
  }

  start(): void {
    if (this.#isDisposed) return;
    // Noted before the check for muting, so that unmuting later knows the sound is meant to run.
    this.#isRunning = true;
    if (this.#isMuted) return;
    // Builds the graph once and reuses it after a stop. If building failed, the next start tries
    // again.
    this.#graph ??= this.#buildGraph();
    if (this.#graph) resume(this.#graph.context);
  }

  stop(): void {
    this.#isRunning = false;
    this.#silence();
  }

  setMuted(muted: boolean): void {
    // Leaves `#isRunning` alone: muting doesn't count as a stop, and unmuting brings the sound
    // back only if it was running.
    this.#isMuted = muted;
    pageStorage.write(SOUND_KEY, muted ? "off" : "on");
    if (muted) {
      this.#silence();
      // The scene goes on meanwhile, so their rest would sound late when the sound comes back.
      this.#graph?.mixer.cutEffects();
    } else if (this.#isRunning) {
      this.start();
    }
  }

  setListener(x: number, z: number, yaw: number): void {
    this.#listener.x = x;
    this.#listener.z = z;
    this.#listener.yaw = yaw;
  }

  update(dt: number, mix: MusicMix): void {
    const graph = this.#live;
    if (!graph) return;
    // What the autoplay rules refused at the start has to be asked for again after the first click or key.
    if (graph.context.state === "suspended" && navigator.userActivation.hasBeenActive) resume(graph.context);
    graph.hall.update(dt, mix.hall, mix.hallCut);
    graph.club.update(dt, mix.club, mix.clubCut);
  }

  dispose(): void {
    // Pauses the rooms and ends a drag while the graph is still there. The flag set next makes any
    // later `start` do nothing.
    this.stop();
    this.#isDisposed = true;
    this.#graph?.hall.dispose();
    this.#graph?.club.dispose();
    this.#graph?.context.close().catch(() => {});
    this.#graph = null;
  }

  gunshot(): void {
    this.#play(recipes.gunshot, { level: 1, reverb: 0.75 });
  }

  dryFire(): void {
    this.#play(recipes.dryFire, { level: 0.5, reverb: 0.05 });
  }

  reload(): void {
    this.#play(recipes.reload, { level: 0.45, reverb: 0.05 });
  }

  lighter(): void {
    this.#play(recipes.lighter, { level: 0.5, reverb: 0.05 });
  }

  startDrag(): void {
    // A drag already sounding is kept, so repeated calls don't stack up. If nothing could be
    // played the field stays null, and the next call tries again.
    this.#endDrag ??= this.#play(recipes.drag, { level: 1, reverb: 0.02 });
  }

  stopDrag(): void {
    this.#endDrag?.();
    // Cleared so that the next drag can start and a second stop does nothing.
    this.#endDrag = null;
  }

  /** The strength runs from 0 to 1. */
  exhale(strength: number): void {
    // Recipes that need more than the synthesizer are wrapped in a function, since `#play` passes
    // them nothing else.
    this.#play((synth) => recipes.exhale(synth, strength), { level: 0.6, reverb: 0.1 });
  }

  gulp(): void {
    this.#play(recipes.gulp, { level: 0.5, reverb: 0.03 });
  }

  cough(): void {
    this.#play(recipes.cough, { level: 0.6, reverb: 0.15 });
  }

  clink(): void {
    this.#play(recipes.clink, { level: 0.35, reverb: 0.2 });
  }

  shaker(seconds: number, at?: Position): void {
    this.#play((synth) => recipes.shaker(synth, seconds), { level: 0.5, reverb: 0.12 }, at);
  }

  land(): void {
    this.#play(recipes.land, { level: 0.5, reverb: 0.1 });
  }

  card(at?: Position): void {
    this.#play(recipes.card, { level: 0.5, reverb: 0.05 }, at);
  }

  chips(count = 5, at?: Position): void {
    this.#play((synth) => recipes.chips(synth, count), { level: 0.4, reverb: 0.1 }, at);
  }

  roulette(seconds: number, at?: Position): void {
    this.#play((synth) => recipes.roulette(synth, seconds), { level: 0.6, reverb: 0.15 }, at);
  }

  slots(seconds: number, at?: Position): void {
    this.#play((synth) => recipes.slots(synth, seconds), { level: 0.45, reverb: 0.08 }, at);
  }

  bells(isBig: boolean, at?: Position): void {
    this.#play((synth) => recipes.bells(synth, isBig), { level: 0.35, reverb: 0.3 }, at);
  }

  click(): void {
    this.#play(recipes.click, { level: 0.25, reverb: 0 });
  }

  door(at?: Position): void {
    this.#play(recipes.door, { level: 0.6, reverb: 0.2 }, at);
  }

  voice(name: string, text: string, at?: Position): void {
    this.#play((synth) => recipes.voice(synth, name, text), { level: 0.2, reverb: 0.08 }, at);
  }

  /** Loud enough for the club, whose music drowns it at 0.5. */
  applause(seconds: number, at?: Position): void {
    this.#play((synth) => recipes.applause(synth, seconds), { level: 1.5, reverb: 0.25 }, at);
  }

  recordScratch(): void {
    // Holds the club's music down for 2.6 seconds around the scratch. The hall's music isn't
    // touched.
    this.#live?.club.duck(SCRATCH_SILENCE_SEC);
    this.#play(recipes.recordScratch, { level: 0.5, reverb: 0.1 });
  }

  get #live(): AudioGraph | null {
    return this.#isRunning && !this.#isMuted ? this.#graph : null;
  }

  /**
   * Gives back what the recipe returns, which `startDrag` keeps as the way to end its sound. The
   * result is null when the sound is off or the position is out of earshot, and the recipe then
   * doesn't run.
   */
  #play<Result>(recipe: (synth: Synth) => Result, channel: Channel, at?: Position): Result | null {
    const synth = this.#live?.mixer.open(channel, at);
    return synth ? recipe(synth) : null;
  }

  #silence(): void {
    // A drag has no set end, so it is finished here; otherwise its leftover handle would block the
    // next one.
    this.stopDrag();
    this.#graph?.hall.pause();
    this.#graph?.club.pause();
    // Suspending stops the context's clock, so effects already scheduled wait instead of running
    // out.
    this.#graph?.context.suspend().catch(() => {});
  }

  #buildGraph(): AudioGraph | null {
    const context = createContext();
    if (!context) return null;
    const mixer = new Mixer(context, this.#listener, this.#rng);
    // Both rooms play into the mixer's music input. The first track is drawn at random: with 4
    // tracks, a draw of 0.5 gives index 2.
    const room = (tracks: readonly Track[], hasBassBoost: boolean) =>
      new MusicRoom(context, mixer.music, {
        tracks,
        hasBassBoost,
        firstIndex: Math.floor(this.#rng() * tracks.length),
        // Looks up the callback when a track begins, so it may be assigned after the graph was
        // built.
        onTrack: (track) => this.onTrack?.(track),
      });
    return { context, mixer, hall: room(HALL_TRACKS, false), club: room(CLUB_TRACKS, true) };
  }
}

function resume(context: AudioContext): void {
  // A refusal is ignored here, as `update` asks again once the user has clicked or pressed a key.
  context.resume().catch(() => {});
}

function createContext(): AudioContext | null {
  // Where the constructor throws, the casino goes on without sound: with no graph, every effect
  // and update does nothing.
  try {
    return new AudioContext();
  } catch {
    return null;
  }
}
