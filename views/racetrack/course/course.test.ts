/*
 * Checks the course's arithmetic and its visible answers without rendering. The track tests hold
 * `trackPoint` against known places and against its own heading; the rail test casts rays at the
 * built mesh; the last group steps a whole `RaceCourse` by hand and reads back lamp colors,
 * curtain counts and levels.
 */
import { Color, Matrix4, Raycaster, Texture, Vector3 } from "three";
import { describe, expect, it } from "vitest";
import {
  finishDistance,
  GATE_X,
  gateDistance,
  laneOffset,
  lapLength,
  R0,
  RAIL_GAP_X,
  stallOf,
  TW,
  trackPoint,
  XF,
} from "./courseGeometry";
import { RaceCourse } from "./RaceCourse";
import { buildRails } from "./rails";

describe.each([0, 2.2, TW])("the lane at offset %d", (offset) => {
  // The gate a lap earlier has a negative distance, about -19 at offset 0, and so tests the
  // wrapping below zero.
  it.each([
    { place: "gate", distance: gateDistance(offset), x: GATE_X, z: R0 + offset, aheadX: 1 },
    { place: "finish", distance: finishDistance, x: XF, z: -R0 - offset, aheadX: -1 },
    {
      place: "gate a lap earlier",
      distance: gateDistance(offset) - lapLength(offset),
      x: GATE_X,
      z: R0 + offset,
      aheadX: 1,
    },
  ])("passes the $place", ({ distance, x, z, aheadX }) => {
    const point = new Vector3();
    // This call also fills `point`, which the next line reads.
    expect(Math.cos(trackPoint(distance, offset, point))).toBeCloseTo(aheadX);
    expect(point.distanceTo({ x, y: 0, z })).toBeCloseTo(0);
  });

  it("runs on without a jump, always along its heading", () => {
    const [here, next] = [new Vector3(), new Vector3()];
    // Runs one unit past the lap, to cross the seam where distance wraps to 0.
    for (let distance = 0; distance < lapLength(offset) + 1; distance += 0.1) {
      const yaw = trackPoint(distance, offset, here);
      trackPoint(distance + 0.1, offset, next);
      const expected = { x: here.x + 0.1 * Math.cos(yaw), y: 0, z: here.z - 0.1 * Math.sin(yaw) };
      // A step along the tangent leaves the curve by about 0.1² / (2 × 4.6) = 0.0011 in the
      // tightest turn, hence the tolerance.
      expect(next.distanceTo(expected)).toBeLessThan(0.002);
    }
  });
});

it("gives favourites the inner stalls, and every offset a stall", () => {
  // Price 50 gives offset 2.2, exactly where stall 4 begins. The offsets -1 and `TW` lie at or
  // past the edges and are clamped.
  expect([laneOffset(99), laneOffset(50), laneOffset(1), -1, TW].map(stallOf)).toEqual([0, 4, 7, 0, 7]);
});

it("opens the outer rail where the runners walk in, and only there", () => {
  const rails = buildRails();
  // The ray runs from 1 outside the track's outer edge to 1 inside it, so it can't reach the inner
  // rail.
  const isBarred = (x: number) =>
    new Raycaster(new Vector3(x, 0.46, R0 + TW + 1), new Vector3(0, 0, -1), 0, 2).intersectObject(rails)
      .length > 0;
  expect([-1, -0.8, 0, 0.8, 1].map((step) => isBarred(RAIL_GAP_X + step))).toEqual([
    true,
    false,
    false,
    false,
    true,
  ]);
});

describe("the course", () => {
  it("shows a stall's state on its lamp, and a curtain while it is loaded", () => {
    const course = new RaceCourse(new Texture());
    const { lampMesh, curtainMesh } = course.gate;
    // State carries over from call to call, since only the given fields are overwritten.
    function show(state: object, dt: number) {
      Object.assign(course.stalls[5] ?? {}, state);
      course.update(dt, 0);
      return { lamp: lampMesh.getColorAt(5, new Color()).toArray(), curtains: curtainMesh.count };
    }
    const lamp = (css: string, strength: number) =>
      new Color(css).toArray().map((channel) => expect.closeTo(channel * strength));

    expect(show({}, 0)).toEqual({ lamp: lamp("#334155", 1), curtains: 0 });
    expect(show({ load: 0.6 }, 0)).toEqual({ lamp: lamp("#EF4444", 1.6), curtains: 1 });
    expect(show({ load: 0.7 }, 0)).toEqual({ lamp: lamp("#F59E0B", 1.6), curtains: 1 });
    // Curtains are packed from slot 0, so only the position tells which stall this one belongs to.
    const curtain = new Vector3().setFromMatrixPosition(curtainMesh.getMatrixAt(0, new Matrix4()));
    expect(stallOf(curtain.z - R0)).toBe(5);
    // `open` fades by 0.8 × 0.25 to 0.8, and the lamp's strength is 1 + 2.5 × 0.8 = 3.
    expect(show({ load: 0, open: 1 }, 0.25)).toEqual({ lamp: lamp("#22C55E", 3), curtains: 0 });
    expect(show({}, 1.01)).toEqual({ lamp: lamp("#334155", 1), curtains: 0 });
  });

  it("lets flashes and pulses fade to nothing", () => {
    const course = Object.assign(new RaceCourse(new Texture()), { flash: 1, crowdFlash: 1 });
    const levels = () => [course.flash, course.crowdFlash, course.winsPulse, course.lossPulse];
    course.pulseWins();
    course.pulseLoss();
    course.update(0.25, 0.25);
    expect(levels()).toEqual([0.4, 0.9, 0.7, 0.7].map((level) => expect.closeTo(level)));
    // Far longer than any fade, so the levels must stop at 0 and not go negative.
    course.update(3, 3.25);
    expect(levels()).toEqual([0, 0, 0, 0]);
  });
});
