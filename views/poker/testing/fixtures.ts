/*
 * Builds records for tests around one fixed moment and one market, so that ages and titles come
 * out the same on every run. Each maker spreads its overrides last, so a test names just the
 * fields it cares about. makeSeats passes a board through the real roster and seating code, with
 * AGENTS as the known agents.
 */
import { defaultAgent } from "#model/agents/agentRecord";
import type { AppConfig } from "#model/config/appConfig";
import type { AgentScore, AgentScoreboard, ForecastRecord } from "#model/engine/ai";
import type { AgentCallEvent } from "#ui/shell/activity/activityEvents";
import { buildForecasterRoster } from "../seats/forecasterRoster";
import { assignSeats, type TableSeat } from "../seats/tableSeats";

export const NOW = Date.parse("2026-01-05T12:00:00Z");
export const LAKERS = { conditionId: "lakers", title: "Will the Lakers win tonight?" };

/** Each agent is named by its id in capitals. */
export const AGENTS = [..."abcdefg"].map((id) => ({
  ...defaultAgent(),
  id,
  name: id.toUpperCase(),
  emoji: "🦊",
  guide: "",
}));
export const CONFIG = { mcpAgents: AGENTS } as AppConfig;

/**
 * Counted back from NOW, so minutesAgo(1) is 11:59 UTC on that day, and a negative number gives a
 * later time.
 */
export const minutesAgo = (minutes: number) => new Date(NOW - minutes * 60_000).toISOString();

/**
 * The id is 1 unless overridden, so a test that needs distinct forecasts must pass its own ids.
 */
export function makeForecast(agentId: string | null, fields: Partial<ForecastRecord> = {}): ForecastRecord {
  const made = { id: 1, createdAt: minutesAgo(1), client: null, model: null, outcome: null };
  return { ...LAKERS, ...made, agentId, fairValueCents: 60, marketMidCents: 50, ...fields };
}

export function makeScore(agentId: string, fields: Partial<AgentScore> = {}): AgentScore {
  const figures = { brierAgent: 0.25, brierAgentPaired: 0.2, brierMarket: 0.225, skill: 0.12 };
  const counts = { n: 10, nPaired: 8, total: 12 };
  return {
    agentId,
    ...figures,
    ...counts,
    verdict: "agent-better",
    models: [],
    clients: [],
    lastAt: null,
    ...fields,
  };
}

/**
 * Just these two lists are filled in. Because of the cast, reading another field of the board
 * would compile and give undefined.
 */
export function makeBoard(recent: ForecastRecord[], byAgent: AgentScore[] = []): AgentScoreboard {
  return { recent, byAgent } as AgentScoreboard;
}

export function makeSeats(recent: ForecastRecord[], byAgent: AgentScore[] = []): TableSeat[] {
  return assignSeats(buildForecasterRoster(makeBoard(recent, byAgent), AGENTS, NOW));
}

export function makeForecastCall(agentId: string, fields: Partial<AgentCallEvent> = {}): AgentCallEvent {
  const call = { kind: "agentCall", call: "call", tool: "record_forecast", outcome: "ok" };
  return { ...LAKERS, ...call, agentId, fairCents: 70, midCents: 55, ...fields } as AgentCallEvent;
}
