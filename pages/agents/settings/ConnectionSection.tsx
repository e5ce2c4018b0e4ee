/*
 * Lets the user switch the MCP server on or off and choose its port, and shows whether it is
 * listening and who is connected. Settings come from the config and go back through write, which
 * may put a question to the user first. The state shown comes from status instead, so the switch
 * and the status line can differ, for instance when the server is enabled but failed to start.
 * Unknown values are kept apart from empty ones throughout.
 */
import { CircleCheck, CircleMinus, TriangleAlert } from "lucide-react";
import type { AppConfig, ConfigPatch } from "#model/config/appConfig";
import type { AgentServerSession, McpStatus } from "#model/engine/mcp";
import { Card } from "#ui/kit/Card";
import { formatNumber, formatTime, missingMark } from "#ui/kit/formatters";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { Section } from "#ui/kit/Section";
import { SettingsGrid } from "#ui/kit/settings/SettingsGrid";
import type { Setting } from "#ui/kit/settings/setting";
import { formatCount } from "#ui/kit/shortFormatters";
import type { PatchConfig } from "../useAgentsData";
import { useUnaskedOrdersQuestion } from "../useUnaskedOrdersQuestion";
import "./agentSettings.css";

export interface ConnectionSectionProps {
  config: AppConfig;
  /**
   * Null while the state is unknown, which is shown as such and not as off.
   */
  status: McpStatus | null;
  /** Missing while nobody knows who is connected. */
  sessions?: readonly AgentServerSession[];
  /** Why the status could not be read. */
  error: string | null;
  patch: PatchConfig;
}

/**
 * Each key is the config field that the control reads and writes. The port range starts above the
 * ports that Unix-like systems reserve for privileged programs and ends at the highest port number
 * there is.
 */
const serverSettings: readonly Setting[] = [
  {
    key: "mcpEnabled",
    control: "toggle",
    label: "Allow AI agents",
    hint: "Starts the server. Off by default; switching it off closes the port immediately. What agents may trade is set under Trading below.",
  },
  {
    key: "mcpPort",
    control: "number",
    label: "Port",
    hint: "Change it if another program owns 47615. Clients set up from this app follow it.",
    min: 1024,
    max: 65535,
    isWhole: true,
  },
];

export function ConnectionSection({ config, status, sessions, error, patch }: ConnectionSectionProps) {
  const { mayChange, question } = useUnaskedOrdersQuestion();
  // Both settings pass through here, so neither can be written before mayChange has agreed. If it
  // answers false, patch is never called and the config stays as it was.
  const write = async (change: ConfigPatch) => {
    if (await mayChange(change)) await patch(change);
  };
  // The question element has to be rendered along with the card, as it belongs to the hook whose
  // answer write waits for.
  return (
    <Section
      title="Connection"
      description="A loopback MCP server inside the app. Nothing outside this computer can reach it."
    >
      <Card>
        <McpServerStatus status={status} error={error} />
        <div className="tavrek-agents-split">
          <div>
            <SettingsGrid settings={serverSettings} config={config} write={write} />
          </div>
          <ConnectedClients sessions={sessions} />
        </div>
      </Card>
      {question}
    </Section>
  );
}

/**
 * The tool and agent counts appear only while the server runs. An empty agent list is counted as 1
 * agent. In the notice the server's own last error takes precedence, and the error of reading the
 * status fills in when there is none.
 */
function McpServerStatus({ status, error }: Pick<ConnectionSectionProps, "status" | "error">) {
  const { Icon, tone, state } = describeServer(status);
  return (
    <div className="tavrek-server-status">
      <p>
        <Icon className={`tavrek-icon ${tone}`} aria-hidden />
        <b>MCP server</b> <span className={tone}>{state}</span>
        {status?.running && (
          <span className="tavrek-hint">
            {formatNumber(status.toolCount)} tools · {formatCount(status.agents.length || 1, "agent")}
          </span>
        )}
      </p>
      <NoticeBox tone="warn">{status?.lastError || error}</NoticeBox>
    </div>
  );
}

/**
 * The order of the checks matters. A null status is ruled out first, and a running server counts
 * as listening even if it has a last error, which the notice still shows.
 */
function describeServer(status: McpStatus | null) {
  if (!status) return { Icon: CircleMinus, tone: "tavrek-missing", state: "status unknown" };
  if (status.running) {
    return {
      Icon: CircleCheck,
      tone: "tavrek-win",
      state: `listening on 127.0.0.1:${status.port ?? missingMark}`,
    };
  }
  // Enabled but not running reads as not listening, so it can't be mistaken for a server that was
  // switched off. A last error changes only the icon and tone, not these words.
  const state = status.enabled ? "not listening" : "off";
  return status.lastError
    ? { Icon: TriangleAlert, tone: "tavrek-warn", state }
    : { Icon: CircleMinus, tone: "tavrek-missing", state };
}

/**
 * An empty list and a missing one share the hint but not its first words: an empty list says that
 * nobody has connected yet, a missing one shows the mark for an unknown value.
 */
function ConnectedClients({ sessions }: Pick<ConnectionSectionProps, "sessions">) {
  return (
    <div className="tavrek-agents-pane">
      <h3 className="tavrek-label">Connected clients</h3>
      {!sessions?.length ? (
        <p className="tavrek-hint">
          {sessions ? "None yet." : missingMark} A client appears here once it connects. The app has to stay
          open while an agent uses it.
        </p>
      ) : (
        <ul
          className="tavrek-server-clients"
          // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard scrolls it
          tabIndex={0}
        >
          {sessions.map(({ id, client, version, reads, writes, refused, lastSeen }) => (
            <li key={id}>
              <span className="tavrek-ink">
                {client} <span className="tavrek-hint">{version}</span>
              </span>
              <span className="tavrek-hint">
                {formatNumber(reads)} reads · {formatNumber(writes)} actions · {formatNumber(refused)} refused
                · seen {formatTime(lastSeen)}
              </span>
            </li>
          ))}
        </ul>
      )}
    </div>
  );
}
