/*
 * Connects the terminal's market queries with the engine methods that answer them. Each entry also
 * brings a `whenDown` reply for an engine that isn't running: it has the usual shape, with empty
 * lists and null for figures nobody could work out. Ids and choices from the request are echoed,
 * with a default where the page left them out. The texts come from `backendDownText`, which is
 * given the name of what is missing.
 */
import { emptyCrossVenue } from "#model/engine/emptyReplies";
import type { DiscoverColumn, DiscoverResult } from "#model/engine/terminalMarkets";
import { backendDownText } from "#model/texts/backendDownText";
import { engineCall } from "./engineCall";
import type { GroupHandlers } from "./handlerTable";

/** What the terminal shows of the markets. */
export const terminalMarketHandlers = {
  discover: engineCall({
    method: "terminalDiscover",
    // The listing keeps the column that was asked for; a request without one gets `volume`.
    whenDown: (now, { column }) => emptyListing(column ?? "volume", "the market list", now),
  }),
  search: engineCall({ method: "terminalSearch", whenDown: (now) => emptyListing("volume", "search", now) }),
  market: engineCall({ method: "terminalMarket", whenDown: () => ({ market: null }) }),
  book: engineCall({
    method: "terminalBook",
    // Prices and depths are null, not 0, since a 0 would read as a quote or as an empty side of a
    // real book.
    whenDown: (now, { conditionId, side }) => ({
      conditionId: conditionId ?? "",
      tokenSide: side ?? "yes",
      bids: [],
      asks: [],
      bestBid: null,
      bestAsk: null,
      spreadCents: null,
      midCents: null,
      bidDepthUsd: null,
      askDepthUsd: null,
      available: false,
      fetchedAt: now,
      source: "clob",
      note: backendDownText("the order book"),
    }),
  }),
  history: engineCall({
    method: "terminalHistory",
    // A request with neither side nor interval is answered as `yes` and `1d`. The time goes unused
    // because this reply has no `fetchedAt`.
    whenDown: (_now, { conditionId, side, interval }) => ({
      conditionId: conditionId ?? "",
      side: side ?? "yes",
      interval: interval ?? "1d",
      points: [],
      source: "clob",
      ownFeed: false,
      thin: false,
      note: backendDownText("price history"),
    }),
  }),
  tape: engineCall({
    method: "terminalTape",
    whenDown: (now, { conditionId }) => ({
      conditionId: conditionId ?? "",
      trades: [],
      fetchedAt: now,
      note: backendDownText("the trade tape"),
    }),
  }),
  resolution: engineCall({
    method: "terminalResolution",
    // With 0 of 0 checks there is no score to give. Null keeps that apart from a market that
    // scored 0, and `scoreNote` holds the reason.
    whenDown: (now, { conditionId }) => ({
      conditionId: conditionId ?? "",
      checks: [],
      resolvedCount: 0,
      totalCount: 0,
      score: null,
      scoreNote: backendDownText("the resolution checks"),
      resolverName: null,
      resolutionSource: null,
      fetchedAt: now,
    }),
  }),
  micro: engineCall({
    method: "terminalMicro",
    // No samples have no median, so the spread is null beside a count of 0.
    whenDown: (_now, { conditionId, side }) => ({
      conditionId: conditionId ?? "",
      side: side ?? "yes",
      points: [],
      medianSpreadCents: null,
      sampleCount: 0,
      source: "clob-ws",
      note: backendDownText("our own feed"),
    }),
  }),
  related: engineCall({
    method: "terminalRelated",
    // The sum over no rows would be 0, which would read as a statement about the event; null says
    // that it isn't known.
    whenDown: (now, { conditionId }) => ({
      conditionId: conditionId ?? "",
      eventSlug: null,
      rows: [],
      sumProbability: null,
      negRisk: null,
      fetchedAt: now,
      note: backendDownText("related markets"),
    }),
  }),
  crossVenue: engineCall({
    method: "terminalCrossVenue",
    // The spread has to come first: the fields after it replace those of the empty reply. Placed
    // last, it could overwrite the id and interval of the request.
    whenDown: (now, { conditionId, interval }) => ({
      ...emptyCrossVenue(),
      conditionId: conditionId ?? "",
      interval: interval ?? "1d",
      fetchedAt: now,
      note: backendDownText("the Kalshi comparison"),
    }),
  }),
  health: engineCall({
    method: "terminalHealth",
    whenDown: (now) => ({ providers: [], offline: false, fetchedAt: now }),
  }),
  watchlist: engineCall({ method: "terminalWatchlist", whenDown: () => ({ entries: [] }) }),
} satisfies Partial<GroupHandlers<"terminal">>;

/**
 * Shared by `discover` and `search`, which answer with the same type. `search` has no column of
 * its own and passes `volume` to fill the field. Both counts are 0 because no market was looked
 * at, and `what` goes into the note.
 */
function emptyListing(column: DiscoverColumn, what: string, now: string): DiscoverResult {
  return {
    column,
    rows: [],
    fetchedAt: now,
    skippedForUnknown: 0,
    excluded: 0,
    note: backendDownText(what),
  };
}
