import type { Group, Mesh, Object3D, Vector3 } from "three";
import type { CrewKit } from "../../kit/crew/CrewKit";
import { type CrewRole, type CrewStyle, nextCrewId, ROLE_STYLES } from "../../kit/crew/crewStyles";
import { damp, wrapAngle } from "../../kit/math";
import { randomBetween, randomPick } from "../../kit/random";
import type { CrewNavGraph } from "../plan/CrewNavGraph";
import type { NavNode } from "../plan/floorGraph";
import { type FloorPoint, yawToward } from "../plan/floorPoint";
import { towardWhite } from "./buildCharacter";
import { CrewPose, type Gait, HAMMER_BEAT_SEC, JUMP_SEC } from "./CrewPose";
import { CrewRoute } from "./CrewRoute";
import { type CrewAnim, type CrewStep, go, work } from "./crewSteps";
import { WorkerFigure } from "./WorkerFigure";

type TimedStep = Exclude<CrewStep, { k: "do" }>;

const RUN_FACTOR = 1.9;
const BEAT_SEC = 0.5;
const HEAD_TOP = 1.55;
const TURN_RATE = 10;
const HELD_TURN_RATE = 8;
/** Radians. Held any lower, a rake would pass through the roulette table. */
const RAKE_LIFT = 0.85;
const LANE_FADE_METRES = 0.9;
const SIDESTEP_RATE = 6;

/** A figure that works through a queue of steps, goes home after them, and strolls when there is nothing to do. */
export class CrewWorker {
  readonly id = nextCrewId();
  readonly style: CrewStyle;
  /** How far to the side of the path it walks, so that two can pass. */
  readonly lane = (this.id % 2 === 0 ? 1 : -1) * (0.16 + (this.id % 3) * 0.06);
  /** How far to the side of its goal it stands, so that two have room there. */
  aside = 0;
  /** Over an agent's head. */
  tag: { label: string; color: string } | null = null;
  anim: CrewAnim = "idle";
  heading: number;

  readonly #figure: WorkerFigure;
  readonly #route: CrewRoute;
  readonly #pose: CrewPose;
  readonly #steps: CrewStep[] = [];
  #step: TimedStep | null = null;
  #stepSec = 0;
  /** A stroll or the way home, which gives way to real work. */
  #isIdleJob = false;
  #strollInSec = randomBetween(4, 12);
  readonly #sidestep = { x: 0, z: 0 };
  #heldBy: FloorPoint | null = null;
  #scare: { x: number; z: number; seconds: number } | null = null;

  constructor(
    kit: CrewKit,
    readonly role: CrewRole,
    readonly name: string,
    public home: string,
    readonly wander: readonly string[],
    nav: CrewNavGraph,
    override: Partial<CrewStyle> = {},
  ) {
    this.style = { ...ROLE_STYLES[role], ...(role === "agent" && matchingDress(override.suit)), ...override };
    this.#figure = new WorkerFigure(kit, this.style, this.id, role !== "agent");
    this.#pose = new CrewPose(randomBetween(0, 10), this.style.tool === "rake" ? RAKE_LIFT : 0);
    this.#route = new CrewRoute(nav, home);
    this.heading = this.#route.facing;
    this.#show(0, null);
  }

  get group(): Group {
    return this.#figure.parts.group;
  }

  get ember(): Mesh | null {
    return this.#figure.ember;
  }

  get carrying(): Object3D | null {
    return this.#figure.carrying;
  }

  get x(): number {
    return this.group.position.x;
  }

  get z(): number {
    return this.group.position.z;
  }

  /** The waypoint it stands on. Null while it walks. */
  get at(): string | null {
    return this.#route.at;
  }

  /** The waypoint that it walks to or has reached. */
  get goal(): NavNode {
    return this.#route.goal;
  }

  get busy(): boolean {
    return this.#step !== null || this.#steps.length > 0;
  }

  /** Whoever talks to the user has no time for an errand. */
  get free(): boolean {
    return !this.#heldBy && (!this.busy || this.#isIdleJob);
  }

  get atHome(): boolean {
    return !this.busy && this.at === this.home;
  }

  assign(steps: readonly CrewStep[]): void {
    if (this.#isIdleJob) {
      this.#steps.length = 0;
      this.#step = null;
      this.#isIdleJob = false;
    }
    this.#steps.push(...steps);
  }

  pickUp(item: Object3D, isOverhead = false): void {
    this.#figure.pickUp(item, isOverhead ? "overhead" : "front");
  }

  /** The item leaves the scene, with its world position as its own. */
  drop(): Object3D | null {
    return this.#figure.drop();
  }

  /** Faces the point, and lets its steps wait, until called with null. */
  hold(point: FloorPoint | null): void {
    this.#heldBy = point;
  }

  spook({ x, z }: FloorPoint, seconds: number, jump = false): void {
    this.#scare = { x, z, seconds: Math.max(this.#scare?.seconds ?? 0, seconds) };
    if (jump) this.#pose.jump = JUMP_SEC;
  }

  /** Where bubbles and tags hang. */
  headWorld(out: Vector3): Vector3 {
    return out.copy(this.group.position).setY(this.group.position.y + HEAD_TOP);
  }

  update(dt: number): void {
    if (!this.#heldBy) this.#calmDown(dt);
    const watched = this.#heldBy ?? this.#scare;
    if (watched) {
      this.anim = this.#heldBy ? "idle" : "hands";
      this.#turnTo(yawToward(this, watched), (this.#heldBy ? HELD_TURN_RATE : TURN_RATE) * dt);
      this.#show(dt, null);
      return;
    }

    this.#stepSec += dt;
    const step = this.#step ?? this.#nextStep();
    if (!step) this.#idle(dt);
    else if (this.#runStep(step, dt)) this.#step = null;
    this.#turnTo(this.#route.facing, TURN_RATE * dt);
    this.#show(dt, this.#step?.k === "go" ? (this.#step.run ? "run" : "walk") : null);
  }

  dispose(): void {
    this.#figure.dispose();
  }

  #calmDown(dt: number): void {
    if (!this.#scare) return;
    this.#pose.jump = Math.max(0, this.#pose.jump - dt);
    this.#scare.seconds -= dt;
    if (this.#scare.seconds <= 0) this.#scare = null;
  }

  #nextStep(): TimedStep | null {
    while (!this.#step) {
      if (this.#steps.length === 0) {
        this.#isIdleJob = this.at !== this.home;
        if (!this.#isIdleJob) return null;
      }
      const step = this.#steps.shift() ?? go(this.home);
      this.#stepSec = this.#pose.beatPhase = 0;
      if (step.k === "do") step.fn();
      else this.#step = step;
      if (step.k === "go") this.#route.plan(step.to);
    }
    return this.#step;
  }

  /** Returns whether the step is done. */
  #runStep(step: TimedStep, dt: number): boolean {
    switch (step.k) {
      case "go":
        return !this.#route.advance(this.style.speed * (step.run ? RUN_FACTOR : 1) * dt);
      case "waitFor":
        this.anim = step.anim ?? "idle";
        return step.cond() || this.#stepSec >= step.max;
      case "work":
        this.anim = step.anim;
        if (step.onBeat && this.#passesBeat(dt)) step.onBeat();
        return this.#stepSec >= step.dur;
    }
  }

  #passesBeat(dt: number): boolean {
    const beatSec = this.anim === "hammer" ? HAMMER_BEAT_SEC : BEAT_SEC;
    const beatsBefore = Math.floor(this.#pose.beatPhase / beatSec);
    this.#pose.beatPhase += dt;
    return Math.floor(this.#pose.beatPhase / beatSec) > beatsBefore;
  }

  #idle(dt: number): void {
    this.anim = this.style.homeAnim;
    this.#strollInSec -= dt;
    if (this.#strollInSec > 0 || this.wander.length === 0) return;
    this.#strollInSec = randomBetween(7, 17);
    this.#steps.push(go(randomPick(this.wander)), work("look", randomBetween(1.5, 3.5)));
    this.#isIdleJob = true;
  }

  #turnTo(yaw: number, share: number): void {
    this.heading = wrapAngle(this.heading + wrapAngle(yaw - this.heading) * Math.min(1, share));
  }

  #show(dt: number, gait: Gait | null): void {
    const { heading, group } = this;
    this.#stepAside(dt, gait !== null);
    group.position.set(this.#route.x + this.#sidestep.x, 0, this.#route.z + this.#sidestep.z);
    group.rotation.y = heading;
    this.#pose.advance(dt, this.anim, gait, this.#figure.carry);
    this.#figure.show(this.#pose, dt);
  }

  /** From its lane to its place at the goal. Eased, or the figure would jump sideways as it sets off. */
  #stepAside(dt: number, isWalking: boolean): void {
    const { goal, distanceToGoal, at } = this.#route;
    // Whoever is stopped on the way stays in the place at which the camera aims.
    if (!isWalking && !at) return;
    const onTheWay = Math.min(1, distanceToGoal / LANE_FADE_METRES);
    const lane = isWalking ? this.lane * onTheWay : 0;
    const aside = this.aside * (1 - onTheWay);
    const facing = goal.face ?? this.heading;
    const x = Math.cos(this.heading) * lane + Math.cos(facing) * aside;
    const z = -Math.sin(this.heading) * lane - Math.sin(facing) * aside;
    this.#sidestep.x = damp(this.#sidestep.x, x, SIDESTEP_RATE, dt);
    this.#sidestep.z = damp(this.#sidestep.z, z, SIDESTEP_RATE, dt);
  }
}

function matchingDress(suit: string | undefined): Partial<CrewStyle> {
  return suit ? { sleeve: suit, band: suit, neckColor: towardWhite(suit, 0.55) } : {};
}
