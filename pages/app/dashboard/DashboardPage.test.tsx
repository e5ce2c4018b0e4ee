// @vitest-environment happy-dom
import { act, cleanup, fireEvent, screen } from "@testing-library/react";
import { afterEach, expect, it } from "vitest";
import type { CredentialStatus } from "#model/engine/credentials";
import type { AccountSnapshot, BotPosition, SignalRecord } from "#model/engine/ledger";
import type { TradingStatus } from "#model/engine/tradingStatus";
import { waitUntilReady } from "#ui/kit/testing/userActions";
import { homePage } from "#ui/shell/pages/homePage";
import { defaultBackendInfo } from "#ui/shell/store/appStoreValue";
import { renderInApp } from "#ui/shell/testing/renderInApp";
import { startApp } from "#ui/shell/testing/startApp";
import { DashboardPage } from "./DashboardPage";

/**
 * The cast lets the test give just the one field it needs.
 */
const connectedWallet = { hasWalletKey: true } as CredentialStatus;
/**
 * An answer that succeeds and carries no block reasons. In the banner test it stays the same for
 * each case, so that only the account makes the difference.
 */
const tradingStatus: TradingStatus = {
  main: [],
  mainFilterCounts: {},
  mainCandidates: 0,
  mainPlaced: 0,
  c15: { enabled: false, live: false, authed: true, env: "mainnet", blockReasons: {} },
};
/**
 * For the tests that start the whole app, this puts the dashboard on the page the app opens with.
 */
const pages = { [homePage]: DashboardPage };

// Without this, the screen queries would also find what earlier tests rendered.
afterEach(cleanup);

// Each case pairs an account with the banners it must raise, in their order on the page. The
// second one has both a refusal and a close-only region and expects a single banner, so the
// refusal wins. The patterns run title and text together ("regionRecent") because textContent puts
// nothing between elements.
it.each<[Partial<AccountSnapshot>, RegExp[]]>([
  [{ tradingRegion: { status: "allowed" } }, []],
  [
    { tradingGeoblocked: true, tradingRegion: { status: "close_only" } },
    [/^Polymarket doesn’t allow trading from your regionRecent orders were refused/],
  ],
  [{ tradingRegion: { status: "blocked" } }, [/^Polymarket doesn’t.*region check says/]],
  [{ tradingRegion: { status: "close_only" } }, [/^Close-only region/]],
  [
    { unredeemedWinningsStale: true, unredeemedWinningsUsd: 1234.5, unredeemedWinningsCount: 1 },
    [/^\$1,234\.5 in winnings waiting to be redeemedYour won position is still held/],
  ],
  [{ unredeemedWinningsStale: true, unredeemedWinningsCount: 2 }, [/Your won positions are still held/]],
])("banners tell what keeps money from moving: %j", async (account, banners) => {
  // The backend runs, is authorized and has trading enabled, so that nothing but the account can
  // stand in the way of the all-well text.
  await renderInApp(<DashboardPage title="Dashboard" onNav={() => undefined} />, {
    backend: { status: "running", authOk: true },
    config: { enableTrading: true },
    answers: {
      credentials: { status: async () => connectedWallet, statusAll: async () => ({}) as never },
      data: { account: async () => account as AccountSnapshot },
      trading: { status: async () => tradingStatus },
    },
  });
  // Comparing whole arrays checks number and order as well, so one banner too many fails just as a
  // missing one does.
  const texts = screen.queryAllByRole("status").map(({ textContent }) => textContent);
  expect(texts).toEqual(banners.map((banner) => expect.stringMatching(banner)));
  // The all-well text and the banners exclude each other: it must be there once with no banner,
  // and not at all with one or more.
  expect(screen.queryAllByText(/^Everything looks good/)).toHaveLength(banners.length === 0 ? 1 : 0);
});

it("lists the newest signals and results, and counts what is open", async () => {
  const { host } = await startApp({ pages, account: { totalUsd: 100 } });
  // Eight signals, one more than the card shows, and given oldest first. The card takes the first
  // seven of the store's list, so finding T7 on top shows that the store has the newest first by
  // then.
  const signals = Array.from({ length: 8 }, (_, id) => ({
    id,
    source: "whale",
    createdAt: `2026-01-05T10:00:0${id}Z`,
    ticker: `T${id}`,
    title: `Signal ${id}`,
    direction: "yes",
    priceCents: 61,
    edgePts: 7.44,
    traded: id === 7,
  })) as SignalRecord[];
  // Three of these aren't resolved, yet the tile must say "1 / 25", so just one of the five may
  // count as open. The two resolved ones, one lost and one won on paper, are what the results card
  // shows.
  const positions = [
    { id: 1, status: "filled" },
    { id: 2, status: "dry_run" },
    { id: 3, status: "canceled" },
    { id: 4, status: "filled", resolved: true, outcomeCorrect: 0, title: "Rain", pnlUsd: -14.5 },
    { id: 5, status: "dry_run", resolved: true, outcomeCorrect: 1, title: "Snow", pnlUsd: 8 },
  ] as BotPosition[];
  // The app has already started with its first answers. The new ones are spread over them so that
  // the other data calls keep working, and the reset pushed next makes the app read again.
  host.answers.data = {
    ...host.answers.data,
    signals: async () => signals,
    positions: async () => positions,
  };
  // Wrapped in act so that the reads and the renders they cause are done before the screen is
  // checked.
  await act(async () => host.push("app", "onDataReset", undefined as never));

  // The title sits on a span inside the row, so its parent is the whole row. Tickers have titles
  // too, but "T0" to "T7" don't match the pattern.
  const rows = screen.getAllByTitle(/^Signal/).map(({ parentElement }) => parentElement?.textContent);
  expect(rows).toHaveLength(7);
  // The row's cells without gaps: source, ticker, title, side with price, edge and mark. The edge
  // of 7.44 is rounded to one decimal, hence "+7.4".
  expect(rows[0]).toBe("whaleT7Signal 7YES 61¢+7.4traded");
  // The word "paper" tells the dry run from the real trade: the Snow row has it, this one doesn't.
  expect(screen.getByTitle("Rain").parentElement?.textContent).toBe("Rain-$14.50");
  expect(screen.getByTitle("Snow").parentElement?.textContent).toBe("Snowpaper+$8.00");
  expect(screen.getByText("1 / 25")).toBeTruthy();
});

// Three ways to have no rows: the read fails, the engine is stopped, or the answer never comes.
// Each needs its own note, because "no trades yet" would be a claim about data that nobody has
// seen.
it.each([
  [new Error("The ledger is locked"), "running", "Not loaded: The ledger is locked"],
  [[], "stopped", "This shows again when the trading engine runs."],
  [new Promise<never>(() => undefined), "running", "Loading…"],
] as const)(
  "calls nothing empty that was not read, nor all well beside a problem: %s from an engine that is %s",
  async (reply, status, note) => {
    // The error is thrown when the app asks. A rejected promise in the table would exist before
    // anything handles it, and could be reported as an unhandled rejection. A returned promise is
    // adopted, so the pending one keeps the call pending too.
    const answer = async () => {
      if (reply instanceof Error) throw reply;
      return reply as never;
    };
    await renderInApp(<DashboardPage title="Dashboard" onNav={() => undefined} />, {
      backend: { status, authOk: true },
      config: { enableTrading: true },
      answers: {
        credentials: { status: async () => connectedWallet, statusAll: async () => ({}) as never },
        data: {
          // The account itself is answered, so a missing count of open positions can't be put down
          // to a missing account.
          account: async () => ({ totalUsd: 100 }) as AccountSnapshot,
          positions: answer,
          signals: answer,
          pnlSeries: answer,
        },
      },
    });
    // The curve, the signals and the results.
    expect(screen.getAllByText(note)).toHaveLength(3);
    // Unread positions must not turn into a count of zero.
    expect(screen.queryByText("0 / 25")).toBeNull();
    // Checked for the failed read alone, as that is the case that gives the page a problem to
    // report.
    if (reply instanceof Error) expect(screen.queryByText(/^Everything looks good/)).toBeNull();
  },
);

it("doesn't call all well while the engine can't say whether it trades", async () => {
  await renderInApp(<DashboardPage title="Dashboard" onNav={() => undefined} />, {
    backend: { status: "running", authOk: true },
    config: { enableTrading: true },
    answers: {
      credentials: { status: async () => connectedWallet, statusAll: async () => ({}) as never },
      data: {
        // Everything but the trading status is answered, with empty lists where there are lists.
        // The one failure left is the status, which must reach the page's problem line by itself.
        account: async () => ({ totalUsd: 100 }) as AccountSnapshot,
        positions: async () => [],
        signals: async () => [],
        pnlSeries: async () => [],
      },
      trading: { status: () => Promise.reject(new Error("Not yet.")) },
    },
  });
  expect(screen.getByText("Not up to date: Not yet.")).toBeTruthy();
  // The page derives both the problem line and the status card's hasProblem from one value, so the
  // text above and this absence belong together.
  expect(screen.queryByText(/^Everything looks good/)).toBeNull();
});

it("an engine that can't be restarted says why", async () => {
  const { host } = await startApp({ pages });
  // Only restart is answered here, and it fails inside the async function, so the click meets a
  // rejected promise.
  host.answers.backend = {
    restart: async () => {
      throw new Error("No engine program was found.");
    },
  };
  // The defaults fill in the rest of the backend's state; the status and the last error are what
  // the banner has to tell.
  const crashed = { ...defaultBackendInfo, status: "crashed", lastError: "exit code 3" } as const;
  await act(async () => host.push("backend", "onInfo", crashed));
  // One pattern covers both parts, so the last error has to stand in the same banner as the
  // offline notice, and after it.
  expect(screen.getByRole("status").textContent).toMatch(/is offline.* Last error: exit code 3/);

  await act(async () => fireEvent.click(screen.getByRole("button", { name: "Restart engine" })));
  expect(screen.getByText("Restart failed: No engine program was found.")).toBeTruthy();
  // The failure is shown while the button is still disabled under its busy name. The test then
  // waits for the usual name to be usable again, so a failed restart can be retried.
  expect(screen.getByRole<HTMLButtonElement>("button", { name: "Restarting…" }).disabled).toBe(true);
  await waitUntilReady("Restart engine");
});
