import type { AgentScoreboard } from "#model/engine/ai";
import type { DiscoverColumn, MarketDetail } from "#model/engine/terminalMarkets";
import { isRecord } from "#model/values/isRecord";
import { tavrek } from "#ui/bridge";
import type { SportsbookFeed } from "./liveView";

/** Null: it can't be read now. Undefined: this host has no such service, so asking again is pointless. */
export type Reading<Value> = Promise<Value | null | undefined>;

const SPORTS_LIST_LENGTH = 100;

export async function fetchSportsMarkets(): Reading<SportsbookFeed> {
  if (!tavrek.terminal?.discover) return undefined;
  const readList = (column: DiscoverColumn) =>
    tavrek.terminal
      .discover({ column, limit: SPORTS_LIST_LENGTH, filters: { categories: ["sports"] } })
      .catch(() => null);
  const [byVolume, closing] = await Promise.all([readList("volume"), readList("closing")]);
  if (!byVolume && !closing) return null;
  const rows = [...(byVolume?.rows ?? []), ...(closing?.rows ?? [])].filter(isMarket);
  return { rows, at: Date.now(), note: rows.length > 0 ? null : (byVolume?.note ?? closing?.note ?? null) };
}

/** One after the other, so that a long list doesn't flood the engine. What can't be read is left out. */
export async function fetchMarkets(conditionIds: readonly string[]): Promise<MarketDetail[] | undefined> {
  if (!tavrek.terminal?.market) return undefined;
  const markets: MarketDetail[] = [];
  for (const conditionId of conditionIds) {
    const reply = await tavrek.terminal.market(conditionId).catch(() => null);
    if (reply?.market && isMarket(reply.market)) markets.push(reply.market);
  }
  return markets;
}

export async function fetchScoreboard(limit = 200): Reading<AgentScoreboard> {
  return tavrek.ai?.scoreboard ? ((await tavrek.ai.scoreboard(limit)) ?? null) : undefined;
}

function isMarket(market: unknown): boolean {
  return isRecord(market) && typeof market.conditionId === "string" && typeof market.title === "string";
}
