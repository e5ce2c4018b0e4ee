/*
 * Paints small maps straight into a byte array, without a canvas, and checks single pixels. Each
 * test overrides a few fields of one plain lens, paints it afresh and reads pixels through the
 * function `paint` returns. Red and green show the displacement, blue the light.
 */
import { describe, expect, it } from "vitest";
import { type LensShape, pickMapOptics } from "./lensShape";
import { mergeOptics } from "./mergeOptics";
import { paintDisplacementMap } from "./paintDisplacementMap";

const SIZE = 64;
/**
 * Half-sizes of 40 over 64 pixels make a pixel 1.25 px wide, so the outermost centres lie 0.625 px
 * inside the edge.
 */
const lens: LensShape = {
  ...pickMapOptics(mergeOptics({ depth: 0.5, curvature: 0, sheen: 0, glow: 0 })),
  lensHalfWidth: 40,
  lensHalfHeight: 40,
  borderRadius: 10,
};

function paint(changes: Partial<LensShape>) {
  const pixels = new Uint8ClampedArray(SIZE * SIZE * 4);
  paintDisplacementMap(pixels, SIZE, { ...lens, ...changes });
  return (row: number, column: number) => {
    const start = (row * SIZE + column) * 4;
    return [...pixels.subarray(start, start + 4)] as [number, number, number, number];
  };
}

const MIDDLE = SIZE / 2;
const LAST = SIZE - 1;

describe("paintDisplacementMap", () => {
  it("takes the color from further in on all four sides", () => {
    const at = paint({});
    expect(at(MIDDLE, 0)[0]).toBeGreaterThan(200);
    expect(at(MIDDLE, LAST)[0]).toBeLessThan(55);
    expect(at(0, MIDDLE)[1]).toBeGreaterThan(200);
    expect(at(LAST, MIDDLE)[1]).toBeLessThan(55);
    // An even size has no pixel on the exact centre, so rounding may fall either side of 127.5.
    for (const value of at(MIDDLE, MIDDLE)) expect([127, 128, 255]).toContain(value);
  });

  it("leaves everything outside the rounded rectangle alone, unless told otherwise", () => {
    const light = { sheen: 1, glow: 1, bend: 1 };
    expect(paint(light)(0, 0)).toEqual([128, 128, 128, 255]);
    const [red, green, blue] = paint({ ...light, clipToShape: false, softEdge: false })(0, 0);
    // 39.375 / 40 is a slope of 0.984; half of it added to 0.5, times 255, gives 253. Light and
    // ridge stay 0 out here even unclipped.
    expect([red, green, blue]).toEqual([253, 253, 128]);
  });

  it("displaces only the bevel with a soft edge, and evenly from the centre without one", () => {
    const quarter = MIDDLE / 2;
    expect(paint({ depth: 0 })(MIDDLE, quarter)[0]).toBe(128);
    const linear = paint({ softEdge: false });
    expect(linear(MIDDLE, quarter)[0]).toBe(Math.round((0.5 + 0.5 * ((quarter - 0.5) / MIDDLE)) * 255));
  });

  it("reaches the full displacement at the rim of a curved lens", () => {
    const at = paint({ curvature: 0.6 });
    // The curved slope passes 1 here, so the clamped array cuts the values off at 255 and 0.
    expect([at(MIDDLE, 0)[0], at(MIDDLE, LAST)[0]]).toEqual([255, 0]);
  });

  it("adds a ridge just inside the rim", () => {
    // A third of the ridge's 12 px inside: 4 px, that is between the third and the fourth pixel.
    const ridge = { depth: 0.9, bendWidth: 0.3 };
    // Red rises from 230 to 253; a much larger `bend` would be cut off at 255.
    const gain = paint({ ...ridge, bend: 0.2 })(MIDDLE, 3)[0] - paint(ridge)(MIDDLE, 3)[0];
    expect(gain).toBeGreaterThan(15);
  });

  it("turns the displacement toward the nearest straight edge", () => {
    const at = paint({ splay: 1, softEdge: false });
    const [red, green] = at(1, MIDDLE / 2);
    // Without splay red would be 189; here it is 134.
    expect(red).toBeLessThan(140);
    expect(green).toBeGreaterThan(240);
  });

  it("lights the corners that face the light and keeps its direction across the mirror", () => {
    const at = paint({ sheen: 1, sheenWidth: 6, sheenAngle: 45, borderRadius: 0 });
    const corners = [at(0, 0), at(0, LAST), at(LAST, 0), at(LAST, LAST)].map((pixel) => pixel[2]);
    // About 233 against 145: corners facing across the light keep only the 0.16 base share.
    expect(corners[0]).toBeGreaterThan((corners[1] ?? 0) + 50);
    expect(corners).toEqual([corners[0], corners[1], corners[1], corners[0]]);
    expect(at(MIDDLE, MIDDLE)[2]).toBe(128);
  });

  it("glows from the rim inward", () => {
    const at = paint({ glow: 0.5, glowSpread: 1, glowFalloff: 0.5 });
    const inward = [0, 8, 16, 31].map((column) => at(MIDDLE, column)[2]);
    // Equal neighbours pass too, as the sort only rules out a rise.
    expect(inward).toEqual(inward.toSorted((left, right) => right - left));
    expect(inward[0]).toBeGreaterThan(150);
  });
});
