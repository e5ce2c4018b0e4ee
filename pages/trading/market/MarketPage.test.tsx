// @vitest-environment happy-dom

import { act, cleanup, fireEvent, screen } from "@testing-library/react";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import type { DesktopBridge } from "#model/bridge/desktopBridge";
import type {
  CrossVenueMatch,
  KalshiQuote,
  MarketDetail,
  MarketReply,
  PriceHistory,
} from "#model/engine/terminalMarkets";
import { wait } from "#ui/kit/testing/userActions";
import { setCurrentMarket } from "#ui/shell/currentMarket";
import { showPage } from "../testing/showPage";
import { MarketPage } from "./MarketPage";

type Terminal = DesktopBridge["terminal"];

const ROUND_MS = 4000;

/**
 * Holds just the fields that the page can't do without in these tests; a test adds figures where
 * it needs them.
 */
const detail = (conditionId: string, figures: Partial<MarketDetail> = {}): MarketReply => ({
  market: {
    conditionId,
    title: `Market ${conditionId}`,
    sources: {},
    unknowns: [],
    ...figures,
  } as MarketDetail,
});
/**
 * Book, tape and micro fail by default, so the page has to stand on the market record alone.
 */
const noPart = () => Promise.reject(new Error("RPC timed out"));
const market = vi.fn<Terminal["market"]>();
const terminal: Partial<Terminal> = { market, book: noPart, tape: noPart, micro: noPart };

beforeEach(() => {
  vi.useFakeTimers();
  // mockReset also discards one-time answers that an earlier test left unused.
  market.mockReset().mockImplementation(async (id) => detail(id, { probability: 61.25, bid: 61, ask: 62 }));
  // The current market lives outside the component, and one test below leaves it at "c", so it is
  // set anew each time.
  setCurrentMarket("a");
});
afterEach(() => {
  // Unmounts while the fake clock is still in place, so that the page clears its timers on the
  // clock that made them.
  cleanup();
  vi.useRealTimers();
});

const press = (name: string) => fireEvent.click(screen.getByRole("button", { name }));
const title = () => screen.getByRole("heading", { level: 1 }).textContent;

it("keeps the record through a failure, and lets go of it when the engine knows none", async () => {
  showPage(MarketPage, terminal);
  await wait();
  expect(title()).toBe("Market a");
  // A rejected request says nothing about the market, so the title stays and a note tells that it
  // is out of date. A reply of null, further down, is an answer and does remove the record.
  market.mockRejectedValueOnce(new Error("RPC timed out"));
  await wait(ROUND_MS);
  expect(title()).toBe("Market a");
  screen.getByText("Not up to date: RPC timed out");
  market.mockResolvedValueOnce({ market: null });
  await wait(ROUND_MS);
  expect(title()).toBe("Market unavailable");
});

it("says that the engine is stopped instead of loading for good", async () => {
  market.mockResolvedValue({ market: null });
  const { setEngineStatus } = showPage(MarketPage, terminal);
  // Read before the first reply has been handled. The same null reply then counts as unavailable
  // once the engine is known to be stopped.
  expect(title()).toBe("Loading…");
  await setEngineStatus("stopped");
  expect(title()).toBe("Market unavailable");
  screen.getByText(/backend is not running, so this market could not be read/);
  // A request that never settles holds the page in the state right after the restart, which must
  // be loading again and not the old verdict.
  market.mockReturnValueOnce(new Promise(() => {}));
  await setEngineStatus("running");
  expect(title()).toBe("Loading…");
});

it("asks for one round at a time, and drops what belongs to an earlier market", async () => {
  const answers: Record<string, (reply: MarketReply) => void> = {};
  // Keeps the resolver of each request under its market's id, so that the test can answer in any
  // order.
  market.mockImplementation((id) => new Promise((resolve) => Object.assign(answers, { [id]: resolve })));
  const book = vi.fn(noPart);
  showPage(MarketPage, { ...terminal, book });
  await wait(ROUND_MS * 3);
  screen.getByText(/^Not up to date: the engine has not answered/);
  // Three rounds have passed, yet the first request is still open, so no second one may have been
  // sent for the market or the book.
  expect(market).toHaveBeenCalledTimes(1);
  expect(book).toHaveBeenCalledTimes(1);

  // Market b is answered first and a afterwards; the late reply for a must not replace b.
  act(() => setCurrentMarket("b"));
  await act(async () => answers.b?.(detail("b")));
  await act(async () => answers.a?.(detail("a")));
  expect(title()).toBe("Market b");

  act(() => setCurrentMarket("c"));
  // Checked without waiting: the old market has to vanish with the switch itself, not with the
  // next reply.
  expect(title()).toBe("Loading…");
  expect(screen.queryByText("Market b")).toBeNull();
});

it("compares with the second venue from the viewed side, until that is switched off", async () => {
  // Each call to the mock overwrites this, so it resolves the latest request only.
  let answer: (match: CrossVenueMatch) => void = () => {};
  const crossVenue = vi.fn(() => new Promise<CrossVenueMatch>((resolve) => (answer = resolve)));
  const history = async () => ({ side: "no", points: [{ t: 0, p: 40 }] }) as PriceHistory;
  const match = {
    kalshi: { ticker: "FED", url: "" } as KalshiQuote,
    series: [{ t: 0, p: 60, k: 59 }],
    caveats: [] as string[],
  } as CrossVenueMatch;
  const { container, setEngineStatus } = showPage(MarketPage, { ...terminal, crossVenue, history });
  await wait();
  const newestPoint = () => container.querySelector<HTMLElement>(".tavrek-plot .point")?.style.bottom;

  // Switched on and off again before the answer comes, so that answer must not bring the
  // comparison up.
  press("Kalshi");
  press("Kalshi");
  await act(async () => answer(match));
  expect(screen.queryByText("Kalshi · FED")).toBeNull();

  press("Kalshi");
  await act(async () => answer(match));
  screen.getByText("Kalshi · FED");
  // The series has p at 60, so the point stands at 60%; from the NO side it becomes 100 - 60 =
  // 40%.
  expect(newestPoint()).toBe("60%");
  press("NO");
  expect(newestPoint()).toBe("40%");

  press("Re-check");
  // Saved before the change of range, whose request takes over the variable.
  const answerLate = answer;
  fireEvent.click(screen.getByRole("tab", { name: "1W" }));
  // Two switches to on, one re-check and one new range make four calls. Neither switching off nor
  // viewing the NO side asked again.
  expect(crossVenue.mock.calls).toEqual([
    ["a", "1d"],
    ["a", "1d"],
    ["a", "1d"],
    ["a", "1w"],
  ]);
  expect(screen.queryByText("Kalshi · FED")).toBeNull();
  // The request for 1W is answered before the older one for 1D; the comparison must still be there
  // after both.
  await act(async () => answer(match));
  await act(async () => answerLate(match));
  screen.getByText("Kalshi · FED");

  // Its prices are those of a moment.
  await setEngineStatus("stopped");
  expect(screen.queryByText("Kalshi · FED")).toBeNull();
});

it("never passes the line of one range off as that of another", async () => {
  const history = vi.fn<Terminal["history"]>();
  // Only the first range gets a line; every later request is refused.
  history.mockResolvedValueOnce({ points: [{ t: 0, p: 40 }] } as PriceHistory);
  history.mockRejectedValue(new Error("[rate_limited] Later."));
  const { container } = showPage(MarketPage, { ...terminal, history });
  await wait();
  const chart = () => container.querySelector(".tavrek-chart");
  expect(chart()?.querySelector<HTMLElement>(".point")?.style.bottom).toBe("40%");
  expect(chart()?.getAttribute("aria-busy")).toBe("false");

  // The chart is busy while 1W is awaited. After the refusal the 1D line may stay, but only with a
  // note that names both ranges.
  fireEvent.click(screen.getByRole("tab", { name: "1W" }));
  expect(chart()?.getAttribute("aria-busy")).toBe("true");
  await wait();
  screen.getByText(/^1W could not be loaded, so this is still 1D:/);
});

it("shows on the star what the engine's list says", async () => {
  // The mock reads this variable at each call and ignores the action, so the test alone decides
  // what the engine's list holds.
  let entries = [{ conditionId: "a", title: "Market a" }];
  const watchlist = vi.fn<Terminal["watchlist"]>(async () => ({ entries }));
  const { setEngineStatus } = showPage(MarketPage, { ...terminal, watchlist });
  await wait();
  press("Watching");
  await wait();
  expect(watchlist).toHaveBeenCalledWith({ action: "remove", conditionId: "a", title: "Market a" });
  // The removal was sent, but the list that came back still has the market, so the star stays on.
  screen.getByRole("button", { name: "Watching" });

  entries = [];
  press("Watching");
  await wait();
  const star = screen.getByRole("button", { name: "Watch" });
  // With the engine crashed, a press explains itself and leaves the star as it was.
  await setEngineStatus("crashed");
  fireEvent.click(star);
  await wait();
  screen.getByText(/^The trading engine stopped/);
  expect(star.textContent).toBe("Watch");
});

it("says once why a question that the user asked has no answer", async () => {
  // One mock serves both questions, so its count of calls covers the two panels together.
  const refuse = vi.fn().mockRejectedValue(new Error("[venue_down] The exchange refused."));
  const { setEngineStatus } = showPage(MarketPage, { ...terminal, crossVenue: refuse, resolution: refuse });
  await wait();
  for (const name of ["Run 11 checks", "Look for a match"]) press(name);
  await wait();
  expect(screen.getAllByText(/^The exchange refused/)).toHaveLength(2);
  // Neither a minute's wait, nor a press while the engine is stopped, nor its restart may repeat a
  // question: the count stays at the two that the user asked.
  await wait(60_000);
  await setEngineStatus("stopped");
  press("Re-check");
  await wait();
  screen.getByText(/^The trading engine stopped/);
  await setEngineStatus("running");
  expect(refuse).toHaveBeenCalledTimes(2);
});
