/*
 * Shows a 2D canvas as a textured plane and maps rays back to the buttons painted on it. `update`
 * asks the content for its inputs and, if they differ from those last painted, clears the canvas,
 * lets the content paint and marks the texture for upload. The buttons returned by that paint stay
 * in force for `pick` until the next one.
 */
import { type CanvasTexture, Mesh, MeshBasicMaterial, PlaneGeometry, type Raycaster } from "three";
import { createCanvas, textureOf } from "../../../kit/stage/paintedTexture";
import { type HitRect, type HudLayout, rectContains } from "../../hud/hudLayout";
import type { SeatPick } from "../SeatView";

export interface ScreenContent {
  /** Returns the buttons that it drew. */
  paint(context: CanvasRenderingContext2D, layout: HudLayout, time: number): HitRect[];
  /** All that the picture depends on. It is painted and uploaded again only when one of these has changed. */
  inputs(time: number): readonly unknown[];
}

export interface ScreenOptions {
  widthPx: number;
  heightPx: number;
  /** Metres. */
  width: number;
  background?: string;
  /** Paints a second, at most. */
  hz?: number;
}

/** An unlit screen in the scene, with buttons. */
export class CanvasScreen {
  readonly mesh: Mesh<PlaneGeometry, MeshBasicMaterial>;
  /** Metres. */
  readonly height: number;
  readonly #options: ScreenOptions;
  readonly #content: ScreenContent;
  readonly #context: CanvasRenderingContext2D;
  readonly #texture: CanvasTexture;
  #buttons: HitRect[] = [];
  #paintedInputs: readonly unknown[] | null = null;
  /**
   * Infinite, so that the first `update` paints without waiting.
   */
  #secondsSincePaint = Number.POSITIVE_INFINITY;

  constructor(options: ScreenOptions, content: ScreenContent) {
    const { widthPx, heightPx, width } = options;
    this.#options = options;
    this.#content = content;
    this.#context = createCanvas(widthPx, heightPx);
    this.#texture = textureOf(this.#context);
    // Derived from the pixel ratio, so that canvas pixels stay square.
    this.height = (width * heightPx) / widthPx;
    this.mesh = new Mesh(
      new PlaneGeometry(width, this.height),
      new MeshBasicMaterial({ map: this.#texture }),
    );
  }

  update(dt: number, time: number): void {
    const { widthPx, heightPx, background = "#06050c", hz = 20 } = this.#options;
    this.#secondsSincePaint += dt;
    // At 20 Hz this waits 0.05 s after a paint. Once that has passed, the inputs are checked on
    // each call until one changes.
    if (this.#secondsSincePaint < 1 / hz) return;
    const inputs = this.#content.inputs(time);
    // Compared by identity and position: a fresh array or object among the inputs would force a
    // repaint every time.
    if (this.#paintedInputs?.every((input, index) => input === inputs[index])) return;
    this.#paintedInputs = inputs;
    this.#secondsSincePaint = 0;
    this.#context.fillStyle = background;
    this.#context.fillRect(0, 0, widthPx, heightPx);
    this.#buttons = this.#content.paint(this.#context, { W: widthPx, H: heightPx, u: 1 }, time);
    this.#texture.needsUpdate = true;
  }

  /** The enabled button that the ray hits. */
  pick(ray: Raycaster): SeatPick | null {
    // Not recursive, so child meshes such as a frame take no hits.
    const uv = ray.intersectObject(this.mesh, false)[0]?.uv;
    if (!uv) return null;
    // v runs upward but canvas y runs downward, hence `1 - uv.y`.
    const [x, y] = [uv.x * this.#options.widthPx, (1 - uv.y) * this.#options.heightPx];
    const button = this.#buttons.find((rect) => rect.enabled && rectContains(rect, x, y));
    return button ? { id: button.id } : null;
  }
}
