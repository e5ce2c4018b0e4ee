import { clamp } from "#model/values/clamp";
import { lerp } from "../../kit/math";
import { WHEEL_ORDER, wheelIndex } from "../games/roulette/wheel";

interface Spin {
  number: number;
  seconds: number;
  elapsed: number;
  startSpeed: number;
  wheelFrom: number;
  ballFrom: number;
  ballTo: number;
}

const TURN = 2 * Math.PI;
/** Radians a second. */
const SPEED = { idle: 0.35, leastThrow: 2.2, racing: 9 };
const SPEED_EASE = 1.4;
const BALL_PER_WHEEL_SPEED = 1.6;
const LEAST_BALL_TURNS = 5;
const BALL_RADIUS = { rim: 0.66, pocket: 0.49 };
/** Lying on top of the wheel, the ball would hide its number and seem to be in the next pocket. */
const POCKET_DEPTH = 0.022;
/** The shares of a spin at which the ball leaves the rim, and that it takes to reach its pocket. */
const DROP = { start: 0.62, length: 0.3, hopHeight: 0.03 };

/** Where a number's pocket lies on the wheel, from +x toward +z. */
function pocketAngle(number: number): number {
  return ((wheelIndex(number) + 0.5) / WHEEL_ORDER.length) * TURN;
}

/** The roulette wheel and its ball. `ballAngle` runs from +x toward +z, and `wheelAngle` the other way. */
export class WheelMotion {
  wheelAngle = 0;
  ballAngle = 0;
  ballRadius = BALL_RADIUS.rim;
  ballHop = 0;
  #speed = SPEED.idle;
  #isRacing = false;
  #spin: Spin | null = null;
  #ballIn: number | null = null;

  /** Above the rim. */
  get ballHeight(): number {
    const sunk = (BALL_RADIUS.rim - this.ballRadius) / (BALL_RADIUS.rim - BALL_RADIUS.pocket);
    return this.ballHop - POCKET_DEPTH * sunk;
  }

  get isBusy(): boolean {
    return this.#spin !== null;
  }

  /** A racing wheel throws its ball out, and lands on no number. */
  setRacing(isRacing: boolean): void {
    this.#isRacing = isRacing;
  }

  spinTo(number: number, seconds: number): void {
    const startSpeed = Math.max(this.#speed, SPEED.leastThrow);
    const pocketAtEnd = pocketAngle(number) - this.wheelAngle - ((startSpeed + SPEED.idle) / 2) * seconds;
    const turnsBack = Math.ceil((pocketAtEnd - this.ballAngle) / TURN + LEAST_BALL_TURNS);
    const ballTo = pocketAtEnd - turnsBack * TURN;
    this.#spin = {
      number,
      seconds,
      elapsed: 0,
      startSpeed,
      wheelFrom: this.wheelAngle,
      ballFrom: this.ballAngle,
      ballTo,
    };
    this.#ballIn = null;
    this.#speed = startSpeed;
  }

  /** Returns the number in the frame in which the ball lands, else null. */
  update(dt: number): number | null {
    if (this.#spin) return this.#playOut(this.#spin, dt);
    const goal = this.#isRacing ? SPEED.racing : SPEED.idle;
    this.#speed = lerp(this.#speed, goal, Math.min(1, SPEED_EASE * dt));
    this.wheelAngle += this.#speed * dt;
    if (this.#isRacing) this.#ballIn = null;
    if (this.#ballIn === null) {
      this.ballAngle -= BALL_PER_WHEEL_SPEED * this.#speed * dt;
      this.ballRadius = BALL_RADIUS.rim;
    } else {
      this.ballAngle = pocketAngle(this.#ballIn) - this.wheelAngle;
    }
    return null;
  }

  /** Both angles are functions of the time, not sums of steps, so that the two meet at any frame rate. */
  #playOut(spin: Spin, dt: number): number | null {
    spin.elapsed = Math.min(spin.seconds, spin.elapsed + dt);
    const progress = spin.elapsed / spin.seconds;
    this.#speed = lerp(spin.startSpeed, SPEED.idle, progress);
    this.wheelAngle = spin.wheelFrom + ((spin.startSpeed + this.#speed) / 2) * spin.elapsed;
    this.ballAngle = lerp(spin.ballFrom, spin.ballTo, 1 - (1 - progress) ** 2.4);

    const drop = clamp((progress - DROP.start) / DROP.length, 0, 1);
    this.ballRadius = lerp(BALL_RADIUS.rim, BALL_RADIUS.pocket, drop);
    this.ballHop = Math.abs(Math.sin(3 * Math.PI * drop)) * DROP.hopHeight * (1 - drop);
    if (progress < 1) return null;

    this.#spin = null;
    this.#isRacing = false;
    this.#ballIn = spin.number;
    return spin.number;
  }
}
