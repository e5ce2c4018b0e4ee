import type { ReactNode } from "react";
import "./formField.css";

/** Controls side by side, as the two bounds of a range with "to" between them. */
export function FieldRow({ children }: { children?: ReactNode }) {
  return <div className="tavrek-field-row">{children}</div>;
}
