/*
 * Lets the user choose an agent by its id. An id that belongs to no listed agent shows as a
 * placeholder, not as some other agent.
 */
import type { ReactNode } from "react";
import type { AgentRecord } from "#model/agents/agentRecord";
import { FormField } from "#ui/kit/fields/FormField";
import { Select } from "#ui/kit/fields/Select";

export interface AgentPickerProps {
  agents: readonly AgentRecord[];
  value: string;
  onChange: (agentId: string) => void;
  label?: string;
  hint?: ReactNode;
}

const deletedAgent = { id: "", label: "(deleted agent: pick another)" };

export function AgentPicker({ agents, value, onChange, label = "Run as agent", hint }: AgentPickerProps) {
  // Agents that are switched off stay in the list, so a current choice keeps its name.
  const options = agents.map(({ id, emoji, name, enabled }) => ({
    id,
    label: `${emoji} ${name}${enabled ? "" : " (switched off)"}`,
    disabled: !enabled,
  }));
  // The placeholder's empty id is stopped before `onChange`.
  const isKnown = agents.some(({ id }) => id === value);
  return (
    <FormField label={label} hint={hint}>
      <Select
        options={isKnown ? options : [deletedAgent, ...options]}
        value={isKnown ? value : deletedAgent.id}
        onChange={(id) => id && onChange(id)}
      />
    </FormField>
  );
}
