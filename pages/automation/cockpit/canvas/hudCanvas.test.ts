/*
 * Drives the drawing loops by hand: onDisplayFrame is mocked to hand over its callback, and a
 * recording context takes the place of a real one. A test starts a loop, calls display.drawFrame
 * with a time of its choice, and reads back the texts and coordinates that were drawn. Particles
 * need no canvas and are tested by advancing their list directly.
 */
import { afterEach, expect, it, vi } from "vitest";
import type { CryptoSeries } from "#model/engine/crypto";
import { recordCanvas } from "#ui/kit/canvas/testing/recordCanvas";
import { emptyHudChart, type HudChart } from "../hudChart";
import { convergenceFieldLoop } from "./convergenceFieldLoop";
import { layOutNodes } from "./fieldNodes";
import { fitCanvas } from "./hudCanvas";
import { hudChartLoop } from "./hudChartLoop";
import { advanceParticles, particlePhases, spawnSignalParticle } from "./signalParticles";

/**
 * Hoisted because vi.mock is moved above the other statements, and its factory needs this object.
 */
const display = vi.hoisted(() => ({ drawFrame: (_nowMs: number) => {} }));
vi.mock("#ui/kit/canvas/onDisplayFrame", () => ({
  onDisplayFrame(draw: (nowMs: number) => void) {
    display.drawFrame = draw;
    return () => {};
  },
}));

const size = { width: 600, height: 400 };

afterEach(() => vi.unstubAllGlobals());

function createCanvas(clientWidth: number, clientHeight: number) {
  const recording = recordCanvas();
  // Has no width or height of its own at first, so the first fitCanvas counts as a resize.
  const canvas = { clientWidth, clientHeight, getContext: () => recording.context };
  return { ...recording, canvas: canvas as unknown as HTMLCanvasElement };
}

// 501 × 1.25 is 626.25, rounded to 626; a ratio of 3 is capped at 2 and gives 1002.
it.each([
  [1.25, 626],
  [3, 1002],
])("at a pixel ratio of %d, 501 px get a backing store of %i, set once", (ratio, width) => {
  vi.stubGlobal("devicePixelRatio", ratio);
  const { canvas } = createCanvas(501, 300);
  expect([fitCanvas(canvas)?.isResized, fitCanvas(canvas)?.isResized]).toEqual([true, false]);
  expect(canvas.width).toBe(width);
});

it("the field shows placeholders until there is a snapshot, then follows each one", () => {
  const { canvas, texts } = createCanvas(600, 400);
  const field = { particles: [], nodes: [] };
  let assets: CryptoSeries[] = [];
  convergenceFieldLoop(canvas, field, () => assets);
  display.drawFrame(0);
  expect(texts().join("")).toBe(`${"·—".repeat(7)}WWHALEMMOMENTUM`);

  assets = [{ asset: "BTC", modelProb: 0.8 }, { asset: "ETH" }] as CryptoSeries[];
  display.drawFrame(16);
  // The last eight texts are the whole second frame, and its first four belong to the assets.
  expect(texts().slice(-8, -4)).toEqual(["BTC", "0.80", "ETH", "—"]);
  // Four nodes stand a quarter turn apart: the first 0.31 × 400 = 124 px above the center, the
  // second 0.34 × 400 = 136 px to its right.
  expect(field.nodes.slice(0, 2)).toMatchObject([
    { x: expect.closeTo(300), y: expect.closeTo(76) },
    { x: expect.closeTo(436), y: expect.closeTo(200) },
  ]);
});

it("a whale's particle passes its node, orbits the core, and is gone when it has faded", () => {
  const nodes = layOutNodes([], size);
  const whale = nodes.find(({ kind }) => kind === "whale") ?? { x: 0, y: 0 };
  const particle = spawnSignalParticle(null, "whale", nodes);
  const particles = [particle];
  const framesIn = (phase: number) => {
    let frames = 0;
    // The limit of 500 ends the loop if the particle gets stuck in a phase.
    for (; particles.length > 0 && particle.ph === phase && frames < 500; frames++)
      advanceParticles(particles, size);
    return frames;
  };

  framesIn(particlePhases.flyingIn);
  expect(Math.hypot(particle.x - whale.x, particle.y - whale.y)).toBeLessThanOrEqual(6);
  framesIn(particlePhases.falling);
  expect(framesIn(particlePhases.orbiting)).toBeGreaterThanOrEqual(40);
  expect(framesIn(particlePhases.leaving)).toBe(50);
  // A win ends in the upper half and a loss in the lower; the test does not fix which of them was
  // spawned.
  expect(particle.y < size.height / 2).toBe(particle.win);
  expect(particles).toEqual([]);
});

it("the oldest particles beyond sixty are dropped", () => {
  const particles = Array.from({ length: 65 }, () => spawnSignalParticle(null, "asset", []));
  // Five are over the limit, so the sixth becomes the first.
  const sixth = particles[5];
  advanceParticles(particles, size);
  expect(particles).toHaveLength(60);
  expect(particles[0]).toBe(sixth);
});

// Of 128 px, the margins of 8 leave 112. Spot values are spread from 0.05 to 0.95, so 100 lies at
// 8 + 0.95 × 112 = 114.4; model values are used as they are, so 0.25 lies at 8 + 0.75 × 112 = 92.
it.each<[Partial<HudChart>, number[]]>([
  [{ mode: "spot", series: [100, 101, 102] }, [114.4, 64, 13.6]],
  [{ mode: "spot", series: [100] }, [114.4, 114.4]],
  [{ mode: "model", series: [0.25, 1] }, [92, 8]],
  [{ mode: "model" }, [64, 64]],
])("the chart draws %j at the heights %j, and not again while it stays the same", (changes, heights) => {
  const { canvas, argsOf } = createCanvas(200, 128);
  const data = { pnlSeries: null, gaugeValue: null, chart: { ...emptyHudChart, ...changes } };
  hudChartLoop({ sparkline: null, gauge: null, chart: canvas }, () => data);
  display.drawFrame(100);

  const line = argsOf("lineTo").slice(-heights.length);
  expect(line.map(([, y]) => y)).toEqual(heights.map((y) => expect.closeTo(y)));
  expect(line.at(-1)?.[0]).toBe(200);
  // There were two draws, one at the start and one by the frame, but a single clearing.
  expect(argsOf("clearRect")).toHaveLength(1);
});
