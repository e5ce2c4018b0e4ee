// @vitest-environment happy-dom
import { afterEach, expect, it, vi } from "vitest";
import { FrameLoop } from "./FrameLoop";

afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

/** Returns the way to show a frame after so many milliseconds. */
function holdFrames() {
  const waiting = new Map<number, () => void>();
  let [nowMs, lastId] = [0, 0];
  vi.spyOn(performance, "now").mockImplementation(() => nowMs);
  // `set` returns the map, which is truthy, so the expression yields the new id. Ids start at 1,
  // as in a browser.
  vi.stubGlobal("requestAnimationFrame", (callback: () => void) => waiting.set(++lastId, callback) && lastId);
  vi.stubGlobal("cancelAnimationFrame", (id: number) => waiting.delete(id));
  return (afterMs: number) => {
    nowMs += afterMs;
    // Loops over a copy, because each callback requests the next frame, which must wait for the
    // next call. `delete` is false for a request cancelled in the meantime, and its callback is
    // skipped.
    for (const [id, callback] of [...waiting]) if (waiting.delete(id)) callback();
  };
}

it("caps its steps, tells the true frame rate, and runs once however often it is started", () => {
  const showFrame = holdFrames();
  const steps: number[] = [];
  const loop = new FrameLoop(
    "test",
    (dt) => steps.push(dt),
    () => true,
  );
  loop.start();
  loop.start();
  // The second start must not add a loop, or there would be more steps. The rate uses uncapped
  // time: 0.02 + 0.24 + 0.24 = 0.5 s, and 3 frames in 0.5 s are 6 fps.
  for (const ms of [20, 240, 240]) showFrame(ms);
  loop.stop();
  showFrame(20);
  expect(steps).toEqual([0.02, 0.05, 0.05]);
  expect(loop.fps).toBe(6);
});

it("takes no step, and counts no frame, while the last one is being rendered", () => {
  const showFrame = holdFrames();
  const step = vi.fn();
  const finishFrame = vi.fn(() => true).mockReturnValueOnce(false);
  const loop = new FrameLoop("test", step, finishFrame);
  loop.start();
  // The refused frame at 480 ms leaves the loop's last time at 0. The one at 500 ms therefore
  // measures 0.5 s: a single step capped to 0.05, and 1 / 0.5 = 2 fps.
  for (const ms of [480, 20]) showFrame(ms);
  expect(step.mock.calls).toEqual([[0.05]]);
  expect(loop.fps).toBe(2);
});

it("says once that a frame is on screen, as soon as the first has been rendered", () => {
  const showFrame = holdFrames();
  const finishFrame = vi.fn(() => true);
  const loop = new FrameLoop("test", vi.fn(), finishFrame);
  const onFirstFrame = vi.fn();
  loop.onFirstFrame = onFirstFrame;
  loop.start();
  showFrame(16);
  // The first step has run by now, but its rendering is reported as unfinished, so the callback
  // has to wait.
  finishFrame.mockReturnValueOnce(false);
  showFrame(2000);
  expect(onFirstFrame).not.toHaveBeenCalled();
  for (const ms of [16, 16]) showFrame(ms);
  expect(onFirstFrame).toHaveBeenCalledOnce();
});

it("reports the first failing frame, and goes on", () => {
  const showFrame = holdFrames();
  const report = vi.spyOn(console, "error").mockImplementation(() => {});
  const step = vi.fn(() => {
    throw new Error("broken");
  });
  new FrameLoop("racetrack", step, () => true).start();
  // The loop requests its next frame before it steps, so a throw doesn't end it.
  for (const ms of [16, 16, 16]) showFrame(ms);
  expect(step).toHaveBeenCalledTimes(3);
  expect(report.mock.calls).toEqual([["[racetrack] frame failed", new Error("broken")]]);
});
