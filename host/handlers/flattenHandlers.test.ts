import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { defaultConfig } from "#model/config/appConfig";
import type { FlattenPosition } from "#model/engine/terminalOrders";
import { FakeHost } from "../testing/fakeHost";
import { engineHandlers } from "./engineHandlers";

vi.mock("electron", () => ({}));

const held = { conditionId: "fed", side: "yes", size: 80 } as FlattenPosition;
const unsellable = { conditionId: "snow", side: "no", size: 5, blocked: "Nobody bids for it." };
const listed = [held, unsellable];

let host: FakeHost;

beforeEach(() => {
  vi.useFakeTimers();
  host = new FakeHost(engineHandlers);
  host.config = { ...defaultConfig, accountMode: "live" };
  host.reply = { positions: listed };
});
afterEach(() => void vi.useRealTimers());

const preview = ["terminalFlattenWallet", { preview: true }];
const sale = ["terminalFlattenWallet", {}];
const flatten = () => host.ask("terminal.flattenWallet", listed);

it.each<[string, object[]]>([
  ["what was listed", listed],
  ["less than that", [{ ...held, size: 70 }]],
  ["also something that can't be sold", [...listed, { ...unsellable, conditionId: "rain" }]],
])("sells everything while the wallet holds %s", async (_, positions) => {
  host.reply = { positions };
  await flatten();
  expect(host.sent).toEqual([preview, sale]);
});

it.each<[string, object]>([
  ["something was bought", { ...held, conditionId: "rain" }],
  ["more of it was bought", { ...held, size: 90 }],
  ["somebody bids for what nobody wanted", { ...unsellable, blocked: null }],
])("sells nothing once %s: the user hasn't seen it", async (_, position) => {
  host.reply = { positions: [position] };
  expect(await flatten()).toMatchObject({ ok: false, message: expect.stringMatching(/^Nothing was sold/) });
  expect(host.sent).toEqual([preview]);
});

it("sells soon while the engine doesn't say what the wallet holds by now", async () => {
  host.reply = new Promise(() => {});
  void flatten();
  await vi.advanceTimersByTimeAsync(5000);
  expect(host.sent).toEqual([preview, sale]);
  host.reply = new Error("busy");
  await flatten().catch(() => {});
  expect(host.sent).toHaveLength(4);
});

it.each([
  ["the switch to Paper", () => (host.config = defaultConfig)],
  ["a sleep of the computer", () => vi.setSystemTime(Date.now() + 8 * 3_600_000)],
  ["a change of the wallet", () => void host.ask("credentials.clear")],
])("sells nothing after %s during the check", async (_, interrupt) => {
  const asked = flatten();
  interrupt();
  expect(await asked).toMatchObject({ ok: false, message: expect.stringContaining("Nothing was") });
  expect(host.sent).not.toContainEqual(sale);
});
