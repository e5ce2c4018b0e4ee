/*
 * Adds one agent's entry to an AI client, copies it or takes it out, and reports the outcome in a
 * toast. Adding and copying first pass ensureAgentServer, which may ask the user and switches the
 * server on where needed; only then is the host called. A success stamps `lastAdded`, from which
 * the first-call hint is timed. The three actions share one busy flag. An action that asks waits
 * for its answer, so it can't go on unless `question` is on the page.
 */
import { useState } from "react";
import { isAccountLive } from "#model/config/accountMode";
import type { AppConfig, ConfigPatch } from "#model/config/appConfig";
import type { McpClientId } from "#model/mcpClients/mcpClientRow";
import { PRACTICE_TEXT } from "#model/texts/practiceText";
import { tavrek } from "#ui/bridge";
import { changeConfig } from "#ui/kit/config/changeConfig";
import { useConfirm } from "#ui/kit/dialogs/useConfirm";
import { usePolledData } from "#ui/kit/polling/usePolledData";
import { friendlyError } from "#ui/kit/toasts/friendlyError";
import { useToast } from "#ui/kit/toasts/useToast";
import { useAction } from "#ui/kit/useAction";
import { useIsPractice } from "#ui/shell/practice/PracticeNote";
import { useApp } from "#ui/shell/store/useApp";
import type { McpClientChoice } from "./mcpClients";

const ADD_TOAST_MS = 12_000;
const REMOVE_TOAST_MS = 10_000;

/**
 * Only an explicit false counts as approvals being off; an unset value reads as on.
 */
function liveServerQuestion({ mcpLiveApproval }: AppConfig) {
  const rails =
    mcpLiveApproval === false
      ? "without asking you: approvals are OFF, only your caps apply"
      : "your approvals and caps still apply";
  return {
    title: "Agent trading is set to LIVE and the agent server is off.",
    body: [
      `Switching the server on lets a connected agent place REAL-money orders (${rails}). Switch it on?`,
      "Cancel changes nothing. To use paper instead, switch to it on the AI Agents page.",
    ].join("\n\n"),
    confirmLabel: "Switch it on",
    danger: true,
  };
}

/** Writes, copies and removes one agent's entry for an AI client. Render `question` somewhere. */
export function useClientSetup(agentId: string, paperDefault: boolean) {
  const toast = useToast();
  const isPractice = useIsPractice();
  const refreshState = useApp(({ refresh }) => refresh.state);
  // The rows belong to one agent, so agentId is a dependency and another agent gets its own.
  const { data: rows, reload } = usePolledData(() => tavrek.mcp.clients(agentId), 0, [agentId]);
  const { isBusy, run } = useAction();
  const [confirm, question] = useConfirm();
  const [lastAdded, setLastAdded] = useState<{ id: McpClientId; at: number } | null>(null);

  /** False when the user would rather leave the server off. */
  async function ensureAgentServer(): Promise<boolean> {
    // Asked of the host at the moment of the press, so the decision about live trading doesn't
    // rest on what the store last held.
    const config = await tavrek.config.get();
    // Comes before any write, so that a refusal leaves the config as it was.
    if (wouldOpenLiveTrading(config) && !(await confirm(liveServerQuestion(config)))) return false;
    // Holds only what has to change; spreading `false` adds no key. Server off, mode "off" and
    // paperDefault give mcpEnabled true and mode "paper", while a live mode is left alone.
    const patch: ConfigPatch = {
      ...(!config.mcpEnabled && { mcpEnabled: true }),
      ...(paperDefault && config.mcpTradeMode === "off" && { mcpTradeMode: "paper" }),
    };
    if (Object.keys(patch).length > 0) {
      await changeConfig(patch);
      await refreshState();
    }
    return true;
  }

  async function add({ id, name }: McpClientChoice) {
    // The host refuses to add it where Claude Desktop isn't installed.
    const isRefused = id === "claude-desktop" && rows?.find((row) => row.id === id)?.detected === false;
    // Where the host is going to refuse anyway, its own message is enough and the question is
    // skipped.
    if (isPractice && !isRefused && !(await confirm(practiceQuestion(name)))) return;
    if (!(await ensureAgentServer())) return;
    const { ok, message } = await tavrek.mcp.install(id, agentId);
    if (!ok) return toast.push(message || `Couldn't add it to ${name}.`, "error", ADD_TOAST_MS);
    // Stamped only after a success. Adding again gives a later time, so the minute before the hint
    // starts over.
    setLastAdded({ id, at: Date.now() });
    toast.push(message, "success", ADD_TOAST_MS);
  }

  async function copy({ id, name }: McpClientChoice) {
    // The copied setup needs the server on as well, so this too can raise the live-trading
    // question.
    if (!(await ensureAgentServer())) return;
    const { ok, message } = await tavrek.mcp.copyConfig(id, agentId);
    if (!ok) return toast.error(message || "Could not copy the setup.");
    setLastAdded({ id, at: Date.now() });
    toast.success(`${name} setup copied. It holds no token — the app hands the agent its token itself.`);
  }

  async function remove({ id, name }: McpClientChoice) {
    const { ok, message } = await tavrek.mcp.uninstall(id, agentId);
    if (!ok) return toast.push(message || `Couldn't remove it from ${name}.`, "error", REMOVE_TOAST_MS);
    // Clears the stamp only if it is this client's: removing Codex leaves the wait for Cursor as
    // it is.
    setLastAdded((last) => (last?.id === id ? null : last));
    toast.success(message);
  }

  return {
    rows: rows ?? [],
    lastAdded,
    isBusy,
    question,
    // Adding and removing change what the rows report, so both fetch them again; copying does not.
    add: (client: McpClientChoice) => run(() => add(client), { onSettled: reload }),
    copy: (client: McpClientChoice) => run(() => copy(client)),
    remove: (client: McpClientChoice) => run(() => remove(client), { onSettled: reload }),
    // Runs outside `run`, so it doesn't touch the busy flag and has to handle its own rejection.
    openFolder: ({ id }: McpClientChoice) =>
      tavrek.mcp.openConfigFolder(id).then(
        ({ ok, message }) => !ok && message && toast.warn(message),
        (error: unknown) => toast.error(friendlyError(error)),
      ),
  };
}

export type ClientSetup = ReturnType<typeof useClientSetup>;

/**
 * All three must hold. A server that is already on opens nothing new, and on a paper account live
 * agent trading spends no real money.
 */
function wouldOpenLiveTrading(config: AppConfig): boolean {
  return !config.mcpEnabled && config.mcpTradeMode === "live" && isAccountLive(config);
}

function practiceQuestion(clientName: string) {
  return {
    title: "No client can connect to this engine",
    body: `${PRACTICE_TEXT}\n\nThe entry goes into ${clientName}'s real config file, and ${clientName} will report that it can't connect. "Remove" takes it out again.`,
    confirmLabel: "Add anyway",
  };
}
