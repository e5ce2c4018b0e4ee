/*
 * Turns what a script answers into positions or shadow records. An entry must pass the checks in
 * order: not entered before, market still open, no obstacle, then price and limits. An order
 * within the limits of an armed script opens a position; one in shadow or refused is written to
 * the store instead. The script is read from the store anew at each use, so a switch between
 * shadow and armed counts at once, for the entries listed as well.
 */
import type { PositionRequest } from "../../bot/draftPosition";
import type { Market } from "../../markets/market";
import { countAffordable } from "../../money/dollars";
import { SMALLEST_ORDER } from "../../money/exchangeOrder";
import type { World } from "../../world/world";
import { windowLengthMs } from "../crypto/pastWindow";
import type { ScriptOrder } from "./scriptAnswers";
import { listEntries, type ScriptEntry } from "./scriptEntries";
import { SCRIPT_INTERVAL } from "./scriptInterval";
import { findObstacle, fitOrder } from "./scriptRails";
import { createScriptStore } from "./scriptStore";
import { coinOf } from "./sideNames";

export interface Offer extends Pick<PositionRequest, "edgePts" | "confidence"> {
  market: Market;
  order: ScriptOrder;
  /** Any, when left out */
  mostSpreadCents?: number;
}

/** What a script holds, buys and sells: in shadow it only records. */
export function createScriptTrader(world: World, id: string) {
  const { markets, positions } = world;
  const store = world.part(createScriptStore);
  const list = () => listEntries(world, store.get(id));
  const listOpen = () => list().filter(({ isOpen }) => isOpen);

  function enter({ market, order, mostSpreadCents = Number.POSITIVE_INFINITY, ...rating }: Offer): void {
    // Looks at all listed entries, closed ones included, so a market whose position was sold isn't
    // bought again while that is still listed.
    const isEntered = list().some(({ conditionId }) => conditionId === market.conditionId);
    // It may have closed while a slow script thought about it.
    if (isEntered || !markets.isOpen(market)) return;
    // A daily loss keeps out entries only.
    if (findObstacle(world, store.get(id)) !== null) return;
    const { config } = world;
    const { name, dryRun, enabled, lastError } = store.get(id);
    const { side, mostCents, reason } = order;
    const { askCents, spreadCents } = markets.quote(market, side);
    const fitted = fitOrder(config, order, askCents, listOpen().length);
    // The ask is above the script's price. This leaves no record, so the script can try again at a
    // later question.
    if (!fitted) return;
    const { contracts } = fitted;
    const isReal = !dryRun && config.accountMode === "live";
    // Only an armed order in Live is held to the wallet's cash. Otherwise the wanted count stands
    // in, and one that is too small has its refusal from `fitOrder` already.
    const affordable = isReal ? countAffordable(world.exchange.freeCashUsd("wallet"), askCents) : contracts;
    const refusals = [
      spreadCents > mostSpreadCents && `the spread is above ${mostSpreadCents}¢`,
      fitted.refusal,
      affordable < SMALLEST_ORDER && "the balance doesn't pay for it",
    ];
    const refusal = refusals.find(Boolean) || null;
    // Holds back only further refusals. An order that fits still goes through after a refused one.
    if (refusal !== null && wasRefusedLately()) return;
    if (refusal === null && !dryRun) {
      // Without a price of its own, an ask of 61.3¢ gives a limit of 62 + 1 = 63¢, which leaves
      // room for a small move. The highest entry caps either case.
      const limitCents = Math.min(config.scriptMaxEntryCents, mostCents ?? Math.ceil(askCents) + 1);
      explain(`buys ${market.ticker}`, reason);
      positions.open({
        ...rating,
        source: `script:${name}`,
        market,
        side,
        contracts,
        limitCents,
        isUrgent: true,
      });
    } else {
      const { conditionId, ticker, closesAt } = market;
      store.addOrder({
        ...{ scriptId: id, conditionId, ticker, closesAt, side, contracts, reason },
        at: world.nowIso(),
        asset: coinOf(market),
        entryCents: askCents,
        refused: refusal !== null,
        note: refusal ?? "",
      });
    }
    // Also tells that its records have changed.
    world.emit("script:status", { id, enabled, lastError });
  }

  /** An order has no room for the script's own words. */
  function explain(action: string, reason: string): void {
    if (reason !== "") world.log("INFO", "trader", `Script “${store.get(id).name}” ${action}: ${reason}`);
  }

  /** One refusal speaks for the rest of a window: what is too much for one market mostly is for the others. */
  function wasRefusedLately(): boolean {
    // Rounds down to the start of the running window: at 10:22 UTC that is 10:15, so a refusal
    // from 10:14 no longer counts.
    const opensAt = world.now() - (world.now() % windowLengthMs(SCRIPT_INTERVAL));
    return store.orders(id).some(({ refused, at }) => refused && Date.parse(at) >= opensAt);
  }

  function sell({ id: positionId, conditionId }: ScriptEntry, reason: string): void {
    explain(`sells ${markets.find(conditionId)?.ticker}`, reason);
    // Takes entries that are positions. The id of a shadow order, such as shadow-7, would become
    // NaN here.
    positions.close(Number(positionId));
  }

  return { list, listOpen, enter, sell };
}
