/*
 * Builds a face on a figure's head and animates it from the values of a FigureMotion. The
 * constructor makes the meshes once, and update() then only moves, scales, shows or hides them. It
 * runs the blink timers before the eyes, since both eyes read the time that is left of the blink
 * and so shut together. Heights and depths come from the figure's rig, so the face fits whatever
 * head it is given.
 */
import { type Mesh, TorusGeometry } from "three";
import { clamp } from "#model/values/clamp";
import { type Rng, randomBetween } from "../../kit/random";
import { dome, type FigureRig } from "./figureBuilds";
import { type FigureBuilder, figureMaterial } from "./figureMaterial";
import type { FigureMotion } from "./figureMotion";

const BLINK_S = 0.14;
const SHUT_EYE = 0.12;

/** Eyes that blink and follow, brows, and a mouth that is either open or closed. */
export class FigureFace {
  readonly #eyes: Record<"left" | "right", Eye>;
  readonly #openMouth: Mesh;
  readonly #closedMouth: Mesh;
  readonly #rig: FigureRig;
  /** The height of an open eye, as a share of its width. */
  readonly #openEye: number;
  readonly #random: Rng;
  #untilBlink: number;
  #blinkLeft = 0;

  constructor(head: FigureBuilder, rig: FigureRig, openEye: number, random: Rng) {
    const { headY, eyeR, eyeZ, mouthZ = eyeZ } = rig;
    const lips = figureMaterial("#3B0A0A");
    this.#rig = rig;
    this.#openEye = openEye;
    this.#random = random;
    this.#untilBlink = randomBetween(2, 5, random);
    this.#eyes = { left: buildEye(head, rig, 1), right: buildEye(head, rig, -1) };
    this.#openMouth = head.ball(lips, 0.075, [0, headY - 2.1 * eyeR, mouthZ - 0.01]);
    // An arc of half a turn arches upwards, so it is turned over to smile. update() turns it by
    // another half for a frown, and sets its height, which is 0 here.
    const smile = new TorusGeometry(0.085, 0.018, 6, 14, Math.PI).rotateZ(Math.PI);
    this.#closedMouth = head.mesh(lips, smile, [0, 0, mouthZ]);
  }

  /** `gazeX` is how far to the figure's left lies what it looks at. */
  update(dt: number, { browL, browR, raise, open, curve }: FigureMotion, gazeX: number): void {
    const { headY, eyeR } = this.#rig;
    this.#blink(dt);
    const browY = headY + 1.5 * eyeR + raise;
    this.#moveEye(this.#eyes.left, gazeX, browL, browY);
    this.#moveEye(this.#eyes.right, gazeX, browR, browY);

    const closed = this.#closedMouth;
    // Both mouths share the threshold of 0.1, so exactly one of them is visible.
    this.#openMouth.visible = open > 0.1;
    this.#openMouth.scale.set(1.3, 0.35 + 0.55 * open, 0.4);
    closed.visible = open <= 0.1;
    closed.rotation.z = curve < 0 ? Math.PI : 0;
    // Without a curve the arc is squashed to nearly a straight line.
    closed.scale.y = curve === 0 ? 0.3 : 1;
    // A frown arches upwards, and would reach the eyes from a smile's height.
    closed.position.y = headY - 1.7 * eyeR - (curve < 0 ? 0.05 : 0);
  }

  #blink(dt: number): void {
    this.#blinkLeft -= dt;
    this.#untilBlink -= dt;
    if (this.#untilBlink > 0) return;
    this.#blinkLeft = BLINK_S;
    // Counted from the start of this blink. Even the shortest wait, 2.5 s, outlasts the 0.14 s for
    // which the eyes are shut.
    this.#untilBlink = randomBetween(2.5, 6, this.#random);
  }

  #moveEye({ socket, pupil, brow }: Eye, gazeX: number, browRoll: number, browY: number): void {
    socket.scale.y = this.#blinkLeft > 0 ? SHUT_EYE : this.#openEye;
    // The pupil stops at the clamp, so it can't slide out of the eye: at a gaze of 1.75 to the
    // side it has reached the full 0.035.
    pupil.position.x = clamp(0.02 * gazeX, -0.035, 0.035);
    brow.rotation.z = browRoll;
    brow.position.y = browY;
  }
}

type Eye = ReturnType<typeof buildEye>;

/**
 * Side 1 is the figure's left, at positive x, since it faces +z.
 */
function buildEye(head: FigureBuilder, rig: FigureRig, side: number) {
  const { headY, eyeR, eyeSpread, eyeZ, browZ = eyeZ + 0.02, lidColor } = rig;
  const x = side * eyeSpread;
  // Its origin is the middle of the eye, so scaling its height shuts the eye about that middle,
  // with lid and pupil. The brow hangs on the head instead, and keeps its shape.
  const socket = head.at({ x, z: eyeZ }, 0, headY);
  socket.ball(figureMaterial("#FFFFFF", { roughness: 0.25 }), eyeR);
  if (lidColor) {
    socket.mesh(figureMaterial(lidColor), dome(1.08 * eyeR)).rotation.x = -0.15;
  }
  return {
    socket: socket.group,
    pupil: socket.ball(figureMaterial("#0B0B0F"), eyeR / 2, [0, 0, 0.7 * eyeR]),
    brow: head.box(figureMaterial("#1b1410"), [2.2 * eyeR, 0.035, 0.04], [x, 0, browZ]),
  };
}
