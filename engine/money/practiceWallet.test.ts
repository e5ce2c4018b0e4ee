/*
 * Sends requests to a test world and looks at what the replies tell about the wallet. One test
 * removes the wallet and connects another; the other joins several replies into one text and
 * searches it for addresses, first without and then with a typed one.
 */
import { expect, test } from "vitest";
import { startTestWorld } from "../testing/startTestWorld";
import { HOUR_MS } from "../world/time";

/**
 * Exactly 40 digits: the lookahead keeps the start of a longer hexadecimal string from counting.
 */
const ADDRESS = /0x[0-9a-f]{40}(?![0-9a-f])/gi;

test("a wallet that was removed takes its balance along, and Paper needs none", async () => {
  const { world, call, advance } = startTestWorld({ pastDays: 3, rhythm: false });
  const { totalUsd } = await call("account", {});
  await call("clearCredentials", {});
  expect(await call("account", {})).toMatchObject({ cashUsd: null, totalUsd: null, sessionPnlUsd: null });
  const removedAt = world.nowIso();
  advance(HOUR_MS);
  // An hour later the curve still ends at the removal, the last moment its balance could be read.
  expect((await call("pnlSeries", { sinceHours: 24 })).at(-1)).toEqual({ at: removedAt, totalUsd });
  expect((await call("tradingStatus", {})).main).toContainEqual(
    expect.objectContaining({ id: "wallet", label: "No wallet needed", state: "ok" }),
  );
  await call("setCredentials", { privateKey: "c0ffee00".repeat(8), env: "mainnet" });
  expect(await call("account", {})).toMatchObject({ cashUsd: expect.any(Number) });
});

test("the only address that any reply shows is the one that the user typed", async () => {
  const { world, call } = startTestWorld({ pastDays: 0, config: { copyEnabled: true } });
  const { conditionId } = world.markets.listOpen()[0] ?? expect.fail("a market");
  const { winners } = await call("dataBiggestWinners", { period: "week" });
  world.applyConfig({ ...world.config, copyWallets: winners.slice(0, 1).map(({ wallet }) => wallet) });
  await call("perpsLink", {});
  const readReplies = async () =>
    JSON.stringify([
      winners,
      await call("credentialStatus", {}),
      await call("perpsStatus", {}),
      await call("copyStatus", {}),
      await call("dataHolders", { conditionId, limit: 8 }),
    ]);
  expect((await readReplies()).match(ADDRESS)).toBeNull();
  expect(await readReplies()).not.toContain("not a wallet address");

  const first = world.wallet.status().address;
  // Four characters ten times make the 40 digits that the form check demands.
  const funder = `0x${"12ab".repeat(10)}`;
  await call("setCredentials", {
    privateKey: "c0ffee00".repeat(8),
    funder,
    signatureType: 3,
    env: "mainnet",
  });
  // One match over all the replies, so the typed address may show up just once.
  expect((await readReplies()).match(ADDRESS)).toEqual([funder]);
  // Going live asks for a new test when the wallet has changed.
  expect(world.wallet.status().address).not.toBe(first);
});
