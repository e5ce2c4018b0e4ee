import { ToggleRow, type ToggleRowProps } from "../fields/ToggleRow";
import { useSettledPress } from "./useSettledPress";

export interface SpendingToggleRowProps extends ToggleRowProps {
  /** The value that may spend more; `either` where both may. */
  spends: boolean | "either";
}

/**
 * For a switch that spends without a question. It can be switched so only after it has stood the other way for a second:
 * the press of a moment before was to stop what somebody else has stopped by now.
 */
export function SpendingToggleRow({ checked, disabled = false, spends, ...row }: SpendingToggleRowProps) {
  const { ref, disabled: isHeldBack } = useSettledPress<HTMLDivElement>({
    effect: String(checked),
    isReadyAtFirst: true,
  });
  const mustWait = isHeldBack && spends !== checked;
  return (
    <ToggleRow
      {...row}
      ref={ref}
      checked={checked}
      disabled={disabled || mustWait}
      // Whoever stops something in haste may press twice.
      keepsChange={spends === checked}
    />
  );
}
