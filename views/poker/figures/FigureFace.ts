import { type Group, type Mesh, TorusGeometry } from "three";
import { clamp } from "#model/values/clamp";
import { type Rng, randomBetween } from "../../kit/random";
import { ball, box, dome, placeGroup, placeMesh } from "../placeMesh";
import type { FigureRig } from "./figureBuilds";
import { figureMaterial } from "./figureMaterial";
import type { FigureMotion } from "./figureMotion";

const BLINK_S = 0.14;
const SHUT_EYE = 0.12;
const DETAIL = { castShadow: false };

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

  constructor(head: Group, rig: FigureRig, openEye: number, random: Rng) {
    const { headY, eyeR, eyeZ, mouthZ = eyeZ } = rig;
    const lips = figureMaterial("#3B0A0A");
    this.#rig = rig;
    this.#openEye = openEye;
    this.#random = random;
    this.#untilBlink = randomBetween(2, 5, random);
    this.#eyes = { left: buildEye(head, rig, 1), right: buildEye(head, rig, -1) };
    this.#openMouth = placeMesh(head, ball(0.075), lips, [0, headY - 2.1 * eyeR, mouthZ - 0.01], DETAIL);
    const smile = new TorusGeometry(0.085, 0.018, 6, 14, Math.PI).rotateZ(Math.PI);
    this.#closedMouth = placeMesh(head, smile, lips, [0, 0, mouthZ], DETAIL);
  }

  /** `gazeX` is how far to the figure's left lies what it looks at. */
  update(dt: number, { browL, browR, raise, open, curve }: FigureMotion, gazeX: number): void {
    const { headY, eyeR } = this.#rig;
    this.#blink(dt);
    const browY = headY + 1.5 * eyeR + raise;
    this.#moveEye(this.#eyes.left, gazeX, browL, browY);
    this.#moveEye(this.#eyes.right, gazeX, browR, browY);

    const closed = this.#closedMouth;
    this.#openMouth.visible = open > 0.1;
    this.#openMouth.scale.set(1.3, 0.35 + 0.55 * open, 0.4);
    closed.visible = open <= 0.1;
    closed.rotation.z = curve < 0 ? Math.PI : 0;
    closed.scale.y = curve === 0 ? 0.3 : 1;
    // A frown arches upwards, and would reach the eyes from a smile's height.
    closed.position.y = headY - 1.7 * eyeR - (curve < 0 ? 0.05 : 0);
  }

  #blink(dt: number): void {
    this.#blinkLeft -= dt;
    this.#untilBlink -= dt;
    if (this.#untilBlink > 0) return;
    this.#blinkLeft = BLINK_S;
    this.#untilBlink = randomBetween(2.5, 6, this.#random);
  }

  #moveEye({ socket, pupil, brow }: Eye, gazeX: number, browRoll: number, browY: number): void {
    socket.scale.y = this.#blinkLeft > 0 ? SHUT_EYE : this.#openEye;
    pupil.position.x = clamp(0.02 * gazeX, -0.035, 0.035);
    brow.rotation.z = browRoll;
    brow.position.y = browY;
  }
}

type Eye = ReturnType<typeof buildEye>;

function buildEye(head: Group, rig: FigureRig, side: number) {
  const { headY, eyeR, eyeSpread, eyeZ, browZ = eyeZ + 0.02, lidColor } = rig;
  const x = side * eyeSpread;
  const socket = placeGroup(head, [x, headY, eyeZ]);
  placeMesh(socket, ball(eyeR), figureMaterial("#FFFFFF", { roughness: 0.25 }), [0, 0, 0], DETAIL);
  if (lidColor) {
    placeMesh(socket, dome(1.08 * eyeR), figureMaterial(lidColor), [0, 0, 0], {
      ...DETAIL,
      turn: [-0.15, 0, 0],
    });
  }
  return {
    socket,
    pupil: placeMesh(socket, ball(eyeR / 2), figureMaterial("#0B0B0F"), [0, 0, 0.7 * eyeR], DETAIL),
    brow: placeMesh(head, box(2.2 * eyeR, 0.035, 0.04), figureMaterial("#1b1410"), [x, 0, browZ], DETAIL),
  };
}
