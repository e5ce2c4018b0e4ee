/*
 * Builds the settings for scheduled Autopilot runs: a toggle with a dialog that spells out what
 * switching on can cost and do, and the number fields for its limits. The dialog merges two
 * sources, the stored config and the status read from the engine, and prefers the engine's figures
 * wherever it has them. The number fields take their ranges from autopilotBounds and their usage
 * hints from the caller.
 */
import { agentsOfConfig } from "#model/agents/normalizeAgentList";
import { isLocalProvider } from "#model/ai/aiProviders";
import type { AutopilotUsage } from "#model/engine/autopilot";
import { formatNumber, formatUsd } from "#ui/kit/formatters";
import type { NumberSetting, ToggleSetting } from "#ui/kit/settings/setting";
import { readAutopilotStatus } from "#ui/shell/ai/useAutopilotStatus";
import { PracticeNote } from "#ui/shell/practice/PracticeNote";
import { useConfig } from "#ui/shell/store/useConfig";
import { useEngineData } from "#ui/shell/store/useEngineData";
import { autopilotBounds } from "./autopilotBounds";
import { describeAutopilotOrders } from "./describeAutopilotOrders";

/** Switching on asks first; switching off never does. */
export const switchSetting: ToggleSetting = {
  control: "toggle",
  key: "autopilotEnabled",
  label: "Run Autopilot on a schedule",
  hint: "Off by default. Switching it off also stops a run in progress at its next step.",
  confirm: {
    when: true,
    title: "Run an AI agent on a schedule?",
    confirmLabel: "Turn on Autopilot",
    body: <SwitchOnQuestion />,
  },
};

/**
 * Names the limits as the engine applies them. It asks for them itself: a limit typed just before the click is
 * stored only after the dialog has opened, and an older status would understate what can be billed.
 */
function SwitchOnQuestion() {
  const config = useConfig();
  const { autopilotAgentId, autopilotIntervalMin, autopilotMaxRunsPerDay, autopilotDailyTokenBudget } =
    config;
  // These values become part of the key given to useEngineData, so a limit stored while the dialog
  // is open leads to a different key than the one first asked with. A setting that changes the
  // sentences below belongs in this list.
  const settings = [
    config.aiProvider,
    config.aiModel,
    autopilotAgentId,
    autopilotIntervalMin,
    autopilotMaxRunsPerDay,
    autopilotDailyTokenBudget,
  ];
  const { current: status } = useEngineData(["autopilotLimits", ...settings], readAutopilotStatus);
  // The stored value stands in until the status arrives, or when it carries no limits. A limit of
  // 0 from the engine would be kept, since ?? replaces only null and undefined.
  const intervalMin = status?.limits?.intervalMin ?? autopilotIntervalMin;
  const runs = status?.limits?.maxRunsPerDay ?? autopilotMaxRunsPerDay;
  const tokens = status?.limits?.dailyTokenBudget ?? autopilotDailyTokenBudget;
  // An empty name from the engine also falls through to the configured agents, hence || here. If
  // no agent has the stored id either, the text says "the agent you picked".
  const agentName =
    status?.agentName || agentsOfConfig(config).find(({ id }) => id === autopilotAgentId)?.name;
  return (
    <div className="tavrek-stack">
      <div>
        <p>
          Every {intervalMin} minutes the app will call {status?.model || "your AI model"}{" "}
          {isLocalProvider(config.aiProvider)
            ? "on this computer, which costs nothing"
            : "with your own key, and you are billed for every run"}{" "}
          — up to {runs} runs and {formatNumber(tokens)} tokens a day.
        </p>
        <p>
          <b className="tavrek-ink">{describeAutopilotOrders(config)}</b>
        </p>
        <p>
          It can do exactly what your AI Agents settings allow a connected client to do: the trading mode,
          caps, loss stop and permissions all apply, and every buy needs a forecast that clears your minimum
          edge after Polymarket's fee.
        </p>
        <p>
          It runs as {agentName ?? "the agent you picked"}: that agent's guide and rules apply to every run.
        </p>
      </div>
      <PracticeNote>No AI is called and nothing is billed.</PracticeNote>
    </div>
  );
}

/**
 * Without usage for today the two usage hints are undefined, but the fields are still complete.
 */
export function limitSettings(today: AutopilotUsage | undefined): NumberSetting[] {
  // A null cost means there is no price to reckon with, which must not read as zero dollars.
  const cost = today?.costUsd === null ? "cost unknown (no published price)" : formatUsd(today?.costUsd);
  const rows = [
    { key: "autopilotIntervalMin", label: "Every", suffix: "min" },
    {
      key: "autopilotMaxRunsPerDay",
      label: "Runs per day",
      hint: today && `${formatNumber(today.runs)} today`,
    },
    {
      key: "autopilotDailyTokenBudget",
      label: "Token budget / day",
      step: 50_000,
      hint: today && `${formatNumber(today.tokens)} used today · ${cost}`,
    },
    { key: "autopilotMaxSteps", label: "Tool calls per run" },
  ] as const;
  // The literal keys kept by "as const" let each row look up its own range: the autopilotMaxSteps
  // row gains min 3 and max 40.
  return rows.map((row) => ({ ...row, ...autopilotBounds[row.key], control: "number", isWhole: true }));
}
