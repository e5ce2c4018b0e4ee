/*
 * Holds the wizard's decisions as plain functions, apart from any component. Some read the stored
 * config to find the mission and limits to start from, one turns the final choices into a config
 * patch, and the rest word costs, cadences and model options. Limits pass through the same
 * rounding and clamping when they are saved and when they are compared, so a saved cadence is
 * recognised again.
 */
import { isValidAgentId } from "#model/agents/agentId";
import { DEFAULT_AGENT_ID } from "#model/agents/agentRecord";
import type { AiProviderId } from "#model/ai/aiProviderId";
import { providerModels } from "#model/ai/aiProviders";
import { type AutopilotCadence, autopilotCadences, missionMaxChars } from "#model/ai/autopilotCadences";
import { estimateAutopilotCost } from "#model/ai/estimateAutopilotCost";
import { type AppConfig, type ConfigKey, type ConfigPatch, defaultConfig } from "#model/config/appConfig";
import type { AiStatus, ModelPrice, ProviderCheck } from "#model/engine/ai";
import { clamp } from "#model/values/clamp";
import type { SelectOption } from "#ui/kit/fields/Select";
import { formatNumber, isMissing } from "#ui/kit/formatters";
import { autopilotBounds } from "../autopilotBounds";
import type { AiProviderRow } from "./aiProviders";
import { type Mission, missionTemplates } from "./missionTemplates";

export interface QuickStartChoices {
  provider: AiProviderId;
  /** Empty leaves the choice to the engine. */
  model: string;
  /**
   * Trimmed and cut to missionMaxChars when the patch is built.
   */
  mission: string;
  cadence: AutopilotCadence;
  agentId: string;
}

const MAX_MODEL_OPTIONS = 60;

/** The mission to start from: the user's own, once there is one. */
export function missionOf({ autopilotMission: text }: AppConfig): Mission {
  // Spaces alone count as no mission.
  if (text.trim() === "") return missionTemplates[0];
  // The match is exact: a template changed by a single character becomes the user's own mission.
  return missionTemplates.find((template) => template.text === text) ?? { title: "Your own", text };
}

/** Neither stored nor one of the templates: the user would have to write it again. */
export function isMissionTyped({ text }: Mission, { autopilotMission }: AppConfig): boolean {
  // Both sides are trimmed for the comparison, so added outer spaces do not count as typing.
  const known = [autopilotMission, ...missionTemplates.map((template) => template.text)];
  return !known.some((mission) => mission.trim() === text.trim());
}

/** The limits to start from: the user's own, once one was changed. */
export function cadenceOf(config: AppConfig): AutopilotCadence {
  const own: AutopilotCadence = {
    id: "own",
    label: "Your own",
    blurb: "The limits that are set now.",
    intervalMin: config.autopilotIntervalMin,
    maxRunsPerDay: config.autopilotMaxRunsPerDay,
    dailyTokenBudget: config.autopilotDailyTokenBudget,
    maxSteps: config.autopilotMaxSteps,
  };
  // Limits equal to the defaults are taken as never chosen, so the first cadence is offered in
  // their place, whether or not it has the same numbers.
  if (hasLimits(defaultConfig, own)) return autopilotCadences[0];
  // Finds the cadence that was saved earlier; limits that fit none are offered as they are.
  return autopilotCadences.find((cadence) => hasLimits(config, cadence)) ?? own;
}

/** Always paper, for connected clients too: they share the trade mode with Autopilot. */
export function autopilotQuickStartPatch(choices: QuickStartChoices): ConfigPatch {
  const { provider, model, mission, cadence, agentId } = choices;
  // Trimming before the cut keeps leading spaces from using up the allowed length. An invalid
  // agent id falls back to the default agent.
  return {
    aiProvider: provider,
    aiModel: model.trim(),
    autopilotMission: mission.trim().slice(0, missionMaxChars),
    ...limitsPatch(cadence),
    mcpTradeMode: "paper",
    autopilotEnabled: true,
    autopilotAgentId: isValidAgentId(agentId) ? agentId : DEFAULT_AGENT_ID,
  };
}

export function autopilotCostNote(
  provider: AiProviderRow,
  model: string | null,
  cadence: AutopilotCadence,
  prices: AiStatus["prices"],
): string {
  if (provider.needs === "local") return "Free: it runs on your computer.";
  // A null result means that no estimate can be given, for instance without a known price, and
  // leads to the general wording below.
  const usd = estimateAutopilotCost(cadence.dailyTokenBudget, model ? prices?.[model] : null);
  if (usd !== null) {
    return `At most about $${usd.toFixed(2)} a day on ${model}, if it uses the whole budget. Most days use less.`;
  }
  return provider.id === "openrouter"
    ? "Cost depends on the model you picked. OpenRouter reports what each run really cost."
    : "Cost depends on your provider's pricing. The token budget is the hard cap.";
}

export function describeCadence(cadence: AutopilotCadence): string {
  const { intervalMin, maxRunsPerDay, dailyTokenBudget, maxSteps } = cadence;
  // Whole hours are shown as hours: 120 becomes "2 h", while 90 stays "90 min".
  const interval = intervalMin % 60 === 0 ? `${intervalMin / 60} h` : `${intervalMin} min`;
  return `Every ${interval} · up to ${maxRunsPerDay} runs a day · ${formatNumber(dailyTokenBudget)} tokens a day · ${maxSteps} tool calls a run`;
}

/** The models to choose from: those of a successful check, else those that the engine knows. */
export function listModelOptions(check: ProviderCheck, status: AiStatus | null): SelectOption<string>[] {
  const models = check.ok && check.models?.length ? check.models : providerModels(status, check.provider);
  // Models past the first 60 are not offered.
  return models.slice(0, MAX_MODEL_OPTIONS).map((id) => {
    // Only an explicit false disables a model. One without tool information stays selectable,
    // because nothing is known against it.
    const lacksTools = check.modelInfo?.find((info) => info.id === id)?.tools === false;
    const label = id + (lacksTools ? " (cannot use tools)" : "") + priceSuffix(status?.prices?.[id]);
    return { id, label, disabled: lacksTools };
  });
}

/**
 * Maps a cadence to config keys, with each limit brought into its range.
 */
function limitsPatch(cadence: AutopilotCadence) {
  const { intervalMin, maxRunsPerDay, dailyTokenBudget, maxSteps } = cadence;
  return {
    autopilotIntervalMin: wholeWithin(intervalMin, autopilotBounds.autopilotIntervalMin),
    autopilotMaxRunsPerDay: wholeWithin(maxRunsPerDay, autopilotBounds.autopilotMaxRunsPerDay),
    autopilotDailyTokenBudget: wholeWithin(dailyTokenBudget, autopilotBounds.autopilotDailyTokenBudget),
    autopilotMaxSteps: wholeWithin(maxSteps, autopilotBounds.autopilotMaxSteps),
  } satisfies ConfigPatch;
}

/**
 * Compares what saving the cadence would store, not its raw numbers: an interval of 10 would match
 * a stored 15, the minimum.
 */
function hasLimits(config: AppConfig, cadence: AutopilotCadence): boolean {
  return Object.entries(limitsPatch(cadence)).every(([key, value]) => config[key as ConfigKey] === value);
}

function priceSuffix(price: ModelPrice | undefined): string {
  // Half a price would mislead, so both parts must be known. Prices of 3 and 15 give "$3/$15 per M
  // tokens".
  if (!price || isMissing(price.inPerMTok) || isMissing(price.outPerMTok)) return "";
  return ` · $${price.inPerMTok}/$${price.outPerMTok} per M tokens`;
}

/**
 * The bounds are whole, so clamping after rounding keeps the result whole: for the interval, 14.6
 * rounds to 15 and 2000 becomes 1440.
 */
function wholeWithin(value: number, { min, max }: { min: number; max: number }): number {
  return clamp(Math.round(value), min, max);
}
