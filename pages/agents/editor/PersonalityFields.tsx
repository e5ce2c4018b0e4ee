/*
 * Renders the inputs for an agent's name, color, emoji and guide. It holds no state: values come
 * from the form, and an input reports its new value through onChange as a change of one field. The
 * messages arrive already filtered by the editor, so they are shown as they come.
 */
import type { CSSProperties } from "react";
import { agentColors } from "#model/agents/agentColors";
import { AGENT_GUIDE_MAX } from "#model/agents/agentRecord";
import { takeCodePoints } from "#model/agents/agentText";
import { FormField } from "#ui/kit/fields/FormField";
import { TextArea } from "#ui/kit/fields/TextArea";
import { agentEmojis, agentGuideTips } from "./agentEditorOptions";
import { type AgentFieldsProps, countCodePoints } from "./agentForm";

/** More than a name may have, so that one that is too long gets a message and is not cut in silence. */
const TYPED_NAME_MAX = 60;

/**
 * Joined with line breaks to show the shape a guide can take: one sentence for the role, then one
 * instruction per dash. The guides of the templates are built the same way.
 */
const GUIDE_PLACEHOLDER = [
  "You are a patient sports trader. You only look at basketball games that resolve within two days.",
  "- Read the rules and form your own number before you compare it with the price.",
  "- Record a forecast on every game you study.",
  "- Trade only when your edge after fees clears your minimum.",
].join("\n");

/**
 * The name is cut at 60 code points while typing, but validation allows only 40: 45 letters stay
 * in the box and get a message, and 70 pasted ones are cut to 60 and still get it. The guide is
 * not cut here, so its counter can run past the maximum. The saved color is put in capitals before
 * it is compared, so one stored in lowercase still marks its button as pressed. The color and
 * emoji buttons need their explicit type, or a click would submit the surrounding form.
 */
export function PersonalityFields({ form, errors, onChange }: AgentFieldsProps) {
  return (
    <>
      <FormField label="Name" error={errors.name}>
        <input
          className="tavrek-input"
          aria-label="Name"
          placeholder="e.g. Sports Sam"
          autoComplete="off"
          spellCheck={false}
          value={form.name}
          onChange={(event) => onChange({ name: takeCodePoints(event.target.value, TYPED_NAME_MAX) })}
        />
      </FormField>
      <FormField label="Color" isGroup>
        <div className="tavrek-agent-colors">
          {agentColors.map((color) => (
            <button
              key={color}
              type="button"
              aria-label={`Color ${color}`}
              aria-pressed={color === form.color.toUpperCase()}
              style={{ "--agent": color } as CSSProperties}
              onClick={() => onChange({ color })}
            />
          ))}
        </div>
      </FormField>
      <FormField label="Emoji" isGroup>
        <div className="tavrek-agent-emojis">
          {agentEmojis.map((emoji) => (
            <button
              key={emoji}
              type="button"
              aria-pressed={emoji === form.emoji}
              onClick={() => onChange({ emoji })}
            >
              {emoji}
            </button>
          ))}
        </div>
      </FormField>
      <FormField
        label="Guide"
        className="tavrek-agent-guide"
        hint={`${countCodePoints(form.guide)} / ${AGENT_GUIDE_MAX}`}
        error={errors.guide}
      >
        <TextArea
          rows={8}
          aria-label="Guide"
          placeholder={GUIDE_PLACEHOLDER}
          value={form.guide}
          onChange={(guide) => onChange({ guide })}
        />
      </FormField>
      <ul className="tavrek-hint tavrek-agent-guide-tips">
        {agentGuideTips.map((tip) => (
          <li key={tip}>{tip}</li>
        ))}
      </ul>
    </>
  );
}
