import { createContext, type RefObject, useContext } from "react";
import { ignoreRepeats } from "../ignoreRepeats";
import { useSettledPress } from "./useSettledPress";

/** Whether the page is just opening, with all that its first frame shows. */
export const PageOpening = createContext<RefObject<boolean>>({ current: false });

export interface SpendingSwitch {
  isOn: boolean;
  disabled?: boolean;
  /** The state that may spend more; `either` where both may. */
  spends?: boolean | "either";
}

/**
 * For what spends without a question once it is switched. Only the press that lets it spend waits, and one that stops it
 * never does: the press of a moment before was to stop what somebody else has stopped by now. What its page opens with
 * is ready at once, and waits when it has changed or moved.
 */
export function useSettledSwitch<Control extends HTMLElement = HTMLButtonElement>({
  isOn,
  disabled = false,
  spends = true,
}: SpendingSwitch) {
  const press = useSettledPress<Control>({
    disabled,
    effect: String(isOn),
    readyAtFirst: useContext(PageOpening),
  });
  return spends === isOn ? { ...press, ...ignoreRepeats, disabled } : press;
}
