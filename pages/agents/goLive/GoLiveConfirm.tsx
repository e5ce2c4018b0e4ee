/*
 * Renders the last phase before going live: the patch spelled out in plain sentences, with the
 * buttons that go back or apply it. It saves nothing itself. The changes come in as a finished
 * patch, the choices and checklist come from the hook's result, and the buttons only call back to
 * the parent. Most rows depend on what the patch holds, so a cap that stays as it is gets no row.
 */
import { agentCapKeys, agentCapLabels } from "#model/agents/goLive/agentCaps";
import { pickedAgentNames } from "#model/agents/goLive/agentSelections";
import { agentsGoLiveSummary } from "#model/agents/goLive/agentsGoLivePatch";
import { agentAccessOff } from "#model/agents/goLive/tradingModes";
import type { AppConfig, ConfigPatch } from "#model/config/appConfig";
import { GlassButton } from "#ui/glass/GlassButton";
import { formatUsd } from "#ui/kit/formatters";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { toneClasses } from "#ui/kit/toneClasses";
import { BlockingSteps, GoLiveFrame } from "./GoLiveFrame";
import type { AgentsGoLive } from "./useAgentsGoLive";

export interface GoLiveConfirmProps {
  config: AppConfig;
  goLive: AgentsGoLive;
  /**
   * Never null here, although the hook reads its own patch as one that may be missing. The parent
   * has to settle that before it renders this phase.
   */
  patch: ConfigPatch;
  /**
   * Turns off both Back and Go live, so no second apply can start from here while the first one
   * runs. Close keeps working.
   */
  isApplying: boolean;
  onBack: () => void;
  onApply: () => void;
  onClose: () => void;
}

/** The last look: exactly what the patch changes. */
export function GoLiveConfirm({
  config,
  goLive,
  patch,
  isApplying,
  onBack,
  onApply,
  onClose,
}: GoLiveConfirmProps) {
  const { agents, choices, record, steps, ready, switchText } = goLive;
  // Resolved from the ticks in the panel, not from the saved modes. With 3 enabled agents and 1
  // picked, 3 > 1 adds the sentence about the others going to paper; with all 3 picked it is left
  // out.
  const names = pickedAgentNames(config, choices);
  // Cap rows test whether the key is in the patch, not whether its value is truthy, so a cap that
  // changes to 0 is still listed. The approval row does test the value: false and a missing key
  // both read as OFF.
  return (
    <GoLiveFrame
      onClose={onClose}
      footer={
        <>
          <BlockingSteps steps={steps} />
          <GlassButton disabled={isApplying} onClick={onBack}>
            Back
          </GlassButton>
          <GlassButton variant="danger" disabled={isApplying || !ready} isBusy={isApplying} onClick={onApply}>
            Go live
          </GlassButton>
        </>
      }
    >
      <p className="tavrek-agents-golive-summary">{agentsGoLiveSummary(choices, names)}</p>
      <ul className="tavrek-agents-golive-changes">
        {patch.accountMode && <li>Switch the whole app from Paper to Live (real money).</li>}
        <li>Set agent trade mode to Live.</li>
        <li>
          Live: {names.join(", ")}.{agents.length > names.length && " Every other agent is set to paper."}
        </li>
        {agentCapKeys
          .filter((key) => key in patch)
          .map((key) => (
            <li key={key}>
              Change {agentCapLabels[key]} to {key === "mcpMaxPositions" ? patch[key] : formatUsd(patch[key])}
              .
            </li>
          ))}
        {patch.mcpLiveApproval ? (
          <li>Approvals ON: every order waits for you.</li>
        ) : (
          <li className="tavrek-loss">Approvals OFF: orders are sent without asking you.</li>
        )}
        <li>
          Nothing else: the forecast-before-buy rule, minimum edge, permissions and every engine's own switch
          stay as they are.
        </li>
      </ul>
      {record.needsAck && choices.recordAck && (
        <p className={toneClasses[record.tone]}>You acknowledged: {record.headline}</p>
      )}
      {switchText && <pre className="tavrek-agents-golive-switch">{switchText}</pre>}
      {agentAccessOff(config) && (
        <NoticeBox tone="warn">
          No agent can reach the app yet: the agent server and Autopilot are both off. Live mode waits until
          you connect one, and that one will be able to spend.
        </NoticeBox>
      )}
    </GoLiveFrame>
  );
}
