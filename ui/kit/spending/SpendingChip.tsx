import { PlainButton, type PlainButtonProps } from "#ui/glass/PlainButton";
import { useSettledSwitch } from "./useSettledSwitch";

/** For a chip that lets something trade while it is lit. */
export function SpendingChip({ disabled, ...button }: PlainButtonProps) {
  return (
    <PlainButton {...button} {...useSettledSwitch({ isOn: button["aria-pressed"] === true, disabled })} />
  );
}
