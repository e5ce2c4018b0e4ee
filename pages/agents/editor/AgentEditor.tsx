/*
 * Edits one agent in a modal form and hands the finished record to onSave. The record becomes a
 * form of typed texts once, at mount; after that the field groups receive the form, the messages
 * to show and onChange, and send back partial changes. Every render validates the whole form again
 * and works out the rails from the unsaved rules. Submitting either turns the form back into a
 * record and saves it, or takes the user to the first field with a message. Closing asks first
 * when something was edited, and switching to live needs a confirmation.
 */
import { Coins, type LucideIcon, Scale, TriangleAlert, UserRound, X } from "lucide-react";
import { type FormEvent, type ReactNode, useState } from "react";
import { flushSync } from "react-dom";
import type { AgentMode, AgentRecord } from "#model/agents/agentRecord";
import { effectiveAgentRails } from "#model/agents/effectiveAgentRails";
import type { AppConfig } from "#model/config/appConfig";
import { GlassButton } from "#ui/glass/GlassButton";
import { ConfirmDialog } from "#ui/kit/dialogs/ConfirmDialog";
import { Modal } from "#ui/kit/dialogs/Modal";
import { useDiscardQuestion } from "#ui/kit/dialogs/useDiscardQuestion";
import { blurOnEnter } from "#ui/kit/fields/blurOnEnter";
import { IconButton } from "#ui/kit/IconButton";
import { useAction } from "#ui/kit/useAction";
import { AgentAvatar } from "../AgentAvatar";
import {
  type AgentForm,
  agentFromForm,
  agentToForm,
  errorsOfChangedFields,
  rulesFromForm,
  validateAgentForm,
} from "./agentForm";
import { liveTimingNote } from "./editorTexts";
import { MoneyFields, RuleFields } from "./limitFields";
import { PersonalityFields } from "./PersonalityFields";
import "./agentEditor.css";

export interface AgentEditorProps {
  /** The form starts from it once: give the editor a `key` to switch to another agent. */
  agent: AgentRecord;
  /**
   * Changes only the wording of the title and the submit button; saving takes the same path for a
   * new and an existing agent.
   */
  isNew: boolean;
  config: AppConfig;
  /** The names of every other agent. */
  otherNames: readonly string[];
  /** The editor stays open until the caller closes it. A rejection shows as an error toast. */
  onSave: (agent: AgentRecord) => unknown;
  onClose: () => void;
}

interface AgentEditorSectionProps {
  icon: LucideIcon;
  title: string;
  note: string;
  children: ReactNode;
}

/** Mount it only while it is open. It writes nothing itself. */
export function AgentEditor({ agent, isNew, config, otherNames, onSave, onClose }: AgentEditorProps) {
  // Kept without a setter as the fixed point of comparison: it decides which fields count as
  // changed and whether closing needs the discard question. A later change of the agent prop does
  // not reach it.
  const [initial] = useState(() => agentToForm(agent));
  const [form, setForm] = useState(initial);
  // Goes to true at the first submit and stays there, so from then on messages also appear at
  // fields the user has not touched.
  const [hasTriedToSave, setHasTriedToSave] = useState(false);
  const [isConfirmingLive, setIsConfirmingLive] = useState(false);
  const [mayClose, question] = useDiscardQuestion();
  const saving = useAction();

  const errors = validateAgentForm(form, otherNames);
  const isValid = Object.keys(errors).length === 0;
  // Merges into the current state and not into the rendered form, so two changes made before the
  // next render both survive.
  const onChange = (change: Partial<AgentForm>) => setForm((current) => ({ ...current, ...change }));
  const fields = {
    form,
    errors: hasTriedToSave ? errors : errorsOfChangedFields(errors, form, initial),
    onChange,
  };
  // Taken from what is typed now, so the rails shown beside the fields follow the edits before
  // anything is saved.
  const rails = effectiveAgentRails(config, rulesFromForm(form));
  const title = isNew ? "New agent" : `Edit ${agent.name}`;

  const close = async () => {
    // Compared by content, so an edit that is typed back to its old value closes without a
    // question. That works because onChange spreads over the current form, which keeps the order
    // of the keys. Categories picked in another order do count as a change.
    if (await mayClose(JSON.stringify(form) !== JSON.stringify(initial))) onClose();
  };
  const pickMode = (mode: AgentMode) => {
    // The form keeps its old mode until the dialog is confirmed, so cancelling needs no undo.
    // Picking live again on an agent that is already live asks nothing.
    if (mode === "live" && form.mode !== "live") setIsConfirmingLive(true);
    else onChange({ mode });
  };
  const confirmLive = () => {
    onChange({ mode: "live" });
    setIsConfirmingLive(false);
  };
  const save = (event: FormEvent<HTMLFormElement>) => {
    event.preventDefault();
    // The messages must be in the DOM before revealFirstError searches for them; a normal state
    // update would render them only after this handler. The flush changes no field, so isValid
    // from the current render still holds.
    flushSync(() => setHasTriedToSave(true));
    // The conversion runs inside the async function, so an error thrown by agentFromForm becomes a
    // rejection like one from onSave, and does not escape from the submit handler.
    if (isValid) void saving.run(async () => void (await onSave(agentFromForm(form, agent))));
    else revealFirstError(event.currentTarget);
  };

  // The confirmation and the discard question stand beside the form and not inside it, so their
  // buttons do not belong to the form and cannot submit it.
  return (
    <Modal open label={title} maxWidth={1280} onClose={close}>
      <form className="tavrek-dialog-frame" onSubmit={save} onKeyDown={blurOnEnter}>
        <header className="tavrek-dialog-head">
          <AgentAvatar emoji={form.emoji} color={form.color} />
          <div>
            <h2>{title}</h2>
            <p className="tavrek-hint">
              Your own AI trader: a personality and a way of deciding, inside rails it cannot change.
            </p>
          </div>
          <IconButton icon={X} label="Close" onClick={close} />
        </header>
        <div className="tavrek-agent-editor-body">
          <AgentEditorSection
            icon={UserRound}
            title="1. Personality"
            note="Who it is and how it should think. Advice to the model: it reads this, but the app does not enforce it."
          >
            <PersonalityFields {...fields} />
          </AgentEditorSection>
          <AgentEditorSection
            icon={Scale}
            title="2. Decision rules"
            note="Enforced by the app on every buy this agent places, whatever the guide or the model says. They bind its orders only, not strategy scripts it writes or settings it changes where those permissions are on. An empty box means no rule. Selling to exit is never blocked."
          >
            <RuleFields {...fields} rails={rails} />
          </AgentEditorSection>
          <AgentEditorSection
            icon={Coins}
            title="3. Money"
            note="Its own caps. Each one only counts if it is stricter than the global agent cap on the AI Agents page; the global caps bind all agents together."
          >
            <MoneyFields {...fields} rails={rails} config={config} onPickMode={pickMode} />
          </AgentEditorSection>
        </div>
        <footer>
          {hasTriedToSave && !isValid && (
            <p className="tavrek-loss">
              <TriangleAlert className="tavrek-icon" aria-hidden />
              Fix the fields marked in red.
            </p>
          )}
          <GlassButton onClick={close}>Cancel</GlassButton>
          <GlassButton type="submit" variant="primary" isBusy={saving.isBusy} disabled={saving.isBusy}>
            {isNew ? "Create agent" : "Save"}
          </GlassButton>
        </footer>
      </form>
      <ConfirmDialog
        open={isConfirmingLive}
        title={`Let ${form.name.trim() || "this agent"} trade real money?`}
        body={
          <>
            <p>
              When agent trading is Live, this agent's orders spend your real USDC on Polymarket. Every order
              still needs a forecast that clears its minimum edge after fees, stays inside its caps and the
              global ones, and waits for your approval unless approvals are off.
            </p>
            <p className="tavrek-warn">{liveTimingNote(config)}</p>
          </>
        }
        confirmLabel="Set to live"
        danger
        onConfirm={confirmLive}
        onClose={() => setIsConfirmingLive(false)}
      />
      {question}
    </Modal>
  );
}

/**
 * The icon arrives as a component and is renamed to a capital letter, since JSX would read a
 * lowercase name as an HTML tag.
 */
function AgentEditorSection({ icon: Icon, title, note, children }: AgentEditorSectionProps) {
  return (
    <section className="tavrek-agent-editor-section">
      <header>
        <h3>
          <Icon className="tavrek-icon" aria-hidden />
          {title}
        </h3>
        <p className="tavrek-hint">{note}</p>
      </header>
      {children}
    </section>
  );
}

/** The field may lie outside the part of the form that is scrolled into view. */
function revealFirstError(form: HTMLFormElement): void {
  // The first match in document order is the topmost message. From there it climbs to the
  // enclosing field, because the message itself cannot be edited. Without a match the optional
  // chaining makes the next two steps do nothing.
  const field = form.querySelector("[role=alert]")?.closest(".tavrek-knob");
  // Focus alone would make the browser scroll to the input. That is switched off so that the next
  // line can bring the whole field into view, message included, and move no further than needed.
  field?.querySelector<HTMLElement>("input, textarea, button")?.focus({ preventScroll: true });
  field?.scrollIntoView({ block: "nearest" });
}
