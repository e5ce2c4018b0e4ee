/*
 * Builds a dancer from shared figure parts and poses it anew each frame. The pose follows from the
 * absolute time, so the three stay in step without knowing of each other, and one who was
 * frightened rejoins at the current beat. Each update fills a wanted pose, from the dance or from
 * the fright, eases the shown pose toward it and applies that to the rig. The caller supplies the
 * spot on the stage.
 */
import { Color, type Group } from "three";
import type { CrewKit } from "../../../kit/crew/CrewKit";
import { SKIN_COLOR } from "../../../kit/crew/crewStyles";
import { addParts, buildHead, buildTail, type FigurePart, newRigParts } from "../../../kit/crew/figureParts";
import { joinRig, mergeCharacter } from "../../crew/buildCharacter";
import { CLUB_STAGE } from "../../plan/clubLayout";
import type { FloorPose } from "../../plan/floorPoint";
import { BEATS_PER_MOVE, danceBeat } from "./danceClock";
import { dancePose } from "./dancePose";
import { applyPose, blendPose, type DancePose, easePose, neutralPose, raiseHands, resetPose } from "./pose";

const CREAM = new Color("#fff4e0");
const SNEAKER = { red: "#d81e2c", white: "#f6f3ee", black: "#111114" };
/** The last beats of a move lead into the next. */
const LEAD_IN_BEATS = 0.5;

/** One of the three who dance in step on the back stage. */
export class DanceCrewMember {
  readonly parts = newRigParts();
  /** From 0 to 2, in the order of the first lanes. */
  readonly index: number;
  /**
   * The pose on show, carried from frame to frame; the other two are scratch poses, refilled
   * before each use.
   */
  readonly #pose = neutralPose();
  readonly #wanted = neutralPose();
  readonly #next = neutralPose();
  #frozenSec = 0;

  /**
   * The rig is joined first and merged last, once every part has been added.
   */
  constructor(kit: CrewKit, index: number, fur: string) {
    this.index = index;
    const { rig, head, legL, legR, armL, armR } = this.parts;
    joinRig(kit, this.parts);
    // Without a jacket the shoulders are narrower.
    for (const arm of [armL, armR]) arm.position.x *= 0.8;
    const limb: FigurePart = { shape: "limb", color: fur, at: [0, -0.14, 0] };
    addParts(kit, legL, [limb, ...sneaker(-1)]);
    addParts(kit, legR, [limb, ...sneaker(1)]);
    for (const arm of [armL, armR])
      addParts(kit, arm, [limb, { shape: "hand", color: SKIN_COLOR, at: [0, -0.29, 0] }]);
    // Lightens the fur by 35% toward cream. `lerp` changes the colour it is called on, which is
    // why it works on a new one and not on the shared constant.
    const belly = `#${new Color(fur).lerp(CREAM, 0.35).getHexString()}`;
    addParts(kit, rig, [
      { shape: "body", color: fur, at: [0, 0.58, 0] },
      { shape: "body", color: belly, at: [0, 0.56, 0.09], scale: [0.72, 0.74, 0.65] },
    ]);
    buildTail(kit, rig);
    buildHead(kit, head, fur);
    mergeCharacter(kit, this.parts, true);
  }

  get group(): Group {
    return this.parts.group;
  }

  spook(seconds: number): void {
    // A shorter fright can't cut a longer one short. The counter runs on below zero, and the
    // maximum discards that too.
    this.#frozenSec = Math.max(this.#frozenSec, seconds);
  }

  update(dt: number, time: number, spot: FloorPose): void {
    const wanted = this.#wanted;
    if (this.#frozenSec > 0) raiseHands(resetPose(wanted), 0.06 * Math.sin(30 * time));
    else this.#dance(wanted, time);
    this.#frozenSec -= dt;
    easePose(this.#pose, wanted, 22, dt);
    applyPose(this.parts, this.#pose, this.#pose.jump);
    this.group.position.set(spot.x, CLUB_STAGE.h, spot.z);
    // The spin comes from the wanted pose, not the eased one: easing a drop from a full turn to 0
    // would show every angle in between.
    this.group.rotation.y = spot.yaw + wanted.spin;
  }

  #dance(pose: DancePose, time: number): void {
    const { move, beat } = danceBeat(time);
    dancePose(pose, move, beat, this.index);
    // Grows from 0 to 1 over the last half beat: with a quarter of a beat left it is 0.5. Earlier
    // in the move it is negative or 0, and the pose stays unblended.
    const leadIn = 1 - (BEATS_PER_MOVE - beat) / LEAD_IN_BEATS;
    if (leadIn <= 0) return;
    const next = this.#next;
    // This 0.5 is in seconds, while the lead-in counts beats. It must span at least half a beat,
    // or the lookup would still find the current move. Beat 0 asks for the next move's opening
    // pose.
    dancePose(next, danceBeat(time + 0.5).move, 0, this.index);
    // A finished turn stays finished: blended to 0, it would whirl backwards.
    next.spin = pose.spin;
    blendPose(pose, next, leadIn);
  }
}

/** A high-top with its stripe on the outer side. */
function sneaker(side: number): FigurePart[] {
  // `side` is −1 for the left shoe and 1 for the right, and mirrors only the black stripe; the
  // other parts are centred.
  const { red, white, black } = SNEAKER;
  return [
    { shape: "shoe", color: white, at: [0, -0.342, 0.05], scale: [1.2, 0.45, 1.25] },
    { shape: "shoe", color: red, at: [0, -0.295, 0.04], scale: [1.1, 0.8, 1.08] },
    { shape: "spat", color: white, at: [0, -0.3, 0.145], scale: [1, 1, 0.55] },
    { shape: "spat", color: red, at: [0, -0.225, 0], scale: [1.12, 1.7, 1.25] },
    { shape: "spat", color: white, at: [0, -0.175, 0], scale: [1.17, 0.4, 1.3] },
    {
      shape: "spat",
      color: black,
      at: [0.073 * side, -0.285, 0.03],
      turn: [0.3, 0, 0],
      scale: [0.08, 0.4, 1.2],
    },
  ];
}
