/*
 * Tests the replay of scripts over past moments: one buy for each market, and a time limit that
 * holds for slow scripts. Both feed it handmade questions, so that only the replay and the
 * script's speed matter.
 */
import { expect, test } from "vitest";
import { startTestWorld } from "../../testing/startTestWorld";
import { MINUTE_MS } from "../../world/time";
import { RunningScript } from "./python/runningScript";
import { type Question, startReplay } from "./startReplay";

function pickMarket() {
  const { world } = startTestWorld();
  const [market] = world.markets.listOpen();
  if (!market) throw new Error("There is no market");
  return { world, market };
}

test("a market is bought once, however often it is drawn anew", async () => {
  const { world, market } = pickMarket();
  const replay = startReplay(world, new RunningScript("def decide(ctx): return True", 10));
  // Each question gets its own copy of the market, so the replay can't tell by object identity
  // that it is the same one. The order is fixed too, whatever the script answers.
  const ask = (at: number): Question => ({
    ...{ at, market: { ...market }, asset: "BTC" },
    describe: () => ({}),
    readOrder: () => ({ side: "yes", mostCents: null, contracts: 5, reason: "" }),
  });
  // The second moment is 1 ms later, while the first buy is still held.
  await replay.play("decide", [market.opensAt, market.opensAt + 1], (at) => [ask(at)], 10_000);
  expect(replay.trades).toHaveLength(1);
});

test("a slow script's replay ends in time, and meets all of its span", async () => {
  const { world, market } = pickMarket();
  const code =
    "import time\ndef decide(ctx):\n    start = time.ticks_ms()\n    while time.ticks_ms() - start < 10: pass\n";
  // At 10 ms or more for each answer, all 10,000 items would take at least 100 seconds. The limit
  // of 2 seconds leaves room for about 200.
  const replay = startReplay(world, new RunningScript(code, 10));
  const asked: number[] = [];
  const items = Array.from({ length: 10_000 }, (_, index) => index);
  const startedAt = performance.now();
  const playing = replay.play(
    "decide",
    items,
    (item) => {
      asked.push(item);
      const at = item * MINUTE_MS;
      return [{ at, market, asset: "BTC", describe: () => ({}), readOrder: () => expect.fail("No order") }];
    },
    2000,
  );
  // The engine is busy with something else first.
  while (performance.now() - startedAt < 200);
  await playing;
  expect(performance.now() - startedAt).toBeLessThan(4000);
  expect(replay.played).toBe(asked.length);
  // Items 0 to 1999 fall in the first fifth, and so on. A replay that simply stopped when its time
  // was up would leave the later ones empty.
  const perFifth = [0, 1, 2, 3, 4].map((fifth) => asked.filter((item) => Math.floor(item / 2000) === fifth));
  for (const fifth of perFifth) expect(fifth.length).toBeGreaterThan(5);
});
