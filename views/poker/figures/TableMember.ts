/*
 * Assembles one member from its rig and its build, then poses it in every frame. The groups are
 * nested: neck and arms hang on the body, the body on the figure's group, which stands at the
 * seat. In update(), the motion is composed from the pose first, #place() may then override parts
 * of it for the table dance, and only after that is it applied to the groups. Gaze and anchors
 * come last, because they read the group's new position.
 */
import { CapsuleGeometry, type Group, Vector3 } from "three";
import { clamp } from "#model/values/clamp";
import { MeshBuilder } from "../../kit/meshes/MeshBuilder";
import type { Rng } from "../../kit/random";
import { POKER_PERSONAS } from "../cast/personas";
import type { MemberId } from "../cast/tableMembers";
import type { Pose, TableFigure } from "../hands/tableHost";
import type { FloorPoint } from "../room/layout";
import { pokerShapes } from "../room/roomMaterials";
import { FigureFace } from "./FigureFace";
import { FIGURE_BUILDS, FIGURE_RIGS, type FigureRig } from "./figureBuilds";
import { type FigureBuilder, figureMaterial } from "./figureMaterial";
import { bounce, FigureMotion, type FigureState } from "./figureMotion";

/** Everyone faces this point before the table, and with it the camera. */
const AUDIENCE_Z = 3.2;
const HEAD_BELOW_ANCHOR = 0.55;
const MAX_GAZE = 0.7;

/** The figure of one member, on its chair. */
export class TableMember implements TableFigure, FigureState {
  readonly id: MemberId;
  readonly group: Group;
  /** In the room's frame, like `bubbleAnchor` and `head`, which follow the figure. */
  readonly lookAt = new Vector3();
  readonly bubbleAnchor = new Vector3();
  readonly head = new Vector3();
  pose: Pose = "idle";
  poseT = 0;
  talking = 0;
  phase: number;

  readonly #rig: FigureRig;
  readonly #seat: FloorPoint;
  readonly #facing: number;
  readonly #body: Group;
  readonly #neck: Group;
  readonly #armL: Group;
  readonly #armR: Group;
  readonly #face: FigureFace;
  readonly #motion = new FigureMotion();
  #climbAge = 0;
  #climbLeft = 0;

  constructor(id: MemberId, seat: FloorPoint, random: Rng) {
    const rig = FIGURE_RIGS[id];
    const { color } = POKER_PERSONAS[id];
    // The figure has no materials of its own by name, since each shape is handed one from
    // figureMaterial().
    const figure: FigureBuilder = new MeshBuilder({ ...pokerShapes, mats: undefined });
    const body = figure.moving();
    const neck = body.moving([0, rig.neckY, 0]);
    const [armL, armR] = [buildArm(body, rig, color, 1), buildArm(body, rig, color, -1)];
    // The same distance as the ball of the hand in buildArm(), so that held things swing with the
    // arm.
    const hand = armL.turned(0, -rig.armLen - 0.1);
    // The neck's origin is the point about which the head turns. Shifting back down by its height
    // lets the builds give the head's shapes as heights above the floor.
    FIGURE_BUILDS[id]({ body, head: neck.turned(0, -rig.neckY), hand, color });
    figure.merge();
    this.id = id;
    // A random start keeps the members from moving in step.
    this.phase = 10 * random();
    this.#rig = rig;
    this.#seat = seat;
    // For a seat at x 2 and z -0.8 this is atan2(-2, 4), about -0.46: turned from +z towards the
    // middle.
    this.#facing = Math.atan2(-seat.x, AUDIENCE_Z - seat.z);
    this.group = figure.group;
    this.#body = body.group;
    this.#neck = neck.group;
    this.#armL = armL.group;
    this.#armR = armR.group;
    // Made after merge() has run on the figure. FigureFace holds on to single meshes and changes
    // them in each frame.
    const face = neck.shadowless().turned(0, -rig.neckY);
    this.#face = new FigureFace(face, rig, id === "panic" ? 1.15 : 1, random);
    // Puts the figure on its chair and fills the anchors before the first frame. It reads nearly
    // every field, so it has to stay last.
    this.update(0, 0);
  }

  /** The pose that it holds already goes on undisturbed. */
  set(pose: Pose): void {
    if (pose === this.pose) return;
    this.pose = pose;
    this.poseT = 0;
  }

  climbTable(seconds: number): void {
    this.#climbAge = 0;
    this.#climbLeft = seconds;
  }

  update(dt: number, time: number): void {
    const motion = this.#motion;
    this.poseT += dt;
    this.phase += dt;
    this.talking = Math.max(0, this.talking - dt);
    motion.compose(this, time);
    this.#place(dt, time);

    this.#body.position.set(motion.jitter, motion.bob, 0);
    this.#body.rotation.x = motion.lean;
    this.#armL.rotation.set(motion.armL, 0, motion.splayL);
    this.#armR.rotation.set(motion.armR, 0, motion.splayR);
    this.#gaze(dt);

    this.bubbleAnchor.copy(this.group.position).y += this.#rig.anchorY + motion.bob;
    this.head.copy(this.bubbleAnchor).y -= HEAD_BELOW_ANCHOR;
  }

  /** On its seat, or dancing on the felt. The climb has its own clock, since a running hand goes on setting poses. */
  #place(dt: number, time: number): void {
    const motion = this.#motion;
    this.#climbAge += dt;
    this.#climbLeft = Math.max(0, this.#climbLeft - dt);
    // Half a second up and half a second down, with 1 between them. A climb of only 0.6 s turns
    // back at 0.6, halfway through.
    const climb = Math.min(1, 2 * this.#climbAge, 2 * this.#climbLeft);
    if (this.#climbLeft > 0) {
      // Replaces what compose() has just set, so the dance shows whatever the pose is.
      motion.arms(-2.9);
      motion.twist = 1.2 * climb * Math.sin(4 * time);
      motion.open = 1.4;
    }
    // At the full climb the figure stands at 0.15 of its seat's distance from the room's origin.
    // At a climb of 0 this and the height put it exactly on its seat.
    const outwards = 1 - 0.85 * climb;
    const height = climb * (0.42 + 0.3 * bounce(8 * time));
    this.group.position.set(this.#seat.x * outwards, height, this.#seat.z * outwards);
    this.group.rotation.y = this.#facing + motion.twist;
  }

  #gaze(dt: number): void {
    const motion = this.#motion;
    const { position, rotation } = this.group;
    const dx = this.lookAt.x - position.x;
    const dz = this.lookAt.z - position.z;
    // The offset to the target, turned into the figure's own frame: aside is towards its left,
    // ahead is where it faces. This uses the yaw that #place() has just set, dance included.
    const aside = dx * Math.cos(rotation.y) - dz * Math.sin(rotation.y);
    const ahead = dx * Math.sin(rotation.y) + dz * Math.cos(rotation.y);
    // A target beside or behind counts as 0.1 ahead, so the angle stays within a quarter turn
    // before it is clamped. At 1 aside and 1 ahead, 0.785 becomes 0.7, and the neck turns by 0.42
    // of it. The pupils get the unclamped distance, and have a limit of their own.
    const angle = clamp(Math.atan2(aside, Math.max(0.1, ahead)), -MAX_GAZE, MAX_GAZE);
    this.#neck.rotation.set(motion.nod, 0.6 * angle + 0.5 * motion.glance, 0);
    this.#face.update(dt, motion, aside);
  }
}

function buildArm(body: FigureBuilder, rig: FigureRig, color: string, side: number): FigureBuilder {
  const { shoulderX, shoulderY, shoulderZ = 0.05, armLen, handColor = color } = rig;
  // The group's origin is the shoulder, and the arm hangs below it, so turning the group swings
  // the whole arm.
  const shoulder = body.moving([side * shoulderX, shoulderY, shoulderZ]);
  shoulder.mesh(figureMaterial(color), new CapsuleGeometry(0.075, armLen, 4, 10), [0, -armLen / 2, 0]);
  shoulder.ball(figureMaterial(handColor), 0.1, [0, -armLen - 0.1, 0]);
  return shoulder;
}
