/*
 * Supplies the agent list and its dialogs with the operations that change agents. Configuration
 * changes go through patch as functions of the newest configuration, while paper accounts are
 * changed over the tavrek.mcp bridge and reloaded afterwards. The inner functions throw on
 * failure, and the returned wrappers turn that into an error toast. save is the exception: its
 * rejection reaches the caller.
 */
import { useState } from "react";
import { type AgentRecord, DEFAULT_AGENT_ID } from "#model/agents/agentRecord";
import { agentsOfConfig } from "#model/agents/normalizeAgentList";
import { upsertAgent } from "#model/agents/upsertAgent";
import type { AppConfig } from "#model/config/appConfig";
import type { AgentPaperClosing } from "#model/engine/mcp";
import { filterKeys } from "#model/values/filterKeys";
import { tavrek } from "#ui/bridge";
import { formatCount } from "#ui/kit/shortFormatters";
import { friendlyError } from "#ui/kit/toasts/friendlyError";
import { useToast } from "#ui/kit/toasts/useToast";
import { useChangeAnnouncement } from "#ui/shell/store/useChangeAnnouncement";
import type { PatchConfig } from "../useAgentsData";

const WARNING_TOAST_MS = 10_000;
const SWITCH_TOAST_MS = 5_000;

/** Every list is built from the newest configuration, so that changes made in quick succession all hold. */
export function useAgentActions(patch: PatchConfig, reloadPapers: () => void) {
  const toast = useToast();
  const announce = useChangeAnnouncement();
  // A list, since closings for several agents can overlap; each one adds its own id and takes it
  // out again.
  const [closingIds, setClosingIds] = useState<readonly string[]>([]);
  const showError = (error: unknown) => toast.error(friendlyError(error));

  // A success toast needs both ok === true and no positions left in open. A reply with ok true and
  // one position still open gets the longer warning toast instead.
  async function closePaperPositions({ id, name }: AgentRecord) {
    setClosingIds((ids) => [...ids, id]);
    // finally also runs when the call rejects, so the agent doesn't stay marked as closing. The
    // rejection itself travels on to the wrapper's showError.
    const reply = await tavrek.mcp
      .closeAgentPaper(id)
      .finally(() => setClosingIds((ids) => ids.filter((other) => other !== id)));
    const text = reply.message || describeClosing(reply, name);
    if (reply.ok === true && !reply.open?.length) toast.success(text);
    else toast.push(text, "warn", WARNING_TOAST_MS);
  }

  // A reply without a portfolio, or no reply at all, counts as not reset and throws before the
  // success toast.
  async function resetPaper({ id, name }: AgentRecord) {
    const account = await tavrek.mcp.paper(id, true);
    if (!account?.portfolio) {
      throw new Error(`${name}'s paper account was not reset: the engine is stopped, or did not confirm it.`);
    }
    toast.success(`${name}'s paper account is back to its starting bankroll.`);
  }

  // Takes only the id from the given agent and changes enabled and updatedAt on the newest stored
  // record, so an outdated copy can't bring back old settings. If the id is gone from the list, no
  // agent is added.
  async function storeEnabled({ id }: AgentRecord, enabled: boolean) {
    const updatedAt = new Date().toISOString();
    await patch((newest) => ({
      mcpAgents: agentsOfConfig(newest).map((agent) =>
        agent.id === id ? { ...agent, enabled, updatedAt } : agent,
      ),
    }));
  }

  // Announces only after patch has resolved; a failed write ends in the error toast alone.
  async function setEnabled(agent: AgentRecord, enabled: boolean) {
    const { name } = agent;
    await storeEnabled(agent, enabled);
    const text = enabled
      ? `${name} is on.`
      : `${name} is off: its token is refused until you switch it back on.`;
    announce(text, "info", SWITCH_TOAST_MS);
  }

  async function remove({ id, name }: AgentRecord) {
    // Assigned inside the patch callback, where the newest configuration is known, and read after
    // the await to choose the message.
    let ranAutopilot = false;
    await patch((newest) => {
      ranAutopilot = newest.autopilotAgentId === id;
      // Spreading false adds no keys, so the Autopilot fields are written only if this agent ran
      // it. Then they change together with the list, and autopilotAgentId isn't left pointing at a
      // deleted agent.
      return {
        mcpAgents: agentsOfConfig(newest).filter((agent) => agent.id !== id),
        ...(ranAutopilot && { autopilotAgentId: DEFAULT_AGENT_ID, autopilotEnabled: false }),
      };
    });
    announce(
      ranAutopilot
        ? `${name} deleted, and Autopilot is off (it ran as ${name}). Pick an agent and switch it back on when you want.`
        : `${name} deleted. Its token no longer works, so clients set up as it are refused.`,
    );
  }

  return {
    /** Agents whose switch-off or deletion waits for the engine to close their paper positions. */
    closingIds,
    /** `before` is the agent as the editor opened it; null for a new one. Rejects when the agent can't be saved. */
    async save(agent: AgentRecord, before: AgentRecord | null) {
      await patch((newest) => {
        // A new agent is stored as given. For an existing one only the editor's changes are
        // applied to the record as it is stored now.
        const saved = before ? withChanges(findAgent(newest, agent.id), before, agent) : agent;
        return { mcpAgents: upsertAgent(agentsOfConfig(newest), saved) };
      });
      announce(!before ? `${agent.name} created. Connect it to a client to start.` : `${agent.name} saved.`);
    },
    // catch comes before finally, so the papers are reloaded after a failure too. The returned
    // promise then resolves either way, and a caller can't tell failure from it.
    closePaperPositions: (agent: AgentRecord) =>
      closePaperPositions(agent).catch(showError).finally(reloadPapers),
    resetPaper: (agent: AgentRecord) => resetPaper(agent).catch(showError).finally(reloadPapers),
    setEnabled: (agent: AgentRecord, enabled: boolean) => setEnabled(agent, enabled).catch(showError),
    /** Without a word, for an agent that is about to be deleted. */
    stop: (agent: AgentRecord) => storeEnabled(agent, false).catch(showError),
    remove: (agent: AgentRecord) => remove(agent).catch(showError),
  };
}

export type AgentActions = ReturnType<typeof useAgentActions>;

function findAgent(config: AppConfig, agentId: string): AgentRecord | undefined {
  return agentsOfConfig(config).find(({ id }) => id === agentId);
}

/**
 * What the editor left alone stays as it is now: the agent may have been switched off, put on paper or given another
 * limit meanwhile.
 */
function withChanges(stored: AgentRecord | undefined, before: AgentRecord, edited: AgentRecord): AgentRecord {
  // Thrown inside the patch callback, before upsertAgent could add the deleted agent again.
  if (!stored) throw new Error(`${before.name} was deleted meanwhile, so nothing was saved.`);
  // Rules are compared one by one. If the editor changed one rule and another was changed in
  // storage meanwhile, both changes hold.
  const rules = { ...stored.rules, ...changedFields(before.rules, edited.rules) };
  // rules must come last: changedFields(before, edited) may contain the editor's whole rules
  // object, which would undo the merge.
  return { ...stored, ...changedFields(before, edited), rules };
}

/**
 * Compares by JSON text, so arrays and nested objects count as equal when their content is the
 * same, even if they are different objects. A different key order inside a nested object counts as
 * a change.
 */
function changedFields<Fields extends object>(before: Fields, edited: Fields): Partial<Fields> {
  return filterKeys(
    edited,
    (key, value) => JSON.stringify(value) !== JSON.stringify(before[key as keyof Fields]),
  );
}

/**
 * Fallback for a reply without a message. The number closed is mentioned only when the reply lists
 * them.
 */
function describeClosing({ ok, closed }: AgentPaperClosing, name: string): string {
  if (ok !== true) return `${name}'s paper positions could not be closed.`;
  return Array.isArray(closed)
    ? `Closed ${formatCount(closed.length, "paper position")} of ${name}'s at the bid.`
    : `${name}'s paper positions were closed.`;
}
