/*
 * Builds agents, configs, desk books, activity records and a measuring canvas for tests, around
 * one fixed moment. The makers fill in defaults and let `fields` override them, so a test names
 * just what matters to it. makeBook goes through makeConfig and makeAgent, and makeCall wraps
 * makeCallEvent in a numbered record.
 */
import { type AgentRecord, defaultAgent } from "#model/agents/agentRecord";
import { type AppConfig, defaultConfig } from "#model/config/appConfig";
import type { AgentScoreboard } from "#model/engine/ai";
import { recordCanvas } from "#ui/kit/canvas/testing/recordCanvas";
import type { AgentCallEvent } from "#ui/shell/activity/activityEvents";
import type { StagedRecord } from "../../kit/beats/stagedEvents";
import { DeskBook } from "../rules/DeskBook";

export const NOW = Date.parse("2026-03-02T12:00:00Z");

/**
 * Shared by all tests that load the same copy of this module, so numbers rise from one to the
 * next; compare their order, not their values.
 */
let lastSeq = 0;

export function makeAgent(id: string, fields: Partial<AgentRecord> = {}): AgentRecord {
  return { ...defaultAgent(), id, name: id.toUpperCase(), emoji: "🦊", color: "#112233", ...fields };
}

export function makeConfig(agents: AgentRecord[], fields: Partial<AppConfig> = {}): AppConfig {
  // The default agent comes first, so the config holds one agent more than was passed in.
  return { ...defaultConfig, mcpEnabled: true, mcpAgents: [defaultAgent(), ...agents], ...fields };
}

/** With the agents "a0", "a1" and so on. */
export function makeBook(agentCount: number): DeskBook {
  const book = new DeskBook();
  book.sync(makeConfig(Array.from({ length: agentCount }, (_, index) => makeAgent(`a${index}`))));
  return book;
}

export function makeCallEvent(fields: Partial<AgentCallEvent> = {}): AgentCallEvent {
  // Stands before `fields` in the result, so a test can replace the tool, outcome or summary.
  const read = { tool: "get_market", outcome: "ok", summary: "Read a market" };
  return {
    kind: "agentCall",
    call: "call",
    client: "Owl",
    agentId: "a0",
    ...read,
    ...fields,
  } as AgentCallEvent;
}

export function makeCall(fields: Partial<AgentCallEvent> = {}, at = NOW): StagedRecord {
  lastSeq += 1;
  return { seq: lastSeq, at, ev: makeCallEvent(fields) };
}

export function makeBoard(fields: { recent?: object[]; byAgent?: object[] } = {}): AgentScoreboard {
  return { recent: [], byAgent: [], ...fields } as unknown as AgentScoreboard;
}

/** Every character is `characterWidth` pixels wide. */
export function measuringCanvas(characterWidth = 1) {
  const canvas = recordCanvas();
  // Spreading counts code points: "🦊" has a length of 2 but measures as one character.
  canvas.context.measureText = (text) => ({ width: [...text].length * characterWidth }) as TextMetrics;
  return canvas;
}
