// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { ignoreMisledClicks } from "./ignoreMisledClicks";

const ROW_HEIGHT = 20;
const opened: (string | null)[] = [];
let rows: HTMLButtonElement[] = [];
/**
 * Replaced before each test by the function that takes the guard's window listeners away again.
 */
let endGuard = () => {};

/** Rows lie in their order, from the top of the window. */
function makeRow(name: string): HTMLButtonElement {
  const row = document.createElement("button");
  row.textContent = name;
  row.onclick = () => opened.push(row.textContent);
  // Worked out anew at each call from the row's present index, so reversing the list moves the
  // rows: the one at index 1 spans 20 to 40.
  row.getBoundingClientRect = () => new DOMRect(0, rows.indexOf(row) * ROW_HEIGHT, 100, ROW_HEIGHT);
  return row;
}

const rowAt = (y: number) => rows[Math.floor(y / ROW_HEIGHT)] as HTMLButtonElement;

/** A browser tells of the element under the pointer first, then of the move. */
function point(y: number): void {
  const place = { bubbles: true, clientX: 50, clientY: y };
  rowAt(y).dispatchEvent(new PointerEvent("pointerover", place));
  rowAt(y).dispatchEvent(new PointerEvent("pointermove", place));
}

/**
 * The guard judges at pointerdown and blocks at click, so both are sent. A detail of 0 stands for
 * a click made with a key.
 */
function click(y: number, detail = 1): void {
  rowAt(y).dispatchEvent(new PointerEvent("pointerdown", { bubbles: true }));
  rowAt(y).dispatchEvent(new MouseEvent("click", { bubbles: true, detail }));
}

/** Turns the list round, while the pointer rests or moves within its row. */
function moveList(pointerY: number): void {
  rows.reverse();
  point(pointerY);
}

beforeEach(() => {
  // The guard compares the time stamps of events, so the test has to control the clock that they
  // are read from.
  vi.useFakeTimers({ toFake: ["performance"] });
  rows = ["first", "second"].map(makeRow);
  document.body.replaceChildren(...rows);
  opened.length = 0;
  endGuard = ignoreMisledClicks();
});
afterEach(() => {
  endGuard();
  vi.useRealTimers();
});

// Resting at 5 is the same place; going on to 7 is a move of 2 px, too short to count as a new
// aim.
it.each([
  ["rests", 5],
  ["moves on a little", 7],
])("ignores a click on what slid under a pointer that %s, until it can have been seen", (_, y) => {
  point(5);
  click(5);
  moveList(y);
  click(y);
  expect(opened).toEqual(["first"]);
  // Longer than the 250 ms during which the guard distrusts a slid row.
  vi.advanceTimersByTime(300);
  click(y);
  expect(opened).toEqual(["first", "second"]);
});

it("lets through what the user aims at anew", () => {
  point(5);
  moveList(5);
  // Still the same row, but 10 px further on, which is more than the 4 px allowed.
  point(15);
  click(15);
  expect(opened).toEqual(["second"]);
});

it("lets through where the pointer went by itself, what the user scrolled to, and keys", () => {
  point(5);
  point(25);
  click(25);
  window.dispatchEvent(new Event("scroll"));
  moveList(25);
  click(25);
  vi.advanceTimersByTime(300);
  // No scroll excuses this slide, so only the detail of 0 lets the next click through.
  moveList(25);
  click(25, 0);
  expect(opened).toEqual(["second", "first", "second"]);
});
