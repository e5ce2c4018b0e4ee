// @vitest-environment happy-dom

import { act, cleanup, fireEvent, screen, within } from "@testing-library/react";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import type { DesktopBridge } from "#model/bridge/desktopBridge";
import type { DiscoverRequest, DiscoverResult, MarketListing } from "#model/engine/terminalMarkets";
import { wait } from "#ui/kit/testing/userActions";
import { showPage } from "../testing/showPage";
import { DiscoverPage } from "./DiscoverPage";

type Terminal = DesktopBridge["terminal"];

/**
 * The title doubles as the condition id, so titles within one list must differ. The double cast is
 * needed because most figures are left out, and the empty `sources` leaves every stamp undefined.
 */
const listing = (title: string) =>
  ({ conditionId: title, title, sources: {}, unknowns: [] }) as unknown as MarketListing;
/**
 * `rest` is spread last, so a test can override the zero counts or the null note.
 */
const listOf = (titles: string[], rest: Partial<DiscoverResult> = {}) =>
  ({ rows: titles.map(listing), skippedForUnknown: 0, excluded: 0, note: null, ...rest }) as DiscoverResult;

const discover = vi.fn<Terminal["discover"]>();
const search = vi.fn<Terminal["search"]>();

// The reset also clears recorded calls, on which the exact call counts below depend. Each column
// answers with its own name, so "new market" can only come from the column "new".
beforeEach(() => {
  vi.useFakeTimers();
  discover.mockReset().mockImplementation(async ({ column }) => listOf([`${column} market`]));
  search.mockReset().mockImplementation(async ({ query }) => listOf([`found ${query}`]));
});
// The page is unmounted while the fake clock is still in place, so its effects clear their timers
// on the clock that made them.
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

const type = (field: HTMLElement, value: string) => fireEvent.change(field, { target: { value } });
/**
 * A column is found by its hint, which must be on the page exactly once, or getByText throws.
 */
const columnOf = (hint: string) => screen.getByText(hint).closest("section") as HTMLElement;

it("keeps a column that can't be read, with its time", async () => {
  showPage(DiscoverPage, { discover });
  expect(screen.getAllByText("Loading…")).toHaveLength(5);
  await wait();
  // Only one column fails on the next round, so the single "as of" below must belong to it, and
  // the others prove that the round took place.
  discover.mockImplementation(async ({ column }) => {
    if (column === "new") throw new Error("RPC timed out");
    return listOf(["later"], { skippedForUnknown: 3 });
  });
  await wait(20_000);
  within(columnOf("Recently listed markets")).getByText("new market");
  const closing = within(columnOf("Still tradable, closing soonest"));
  closing.getByText("3 skipped (no data)");
  // An excluded count of zero is left out altogether, not shown as "0 excluded".
  expect(closing.queryByText(/excluded/)).toBeNull();
  expect(screen.getAllByText(/^as of/)).toHaveLength(1);
});

it("leaves a market in its place while the hand is on its way to it", async () => {
  showPage(DiscoverPage, { discover });
  // Stops just short of the refresh at 20 seconds, so that the pointer moves shortly before the
  // new answers arrive.
  await wait(19_500);
  discover.mockImplementation(async () => listOf(["later"]));
  fireEvent.pointerMove(document.body);
  // At 20.1 seconds the new rows have joined the lists, but the old ones are still there because
  // the pointer moved 600 ms ago. After 500 ms more without movement they go.
  await wait(600);
  expect(screen.getAllByText("later")).toHaveLength(5);
  screen.getByText("new market");
  await wait(500);
  expect(screen.queryByText("new market")).toBeNull();
});

it("shows what the host says in place of an engine that is down, and what that said last once another starts", async () => {
  const { setEngineStatus } = showPage(DiscoverPage, { discover });
  await wait();
  // This answer succeeds with a note and no rows, so it replaces the old rows, unlike a failed
  // request, which keeps them.
  discover.mockImplementation(async () => listOf([], { note: "Not running." }));
  await setEngineStatus("stopped");
  await wait();
  expect(screen.getAllByText("Not running.")).toHaveLength(5);
  expect(screen.queryByText("new market")).toBeNull();
  expect(screen.queryByText("0 shown")).toBeNull();
  fireEvent.click(screen.getByTitle("Open every high volume market in a full table"));
  await wait();
  screen.getByText("Not running.");
  expect(screen.queryByText(/No markets matched|0 market/)).toBeNull();
  fireEvent.click(screen.getByRole("button", { name: "All columns" }));
  // These requests never settle, so whatever appears after the restart must have been remembered
  // from before the stop.
  discover.mockImplementation(() => new Promise(() => {}));
  await setEngineStatus("running");
  expect(screen.getAllByText(/^as of/)).toHaveLength(5);
  screen.getByText("new market");
});

it("asks once for filters that stand still, and shows no answer to earlier ones", async () => {
  showPage(DiscoverPage, { discover });
  await wait();
  fireEvent.click(screen.getByRole("button", { name: "Filters" }));
  const liquidity = screen.getByLabelText("Min liquidity $");
  // Holds the resolvers of the filtered requests, to answer them only after newer ones have been
  // answered.
  const lateAnswers: (() => void)[] = [];
  discover.mockImplementation(
    () => new Promise((resolve) => lateAnswers.push(() => resolve(listOf(["late"])))),
  );
  type(liquidity, "5");
  // The second edit comes 300 ms after the first, inside the pause of 350 ms, and starts the wait
  // again. The value 5 is therefore never asked for.
  await wait(300);
  type(liquidity, "5000");
  fireEvent.click(screen.getByRole("button", { name: "Sports" }));
  // One millisecond short of the pause there are still only the five calls of the first load. The
  // next millisecond brings five more, which slice(5) picks out.
  await wait(349);
  expect(discover).toHaveBeenCalledTimes(5);
  await wait(1);
  expect(discover.mock.calls.slice(5).map(([{ filters }]) => filters)).toEqual(
    Array.from({ length: 5 }, () => ({ minLiquidityUsd: 5000, categories: ["sports"] })),
  );
  screen.getByRole("button", { name: "Filters (2)" });

  discover.mockImplementation(async () => listOf(["unfiltered"]));
  // An emptied number and an emptied category list both stop counting, so the button loses its
  // "(2)".
  type(liquidity, "");
  fireEvent.click(screen.getByRole("button", { name: "Sports" }));
  screen.getByRole("button", { name: "Filters" });
  await wait(350);
  // The outdated answers arrive last, inside act so that React applies any state change before the
  // check.
  await act(async () => {
    for (const answer of lateAnswers) answer();
  });
  expect(screen.getAllByText("unfiltered")).toHaveLength(5);

  // Even when the request for new filters fails, rows found under other filters must not stand in
  // for its answer.
  discover.mockRejectedValue(new Error("RPC timed out"));
  type(liquidity, "5000");
  await wait(16_000);
  expect(screen.queryByText("unfiltered")).toBeNull();
});

it("searches when typing stops, and says when a search failed", async () => {
  showPage(DiscoverPage, { discover, search });
  const field = screen.getByPlaceholderText("Search markets, or paste a condition id");
  type(field, "b");
  // After 200 ms "b" has not been asked for yet, and the next edit drops it. "btc" then goes out
  // within 220 ms, as the only call.
  await wait(200);
  type(field, "btc");
  await wait(220);
  expect(search.mock.calls).toEqual([[{ query: "btc", limit: 40 }]]);
  screen.getByText("found btc");

  // The failure applies to one call. The rows for "btc" stay in view, but their count goes, since
  // it would pass for the answer to the new text.
  search.mockRejectedValueOnce(new Error("[rate_limited] Later."));
  type(field, "btc up");
  screen.getByText("searching…");
  await wait(220);
  screen.getByText("found btc");
  expect(screen.queryByText("1 result(s)")).toBeNull();

  // A blank text makes no third call and brings the columns back.
  type(field, " ");
  await wait(220);
  expect(search).toHaveBeenCalledTimes(2);
  screen.getByText("Recently listed markets");
});

it("fills the page with one column, which can be sorted anew", async () => {
  const { onNav } = showPage(DiscoverPage, { discover });
  await wait();
  // The limit is written into a title, so "b100" shows that the table asked for 100 rows.
  discover.mockImplementation(async ({ limit }: DiscoverRequest) =>
    listOf([`b${limit}`, "a"], { note: "Slow." }),
  );
  fireEvent.click(screen.getByTitle("Open every high volume market in a full table"));
  await wait();
  // The heading row has no such cell, which is why each expected list starts with undefined.
  const titles = () =>
    screen.getAllByRole("row").map((row) => row.querySelector("td.is-grow button")?.textContent);
  expect(titles()).toEqual([undefined, "b100", "a"]);
  screen.getByText("Slow.");
  // The pointer over the rows holds their order against new answers, yet a click on a heading must
  // sort at once.
  fireEvent.pointerMove(screen.getByText("b100"));
  fireEvent.click(screen.getByRole("button", { name: "Market" }));
  expect(titles()).toEqual([undefined, "a", "b100"]);
  screen.getByText("2 market(s) · re-sorted");
  fireEvent.click(screen.getByRole("button", { name: "a" }));
  expect(onNav).toHaveBeenCalledWith("market");
});

it("holds a column's order under the pointer, but not against new filters", async () => {
  const answer = (...titles: string[]) => discover.mockImplementation(async () => listOf(titles));
  const column = () => columnOf("Recently listed markets");
  const titles = () => [...column().querySelectorAll(".is-title")].map((title) => title.textContent);
  answer("a", "b");
  showPage(DiscoverPage, { discover });
  await wait();
  fireEvent.pointerEnter(within(column()).getByRole("list"));
  // All three rows arrive in reverse, but "a" and "b" keep their places and the newcomer "c" goes
  // last.
  answer("c", "b", "a");
  await wait(20_000);
  expect(titles()).toEqual(["a", "b", "c"]);

  fireEvent.click(screen.getByRole("button", { name: "Filters" }));
  fireEvent.click(screen.getByRole("button", { name: "Sports" }));
  // The answer takes 100 ms, which leaves time to move the pointer over the list after the request
  // and before the rows arrive. The third argument of setTimeout is what resolve receives.
  discover.mockImplementation(() => new Promise((resolve) => setTimeout(resolve, 100, listOf(["d"]))));
  await wait(350);
  fireEvent.pointerMove(within(column()).getByRole("list"));
  await wait(100);
  expect(titles()).toEqual(["d"]);
});
