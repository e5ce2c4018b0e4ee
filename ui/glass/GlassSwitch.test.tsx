// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import { useState } from "react";
import { afterEach, beforeEach, describe, expect, it, vi } from "vitest";
import { GlassSwitch, type GlassSwitchProps } from "./GlassSwitch";
import { measureSwitch } from "./switch/measureSwitch";

beforeEach(() => {
  vi.useFakeTimers();
  // The pointers here exist only as events, so capturing one does nothing.
  HTMLElement.prototype.setPointerCapture = () => {};
});
afterEach(() => {
  // Unmounts before the real timers return, so that whatever an unmount clears is still a fake
  // timer.
  cleanup();
  vi.useRealTimers();
});

/**
 * Shared by the tests; `renderSwitch` empties its record of calls each time.
 */
const onCheckedChange = vi.fn();

/** In px from the edge of the lens's canvas: its margin, the thumb's inset and half the thumb. */
const LENS_CENTRE_WHEN_OFF = 25 + 3 + 22;

/**
 * Plays the parent of a controlled switch: it records each report and feeds it back as `checked`.
 * Its own props come after the spread, so a test can't replace them by accident.
 */
function Owner({ checked: initial = false, ...props }: GlassSwitchProps) {
  const [checked, setChecked] = useState(initial);
  const change = (isOn: boolean) => {
    onCheckedChange(isOn);
    setChecked(isOn);
  };
  return <GlassSwitch {...props} checked={checked} onCheckedChange={change} ariaLabel="Trade" />;
}

/** A user at a switch whose thumb travels 24 px. */
function renderSwitch(props: GlassSwitchProps = {}) {
  onCheckedChange.mockClear();
  const { container } = render(<Owner {...props} />);
  const control = screen.getByRole("switch");
  const rest = (ms: number) => act(() => vi.advanceTimersByTime(ms));
  // Gives whatever mounting started a second to settle before the first gesture.
  rest(1000);
  return {
    rest,
    press: (x = 0, pointerId = 1) => fireEvent.pointerDown(control, { pointerId, clientX: x }),
    moveTo: (x: number, pointerId = 1) => fireEvent.pointerMove(control, { pointerId, clientX: x }),
    /** Browsers send a click after every release. */
    release: (pointerId = 1) => {
      fireEvent.pointerUp(control, { pointerId });
      fireEvent.click(control);
    },
    /** Of the 24 px between the ends. */
    readThumbX: () => {
      const lens = container.querySelector<HTMLElement>(".glass-lens");
      const left = Number.parseFloat(lens?.style.getPropertyValue("--lens-x") ?? "");
      const width = Number.parseFloat(lens?.style.getPropertyValue("--lens-width") ?? "");
      // Reads the centre and not the left edge, because the lens also changes its width while
      // held. A centre at 50 px gives 0, and one at 74 px gives 24.
      return left + width / 2 - LENS_CENTRE_WHEN_OFF;
    },
    /** The lens grows and clears while it is held. */
    isGrowing: () => {
      const copy = container.querySelector<HTMLElement>(".glass-lens-clip .glass-switch-track");
      return copy?.style.transform !== "scale(0.85, 0.525)";
    },
    control,
  };
}

describe("GlassSwitch", () => {
  // The columns are the gesture, the state at the start, the pointer's path from 0, how long it is
  // held before release, and the reported values. A drag counts from where it is recognised, here
  // at 3 px: going on to 15 moves the thumb 12 px, exactly half of its 24, and reports nothing,
  // while 16 moves it 13 and switches. A tremble of 2 px is still a tap.
  it.each([
    ["a tap", false, [], 0, [true]],
    ["a tap of a switch that is on", true, [], 0, [false]],
    ["a tap with a trembling hand", false, [2], 0, [true]],
    ["a press that is held", false, [], 400, [true]],
    ["a drag past the middle", false, [3, 16], 0, [true]],
    ["a drag to exactly the middle", false, [3, 15], 0, []],
    ["a drag that comes back", false, [3, 20, 3], 0, []],
    ["a drag back from on", true, [-3, -20], 0, [false]],
  ])("reports %s", (_gesture, checked, path, heldMs, expected) => {
    const user = renderSwitch({ checked });
    user.press();
    for (const x of path) user.moveTo(x);
    user.rest(heldMs);
    user.release();
    // The release is followed by a click, so a single entry also proves that one gesture isn't
    // counted twice.
    expect(onCheckedChange.mock.calls.flat()).toEqual(expected);
    user.rest(2000);
    // The thumb must come to rest at the last reported state or, without a report, where it began.
    expect(user.readThumbX()).toBe((expected.at(-1) ?? checked) ? 24 : 0);
  });

  // The second path has already passed the middle, so where the pointer is let go outweighs how
  // far the thumb was dragged.
  it.each([
    ["straight", []],
    ["aslant", [3, 40]],
  ])("is left as it was by whoever leaves it %s before letting go", (_way, path) => {
    const user = renderSwitch();
    user.press();
    for (const x of path) user.moveTo(x);
    fireEvent.pointerUp(user.control, { pointerId: 1, clientY: 120 });
    fireEvent.click(user.control);
    expect(onCheckedChange).not.toHaveBeenCalled();
    user.rest(2000);
    expect(user.readThumbX()).toBe(0);
  });

  it("shows its lens for a moment after a tap, and as long as it is held", () => {
    const user = renderSwitch();
    user.press();
    // The lens still looks at rest after 160 ms and has begun to grow by 200 ms, so the delay ends
    // between the two.
    user.rest(160);
    expect(user.isGrowing()).toBe(false);
    user.rest(40);
    expect(user.isGrowing()).toBe(true);
    user.rest(5000);
    expect(user.isGrowing()).toBe(true);
    user.release();
    user.rest(600);
    expect(user.isGrowing()).toBe(false);

    // A tap too short for that delay must show the lens all the same.
    user.press();
    user.release();
    user.rest(280);
    expect(user.isGrowing()).toBe(true);
    user.rest(3000);
    expect(user.isGrowing()).toBe(false);
    // An animation that went on asking for frames would leave a timer here.
    expect(vi.getTimerCount()).toBe(0);
  });

  // The overshoot ends at 0.15 of the 74 px width, which is 11.1 px. At 10 px of pointer per px of
  // overshoot that takes about 111 px, so 1000 is far beyond it.
  it.each([
    [1000, 24 + 11.1],
    [-1000, -11.1],
  ])("gives at its ends, but never further than its rubber: dragged to %d px", async (pointerX, thumbX) => {
    const user = renderSwitch();
    user.press();
    user.moveTo(3);
    user.moveTo(pointerX);
    // Yields without advancing the clock, so the position is read while the pointer still holds
    // the thumb.
    await Promise.resolve();
    expect(user.readThumbX()).toBeCloseTo(thumbX, 5);
  });

  it("ignores a second finger, and a gesture that is taken away", () => {
    const user = renderSwitch();
    user.press(0, 1);
    user.press(0, 2);
    // Sends the second finger's click as well, which must not pass for a click of its own.
    user.release(2);
    expect(onCheckedChange).not.toHaveBeenCalled();
    fireEvent.pointerCancel(user.control, { pointerId: 1 });
    user.rest(100);
    expect(onCheckedChange).not.toHaveBeenCalled();
    // A cancelled gesture must leave nothing behind that would swallow the next tap.
    user.press();
    user.release();
    expect(onCheckedChange).toHaveBeenCalledTimes(1);
  });

  it("ignores every button but the main one", () => {
    const { control } = renderSwitch();
    for (const button of [1, 2]) {
      fireEvent.pointerDown(control, { pointerId: 1, button });
      fireEvent.pointerUp(control, { pointerId: 1, button });
    }
    expect(onCheckedChange).not.toHaveBeenCalled();
  });

  it("answers keys and clicks beside the thumb", () => {
    const { control } = renderSwitch();
    // No pointerdown came before this click, so it has to toggle by itself. Enter then toggles
    // back, and its repeat adds nothing.
    fireEvent.click(control);
    fireEvent.keyDown(control, { key: "Enter" });
    fireEvent.keyDown(control, { key: "Enter", repeat: true });
    expect(onCheckedChange.mock.calls.flat()).toEqual([true, false]);
  });

  it("stays as it is while disabled", () => {
    const user = renderSwitch({ disabled: true });
    user.press();
    user.release();
    fireEvent.click(user.control);
    expect(onCheckedChange).not.toHaveBeenCalled();
  });

  // In both rows the thumb's inset is half the height left over, 3 px, and the travel is what
  // remains of the width: 74 - 44 - 6 = 24 and 44 - 26 - 6 = 12.
  it.each([
    [74, 28, { thumbWidth: 44, thumbHeight: 22, travel: 24, refractedHeight: 21, margin: 25 }],
    [44, 24, { thumbWidth: 26, thumbHeight: 18, travel: 12, refractedHeight: 18, margin: 16 }],
  ])("measures a switch of %d × %d px", (width, height, expected) => {
    const geometry = measureSwitch({ width, height, rubberOvershoot: 0.15, rubberDampening: 10 });
    expect(geometry).toMatchObject(expected);
  });
});
