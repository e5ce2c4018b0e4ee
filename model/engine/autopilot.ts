import type { AiProviderId } from "../ai/aiProviderId";

/** Engines send what they know: any field may be missing. */
export interface AutopilotStatus {
  enabled?: boolean;
  /** A run is in progress, at tool call `step`. */
  running?: boolean;
  step?: number;
  nextRunAt?: string | null;
  /** Why the next run will not start. */
  blockedReason?: string | null;
  lastError?: string | null;
  model?: string;
  provider?: AiProviderId;
  providerLabel?: string;
  toolCount?: number;
  agentName?: string;
  /** As the engine applies them. */
  limits?: AutopilotLimits;
  today?: AutopilotUsage;
  /** How the provider reports token use. */
  tokenAccounting?: string;
  /** Newest first. */
  runs?: AutopilotRun[];
}

export interface AutopilotLimits {
  intervalMin: number;
  maxRunsPerDay: number;
  dailyTokenBudget: number;
}

export interface AutopilotUsage {
  runs: number;
  tokens: number;
  /** Null when the provider publishes no price. */
  costUsd: number | null;
}

/** How a run ended: "steps", "budget" and "context" name the limit that it reached. */
export type AutopilotRunStatus = "running" | "ok" | "steps" | "budget" | "context" | "stopped" | "error";

export interface AutopilotRun {
  id: string;
  startedAt: string;
  finishedAt: string | null;
  status: AutopilotRunStatus;
  /** What started the run, in the engine's words. */
  trigger: string;
  /** Tool calls made. */
  steps: number;
  /** Both counts are null when the provider reported none. */
  inputTokens: number | null;
  outputTokens: number | null;
  tokensEstimated: boolean;
  costUsd: number | null;
  error: string | null;
  /** The run's report, several lines long. */
  summary: string;
  tools: AutopilotToolCall[];
}

export interface AutopilotToolCall {
  tool: string;
  brief: string;
  ok: boolean;
}
