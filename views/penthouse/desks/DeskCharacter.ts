import { type Object3D, Vector3 } from "three";
import type { SmokeParticles } from "../../kit/particles/SmokeParticles";
import { defaultRng } from "../../kit/random";
import { SEAT_HEIGHT } from "../layout";
import { DeskActor } from "../rules/DeskActor";
import { type DeskFigure, HIP_HEIGHT } from "./buildDeskCharacter";

const THIGH_TURN = { forward: -1.45, inward: 0.07 };
/** Leaves its big head room to lean back without sinking into the chair. */
const SEAT_FORWARD = 0.06;
const TAG_ANCHOR = new Vector3(0, 0.55, 0);
const MOUTH = new Vector3(0.02, -0.1, 0.42);
/** So often that the wisps run into one thread, and don't hang in the air like beads. */
const WISP_PERIOD_S = 0.08;
/** Thin, since the smoke rises right in front of the calls screen. */
const WISP = { size: 0.03, grow: 0.06, alpha: 0.05 };
const EXHALED = { size: 0.07, grow: 0.16, alpha: 0.04 };
const PUFFS_EXHALED = 4;

const point = new Vector3();

/** Seats a figure, and has it do what its actor does. */
export class DeskCharacter {
  readonly actor: DeskActor;
  /** Over its head, in the world. */
  readonly tagPoint = new Vector3();
  readonly #figure: DeskFigure;
  readonly #can: Object3D;
  readonly #coaster: Object3D | null;
  #sinceWisp = 0;

  /** The can rests in its parent, at that one's origin. */
  constructor(figure: DeskFigure, deskNumber: number, can: Object3D) {
    this.actor = new DeskActor(deskNumber, defaultRng);
    this.#figure = figure;
    this.#can = can;
    this.#coaster = can.parent;
    figure.legL.rotation.set(THIGH_TURN.forward, 0, THIGH_TURN.inward);
    figure.legR.rotation.set(THIGH_TURN.forward, 0, -THIGH_TURN.inward);
  }

  update(dt: number, smoke: SmokeParticles): void {
    const { actor } = this;
    const exhales = actor.update(dt);
    this.#pose();
    const holder = actor.isSipping ? this.#figure.paw : this.#coaster;
    if (this.#can.parent !== holder) holder?.add(this.#can);
    this.#figure.head.localToWorld(this.tagPoint.copy(TAG_ANCHOR));
    if (!actor.asleep) this.#smoulder(dt, smoke);
    if (exhales) this.#exhale(smoke);
  }

  #pose(): void {
    const { rig, head, armL, armR, micMat } = this.#figure;
    const { pose, breath, busy, time } = this.actor;
    // The rig turns about its feet; moved back by as much, it leans from the hips and stays on its seat.
    rig.position.set(
      0,
      SEAT_HEIGHT - HIP_HEIGHT * Math.cos(pose.lean),
      SEAT_FORWARD - HIP_HEIGHT * Math.sin(pose.lean),
    );
    rig.rotation.x = pose.lean;
    rig.scale.y = breath;
    head.rotation.set(pose.headX, pose.headY, pose.headZ);
    armL.rotation.set(pose.leftLift, 0, pose.leftSpread);
    armR.rotation.set(pose.rightLift, 0, pose.rightSpread);
    micMat.emissiveIntensity = busy ? 1.5 + 0.35 * Math.sin(12 * time) : 0.2;
  }

  #smoulder(dt: number, smoke: SmokeParticles): void {
    this.#sinceWisp += dt;
    if (this.#sinceWisp <= WISP_PERIOD_S) return;
    this.#sinceWisp = 0;
    const { x, y, z } = this.#figure.ember.getWorldPosition(point);
    smoke.emit(x, y + 0.01, z, false, WISP);
  }

  #exhale(smoke: SmokeParticles): void {
    const { x, y, z } = this.#figure.head.localToWorld(point.copy(MOUTH));
    for (let puff = 0; puff < PUFFS_EXHALED; puff++) {
      smoke.emit(x, y, z, true, {
        ...EXHALED,
        v: [(defaultRng() - 0.5) * 0.12, 0.12, (defaultRng() - 0.2) * 0.25],
      });
    }
  }
}
