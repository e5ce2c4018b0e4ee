/*
 * Checks the timing and movement of the club's people by stepping them through simulated time. The
 * crew's clock and lanes are tested as plain functions of time, while routine, crew member and
 * character are objects run frame by frame. Several cases interrupt the action with a fright and
 * look at what happens afterwards. The expected figures follow from tempo, figure lengths and
 * angles, so changing one of those means working them out again.
 */
import { describe, expect, test } from "vitest";
import { CrewKit } from "../../../kit/crew/CrewKit";
import { ROLE_STYLES } from "../../../kit/crew/crewStyles";
import { wrapAngle } from "../../../kit/math";
import { ClubCharacter } from "./ClubCharacter";
import { DanceCrewMember } from "./DanceCrewMember";
import { crewSpot, danceBeat, switchesBefore } from "./danceClock";
import { PoleRoutine } from "./PoleRoutine";
import type { ClubRole } from "./rolePoses";

/**
 * A power of two, so adding it up stays exact and comparisons such as time === 7 do hit a frame.
 */
const STEP_SEC = 1 / 64;
const kit = new CrewKit();

/**
 * The first frame comes one step after the start, and the end is included.
 */
function run(from: number, to: number, frame: (time: number) => void): void {
  for (let time = from + STEP_SEC; time <= to; time += STEP_SEC) frame(time);
}

describe("the dance crew", () => {
  // At 120 beats a minute a move of 8 beats lasts 4 s. So 47.5 s is beat 95, which is 11 whole
  // moves and 7 beats.
  test.each([
    { time: 0, move: "bounce", beat: 0, index: 0, switches: 0 },
    { time: 6, move: "wave", beat: 4, index: 1, switches: 0 },
    { time: 12, move: "switch", beat: 0, index: 3, switches: 0 },
    { time: 16, move: "floss", beat: 0, index: 4, switches: 1 },
    { time: 47.5, move: "dab", beat: 7, index: 11, switches: 2 },
    { time: 48, move: "bounce", beat: 0, index: 12, switches: 2 },
    { time: 64, move: "floss", beat: 0, index: 16, switches: 3 },
  ])("dances $move at $time s", ({ time, switches, ...expected }) => {
    expect(danceBeat(time)).toEqual(expected);
    expect(switchesBefore(expected.index)).toBe(switches);
  });

  test("changes lanes without a jump or a collision, the last one passing behind", () => {
    const spots = (time: number) => [0, 1, 2].map((member) => crewSpot(member, danceBeat(time)));
    // After one switch everyone is a lane further on, and the last member has wrapped round to the
    // first. At 14 s that switch is half done, with the last one still on the detour behind the
    // line.
    expect(spots(16).map(({ x }) => x)).toEqual([0.5, 2.9, -1.9]);
    expect(spots(14).map(({ z }) => z > 26.55)).toEqual([false, false, true]);

    let [longestStep, closest] = [0, Number.POSITIVE_INFINITY];
    // 144 s is three rounds of the twelve moves. They hold six switches, which bring everyone back
    // to the starting lane, so each member makes every crossing.
    run(0, 144, (time) => {
      for (const [member, { x, z }] of spots(time).entries()) {
        const before = crewSpot(member, danceBeat(time - STEP_SEC));
        const neighbour = crewSpot((member + 1) % 3, danceBeat(time));
        longestStep = Math.max(longestStep, Math.hypot(x - before.x, z - before.z));
        closest = Math.min(closest, Math.hypot(x - neighbour.x, z - neighbour.z));
      }
    });
    expect(longestStep).toBeLessThan(0.05);
    expect(closest).toBeGreaterThan(0.6);
  });

  // The spin move runs from 28 to 32 s with a turn every two beats, hence four. A fright of 10 s
  // outlasts the window.
  test.each([
    { frozenSec: 0, turns: 4 },
    { frozenSec: 10, turns: 0 },
  ])("spins $turns times when frozen for $frozenSec s, and never backwards", ({ frozenSec, turns }) => {
    const member = new DanceCrewMember(kit, 0, "#888888");
    member.spook(frozenSec);
    let turned = 0;
    run(27.5, 32.5, (time) => {
      const before = member.group.rotation.y;
      member.update(STEP_SEC, time, { x: 0, z: 0, yaw: 0 });
      // Wrapping hides the drop from a full turn to zero, and the absolute value makes any
      // backward turn raise the total.
      turned += Math.abs(wrapAngle(member.group.rotation.y - before));
    });
    expect(turned / (2 * Math.PI)).toBeCloseTo(turns);
  });
});

test("a pole dancer reports each figure as it ends, and keeps her place through a fright", () => {
  // The freeze at 7 s delays what follows by 3 s: the spin ends at 6 + 4.2 + 3 = 13.2 and the sway
  // 6.5 s later. The shorter fright at 8 s must not cut the first one short.
  const routine = new PoleRoutine(0);
  const endings: string[] = [];
  run(0, 21, (time) => {
    if (time === 7) routine.spook(3);
    if (time === 8) routine.spook(0.5);
    const figure = routine.update(STEP_SEC, time);
    if (figure) endings.push(`${figure} ${time.toFixed(1)}`);
  });
  expect(endings).toEqual(["circle 6.0", "spin 13.2", "sway 19.7"]);
});

describe("a club character", () => {
  function create(role: ClubRole) {
    const at = { x: 0, z: 0, yaw: 3 };
    const rat = new ClubCharacter(kit, { role, name: role, look: ROLE_STYLES.trader, fur: "#888888", at });
    const play = (seconds: number, target?: { x: number; z: number }) =>
      run(0, seconds, (time) => rat.update(STEP_SEC, time, target));
    return { rat, play };
  }

  test("turns its head the short way to a target, and no further than a neck goes", () => {
    const { rat, play } = create("patron");
    // The target's heading is about -3.04 and the body's is 3. The short way between them, across
    // π, is 0.24. The second target would need -2.54, so the head stops at -1.
    play(2, { x: -0.1, z: -1 });
    expect(rat.parts.head.rotation.y).toBeCloseTo(0.24);
    play(2, { x: 0.5, z: 1 });
    expect(rat.parts.head.rotation.y).toBeCloseTo(-1);
  });

  test("faces whoever holds it, and turns back when released", () => {
    const { rat, play } = create("bouncer");
    rat.hold({ x: -1, z: 0 });
    play(2);
    // Wrapped, because the body may arrive at the same heading a full turn away.
    expect(wrapAngle(rat.group.rotation.y)).toBeCloseTo(-Math.PI / 2);
    expect(rat.parts.head.rotation.y).toBeCloseTo(0);
    rat.hold(null);
    play(2);
    expect(rat.group.rotation.y).toBeCloseTo(3);
  });

  test("a bartender drops the shaker for a fright, then polishes again", () => {
    const { rat, play } = create("bartender");
    const leftArm = () => rat.parts.armL.rotation.x;
    rat.mix(2.4);
    play(1);
    expect(leftArm()).toBeCloseTo(-2.1, 0);
    rat.spook(2);
    // Must not shorten the fright already running: the arms are still up 1.9 s later.
    rat.spook(0.1);
    play(1.9);
    expect(leftArm()).toBeLessThan(-2.6);
    play(1);
    // The mixing is not taken up again: the arm settles at the polishing angle, not back near
    // -2.1.
    expect(leftArm()).toBeCloseTo(-1.15);
  });
});
