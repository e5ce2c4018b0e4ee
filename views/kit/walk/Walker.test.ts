// @vitest-environment happy-dom
import { fireEvent } from "@testing-library/dom";
import { PerspectiveCamera, Vector3 } from "three";
import { afterEach, beforeEach, describe, expect, it, vi } from "vitest";
import { inView } from "./inView";
import { Walker } from "./Walker";

/**
 * Without walls or props nothing stands in the way, and the camera tests below count on this start
 * and eye height.
 */
const SPACE = { wallT: 0.2, walls: [], props: [], start: { x: 1, z: 2, yaw: 0 }, eye: 1.6, speed: 2.5 };

let walker: Walker;
let canvas: HTMLElement;
let detach: () => void;

beforeEach(() => {
  document.body.innerHTML = '<canvas></canvas><input /><div aria-modal="true"><button></button></div>';
  canvas = find("canvas");
  // An async function runs its body at once, so the lock is already held when the call returns and
  // tests needn't await it.
  canvas.requestPointerLock = async () => lockPointer(canvas);
  document.exitPointerLock = () => lockPointer(null);
  // The property sits on the shared document, so a lock left by the test before must be cleared
  // before the walker attaches.
  lockPointer(null);
  walker = new Walker(SPACE);
  detach = walker.attach(canvas);
});
afterEach(() => detach());

const find = (selector: string) => document.querySelector(selector) as HTMLElement;
/** Whether the key was kept from the browser. */
const press = (code: string, more = {}, target = document.body) =>
  !fireEvent.keyDown(target, { code, ...more });
/**
 * The coordinates are assigned onto a plain Event. Dragging is measured by clientX, looking with a
 * locked pointer by movementX, so tests give them different values to tell which was used.
 */
const movePointer = (clientX: number, movementX: number, movementY = 0) =>
  fireEvent(canvas, Object.assign(new Event("pointermove"), { clientX, clientY: 0, movementX, movementY }));

function lockPointer(element: HTMLElement | null): void {
  // Configurable, or the second call would throw on redefining the property. The event must
  // follow, since setting the property notifies nobody.
  Object.defineProperty(document, "pointerLockElement", { value: element, configurable: true });
  document.dispatchEvent(new Event("pointerlockchange"));
}

describe("keys", () => {
  it("go to the view first, and are left alone in a field or beside Ctrl", () => {
    // The view takes KeyS, so it is kept from the browser yet never becomes a movement key. KeyX
    // means nothing to either and stays with the browser.
    walker.onKey = (code) => code === "KeyS";
    const used = [press("KeyW"), press("KeyS"), press("KeyX")];
    const ignored = [press("KeyA", { ctrlKey: true }), press("KeyD", {}, find("input"))];
    expect([used, ignored, [...walker.keys]]).toEqual([[true, true, false], [false, false], ["forward"]]);
  });

  it("that move are kept from the window's shortcuts, unlike an Esc that the view consumes", () => {
    const codes: string[] = [];
    const listener = ({ code }: KeyboardEvent) => codes.push(code);
    window.addEventListener("keydown", listener);
    walker.onKey = () => true;
    for (const code of ["KeyD", "Escape"]) press(code);
    window.removeEventListener("keydown", listener);
    expect(codes).toEqual(["Escape"]);
  });

  it("no longer go to the button that started the walk", () => {
    const button = document.body.appendChild(document.createElement("button"));
    button.focus();
    // Attaches and detaches at once: attaching alone has to take the focus off the button, or
    // Space would press it again.
    walker.attach(canvas)();
    expect(document.activeElement).toBe(document.body);
  });

  it("jump once for a held Space", () => {
    press("Space", { repeat: true });
    expect(walker.airborne).toBe(false);
    press("Space");
    expect(walker.airborne).toBe(true);
  });

  it("count as released beside Ctrl and in a field", () => {
    for (const code of ["KeyW", "KeyA"]) press(code);
    // Keydown is ignored under these conditions but keyup must not be, or a key pressed before
    // them would stay held and the walker would go on moving.
    fireEvent.keyUp(document.body, { code: "KeyW", ctrlKey: true });
    fireEvent.keyUp(find("input"), { code: "KeyA" });
    expect(walker.keys.size).toBe(0);
  });
});

describe("the mouse", () => {
  it("looks about once a click has locked it, and then presses the use button", () => {
    walker.onUse = vi.fn();
    fireEvent.pointerDown(canvas);
    fireEvent.pointerUp(window);
    // 100 pixels at 0.0022 radians each turn the yaw to -0.22, while the huge upward move stops at
    // the pitch limit of 1.2.
    movePointer(0, 100, -9999);
    expect(walker).toMatchObject({ yaw: expect.closeTo(-0.22), pitch: 1.2 });
    expect(walker.onUse).not.toHaveBeenCalled();
    fireEvent.pointerDown(canvas);
    fireEvent.pointerUp(window);
    expect(vi.mocked(walker.onUse).mock.calls).toEqual([[true], [false]]);
  });

  it("looks about by dragging when the lock is refused", () => {
    canvas.requestPointerLock = () => Promise.reject(new Error("refused"));
    // Dragging from 20 to 120 is 100 pixels at 0.0035 radians each, hence -0.35. The move to 500
    // comes after the release and must add nothing.
    fireEvent.pointerDown(canvas, { clientX: 20 });
    movePointer(120, 1);
    fireEvent.pointerUp(window);
    movePointer(500, 1);
    expect(walker.yaw).toBeCloseTo(-0.35);
  });

  it("zooms within bounds, and is the view's while frozen", () => {
    // Gives the field of view only if the wheel event was kept from the browser, else false, so
    // the expected numbers check both.
    const zoom = (deltaY: number) => !fireEvent.wheel(canvas, { deltaY }) && walker.fov;
    expect([zoom(9999), zoom(-9999)]).toEqual([85, 35]);

    const hook = vi.fn();
    // One hook serves all three callbacks, so its calls also show their order. The wheel arrives
    // as a step of 1 or -1, and a delta of 0 causes no call. The fov of 35 is left from the zoom
    // above.
    Object.assign(walker, { frozen: true, onClick: hook, onPointer: hook, onWheel: hook });
    fireEvent.pointerDown(canvas, { clientX: 3, clientY: 4 });
    movePointer(50, 50);
    for (const deltaY of [-100, 0, 100]) zoom(deltaY);
    expect(hook.mock.calls).toEqual([[3, 4], [50, 0], [1], [-1]]);
    expect(walker).toMatchObject({ yaw: 0, fov: 35, locked: false });
  });

  it("gives back a lock that is granted after the walk has ended", async () => {
    // Grants the lock in a later microtask, after the detach below. The timeout then lets all
    // pending microtasks finish before the check.
    canvas.requestPointerLock = () => Promise.resolve().then(() => lockPointer(canvas));
    fireEvent.pointerDown(canvas);
    detach();
    await new Promise((resolve) => setTimeout(resolve));
    expect(document.pointerLockElement).toBeNull();
  });
});

it.each<[string, () => void, { keepsLock: boolean; listens: boolean }]>([
  ["the window loses the focus", () => fireEvent.blur(window), { keepsLock: true, listens: true }],
  ["a dialog opens", () => fireEvent.focusIn(find("button")), { keepsLock: false, listens: true }],
  ["it is detached", () => detach(), { keepsLock: false, listens: false }],
])("lets go of keys and button when %s", (_, interrupt, expected) => {
  walker.onUse = vi.fn();
  // The lock must be held first, or the press would only request it and useDown would stay false.
  walker.relock();
  fireEvent.pointerDown(canvas);
  press("ShiftLeft", { key: "Shift" });
  press("KeyW");
  expect(walker).toMatchObject({ run: true, useDown: true });
  interrupt();
  expect([walker.keys.size, walker.run]).toEqual([0, false]);
  expect(walker.onUse).toHaveBeenLastCalledWith(false);
  // This press comes last because a walker that still listens takes the key as held again, which
  // would spoil the check for an empty set above.
  expect({ keepsLock: document.pointerLockElement === canvas, listens: press("KeyW") }).toEqual(expected);
});

describe("the camera", () => {
  it("stands at the eye and looks where the walker does, with a level horizon", () => {
    const camera = new PerspectiveCamera();
    // A yaw of -π/2 faces along +x. Pitch and kick add up to 0.6 radians, and the eye height of
    // 1.6 plus the hop of 0.6 gives 2.2.
    Object.assign(walker, { yaw: -Math.PI / 2, pitch: 0.5, kick: 0.1, hop: 0.6 }).apply(camera);
    // Columns 0, 2 and 3 of a world matrix are the right axis, the backward axis and the position.
    // A right axis without a y part is what makes the horizon level.
    const column = (index: number) => [...new Vector3().setFromMatrixColumn(camera.matrixWorld, index)];
    const [right, backward, position] = [
      [0, 0, 1],
      [-Math.cos(0.6), -Math.sin(0.6), 0],
      [1, 2.2, 2],
    ].map((vector) => vector.map((value) => expect.closeTo(value)));
    expect([column(0), column(2), column(3)]).toEqual([right, backward, position]);
  });

  it.each([
    [0.2, false],
    [1, true],
    [-1, false],
    [14.1, false],
  ])("has a point %f m ahead in a view of 14 m: %s", (ahead, expected) => {
    const camera = new PerspectiveCamera();
    // The walker stands at x 1, z 2 and faces +x, so the point is also half a metre to the side:
    // about 68 degrees off the axis at 0.2 m ahead, but 27 at 1 m.
    Object.assign(walker, { yaw: -Math.PI / 2 }).apply(camera);
    expect(inView(camera, { x: 1 + ahead, y: 1.6, z: 2.5 }, 14)).toBe(expected);
  });
});

it("ends a use that a key began when the window loses the focus, since its release goes elsewhere", () => {
  walker.onUse = vi.fn();
  // No pointer is locked or pressed here, so the blur has to end a use that the key alone holds.
  press("KeyF");
  fireEvent.blur(window);
  expect(walker.onUse).toHaveBeenLastCalledWith(false);
});
