/*
 * Lights the kit's shared ember materials and emits smoke for one smoker per call. Both halves
 * work from the time passed in, and puff remembers for each ember when its next wisp is due.
 */
import { type Object3D, Vector3 } from "three";
import type { CrewKit } from "../../kit/crew/CrewKit";
import type { SmokeParticles } from "../../kit/particles/SmokeParticles";
import { defaultRng, randomBetween } from "../../kit/random";

export interface Smoker {
  readonly group: Object3D;
  readonly ember: Object3D | null;
  readonly seated?: boolean;
}

const MOUTH_HEIGHT = { seated: 1.15, standing: 1.08 };
const BREATH = { chance: 0.06, ahead: 0.45, below: 0.1 };

/**
 * Scratch vector that puff fills twice, so its values must be used before the next write.
 */
const point = new Vector3();

/** The glow and the smoke of everybody's cigarettes and cigars. */
export class Smokers {
  /**
   * Held weakly, so the entry of an ember that is gone can be collected.
   */
  readonly #puffsAt = new WeakMap<Object3D, number>();
  readonly #kit: Pick<CrewKit, "embers">;
  readonly #smoke: Pick<SmokeParticles, "emit">;

  constructor(kit: Pick<CrewKit, "embers">, smoke: Pick<SmokeParticles, "emit">) {
    this.#kit = kit;
    this.#smoke = smoke;
  }

  /** Each of the kit's embers flares up now and then, as at a draw. */
  glow(time: number): void {
    this.#kit.embers.forEach((ember, index) => {
      // The eighth power leaves a short flare about every 9 seconds, and the index shifts each
      // ember's turn.
      const draw = Math.max(0, Math.sin(0.7 * time + 2.1 * index)) ** 8;
      ember.emissiveIntensity = 1.1 + 3.2 * draw + 0.15 * Math.sin(9 * time + index);
    });
  }

  puff({ group, ember, seated }: Smoker, time: number): void {
    if (!ember || !group.visible) return;
    const dueAt = this.#puffsAt.get(ember);
    // The first call only sets a due time, at random, so smokers who arrive together do not puff
    // together.
    if (dueAt === undefined) this.#puffsAt.set(ember, time + defaultRng());
    if (dueAt === undefined || time < dueAt) return;
    this.#puffsAt.set(ember, time + randomBetween(0.22, 0.34));
    ember.getWorldPosition(point);
    this.#smoke.emit(point.x, point.y + 0.02, point.z);
    if (defaultRng() >= BREATH.chance) return;
    const mouth = seated ? MOUTH_HEIGHT.seated : MOUTH_HEIGHT.standing;
    const { x, y, z } = group.localToWorld(point.set(0, mouth - BREATH.below, BREATH.ahead));
    this.#smoke.emit(x, y, z, true);
    this.#smoke.emit(x, y, z, true);
  }
}
