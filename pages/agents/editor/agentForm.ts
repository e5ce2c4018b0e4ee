/*
 * Converts an agent to an editable form and back, and judges the form in between. Limits are held
 * as text while edited, so half-typed or wrong input can stay in its box and get a message.
 * Validation parses that text for the ranges and reads the rules from it for the comparisons
 * between fields. Run validateAgentForm before agentFromForm: the conversion back reports no
 * messages and turns an unreadable limit into no rule.
 */
import {
  AGENT_GUIDE_MAX,
  AGENT_NAME_MAX,
  type AgentCategory,
  type AgentRecord,
  type AgentRules,
} from "#model/agents/agentRecord";
import { cleanAgentName } from "#model/agents/agentText";
import { normalizeAgent } from "#model/agents/normalizeAgent";
import type { AgentLimit } from "#model/agents/normalizeAgentRules";
import { numberText, parseNumberField, readNumberField } from "#ui/kit/fields/numberFieldText";
import { ruleBounds } from "./agentEditorOptions";

export type CategoryList = "categoriesAllow" | "categoriesDeny";

/** An agent while it is edited. Its limits are held as typed. */
export interface AgentForm
  extends Pick<AgentRecord, "name" | "emoji" | "color" | "guide" | "mode" | "enabled">,
    Pick<AgentRules, "sides">,
    Record<CategoryList, AgentCategory[]>,
    Record<AgentLimit, string> {}

export type AgentFormErrors = Partial<Record<keyof AgentForm, string>>;

export interface AgentFieldsProps {
  form: AgentForm;
  /** Only the messages that are to be shown. */
  errors: AgentFormErrors;
  onChange: (change: Partial<AgentForm>) => void;
}

/**
 * The keys of ruleBounds decide which limits are turned into text, read back and validated, so a
 * limit missing there would be left out of all three.
 */
const limitFields = Object.keys(ruleBounds) as AgentLimit[];

/**
 * Pairs of a lower and an upper limit, in that order; the message for a reversed pair goes to the
 * second.
 */
const limitRanges = [
  ["minPriceCents", "maxPriceCents"],
  ["minHoursToClose", "maxHoursToClose"],
] as const;

/**
 * The category lists are copied, so the form does not share arrays with the record. A null list
 * becomes an empty one, which rulesFromForm turns back into null.
 */
export function agentToForm({ name, emoji, color, guide, mode, enabled, rules }: AgentRecord): AgentForm {
  return {
    name,
    emoji,
    color,
    guide,
    mode,
    enabled,
    categoriesAllow: [...(rules.categoriesAllow ?? [])],
    categoriesDeny: [...(rules.categoriesDeny ?? [])],
    sides: rules.sides,
    ...mapLimits((field) => numberText(rules[field])),
  };
}

/** An empty or unreadable box is no rule. */
export function rulesFromForm(form: AgentForm): AgentRules {
  const { categoriesAllow, categoriesDeny, sides } = form;
  return {
    categoriesAllow: categoriesAllow.length > 0 ? categoriesAllow : null,
    categoriesDeny: categoriesDeny.length > 0 ? categoriesDeny : null,
    sides,
    ...mapLimits((field) => readNumberField(form[field])),
  };
}

export function agentFromForm(form: AgentForm, agent: AgentRecord, now: Date = new Date()): AgentRecord {
  const time = now.toISOString();
  // The spread also puts the limit texts and category lists at the top level, but the limits that
  // count are the parsed ones under rules. The id comes from the agent and never from the form,
  // and the birth date is set only if there is none yet.
  const edited = normalizeAgent({
    ...form,
    id: agent.id,
    createdAt: agent.createdAt ?? time,
    updatedAt: time,
    rules: rulesFromForm(form),
  });
  // normalizeAgent can return nothing for input it does not accept; throwing keeps such a result
  // from reaching the caller as a record.
  if (!edited) throw new Error("invalid agent");
  return edited;
}

/** A message for every field that is wrong; empty when the form can be saved. */
export function validateAgentForm(form: AgentForm, otherNames: readonly string[]): AgentFormErrors {
  const errors: AgentFormErrors = {};
  const nameError = validateName(form.name, otherNames);
  if (nameError) errors.name = nameError;
  if (countCodePoints(form.guide) > AGENT_GUIDE_MAX) errors.guide = `At most ${AGENT_GUIDE_MAX} characters.`;

  for (const field of limitFields) {
    if (!isValidLimit(field, form[field])) errors[field] = `${ruleBounds[field].label}.`;
  }
  const rules = rulesFromForm(form);
  for (const [min, max] of limitRanges) {
    // Only two set limits can be reversed, and equal ones are allowed: 50 and 50 pass, 60 and 40
    // do not.
    const isReversed = rules[min] !== null && rules[max] !== null && rules[min] > rules[max];
    // A range error on either side comes first. With a min of 100 and a max of 40 only the min is
    // reported, since the order means little until both values are possible.
    if (isReversed && !errors[min] && !errors[max]) errors[max] = "The max must be at least the min.";
  }
  if (form.categoriesDeny.some((id) => form.categoriesAllow.includes(id))) {
    errors.categoriesDeny = "A category cannot be both allowed and blocked.";
  }
  return errors;
}

/** The messages to show before the first try to save: those of changed fields and of the category lists. */
export function errorsOfChangedFields(
  errors: AgentFormErrors,
  form: AgentForm,
  initial: AgentForm,
): AgentFormErrors {
  // The lists always count as changed, because toggleCategory makes new arrays and comparing
  // references would say nothing about their content.
  const isChanged = (field: keyof AgentForm) => Array.isArray(form[field]) || form[field] !== initial[field];
  return Object.fromEntries(Object.entries(errors).filter(([field]) => isChanged(field as keyof AgentForm)));
}

/** Adds the category to one list or takes it out. Either way it leaves the other list. */
export function toggleCategory(
  form: AgentForm,
  list: CategoryList,
  id: AgentCategory,
): Record<CategoryList, AgentCategory[]> {
  const lists = {
    categoriesAllow: form.categoriesAllow.filter((other) => other !== id),
    categoriesDeny: form.categoriesDeny.filter((other) => other !== id),
  };
  // Membership is read from the form, since both new lists have already lost the category. Picking
  // "sports" for the deny list while it is allowed moves it there; picking it again finds it in
  // the deny list and leaves it out of both.
  if (!form[list].includes(id)) lists[list].push(id);
  return lists;
}

export function countCodePoints(text: string): number {
  // Spreading a string goes by code points, so "🦉" counts as 1 where its length is 2.
  return [...text].length;
}

function validateName(name: string, otherNames: readonly string[]): string | null {
  // Compared as it will be saved, or a doubled blank would get a taken name through.
  const comparable = (text: string) => cleanAgentName(text, "").toLowerCase();
  const own = comparable(name);
  if (own === "") return "Give it a name.";
  // Counted on the typed name without its outer blanks, so 40 emoji with a blank on each side
  // still fit.
  if (countCodePoints(name.trim()) > AGENT_NAME_MAX) return `At most ${AGENT_NAME_MAX} characters.`;
  return otherNames.some((other) => comparable(other) === own)
    ? "Another agent already has this name."
    : null;
}

function isValidLimit(field: AgentLimit, text: string): boolean {
  const value = parseNumberField(text);
  // Null means an empty box, which is no rule and therefore valid. Text that is no number, such as
  // "1..5", must not pass here and fails the range check below.
  if (value === null) return true;
  const bounds = ruleBounds[field];
  // The presence of the "whole" key is what counts, not its value. With it, 1.5 open positions
  // fail although they lie between 0 and 200; without it, 0.5 hours pass.
  return value >= bounds.min && value <= bounds.max && (!("whole" in bounds) || Number.isInteger(value));
}

function mapLimits<Value>(read: (field: AgentLimit) => Value): Record<AgentLimit, Value> {
  return Object.fromEntries(limitFields.map((field) => [field, read(field)])) as Record<AgentLimit, Value>;
}
