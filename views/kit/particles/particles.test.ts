// @vitest-environment happy-dom
import { type BufferAttribute, type Points, Texture } from "three";
import { afterEach, describe, expect, it, vi } from "vitest";
import { makeGlowTexture } from "./glowTexture";
import { neonSignTexture } from "./neonSignTexture";
import { SmokeParticles } from "./SmokeParticles";
import { SparkParticles } from "./SparkParticles";

const attribute = ({ points }: { points: Points }, name: string) =>
  points.geometry.getAttribute(name) as BufferAttribute;

/**
 * Updates in steps of 10 ms. Rounding keeps a product such as 0.07 * 100, which comes out slightly
 * above 7, from adding a step.
 */
function run(pool: { update(dt: number): void }, seconds: number): void {
  for (let step = Math.round(seconds * 100); step > 0; step--) pool.update(0.01);
}

afterEach(() => vi.restoreAllMocks());

describe("smoke", () => {
  it("is densest at a sixth of its life, then fades away and uploads no more", () => {
    const smoke = new SmokeParticles();
    const alpha = attribute(smoke, "alpha");
    smoke.emit(0, 1, 0, true);
    run(smoke, 0.4);
    expect(alpha.getX(0)).toBeCloseTo(0.35);
    expect(attribute(smoke, "size").getX(0)).toBeCloseTo(0.168);
    // The peak at 0.4 s is a sixth of a life of 2.4 s, so 2.5 s in all outlasts the puff. Its mean
    // rise of 0.2625 m/s over 2.4 s adds 0.63 m to the starting height of 1.
    run(smoke, 2.1);
    expect(alpha.getX(0)).toBe(0);
    // Its rise slows evenly from 0.35 m/s to half of that.
    expect(attribute(smoke, "position").getY(0)).toBeCloseTo(1.63);

    // Three.js raises an attribute's version whenever needsUpdate is set to true, so an unchanged
    // version means that no upload was asked for.
    const uploads = alpha.version;
    run(smoke, 1);
    expect(alpha.version).toBe(uploads);
  });

  it("reuses the oldest puff, without the options that it had", () => {
    const smoke = new SmokeParticles();
    // A life of 6 s puts the densest moment at 1 s, when a size of 2 that grows by 1 per second
    // has reached 3.
    smoke.emit(0, 0, 0, false, { v: [0, -1, 0], size: 2, grow: 1, life: 6, alpha: 0.9 });
    run(smoke, 1);
    expect(attribute(smoke, "alpha").getX(0)).toBeCloseTo(0.75);
    expect(attribute(smoke, "size").getX(0)).toBeCloseTo(3);
    expect(attribute(smoke, "position").getY(0)).toBeLessThan(-0.9);

    // With the puff above, these make 641 for a pool of 640, so the last one lands in slot 0
    // again. It must show the same figures as the plain puff of the first test.
    for (let puff = 0; puff < 640; puff++) smoke.emit(0, 0, 0, true);
    run(smoke, 0.4);
    expect(attribute(smoke, "alpha").count).toBe(640);
    expect(attribute(smoke, "alpha").getX(0)).toBeCloseTo(0.35);
    expect(attribute(smoke, "size").getX(0)).toBeCloseTo(0.168);
  });
});

it("lets a spark skid on the floor and dim until it is parked out of sight", () => {
  // A constant random source makes the burst repeatable, so exact positions can be expected.
  const sparks = new SparkParticles(new Texture(), 4, () => 0.5);
  const position = attribute(sparks, "position");
  sparks.burst(0, 0.5, 0, "#ffffff", 1, 2, -3);
  run(sparks, 0.6);
  expect(position.getY(0)).toBeCloseTo(0.03);
  expect(position.getX(0)).toBeCloseTo(-0.96);
  // Sixty updates that each keep 98.5% of the colour leave about 0.40 of it.
  expect(attribute(sparks, "color").getX(0)).toBeCloseTo(0.985 ** 60);
  run(sparks, 0.2);
  expect(position.getY(0)).toBe(-999);

  const uploads = position.version;
  run(sparks, 0.1);
  expect(position.version).toBe(uploads);
});

it("keeps the glow white to its corners, where it is clear", () => {
  const { data } = makeGlowTexture().image;
  // The image is 64 pixels wide with four bytes to a pixel, so (32, 32) starts at byte 8320.
  // Missing data gives an empty list, which fails the comparison.
  const pixel = (x: number, y: number) => [...(data?.slice((y * 64 + x) * 4).slice(0, 4) ?? [])];
  expect(pixel(0, 0)).toEqual([255, 255, 255, 0]);
  expect(pixel(32, 32)[3]).toBeGreaterThan(240);
});

it.each([
  { text: "BAR", sub: null, lines: [["BAR", 62, 54]] },
  {
    text: "BAR",
    sub: "OPEN",
    lines: [
      ["BAR", 50, 40],
      ["OPEN", 20, 80],
    ],
  },
  { text: "HIGH ROLLERS", sub: null, lines: [["HIGH ROLLERS", 30, 54]] },
  { text: "W".repeat(90), sub: null, lines: [["W".repeat(90), 8, 54]] },
])("sizes and places the neon sign $text with the sub line $sub", ({ text, sub, lines }) => {
  // Both passes of a text share one key, so the map keeps a single entry for each line, in the
  // order of drawing.
  const drawn = new Map<string, unknown>();
  const fontPx = () => Number(/(\d+)px/.exec(context.font)?.[1]);
  const context = {
    font: "",
    fillRect() {},
    // Each character counts as wide as the font is high. Of the 400 px, 368 may be used: twelve
    // characters need 384 at 32 px and 360 at 30 px, so HIGH ROLLERS stops at 30.
    measureText: (line: string) => ({ width: line.length * fontPx() }),
    fillText: (line: string, _x: number, y: number) => drawn.set(line, [line, fontPx(), Math.round(y)]),
  };
  vi.spyOn(HTMLCanvasElement.prototype, "getContext").mockReturnValue(context as never);
  neonSignTexture(text, "#22D3EE", 400, 100, sub);
  expect([...drawn.values()]).toEqual(lines);
});
