/*
 * Builds a figure that keeps to its spot and animates it from one running phase. While a scare
 * counts down it takes over both arms and damps the turning of the head; a hop drives the height
 * of the body all the same.
 */
import type { Group, Mesh } from "three";
import type { CrewKit } from "../../kit/crew/CrewKit";
import type { CrewStyle } from "../../kit/crew/crewStyles";
import { newRigParts } from "../../kit/crew/figureParts";
import { randomBetween } from "../../kit/random";
import { buildCharacter, mergeCharacter, type SmokeKind } from "./buildCharacter";

/** Stays on his podium, looks about and points now and then. */
export class PitBossFigure {
  readonly parts = newRigParts();
  readonly ember: Mesh | null;
  /**
   * A random start keeps two such figures from moving in step.
   */
  #phase = randomBetween(0, 10);
  /** Seconds left. */
  #scared = 0;

  constructor(kit: CrewKit, style: CrewStyle, fur: string, smoke: SmokeKind) {
    this.ember = buildCharacter(kit, this.parts, style, { fur, smoke, emberMat: kit.embers[0] }).ember;
    mergeCharacter(kit, this.parts, true);
    if (this.ember) this.parts.head.add(this.ember);
  }

  get group(): Group {
    return this.parts.group;
  }

  spook(seconds: number): void {
    // A new scare never shortens a longer one: with 3 seconds left, a call with 1 leaves 3.
    this.#scared = Math.max(this.#scared, seconds);
  }

  /** `hop` counts down the seconds of a joyful hop. */
  update(dt: number, hop: number): void {
    this.#phase += dt;
    const phase = this.#phase;
    const { rig, head, armL, armR } = this.parts;
    rig.position.y = hop > 0 ? Math.abs(Math.sin(12 * hop)) * 0.25 : 0.012 * Math.sin(2.2 * phase);
    head.rotation.set(0.05 * Math.sin(0.7 * phase), 0.35 * Math.sin(0.4 * phase), 0);

    if (this.#scared > 0) {
      this.#scared -= dt;
      const tremble = 0.06 * Math.sin(31 * phase);
      armL.rotation.set(-2.75 + tremble, 0, -0.5);
      armR.rotation.set(-2.75 - tremble, 0, 0.5);
      head.rotation.y *= 0.3;
    } else {
      // The sixth power flattens all but the peak: a sine of 0.5 gives about 0.016. So he points
      // briefly, about once in 11.4 seconds.
      const pointing = Math.max(0, Math.sin(0.55 * phase)) ** 6;
      armL.rotation.set(hop > 0 ? -2.6 : -0.15, 0, 0);
      armR.rotation.set(-0.3 - 1.9 * pointing, 0, -0.35 * pointing);
    }
  }
}
