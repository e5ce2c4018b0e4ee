import type { Group, Material, Object3D, Vector3 } from "three";
import { clamp } from "#model/values/clamp";
import type { CrewKit } from "../../../kit/crew/CrewKit";
import type { CrewStyle } from "../../../kit/crew/crewStyles";
import { newRigParts, type RigParts } from "../../../kit/crew/figureParts";
import { wrapAngle } from "../../../kit/math";
import { randomBetween } from "../../../kit/random";
import { buildCharacter, mergeCharacter, type SmokeKind } from "../../crew/buildCharacter";
import type { FloorPoint, FloorPose } from "../../plan/floorPoint";
import type { DialoguePersona } from "../../talk/DialoguePersona";
import { applyPose, easePose, neutralPose, raiseHands, resetPose } from "./pose";
import { type ClubRole, ROLE_POSES, type RoleState } from "./rolePoses";

export interface ClubCharacterOptions {
  role: ClubRole;
  name: string;
  look: CrewStyle;
  fur: string;
  at: FloorPose;
  /** The height of the floor it stands on. */
  y?: number;
  persona?: DialoguePersona;
  /** Which of a clubber's three dances. */
  danceStyle?: number;
  /** Unless given, patrons smoke a cigar and nobody else does. */
  smoke?: SmokeKind;
  emberMat?: Material;
  /** Adds parts to the figure before it is merged. */
  extra?(parts: RigParts): void;
}

const HEAD_HEIGHT = { seated: 1.25, standing: 1.55 };
const SEAT_LIFT = 0.07;
const WIDEST_HEAD_TURN = 1;

/** A figure that stays at its place: a patron, a clubber, a bartender, the DJ or the bouncer. */
export class ClubCharacter {
  readonly role: ClubRole;
  readonly name: string;
  readonly persona: DialoguePersona | null;
  /** The glowing tip of its cigar. */
  readonly ember: Object3D | null;
  readonly parts = newRigParts();
  /** Where it faces while nobody holds it. */
  baseYaw: number;

  readonly #pose = neutralPose();
  readonly #wanted = neutralPose();
  readonly #state: RoleState;
  #heldBy: FloorPoint | null = null;
  #scaredSec = 0;

  constructor(kit: CrewKit, options: ClubCharacterOptions) {
    const { role, look, fur, at, y = 0, danceStyle = 0, emberMat = kit.embers[0] } = options;
    const { smoke = role === "patron" ? "cigar" : "none" } = options;
    this.role = role;
    this.name = options.name;
    this.persona = options.persona ?? null;
    this.baseYaw = at.yaw;
    this.#state = { phase: randomBetween(0, 10), time: 0, danceStyle, clapSec: 0, mixSec: 0 };

    this.ember = buildCharacter(kit, this.parts, look, { fur, smoke, emberMat }).ember;
    options.extra?.(this.parts);
    mergeCharacter(kit, this.parts, false);
    if (this.ember) this.parts.head.add(this.ember);
    this.group.position.set(at.x, y, at.z);
    this.group.rotation.y = at.yaw;

    // Or the whole audience would be seen sitting down when the door first opens.
    ROLE_POSES[role](this.#pose, this.#state);
    this.#show();
  }

  get group(): Group {
    return this.parts.group;
  }

  get x(): number {
    return this.group.position.x;
  }

  get z(): number {
    return this.group.position.z;
  }

  get seated(): boolean {
    return this.role === "patron";
  }

  /** The point that its speech bubble hangs on. */
  headWorld(target: Vector3): Vector3 {
    target.copy(this.group.position).y += this.seated ? HEAD_HEIGHT.seated : HEAD_HEIGHT.standing;
    return target;
  }

  /** Faces the point until released with null. */
  hold(point: FloorPoint | null): void {
    this.#heldBy = point;
  }

  spook(seconds: number): void {
    this.#scaredSec = Math.max(this.#scaredSec, seconds);
  }

  applaud(seconds: number): void {
    this.#state.clapSec = Math.max(this.#state.clapSec, seconds);
  }

  mix(seconds: number): void {
    this.#state.mixSec = Math.max(this.#state.mixSec, seconds);
  }

  /** A patron turns its head to the target. */
  update(dt: number, time: number, target: FloorPoint | null = null): void {
    const state = this.#state;
    state.phase += dt;
    state.time = time;

    const wanted = resetPose(this.#wanted);
    ROLE_POSES[this.role](wanted, state);
    if (this.#heldBy) wanted.headY = 0;
    else if (this.seated && target) wanted.headY = this.#headTurn(target);
    if (this.#scaredSec > 0) {
      raiseHands(wanted, 0.07 * Math.sin(30 * state.phase));
      wanted.headY = wanted.dip = 0;
    }
    easePose(this.#pose, wanted, 8, dt);
    this.#show();
    this.group.rotation.y += wrapAngle(this.#wantedYaw() - this.group.rotation.y) * Math.min(1, 6 * dt);

    this.#scaredSec -= dt;
    state.clapSec -= dt;
    state.mixSec -= dt;
  }

  #headTurn(target: FloorPoint): number {
    return clamp(wrapAngle(this.#yawToward(target) - this.baseYaw), -WIDEST_HEAD_TURN, WIDEST_HEAD_TURN);
  }

  #wantedYaw(): number {
    if (this.#heldBy) return this.#yawToward(this.#heldBy);
    return this.baseYaw + (this.role === "clubber" ? 0.8 * Math.sin(0.3 * this.#state.phase) : 0);
  }

  /** Of its own, because the one that all figures share boxes every number. */
  #yawToward(point: FloorPoint): number {
    const { x, z } = this.group.position;
    return Math.atan2(point.x - x, point.z - z);
  }

  #show(): void {
    applyPose(this.parts, this.#pose, this.seated ? SEAT_LIFT : 0);
  }
}
