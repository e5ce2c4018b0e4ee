/*
 * Warns that agents can spend real money and offers the way back to paper. The banner's sentence
 * is put together from the configuration: who is live, the daily cap, the approvals and whether
 * the agents can reach the app at all.
 */
import { liveAgents } from "#model/agents/goLive/agentSelections";
import { agentAccessOff } from "#model/agents/goLive/tradingModes";
import type { AppConfig } from "#model/config/appConfig";
import { GlassButton } from "#ui/glass/GlassButton";
import { Banner } from "#ui/kit/Banner";
import { focusPageIfLost } from "#ui/kit/focusPageIfLost";
import { formatUsd } from "#ui/kit/formatters";
import { useAction } from "#ui/kit/useAction";
import { useActingConfig } from "#ui/shell/ai/useActingConfig";
import { useAgentsToPaper } from "#ui/shell/ai/useAgentsToPaper";
import "./agentsPage.css";

export function LiveBar() {
  const config = useActingConfig();
  const putOnPaper = useAgentsToPaper();
  const { isBusy, run } = useAction();
  // Success can take the whole bar off the page, and the focused button with it, so the focus is
  // looked after once the action has settled.
  const backToPaper = (
    <GlassButton
      isBusy={isBusy}
      disabled={isBusy}
      onClick={() => run(() => putOnPaper(), { onSettled: focusPageIfLost })}
    >
      Back to paper
    </GlassButton>
  );
  return (
    <div className="tavrek-agents-live">
      <Banner tone="loss" title="LIVE: agents can spend real money" action={backToPaper}>
        {describeLiveAgents(config)}
      </Banner>
    </div>
  );
}

/**
 * With one live agent named Owl, a cap of 0 and approvals on, it reads "Set to live: Owl · no cap
 * on what they spend of your USDC in a day, each order waiting for your approval."
 */
function describeLiveAgents(config: AppConfig): string {
  const names = liveAgents(config).map(({ name }) => name);
  // A cap of zero means no cap. Approvals count as off only when the setting is exactly false, so
  // an unset value reads as on.
  const { mcpDailySpendUsd: dailyCap, mcpLiveApproval } = config;
  return [
    `Set to live: ${names.join(", ")} · `,
    dailyCap > 0
      ? `up to ${formatUsd(dailyCap)}/day of your USDC`
      : "no cap on what they spend of your USDC in a day",
    mcpLiveApproval === false ? " — approvals are OFF." : ", each order waiting for your approval.",
    agentAccessOff(config)
      ? " None of them can reach the app right now (the agent server and Autopilot are off)."
      : "",
  ].join("");
}
