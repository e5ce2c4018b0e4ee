/*
 * Pins down the settled poses of the crew's moves and the pole dancer's figures as short strings.
 * Both tests go through the real rigs, so they cover the pose formulas along with the way these
 * are written to the joints. The crew member gets there in a single huge step, the pole dancer
 * through many small ones with the clock held still. Any change to an amplitude or phase shows up
 * as a different string.
 */
import type { Euler } from "three";
import { expect, test } from "vitest";
import { CrewKit } from "../../../kit/crew/CrewKit";
import type { RigParts } from "../../../kit/crew/figureParts";
import { DanceCrewMember } from "./DanceCrewMember";
import { PoleDancer } from "./PoleDancer";

/** Long enough for a figure to arrive at the pose that it is easing towards. */
const SETTLED_SEC = 100;
const kit = new CrewKit();

/** Limbs as swing/sideways, the body as forward/sideways/height, the head as nod/turn/tilt. */
function joints({ legL, legR, armL, armR, rig, head }: RigParts): string {
  // Two decimals hide what little the easing still lacks, and Number drops trailing zeros, so 1.00
  // reads as 1.
  const text = (...values: number[]) => values.map((value) => Number(value.toFixed(2)) + 0).join("/");
  const limb = ({ rotation }: { rotation: Euler }) => text(rotation.x, rotation.z);
  return [
    `legs ${limb(legL)} ${limb(legR)}`,
    `arms ${limb(armL)} ${limb(armR)}`,
    `body ${text(rig.rotation.x, rig.rotation.z, rig.position.y)}`,
    `head ${text(head.rotation.x, head.rotation.y, head.rotation.z)}`,
  ].join(", ");
}

// Two beats pass each second, so 20.175 s is beat 0.35 of the kickline, the peak of the left kick.
// The last row is an even mix of two moves: a left arm at -1.7 from the dab and -2.45 from the
// bounce gives -2.08.
test.each([
  [0.25, "bounce", "legs -0.2/0 -0.2/0, arms -1.75/-0.4 -1.75/0.4, body 0/0/-0.15, head 0.28/0/0"],
  [4.5, "wave", "legs 0/0 0/0, arms 0/-1.03 0/1.03, body 0/0.15/0, head 0/0/0.19"],
  [8.25, "runningman", "legs 1/0 -1/0, arms -1.6/0 0.6/0, body 0.2/0/-0.11, head 0.15/0/0"],
  [12.25, "switch", "legs 0.6/0 -0.6/0, arms -0.8/0 0.8/0, body 0/0.08/-0.07, head 0/0.4/0"],
  [16.125, "floss", "legs 0/0.14 0/0.14, arms 0.3/1 0.3/1, body 0/-0.28/-0.05, head 0/0/0"],
  [20.175, "kickline, left", "legs -1.5/0 0/0, arms -0.3/-1.35 -0.3/1.35, body -0.15/0/0.05, head -0.1/0/0"],
  [20.675, "kickline, right", "legs 0/0 -1.5/0, arms -0.3/-1.35 -0.3/1.35, body -0.15/0/0.05, head -0.1/0/0"],
  [24.25, "jumpclap", "legs -0.75/0 -0.75/0, arms -2.85/-0.12 -2.85/0.12, body 0/0/0.34, head -0.2/0/0"],
  [28.25, "spin, turning", "legs 0/0 0/0, arms -1.3/0.45 -1.3/-0.45, body 0/0/0.06, head 0/0/0"],
  [28.875, "spin, finished", "legs 0/0 0/0, arms -0.5/-1.5 -0.5/1.5, body 0/0/-0.08, head 0/0/0"],
  [32.125, "shuffle", "legs -0.3/-0.8 0/0, arms -1.1/-0.25 -1.1/0.65, body 0/0/-0.08, head 0.15/0/0"],
  [40.25, "bodyroll", "legs -0.15/0 -0.15/0, arms -1.1/-0.3 -1.1/0.3, body 0.3/0/-0.06, head -0.24/0/0"],
  [44.5, "dab, left", "legs 0/0 0/0, arms -2.3/-0.9 -1.7/-0.9, body 0/0.1/-0.07, head 0.45/0.5/0"],
  [45.5, "dab, right", "legs 0/0 0/0, arms -1.7/0.9 -2.3/0.9, body 0/-0.1/-0.07, head 0.45/-0.5/0"],
  [
    47.875,
    "dab, halfway into the bounce",
    "legs 0/0 0/0, arms -2.08/0.25 -2.38/0.65, body 0/-0.05/-0.04, head 0.23/-0.25/0",
  ],
])("after %d s the second of the crew dances %s", (time, _move, pose) => {
  // The second member is used so that the phase between members counts: at 4.5 s the wave's crest
  // is sin(π/2 - 0.7), about 0.76.
  const member = new DanceCrewMember(kit, 1, "#888888");
  member.update(SETTLED_SEC, time, { x: 0, z: 0, yaw: 0 });
  expect(joints(member.parts)).toBe(pose);
});

test("a pole dancer circles, spins, sways and hooks a leg round the pole", () => {
  const dancer = new PoleDancer(kit, 0);
  const poses: Record<string, string> = {};
  // The first hook ends after 6 + 4.2 + 6.5 + 6 + 5 = 27.7 s, so 28 s is just enough to see all
  // four figures.
  for (let frame = 0, last = ""; frame < 28 / 0.05; frame++) {
    // The scene's clock stands, so that the eased pose arrives.
    const ended = dancer.update(0.05, 1);
    // Takes the pose of the frame before, since the update that reports an ending already eases
    // towards the next figure. The circle comes round twice, and only its first ending is kept.
    if (ended) poses[ended] ??= last;
    last = joints(dancer.parts);
  }
  // With the time at 1 and index 0, the sway's swing is sin(2.4), about 0.68, which puts the left
  // leg at -0.12 - 0.25 * 0.68 = -0.29. The circle's stride advances with dt instead, so its legs
  // keep moving and depend on the frame step.
  expect(poses).toEqual({
    circle: "legs 0.17/0 -0.17/0, arms -2.75/-0.35 -0.73/1, body 0/-0.12/0.04, head 0/0.25/0",
    spin: "legs -1.25/0 -0.69/0, arms -2.9/-0.45 -2.75/-0.6, body -0.1/-0.25/0.09, head -0.15/0/-0.2",
    sway: "legs -0.29/0 -0.12/0, arms -2.85/0.3 -2.85/-0.3, body 0/0.09/0.03, head 0/0.17/0.11",
    hook: "legs 0.05/0 -1.45/-0.2, arms -2.2/0.2 -2.2/-0.2, body -0.4/0/0.06, head -0.3/0/0",
  });
});
