// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import { useState } from "react";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { TourOverlay } from "./TourOverlay";

const onNavigate = vi.fn();
/**
 * Stands for the application's shortcuts: it listens on the window and must hear nothing while the
 * tour is open.
 */
const onShortcut = vi.fn();

/** A window in simple mode: 3 of the 27 targets are there. */
function Shell({ marks }: { marks: string[] }) {
  const [isOpen, setIsOpen] = useState(false);
  return (
    <>
      <button type="button" onClick={() => setIsOpen(true)}>
        Start
      </button>
      {marks.map((mark) => (
        <i key={mark} data-tour={mark} />
      ))}
      <output>{isOpen ? "open" : "closed"}</output>
      <TourOverlay open={isOpen} onClose={() => setIsOpen(false)} onNavigate={onNavigate} />
    </>
  );
}

/**
 * The start button is focused by hand because `fireEvent.click` doesn't move the focus, and the
 * first test checks that it returns there. `showOnly` renders the same shell with fewer marks, as
 * if targets had left the screen.
 */
function startTour(marks = ["nav-market", "nav-track", "wallet"]) {
  const view = render(<Shell marks={marks} />);
  const start = screen.getByText("Start");
  start.focus();
  fireEvent.click(start);
  return { start, showOnly: (left: string[]) => view.rerender(<Shell marks={left} />) };
}

/**
 * Fires at the element with the focus, as a real key press would. It returns false if a handler
 * prevented the default.
 */
const press = (key: string) => fireEvent.keyDown(document.activeElement ?? document.body, { key });
const click = (name: string) => fireEvent.click(screen.getByRole("button", { name }));
/**
 * Null without a dialog, otherwise title and position in one string, such as "Market 1 / 3".
 */
const shownStep = () =>
  screen.queryByRole("dialog") &&
  `${screen.getByRole("heading").textContent} ${screen.getByText(/^\d+ \/ \d+$/).textContent}`;

beforeEach(() => {
  vi.clearAllMocks();
  // Registered without capture, so the tour's capturing listener on the window runs first and can
  // stop the event before it gets here.
  window.addEventListener("keydown", onShortcut);
});
afterEach(() => {
  window.removeEventListener("keydown", onShortcut);
  cleanup();
});

it("walks through what is on screen and gives the focus back at the end", () => {
  const { start } = startTour();
  expect(shownStep()).toBe("Market 1 / 3");
  // Going back from the first step neither moves nor closes the tour.
  press("ArrowLeft");
  expect(shownStep()).toBe("Market 1 / 3");
  press("ArrowRight");
  // The focus is on the card itself, not on a button, so Enter goes forward here, from 2 to 3.
  press("Enter");
  expect(shownStep()).toBe("Wallet 3 / 3");
  press("ArrowLeft");
  expect(shownStep()).toBe("Track 2 / 3");
  click("Next");
  click("Done");
  expect(shownStep()).toBeNull();
  expect(document.activeElement).toBe(start);
});

it("opens a step's page and goes on", () => {
  startTour();
  // `onNavigate` is a mock and changes no marks, so the next step is still Track, out of 3.
  click("Go there");
  expect(onNavigate).toHaveBeenCalledWith("market");
  expect(shownStep()).toBe("Track 2 / 3");
});

it("keeps the keyboard from the interface below", () => {
  startTour();
  // Escape comes last because it closes the tour, and with it goes the listener that holds the
  // other keys back.
  for (const key of ["g", "ArrowRight", "Escape"]) press(key);
  expect(onShortcut).not.toHaveBeenCalled();
  expect(shownStep()).toBeNull();
});

it("leaves Enter to the button that has the focus", () => {
  startTour();
  act(() => screen.getByText("Skip tour").focus());
  // True means that the default was not prevented, so the browser may still press the focused
  // button. The tour itself must not move on as well.
  expect(press("Enter")).toBe(true);
  expect(shownStep()).toBe("Market 1 / 3");
});

it("goes on when the target of its step disappears, and ends when nothing follows", () => {
  const { showOnly } = startTour();
  // The target of Market is gone, so the tour moves on to Track and counts afresh: 1 / 1 instead
  // of 2 / 3.
  showOnly(["nav-track"]);
  expect(shownStep()).toBe("Track 1 / 1");
  // No step is left in the direction of the last move, so the tour closes itself.
  showOnly([]);
  expect(screen.getByRole("status").textContent).toBe("closed");
});

it("closes at once when there is nothing to point at", () => {
  // With no marks there is no first step: no card appears, and the owner is told to close.
  startTour([]);
  expect(shownStep()).toBeNull();
  expect(screen.getByRole("status").textContent).toBe("closed");
});
