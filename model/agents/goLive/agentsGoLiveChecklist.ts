/*
 * Builds the steps that the user must get through before agents trade real money, from the
 * settings, the wallet's state and the choices made in the panel. Each helper judges one step, and
 * checklistOf receives the results in the order in which they are shown. A "warn" or an "apply"
 * still leaves the list ready, a "block" does not. Nothing is written here: agentsGoLivePatch
 * turns the same choices into settings, so the two have to judge them alike.
 */
import { isAccountLive } from "../../config/accountMode";
import type { AppConfig } from "../../config/appConfig";
import type { CredentialsByNetwork, RegionStatus } from "../../engine/credentials";
import { formatUsdAbs } from "../../values/formatUsdAbs";
import { type AgentCaps, validateAgentCaps } from "./agentCaps";
import { enabledAgents, pickedAgents } from "./agentSelections";
import type { GoLiveChoices } from "./agentsGoLivePatch";
import { checklistOf, type GoLiveChecklist, type GoLiveStep } from "./goLiveStep";
import type { RecordVerdict } from "./recordVerdict";
import { type WalletCheck, walletStep } from "./walletStep";

export interface AgentsGoLiveInput extends GoLiveChoices {
  config: AppConfig;
  creds: CredentialsByNetwork | null;
  /** The last wallet test made in the panel. */
  verify: WalletCheck | null;
  /** Over all agents. */
  record: Pick<RecordVerdict, "headline" | "needsAck" | "tone">;
  /**
   * Matters only while `record.needsAck` is true, and then lowers the block to a warning, not to
   * "ok".
   */
  recordAck: boolean;
  region: RegionStatus | null | undefined;
}

/** What stands between the agents and real money. */
export function agentsGoLiveChecklist(input: AgentsGoLiveInput): GoLiveChecklist {
  return checklistOf([
    walletStep(input.creds, input.verify, { buys: true, liveRegion: input.region }),
    recordStep(input.record, input.recordAck),
    liveAgentsStep(input.config, input.liveAgentIds),
    capsStep(input.caps),
    approvalStep(input.approval, input.approvalOffAck),
    accountModeStep(input.config),
  ]);
}

function recordStep(record: AgentsGoLiveInput["record"], isAcknowledged: boolean): GoLiveStep {
  const stateOfWeakRecord = isAcknowledged ? "warn" : "block";
  return {
    id: "record",
    title: "Your agents' record",
    state: record.needsAck ? stateOfWeakRecord : "ok",
    detail: record.headline,
  };
}

export function liveAgentsStep(config: AppConfig, ids: readonly string[]): GoLiveStep {
  const step = { id: "agents", title: "Which agents go live" };
  // Ids that are unknown or belong to a switched-off agent drop out here, so ticking only such an
  // agent blocks just as ticking none does. The names below follow the order of the agent list,
  // not that of the ticks.
  const picked = pickedAgents(config, ids);
  if (picked.length === 0) {
    return {
      ...step,
      state: "block",
      detail: "Tick at least one agent. Unticked agents keep trading on paper.",
    };
  }
  const names = picked.map(({ name }) => name).join(", ");
  const verb = picked.length === 1 ? "goes" : "go";
  // Switched-off agents are not counted: with three enabled and one picked this is 2. At 0 the
  // ending about the others is left out.
  const others = enabledAgents(config).length - picked.length;
  const rest = others === 1 ? "; 1 other stays on paper" : `; ${others} others stay on paper`;
  return { ...step, state: "ok", detail: `${names} ${verb} live${others > 0 ? rest : ""}.` };
}

function capsStep(caps: AgentCaps): GoLiveStep {
  const step = { id: "caps", title: "Caps" };
  // The patch runs the same check, so caps that pass here cannot make it null. Only the first
  // error is shown, and the next one appears once that is mended.
  const error = validateAgentCaps(caps);
  if (error) return { ...step, state: "block", detail: error };
  const parts = [
    `${formatUsdAbs(caps.mcpMaxOrderUsd)}/order`,
    `${formatUsdAbs(caps.mcpDailySpendUsd)}/day`,
    `${caps.mcpMaxPositions} positions`,
    `stop after ${formatUsdAbs(caps.mcpDailyLossUsd)} lost in a day`,
  ];
  return { ...step, state: "ok", detail: parts.join(" · ") };
}

/**
 * Two flags have to agree before approvals go off. Unconfirmed, the step blocks, and needsApproval
 * would keep approvals on in the patch as well.
 */
function approvalStep(isApprovalOn: boolean, isOffConfirmed: boolean): GoLiveStep {
  const step = { id: "approval", title: "Approvals" };
  if (isApprovalOn) return { ...step, state: "ok", detail: "Every live order waits for your approval." };
  return isOffConfirmed
    ? { ...step, state: "warn", detail: "OFF: orders that pass the rails are sent without asking you." }
    : { ...step, state: "block", detail: "Turning approvals off needs its own confirmation." };
}

function accountModeStep(config: AppConfig): GoLiveStep {
  const step = { id: "env", title: "Account mode" };
  if (isAccountLive(config)) return { ...step, state: "ok", detail: "The app is already Live." };
  // The user has nothing to do for "apply": agentsGoLivePatch adds the switch of the account mode
  // itself.
  return {
    ...step,
    state: "apply",
    detail:
      "In Paper. Go live switches the whole app to Live — every armed engine listed below starts spending real money.",
  };
}
