// @vitest-environment happy-dom

import { act, cleanup, fireEvent, screen, within } from "@testing-library/react";
import { afterEach, beforeAll, beforeEach, describe, expect, it, vi } from "vitest";
import type { ConfigPatch } from "#model/config/appConfig";
import type { ChatBotStatus, PairingCode, RemoteStatus } from "#model/engine/remote";
import { setGlassQuality } from "#ui/glass/glassState";
import { wait } from "#ui/kit/testing/userActions";
import { defaultBackendInfo } from "#ui/shell/store/appStoreValue";
import type { Answers } from "#ui/shell/testing/fakeBridge";
import { renderInApp } from "#ui/shell/testing/renderInApp";
import { RemoteControlPage } from "./RemoteControlPage";

beforeAll(() => setGlassQuality("frost"));
// Polls, delayed answers and countdowns run on a fake clock, which the tests move on with wait.
beforeEach(() => void vi.useFakeTimers());
// Unmounting comes first, so that the components clear their timers on the same fake clock that
// made them.
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

const noBot: ChatBotStatus = { connected: false, lastError: null, paired: [], hasToken: false };
/**
 * Only Telegram can be varied; Discord stays unconnected and without accounts.
 */
const statusWith = (telegram: Partial<ChatBotStatus> = {}): RemoteStatus => ({
  telegram: { ...noBot, ...telegram },
  discord: noBot,
  audit: [],
  fetchedAt: "",
});

/**
 * Starts with remote control on, because the page hides the bots and the log without it. Answers
 * passed in replace the default status.
 */
const open = (remote: Answers["remote"] = {}, config: ConfigPatch = {}) =>
  renderInApp(<RemoteControlPage />, {
    config: { remoteEnabled: true, ...config },
    answers: { remote: { status: async () => statusWith(), ...remote } },
  });
/**
 * Both bot cards have buttons with the same text, so a query has to be limited to the section
 * around one heading.
 */
const card = (name: string) =>
  within(screen.getByRole("heading", { name }).closest("section") as HTMLElement);
/**
 * The async act also lets promises that are already settled run their follow-ups before the test
 * goes on.
 */
const click = (element: HTMLElement) => act(async () => void fireEvent.click(element));
const type = (field: HTMLElement, value: string) => fireEvent.change(field, { target: { value } });

describe("the switches", () => {
  it("sync after the change is stored, and show what came of it although an older poll is under way", async () => {
    // status reads this when it is called, not when it answers. A poll that began before the
    // switch therefore still brings false a second later.
    let connected = false;
    const { config } = await open({
      status: () =>
        new Promise<RemoteStatus>((resolve) => setTimeout(resolve, 1000, statusWith({ connected }))),
      // Becomes true only if the setting was stored before sync was called, so the wrong order
      // fails the test.
      async sync() {
        connected = config().remoteTelegramEnabled;
        return statusWith();
      },
    });
    await click(screen.getByText("Connect the Telegram bot"));
    // Enough for the older poll and one asked after the sync, at 1000 ms each.
    await wait(2000);
    card("Telegram").getByText("connected");
  });

  it("hide everything else while the master switch is off, and leave it stored", async () => {
    const { patches } = await open({}, { remoteTradingEnabled: true });
    await click(screen.getByText("Enable remote control"));
    expect(screen.getAllByRole("switch")).toHaveLength(1);
    // The right to trade isn't in the patch: switching off leaves it stored, and it is dropped on
    // the way back on.
    expect(patches).toEqual([{ remoteEnabled: false }]);
  });

  // The first flip back on finds the right to trade still stored and clears it in the same patch.
  // By the second one it is already off, so the last patch holds the master switch alone.
  it("never bring the right to trade back with the master switch", async () => {
    const { config, patches } = await open({}, { remoteTradingEnabled: true });
    const flip = () => click(screen.getByRole("switch", { name: "Enable remote control" }));
    await flip();
    await flip();
    expect(config()).toMatchObject({ remoteEnabled: true, remoteTradingEnabled: false });
    await flip();
    await flip();
    expect(patches.at(-1)).toEqual({ remoteEnabled: true });
  });

  // The stored cap starts at 100, so 100 marks input that was turned down. 0 must pass, since it
  // means no cap.
  it.each([
    ["", "100"],
    ["-5", "100"],
    ["abc", "100"],
    ["0", "0"],
    ["12.5", "12.5"],
  ])("take %j as a cap of %s", async (typed, shown) => {
    const { config } = await open({}, { remoteTradingEnabled: true });
    const field = screen.getByLabelText<HTMLInputElement>(/^Maximum size/);
    type(field, typed);
    await act(async () => void fireEvent.blur(field));
    expect([field.value, config().remoteMaxOrderUsd]).toEqual([shown, Number(shown)]);
  });
});

// The first call succeeds and all later ones fail. Waiting 6000 ms, the page's polling interval,
// brings the first failure.
it("keeps the last status when a poll fails, and says so", async () => {
  const status = vi
    .fn()
    .mockResolvedValueOnce(statusWith({ connected: true }))
    .mockRejectedValue(new Error("Busy"));
  await open({ status });
  await wait(6000);
  screen.getByText("Not up to date: Busy");
  card("Telegram").getByText("connected");
});

it("doesn't claim that nobody is paired, or wrote, unless a running engine has said so", async () => {
  const { host } = await open({
    status: () => new Promise((resolve) => setTimeout(resolve, 3000, statusWith())),
  });
  const claims = () => screen.queryAllByText(/^Nobody paired|^Nothing yet/);
  expect(claims()).toHaveLength(0);
  await wait(3000);
  // One claim for each of the two bots, and one for the empty log.
  expect(claims()).toHaveLength(3);
  // The default backend info ends the running state. The cards lose their status and stop claiming
  // anything, while the log keeps its last answer and says how old it is.
  await act(async () => host.push("backend", "onInfo", defaultBackendInfo));
  expect(claims().map(({ textContent }) => textContent)).toEqual(["Nothing yet"]);
  screen.getByText(/^as of \d/);
});

// The same text is sent twice: refused at first, which must leave even the spaces in the field,
// then accepted, which empties it.
it("sends a token trimmed, and keeps it in the field only when it is refused", async () => {
  const setToken = vi
    .fn()
    .mockResolvedValueOnce({ ok: false, message: "Unknown token" })
    .mockResolvedValue({ ok: true, message: "Saved" });
  await open({ setToken });
  const field = screen.getByLabelText<HTMLInputElement>("Discord bot token");
  type(field, " abc ");
  await click(card("Discord").getByText("Verify & save"));
  screen.getByText("Unknown token");
  expect([setToken.mock.calls, field.value]).toEqual([[["discord", "abc"]], " abc "]);
  await click(card("Discord").getByText("Verify & save"));
  expect(field.value).toBe("");
});

it.each([
  ["Discord bot token", "Verify & save"],
  ["Discord user id", "Add"],
])("keeps a %s that was typed while the last one was being saved", async (label, button) => {
  // One answer serves both forms: the token form reads ok and message, the user id form reads
  // error.
  const save = () =>
    new Promise<{ ok: true; message: string; error: null }>((resolve) =>
      setTimeout(resolve, 1000, { ok: true, message: "Saved", error: null }),
    );
  await open({ setToken: save, addPaired: save as never });
  const field = screen.getByLabelText<HTMLInputElement>(label);
  // Changes the field after the save has started and before its answer, which takes 1000 ms.
  const saveWhileTyping = async (next: string) => {
    await click(card("Discord").getByText(button));
    type(field, next);
    await wait(1000);
    return field.value;
  };
  type(field, "1");
  // "1" was sent and "2" typed meanwhile, so "2" stays. In the second round "2" is sent and the
  // field still holds "2", so it is cleared.
  expect(await saveWhileTyping("2")).toBe("2");
  expect(await saveWhileTyping("2")).toBe("");
});

// The answer never comes, so the second click is made while the first removal is still pending.
it("removes a paired account also while the engine has yet to answer for another", async () => {
  const unpair = vi.fn(() => new Promise<never>(() => {}));
  const paired = ["1", "2"].map((id) => ({ id, label: "", pairedAt: "" }));
  await open({ unpair, status: async () => statusWith({ paired }) });
  await wait(1000);
  for (const { id } of paired) await click(screen.getByRole("button", { name: `Remove ${id}` }));
  expect(unpair.mock.calls).toEqual([
    ["telegram", "1"],
    ["telegram", "2"],
  ]);
});

describe("a pairing code", () => {
  const generate = () => click(card("Telegram").getByText("Generate pairing code"));
  const readLine = () => screen.queryByText(/^send .*to your bot/)?.textContent;
  // Hands out the replies in order, one for each request; once they are used up, the code is
  // empty.
  const codes = (...replies: [code: string, ttlSec: number][]) => ({
    async pairCode(): Promise<PairingCode> {
      const [code = "", ttlSec = 0] = replies.shift() ?? [];
      return { code, ttlSec, expiresAt: "" };
    },
  });

  it("counts down and goes, and a second one starts afresh", async () => {
    await open(codes(["111", 2], ["222", 3]));
    await generate();
    // The only tick so far came at 1000 ms, which leaves 1 of the 2 seconds. The next code thus
    // arrives in the middle of a running countdown.
    await wait(1500);
    expect(readLine()).toBe("send /pair 111 to your bot · 1s");
    await generate();
    for (const seconds of [3, 2, 1]) {
      expect(readLine()).toBe(`send /pair 222 to your bot · ${seconds}s`);
      await wait(1000);
    }
    expect(readLine()).toBeUndefined();
  });

  it("that is empty is an error, and no code", async () => {
    // The first code would be valid for 60 seconds, so its line can only be gone because the empty
    // reply cleared it.
    await open(codes(["111", 60], ["", 0]));
    await generate();
    await generate();
    screen.getByText(/^No pairing code was made/);
    expect(readLine()).toBeUndefined();
  });
});

it("lists the commands, with a count only for repeated ones", async () => {
  const entry = {
    at: "2026-01-05T10:00:00Z",
    platform: "telegram",
    sender: "7",
    outcome: "accepted",
  } as const;
  // Entries that differ in nothing but the count must still give three rows.
  const audit = [3, 1, undefined].map((count) => ({ ...entry, command: "/pnl", count }));
  await open({ status: async () => ({ ...statusWith(), audit }) });
  expect(screen.getAllByText("/pnl")).toHaveLength(3);
  expect(screen.getAllByText(/^×/).map(({ textContent }) => textContent)).toEqual(["×3"]);
});
