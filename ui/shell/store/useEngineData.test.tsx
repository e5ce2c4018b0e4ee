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
import { type EngineData, useEngineData, useEngineRecords } from "./useEngineData";

afterEach(cleanup);

let records: EngineData<string[]>;
let current: EngineData<string[]>;

function Readers({ ask }: { ask: () => Promise<string[]> }) {
  records = useEngineRecords(["trades", 24], ask);
  current = useEngineData(["price", 24], ask);
  return null;
}

/** Reads both, from an engine that answers `["first"]`. */
async function readBoth() {
  const ask = vi.fn(async () => ["first"]);
  const running: BackendInfo = {
    ...defaultBackendInfo,
    status: "running",
    startedAt: "2030-01-01T08:00:00Z",
  };
  const { host } = await renderInApp(<Readers ask={ask} />, { backend: running });
  const report = (info: Partial<BackendInfo>) =>
    act(async () => host.push("backend", "onInfo", { ...running, ...info }));
  return { ask, host, report };
}

it("keeps records with their time while the engine is down, and nothing that holds only now", async () => {
  const { ask, report } = await readBoth();
  expect(records).toMatchObject({ data: ["first"], current: ["first"], asOf: null, standIn: null });
  expect(current).toMatchObject({ data: ["first"], standIn: null });

  ask.mockResolvedValue([]);
  await report({ status: "crashed" });
  expect(records).toMatchObject({
    data: ["first"],
    current: null,
    asOf: expect.any(Number),
    standIn: [],
    loading: false,
  });
  expect(current).toMatchObject({ data: null, standIn: [] });

  await report({ status: "starting", lastError: "backend exited" });
  expect(records).toMatchObject({ data: ["first"], standIn: null, loading: false });
  expect(current).toMatchObject({ data: null, error: null, standIn: null, loading: true });

  let answer: (rows: string[]) => void = () => {};
  ask.mockReturnValue(
    new Promise((resolve) => {
      answer = resolve;
    }),
  );
  await report({ startedAt: "2030-01-01T09:00:00Z" });
  expect(records).toMatchObject({ data: ["first"], current: null, asOf: expect.any(Number), standIn: null });
  expect(current).toMatchObject({ data: null, standIn: null });
  await act(async () => answer(["second"]));
  expect(records).toMatchObject({ data: ["second"], asOf: null });
  expect(current).toMatchObject({ data: ["second"] });
});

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
  ask.mockReturnValue(new Promise(() => {}));
  await press("Go or come");
  expect(records).toMatchObject({ data: ["first"], loading: false, asOf: null });
  expect(current).toMatchObject({ data: ["first"], loading: false });
});

it("dates what a silent engine said last", async () => {
  const { ask } = await readBoth();
  ask.mockRejectedValue(new Error("timed out"));
  await act(async () => records.reload());
  expect(records).toMatchObject({ data: ["first"], error: "timed out", asOf: expect.any(Number) });
});

it("asks again soon after a failure, also what is asked only once", async () => {
  vi.useFakeTimers({ toFake: ["setInterval", "clearInterval"] });
  const { ask } = await readBoth();
  ask.mockRejectedValueOnce(new Error("timed out"));
  await act(async () => records.reload());
  ask.mockResolvedValue(["second"]);
  await act(() => vi.advanceTimersByTimeAsync(5000));
  expect(records).toMatchObject({ data: ["second"], error: null, asOf: null });
  ask.mockClear();
  await act(() => vi.advanceTimersByTimeAsync(60_000));
  expect(ask).not.toHaveBeenCalled();
  vi.useRealTimers();
});

const liveState = { ...defaultAppState, config: { ...defaultAppState.config, accountMode: "live" as const } };

it.each([
  ["a reset", (host: FakeBridge) => host.push("app", "onDataReset", {})],
  ["another account mode", (host: FakeBridge) => host.push("state", "onChange", liveState)],
])("forgets at %s, also what is still on its way", async (_what, change) => {
  const { ask, host } = await readBoth();
  let answerLate: (rows: string[]) => void = () => {};
  ask.mockReturnValueOnce(
    new Promise((resolve) => {
      answerLate = resolve;
    }),
  );
  await act(async () => records.reload());
  ask.mockReturnValue(new Promise(() => {}));
  await act(async () => change(host));
  await act(async () => answerLate(["deleted"]));
  expect(records).toMatchObject({ data: null, loading: true });
  expect(current.data).toBeNull();
});

function Follower({ ask }: { ask: () => Promise<string> }) {
  return useEngineRecords(["portfolio"], ask, { everyMs: 12_000, followsAccount: true }).data;
}

it("reads what follows the account with each word of it, never twice at once", async () => {
  let answer: (value: string) => void = () => {};
  const ask = vi.fn(() => new Promise<string>((resolve) => (answer = resolve)));
  const { host } = await renderInApp(<Follower ask={ask} />, {
    backend: { ...defaultBackendInfo, status: "running" },
  });
  const hear = (totalUsd: number) =>
    act(async () => host.push("data", "onAccount", { cashUsd: 100, totalUsd } as AccountSnapshot));
  await act(async () => answer("first"));
  ask.mockClear();
  for (const totalUsd of [101, 102, 103]) await hear(totalUsd);
  expect(ask).toHaveBeenCalledTimes(1);
  await act(async () => answer("second"));
  screen.getByText("second");
  // What was heard meanwhile.
  expect(ask).toHaveBeenCalledTimes(2);
  await act(async () => answer("third"));
  screen.getByText("third");
  expect(ask).toHaveBeenCalledTimes(2);
});

it("reads records again when money has moved", async () => {
  const { ask, host } = await readBoth();
  const readCash = (cashUsd: number) =>
    act(async () => host.push("data", "onAccount", { cashUsd } as AccountSnapshot));
  await readCash(100);
  ask.mockClear();
  await readCash(100);
  expect(ask).not.toHaveBeenCalled();
  await readCash(95);
  expect(ask).toHaveBeenCalledTimes(1);
});
