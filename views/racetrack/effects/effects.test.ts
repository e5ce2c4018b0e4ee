/*
 * Steps the particle pool, the ground rings and the race's effects through time in hundredths of a
 * second, then reads the outcome from what would be drawn: buffer attributes, scales and
 * visibility. The effects throw their particles into a pool of the same kind, so `positions` and
 * `run` serve both. Seeded random numbers make the scattered bursts come out alike in each run.
 */
import { Vector3 } from "three";
import { describe, expect, it, vi } from "vitest";
import { seededRandom } from "../../kit/random";
import { LOSSES_PADDOCK, WINNERS_CIRCLE } from "../course/courseGeometry";
import type { RacerPose } from "../herd/racerPose";
import { GroundRings } from "./GroundRings";
import { RaceEffects } from "./RaceEffects";
import { RaceParticles } from "./RaceParticles";

const ORIGIN = { x: 0, y: 0, z: 0 };
const SPECK = { ...ORIGIN, color: "#ffffff", size: 1, life: 1 };

/**
 * Reads slots by index, live or not: a particle that has ended still has a place in the buffer.
 * Each vector is a fresh copy, so a list taken earlier doesn't change with later updates.
 */
const positions = ({ points }: RaceParticles, count: number) =>
  Array.from({ length: count }, (_, slot) =>
    new Vector3().fromBufferAttribute(points.geometry.getAttribute("position"), slot),
  );
const alphaOf = ({ points }: RaceParticles, slot: number) => points.geometry.getAttribute("alpha").getX(slot);

function run(part: { update(dt: number): void }, seconds: number): void {
  // Rounded, because 1.1 * 100 comes to slightly over 110 in floating point and would run a 111th
  // step.
  for (let step = Math.round(seconds * 100); step > 0; step--) part.update(0.01);
}

describe("particles", () => {
  it("replace the oldest when the pool is full, and forget its home", () => {
    const pool = new RaceParticles(3);
    pool.emit({ ...SPECK, home: { x: 9, y: 0, z: 0 } });
    for (const x of [1, 2, 3]) pool.emit({ ...SPECK, x });
    expect(pool.live).toBe(3);
    run(pool, 0.5);
    // The particle with a home took slot 0, then 1 and 2 filled the pool, so 3 lands in slot 0.
    // Had that slot kept its home, 3 would by now be on its way to x = 9.
    expect(positions(pool, 3).map(({ x }) => x)).toEqual([3, 1, 2]);
  });

  it("stop on the ground and fade where they lie", () => {
    const pool = new RaceParticles(1);
    pool.emit({ ...SPECK, y: 0.1, vx: 1, gravity: 6 });
    run(pool, 0.3);
    const landed = positions(pool, 1);
    // Brings the age to 0.75 s, when a quarter of the life is left, as the alpha below expects.
    // The last run goes to 1.05 s, just past the end.
    run(pool, 0.45);
    expect(positions(pool, 1)).toEqual(landed);
    expect(landed[0]?.y).toBeCloseTo(0.03);
    expect(alphaOf(pool, 0)).toBeCloseTo(0.25);
    run(pool, 0.3);
    expect([pool.live, alphaOf(pool, 0)]).toEqual([0, 0]);
  });

  it("fly home in an arc, whatever pulls at them", () => {
    const pool = new RaceParticles(1);
    const home = { x: 4, y: 0, z: -2 };
    pool.emit({ ...SPECK, vx: 9, drag: 3, gravity: 9, home });
    run(pool, 0.5);
    // Halfway from the origin to (4, 0, -2) is (2, 0, -1), which the arc lifts by 1.6. The speed,
    // drag and gravity given above leave no trace.
    expect(positions(pool, 1)[0]?.distanceTo({ x: 2, y: 1.6, z: -1 })).toBeCloseTo(0);
    run(pool, 0.6);
    expect(positions(pool, 1)[0]?.distanceTo(home)).toBeCloseTo(0);
  });

  it.each([
    { upward: undefined, anySinks: true },
    { upward: 0.45, anySinks: true },
    { upward: 0.46, anySinks: false },
  ])("burst as a sphere or a fountain: upward $upward", ({ upward, anySinks }) => {
    const pool = new RaceParticles(50, seededRandom(1));
    pool.burst(ORIGIN, "#ffffff", { count: 50, speed: 3, size: 1, life: 1, upward });
    run(pool, 0.1);
    expect(positions(pool, 50).some(({ y }) => y < 0)).toBe(anySinks);
  });
});

it("spreads or closes a ring, hides it at its end, and restarts the first when all are busy", () => {
  const rings = new GroundRings(2);
  const shown = () => rings.group.children.map(({ visible, scale }) => visible && Number(scale.x.toFixed(2)));
  const ring = { color: "#ffffff", radius: 8, duration: 1 };
  rings.fire(ORIGIN, ring);
  rings.fire(ORIGIN, { ...ring, inward: true });
  rings.update(0.5);
  // Halfway in time, the spreading ring has covered seven eighths of its radius of 8 and the
  // closing one has one eighth left, each with 0.05 on top.
  expect(shown()).toEqual([7.05, 1.05]);
  rings.fire(ORIGIN, ring);
  expect(shown()).toEqual([0.05, 1.05]);
  rings.update(0.5);
  expect(shown()).toEqual([7.05, false]);
});

describe("the effects of a race", () => {
  const create = (pulseWins = () => {}) => new RaceEffects({ pulseWins }, seededRandom(3));

  it.each([
    { pnl: null, coins: 12 },
    { pnl: 24, coins: 20 },
    { pnl: 60, coins: 30 },
  ])("sends $coins coins to the winner's circle for a win of $pnl", ({ pnl, coins }) => {
    const effects = create();
    effects.photoFinish({ x: -3, y: 0, z: -7 }, pnl);
    // Counted before time passes, so that the slots read after the run are those the photo finish
    // filled. The distance then picks out the coins among them.
    const thrown = effects.particles.live;
    run(effects, 3);
    expect(
      positions(effects.particles, thrown).filter((at) => at.distanceTo(WINNERS_CIRCLE) < 1.2),
    ).toHaveLength(coins);
  });

  it("sends a lost stake to the paddock", () => {
    const effects = create();
    effects.pullUp(ORIGIN);
    run(effects, 2);
    for (const at of positions(effects.particles, 10)) expect(at.distanceTo(LOSSES_PADDOCK)).toBeCloseTo(0.4);
  });

  it.each([
    { isSprinting: false, count: 9 },
    { isSprinting: true, count: 31 },
  ])("leaves dust behind a racer by the ground it covers: $count", ({ isSprinting, count }) => {
    const effects = create();
    // Turned by a quarter, the racer heads for -z, so its dust belongs on the +z side. The pose
    // holds just the fields needed here, hence the cast.
    const racer = { pose: { ...ORIGIN, yaw: Math.PI / 2, scale: 2 } as RacerPose, speed: 10.5, dust: 0 };
    run({ update: (dt) => effects.kickUpDust(racer, isSprinting, dt) }, 1);
    expect(effects.particles.live).toBe(count);
    expect(positions(effects.particles, 1)[0]?.z).toBeCloseTo(0.9);
  });

  it("runs the fireworks of paydays that pile up as one, for 2.8 seconds, and leaves nothing behind", () => {
    const pulseWins = vi.fn();
    const effects = create(pulseWins);
    for (let paydays = 0; paydays < 5; paydays++) effects.payday();
    expect(effects.particles.live).toBe(120);
    // The fireworks must still run at 2.7 s and be over at 2.9 s. Their last sparks get until 4.7
    // s to die.
    run(effects, 2.7);
    expect(effects.hasFireworks).toBe(true);
    expect(positions(effects.particles, 3200).some(({ y, z }) => y > 6.5 && z < -10.5)).toBe(true);
    expect(pulseWins).toHaveBeenCalled();
    run(effects, 0.2);
    expect(effects.hasFireworks).toBe(false);
    run(effects, 1.8);
    expect(effects.particles.live).toBe(0);
  });
});
