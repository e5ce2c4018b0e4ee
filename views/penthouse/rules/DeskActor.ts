/*
 * Animates a desk's character from tool calls and elapsed time. `react` picks a look and a mood,
 * and `act` decides whether this mood may replace the running one. Each `update` moves the clock,
 * writes the state's pose into `#goal`, lets a sip or puff alter it, and then eases the public
 * `pose` towards it. The clock advances only by `dt` and chance comes only from the given `Rng`,
 * so equal inputs give equal motion.
 */
import type { AgentCallEvent } from "#ui/shell/activity/activityEvents";
import { damp, lerp } from "../../kit/math";
import type { Rng } from "../../kit/random";
import { type ToolGroup, toolGroup } from "./toolGroup";

export type Mood = "idle" | "type" | "read" | "cheer" | "refused";

/** In radians: the upper body's lean, the head about x, y and z, and each arm about x (`lift`) and z (`spread`). */
export type Pose = typeof REST;

const REST = {
  lean: -0.1,
  headX: 0,
  headY: 0,
  headZ: 0,
  leftLift: -0.35,
  leftSpread: 0.06,
  rightLift: -0.35,
  rightSpread: -0.06,
};

/**
 * A mood gives way to one of equal or higher priority, so typing and reading replace each other
 * freely. `seconds` is the length when `act` gets none.
 */
const MOODS: Record<Mood, { priority: number; seconds: number }> = {
  idle: { priority: 0, seconds: 0 },
  type: { priority: 1, seconds: 3.2 },
  read: { priority: 1, seconds: 3.2 },
  cheer: { priority: 2, seconds: 2.6 },
  refused: { priority: 3, seconds: 2.2 },
};

/** Towards the market monitor, or the record monitor. */
const LOOKS: Partial<Record<ToolGroup, number>> = { research: -1, forecast: 1 };

/**
 * The arm is down again at `lowered`, shortly before the sip ends at `seconds`. Pauses are counted
 * from the end.
 */
const SIP = { seconds: 2.7, lowered: 2.6, ramp: 0.6, minPause: 14, maxPause: 30 };
const PUFF = { seconds: 1.6, nod: 1.4, exhaleAt: 0.9, minPause: 6, maxPause: 13 };
const ARM_RAISED_S = 1.6;
const RECOIL_S = 0.9;
const HEAD_SHAKE_S = 1.4;

/** The moods and the pose of a desk's character. Between tool calls it looks about, sips and smokes. */
export class DeskActor {
  /**
   * Changed in place at every update, and a copy, so that actors don't share `REST`.
   */
  readonly pose: Pose = { ...REST };
  time = 0;
  /** −1, 0 or 1: where the head turns while working. */
  look = 0;
  /**
   * Set from outside. It hides the mood without clearing it, so one that hasn't run out shows
   * again on waking.
   */
  asleep = false;

  readonly #goal: Pose = { ...REST };
  readonly #phase: number;
  readonly #random: Rng;
  #mood: Mood = "idle";
  #moodAge = 0;
  #moodEndsAt = 0;
  /** `age` is negative between two. */
  readonly #sip: { age: number; nextAt: number };
  readonly #puff: { age: number; nextAt: number };

  /** The desk's number keeps neighbours out of step. */
  constructor(deskNumber: number, random: Rng) {
    this.#phase = 7.3 * deskNumber;
    this.#random = random;
    // First sips fall at 6, 9, 12, 15 or 18 s and first puffs at 3, 5 or 7 s, depending on the
    // desk.
    this.#sip = { age: -1, nextAt: 6 + 3 * (deskNumber % 5) };
    this.#puff = { age: -1, nextAt: 3 + 2 * (deskNumber % 3) };
  }

  /**
   * An expired mood stays in `#mood`; only the comparison with its end makes the state idle.
   */
  get state(): Mood | "sleep" {
    if (this.asleep) return "sleep";
    return this.time < this.#moodEndsAt ? this.#mood : "idle";
  }

  get busy(): boolean {
    return !this.asleep && this.state !== "idle";
  }

  get isSipping(): boolean {
    return this.#sip.age >= 0;
  }

  /** The scale of the body's height. */
  get breath(): number {
    const cycle = this.time + this.#phase;
    return 1 + (this.asleep ? 0.014 * Math.sin(1.1 * cycle) : 0.007 * Math.sin(1.8 * cycle));
  }

  react(event: AgentCallEvent): void {
    // The look changes even when the mood is too weak to take over.
    this.look = LOOKS[toolGroup(event.tool)] ?? 0;
    this.act(moodFor(event));
  }

  /** A weaker mood only extends the running one. */
  act(mood: Mood, seconds = MOODS[mood].seconds): void {
    const isRunning = this.time < this.#moodEndsAt;
    if (isRunning && MOODS[mood].priority < MOODS[this.#mood].priority) {
      // With 0.5 s of a refusal left, a read of 3.2 s moves the end to 1.6 s from now. The maximum
      // keeps a short call from cutting the mood off.
      this.#moodEndsAt = Math.max(this.#moodEndsAt, this.time + seconds / 2);
      return;
    }
    // Repeating the running mood keeps its age, so its opening gesture doesn't start over.
    if (!isRunning || mood !== this.#mood) this.#moodAge = 0;
    this.#mood = mood;
    this.#moodEndsAt = this.time + seconds;
  }

  /** True in the step in which the character breathes out smoke. */
  update(dt: number): boolean {
    this.time += dt;
    this.#moodAge += dt;
    const { state } = this;
    // Must come before the habits: it resets every angle, and they change the result.
    POSES[state](this.#goal, this.time + this.#phase, this.look, this.#moodAge);
    // Anything but idling ends a sip and starts a new pause. A puff just stands still and goes on
    // at the next idle step.
    if (state === "idle") this.#advanceSip(dt);
    else if (this.isSipping) this.#rest(this.#sip, SIP);
    const exhales = state === "idle" && this.#advancePuff(dt);
    this.#approachGoal(dt, state === "refused");
    return exhales;
  }

  #advanceSip(dt: number): void {
    const [sip, goal] = [this.#sip, this.#goal];
    if (sip.age < 0 && this.time <= sip.nextAt) return;
    sip.age = Math.max(0, sip.age) + dt;
    // Rises over 0.6 s, holds, and falls to 0 at 2.6 s: 0.5 at an age of 0.3, 1 from 0.6 to 2, and
    // 0.5 again at 2.3.
    const raised =
      Math.min(1, sip.age / SIP.ramp) * Math.min(1, Math.max(0, SIP.lowered - sip.age) / SIP.ramp);
    goal.leftLift -= 1.7 * raised;
    goal.leftSpread += 0.5 * raised;
    goal.headX = -0.22 * raised;
    if (sip.age > SIP.seconds) this.#rest(sip, SIP);
  }

  #advancePuff(dt: number): boolean {
    const puff = this.#puff;
    // A puff can't begin during a sip, though one already begun carries on through it.
    if (puff.age < 0 && (this.isSipping || this.time <= puff.nextAt)) return false;
    const before = Math.max(0, puff.age);
    const age = before + dt;
    puff.age = age;
    // Half a sine wave: the head is furthest back at 0.7 s and level again from 1.4 s on.
    this.#goal.headX = -0.24 * Math.sin(Math.min(1, age / PUFF.nod) * Math.PI);
    this.#goal.lean = -0.16;
    if (age > PUFF.seconds) this.#rest(puff, PUFF);
    // True just for the step that crosses 0.9 s, such as from 0.88 to 0.93, so one puff gives one
    // breath however long the steps are.
    return before < PUFF.exhaleAt && age >= PUFF.exhaleAt;
  }

  #rest(habit: { age: number; nextAt: number }, pause: { minPause: number; maxPause: number }): void {
    habit.age = -1;
    habit.nextAt = this.time + lerp(pause.minPause, pause.maxPause, this.#random());
  }

  #approachGoal(dt: number, isStartled: boolean): void {
    const { pose } = this;
    const goal = this.#goal;
    // A higher rate closes the gap faster, which makes the recoil sudden.
    const armRate = isStartled ? 18 : 7;
    pose.lean = damp(pose.lean, goal.lean, 4, dt);
    pose.headX = damp(pose.headX, goal.headX, 5, dt);
    pose.headY = damp(pose.headY, goal.headY, isStartled ? 30 : 4, dt);
    pose.headZ = damp(pose.headZ, goal.headZ, 3, dt);
    pose.leftLift = damp(pose.leftLift, goal.leftLift, armRate, dt);
    pose.leftSpread = damp(pose.leftSpread, goal.leftSpread, armRate, dt);
    pose.rightLift = damp(pose.rightLift, goal.rightLift, armRate, dt);
    pose.rightSpread = damp(pose.rightSpread, goal.rightSpread, armRate, dt);
  }
}

function moodFor({ call, outcome, tool }: AgentCallEvent): Mood {
  // Checked in this order, a connection cheers whatever its outcome, and an order cheers only if
  // it went through.
  if (call === "connect") return "cheer";
  if (outcome !== "ok") return outcome === "refused" ? "refused" : "read";
  if (tool === "place_order" || tool === "close_position") return "cheer";
  return ["forecast", "build", "order"].includes(toolGroup(tool)) ? "type" : "read";
}

/** Each sets every angle. `cycle` is a time in seconds that never restarts. */
const POSES: Record<Mood | "sleep", (pose: Pose, cycle: number, look: number, moodAge: number) => void> = {
  idle(pose, cycle) {
    setBody(pose, REST.lean, 0, 0.35 * Math.sin(0.35 * cycle));
    setArms(pose, REST.leftLift, REST.leftSpread);
  },
  type(pose, cycle, look) {
    setBody(pose, 0.16, 0.06 + 0.02 * Math.sin(3 * cycle), 0.45 * look + 0.06 * Math.sin(1.3 * cycle));
    setArms(pose, -1.32, 0.22);
    // The arms swing at different rates, so the hands don't strike in unison.
    pose.leftLift += 0.07 * Math.sin(17 * cycle);
    pose.rightLift += 0.07 * Math.sin(15 * cycle + 1.7);
  },
  cheer(pose, cycle, look, moodAge) {
    // The typing pose is the base and is all that remains after 1.6 s, for the last second of a
    // cheer of normal length.
    POSES.type(pose, cycle, look, moodAge);
    if (moodAge >= ARM_RAISED_S) return;
    setBody(pose, -0.05, -0.2, pose.headY);
    pose.rightLift = -2.9 + 0.18 * Math.sin(16 * moodAge);
    // Outwards, or the short arm would vanish into the big head.
    pose.rightSpread = 0.7;
  },
  read(pose, cycle, look) {
    setBody(pose, 0.08, 0.04, 0.4 * look + 0.4 * Math.sin(0.9 * cycle));
    setArms(pose, -1.2, 0.18);
    pose.rightLift = -1.28 + 0.03 * Math.sin(6 * cycle);
    pose.rightSpread = -0.3;
  },
  refused(pose, _cycle, _look, moodAge) {
    // The shake fades evenly: 0.4 at the start, 0.2 after 0.7 s, none from 1.4 s.
    setBody(pose, -0.06, -0.05, 0.4 * Math.sin(22 * moodAge) * Math.max(0, 1 - moodAge / HEAD_SHAKE_S));
    setArms(pose, moodAge < RECOIL_S ? -2.5 : -1.3, 0.4);
  },
  sleep(pose) {
    setBody(pose, 0.22, 0.62, 0.15);
    // Has to follow `setBody`, which sets this angle to 0.
    pose.headZ = 0.18;
    setArms(pose, -1.38, 0.3);
  },
};

function setBody(pose: Pose, lean: number, headX: number, headY: number): void {
  pose.lean = lean;
  pose.headX = headX;
  pose.headY = headY;
  pose.headZ = 0;
}

function setArms(pose: Pose, lift: number, spread: number): void {
  pose.leftLift = lift;
  pose.rightLift = lift;
  pose.leftSpread = spread;
  pose.rightSpread = -spread;
}
