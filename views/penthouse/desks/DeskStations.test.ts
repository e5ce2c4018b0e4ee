/*
 * Checks `DeskStations` against a real book: where desks and lights go, when a station is replaced
 * and what that releases, and how calls turn into litter. No renderer is needed, as the tests read
 * positions, counts and dispose events straight from the scene objects.
 */
import { type BufferGeometry, PointLight, Vector3 } from "three";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { resourcesOf } from "../../kit/stage/resourcesOf";
import { makeAgent, makeBook, makeCall, makeConfig, measuringCanvas, NOW } from "../testing/fixtures";
import type { DeskStation } from "./DeskStation";
import { DeskStations } from "./DeskStations";

// Building a station creates the monitors' canvases, so a `document` must be in place first.
beforeEach(() =>
  vi.stubGlobal("document", { createElement: () => ({ getContext: () => measuringCanvas().context }) }),
);
afterEach(() => vi.unstubAllGlobals());

function furnish(agentCount: number) {
  const book = makeBook(agentCount);
  const stations = new DeskStations(book);
  stations.sync();
  return { book, stations };
}

// Each row is centred on x -0.9. A seventh desk splits the row into four and three, and stays
// without a light.
test.each([
  [1, ["-0.9 -3.9"], 1],
  [6, ["-9.4", "-6.0", "-2.6", "0.8", "4.2", "7.6"].map((x) => `${x} -3.9`), 6],
  [7, ["-6.0 -5.2", "-2.6 -5.2", "0.8 -5.2", "4.2 -5.2", "-4.3 -1.4", "-0.9 -1.4", "2.5 -1.4"], 6],
])("%i desks stand at %j, and %i have a light", (count, places, lit) => {
  const { stations } = furnish(count);
  const lights = stations.group.children.filter((child) => child instanceof PointLight);
  expect(stations.list.map(({ x, z }) => `${x.toFixed(1)} ${z}`)).toEqual(places);
  expect([lights.length, lights.filter(({ intensity }) => intensity > 0).length]).toEqual([6, lit]);
});

test("a station is built anew only for another color, and takes along nothing that the others use", () => {
  const { book, stations } = furnish(2);
  const [first, second] = stations.list as [DeskStation, DeskStation];
  book.sync(makeConfig([makeAgent("a0", { name: "Renamed" }), makeAgent("a1")]));
  expect(stations.sync()).toBe(false);

  // Gathered before the color changes, while the old station is still whole.
  const resources = [...resourcesOf(first.group)];
  const released = new Set<unknown>();
  for (const resource of resources)
    (resource as BufferGeometry).addEventListener("dispose", () => released.add(resource));
  book.sync(makeConfig([makeAgent("a0", { color: "#ff0000" }), makeAgent("a1")]));
  stations.sync();
  // -1 marks a station built anew, 1 the second one kept as it was.
  expect(stations.list.map((station) => [first, second].indexOf(station))).toEqual([-1, 1]);
  expect(first.group.parent).toBeNull();
  const inUse = resourcesOf(stations.group);
  // Each resource must be either released or still in use; both or neither is a failure.
  expect(resources.filter((resource) => released.has(resource) === inUse.has(resource))).toHaveLength(0);
});

test.each([
  [19, 0, 0, 0],
  [17, 3, 1, 3],
  [120, 12, 5, 8],
])("%i calls and %i refusals leave %i cans and %i butts", (ok, refused, cans, butts) => {
  const { book, stations } = furnish(1);
  for (let call = 0; call < ok + refused; call++)
    book.call(makeCall({ outcome: call < ok ? "ok" : "refused" }));
  // Counts change only in `update`, not at the call itself.
  stations.update(0.05, 0, NOW, new Vector3());
  const [station] = stations.list;
  expect([station?.emptyCans[0]?.count, station?.butts.count]).toEqual([cans, butts]);
});
