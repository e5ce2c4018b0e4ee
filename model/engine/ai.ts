import type { AiProviderId } from "../ai/aiProviderId";
import type { Expected, Maybe } from "./maybe";

export interface AiStatus {
  enabled: boolean;
  provider: AiProviderId;
  /** Empty for the provider's default model. */
  model: string;
  webSearch: boolean;
  /** Nothing is sent to a cloud provider. */
  offline: boolean;
  models: Partial<Record<AiProviderId, string[] | string>>;
  /** Never the keys themselves. */
  keys: Partial<Record<AiProviderId, AiKeyStatus | boolean>>;
  capabilities?: Partial<Record<AiProviderId, AiCapability>>;
  /** By model id. */
  prices?: Record<string, ModelPrice>;
}

interface AiKeyStatus {
  present: boolean;
  masked?: string | null;
  needsKey?: boolean;
}

export interface AiCapability {
  label: string;
  local: boolean;
  needsKey: boolean;
  /** "curated" when the model list is ranked, most capable first. */
  catalogue: string;
  webSearch: boolean;
  webSearchHow?: string | null;
  toolsHow?: string | null;
  /** How the provider reports token counts. */
  tokens?: string | null;
}

/** Dollars per million tokens. */
export interface ModelPrice {
  inPerMTok: Expected<number>;
  outPerMTok: Expected<number>;
}

export interface AiKeyResult {
  ok: boolean;
  message: string;
  models?: string[];
}

export interface AiModelList {
  ok: boolean;
  models: string[];
  message: string;
}

export interface ProviderCheck {
  ok: boolean;
  provider: AiProviderId;
  message: string;
  models?: string[];
  modelInfo?: { id: string; tools: boolean | null }[];
  model?: string | null;
  /** Whether the chosen model can call tools; null when the provider does not say. */
  tools?: boolean | null;
}

/** The model's view of a price; it never names a number. */
export type AnalysisLean = "cheap" | "rich" | "fair" | "no_view";

export interface AiAnalysis {
  ok: boolean;
  provider: AiProviderId;
  model: string;
  askedAt: string;
  latencyMs: Maybe<number>;
  webSearch: boolean;
  sources: { url: string; title: string | null }[];
  summary: Maybe<string>;
  resolutionNotes: string[];
  drivers: string[];
  unknowns: string[];
  reasoning: string[];
  lean: AnalysisLean | null;
  confidence: Maybe<string>;
  /** Sentences removed because they stated a numeric estimate. */
  redactions: Expected<number>;
  /** Why there is no analysis. */
  reason: Maybe<string>;
  /** What the user can do about `reason`. */
  fix: Maybe<string>;
}

/** Forecasts scored against the market price; a Brier score is a squared error, so lower is better. */
export interface AgentScoreboard {
  overall: ScoreOverall;
  /** Resolved markets needed before a verdict is more than "too-few". */
  minScored: Expected<number>;
  totalForecasts: Expected<number>;
  scoredMarkets: Expected<number>;
  /** Forecast markets that have not resolved yet. */
  pending: Expected<number>;
  byAgent: AgentScore[];
  buckets: ScoreBucket[];
  /** Newest first. */
  recent: ForecastRecord[];
}

export type ScoreVerdict = "too-few" | "indistinguishable" | "agent-better" | "market-better";

interface BrierFigures {
  verdict: ScoreVerdict;
  /** Resolved markets that had a two-sided quote when the forecast was made. */
  nPaired: Expected<number>;
  /** Over all resolved forecasts. */
  brierAgent: Maybe<number>;
  /** Over the paired markets, the ones to compare with `brierMarket`. */
  brierAgentPaired: Maybe<number>;
  brierMarket: Maybe<number>;
  /** A fraction; above 0 when the agents' error was smaller than the market's. */
  skill: Maybe<number>;
}

export interface ScoreOverall extends BrierFigures {
  /** Mean of agent Brier minus market Brier over the paired markets. */
  diffMean: Maybe<number>;
  /** Standard error of `diffMean`. */
  diffSe: Maybe<number>;
}

export interface AgentScore extends BrierFigures {
  agentId: string;
  /** Resolved markets scored. */
  n: Expected<number>;
  /** Forecasts recorded. */
  total: Expected<number>;
  pending?: number | null;
  models: string[];
  clients: string[];
  lastAt: Maybe<string>;
}

/** One calibration bucket; all but `n` are fractions of 1. */
export interface ScoreBucket {
  lo: Expected<number>;
  hi: Expected<number>;
  n: Expected<number>;
  meanForecast: Expected<number>;
  /** Share that resolved YES. */
  hitRate: Expected<number>;
}

export interface ForecastRecord {
  id: number | string;
  /** UTC when the text names no zone, like `lastAt` of an agent's score. */
  createdAt: string;
  conditionId: string;
  title: Maybe<string>;
  agentId: Maybe<string>;
  client: Maybe<string>;
  model: Maybe<string>;
  /** Of YES, 1 to 99. */
  fairValueCents: Expected<number>;
  /** The mid of YES when the forecast was made. */
  marketMidCents: Maybe<number>;
  /** Null while the market is open, 1 for YES, 0 for NO, another fraction for any other resolution. */
  outcome: Maybe<number>;
}
