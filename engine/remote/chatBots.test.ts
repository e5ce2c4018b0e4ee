/*
 * Exercises the simulated chat bots through the engine's own calls, with a clock that the test
 * moves by hand. It covers the way from a missing token to a paired phone and its commands, then
 * pairing by hand, and last the folding of repeated commands, which needs no engine.
 */
import { expect, test } from "vitest";
import { startTestWorld } from "../testing/startTestWorld";
import { HOUR_MS, MINUTE_MS } from "../world/time";
import { addCommand } from "./chatBots";

const simulated = expect.stringContaining("simulated");
const telegram = { platform: "telegram" } as const;

test("a bot is connected, paired by code and sends commands only while it is switched on", async () => {
  const engine = startTestWorld({
    pastDays: 0,
    config: { remoteEnabled: true, remoteTelegramEnabled: true },
  });
  expect(await engine.call("remoteStatus", {})).toMatchObject({
    telegram: { connected: false, lastError: expect.stringContaining("token") },
    discord: { connected: false, lastError: null },
  });
  // No token is stored yet, so the code stays unanswered however long the test waits.
  await engine.call("remotePairCode", telegram);
  engine.advance(MINUTE_MS);
  expect(await engine.call("remoteTest", {})).toMatchObject({ sent: 0 });

  await engine.call("remoteSetToken", { ...telegram, token: "made-up" });
  const { code } = await engine.call("remotePairCode", telegram);
  // The invented phone needs eight seconds to send the code.
  engine.advance(10_000);
  const { telegram: bot, audit } = await engine.call("remoteStatus", {});
  expect(bot).toMatchObject({ connected: true, lastError: simulated, paired: [{ label: "Practice phone" }] });
  expect(audit).toMatchObject([{ command: `/pair ${code}`, outcome: "accepted" }]);
  expect(await engine.call("remoteTest", {})).toEqual({ sent: 0, message: simulated });

  engine.advance(HOUR_MS);
  const busy = (await engine.call("remoteStatus", {})).audit;
  // Commands come at most 150 seconds apart, so an hour brings enough of them to see more than one
  // outcome.
  expect(new Set(busy.map(({ outcome }) => outcome)).size).toBeGreaterThan(1);
  engine.world.applyConfig({ ...engine.world.config, remoteEnabled: false });
  // With the main switch off, another hour must add nothing to the log.
  engine.advance(HOUR_MS);
  expect((await engine.call("remoteStatus", {})).audit).toEqual(busy);
});

test("an account is paired once, by an id of the right form", async () => {
  const engine = startTestWorld({ pastDays: 0 });
  const add = (id: string) => engine.call("remoteAddPaired", { platform: "discord", id });
  expect(await add("someone")).toMatchObject({ paired: [], error: expect.stringContaining("digits") });
  // Eighteen digits have the right form. Nobody gave a label, so it is null, unlike that of the
  // invented phone.
  expect(await add("123456789012345678")).toMatchObject({ paired: [{ label: null }], error: null });
  expect(await add("123456789012345678")).toMatchObject({ error: expect.stringContaining("already") });
  const id = "123456789012345678";
  expect(await engine.call("remoteUnpair", { platform: "discord", id })).toEqual({ paired: [] });
});

test("a command that comes again is folded into the one before", () => {
  const entry = { ...telegram, sender: "1", command: "/pnl", outcome: "accepted" };
  const log = ["a", "b", "c"].reduce(
    (old, at) => addCommand(old, { ...entry, at }),
    addCommand([], { ...entry, at: "" }),
  );
  // The first entry and three repeats make 4. `at` moves on to the latest time, while `firstAt`
  // keeps that of the first.
  expect(log).toMatchObject([{ at: "c", count: 4, firstAt: "" }]);
  // Another command from the same sender starts an entry of its own.
  expect(addCommand(log, { ...entry, at: "d", command: "/help" })).toHaveLength(2);
});
