import {
  Euler,
  Matrix4,
  Mesh,
  MeshBasicMaterial,
  type PlaneGeometry,
  type Texture,
  type Vector3Tuple,
} from "three";
import { matrixOf, type VertexColorBatch } from "../../kit/meshes/VertexColorBatch";
import { cacheMeasureText } from "../../kit/stage/cacheMeasureText";
import { createCanvas, textureOf } from "../../kit/stage/paintedTexture";
import type { Painter, Screen } from "./monitorKit";

export interface MonitorModel {
  pixels: readonly [width: number, height: number];
  /** Of the screen, in metres. */
  size: readonly [width: number, height: number];
  /** The most seconds that pass without a repaint. */
  tick: number;
  /** Its centre. Unturned, it faces +z. */
  at: Vector3Tuple;
  yaw?: number;
  pitch?: number;
}

const ANISOTROPY = 8;
/** Keeps white lettering below the bloom's threshold. */
const BRIGHTNESS = 0.9;
const BEZEL = 0.022;

/** A screen that shows what a painter paints, and repaints only when invalidated or when its tick has passed. */
export class CanvasMonitor {
  readonly mesh: Mesh<PlaneGeometry, MeshBasicMaterial>;
  readonly #texture: Texture;
  readonly #screen: Screen;
  readonly #paint: Painter;
  readonly #tick: number;
  #nextTick: number;
  #paintedAt = Number.NEGATIVE_INFINITY;
  #dueAt = 0;
  #isDirty = true;

  /** `stagger`, from 0 to below 1, shortens the first tick, so that screens built together don't repaint together. */
  constructor(unitPlane: PlaneGeometry, model: MonitorModel, paint: Painter, stagger = 0) {
    const [w, h] = model.pixels;
    const context = cacheMeasureText(createCanvas(w, h));
    this.#screen = { context, w, h, now: 0, checksum: 0 };
    this.#texture = textureOf(context, ANISOTROPY);
    this.#paint = paint;
    this.#tick = model.tick;
    this.#nextTick = model.tick * (1 - stagger);
    this.mesh = new Mesh(unitPlane, new MeshBasicMaterial({ map: this.#texture, fog: false }));
    this.mesh.material.onBeforeCompile = sharpen;
    this.mesh.material.color.setScalar(BRIGHTNESS);
    this.mesh.applyMatrix4(
      frameOf(model).multiply(matrixOf({ at: [0, 0, 0.002], scale: [...model.size, 1] })),
    );
  }

  invalidate(): void {
    this.#isDirty = true;
  }

  /** `time` and `minGap`, which also holds a tick back, are seconds of the scene; `now` is milliseconds since the epoch. */
  update(time: number, now: number, minGap: number): void {
    if (time - this.#paintedAt < minGap || (time < this.#dueAt && !this.#isDirty)) return;
    this.#isDirty = false;
    this.#paintedAt = time;
    this.#dueAt = time + this.#nextTick;
    this.#nextTick = this.#tick;
    const before = this.#screen.checksum;
    this.#screen.now = now;
    this.#screen.checksum = 0;
    try {
      this.#paint(this.#screen);
    } catch {
      // One screen's fault must not stop the frame. It keeps what was painted, and tries again at its next turn.
    }
    // Most repaints change nothing, and the upload is what costs.
    if (this.#screen.checksum !== before) this.#texture.needsUpdate = true;
  }
}

/** The bezel and, for a stand, housing and stub. They never change, and so are drawn with the furniture. */
export function addMonitorCasing(batch: VertexColorBatch, model: MonitorModel, hasStand: boolean): void {
  const [width, height] = model.size;
  batch.within(frameOf(model), () => {
    batch.box("#08090b", [width + BEZEL, height + BEZEL, BEZEL], [0, 0, -BEZEL / 2]);
    if (!hasStand) return;
    batch.box("#0e0f12", [width / 2, height / 2, 0.04], [0, 0, -0.04]);
    batch.rod("#2a2d33", { from: [0, 0, -0.04], to: [0, 0, -0.11], radius: 0.018, sides: 10 });
  });
}

/** Takes a finer mip level than the size on screen asks for, which keeps small lettering legible. */
function sharpen(shader: { fragmentShader: string }): void {
  shader.fragmentShader = shader.fragmentShader.replace(
    "#include <map_fragment>",
    "diffuseColor *= texture2D(map, vMapUv, -0.7);",
  );
}

function frameOf({ at, yaw = 0, pitch = 0 }: MonitorModel): Matrix4 {
  return new Matrix4().makeRotationFromEuler(new Euler(pitch, yaw, 0, "YXZ")).setPosition(...at);
}
