/*
 * Keeps the agents' forecasts in a saved section of the world and fills in how their markets
 * ended. add stamps each draft with an id and the market's price at that moment, sorts and trims
 * the list, and saves it. Outcomes are settled lazily: list looks them up and saves what it
 * learned, while findLatest returns the record as stored, so its outcome can still be null after
 * the market is decided.
 */
import type { ForecastRecord } from "#model/engine/ai";
import type { Complete } from "#model/engine/maybe";
import type { Market } from "../markets/market";
import { dropOldest } from "../world/dropOldest";
import type { Shape } from "../world/shape";
import type { World } from "../world/world";
import type { AgentClient } from "./agentClients";

export interface NewForecast {
  who: AgentClient;
  market: Market;
  /** Of YES, 1 to 99. */
  fairCents: number;
  /** Milliseconds since the epoch. */
  at: number;
}

/** Every forecast that an agent committed to; the scoreboard follows from it. */
interface ForecastStore {
  /** In any order. */
  add(forecasts: NewForecast[]): void;
  /** The agent's newest forecast for this market. */
  findLatest(agentId: string, conditionId: string): Complete<ForecastRecord> | null;
  /** Oldest first, with the outcomes known by now. */
  list(): readonly Complete<ForecastRecord>[];
}

/** Of each agent; older forecasts no longer count. */
const KEPT_FORECASTS = 1000;

const forecastShape: Shape = {
  createdAt: "date",
  conditionId: "string",
  agentId: "string",
  fairValueCents: "number",
};

export function createForecastStore({ saved, markets }: World): ForecastStore {
  const section = saved.section(
    "forecasts",
    { forecasts: [] as readonly Complete<ForecastRecord>[], lastId: 0 },
    { forecasts: [forecastShape] },
  );

  // Returns the very same object when nothing is new, which list relies on to notice changes. An
  // unknown or undecided market leaves the outcome null, to be tried again next time.
  function settle(forecast: Complete<ForecastRecord>): Complete<ForecastRecord> {
    if (forecast.outcome !== null) return forecast;
    const market = markets.find(forecast.conditionId);
    const winner = market && markets.outcome(market);
    return winner ? { ...forecast, outcome: winner === "yes" ? 1 : 0 } : forecast;
  }

  return {
    add(drafts) {
      const { forecasts, lastId } = section.value;
      // Ids go on from the last one given, not from the length of the list, so dropping old
      // forecasts never frees an id: after 7, two drafts get 8 and 9.
      const added = drafts.map(({ who, market, fairCents, at }, index) => ({
        id: lastId + index + 1,
        createdAt: new Date(at).toISOString(),
        conditionId: market.conditionId,
        title: market.title,
        agentId: who.agent.id,
        client: who.client,
        model: who.model,
        fairValueCents: fairCents,
        // Of the very moment that is stored, which has no fractions.
        marketMidCents: markets.quote(market, "yes", Math.trunc(at)).midCents,
        outcome: null,
      }));
      // ISO times in UTC sort as text in order of time. The sort is stable, so of two forecasts
      // with the same time the one added later stays last, where findLatest looks first.
      const all = [...forecasts, ...added].sort((a, b) => a.createdAt.localeCompare(b.createdAt));
      const { kept } = dropOldest(all, {
        ownerOf: ({ agentId }) => agentId ?? "",
        length: KEPT_FORECASTS,
        isNeeded: () => false,
      });
      section.save({ forecasts: kept, lastId: lastId + added.length });
    },

    findLatest: (agentId, conditionId) =>
      section.value.forecasts.findLast(
        (forecast) => forecast.agentId === agentId && forecast.conditionId === conditionId,
      ) ?? null,

    list() {
      const { forecasts } = section.value;
      const settled = forecasts.map(settle);
      // Saves only if at least one record was replaced, so that reading the list doesn't write
      // each time.
      if (settled.some((forecast, index) => forecast !== forecasts[index])) {
        section.save({ forecasts: settled });
      }
      return settled;
    },
  };
}
