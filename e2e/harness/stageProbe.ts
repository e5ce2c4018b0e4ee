import type { BrowserContext, Page } from "playwright-core";

export interface StageCounts {
  draws: number;
  triangles: number;
  uploadedPixels: number;
  linkedPrograms: number;
}

/** Lets a test step a live view by hand and count its work, without a hook in the product. */
interface StageProbe {
  /** Since the page was loaded. Skipped draws count too. */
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
}

export interface StageProbeOptions {
  /** Reports a graphics card, so that the picture has its full quality. Slow. */
  hasGraphicsCard?: boolean;
  /** Compiles no shaders, which take half the time of opening a view. Not even `drawOnce` has a 3D picture then. */
  skipsShaders?: boolean;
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

/** The view that the Agent Hub shows when it is next opened. */
export async function chooseLiveView(page: Page, id: string): Promise<void> {
  await page.evaluate((id) => localStorage.setItem("tavrek.agentHub.view", id), id);
}

/** All that is written meanwhile, in the picture and on the screens that repaint. */
export function watch(page: Page, seconds: number) {
  return page.evaluate(
    (frames) =>
      Array.from({ length: frames }).flatMap(() => {
        window.stageProbe.advance(0.05);
        return window.stageProbe.texts;
      }),
    Math.round(seconds * 20),
  );
}

export async function read(page: Page, seconds = 0.05): Promise<string[]> {
  return [...new Set((await watch(page, seconds)).map(({ text }) => text))];
}

/** Where a text is anchored, in the window. */
export async function placeOf(page: Page, wanted: string): Promise<{ x: number; y: number }> {
  const canvas = await page.locator(".live-view-canvas:not(.is-away)").boundingBox();
  const found = await page.evaluate(
    (wanted) => window.stageProbe.texts.find(({ text }) => text === wanted),
    wanted,
  );
  if (!canvas || !found) throw new Error(`"${wanted}" is not in the picture.`);
  return { x: canvas.x + found.x, y: canvas.y + found.y };
}

/** Runs in the page, so it can use nothing from around it. */
function installProbe({ hasGraphicsCard, skipsShaders }: StageProbeOptions): void {
  const STEP_MS = 50;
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
    if (hasPixels && !skipsShaders) real();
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
  if (skipsShaders) {
    for (const name of ["compileShader", "linkProgram", "useProgram"]) intercept(gl, name, () => {});
    // Linked, with no uniforms or attributes.
    intercept(gl, "getProgramParameter", (_real, _program: WebGLProgram, name: number) =>
      name === WebGL2RenderingContext.LINK_STATUS ? true : 0,
    );
  }
  intercept(gl, "getParameter", (real, name: number) =>
    hasGraphicsCard && name === UNMASKED_RENDERER ? "A graphics card" : real(),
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

  const requestRealFrame = requestAnimationFrame.bind(window);
  const realNow = performance.now.bind(performance);
  const waiting = new Map<number, FrameRequestCallback>();
  let lastRequest = 0;
  let aheadMs = 0;
  let isInFrame = false;
  performance.now = () => realNow() + aheadMs;
  window.requestAnimationFrame = (callback) => {
    lastRequest += 1;
    waiting.set(lastRequest, callback);
    return lastRequest;
  };
  window.cancelAnimationFrame = (request) => void waiting.delete(request);

  function showFrame(skipMs: number, withPixels: boolean): void {
    aheadMs += skipMs;
    probe.texts = [];
    [isInFrame, hasPixels] = [true, withPixels];
    try {
      for (const [request, callback] of [...waiting])
        if (waiting.delete(request)) callback(performance.now());
    } finally {
      [isInFrame, hasPixels] = [false, true];
    }
  }

  const probe: StageProbe = {
    counts,
    isHeld: false,
    texts: [],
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
