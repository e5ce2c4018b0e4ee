// @vitest-environment happy-dom
import { Box3, Vector3 } from "three";
import { describe, expect, it, vi } from "vitest";
import { CameraModes } from "./CameraModes";
import { type CameraPose, cameraShot, type ShotKind } from "./cameraShot";
import { CUT, Orbit, type OrbitOptions } from "./Orbit";

/**
 * With yaw and pitch at 0 the camera stands at (0, 0, 10), so a turn by some yaw puts x at 10 ·
 * sin(yaw).
 */
const base: CameraPose = { tx: 0, ty: 0, tz: 0, yaw: 0, pitch: 0, dist: 10, fov: 40 };
const focus: CameraPose = { tx: 4, ty: 1, tz: 2, yaw: 1, pitch: 0.4, dist: 3, fov: 20 };

// The columns are shot, progress, seed, aspect and the fields to check. A progress of 1.5 must
// hold the push at its end, exactly on the focus. The upright 9/16 frame needs more distance: the
// push ends at 4 instead of 3.
it.each<[ShotKind, number, number, number, Partial<CameraPose>]>([
  ["establish", 0, 0, 2, { yaw: -0.21, pitch: 0.1, dist: 11.8 }],
  ["establish", 1, 3.7, 2, { yaw: -0.21, pitch: 0, dist: 10 }],
  ["push", 1.5, 0, 2, focus],
  ["push", 1, 0, 9 / 16, { dist: 4 }],
  ["orbit", 1.5, 0, 2, { yaw: 2.1, dist: 3.75 }],
  ["close", 0, 0, 2, { fov: 22 }],
  ["reveal", 1, 0, 9 / 16, { tx: 0, pitch: 0.12, dist: 11.2 }],
])("the shot %s at %d, with seed %d and aspect %d", (kind, progress, seed, aspect, expected) => {
  const pose = cameraShot(kind, progress, base, focus, seed, aspect);
  for (const [key, value] of Object.entries(expected))
    expect(pose[key as keyof CameraPose]).toBeCloseTo(value);
});

describe("the orbit", () => {
  function startOrbit(options?: Partial<OrbitOptions>) {
    const limits = { pitch: [-1, 1], userPitch: [-0.5, 0.5], userZoom: [0.4, 1.5] } as const;
    const orbit = new Orbit({ start: base, near: 0.1, far: 100, ...limits, ...options });
    // Pointer capture is replaced by an empty function, since these made-up events belong to no
    // real pointer.
    const canvas = Object.assign(document.createElement("canvas"), { setPointerCapture: () => {} });
    const onClick = vi.fn();
    const detach = orbit.attach(canvas, onClick);
    // The press happens at clientX 0, so the argument is also the distance dragged in pixels.
    const drag = (clientX: number) => {
      canvas.dispatchEvent(new PointerEvent("pointerdown", { button: 0 }));
      for (const type of ["pointermove", "pointerup"])
        canvas.dispatchEvent(new PointerEvent(type, { clientX }));
    };
    const place = (pose = base) => {
      // The rate CUT lands the shot in a single move even with a dt of 0, so no frames have to be
      // stepped.
      orbit.move({ ...pose, rate: CUT }, 0, 1);
      return orbit.camera.position;
    };
    return { orbit, canvas, onClick, detach, drag, place };
  }

  it("takes a wobble for a click and a longer move for a drag, until it is detached", () => {
    const { onClick, detach, drag, place } = startOrbit();
    drag(4);
    expect([onClick.mock.calls.length, place().x]).toEqual([1, 0]);
    drag(100);
    detach();
    drag(0);
    expect(onClick).toHaveBeenCalledOnce();
    // The 100 px drag turns the yaw by −100 × 0.004 = −0.4. The drag after detaching must neither
    // click nor turn the camera back.
    expect(place().x).toBeCloseTo(10 * Math.sin(-0.4));
  });

  it("keeps the zoom in its range and the camera in its room", () => {
    const { canvas, place } = startOrbit({ bounds: new Box3(new Vector3(-2, 0, 0), new Vector3(2, 5, 99)) });
    canvas.dispatchEvent(new WheelEvent("wheel", { deltaY: 9000 }));
    // The wheel asks for a factor of exp(10.8), which is held to 1.5, so the distance of 10
    // becomes 15.
    expect(place().z).toBeCloseTo(15);
    // At yaw 1 the camera would stand at x = 15 · sin(1), about 12.6, and the box stops it at 2.
    expect(place({ ...base, yaw: 1 }).x).toBe(2);
  });

  it("turns the short way", () => {
    const { orbit } = startOrbit({ start: { ...base, yaw: 3 } });
    orbit.move({ ...base, yaw: -3, rate: 10 }, 0.05, 1);
    // From 3 to −3 the short way is about 0.28 through π, where z reaches −10. The start is at
    // about −9.8999, so standing still or turning the long way through 0 fails.
    expect(orbit.camera.position.z).toBeLessThan(-9.9);
  });
});

it("lets following, touring and walking end one another, and reports each change", () => {
  const reports: string[] = [];
  const modes = new CameraModes<string>({
    view: {
      // Letting go reports a null label, which is skipped to keep the list to real changes.
      onFocusChange: (label) => label && reports.push(label),
      onTourChange: (isOn) => reports.push(`tour ${isOn}`),
      onWalkChange: (isOn) => reports.push(`walk ${isOn}`),
    },
    orbit: { resetOffsets: () => {} },
    nameOf: (name) => name,
  });
  modes.setWalk(true);
  modes.setTour(true);
  modes.setTour(true);
  modes.click(null);
  modes.click("BTC");
  // Starting the tour ends the walk first, and the repeated setTour(true) reports nothing. A click
  // on nothing leaves the tour running; the click on BTC ends it before following, and the label
  // arrives in lower case.
  expect(reports).toEqual(["walk true", "walk false", "tour true", "tour false", "btc"]);
  modes.click("BTC");
  expect(modes.followed).toBeNull();
});
