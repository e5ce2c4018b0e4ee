import { isValidAgentId } from "#model/agents/agentId";
import type { AgentRecord } from "#model/agents/agentRecord";
import { clientSeat } from "#model/agents/seats/clientSeat";
import { resolveActivitySeat } from "#model/agents/seats/resolveActivitySeat";
import type { SeatRecord } from "#model/agents/seats/seatRecord";
import type { AgentScore, AgentScoreboard, ForecastRecord } from "#model/engine/ai";
import type { Maybe } from "#model/engine/maybe";
import type { StagedEvent } from "../../kit/beats/stagedEvents";
import { validCents } from "../../kit/validCents";

/** A fair value on a market that is still open. */
export interface ForecastCall {
  /** In cents, like `mid`, the market's price at that moment. */
  fair: number;
  mid: number | null;
  /** Milliseconds since the epoch; 0 when unknown. */
  at: number;
}

export interface Forecaster {
  /** Its key in the roster. */
  seatId: string;
  who: SeatRecord;
  /** By condition id. */
  calls: Map<string, ForecastCall>;
  /** All its forecasts, open or not. */
  total: number;
  lastAt: number;
  /** Null until one of its markets has settled. */
  score: AgentScore | null;
}

export type ForecasterRoster = Map<string, Forecaster>;

type Agents = readonly AgentRecord[] | null;

const FORECAST_MAX_AGE_MS = 48 * 3_600_000;

const PANEL_MODELS = new Map([
  ["openai", "gpt"],
  ["anthropic", "claude"],
]);

export function buildForecasterRoster(
  scoreboard: Maybe<AgentScoreboard>,
  agents: Agents,
  now: number,
): ForecasterRoster {
  const roster: ForecasterRoster = new Map();
  const scores = (scoreboard?.byAgent ?? []).filter(({ agentId }) => typeof agentId === "string");
  const scoresByAgent = new Map<Maybe<string>, AgentScore>(scores.map((score) => [score.agentId, score]));

  for (const row of scoreboard?.recent ?? []) {
    if (typeof row.conditionId !== "string") continue;
    const score = scoresByAgent.get(row.agentId);
    const who = resolveActivitySeat({ ...row, source: "mcp" }, agents);
    const seatId = forecasterSeatId(who, row.agentId);
    const forecaster = roster.get(seatId) ?? enrol(roster, seatId, who, score);
    if (typeof score?.total !== "number") forecaster.total += 1;
    addRecentForecast(forecaster, row, now);
  }

  for (const score of scores) {
    const { agentId, clients, models } = score;
    const who = resolveActivitySeat({ agentId, client: clients[0], model: models[0], source: "mcp" }, agents);
    const seatId = forecasterSeatId(who, agentId);
    if (!roster.has(seatId)) enrol(roster, seatId, who, score).total = score.total ?? score.n ?? 0;
  }
  return roster;
}

/** Counts a forecast that has just been made. Null for an event that is none. */
export function addLiveForecast(
  roster: ForecasterRoster,
  event: StagedEvent,
  at: number,
  agents: Agents,
): { ticker: string; seatId: string } | null {
  const forecast = readForecast(event, agents);
  const fair = validCents(forecast?.fairCents);
  if (!forecast?.conditionId || fair === null) return null;
  const { who, seatId, conditionId: ticker } = forecast;

  const forecaster = roster.get(seatId) ?? enrol(roster, seatId, who);
  if (!forecaster.who.model && who.model) forecaster.who = who;
  forecaster.total += 1;
  forecaster.lastAt = Math.max(forecaster.lastAt, at);
  const held = forecaster.calls.get(ticker);
  if (!held || held.at <= at) forecaster.calls.set(ticker, { fair, mid: validCents(forecast.midCents), at });
  return { ticker, seatId };
}

/** One seat for each agent, whichever models and clients drive it. */
function forecasterSeatId(who: SeatRecord, agentId: Maybe<string>): string {
  return isValidAgentId(agentId) ? `agent|${agentId}` : who.id;
}

/** Milliseconds since the epoch, or 0. A time that names no zone is UTC. */
export function parseScoreTime(text: Maybe<string>): number {
  if (typeof text !== "string" || text === "") return 0;
  const hasZone = /z|[+-]\d\d:?\d\d$/i.test(text);
  return Date.parse(hasZone ? text : `${text.replace(" ", "T")}Z`) || 0;
}

function enrol(roster: ForecasterRoster, seatId: string, who: SeatRecord, score?: AgentScore): Forecaster {
  const forecaster: Forecaster = {
    seatId,
    who,
    calls: new Map(),
    total: score?.total ?? 0,
    lastAt: parseScoreTime(score?.lastAt),
    score: score && (score.n ?? 0) > 0 ? score : null,
  };
  roster.set(seatId, forecaster);
  return forecaster;
}

/** The rows come newest first, so the first one on a market stands. */
function addRecentForecast(forecaster: Forecaster, row: ForecastRecord, now: number): void {
  const at = parseScoreTime(row.createdAt);
  forecaster.lastAt = Math.max(forecaster.lastAt, at);
  const fair = validCents(row.fairValueCents);
  const isOpen = (row.outcome ?? null) === null && (at === 0 || now - at <= FORECAST_MAX_AGE_MS);
  if (!isOpen || fair === null || forecaster.calls.has(row.conditionId)) return;
  forecaster.calls.set(row.conditionId, { fair, mid: validCents(row.marketMidCents), at });
}

function readForecast(event: StagedEvent, agents: Agents) {
  if (event.kind === "aiAnalysis") {
    const who = clientSeat({
      source: "panel",
      model: PANEL_MODELS.get(event.provider ?? "") ?? event.provider,
    });
    return { ...event, who, seatId: who.id, midCents: null };
  }
  if (event.kind !== "agentCall") return null;
  if (event.call !== "call" || event.tool !== "record_forecast" || event.outcome !== "ok") return null;
  const who = resolveActivitySeat(event, agents);
  return { ...event, who, seatId: forecasterSeatId(who, event.agentId) };
}
