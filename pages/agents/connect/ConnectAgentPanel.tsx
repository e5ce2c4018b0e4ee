/*
 * Lets the user pick what runs an agent and leads them through connecting it. The chosen tile
 * decides the lower half: a client gets steps, buttons and a first-call line, while Autopilot gets
 * an offer or, once it is on, its running state. One useClientSetup call at the top holds the
 * rows, the busy flag and the last add, which the tiles and steps share. Add and Copy go through
 * that hook, and the time it stores comes back down to FirstCallStatus, which counts its hint from
 * it.
 */
import { Copy, Plus, WandSparkles } from "lucide-react";
import { useState } from "react";
import { DEFAULT_AGENT_ID } from "#model/agents/agentRecord";
import type { McpClientId, McpClientRow } from "#model/mcpClients/mcpClientRow";
import { GlassButton } from "#ui/glass/GlassButton";
import { joinClasses } from "#ui/glass/joinClasses";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { QuietButton } from "#ui/kit/QuietButton";
import { PracticeNote } from "#ui/shell/practice/PracticeNote";
import { useApp } from "#ui/shell/store/useApp";
import { useBackendRunning } from "#ui/shell/store/useBackendRunning";
import { useEngineStarting } from "#ui/shell/store/useEngineStarting";
import { QuickStartModal } from "../autopilot/QuickStartModal";
import { FirstCallStatus } from "./FirstCallStatus";
import { type McpClientChoice, mcpClients } from "./mcpClients";
import { RunningAutopilot } from "./RunningAutopilot";
import { type ClientSetup, useClientSetup } from "./useClientSetup";
import { DEFAULT_SERVER_NAME } from "./useServerName";
import "./connectAgentPanel.css";

/** What runs the agent: a client on this computer, or the application itself. */
export type AgentRunner = McpClientId | "autopilot";

export interface ConnectAgentPanelProps {
  agentId?: string;
  /** Connecting also moves agent trading from off to paper. */
  paperDefault?: boolean;
  /** What "Set up Autopilot" does: open the quick start here, or call `onAutopilot`. */
  autopilotSetup?: "modal" | "callback";
  /**
   * Called by the "AI settings" button in modal mode, and by "Set up Autopilot" itself in callback
   * mode.
   */
  onAutopilot: () => void;
  /**
   * Drops the Autopilot tile and makes Claude Desktop the first choice.
   */
  hideAutopilot?: boolean;
  /** The panel keeps the choice itself unless both are given. */
  runner?: AgentRunner;
  /**
   * Pass it together with `runner`. With `runner` alone, a click changes only the panel's own
   * state, which is then not shown.
   */
  onChooseRunner?: (runner: AgentRunner) => void;
  serverName?: string;
}

export function ConnectAgentPanel(props: ConnectAgentPanelProps) {
  const { agentId = DEFAULT_AGENT_ID, paperDefault = false, hideAutopilot, serverName } = props;
  const isEngineRunning = useBackendRunning();
  const isEngineStarting = useEngineStarting();
  // A config that hasn't loaded counts as not live, so the warning stays hidden until then.
  const isTradingLive = useApp(({ config }) => config?.mcpTradeMode === "live");
  // Kept here and not in ClientSteps, which is remounted for each client: switching tiles would
  // otherwise lose the last add and any open question.
  const setup = useClientSetup(agentId, paperDefault);
  // hideAutopilot counts only on the first render; changing it later does not move the choice.
  const [ownChoice, setOwnChoice] = useState<AgentRunner>(hideAutopilot ? "claude-desktop" : "autopilot");
  // The two defaults stand in separately, each only where its prop is undefined.
  const { runner: selected = ownChoice, onChooseRunner: choose = setOwnChoice } = props;
  // Undefined means that Autopilot is selected, and this is what brings up AutopilotOffer below.
  const client = mcpClients.find(({ id }) => id === selected);
  // `as const` keeps the id a literal, so `choose(id)` receives an AgentRunner and not just a
  // string.
  const tiles = hideAutopilot
    ? mcpClients
    : [{ id: "autopilot", name: "In-app Autopilot (easiest)" } as const, ...mcpClients];

  // ClientSteps is keyed by agent and client, so a switch closes an open snippet and gives
  // FirstCallStatus the fresh start it relies on. The question stands outside that key and
  // survives the switch.
  return (
    <div className="tavrek-connect">
      {paperDefault && isTradingLive && (
        <NoticeBox tone="bad">
          <b>Agent trading is set to LIVE.</b> Connecting a client won't change that: it does not switch them
          to paper. Do that on the AI Agents page if you want to.
        </NoticeBox>
      )}
      {!isEngineRunning && (
        <NoticeBox tone="warn">
          The trading engine isn't running, so there is no agent server to connect to yet.{" "}
          {isEngineStarting ? "It is starting" : "Start it from the status bar"}; these buttons wake up when
          it's running.
        </NoticeBox>
      )}
      <div className="tavrek-chips tavrek-connect-tiles">
        {tiles.map(({ id, name }) => (
          <button
            key={id}
            type="button"
            className={joinClasses("tavrek-chip is-sm", id === selected && "is-on")}
            aria-pressed={id === selected}
            onClick={() => choose(id)}
          >
            {name}
            {setup.rows.some((row) => row.id === id && row.installed) && (
              <span className="tavrek-hint tavrek-win">added</span>
            )}
          </button>
        ))}
      </div>
      {client ? (
        <ClientSteps
          key={`${agentId} ${client.id}`}
          client={client}
          agentId={agentId}
          serverName={serverName}
          setup={setup}
        />
      ) : (
        <AutopilotOffer {...props} />
      )}
      <PracticeNote>{client && "No AI client can connect to this engine."}</PracticeNote>
      {setup.question}
    </div>
  );
}

/**
 * In modal mode the main button opens the quick start here and a second one leads to the AI
 * settings; in callback mode there is one button, and the caller decides what it does.
 */
function AutopilotOffer({ autopilotSetup = "modal", onAutopilot }: ConnectAgentPanelProps) {
  const isEngineRunning = useBackendRunning();
  const config = useApp(({ config }) => config);
  // Outranks autopilotEnabled. Without it the running view would replace QuickStartModal, and
  // unmount it, as soon as the config says Autopilot is on.
  const [isOpen, setIsOpen] = useState(false);
  const isModal = autopilotSetup === "modal";
  // Finishing and closing do the same. With isOpen false the config alone picks the view, so a
  // setup that switched Autopilot on lands on RunningAutopilot.
  const close = () => setIsOpen(false);
  // The setup itself switches Autopilot on, and goes on to show its first run.
  if (config?.autopilotEnabled && !isOpen) return <RunningAutopilot config={config} />;
  return (
    <>
      <p className="tavrek-hint">
        <span className="tavrek-ink">
          Nothing to install: the app runs the agent itself, on a schedule, with an AI you choose.
        </span>{" "}
        Use a cloud key (Claude, OpenAI, OpenRouter or Gemini, billed to you) or a free model on this computer
        (Ollama, LM Studio). It starts on paper, with daily budgets for runs, tokens and tool calls, and stays
        off until you switch it on.
      </p>
      <div className="tavrek-connect-actions">
        <GlassButton
          variant="primary"
          icon={WandSparkles}
          disabled={!isEngineRunning}
          onClick={isModal ? () => setIsOpen(true) : onAutopilot}
        >
          Set up Autopilot
        </GlassButton>
        {isModal && <QuietButton onClick={onAutopilot}>AI settings</QuietButton>}
      </div>
      {isOpen && <QuickStartModal onDone={close} onClose={close} />}
    </>
  );
}

interface ClientStepsProps {
  client: McpClientChoice;
  agentId: string;
  serverName?: string;
  /**
   * The panel's shared instance; calling the hook again here would give a separate busy flag and
   * last add.
   */
  setup: ClientSetup;
}

function ClientSteps({ client, agentId, serverName, setup }: ClientStepsProps) {
  const isEngineRunning = useBackendRunning();
  const [isSnippetShown, setIsSnippetShown] = useState(false);
  const { id, name, oneClick, where } = client;
  // Undefined until the rows have loaded or when none matches this client, so each use below has
  // to cope without it.
  const row = setup.rows.find((row) => row.id === id);
  // `||` and not `??`, so that an empty name falls through too: first the caller's name, then the
  // row's, then the default.
  const server = serverName || row?.serverName || DEFAULT_SERVER_NAME;
  // Until a row says otherwise, a one-click client counts as installable, so its button is there
  // from the first render. The others are set up by copying.
  const canAdd = oneClick && (row?.canInstall ?? true);
  // Cursor normally gets two steps, `where` and the request to use the server; Claude Code gets
  // "Copy the setup." before them. The texts serve as React keys, so they must differ.
  const steps = [...(canAdd ? [] : ["Copy the setup."]), where, `Ask it to use ${server}.`];
  // Holds for Add and Copy. Remove heeds only isBusy, so an entry can be taken out while the
  // engine is stopped.
  const isBlocked = setup.isBusy || !isEngineRunning;

  // The "doesn't look installed" line needs `detected` to be exactly false, as a row that hasn't
  // loaded proves nothing. Copy becomes the primary button where Add is missing. addedAt is passed
  // on only if the last add or copy was for this client: after adding Cursor, the Codex steps
  // still show the plain wait.
  return (
    <>
      <ol className="tavrek-connect-steps tavrek-hint tavrek-soft">
        {steps.map((step) => (
          <li key={step}>{step}</li>
        ))}
      </ol>
      {row?.note && <p className="tavrek-hint">{row.note}</p>}
      {oneClick && row?.detected === false && (
        <p className="tavrek-hint tavrek-warn">
          {name} doesn't look installed on this computer (its settings folder isn't there yet).
        </p>
      )}
      <div className="tavrek-connect-actions">
        {canAdd && (
          <GlassButton
            isSmall
            variant="primary"
            icon={Plus}
            disabled={isBlocked}
            title="Writes the entry into that app's own config file for you. A dated backup of the old file is kept beside it."
            onClick={() => setup.add(client)}
          >
            {row?.installed ? "Re-add" : "Add"} to {name}
          </GlassButton>
        )}
        <GlassButton
          isSmall
          variant={canAdd ? "default" : "primary"}
          icon={Copy}
          disabled={isBlocked}
          title="Puts the setup on your clipboard. It holds no token."
          onClick={() => setup.copy(client)}
        >
          Copy setup
        </GlassButton>
        {row?.snippet && (
          <QuietButton aria-expanded={isSnippetShown} onClick={() => setIsSnippetShown(!isSnippetShown)}>
            {isSnippetShown ? "Hide" : "Show"}
          </QuietButton>
        )}
        {oneClick && <QuietButton onClick={() => setup.openFolder(client)}>Open folder</QuietButton>}
        {oneClick && row?.installed && (
          <QuietButton
            disabled={setup.isBusy}
            title="Remove this agent's entry from that app's config (a backup is kept)"
            onClick={() => setup.remove(client)}
          >
            Remove
          </QuietButton>
        )}
      </div>
      {isSnippetShown && row && <SetupSnippet row={row} />}
      {isEngineRunning && (
        <FirstCallStatus
          client={client}
          agentId={agentId}
          serverName={server}
          addedAt={setup.lastAdded?.id === id ? setup.lastAdded.at : null}
        />
      )}
    </>
  );
}

/** The setup as it stands in the client's own file. */
function SetupSnippet({ row: { configPath, snippet } }: { row: McpClientRow }) {
  // The path, if there is one, gets a line of its own above the text, because `pre` keeps the line
  // break.
  return (
    <pre
      className="tavrek-connect-snippet"
      // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard scrolls it
      tabIndex={0}
    >
      {configPath && <span className="tavrek-muted">{`${configPath}\n`}</span>}
      {snippet}
    </pre>
  );
}
