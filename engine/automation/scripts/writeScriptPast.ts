/*
 * Fills a new world with three sample scripts and a practice record for one of them. The scripts
 * go into the store first, because the orders need the id that the store gives. The orders are
 * made from the world's own past prices and its seed, not by running the Python.
 */
import { defaultConfig } from "#model/config/appConfig";
import { scriptTemplate } from "#model/scripts/scriptTemplate";
import { practiceCoins } from "../../markets/coinPrices";
import { SMALLEST_ORDER } from "../../money/exchangeOrder";
import { RandomSource } from "../../world/randomSource";
import { HOUR_MS, MINUTE_MS } from "../../world/time";
import type { World } from "../../world/world";
import { contractSides, WindowReading } from "../crypto/windowReading";
import { readHeader } from "./changeScripts";
import { SCRIPT_INTERVAL } from "./scriptInterval";
import { createScriptStore, type StoredScript } from "./scriptStore";

/**
 * Five days at two looks an hour make 240 looks, of which at most 70 become orders.
 */
const SHADOW_HOURS = 5 * 24;
const POLLS_PER_HOUR = 2;
const MAX_ORDERS = 70;

/**
 * Remembers the favorite of each coin in `state`, so it logs only when that changes and not at
 * each call.
 */
const nightOwl = `# tavrek-script v1
# name: Night owl
# description: Buys clear favorites while the US sleeps.

def decide(ctx, state):
    coin, favorite = ctx["asset"], ctx["favorite"]
    if state.get(coin) != favorite:
        state[coin] = favorite
        log(f"{coin} leans {favorite} with {ctx['minsLeft']:.1f} min left")
    if ctx["hourUtc"] >= 12 or ctx["minsLeft"] > 5:
        return None
    ask = ctx.get("upAsk" if favorite == "up" else "downAsk")
    if ask is None or not 0.75 <= ask <= 0.92:
        return None
    return {"side": favorite, "price": "ask", "reason": "quiet hours"}
`;

/**
 * Both phrases have to stand in the template word for word; `replace` leaves the text as it is
 * when it finds nothing.
 */
const lateFavorite = scriptTemplate
  .replace("My Strategy", "Late favorite")
  .replace("Describe what this strategy does.", "Buys the late favorite at 80 to 95 cents.");

/**
 * The sleep inside `decide()` matches the timeout that is stored as this sample's last error.
 */
const oldIdea = `# tavrek-script v1
# name: Old idea
# description: Waits for a better price inside the hook, which is not allowed.

import time

def decide(ctx):
    if ctx["entryCost"] > 0.9:
        time.sleep(2)
    return None
`;

/** Three samples, none of them armed: one that is new, one with a record, one that failed. */
export function writeScriptPast(world: World): void {
  const store = world.part(createScriptStore);
  const add = (code: string, changes: Partial<StoredScript>) => {
    // Later spreads win: what the header says goes over the usual values, and `changes` goes over
    // both.
    const usual = { enabled: true, dryRun: true, assets: null, lastError: null };
    return store.add({ ...usual, code, ...readHeader(code), ...changes });
  };
  add(nightOwl, {});
  const shadow = add(lateFavorite, {});
  const lastError = "decide() took longer than 1 s";
  add(oldIdea, { enabled: false, lastError });
  writeShadowOrders(world, shadow.id);
}

/** What the sample of a late favorite would have bought: it wants an ask of 80 to 95 cents in the last three minutes. */
function writeShadowOrders(world: World, scriptId: string): void {
  const { markets, past } = world;
  const store = world.part(createScriptStore);
  // The same seed gives the same orders each time. The XOR starts a sequence other than that of
  // the bare seed.
  const random = new RandomSource(world.seed ^ 0x5c21);
  const looks = SHADOW_HOURS * POLLS_PER_HOUR;
  let count = 0;
  for (let index = 0; index < looks && count < MAX_ORDERS; index += 1) {
    // Goes from old to new: the first look lies 121 hours before the end of the past, the last one
    // 1.5 hours.
    const moment = past.to - HOUR_MS * (1 + (looks - index) / POLLS_PER_HOUR);
    const coin = random.pick(practiceCoins);
    const market = markets.cryptoWindow(coin, SCRIPT_INTERVAL, moment);
    // Between half a minute and three minutes before the close, which keeps to the late entry that
    // the script waits for.
    const at = market.closesAt - Math.round(random.between(0.5, 3) * MINUTE_MS);
    const reading = new WindowReading(markets, defaultConfig, coin, market, at);
    const entryCents = reading.quote(reading.favorite).askCents;
    // Skipped looks don't count towards the 70. Asks of exactly 80 and 95 cents are taken.
    if (at < past.from || entryCents < 80 || entryCents > 95) continue;
    count += 1;
    // Orders 12, 24, 36, 48 and 60 are shown as refused, so that the record has both kinds.
    const isRefused = count % 12 === 0;
    store.addOrder({
      ...{ scriptId, entryCents, conditionId: market.conditionId, closesAt: market.closesAt },
      ...{ ticker: market.ticker, asset: coin, side: contractSides[reading.favorite] },
      at: new Date(at).toISOString(),
      contracts: SMALLEST_ORDER,
      refused: isRefused,
      note: isRefused ? `${defaultConfig.scriptMaxOpen} positions are open already` : "",
      reason: "late favorite",
    });
  }
}
