/*
 * Runs the penthouse camera without a renderer, and checks what it shows by projecting points of
 * the room into the picture. `film` sets up real desk places, a camera and mocked callbacks, and
 * the tests then let time pass in fixed steps. They change the station list or the walker
 * directly, and call `followLayout` where the camera has to take note of it.
 */
import { Vector3 } from "three";
import { describe, expect, test, vi } from "vitest";
import type { AgentDesk } from "../rules/agentDesk";
import { deskBounds, placeDesks } from "../rules/deskPlaces";
import { makeBook } from "../testing/fixtures";
import { PenthouseCamera } from "./PenthouseCamera";
import { CAMERA_BOX } from "./shots";

const STEP_S = 0.05;

/**
 * Beyond eleven desks the book has no agent of that number, so the twelfth station takes the
 * `default` entry.
 */
function film(deskCount: number) {
  const book = makeBook(Math.min(deskCount, 11));
  const places = placeDesks(deskCount);
  const stations = {
    list: places.map(({ x, z }, index) => {
      const desk = (book.get(`a${index}`) ?? book.get("default")) as AgentDesk;
      return { x, z, desk, focus: new Vector3(x, 1.18, z - 0.15) };
    }),
    bounds: deskBounds(places),
    // Searches the list at each call, so a station that a test pops is gone for the camera at
    // once. `bounds` stays as first measured.
    get: (id: string | null) => stations.list.find(({ desk }) => desk.id === id),
  };
  const view = { onFocusChange: vi.fn(), onWalkChange: vi.fn() };
  const camera = new PenthouseCamera(view, stations, () => {});
  // The walker begins in a space without desks. This call puts them in its way.
  camera.followLayout();
  const run = (seconds: number) => {
    // 20 updates for each second: `run(10)` makes 200.
    for (let step = 0; step < seconds / STEP_S; step++) camera.update(STEP_S, 16 / 9);
  };
  const isSeen = (x: number, y: number, z: number) => {
    const point = new Vector3(x, y, z).project(camera.active);
    // The depth has to be within −1 and 1 too, which rules out points behind the camera that would
    // otherwise project into the picture.
    return point.toArray().every((coordinate) => Math.abs(coordinate) < 1);
  };
  return { camera, stations, view, run, isSeen };
}

test.each([1, 2, 3, 4, 5, 6, 7, 9, 12])(
  "the overview shows all of %i desks and the video wall, from inside the room",
  (count) => {
    const { camera, stations, run, isSeen } = film(count);
    run(10);
    // Two opposite corners stand for the desk and its chair: far left at 0.64 high, and near right
    // on the floor, 1 beyond the desk's centre.
    const isWhole = ({ x, z }: { x: number; z: number }) =>
      isSeen(x - 1.45, 0.64, z - 0.4) && isSeen(x + 1.45, 0, z + 1);
    expect(stations.list.map(isWhole)).not.toContain(false);
    expect([isSeen(12.94, 1.2, -6.9), isSeen(12.94, 3.86, 2.54)]).toEqual([true, true]);
    expect(CAMERA_BOX.containsPoint(camera.active.position)).toBe(true);
  },
);

test("the tour goes round, cuts to a caller without losing its place, and shows the whole wall", () => {
  const { camera, run, isSeen } = film(3);
  const closeUpAfter = (seconds: number) => {
    run(seconds);
    return camera.closeUpId;
  };
  camera.modes.setTour(true);
  // The overview holds for 9 s, so it is still on at 8.5 and has given way to the first desk at
  // 9.5.
  expect([8.5, 1].map(closeUpAfter)).toEqual([null, "a0"]);
  camera.noteCall("a2");
  // The cut to `a2` leaves the round at `a0`, so `a1` comes next, after 6.5 s, and `a2` gets its
  // own turn after that. The last 11 s run past it and into the wall's turn, which is no close-up.
  expect([0.1, 6, 1, 6.6, 11].map(closeUpAfter)).toEqual(["a2", "a2", "a1", "a2", null]);
  expect([isSeen(12.94, 1.2, -6.9), isSeen(12.94, 3.86, 2.54)]).toEqual([true, true]);
});

test("a followed desk is named, renamed with its agent, and let go when its station goes", () => {
  const { camera, stations, view } = film(2);
  camera.click("a1");
  expect(view.onFocusChange).toHaveBeenLastCalledWith("a1's desk");
  const desk = stations.get("a1")?.desk as AgentDesk;
  desk.who = { ...desk.who, name: "Wren" };
  camera.followName();
  camera.followName();
  // The second `followName` finds the name it has already noted, and reports nothing. A third call
  // here would mean that the label is sent again on each change of the desks.
  expect(view.onFocusChange.mock.calls).toEqual([["a1's desk"], ["wren's desk"]]);
  stations.list.pop();
  camera.followLayout();
  expect(view.onFocusChange).toHaveBeenLastCalledWith(null);
});

describe("on foot", () => {
  function leanIn() {
    const filmed = film(1);
    const { camera, run } = filmed;
    camera.modes.setWalk(true);
    const { walker } = camera.walk;
    // At the elevator no desk is near enough, so E is not used up.
    expect(walker.onKey?.("KeyE", false)).toBe(false);
    Object.assign(walker, { x: -0.9, z: -2 });
    expect(walker.onKey?.("KeyE", false)).toBe(true);
    // Leaning in takes 0.55 s, and the desk counts as the close-up once more than half of that is
    // done.
    run(0.6);
    expect(camera.closeUpId).toBe("a0");
    return filmed;
  }

  test.each([
    ["KeyE", false, true, false],
    ["KeyE", true, true, true],
    ["KeyW", false, false, false],
    ["KeyW", true, true, true],
    ["KeyQ", false, false, true],
  ])(
    "leaning in, %s (repeated: %s) is used up: %s, and leaves it leaning: %s",
    (code, isRepeat, isUsed, isLeaning) => {
      const { walk } = leanIn().camera;
      expect([walk.walker.onKey?.(code, isRepeat), walk.isLeaning]).toEqual([isUsed, isLeaning]);
    },
  );

  test("one stands up when the desk goes", () => {
    const { camera, stations } = leanIn();
    stations.list.pop();
    camera.followLayout();
    expect(camera.walk.isLeaning).toBe(false);
  });

  // Both walk backwards from the starting place. Just x differs: 2.1 leads into the elevator, 0
  // against the wall.
  test.each([
    ["the elevator ends the walk", 2.1, "back", false],
    ["the wall beside it doesn't", 0, "back", true],
  ] as const)("%s", (_, x, move, isWalking) => {
    const { camera, view, run } = film(1);
    camera.modes.setWalk(true);
    Object.assign(camera.walk.walker, { x }).keys.add(move);
    run(3);
    expect(view.onWalkChange).toHaveBeenLastCalledWith(isWalking);
  });

  test("a desk that is put where one stands doesn't shut one in", () => {
    const { camera, run } = film(1);
    camera.modes.setWalk(true);
    // Inside the lone desk's footprint. `followLayout` has to move the walker out behind the chair
    // before it can walk back past z −3.
    Object.assign(camera.walk.walker, { x: 0, z: -3.9 }).keys.add("back");
    camera.followLayout();
    run(1);
    expect(camera.walk.walker.z).toBeGreaterThan(-3);
  });

  test("one stands up behind the desk that one leaned in at, also when it has moved", () => {
    const { camera, stations } = leanIn();
    // Moves the station in place, under the same id, so the walker must follow by id and not by
    // where it stood.
    Object.assign(stations.list[0] as object, { x: -6 });
    camera.followLayout();
    camera.walk.standUp();
    expect(camera.walk.nearStation?.desk.id).toBe("a0");
  });

  test("a desk is in the way", () => {
    const { camera, run } = film(1);
    camera.modes.setWalk(true);
    Object.assign(camera.walk.walker, { x: 0 }).keys.add("forward");
    run(8);
    expect(camera.walk.walker.z).toBeCloseTo(-3.16);
  });
});
