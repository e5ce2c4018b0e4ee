import type { Rng } from "../../kit/random";
import type { SpeakerId } from "./tableMembers";

export interface Bubble {
  who: SpeakerId;
  text: string;
  /** Seconds, like `life`. */
  age: number;
  life: number;
  /** From 0 to 100: keeps bubbles from trembling in step. */
  seed: number;
}

export interface SayOptions {
  /** Makes room for the line, whatever is being said. */
  force?: boolean;
  life?: number;
}

const MAX_BUBBLES = 5;
const DEFAULT_LIFE_S = 2.8;
/** After this share of its life a bubble has been read, and its speaker may go on. */
const READ_SHARE = 0.6;

export class SpeechBubbles {
  /** Oldest first, at most one for each speaker. */
  readonly shown: Bubble[] = [];
  readonly #random: Rng;

  constructor(random: Rng) {
    this.#random = random;
  }

  /** Whether the line was taken. */
  say(who: SpeakerId, text: string, { force = false, life = DEFAULT_LIFE_S }: SayOptions = {}): boolean {
    const { shown } = this;
    const own = shown.find((bubble) => bubble.who === who);
    const isBlocked = own ? own.age < READ_SHARE * own.life : shown.length >= MAX_BUBBLES;
    if (isBlocked && !force) return false;
    if (own) shown.splice(shown.indexOf(own), 1);
    else if (isBlocked) shown.shift();
    shown.push({ who, text, age: 0, life, seed: this.#random() * 100 });
    return true;
  }

  clear(): void {
    this.shown.length = 0;
  }

  update(dt: number): void {
    for (let index = this.shown.length - 1; index >= 0; index--) {
      const bubble = this.shown[index] as Bubble;
      bubble.age += dt;
      if (bubble.age >= bubble.life) this.shown.splice(index, 1);
    }
  }
}
