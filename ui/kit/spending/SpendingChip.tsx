import { PlainButton, type PlainButtonProps } from "#ui/glass/PlainButton";
import { useSettledPress } from "./useSettledPress";

/** For a chip that lets something trade: like `SpendingToggleRow`, it can be lit only after it has been off for a second. */
export function SpendingChip({ disabled = false, ...button }: PlainButtonProps) {
  const isOn = button["aria-pressed"] === true;
  const { disabled: isHeldBack, ...press } = useSettledPress({ disabled, effect: String(isOn) });
  return <PlainButton {...button} {...press} disabled={disabled || (isHeldBack && !isOn)} />;
}
