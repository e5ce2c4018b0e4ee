import type { BrowserContext, Page } from "playwright-core";
import type { Camera, Scene, WebGLRenderer } from "three";

export interface StageCounts {
  draws: number;
  triangles: number;
  uploadedPixels: number;
  linkedPrograms: number;
}

/** Lets a test step a live view by hand and count its work, without a hook in the product. */
interface StageProbe {
  /** Since the page was loaded, with the option `countsWork`. */
  counts: StageCounts;
  /** While true, only `advance` and `drawOnce` show frames. */
  isHeld: boolean;
  /** Runs so many seconds of scene time at once, without pixels, and returns what they added to the counts. */
  advance(seconds: number): StageCounts;
  /** One frame with pixels, for a screenshot. Hold the frames first, or the next one paints over it. */
  drawOnce(): void;
  /** The 3D contexts that are neither lost nor collected. */
  countContexts(): number;
  /** Every text that the last frame painted on a canvas, with its anchor in that canvas's pixels. */
  texts: { text: string; x: number; y: number }[];
  /** It showed the last frame's scene. Null before the first. */
  camera: Camera | null;
}

export interface StageProbeOptions {
  /**
   * Reports a graphics card and gives three.js every frame to draw, for the full quality and true `counts`. Slow.
   * Otherwise it draws a few of them, without shaders: enough to throw where a scene is at fault.
   */
  countsWork?: boolean;
}

declare global {
  interface Window {
    stageProbe: StageProbe;
  }
}

/** Takes effect with the next load. In software a real frame takes a second, so frames skip their pixels. */
export async function probeStage(
  target: Page | BrowserContext,
  options: StageProbeOptions = {},
): Promise<void> {
  await target.addInitScript(installProbe, options);
}

/** Runs in the page, so it can use nothing from around it. */
function installProbe({ countsWork }: StageProbeOptions): void {
  // A test that opens a second view in its page asks for the probe again.
  if (window.stageProbe) return;
  const STEP_MS = 50;
  const FRAMES_PER_DRAWING = 10;
  const UNMASKED_RENDERER = 0x9246;
  const gl = WebGL2RenderingContext.prototype;
  const counts = { draws: 0, triangles: 0, uploadedPixels: 0, linkedPrograms: 0 };
  const contexts: WeakRef<WebGL2RenderingContext>[] = [];
  const glCanvases = new WeakSet<object>();
  /** True outside frames too: an environment map is drawn once, while a view is built. */
  let hasPixels = true;

  /** `around` gets the real method, bound to its object. */
  function intercept<Args extends unknown[]>(
    owner: object,
    name: string,
    around: (real: () => unknown, ...args: Args) => unknown,
  ): void {
    const method = Reflect.get(owner, name);
    Reflect.set(owner, name, function (this: unknown, ...args: Args) {
      return around(() => method.apply(this, args), ...args);
    });
  }

  function draw(real: () => unknown, mode: number, vertices: number, instances = 1): void {
    counts.draws += 1;
    if (mode === WebGL2RenderingContext.TRIANGLES) counts.triangles += (vertices / 3) * instances;
    if (hasPixels && countsWork) real();
  }

  type Numbers = [number, number, number, number, number];
  intercept<Numbers>(gl, "drawElements", (real, mode, vertices) => draw(real, mode, vertices));
  intercept<Numbers>(gl, "drawArrays", (real, mode, _first, vertices) => draw(real, mode, vertices));
  intercept<Numbers>(gl, "drawElementsInstanced", (real, mode, vertices, _type, _offset, instances) =>
    draw(real, mode, vertices, instances),
  );
  intercept<Numbers>(gl, "drawArraysInstanced", (real, mode, _first, vertices, instances) =>
    draw(real, mode, vertices, instances),
  );
  for (const name of ["clear", "blitFramebuffer"]) intercept(gl, name, (real) => hasPixels && real());
  intercept(gl, "texSubImage2D", (real, ...args: unknown[]) => {
    const { width = 0, height = 0 } = (args.at(-1) ?? {}) as Partial<HTMLCanvasElement>;
    counts.uploadedPixels += width * height;
    real();
  });
  // A real fence is never passed within one task, and `advance` runs all its frames in one.
  intercept(gl, "fenceSync", () => null);
  intercept(gl, "linkProgram", (real) => {
    counts.linkedPrograms += 1;
    real();
  });
  if (!countsWork) {
    for (const name of ["compileShader", "linkProgram", "useProgram"]) intercept(gl, name, () => {});
    // Linked, with no uniforms or attributes.
    intercept(gl, "getProgramParameter", (_real, _program: WebGLProgram, name: number) =>
      name === WebGL2RenderingContext.LINK_STATUS ? true : 0,
    );
  }
  intercept(gl, "getParameter", (real, name: number) =>
    countsWork && name === UNMASKED_RENDERER ? "A graphics card" : real(),
  );
  intercept(HTMLCanvasElement.prototype, "getContext", (real) => {
    const context = real();
    if (context instanceof WebGL2RenderingContext && !glCanvases.has(context.canvas)) {
      glCanvases.add(context.canvas);
      contexts.push(new WeakRef(context));
    }
    return context;
  });
  intercept(CanvasRenderingContext2D.prototype, "drawImage", (real, source: object) => {
    if (hasPixels || !glCanvases.has(source)) real();
  });
  intercept(CanvasRenderingContext2D.prototype, "fillText", (real, text: string, x: number, y: number) => {
    if (isInFrame) probe.texts.push({ text, x, y });
    real();
  });

  // three.js announces every renderer to its developer tools.
  const tools = new EventTarget();
  Reflect.set(window, "__THREE_DEVTOOLS__", tools);
  tools.addEventListener("observe", (event) => {
    const renderer: WebGLRenderer = (event as CustomEvent).detail;
    if (!renderer.domElement) return;
    const { render } = renderer;
    renderer.render = (scene, camera) => {
      // What else a frame shows, such as a hand, comes after the scene.
      if (isInFrame && (scene as Scene).isScene) frameCamera ??= camera;
      if (countsWork || !isInFrame || frames % FRAMES_PER_DRAWING === 0) {
        render.call(renderer, scene, camera);
        return;
      }
      scene.updateMatrixWorld();
      if (!camera.parent) camera.updateMatrixWorld();
    };
  });

  const requestRealFrame = requestAnimationFrame.bind(window);
  const realNow = performance.now.bind(performance);
  const waiting = new Map<number, FrameRequestCallback>();
  let lastRequest = 0;
  let aheadMs = 0;
  let isInFrame = false;
  let frames = 0;
  let frameCamera: Camera | null = null;
  performance.now = () => realNow() + aheadMs;
  window.requestAnimationFrame = (callback) => {
    lastRequest += 1;
    waiting.set(lastRequest, callback);
    return lastRequest;
  };
  window.cancelAnimationFrame = (request) => void waiting.delete(request);

  function showFrame(skipMs: number, withPixels: boolean): void {
    aheadMs += skipMs;
    frames += 1;
    frameCamera = null;
    probe.texts = [];
    [isInFrame, hasPixels] = [true, withPixels];
    try {
      for (const [request, callback] of [...waiting])
        if (waiting.delete(request)) callback(performance.now());
    } finally {
      probe.camera = frameCamera ?? probe.camera;
      [isInFrame, hasPixels] = [false, true];
    }
  }

  const probe: StageProbe = {
    counts,
    isHeld: false,
    texts: [],
    camera: null,
    advance(seconds) {
      const before = { ...counts };
      for (let left = Math.round((seconds * 1000) / STEP_MS); left > 0; left--) showFrame(STEP_MS, false);
      return {
        draws: counts.draws - before.draws,
        triangles: counts.triangles - before.triangles,
        uploadedPixels: counts.uploadedPixels - before.uploadedPixels,
        linkedPrograms: counts.linkedPrograms - before.linkedPrograms,
      };
    },
    drawOnce: () => showFrame(STEP_MS, true),
    countContexts: () => contexts.filter((context) => context.deref()?.isContextLost() === false).length,
  };
  window.stageProbe = probe;

  (function followDisplay() {
    requestRealFrame(followDisplay);
    if (!probe.isHeld) showFrame(0, false);
  })();
}
