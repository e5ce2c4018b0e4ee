// @vitest-environment happy-dom
import { act, cleanup, screen } from "@testing-library/react";
import { useState } from "react";
import { afterEach, expect, it, vi } from "vitest";
import type { BackendInfo } from "#model/engine/backendInfo";
import type { AccountSnapshot } from "#model/engine/ledger";
import { defaultAppState } from "#model/state/appState";
import type { FakeBridge } from "../testing/fakeBridge";
import { renderInApp } from "../testing/renderInApp";
import { defaultBackendInfo } from "./appStoreValue";
import { type EngineData, useEngineData } from "./useEngineData";

// A reader left mounted could go on setting `trades` during the next test.
afterEach(cleanup);

/**
 * The result of the latest render of `Readers`, for the tests to check and to call `reload` on.
 */
let trades: EngineData<string[]>;

/**
 * The question is the same for every reader, so a later one can find the answer that an earlier
 * one got.
 */
function Readers({ ask }: { ask: () => Promise<string[]> }) {
  trades = useEngineData(["trades", 24], ask);
  return null;
}

/** Reads from an engine that answers `["first"]`. */
async function readTrades() {
  const ask = vi.fn(async () => ["first"]);
  const running: BackendInfo = {
    ...defaultBackendInfo,
    status: "running",
    startedAt: "2030-01-01T08:00:00Z",
  };
  const { host } = await renderInApp(<Readers ask={ask} />, { backend: running });
  // Pushes a change of the running engine's info and waits until React has drawn it.
  const report = (info: Partial<BackendInfo>) =>
    act(async () => host.push("backend", "onInfo", { ...running, ...info }));
  return { ask, host, report };
}

// Follows one engine through a crash, a start and a new run. `last` holds the old rows all the
// while, and `current` returns only with the new engine's first answer.
it("keeps what the engine said last with its time while it is down, but not as current", async () => {
  const { ask, report } = await readTrades();
  expect(trades).toMatchObject({ current: ["first"], last: ["first"], asOf: null, standIn: null });

  // Plays the host, which answers with an empty list in place of an engine that is down.
  ask.mockResolvedValue([]);
  await report({ status: "crashed" });
  const outdated = { current: null, last: ["first"], asOf: expect.any(Number) };
  // The empty list shows up as `standIn` and does not overwrite `last`.
  expect(trades).toMatchObject({ ...outdated, standIn: [], loading: false });

  await report({ status: "starting", lastError: "backend exited" });
  expect(trades).toMatchObject({ ...outdated, error: null, standIn: null, loading: true });

  let answer: (rows: string[]) => void = () => {};
  // Held open, so that the moment between the restart and the first answer can be checked.
  ask.mockReturnValue(
    new Promise((resolve) => {
      answer = resolve;
    }),
  );
  // The status is "running" again, and the later `startedAt` marks another run of the engine.
  await report({ startedAt: "2030-01-01T09:00:00Z" });
  expect(trades).toMatchObject({ ...outdated, standIn: null, loading: true });
  await act(async () => answer(["second"]));
  expect(trades).toMatchObject({ current: ["second"], last: ["second"], asOf: null, loading: false });
});

/**
 * The button unmounts the reader and mounts it again, as leaving a page and coming back would.
 */
function Visits({ ask }: { ask: () => Promise<string[]> }) {
  const [isHere, setIsHere] = useState(true);
  return (
    <>
      <button type="button" onClick={() => setIsHere(!isHere)}>
        Go or come
      </button>
      {isHere && <Readers ask={ask} />}
    </>
  );
}

it("shows the answer of the last visit until there is a newer one", async () => {
  const ask = vi.fn(async () => ["first"]);
  await renderInApp(<Visits ask={ask} />);
  const press = (name: string) => act(async () => screen.getByRole("button", { name }).click());
  await press("Go or come");
  // The second visit never gets an answer, so whatever it shows stems from the first.
  ask.mockReturnValue(new Promise(() => {}));
  await press("Go or come");
  // A request is still open, yet a reader that has something to show does not count as loading.
  expect(trades).toMatchObject({ current: ["first"], loading: false, asOf: null });
});

it("dates what a silent engine said last", async () => {
  const { ask } = await readTrades();
  // The engine still counts as running here; only its answers fail.
  ask.mockRejectedValue(new Error("timed out"));
  await act(async () => trades.reload());
  expect(trades).toMatchObject({ last: ["first"], error: "timed out", asOf: expect.any(Number) });
});

it("asks again soon after a failure, also what is asked only once", async () => {
  // Only intervals are faked; promises and timeouts run as usual.
  vi.useFakeTimers({ toFake: ["setInterval", "clearInterval"] });
  const { ask } = await readTrades();
  ask.mockRejectedValueOnce(new Error("timed out"));
  await act(async () => trades.reload());
  ask.mockResolvedValue(["second"]);
  // The failed question is repeated within five seconds, though `Readers` sets no period.
  await act(() => vi.advanceTimersByTimeAsync(5000));
  expect(trades).toMatchObject({ current: ["second"], error: null, asOf: null });
  ask.mockClear();
  // After a success the repeating ends: a whole minute passes without another question.
  await act(() => vi.advanceTimersByTimeAsync(60_000));
  expect(ask).not.toHaveBeenCalled();
  vi.useRealTimers();
});

const liveState = { ...defaultAppState, config: { ...defaultAppState.config, accountMode: "live" as const } };

// Each row pushes the event after which the stored answers no longer apply.
it.each([
  ["a reset", (host: FakeBridge) => host.push("app", "onDataReset", {})],
  ["another account mode", (host: FakeBridge) => host.push("state", "onChange", liveState)],
])("forgets at %s, also what is still on its way", async (_what, change) => {
  const { ask, host } = await readTrades();
  let answerLate: (rows: string[]) => void = () => {};
  // Only the next request can be answered late; it is sent before the change.
  ask.mockReturnValueOnce(
    new Promise((resolve) => {
      answerLate = resolve;
    }),
  );
  await act(async () => trades.reload());
  // Requests sent after the change stay open, so no fresh answer can hide a wrongly kept one.
  ask.mockReturnValue(new Promise(() => {}));
  await act(async () => change(host));
  await act(async () => answerLate(["deleted"]));
  // `EngineAnswers.ask` doesn't keep an answer if the count of `forgettings` has moved since the
  // request. The late rows are dropped, and the reader still waits for its own answer.
  expect(trades).toMatchObject({ last: null, loading: true });
});

function Follower({ ask }: { ask: () => Promise<string> }) {
  return useEngineData(["portfolio"], ask, { everyMs: 12_000, followsAccount: true }).last;
}

it("reads what follows the account with each word of it, never twice at once", async () => {
  // Each request puts its own resolver here, so `answer` always settles the latest one.
  let answer: (value: string) => void = () => {};
  const ask = vi.fn(() => new Promise<string>((resolve) => (answer = resolve)));
  const { host } = await renderInApp(<Follower ask={ask} />, {
    backend: { ...defaultBackendInfo, status: "running" },
  });
  // Only the total changes and the cash stays at 100, as when prices move.
  const hear = (totalUsd: number) =>
    act(async () => host.push("data", "onAccount", { cashUsd: 100, totalUsd } as AccountSnapshot));
  await act(async () => answer("first"));
  ask.mockClear();
  // 101 sends a request; 102 and 103 arrive while it is open and together ask for just one more.
  for (const totalUsd of [101, 102, 103]) await hear(totalUsd);
  expect(ask).toHaveBeenCalledTimes(1);
  await act(async () => answer("second"));
  screen.getByText("second");
  // What was heard meanwhile.
  expect(ask).toHaveBeenCalledTimes(2);
  // Nothing was heard during the second request, so its answer leads to no third.
  await act(async () => answer("third"));
  screen.getByText("third");
  expect(ask).toHaveBeenCalledTimes(2);
});
