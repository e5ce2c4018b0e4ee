// @vitest-environment happy-dom

import { act, cleanup, fireEvent, screen } from "@testing-library/react";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { withDefaultConfig } from "#model/config/appConfig";
import type { AccountSnapshot, BotPosition } from "#model/engine/ledger";
import { press, wait } from "#ui/kit/testing/userActions";
import { useToast } from "#ui/kit/toasts/useToast";
import { defaultBackendInfo } from "../store/appStoreValue";
import { startApp } from "../testing/startApp";

type App = Awaited<ReturnType<typeof startApp>>;

/**
 * A failed part of the frame reads only "—" and keeps its reason in the title, so the title is
 * what gets searched. No match gives an empty list instead of an error, which lets a test expect
 * that nothing has failed.
 */
const failedParts = () => screen.queryAllByTitle(/^This could not be shown/);

/** A record that breaks whoever reads one of its fields, however careful the reader is. */
function poison<Data extends object>(record: Data, field: string): Data {
  // The getter goes on a copy, so the record passed in stays sound and can be sent later to mend
  // things. A field that the record already had stays enumerable, so spreading the copy throws as
  // well.
  return Object.defineProperty({ ...record }, field, {
    get() {
      throw new Error(`odd ${field}`);
    },
  });
}

/**
 * The queries throw when nothing matches, so they need no expect. `mode` is the label of the
 * button that names the account's mode.
 */
function expectFrameToStand(mode = "Live") {
  for (const name of ["Minimize", "Close", mode, "track"]) screen.getByRole("button", { name });
  screen.getByRole("heading", { level: 1 });
}

beforeEach(() => {
  // Failed parts are retried by an interval, which the tests step through with `wait` instead of
  // sitting it out.
  vi.useFakeTimers();
  vi.spyOn(console, "error").mockImplementation(() => undefined);
});
// Unmounting comes first, while the fake clock is still in place, so that intervals are cleared on
// the clock that started them.
afterEach(() => {
  cleanup();
  vi.useRealTimers();
  vi.restoreAllMocks();
});

const account = { totalUsd: 1200 } as AccountSnapshot;
const backend = { ...defaultBackendInfo, status: "running" } as const;
const config = withDefaultConfig({ accountMode: "live" });

// Each row sends its record through `spoil`, so one sender serves twice: with `poison` to break
// the field, then with a function that returns the record untouched.
it.each<[string, (app: App, spoil: typeof poison) => void]>([
  ["balance", ({ host }, spoil) => host.push("data", "onAccount", spoil(account, "totalUsd"))],
  ["profit", ({ host }, spoil) => host.push("data", "onAccount", spoil(account, "alltimePnlUsd"))],
  ["region", ({ host }, spoil) => host.push("data", "onAccount", spoil(account, "tradingRegion"))],
  ["wallet status", ({ host }, spoil) => host.push("backend", "onInfo", spoil(backend, "authOk"))],
  ["agent setting", ({ changeState }, spoil) => changeState({ config: spoil(config, "mcpTradeMode") })],
])("an odd %s takes only the parts that show it, and only until it is sound", async (_, send) => {
  // The 5000 ms span the retries at 2000 and 4000, which meet the same odd record and must fail
  // again without harming the frame.
  const app = await startApp({ config, account });
  act(() => void send(app, poison));
  await wait(5000);
  expectFrameToStand();
  expect(failedParts()).not.toEqual([]);

  // Parts don't recover the moment sound data arrives but at their next retry, and one full period
  // of 2000 ms is sure to hold one.
  act(() => void send(app, (record) => record));
  await wait(2000);
  expect(failedParts()).toEqual([]);
});

it.each([
  ["Paper", "tradingRegion"],
  ["Tavrek Stats", "totalOpened"],
])("the dialog behind %s closes with the reason, and opens again later", async (button, field) => {
  const { host } = await startApp({ account: poison(account, field) });
  await press(button);
  expect(screen.queryByRole("dialog")).toBeNull();
  screen.getByText(`This could not be shown: odd ${field}`);
  expectFrameToStand("Paper");

  // The boundary is mounted only while the dialog is open, so the second press gets a new one that
  // remembers no error.
  act(() => host.push("data", "onAccount", account));
  await press(button);
  screen.getByRole("dialog");
});

it("survives a search row that the palette can't show", async () => {
  const { host } = await startApp({ config });
  host.answers.terminal = { search: async () => ({ rows: [{ conditionId: "a", title: {} }] }) as never };
  fireEvent.keyDown(window, { key: "k", ctrlKey: true });
  fireEvent.change(screen.getByRole("combobox"), { target: { value: "rain" } });
  await wait(1000);
  screen.getByText(/^This could not be shown/);
  expectFrameToStand();
});

it("keeps the way back to Paper open when the positions can't be counted", async () => {
  const { host } = await startApp({ config });
  host.push("data", "onPosition", poison({ id: 1, status: "filled" } as BotPosition, "resolved"));
  await wait(200);
  await press("Live");
  await press("Switch to Paper");
  expectFrameToStand("Paper");
});

/**
 * The heading is needed because this page replaces a real one and `expectFrameToStand` looks for a
 * heading of level 1.
 */
function RefusingPage() {
  const toast = useToast();
  return (
    <h1>
      <button type="button" onClick={() => toast.error({ message: "No funds" } as never)}>
        Send
      </button>
    </h1>
  );
}

it("shows a toast whose message is a record", async () => {
  await startApp({ config, pages: { agents: RefusingPage } });
  await press("Send");
  screen.getByText("No funds");
  expectFrameToStand();
});
