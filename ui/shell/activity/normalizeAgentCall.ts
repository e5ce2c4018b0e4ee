/*
 * Builds an agentCall event from an untyped payload, field by field, so that nothing unlisted gets
 * through. Small helpers turn each unusable value into null. A missing client, summary or outcome
 * then voids the whole event, while other fields just stay null or take a default.
 */
import { isValidAgentId } from "#model/agents/agentId";
import { cleanAgentName, takeCodePoints } from "#model/agents/agentText";
import { isRecord } from "#model/values/isRecord";
import type { AgentCallEvent } from "./activityEvents";

const conditionIdPattern = /^0x[0-9a-f]{64}$/i;

/** Checks what an engine reports of an agent's tool call; null when it doesn't say who did what. */
export function normalizeAgentCall(payload: unknown): AgentCallEvent | null {
  if (!isRecord(payload)) return null;
  const client = clampText(payload.client, 60);
  const summary = clampText(payload.summary, 120);
  const outcome = oneOf(payload.outcome, ["ok", "refused", "error"]);
  if (!client || !summary || !outcome) return null;
  // The limit is the exact length of an id, "0x" and 64 digits. A longer one ends in "…" after the
  // cut and so fails the pattern, instead of passing as a shortened id.
  const conditionId = clampText(payload.conditionId, 66);
  // The range is checked before rounding, so -0.4 gives null and not zero.
  const durationMs = finiteNumber(payload.durationMs, 0);
  return {
    kind: "agentCall",
    call: payload.kind === "connect" ? "connect" : "call",
    client,
    transport: clampText(payload.transport, 24),
    model: clampText(payload.model, 40),
    tool: clampText(payload.tool, 48),
    outcome,
    reason: clampText(payload.reason, 160),
    summary,
    conditionId: conditionId && conditionIdPattern.test(conditionId) ? conditionId : null,
    title: clampText(payload.title, 120),
    fairCents: finiteNumber(payload.fairCents, 1, 99),
    edgeCents: finiteNumber(payload.edgeCents),
    midCents: finiteNumber(payload.midCents, 1, 99),
    side: oneOf(payload.side, ["yes", "no"]),
    mode: oneOf(payload.mode, ["paper", "live"]),
    durationMs: durationMs === null ? null : Math.round(durationMs),
    suppressed: Math.trunc(finiteNumber(payload.suppressed, 0) ?? 0),
    agentId: isValidAgentId(payload.agentId) ? payload.agentId : null,
    agentName: (typeof payload.agentName === "string" && cleanAgentName(payload.agentName, "")) || null,
  };
}

/** One line of at most `max` characters, the last of them "…" where something was cut. */
function clampText(value: unknown, max: number): string | null {
  if (typeof value !== "string") return null;
  const line = value.replace(/\s+/g, " ").trim();
  // Cutting keeps one place for the ellipsis: with a limit of 60, 100 letters become 59 and "…".
  // Blank text ends as null, like a missing value.
  const isCut = takeCodePoints(line, max) !== line;
  return (isCut ? `${takeCodePoints(line, max - 1)}…` : line) || null;
}

function finiteNumber(value: unknown, min = -Infinity, max = Infinity): number | null {
  // Numeric strings are not converted: "4" gives null. Both bounds are inclusive.
  return typeof value === "number" && Number.isFinite(value) && value >= min && value <= max ? value : null;
}

function oneOf<const Word extends string>(value: unknown, words: readonly Word[]): Word | null {
  return words.find((word) => word === value) ?? null;
}
