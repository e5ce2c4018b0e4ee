/*
 * Drives crew figures through simulated time and checks where they are, what they do and what they
 * hold. Most tests hire one worker on a tiny floor graph, assign steps and call run, which updates
 * it in frames of 1/50 s; the others use a whole FloorCrew or the pit boss. The times are worked
 * out from walking speed and step lengths, so a change to either shifts what the tests expect. Kit
 * and graph are shared by the tests, while each hire makes a fresh worker.
 */
import { Group, Mesh, Vector3 } from "three";
import { describe, expect, it, vi } from "vitest";
import { CrewKit } from "../../kit/crew/CrewKit";
import { type CrewRole, ROLE_STYLES } from "../../kit/crew/crewStyles";
import { CrewNavGraph } from "../plan/CrewNavGraph";
import { FELT_HEIGHT } from "../plan/measures";
import { CrewWorker } from "./CrewWorker";
import { act, go, work } from "./crewSteps";
import { FloorCrew } from "./FloorCrew";
import { PitBossFigure } from "./PitBossFigure";

const FRAME = 1 / 50;
const kit = new CrewKit();
/**
 * An L without a short cut: home to far is 4 + 4 = 8 m by way of the corner, or 4 s at a walk.
 */
const nav = new CrewNavGraph({
  nodes: [
    { id: "home", x: 0, z: 0, face: 1 },
    { id: "corner", x: 0, z: 4 },
    { id: "far", x: 4, z: 4, face: -1 },
  ],
  edges: [
    ["home", "corner"],
    ["corner", "far"],
  ],
});

/** A quant walks at 2 m/s. */
function hire(wander: string[] = [], role: CrewRole = "quant") {
  const worker = new CrewWorker(kit, role, "Quinn", "home", wander, nav);
  // Whole frames only: 0.526 s is 26.3 frames and runs 26. Positions on the way are therefore
  // compared loosely.
  const run = (seconds: number) => {
    for (let frame = 0; frame < Math.round(seconds / FRAME); frame++) worker.update(FRAME);
  };
  return { worker, run };
}

function meshesOf(root: Group): Mesh[] {
  return root.getObjectsByProperty("isMesh", true).filter((part) => part instanceof Mesh);
}

/** In the figure's own frame. */
function verticesOf(root: Group): Vector3[] {
  // Through world space and back, so the points include the bend of the limbs but not the worker's
  // place in the room.
  return meshesOf(root).flatMap((mesh) =>
    Array.from({ length: mesh.geometry.getAttribute("position").count }, (_, index) =>
      root.worldToLocal(mesh.localToWorld(mesh.getVertexPosition(index, new Vector3()))),
    ),
  );
}

describe("errands", () => {
  it.each([
    [false, 4],
    [true, 4 / 1.9],
  ])("follows the graph (running: %s), faces the goal's way and returns home", (isRunning, seconds) => {
    const { worker, run } = hire();
    worker.assign([go("far", isRunning), work("type", 1)]);
    // A quarter of the way is 2 m, halfway up the first leg. There the worker walks its full lane
    // to the side, which on this leg is along x.
    run(seconds / 4);
    expect([worker.x, worker.z]).toEqual([expect.closeTo(worker.lane, 1), expect.closeTo(2, 1)]);
    expect([worker.at, worker.free]).toEqual([null, false]);
    // Arrival comes at the full time, and 0.9 s later the one second of typing is still going on.
    run(seconds * 0.75 + 0.9);
    expect(worker).toMatchObject({ at: "far", anim: "type", heading: expect.closeTo(-1) });
    expect(worker.group.position).toMatchObject({ x: expect.closeTo(4), z: expect.closeTo(4) });
    run(1);
    // Walking home counts as busy, but also as free, because it gives way to real work.
    expect(worker).toMatchObject({ busy: true, free: true, atHome: false });
    run(60);
    expect(worker).toMatchObject({ atHome: true, anim: "look", heading: expect.closeTo(1) });
  });

  it("queues work behind an errand, but breaks off the way home for it", () => {
    const { worker, run } = hire();
    const visited: unknown[] = [];
    const note = act(() => visited.push(worker.at));
    worker.assign([go("far"), note]);
    run(1);
    worker.assign([go("corner"), note]);
    // At 6.6 s in all, far was reached after 4 s and the corner after 6. The other 0.6 s leads
    // about 1.2 m homeward, to z ≈ 2.8.
    run(5.6);
    expect(visited).toEqual(["far", "corner"]);
    expect(worker.z).toBeLessThan(3);
    worker.assign([go("far"), note]);
    // Turning round at z ≈ 2.8 leaves 1.2 + 4 = 5.2 m, or 2.6 s. Going home first would take 10.8
    // m and come too late.
    run(2.8);
    expect(visited).toEqual(["far", "corner", "far"]);
  });

  it("runs actions in one frame, also those that an action adds, and arrives at once where it stands", () => {
    const { worker, run } = hire();
    const done: string[] = [];
    const note = (name: string) => act(() => done.push(name));
    worker.assign([note("a"), act(() => worker.assign([note("c"), go("home"), note("d")])), note("b")]);
    // The added steps queue behind "b". The walk home ends in this same frame, as it has no
    // distance to cover, but an update starts only one timed step, so "d" waits for the next.
    run(FRAME);
    expect(done).toEqual(["a", "b", "c"]);
    run(FRAME);
    expect(done).toEqual(["a", "b", "c", "d"]);
  });

  it.each([
    ["hammer", 4],
    ["type", 3],
  ] as const)("beats time to %s", (anim, beats) => {
    const { worker, run } = hire();
    const onBeat = vi.fn();
    worker.assign([work(anim, 1.8, onBeat)]);
    // Runs on past the step's 1.8 s to show that the beats stop with it: 1.8 / 0.42 gives 4 whole
    // beats, 1.8 / 0.5 gives 3.
    run(5);
    expect(onBeat).toHaveBeenCalledTimes(beats);
  });

  it("waits for a condition, but not for ever", () => {
    const { worker, run } = hire();
    const cond = vi.fn(() => false);
    worker.assign([0, 1].map(() => ({ k: "waitFor", cond, max: 2 })));
    run(2.5);
    expect(worker.busy).toBe(true);
    cond.mockReturnValue(true);
    // One frame can finish just one wait. The worker is idle after it only if the first wait had
    // already given up at 2 s.
    run(FRAME);
    expect(worker.busy).toBe(false);
  });

  it("strolls when it has somewhere to go, and is free all the while", () => {
    const { worker, run } = hire(["far"]);
    const seen = new Set<unknown>();
    for (let second = 0; second < 20; second++) {
      run(1);
      seen.add(worker.at).add(worker.free);
    }
    // A stroll starts after 12 s at the latest and arrives 4 s later, within the 20 s. The look
    // around lasts at least 1.5 s, so a sample each second can't miss it. No false in the set
    // means it was free at every sample.
    expect(seen).toEqual(new Set(["home", null, "far", true]));
  });
});

it("stands still when scared or spoken to, and then walks on", () => {
  const { worker, run } = hire();
  worker.assign([go("corner"), work("type", 9)]);
  run(1);
  worker.spook({ x: 5, z: 2 }, 2);
  // The later scare decides where to look, but the longer time stays: max(2, 0.5) = 2 s, so the
  // hands are still up after 1.9 s.
  worker.spook({ x: -5, z: 2 }, 0.5);
  run(1.9);
  expect(worker).toMatchObject({
    z: expect.closeTo(2),
    anim: "hands",
    heading: expect.closeTo(-Math.PI / 2),
  });
  worker.hold({ x: 5, z: 2 });
  run(5);
  expect(worker).toMatchObject({ z: expect.closeTo(2), anim: "idle", heading: expect.closeTo(Math.PI / 2) });
  worker.hold(null);
  // Fright doesn't wear off while held, so 0.1 s of it is left. The remaining 2 m take 1 s more,
  // which makes 1.1 s.
  run(1.3);
  expect(worker).toMatchObject({ at: "corner" });
});

it("finds a place in the row for each of those who are sent to one waypoint or the next", () => {
  const crew = new FloorCrew(kit, new Group());
  const row = crew.members.slice(0, 6);
  for (const [index, member] of row.entries())
    member.assign([go(`desk.agent${index % 2 ? "A" : "B"}`), work("type", 60)]);
  // The 60 s of typing outlast these 40 s, so everyone who has arrived is still at the desk.
  for (let frame = 0; frame < 40 / FRAME; frame++) crew.update(FRAME, 0);
  expect(row.map(({ z }) => z)).toEqual(row.map(() => expect.closeTo(-6.05)));
  const across = row.map(({ x }) => x).sort((a, b) => a - b);
  // slice(1) shifts the row by one, so across[index] is the left neighbour: 1, 1.6, 2.3 gives 0.6
  // and 0.7.
  const gaps = across.slice(1).map((x, index) => x - (across[index] ?? x));
  expect(Math.min(...gaps)).toBeGreaterThan(0.45);
});

it("carries one item at a time, and leaves it where it was held", () => {
  const { worker, run } = hire();
  const [card, bag] = [new Group(), new Group()];
  worker.pickUp(card);
  worker.pickUp(bag, true);
  expect(card.parent).toBeNull();
  worker.assign([go("far"), work("idle", 9)]);
  // The walk takes 4 s, and the other 2 s let the worker ease from its lane back onto the
  // waypoint.
  run(6);
  expect(worker.drop()).toBe(bag);
  expect(bag.position.distanceTo({ x: 4, y: 1.62, z: 4 })).toBeLessThan(0.1);
  expect([bag.parent, worker.drop()]).toEqual([null, null]);
});

it.each<[CrewRole, number]>([
  ["engineer", 2],
  ["keeper", 2],
  ["agent", 0],
])("draws a figure (%s) with few meshes, and releases only its own", (role, shadowCasters) => {
  const { worker } = hire([], role);
  const meshes = meshesOf(worker.group);
  expect(meshes.length).toBeLessThanOrEqual(9);
  expect(meshes.filter(({ castShadow }) => castShadow)).toHaveLength(shadowCasters);

  const released = new Set<unknown>();
  for (const { geometry } of meshes) geometry.addEventListener("dispose", () => released.add(geometry));
  worker.dispose();
  // Meshes in the kit's skin material are the ones whose geometry belongs to this figure.
  // Releasing any other would break figures that share it.
  const merged = meshes.filter(({ material }) => material === kit.skinMat);
  expect(released).toEqual(new Set(merged.map(({ geometry }) => geometry)));
});

it.each(["wrench", "type"] as const)("holds a rake above the table before it while at work (%s)", (anim) => {
  const [tableEdge, shadowY] = [0.29, 0.02];
  const { worker, run } = hire([], "engineer");
  worker.assign([work(anim, 5)]);
  // Samples 2.5 s of motion, about three full swings of the wrench pose, while the 5 s of work go
  // on.
  for (let sample = 0; sample < 25; sample++) {
    run(0.1);
    // The height limit leaves out whatever lies flat on the floor, such as the shadow.
    const overTable = verticesOf(worker.group).filter(({ x, y, z }) => x > 0 && y > shadowY && z > tableEdge);
    expect(Math.min(...overTable.map(({ y }) => y))).toBeGreaterThan(FELT_HEIGHT);
  }
});

it("keeps the pit boss's hands up for the longer of two scares", () => {
  const boss = new PitBossFigure(kit, ROLE_STYLES.trader, "#6b7f93", "cigar");
  const isUpAfter = (seconds: number) => {
    boss.update(seconds, 0);
    boss.update(0, 0);
    // CrewPose holds scared arms at −2.75 ± 0.07, so −2.5 tells raised from lowered.
    return boss.parts.armL.rotation.x < -2.5;
  };
  boss.spook(2);
  boss.spook(0.5);
  expect([isUpAfter(1.9), isUpAfter(0.2)]).toEqual([true, false]);
});

it("hides whoever stands next to a player's eye, and shows them again", () => {
  const crew = new FloorCrew(kit, new Group());
  const [near] = crew.members as [CrewWorker];
  const hidden = () => crew.members.filter(({ group }) => !group.visible);
  // The eye is 1 m from the first member, inside the 1.2 m limit; the others have to stay visible.
  crew.clearViewFrom({ x: near.x + 1, z: near.z }, 1.2);
  expect(hidden()).toEqual([near]);
  crew.clearViewFrom(null, 1.2);
  expect(hidden()).toEqual([]);
});
