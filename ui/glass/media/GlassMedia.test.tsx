// @vitest-environment happy-dom
import { cleanup, render, screen } from "@testing-library/react";
import { StrictMode } from "react";
import { afterEach, expect, it, vi } from "vitest";
import { GlassMedia } from "./GlassMedia";

/**
 * Calls to vi.mock are moved above the imports, so the state their factories use has to be hoisted
 * too.
 */
const webgl = vi.hoisted(() => ({
  isAvailable: true,
  canvases: [] as HTMLCanvasElement[],
  living: new Set<HTMLCanvasElement>(),
}));
vi.mock("./GlassWebGLRenderer", () => ({
  GlassWebGLRenderer: class {
    readonly #canvas: HTMLCanvasElement;

    constructor(canvas: HTMLCanvasElement) {
      this.#canvas = canvas;
      // Throwing before the canvas is recorded keeps failed renderers out of both collections.
      if (!webgl.isAvailable) throw new Error("webgl2 unavailable");
      webgl.canvases.push(canvas);
      webgl.living.add(canvas);
    }
    resize() {}
    render() {}
    dispose() {
      webgl.living.delete(this.#canvas);
    }
  },
}));
vi.mock("../optics/createDisplacementMapGenerator", () => ({
  createDisplacementMapGenerator: () => ({ generate: () => "data:,", dispose() {} }),
}));

afterEach(() => {
  cleanup();
  vi.restoreAllMocks();
});

it("gives every renderer a canvas of its own and leaves one behind, the living one's", () => {
  const { canvases, living } = webgl;
  const show = (maxDpr: number) => (
    <StrictMode>
      <GlassMedia draw={() => {}} maxDpr={maxDpr} />
    </StrictMode>
  );
  const { container, rerender, unmount } = render(show(1));
  rerender(show(2));
  // StrictMode runs the effects of the first render twice, which makes two renderers, and the new
  // maxDpr makes the third.
  expect(canvases.length).toBe(3);
  expect(new Set(canvases).size).toBe(3);
  expect([...container.querySelectorAll("canvas")]).toEqual([canvases[2]]);
  expect([...living]).toEqual([canvases[2]]);
  unmount();
  expect(living.size).toBe(0);
});

it("falls back for good where there is no WebGL", () => {
  const warn = vi.spyOn(console, "warn").mockImplementation(() => {});
  // Nothing sets this back, so it also holds for tests added below.
  webgl.isAvailable = false;
  const { container, rerender } = render(<GlassMedia draw={() => {}}>Caption</GlassMedia>);
  expect(screen.getByText("WebGL unavailable")).toBeTruthy();
  expect(screen.getByText("Caption")).toBeTruthy();

  // A new maxDpr made another renderer in the test above. Here the failure must outlast it: the
  // plain video shows instead of the message, and the single warning tells that the failure isn't
  // reported again.
  rerender(<GlassMedia src="film.mp4" maxDpr={2} />);
  expect(container.querySelector("video")?.hidden).toBe(false);
  expect(screen.queryByText("WebGL unavailable")).toBeNull();
  expect(warn).toHaveBeenCalledTimes(1);
});
