import type { Vector3 } from "three";
import type { Tone } from "../kit/hud/tones";

export interface Figure {
  readonly name: string;
  headWorld(into: Vector3): Vector3;
}

/** "captain" is the pit boss. */
export type Speaker = Figure | "captain";

export interface SayOptions {
  /** Takes the place of the speaker's bubble, or of the oldest one. */
  force?: boolean;
  /** Seconds. */
  life?: number;
  big?: boolean;
}

/** Returns whether the line is shown. */
export type Say = (who: Speaker, text: string, tone: Tone, options?: SayOptions) => boolean;

export interface FloorBubble {
  who: Speaker;
  text: string;
  tone: Tone;
  age: number;
  life: number;
  big: boolean;
}

export const FLOOR_MAX_BUBBLES = 7;
const LIFE_S = { normal: 2.7, big: 3.2 };

/** What is being said on the floor: one line a speaker, and no more than can be read. */
export class FloorBubbles {
  /** Oldest first. */
  readonly bubbles: FloorBubble[] = [];
  /** For each line that is shown. */
  onSay?: (who: Speaker, text: string) => void;

  readonly say: Say = (who, text, tone, { force = false, big = false, life } = {}) => {
    if (!force && (this.isSpeaking(who) || this.bubbles.length >= FLOOR_MAX_BUBBLES)) return false;
    this.silence(who);
    if (this.bubbles.length >= FLOOR_MAX_BUBBLES) this.bubbles.shift();
    this.bubbles.push({ who, text, tone, big, age: 0, life: life ?? (big ? LIFE_S.big : LIFE_S.normal) });
    this.onSay?.(who, text);
    return true;
  };

  isSpeaking(who: Speaker): boolean {
    return this.bubbles.some((bubble) => bubble.who === who);
  }

  silence(who: Speaker): void {
    const index = this.bubbles.findIndex((bubble) => bubble.who === who);
    if (index >= 0) this.bubbles.splice(index, 1);
  }

  update(dt: number): void {
    let kept = 0;
    for (const bubble of this.bubbles) {
      bubble.age += dt;
      if (bubble.age < bubble.life) this.bubbles[kept++] = bubble;
    }
    this.bubbles.length = kept;
  }
}
