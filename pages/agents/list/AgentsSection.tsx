/*
 * Renders the toolbar and a card for each configured agent, and holds in one state value which
 * dialog is open. Most card callbacks only set that value; the on/off switch goes through toggle,
 * which may open a dialog or wait for a question before anything is stored. The agent list is
 * derived from config on each render, so a stored change appears when config arrives changed
 * through the props. Status, scoreboard, activity and paper accounts come separately, may each be
 * null, and are matched to a card by agent id.
 */
import { Import, Plus } from "lucide-react";
import { useState } from "react";
import { type AgentRecord, DEFAULT_AGENT_ID, MAX_AGENTS } from "#model/agents/agentRecord";
import { duplicateAgent } from "#model/agents/duplicateAgent";
import { agentsOfConfig } from "#model/agents/normalizeAgentList";
import { paperPositionCount } from "#model/agents/paperAccount";
import { upsertAgent } from "#model/agents/upsertAgent";
import type { AppConfig } from "#model/config/appConfig";
import type { AgentScoreboard } from "#model/engine/ai";
import type { AgentActivityLog, McpStatus } from "#model/engine/mcp";
import { GlassButton } from "#ui/glass/GlassButton";
import { lazyComponent } from "#ui/kit/lazyComponent";
import { Section } from "#ui/kit/Section";
import { IsolatedDialog } from "#ui/shell/crash/Isolated";
import { ACTIVITY_LIMIT, type PaperAccounts, type PatchConfig } from "../useAgentsData";
import { useUnaskedOrdersQuestion } from "../useUnaskedOrdersQuestion";
import { AgentCard } from "./AgentCard";
import type { OpenDialog } from "./AgentDialog";
import { useAgentActions } from "./useAgentActions";
import "./agentList.css";

export interface AgentsSectionProps {
  config: AppConfig;
  status: McpStatus | null;
  /** The last poll failed, so the status may predate a change of mode. */
  isStatusStale: boolean;
  board: AgentScoreboard | null;
  /**
   * One log shared by all agents. A card gets the orders with its agent's id, and an order without
   * an agentId goes to DEFAULT_AGENT_ID. The ACTIVITY_LIMIT check uses the length of the whole
   * log, so one busy agent is enough for the other cards to be told that older orders may exist.
   */
  activity: AgentActivityLog | null;
  papers: PaperAccounts | null;
  reloadPapers: () => void;
  /**
   * Handed to useAgentActions, which passes it functions of the newest configuration instead of
   * finished lists.
   */
  patch: PatchConfig;
}

const AgentDialog = lazyComponent(() => import("./AgentDialog"), "AgentDialog");

export function AgentsSection({
  config,
  status,
  isStatusStale,
  board,
  activity,
  papers,
  reloadPapers,
  patch,
}: AgentsSectionProps) {
  // A single value for all dialog kinds, so two can't be open together; null closes. AgentDialog
  // receives the setter too and can replace one dialog with another. The agent inside is the
  // record as it was at the click.
  const [dialog, setDialog] = useState<OpenDialog | null>(null);
  const actions = useAgentActions(patch, reloadPapers);
  const { mayChange, question } = useUnaskedOrdersQuestion();
  const agents = agentsOfConfig(config);
  // Compares with >= so that a list already above the limit also disables New, Import and
  // Duplicate.
  const isFull = agents.length >= MAX_AGENTS;
  // A nullish count becomes 0, and with 0 toggle doesn't open the switchOff dialog.
  const openPositions = ({ id }: AgentRecord) => paperPositionCount(papers?.[id]) ?? 0;

  // Switching off an agent with 2 open paper positions stores nothing yet: it opens the switchOff
  // dialog with the count 2. Otherwise mayChange is shown the list as it would become, and a falsy
  // answer leaves the agent as it is.
  const toggle = async (agent: AgentRecord, isOn: boolean) => {
    if (!isOn && openPositions(agent) > 0) {
      setDialog({ kind: "switchOff", agent, openPositions: openPositions(agent) });
    } else if (await mayChange({ mcpAgents: upsertAgent(agents, { ...agent, enabled: isOn }) })) {
      // The list given to mayChange is only a proposal. setEnabled starts again from the newest
      // configuration, so changes stored while the question was open aren't overwritten.
      await actions.setEnabled(agent, isOn);
    }
  };
  // Nothing is stored here. The copy opens in the editor as a new agent, and duplicateAgent gets
  // the ids in use when it makes it.
  const duplicate = (agent: AgentRecord) => {
    const takenIds = agents.map(({ id }) => id);
    setDialog({ kind: "edit", agent: duplicateAgent(agent, takenIds), isNew: true });
  };

  return (
    <Section
      title="Your agents"
      description="Your own AI traders. Each has its own personality and decision rules, its own token, its own record — and the rails on this page still bind all of them."
    >
      <div className="tavrek-agents-toolbar">
        <GlassButton
          variant="primary"
          icon={Plus}
          disabled={isFull}
          onClick={() => setDialog({ kind: "new" })}
        >
          New agent
        </GlassButton>
        <GlassButton icon={Import} disabled={isFull} onClick={() => setDialog({ kind: "import" })}>
          Import
        </GlassButton>
        <p className="tavrek-hint tavrek-soft">
          {isFull
            ? `That's the most (${MAX_AGENTS}). Delete one to add another.`
            : `${agents.length} of ${MAX_AGENTS}.`}{" "}
          A guide is advice to the model; rules and caps are enforced by the app on every order the agent
          places.
        </p>
      </div>
      <div className="tavrek-agent-cards">
        {agents.map((agent) => (
          <AgentCard
            key={agent.id}
            agent={agent}
            config={config}
            st={status?.agents.find(({ id }) => id === agent.id) ?? null}
            score={board?.byAgent.find(({ agentId }) => agentId === agent.id) ?? null}
            paper={papers?.[agent.id] ?? null}
            orders={
              activity?.orders.filter(({ agentId }) => (agentId || DEFAULT_AGENT_ID) === agent.id) ?? null
            }
            hasOlderOrders={(activity?.orders.length ?? 0) >= ACTIVITY_LIMIT}
            isStatusStale={isStatusStale}
            isClosingPaper={actions.closingIds.includes(agent.id)}
            disableDuplicate={isFull}
            onToggle={(isOn) => toggle(agent, isOn)}
            onConnect={() => setDialog({ kind: "connect", agent })}
            onEdit={() => setDialog({ kind: "edit", agent, isNew: false })}
            onDuplicate={() => duplicate(agent)}
            onExport={() => setDialog({ kind: "share", agent })}
            onResetPaper={() => setDialog({ kind: "resetPaper", agent })}
            onDelete={() => setDialog({ kind: "delete", agent, openPositions: openPositions(agent) })}
          />
        ))}
      </div>
      {question}
      {dialog && (
        <IsolatedDialog onClose={() => setDialog(null)}>
          <AgentDialog
            dialog={dialog}
            setDialog={setDialog}
            config={config}
            status={status}
            actions={actions}
          />
        </IsolatedDialog>
      )}
    </Section>
  );
}
