import { ToggleRow, type ToggleRowProps } from "../fields/ToggleRow";
import { useSettledPress } from "./useSettledPress";

/**
 * For a switch that spends without a question. It can be switched on only after it has been off for a second: the press
 * of a moment before was to stop what somebody else has stopped by now.
 */
export function SpendingToggleRow({ checked, disabled = false, ...row }: ToggleRowProps) {
  const { ref, disabled: isHeldBack } = useSettledPress<HTMLDivElement>({ effect: String(checked) });
  return <ToggleRow {...row} ref={ref} checked={checked} disabled={disabled || (isHeldBack && !checked)} />;
}
