import type { StandingInstruction } from "#model/engine/terminalOrders";
import { formatCentsExact, formatContracts, formatDateTime, isMissing } from "#ui/kit/formatters";
import { standingKindLabels } from "#ui/kit/words/standingInstructions";

/** Stop loss · NO at 35¢ · 12 contracts */
export function describeInstruction(instruction: StandingInstruction): string {
  const { kind, side, triggerCents, size, firedAt } = instruction;
  return [
    standingKindLabels[kind] ?? kind,
    `${side.toUpperCase()} at ${formatCentsExact(triggerCents)}`,
    ...(isMissing(size) ? [] : [`${formatContracts(size)} contracts`]),
    ...(firedAt ? [`fired ${formatDateTime(firedAt)}`] : []),
  ].join(" · ");
}
