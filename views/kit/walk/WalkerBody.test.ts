/*
 * Drives `WalkerBody` and `resolveCollision` through small floor plans with plain numbers, needing
 * neither browser nor camera. Each space is `OPEN_FLOOR` with a few fields replaced. State is
 * assigned after construction, because the constructor calls `reset`, and `hold` then plays held
 * keys frame by frame. Expected places follow from the body's radius of 0.28 plus half a wall's
 * thickness or a prop's radius.
 */
import { describe, expect, it, vi } from "vitest";
import { WalkerBody, type WalkMove } from "./WalkerBody";
import { type Platform, resolveCollision, type WalkSpace } from "./walkSpace";

const FRAME_S = 1 / 60;
const OPEN_FLOOR: WalkSpace = {
  wallT: 0.2,
  walls: [],
  props: [],
  start: { x: 0, z: 0, yaw: 0 },
  eye: 1.6,
  speed: 2.5,
};

const bodyIn = (space: Partial<WalkSpace> = {}) => new WalkerBody({ ...OPEN_FLOOR, ...space });
/**
 * Two digits let a value be off by less than 0.005, which absorbs the last traces of acceleration.
 */
const near = (...values: number[]) => values.map((value) => expect.closeTo(value, 2));
/** Begins a metre ahead of the start. */
const stage = (h: number): Platform => ({ kind: "rect", x0: -2, x1: 2, z0: -5, z1: -1, h });

/**
 * Clearing the keys comes after the last update, so the body keeps its velocity for the caller to
 * check.
 */
function hold(body: WalkerBody, moves: WalkMove[], seconds: number): void {
  for (const move of moves) body.keys.add(move);
  for (let frame = Math.round(seconds / FRAME_S); frame > 0; frame--) body.update(FRAME_S);
  body.keys.clear();
}

describe("resolveCollision", () => {
  const disc: Platform = { kind: "disc", x: 0, z: 0, r: 1, h: 0.6 };
  // Clearances: 0.28 + 0.1 = 0.38 from a wall's line, 0.28 + 0.72 = 1 from a prop's centre. The
  // prop pushes (0.6, 0.5) to about (0.77, 0.64), too near the wall at z = 1, so further passes
  // are needed to settle near (0.78, 0.62). The low rectangle equals the step height of 0.12 and
  // is therefore no obstacle.
  it.each<[string, Partial<WalkSpace>, [number, number], [number, number]]>([
    ["beside a wall", { walls: [[-1, 0, 1, 0]] }, [0.5, -0.1], [0.5, -0.38]],
    ["at a wall's end", { walls: [[-1, 0, 1, 0]] }, [1.1, 0], [1.38, 0]],
    ["exactly on a wall", { walls: [[-1, 0, 1, 0]] }, [0.5, 0], [0.5, 0.38]],
    ["on a wall of no length", { walls: [[1, 1, 1, 1]] }, [1, 1], [1.38, 1]],
    ["in a prop", { props: [[0, 0, 0.72]] }, [0.3, 0.4], [0.6, 0.8]],
    ["at a prop's centre", { props: [[2, 2, 0.72]] }, [2, 2], [3, 2]],
    ["from a prop into a wall", { props: [[0, 0, 0.72]], walls: [[-2, 1, 2, 1]] }, [0.6, 0.5], [0.78, 0.62]],
    ["in a high disc", { platforms: [disc] }, [0, -0.5], [0, -1.28]],
    ["beside a high rectangle", { platforms: [stage(0.6)] }, [2.1, -3], [2.28, -3]],
    ["in a high rectangle", { platforms: [stage(0.6)] }, [1, -4.5], [1, -5.28]],
    ["in a low rectangle", { platforms: [stage(0.12)] }, [1, -4.5], [1, -4.5]],
  ])("places a body %s", (_, space, [x, z], expected) => {
    expect(resolveCollision(x, z, { ...OPEN_FLOOR, ...space })).toEqual(near(...expected));
  });
});

describe("walking", () => {
  // Diagonal keys share the speed: 2.5 / √2 = 1.768 on each axis. Drunkenness alone moves nobody,
  // as the veer is scaled by the stride.
  it.each<[WalkMove[], Partial<WalkerBody>, [number, number]]>([
    [["forward"], {}, [0, -2.5]],
    [["right"], {}, [2.5, 0]],
    [["back", "left"], {}, [-1.768, 1.768]],
    [["forward", "back"], {}, [0, 0]],
    [["forward"], { yaw: -Math.PI / 2, run: true }, [5, 0]],
    [["forward"], { frozen: true }, [0, 0]],
    [[], { drunk: 1 }, [0, 0]],
  ])("with %j held and %j reaches the velocity %j", (moves, state, velocity) => {
    const body = Object.assign(bodyIn(), state);
    hold(body, moves, 1);
    expect([body.vx, body.vz]).toEqual(near(...velocity));
  });

  it("veers when drunk, and is no faster for it", () => {
    const body = Object.assign(bodyIn(), { drunk: 1 });
    // The veer peaks about now: sin(0.7 × 2.3) ≈ 1, which leaves its full size of 0.55 as the
    // ratio sideways to ahead.
    hold(body, ["forward"], 2.3);
    expect([body.vx / -body.vz, Math.hypot(body.vx, body.vz)]).toEqual(near(0.55, 2.5));
  });

  it("slides along a thin wall and passes it in no frame, however long", () => {
    const body = Object.assign(bodyIn({ wallT: 0, walls: [[-50, -1, 50, -1]] }), { run: true });
    body.keys.add("forward").add("right");
    // One frame of 10 m, cut into sub-steps of at most 0.14 m. Without thickness the wall still
    // keeps the centre 0.28 away.
    body.update(2);
    expect([body.x, body.z]).toEqual(near(7.07, -0.72));
  });

  it("is stopped by what was far away when the walk began", () => {
    // Both lie beyond the 3 m gathered at the start, so they stop the body only if obstacles are
    // gathered anew on the way.
    const obstacles = { walls: [[-50, -8, 50, -8]], props: [[0, 6, 0.72]] } satisfies Partial<WalkSpace>;
    const body = Object.assign(bodyIn(obstacles), { run: true });
    hold(body, ["forward"], 3);
    expect(body.z).toBeCloseTo(-7.62);
    hold(body, ["back"], 5);
    expect(body.z).toBeCloseTo(5);
  });

  it("leaves by an exit only while moving, and starts afresh but still drunk and frozen", () => {
    // The exit is within reach from the outset: 0.4 is less than 0.28 + 0.1 + 0.06 = 0.44. Only
    // the lack of a walking key holds it off.
    const body = bodyIn({ exits: [[-1, 0.4, 1, 0.4]], props: [[0, 0.5, 0.22]] });
    hold(body, ["turnLeft"], 1);
    expect(body).toMatchObject({ exited: false, exitDist: 0.4, yaw: expect.closeTo(1.1) });
    hold(body, ["back"], FRAME_S);
    expect(body.exited).toBe(true);

    // The new prop sits on the start, so `reset` must push the body 1 m along +x.
    Object.assign(body, { drunk: 1, frozen: true, fov: 40, space: { ...OPEN_FLOOR, props: [[0, 0, 0.72]] } });
    body.keys.add("back");
    body.reset();
    expect(body).toMatchObject({ x: 1, z: 0, yaw: 0, fov: 68, exited: false, drunk: 1, frozen: true });
    expect([body.keys.size, body.moveFrac, body.exitDist]).toEqual([0, 0, Number.POSITIVE_INFINITY]);
  });
});

describe("platforms", () => {
  it("stop the body when high, until it jumps onto them", () => {
    const body = bodyIn({ platforms: [stage(0.6)] });
    hold(body, ["forward"], 1);
    expect([body.z, body.hop]).toEqual(near(-0.72, 0));
    expect([body.jump(), body.jump()]).toEqual([true, false]);
    // The jump peaks near 3.8² / (2 × 9.8) ≈ 0.74 m. From 0.48 m up, the platform counts as a step
    // and no longer blocks.
    hold(body, ["forward"], 1);
    expect(body).toMatchObject({ hop: 0.6, airborne: false });
    body.frozen = true;
    expect(body.jump()).toBe(false);
  });

  it("are stepped onto when low", () => {
    const body = bodyIn({ platforms: [{ kind: "disc", x: 0, z: -2, r: 1, h: 0.1 }] });
    hold(body, ["forward"], 1);
    expect(body).toMatchObject({ hop: 0.1, airborne: false });
  });

  // Falling 0.05 m ends at about 1 m/s, below the hard landing speed of 1.2; falling 0.6 m ends at
  // about 3.4.
  it.each([
    [0.05, 0],
    [0.6, 1],
  ])("of %f m, walked off, give %i hard landings", (h, landings) => {
    const onLand = vi.fn();
    const body = Object.assign(bodyIn({ platforms: [stage(h)] }), { z: -1.5, hop: h, onLand });
    hold(body, ["back"], 1);
    expect([body.hop, onLand.mock.calls.length]).toEqual([0, landings]);
  });
});
