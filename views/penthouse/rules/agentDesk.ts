/*
 * Keeps one agent's desk up to date as its calls come in, and cuts its recent calls into minutes
 * for display. A connect sets just the client, the model and the connection time; other calls go
 * into the lists, counters and pulse, and a successful one on a market may also change the last
 * market and the live forecasts. Records may come out of order, so times only move forward and the
 * calls, orders and pulse are sorted by time, while live forecasts keep their order of arrival.
 */
import type { AgentRecord } from "#model/agents/agentRecord";
import type { EffectiveAgentRails } from "#model/agents/effectiveAgentRails";
import { agentSeat } from "#model/agents/seats/agentSeat";
import type { SeatRecord } from "#model/agents/seats/seatRecord";
import type { AgentScore, ForecastRecord } from "#model/engine/ai";
import type { AgentCallEvent } from "#ui/shell/activity/activityEvents";
import { type ToolGroup, toolGroup } from "./toolGroup";

export type DeskMode = "off" | "paper" | "live";
export type CallOutcome = AgentCallEvent["outcome"];
export type OutcomeCounts = Record<CallOutcome, number>;
export type DeskForecast = Omit<ForecastRecord, "id">;

/** A tool call, with the number and the time of its activity record. */
export interface DeskCall extends AgentCallEvent {
  seq: number;
  at: number;
  group: ToolGroup;
}

export interface LastMarket
  extends Pick<DeskCall, "title" | "fairCents" | "midCents" | "edgeCents" | "side" | "at" | "tool"> {
  conditionId: string;
  /** When the fair value was given. */
  forecastAt: number | null;
}

/** All that the penthouse knows of one agent. Times are milliseconds since the epoch. */
export interface AgentDesk extends OutcomeCounts {
  readonly id: string;
  agent: AgentRecord;
  who: SeatRecord;
  mode: DeskMode;
  enabled: boolean;
  rules: string[];
  caps: Pick<EffectiveAgentRails, "maxOrderUsd" | "dailySpendUsd" | "minEdgeCents">;
  /** Newest first, like `orders` and `forecasts`. */
  readonly calls: DeskCall[];
  readonly orders: DeskCall[];
  forecasts: DeskForecast[];
  /** Forecasts seen as calls, which the scoreboard doesn't list yet. */
  liveForecasts: DeskForecast[];
  /** Oldest first. */
  pulse: Pick<DeskCall, "at" | "outcome">[];
  /** Calls that the engine folded into the reported ones. */
  suppressed: number;
  lastAt: number | null;
  connectAt: number | null;
  client: string | null;
  model: string | null;
  market: LastMarket | null;
  score: AgentScore | null;
  /** Rises with every change. */
  rev: number;
}

const MINUTE_MS = 60_000;
const DESK_CALLS_MAX = 40;
const DESK_ORDERS_MAX = 10;
export const DESK_FORECASTS_MAX = 10;
const DESK_PULSE_WINDOW_MS = 30 * MINUTE_MS;
const DESK_PULSE_MAX = 1200;

export function createDesk(agent: AgentRecord): AgentDesk {
  return {
    id: agent.id,
    agent,
    who: agentSeat(agent),
    mode: "off",
    enabled: agent.enabled,
    rules: [],
    caps: { maxOrderUsd: 0, dailySpendUsd: 0, minEdgeCents: 0 },
    calls: [],
    orders: [],
    forecasts: [],
    liveForecasts: [],
    pulse: [],
    ok: 0,
    refused: 0,
    error: 0,
    suppressed: 0,
    lastAt: null,
    connectAt: null,
    client: null,
    model: null,
    market: null,
    score: null,
    rev: 0,
  };
}

/** Calls may arrive in any order: a replay brings old ones after new ones. */
export function bookCall(desk: AgentDesk, event: AgentCallEvent, seq: number, at: number): void {
  // An event without a client or model leaves the last known one in place.
  desk.client = event.client || desk.client;
  desk.model = event.model || desk.model;
  // A connect is no tool call: it returns before the lists, the counters, the pulse and `lastAt`.
  if (event.call === "connect") {
    desk.connectAt = Math.max(desk.connectAt ?? at, at);
    return;
  }

  const call: DeskCall = { ...event, seq, at, group: toolGroup(event.tool) };
  insertNewestFirst(desk.calls, call, DESK_CALLS_MAX);
  if (call.group === "order") insertNewestFirst(desk.orders, call, DESK_ORDERS_MAX);
  // Counts go on past the lists' caps, and `seq` isn't checked for repeats, so booking a record
  // twice counts it twice.
  desk[call.outcome] += 1;
  desk.suppressed += Math.max(0, call.suppressed ?? 0);
  desk.lastAt = Math.max(desk.lastAt ?? at, at);
  // The window ends at the latest call, not at the clock. With the latest at 12:00, a call from
  // 11:25 that comes in late still raises the counters but is filtered out of the pulse.
  const pulseStart = desk.lastAt - DESK_PULSE_WINDOW_MS;
  // Sorting has to come before the slice, which takes the newest 1200 from the end.
  desk.pulse = [...desk.pulse, { at, outcome: call.outcome }]
    .sort((a, b) => a.at - b.at)
    .filter((entry) => entry.at >= pulseStart)
    .slice(-DESK_PULSE_MAX);

  if (call.outcome !== "ok" || !call.conditionId) return;
  // An older call can't replace a newer market. With no market yet, `at` is compared with itself
  // and passes; at equal times the later arrival wins.
  if (at >= (desk.market?.at ?? at)) desk.market = mergeLastMarket(desk.market, call, call.conditionId);
  // Not bound by the check above: a forecast that comes in late is still listed.
  if (isForecast(call)) addLiveForecast(desk, call, call.conditionId);
}

/**
 * The type check lets a fair value of 0 through, which a test for truth would drop.
 */
export function isForecast({ tool, fairCents }: Pick<DeskCall, "tool" | "fairCents">): boolean {
  return tool === "record_forecast" && typeof fairCents === "number";
}

export function newestFirst(a: DeskCall, b: DeskCall): number {
  // Calls in the same millisecond are told apart by their record number, the higher one first.
  return b.at - a.at || b.seq - a.seq;
}

export function totalOf({ ok, refused, error }: OutcomeCounts): number {
  return ok + refused + error;
}

/** One for each minute, oldest first; the last is the current minute. */
export function pulseBuckets(pulse: AgentDesk["pulse"], now: number, count = 30): OutcomeCounts[] {
  const buckets = Array.from({ length: count }, () => ({ ok: 0, refused: 0, error: 0 }));
  for (const { at, outcome } of pulse) {
    // A call 90 seconds ago is 1 whole minute back and lands in bucket 28 of 30. Calls too old, or
    // later than `now`, give an index outside the array and are skipped.
    const bucket = buckets[count - 1 - Math.floor((now - at) / MINUTE_MS)];
    if (bucket) bucket[outcome] += 1;
  }
  return buckets;
}

/**
 * Works on the list in place, as the desk's `calls` and `orders` are readonly fields. A call older
 * than everything in a full list is cut off again at once.
 */
function insertNewestFirst(list: DeskCall[], call: DeskCall, cap: number): void {
  list.push(call);
  list.sort(newestFirst).splice(cap);
}

/** A read of the same market keeps the fair value and refreshes the mid; another market starts afresh. */
function mergeLastMarket(previous: LastMarket | null, call: DeskCall, conditionId: string): LastMarket {
  // Null for another market, so that its title, fair value and mid can't leak into this one.
  const same = previous?.conditionId === conditionId ? previous : null;
  // The fair value, edge, side and their time move together: all from this call if it is a
  // forecast, else all from the earlier state.
  const forecast = isForecast(call) ? { ...call, forecastAt: call.at } : same;
  return {
    conditionId,
    title: call.title || same?.title || null,
    fairCents: forecast?.fairCents ?? null,
    edgeCents: forecast?.edgeCents ?? null,
    side: forecast?.side ?? null,
    forecastAt: forecast?.forecastAt ?? null,
    midCents: call.midCents ?? same?.midCents ?? null,
    at: call.at,
    tool: call.tool,
  };
}

/**
 * Reads the desk's client and model, so bookCall has to set those first.
 */
function addLiveForecast(desk: AgentDesk, call: DeskCall, conditionId: string): void {
  const row: DeskForecast = {
    createdAt: new Date(call.at).toISOString(),
    conditionId,
    title: call.title,
    model: desk.model,
    client: desk.client,
    agentId: desk.id,
    fairValueCents: call.fairCents,
    marketMidCents: call.midCents,
    outcome: null,
  };
  desk.liveForecasts = [row, ...desk.liveForecasts].slice(0, DESK_FORECASTS_MAX);
}
