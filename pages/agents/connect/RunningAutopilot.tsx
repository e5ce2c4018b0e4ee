/*
 * Tells which agent Autopilot runs as, when it runs next and what its orders are, and lets the
 * user switch it off. The config supplies the agent and the orders, the status hook the next run.
 * Switching off only writes autopilotEnabled; the panel above then shows its offer in place of
 * this view.
 */
import { agentsOfConfig } from "#model/agents/normalizeAgentList";
import type { AppConfig } from "#model/config/appConfig";
import type { AutopilotStatus } from "#model/engine/autopilot";
import { GlassButton } from "#ui/glass/GlassButton";
import { changeConfig } from "#ui/kit/config/changeConfig";
import { focusPageIfLost } from "#ui/kit/focusPageIfLost";
import { formatTime } from "#ui/kit/formatters";
import { useAction } from "#ui/kit/useAction";
import { useAutopilotStatus } from "#ui/shell/ai/useAutopilotStatus";
import { describeAutopilotOrders } from "../autopilot/describeAutopilotOrders";

/** What Autopilot is up to, and the way to end it. */
export function RunningAutopilot({ config }: { config: AppConfig }) {
  const { isBusy, run } = useAction();
  const { current: status } = useAutopilotStatus();
  // Undefined when no agent has the configured id; the sentence then leaves the name out.
  const agent = agentsOfConfig(config).find(({ id }) => id === config.autopilotAgentId);
  // Success removes the pressed button together with this view, which can leave the focus nowhere.
  const switchOff = () =>
    run(() => changeConfig({ autopilotEnabled: false }), { onSettled: focusPageIfLost });
  return (
    <>
      <p className="tavrek-hint">
        <b className="tavrek-ink">Autopilot is on</b>
        {agent && ` and runs as ${agent.name}`}. {describeNextRun(status)} {describeAutopilotOrders(config)}
      </p>
      <div className="tavrek-connect-actions">
        <GlassButton isBusy={isBusy} disabled={isBusy} onClick={switchOff}>
          Switch off
        </GlassButton>
      </div>
    </>
  );
}

/**
 * The order sets the priority: a run in progress comes before a block, and a block before the
 * scheduled time, as that run would not start.
 */
function describeNextRun(status: AutopilotStatus | null): string {
  if (!status) return "";
  if (status.running) return `It is running now: step ${status.step ?? 0}.`;
  if (status.blockedReason) return `Its next run will not start: ${status.blockedReason}`;
  return status.nextRunAt ? `Next run: ${formatTime(status.nextRunAt)}.` : "No run is scheduled yet.";
}
