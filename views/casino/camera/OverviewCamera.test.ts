// @vitest-environment happy-dom
import { Vector3, type Vector3Like } from "three";
import { describe, expect, it } from "vitest";
import { SceneClock } from "../../kit/SceneClock";
import { OVERVIEW_FAR_POINT, ROOM_BY_ID } from "../plan/rooms";
import { RoomHeat } from "../RoomHeat";
import { OverviewCamera } from "./OverviewCamera";

const STEP_S = 0.05;

/**
 * The test canvas has no layout, so its height, rectangle and pointer capture are supplied by
 * hand. `fit` runs while the clock is still at 0, which puts the camera at its home at once, and
 * `update(0)` then gives it valid matrices for the first projection.
 */
function openOverview(width = 1280, height = 720) {
  const clock = new SceneClock();
  const rooms = new RoomHeat();
  const shell = { following: null as string | null, isTouring: false };
  const view = {
    onFocusChange: (label: string | null) => Object.assign(shell, { following: label }),
    onTourChange: (isTouring: boolean) => Object.assign(shell, { isTouring }),
  };
  const overview = new OverviewCamera({ view, clock, rooms, onWalk() {} });
  const canvas = document.createElement("canvas");
  Object.defineProperty(canvas, "clientHeight", { value: height });
  canvas.getBoundingClientRect = () => new DOMRect(0, 0, width, height);
  canvas.setPointerCapture = () => {};
  overview.attach(canvas);
  overview.fit(width / height);
  overview.update(0);

  // Turns the −1 to 1 range of the projection into pixels with y downwards: the middle of the view
  // is (640, 360) at 1280 × 720.
  const onScreen = (point: Vector3Like) => {
    const { x, y } = new Vector3().copy(point).project(overview.camera);
    return { x: ((1 + x) / 2) * width, y: ((1 - y) / 2) * height };
  };
  // Counts whole frames, so rounding errors in the division can't add or lose one. The clock moves
  // first, as `update` reads it.
  const wait = (seconds: number) => {
    for (let frame = Math.round(seconds / STEP_S); frame > 0; frame--) {
      clock.advance(STEP_S);
      overview.update(STEP_S);
    }
  };
  const send = (type: string, clientX: number, clientY: number) =>
    canvas.dispatchEvent(new PointerEvent(type, { clientX, clientY, button: 0 }));
  // Presses on the spot where the floor point appears right now, so it works wherever the camera
  // has moved to.
  const drag = (x: number, z: number, dx: number, dy: number) => {
    const from = onScreen({ x, y: 0, z });
    send("pointerdown", from.x, from.y);
    send("pointermove", from.x + dx, from.y + dy);
    send("pointerup", from.x + dx, from.y + dy);
  };
  // A real click is seldom quite still, so 2 px of movement must still count as one.
  const click = (x: number, z: number) => drag(x, z, 2, 2);
  const scroll = (deltaY: number) => canvas.dispatchEvent(new WheelEvent("wheel", { deltaY }));
  return { overview, rooms, shell, onScreen, wait, drag, click, scroll };
}

describe("framing", () => {
  // The four corners of a floor 28 m by 20 m.
  const corners = [-14, 14].flatMap((x) => [-10, 10].map((z) => ({ x, y: 0, z })));

  // The tall picture must keep the floor between 30 % and 74 % of its height, and isn't asked to
  // show the far point.
  it.each([
    ["wide", 2400, 720, [...corners, OVERVIEW_FAR_POINT], 0, 1],
    ["square", 800, 800, [...corners, OVERVIEW_FAR_POINT], 0, 1],
    ["tall", 720, 1280, corners, 0.3, 0.74],
  ])("shows the whole hall on a %s output from the first frame", (_, width, height, points, top, bottom) => {
    const { onScreen } = openOverview(width, height);
    for (const { x, y } of points.map(onScreen)) {
      expect(x).toBeGreaterThan(0);
      expect(x).toBeLessThan(width * 1.01);
      expect(y).toBeGreaterThan(top * height);
      expect(y).toBeLessThan(bottom * height);
    }
  });
});

describe("pointer", () => {
  it("follows a clicked room, also through a resize, and lets go on that room or on a corridor", () => {
    const { overview, shell, click, wait } = openOverview();
    click(-9.5, 7);
    expect(shell.following).toBe("slots");
    // A resize sends the camera home only when no room is followed, so the slots must stay the
    // goal.
    overview.fit(1.5);
    wait(4);
    expect(overview.target.distanceTo({ x: -9.5, y: 0.6, z: 7.1 })).toBeLessThan(0.01);
    expect(overview.zoom).toBeCloseTo(2.2);
    overview.fit(16 / 9);
    wait(STEP_S);

    // The second click on blackjack lets it go, and the last one lands on a corridor.
    const labelsAfter = [
      [-3, 0],
      [-3, 0],
      [10, 7],
      [0.5, 3.3],
    ].map(([x = 0, z = 0]) => {
      click(x, z);
      return shell.following;
    });
    expect(labelsAfter).toEqual(["blackjack", null, "vip lounge", null]);
  });

  it("moves the floor with a drag, within limits, and ends the tour", () => {
    // The sway moves the picture all the time. A second overview at the same clock time gives the
    // position without the drag, and the difference must be within 5 px of it.
    const [dragged, untouched] = [openOverview(), openOverview()];
    dragged.overview.modes.setTour(true);
    dragged.drag(0, 0, 100, -60);
    expect(dragged.shell).toEqual({ isTouring: false, following: null });
    const [after, before] = [dragged, untouched].map(({ wait, onScreen }) => {
      wait(3);
      return onScreen({ x: 0, y: 0, z: 0 });
    });
    expect(Number(after?.x) - Number(before?.x)).toBeCloseTo(100, -1);
    expect(Number(after?.y) - Number(before?.y)).toBeCloseTo(-60, -1);

    // Far more than the limits allow: the target stops at the edge of the pan range, and a zoom
    // factor of e^13.5 at 3.8.
    dragged.drag(0, 0, 0, 9000);
    dragged.scroll(-9000);
    dragged.wait(5);
    const { target, zoom } = dragged.overview;
    expect([target.x, target.z, zoom]).toEqual([-20, -18, 3.8].map((value) => expect.closeTo(value)));
  });
});

describe("on its own", () => {
  it("tours between the overview and the room that was last busy", () => {
    const { overview, rooms, shell, wait } = openOverview();
    const followingAfter = (seconds: number) => {
      wait(seconds);
      return shell.following;
    };
    overview.modes.setTour(true);
    // The opening lasts 3.5 s and the room 4.5 s, so the checks at 3.4, 3.6, 7.9 and 8.2 s lie
    // just around both changes.
    expect([3.4, 0.2, 4.3, 0.3].map(followingAfter)).toEqual([null, "high-limit", "high-limit", null]);
    rooms.heat("forge");
    // The weaker heat must not replace the forge as the room last busy. The hall stays for 6 s,
    // until about 14 s, and the checks come at 13.8 and 14.3 s.
    rooms.heat("vault", 0.5);
    expect([5.6, 0.5].map(followingAfter)).toEqual([null, "blackjack"]);
    overview.modes.setTour(false);
    expect(shell.following).toBeNull();
  });

  // A payday holds the view for 4.5 s, checked at 4.4 and 4.6 s. Someone following the forge isn't
  // interrupted.
  it.each([
    [null, "cashier cage", null],
    ["vault", "cashier cage", null],
    ["forge", "blackjack", "blackjack"],
  ] as const)("following %s, a payday shows %s and then %s", (room, during, after) => {
    const { overview, shell, wait } = openOverview();
    overview.modes.follow(room);
    overview.showPayday();
    wait(4.4);
    expect(shell.following).toBe(during);
    wait(0.2);
    expect(shell.following).toBe(after);
  });

  it("gives up a payday's close-up for a user who goes back, picks a room or drags, but not for the tour", () => {
    const followedAfter = (act: (opened: ReturnType<typeof openOverview>) => void) => {
      const opened = openOverview();
      opened.overview.showPayday();
      opened.wait(1);
      act(opened);
      // Only 3 s have passed by then, so a payday that hadn't been given up would still show the
      // cage.
      opened.wait(2);
      return opened.shell.following;
    };
    expect(followedAfter(({ overview }) => overview.modes.resetView())).toBeNull();
    expect(followedAfter(({ click }) => click(10, 7))).toBe("vip lounge");

    const { overview, shell, drag, wait } = openOverview();
    overview.showPayday();
    wait(4);
    drag(9, -5, 200, 0);
    // Runs past the end of the 4.5 s, to show that the view is neither pulled back to the vault
    // nor sent home.
    wait(3);
    const { x } = overview.target;
    expect(x).toBeLessThan(ROOM_BY_ID.vault.cx - 1);
    wait(3);
    expect(overview.target.x).toBeCloseTo(x);

    overview.modes.setTour(true);
    // Leaves half a second of the tour's opening. The tour has to stand still during the payday,
    // or it would change the view before the check.
    wait(3);
    overview.showPayday();
    wait(4.4);
    expect(shell.following).toBe("cashier cage");
  });

  it("cuts to the busy room for a trailer's shot, whatever else happens, and returns afterwards", () => {
    const { overview, rooms, wait } = openOverview();
    const home = overview.target.clone();
    rooms.heat("backtest");
    // The shot keeps the room that was busy at this moment; the payday and the heat in the vault
    // come later and must not move it.
    overview.cine({ kind: "close", dur: 2, seed: 0 });
    overview.showPayday();
    rooms.heat("vault");
    wait(STEP_S);
    // After a single frame the target is exactly on the room, which easing couldn't reach.
    expect(overview.target).toMatchObject({ x: ROOM_BY_ID.backtest.cx, z: ROOM_BY_ID.backtest.cz });
    expect(overview.zoom).toBeGreaterThan(2.2);
    wait(5);
    overview.cine(null);
    wait(4);
    expect(overview.target.distanceTo(home)).toBeLessThan(0.01);
  });
});
