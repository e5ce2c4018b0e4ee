// @vitest-environment happy-dom
import { act, cleanup, fireEvent, screen } from "@testing-library/react";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import type { MarketListing } from "#model/engine/terminalMarkets";
import { useCurrentMarket } from "../currentMarket";
import { startApp } from "../testing/startApp";

/**
 * Stands for the engine's market search in all tests. Each test sets its own answers, and
 * `afterEach` takes them away again.
 */
const search = vi.fn();
const field = () => screen.getByRole("combobox");
const press = (key: string) => fireEvent.keyDown(field(), { key });
const shownPage = () => screen.getByRole("heading", { level: 1 }).textContent;
const rows = () => screen.queryAllByRole("option").map((row) => row.textContent);
const selected = () => screen.getByRole("option", { selected: true }).textContent;

/** Types, and lets the user pause afterwards. */
async function type(query: string, pauseMs = 0) {
  fireEvent.change(field(), { target: { value: query } });
  // Even a pause of 0 runs inside `act`, so that promises already settled reach the screen before
  // the next line.
  await act(() => vi.advanceTimersByTimeAsync(pauseMs));
}

/**
 * Puts the current market's id into the heading, where `shownPage` reads it.
 */
function MarketPage() {
  return <h1>{useCurrentMarket()}</h1>;
}

beforeEach(async () => {
  localStorage.clear();
  // The app starts on real timers. The fake ones come afterwards, so that only the typing pauses
  // are under the tests' control.
  const { host } = await startApp({ pages: { market: MarketPage } });
  host.answers.terminal = { search };
  vi.useFakeTimers();
  // Opens the palette, so each test begins with the search field on screen.
  fireEvent.keyDown(document.body, { key: "/" });
});
afterEach(() => {
  vi.useRealTimers();
  cleanup();
  // Also drops answers queued with the `Once` variants, which could otherwise leak into the next
  // test.
  search.mockReset();
});

it("finds screens by their words and opens the one that the keys have reached", async () => {
  // The failed search must not take the matching screens away.
  search.mockRejectedValue(new Error("no engine"));
  expect(rows()).toHaveLength(7);
  // Trimmed and lowercased to "pa", which is found in "paper" twice and in "pair" once.
  await type(" PA ", 220);
  expect(rows()).toEqual([
    "TrackPositions, orders, fills, paper",
    "RemoteDiscord / Telegram control from your phone",
    "SettingsPreferences, privacy, paper mode",
  ]);
  // The selection stays at 0 on ArrowUp, then goes to 1 and 2. The last ArrowDown is held at 2,
  // the third row.
  for (const key of ["ArrowUp", "ArrowDown", "ArrowDown", "ArrowDown"]) press(key);
  expect(selected()).toMatch(/^Settings/);
  press("Enter");
  expect([shownPage(), screen.queryByRole("combobox")]).toEqual(["settings", null]);
});

it("searches markets once the user pauses, and opens one as the current market", async () => {
  const market = { conditionId: "0x1", title: "Rain?", probability: null } as MarketListing;
  search.mockImplementation(async ({ query }) => ({ rows: query === "rain" ? [market] : [] }));
  await type("x", 500);
  expect(screen.getByText(/^Type to search/)).toBeTruthy();
  // One millisecond short of the pause: the search counts as pending, but nothing has been sent
  // yet.
  await type("rai", 219);
  expect(screen.getByText("Searching…")).toBeTruthy();
  await type("rain", 220);
  // A single call proves that neither "x" nor "rai" reached the engine.
  expect(search.mock.calls).toEqual([[{ query: "rain", limit: 12 }]]);
  expect(rows()).toEqual(["Rain?—"]);
  // Without a pause, the row for "rain" is still listed while "snow" is pending, so Enter must not
  // open it.
  await type("snow");
  press("Enter");
  await type("rain", 220);
  expect(shownPage()).not.toBe("0x1");
  press("Enter");
  expect(shownPage()).toBe("0x1");
});

it("begins at the first of other markets, also when they are as many as before", async () => {
  // Both queries give two rows with different ids, so a reset that watched only the length of the
  // list would miss the change.
  search.mockImplementation(async ({ query }) => ({
    rows: ["a", "b"].map((id) => ({ conditionId: query + id, title: `${query} ${id}?` })),
  }));
  await type("snow", 220);
  press("ArrowDown");
  expect(selected()).toMatch(/^snow b/);
  await type("sleet", 220);
  expect(selected()).toMatch(/^sleet a/);
});

it("drops the answer to a query that is no longer there", async () => {
  // Holds the first search open until the test calls `answer`, by which time the second one has
  // been answered.
  let answer = (_: unknown) => {};
  search.mockImplementationOnce(() => new Promise((resolve) => (answer = resolve)));
  search.mockResolvedValue({ rows: [] });
  await type("snow", 220);
  await type("sleet", 220);
  await act(async () => answer({ rows: [{ conditionId: "0x2", title: "Snow?" }] }));
  // Were the late answer accepted, "Snow?" would be listed and this text would be missing.
  expect(screen.getByText(/^No match/)).toBeTruthy();
  press("Escape");
  expect(screen.queryByRole("combobox")).toBeNull();
});

it("doesn't bring back old markets after a search has failed", async () => {
  search.mockResolvedValueOnce({ rows: [{ conditionId: "0x2", title: "Snow?" }] });
  await type("snow", 220);
  search.mockRejectedValueOnce(new Error("no engine"));
  await type("snowy", 220);
  // An assertion too: `getByText` throws when the text isn't there.
  screen.getByText("Markets could not be searched: no engine");
  // Back at a query that once had an answer, but before the pause is over: the old row must stay
  // away.
  await type("snow");
  expect(rows()).toEqual([]);
});
