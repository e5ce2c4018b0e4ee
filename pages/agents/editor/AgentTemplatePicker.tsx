/*
 * Asks what a new agent should start from, a template or blank, and creates nothing itself. The
 * choice stays in local state while the user clicks through the cards, and only Continue hands it
 * to onPick. Cancel and the close button report through onClose and drop the choice. Closing after
 * a pick is left to the caller, since Continue does not call onClose.
 */
import { X } from "lucide-react";
import { useState } from "react";
import { GlassButton } from "#ui/glass/GlassButton";
import { Modal } from "#ui/kit/dialogs/Modal";
import { IconButton } from "#ui/kit/IconButton";
import { ChoiceCard } from "#ui/kit/wizard/ChoiceCard";
import { type AgentTemplate, agentTemplates } from "./agentTemplates";
import "./agentEditor.css";

export interface AgentTemplatePickerProps {
  /** Null stands for Blank. */
  onPick: (template: AgentTemplate | null) => void;
  onClose: () => void;
}

/** Mount it only while it is open. */
export function AgentTemplatePicker({ onPick, onClose }: AgentTemplatePickerProps) {
  // The first template is preselected, so Continue works at once; with an empty list the choice
  // falls back to null, which is Blank. Cards are matched by object identity, so the state must
  // hold an element of agentTemplates itself and not a copy.
  const [selected, setSelected] = useState(agentTemplates[0] ?? null);
  return (
    <Modal open label="New agent" maxWidth={680} onClose={onClose}>
      <header className="tavrek-dialog-head">
        <h2>New agent</h2>
        <IconButton icon={X} label="Close" onClick={onClose} />
      </header>
      <p className="tavrek-dialog-text">
        Start from a template and make it yours, or start blank. Every template starts on paper, and none of
        them is a promise of an edge — the scoreboard is how you find out.
      </p>
      <div className="tavrek-halves tavrek-agent-templates">
        {agentTemplates.map((template) => (
          <ChoiceCard
            key={template.key}
            title={`${template.emoji} ${template.title}`}
            selected={template === selected}
            onClick={() => setSelected(template)}
          >
            {template.blurb}
          </ChoiceCard>
        ))}
        <ChoiceCard title="✏️ Blank" selected={selected === null} onClick={() => setSelected(null)}>
          No guide, no rules: the global rails only. Write it yourself.
        </ChoiceCard>
      </div>
      <div className="tavrek-actions">
        <GlassButton onClick={onClose}>Cancel</GlassButton>
        <GlassButton variant="primary" onClick={() => onPick(selected)}>
          Continue
        </GlassButton>
      </div>
    </Modal>
  );
}
