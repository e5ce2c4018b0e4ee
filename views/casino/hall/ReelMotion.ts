import { lerp } from "../../kit/math";
import { REEL_STRIP } from "../games/slots/reels";

const TURN = 2 * Math.PI;
/** The first reel's least number of turns and the share of the spin at which it stops; each next one's are higher. */
const FIRST_REEL = { turns: 3, stopShare: 0.55 };
const STOP_SHARE_STEP = 0.225;
const FREE_SPEED = { first: 12, step: 2 };

/** The angle at which a stop of the strip stands on the pay line. */
function stopAngle(stop: number): number {
  return ((stop + 0.5) / REEL_STRIP.length) * TURN;
}

/** The three reels of one cabinet. */
export class ReelMotion {
  readonly reels: { angle: number; from: number; to: number; stopsAt: number }[];
  /** Null at rest. */
  #elapsed: number | null = null;

  constructor(stops: readonly number[]) {
    this.reels = stops.map((stop) => ({ angle: stopAngle(stop), from: 0, to: 0, stopsAt: 0 }));
  }

  spinTo(stops: readonly number[], seconds: number): void {
    for (const [place, reel] of this.reels.entries()) {
      const goal = stopAngle(stops[place] ?? 0);
      reel.from = reel.angle;
      reel.to = goal + TURN * Math.ceil((reel.angle - goal) / TURN + FIRST_REEL.turns + place);
      reel.stopsAt = seconds * (FIRST_REEL.stopShare + STOP_SHARE_STEP * place);
    }
    this.#elapsed = 0;
  }

  /** Whether they moved. */
  update(dt: number): boolean {
    if (this.#elapsed === null) return false;
    this.#elapsed += dt;
    let isRunning = false;
    for (const reel of this.reels) {
      const left = Math.max(0, 1 - this.#elapsed / reel.stopsAt);
      reel.angle = lerp(reel.from, reel.to, 1 - left ** 3) % TURN;
      isRunning ||= left > 0;
    }
    if (!isRunning) this.#elapsed = null;
    return true;
  }

  runFree(dt: number): void {
    let speed = FREE_SPEED.first;
    for (const reel of this.reels) {
      reel.angle = (reel.angle + speed * dt) % TURN;
      speed += FREE_SPEED.step;
    }
  }
}
