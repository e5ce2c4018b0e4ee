/*
 * Joins an instruction's kind, side and trigger with its size and firing time where these exist. A
 * kind without a label is shown as its raw value, and absent parts leave no separator behind.
 */
import type { StandingInstruction } from "#model/engine/terminalOrders";
import { standingKindLabels } from "#model/texts/standingKinds";
import { formatCentsExact, formatContracts, formatDateTime, isMissing } from "#ui/kit/formatters";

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
