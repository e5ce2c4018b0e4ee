/*
 * Two dialogs that carry an agent from one installation to another as plain text. The share dialog
 * turns a record into text for copying; the import dialog parses pasted text and hands the
 * resulting record to its caller. Neither stores an agent itself, so what happens after a
 * successful import is up to onImport.
 */
import { Copy } from "lucide-react";
import { useState } from "react";
import type { AgentRecord } from "#model/agents/agentRecord";
import { agentShareKey, agentShareText, parseAgentFile } from "#model/agents/agentShareFile";
import { GlassButton } from "#ui/glass/GlassButton";
import { Modal } from "#ui/kit/dialogs/Modal";
import { TextArea } from "#ui/kit/fields/TextArea";
import { ignoreRepeats } from "#ui/kit/ignoreRepeats";
import { useCopy } from "#ui/kit/useCopy";

/**
 * The field and the Copy button use the same string, computed from the agent on each render. The
 * field has no onChange, so what gets copied is the generated text and not something typed into
 * it.
 */
export function AgentShareModal({ agent, onClose }: { agent: AgentRecord; onClose: () => void }) {
  const copy = useCopy();
  const title = `Share ${agent.name}`;
  const text = agentShareText(agent);
  return (
    <Modal open label={title} onClose={onClose}>
      <h2>{title}</h2>
      <p className="tavrek-dialog-text">
        Its name, look, guide and rules. No token, no id, no records, and no mode: whoever imports it starts
        on paper.
      </p>
      <TextArea isCode rows={12} className="tavrek-dialog-input" aria-label="Agent file" value={text} />
      <div className="tavrek-actions">
        <GlassButton onClick={onClose}>Close</GlassButton>
        <GlassButton
          {...ignoreRepeats}
          variant="primary"
          icon={Copy}
          onClick={() => copy(text, "Copied. Paste it anywhere, or into Import on another machine.")}
        >
          Copy
        </GlassButton>
      </div>
    </Modal>
  );
}

export interface AgentImportModalProps {
  /**
   * Goes to parseAgentFile together with the pasted text.
   */
  taken: readonly string[];
  /**
   * Called only after a successful parse. The dialog doesn't call onClose then, so the caller has
   * to replace or close it.
   */
  onImport: (agent: AgentRecord) => void;
  onClose: () => void;
}

export function AgentImportModal({ taken, onImport, onClose }: AgentImportModalProps) {
  // Text and error share one state. Typing sets a draft with text only, which also removes the
  // error of the previous attempt.
  const [{ text, error }, setDraft] = useState<{ text: string; error?: string }>({ text: "" });
  // Parsing waits for the button, so half-pasted text raises no error. The button is disabled
  // while the text is blank, but the parser gets the text untrimmed. On failure the text is kept,
  // so that the user can correct it.
  const review = () => {
    const result = parseAgentFile(text, taken);
    if (result.ok) onImport(result.agent);
    else setDraft({ text, error: result.error });
  };
  return (
    <Modal open label="Import an agent" onClose={onClose}>
      <h2>Import an agent</h2>
      <p className="tavrek-dialog-text">
        Paste a shared agent. It arrives as a new agent on paper, and you review it in the editor before
        anything is saved. Nothing in the file can switch it to live.
      </p>
      <TextArea
        isCode
        autoFocus
        rows={10}
        className="tavrek-dialog-input"
        aria-label="Agent file"
        placeholder={`{ "${agentShareKey}": 1, "agent": { … } }`}
        value={text}
        onChange={(text) => setDraft({ text })}
      />
      <div className="tavrek-actions">
        <p role="alert" className="tavrek-hint tavrek-loss">
          {error}
        </p>
        <GlassButton onClick={onClose}>Cancel</GlassButton>
        <GlassButton variant="primary" disabled={!text.trim()} onClick={review}>
          Review
        </GlassButton>
      </div>
    </Modal>
  );
}
