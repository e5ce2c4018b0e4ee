/*
 * Shows how to connect an outside client to one agent, and offers to copy HTTP examples or to
 * replace the agent's token. The setup itself is left to the embedded panel. Copying and rotating
 * go over the bridge by agent id, so this component never holds the token. Rotation first asks
 * through a confirmation, whose element has to be rendered along with the dialog.
 */
import { Copy, KeyRound, X } from "lucide-react";
import type { AgentRecord } from "#model/agents/agentRecord";
import type { McpAgentState } from "#model/engine/mcp";
import { tavrek } from "#ui/bridge";
import { GlassButton } from "#ui/glass/GlassButton";
import { Modal } from "#ui/kit/dialogs/Modal";
import { useConfirm } from "#ui/kit/dialogs/useConfirm";
import { IconButton } from "#ui/kit/IconButton";
import { useAction } from "#ui/kit/useAction";
import { AgentAvatar } from "../AgentAvatar";
import { ConnectAgentPanel } from "../connect/ConnectAgentPanel";

export interface AgentConnectModalProps {
  agent: AgentRecord;
  /**
   * Read only for the server name. While it is null, the sentence about the name in the client is
   * left out and the rest works as usual.
   */
  st: McpAgentState | null;
  /**
   * Controls just the button for the HTTP examples; a new token can be made either way.
   */
  httpEnabled: boolean;
  onClose: () => void;
}

export function AgentConnectModal({ agent, st, httpEnabled, onClose }: AgentConnectModalProps) {
  const { id, name } = agent;
  // Two separate actions, so a running copy disables only the copy button and a running rotation
  // only its own.
  const copying = useAction();
  const rotation = useAction();
  // The hook gives both the asking function and the element that shows the question. If that
  // element were not rendered at the end of the dialog, the user would have nothing to answer.
  const [confirm, question] = useConfirm();

  // The bridge's own message wins when it has one. The test is for truthiness, so an empty message
  // also falls back to the text with the warning about the token.
  const copyExamples = () =>
    copying.run(() => tavrek.mcp.copyHttpSnippet(id), {
      success: ({ message }) =>
        message || `HTTP examples for ${name} copied. They contain its token — treat it like a password.`,
      refusal: "Could not copy the examples.",
    });
  // Asks first, because callers that hold the old token are refused once it is replaced.
  const rotateToken = async () => {
    const isConfirmed = await confirm({
      title: `New token for ${name}?`,
      confirmLabel: "Rotate",
      body: `Clients you set up from this app keep working: their setup holds no token, and the relay reads the new one. Anything calling the HTTP API as ${name} — or anything that ever saw its token — is refused until it gets the new one. Your other agents are not affected.`,
    });
    // A declined question ends here, before the bridge is called, so the current token stays
    // valid.
    if (!isConfirmed) return;
    await rotation.run(() => tavrek.mcp.rotateToken(id), {
      success: `New token for ${name}. Clients set up from this app pick it up by themselves; re-copy the HTTP examples if you use them.`,
    });
  };

  return (
    <Modal open label={`Connect ${name}`} maxWidth={720} onClose={onClose}>
      <div className="tavrek-stack">
        <header className="tavrek-dialog-head">
          <AgentAvatar emoji={agent.emoji} color={agent.color} />
          <h2>Connect {name}</h2>
          <IconButton icon={X} label="Close" onClick={onClose} />
        </header>
        <p className="tavrek-soft">
          The setup names {name} (no token in it: the app hands the agent its own token), so whatever client
          you add it to IS {name}: its guide, its rules, its record.
          {st?.serverName && (
            <>
              {" "}
              It shows up in the client as <span className="tavrek-num tavrek-accent">{st.serverName}</span>.
            </>
          )}
        </p>
        <ConnectAgentPanel agentId={id} hideAutopilot serverName={st?.serverName} onAutopilot={onClose} />
        <footer className="tavrek-agent-connect-foot">
          {httpEnabled && (
            <GlassButton isSmall icon={Copy} disabled={copying.isBusy} onClick={copyExamples}>
              Copy HTTP API examples
            </GlassButton>
          )}
          <GlassButton isSmall icon={KeyRound} disabled={rotation.isBusy} onClick={rotateToken}>
            New token for {name}
          </GlassButton>
          <p className="tavrek-hint">To run it in the app instead, pick it under Autopilot → Run as agent.</p>
        </footer>
      </div>
      {question}
    </Modal>
  );
}
