/*
 * Offers the switch for the HTTP API, the addresses it answers on and ready-made examples for a
 * chosen agent. The API shares the MCP server's port and depends on its switch, so the card works
 * out one combined state and uses it for both the toggle and the copy button. Copying is left to
 * the engine: the card sends an agent id and gets back only an outcome to report, never the
 * examples themselves. ExampleRequest stands apart from the card and suggests a first prompt for a
 * connected agent.
 */
import { Copy } from "lucide-react";
import { useState } from "react";
import { DEFAULT_AGENT_ID } from "#model/agents/agentRecord";
import { agentsOfConfig } from "#model/agents/normalizeAgentList";
import type { AppConfig } from "#model/config/appConfig";
import type { McpStatus } from "#model/engine/mcp";
import { tavrek } from "#ui/bridge";
import { GlassButton } from "#ui/glass/GlassButton";
import { Card } from "#ui/kit/Card";
import { useConfigChange } from "#ui/kit/config/useConfigChange";
import { ToggleRow } from "#ui/kit/fields/ToggleRow";
import { useAction } from "#ui/kit/useAction";
import { AgentPicker } from "../AgentPicker";
import { useServerName } from "../connect/useServerName";
import type { PatchConfig } from "../useAgentsData";
import "./agentSettings.css";

export interface HttpApiCardProps {
  config: AppConfig;
  status: McpStatus | null;
  patch: PatchConfig;
}

/**
 * Paths are relative to the base address and serve as list keys, so each has to be unique.
 */
const endpoints = [
  { method: "GET", path: "/tools" },
  { method: "POST", path: "/tools/{name}", note: "— JSON arguments in the body" },
  { method: "GET", path: "/openapi.json", note: "— import into LangChain / n8n" },
];

export function HttpApiCard({ config, status, patch }: HttpApiCardProps) {
  const change = useConfigChange(patch);
  const { isBusy, run } = useAction();
  // The choice lives only in this card and starts again at the default agent when it is mounted
  // anew.
  const [agentId, setAgentId] = useState(DEFAULT_AGENT_ID);
  const agents = agentsOfConfig(config);
  // Both switches must be on. With MCP off the toggle reads as off and is disabled, but the stored
  // HTTP setting isn't touched, so it shows again once MCP is back on.
  const isOn = config.mcpEnabled && config.mcpHttpEnabled;
  // The port reported by the server wins over the configured one. A status that is null, or has no
  // port or 0, falls back to the config, so the addresses can be shown before the server runs.
  const base = `http://127.0.0.1:${status?.port || config.mcpPort}/api/v1`;

  const copyExamples = () => {
    // The name is needed only for the message. If the chosen agent has since gone from the config,
    // the message says Default, while the request below still carries the chosen id.
    const name = agents.find(({ id }) => id === agentId)?.name ?? "Default";
    return run(() => tavrek.mcp.copyHttpSnippet(agentId), {
      // The engine's own message is preferred; an empty one is replaced by a text that warns about
      // the token, because the copied examples contain it.
      success: ({ message }) =>
        message ||
        `curl and Python examples for ${name} copied. They contain its token — treat it like a password.`,
      refusal: "Could not copy the examples.",
    });
  };

  return (
    <Card
      header="HTTP API"
      footer="A refusal comes back as JSON with the same reason an MCP client reads (422; 404 for an unknown tool; 429 when rate-limited; 403 while the API is off or the agent is switched off). The token never appears on this screen: copying puts it straight on your clipboard."
    >
      <div className="tavrek-agents-split">
        <div>
          <p className="tavrek-agents-pane tavrek-hint">
            For scripts, n8n, LangChain or your own bot. Same port as MCP, and every call runs through the
            same rails: trade mode, a forecast before every buy, caps, approvals and the daily loss stop. The
            token in the examples decides which of your agents the caller is — its rules, its caps, its paper
            book.
          </p>
          <ToggleRow
            label="Enable the HTTP API"
            description={
              config.mcpEnabled
                ? "Off by default, separately from MCP. Loopback only; the token is required on every request."
                : 'Switch on "Allow AI agents" above first.'
            }
            checked={isOn}
            disabled={!config.mcpEnabled}
            onChange={(mcpHttpEnabled) => change({ mcpHttpEnabled })}
          />
        </div>
        <div className="tavrek-agents-pane">
          <div className="tavrek-http-examples">
            <AgentPicker
              agents={agents}
              value={agentId}
              onChange={setAgentId}
              label="Examples for agent"
              hint="Each agent has its own token. Rotate it on its card if a snippet leaks."
            />
            <GlassButton
              icon={Copy}
              isBusy={isBusy}
              disabled={!isOn || isBusy}
              title={
                isOn
                  ? "Copy curl + Python examples (token included) to the clipboard"
                  : "Turn on the HTTP API first"
              }
              onClick={copyExamples}
            >
              Copy curl + Python
            </GlassButton>
          </div>
          <ul className="tavrek-box tavrek-http-endpoints tavrek-hint">
            {endpoints.map(({ method, path, note }) => (
              <li key={path}>
                <span className="tavrek-num tavrek-accent">{method}</span>{" "}
                <span>
                  <span className="tavrek-num tavrek-soft">{base + path}</span> {note}
                </span>
              </li>
            ))}
          </ul>
        </div>
      </div>
    </Card>
  );
}

/**
 * Takes the server's name from the hook instead of spelling it out, so the suggested prompt keeps
 * up if that name changes.
 */
export function ExampleRequest() {
  const serverName = useServerName();
  return (
    <p className="tavrek-agents-example">
      Once connected, ask the agent something like:{" "}
      <i className="tavrek-ink">
        “Use {serverName}. Check get_status and get_my_agent, look through markets closing soon, read the
        rules, and record honest forecasts. Only trade where your edge after the fee clears the minimum.”
      </i>
    </p>
  );
}
