/*
 * Checks the floor plan as a whole, then route finding on a small graph made for the purpose, then
 * the geometry of sight lines. The floor tests pin counts and ids of the real layout, so they have
 * to change with it. The others use their own little scenes and hold whatever the layout is.
 */
import { describe, expect, it } from "vitest";
import type { Segment } from "../../kit/walk/walkSpace";
import { CREW_ROSTER } from "../crew/crewRoster";
import { CrewNavGraph } from "./CrewNavGraph";
import { AGENT_PLAY_NODES, CAGE_AGENT_NODES, FLOOR_GRAPH, LOUNGE_DOCKS } from "./floorGraph";
import { PLAY_SPOTS } from "./playSpots";
import { roomAt } from "./rooms";
import { rayPointHit, segmentCrossesWalls } from "./sightLines";

const idsOf = (nodes: readonly { id: string }[]) => nodes.map(({ id }) => id);

describe("the floor plan", () => {
  const nav = new CrewNavGraph();

  it("has all its waypoints, ways and play spots, each once", () => {
    // The set counts distinct ids, so adding or removing a waypoint means changing this number,
    // and so does giving two waypoints the same id.
    expect(new Set(idsOf(FLOOR_GRAPH.nodes)).size).toBe(136);
    // Sorting the two ends makes a-b and b-a one way. Each edge is copied first, since `sort`
    // works in place.
    expect(new Set(FLOOR_GRAPH.edges.map((edge) => [...edge].sort().join())).size).toBe(146);
    expect(new Set(idsOf(PLAY_SPOTS)).size).toBe(25);
  });

  it("leads from the entrance to every waypoint and to every place that a figure is sent", () => {
    const goals = [
      ...idsOf(FLOOR_GRAPH.nodes),
      ...CREW_ROSTER.flatMap(({ home, wander }) => [home, ...wander]),
      ...AGENT_PLAY_NODES.map(({ node }) => node),
      ...LOUNGE_DOCKS,
      ...CAGE_AGENT_NODES,
    ];
    // A goal that can't be reached yields a path holding only the goal, so a path that doesn't
    // start at `c0` marks a failure. Comparing the list with an empty one names every such goal at
    // once.
    expect(goals.filter((goal) => nav.path("c0", goal)[0]?.id !== "c0")).toEqual([]);
  });

  it("lets nobody into the cage but through the back passage", () => {
    // `vault.front` is a direct neighbour of `loop.br`, so an edge across the counter would at
    // once become the shorter way.
    const route = idsOf(nav.path("loop.br", "vault.pile"));
    expect(route).toEqual(expect.arrayContaining(["desk.door", "vault.passage"]));
    expect(route).not.toContain("vault.front");
  });

  it("turns a slot player toward the machine", () => {
    // The stand is 0.78 in front of the machine: -13.5 + 0.78 on the wall, and -10.9 - 0.78 for
    // machine 5, the first on the island. The players of the two look in opposite directions.
    expect(nav.get("sl.0")).toMatchObject({ x: expect.closeTo(-12.72), face: -Math.PI / 2 });
    expect(nav.get("sl.5")).toMatchObject({ x: expect.closeTo(-11.68), face: Math.PI / 2 });
  });

  // The first two points pin the border between neighbouring rooms, the third lies on the walking
  // loop, and the last is outside the hall.
  it.each([
    [0.4, 0, "forge"],
    [0.41, 0, "optimizer"],
    [0.5, 3.3, null],
    [20, 0, null],
  ])("finds the room at (%s, %s)", (x, z, room) => {
    expect(roomAt(x, z)).toBe(room);
  });
});

describe("CrewNavGraph", () => {
  // By way of b and c, a to d is three steps of length 1. By way of `far` it is two steps but
  // about 10.5 long. `island` has no edges.
  const places = { a: [0, 0], far: [1, 5], b: [1, 0], c: [2, 0], d: [3, 0], island: [9, 9] };
  const nodes = Object.entries(places).map(([id, [x = 0, z = 0]]) => ({ id, x, z }));
  // The edge c-b is written against the direction of travel, to show that edges join both ways.
  const nav = new CrewNavGraph({
    nodes,
    edges: [
      ["a", "far"],
      ["far", "d"],
      ["a", "b"],
      ["c", "b"],
      ["c", "d"],
    ],
  });

  it.each([
    ["a", "d", "a b c d"],
    ["d", "a", "d c b a"],
    ["a", "a", "a"],
    ["a", "island", "island"],
    ["nowhere", "d", "d"],
  ])("goes from %s to %s by the shortest way, not the fewest steps", (from, to, route) => {
    // An unreachable goal and an unknown start both give the goal alone.
    expect(idsOf(nav.path(from, to)).join(" ")).toBe(route);
  });

  it("takes the first of two equally near waypoints", () => {
    expect(nav.nearest(1.5, 0)?.id).toBe("b");
  });

  it("names what is missing", () => {
    // Unlike an unknown start, an unknown goal throws. An edge to an unknown node already fails on
    // construction.
    expect(() => nav.path("a", "x")).toThrow("no nav node x");
    expect(() => new CrewNavGraph({ nodes, edges: [["a", "x"]] })).toThrow(
      "nav edge a-x names a missing node",
    );
  });
});

describe("sight lines", () => {
  const walls: Segment[] = [[0, 0, 4, 0]];

  // Touching the wall's end counts as crossing, but starting on the wall or running along it does
  // not.
  it.each<[string, Segment, boolean]>([
    ["through the wall", [1, -1, 2, 1], true],
    ["through its very end", [4, -1, 4, 1], true],
    ["past it", [5, -1, 5, 1], false],
    ["from the wall into the room", [1, 0, 1, 2], false],
    ["along it", [-1, 0, 5, 0], false],
  ])("a line %s", (_, line, crosses) => {
    expect(segmentCrossesWalls(...line, walls)).toBe(crosses);
  });

  it.each([
    ["level", { x: 0, y: 0, z: -1 }, { t: 3, off: 0.5 }],
    ["away", { x: 0, y: 0, z: 1 }, null],
    ["over the head", { x: 0, y: 0.6, z: -0.8 }, null],
    ["straight down", { x: 0, y: -1, z: 0 }, null],
  ])("a ray aimed %s", (_, direction, hit) => {
    // The eye is 1.5 high. The ray over the head climbs 0.6 for every 0.8 forward, so it is 3.75
    // high when it reaches z -3.
    expect(rayPointHit({ x: 0, y: 1.5, z: 0 }, direction, 0.5, -3, 10)).toEqual(hit);
  });
});
