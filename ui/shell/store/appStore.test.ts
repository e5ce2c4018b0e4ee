// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import type { BackendInfo, BackendStatus } from "#model/engine/backendInfo";
import type { AccountSnapshot, BotPosition, SignalRecord } from "#model/engine/ledger";
import { FakeBridge } from "../testing/fakeBridge";
import { AppStore } from "./appStore";
import { defaultBackendInfo, loadedList } from "./appStoreValue";

let host: FakeBridge;
let store: AppStore;
/**
 * Shared by all tests, so its calls must be cleared after each one.
 */
const showNotification = vi.fn();

beforeEach(() => {
  vi.useFakeTimers();
  // By default the engine counts as running, since the store drops engine answers while none runs.
  // Refused credentials show in every test that one failed request doesn't hold up the rest.
  host = new FakeBridge({
    backend: { info: async () => ({ ...defaultBackendInfo, status: "running" }) },
    credentials: { status: () => Promise.reject(new Error("no wallet")) },
  });
  window.tavrek = host.tavrek;
  vi.stubGlobal("Notification", showNotification);
  store = new AppStore();
});
afterEach(() => {
  // Stopping must release every subscription and timer. The timers are counted before the real
  // clock returns, as only the fake one can count them.
  store.stop();
  expect([host.subscriptionCount, vi.getTimerCount()]).toEqual([0, 0]);
  vi.useRealTimers();
  vi.clearAllMocks();
});

/**
 * Times grow with the count, so a record with a higher id is newer unless a test gives it other
 * times: `minutes(9)` is 00:09 UTC.
 */
const minutes = (count: number) => new Date(Date.UTC(2030, 0, 1, 0, count)).toISOString();
const position = (id: number, fields: Partial<BotPosition> = {}) =>
  ({ id, status: "submitted", title: "Rain", createdAt: minutes(id), ...fields }) as BotPosition;
const signal = (id: number, fields: Partial<SignalRecord> = {}) =>
  ({ id, source: "whale", createdAt: minutes(id), ...fields }) as SignalRecord;
const account = (totalUsd: number) => ({ totalUsd }) as AccountSnapshot;

/** A request whose reply comes when the test says so. */
function answerLater<T>() {
  // The promise runs its callback at once, so `answer` is already the real resolver when it is
  // returned. Each `ask` gets the same promise.
  let answer: (value: T) => void = () => {};
  const promise = new Promise<T>((resolve) => {
    answer = resolve;
  });
  return { ask: () => promise, answer };
}

/**
 * Lets pending promise callbacks run without moving the clock, so no polling period or batch delay
 * passes.
 */
const settle = () => vi.advanceTimersByTimeAsync(0);
const shown = () => store.getSnapshot();
const reportEngine = (status: BackendStatus) =>
  host.push("backend", "onInfo", { ...defaultBackendInfo, status });

// The refused account keeps its initial null, while the version and the positions still arrive.
it("shows each answer as it arrives, whatever the others do", async () => {
  host.answers.data = {
    account: () => Promise.reject(new Error("RPC account timed out after 30000ms")),
    positions: async () => [position(1), position(2)],
  };
  host.answers.app = { version: async () => "2.1.0" };
  store.start();
  await settle();
  expect(shown()).toMatchObject({ account: null, appVersion: "2.1.0", signals: [] });
  expect(shown().positions.map(({ id }) => id)).toEqual([2, 1]);
});

// `#load` holds an engine's answer until the first backend request has settled. Judged at once,
// the positions would be dropped, because the store starts with the status "stopped".
it("takes an engine's answers that come before word that it runs", async () => {
  const info = answerLater<BackendInfo>();
  host.answers.backend = { info: info.ask };
  host.answers.data = { positions: async () => [position(1)] };
  store.start();
  await settle();
  info.answer({ ...defaultBackendInfo, status: "running" });
  await settle();
  expect(shown()).toMatchObject({ positions: [{ id: 1 }], positionsStatus: loadedList });
});

// The requests take their sequence numbers in `start`, before the pushes do. The account is judged
// as a whole, so the late 10 loses to 20. Positions are judged one by one, by the time of their
// last change.
it("never lets an older answer overwrite a newer push", async () => {
  const [accounts, positions] = [answerLater<AccountSnapshot>(), answerLater<BotPosition[]>()];
  host.answers.data = { account: accounts.ask, positions: positions.ask };
  store.start();
  host.push("data", "onAccount", account(20));
  host.push("data", "onPosition", position(1, { status: "filled", lastUpdated: minutes(9) }));
  host.push("data", "onPosition", position(2, { status: "partial", lastUpdated: minutes(5) }));
  accounts.answer(account(10));
  // For position 1 the push wins, minute 9 against 8. For position 2 the reply wins, minute 6
  // against 5. Position 3 is known from the reply alone and is added.
  positions.answer([
    position(1, { lastUpdated: minutes(8) }),
    position(2, { status: "filled", lastUpdated: minutes(6) }),
    position(3),
  ]);
  await settle();
  expect(shown().account?.totalUsd).toBe(20);
  expect(shown().positions.map(({ id, status }) => [id, status])).toEqual([
    [1, "filled"],
    [2, "filled"],
    [3, "submitted"],
  ]);
});

// While a new engine's requests are under way, its data collects in `#deferredChanges`.
// Subscribing after the "running" push leaves out the step that shows the new status and clears
// the old figures.
it("loads the data of a new engine at once and shows it in one step", async () => {
  store.start();
  reportEngine("starting");
  const signals = answerLater<SignalRecord[]>();
  host.answers.data = {
    account: async () => account(10),
    positions: async () => [position(1, { resolved: true })],
    signals: signals.ask,
    // `#load` catches the failure, so it doesn't end the shared wait early or leave it hanging.
    scannerStats: () => Promise.reject(new Error("too early")),
  };
  reportEngine("running");
  const steps: string[] = [];
  store.subscribe(() => {
    const { account, positions, signals } = shown();
    steps.push(`${account?.totalUsd}, ${positions.length}, ${signals.length}`);
  });
  // Newer than the pending account request, so the final step shows 11 and not 10.
  host.push("data", "onAccount", account(11));
  host.push("data", "onPosition", position(2));
  // Well below the 2000 ms limit, so the open signals request still holds everything back.
  await vi.advanceTimersByTimeAsync(200);
  expect(steps).toEqual([]);
  signals.answer([signal(1)]);
  await settle();
  expect(steps).toEqual(["11, 2, 1"]);

  // With the wait over, a push shows without delay again.
  host.push("data", "onAccount", account(12));
  expect(steps.at(-1)).toBe("12, 2, 1");
});

it.each([
  ["never", () => new Promise<never>(() => {})],
  ["with no list", async () => ({}) as SignalRecord[]],
])(
  "shows a new engine's balance, and never the last one's, when signals answer %s",
  async (_how, signals) => {
    store.start();
    host.push("data", "onAccount", account(10));
    host.answers.data = { account: async () => account(20), signals };
    reportEngine("running");
    // Cleared in the same step that shows the new status, before any answer can arrive.
    expect(shown().account).toBeNull();
    // As long as `NEW_ENGINE_WAIT_MS`: the timer then publishes what has arrived, even if a
    // request never settles.
    await vi.advanceTimersByTimeAsync(2000);
    expect(shown().account).toEqual(account(20));
    host.push("data", "onAccount", account(21));
    expect(shown().account).toEqual(account(21));
  },
);

it("keeps what an engine said last, with its time, and takes nothing from the host that stands in for it", async () => {
  host.answers.data = {
    positions: async () => [position(1)],
    signals: () => Promise.reject(new Error("busy")),
  };
  store.start();
  await settle();
  expect(shown().positionsStatus).toEqual(loadedList);

  // The clock hasn't moved since the positions arrived, so this is also the moment the engine was
  // last heard.
  const stoppedAt = Date.now();
  reportEngine("crashed");
  host.answers.data = { positions: async () => [], account: async () => account(0) };
  // Long enough for both polls to ask. Their empty list and zero balance are dropped, as no engine
  // runs.
  await vi.advanceTimersByTimeAsync(60_000);
  expect(shown()).toMatchObject({ account: null, positions: [{ id: 1 }] });
  expect(shown().positionsStatus).toEqual({ ...loadedList, asOf: stoppedAt });
  // A list that never loaded gets no date, as there is nothing to be outdated.
  expect(shown().signalsStatus).toMatchObject({ isLoaded: false, error: "busy", asOf: null });

  reportEngine("running");
  await vi.advanceTimersByTimeAsync(2000);
  expect(shown()).toMatchObject({ positions: [], positionsStatus: loadedList });
});

// The positions may still be waiting with the deferred changes when the engine crashes. They must
// be published before the lists are dated; the other way round they would arrive with `asOf` null
// and pass for current.
it("dates what an engine said that stops before it has answered everything", async () => {
  store.start();
  reportEngine("stopped");
  host.answers.data = { positions: async () => [position(1)] };
  reportEngine("running");
  await settle();
  const stoppedAt = Date.now();
  reportEngine("crashed");
  await vi.advanceTimersByTimeAsync(2000);
  expect(shown()).toMatchObject({ positions: [{ id: 1 }], positionsStatus: { asOf: stoppedAt } });
});

it("reads a list that failed again soon, so that it doesn't pass for outdated", async () => {
  const positions = vi.fn(async () => [position(1)]);
  host.answers.data = { positions, signals: async () => [], scannerStats: async () => Promise.reject() };
  positions.mockRejectedValueOnce(new Error("timed out"));
  store.start();
  await settle();
  expect(shown().positionsStatus.error).toBe("timed out");
  // The poll at 8 s sees the error and asks again. Success clears the error, so the later polls
  // leave the list alone, and its own period of 60 s hasn't passed: two calls in all.
  await vi.advanceTimersByTimeAsync(30_000);
  expect(shown()).toMatchObject({ positions: [{ id: 1 }], positionsStatus: loadedList });
  expect(positions).toHaveBeenCalledTimes(2);
});

it("tells an engine that has stopped answering from one that refuses, until it tells of the account again", async () => {
  const refuse = () => Promise.reject(new Error("Later."));
  const timeOut = async () => {
    await new Promise((resolve) => setTimeout(resolve, 30_000));
    return refuse();
  };
  // An immediate refusal is still a sign of life: no time passes between request and failure, so
  // the 10 s limit isn't reached.
  host.answers.data = { account: async () => account(5), scannerStats: refuse };
  store.start();
  await vi.advanceTimersByTimeAsync(50_000);
  expect(shown().isSilent).toBe(false);

  host.answers.data = { account: timeOut, scannerStats: timeOut };
  // Time for a poll to ask and for its request to fail 30 s later, which is over the limit. Only
  // the flag changes; the balance of 5 stays.
  await vi.advanceTimersByTimeAsync(40_000);
  expect(shown()).toMatchObject({ isSilent: true, account: { totalUsd: 5 } });

  // While the engine is silent, the 8 s poll also asks for the account, and that reply clears the
  // flag.
  host.answers.data = { account: async () => account(6) };
  await vi.advanceTimersByTimeAsync(40_000);
  expect(shown()).toMatchObject({ isSilent: false, account: { totalUsd: 6 } });
});

it("makes one list of a burst of pushes, newest first", async () => {
  store.start();
  await settle();
  const renders = vi.fn();
  store.subscribe(renders);
  for (let id = 1; id <= 10; id++) {
    host.push("data", "onPosition", position(id));
    await vi.advanceTimersByTimeAsync(10);
  }
  // A batch that is empty or has no list is ignored and must not cause a render.
  host.push("data", "onSignalBatch", { signals: [] });
  host.push("data", "onSignalBatch", {} as { signals: SignalRecord[] });
  await vi.advanceTimersByTimeAsync(1000);
  expect(renders).toHaveBeenCalledTimes(1);
  expect(shown().positions.map(({ id }) => id)).toEqual([10, 9, 8, 7, 6, 5, 4, 3, 2, 1]);

  // Source and id together identify a signal, so "whale 1" and "momentum 1" are two records. The
  // later push replaces just the first.
  host.push("data", "onSignalBatch", { signals: [signal(1), signal(1, { source: "momentum" }), signal(2)] });
  host.push("data", "onSignal", signal(1, { traded: true }));
  await vi.advanceTimersByTimeAsync(150);
  expect(shown().signals.map(({ source, id, traded }) => `${source} ${id} ${traded}`)).toEqual([
    "whale 2 undefined",
    "whale 1 true",
    "momentum 1 undefined",
  ]);
});

// The reset takes a newer sequence number than the positions request from `start`, so that
// request's late answer is dropped.
it("empties the lists at once after a reset, and old answers don't fill them again", async () => {
  const positions = answerLater<BotPosition[]>();
  host.answers.data = { signals: async () => [signal(1)], positions: positions.ask };
  store.start();
  await settle();
  host.answers.data = {};
  host.push("app", "onDataReset", undefined);
  expect(shown().signals).toEqual([]);
  positions.answer([position(1)]);
  await settle();
  expect(shown().positions).toEqual([]);
});

it("tells of a payout and of the account that has it in one step, and asks for an account that lags behind", async () => {
  const ask = vi.fn(async () => account(10));
  host.answers.data = { account: ask, positions: async () => [position(1, { status: "filled" })] };
  store.start();
  await settle();
  const steps = new Set<string>();
  store.subscribe(() => steps.add(`${shown().account?.totalUsd} ${shown().positions[0]?.status}`));
  // `pnlUsd` goes from 0 to 90, which marks the account as behind and schedules a batch.
  host.push("data", "onPosition", position(1, { status: "settled", pnlUsd: 90 }));
  // Publishing an account first flushes waiting positions. "10 settled" may show for an instant,
  // but "100 filled" would count the payout twice.
  host.push("data", "onAccount", account(100));
  expect([...steps].at(-1)).toBe("100 settled");
  expect(steps).not.toContain("100 filled");
  await vi.advanceTimersByTimeAsync(1000);
  // Only the request from `start`: the pushed account had already caught up.
  expect(ask).toHaveBeenCalledTimes(1);

  // Five contracts filled and no account follows, so publishing the batch asks for one.
  host.push("data", "onPosition", position(2, { status: "filled", filledContracts: 5 }));
  await vi.advanceTimersByTimeAsync(1000);
  expect(ask).toHaveBeenCalledTimes(2);
});

it("reads the positions again once the account tells of a sale or a loss that none of them told of", async () => {
  const ask = vi.fn(async () => [position(1), position(2), position(3)]);
  // `holding` is declared below, which works because this runs only after `start`.
  host.answers.data = { positions: ask, account: async () => holding(100, 3) };
  const holding = (cashUsd: number, openCount: number) => ({ cashUsd, openCount }) as AccountSnapshot;
  store.start();
  await settle();
  const tell = async (told: AccountSnapshot) => {
    host.push("data", "onAccount", told);
    await settle();
    return shown().positions.length;
  };
  ask.mockResolvedValue([position(1), position(2)]);
  // A new total with the same cash and open count is a mere change in value, so nothing is read
  // again.
  expect(await tell({ ...holding(100, 3), totalUsd: 99 })).toBe(3);
  expect(await tell(holding(105, 3))).toBe(2);
  ask.mockResolvedValue([position(1)]);
  // A loss pays nothing: cash stays at 105, and the open count alone gives it away.
  expect(await tell(holding(105, 1))).toBe(1);
  expect(ask).toHaveBeenCalledTimes(3);
});

// Each push is compared with the stored record at once, not when the batch runs, so the second
// "filled" brings no news.
it("notifies once that a position filled", () => {
  store.start();
  for (const status of ["submitted", "filled", "filled"] as const) {
    host.push("data", "onPosition", position(1, { status, filledContracts: 5, avgFillPriceCents: 41 }));
  }
  expect(showNotification.mock.calls).toEqual([["Filled: Rain", { body: "5 @ 41¢", silent: true }]]);
});

it("asks for nothing while the page is hidden, and for all of it at its return", async () => {
  const ask = { positions: vi.fn(async () => []), scannerStats: vi.fn(async () => Promise.reject()) };
  host.answers.data = { ...ask, signals: async () => [] };
  store.start();
  await vi.advanceTimersByTimeAsync(60_000);
  const counts = () => [ask.positions.mock.calls.length, ask.scannerStats.mock.calls.length];
  // Positions: at the start and at 60 s. Scanner: at the start and every 8 s up to 56 s, which
  // makes 1 + 7.
  expect(counts()).toEqual([2, 8]);

  const visibility = vi.spyOn(document, "visibilityState", "get").mockReturnValue("hidden");
  document.dispatchEvent(new Event("visibilitychange"));
  await vi.advanceTimersByTimeAsync(600_000);
  expect(counts()).toEqual([2, 8]);

  visibility.mockRestore();
  document.dispatchEvent(new Event("visibilitychange"));
  await settle();
  // On return both polls run at once, without waiting for their periods, and add one request each.
  expect(counts()).toEqual([3, 9]);
});
