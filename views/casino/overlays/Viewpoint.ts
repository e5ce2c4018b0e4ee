import type { Camera, Vector3Like } from "three";
import { LabelStack } from "../../kit/hud/LabelStack";
import { readableScale } from "../../kit/hud/readableScale";
import { boxAround, type ScreenBox } from "../../kit/hud/screenBox";
import { outputPixelRatio } from "../../kit/shell/outputSize";
import type { ScreenPoint, Stage } from "../../kit/stage/Stage";
import { inView } from "../../kit/walk/inView";

const CLOSE_ZOOM = 1.6;
const MIN_SCALE = 0.75;
/** In pixels at a scale of 1. */
const LABEL_GAP = 2;
const LABEL = { width: 160, height: 40 };
/** In metres, with the hat. */
const FACE_RADIUS = 0.5;

/** How the labels over the scene see it, from above or on foot, and which places they have taken. */
export class Viewpoint {
  readonly stage: Stage;
  readonly labels = new LabelStack();
  readonly #overview: { zoom: number };
  readonly #walk: { isWalking: boolean; eyes: { camera: Camera } };
  readonly #point: ScreenPoint = { x: 0, y: 0, ok: false };
  #faceBox: ScreenBox | null = null;

  constructor(
    stage: Stage,
    overview: { zoom: number },
    walk: { isWalking: boolean; eyes: { camera: Camera } },
  ) {
    this.stage = stage;
    this.#overview = overview;
    this.#walk = walk;
  }

  get isWalking(): boolean {
    return this.#walk.isWalking;
  }

  /** Of labels, the session's figures and the walk's panels. */
  get uiScale(): number {
    const { stage } = this;
    if (stage.isPortrait) return stage.uiScale;
    return readableScale(stage, MIN_SCALE * outputPixelRatio());
  }

  /** Labels grow a little when the overview is zoomed in. */
  get isClose(): boolean {
    return !this.isWalking && this.#overview.zoom > CLOSE_ZOOM;
  }

  /**
   * Null for a point outside the picture, or farther from a walker than `walkReach`: its label would be pushed to the
   * edge and point at nothing. The result is valid until the next call.
   */
  project(point: Vector3Like, walkReach: number): ScreenPoint | null {
    if (this.isWalking && !inView(this.#walk.eyes.camera, point, walkReach)) return null;
    const { x, y } = this.stage.project(point, this.#point);
    const face = this.#faceBox;
    if (face && x > face.x0 && x < face.x1 && y > face.y0 && y < face.y1) return null;
    return x >= 0 && x <= this.stage.width ? this.#point : null;
  }

  /** Leaves out all labels that would lie over this face. */
  showFace(face?: Vector3Like): void {
    this.#faceBox = null;
    if (!face) return;
    const { x, y } = this.stage.project(face, this.#point);
    const { y: top } = this.stage.project({ ...face, y: face.y + FACE_RADIUS }, this.#point);
    const size = 2 * (y - top);
    this.#faceBox = boxAround(x, y, size + LABEL.width * this.uiScale, size + LABEL.height * this.uiScale);
  }

  /** Moves a label until its box is clear of those placed before it: up, unless that leads out of the picture. */
  makeWay(owner: object, label: { y: number }, wanted: ScreenBox): void {
    label.y += this.labels.place(owner, wanted, LABEL_GAP * this.stage.uiScale).y0 - wanted.y0;
  }
}
