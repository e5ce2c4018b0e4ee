/*
 * Shows the conditions for trading real money as numbered cards, each with the control that can
 * satisfy it. The steps and whether they are met come from the goLive object; the controls change
 * its choices through choose, and new steps come back from there. Nothing here writes to the
 * config, so closing the dialog drops the choices. The review button opens only when the steps are
 * ready and there is a patch to apply.
 */
import type { ReactNode } from "react";
import { type AgentCapKey, MAX_AGENT_POSITIONS, starterAgentCaps } from "#model/agents/goLive/agentCaps";
import type { AgentScoreboard } from "#model/engine/ai";
import { GlassButton } from "#ui/glass/GlassButton";
import { ChecklistStep } from "#ui/kit/ChecklistStep";
import { type ConfirmQuestion, useConfirm } from "#ui/kit/dialogs/useConfirm";
import { CapField, type CapFieldProps } from "#ui/kit/fields/CapField";
import { ToggleRow } from "#ui/kit/fields/ToggleRow";
import { useSavedCredentials } from "#ui/shell/accountMode/useSavedCredentials";
import { BlockingSteps, GoLiveFrame } from "./GoLiveFrame";
import { LiveAgentRows, RecordPanel } from "./recordPanels";
import type { AgentsGoLive } from "./useAgentsGoLive";

export interface GoLiveChecklistProps {
  goLive: AgentsGoLive;
  scoreboard: AgentScoreboard | null;
  onOpenWallet: () => void;
  onReview: () => void;
  onClose: () => void;
}

/**
 * Splits the cards into two columns. Numbers are given before the split, so the second column goes
 * on with 4.
 */
const STEPS_IN_FIRST_COLUMN = 3;

/**
 * The caps in display order, with what differs between them. The lower bound of 1 is set where
 * they are rendered, so it holds for all of them: a cap of 0, which elsewhere means no cap, isn't
 * offered here.
 */
const capFields: ({ key: AgentCapKey; isWhole?: boolean } & Pick<
  CapFieldProps,
  "label" | "prefix" | "max"
>)[] = [
  { key: "mcpMaxOrderUsd", label: "Per order", prefix: "$" },
  { key: "mcpDailySpendUsd", label: "Spend per day", prefix: "$" },
  { key: "mcpMaxPositions", label: "Open positions", max: MAX_AGENT_POSITIONS, isWhole: true },
  { key: "mcpDailyLossUsd", label: "Daily loss stop", prefix: "$" },
];

/**
 * Asked only when approvals are being turned off. It spells out which protections remain, because
 * the approval step is the one that goes away.
 */
const approvalOffQuestion: ConfirmQuestion = {
  title: "Go live without approvals?",
  confirmLabel: "Turn approvals off",
  danger: true,
  body: (
    <>
      <p className="tavrek-loss">
        Connected agents and Autopilot will send real-money orders the moment they pass the rails, with no
        approval step. A prompt-injected or simply wrong agent gets no second look.
      </p>
      <p>
        The forecast gate and the per-order, daily-spend and daily-loss caps still apply. You will still be
        told about every order.
      </p>
    </>
  ),
};

export function GoLiveChecklist({
  goLive,
  scoreboard,
  onOpenWallet,
  onReview,
  onClose,
}: GoLiveChecklistProps) {
  const { steps, ready, patch, record, choices, choose, switchText } = goLive;
  // Keyed by step id, which has to match the ids in steps: a step without an entry here still gets
  // its card, just without a control. The env entry stays empty when there is no switch text to
  // show.
  const controls: Record<string, ReactNode> = {
    keys: <WalletButtons walletTest={goLive.walletTest} onOpenWallet={onOpenWallet} />,
    record: (
      <RecordPanel record={record} ack={choices.recordAck} onAck={(recordAck) => choose({ recordAck })} />
    ),
    agents: <LiveAgentRows {...goLive} scoreboard={scoreboard} />,
    caps: <CapFields {...goLive} />,
    approval: <ApprovalSwitch {...goLive} />,
    env: switchText && <pre className="tavrek-agents-golive-switch">{switchText}</pre>,
  };
  // The record step hides its own detail line, as RecordPanel fills that card from the record
  // itself.
  const cards = steps.map((step, index) => (
    <ChecklistStep key={step.id} number={index + 1} step={step} hideDetail={step.id === "record"}>
      {controls[step.id]}
    </ChecklistStep>
  ));

  return (
    <GoLiveFrame
      subtitle="Everything that decides whether an agent can spend real money, with its real state. Nothing is changed until the last button."
      onClose={onClose}
      footer={
        <>
          <BlockingSteps steps={steps} />
          <GlassButton onClick={onClose}>Cancel</GlassButton>
          <GlassButton variant="danger" disabled={!ready || !patch} onClick={onReview}>
            Review & go live
          </GlassButton>
        </>
      }
    >
      <div className="tavrek-agents-golive-columns">
        <div>{cards.slice(0, STEPS_IN_FIRST_COLUMN)}</div>
        <div>{cards.slice(STEPS_IN_FIRST_COLUMN)}</div>
      </div>
    </GoLiveFrame>
  );
}

function WalletButtons({
  walletTest,
  onOpenWallet,
}: Pick<AgentsGoLive, "walletTest"> & { onOpenWallet: () => void }) {
  // The test button depends on the saved mainnet key, whichever environment is current. As long as
  // no credentials are loaded the value is undefined, and only the button that opens the wallet
  // page shows.
  const hasKey = useSavedCredentials()?.mainnet?.hasWalletKey;
  const { isTesting, test } = walletTest;
  return (
    <div className="tavrek-agents-golive-row">
      {hasKey && (
        <GlassButton isSmall disabled={isTesting} isBusy={isTesting} onClick={test}>
          Test wallet
        </GlassButton>
      )}
      <GlassButton isSmall onClick={onOpenWallet}>
        Open Wallet
      </GlassButton>
    </div>
  );
}

/**
 * An edit replaces one cap and copies the others, since choose gets the caps as one object.
 * Position counts are rounded, so an entry of 2.6 becomes 3, while dollar amounts are passed on as
 * entered. The starter button replaces all caps at once and, like the fields, changes only the
 * pending choices.
 */
function CapFields({ choices: { caps }, choose }: Pick<AgentsGoLive, "choices" | "choose">) {
  return (
    <>
      <div className="tavrek-agents-golive-quarters">
        {capFields.map(({ key, isWhole, ...field }) => (
          <CapField
            key={key}
            {...field}
            min={1}
            value={caps[key]}
            // Async, so that the field shows the rounded number even when that is the one it had.
            onChange={async (value) =>
              choose({ caps: { ...caps, [key]: isWhole ? Math.round(value) : value } })
            }
          />
        ))}
      </div>
      <div className="tavrek-agents-golive-row">
        <GlassButton isSmall onClick={() => choose({ caps: starterAgentCaps })}>
          Use starter caps
        </GlassButton>
        <span className="tavrek-hint">
          $5/order, $20/day, 3 positions, $10 daily loss. Written when you press Go live.
        </span>
      </div>
    </>
  );
}

/**
 * Turning approvals on takes effect at once; turning them off needs a yes first. If the user
 * cancels, choose isn't called and the switch stays on, because it shows the stored choice and not
 * the click.
 */
function ApprovalSwitch({ choices, choose }: Pick<AgentsGoLive, "choices" | "choose">) {
  // The hook returns the dialog as well as the function that opens it. The dialog has to stay in
  // the rendered output below, or the question would have nowhere to appear.
  const [confirm, dialog] = useConfirm();
  const switchApproval = async (approval: boolean) => {
    // Both values change in one call so that they can't disagree: off is stored together with its
    // acknowledgement, and turning approvals on again clears it, so the next time off is asked
    // anew.
    if (approval || (await confirm(approvalOffQuestion))) choose({ approval, approvalOffAck: !approval });
  };
  return (
    <div className="tavrek-agents-golive-approval">
      <ToggleRow
        label="Ask me before each live order"
        description="Each live order waits for you to approve it (on the AI Agents page, or by phone if remote trading is on), is re-checked against the market when you approve, and expires after 10 minutes."
        checked={choices.approval}
        onChange={switchApproval}
      />
      {dialog}
    </div>
  );
}
