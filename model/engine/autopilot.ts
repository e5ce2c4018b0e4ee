import type { AiProviderId } from "../ai/aiProviderId";
import type { Expected, Maybe } from "./maybe";

/** Engines send what they know: any field may be missing. */
export interface AutopilotStatus {
  enabled?: boolean;
  /** A run is in progress, at tool call `step`. */
  running?: boolean;
  step?: number | null;
  nextRunAt?: string | null;
  /** Why the next run will not start. */
  blockedReason?: string | null;
  lastError?: string | null;
  model?: string;
  provider?: AiProviderId;
  providerLabel?: string;
  toolCount?: number | null;
  agentName?: string;
  /** As the engine applies them. */
  limits?: AutopilotLimits;
  today?: AutopilotUsage;
  /** How the provider reports token use. */
  tokenAccounting?: string;
  /** Newest first. */
  runs?: AutopilotRun[];
}

interface AutopilotLimits {
  intervalMin: Expected<number>;
  maxRunsPerDay: Expected<number>;
  dailyTokenBudget: Expected<number>;
}

export interface AutopilotUsage {
  runs: Expected<number>;
  tokens: Expected<number>;
  /** Null when the provider publishes no price. */
  costUsd: Maybe<number>;
}

/** How a run ended: "steps", "budget" and "context" name the limit that it reached. */
export type AutopilotRunStatus = "running" | "ok" | "steps" | "budget" | "context" | "stopped" | "error";

/**
 * Ends at its next step when `autopilotEnabled` is switched off; one that was asked for before doesn't begin any more.
 */
export interface AutopilotRun {
  id: string;
  startedAt: string;
  finishedAt: Maybe<string>;
  status: AutopilotRunStatus;
  /** What started the run, in the engine's words. */
  trigger: string;
  /** Tool calls made. */
  steps: Expected<number>;
  /** Both counts are null when the provider reported none. */
  inputTokens: Maybe<number>;
  outputTokens: Maybe<number>;
  tokensEstimated: boolean;
  costUsd: Maybe<number>;
  error: Maybe<string>;
  /** The run's report, several lines long. */
  summary: Expected<string>;
  tools: AutopilotToolCall[];
}

export interface AutopilotToolCall {
  tool: string;
  brief: Expected<string>;
  ok: boolean;
}
