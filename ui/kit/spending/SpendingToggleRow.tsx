import { ToggleRow, type ToggleRowProps } from "../fields/ToggleRow";
import { type SpendingSwitch, useSettledSwitch } from "./useSettledSwitch";

export type SpendingToggleRowProps = ToggleRowProps & Required<Pick<SpendingSwitch, "spends">>;

/** For a switch that spends without a question. */
export function SpendingToggleRow({ spends, ...row }: SpendingToggleRowProps) {
  const { checked: isOn, disabled } = row;
  const press = useSettledSwitch<HTMLDivElement>({ isOn, disabled, spends });
  const isStop = spends === isOn;
  // Whoever stops something in haste may press twice.
  return (
    <ToggleRow
      {...row}
      ref={press.ref}
      disabled={press.disabled}
      keepsChange={isStop}
      waitsForSecondPress={!isStop}
    />
  );
}
