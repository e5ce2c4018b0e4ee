// @vitest-environment happy-dom
import { act, cleanup, fireEvent, screen, within } from "@testing-library/react";
import { afterEach, beforeEach, describe, expect, it, vi } from "vitest";
import { demoteGlassToFrost } from "#ui/glass/glassState";
import { PageFrame } from "#ui/kit/PageFrame";
import { activityBus } from "./activity/activityBus";
import { startApp } from "./testing/startApp";

/**
 * Spelled out here, so the tests read what is really stored under this key.
 */
const LAST_PAGE = "tavrek.wendrel.lastPage";
const storedPage = () => localStorage.getItem(LAST_PAGE);
const shownPage = () => screen.getByRole("heading", { level: 1 }).textContent;
/**
 * Looks inside the navigation only, because a page's heading can have the same text as its button.
 */
const goTo = (page: string) => fireEvent.click(within(screen.getByRole("navigation")).getByText(page));

/**
 * Outside the component, so that a test can repair the page between two renders.
 */
let isPageBroken = true;
function FragilePage() {
  // A string and not an `Error`: the crash notice has to show that as well.
  if (isPageBroken) throw "no lines";
  return <h1>repaired</h1>;
}

function FramedPage() {
  return <PageFrame title="market" />;
}

// What one test stores would otherwise decide which page the next one opens.
beforeEach(() => localStorage.clear());
afterEach(cleanup);

describe("the page that opens", () => {
  // A known page opens again; an unknown one and none at all lead to "agents". The page that
  // opened is then stored in each case.
  it.each([
    ["logs", "logs"],
    ["casino", "agents"],
    [null, "agents"],
  ])("after %s was stored is %s", async (stored, opened) => {
    if (stored) localStorage.setItem(LAST_PAGE, stored);
    await startApp({});
    expect([shownPage(), storedPage()]).toEqual([opened, opened]);
    goTo("market");
    expect([shownPage(), storedPage()]).toEqual(["market", "market"]);
  });
});

it("moves the focus from the navigation to the page that was chosen there", async () => {
  await startApp({ pages: { market: FramedPage } });
  // The second round chooses the page that is already shown. The page doesn't change then, but the
  // focus still has to move.
  for (const _ of ["another page", "the same"]) {
    // `fireEvent.click` moves no focus by itself, so the button gets it first, as with a real
    // click.
    within(screen.getByRole("navigation")).getByRole("button", { name: "market" }).focus();
    goTo("market");
    expect(document.activeElement).toBe(screen.getByRole("main"));
  }
});

it("keeps a crash to its page, and doesn't open that page at the next start", async () => {
  // React reports the caught error on the console, which would clutter the test's output.
  vi.spyOn(console, "error").mockImplementation(() => undefined);
  localStorage.setItem(LAST_PAGE, "logs");
  await startApp({ pages: { logs: FragilePage } });
  expect(screen.getByRole("alert").textContent).toContain("no lines");
  // The crash removes the stored page, so the next start has nothing that leads back to it.
  expect(storedPage()).toBeNull();

  isPageBroken = false;
  fireEvent.click(screen.getByText("Try again"));
  // A successful retry draws the page but doesn't store it. Only choosing it again does, as the
  // last check shows.
  expect([shownPage(), storedPage()]).toEqual(["repaired", null]);
  goTo("market");
  goTo("logs");
  expect([shownPage(), storedPage()]).toEqual(["repaired", "logs"]);
  vi.restoreAllMocks();
});

it("leaves an advanced page at the switch to simple mode only", async () => {
  localStorage.setItem(LAST_PAGE, "logs");
  // Starting in simple mode counts as a switch too, so the stored "logs" gives way to "agents".
  const { changeState } = await startApp({ state: { uiMode: "simple" } });
  expect(shownPage()).toBe("agents");
  // This page belongs to simple mode as well, so the switch below leaves it open.
  goTo("track");
  changeState({ uiMode: "advanced" });
  changeState({ uiMode: "simple" });
  expect(shownPage()).toBe("track");
  changeState({ uiMode: "advanced" });
  goTo("logs");
  expect(shownPage()).toBe("logs");
  changeState({ uiMode: "simple" });
  expect(shownPage()).toBe("agents");
});

it("tells of a stop loss that acts, whichever page is shown", async () => {
  const { host } = await startApp({});
  const stop = {
    kind: "stopLoss",
    title: "Fed cuts",
    conditionId: "fed",
    priceCents: 30,
    triggerCents: 31,
  } as const;
  act(() => host.push("terminal", "onStanding", { ...stop, blocked: true, result: "No buyer." }));
  screen.getByText('Stop loss on "Fed cuts" hit 30¢ — No buyer.');
});

it("passes on what agents do, and stops with the window", async () => {
  // The bus is shared by the whole module, and the sizes checked below count from empty.
  activityBus.clear();
  const { host, unmount } = await startApp({});
  const order = { mode: "live", status: "filled", action: "buy", size: 5, agentName: "Ann" } as const;
  act(() => host.push("mcp", "onOrder", order));
  const [record] = activityBus.recent(1000);
  expect(record?.ev).toMatchObject({ kind: "agent", message: "Ann — BUY 5 (filled)" });
  expect(screen.getByText("AI agent LIVE order filled — Ann — BUY 5 (filled)")).toBeTruthy();
  // A push without an order must neither throw nor add a record.
  act(() => host.push("mcp", "onOrder", null as never));
  expect(activityBus.size).toBe(1);

  act(demoteGlassToFrost);
  expect(screen.getAllByText(/^Glass effects switched to Frost/)).toHaveLength(1);
  // Unmounting ends the subscriptions, so the same order pushed once more leaves the size at 1.
  unmount();
  host.push("mcp", "onOrder", order);
  expect(activityBus.size).toBe(1);
});
