// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, beforeEach, expect, it, type Mock, vi } from "vitest";
import { DialogLayer } from "../dialogs/DialogLayer";
import { Select } from "../fields/Select";
import { PageFrame } from "../PageFrame";
import { ToastCard } from "../toasts/ToastCard";
import { SpendingButton } from "./SpendingButton";
import { SpendingChip } from "./SpendingChip";
import { bringIntoView, noteLastPress } from "./watchPlace";

/** What tests move. */
let top = 0;
let reportFrame = () => {};
let scroller: HTMLElement;

class FrameObserver {
  readonly #report: () => void;

  constructor(report: () => void) {
    this.#report = report;
  }
  observe() {
    this.#report();
    reportFrame = this.#report;
  }
  disconnect() {
    reportFrame = () => {};
  }
}

beforeEach(() => {
  top = 0;
  vi.useFakeTimers();
  vi.stubGlobal("IntersectionObserver", FrameObserver);
  vi.spyOn(HTMLElement.prototype, "offsetWidth", "get").mockReturnValue(100);
  vi.spyOn(Element.prototype, "getBoundingClientRect").mockImplementation(function (this: Element) {
    return this === scroller ? new DOMRect(0, 0, 100, 300) : new DOMRect(0, top, 100, 30);
  });
});
afterEach(() => {
  cleanup();
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

const wait = (ms: number) => act(() => vi.advanceTimersByTime(ms));

/** Whether a press by pointer gets through. */
function pressFor(onClick: Mock): boolean {
  onClick.mockClear();
  fireEvent.click(screen.getByRole("button"), { detail: 1, clientX: 50, clientY: top + 15 });
  return onClick.mock.calls.length === 1;
}

function open() {
  scroller = document.createElement("div");
  scroller.style.overflow = "auto";
  const onClick = vi.fn();
  const show = (label: string, amountUsd: number) => (
    <SpendingButton amountUsd={amountUsd} onClick={onClick}>
      {label}
    </SpendingButton>
  );
  const { rerender } = render(show("Sell 20", 13), { container: document.body.appendChild(scroller) });
  return {
    say: (label: string, amountUsd: number) => rerender(show(label, amountUsd)),
    wait,
    press: () => pressFor(onClick),
  };
}

it.each<[string, (button: ReturnType<typeof open>) => void]>([
  [
    "moved",
    () => {
      top = 31;
      act(reportFrame);
    },
  ],
  [
    "moved, before a frame shows it",
    ({ press }) => {
      top = 31;
      press();
    },
  ],
  ["got another label", ({ say }) => say("Sell 50", 13)],
  ["got another amount", ({ say }) => say("Sell 20", 15)],
  ["lain below a dialog", () => render(<DialogLayer />).unmount()],
  [
    "lain below a list in which the option that was chosen already has been pressed",
    () => {
      render(<Select options={[{ id: "all", label: "All" }]} value="all" onChange={() => {}} />);
      fireEvent.click(screen.getByRole("combobox"));
    },
  ],
  [
    "lain below a notice",
    () =>
      render(
        <ToastCard toast={{ id: 1, kind: "info", message: "Saved", ttl: 0 }} close={() => {}} />,
      ).unmount(),
  ],
  ["been hidden with its window", () => fireEvent(document, new Event("visibilitychange"))],
])("can't be pressed for a second after it has appeared or %s", (_change, change) => {
  const button = open();
  const expectToSettle = () => {
    for (const passedMs of [0, 900]) {
      button.wait(passedMs);
      expect(button.press()).toBe(false);
    }
    button.wait(100);
    expect(button.press()).toBe(true);
  };
  expectToSettle();
  change(button);
  expectToSettle();
});

it("isn't pressed by a pointer that was already down when it appeared, however long that is held", () => {
  const { wait, press } = open();
  const button = screen.getByRole("button");
  const matches = button.matches.bind(button);
  let isHeld = true;
  vi.spyOn(button, "matches").mockImplementation((selector) =>
    selector === ":active" ? isHeld : matches(selector),
  );
  wait(5000);
  expect(press()).toBe(false);
  isHeld = false;
  wait(100);
  expect(press()).toBe(true);
});

it.each(["pointerdown", "keydown"])(
  "isn't pressed by a %s from before that a hanging window gets late",
  (type) => {
    const { wait, press } = open();
    wait(900);
    const late = new Event(type, { bubbles: true });
    wait(100);
    fireEvent(screen.getByRole("button"), late);
    expect(press()).toBe(false);
    // On a device whose events always look that old.
    wait(2000);
    fireEvent(screen.getByRole("button"), late);
    expect(press()).toBe(true);
  },
);

it("isn't pressed by the pointer that has just brought the window to the front", () => {
  const { wait, press } = open();
  wait(5000);
  fireEvent.focus(window);
  for (const [pauseMs, isPressed] of [
    [50, false],
    [1000, true],
  ] as const) {
    wait(pauseMs);
    fireEvent.pointerDown(screen.getByRole("button"));
    expect(press()).toBe(isPressed);
  }
});

it("stays ready while the market drifts, until that adds up to more than a tenth", () => {
  const { say, wait, press } = open();
  wait(1000);
  for (const amountUsd of [13.5, 14, 14.3, 12]) {
    say("Sell 20", amountUsd);
    expect(press()).toBe(true);
  }
  say("Sell 20", 14.4);
  expect(press()).toBe(false);
});

it("stays ready while the user scrolls, but not when something else does", () => {
  const { wait, press } = open();
  const button = screen.getByRole("button");
  const scrollTo = (position: number) => {
    scroller.scrollTop = position;
    top = -position;
  };
  wait(1000);
  scrollTo(60);
  act(reportFrame);
  expect(press()).toBe(true);

  // The list has grown shorter, so the browser scrolls back to its end.
  scrollTo(20);
  expect(press()).toBe(false);
  wait(1000);
  expect(press()).toBe(true);

  button.scrollIntoView = () => scrollTo(80);
  act(() => bringIntoView(button));
  expect(press()).toBe(false);
});

it("is there at once for the keyboard, which presses it wherever it has moved to", () => {
  const { wait } = open();
  const button = screen.getByRole("button");
  const isHeldBack = () => button.getAttribute("aria-disabled") === "true";
  act(() => button.focus());
  expect(isHeldBack()).toBe(true);
  act(() => button.blur());
  wait(1000);
  top = 31;
  act(reportFrame);
  expect(isHeldBack()).toBe(true);
  act(() => button.focus());
  expect(isHeldBack()).toBe(false);
});

it("has the keyboard, too, wait for its first second when the application has scrolled to it", () => {
  const { wait } = open();
  const button = screen.getByRole("button");
  button.scrollIntoView = () => {
    top = 31;
  };
  act(() => bringIntoView(button));
  act(() => button.focus());
  expect(button.getAttribute("aria-disabled")).toBe("true");
  wait(1000);
  expect(button.getAttribute("aria-disabled")).toBeNull();
});

it("waits for a second after a move with a window that grows, which no frame reports, and is ready then", () => {
  const { wait, press } = open();
  wait(1500);
  top = 31;
  wait(500);
  expect(press()).toBe(false);
  wait(5000);
  top = 62;
  fireEvent(window, new Event("resize"));
  expect(screen.getByRole("button").getAttribute("aria-disabled")).toBe("true");
  wait(1000);
  expect(press()).toBe(true);
});

it("has a chip that its page opens with wait only to be lit again, and a later one to be lit at all", () => {
  const onClick = vi.fn();
  const show = (isLit: boolean, key = "first") => (
    <PageFrame>
      <SpendingChip key={key} aria-pressed={isLit} onClick={onClick} />
    </PageFrame>
  );
  const { rerender } = render(show(false));
  expect(pressFor(onClick)).toBe(true);
  rerender(show(true));
  top = 31;
  expect(pressFor(onClick)).toBe(true);

  for (const unlit of [show(false), show(false, "later")]) {
    rerender(unlit);
    expect(pressFor(onClick)).toBe(false);
    wait(1000);
    expect(pressFor(onClick)).toBe(true);
  }
});

it("has a chip that its page opens with refuse a press that was made before anybody saw that page", () => {
  const onClick = vi.fn();
  const early = new Event("pointerdown", { bubbles: true });
  for (const [pressAt, isPressed] of [
    [() => early, false],
    [() => new Event("pointerdown", { bubbles: true }), true],
  ] as const) {
    wait(100);
    const { unmount } = render(
      <PageFrame>
        <SpendingChip onClick={onClick} />
      </PageFrame>,
    );
    wait(50);
    fireEvent(screen.getByRole("button"), pressAt());
    expect(pressFor(onClick)).toBe(isPressed);
    unmount();
  }
});

it("has a chip that its page opens with wait where the pointer has just pressed the link to that page", () => {
  noteLastPress();
  const onClick = vi.fn();
  for (const [clientY, isPressed] of [
    [15, false],
    [200, true],
  ] as const) {
    fireEvent.pointerDown(document.body, { clientX: 50, clientY });
    const { unmount } = render(
      <PageFrame>
        <SpendingChip aria-pressed={false} onClick={onClick} />
      </PageFrame>,
    );
    expect(pressFor(onClick)).toBe(isPressed);
    unmount();
  }
});
