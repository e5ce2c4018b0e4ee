import {
  ACESFilmicToneMapping,
  type Camera,
  HalfFloatType,
  PMREMGenerator,
  Scene,
  type ToneMapping,
  Vector2,
  Vector3,
  type Vector3Like,
  WebGLRenderer,
  WebGLRenderTarget,
} from "three";
import { RoomEnvironment } from "three/addons/environments/RoomEnvironment.js";
import { EffectComposer } from "three/addons/postprocessing/EffectComposer.js";
import { OutputPass } from "three/addons/postprocessing/OutputPass.js";
import { RenderPass } from "three/addons/postprocessing/RenderPass.js";
import { UnrealBloomPass } from "three/addons/postprocessing/UnrealBloomPass.js";
import { FONT_DISPLAY, fontSpec } from "../hud/fonts";
import { cacheMeasureText } from "./cacheMeasureText";
import { contextOf } from "./paintedTexture";
import { type Disposable, resourcesOf } from "./resourcesOf";

export interface StageOptions {
  exposure: number;
  bloom: { strength: number; radius: number; threshold: number };
  toneMapping?: ToneMapping;
  hasShadows?: boolean;
  /** How strongly a soft, neutral interior lights the scene and shows in its metal. None without it. */
  environmentIntensity?: number;
  /** Whether the overlays rearrange themselves on a tall output, and so keep their size there. */
  hasPortraitLayout?: boolean;
}

export interface ScreenPoint {
  x: number;
  y: number;
  /** False for a point behind the camera or beyond its reach. */
  ok: boolean;
}

/** Listens on a canvas until the returned function is called. */
export type AttachInput = (canvas: HTMLCanvasElement) => () => void;

/** A frame whose 3D picture is still being rendered. */
interface PendingFrame {
  /** Null where copying the picture won't have to wait long. */
  fence: WebGLSync | null;
  paintOverlays: () => void;
}

const MIN_SIDE_PX = 64;
const SAMPLES = 4;
/** Without a graphics card, a larger or multisampled 3D picture would freeze the whole window. */
const SOFTWARE_MAX_PIXELS = 300_000;
const SOFTWARE_RENDERERS = /swiftshader|llvmpipe|softpipe|software|basic render/i;
const ENVIRONMENT_BLUR = 0.04;
/** Blurred as it is, a larger map shows no more. */
const ENVIRONMENT_SIDE_PX = 64;
const RELEASE_POLL_MS = 50;
const CONTEXT_LOST_TEXT = "The 3D picture was lost. Waiting for the graphics driver…";

/**
 * Where a view is drawn. The 3D picture is rendered off screen, through bloom, and copied to the output canvas; the
 * view then paints its 2D layers over it with `context`, always at the full resolution.
 */
export class Stage {
  readonly scene = new Scene();
  readonly renderer: WebGLRenderer;
  /** Scene, bloom, output. A view may insert passes of its own; they are sized and released with these. */
  readonly composer: EffectComposer;
  context: CanvasRenderingContext2D;
  /** Of the output, in device pixels. */
  width = 0;
  height = 0;
  /** The size of the 3D picture as a share of the output's. Sizes of points must be multiplied by it. */
  renderScale = 1;

  readonly #gl: WebGL2RenderingContext;
  readonly #scenePass: RenderPass;
  readonly #bloom: UnrealBloomPass;
  readonly #output = new OutputPass();
  readonly #isSoftware: boolean;
  readonly #hasPortraitLayout: boolean;
  readonly #owned = new Set<Disposable>();
  readonly #scratch = new Vector3();
  #camera: Camera;
  #pixelRows: number | null = null;
  #isCompiled = false;
  #pending: PendingFrame | null = null;
  #attachInput?: AttachInput;
  #detachInput?: () => void;

  constructor(canvas: HTMLCanvasElement, camera: Camera, options: StageOptions) {
    const { exposure, bloom, toneMapping, hasShadows = false, environmentIntensity } = options;
    this.context = outputContextOf(canvas);
    this.#camera = camera;
    this.#hasPortraitLayout = options.hasPortraitLayout ?? false;
    this.renderer = new WebGLRenderer({
      antialias: false,
      alpha: false,
      stencil: false,
      powerPreference: "high-performance",
    });
    this.renderer.toneMapping = toneMapping ?? ACESFilmicToneMapping;
    this.renderer.toneMappingExposure = exposure;
    this.renderer.shadowMap.enabled = hasShadows;
    this.#gl = this.renderer.getContext() as WebGL2RenderingContext;
    this.#isSoftware = rendersInSoftware(this.#gl);

    // Bloom needs the values above 1, which only a float target keeps.
    const target = new WebGLRenderTarget(MIN_SIDE_PX, MIN_SIDE_PX, { type: HalfFloatType });
    this.composer = new EffectComposer(this.renderer, target);
    this.#scenePass = new RenderPass(this.scene, camera);
    this.#bloom = new UnrealBloomPass(new Vector2(), bloom.strength, bloom.radius, bloom.threshold);
    for (const pass of [this.#scenePass, this.#bloom, this.#output]) this.composer.addPass(pass);
    if (environmentIntensity) {
      this.scene.environmentIntensity = environmentIntensity;
      this.#renderEnvironment();
      // Unlike what was loaded, what was rendered is lost with its context.
      this.renderer.domElement.addEventListener("webglcontextrestored", () => this.#renderEnvironment());
    }
  }

  get aspect(): number {
    return this.width / this.height;
  }

  get isPortrait(): boolean {
    return this.height > this.width;
  }

  /** Painters multiply their sizes by it. */
  get uiScale(): number {
    if (this.#hasPortraitLayout && this.isPortrait) return this.width / 720;
    return Math.min(this.width / 1280, this.height / 720);
  }

  /** Draws and projects through another camera from now on. */
  setCamera(camera: Camera): void {
    this.#camera = camera;
    this.#scenePass.camera = camera;
  }

  /** Replaces the input before it, and follows the output from canvas to canvas. */
  setInput(attach: AttachInput | undefined): void {
    this.#detachInput?.();
    this.#attachInput = attach;
    this.#detachInput = attach?.(this.context.canvas);
  }

  setOutput(canvas: HTMLCanvasElement, width: number, height: number): void {
    if (canvas !== this.context.canvas) {
      // What the pointer was over stays behind.
      this.context.canvas.style.cursor = "";
      this.context = outputContextOf(canvas);
      this.setInput(this.#attachInput);
    }
    const [newWidth, newHeight] = [toSide(width), toSide(height)];
    if (newWidth === this.width && newHeight === this.height) return;
    this.width = newWidth;
    this.height = newHeight;
    this.#resizePicture();
  }

  /** Renders at most so many rows and enlarges them with hard edges. Null brings the full quality back. */
  setPixelated(rows: number | null): void {
    if (rows === this.#pixelRows) return;
    this.#pixelRows = rows;
    this.#resizePicture();
  }

  /** Renders the scene, shows it, and has the 2D layers painted over it. In software that waits for `finishFrame`. */
  draw(paintOverlays: () => void): void {
    if (!this.#isCompiled) this.#compileShaders();
    const { composer } = this;
    // Else each frame would begin in the other of the two targets, and both would take their memory.
    this.#output.needsSwap = !composer.isLastEnabledPass(composer.passes.indexOf(this.#output));
    composer.render();
    const gl = this.#gl;
    const fence = this.#isSoftware ? gl.fenceSync(gl.SYNC_GPU_COMMANDS_COMPLETE, 0) : null;
    this.#pending = { fence, paintOverlays };
    gl.flush();
    this.finishFrame();
  }

  /**
   * Shows the frame that `draw` began, or returns false while it is still being rendered. Copying the picture sooner
   * would block the page for that long: in software, seconds for a first frame.
   */
  finishFrame(): boolean {
    if (!this.#pending) return true;
    if (this.#isRendering()) return false;
    const { paintOverlays } = this.#pending;
    this.#dropPending();
    this.#copyPicture();
    paintOverlays();
    return true;
  }

  /** In output pixels. Pass `into` where a frame projects many points. */
  project(point: Vector3Like, into: ScreenPoint = { x: 0, y: 0, ok: false }): ScreenPoint {
    const { x, y, z } = this.#scratch.copy(point).project(this.#camera);
    into.x = (x * 0.5 + 0.5) * this.width;
    into.y = (0.5 - y * 0.5) * this.height;
    into.ok = z > -1 && z < 1;
    return into;
  }

  /** The candidate that is drawn nearest to a pointer, within `reach` times `uiScale` pixels. The first wins a tie. */
  pick<Candidate>(
    { clientX, clientY }: Pick<MouseEvent, "clientX" | "clientY">,
    candidates: Iterable<Candidate>,
    pointOf: (candidate: Candidate) => Vector3Like,
    reach: number,
  ): Candidate | null {
    const box = this.context.canvas.getBoundingClientRect();
    const pointerX = ((clientX - box.left) / box.width) * this.width;
    const pointerY = ((clientY - box.top) / box.height) * this.height;
    let nearest: Candidate | null = null;
    let nearestDistance = reach * this.uiScale;
    for (const candidate of candidates) {
      const { x, y, ok } = this.project(pointOf(candidate));
      const distance = Math.hypot(x - pointerX, y - pointerY);
      if (!ok || distance >= nearestDistance) continue;
      nearest = candidate;
      nearestDistance = distance;
    }
    return nearest;
  }

  /** For what must be released with the stage and isn't part of the scene. */
  own<Resource extends Disposable>(resource: Resource): Resource {
    this.#owned.add(resource);
    return resource;
  }

  /** Releases all that the scene holds or `own` was given, and the 3D context. */
  dispose(): void {
    this.setInput(undefined);
    this.#releaseWhenIdle();
  }

  #renderEnvironment(): void {
    const generator = new PMREMGenerator(this.renderer);
    const room = new RoomEnvironment();
    const size = ENVIRONMENT_SIDE_PX;
    const { texture } = this.own(generator.fromScene(room, ENVIRONMENT_BLUR, undefined, undefined, { size }));
    const before = this.scene.environment;
    for (const pass of this.composer.passes) {
      if (pass instanceof RenderPass && pass.scene.environment === before) pass.scene.environment = texture;
    }
    room.dispose();
    generator.dispose();
  }

  #isRendering(): boolean {
    const gl = this.#gl;
    const fence = this.#pending?.fence;
    return fence ? gl.getSyncParameter(fence, gl.SYNC_STATUS) === gl.UNSIGNALED : false;
  }

  /** Giving up a context blocks the page until its last frame is rendered. */
  #releaseWhenIdle(): void {
    if (this.#isRendering()) {
      setTimeout(() => this.#releaseWhenIdle(), RELEASE_POLL_MS);
      return;
    }
    this.#dropPending();
    for (const resource of new Set([...resourcesOf(this.scene), ...this.#owned, ...this.composer.passes])) {
      resource.dispose();
    }
    this.#owned.clear();
    this.scene.clear();
    this.composer.dispose();
    this.renderer.dispose();
    this.renderer.forceContextLoss();
  }

  #dropPending(): void {
    if (this.#pending?.fence) this.#gl.deleteSync(this.#pending.fence);
    this.#pending = null;
  }

  #copyPicture(): void {
    const { context, width, height } = this;
    // Not before now: a new size wipes the canvas, which would show black until the next frame.
    if (context.canvas.width !== width) context.canvas.width = width;
    if (context.canvas.height !== height) context.canvas.height = height;
    context.imageSmoothingEnabled = this.#pixelRows === null;
    if (this.#gl.isContextLost()) drawContextLost(this);
    else context.drawImage(this.renderer.domElement, 0, 0, width, height);
  }

  /** Also those of what is still hidden: compiled at its first showing, a firework would begin with a stall. */
  #compileShaders(): void {
    this.#isCompiled = true;
    // A shader is made for its target.
    this.renderer.setRenderTarget(this.composer.readBuffer);
    for (const pass of this.composer.passes) {
      if (pass instanceof RenderPass) this.renderer.compile(pass.scene, pass.camera);
    }
  }

  #resizePicture(): void {
    // Resizing wipes its picture.
    this.#dropPending();
    const affordable = this.#isSoftware ? Math.sqrt(SOFTWARE_MAX_PIXELS / (this.width * this.height)) : 1;
    this.renderScale = Math.min(1, affordable, (this.#pixelRows ?? this.height) / this.height);
    this.#setSamples(this.#isSoftware || this.#pixelRows !== null ? 0 : SAMPLES);
    const width = toSide(this.width * this.renderScale);
    const height = toSide(this.height * this.renderScale);
    this.renderer.setSize(width, height, false);
    this.composer.setSize(width, height);
    // After the composer, which gives every pass the full size.
    this.#bloom.setSize(Math.round(width / 2), Math.round(height / 2));
  }

  #setSamples(samples: number): void {
    for (const target of [this.composer.renderTarget1, this.composer.renderTarget2]) {
      if (target.samples === samples) continue;
      target.samples = samples;
      // Its buffers are made anew at the next use.
      target.dispose();
    }
  }
}

/** In the picture's place, or the overlays would pile up from frame to frame. */
function drawContextLost({ context, width, height, uiScale }: Stage): void {
  context.save();
  context.clearRect(0, 0, width, height);
  context.font = fontSpec(600, 18 * uiScale, FONT_DISPLAY);
  context.textAlign = "center";
  context.fillStyle = "#CBD5E1";
  context.fillText(CONTEXT_LOST_TEXT, width / 2, height / 2);
  context.restore();
}

function outputContextOf(canvas: HTMLCanvasElement): CanvasRenderingContext2D {
  return cacheMeasureText(contextOf(canvas, { alpha: false }));
}

function toSide(pixels: number): number {
  return Math.max(MIN_SIDE_PX, Math.round(pixels));
}

function rendersInSoftware(gl: WebGL2RenderingContext): boolean {
  const info = gl.getExtension("WEBGL_debug_renderer_info");
  return SOFTWARE_RENDERERS.test(String(gl.getParameter(info?.UNMASKED_RENDERER_WEBGL ?? gl.RENDERER)));
}
