/*
 * Shows the last choices before Autopilot is switched on and then stores them. Pressing the
 * primary button sends one config patch that forces paper trading, refreshes the app's view of the
 * config and the engine, and only then moves the wizard on. A failure keeps the user on this step
 * with the error at the top. Notices warn beforehand about settings that the patch will change for
 * other agents too.
 */
import { Fragment, useState } from "react";
import { agentsOfConfig } from "#model/agents/normalizeAgentList";
import type { AutopilotCadence } from "#model/ai/autopilotCadences";
import type { AppConfig } from "#model/config/appConfig";
import { changeConfig } from "#ui/kit/config/changeConfig";
import { formatNumber } from "#ui/kit/formatters";
import { friendlyError } from "#ui/kit/toasts/friendlyError";
import { useAction } from "#ui/kit/useAction";
import { WizardNotice } from "#ui/kit/wizard/WizardNotice";
import { PracticeNote } from "#ui/shell/practice/PracticeNote";
import { useApp } from "#ui/shell/store/useApp";
import { AgentPicker } from "../../AgentPicker";
import type { Mission } from "./missionTemplates";
import { QuickStartStep, type StepNavigation } from "./QuickStartStep";
import { autopilotCostNote, autopilotQuickStartPatch } from "./quickStartRules";
import type { ProviderConnection } from "./useProviderConnection";

/**
 * The choices are owned by the parent, so they survive moving between steps. Only the agent can be
 * changed here, through onAgentChange.
 */
interface ReviewStepProps {
  config: AppConfig;
  navigation: StepNavigation;
  connection: ProviderConnection;
  mission: Mission;
  cadence: AutopilotCadence;
  agentId: string;
  onAgentChange: (agentId: string) => void;
}

export function ReviewStep({
  config,
  navigation,
  connection,
  mission,
  cadence,
  agentId,
  onAgentChange,
}: ReviewStepProps) {
  const refresh = useApp(({ refresh }) => refresh);
  const { isBusy, run } = useAction();
  const [error, setError] = useState<string | null>(null);
  const { provider, model, effectiveModel, status } = connection;
  const agents = agentsOfConfig(config);

  // Runs inside useAction's run, whose isBusy disables the primary button and makes QuickStartStep
  // withhold Back and Skip.
  const turnOn = async () => {
    // Clears the message of an earlier attempt, so that it does not stand beside a new one.
    setError(null);
    try {
      // Paper mode and the enabled flag travel in the same patch, so Autopilot is not switched on
      // by a separate call ahead of the mode change. The whole-account switch is written only when
      // it is on; spreading a falsy value adds no key.
      await changeConfig({
        ...autopilotQuickStartPatch({
          provider: provider.id,
          model,
          mission: mission.text,
          cadence,
          agentId,
        }),
        ...(config.mcpAllowLiveSwitches && { mcpAllowLiveSwitches: false }),
      });
      // RunningStep reads the engine's state and its config error from the app store, so both are
      // refreshed before that step can appear. If a refresh rejects, the wizard stays here as
      // well.
      await Promise.all([refresh.state(), refresh.backend()]);
      navigation.onNext();
    } catch (failure) {
      setError(friendlyError(failure));
    }
  };

  // The keys are the terms on screen and their order is the order of the rows. The model named
  // here is the effective one, while the patch sends the plain choice, which may be empty to leave
  // the decision to the engine.
  const summary = {
    AI: `${provider.name} · ${effectiveModel ?? "default"}`,
    Mission: mission.title,
    Budget: `${cadence.label}: up to ${cadence.maxRunsPerDay} runs and ${formatNumber(cadence.dailyTokenBudget)} tokens a day`,
    Cost: autopilotCostNote(provider, effectiveModel, cadence, status?.prices),
    Trading: "Paper (imaginary money)",
  };
  // onNext must come after the spread: it replaces navigation.onNext, so the button saves first
  // and turnOn does the moving on. The agent picker appears only when there is more than one agent
  // to choose from.
  return (
    <QuickStartStep
      {...navigation}
      title="Turn it on, on paper"
      subtitle="Paper means real Polymarket order books and imaginary money. This never turns on live trading."
      skipLabel="Not now"
      nextLabel="Turn on Autopilot (paper)"
      isBusy={isBusy}
      onNext={() => run(turnOn)}
    >
      {/* What must be read comes first: the end of the step may be scrolled out of view. */}
      {error && (
        <div role="alert">
          <WizardNotice tone="error">{error}</WizardNotice>
        </div>
      )}
      {config.mcpTradeMode === "live" && (
        <WizardNotice tone="warn" title="Agent trading is LIVE right now.">
          Autopilot uses the same trading mode as your connected agents, so this switches ALL agents back to
          Paper. You can switch live back on from the AI Agents page.
        </WizardNotice>
      )}
      {config.mcpAllowLiveSwitches && (
        <WizardNotice tone="warn" title="Agents have whole-account powers.">
          They reach beyond paper, so this switches them off. You can allow them again on the AI Agents page.
        </WizardNotice>
      )}
      <PracticeNote>Nothing is billed.</PracticeNote>
      <dl className="tavrek-box tavrek-quick-start-summary">
        {Object.entries(summary).map(([term, value]) => (
          <Fragment key={term}>
            <dt>{term}</dt>
            <dd>{value}</dd>
          </Fragment>
        ))}
      </dl>
      {agents.length > 1 && (
        <AgentPicker
          agents={agents}
          value={agentId}
          onChange={onAgentChange}
          hint="Autopilot follows this agent's guide and is held to its rules. Its forecasts count on that agent's record."
        />
      )}
      {config.mcpTradeMode === "off" && (
        <WizardNotice tone="info">Agent trading is off right now. This sets it to Paper.</WizardNotice>
      )}
      {provider.needs === "key" && (
        <WizardNotice tone="info">
          Each run is billed to your {provider.name} account. Autopilot stops for the day when it reaches the
          budget above.
        </WizardNotice>
      )}
    </QuickStartStep>
  );
}
