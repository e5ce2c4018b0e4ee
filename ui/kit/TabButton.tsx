import type { ReactNode } from "react";

export interface TabButtonProps {
  active: boolean;
  onClick: () => void;
  icon?: ReactNode;
  children?: ReactNode;
}

/** One tab of a strip: an element of the class `tavrek-tabs` with the role `tablist`. */
export function TabButton({ active, onClick, icon, children }: TabButtonProps) {
  return (
    <button type="button" role="tab" aria-selected={active} className="tavrek-tab" onClick={() => onClick()}>
      {icon}
      {children}
    </button>
  );
}
