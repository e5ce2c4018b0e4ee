import { useContext } from "react";
import { PlainButton, type PlainButtonProps } from "#ui/glass/PlainButton";
import { useSettledPress } from "./useSettledPress";
import { PageOpening } from "./useSettledSwitch";

/** For a choice that decides what is traded, or for how much. What its page opens with is ready at once. */
export function SpendingChoice({ disabled, ...button }: PlainButtonProps) {
  const readyAtFirst = useContext(PageOpening);
  return <PlainButton {...button} {...useSettledPress({ disabled, readyAtFirst })} />;
}
