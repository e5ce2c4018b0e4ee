/*
 * Draws a tab whose state its parent holds: `active` only sets `aria-selected`, and a click calls
 * `onClick` without the event.
 */
import type { ReactNode } from "react";

export interface TabButtonProps {
  active: boolean;
  onClick: () => void;
  icon?: ReactNode;
  children?: ReactNode;
}

/** One tab of a `TabStrip`. */
export function TabButton({ active, onClick, icon, children }: TabButtonProps) {
  return (
    <button type="button" role="tab" aria-selected={active} className="tavrek-tab" onClick={() => onClick()}>
      {icon}
      {children}
    </button>
  );
}
